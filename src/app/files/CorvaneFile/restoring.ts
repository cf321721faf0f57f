import { extend, feature } from '../../../core/compose';
import { qzChildChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { qzGraphModel } from '../../../core/model/qzGraphModel';
import { transaction } from '../../../core/model/transaction';
import type { Change, qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { CellPlace } from '../../../editor/diff/diffCells';
import { readGeometry } from '../../../editor/diff/geometryText';
import { hasText, patchCell } from '../../../editor/diff/patchCells';
import {
  type CellPatch,
  type CellRecord,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  type PagePatch,
} from '../../../editor/diff/patchFormat';
import { createSettledRecord } from '../../../editor/diff/strandedCells';
import { getParts, isFilled, isTable, isTableRow, withTableLines } from '../../../editor/diff/tableParts';
import { ChangePage, type DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';

/**
 * What this user has removed comes back when others have worked on it since. Where undo would bring it back too, it is
 * the same page or cell: another one with the same content would be there twice then.
 */
const restoring = feature<CorvaneFile>()({
  /** Pages on which others have drawn come back: the changes then go into them. `stored` has the pages of the file. */
  restoreRemovedPages(patches: PagePatch[], stored: DiagramPage[] = []): void {
    const { ui } = this;
    const isDrawnOn = (id: string): boolean => patches.some(patch => patch[DIFF_UPDATE]?.[id]?.cells);
    const restored = [...(ui.pages ?? [])];
    this.getShadowPages().forEach((page, index, shadow) => {
      if (ui.getPageById(page.getId()) || !isDrawnOn(page.getId())) return;
      const previous = shadow[index - 1]?.getId();
      const back = this.takeBackPage(page.getId()) ?? ui.clonePages([page])[0];
      // What the window has heard of, but the page not, would look as if this user had removed it.
      const theirs = ui.getPageById(page.getId(), this.theirPages ?? []);
      if (theirs) ui.patchPages([back], ui.diffPages([back], [theirs]), true);
      restored.splice(restored.findIndex(other => other.getId() === previous) + 1, 0, back);
    });
    // Others had them still open when the file was saved without them.
    stored.forEach((page, index) => {
      const isKnown = [...restored, ...this.getShadowPages()].some(other => other.getId() === page.getId());
      const back = isKnown ? null : this.takeBackPage(page.getId());
      if (!back) return;
      ui.patchPages([back], ui.diffPages([back], [page]), true);
      const previous = stored[index - 1]?.getId();
      restored.splice(restored.findIndex(other => other.getId() === previous) + 1, 0, back);
    });
    if (restored.length === ui.pages?.length) return;
    if (this.ownPages) this.ownPages = ui.patchPages(this.ownPages, ui.diffPages(ui.pages, restored), true);
    ui.pages = restored;
  },

  takeBackPage(id: string): DiagramPage | null {
    const changes = this.ui.editor.undoManager.history.flatMap(edit => edit.changes);
    const removal = changes.findLast(change => change instanceof ChangePage && change.relatedPage.getId() === id);
    if (!(removal instanceof ChangePage)) return null;
    removal.isTakenBack = true;
    return removal.relatedPage;
  },

  /**
   * Cells to which others have given a text come back, with what is in them. What others have drawn in or connected to
   * cells that don't come back stays in its place, and lines that they have led there end where these were.
   */
  restoreRemovedCells(patch: PagePatch, own: PagePatch | null, pages: DiagramPage[]): void {
    const { ui } = this;
    for (const [pageId, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const removed = own?.[DIFF_UPDATE]?.[pageId]?.cells?.[DIFF_REMOVE];
      if (!cells || !removed) continue;
      const { root } = ui.updatePageRoot(ui.getPageById(pageId, pages)!);
      const places = ui.createCellLookup(root!);
      const written = this.findWritten(cells, removed, places);
      const gone = new Set(removed.filter(id => !written.includes(id)));
      // The texts on an edge have no place without it.
      for (const id of written) {
        const parent = places[id].cell.parent!;
        if (parent.edge && gone.delete(parent.getId()!)) written.push(parent.getId()!);
      }
      // What others see of this user's edits is patched on its own.
      const known = this.isRealtime() ? new Map<string, qzCell>() : this.findRemovedCells(written);
      for (const cell of known.values()) for (const inside of getInner(cell)) gone.delete(inside.getId()!);
      // Empty rows and cells have nothing to show without their table.
      cells[DIFF_INSERT] = cells[DIFF_INSERT]?.filter(({ id }) => {
        const { parent } = places[id].cell;
        const isInTable = isTable(parent) || isTableRow(parent);
        return !isInTable || !(gone.has(parent!.getId()!) || gone.has(parent!.parent!.getId()!));
      });
      const settle = (id: string): CellRecord => createSettledRecord(ui, places[id].cell, places[id].prev, gone);
      const back = written.map(settle);
      const records = [...back, ...(cells[DIFF_INSERT] ?? []).map(({ id }) => settle(id))];
      if (records.length) cells[DIFF_INSERT] = records;
      for (const [id, change] of Object.entries(cells[DIFF_UPDATE] ?? {})) {
        const lost = (['source', 'target'] as const).filter(name => gone.has(change[name] ?? ''));
        if (lost.length && !gone.has(id)) change.geometry = settle(id).geometry;
        for (const name of lost) change[name] = '';
      }
      this.takeBackCells(ui.getPageById(pageId)!, back, known, places);
      // The edges there lost their ends with the cells.
      cells[DIFF_UPDATE] ??= idMap();
      for (const [id, change] of Object.entries(own[DIFF_UPDATE]![pageId].cells![DIFF_UPDATE] ?? {})) {
        for (const name of ['source', 'target'] as const) {
          const end = places[id]?.cell[name]?.getId();
          if (change[name] !== '' || !end || !written.includes(end)) continue;
          cells[DIFF_UPDATE][id] = { [name]: end, ...cells[DIFF_UPDATE][id] };
        }
      }
    }
  },

  /** The cells in which others have written, with all that these need where they are in tables. */
  findWritten(patch: CellPatch, removed: string[], places: IdMap<CellPlace>): string[] {
    const added = new Set(patch[DIFF_INSERT]?.map(({ id }) => id));
    const isWritten = (id: string): boolean => {
      const cell = places[id]?.cell;
      const hasParts = isTable(cell) || isTableRow(cell);
      const isNewAndFilled = (part: qzCell): boolean => added.has(part.getId()!) && isFilled(part);
      return hasText(patch[DIFF_UPDATE]?.[id]) || (hasParts && getParts(cell).some(isNewAndFilled));
    };
    return withTableLines(removed.filter(isWritten), removed, places);
  },

  /** The cells that undo would bring back, by their ids. */
  findRemovedCells(ids: string[]): Map<string, qzCell> {
    const found = new Map<string, qzCell>();
    if (!ids.length) return found;
    const wanted = new Set(ids);
    for (const change of this.ui.editor.undoManager.history.flatMap(edit => edit.changes)) {
      if (!(change instanceof qzChildChange)) continue;
      for (const cell of getInner(change.child)) if (wanted.has(cell.getId()!)) found.set(cell.getId()!, cell);
    }
    return found;
  },

  takeBackCells(page: DiagramPage, records: CellRecord[], known: Map<string, qzCell>, places: IdMap<CellPlace>): void {
    if (!known.size) return;
    const waiting = new Map(records.map(record => [record.id, record]));
    this.changePageQuietly(page, model => {
      const takeBack = ({ id, parent, previous, geometry }: CellRecord): void => {
        const cell = known.get(id);
        waiting.delete(id);
        // Edges bring along the texts on them, and rows their cells.
        const around = waiting.get(parent!);
        if (around) takeBack(around);
        if (!cell || model.contains(cell)) return;
        const container = model.getCell(parent) ?? model.root.getChildAt(0)!;
        const behind = model.getCell(previous);
        const isFirst = !places[id].prev && places[id].cell.parent!.getId() === parent;
        const index = behind?.parent === container ? container.getIndex(behind) + 1 : isFirst ? 0 : null;
        model.add(container, cell, index);
        if (geometry) model.setGeometry(cell, readGeometry(geometry));
      };
      for (const record of records) takeBack(record);
    });
  },

  /** Cells that this user had removed from the file, where others have saved them again since. */
  takeBackInsertedCells(patch: PagePatch): void {
    for (const [pageId, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const page = this.ui.getPageById(pageId);
      const records = cells?.[DIFF_INSERT] ?? [];
      const ids = new Set(records.map(({ id }) => id));
      const known = this.findRemovedCells([...ids]);
      if (!page || !known.size) continue;
      this.changePageQuietly(page, model => {
        // Parents come before what is in them.
        for (const record of records) {
          const cell = known.get(record.id);
          const parent = model.getCell(record.parent);
          if (!cell || !parent || model.getCell(record.id)) continue;
          const previous = model.getCell(record.previous);
          model.add(parent, cell, previous?.parent === parent ? parent.getIndex(previous) + 1 : 0);
          this.leaveRemoved(model, cell, ids);
        }
        for (const record of records) {
          const cell = known.get(record.id);
          if (!cell || !model.contains(cell)) continue;
          const count = model.openEdit.changes.length;
          patchCell(model, cell, record);
          // Undo still leads to what the user had made of it.
          if (this.lostCells.has(cell)) this.addToRemoval(cell, model.openEdit.changes.slice(count));
        }
      });
      // Others may have put new cells between them.
      cells![DIFF_UPDATE] ??= idMap();
      for (const { id, previous = '' } of records)
        if (known.has(id)) cells![DIFF_UPDATE][id] = { ...cells![DIFF_UPDATE][id], previous };
    }
  },

  /** Of what was in a cell that comes back, the rest only comes when the user undoes the removal. */
  leaveRemoved(model: qzGraphModel, cell: qzCell, back: Set<string>): void {
    const isBack = (inside: qzCell | null): boolean => back.has(inside?.getId() ?? '');
    for (const inside of getInner(cell)) {
      if (isBack(inside) || !isBack(inside.parent)) continue;
      const change = new qzChildChange(model, null, inside);
      model.execute(change);
      this.addToRemoval(cell, [change]);
    }
  },

  /** Has undo take these changes back together with the removal of a cell. */
  addToRemoval(cell: qzCell, changes: Change[]): void {
    const { model } = this.ui.editor.graph;
    for (const change of changes) Object.assign(change, { model });
    this.findRemoval(cell)?.changes.push(...changes);
  },

  /** The edit that has taken a cell away, and would bring it back next. */
  findRemoval(cell: qzCell): qzUndoableEdit | undefined {
    const { history, indexOfNextAdd } = this.ui.editor.undoManager;
    const isRemoval = (change: unknown): boolean =>
      change instanceof qzChildChange && !change.parent && !!change.previous && getInner(change.child).includes(cell);
    const edits = [...history.slice(0, indexOfNextAdd).toReversed(), ...history.slice(indexOfNextAdd)];
    return edits.find(({ changes }) => changes.some(isRemoval));
  },

  /** Changes the cells of a page without a step for undo. */
  changePageQuietly(page: DiagramPage, change: (model: qzGraphModel) => void): void {
    const { ui } = this;
    ui.updatePageRoot(page);
    const model = page === ui.currentPage ? ui.editor.graph.model : new qzGraphModel(page.root);
    this.changeQuietly(() =>
      transaction(model, () => {
        model.openEdit.isComplete = true;
        change(model);
      }),
    );
    page.needsUpdate = true;
  },
});

/** A cell and all that is in it. */
const getInner = (cell: qzCell): qzCell[] => [cell, ...(cell.children ?? []).flatMap(getInner)];

type Restoring = typeof restoring;
declare module './CorvaneFile' {
  interface CorvaneFile extends Restoring {}
}
extend(CorvaneFile, restoring);
