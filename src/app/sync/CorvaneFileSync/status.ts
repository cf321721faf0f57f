/*
 * Keeps the status text of the file up to date and shows a toolbar button while there is a network
 * problem. updateStatus decides whether the text may be written, writeStatusParts builds it, and a
 * timer that is armed again after the write keeps the age of the last change fresh. The same
 * method also stops the connection of an idle window, so the refresh doubles as the idle check.
 */
import { extend, feature } from '../../../core/compose';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { Editor } from '../../../editor/ui/Editor';
import { shorten, writeIcon, writeStatus } from '../../files/statusHtml';
import { CorvaneFileSync } from './CorvaneFileSync';

/** Milliseconds after which the age of the last change is written anew. */
const STATUS_INTERVAL = 30_000;
const MAX_MESSAGE_LENGTH = 40;

const escaped = (text: string): string => qzUtils.htmlEntities(text);
/**
 * Escapes its text itself, so callers pass plain text; text escaped before would show its
 * entities. Names sent by other users come through here.
 */
const writeBox = (text: string, attributes = {}): string =>
  writeStatus(escaped(text), { class: 'geStatusBox', ...attributes });

/** What the window shows of the connection and of the stored file. */
const status = feature<CorvaneFileSync>()({
  // At most one refresh is pending, and each call puts it off: after calls at 0 and 20 seconds it
  // runs at 50, not at 30.
  resetUpdateStatusThread(): void {
    if (this.updateStatusThread !== null) window.clearTimeout(this.updateStatusThread);
    this.updateStatusThread = window.setTimeout(() => this.updateStatus(), STATUS_INTERVAL);
  },

  updateOnlineState(): void {
    if (urlParams.embedRT === '1') return;
    const { toolbarContainer } = this.ui;
    // The toolbar may be missing at first; a later call then makes the button. Once the field is
    // set, no second one is added.
    if (toolbarContainer && !this.collaboratorsElement && this.isValidState()) {
      this.collaboratorsElement = this.createCollaboratorsElement();
      toolbarContainer.append(this.collaboratorsElement);
    }
    this.updateCollaboratorsElement();
    (this.ui as { updateConnectionState?(): void }).updateConnectionState?.();
  },

  /** Only problems are worth an icon. */
  updateCollaboratorsElement(): void {
    const element = this.collaboratorsElement;
    if (!element) return;
    const problem = this.ui.getNetworkStatus();
    element.hidden = !problem;
    element.title = element.ariaLabel = problem ?? '';
  },

  createCollaboratorsElement(): HTMLElement {
    const element = document.createElement('button');
    element.type = 'button';
    element.className = 'geButton geAdaptiveAsset geSyncProblem';
    element.style.backgroundImage = `url("${Editor.syncProblemImage}")`;
    element.addEventListener('pointerdown', event => event.preventDefault());
    element.addEventListener('click', () => this.handleCollaboratorsClick());
    return element;
  },

  /** Tells of the problem or, where the exchange can be switched, switches it. */
  handleCollaboratorsClick(): void {
    const { file, ui } = this;
    if (file.isRealtimeEnabled() && file.isRealtimeSupported()) {
      const message = ui.getNetworkStatus() ?? qzResources.get('online');
      ui.showError(qzResources.get('realtimeCollaboration'), escaped(message));
      return;
    }
    this.enabled = !this.enabled;
    (ui as { updateButtonContainer?(): void }).updateButtonContainer?.();
    this.resetUpdateStatusThread();
    this.updateOnlineState();
    this.updateStatus();
    // While the exchange was off, the channel's messages were dropped, so the stored file has to
    // be checked for what they announced.
    if (this.enabled && !file.inConflictState) this.fileChangedNotify();
  },

  updateStatus(): void {
    if (!this.isValidState()) return;
    const { file, ui } = this;
    // Comes before the checks below, so even a window with unsaved edits is stopped. With a limit
    // of 600 seconds, activity 600,000 ms ago still keeps the connection and 600,001 ms ago
    // doesn't.
    if (this.isConnected() && Date.now() - this.lastActivity > this.inactivityTimeoutSeconds * 1000) {
      // Stopping writes the status, too.
      this.stop();
      return;
    }
    // Files that are being edited or saved have statuses of their own.
    const isBusy = file.isModified() || file.autosaveThread !== null || file.savingFile;
    // Leaving here doesn't arm the timer again; fileSaved does that once a write is through.
    if (isBusy || file.inConflictState || file.redirectDialogShowing) return;
    if (file.isStatusShown() && file.showNotice()) return;
    if (this.enabled && ui.statusContainer) {
      file.setFileStatus(this.writeStatusParts().join(''));
      this.resetUpdateStatusThread();
    } else {
      file.addAllSavedStatus();
    }
  },

  writeStatusParts(): string[] {
    const { file, ui } = this;
    // The fallback serves both a missing date and an age for which timeSince gives nothing.
    const age = (this.lastModified && ui.timeSince(this.lastModified)) || qzResources.get('lessThanAMinute');
    const action = file.isRevisionHistorySupported() ? 'revisionHistory' : null;
    const parts = [writeStatus(escaped(qzResources.get('lastChange', [age])), { 'data-action': action })];

    // Being read-only hides the lock: a locked file that can't be edited shows only the first.
    if (!file.isEditable()) parts.push(writeBox(qzResources.get('readOnly')));
    else if (file.isLocked()) {
      parts.push(
        writeIcon(Editor.lockedImage, { class: 'geToolbarButton geAdaptiveAsset', 'data-action': 'properties' }),
      );
    }
    const problem = ui.getNetworkStatus();
    if (problem) parts.push(writeBox(problem));
    if (this.lastMessage)
      parts.push(writeBox(shorten(this.lastMessage, MAX_MESSAGE_LENGTH), { 'data-effect': 'fade' }));
    // A message is shown by one write only and is gone with the next refresh. Building the parts
    // uses it up, so call this method only for text that will be displayed; when updateStatus
    // returns early, the message waits.
    this.lastMessage = null;
    return parts;
  },
});

type Status = typeof status;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Status {}
}
extend(CorvaneFileSync, status);
