import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzRectangle } from '../../util/qzRectangle';
import { qzCellState } from '../qzCellState';
import { MAX_EDGES, TreeRows } from '../routing/treeRows';
import { qzGraphView } from './qzGraphView';

/** A cell and what may change with it: with `recurse` all that it holds, with `includeEdges` the edges at any of them. */
function getConcernedCells(cell: qzCell | null, recurse: boolean, includeEdges: boolean): Set<qzCell> {
  const concerned = new Set<qzCell>();
  const waiting = [cell];
  while (waiting.length > 0) {
    const next = waiting.pop();
    if (!next || concerned.has(next)) continue;
    concerned.add(next);
    // The labels of an edge lie on its route, and so do the ends of edges at any of them.
    if (recurse || next.edge) for (const child of next.children ?? []) waiting.push(child);
    if (includeEdges || next.edge || next.parent?.edge) for (const edge of next.edges ?? []) waiting.push(edge);
  }
  return concerned;
}

const isPlainText = (value: unknown): boolean => typeof value === 'string' && !value.includes('<');

/** Makes, finds, marks and discards the states of cells. */
const states = feature<qzGraphView>()({
  createState(cell: qzCell): qzCellState {
    return new qzCellState(this, cell, this.graph.getCellStyle(cell));
  },

  /** The state of a cell, or null when the cell isn't shown. With `create`, one is made for a visible cell. */
  getState(cell: qzCell | null | undefined, create = false): qzCellState | null {
    if (!cell) return null;
    let state = this.states.get(cell);
    if (create && !state && this.graph.isCellVisible(cell)) {
      state = this.createState(cell);
      this.states.put(cell, state);
      this.markOutdated(cell);
    }
    return state;
  },

  getCellStates(cells: qzCell[] | null): qzCellState[] {
    const all = cells ?? this.graph.getModel().getDescendants(this.graph.getModel().getRoot());
    return all.map(cell => this.getState(cell)).filter(state => state !== null);
  },

  /** What the cells cover on the screen, or null when none of them is shown. */
  getBounds(cells: qzCell[] | null): qzRectangle | null {
    let bounds: qzRectangle | null = null;
    for (const cell of cells ?? []) {
      const state = this.getState(cell);
      if (!state) continue;
      if (bounds) bounds.add(state);
      else bounds = qzRectangle.fromRectangle(state);
    }
    return bounds;
  },

  revalidate(): void {
    this.invalidate();
    this.validate();
  },

  /**
   * Marks what the next validation must update: a cell, with `recurse` all that it holds, with `includeEdges` the
   * edges at any of them. Without a cell, everything.
   */
  invalidate(cell?: qzCell | null, recurse?: boolean | null, includeEdges?: boolean | null): void {
    recurse ??= true;
    includeEdges ??= true;
    const concerned = getConcernedCells(cell ?? this.graph.getModel().getRoot(), recurse, includeEdges);
    for (const next of concerned) {
      const state = this.getState(next);
      if (state) {
        state.invalid = true;
        this.placed.delete(state);
      }
      this.markOutdated(next);
    }
    if (cell && includeEdges) this.invalidateNeighbours(concerned);
  },

  /**
   * The same for a cell that looks different, or lies above others now, but stays in its place. Nothing takes more from
   * it than colours.
   */
  invalidateLook(cell: qzCell): void {
    for (const next of getConcernedCells(cell, true, true)) {
      const state = this.getState(next);
      if (state) this.markLook(state);
      else this.markOutdated(next);
    }
  },

  markLook(state: qzCellState): void {
    if (!state.invalid) {
      state.invalid = true;
      this.placed.add(state);
    }
    this.markOutdated(state.cell);
  },

  /** The same for everything, also for what takes colours from elsewhere than the styles. */
  invalidateAllLooks(): void {
    for (const state of this.states.map.values()) {
      state.invalidStyle = true;
      this.markLook(state);
      // An edge without a way is painted when it has one
      if (this.unrouted.has(state)) continue;
      const { paintedShape, paintedText } = state;
      if (paintedShape) paintedShape.bounds = null;
      if (!paintedText) continue;
      paintedText.bounds = null;
      // Markup has colours of its own, which may look different now. Other labels keep their elements.
      if (!isPlainText(paintedText.lastValue)) paintedText.lastValue = null;
    }
  },

  /**
   * Edges go around what their terminals are connected to, and around what lies beside these in a tree, so they may
   * take another way when that has moved.
   */
  invalidateNeighbours(cells: Set<qzCell>): void {
    const trees = this.treeRows ?? new TreeRows();
    for (const cell of cells) {
      if (cell.edge) this.rerouteRow([cell.source, cell.target], cells);
      else if (cell.edges?.length) {
        for (const isSource of [true, false]) {
          for (const row of trees.getRowsAround(cell, isSource)) this.rerouteRow(row, cells);
        }
      }
    }
  },

  /** The same for the ends of an edge that has come, gone or changed one of them. */
  invalidateTrees(ends: (qzCell | null)[]): void {
    const trees = this.treeRows ?? new TreeRows();
    for (const end of ends) {
      if (!end) continue;
      this.steps.reconsider(end);
      for (const isSource of [true, false]) {
        for (const row of trees.getRelatives(end, isSource)) this.rerouteRow(row);
      }
    }
  },

  /** Marks the edges of some terminals, each once in a transaction. */
  rerouteRow(row: Iterable<qzCell | null> | null, except?: Set<qzCell>): void {
    const rerouted = this.rerouted ?? new Set();
    if (!row || rerouted.has(row)) return;
    rerouted.add(row);
    for (const terminal of row) {
      if (!terminal || rerouted.has(terminal)) continue;
      rerouted.add(terminal);
      this.invalidateRoutes(terminal, except);
    }
  },

  /**
   * Lets `mark` tell what all changes of a transaction have made outdated. No edge gets another end meanwhile, so what is
   * found out about trees for one change holds for the others.
   */
  markChanges(mark: () => void): void {
    this.treeRows = new TreeRows();
    this.rerouted = new Set();
    this.drawing?.queue.look();
    try {
      mark();
    } finally {
      this.treeRows = null;
      this.rerouted = null;
    }
  },

  /** The edges of a terminal may take other ways, except those that are invalid anyway. */
  invalidateRoutes(terminal: qzCell, except?: Set<qzCell>): void {
    if ((terminal.edges?.length ?? 0) > MAX_EDGES) return;
    const model = this.graph.getModel();
    // A folded cell stands for all that it holds
    const ends = this.graph.isCellCollapsed(terminal) ? model.getDescendants(terminal) : [terminal];
    for (const edge of ends.flatMap(end => end.edges ?? [])) {
      const state = except?.has(edge) ? null : this.getState(edge);
      if (state && this.graph.isOrthogonal(state)) this.invalidate(edge, true, false);
    }
  },

  /** Makes the next validation visit a cell. */
  markOutdated(cell: qzCell): void {
    // Whoever is marked has marked ancestors, so the first marked one ends the way up.
    for (let next: qzCell | null = cell; next && !this.outdated.has(next); next = next.parent) {
      this.outdated.add(next);
    }
  },

  /**
   * Discards the states of a cell and of what it holds, with everything painted for them. For the entered group
   * this keeps its content unless `force` is set; forced for the root of a model, nothing stays.
   */
  clear(cell?: qzCell | null, force = false, recurse = true): void {
    const model = this.graph.getModel();
    const top = cell ?? model.getRoot();
    if (force && recurse && !top?.parent) {
      this.drawing?.queue.clear();
      // All at once: taking out thousands of elements one by one is much more work for the page
      for (const pane of this.getCellPanes()) pane.replaceChildren();
      this.drawing?.joinSheets();
      // The states of cells that have left the model go, too.
      for (const state of this.states.map.values()) this.discard(state);
      this.states.map.clear();
      this.unfinished.clear();
      this.ownWays.clear();
      this.lateMemory = null;
      this.steps.clear();
      return;
    }
    this.removeState(top);
    if (!recurse || (!force && top === this.currentRoot)) {
      this.invalidate(top);
      return;
    }
    for (const child of top?.children ?? []) this.clear(child, force, recurse);
  },

  /** Discards the state of one cell. */
  removeState(cell: qzCell | null): qzCellState | null {
    if (!cell) return null;
    this.steps.remove(cell);
    const state = this.getState(cell);
    if (!state) return null;
    this.takeOff(state);
    // If the cell is still to be shown, it gets a new one
    this.markOutdated(state.cell);
    return state;
  },

  /** Takes a state off the screen. */
  takeOff(state: qzCellState): void {
    this.states.remove(state.cell);
    this.ownWays.delete(state);
    this.leaveBehind(state);
  },

  /** The same for a state that the view doesn't know any more. */
  leaveBehind(state: qzCellState): void {
    this.drawing?.queue.leave(state);
    this.discard(state);
  },

  discard(state: qzCellState): void {
    state.isBare = false;
    this.forgetLateRoute(state);
    this.graph.cellRenderer.destroy(state);
    state.invalid = true;
    this.extent.leave(state);
    this.repainted.delete(state);
    this.stateIndex.remove(state);
  },
});

type States = typeof states;
declare module './qzGraphView' {
  interface qzGraphView extends States {}
}
extend(qzGraphView, states);
