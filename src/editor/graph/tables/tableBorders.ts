import { wrap } from '../../../core/compose';
import { qzHandle } from '../../../core/handler/qzHandle';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { colors } from '../../../core/util/look';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { getRoomBeside } from '../arranging/freeRoom';
import type { Side } from '../arranging/lanes';
import { Graph } from '../Graph';
import { TableLineShape } from './TableLineShape';
import { MIN_ROW_HEIGHT, ownSize, type TableLine } from './tableGrid';
import { getRotation, turnInState } from './turnedTables';

/** Wide enough to be found, narrow enough to leave small cells room for a press. */
export const GRAB_WIDTH = 6;

/** A line without the points at which it only goes on. */
const simplify = (line: TableLine): TableLine =>
  line.filter((point, i) => {
    const before = line[i - 1];
    const after = line[i + 1];
    const isOnTheWay = point && before && after;
    return (
      !isOnTheWay || !((before.x === point.x && point.x === after.x) || (before.y === point.y && point.y === after.y))
    );
  });

/**
 * All lines below the rows of a table, or behind its columns, as one handle: dragging a line changes the row or
 * the column before it. A table can have thousands of lines, so they don't get a handle each.
 *
 * Rows push the following ones down and the table grows; columns take from the next one and the table keeps its width.
 * Shift swaps the two ways.
 */
class TableBorderHandle extends qzHandle {
  declare graph: Graph;
  declare shape: TableLineShape | null;

  private readonly handler: qzVertexHandler;
  private readonly axis: 'x' | 'y';
  /** The dragged line, by the index of the row or column before it, and how far it has moved. */
  private dragged: { index: number; distance: number } | null = null;

  constructor(handler: qzVertexHandler, axis: 'x' | 'y') {
    const shape = new TableLineShape(null, 'transparent', 1);
    shape.svgPointerEvents = 'stroke';
    shape.svgStrokeTolerance = GRAB_WIDTH;
    const isAcross = Math.round(getRotation(handler.state) / 90) % 2 !== 0;
    super(handler.state, (axis === 'x') !== isAcross ? 'col-resize' : 'row-resize', null, shape);
    this.handler = handler;
    this.axis = axis;
  }

  override processEvent(me: qzMouseEvent): void {
    const start = turnInState(this.state, new qzPoint(this.handler.startX!, this.handler.startY!), true);
    const end = turnInState(this.state, new qzPoint(me.getGraphX(), me.getGraphY()), true);
    const index = this.dragged?.index ?? this.findLine(start);
    if (index < 0) return;
    const { view } = this.graph;
    let distance = (end[this.axis] - start[this.axis]) / view.scale;
    if (this.graph.isGridEnabledEvent(me.getEvent())) {
      const place = this.state[this.axis] / view.scale - view.translate[this.axis] + this.getLinePlace(index);
      distance = this.graph.snap(place + distance) - place;
    }
    this.dragged = { index, distance: this.limit(index, distance, this.isExtending(me)) };
    this.redraw();
  }

  override execute(me: qzMouseEvent): void {
    const { dragged, graph } = this;
    this.dragged = null;
    if (!dragged?.distance) return;
    const [part] = this.getParts(dragged.index);
    if (this.axis === 'x') graph.setTableColumnWidth(part, dragged.distance, this.isExtending(me));
    else graph.setTableRowHeight(part, dragged.distance, this.isExtending(me));
  }

  override reset(): void {
    this.dragged = null;
    super.reset();
    this.redraw();
  }

  /** The table itself looks the same until the line is dropped. */
  override positionChanged(): void {}

  override redraw(): void {
    const { shape, dragged, axis, state } = this;
    if (!shape?.node) return;
    const { scale } = this.graph.view;
    const lines = this.getLines();
    const shown = dragged ? [lines[dragged.index]] : lines;
    const shift = dragged ? dragged.distance : 0;
    shape.line = shown.flatMap(line => [
      ...simplify(line ?? []).map(
        point =>
          point &&
          turnInState(
            state,
            new qzPoint(
              state.x + (point.x + (axis === 'x' ? shift : 0)) * scale,
              state.y + (point.y + (axis === 'y' ? shift : 0)) * scale,
            ),
          ),
      ),
      null,
    ]);
    shape.stroke = dragged ? colors.accent : 'transparent';
    shape.redraw();
  }

