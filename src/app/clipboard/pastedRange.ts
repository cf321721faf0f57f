import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import type { Graph } from '../../editor/graph';
import { splitRecords } from '../import/csv/records';
import { toLabel, toPlainLabel } from '../import/textCells';

/** What a cell of a spreadsheet holds. */
interface Value {
  text: string;
  html: boolean;
}

function readMarkup(markup: string): Value[][] | null {
  const { body } = new DOMParser().parseFromString(markup, 'text/html');
  const tables = body.querySelectorAll('table');
  if (tables.length !== 1) return null;
  const rows = Array.from(tables[0].rows, ({ cells }) =>
    Array.from(cells).flatMap((cell): Value[] => {
      const html = cell.firstElementChild !== null;
      const value = { text: (html ? cell.innerHTML : (cell.textContent ?? '')).trim(), html };
      return [value, ...Array.from({ length: cell.colSpan - 1 }, () => ({ text: '', html: false }))];
    }),
  );
  tables[0].remove();
  return body.textContent?.trim() ? null : rows;
}

function readPlainText(text: string): Value[][] | null {
  if (!text.includes('\t')) return null;
  const rows = splitRecords(text.split(/\r\n?|\n/), '\t');
  if (rows.some(({ length }) => length !== rows[0].length)) return null;
  return rows.map(row => row.map(value => ({ text: value, html: false })));
}

/** The only selected cell of a table, or the first one of the selected row or table. */
function findStart(graph: Graph): qzCell | null {
  const selected = graph.getSelectionCells();
  const [first] = selected;
  if (selected.length !== 1 || graph.isCellLocked(first)) return null;
  const row = graph.isTable(first) ? graph.model.getChildCells(first, true)[0] : first;
  const cell = graph.isTableRow(row) ? graph.model.getChildCells(row, true)[0] : row;
  return graph.isTableCell(cell) && !graph.isSwimlane(cell) ? cell : null;
}

/** The cells of a table in rows and columns; null where some are merged. */
function getGrid(graph: Graph, table: qzCell): qzCell[][] | null {
  const rows: qzCell[][] = [];
  let isMerged = false;
  graph.visitTableCells(table, ({ cell, row, rowspan, colspan }) => {
    rows[row] ??= [];
    rows[row].push(cell);
    isMerged ||= rowspan > 1 || colspan > 1;
  });
  return isMerged ? null : rows;
}

/**
 * Puts the cells that were copied from a spreadsheet into those of the selected table, which gets the rows and columns that
 * it lacks. False for other texts, and where no table is selected.
 */
export function pasteRange(graph: Graph, text: string, html: boolean): boolean {
  const start = findStart(graph);
  const values = start && ((html && readMarkup(text)) || readPlainText(text));
  const table = graph.getTableOf(start);
  const grid = values?.length && table ? getGrid(graph, table) : null;
  if (!start || !values || !table || !grid) return false;
  const row = grid.findIndex(cells => cells.includes(start));
  const column = grid[row].indexOf(start);
  const width = Math.max(...values.map(({ length }) => length));
  transaction(graph.model, () => {
    const missing = row + values.length - grid.length;
    if (missing > 0) graph.insertTableRow(table, false, missing);
    for (let i = grid[row].length; i < column + width; i++) graph.insertTableColumn(table, false);
    const rows = graph.model.getChildCells(table, true);
    for (const [i, record] of values.entries()) {
      const cells = graph.model.getChildCells(rows[row + i], true);
      for (const [j, value] of record.entries()) {
        const cell = cells[column + j];
        const label = (graph.isMarkupLabel(cell) ? toLabel : toPlainLabel)(value.text, value.html);
        if (graph.getLabel(cell) !== label) graph.labelChanged(cell, label);
      }
    }
  });
  graph.setSelectionCell(start);
  return true;
}
