import { extend, feature } from '../../compose';
import type { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from './qzGraphView';

/** A place on a route: its segment, how far along that lies from 0 to 1, and the point itself. */
const placeAlong = (edge: qzCellState, share: number): { from: qzPoint; to: qzPoint; length: number; at: qzPoint } => {
  const points = edge.absolutePoints!;
  const segments = edge.segments ?? [];
  let rest = share * segments.reduce((sum, segment) => sum + segment, 0);
  let index = 0;
  while (index < segments.length - 1 && rest > segments[index]) rest -= segments[index++];
  const from = points[index];
  const to = points[index + 1] ?? from;
  const length = segments[index] ?? 0;
  const part = length === 0 ? 0 : rest / length;
  return { from, to, length, at: new qzPoint(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part) };
};

/** Positions along edges, for their labels and for what is attached to them. */
const edgePositions = feature<qzGraphView>()({
  /** Measures the rectangle around a route, from its points. */
  updateEdgeBounds(state: qzCellState): void {
    state.updateCachedBounds();
    const points = state.absolutePoints;
    if (!points?.length) return;
    let [left, top, right, bottom] = [points[0].x, points[0].y, points[0].x, points[0].y];
    for (const { x, y } of points) {
      left = Math.min(left, x);
      top = Math.min(top, y);
      right = Math.max(right, x);
      bottom = Math.max(bottom, y);
    }
    // A straight line covers something too: tests for overlap ignore rectangles without an area.
    state.setRect(left, top, Math.max(1, right - left), Math.max(1, bottom - top));
  },

  /**
   * The point that a geometry gives on an edge. A relative one runs from -1 at the source to 1 at the target; its
   * `y` is the distance from the line, to the left of its direction. Others are placed from the middle of the edge.
   */
  getPoint(state: qzCellState, geometry?: qzGeometry | null): qzPoint | null {
    const points = state.absolutePoints as (qzPoint | null)[] | null;
    if (!points?.[0] || !points[points.length - 1]) return this.getExpectedPoint(state);
    const relative = geometry?.relative ? geometry : null;
    const { from, to, length, at } = placeAlong(state, relative ? relative.x / 2 + 0.5 : 0.5);
    if (relative && relative.y !== 0 && length > 0) {
      at.x += ((to.y - from.y) / length) * relative.y * this.scale;
      at.y -= ((to.x - from.x) / length) * relative.y * this.scale;
    }
    const offset = geometry?.offset;
    if (offset) {
      at.x += offset.x * this.scale;
      at.y += offset.y * this.scale;
    }
    return at;
  },

  /** About where an edge will run whose route isn't known yet: edges may end at each other. */
  getExpectedPoint(state: qzCellState): qzPoint | null {
    if (!state.cell?.edge) return null;
    const ends = [true, false].flatMap(source => {
      const terminal = this.getVisibleTerminal(state.cell, source);
      if (!terminal) return this.getFixedTerminalPoint(state, null, source) ?? [];
      const vertex = terminal.vertex && !terminal.parent?.edge ? this.getState(terminal) : null;
      return vertex ? new qzPoint(vertex.getCenterX(), vertex.getCenterY()) : [];
    });
    if (ends.length === 0) return null;
    const [first, last] = [ends[0], ends[ends.length - 1]];
    return new qzPoint((first.x + last.x) / 2, (first.y + last.y) / 2);
  },

  /** The relative geometry of a point on the screen: the inverse of `getPoint`, without an offset. */
  getRelativePoint(edge: qzCellState, x: number, y: number): qzPoint {
    const points = edge.absolutePoints;
    const segments = edge.segments ?? [];
    if (!points || segments.length === 0 || edge.length === 0) return new qzPoint();

    let nearest = 0;
    let distance = Number.POSITIVE_INFINITY;
    let start = 0;
    let before = 0;
    for (let i = 0; i < segments.length; i++) {
      const [from, to] = [points[i], points[i + 1]];
      const square = qzUtils.ptSegDistSq(from.x, from.y, to.x, to.y, x, y);
      if (segments[i] > 0 && square < distance) {
        distance = square;
        nearest = i;
        start = before;
      }
      before += segments[i];
    }
    const from = points[nearest];
    const length = segments[nearest];
    const dx = (points[nearest + 1].x - from.x) / length;
    const dy = (points[nearest + 1].y - from.y) / length;
    const along = Math.min(length, Math.max(0, (x - from.x) * dx + (y - from.y) * dy));
    const away = (x - from.x) * dy - (y - from.y) * dx;
    return new qzPoint(((start + along) / edge.length) * 2 - 1, away / this.scale);
  },
});

type EdgePositions = typeof edgePositions;
declare module './qzGraphView' {
  interface qzGraphView extends EdgePositions {}
}
extend(qzGraphView, edgePositions);
