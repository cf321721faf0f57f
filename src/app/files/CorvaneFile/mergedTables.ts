import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { combineOrders } from '../../../editor/diff/combineOrders';
import { combineTables, completeOwnRows } from '../../../editor/diff/combineTables';
import { PatchDraft } from '../../../editor/diff/PatchDraft';
import { hasText } from '../../../editor/diff/patchCells';
import {
  type CellPatch,
  type CellRecord,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  idMap,
  isEmpty,
  type PagePatch,
  type PageUpdate,
} from '../../../editor/diff/patchFormat';
import { getParts, isFilled, isTable, isTableRow, withTableLines } from '../../../editor/diff/tableParts';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';
import { bringRowsIntoHistory, type Rows, readRows } from './tableHistory';

/** The rows and cells that stay in a table, or a row, which others have removed: they didn't know of them. */
function findAddedParts(cell: qzCell | undefined, removed: Set<string>, patch: CellPatch): qzCell[] {
  if (!isTable(cell) && !isTableRow(cell)) return [];
  const isMovedAway = (id: string): boolean => patch[DIFF_UPDATE]?.[id]?.parent !== undefined;
  return getParts(cell).filter(({ id }) => !removed.has(id!) && !isMovedAway(id!));
}

const hasOtherCells = (patch: PagePatch): boolean =>
  Object.values(patch[DIFF_UPDATE] ?? {}).some(
    ({ cells }) => cells?.[DIFF_INSERT]?.length || cells?.[DIFF_REMOVE]?.length,
  );

/** What others and this user have done to the rows and columns of the same tables. */
const mergedTables = feature<CorvaneFile>()({
  /**
   * Others have removed tables, rows and columns. Those in which this user has written stay as a whole, and what he has added
   * to the others goes along with them.
   */
  keepWrittenLines(patch: PagePatch, own: PagePatch | null): void {
    if (!own && !this.isRealtime()) return;
    for (const [pageId, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const page = this.ui.getPageById(pageId);
      const removed = new Set(cells?.[DIFF_REMOVE]);
      if (!page || !removed.size) continue;
      const present = this.findCellsOf(page);
      const changes = own?.[DIFF_UPDATE]?.[pageId]?.cells?.[DIFF_UPDATE] ?? {};
      const written = [...removed].filter(id => hasText(changes[id]));
      for (const id of [...removed]) {
        const added = findAddedParts(present[id]?.cell, removed, cells!);
        if (added.some(isFilled)) written.push(id);
        else for (const part of added.flatMap(part => [part, ...getParts(part)])) removed.add(part.getId()!);
      }
      const kept = withTableLines(written, removed, present);
      for (const id of kept) removed.delete(id);
      cells![DIFF_REMOVE] = [...removed];
      // For the others, the lines there have lost their ends.
      for (const [id, change] of Object.entries(cells![DIFF_UPDATE] ?? {})) {
        for (const name of ['source', 'target'] as const) {
          if (change[name] === '' && kept.includes(present[id]?.cell[name]?.getId() ?? '')) delete change[name];
        }
      }
    }
  },

  /** What this user has added to a row or table goes along with it while it is empty. */
  removeEmptyParts(patch: PagePatch): void {
    for (const [pageId, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const page = this.ui.getPageById(pageId);
      if (!page || !cells?.[DIFF_REMOVE]?.length) continue;
      const removed = new Set(cells[DIFF_REMOVE]);
      const present = this.findCellsOf(page);
      for (const id of removed) {
        const added = findAddedParts(present[id]?.cell, removed, cells);
        if (!added.some(isFilled)) for (const part of added) removed.add(part.getId()!);
      }
      cells[DIFF_REMOVE] = [...removed];
    }
  },

  /** Arranges what both have changed among the same siblings, and gives the rows of both the same columns. */
  combineStructures(patch: PagePatch, stored: DiagramPage[]): void {
    const { ui } = this;
    for (const [id, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const pages = [this.getShadowPages(), undefined, stored].map(pages => ui.getPageById(id, pages));
      if (!cells || pages.includes(null)) continue;
      const [former, present, theirs] = pages.map(page => this.findCellsOf(page!));
      const draft = new PatchDraft(cells, { former, present, stored: theirs });
      combineOrders(draft);
      combineTables(draft);
      draft.finish();
    }
  },

  /** Brings edits into the document that others have just made, and what the rows of this user need because of them. */
  receiveEdits(patches: PagePatch[]): void {
    const { ui, sync } = this;
    if (!patches.some(hasOtherCells)) {
      this.patch(patches);
      this.theirPages = ui.applyPatches(this.theirPages ?? [], patches);
      return;
    }
    const former = ui.clonePages(this.theirPages ?? []);
    this.theirPages = ui.applyPatches(this.theirPages ?? [], patches);
    const edits = ui.diffPages(former, this.theirPages);
    const missing = this.completeOwnTables(edits, former);
    for (const patch of patches) this.leaveOutLostCells(patch, former);
    this.followTables(edits, () => {
      this.patch(patches);
      if (missing) this.changeQuietly(() => ui.applyPatches(ui.pages!, [missing], true));
    });
    if (!missing) return;
    // It goes to the others as an edit of this user
    sync!.localFileWasChanged = true;
    this.fileChanged();
  },

  completeOwnTables(edits: PagePatch, former: DiagramPage[]): PagePatch | null {
    const updates = idMap<PageUpdate>();
    for (const [id, { cells }] of Object.entries(edits[DIFF_UPDATE] ?? {})) {
      const pages = [former, undefined, this.theirPages!].map(pages => this.ui.getPageById(id, pages));
      if (!(cells?.[DIFF_INSERT] || cells?.[DIFF_REMOVE]) || pages.includes(null)) continue;
      const [before, present, stored] = pages.map(page => this.findCellsOf(page!));
      const missing = completeOwnRows(cells, { former: before, present, stored });
      if (missing) updates[id] = { cells: missing };
    }
    return isEmpty(updates) ? null : { [DIFF_UPDATE]: updates };
  },

  /** Empty cells have nothing to show where this user has removed their row. */
  leaveOutLostCells(patch: PagePatch, former: DiagramPage[]): void {
    for (const [id, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const pages = [former, undefined].map(pages => this.ui.getPageById(id, pages));
      if (!cells?.[DIFF_INSERT] || pages.includes(null)) continue;
      const [known, present] = pages.map(page => this.findCellsOf(page!));
      const isLost = ({ parent = '', value }: CellRecord): boolean =>
        !present[parent] && isTableRow(known[parent]?.cell) && !value;
      cells[DIFF_INSERT] = cells[DIFF_INSERT].filter(record => !isLost(record));
    }
  },

  /** Does `merge`, and lets the history know of the rows and columns that others have changed by it. */
  followTables(patch: PagePatch, merge: () => void): void {
    const { graph, undoManager } = this.ui.editor;
    const read = (id: string): Rows => {
      const page = this.ui.getPageById(id);
      return readRows(page ? Object.values(this.findCellsOf(page)).map(({ cell }) => cell) : []);
    };
    const pages = undoManager.history.length ? Object.keys(patch[DIFF_UPDATE] ?? {}) : [];
    const former = pages.map(read);
    merge();
    pages.forEach((id, i) => {
      if (former[i].size) bringRowsIntoHistory(graph, undoManager.history, former[i], read(id));
    });
  },
});

type MergedTables = typeof mergedTables;
declare module './CorvaneFile' {
  interface CorvaneFile extends MergedTables {}
}
extend(CorvaneFile, mergedTables);
