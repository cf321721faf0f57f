import { extend, feature } from '../../../core/compose';
import { combineOrders } from '../../../editor/diff/combineOrders';
import { combineTables } from '../../../editor/diff/combineTables';
import { PatchDraft } from '../../../editor/diff/PatchDraft';
import { hasText } from '../../../editor/diff/patchCells';
import { DIFF_REMOVE, DIFF_UPDATE, type PagePatch } from '../../../editor/diff/patchFormat';
import { getParts, isFilled, isTable, isTableRow, withTableLines } from '../../../editor/diff/tableParts';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';
import { bringRowsIntoHistory, type Rows, readRows } from './tableHistory';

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
      const isMovedAway = (id: string): boolean => cells![DIFF_UPDATE]?.[id]?.parent !== undefined;
      const written = [...removed].filter(id => hasText(changes[id]));
      for (const id of [...removed]) {
        const cell = present[id]?.cell;
        if (!isTable(cell) && !isTableRow(cell)) continue;
        const added = getParts(cell).filter(({ id }) => !removed.has(id!) && !isMovedAway(id!));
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
