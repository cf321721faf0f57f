import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { qzCellState } from '../../../core/view/qzCellState';
import { getTurn } from '../../../core/view/qzGraph/connectionPoints';
import { Graph } from '../Graph';

/** The shape that an edge belongs to: it ends nowhere else. */
const getOnlyShape = (graph: Graph, edge: qzCell): qzCell | null => {
  const ends = [true, false].map(isSource => graph.view.getVisibleTerminal(edge, isSource));
  const [shape, ...others] = new Set(ends.filter(end => end !== null));
  return others.length ? null : (shape ?? null);
};

/** Shapes are mirrored before they are turned. So left and right of one that lies on its side are its top and bottom. */
const isSideways = (graph: Graph, cell: qzCell): boolean => Math.abs(graph.getCellRotation(cell) % 180) === 90;

/** Keeps labels on their side of a mirrored line, which runs the other way. */
function flipLabels(graph: Graph, edge: qzCell, horizontal: boolean): void {
  const [axis, extent] = horizontal ? (['x', 'width'] as const) : (['y', 'height'] as const);
  for (const cell of [edge, ...graph.model.getChildCells(edge, true)]) {
    const geometry = graph.getCellGeometry(cell)?.clone();
    if (!geometry?.relative) continue;
    geometry.y = -geometry.y;
    geometry.offset = geometry.offset?.clone() ?? new qzPoint();
    geometry.offset[axis] = -geometry.offset[axis] - geometry[extent];
    graph.model.setGeometry(cell, geometry);
  }
}

