import { extend, feature } from '../../../core/compose';
import type { Failure, FileError, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/** Unsaved changes older than this are reported to the user, in milliseconds. */
const overdueAge = 60_000;
/** Automatic saves make a version of their own at most this often, in milliseconds. */
const revisionInterval = 300_000;
/** After a failed save, the next attempt waits this long unless the user goes on working, in milliseconds. */
const retryDelay = 30_000;

const autosave = feature<CorvaneFile>()({
  /** Counts an edit. `notify` tells other windows that work on the file. */
  fileChanged(notify = true): void {
    this.lastChanged = new Date();
    this.setModified(true);
    if (this.isAutosave()) {
      this.saveLater();
    } else {
      this.ageStart = null;
      const isSavedByChoice = this.isAutosaveOptional() && this.ui.editor.autosave;
      if (!this.inConflictState && !isSavedByChoice) this.addUnsavedStatus();
      // The status tells of the conflict, however long the user goes on working.
      else this.scheduleDraft();
    }
    if (notify) this.sync?.localFileChanged();
  },

  saveLater(): void {
    const { ui } = this;
    const status = this.getSavingStatus();
    // Before the user has settled a conflict, nothing gets into the file
    if (status && !this.inConflictState) this.addAllSavedStatus(status);
    ui.scheduleSanityCheck?.();
    this.ageStart ??= new Date();
    const finish = (): void => {
      ui.stopSanityCheck?.();
      if (this.autosaveThread === null) {
        this.handleFileSuccess(true);
        if (!this.isModified()) this.ageStart = null;
      } else if (this.isModified()) {
        ui.scheduleSanityCheck?.();
        this.ageStart = this.lastChanged;
      }
    };
    const fail = (error?: unknown): void => {
      this.handleFileError(error);
      this.scheduleDraft();
      const isRepeated = this.isModified() && !this.inConflictState && (error as FileError)?.name !== 'AbortError';
      // The window may show another document by now, which must not be written here
      if (isRepeated && this.isCurrent() && this.autosaveThread === null)
        this.autosave(retryDelay, 2 * retryDelay, finish, fail);
    };
    this.autosave(this.autosaveDelay, this.maxAutosaveDelay, finish, fail);
  },

  /** Saves after a delay, which further edits start anew until the first has waited for `maxDelay`. */
  autosave(delay: number, maxDelay: number, success: Success, error: Failure): void {
    this.lastAutosave ??= performance.now();
    const actualDelay = performance.now() - this.lastAutosave < maxDelay ? delay : 0;
    this.clearAutosave();
    const thread = window.setTimeout(() => {
      // The window has ended in the meantime.
      if (!this.ui.editor) return;
      this.lastAutosave = null;
      if (this.autosaveThread === thread) this.autosaveThread = null;
      try {
        if (this.isModified() && this.isAutosaveNow()) {
          this.runAutosave(success, error);
        } else {
          if (!this.isModified()) this.ui.editor.setStatus('');
          success?.();
        }
      } catch (cause) {
        error?.(cause);
      }
    }, actualDelay);
    this.autosaveThread = thread;
  },

  runAutosave(success: Success, error: Failure): void {
    const isRevision = this.isAutosaveRevision();
    if (isRevision) this.lastAutosaveRevision = Date.now();
    const finish = (result?: unknown): void => {
      this.autosaveCompleted();
      success?.(result);
    };
    this.save(isRevision, finish, error);
  },

  clearAutosave(): void {
    if (this.autosaveThread !== null) window.clearTimeout(this.autosaveThread);
    this.autosaveThread = null;
  },

  /** Whether edits are saved by themselves. */
  isAutosave(): boolean {
    return this.isAutosaveOptional() && this.ui.editor.autosave;
  },

  /** Whether the user may switch that. */
  isAutosaveOptional(): boolean {
    return false;
  },

  isAutosaveNow(): boolean {
    return !this.savingFile;
  },

  isAutosaveRevision(): boolean {
    return Date.now() - (this.lastAutosaveRevision ?? this.created) > revisionInterval;
  },

  autosaveCompleted(): void {},

  isOverdue(): boolean {
    return this.ageStart !== null && Date.now() - this.ageStart.getTime() > overdueAge;
  },
});

type Autosave = typeof autosave;
declare module './CorvaneFile' {
  interface CorvaneFile extends Autosave {}
}
extend(CorvaneFile, autosave);
