import { extend, feature } from '../../compose';
import type { qzGeometry } from '../../model/qzGeometry';
import { encloses } from '../../util/encloses';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from '../qzGraphView/qzGraphView';
import { TreeRows } from '../routing/treeRows';

/** How far beside its ends and its points an edge is expected to run, in units of the model. */
const REACH = 100;

/**
 * Edges of a large diagram that nobody sees. To find their ways takes longer than all else when a diagram is opened, so
 * they wait for a pause, until they may come into sight, or until somebody asks for their place or their points.
 */
const lateRoutes = feature<qzGraphView>()({
  /** Leaves the way of an edge for later. False when it is needed now. */
  postponeRoute(state: qzCellState): boolean {
    const queue = this.drawing?.queue;
    const isNew = !state.paintedShape && !state.paintedText;
    const ends = [state.visibleSourceState, state.visibleTargetState];
    const areEndsKnown = ends.every(end => end?.cell.vertex && !end.invalid);
    if (
      !queue?.areMany() ||
      !queue.isOnScreen() ||
      !isNew ||
      !areEndsKnown ||
      !this.canBeBare(state) ||
      this.isFoldedAway(state)
    ) {
      return false;
    }
    if (queue.isInSight(this.getExpectedBounds(state))) return false;
    state.absolutePoints = null;
    // It may have had a way at its former place
    this.extent.leave(state);
    state.boundingBox = null;
    state.isUnrouted = true;
    this.unrouted.add(state);
    return true;
  },

  /** For an edge that has gone, or begins anew. */
  forgetLateRoute(state: qzCellState): void {
    if (this.unrouted.delete(state)) state.isUnrouted = false;
    this.strayed.delete(state);
  },

  /** Where an edge will run whose way isn't known yet, with room for what it may have to go around. */
  getExpectedBounds(state: qzCellState): qzRectangle {
    const bounds = this.getTurnedBounds(state.visibleSourceState!);
    bounds.add(this.getTurnedBounds(state.visibleTargetState!));
    const { points, offset, y }: Partial<qzGeometry> = this.graph.getCellGeometry(state.cell) ?? {};
    for (const point of points ?? []) {
      if (point) bounds.add(qzRectangle.fromPoint(this.transformControlPoint(state, point)));
    }
    const labelDistance = Math.abs(y ?? 0) + Math.abs(offset?.x ?? 0) + Math.abs(offset?.y ?? 0);
    return bounds.grow((REACH + labelDistance) * this.scale);
  },

  /** What a state covers, for whoever looks at thousands: it finds no way, and makes no box for what isn't turned. */
  getKnownBounds(state: qzCellState): qzRectangle {
    if (this.unrouted.has(state)) return this.getExpectedBounds(state);
    return state.style[qzConstants.STYLE_ROTATION] ? this.getTurnedBounds(state) : state;
  },

  /** Finds the way of one of these edges. The others go by what it finds out about the diagram until that changes. */
  findWay(state: qzCellState): void {
    if (!this.unrouted.delete(state)) return;
    state.isUnrouted = false;
    const geometry = this.graph.getCellGeometry(state.cell);
    if (!geometry) return;
    this.inModelUnits(() => {
      this.withRouteMemory(() => this.updateEdgeState(state, geometry));
      if (state.isBare) this.measureState(state);
      this.stateIndex.update(state);
      if (!encloses(this.getExpectedBounds(state), state)) this.strayed.add(state);
    });
  },

  withRouteMemory(work: () => void): void {
    if (this.expectedRoutes) {
      work();
      return;
    }
    this.lateMemory ??= { expectedRoutes: new Map(), treeRows: new TreeRows() };
    const { treeRows } = this;
    Object.assign(this, this.lateMemory);
    try {
      work();
    } finally {
      this.expectedRoutes = null;
      this.treeRows = treeRows;
      // Nobody needs it any more, and with 10,000 edges it takes 5 MB
      if (this.unrouted.size === 0) this.lateMemory = null;
    }
  },

  /** Finds all ways that are left, for whoever needs the whole diagram. */
  findWays(): void {
    for (const state of this.unrouted) this.findWay(state);
    this.followStrayed();
  },

  /** Once all ways are found, lines may turn out to run where nobody has expected them. */
  followStrayed(): void {
    if (this.unrouted.size > 0 || this.strayed.size === 0) return;
    this.validate();
    this.fitCanvasLate();
  },
});

type LateRoutes = typeof lateRoutes;
declare module '../qzGraphView/qzGraphView' {
  interface qzGraphView extends LateRoutes {}
}
extend(qzGraphView, lateRoutes);
