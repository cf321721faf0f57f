/*
 * Builds the lanes of a table as swimlane cells inside its vertex. `addGraphicsTable` handles
 * graphics records, whose rows and columns are flat lists that both span the table, and
 * `addStyledTable` handles style objects, whose rows and columns may nest through the recursive
 * `addRow` and `addColumn`. Both entry points need the vertex to have its geometry, since lanes
 * take their extent from it, and both add rows before columns. Lane positions are relative to the
 * parent cell, so nested lanes start counting from 0 again.
 */
import { extend, feature } from '../../../core/compose';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import type { Graph } from '../../../editor/graph';
import {
  type CellStyle,
  createRecord,
  type DataRecord,
  findMember,
  findRecord,
  findText,
  toNumber,
  toRecords,
} from '../dataRecords';
import { qzGraphMlConstants as names } from '../qzGraphMlConstants';
import type { MappingTable } from '../tables/mappingTypes';
import { columnMapping, rowMapping, type TableMap, tableProperties } from '../tables/nodeMappings';
import { qzGraphMlCodec } from './qzGraphMlCodec';

/**
 * Used as the value of `shape`, though it carries a second entry: the semicolon begins that entry
 * once the style is a string.
 */
const LANE = 'swimlane;collapsible=0';
const ROW = `${LANE};horizontal=0`;
const laneDefaults: CellStyle = { html: 1, whiteSpace: 'wrap', startSize: 0, fillColor: 'none' };

/**
 * The style stays empty here. Callers set it on the returned cell when they have worked it out.
 */
const addLane = (parent: qzCell, x: number, y: number, width: number, height: number): qzCell => {
  const lane = new qzCell('', new qzGeometry(x, y, width, height), '');
  lane.setVertex(true);
  return parent.insert(lane);
};

/** The next row stands in the header of its parent, and the headers to the left add up. */
interface RowCursor {
  /**
   * Where the headers end, counted from the left of the table: an inset of 10 and nested headers
   * of 20 and 30 give 10, 30 and 60.
   */
  x: number;
  /**
   * Offset within the direct parent: the table's left inset for outer rows, the width of the
   * parent's header for nested ones.
   */
  lx: number;
}

const getLaneStyle = (
  shape: string,
  startSize: number,
  table: TableMap,
  isColored: boolean,
  isOdd: boolean,
): CellStyle => {
  const style: CellStyle = {
    shape,
    startSize,
    fillColor: table.secColor ?? 'none',
    swimlaneLine: table.isHorz === undefined ? '1' : '0',
    html: 1,
    whiteSpace: 'wrap',
  };
  // A lane without a header has no place for the section colour, and a row without one loses its
  // separating line too.
  if (!startSize) {
    style['fillColor'] = 'none';
    if (shape === ROW) style['swimlaneLine'] = '0';
  }
  // Has to follow the block above, because the lane colours also apply to lanes without a header
  // and replace the `none` set there.
  if (isColored) {
    const body = isOdd ? table.laneColorAlt : table.laneColor;
    style['swimlaneFillColor'] = body;
    // Without a header colour the header takes the colour of the body.
    style['fillColor'] = (isOdd ? table.headerColorAlt : table.headerColor) ?? body;
  }
  return style;
};

