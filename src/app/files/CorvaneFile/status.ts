import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../../editor/ui/Editor';
import { endWaiting } from '../../../editor/ui/LongWork';
import { shorten, writeIcon, writeStatus } from '../statusHtml';
import { CorvaneFile } from './CorvaneFile';

const maxReasonLength = 60;

const withReason = (text: string, reason?: string | null): string => (reason ? `${text} (${reason})` : text);

const escaped = (text: string): string => qzUtils.htmlEntities(text);

/** What the status bar says of the file. */
const status = feature<CorvaneFile>()({
  isStatusShown(): boolean {
    return !!this.ui.statusContainer && this.isCurrent();
  },

  /** Every edit asks for a status, mostly for the one that is there: writing it again would cost more than the edit. */
  setFileStatus(html: string, fn: (() => void) | null = null): void {
    const { editor } = this.ui;
    if (editor.getStatus() !== html || editor.statusFunction !== fn) editor.setStatus(html, fn);
  },

  /** `status` is an escaped text. */
  addAllSavedStatus(status?: string | null): void {
    if (!this.isStatusShown() || (!status && this.showNotice())) return;
    const text = status ?? escaped(qzResources.get(this.isEditable() ? this.allChangesSavedKey : 'readOnly'));
    const hasHistory = this.isRevisionHistorySupported() && text !== this.getSavingStatus();
    const lock = { class: 'geToolbarButton geAdaptiveAsset', 'data-action': 'properties' };
    const icon = this.isLocked() ? writeIcon(Editor.lockedImage, lock) : '';
    this.setFileStatus(writeStatus(text, { 'data-action': hasHistory ? 'revisionHistory' : null }, icon));
  },

  /** Null when nothing is shown while a change waits for being saved. */
  getSavingStatus(): string | null {
    return this.savingStatusKey && `${escaped(qzResources.get(this.savingStatusKey))}...`;
  },

  /** Offers to save, and keeps a draft of the changes. */
  addUnsavedStatus(error?: any): void {
    if (this.inConflictState || !this.isStatusShown()) return;
    if (error instanceof Error && error.message) {
      const title = escaped(qzResources.get('unsavedChanges'));
      const message = escaped(this.getErrorMessage(error) ?? error.message);
      const attributes = { class: 'geStatusAlert', title, 'data-title': title, 'data-message': message };
      this.setFileStatus(writeStatus(withReason(title, message), attributes));
      return;
    }
    if (!error && this.showNotice()) {
      this.scheduleDraft();
      return;
    }
    const reason = this.getErrorMessage(error) ?? this.getReasonToSave();
    const text = withReason(
      qzResources.get('unsavedChangesClickHereToSave'),
      reason && shorten(reason, maxReasonLength),
    );
    const action = !this.ui.mode || !this.isEditable() ? 'saveAs' : 'save';
    const attributes = { class: 'geStatusAlert', 'data-action': action };
    this.setFileStatus(writeStatus(escaped(text), attributes, writeIcon(Editor.saveImage)));
    this.scheduleDraft();
  },

  /** False when there is none. */
  showNotice(): boolean {
    if (!this.notice) return false;
    this.setConflictStatus(this.notice);
    return true;
  },

  /** What the user may want to know before he decides when to save. */
  getReasonToSave(): string | null {
    if (this.lacksDraft) return qzResources.get('lostInCrash');
    const time = this.lastSaved && this.ui.timeSince(this.lastSaved);
    return time && qzResources.get('lastSaved', [time]);
  },

  addErrorStatus(error?: any): void {
    const reason = this.getErrorMessage(error);
    const text = withReason(qzResources.get('error'), reason && shorten(reason, maxReasonLength));
    this.setFileStatus(writeStatus(escaped(text), { class: 'geStatusAlert' }));
  },

  addConflictStatus(message?: string | null, fn?: (() => void) | null): void {
    const reason = message ?? (this.invalidChecksum ? qzResources.get('checksum') : null);
    this.setConflictStatus(withReason(qzResources.get('fileChangedSync'), reason), fn);
    endWaiting(this.ui);
    this.clearAutosave();
    // What was about to be saved waits for the user's decision now
    if (this.isModified()) this.scheduleDraft();
  },

  setConflictStatus(message: string, fn?: (() => void) | null): void {
    const { syncHelpUrl } = CorvaneFile;
    const help = syncHelpUrl ? writeIcon(Editor.helpImage, { 'data-link': escaped(syncHelpUrl) }) : '';
    const attributes = { class: 'geStatusAlert', 'data-action': fn ? 'statusFunction' : null };
    this.setFileStatus(writeStatus(escaped(message), attributes, help), fn ?? null);
  },
});

type Status = typeof status;
declare module './CorvaneFile' {
  interface CorvaneFile extends Status {}
}
extend(CorvaneFile, status);
