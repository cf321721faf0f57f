import { qzResources } from '../../core/util/qzResources';
import type { LinkedDocument } from '../../editor/dialogs/LinkDialog';
import { App } from '../App/App';

declare module '../App/App' {
  interface App {
    /** The chooser of the drive. */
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
  if (isDiagram) return `${App.lightboxHost}/#G${id}`;
  return mimeType === 'application/vnd.google-apps.folder' ? `https://drive.google.com/drive/folders/${id}` : url;
}

const pickFromRepository =
  (getClient: (app: App) => any): PickLink =>
  (app, use) =>
    getClient(app).pickFile((_location: string, address: string) => use(address));

/** How each storage lets the user choose. */
export const linkPickers: Record<string, PickLink> = {
  [App.MODE_GOOGLE]: (app, _use, usePicked) => {
    if (!app.spinner.spin(document.body, qzResources.get('authorizing'))) return;
    const show = async (): Promise<void> => {
      try {
        await app.drive.loadApi('picker');
        // The picker is made anew, since the user's token may be another one by now.
        app.linkPicker = app.drive.createLinkPicker().setCallback(usePicked).build();
        app.linkPicker!.setVisible(true);
      } catch (error) {
        app.handleError(error);
      } finally {
        app.spinner.stop();
      }
    };
    app.drive.checkToken(show, () => app.spinner.stop());
  },
  [App.MODE_DROPBOX]: (app, use) => app.dropbox.pickFile(use, true),
  [App.MODE_GITHUB]: pickFromRepository(app => app.gitHub),
  [App.MODE_GITLAB]: pickFromRepository(app => app.gitLab),
};
