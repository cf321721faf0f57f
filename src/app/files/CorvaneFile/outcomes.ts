/*
 * Turns the end of a read or write into what the user sees. Success and failure both end the
 * waiting display first, then stop if the window has moved on to another document. After that, the
 * modified and conflict states decide between a status text, an error dialog and the conflict
 * handling.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { ERROR_TIMEOUT } from '../../../editor/ui/errorCodes';
import { explainError } from '../../../editor/ui/explainError';
import { endWaiting } from '../../../editor/ui/LongWork';
import type { FileError } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** What the window shows when reading or writing the file has ended. */
const outcomes = feature<CorvaneFile>()({
  handleFileSuccess(saved: boolean): void {
    endWaiting(this.ui);
    if (!this.isCurrent()) return;
    // Edits made while the save was running are still unsaved, so they are announced as a new
    // change instead of showing a saved status.
    if (this.isModified()) {
      this.fileChanged();
    } else if (saved) {
      this.addSavedStatus();
      const { sync } = this;
      if (!sync) return;
      sync.resetUpdateStatusThread();
      if (sync.remoteFileChanged) {
        // Cleared before notifying, so that one remote change is not announced again after the
        // next save.
        sync.remoteFileChanged = false;
        sync.fileChangedNotify();
      }
    } else {
      this.ui.editor.setStatus('');
    }
  },

  addSavedStatus(): void {
    if (!this.isTrashed()) {
      this.addAllSavedStatus();
      return;
    }
    const text = `${qzResources.get(this.allChangesSavedKey)} (${qzResources.get('fileMovedToTrash')})`;
    this.addAllSavedStatus(qzUtils.htmlEntities(text));
  },

  /** `manual` tells that the user started what failed; `saved` runs when he has the file saved all the same. */
  handleFileError(error?: any, manual?: boolean, saved?: (() => void) | null): void {
    endWaiting(this.ui);
    if (!this.isCurrent()) return;
    // A conflict takes precedence over the other reports, and only this path passes on `saved`.
    if (this.inConflictState) {
      this.handleConflictError(error, manual, saved);
      return;
    }
    if (this.isModified()) this.addUnsavedStatus(error);
    if (manual) this.ui.handleError(error, error ? qzResources.get('errorSavingFile') : null);
    else if (!this.isModified()) this.addErrorStatus(error);
  },

  getErrorMessage(error?: FileError | null): string | null {
    if (!error) return null;
    // A wrapped error counts only if it has a message. The timeout text is a fallback for when no
    // explanation was found, and an explanation of '0' means that no response came.
    const message = explainError(error.error?.message ? error.error : error);
    if (message === null && error.code === ERROR_TIMEOUT) return qzResources.get('timeout');
    return message === '0' ? qzResources.get('noResponse') : message;
  },
});

type Outcomes = typeof outcomes;
declare module './CorvaneFile' {
  interface CorvaneFile extends Outcomes {}
}
extend(CorvaneFile, outcomes);
