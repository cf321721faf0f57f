/*
 * Defines the commands that move, upload and share the open document and that show the accounts
 * panel. On Electron each of them is null; elsewhere they depend on the current file, or for
 * accounts on there being a main user. Moving stays in this window and goes through the folder
 * picker, while uploading hands the document over in a global variable and opens a second window.
 */
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { App } from '../App/App';
import type { MovableFile } from '../storage/MovableFile';
import { hasFile } from './situation';

function moveFile(app: App): void {
  const file = app.getCurrentFile() as MovableFile<any>;
  // Runs once a folder is picked. If the spinner doesn't start, nothing is moved.
  const move = (folderId: string): void => {
    if (!app.spinner.spin(document.body, qzResources.get('saving'))) return;
    // Called without an error, it only stops the spinner and reports nothing.
    const fail = (error?: unknown): void => {
      app.spinner.stop();
      if (error) app.handleError(error);
    };
    file.move(folderId, () => app.spinner.stop(), fail);
  };
  app.pickFolder(file.getMode()!, move, true, true);
}

declare global {
  /** The document for a window that `uploadDocument` opens. */
  var kestledata: string | undefined;
}

/** Opens the document in a window of the site's own, which offers the places where it can be kept. */
function uploadDocument(app: App): void {
  const file = app.getCurrentFile();
  if (!file) return;
  // Has to come before getFileData, so that the copy includes text that is still being typed.
  app.applyTypedText();
  globalThis.kestledata = app.getFileData();
  const query = new URLSearchParams({ create: 'kestledata' });
  if (app.mode === App.MODE_DROPBOX) query.set('mode', App.MODE_DROPBOX);
  // Encoded here and joined on outside the query object, because URLSearchParams would write a
  // space as a plus sign: "my plan" goes out as "my%20plan".
  const title = encodeURIComponent(file.getTitle() || app.defaultFilename);
  window.open(`${location.origin}/?${query}&title=${title}`);
}

/** What only outside storages can do; the desktop has none. */
defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'moveToFolder...': EditorUi.isElectronApp
      ? null
      : { isAvailable: ({ file }) => !!file?.move, run: () => moveFile(app) },
    'upload...': EditorUi.isElectronApp ? null : { isAvailable: hasFile, run: () => uploadDocument(app) },
    accounts: EditorUi.isElectronApp
      ? null
      : { isOffered: () => !!app.getMainUser(), run: () => app.toggleUserPanel(true) },
    'share...': EditorUi.isElectronApp ? null : { isAvailable: hasFile, run: () => app.getCurrentFile()?.share() },
  };
});
