/*
 * Listens to a graph for added and resized cells and copies one measure, width or height, between
 * swimlanes with the same parent. An added lane takes the measure from a lane that was there
 * before; a resized lane passes its own on to its siblings. Both paths end in one model
 * transaction that writes the geometries. The listeners are attached and detached with the graph,
 * while the flags are read at each event.
 */
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzEvent } from '../util/qzEvent';
import { type EventHandler, qzEventSource } from '../util/qzEventSource';
import type { qzGraph } from './qzGraph';

/** Keeps the swimlanes of a pool at one size across the direction in which they follow each other. */
export class qzSwimlaneManager extends qzEventSource {
  graph: qzGraph | null = null;
  enabled = true;
  /** The lanes run from left to right, one below the other. */
  horizontal: boolean;
  /** A new swimlane takes the size of those beside it. */
  addEnabled: boolean;
  /** Resizing a swimlane resizes those beside it. */
  resizeEnabled: boolean;
  addHandler: EventHandler | null;
  resizeHandler: EventHandler | null;

  constructor(graph?: qzGraph | null, horizontal?: boolean | null, addEnabled?: boolean | null, resizeEnabled = true) {
    horizontal ??= true;
    addEnabled ??= true;
    super();
    this.horizontal = horizontal;
    this.addEnabled = addEnabled;
    this.resizeEnabled = resizeEnabled;
    // Kept in a field because removing the listener later needs the same function object. The
    // flags are checked here, so a direct call to `cellsAdded` ignores them.
    this.addHandler = (_sender, event) => {
      if (this.isEnabled() && this.isAddEnabled()) this.cellsAdded(event.getProperty('cells'));
    };
    this.resizeHandler = (_sender, event) => {
      if (this.isEnabled() && this.isResizeEnabled()) this.cellsResized(event.getProperty('cells'));
    };
    // Must come last: `setGraph` registers only handlers that are already set.
    this.setGraph(graph ?? null);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  isHorizontal(): boolean {
    return this.horizontal;
  }

  setHorizontal(value: boolean): void {
    this.horizontal = value;
  }

  isAddEnabled(): boolean {
    return this.addEnabled;
  }

  setAddEnabled(value: boolean): void {
    this.addEnabled = value;
  }

  isResizeEnabled(): boolean {
    return this.resizeEnabled;
  }

  setResizeEnabled(value: boolean): void {
    this.resizeEnabled = value;
  }

  getGraph(): qzGraph | null {
    return this.graph;
  }

  setGraph(graph: qzGraph | null): void {
    // The old graph is released first, so setting the same graph again doesn't register the
    // handlers twice.
    if (this.graph) {
      if (this.addHandler) this.graph.removeListener(this.addHandler);
      if (this.resizeHandler) this.graph.removeListener(this.resizeHandler);
    }
    this.graph = graph;
    if (graph) {
      if (this.addHandler) graph.addListener(qzEvent.CELLS_ADDED, this.addHandler);
      if (this.resizeHandler) graph.addListener(qzEvent.CELLS_RESIZED, this.resizeHandler);
    }
  }

  destroy(): void {
    this.setGraph(null);
  }

  isSwimlaneIgnored(swimlane: qzCell): boolean {
    return !this.graph!.isSwimlane(swimlane);
  }

  cellsAdded(cells: qzCell[]): void {
    // Lanes added together can't serve as each other's model; if there are no others, they keep
    // their sizes.
    const added = new Set(cells);
    for (const lane of this.getLanes(cells)) {
      const sibling = this.getSiblings(lane).find(other => !added.has(other));
      const size = sibling && this.graph!.getCellGeometry(sibling);
      // With `horizontal` set, a 400 by 200 lane added beside one of 600 by 120 becomes 600 by
      // 200.
      if (size) this.resizeLanes([lane], this.horizontal ? size.width : size.height);
    }
  }

  cellsResized(cells: qzCell[]): void {
    for (const lane of this.getLanes(cells)) {
      const size = this.graph!.getCellGeometry(lane)!;
      this.resizeLanes(this.getSiblings(lane), this.horizontal ? size.width : size.height);
    }
  }

  private getLanes(cells: qzCell[]): qzCell[] {
    return cells.filter(cell => !this.isSwimlaneIgnored(cell) && this.graph!.getCellGeometry(cell));
  }

  private getSiblings(lane: qzCell): qzCell[] {
    // A lane without a parent has no siblings, so nothing is resized.
    const siblings = this.graph!.getModel().getParent(lane)?.children ?? [];
    return siblings.filter(cell => cell !== lane && !this.isSwimlaneIgnored(cell));
  }

  /** Sets the geometries directly: resizing through the graph would announce every lane again. */
  private resizeLanes(lanes: qzCell[], size: number): void {
    const model = this.graph!.getModel();
    transaction(model, () => {
      for (const lane of lanes) {
        // Changes go into a copy, so the model still holds the old geometry when `setGeometry` is
        // called.
        const geometry = model.getGeometry(lane)?.clone();
        // Lanes that already have the size cause no change in the model.
        if (!geometry || (this.horizontal ? geometry.width : geometry.height) === size) continue;
        if (this.horizontal) geometry.width = size;
        else geometry.height = size;
        model.setGeometry(lane, geometry);
      }
    });
  }
}
