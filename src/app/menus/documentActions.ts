import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import type { App } from '../App/App';
import '../App/copies';
import { editDocumentProperties } from './documentProperties';

/** Asks for a new name of the open file, and stays open until there is one. */
function renameFile(app: App): void {
  const file = app.getCurrentFile();
  if (!file) return;
  const title: string = file.getTitle() || app.defaultFilename;
  const isNamed = (name: string): boolean => {
    if (name.trim()) return true;
    app.showError(qzResources.get('error'), qzResources.get('invalidName'), qzResources.get('ok'));
    return false;
  };
  const rename = (name: string): void => {
    if (name === file.getTitle() || !app.spinner.spin(document.body, qzResources.get('renaming'))) return;
    const fail = (error?: unknown): void => {
      app.spinner.stop();
      app.handleError(error, error ? qzResources.get('errorRenamingFile') : null);
    };
    file.rename(name, () => app.spinner.stop(), fail);
  };
  const label = qzResources.get('rename');
  const dialog = new FilenameDialog(app, title, label, rename, qzResources.get('diagramName'), isNamed);
  app.showDialog(dialog.container, 340, null, true, true);
  dialog.init();
}

/** Files: what opens, saves, names and closes them. */
defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'open...': () => app.pickFile(app.mode),
    resetRecent: () => app.resetRecent(),
    save: () => app.saveFile(false),
    'saveAs...': () => app.saveFile(true),
    'rename...': () => renameFile(app),
    // On the desktop, "Save as" makes copies.
    makeCopy: EditorUi.isElectronApp ? null : () => app.copyDocument(),
    'properties...': () => editDocumentProperties(app),
    close: () => app.leaveFile(() => app.showSplash()),
    // A page in a browser can't close itself.
    exit: EditorUi.isElectronApp ? () => app.exit() : null,

    autosave: {
      isSelected: () => app.editor.autosave,
      run: () => {
        const { editor } = app;
        editor.setAutosave(!editor.autosave);
        const file = app.getCurrentFile();
        if (editor.autosave && file?.isModified()) file.fileChanged();
      },
    },
  };
});
