import { extend, feature } from '../../../core/compose';
import { findCells } from '../../../editor/diff/diffCells';
import {
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  idMap,
  isEmpty,
  type PagePatch,
  type PageUpdate,
} from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { type ChangeRecord, type DataRecord, readChangeId } from '../messages';
import { CorvaneFileSync } from './CorvaneFileSync';

/** Milliseconds by which edits are sent before the automatic save that may be due at the same time. */
const LEAD = 20;

/** In the order in which their senders made them: by sender, then by number. */
function compareChanges(a: ChangeRecord, b: ChangeRecord): number {
  const [[senderA, numberA], [senderB, numberB]] = [readChangeId(a.id), readChangeId(b.id)];
  if (senderA === senderB) return numberA - numberB;
  return senderA < senderB ? -1 : 1;
}

/** Edits that are seen by others before they are saved. */
const exchange = feature<CorvaneFileSync>()({
  /** Others may have written the file, or are about to. */
  fileChangedNotify(data?: DataRecord | null, immediate?: boolean): void {
    if (!this.isValidState()) return;
    const { file } = this;
    if (file.savingFile) {
      this.remoteFileChanged = true;
      return;
    }
    if (data?.type === 'optimistic') {
      this.optimisticSync();
      return;
    }
    const check = this.fileChanged(
      () => this.updateStatus(),
      error => file.handleFileError(error),
      () => file.savingFile || this.notifyThread !== check,
      true,
      immediate,
    );
  },

  // Own edits

  /** The user has changed something; what follows soon goes with it. */
  localFileChanged(): void {
    const { file } = this;
    if (!file.isRealtime()) return;
    if (this.triggerSendThread !== null) window.clearTimeout(this.triggerSendThread);
    this.localFileWasChanged = true;
    this.scheduleCleanup(true);
    const delay = Math.min(file.autosaveDelay, this.syncSendMessageDelay - LEAD);
    this.triggerSendThread = window.setTimeout(() => this.sendLocalChanges(), delay);
  },

  sendLocalChanges(): void {
    const { file, ui } = this;
    try {
      if (file.isRealtime() && this.localFileWasChanged) {
        const pages = ui.clonePages(ui.pages ?? []);
        const edits = ui.diffPages(this.snapshot, pages);
        file.ownPages = ui.patchPages(file.ownPages, this.extractPlaced(edits, file.ownPages ?? []), true);
        this.snapshot = pages;
        // Edits may build on what others have drawn and not saved yet.
        const needed = ui.resolveCrossReferences(edits, ui.diffPages(file.ownPages, ui.pages));
        file.ownPages = ui.patchPages(file.ownPages, needed, true);
        if (this.isRealtimeActive()) this.doSendLocalChanges([needed, edits]);
      }
      this.localFileWasChanged = false;
    } catch (error) {
      file.logFailure('Error in sendLocalChanges', error);
    }
  },

  doSendLocalChanges(patches: PagePatch[]): void {
    if (this.file.ignorePatches(patches)) return;
    const id = `${this.clientId}.${this.syncChangeCounter++}`;
    const message = this.createNotice({ diff: { d: { a: 'change', c: patches, id, t: Date.now() } } });
    if (this.p2pCollab) {
      this.p2pCollab.sendDiff(message);
    } else if (urlParams.dev === '1' && this.isCacheUsed()) {
      const msg = this.objectToString(message);
      const isSmall = this.maxSyncMessageSize === 0 || encodeURIComponent(msg).length < this.maxSyncMessageSize;
      if (isSmall) this.postToCache({ msg });
    }
  },

  // Edits of others

  receiveRemoteChanges(change: ChangeRecord): void {
    if (this.file.ignorePatches(change.c)) return;
    if (this.receivedData) {
      this.receivedData.push(change);
      return;
    }
    this.receivedData = [change];
    window.setTimeout(() => this.applyReceived(), this.syncReceiveMessageDelay);
  },

  applyReceived(): void {
    const changes = [...(this.receivedData ?? [])].sort(compareChanges);
    this.receivedData = null;
    if (!this.isValidState()) return;
    let previous = '';
    for (const { c, id } of changes) {
      this.awaitWrite(id);
      const text = JSON.stringify(c);
      // The same change can be relayed twice.
      if (text !== previous) this.doReceiveRemoteChanges(c);
      previous = text;
    }
  },

  doReceiveRemoteChanges(patches: PagePatch[]): void {
    const { file, ui } = this;
    if (!file.isRealtime() || !this.isRealtimeActive()) return;
    // What this user types is one of his changes.
    ui.editor.graph.cellEditor.keepText();
    this.sendLocalChanges();
    const isRemoving = patches.some(patch => !isEmpty(this.extractRemove(patch)));
    for (const { cells } of patches.flatMap(patch => Object.values(patch[DIFF_UPDATE] ?? {}))) {
      for (const id of cells?.[DIFF_REMOVE] ?? []) this.seenRemovals.add(id);
    }
    if (isRemoving && file.isModified()) {
      const own = file.diffOwnChanges();
      for (const patch of patches) file.removeEmptyParts(patch);
      file.removeChangedCells(patches, own, true);
      file.removeChangedPages(patches, own);
      // The own pages have to know it before undo: only what comes back there stays when the others save.
      this.localFileWasChanged = true;
    }
    file.receiveEdits(patches);
    this.adoptEdits(patches);
    this.scheduleCleanup();
  },

  // Writes of others

  /**
   * Brings what others have written into the own pages. Gives the removals that the window shows and the stored version
   * doesn't have yet, or null for files that aren't in realtime mode: these keep no pages of their own.
   */
  patchRealtime(
    patches: PagePatch[],
    backup?: PagePatch | null,
    own?: PagePatch | null,
    immediate?: boolean,
  ): PagePatch | null {
    const { file, ui } = this;
    if (!file.isRealtime()) return null;
    this.leaveOutTakenBack(patches);
    const removed = this.extractRemove(ui.diffPages(file.getShadowPages(), ui.pages));
    const [ownPages, theirPages] = [file.ownPages ?? [], file.theirPages ?? []];
    // What the window has never shown is new: it only looks as if somebody had removed it.
    const all = this.extractKnown(removed, [...ownPages, ...theirPages]);
    const local = this.extractLocal(removed);
    file.ownPages = ui.applyPatches(ownPages, [...patches, own ?? null, local], true, backup);
    if (!isEmpty(local)) file.fileChanged(false);
    else this.scheduleCleanup(immediate === undefined && this.unsavedEdits.size ? undefined : false);
    return all;
  },

  /**
   * Others may save a removal only after this user has seen it and taken it back by undo: then it is no news. The window shows
   * such cells, while the pages with the others' edits lack them.
   */
  leaveOutTakenBack(patches: PagePatch[]): void {
    const { file, ui } = this;
    const shown = ui.diffPages(file.theirPages, ui.pages)[DIFF_UPDATE] ?? {};
    for (const [pageId, { cells }] of patches.flatMap(patch => Object.entries(patch[DIFF_UPDATE] ?? {}))) {
      const back = new Set(shown[pageId]?.cells?.[DIFF_INSERT]?.map(({ id }) => id));
      if (cells?.[DIFF_REMOVE])
        cells[DIFF_REMOVE] = cells[DIFF_REMOVE].filter(id => !(back.has(id) && this.seenRemovals.has(id)));
    }
  },

  /** The removals that this user has made: the pages with the others' edits still hold what was removed. */
  extractLocal(removals: PagePatch): PagePatch {
    return this.extractKnown(removals, this.file.theirPages ?? []);
  },

  /** The removals of what some of the pages hold. */
  extractKnown(removals: PagePatch, pages: DiagramPage[]): PagePatch {
    const { ui } = this;
    const versionsOf = (id: string): DiagramPage[] => pages.filter(page => page.getId() === id);
    const result: PagePatch = {};
    const removed = removals[DIFF_REMOVE]?.filter(id => versionsOf(id).length);
    if (removed?.length) result[DIFF_REMOVE] = removed;
    const updates = idMap<PageUpdate>();
    for (const [pageId, { cells }] of Object.entries(removals[DIFF_UPDATE] ?? {})) {
      const versions = versionsOf(pageId).map(page => findCells(ui.updatePageRoot(page).root!));
      const known = cells?.[DIFF_REMOVE]?.filter(id => versions.some(version => id in version));
      if (known?.length) updates[pageId] = { cells: { [DIFF_REMOVE]: known } };
    }
    if (!isEmpty(updates)) result[DIFF_UPDATE] = updates;
    return result;
  },

  /** The part of a patch that removes pages and cells. */
  extractRemove(patch: PagePatch): PagePatch {
    const result: PagePatch = {};
    if (patch[DIFF_REMOVE]) result[DIFF_REMOVE] = patch[DIFF_REMOVE];
    const updates = idMap<PageUpdate>();
    for (const [id, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const removed = cells?.[DIFF_REMOVE];
      if (removed) updates[id] = { cells: { [DIFF_REMOVE]: removed } };
    }
    if (!isEmpty(updates)) result[DIFF_UPDATE] = updates;
    return result;
  },
});

type Exchange = typeof exchange;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends Exchange {}
}
extend(CorvaneFileSync, exchange);
