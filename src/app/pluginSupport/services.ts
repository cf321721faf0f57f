import { extend, feature } from '../../core/compose';
import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import '../formats/fileSize';

/** Small services of the window in the forms in which plug-ins ask for them. */

const services = feature<EditorUi>()({
  extractGraphModelFromPng: (dataUri: string): string | null => Editor.extractGraphModelFromPng(dataUri),

  /** Tells something above the window until the user closes it. There is one banner for each id. */
  showBanner(id: string, text: string): void {
    document.getElementById(id)?.remove();
    const banner = document.createElement('div');
    banner.id = id;
    banner.className = 'geBanner';
    banner.role = 'status';
    const close = document.createElement('button');
    close.type = 'button';
    close.className = 'geBtn';
    close.textContent = qzResources.get('close');
    close.addEventListener('click', () => banner.remove());
    banner.append(text, close);
    document.body.append(banner);
  },
});

type Services = typeof services;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends Services {}
}
extend(EditorUi, services);

Object.assign(Editor, {
  /** The font of labels that have none of their own. */
  defaultHtmlFont: qzConstants.DEFAULT_FONTFAMILY,
  fileExtensions: Editor.diagramFileTypes.map(({ extension }) => extension),
  /** A picture as its bytes, in base64 or as a data URI. */
  isPngData: (data: string): boolean => /^(data:image\/png|iVBORw0KGgo|\x89PNG)/.test(data),
});
