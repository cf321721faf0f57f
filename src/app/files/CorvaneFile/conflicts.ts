/*
 * Turns a save that met another stored version into a choice for the user, or into a status line
 * when no user action led to it. One method builds the callbacks for overwriting and synchronizing
 * and picks the dialog; the dialogs differ in texts and actions but all open through the same last
 * step. The flags `inConflictState` and `invalidChecksum` are shared with the rest of the file
 * object, so a dialog that clears them also changes how later edits are reported.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Failure, FileError, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/**
 * `title` and `message` are finished texts, while both `label` fields are resource keys that get
 * looked up just before the dialog opens.
 */
interface ConflictDialog {
  title: string;
  message: string;
  height: number;
  cancel: () => void;
  main: { label: string; action: () => void };
  primary: { label: string; action: () => void };
}

/** What the user can do when others wrote another version than the one that is open. */
const conflicts = feature<CorvaneFile>()({
  // The order of the tests matters: with `SYNC` at 'none' the copy dialog comes up even if
  // `manual` is unset, and a bad checksum counts only for manual saves. All else ends in the
  // status line.
  handleConflictError(error?: FileError | null, manual?: boolean, saved?: (() => void) | null): void {
    const { ui } = this;
    const success = (): void => {
      this.handleFileSuccess(true);
      saved?.();
    };
    const failure = (cause: unknown): void => this.handleFileError(cause, true, saved);
    const save = (overwrite: boolean): void => {
      if (!ui.spinner.spin(document.body, qzResources.get(this.savingSpinnerKey))) return;
      ui.editor.setStatus('');
      this.save(true, success, failure, false, overwrite, error?.commitMessage);
    };
    const synchronize = (): void => {
      if (!ui.spinner.spin(document.body, qzResources.get('updatingDocument'))) return;
      this.synchronizeFile(() => {
        // `save` starts the spinner itself and gives up if it can't, so this one has to end first.
        ui.spinner.stop();
        save(false);
      }, failure);
    };
    // Unlike `synchronize`, this doesn't save afterwards: `success` runs as soon as the other
    // version is merged.
    const synchronizeQuietly = (): void => {
      ui.editor.setStatus(qzUtils.htmlEntities(qzResources.get('updatingDocument')));
      this.synchronizeFile(success, failure);
    };
    const message = this.getErrorMessage(error);
    if (CorvaneFile.SYNC === 'none') this.showCopyDialog(success, failure, () => save(true));
    else if (this.invalidChecksum && manual) this.showRefreshDialog(success, failure, message);
    else if (manual) this.showConflictDialog(() => save(true), synchronize, message);
    else this.addConflictStatus(message, synchronizeQuietly);
  },

  /** For pages that cannot be patched: reads the stored version again and puts the user's changes on top. */
  showRefreshDialog(success: Success, error: Failure, message?: string | null): void {
    const { ui } = this;
    const { editor } = ui;
    const reason = message ?? qzResources.get('checksum');
    // A viewer that can't edit has nothing to merge or copy, so reloading is all it is offered.
    if (editor.isChromelessView() && !editor.editable) {
      ui.alert(qzResources.get('fileChangedSync'), () => this.reloadFile(success, error));
      return;
    }
    // Set before the dialog opens, so that cancelling leaves a way back. Reopened from there, the
    // dialog gets no message and gives the checksum text as its reason.
    this.addConflictStatus(reason, () => this.showRefreshDialog(success, error));
    const copy = (): void =>
      this.copyFile(() => {
        success?.();
        ui.alert(qzResources.get('copyCreated'));
      }, error);
    const reload = (): void => {
      if (!ui.spinner.spin(document.body, qzResources.get('updatingDocument'))) return;
      this.reloadFile(
        () => {
          ui.spinner.stop();
          success?.();
        },
        cause => {
          ui.spinner.stop();
          error?.(cause);
        },
      );
    };
    this.showConflictChoices({
      title: `${qzResources.get('warning')} (${reason})`,
      message: qzResources.get('fileChangedSyncDialog'),
      height: 130,
      cancel: () => ui.hideDialog(),
      main: { label: 'makeCopy', action: copy },
      primary: { label: 'merge', action: reload },
    });
  },

  showCopyDialog(success: Success, error: Failure, overwrite: () => void): void {
    // While `inConflictState` is set, `fileChanged` adds no unsaved status and failed automatic
    // saves aren't repeated.
    this.inConflictState = false;
    this.invalidChecksum = false;
    this.addUnsavedStatus();
    this.showConflictChoices({
      title: qzResources.get('externalChanges'),
      message: qzResources.get('fileChangedOverwriteDialog'),
      height: 150,
      cancel: () => this.ui.hideDialog(),
      main: { label: 'makeCopy', action: () => this.copyFile(success, error) },
      primary: { label: 'overwrite', action: overwrite },
    });
  },

  /** `reason` tells why the last choice led back here: the other version may be damaged. */
  showConflictDialog(overwrite: () => void, synchronize: () => void, reason?: string | null): void {
    const question = qzResources.get('fileChangedSyncDialog');
    // The reason loses one final full stop before another is added: 'A < B.' becomes 'A &lt; B. '
    // and then the question. An empty reason leaves the question alone.
    this.showConflictChoices({
      title: qzResources.get('externalChanges'),
      message: reason ? `${qzUtils.htmlEntities(reason.replace(/\.$/, ''))}. ${question}` : question,
      height: 130,
      cancel: () => {
        this.ui.hideDialog();
        // Called without an error, since the user has declined both ways out and the save ends
        // here.
        this.handleFileError();
      },
      main: { label: 'overwrite', action: overwrite },
      primary: { label: 'merge', action: synchronize },
    });
    // Enter must not destroy what others have written.
    this.ui.dialog?.container.querySelector<HTMLElement>('.gePrimaryBtn')?.focus();
  },

  showConflictChoices({ title, message, height, cancel, main, primary }: ConflictDialog): void {
    const text = (key: string): string => qzResources.get(key);
    this.ui.openErrorDialog({
      title,
      message,
      main: { ...main, label: text(main.label) },
      primary: { ...primary, label: text(primary.label) },
      extra: { label: text('cancel'), action: cancel },
      width: 380,
      height,
    });
  },
});

type Conflicts = typeof conflicts;
declare module './CorvaneFile' {
  interface CorvaneFile extends Conflicts {}
}
// The declaration above exists for the type checker only; this call has to run before the methods
// are used.
extend(CorvaneFile, conflicts);
