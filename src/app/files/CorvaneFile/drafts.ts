import { extend, feature } from '../../../core/compose';
import { Editor } from '../../../editor/ui/Editor';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { claimDraft } from '../draftClaims';
import { CorvaneFile } from './CorvaneFile';

/** Steady work gets a draft at least this often, in milliseconds. */
const minDraftInterval = 30_000;

const keyOf = (draftId: string): string => `.draft_${draftId}`;

/** Copies of unsaved work, from which it is restored after a crash. */
const drafts = feature<CorvaneFile>()({
  /** Writes a draft some time after the last edit. */
  scheduleDraft(): void {
    if (!EditorUi.enableDrafts || (this.getMode() !== null && !EditorUi.isElectronApp) || !this.isCurrent()) return;
    this.lastDraftSave ??= performance.now();
    const { draftSaveDelay } = EditorUi;
    const isOverdue =
      this.saveDraftThread !== null &&
      performance.now() - this.lastDraftSave > Math.max(2 * draftSaveDelay, minDraftInterval);
    this.clearDraftTimer();
    // The edit itself comes first: the user is waiting to see it
    const delay = isOverdue ? 0 : draftSaveDelay || 0;
    this.saveDraftThread = window.setTimeout(() => {
      this.saveDraftThread = null;
      this.saveDraftOfChanges();
    }, delay);
  },

  /** Writes a draft that waits for its time: the user turns to something else, which may be the end of the session. */
  saveWaitingDraft(): void {
    if (this.saveDraftThread === null) return;
    this.clearDraftTimer();
    this.saveDraftOfChanges();
  },

  clearDraftTimer(): void {
    if (this.saveDraftThread !== null) window.clearTimeout(this.saveDraftThread);
    this.saveDraftThread = null;
  },

  /** A failed save shows the unsaved status again, but changes nothing that the last draft does not hold. */
  saveDraftOfChanges(): void {
    // The window has ended in the meantime.
    if (!this.ui.editor) return;
    this.lastDraftSave = performance.now();
    if (this.draftedChange === this.lastChanged && this.lastChanged) return;
    this.draftedChange = this.lastChanged;
    this.saveDraft();
  },

  saveDraft(data?: string | null, done?: (() => void) | null): void {
    const { ui } = this;
    if (this.draftId === null) {
      this.draftId = this.usedDraftId ?? Editor.guid();
      claimDraft(keyOf(this.draftId));
    }
    try {
      const record = {
        type: 'draft',
        created: this.created,
        modified: Date.now(),
        // The picture that some forms of a file come with is left out.
        data: data ?? this.getDraftText(),
        title: this.getTitle(),
        fileObject: this.fileObject ?? undefined,
      };
      const finish = (): void => {
        this.tellWhetherDrafted(true);
        done?.();
      };
      ui.setDatabaseItem(keyOf(this.draftId), JSON.stringify(record), finish, error => {
        EditorUi.debug('saveDraft', error);
        this.tellWhetherDrafted(false);
      });
    } catch (error) {
      EditorUi.debug('saveDraft', error);
      this.removeDraft();
      this.tellWhetherDrafted(false);
    }
  },

  /** Users save in time when they know that a crash would take their work, as where the storage is full. */
  tellWhetherDrafted(isDrafted: boolean): void {
    if (this.lacksDraft !== isDrafted) return;
    this.lacksDraft = !isDrafted;
    if (this.isModified()) this.addUnsavedStatus();
  },

  removeDraft(done?: (() => void) | null): void {
    this.clearDraftTimer();
    this.draftedChange = null;
    this.lacksDraft = false;
    const finish = (): void => done?.();
    if (this.draftId === null) finish();
    else this.ui.removeDatabaseItem(keyOf(this.draftId), finish, finish);
  },
});

type Drafts = typeof drafts;
declare module './CorvaneFile' {
  interface CorvaneFile extends Drafts {
    /** The newest edit that the last draft holds. */
    draftedChange: Date | null;
    /** The last draft could not be stored. */
    lacksDraft: boolean;
  }
}
extend(CorvaneFile, drafts);
Object.assign(CorvaneFile.prototype, {
  draftedChange: null,
  lacksDraft: false,
});

declare module '../../../editor/ui/EditorUi/EditorUi' {
  namespace EditorUi {
    let enableDrafts: boolean;
    /** Milliseconds from an edit to its draft. */
    let draftSaveDelay: number;
  }
}
Object.assign(EditorUi, { enableDrafts: true, draftSaveDelay: 5000 });
