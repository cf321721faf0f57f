import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { isNearPath } from '../../util/isNearPath';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import type { qzCellState } from '../qzCellState';
import { placeInParent, turnedBox } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** Of more cells, nobody sees whether a label at the edge is included. */
const MEASURED_CELLS = 100;

/** The smallest rectangle around all of them; null for none. */
function union(boxes: (qzRectangle | null)[]): qzRectangle | null {
  let result: qzRectangle | null = null;
  for (const box of boxes) {
    if (result) result.add(box);
    else if (box) result = qzRectangle.fromRectangle(box);
  }
  return result;
}

interface WantedCell {
  /** Only what it holds. */
  parent?: qzCell | null;
  /** Unless it is said, both will do. */
  vertices?: boolean;
  edges?: boolean;
  /** True looks behind the cell. */
  ignore?: (state: qzCellState, x: number, y: number) => boolean;
}

/** How much room cells take, and which cell is at a point. */
const bounds = feature<qzGraph>()({
  /** The bounds of everything shown, on the screen. */
  getGraphBounds(): qzRectangle {
    return this.getView().getGraphBounds();
  },

  /** What the view shows of the cells and everything inside them, with labels, on the screen. */
  getBoundingBox(cells: qzCell[]): qzRectangle | null {
    const view = this.getView();
    if (!view.isPainted()) {
      return view.measureStates(view.getCellStates(cells.flatMap(cell => this.getModel().getDescendants(cell))));
    }
    return union(cells.map(cell => view.getBoundingBox(view.getState(cell))));
  },

  /** About the same, for scrolling there: labels of hundreds of cells aren't painted just to be measured. */
  getRoughBounds(cells: qzCell[]): qzRectangle | null {
    return cells.length > MEASURED_CELLS ? this.getView().getBounds(cells) : this.getBoundingBox(cells);
  },

  /**
   * The room that cells take by their geometries, in unscaled units; null when none has a place of its own. Cells are
   * measured in the space of their parent, unless the parent is among the cells or the ancestors.
   */
  getBoundingBoxFromGeometry(
    cells: qzCell[] | null,
    includeEdges = false,
    ancestors: qzCell[] | null = null,
    includeStrokeWidth = false,
  ): qzRectangle | null {
    if (!cells?.length) return null;
    const model = this.getModel();
    const known = new Set([...cells, ...(ancestors ?? [])]);

    const boxOf = (cell: qzCell): qzRectangle | null => {
      const geometry = this.getCellGeometry(cell);
      const parent = model.getParent(cell);
      if (!geometry) return null;
      let box: qzRectangle | null = null;
      if (model.isEdge(cell)) {
        if (!includeEdges) return null;
        const points = [...(geometry.points ?? [])];
        if (geometry.sourcePoint && !model.getTerminal(cell, true)) points.push(geometry.sourcePoint);
        if (geometry.targetPoint && !model.getTerminal(cell, false)) points.push(geometry.targetPoint);
        box = union(points.filter(Boolean).map(point => qzRectangle.fromPoint(point)));
      } else if (model.isVertex(cell) && !(geometry.relative && model.isEdge(parent))) {
        // Where a label sits on an edge depends on the route, which only the view knows.
        box = turnedBox(this, cell, placeInParent(this, cell, geometry), geometry);
      }
      if (!box) return null;
      if (includeStrokeWidth) box.grow(readNumber(this.getCellStyle(cell), 'strokeWidth', 1) / 2);
      for (let outer = parent; outer && known.has(outer); outer = model.getParent(outer)) {
        const outerGeometry = this.getCellGeometry(outer);
        const place = outerGeometry && placeInParent(this, outer, outerGeometry);
        box.x += place?.x ?? 0;
        box.y += place?.y ?? 0;
      }
      return box;
    };
    return union(cells.map(boxOf));
  },

  /** True when a point of the view lies in a vertex, near the path of an edge, or on the label. */
  intersects(state: qzCellState | null, x: number, y: number): boolean {
    if (!state) return false;
    const label = state.labelBox;
    if (label && qzUtils.contains(label, x, y)) return true;

    const points = state.absolutePoints;
    if (points) return isNearPath(points, x, y, this.getTolerance());
    const angle = -qzUtils.toRadians(Number(state.style?.rotation ?? 0));
    const centre = new qzPoint(state.getCenterX(), state.getCenterY());
    const point = angle
      ? qzUtils.getRotatedPoint(new qzPoint(x, y), Math.cos(angle), Math.sin(angle), centre)
      : { x, y };
    return qzUtils.contains(state, point.x, point.y);
  },

  /** The frontmost visible cell at a point of the view. */
  findCellAt(x: number, y: number, { parent, vertices, edges, ignore }: WantedCell = {}): qzCell | null {
    return this.getCellAt(x, y, parent, vertices, edges, ignore);
  },

  /**
   * The same in a row, for layers that replace it. `ignoreFn` is asked about every cell at the point, from front
   * to back, and answers true to look behind it.
   */
  getCellAt(
    x: number,
    y: number,
    parent?: qzCell | null,
    vertices?: boolean | null,
    edges?: boolean | null,
    ignoreFn?: ((state: qzCellState, x: number, y: number) => boolean) | null,
  ): qzCell | null {
    vertices ??= true;
    edges ??= true;
    const model = this.getModel();
    const root = parent ?? this.getCurrentRoot() ?? model.getRoot();
    for (const state of this.getView().stateIndex.getStatesAt(x, y, this.getTolerance())) {
      const { cell } = state;
      if (!(vertices && model.isVertex(cell)) && !(edges && model.isEdge(cell))) continue;
      if (cell === root || !model.isAncestor(root, cell) || !this.isCellVisible(cell)) continue;
      if (this.intersects(state, x, y) && !ignoreFn?.(state, x, y)) return cell;
    }
    return null;
  },

  /** The children that begin to the right of a point of the view, below it, or both. */
  getCellsBeyond(
    x: number,
    y: number,
    parent: qzCell | null = null,
    rightHalfpane = false,
    bottomHalfpane = false,
  ): qzCell[] {
    if (!rightHalfpane && !bottomHalfpane) return [];
    return this.getChildCells(parent).filter(cell => {
      const state = this.getView().getState(cell);
      return state !== null && (!rightHalfpane || state.x >= x) && (!bottomHalfpane || state.y >= y);
    });
  },
});

type Bounds = typeof bounds;
declare module './qzGraph' {
  interface qzGraph extends Bounds {}
}
extend(qzGraph, bounds);
