import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { qzCellState } from '../qzCellState';
import { qzGraphView } from './qzGraphView';

/** The edges that end at some cells or share an end with them, but don't belong to them. */
function findEdgesBeside(cells: ReadonlySet<qzCell>): Set<qzCell> {
  const ends = new Set<qzCell | null>();
  for (const cell of cells) {
    ends.add(cell);
    if (cell.edge) ends.add(cell.source).add(cell.target);
  }
  const beside = new Set<qzCell>();
  for (const end of ends) for (const edge of end?.edges ?? []) if (!cells.has(edge)) beside.add(edge);
  return beside;
}

/** Hides and shows cells all at once, as folding does with the branches of a tree. */
const toggling = feature<qzGraphView>()({
  /** Takes cells whose visibility has changed, and returns those for which nothing more has to be done. */
  toggle(cells: qzCell[]): ReadonlySet<qzCell> {
    // Others take along what they hold
    const toggled = new Set(cells.filter(cell => !cell.children?.length));
    const hidden: qzCellState[] = [];
    const shown: qzCell[] = [];
    for (const cell of toggled) {
      const state = this.getState(cell);
      const isVisible = this.graph.isCellVisible(cell);
      if (state && !isVisible) hidden.push(state);
      if (!state && isVisible) shown.push(cell);
    }
    if (hidden.length > 0) this.hideStates(hidden);
    if (shown.length > 0) this.showStates(shown);
    const beside = findEdgesBeside(toggled);
    for (const edge of beside) if (toggled.has(edge.source!) || toggled.has(edge.target!)) this.invalidate(edge);
    // Where a whole tree is folded, nothing is left that could run elsewhere
    if (beside.size > 0) this.invalidateNeighbours(toggled);
    return toggled;
  },

  hideStates(states: qzCellState[]): void {
    this.steps.hide(new Set(states.map(({ cell }) => cell)));
    for (const { cell } of states) this.states.remove(cell);
    for (const state of states) {
      const isPlaced = (!state.invalid || this.placed.has(state)) && !this.unrouted.has(state);
      this.largeDrawing?.queue.leave(state);
      this.discard(state);
      if (isPlaced) this.placed.add(state);
      state.boundingBox = null;
    }
    this.hiddenStates.add(states);
  },

  /** The next validation makes the states that are missing, and paints all. */
  showStates(cells: qzCell[]): void {
    for (const state of this.hiddenStates.take(cells)) this.states.put(state.cell, state);
    for (const cell of cells) this.markOutdated(cell);
  },
});

type Toggling = typeof toggling;
declare module './qzGraphView' {
  interface qzGraphView extends Toggling {}
}
extend(qzGraphView, toggling);
