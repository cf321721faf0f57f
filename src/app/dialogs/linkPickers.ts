import { qzResources } from '../../core/util/qzResources';
import type { LinkedDocument } from '../../editor/dialogs/LinkDialog';
import { App } from '../App/App';

declare module '../App/App' {
  interface App {
    /** The chooser of the drive, made once. */
    linkPicker?: { setVisible(visible: boolean): void };
  }
}

/** A document as the chooser of the drive tells it. */
export interface PickedDocument extends LinkedDocument {
  id: string;
  url: string;
  mimeType?: string;
}

/** What the chooser of the drive answers. */
export interface PickerAnswer {
  action: string;
  docs?: PickedDocument[];
}

/** Lets the user choose a document; `use` gets its address. */
type PickLink = (app: App, use: (link: string) => void, usePicked: (answer: PickerAnswer) => void) => void;

/** Diagrams open in the editor, folders in the drive; other documents know their own address. */
export function getDocumentLink({ id, url, mimeType = '' }: PickedDocument): string {
  const isDiagram = mimeType === 'application/qze' || mimeType.startsWith('application/vnd.brevant.');
  if (isDiagram) return `${CORVANE_LIGHTBOX_URL}#G${id}`;
  return mimeType === 'application/vnd.google-apps.folder' ? `https://drive.google.com/drive/folders/${id}` : url;
}

/** Repositories tell documents as "organisation/repository/reference/path". */
const pickFromRepository =
  (getClient: (app: App) => any, getSite: () => string): PickLink =>
  (app, use) =>
    getClient(app).pickFile((location: string) => {
      const [organisation, repository, reference, ...path] = location.split('/');
      use([getSite(), organisation, repository, 'blob', reference, ...path].join('/'));
    });

/** How each storage lets the user choose. */
export const linkPickers: Record<string, PickLink> = {
  [App.MODE_GOOGLE]: (app, _use, usePicked) => {
    if (!app.spinner.spin(document.body, qzResources.get('authorizing'))) return;
    app.drive.checkToken(() => {
      app.spinner.stop();
      app.linkPicker ??= app.drive.createLinkPicker().setCallback(usePicked).build();
      app.linkPicker!.setVisible(true);
    });
  },
  [App.MODE_DROPBOX]: (_app, use) =>
    (globalThis as any).Dropbox.choose({
      linkType: 'direct',
      cancel: () => {},
      success: (files: { link: string }[]) => use(files[0].link),
    }),
  [App.MODE_GITHUB]: pickFromRepository(
    app => app.gitHub,
    () => 'https://github.com',
  ),
  [App.MODE_GITLAB]: pickFromRepository(
    app => app.gitLab,
    () => CORVANE_GITLAB_URL ?? 'https://gitlab.com',
  ),
};
