import type { qzCell } from '../../model/qzCell';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../qzCellState';
import type { qzGraphView } from './qzGraphView';

/** Side of the squares that the diagram is divided into. */
const TILE = 256;
/** A box over more squares than this is kept in a list that every search reads. */
const MAX_TILES = 36;
/** Keeps the keys of squares with negative coordinates apart. */
const ROW = 2 ** 25;

interface Entry {
  state: qzCellState;
  /** Position in the painting order. */
  order: number;
  /** In the units of the model, so that it stays the same while the view moves. */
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
  private tiles = new Map<number, Set<Entry>>();
  private large = new Set<Entry>();
  /** Null before the first search, which has to look at all states. */
  private changed: Set<qzCellState> | null = null;
  private ordered = true;

  constructor(view: qzGraphView) {
    this.view = view;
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
    this.takeOut(entry);
    this.entries.delete(state);
  }

  clear(): void {
    this.entries.clear();
    this.tiles.clear();
    this.large.clear();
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
    this.refresh();
    const area = this.view.toModelUnits(screenArea);
    const found = new Set<Entry>();
    const collect = (entries: Iterable<Entry>): void => {
      for (const entry of entries) if (meets(entry.box, area)) found.add(entry);
    };
    const { left, top, right, bottom } = tilesOf(area);
    if ((right - left + 1) * (bottom - top + 1) > this.tiles.size) {
      collect(this.entries.values());
    } else {
      collect(this.large);
      for (let column = left; column <= right; column++) {
        for (let row = top; row <= bottom; row++) collect(this.tiles.get(column * ROW + row) ?? []);
      }
    }
    return [...found].sort((a, b) => b.order - a.order).map(entry => entry.state);
  }

  private refresh(): void {
    for (const state of this.changed ?? this.view.states.map.values()) this.putIn(state);
    this.changed = new Set();
    if (this.ordered) return;
    let order = 0;
    const count = (cell: qzCell): void => {
      const state = this.view.getState(cell);
      const entry = state && this.entries.get(state);
      // Edges kept behind all vertices come first.
      if (entry) entry.order = ++order - (this.view.graph.keepEdgesInBackground && cell.edge ? ROW : 0);
      cell.children?.forEach(count);
    };
    const root = this.view.currentRoot ?? this.view.graph.getModel().getRoot();
    if (root) count(root);
    this.ordered = true;
  }

  private putIn(state: qzCellState): void {
    if (!state.cell.vertex && !state.cell.edge) return;
    let entry = this.entries.get(state);
    if (entry) {
      this.takeOut(entry);
    } else {
      entry = { state, order: 0, box: state };
      this.entries.set(state, entry);
    }
    const box = this.view.getTurnedBounds(state);
    box.add(state.boundingBox);
    entry.box = this.view.toModelUnits(box);

    const keys = keysOf(entry.box);
    if (!keys) this.large.add(entry);
    for (const key of keys ?? []) {
      const tile = this.tiles.get(key) ?? new Set<Entry>();
      this.tiles.set(key, tile);
      tile.add(entry);
    }
  }

  private takeOut(entry: Entry): void {
    this.large.delete(entry);
    for (const key of keysOf(entry.box) ?? []) this.tiles.get(key)?.delete(entry);
  }
}

const meets = (a: qzRectangle, b: qzRectangle): boolean =>
  a.x <= b.x + b.width && a.x + a.width >= b.x && a.y <= b.y + b.height && a.y + a.height >= b.y;

const tilesOf = (box: qzRectangle): { left: number; top: number; right: number; bottom: number } => ({
  left: Math.floor(box.x / TILE),
  top: Math.floor(box.y / TILE),
  right: Math.floor((box.x + box.width) / TILE),
  bottom: Math.floor((box.y + box.height) / TILE),
});

/** The keys of the squares under a box; null when there are too many of them. */
function keysOf(box: qzRectangle): number[] | null {
  const { left, top, right, bottom } = tilesOf(box);
  // The condition is negated so that it also holds for boxes that aren't numbers.
  if (!((right - left + 1) * (bottom - top + 1) <= MAX_TILES)) return null;
  const keys: number[] = [];
  for (let column = left; column <= right; column++) {
    for (let row = top; row <= bottom; row++) keys.push(column * ROW + row);
  }
  return keys;
}
