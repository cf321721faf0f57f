/*
 * Follows the stored file after another window has written it. `fileChanged` waits, loads the
 * descriptor and hands it to `catchup`, which takes over the descriptor alone, accepts what the
 * window already shows, or fetches the patches between both versions for `merge`. When patches are
 * missing or lead to a wrong checksum, `reload` merges the whole stored version instead.
 * `optimisticSync` is a separate way in, for versions announced before they are written. Shadow
 * pages, own pages and descriptor are shared state that has to move on together.
 */
import { extend, feature } from '../../../core/compose';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { CorvaneFile } from '../../files/CorvaneFile/CorvaneFile';
import type { Failure, Success } from '../../files/fileTypes';
import { isPagePatch } from '../messages';
import { CorvaneFileSync } from './CorvaneFileSync';

type AbortTest = (() => boolean) | null;

/** What one write has changed, and the checksum of the pages that it wrote. */
interface CacheEntry {
  patch: PagePatch;
  checksum: number | null;
}

/** Brings the open document to the stored version. */
const catchingUp = feature<CorvaneFileSync>()({
  /** Looks for a newer version. `lazy` leaves its writer time to publish what has changed. */
  fileChanged(
    success: Success,
    error: Failure,
    isAborted?: AbortTest,
    lazy = false,
    immediate?: boolean,
  ): number | null {
    // An aborted check ends silently, without either callback, while a file that is no longer
    // current counts as an error. This is asked again after loading, as both can change meanwhile.
    const mayGoOn = (): boolean => {
      if (isAborted?.()) return false;
      if (this.isValidState()) return true;
      error?.();
      return false;
    };
    const check = (): void => {
      if (!mayGoOn()) return;
      // Cleared before the request, so that an announcement arriving during it sets the flag again
      // and isn't lost.
      this.remoteFileChanged = false;
      this.file.loadPatchDescriptor(descriptor => {
        if (mayGoOn()) this.catchup(descriptor, success, error, isAborted, immediate);
      }, error);
    };
    this.notifyThread = window.setTimeout(check, lazy ? this.cacheReadyDelay : 0);
    return this.notifyThread;
  },

  /** `success` gets true when the open document was changed. */
  catchup(descriptor: unknown, success: Success, error: Failure, isAborted?: AbortTest, immediate?: boolean): void {
    const { file, ui } = this;
    if (!descriptor) {
      this.reload(success, error, isAborted, null, immediate);
      return;
    }
    const to = file.getDescriptorRevisionId(descriptor);
    const from = file.getCurrentRevisionId();
    // Without the first test, two unknown revisions, both null, would count as the same version.
    if (to !== null && to === from) {
      // The content is the same, but the file may have another name or tag.
      file.patchDescriptor(file.getDescriptor(), descriptor);
      success?.();
      return;
    }
    const checksum = file.getDescriptorChecksum(descriptor);
    const isShown = (): boolean => ui.getHashValueForPages(ui.pages!) === Number(checksum);
    // Edits of others may have reached the window before they were stored. The hash of all pages
    // is computed only when the cheaper tests have passed.
    if (checksum !== null && file.isRealtime() && !file.isModified() && isShown()) {
      this.fastForward(descriptor);
      success?.();
      return;
    }
    this.loadCacheEntries(from, to, file.getDescriptorSecret(descriptor), entries => {
      if (isAborted?.()) return;
      // The patches are applied one after another, so the last checksum is the one that describes
      // the result.
      const last = entries.at(-1);
      if (!last) {
        this.reload(success, error, isAborted, null, immediate);
        return;
      }
      const patches = entries.map(({ patch }) => patch);
      this.merge(patches, last.checksum, descriptor, success, error, isAborted, immediate);
    });
  },

  /** Gives what the writes between two versions have changed; nothing when that isn't known completely. */
  loadCacheEntries(
    from: string | null,
    to: string | null,
    secret: string | null,
    success: (entries: CacheEntry[]) => void,
  ): void {
    const { stats } = this.file;
    // There is no way to fail here: an empty list makes `catchup` reload the whole file.
    if (!Editor.enableRealtimeCache || !this.channelId || !from || !to || !secret) {
      success([]);
      return;
    }
    const query = new URLSearchParams({ id: this.channelId, from, to, secret });
    const fail = (): void => {
      stats.cacheFail++;
      success([]);
    };
    const read = (request: qzXmlRequest): void => {
      // Another status counts as a miss and adds the 2 characters of `[]` to the bytes received.
      const text = request.getStatus() === 200 ? request.getText() : '[]';
      stats.bytesReceived += text.length;
      const entries = this.readCacheEntries(text);
      if (entries.length) stats.cacheHits++;
      else stats.cacheMiss++;
      success(entries);
    };
    this.getFromCache(String(query), read, fail);
  },

  /** One entry that can't be read makes all of them useless. */
  readCacheEntries(text: string): CacheEntry[] {
    try {
      return (JSON.parse(text) as string[]).map(entry => {
        // An entry decoded to null throws here as well. Leaving out just that entry would skip a
        // write between the two versions.
        const { patch, checksum } = this.stringToObject(entry)!.d as unknown as CacheEntry;
        if (!isPagePatch(patch)) throw new Error('not a difference between documents');
        return { patch, checksum: typeof checksum === 'number' ? checksum : null };
      });
    } catch (error) {
      EditorUi.debug('What others have written cannot be read', error);
      return [];
    }
  },

  merge(
    patches: PagePatch[],
    checksum: number | null,
    descriptor: unknown,
    success: Success,
    error: Failure,
    isAborted?: AbortTest,
    immediate?: boolean,
  ): void {
    const { file } = this;
    file.stats.merged++;
    this.lastModified = new Date();
    try {
      if (file.ignorePatches(patches)) {
        // The own pages need nothing of it, but the window may still wait for what the others were to save.
        this.scheduleCleanup(true);
      } else if (!this.applyMerged(patches, checksum, immediate)) {
        // The descriptor isn't taken over on this path, so the file doesn't claim a version that
        // its pages haven't reached.
        this.reload(
          () => success?.(),
          () => error?.(),
          isAborted,
          null,
          immediate,
        );
        return;
      }
      file.invalidChecksum = false;
      file.inConflictState = false;
      file.patchDescriptor(file.getDescriptor(), descriptor);
    } catch (cause) {
      file.failToFollow('merge', cause, error);
      return;
    }
    // Outside the `try`, so that an error thrown by the callback isn't taken for a failed merge.
    success?.(true);
  },

  /** False when the patches don't lead to the stored version: then nothing has been touched. */
  applyMerged(patches: PagePatch[], checksum: number | null, immediate?: boolean): boolean {
    const { file, ui } = this;
    // Edits still waiting to be sent must get into the own pages first, or `pending` would miss
    // them.
    this.sendLocalChanges();
    // Working on a clone leaves the shadow pages as they were if the checksum is wrong. Without a
    // checksum the result is taken as it is.
    const stored = ui.applyPatches(ui.clonePages(file.getShadowPages()), patches);
    if (checksum !== null && ui.getHashValueForPages(stored) !== checksum) return false;
    if (!file.isRealtime()) {
      file.takeOver([ui.diffPages(file.getShadowPages(), stored)], stored);
      return true;
    }
    file.restoreRemovedPages(patches);
    // Must be computed before the shadow pages are replaced. If this user moved a cell and another
    // coloured it, `pending` holds the move alone; compared with the new stored pages, it would
    // also take the colour back.
    const pending = ui.diffPages(file.getShadowPages(), file.ownPages);
    file.setShadowPages(stored);
    this.patchRealtime(patches, CorvaneFile.LAST_WRITE_WINS ? pending : null, pending, immediate);
    return true;
  },

  /** The window shows the stored version already: only what is known of it is brought up to date. */
  fastForward(descriptor: unknown): void {
    const { file, ui } = this;
    const { ownPages } = file;
    const hash = (page: DiagramPage | undefined): number | null => (page ? ui.getHashValueForPages([page]) : null);
    const pages = ui.pages ?? [];
    file.patchDescriptor(file.getDescriptor(), descriptor);
    file.setShadowPages(ui.clonePages(pages));
    file.theirPages = ui.clonePages(pages);
    file.ownPages = ui.clonePages(pages);
    file.ownPages.forEach((page, index) => {
      // Compares with the own pages from before. If there were two and now there are three, the
      // third is compared with null and marked.
      if (ownPages && hash(page) !== hash(ownPages[index])) page.needsUpdate = true;
    });
    // The window equals the stored version, so no edits are left to wait for or to take out of
    // view.
    this.unsavedEdits.clear();
    this.cancelCleanup();
    if (this.isTesting()) this.testChecksum();
  },

  /** Merges the whole stored version. */
  reload(
    success: Success,
    error: Failure,
    isAborted?: AbortTest,
    base?: DiagramPage[] | null,
    immediate?: boolean,
  ): void {
    const finish = (): void => {
      this.lastModified = this.file.getLastModifiedDate();
      this.updateStatus();
      this.start();
      success?.();
    };
    this.file.updateFile(finish, error, isAborted, base, immediate);
  },

  /** Looks for a version that another window has announced before writing it. */
  optimisticSync(attempt = 0): void {
    const { file } = this;
    // `reloadThread` stays set until the answer is there, so one search runs at a time. With 6 as
    // the limit, attempts 0 to 5 wait 1 to 6 times the delay, 21 delays in all.
    if (this.reloadThread !== null || attempt >= this.maxOptimisticRetries) return;
    const merge = (latest: CorvaneFile | null): void => {
      // Has to be null before the next attempt, which would otherwise return at once.
      this.reloadThread = null;
      if (!latest || !this.isValidState()) return;
      if (latest.getCurrentRevisionId() === file.getCurrentRevisionId()) {
        this.optimisticSync(attempt + 1);
        return;
      }
      file.mergeFile(
        latest,
        () => {
          this.lastModified = file.getLastModifiedDate();
          this.updateStatus();
        },
        null,
      );
    };
    const look = (): void => {
      this.remoteFileChanged = false;
      file.getVersionToMerge(merge, () => {
        this.reloadThread = null;
      });
    };
    this.reloadThread = window.setTimeout(look, (attempt + 1) * file.optimisticSyncDelay);
  },
});

type CatchingUp = typeof catchingUp;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends CatchingUp {}
}
extend(CorvaneFileSync, catchingUp);
