import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { qzGraph } from '../../../core/view/qzGraph';
import { DOT_SIZE } from '../../../core/view/routing/automaticRoute';
import { findPieceAt } from '../edges/findPieceAt';
import { makeRoomInEdge } from '../edges/roomInEdge';
import { Graph } from '../Graph';
import type { HoverIcons } from '../gestures/HoverIcons';
import { findLabelPlaces } from './labelsOnHalves';
import { getAxisOf } from './lanes';
import { endAtStep } from './looseHalves';
import { findPartEnds } from './partEnds';

/** How far the arrows around a shape reach, with its handles. */
const ARROWS_ROOM = 45;

/**
 * What the halves of an edge keep, at a cell that is put into it, of the points where the edge was pinned to its own
 * ends: only sides that lie on the way, such as the left and the right one on a level piece. `across` is the other axis:
 * there the edge leads through the middle of the cell. `line` is where the piece lies on that axis.
 */
function findPinsOnWay(
  graph: Graph,
  edge: qzCell,
  x: number | null,
  y: number | null,
): { entry: boolean; exit: boolean; across: 'X' | 'Y' | null; isForward: boolean; line: number } {
  const state = graph.view.getState(edge);
  const piece = state && x !== null && y !== null ? findPieceAt(state, new qzPoint(x, y)) : null;
  if (!piece) return { entry: true, exit: true, across: null, isForward: true, line: 0 };
  const [start, end] = piece;
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  const axis = Math.abs(dx) > Math.abs(dy) ? 'X' : 'Y';
  const isForward = (axis === 'X' ? dx : dy) > 0;
  const style = graph.getCurrentCellStyle(edge);
  const { scale, translate } = graph.view;
  const isAt = (key: string, side: number): boolean => style[key + axis] == null || Number(style[key + axis]) === side;
  return {
    entry: isAt('entry', isForward ? 0 : 1),
    exit: isAt('exit', isForward ? 1 : 0),
    across: axis === 'X' ? 'Y' : 'X',
    isForward,
    line: axis === 'X' ? start.y / scale - translate.y : start.x / scale - translate.x,
  };
}

/**
 * Control points that keep the halves of an edge where it has found its way by itself: the middles of their inner
 * pieces. The first and the last piece follow the ends.
 */
function findWay(graph: Graph, edge: qzCell, x: number | null, y: number | null): [qzPoint[], qzPoint[]] | null {
  const state = graph.view.getState(edge);
  if (!state || x === null || y === null || graph.getCellGeometry(edge)?.points?.length) return null;
  const piece = graph.isGuidedByPoints(state) ? findPieceAt(state, new qzPoint(x, y)) : null;
  if (!piece) return null;
  const { scale, translate } = graph.view;
  const { absolutePoints, origin } = state;
  const getMiddles = (corners: (qzPoint | null)[]): qzPoint[] =>
    corners.slice(1).map((corner, i) => {
      const middle = (axis: 'x' | 'y'): number =>
        (corners[i]![axis] + corner![axis]) / 2 / scale - translate[axis] - origin[axis];
      return new qzPoint(middle('x'), middle('y'));
    });
  const passed = absolutePoints!.indexOf(piece[1]);
  return [getMiddles(absolutePoints!.slice(1, passed)), getMiddles(absolutePoints!.slice(passed, -1))];
}

/** Moves a part across an edge until its pins are on the line. */
function moveOntoLine(graph: Graph, part: qzCell, axis: 'x' | 'y', line: number, level: number): void {
  const geometry = graph.getCellGeometry(part)!.clone();
  const size = axis === 'x' ? geometry.width : geometry.height;
  geometry[axis] = line - (graph.view.getState(part.parent)?.origin[axis] ?? 0) - level * size;
  graph.model.setGeometry(part, geometry);
}

