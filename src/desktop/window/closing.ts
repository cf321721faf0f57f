/*
 * Answers the main process when it asks about closing the window. On `isModified` the page first
 * finishes a pending autosave and then reports what is unsaved, with the texts of the questions to
 * show. `save`, `discard` and `storeDraft` each do their work and send a message of their own when
 * it is over. Drafts that still wait are also written whenever the window loses the focus.
 */
import { App } from '../../app/App';
import { findUnfinishedWork } from '../../app/App/unfinishedWork';
import type { CorvaneFile } from '../../app/files/CorvaneFile';
import { qzResources } from '../../core/util/qzResources';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { requestSync } from './bridge';
import { whenDrafted } from './drafts';
import type { FileObject } from './readGraphFile';
import { forgetUnsavedShapes } from './unsavedShapes';

/** Saves what would be saved by itself. Where the file is gone, the user has to know that it would be written anew. */
async function finishAutosave(file: CorvaneFile): Promise<void> {
  const path = file.fileObject?.path;
  // A file in conflict is left alone, so its changes show up in the report as unsaved.
  if (!path || !file.isAutosave() || !file.isEditable() || !file.isModified() || file.inConflictState) return;
  if (!(await requestSync<boolean>({ action: 'checkFileExists', pathParts: [path] }))) return;
  await new Promise<void>(resolve => {
    const finish = (): void => {
      file.handleFileSuccess(true);
      resolve();
    };
    // A failed save resolves the promise too; otherwise the report after it would never be sent.
    const fail = (error: unknown): void => {
      file.handleFileError(error);
      resolve();
    };
    file.save(false, finish, fail);
  });
}

atStart({
  run: ui => {
    const app = ui as App;
    const reportChanges = (): void => {
      const file = app.getCurrentFile();
      const unsaved = app.getUnsavedLibraries().map(library => library.file.getTitle());
      // The file comes before the libraries: with a changed `a` and a library `b`, the question
      // gets `: a, b`.
      if (file?.isModified()) unsaved.unshift(file.getTitle() || app.defaultFilename);
      const unfinished = findUnfinishedWork(app);
      desktop.sendMessage('isModified-result', {
        isModified: unsaved.length > 0,
        isUnstored: app.isUnstored(),
        unfinishedQuestion: unfinished && {
          title: qzResources.get('close'),
          text: qzResources.get(unfinished.question),
          yes: qzResources.get(unfinished.consent),
          cancel: qzResources.get('cancel'),
          isRisky: true,
        },
        question: {
          title: qzResources.get('close'),
          text: qzResources.get('saveChangesBeforeClosing', [unsaved.length ? `: ${unsaved.join(', ')}` : '']),
          yes: qzResources.get('save'),
          no: qzResources.get('discardChanges'),
          cancel: qzResources.get('cancel'),
        },
        draftPath: (EditorUi.enableDrafts && file?.fileObject?.draftFileName) || null,
      });
    };
    desktop.registerMsgListener('isModified', () => {
      const file = app.getCurrentFile();
      if (!file) {
        reportChanges();
        return;
      }
      // Nobody has to decide about changes that are just being saved, or would be in a moment.
      file.whenStill(async () => {
        await finishAutosave(file);
        // Time has passed during the autosave, so the file may be busy again.
        file.whenStill(reportChanges);
      });
    });
    desktop.registerMsgListener('abandonUnfinished', () => findUnfinishedWork(app)?.abandon(app));
    // The main process closes the window once everything is saved.
    desktop.registerMsgListener('save', () => {
      const finish = (): void => desktop.sendMessage('save-finished', true);
      // Libraries go first, and the file is saved from their callback, so `save-finished` can't be
      // sent before both are done.
      app.saveOpenLibraries(() => {
        if (app.getCurrentFile()?.isModified() || app.isUnstored()) app.saveFile(false, finish);
        else finish();
      });
    });
    desktop.registerMsgListener('discard', () => {
      const finish = (): void => {
        // The window's unsaved shapes are forgotten last, and only then is the main process told.
        forgetUnsavedShapes(app).then(() => desktop.sendMessage('discard-finished'));
      };
      const file = app.getCurrentFile();
      // A draft that is still being written goes too.
      file?.setModified(false);
      if (file && EditorUi.enableDrafts) file.removeDraft(finish);
      else finish();
    });
    desktop.registerMsgListener('storeDraft', async () => {
      const file = app.getCurrentFile();
      // This has to come before `whenDrafted`, which could otherwise miss the draft that is still
      // waiting.
      file?.saveWaitingDraft();
      if (file?.fileObject) await whenDrafted(file.fileObject as FileObject);
      // The database answers once it holds what it was given before.
      await new Promise<unknown>(resolve => app.getDatabaseItemKeys(resolve, resolve));
      desktop.sendMessage('draft-stored');
    });
    window.addEventListener('blur', () => {
      app.getCurrentFile()?.saveWaitingDraft();
    });
  },
});

App.prototype.exit = () => {
  requestSync('exit');
};
