import type { qzCell } from '../../core/model/qzCell';
import type { CellPlace } from './diffCells';
import type { IdMap } from './patchFormat';

/** The rows and cells of tables, also in versions that no graph shows. */

export const isTable = (cell: qzCell | null | undefined): boolean =>
  !!cell?.vertex && /childLayout=tableLayout/.test(cell.style ?? '');

export const isTableRow = (cell: qzCell | null | undefined): boolean => !!cell?.vertex && isTable(cell.parent);

/** The rows of a table, or the cells of a row. */
export const getParts = (cell: qzCell | null | undefined): qzCell[] =>
  cell?.children?.filter(part => part.vertex) ?? [];

/** Whether somebody has written or drawn in a cell, or in one of a row. */
export const isFilled = (cell: qzCell): boolean => {
  if (isTableRow(cell)) return getParts(cell).some(isFilled);
  const { value, children } = cell;
  return !!children?.length || (typeof value === 'string' ? value.trim() !== '' : value != null);
};

/**
 * What stays of a table, or comes back, keeps all that it needs to have a place there: a cell its row and its column, and
 * both the whole table where that would go. `kept` are such cells, rows and tables; adds what else `removed` has of these.
 */
export function withTableLines(kept: string[], removed: Iterable<string>, cells: IdMap<CellPlace>): string[] {
  const gone = new Set(removed);
  const all = new Set(kept);
  const isGone = (cell: qzCell | undefined): boolean => !!cell && gone.has(cell.getId()!);
  const keep = (parts: (qzCell | undefined)[]): void => {
    for (const part of parts) if (part && isGone(part)) all.add(part.getId()!);
  };
  for (const id of kept) {
    const cell = cells[id]?.cell;
    const table = [cell, cell?.parent, cell?.parent?.parent].find(isTable);
    if (!cell || !table) continue;
    const rows = getParts(table);
    if (isGone(table)) {
      keep([table, ...rows, ...rows.flatMap(getParts)]);
      continue;
    }
    const row = isTableRow(cell) ? cell : cell.parent!;
    if (isGone(row)) keep([row, ...getParts(row)]);
    const column = getParts(row).indexOf(cell);
    if (column >= 0) keep(rows.filter(other => !isGone(other)).map(other => getParts(other)[column]));
  }
  return [...all];
}