  /** The lines by the row or column before them. The last one has the border of the table. */
  private getLines(): (TableLine | null)[] {
    const { graph, axis, state } = this;
    const lines = graph.getTableLines(state.cell, axis === 'y', axis === 'x');
    const { scale } = graph.view;
    const corner = new qzPoint(state.width / scale, state.height / scale);
    const count = this.getAllParts().length;
    if (count) lines[count - 1] = [axis === 'x' ? new qzPoint(corner.x, 0) : new qzPoint(0, corner.y), corner];
    return lines;
  }

  /** Where a line is in the table. */
  private getLinePlace(index: number): number {
    return this.getLines()[index]?.[0]?.[this.axis] ?? 0;
  }

  /** The line next to a point on the screen, on which the table stands upright. */
  private findLine({ x, y }: qzPoint): number {
    const { scale } = this.graph.view;
    const [left, top] = [(x - this.state.x) / scale, (y - this.state.y) / scale];
    let nearest = -1;
    let shortest = Number.POSITIVE_INFINITY;
    this.getLines().forEach((line, index) => {
      line?.forEach((end, i) => {
        const start = line[i - 1];
        if (!start || !end) return;
        const distance = qzUtils.ptSegDistSq(start.x, start.y, end.x, end.y, left, top);
        if (distance >= shortest) return;
        shortest = distance;
        nearest = index;
      });
    });
    return nearest;
  }

  /** All rows, or all columns by their cells in the first row. */
  private getAllParts(): qzCell[] {
    const { model } = this.graph;
    const rows = model.getChildCells(this.state.cell, true);
    return this.axis === 'y' ? rows : model.getChildCells(rows[0] ?? null, true);
  }

  /** The row or column before a line and the one behind it. */
  private getParts(index: number): qzCell[] {
    return this.getAllParts().slice(index, index + 2);
  }

  /** Keeps what becomes smaller large enough to be used, and for what is in it. */
  private limit(index: number, distance: number, isExtending: boolean): number {
    const minimum = this.axis === 'x' ? Graph.minTableColumnWidth : MIN_ROW_HEIGHT;
    const getRoom = (part: qzCell, position: number, side: Side): number => {
      const size = this.axis === 'x' ? ownSize(part).width : (part.getGeometry()?.height ?? 0);
      const rooms = this.getCells(position).map(cell => getRoomBeside(this.graph, cell, side));
      return Math.max(0, Math.min(size - minimum, ...rooms));
    };
    const [before, after] = this.getParts(index);
    const [start, end]: Side[] = this.axis === 'x' ? ['left', 'right'] : ['top', 'bottom'];
    const low = -getRoom(before, index, end);
    const high = isExtending || !after ? Number.POSITIVE_INFINITY : getRoom(after, index + 1, start);
    return Math.min(high, Math.max(low, distance));
  }

  /** The cells of a row or a column. */
  private getCells(index: number): qzCell[] {
    const { model } = this.graph;
    const rows = model.getChildCells(this.state.cell, true).map(row => model.getChildCells(row, true));
    return this.axis === 'y' ? rows[index] : rows.flatMap(cells => cells[index] ?? []);
  }

  private isExtending(me: qzMouseEvent): boolean {
    return qzEvent.isShiftDown(me.getEvent()) === (this.axis === 'x');
  }
}

wrap(
  qzVertexHandler.prototype,
  'createCustomHandles',
  previous =>
    function () {
      const handles = previous.call(this);
      const { graph, state } = this;
      const isOffered = graph instanceof Graph && graph.isTable(state.cell) && graph.isCellResizable(state.cell);
      if (!isOffered || graph.isCellLocked(state.cell) || graph.isCellCollapsed(state.cell)) return handles;
      return [new TableBorderHandle(this, 'y'), new TableBorderHandle(this, 'x'), ...(handles ?? [])];
    },
);
