import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import type { DiagramPage } from '../../../editor/pages';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { ERROR_BUSY } from '../../../editor/ui/errorCodes';
import type { Failure, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';

/**
 * Saving. The kinds of storage replace `save`: they call this one first and write when it succeeds, between
 * `beginWriting` and `endWriting`.
 */
const writing = feature<CorvaneFile>()({
  /**
   * Checks that the file may be written and takes its text from the open pages. `revision` asks for a version of its
   * own where the storage keeps versions, `overwrite` for writing over what others wrote. `manual` says that the user
   * asked for it; repositories get the message of the version in its place.
   */
  save(
    _revision: boolean,
    success?: Success,
    error?: Failure,
    _unloading?: boolean,
    overwrite?: boolean,
    _manual?: unknown,
  ): void {
    try {
      if (!this.isEditable()) throw new Error(qzResources.get('readOnly'));
      if (this.invalidChecksum && !overwrite) throw new Error(qzResources.get('checksum'));
      this.updateFileData();
      this.clearAutosave();
    } catch (cause) {
      if (!error) throw cause;
      error(cause);
      return;
    }
    success?.();
  },

  saveAs(_title: string, _success?: Success, error?: Failure): void {
    error?.({ message: qzResources.get('readOnly') });
  },

  /** Stores the open pages as a new file, which takes the place of this one in the window. */
  copyFile(success?: Success, error?: Failure): void {
    this.saveAs(this.ui.getCopyFilename(this, true), success, error);
  },

  /**
   * Starts a write, unless one is running: edits made meanwhile could not be told apart. With `refresh`, edits since the
   * text was taken from the pages are written too.
   */
  beginWriting(error?: Failure, refresh = true): boolean {
    if (this.savingFile) {
      error?.({ code: ERROR_BUSY, message: qzResources.get('busy') });
      return false;
    }
    try {
      if (refresh && this.isCurrent() && this.getShadowModified()) this.updateFileData();
    } catch (cause) {
      error?.(cause);
      return false;
    }
    this.savingFile = true;
    this.savingFileTime = new Date();
    this.setShadowModified(false);
    return true;
  },

  endWriting(isWritten: boolean): void {
    this.savingFile = false;
    if (isWritten) this.setModified(this.getShadowModified());
    this.beginNextTask(isWritten);
    const waiting = this.waitingTasks;
    this.waitingTasks = [];
    if (waiting.length) window.setTimeout(() => waiting.forEach(task => void this.whenStill(task, isWritten)), 0);
  },

  /**
   * Runs a task after the running write or merge, unless that fails. The newest one counts. Who saves while another
   * version is being merged means both, and needn't decide about it again.
   */
  whenWritten(task: () => void): void {
    if (this.savingFile || this.isMerging) this.nextTask = task;
    else task();
  },

  /** Lets the task go on that has waited for the end of a write or a merge. */
  beginNextTask(hasSucceeded: boolean): void {
    const { nextTask } = this;
    this.nextTask = null;
    if (nextTask && hasSucceeded) window.setTimeout(() => this.isCurrent() && this.whenWritten(nextTask), 0);
  },

  /** Runs a task once nothing is being written any more, and tells it whether the last write has succeeded. */
  whenStill(task: (isWritten: boolean) => void, isWritten = true): void {
    if (this.savingFile) this.waitingTasks = [...this.waitingTasks, task];
    else task(isWritten);
  },

  /** Runs the next attempt of a write once the current answer is dealt with. */
  retrySave(attempt: () => void): void {
    window.setTimeout(attempt, 0);
  },

  contentChanged(): void {
    this.fireEvent(new qzEventObject('contentChanged'));
  },

  /** What was written is from now on the version that the open pages come from. */
  fileSaved(
    savedData: string,
    previousDescriptor: unknown,
    success?: Success,
    error?: Failure,
    token?: string | null,
    pages?: DiagramPage[] | null,
    checksum?: number | null,
  ): void {
    this.lastSaved = new Date();
    this.ageStart = null;
    this.stats.saved++;
    this.inConflictState = false;
    this.invalidChecksum = false;
    const { sync } = this;
    try {
      if (sync && !this.isOptimisticSync()) {
        const saved = pages ?? this.ui.getPagesForXml(savedData);
        sync.fileSaved(saved, previousDescriptor, success ?? null, error ?? null, token, checksum);
        return;
      }
      if (pages) this.setShadowPages(pages);
      else this.setShadowData(savedData);
      if (sync) {
        sync.lastModified = this.getLastModifiedDate();
        sync.resetUpdateStatusThread();
        if (this.isRealtime()) sync.scheduleCleanup();
      }
    } catch (cause) {
      this.failToFollow('fileSaved', cause, error);
      return;
    }
    success?.();
  },

  /** The open pages and the stored ones can no longer be told apart: nothing is written until the user decides. */
  failToFollow(operation: string, cause: unknown, error?: Failure): void {
    this.inConflictState = true;
    this.invalidChecksum = true;
    this.descriptorChanged();
    error?.(cause);
    this.logFailure(`Error in ${operation}`, cause);
  },

  logFailure(message: string, cause: unknown): void {
    try {
      EditorUi.debug(message, cause);
      const { logError } = EditorUi as { logError?: (...args: unknown[]) => void };
      const user = this.getCurrentUser()?.id ?? 'unknown';
      logError?.(message, null, `${this.getMode()}.${this.getId()}`, user, cause);
    } catch {
      // A report that cannot be written must not add to the trouble.
    }
  },

  /** A secret for one write. Where windows tell each other of writes, it comes with the token to do so. */
  createSecret(success: (secret: string, token?: string) => void): void {
    const secret = Editor.guid(32);
    const { enableRealtimeCache } = Editor as { enableRealtimeCache?: boolean };
    if (enableRealtimeCache && this.sync && !this.isOptimisticSync()) {
      this.sync.createToken(
        secret,
        token => success(secret, token),
        () => success(secret),
      );
    } else {
      success(secret);
    }
  },
});

type Writing = typeof writing;
declare module './CorvaneFile' {
  interface CorvaneFile extends Writing {
    /** The user has asked for the version that others have written, which is on its way into the open pages. */
    isMerging: boolean;
    nextTask: (() => void) | null;
    waitingTasks: ((isWritten: boolean) => void)[];
  }
}
extend(CorvaneFile, writing);
CorvaneFile.prototype.isMerging = false;
CorvaneFile.prototype.nextTask = null;
CorvaneFile.prototype.waitingTasks = [];