/** Mirrored cells. `horizontal` swaps left and right, otherwise top and bottom change places. */
const flipping = feature<Graph>()({
  flipCells(cells: qzCell[], horizontal: boolean): void {
    const { model } = this;
    transaction(model, () => {
      const shapes: qzCell[] = [];
      const chosen = model.getTopmostCells(cells);
      for (const cell of chosen) {
        const state = model.isEdge(cell) ? this.view.getState(cell) : null;
        if (state) {
          const { scale, translate } = this.view;
          // About its own middle, an edge that only begins or ends at a shape would get below it
          const shape = getOnlyShape(this, cell);
          const flipped = chosen.find(other => shape && model.isAncestor(other, shape));
          const middle = this.view.getState(flipped ?? shape) ?? state;
          const centre = horizontal
            ? middle.getCenterX() / scale - state.origin.x - translate.x
            : middle.getCenterY() / scale - state.origin.y - translate.y;
          this.flipEdgePoints(cell, horizontal, centre);
          if (shape) this.flipFixedEnds(cell, shape, horizontal, flipped === shape);
          continue;
        }
        this.flipContents(cell, horizontal);
        shapes.push(cell);
      }
      this.flipShapes(shapes, horizontal);
    });
  },

  /**
   * Mirrors what lies in a shape about the middle of that. What lies there freely is part of a picture, such as the doors
   * of a room, and is mirrored itself. Rows and the like only take each other's places.
   */
  flipContents(cell: qzCell, horizontal: boolean): void {
    const { model } = this;
    const geometry = this.getCellGeometry(cell);
    if (!geometry) return;
    const { width, height } = (this.isCellCollapsed(cell) && geometry.alternateBounds) || geometry;
    this.flipChildren(cell, horizontal, (horizontal ? width : height) / 2);
    const { keepsPlaces, isDivided } = this.asContainer(cell);
    if (!keepsPlaces || isDivided) return;
    const shapes = model.getChildCells(cell, true);
    for (const shape of shapes) this.flipContents(shape, horizontal);
    this.flipShapes(shapes, horizontal);
    for (const edge of model.getChildCells(cell, false, true)) {
      flipLabels(this, edge, horizontal);
      for (const isSource of [true, false]) {
        if (model.isAncestor(cell, model.getTerminal(edge, isSource)))
          this.flipFixedEnd(edge, isSource, horizontal, true);
      }
    }
  },

  /** Mirrors how cells are painted, each for itself: of two doors, one may be mirrored already. */
  flipShapes(cells: qzCell[], horizontal: boolean): void {
    this.changeCellStyles(cells, (style, cell) => {
      const rotation = this.getCellRotation(cell);
      const key = horizontal === isSideways(this, cell) ? qzConstants.STYLE_FLIPV : qzConstants.STYLE_FLIPH;
      const isFlipped = qzUtils.getNumber(this.getCurrentCellStyle(cell, true), key, 0) === 1;
      const flipped = qzUtils.setStyle(style, key, isFlipped ? 0 : 1);
      const isLevel = rotation % 90 === 0;
      return isLevel ? flipped : qzUtils.setStyle(flipped, qzConstants.STYLE_ROTATION, (360 - (rotation % 360)) % 360);
    });
  },

  /** Mirrors the places of what a cell holds about the line at `c` in the cell. */
  flipChildren(cell: qzCell, horizontal: boolean, c: number): void {
    const { model } = this;
    const axis = horizontal ? 'x' : 'y';
    const extent = horizontal ? 'width' : 'height';
    const outer = this.getCellGeometry(cell);
    transaction(model, () => {
      for (const child of model.getChildCells(cell)) {
        const geometry = this.getCellGeometry(child)?.clone();
        if (!geometry) continue;
        if (model.isEdge(child)) {
          this.flipEdgePoints(child, horizontal, c);
          continue;
        }
        if (geometry.relative) {
          const size = outer?.[extent];
          if (!size) continue;
          geometry[axis] = (2 * c) / size - geometry[axis];
          geometry.offset = geometry.offset?.clone() ?? new qzPoint();
          geometry.offset[axis] = -geometry.offset[axis] - geometry[extent];
        } else {
          geometry[axis] = 2 * c - geometry[axis] - geometry[extent];
        }
        model.setGeometry(child, geometry);
      }
    });
  },

  /** Mirrors the points of an edge about the line at `c` in its parent. */
  flipEdgePoints(edge: qzCell, horizontal: boolean, c: number): void {
    const geometry = this.getCellGeometry(edge)?.clone();
    if (!geometry) return;
    const axis = horizontal ? 'x' : 'y';
    for (const point of [...(geometry.points ?? []), geometry.sourcePoint, geometry.targetPoint]) {
      if (point) point[axis] = 2 * c - point[axis];
    }
    this.model.setGeometry(edge, geometry);
  },

  /** Moves the ends of an edge to the opposite points of a shape, unless these are mirrored with it. */
  flipFixedEnds(edge: qzCell, shape: qzCell, horizontal: boolean, isFlipped: boolean): void {
    for (const isSource of [true, false]) {
      if (this.view.getVisibleTerminal(edge, isSource) === shape) {
        this.flipFixedEnd(edge, isSource, horizontal, isFlipped);
      }
    }
  },

  flipFixedEnd(edge: qzCell, isSource: boolean, horizontal: boolean, isFlipped: boolean): void {
    const shape = this.model.getTerminal(edge, isSource);
    const state = new qzCellState(this.view, edge, this.getCellStyle(edge));
    const { point, perimeter, dx, dy } = this.getConnectionConstraint(state, null, isSource);
    if (!shape || !point || (isFlipped && !perimeter)) return;
    const isUpright = getTurn(this.getCurrentCellStyle(shape)) % 180 === 90;
    const isAcross = horizontal === (isSideways(this, shape) === isUpright);
    const mirrored = isAcross ? new qzPoint(1 - point.x, point.y) : new qzPoint(point.x, 1 - point.y);
    const [x, y] = isAcross ? [-(dx ?? 0), dy] : [dx, -(dy ?? 0)];
    this.setConnectionConstraint(edge, shape, isSource, new qzConnectionConstraint(mirrored, perimeter, null, x, y));
  },

  /** Lets an elbow edge leave its terminals along the other axis. */
  flipEdge(edge: qzCell | null): void {
    if (!edge) return;
    const { ELBOW_HORIZONTAL, ELBOW_VERTICAL, STYLE_ELBOW } = qzConstants;
    const elbow = this.getCurrentCellStyle(edge)[STYLE_ELBOW] ?? ELBOW_HORIZONTAL;
    this.setCellStyles(STYLE_ELBOW, elbow === ELBOW_HORIZONTAL ? ELBOW_VERTICAL : ELBOW_HORIZONTAL, [edge]);
  },
});

type Flipping = typeof flipping;
declare module '../Graph' {
  interface Graph extends Flipping {}
}
extend(Graph, flipping);
