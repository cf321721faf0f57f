import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { hasArrangedBends } from '../qzEdgeStyle';
import type { Box } from '../routing/RouteSearch';
import { roundLength } from '../routing/roundLength';
import { type Line, separateLines } from '../routing/separateLines';
import type { Place } from '../routing/strands';
import { visitOutdated } from './outdatedChildren';
import { qzGraphView } from './qzGraphView';

/** Among more lines, nobody reads one by one. Then they may lie on each other, and those out of sight find their way later. */
const MAX_LINES = 1000;

/** Ids end in a number that counts up. */
const compareIds = (a: string, b: string): number => a.length - b.length || (a < b ? -1 : a > b ? 1 : 0);

const isSamePlace = (a: Place, b: Place): boolean => Math.abs(a.x - b.x) < 0.01 && Math.abs(a.y - b.y) < 0.01;

/** Sets lines apart that lie on each other, once all have found their ways and before any is painted. */
const lines = feature<qzGraphView>()({
  placeLines(root: qzCell | null): void {
    if (!this.areLinesFew()) {
      if (this.ownWays.size > 0) for (const [state, way] of this.ownWays) this.leadLine(state, way);
      this.ownWays.clear();
      return;
    }
    this.findOutdatedWays(root);
    for (const state of this.unrouted) this.findWay(state);
    this.separateLines();
  },

  areLinesFew(): boolean {
    let count = 0;
    for (const { cell } of this.states.map.values()) if (cell.edge && ++count > MAX_LINES) return false;
    return true;
  },

  /** Lines at other lines wait until these have got their final place. */
  findOutdatedWays(cell: qzCell | null): void {
    const state = this.getState(cell);
    if (!cell || !state) return;
    if (cell.edge) {
      if (state.invalid && !this.placed.has(state)) this.placeEdge(state);
      return;
    }
    visitOutdated(this, cell, child => this.findOutdatedWays(child));
  },

  placeEdge(state: qzCellState): void {
    const { cell } = state;
    this.updateStyle(state);
    for (const source of [true, false]) {
      const terminal = this.getVisibleTerminal(cell, source);
      if (terminal?.edge || terminal?.parent?.edge) return;
      state.setVisibleTerminalState(this.getState(terminal), source);
    }
    state.invalid = false;
    this.adaptStyle(state);
    this.updateCellState(state);
    if (state.invalid) return;
    state.invalid = true;
    this.placed.add(state);
    this.stateIndex.update(state);
  },

  separateLines(): void {
    const { scale, translate } = this;
    const toPlace = ({ x, y }: qzPoint): Place => ({
      x: roundLength(x / scale - translate.x),
      y: roundLength(y / scale - translate.y),
    });
    const states: qzCellState[] = [];
    const boxes: Box[] = [];
    for (const state of this.states.map.values()) {
      const { cell } = state;
      if (cell.edge && state.absolutePoints && this.isSeparable(state)) states.push(state);
      else if (cell.vertex && !cell.parent?.edge) {
        const { x, y, width, height } = this.toModelUnits(this.getTurnedBounds(state));
        boxes.push({ left: x, top: y, right: x + width, bottom: y + height });
      }
    }
    states.sort((a, b) => compareIds(a.cell.id!, b.cell.id!));
    const ways = states.map(
      (state): Line => ({
        points: this.ownWays.get(state) ?? state.absolutePoints!.map(toPlace),
        isFixed: this.isDrawn(state) || !this.graph.isOrthogonal(state),
      }),
    );
    for (const [i, way] of separateLines(ways, boxes).entries()) {
      const { points } = ways[i];
      const state = states[i];
      const isMoved = way.some((point, j) => !isSamePlace(point, points[j]));
      if (!isMoved && !this.ownWays.has(state)) continue;
      if (isMoved) this.ownWays.set(state, points);
      else this.ownWays.delete(state);
      const shown = state.absolutePoints!.map(toPlace);
      if (!way.every((point, j) => isSamePlace(point, shown[j]))) this.leadLine(state, way);
    }
  },

  isDrawn(state: qzCellState): boolean {
    return !hasArrangedBends(state) && Boolean(this.graph.getCellGeometry(state.cell)?.points?.length);
  },

  isSeparable({ cell, style }: qzCellState): boolean {
    return !cell.source?.edge && !cell.target?.edge && qzUtils.getNumber(style, qzConstants.STYLE_CURVED, 0) !== 1;
  },

  /** What is attached to the line follows it. */
  leadLine(state: qzCellState, way: readonly Place[]): void {
    const { scale, translate } = this;
    const { cell } = state;
    state.absolutePoints = way.map(({ x, y }) => new qzPoint((x + translate.x) * scale, (y + translate.y) * scale));
    state.absoluteOffset = null;
    this.updateEdgeBounds(state);
    this.stateIndex.update(state);
    if (!state.invalid) {
      state.invalid = true;
      this.placed.add(state);
    }
    this.markOutdated(cell);
    for (const next of [...(cell.children ?? []), ...(cell.edges ?? [])]) this.invalidate(next, true, false);
  },
});

type Lines = typeof lines;
declare module './qzGraphView' {
  interface qzGraphView extends Lines {}
}
extend(qzGraphView, lines);
