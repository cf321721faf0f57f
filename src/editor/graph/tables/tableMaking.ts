/*
 * Builds whole tables as loose cells and gives Graph the methods for it. Plain tables and tables
 * of lanes are made alike: one cell is copied along a row, that row is copied down the table, and
 * each copy is moved on by the size of those before it. The caller gets the result without it
 * being added to a diagram, so texts can still be written straight into its cells before it is
 * inserted.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/**
 * isTable looks for childLayout=tableLayout, so a tableStyle that replaces this one needs it too,
 * or neither the table nor its rows and cells are recognised.
 */
const TABLE_STYLE = (startSize: number): string =>
  `shape=table;startSize=${startSize};container=1;collapsible=0;childLayout=tableLayout;`;
const ROW_STYLE =
  'shape=tableRow;horizontal=0;startSize=0;swimlaneHead=0;swimlaneBody=0;strokeColor=inherit;top=0;left=0;bottom=0;' +
  'right=0;collapsible=0;dropTarget=0;fillColor=none;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;';
const CELL_STYLE =
  'shape=partialRectangle;html=1;whiteSpace=wrap;connectable=0;strokeColor=inherit;overflow=hidden;fillColor=none;' +
  'top=0;left=0;bottom=0;right=0;pointerEvents=1;';

/** Styles of tables whose rows are lanes with a title on the left, and whose first row holds the column titles. */
const LANE_OPTIONS = 'collapsible=0;recursiveResize=0;expand=0;';
/**
 * LANE_OPTIONS is joined on without a separator, so whatever stands before it has to end in a
 * semicolon.
 */
const LANE_TABLE_STYLE = (hasTitle: boolean): string =>
  `shape=table;childLayout=tableLayout;${hasTitle ? 'startSize=40;' : 'startSize=0;fillColor=none;'}${LANE_OPTIONS}`;
const LANE_STYLE =
  'shape=tableRow;horizontal=0;swimlaneHead=0;swimlaneBody=0;top=0;left=0;strokeColor=inherit;bottom=0;right=0;' +
  'dropTarget=0;fontStyle=0;fillColor=none;points=[[0,0.5],[1,0.5]];portConstraint=eastwest;startSize=40;' +
  LANE_OPTIONS;
/**
 * Unlike LANE_CELL_STYLE, this one has a startSize of 40, which leaves room for a title at the top
 * of the cells in the first lane.
 */
const COLUMN_TITLE_STYLE =
  'swimlane;swimlaneHead=0;swimlaneBody=0;fontStyle=0;strokeColor=inherit;connectable=0;fillColor=none;startSize=40;' +
  LANE_OPTIONS;
const LANE_CELL_STYLE =
  'swimlane;swimlaneHead=0;swimlaneBody=0;fontStyle=0;connectable=0;strokeColor=inherit;fillColor=none;startSize=0;' +
  LANE_OPTIONS;

/** New tables. They belong to no diagram: in one, the layout puts rows and cells in their places. */
const tableMaking = feature<Graph>()({
  /** A copy of the parent with copies of the child, each moved on by (dx, dy). */
  createParent(parent: qzCell, child: qzCell, childCount: number, dx: number, dy: number): qzCell {
    // The copy keeps children that the parent already has. createCrossFunctionalSwimlane relies on
    // this, as its first lane is in the table before the others are added.
    const copy = this.model.cloneCell(parent)!;
    for (let i = 0; i < childCount; i++) {
      const inserted = this.model.cloneCell(child)!;
      const geometry = inserted.getGeometry();
      if (geometry) {
        geometry.x += i * dx;
        geometry.y += i * dy;
      }
      copy.insert(inserted);
    }
    return copy;
  },

  createTable(
    rowCount: number,
    columnCount: number,
    width?: number | null,
    height?: number | null,
    title: string | null = null,
    startSize?: number | null,
    tableStyle: string | null = null,
    rowStyle: string | null = null,
    cellStyle: string | null = null,
  ): qzCell {
    width ??= 60;
    height ??= 40;
    startSize ??= 30;
    // Without a title startSize is ignored, but an empty title still takes its room. Two rows of
    // 40 with a title make 2 * 40 + 30 = 110.
    const titleSize = title == null ? 0 : startSize;
    const tableWidth = columnCount * width;
    const table = this.createVertex(
      null,
      null,
      title ?? '',
      0,
      0,
      tableWidth,
      rowCount * height + titleSize,
      tableStyle ?? TABLE_STYLE(titleSize),
    );
    const row = this.createVertex(null, null, '', 0, 0, tableWidth, height, rowStyle ?? ROW_STYLE);
    const cell = this.createVertex(null, null, '', 0, 0, width, height, cellStyle ?? CELL_STYLE);
    // Rows are counted from y 0 even under a title; the layout moves them below it once the table
    // is in a diagram.
    return this.createParent(table, this.createParent(row, cell, columnCount, width, 0), rowCount, 0, height);
  },

  /** Fills a table that is in no diagram yet. */
  setTableValues(table: qzCell, values?: any[][] | null, rowValues?: any[] | null): qzCell {
    this.model.getChildCells(table, true).forEach((row, i) => {
      if (rowValues && i < rowValues.length) row.setValue(rowValues[i]);
      const cells = this.model.getChildCells(row, true);
      // Surplus values are dropped, and cells without one keep what they hold. The values bypass
      // the model, so no undo step comes from them.
      values?.[i]?.slice(0, cells.length).forEach((value, j) => {
        cells[j].setValue(value);
      });
    });
    return table;
  },

  /** A table of lanes that are divided into phases. */
  createCrossFunctionalSwimlane(
    rowCount: number,
    columnCount: number,
    width?: number | null,
    height?: number | null,
    title: string | null = null,
    tableStyle: string | null = null,
    rowStyle: string | null = null,
    firstCellStyle: string | null = null,
    cellStyle: string | null = null,
  ): qzCell {
    width ??= 120;
    height ??= 120;
    const style = tableStyle ?? LANE_TABLE_STYLE(title != null);
    const table = this.createVertex(null, null, title ?? '', 0, 0, columnCount * width, rowCount * height, style);
    const startSize = this.getStartSize(table, true);
    // Read back from the style, so that a tableStyle from the caller counts as well. Whichever
    // side is not zero is added both ways: two lanes and two columns of 120 with a title of 40
    // make 280 by 280.
    const titleSize = startSize.width || startSize.height;
    table.getGeometry()!.width += titleSize;
    table.getGeometry()!.height += titleSize;

    const createLane = (y: number, laneCellStyle: string): qzCell => {
      const laneWidth = columnCount * width + titleSize;
      const lane = this.createVertex(null, null, '', 0, y, laneWidth, height, rowStyle ?? LANE_STYLE);
      const cell = this.createVertex(null, null, '', titleSize, 0, width, height, laneCellStyle);
      return this.createParent(lane, cell, columnCount, width, 0);
    };
    table.insert(createLane(titleSize, firstCellStyle ?? COLUMN_TITLE_STYLE));
    if (rowCount < 2) return table;
    const lane = createLane(height + titleSize, cellStyle ?? LANE_CELL_STYLE);
    // This returns a copy of the table that includes the first lane. With a title of 40 and a
    // height of 120, three lanes start at 40, 160 and 280.
    return this.createParent(table, lane, rowCount - 1, 0, height);
  },
});

type TableMaking = typeof tableMaking;
declare module '../Graph' {
  interface Graph extends TableMaking {}
}
extend(Graph, tableMaking);
