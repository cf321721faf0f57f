import type { qzCell } from '../../model/qzCell';
import { BoxIndex } from '../../util/BoxIndex';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';

import type { qzGraphView } from './qzGraphView';

/** Puts edges that are kept in the background below all vertices. */
const BELOW = 2 ** 25;

interface Entry {
  state: qzCellState;
  /** Position in the painting order. */
  order: number;
  /** In units of the model, so that it stays the same while the view moves. */
  box: qzRectangle;
}

/**
 * Finds the states at a place on the screen without a walk through the diagram.
 *
 * Changes are only noted; the next search brings the index up to date.
 */
export class StateIndex {
  view: qzGraphView;
  private entries = new Map<qzCellState, Entry>();
  private boxes = new BoxIndex<Entry>();
  /** Null before the first search, which has to look at all states. */
  private changed: Set<qzCellState> | null = null;
  /** Entries whose states are gone, but which are still in the index. */
  private gone: Entry[] = [];
  private ordered = true;

  constructor(view: qzGraphView) {
    this.view = view;
  }

  /** False until somebody has searched. */
  isMade(): boolean {
    return this.changed !== null;
  }

  /** Call after a state was repainted. */
  update(state: qzCellState): void {
    this.changed?.add(state);
    if (!this.entries.has(state)) this.ordered = false;
  }

  /** Call after cells were put above or below others. */
  reorder(): void {
    this.ordered = false;
  }

  remove(state: qzCellState): void {
    this.changed?.delete(state);
    const entry = this.entries.get(state);
    if (!entry) return;
    this.gone.push(entry);
    this.entries.delete(state);
  }

  clear(): void {
    this.entries.clear();
    this.boxes.clear();
    this.gone = [];
    this.changed = null;
    this.ordered = false;
  }

  /**
   * The vertices and edges whose shape or label may cover a point, uppermost first. Their boxes decide, grown by
   * the margin: test the shapes themselves for an exact hit.
   */
  getStatesAt(x: number, y: number, margin = 0): qzCellState[] {
    return this.getStatesIn(new qzRectangle(x - margin, y - margin, 2 * margin, 2 * margin));
  }

  /** The same for all whose box meets a rectangle. */
  getStatesIn(screenArea: qzRectangle): qzCellState[] {
    this.view.inModelUnits(() => this.refresh());
    const found = this.boxes.find(this.view.toModelUnits(screenArea));
    return [...found].sort((a, b) => b.order - a.order).map(entry => entry.state);
  }

  private refresh(): void {
    if (this.gone.length > 0) this.boxes.deleteAll(this.gone);
    this.gone = [];
    for (const state of this.changed ?? this.view.states.map.values()) this.putIn(state);
    this.changed = new Set();
    // A single one is in order anyway
    if (this.ordered || this.entries.size === 1) return;
    let order = 0;
    const count = (cell: qzCell): void => {
      const state = this.view.getState(cell);
      const entry = state && this.entries.get(state);
      // Edges kept behind all vertices come first.
      if (entry) entry.order = ++order - (this.view.graph.keepEdgesInBackground && cell.edge ? BELOW : 0);
      cell.children?.forEach(count);
    };
    const root = this.view.currentRoot ?? this.view.graph.getModel().getRoot();
    if (root) count(root);
    this.ordered = true;
  }

  private putIn(state: qzCellState): void {
    if (!state.cell.vertex && !state.cell.edge) return;
    const { view } = this;
    const isRouted = !view.unrouted.has(state);
    const box = isRouted ? view.getTurnedBounds(state) : view.getExpectedBounds(state);
    box.add(state.boundingBox);
    let entry = this.entries.get(state);
    if (entry?.box.equals(box)) return;
    if (entry) {
      this.boxes.delete(entry);
      entry.box = box;
    } else {
      entry = { state, order: 0, box };
      this.entries.set(state, entry);
    }
    this.boxes.add(entry);
  }
}
