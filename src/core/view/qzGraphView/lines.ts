import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { hasArrangedBends } from '../qzEdgeStyle';
import type { Place } from '../routing/places';
import { separateLines } from '../routing/separateLines';
import { getEarlier } from '../routing/treeRows';
import { visitOutdated } from './outdatedChildren';
import { qzGraphView } from './qzGraphView';
import { ShownDiagram } from './ShownDiagram';

/**
 * Among more lines, nobody reads one by one. Then they may lie on each other, and those out of sight find their way later.
 * Hidden ones count as well: which of them have no place is known only when they look for their ways.
 */
const MAX_LINES = 1000;

const compareAges = ({ cell: a }: qzCellState, { cell: b }: qzCellState): number => (getEarlier(a, b) === a ? -1 : 1);

const isSameWay = (a: readonly Place[], b: readonly Place[]): boolean =>
  a.every(({ x, y }, i) => Math.abs(x - b[i].x) < 0.01 && Math.abs(y - b[i].y) < 0.01);

/** Sets lines apart that lie on each other, once all have found their ways and before any is painted. */
const lines = feature<qzGraphView>()({
  placeLines(root: qzCell | null): void {
    if (this.outdated.size === 0) return;
    if (this.areLinesFew()) {
      this.findOutdatedWays(root);
      for (const state of this.unrouted) this.findWay(state);
      this.separateLines();
    } else if (this.ownWays.size > 0) {
      for (const [state, way] of this.ownWays) this.leadLine(state, way);
      this.ownWays.clear();
    }
  },

  areLinesFew(): boolean {
    let count = 0;
    const areFewIn = (cell: qzCell): boolean => {
      if (cell.edge) count++;
      return count <= MAX_LINES && (cell.children?.every(areFewIn) ?? true);
    };
    return areFewIn(this.graph.getModel().getRoot());
  },

  /** What lies at a line waits until that has got its final place. */
  findOutdatedWays(cell: qzCell | null): void {
    const state = this.getState(cell);
    if (!cell || !state) return;
    if (!cell.edge) visitOutdated(this, cell, child => this.findOutdatedWays(child));
    else if (state.invalid && !this.placed.has(state)) this.placeEdge(state);
  },

  placeEdge(state: qzCellState): void {
    this.updateStyle(state);
    if (this.isAtLine(state.cell)) return;
    for (const source of [true, false]) {
      state.setVisibleTerminalState(this.getState(this.getVisibleTerminal(state.cell, source)), source);
    }
    state.invalid = false;
    this.adaptStyle(state);
    this.updateCellState(state);
    // Lines that can't be shown have no place
    if (state.invalid) return;
    state.invalid = true;
    this.placed.add(state);
    this.stateIndex.update(state);
  },

  /** True for an edge that ends at another one, or at something that lies on that. */
  isAtLine(edge: qzCell): boolean {
    return [true, false].some(isSource => {
      const terminal = this.getVisibleTerminal(edge, isSource);
      return Boolean(terminal?.edge || terminal?.parent?.edge);
    });
  },

  separateLines(): void {
    const diagram = new ShownDiagram(this);
    const states = [...this.states.map.values()];
    const shapes = states.filter(({ cell }) => cell.vertex && !cell.parent?.edge);
    const edges = states.filter(state => state.cell.edge && this.isSeparable(state)).sort(compareAges);
    const shown = edges.map(({ absolutePoints }) => absolutePoints!.map(point => diagram.toPlace(point)));
    const own = edges.map((state, i) => this.ownWays.get(state) ?? shown[i]);
    const separated = separateLines(
      edges.map((state, i) => ({
        points: own[i],
        isFixed: () => this.isDrawn(state) || !this.graph.isOrthogonal(state),
        getPlay: isFirst => this.getPlayOfEnd(state, isFirst, own[i]),
        getHead: isFirst =>
          state.style[isFirst ? qzConstants.STYLE_STARTARROW : qzConstants.STYLE_ENDARROW] ?? qzConstants.NONE,
      })),
      shapes.map(state => diagram.toBox(this.getTurnedBounds(state))),
    );
    for (const [i, way] of separated.entries()) {
      if (isSameWay(way, own[i])) this.ownWays.delete(edges[i]);
      else this.ownWays.set(edges[i], own[i]);
      if (!isSameWay(way, shown[i])) this.leadLine(edges[i], way);
    }
  },

  /** How far an end may move along the side of its shape. Some are met at one point only, such as dots that join lines. */
  getPlayOfEnd(state: qzCellState, isSource: boolean, way: readonly Place[]): number {
    const terminal = state.getVisibleTerminalState(isSource);
    if (!terminal || !state.isFloatingTerminalPoint(isSource)) return 0;
    if ([terminal, state].some(({ style }) => Number(style['snapToPoint']) === 1)) return 0;
    const [end, next] = isSource ? way : way.slice(-2).reverse();
    const axis = Math.abs(next.x - end.x) > Math.abs(next.y - end.y) ? 'y' : 'x';
    const port = this.getTerminalPort(state, terminal, isSource);
    const { width, height } = this.getTurnedBounds(port);
    const play = (axis === 'y' ? height : width) / this.scale / 4;
    const canMove = [-play, play].every(distance => {
      const from = new ShownDiagram(this).toScreen({ ...next, [axis]: end[axis] + distance });
      const point = this.getOutlinePoint(port, from, true);
      return point !== null && Math.abs(point[axis] - from[axis]) < this.scale / 10;
    });
    return canMove ? play : 0;
  },

  isDrawn(state: qzCellState): boolean {
    return !hasArrangedBends(state) && Boolean(this.graph.getCellGeometry(state.cell)?.points?.length);
  },

  isSeparable({ cell, style, absolutePoints }: qzCellState): boolean {
    const isCurved = qzUtils.getNumber(style, qzConstants.STYLE_CURVED, 0) === 1;
    return absolutePoints !== null && !isCurved && !this.isAtLine(cell);
  },

  /** What is attached to the line follows it. */
  leadLine(state: qzCellState, way: readonly Place[]): void {
    const { cell } = state;
    const diagram = new ShownDiagram(this);
    state.absolutePoints = way.map(place => diagram.toScreen(place));
    const { visibleSourceState: source, visibleTargetState: target } = state;
    if (source && state.isFloatingTerminalPoint(true)) this.updateFloatingTerminalPoint(state, source, target, true);
    if (target && state.isFloatingTerminalPoint(false)) this.updateFloatingTerminalPoint(state, target, source, false);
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
