/*
 * Registers the commands that act on the open file. Each entry pairs what it runs with conditions
 * that are given the current file, so most code here only decides when a command applies; null
 * stands for a command that this platform doesn't get. Renaming needs more steps and has its own
 * function, in which a dialog, a name check and a spinner work together.
 */
import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import { FilenameDialog } from '../../editor/ui/FilenameDialog';
import type { App } from '../App/App';
import '../App/copies';
import { isEmbedded } from '../embed/hostChannel';
import { editDocumentProperties } from './documentProperties';
import { hasFile } from './situation';

/** Asks for a new name of the open file, and stays open until there is one. */
function renameFile(app: App): void {
  const file = app.getCurrentFile();
  if (!file) return;
  const title: string = file.getTitle() || app.defaultFilename;
  // Spaces alone count as no name, because trimming leaves an empty text. The false result is what
  // keeps the dialog open after the error.
  const isNamed = (name: string): boolean => {
    if (name.trim()) return true;
    app.showError(qzResources.get('error'), qzResources.get('invalidName'), qzResources.get('ok'));
    return false;
  };
  const rename = (name: string): void => {
    // The name is compared first, so that an unchanged one doesn't start a spinner that nothing
    // would stop. If the spinner doesn't start, nothing is renamed either.
    if (name === file.getTitle() || !app.spinner.spin(document.body, qzResources.get('renaming'))) return;
    // The spinner stops before the error is shown. A failure without an error object gets no
    // title.
    const fail = (error?: unknown): void => {
      app.spinner.stop();
      app.handleError(error, error ? qzResources.get('errorRenamingFile') : null);
    };
    file.rename(name, () => app.spinner.stop(), fail);
  };
  const label = qzResources.get('rename');
  const dialog = new FilenameDialog(app, title, label, rename, qzResources.get('diagramName'), isNamed);
  app.openDialog(dialog.container, { width: 340 });
  dialog.init();
}

/** Files: what opens, saves, names and closes them. */
defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'open...': { isAvailable: () => !isEmbedded, run: () => app.pickFile(app.mode) },
    resetRecent: () => app.resetRecent(),
    save: { isAvailable: hasFile, run: () => app.saveFile(false) },
    'saveAs...': { isAvailable: ({ file }) => !!file && !isEmbedded, run: () => app.saveFile(true) },
    'rename...': { isAvailable: ({ file }) => isEmbedded || !!file?.isRenamable(), run: () => renameFile(app) },
    // On the desktop, "Save as" makes copies.
    makeCopy: EditorUi.isElectronApp
      ? null
      : { isAvailable: ({ file }) => !!file && !file.isRestricted(), run: () => app.copyDocument() },
    'properties...': {
      isAvailable: ({ file }) => !!file?.isEditable(),
      // Names such as "plan.svg" and "plan.SVG" are both ruled out, as the pattern ignores case; a
      // missing title is read as empty and passes.
      isOffered: ({ file }) => !!file && !!ui.fileNode && !/\.(html|svg)$/i.test(file.getTitle() ?? ''),
      run: () => editDocumentProperties(app),
    },
    close: { isAvailable: ({ file }) => !!file && !isEmbedded, run: () => app.leaveFile(() => app.showSplash()) },
    // A page in a browser can't close itself.
    exit: EditorUi.isElectronApp ? () => app.exit() : null,

    autosave: {
      isAvailable: ({ file }) => !!file?.isEditable() && file.isAutosaveOptional(),
      isSelected: () => app.editor.autosave,
      run: () => {
        const { editor } = app;
        editor.setAutosave(!editor.autosave);
        const file = app.getCurrentFile();
        // The setting is read again after the switch, so this runs only when autosave has just
        // been turned on. It reports changes made before, for which no further edit may follow.
        if (editor.autosave && file?.isModified()) file.fileChanged();
      },
    },
  };
});
