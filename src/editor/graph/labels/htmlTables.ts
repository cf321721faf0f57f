import { extend, feature } from '../../../core/compose';
import { Graph } from '../Graph';

const fillWithBreak = <T extends HTMLElement>(cell: T): T => {
  cell.append(document.createElement('br'));
  return cell;
};

/** Tables inside the text of a label. */
const htmlTables = feature<Graph>()({
  /** Adds a row of empty cells and gives its first one. */
  insertRow(table: HTMLTableElement, index: number): HTMLTableCellElement | null {
    const body = table.tBodies[0] ?? table.createTBody();
    const columns = [...(body.rows[0]?.cells ?? [])].reduce((count, cell) => count + cell.colSpan, 0);
    const row = body.insertRow(index);
    for (let i = 0; i < columns; i++) fillWithBreak(row.insertCell(i));
    return row.cells[0] ?? null;
  },

  /** Adds a column of empty cells and gives its cell in the first row. */
  insertColumn(table: HTMLTableElement, index: number): HTMLTableCellElement | null {
    for (const row of table.tHead?.rows ?? []) row.append(fillWithBreak(document.createElement('th')));
    const { rows } = table.tBodies[0] ?? table.createTBody();
    for (const row of rows) fillWithBreak(row.insertCell(index));
    const cells = rows[0]?.cells;
    return cells?.[index < 0 ? cells.length - 1 : index] ?? null;
  },
});

type HtmlTables = typeof htmlTables;
declare module '../Graph' {
  interface Graph extends HtmlTables {}
}
extend(Graph, htmlTables);
