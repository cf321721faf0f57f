import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { ERROR_TIMEOUT } from '../../../editor/ui/errorCodes';
import type { Failure, Success } from '../fileTypes';
import { CorvaneFile } from './CorvaneFile';
import { followGroups } from './regrouping';

/**
 * Brings the stored version into the open document. The shadow pages are the common ancestor: what others changed
 * since is patched into the open pages, which keep the user's own unsaved changes.
 */
const merging = feature<CorvaneFile>()({
  synchronizeFile(success: Success, error: Failure): void {
    if (this.savingFile) {
      error?.({ message: qzResources.get('busy') });
      return;
    }
    const end = (isMerged: boolean, report: () => void): void => {
      this.isMerging = false;
      report();
      this.beginNextTask(isMerged);
    };
    const fail = (cause: any): void => {
      const isLate = cause?.code === ERROR_TIMEOUT;
      const retry = (): void => this.synchronizeFile(success, error);
      end(false, () => error?.(isLate ? { ...cause, retry } : cause));
    };
    this.isMerging = true;
    this.ui.createTimeout(
      null,
      answer => {
        const succeed = (...results: unknown[]): void => {
          if (answer.clear()) end(true, () => success?.(...results));
        };
        const failInTime = (cause: unknown): void => {
          if (answer.clear()) end(false, () => error?.(cause));
        };
        const isAborted = (): boolean => !answer.isAlive();
        const { sync } = this;
        if (!sync) this.updateFile(succeed, failInTime, isAborted);
        else sync.fileChanged(isPatched => sync.cleanup(succeed, failInTime, isPatched), failInTime, isAborted);
      },
      fail,
    );
  },

  /** Fetches the stored version and merges it. Differences are told from `base`, or from the shadow pages. */
  updateFile(
    success: Success,
    error: Failure,
    isAborted?: (() => boolean) | null,
    base?: DiagramPage[] | null,
    immediate?: boolean,
  ): void {
    const mayGoOn = (): boolean => {
      if (isAborted?.()) return false;
      if (this.isCurrent() && !this.invalidChecksum) return true;
      error?.();
      return false;
    };
    if (!mayGoOn()) return;
    const merge = (latest: CorvaneFile | null): void => {
      try {
        if (!mayGoOn()) return;
        if (latest) this.mergeFile(latest, success, error, base, immediate);
        else this.reloadFile(success, error);
      } catch (cause) {
        error?.(cause);
      }
    };
    this.getVersionToMerge(merge, error);
  },

  mergeFile(
    file: CorvaneFile,
    success: Success,
    error: Failure,
    base?: DiagramPage[] | null,
    immediate?: boolean,
  ): void {
    // What this user types is one of his changes
    this.ui.editor.graph.cellEditor.keepText();
    let pages: DiagramPage[];
    let patches: PagePatch[];
    try {
      pages = file.getShadowPages();
      if (!pages.length) throw new Error(qzResources.get('notADiagramFile'));
      patches = [this.takeComparison(file, base)];
    } catch (cause) {
      // What is about to be written over a damaged version waits for the user's decision
      if (this.savingFile) this.inConflictState = true;
      error?.(cause);
      return;
    }
    try {
      if (!this.ignorePatches(patches) && !this.mergePages(file, pages, patches, error, immediate)) return;
      this.inConflictState = false;
      this.invalidChecksum = false;
      this.setDescriptor(file.getDescriptor());
      this.descriptorChanged();
    } catch (cause) {
      this.failToFollow('mergeFile', cause, error);
      return;
    }
    success?.();
  },

  /** False when the patches do not lead from the shadow pages to the stored ones: then nothing has been touched. */
  mergePages(
    file: CorvaneFile,
    pages: DiagramPage[],
    patches: PagePatch[],
    error: Failure,
    immediate?: boolean,
  ): boolean {
    const { sync } = this;
    this.stats.fileMerged++;
    sync?.sendLocalChanges();
    const [expected, current] = this.checkPatch(patches[0], pages);
    if (expected !== current) {
      const fail = (): void => error?.();
      this.checksumError(fail, patches, 'mergeFile', expected, current, file.getCurrentRevisionId());
      return false;
    }
    const { pagesBehind } = file;
    if (pagesBehind) {
      this.takeOver([this.ui.diffPages(this.getShadowPages(), pagesBehind)], pagesBehind, false, immediate);
      patches = [this.takeComparison(file)];
    }
    // What the user had removed and the version has again comes by a step that undo takes back.
    this.takeOver(patches, pages, file.isPutBack, immediate);
    this.takeShadowText(file);
    return true;
  },

  /** Brings patches into the open document that lead from the shadow pages to these. */
  takeOver(patches: PagePatch[], pages: DiagramPage[], isEdit = false, immediate?: boolean): void {
    const { sync } = this;
    const settleGroups = followGroups(this.ui.editor.undoManager);
    this.restoreRemovedPages(patches, isEdit ? [] : pages);
    const own = this.isModified() ? this.diffOwnChanges() : null;
    if (own && !isEdit && !this.isRealtime()) this.putNewPagesBehind(own, patches[0], pages);
    const resolver = CorvaneFile.LAST_WRITE_WINS ? own : null;
    if (!isEdit) this.keepWrittenLines(patches[0], own);
    const placeGrouped = !isEdit && !this.isRealtime() ? this.followGrouped(patches[0], pages) : null;
    this.restoreRemovedCells(patches[0], own, pages);
    if (!isEdit && !this.isRealtime()) this.takeBackInsertedCells(patches[0]);
    if (own) this.combineStructures(patches[0], pages);
    const otherVersions = isEdit || this.isRealtime() ? {} : this.combineChanges(patches[0], resolver, pages);
    this.setShadowPages(pages);
    const patch = sync?.patchRealtime(patches, resolver, null, immediate);
    const all = patch && !this.ignorePatches([patch]) ? [...patches, patch] : patches;
    this.followTables(patches[0], () => this.patch(all, resolver, isEdit, immediate));
    placeGrouped?.();
    // What this very step brings is taken back before the groups are
    if (!isEdit) settleGroups();
    this.recordOtherVersions(otherVersions);
  },

  /** What the user changed since the document was last read, written or merged. */
  diffOwnChanges(): PagePatch {
    const pages = this.isRealtime() && this.ownPages ? this.ownPages : this.ui.pages;
    return this.ui.diffPages(this.getShadowPages(), pages);
  },

  checksumError(
    callback: (() => void) | null,
    patches: PagePatch[],
    operation: string,
    expected: number | null,
    current: number | null,
    revisionId: string | null,
  ): void {
    this.stats.checksumErrors++;
    this.inConflictState = true;
    this.invalidChecksum = true;
    this.descriptorChanged();
    this.sync?.updateOnlineState();
    callback?.();
    this.reportChecksumError(patches, operation, expected, current, revisionId);
  },
});

type Merging = typeof merging;
declare module './CorvaneFile' {
  interface CorvaneFile extends Merging {}
}
extend(CorvaneFile, merging);
