import { extend, feature } from '../../../core/compose';
import type { PagePatch } from '../../../editor/diff/patchFormat';
import { EditorUi } from '../../../editor/ui/EditorUi';
import type { Failure, Success } from '../../files/fileTypes';
import { readChangeId } from '../messages';
import { CorvaneFileSync } from './CorvaneFileSync';

/** Larger documents wait a second longer for each of these, up to a limit. */
const CHARACTERS_A_SECOND = 5_000_000;
const MAX_EXTRA_SECONDS = 15;

/** Edits of others that no write has followed leave the window again after a while. */
const cleaningUp = feature<CorvaneFileSync>()({
  /** What others are still saving stays on view: it would vanish, and come back with their write. */
  awaitWrite(change: string): void {
    const [sender, number] = readChangeId(change);
    this.unsavedEdits.set(sender, { number, until: performance.now() + this.othersSavingDelay });
  },

  /** Somebody has written the file, with all his edits up to this one. */
  noteWrite(change: string): void {
    const [sender, number] = readChangeId(change);
    if (number >= (this.unsavedEdits.get(sender)?.number ?? 0)) this.unsavedEdits.delete(sender);
  },

  /** Starts the waiting anew; true does so only if it has begun, false does the work at once. */
  scheduleCleanup(lazy?: boolean): void {
    if (lazy === true && this.cleanupThread === null) return;
    this.cancelCleanup();
    const seconds = Math.min(Math.floor(this.file.getSize() / CHARACTERS_A_SECOND), MAX_EXTRA_SECONDS);
    const clean = (): void => this.cleanup(null, error => this.file.handleFileError(error));
    const waits = [...this.unsavedEdits.values()].map(({ until }) => until - performance.now());
    const delay = Math.max(this.cleanupDelay + 1000 * seconds, ...waits);
    this.cleanupThread = window.setTimeout(clean, lazy === false ? 0 : delay);
  },

  cancelCleanup(): void {
    if (this.cleanupThread !== null) window.clearTimeout(this.cleanupThread);
    this.cleanupThread = null;
  },

  /** Shows what the user's own pages hold. `isPatched` first compares the window with the stored version. */
  cleanup(success?: Success, error?: Failure, isPatched = false): void {
    this.cancelCleanup();
    const { file, ui } = this;
    if (!this.isClean() || file.isModified() || file.isTyping()) {
      // Who gives his text up saves nothing that would be followed by this.
      if (file.isTyping()) this.scheduleCleanup();
      success?.();
      return;
    }
    this.unsavedEdits.clear();
    const show = (patches: PagePatch[]): void => {
      if (!file.ignorePatches(patches)) file.patch(patches);
    };
    const patch = ui.diffPages(ui.pages, file.ownPages);
    file.theirPages = ui.clonePages(file.ownPages ?? []);
    show([patch]);
    if (!isPatched) {
      if (this.isTesting()) this.testChecksum();
      success?.();
      return;
    }
    file.getLatestVersion(latest => {
      try {
        if (latest && this.isClean()) {
          const stored = latest.getShadowPages();
          show([ui.diffPages(ui.pages, stored), ui.diffPages(stored, file.ownPages)]);
        }
      } catch (cause) {
        error?.(cause);
        return;
      }
      success?.();
    }, error);
  },

  isClean(): boolean {
    return this.isValidState() && !this.file.inConflictState && this.file.isRealtime();
  },

  isTesting(): boolean {
    return urlParams.test === '1' && urlParams.checksum === '1' && !document.hidden;
  },

  /** For those who work on this: tells when the window and the stored version differ. */
  testChecksum(): void {
    const { file, ui } = this;
    const checksum = ui.getHashValueForPages(ui.pages!);
    const fail = (error: unknown): void => EditorUi.debug('testChecksum', error);
    file.getLatestVersion(latest => {
      if (!latest || document.hidden) return;
      try {
        const stored = ui.getHashValueForPages(latest.getShadowPages());
        const revisions = [file.getCurrentRevisionId(), latest.getCurrentRevisionId()];
        EditorUi.debug(
          'testChecksum',
          checksum,
          stored,
          ...revisions,
          latest.getDescriptorChecksum(latest.getDescriptor()),
        );
        if (stored !== checksum) ui.alert('Checksums do not match');
      } catch (error) {
        fail(error);
      }
    }, fail);
  },
});

type CleaningUp = typeof cleaningUp;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends CleaningUp {}
}
extend(CorvaneFileSync, cleaningUp);
