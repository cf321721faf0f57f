/*
 * Builds a swimlane for each parsed table, with a row for each column and a small cell in each row
 * for the key marks. The cells are first laid out apart from the model, starting at 0, and then
 * imported together with one offset. Foreign keys appear as text in the rows; no edges are drawn.
 */
import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../../editor/graph';
import type { PropertyModel, TableModel } from './models';

/**
 * Also the height of the heading, so it has to agree with startSize in the style of the table.
 */
const ROW = 26;
/**
 * Stays below the spacingLeft of 64 in the style of the rows, so that names begin to the right of
 * the marks.
 */
const KEY_WIDTH = 54;
const DISTANCE = 40;

const tableStyle =
  'swimlane;fontStyle=0;childLayout=stackLayout;horizontal=1;startSize=26;fillColor=default;horizontalStack=0;' +
  'resizeParent=1;resizeLast=0;collapsible=1;marginBottom=0;swimlaneFillColor=default;align=center;';
const rowStyle =
  'shape=partialRectangle;top=0;left=0;right=0;bottom=0;align=left;verticalAlign=top;spacingTop=-2;fillColor=none;' +
  'spacingLeft=64;spacingRight=4;overflow=hidden;rotatable=0;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;' +
  'dropTarget=0;';
const keyStyle =
  'shape=partialRectangle;top=0;left=0;bottom=0;fillColor=none;align=left;verticalAlign=middle;spacingLeft=4;' +
  'spacingRight=4;overflow=hidden;rotatable=180;points=[];portConstraint=eastwest;part=1;';

/** The name of a column, and what it is linked with. */
function getLabel({ Name, TableName, ForeignKey }: PropertyModel): string {
  // The list can hold both ends of a link, so the end that is this column itself is left out:
  // PersonID in Orders reads "PersonID | Persons(ID)".
  const others = ForeignKey.filter(key => key.PrimaryKeyTableName !== TableName || key.PrimaryKeyName !== Name);
  return [Name, ...others.map(key => `${key.PrimaryKeyTableName}(${key.PrimaryKeyName})`)].join(' | ');
}

const getMark = ({ IsPrimaryKey, IsForeignKey }: PropertyModel): string =>
  [IsPrimaryKey && 'PK', IsForeignKey && 'FK'].filter(Boolean).join(' | ');

function createTable(graph: Graph, { Name, Properties }: TableModel, x: number): qzCell {
  // Starts with the heading alone and grows by a row for each column: three columns make 26 + 3 *
  // 26 = 104. The width is a minimum that long rows push up.
  const table = graph.createVertex(null, null, Name, x, 0, 100 + Name.length, ROW, tableStyle);
  const { geometry } = table;
  const widen = (cell: qzCell): void => {
    const size = graph.getPreferredSizeForCell(cell);
    if (size) geometry!.width = Math.max(geometry!.width, size.width + 10);
  };
  for (const property of Properties) {
    const row = graph.createVertex(null, null, getLabel(property), 0, 0, 90, ROW, rowStyle);
    const mark = graph.createVertex(null, null, getMark(property), 0, 0, KEY_WIDTH, ROW, keyStyle);
    mark.setConnectable(false);
    row.insert(mark);
    widen(row);
    table.insert(row);
    geometry!.height += ROW;
  }
  return table;
}

/** Adds the tables side by side below the diagram. */
export function insertTables(graph: Graph, tables: TableModel[]): void {
  if (tables.length === 0) return;
  let dx = 0;
  const cells = tables.map(table => {
    const cell = createTable(graph, table, dx);
    // Uses the width after widening, so tables don't overlap: after one of 120 at 0, the next
    // starts at 160.
    dx += cell.geometry!.width + DISTANCE;
    return cell;
  });
  const { scale, translate } = graph.view;
  const bounds = graph.getGraphBounds();
  const border = 4 * graph.gridSize;
  // The bounds are in pixels of the view and are turned into units of the diagram. With a left
  // edge of 200, a scale of 2, a translation of 20 and a grid of 10, x is 200 / 2 - 20 + 40 = 120.
  const x = Math.ceil(Math.max(0, bounds.x / scale - translate.x) + border);
  const y = Math.ceil(Math.max(0, (bounds.y + bounds.height) / scale - translate.y) + border);
  const inserted = graph.importCells(cells, x, y);
  graph.selectAndShow(inserted);
}