/** Edges that lead through a new cell, and what becomes of their labels. */
const splitting = feature<Graph>()({
  /**
   * What a cell belongs to that is put into an edge at a point of the view: the frame, the lane or the table cell there,
   * never the pool or the table itself, where it would become a lane or a row.
   */
  getParentInEdge(edge: qzCell, cells: qzCell[], x: number | null, y: number | null): qzCell | null {
    const { model } = this;
    if (x !== null && y !== null) {
      const takesIn = ({ cell }: qzCellState): boolean =>
        (this.getDividedShape(cell) !== null || this.isValidDropTarget(cell, cells)) &&
        !cells.some(inserted => model.isAncestor(inserted, cell));
      const container = this.getContainerAt(x, y, takesIn);
      if (container) return container;
    }
    let outer = model.getParent(edge);
    if (this.isTable(outer) || this.isTableRow(outer)) {
      return x === null || y === null ? null : this.findCellAt(x, y, { edges: false });
    }
    while (this.isStack(outer)) outer = model.getParent(outer);
    return outer;
  },

  /**
   * The new edge is always a copy of the old one. `_newEdge` is there for callers of the core operation. Gives the old edge
   * where this ends at the first cell now.
   */
  splitEdge(
    edge: qzCell,
    cells: qzCell[],
    _newEdge: qzCell | null = null,
    dx = 0,
    dy = 0,
    x: number | null = null,
    y: number | null = null,
    parent: qzCell | null = null,
  ): qzCell {
    const { model } = this;
    const outer = parent ?? this.getParentInEdge(edge, cells, x, y);
    const pins = findPinsOnWay(this, edge, x, y);
    const { width, height } = this.getCellGeometry(cells[0])!;
    // The junction of wires leaves them where they are
    const way = Math.max(width, height) <= DOT_SIZE ? findWay(this, edge, x, y) : null;
    return transaction(model, () => {
      const first = super.splitEdge(edge, cells, null, dx, dy, x, y, outer);
      way?.forEach((points, i) => {
        const half = i === 0 ? first : edge;
        const geometry = this.getCellGeometry(half)!.clone();
        geometry.points = points;
        model.setGeometry(half, geometry);
      });
      const inserted = model.getTerminal(first, false);
      const isSnapping = inserted !== null && Number(this.getCurrentCellStyle(inserted)['snapToPoint']) === 1;
      const ends =
        inserted && pins.across && findPartEnds(this, inserted, pins.across === 'X' ? 'y' : 'x', pins.isForward);
      if (inserted && !way && !ends && !isSnapping && endAtStep(this, first, edge, cells)) return edge;

      this.divideLabels(first, edge, findLabelPlaces(this, edge, cells[0]));
      if (ends?.level != null && !this.getCellGeometry(inserted!)!.relative) {
        moveOntoLine(this, inserted!, pins.across === 'X' ? 'x' : 'y', pins.line, ends.level);
      }
      if (inserted && pins.across && !way && !this.getCellGeometry(inserted)!.relative) {
        const neighbours = [model.getTerminal(first, true), model.getTerminal(edge, false)];
        makeRoomInEdge(this, cells, neighbours, getAxisOf(pins.across === 'X' ? 'top' : 'left'));
      }
      for (const [half, key] of [
        [edge, 'exit'],
        [first, 'entry'],
      ] as const) {
        if (ends) {
          this.setConnectionConstraint(half, inserted, key === 'exit', ends[key]);
        } else if (isSnapping || !pins[key]) {
          for (const axis of ['X', 'Y']) this.setCellStyles(key + axis, null, [half]);
        } else if (pins.across && this.getCurrentCellStyle(half)[key + pins.across] != null) {
          this.setCellStyles(key + pins.across, 0.5, [half]);
          // The outline of this cell may lie within its box
          for (const name of [`D${pins.across.toLowerCase()}`, 'Perimeter'])
            this.setCellStyles(key + name, null, [half]);
        }
      }
      return first;
    });
  },

  /** Leaves each label on one of the halves of an edge, the first of which is a copy of the second with all labels. */
  divideLabels(first: qzCell, second: qzCell, findPlace: ReturnType<typeof findLabelPlaces>): void {
    const { model } = this;
    const place = (cell: qzCell, x: number): void => {
      const geometry = model.getGeometry(cell)!.clone();
      geometry.x = x;
      model.setGeometry(cell, geometry);
    };
    // The data of the edge stays with the second half, and so does a text that is part of it, or was where the cell is now.
    // But the name of a branch, such as "yes", tells where this begins
    const own = findPlace(model.getGeometry(second)?.x ?? 0);
    const isBranch = model.getOutgoingEdges(first.source).length > 1;
    const isTextFirst = typeof second.value === 'string' && (own.isCovered ? isBranch : !own.isInSecondHalf);
    model.setValue(isTextFirst ? second : first, '');
    if (model.getGeometry(second)) place(isTextFirst ? first : second, own.x);

    const lost: qzCell[] = [];
    for (const half of [first, second]) {
      for (const label of model.getChildCells(half).filter(child => model.getGeometry(child)?.relative)) {
        const { isInSecondHalf, x } = findPlace(model.getGeometry(label)!.x);
        if (isInSecondHalf === (half === second)) place(label, x);
        else lost.push(label);
      }
    }
    // The graph's own operation would take an edge without a line away with its last label.
    qzGraph.prototype.cellsRemoved.call(this, lost);
  },

  /** Puts an edge right behind a cell, or behind what the cell is attached to. */
  insertEdgeBeforeCell(edge: qzCell, cell: qzCell): void {
    const { model } = this;
    const parent = model.getParent(edge);
    let front = cell;
    while (model.getParent(front) !== parent && this.getCellGeometry(front)?.relative) {
      const next = model.getParent(front);
      if (!next) break;
      front = next;
    }
    if (!parent || model.getParent(front) !== parent) return;
    const index = parent.getIndex(front);
    if (parent.getIndex(edge) > index) model.add(parent, edge, index);
  },

  /** Shows a new vertex with the arrows around it: the next one is often drawn from there. */
  scrollToConnect(vertex: qzCell): void {
    const state = this.view.getState(vertex);
    if (!state) return;
    const area = qzRectangle.fromRectangle(state);
    area.grow(ARROWS_ROOM);
    this.scrollRectToVisible(area);
  },

  /** Selects a new vertex without the edge that connects it, so that the next one can be drawn from it. */
  selectCellsForConnectVertex(cells: qzCell[], evt: Event | null, hoverIcons?: HoverIcons | null): void {
    const vertex = cells[1];
    if (cells.length !== 2 || !this.model.isVertex(vertex)) {
      this.setSelectionCells(cells);
      return;
    }
    this.setSelectionCell(vertex);
    this.scrollToConnect(vertex);
    // The pointer is on its way anyway, but a finger has to find the arrows.
    if (evt && qzEvent.isTouchEvent(evt)) hoverIcons?.update(hoverIcons.getState(this.view.getState(vertex)));
    else hoverIcons?.reset();
  },
});

type Splitting = typeof splitting;
declare module '../Graph' {
  interface Graph extends Splitting {
    splitEdge: Splitting['splitEdge'];
  }
}
extend(Graph, splitting);
