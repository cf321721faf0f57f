/*
 * Draws the tables that the SQL reader finds, then joins them by their references. The tables
 * first stand side by side in one line, and each hands back its rows under the names of its
 * columns, which is how edges find their ends. Edges come in a second pass, and the layout runs
 * only once the model update is closed. Text without tables ends in an error before the model is
 * touched.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../../editor/graph';
import { databaseTable } from '../../../editor/listShapes';
import { goOn, headFor } from '../../../editor/ui/LongWork';
import { arrange } from '../../layouts/arrange';
import { getWidthForTitle } from './listTitles';
import { type Column, findTable, readSqlTables, type Table } from './sqlTables';

const HEIGHT = 30;
const KEY_WIDTH = 50;
const MIN_WIDTH = 180;

const relationStyle =
  'edgeStyle=orthogonalEdgeStyle;fontSize=12;html=1;endArrow=ERmandOne;startArrow=ERzeroToMany;rounded=1;';

const getKeys = ({ isPrimary, isForeign }: Column): string =>
  [isPrimary && 'PK', isForeign && 'FK'].filter(Boolean).join(', ');

/** Draws a table with a row for each column, the keys first. Gives the rows by the names of the columns. */
function drawTable(graph: Graph, { name, columns }: Table, x: number): { cell: qzCell; rows: Map<string, qzCell> } {
  const label = (column: Column): string => qzUtils.htmlEntities([column.name, column.type].filter(Boolean).join(': '));
  const widths = columns.map(column => {
    const text = graph.createVertex(null, null, label(column), 0, 0, 1, 1, 'html=1;fontStyle=1;');
    // Room for the key column and 20 spare units are added to the measured text, as the label
    // shares the row with the keys.
    return KEY_WIDTH + 20 + (graph.getPreferredSizeForCell(text)?.width ?? 0);
  });
  const width = Math.ceil(Math.max(MIN_WIDTH, getWidthForTitle(graph, name), ...widths) / 10) * 10;
  const height = HEIGHT * (columns.length + 1);
  const cell = graph.insertVertex(null, null, qzUtils.htmlEntities(name), x, 0, width, height, databaseTable.table);
  const rows = new Map<string, qzCell>();
  const sorted = [...columns.filter(column => column.isPrimary), ...columns.filter(column => !column.isPrimary)];
  // This is the last primary row, the one that gets the line below the keys. Columns name and id,
  // with id as the key, are sorted to id, name, so the index is 0. Without a primary key it is -1
  // and no row gets the line.
  const lastKey = sorted.findLastIndex(column => column.isPrimary);
  sorted.forEach((column, i) => {
    const style = `${databaseTable.row}bottom=${i === lastKey ? 1 : 0};`;
    const row = graph.insertVertex(cell, null, '', 0, HEIGHT * (i + 1), width, HEIGHT, style);
    const font = `fontStyle=${column.isPrimary ? 1 : 0};`;
    graph.insertVertex(row, null, getKeys(column), 0, 0, KEY_WIDTH, HEIGHT, databaseTable.cell + font);
    const textStyle = `${databaseTable.cell}align=left;spacingLeft=6;${font}`;
    graph.insertVertex(row, null, label(column), KEY_WIDTH, 0, width - KEY_WIDTH, HEIGHT, textStyle);
    // Names are stored in lower case, and references are looked up in the same way, so a foreign
    // key may spell a column differently from its table.
    rows.set(column.name.toLowerCase(), row);
  });
  return { cell, rows };
}

/** Draws the tables that SQL statements define, and what refers to what. */
export async function drawDatabase(graph: Graph, sql: string): Promise<void> {
  const tables = readSqlTables(sql);
  if (!tables.length) throw new Error(qzResources.get('noSqlTables'));
  const { model } = graph;
  // The update stays open across the awaits below. The finally block closes it even when a step
  // throws; otherwise the model would stay in an unfinished update.
  model.beginUpdate();
  try {
    headFor(0.3);
    let x = 0;
    const drawn = new Map<Table, ReturnType<typeof drawTable>>();
    for (const [i, table] of tables.entries()) {
      await goOn(i, tables.length);
      const result = drawTable(graph, table, x);
      x += result.cell.geometry!.width + 60;
      drawn.set(table, result);
    }
    // A table can refer to one that is defined after it, so all rows must exist before the first
    // edge is drawn.
    for (const [{ references }, { rows }] of drawn) {
      for (const { column, table, target } of references) {
        const other = findTable(tables, table);
        if (!other) continue;
        const key = target ?? other.columns.find(own => own.isPrimary)?.name;
        const from = rows.get(column.toLowerCase());
        // A reference that names no column goes to the first primary column of the other table. If
        // no row fits, the edge ends at the table itself.
        const to = drawn.get(other)!.rows.get(key?.toLowerCase() ?? '') ?? drawn.get(other)!.cell;
        if (from) graph.insertEdge(null, null, '', from, to, relationStyle);
      }
    }
  } finally {
    model.endUpdate();
  }
  headFor(1);
  await goOn(0.3);
  if (tables.some(table => table.references.length)) arrange(graph, 'horizontalFlow', { interRankCellSpacing: 100 });
  await goOn();
}
