import { extend, feature } from '../../../core/compose';
import { qzChildChange, type qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';
import { qzResources } from '../../../core/util/qzResources';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { hasText, removeCells } from '../../../editor/diff/patchCells';
import {
  type CellChange,
  type CellPatch,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  isContentChanged,
  type PagePatch,
} from '../../../editor/diff/patchFormat';
import { isTableRow, withTableLines } from '../../../editor/diff/tableParts';
import { editPage } from '../../../editor/pages/editPage';
import { CorvaneFile } from './CorvaneFile';

/** Cells of a page that others have removed, while the user has changed some of them. */
interface ChangedCells {
  pageId: string;
  changed: string[];
  /** All that go. Those to which the user gave a text stay. */
  removed: Set<string>;
  patch: CellPatch;
  own: IdMap<CellChange>;
}

export function findChangedCells(patch: PagePatch, own: PagePatch | null, withTexts = false): ChangedCells[] {
  return Object.entries(patch[DIFF_UPDATE] ?? {}).flatMap(([pageId, { cells }]) => {
    const changes: IdMap<CellChange> = own?.[DIFF_UPDATE]?.[pageId]?.cells?.[DIFF_UPDATE] ?? {};
    const removed = (cells?.[DIFF_REMOVE] ?? []).filter(id => withTexts || !hasText(changes[id]));
    const changed = removed.filter(id => isContentChanged(changes[id]));
    return changed.length ? [{ pageId, changed, removed: new Set(removed), patch: cells!, own: changes }] : [];
  });
}

/** What goes together with the changed cells: what is in them or around them, and the lines at them. */
function findRemoved(model: qzGraphModel, { changed, removed }: ChangedCells): string[] {
  const isRemoved = (cell: qzCell): boolean => removed.has(cell.getId()!) && (cell.children ?? []).every(isRemoved);
  const cells = new Set<qzCell>();
  for (const id of changed) {
    let cell = model.getCell(id);
    if (!cell || !isRemoved(cell)) continue;
    while (cell.parent && isRemoved(cell.parent)) cell = cell.parent;
    for (const inside of model.getDescendants(cell)) cells.add(inside);
  }
  const isThere = (end: qzCell | null): boolean => !end || cells.has(end) || !removed.has(end.getId()!);
  const lines = [...cells]
    .flatMap(({ edges }) => edges ?? [])
    .filter(edge => isRemoved(edge) && isThere(edge.source) && isThere(edge.target));
  return [...lines, ...cells].map(cell => cell.getId()!);
}

/** The cells of a column or a row have its size. */
const isOnlyResized = (change: CellChange): boolean =>
  Object.keys(change).every(name => name === 'geometry' || name === 'previous');

/** What a change is about: cells of the page, or another thing. */
const getCell = (change: Change): qzCell | undefined =>
  change instanceof qzChildChange ? change.child : (change as Partial<qzGeometryChange>).cell;

const removedCells = feature<CorvaneFile>()({
  /**
   * Cells that are another way only because of what the user has done elsewhere, such as lanes below one that he has added.
   */
  findFollowers(): Set<qzCell> {
    const followers = new Set<qzCell>();
    const changed = new Set<qzCell>();
    for (const { changes, consequences } of this.ui.editor.undoManager.history) {
      const following = new Set(consequences);
      for (const change of changes) {
        const cell = getCell(change);
        if (cell) (following.has(change) ? followers : changed).add(cell);
      }
    }
    for (const cell of changed) followers.delete(cell);
    return followers;
  },

  /**
   * Where others have removed what this user has moved or styled, it goes: whoever has moved a whole diagram would bring
   * back all that they have cleared away. But he learns of it, and undo brings it back as he had it. `withTexts` does so with
   * texts that he has written, too: those who see his work at once may want them gone.
   */
  removeChangedCells(patches: PagePatch[], own: PagePatch, withTexts = false): void {
    const { ui, changeListenerEnabled } = this;
    const isOnView = ({ pageId }: ChangedCells): number => Number(pageId === ui.currentPage?.getId());
    const found = patches.flatMap(patch => findChangedCells(patch, own, withTexts));
    if (!found.length) return;
    const followers = this.findFollowers();
    this.changeListenerEnabled = false;
    try {
      // The first undo brings back what the user misses here.
      for (const cells of found.sort((a, b) => isOnView(a) - isOnView(b))) {
        const page = ui.getPageById(cells.pageId);
        if (!page) continue;
        editPage(ui, page, model => {
          const present = this.findCellsOf(page);
          const isChanged = (id: string): boolean => {
            const cell = present[id]?.cell;
            return !!cell && !followers.has(cell) && !(isTableRow(cell.parent) && isOnlyResized(cells.own[id]));
          };
          const changed = withTableLines(cells.changed.filter(isChanged), cells.removed, present);
          const removed = findRemoved(model, { ...cells, changed });
          if (removed.length) this.notice = qzResources.get('changedCellsRemoved');
          for (const id of changed) this.lostCells.add(present[id].cell);
          removeCells(model, removed, cells.patch[DIFF_UPDATE]);
        });
      }
    } finally {
      this.changeListenerEnabled = changeListenerEnabled;
    }
  },

  /** The same for pages that others remove while this user draws on them. */
  removeChangedPages(patches: PagePatch[], own: PagePatch): void {
    const { ui, changeListenerEnabled } = this;
    const removed = patches.flatMap(patch => patch[DIFF_REMOVE] ?? []).filter(id => own[DIFF_UPDATE]?.[id]?.cells);
    this.changeListenerEnabled = false;
    try {
      for (const id of removed) {
        const page = ui.getPageById(id);
        if (!page) continue;
        ui.removePage(page);
        this.notice = qzResources.get('changedCellsRemoved');
      }
    } finally {
      this.changeListenerEnabled = changeListenerEnabled;
    }
  },
});

type RemovedCells = typeof removedCells;
declare module './CorvaneFile' {
  interface CorvaneFile extends RemovedCells {}
}
extend(CorvaneFile, removedCells);
