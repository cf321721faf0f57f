import { qzConstants } from '../../../core/util/qzConstants';
import type { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { qzGraphView } from '../../../core/view/qzGraphView';
import { type Crossing, findCrossings, getCorners, getRoutedPoints, type RoutedPoint } from './lineCrossings';

/** While no more edges than this have jumps, the changed edges far from all of them are left out without a search. */
const FEW = 30;

const isStraight = ({ style }: qzCellState): boolean => String(style['curved'] ?? 0) !== '1';

const hasJumps = (state: qzCellState): boolean => {
  const kind = state.style['jumpStyle'];
  return kind != null && kind !== qzConstants.NONE && !!state.absolutePoints?.length && isStraight(state);
};

const canBeJumped = (state: qzCellState): boolean =>
  state.cell.edge && !!state.absolutePoints?.length && isStraight(state) && String(state.style['noJump'] ?? 0) !== '1';

/**
 * Knows where the edges of a view jump over others. An edge jumps over those painted below it. After a change, only
 * the changed edges are compared with what is around them.
 */
export class JumpingEdges {
  /** The edges with jumps, each with its crossings by the edge below. */
  private crossings = new Map<qzCellState, Map<qzCellState, Crossing[]>>();
  /** The same from the other side: the edges that jump over one. */
  private above = new Map<qzCellState, Set<qzCellState>>();
  /** Edges whose crossings have changed since they were last looked at. */
  private due = new Set<qzCellState>();
  private corners = new WeakMap<qzPoint[], qzPoint[]>();

  constructor(private view: qzGraphView) {}

  /** Takes up changed states, and gives the edges whose jumps have to be looked at. */
  update(changed: ReadonlySet<qzCellState>): Iterable<qzCellState> {
    const edges: qzCellState[] = [];
    let changedWithJumps = 0;
    for (const state of changed) {
      if (!state.cell.edge) continue;
      edges.push(state);
      if (this.above.size > 0) this.leaveOthers(state);
      if (this.crossings.has(state)) this.forget(state);
      if (!hasJumps(state)) continue;
      changedWithJumps++;
      this.crossings.set(state, new Map());
      this.due.add(state);
    }
    if (this.crossings.size > 0) {
      for (const edge of edges) if (this.crossings.has(edge)) this.compareWithBelow(edge);
      if (changedWithJumps < this.crossings.size) {
        for (const edge of edges) if (canBeJumped(edge)) this.compareWithAbove(edge, changed);
      }
    }
    const { due } = this;
    this.due = new Set();
    return due;
  }

  private compareWithBelow(edge: qzCellState): void {
    const states = this.view.stateIndex.getStatesIn(edge);
    for (let i = states.indexOf(edge) + 1; i < states.length; i++) {
      if (canBeJumped(states[i])) this.compare(edge, states[i]);
    }
  }

  /** The changed ones among the edges above have been compared with everything already. */
  private compareWithAbove(edge: qzCellState, changed: ReadonlySet<qzCellState>): void {
    const isOther = (state: qzCellState): boolean => this.crossings.has(state) && !changed.has(state);
    if (this.crossings.size <= FEW) {
      const isNear = [...this.crossings.keys()].some(state => isOther(state) && qzUtils.intersects(state, edge));
      if (!isNear) return;
    }
    for (const state of this.view.stateIndex.getStatesIn(edge)) {
      if (state === edge) return;
      if (isOther(state)) this.compare(state, edge);
    }
  }

  private compare(edge: qzCellState, below: qzCellState): void {
    if (!qzUtils.intersects(edge, below)) return;
    const found = findCrossings(this.getCorners(edge), this.getCorners(below), 0.5 * this.view.scale);
    if (found.length === 0) return;
    this.crossings.get(edge)!.set(below, found);
    this.due.add(edge);
    const above = this.above.get(below);
    if (above) above.add(edge);
    else this.above.set(below, new Set([edge]));
  }

  /** Each edge is compared with many others, so its corners are kept as long as its points are. */
  private getCorners({ absolutePoints }: qzCellState): qzPoint[] {
    const known = this.corners.get(absolutePoints!);
    if (known) return known;
    const corners = getCorners(absolutePoints!, this.view.scale);
    this.corners.set(absolutePoints!, corners);
    return corners;
  }

  getRoutedPoints(edge: qzCellState): RoutedPoint[] | null {
    const crossings = this.crossings.get(edge);
    return crossings?.size ? getRoutedPoints(this.getCorners(edge), [...crossings.values()].flat()) : null;
  }

  /** Nothing jumps over this edge any more. */
  private leaveOthers(edge: qzCellState): void {
    for (const state of this.above.get(edge) ?? []) {
      this.crossings.get(state)?.delete(edge);
      this.due.add(state);
    }
    this.above.delete(edge);
  }

  /** This edge jumps over nothing any more. */
  private forget(edge: qzCellState): void {
    for (const state of this.crossings.get(edge)?.keys() ?? []) this.above.get(state)?.delete(edge);
    this.crossings.delete(edge);
    this.due.add(edge);
  }

  /** Call when a state is discarded. */
  remove(state: qzCellState): void {
    if (this.above.size > 0) this.leaveOthers(state);
    if (this.crossings.has(state)) this.forget(state);
    this.due.delete(state);
  }
}
