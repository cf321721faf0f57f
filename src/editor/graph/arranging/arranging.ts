import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { originOfChildren } from '../../../core/view/qzGraph/canvasPlace';
import { Graph } from '../Graph';

/** Evenly spaced, exchanged and aligned cells. */
const arranging = feature<Graph>()({
  /**
   * Spreads vertices evenly between the first and the last one: their centres, or with `spacing` the gaps between them.
   * Without cells, the selected ones. What lies in one of them keeps its place there.
   */
  distributeCells(horizontal: boolean, cells: qzCell[] | null = null, spacing = false): qzCell[] {
    const { model, view } = this;
    const given = cells ?? this.getSelectionCells();
    const axis = horizontal ? 'x' : 'y';
    const extent = horizontal ? 'width' : 'height';
    const { scale } = view;
    const translate = view.translate[axis];

    const boxes = model.getTopmostCells(given).flatMap(cell => {
      const state = model.isVertex(cell) ? view.getState(cell) : null;
      if (!state) return [];
      const box = qzUtils.getBoundingBox(state, Number(state.style[qzConstants.STYLE_ROTATION] ?? 0)) ?? state;
      const size = box[extent] / scale;
      const start = box[axis] / scale - translate;
      // The corner of a turned shape lies elsewhere before the turn
      const corner = state[axis] / scale - translate;
      return [{ cell, size, start, corner, centre: start + size / 2 }];
    });
    if (boxes.length < 3) return given;
    boxes.sort((a, b) => (spacing ? a.start - b.start : a.centre - b.centre));
    const first = boxes[0];
    const last = boxes[boxes.length - 1];
    const inner = boxes.slice(1, -1);
    const taken = spacing ? inner.reduce((sum, { size }) => sum + size, first.size) : 0;
    const distance = spacing ? last.start - first.start : last.centre - first.centre;
    const gap = (distance - taken) / (boxes.length - 1);

    transaction(model, () => {
      let position = spacing ? first.start + first.size : first.centre;
      for (const { cell, size, start, corner } of inner) {
        position += gap;
        const target = Math.round((spacing ? position : position - size / 2) + corner - start);
        if (spacing) position += size;
        const geometry = this.getCellGeometry(cell)?.clone();
        if (!geometry || !this.isCellMovable(cell)) continue;
        const [dx, dy] = horizontal ? [target - corner, 0] : [0, target - corner];
        const way = this.limitMove([cell], dx, dy);
        // Steps stay in their lanes.
        if (way.x !== dx || way.y !== dy) continue;
        if (geometry.relative) {
          this.shiftGeometry(geometry, dx, dy);
        } else {
          geometry[axis] = target - originOfChildren(this, model.getParent(cell))[axis];
        }
        model.setGeometry(cell, geometry);
      }
    });
    return given;
  },

  /** Puts each of two shapes where the centre of the other one is. */
  swapShapes(a: qzCell, b: qzCell): void {
    const { model } = this;
    const isSwappable = (cell: qzCell): boolean =>
      model.isVertex(cell) && this.isCellMovable(cell) && this.getCellGeometry(cell)?.relative === false;
    if (!isSwappable(a) || !isSwappable(b)) return;
    const [placeA, placeB] = [a, b].map(cell => {
      const geometry = this.getCellGeometry(cell)!.clone();
      const origin = originOfChildren(this, model.getParent(cell));
      return { geometry, origin, x: origin.x + geometry.getCenterX(), y: origin.y + geometry.getCenterY() };
    });
    transaction(model, () => {
      for (const [cell, own, other] of [
        [a, placeA, placeB],
        [b, placeB, placeA],
      ] as const) {
        own.geometry.x = other.x - own.geometry.width / 2 - own.origin.x;
        own.geometry.y = other.y - own.geometry.height / 2 - own.origin.y;
        model.setGeometry(cell, own.geometry);
      }
    });
  },

  /** Puts the corners of vertices and the points of edges onto a grid. */
  snapCellsToGrid(cells: qzCell[], gridSize: number): void {
    const { model } = this;
    const snap = (value: number): number => Math.round(value / gridSize) * gridSize;
    // Nothing may vanish by being small.
    const snapSize = (value: number): number => (value > 0 ? Math.max(gridSize, snap(value)) : value);
    transaction(model, () => {
      for (const cell of cells) {
        const geometry = this.getCellGeometry(cell)?.clone();
        if (!geometry) continue;
        if (model.isEdge(cell)) {
          for (const point of geometry.points ?? []) {
            point.x = snap(point.x);
            point.y = snap(point.y);
          }
        } else if (!geometry.relative) {
          // Of shapes on their sides, the grid takes what is seen
          const isAcross = Math.abs(this.getCellRotation(cell) % 180) === 90;
          if (isAcross) geometry.rotate90();
          geometry.setRect(snap(geometry.x), snap(geometry.y), snapSize(geometry.width), snapSize(geometry.height));
          if (isAcross) geometry.rotate90();
        }
        model.setGeometry(cell, geometry);
      }
    });
  },
});

type Arranging = typeof arranging;
declare module '../Graph' {
  interface Graph extends Arranging {}
}
extend(Graph, arranging);