const tables = feature<qzGraphMlCodec>()({
  /** A table with its rows and columns in the graphics record. */
  addGraphicsTable(vertex: qzCell, record: DataRecord, style: CellStyle, graph: Graph): void {
    const table = findRecord(record, 'y:Table')!;
    const found: CellStyle = {};
    this.mapObject(record, { 'y:StyleProperties.y:Property': tableProperties }, found);
    const map: TableMap = found;
    // The only place that sets `isHorz`. Elsewhere it is compared with `undefined`, so it works as
    // a flag for pools.
    if (/bpmn\.pool/i.test(findText(record, 'configuration') ?? '')) map.isHorz = true;
    const inset = (path: string): number => toNumber(findText(table, path));
    const th = inset('y:Insets.top');
    const tw = inset('y:Insets.left');
    // The top inset wins over the left one. With top 0 and left 24, `startSize` is 24 and the next
    // line turns the header to the left side.
    Object.assign(style, { shape: LANE, container: 1, startSize: th || tw, swimlaneFillColor: 'none' });
    if (!th) style['horizontal'] = 0;
    const rows = toRecords(findMember(table, 'y:Rows.y:Row'));
    const columns = toRecords(findMember(table, 'y:Columns.y:Column'));
    // Rows get the alternating colours unless the lane style mentions columns; a missing lane
    // style means rows.
    const byRows = !/column/i.test(String(found['laneStyle'] ?? ''));
    // The row header is dropped only if there is at most one row and the columns carry the
    // colours.
    const headers = [
      rows.length > 1 || byRows ? inset('y:DefaultRowInsets.left') : 0,
      inset('y:DefaultColumnInsets.top'),
    ];
    this.addTbl2Rows(vertex, rows, th, tw, headers[0], headers[1], byRows, map);
    // Pairs rows with children by index, which holds only if the vertex had no children before the
    // rows were added.
    const rowCells = vertex.children ?? [];
    const stripes = new Map(rows.map((row, i) => [findText(row, names.ID), rowCells[i]]));
    this.addTbl2Cols(vertex, columns, th, tw, headers[0], headers[1], byRows, map);
    columns.forEach((column, i) => {
      // Columns come after the rows among the children: with 2 rows, the first column is child 2.
      stripes.set(findText(column, names.ID), vertex.children![rows.length + i]);
    });

    const getStripe = (label: DataRecord): qzCell | undefined =>
      stripes.get(
        findText(label, 'y:ModelParameter.y:RowNodeLabelModelParameter.id') ??
          findText(label, 'y:ModelParameter.y:ColumnNodeLabelModelParameter.id'),
      );
    // A label that names a row or column becomes the value of that lane, the last one winning.
    // Other labels go to the table itself, without their own position and direction.
    for (const label of toRecords(record[names.NODE_LABEL])) {
      const stripe = getStripe(label);
      if (stripe) stripe.value = this.getLabelText(label);
      else this.addLabels(vertex, createRecord({ ...label, x: undefined, horizontal: undefined }), style, graph);
    }
  },

  addTbl2Rows(
    vertex: qzCell,
    rows: DataRecord[],
    th: number,
    tw: number,
    rowStartSize: number,
    colStartSize: number,
    atts4Rows: boolean,
    table: TableMap,
  ): void {
    let y = th + colStartSize;
    rows.forEach((row, i) => {
      const height = toNumber(row[names.HEIGHT_L]);
      // In a pool the first row also covers the strip of the column headers. With `th` 30,
      // `colStartSize` 20 and a height of 50, `y` is 50, the lane runs from 30 with height 70, and
      // the next row still starts at 100.
      const extra = table.isHorz !== undefined && i === 0 ? colStartSize : 0;
      const lane = addLane(vertex, tw, y - extra, vertex.geometry!.width - tw, height + extra);
      lane.style = this.styleMap2Str(getLaneStyle(ROW, rowStartSize, table, atts4Rows, i % 2 === 1));
      y += height;
    });
  },

  addTbl2Cols(
    vertex: qzCell,
    columns: DataRecord[],
    th: number,
    tw: number,
    rowStartSize: number,
    colStartSize: number,
    atts4Rows: boolean,
    table: TableMap,
  ): void {
    let x = rowStartSize + tw;
    columns.forEach((column, i) => {
      const width = toNumber(column[names.WIDTH_L]);
      // The counterpart for columns: in a pool the first one reaches left over the row headers,
      // while `x` advances by the plain width.
      const extra = table.isHorz !== undefined && i === 0 ? rowStartSize : 0;
      const lane = addLane(vertex, x - extra, th, width + extra, vertex.geometry!.height - th);
      // The flag is negated here and not for rows, so just one of the two groups is coloured.
      lane.style = this.styleMap2Str(getLaneStyle(LANE, colStartSize, table, !atts4Rows, i % 2 === 1));
      x += width;
    });
  },

  /** A table with its rows and columns in a style object. */
  addStyledTable(vertex: qzCell, table: DataRecord, style: CellStyle): void {
    // The order is left, then top: `10,30,0,0` gives a left inset of 10, a top inset of 30 and a
    // `startSize` of 30.
    const [left = 0, top = 0] = (findText(table, 'Insets') ?? '').split(',').map(inset => toNumber(inset));
    Object.assign(style, { shape: LANE, container: 1, startSize: top || left });
    if (!top && left) style['horizontal'] = 0;
    const cursor: RowCursor = { x: left, lx: left };
    let y = top;
    toRecords(findMember(table, 'Rows.y:Row')).forEach((row, i) => {
      // `addRow` leaves the cursor behind the headers it has passed, so it is put back before each
      // outer row.
      Object.assign(cursor, { x: left, lx: left });
      y = this.addRow(row, vertex, i % 2 === 1, y, cursor, rowMapping, { ...laneDefaults, shape: ROW });
    });
    let x = left;
    toRecords(findMember(table, 'Columns.y:Column')).forEach((column, i) => {
      x = this.addColumn(column, vertex, i % 2 === 1, x, top, columnMapping, { ...laneDefaults, shape: LANE });
    });
  },

  getStripeStyle(record: DataRecord, isOdd: boolean, mapping: MappingTable, defaults: CellStyle): CellStyle {
    // Copied, because the same defaults object is handed on to all nested lanes.
    const style = { ...defaults };
    this.mapObject(record, mapping, style);
    const [fill, laneFill] = isOdd ? ['oddFill', 'oddLaneFill'] : ['evenFill', 'evenLaneFill'];
    if (style[fill]) style['fillColor'] = style[fill];
    if (style[laneFill]) style['swimlaneFillColor'] = style[laneFill];
    return style;
  },

  /** Adds a row with those inside of it. Gives where it ends. */
  addRow(
    record: DataRecord,
    parent: qzCell,
    isOdd: boolean,
    top: number,
    cursor: RowCursor,
    mapping: MappingTable,
    defaults: CellStyle,
  ): number {
    const style = this.getStripeStyle(record, isOdd, mapping, defaults);
    const lane = addLane(parent, cursor.lx, top, parent.geometry!.width - cursor.lx, toNumber(style['height']));
    const labels = record['Labels'];
    if (labels) this.addLabels(lane, labels, style);
    // Written after `addLabels`, which gets the same style object, so that anything set there
    // still reaches the string.
    lane.style = this.styleMap2Str(style);
    cursor.lx = toNumber(style['startSize']);
    cursor.x += cursor.lx;
    const { x, lx } = cursor;
    let right = x;
    let y = 0;
    toRecords(findMember(record, 'Rows.y:Row') ?? record['y:Row']).forEach((row, i) => {
      // Siblings start at the same place, whatever depth the row before them reached.
      Object.assign(cursor, { x, lx });
      y = this.addRow(row, lane, i % 2 === 1, y, cursor, mapping, defaults);
      right = Math.max(right, cursor.x);
    });
    cursor.x = right;
    // A row grows to hold its nested rows but never shrinks: height 50 with nested rows of 30 and
    // 40 becomes 70, and the next sibling starts below that.
    lane.geometry!.height = Math.max(lane.geometry!.height, y);
    return top + lane.geometry!.height;
  },

  /** Adds a column with those inside of it. Gives where it ends. */
  addColumn(
    record: DataRecord,
    parent: qzCell,
    isOdd: boolean,
    left: number,
    top: number,
    mapping: MappingTable,
    defaults: CellStyle,
  ): number {
    const style = this.getStripeStyle(record, isOdd, mapping, defaults);
    const lane = addLane(parent, left, top, toNumber(style['width']), parent.geometry!.height - top);
    const labels = record['Labels'];
    if (labels) this.addLabels(lane, labels, style);
    lane.style = this.styleMap2Str(style);
    let x = 0;
    toRecords(findMember(record, 'Columns.y:Column') ?? record['y:Column']).forEach((column, i) => {
      x = this.addColumn(column, lane, i % 2 === 1, x, top, mapping, defaults);
    });
    // Widths grow likewise: a column of 100 with nested columns of 60 and 70 becomes 130 wide.
    lane.geometry!.width = Math.max(lane.geometry!.width, x);
    return left + lane.geometry!.width;
  },
});

type Tables = typeof tables;
declare module './qzGraphMlCodec' {
  interface qzGraphMlCodec extends Tables {}
}
extend(qzGraphMlCodec, tables);
