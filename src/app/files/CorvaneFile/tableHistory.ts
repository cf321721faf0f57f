import { qzChildChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { getParts, isTable } from '../../../editor/diff/tableParts';
import type { Graph } from '../../../editor/graph';

/**
 * What undo and redo do to the rows and columns of a table leaves it a grid, also where others have changed it since: the
 * columns that come or go have a cell in the rows of others as well, and the rows have one in their columns.
 */

/** The cells of the rows of all tables. */
export type Rows = Map<qzCell, qzCell[]>;

export const readRows = (cells: qzCell[]): Rows =>
  new Map(
    cells.filter(isTable).flatMap(table => getParts(table).map((row): [qzCell, qzCell[]] => [row, getParts(row)])),
  );

/** Where a change has taken a cell from, or put it. Null where it has only moved the cell. */
const getPlace = ({ parent, previous }: qzChildChange): qzCell | null =>
  parent && previous ? null : (parent ?? previous);

const isChildChange = (change: unknown): change is qzChildChange => change instanceof qzChildChange;

function createEmptyCell(graph: Graph, neighbour: qzCell, column: qzCell): qzCell {
  const cell = graph.createEmptyTableCell(neighbour, neighbour.geometry!.height);
  const { width } = column.geometry?.alternateBounds ?? column.geometry!;
  cell.geometry!.width = width;
  return cell;
}

/** Lets an edit that has added columns to a table, or removed some, do so in a row that others have added since. */
function extendEdit(graph: Graph, edit: qzUndoableEdit, table: qzCell, former: Rows, row: qzCell): void {
  const columnChanges = edit.changes.filter(isChildChange).filter(change => {
    const place = getPlace(change);
    return place?.parent === table && former.has(place);
  });
  const [first] = columnChanges;
  const known = first && getPlace(first)!;
  for (const change of columnChanges) {
    if (getPlace(change) !== known) continue;
    const { child, parent, previous, index, previousIndex } = change;
    const cells = getParts(row);
    const cell = parent ? cells[getParts(known).indexOf(child)] : createEmptyCell(graph, cells[0], child);
    if (!cell) continue;
    const own = { parent: parent && row, previous: previous && row, index, previousIndex };
    edit.changes.push(Object.assign(new qzChildChange(graph.model, null, cell), own));
  }
}

/** Gives a row that undo or redo would bring back the columns that the others have now. */
function completeRow(graph: Graph, row: qzCell, former: qzCell[], present: qzCell[]): void {
  const cells = getParts(row);
  if (cells.length !== former.length) return;
  const next = present.map(column => cells[former.indexOf(column)] ?? createEmptyCell(graph, cells[0], column));
  for (const cell of cells) cell.removeFromParent();
  for (const cell of next) row.insert(cell);
}

const haveSameParts = (before: qzCell[], after: qzCell[]): boolean =>
  before.length === after.length && before.every((cell, i) => cell === after[i]);

/** `former` are the rows before others' changes were merged. */
export function bringRowsIntoHistory(graph: Graph, history: qzUndoableEdit[], former: Rows, present: Rows): void {
  for (const table of new Set([...present.keys()].map(row => row.parent!))) {
    const rows = getParts(table);
    const isAsBefore = (row: qzCell): boolean => haveSameParts(former.get(row) ?? [], getParts(row));
    const known = rows.find(isAsBefore) ?? rows.find(row => former.has(row));
    if (!known) continue;
    const count = getParts(known).length;
    for (const row of rows) {
      // Where edits are shared at once, a new row gets the columns that its maker didn't know a moment later
      const isNew = former.get(row)?.length !== former.get(known)!.length;
      if (isNew && getParts(row).length === count)
        for (const edit of history) extendEdit(graph, edit, table, former, row);
    }
    const [before, after] = [former.get(known)!, getParts(known)];
    if (haveSameParts(before, after)) continue;
    const removed = history
      .flatMap(edit => edit.changes.filter(isChildChange))
      .filter(change => getPlace(change) === table && !change.child.parent);
    for (const row of new Set(removed.map(({ child }) => child))) completeRow(graph, row, before, after);
  }
}
