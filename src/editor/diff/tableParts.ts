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

/** Whether somebody has written or drawn in a cell. */
export const isFilled = ({ value, children }: qzCell): boolean =>
  !!children?.length || (typeof value === 'string' ? value.trim() !== '' : value != null);

/**
 * A cell of a table that stays, or comes back, keeps its row and its column there: alone, it would have no place. `kept` are
 * cells and rows; adds all others of their lines that `removed` has.
 */
export function withTableLines(kept: string[], removed: Iterable<string>, cells: IdMap<CellPlace>): string[] {
  const gone = new Set(removed);
  const all = new Set(kept);
  const keep = (parts: (qzCell | undefined)[]): void => {
    for (const part of parts) if (part && gone.has(part.getId()!)) all.add(part.getId()!);
  };
  for (const id of kept) {
    const cell = cells[id]?.cell;
    const row = isTableRow(cell) ? cell : cell?.parent;
    if (!cell || !row || !isTableRow(row)) continue;
    if (gone.has(row.getId()!)) keep([row, ...getParts(row)]);
    if (cell === row) continue;
    const column = getParts(row).indexOf(cell);
    keep(getParts(row.parent).flatMap(other => (gone.has(other.getId()!) ? [] : getParts(other)[column])));
  }
  return [...all];
}
