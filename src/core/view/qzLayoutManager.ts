import { settleBends } from '../layout/carryBends';
import {
  qzChildChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
  qzVisibleChange,
} from '../model/changes';
import type { qzCell } from '../model/qzCell';
import { transaction } from '../model/transaction';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { type EventHandler, qzEventSource } from '../util/qzEventSource';
import type { qzPoint } from '../util/qzPoint';
import type { qzRectangle } from '../util/qzRectangle';
import type { Change, qzUndoableEdit } from '../util/qzUndoableEdit';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from './qzGraph';
import { differInColors, differInLook } from './styleDifferences';

/** What the manager asks of the layout of a container. */
export interface ContainerLayout {
  isInOrder?(): boolean;
  execute(parent: qzCell): void;
  moveCell(cell: qzCell, x: number, y: number): void;
  resizeCell(cell: qzCell, bounds: qzRectangle, previous: qzRectangle | null): void;
}

/** The changes of a single cell that can move, resize or hide something in a container. */
const CELL_CHANGES = [qzValueChange, qzTerminalChange, qzGeometryChange, qzVisibleChange, qzStyleChange];

/** True for a vertex that has another place, but is as large as before. */
const isMove = ({ cell, geometry, previous }: qzGeometryChange): boolean => {
  if (!cell.vertex || !geometry || !previous || geometry.relative || previous.relative) return false;
  const { alternateBounds: folded } = geometry;
  const isSame = folded ? folded.equals(previous.alternateBounds) : !previous.alternateBounds;
  return isSame && geometry.width === previous.width && geometry.height === previous.height;
};

/** How many cells lie around a cell. */
const depth = (cell: qzCell): number => {
  let count = 0;
  for (let parent = cell.getParent(); parent; parent = parent.getParent()) count++;
  return count;
};

/** Moved cells, the foremost first: it decides how far those go that are moved together. */
const inOrderOfMove = (cells: qzCell[], dx: number, dy: number): qzCell[] => {
  const getProgress = ({ geometry }: qzCell): number => (geometry ? geometry.x * dx + geometry.y * dy : 0);
  return cells.toSorted((a, b) => getProgress(b) - getProgress(a));
};

/**
 * Lays out containers again after every change of what they hold, in the same undoable step. Which containers have a
 * layout, and which one, is up to `hasLayout` and `getLayout`: replace both.
 */
export class qzLayoutManager extends qzEventSource {
  graph: qzGraph | null = null;
  /** A change also concerns the containers around the nearest one. */
  bubbling = true;
  undoHandler: EventHandler;
  moveHandler: EventHandler;
  resizeHandler: EventHandler;

  constructor(graph?: qzGraph | null) {
    super();
    this.undoHandler = (_sender, event) => {
      const edit: qzUndoableEdit = event.getProperty('edit');
      if (edit.isComplete) settleBends(this.graph!.getModel());
      this.beforeUndo(edit);
    };
    this.moveHandler = (_sender, event) => {
      const [cells, dx, dy, evt] = ['cells', 'dx', 'dy', 'event'].map(name => event.getProperty(name));
      // Only what the user drops finds its place by the pointer.
      if (!evt) return;
      const laidOut = (cells as qzCell[]).filter(cell => this.hasLayout(cell.getParent()));
      this.cellsMoved(inOrderOfMove(laidOut, dx, dy), evt);
    };
    this.resizeHandler = (_sender, event) =>
      this.cellsResized(event.getProperty('cells'), event.getProperty('bounds'), event.getProperty('previous'));
    this.setGraph(graph ?? null);
  }

  isBubbling(): boolean {
    return this.bubbling;
  }

  setBubbling(value: boolean): void {
    this.bubbling = value;
  }

  getGraph(): qzGraph | null {
    return this.graph;
  }

  setGraph(graph: qzGraph | null): void {
    if (this.graph) {
      this.graph.getModel().removeListener(this.undoHandler);
      this.graph.removeListener(this.moveHandler);
      this.graph.removeListener(this.resizeHandler);
    }
    this.graph = graph;
    if (graph) {
      graph.getModel().addListener(qzEvent.BEFORE_UNDO, this.undoHandler);
      graph.addListener(qzEvent.MOVE_CELLS, this.moveHandler);
      graph.addListener(qzEvent.RESIZE_CELLS, this.resizeHandler);
    }
  }

  destroy(): void {
    this.setGraph(null);
  }

  hasLayout(cell: qzCell | null): boolean {
    return this.getLayout(cell) !== null;
  }

  /** The event name tells what the layout is needed for. */
  getLayout(_cell: qzCell | null, _eventName?: string): ContainerLayout | null {
    return null;
  }

  /**
   * Containers are laid out from the inside outwards first, so that outer ones know the size of the inner ones, and
   * then from the outside inwards, since these may have got another size. Containers that only the layouts changed
   * follow after that. Each is laid out in one such round only.
   */
  beforeUndo(edit: { changes: Change[] }): void {
    const { changes } = edit;
    const done = new Set<qzCell>();
    let seen = 0;
    while (seen < changes.length) {
      const touched = new Set<qzCell>();
      const isLikeOther = this.createVisibilityTest();
      for (const change of changes.slice(seen)) {
        if (isLikeOther(change)) continue;
        for (const cell of this.getCellsToLayOut(change)) if (!done.has(cell)) touched.add(cell);
      }
      seen = changes.length;
      const outermostFirst = [...touched].sort((a, b) => depth(a) - depth(b));
      this.layoutCells([...outermostFirst].reverse(), true);
      this.layoutCells(outermostFirst, false);
      for (const cell of touched) done.add(cell);
    }
  }

  /** Thousands of cells may be hidden or shown side by side. Those that hold nothing concern the same containers. */
  private createVisibilityTest(): (change: Change) => boolean {
    const parents = new Set<qzCell | null>();
    return change => {
      if (!(change instanceof qzVisibleChange) || change.cell.children?.length || this.hasLayout(change.cell))
        return false;
      const isKnown = parents.has(change.cell.parent);
      parents.add(change.cell.parent);
      return isKnown;
    };
  }

  /** Those of the cells for a change whose layout may come out differently now. */
  private getCellsToLayOut(change: Change): qzCell[] {
    if (change instanceof qzStyleChange) {
      const { style, previous } = change;
      if (differInColors(style, previous)) return [];
      const cells = this.getCellsForChange(change);
      return differInLook(style, previous) ? cells.filter(cell => this.isLaidOutByTexts(cell)) : cells;
    }
    // What a cell holds goes with it, into another place or out of the diagram
    if (change instanceof qzGeometryChange && isMove(change)) return this.addAncestorsWithLayout(change.cell.parent);
    if (change instanceof qzChildChange && !change.child.parent) return this.addCellsWithLayout(change.previous);
    return this.getCellsForChange(change);
  }

  /** Whether the size of texts counts for the layout of a container. */
  isLaidOutByTexts(_cell: qzCell): boolean {
    return true;
  }

  getCellsForChange(change: Change): qzCell[] {
    if (change instanceof qzChildChange) {
      return this.addCellsWithLayout(change.child, this.addCellsWithLayout(change.previous));
    }
    const isCellChange = CELL_CHANGES.some(type => change instanceof type);
    return isCellChange ? this.addCellsWithLayout((change as qzValueChange).cell) : [];
  }

  /** Adds the containers that a change of the cell touches. */
  addCellsWithLayout(cell: qzCell | null, result: qzCell[] = []): qzCell[] {
    return this.addDescendantsWithLayout(cell, this.addAncestorsWithLayout(cell, result));
  }

  /** Adds the cell and, when changes bubble, everything around it, as far as they have a layout. */
  addAncestorsWithLayout(cell: qzCell | null, result: qzCell[] = []): qzCell[] {
    if (!cell) return result;
    if (this.hasLayout(cell)) result.push(cell);
    return this.isBubbling() ? this.addAncestorsWithLayout(cell.getParent(), result) : result;
  }

  /** Adds what lies inside a container with a layout, down to the first cells without one. */
  addDescendantsWithLayout(cell: qzCell | null, result: qzCell[] = []): qzCell[] {
    if (!cell?.children || !this.hasLayout(cell)) return result;
    for (const child of cell.children) {
      if (!this.hasLayout(child)) continue;
      result.push(child);
      this.addDescendantsWithLayout(child, result);
    }
    return result;
  }

  /** Runs the layouts of the containers in one step. One that fails leaves its container as it is. */
  layoutCells(cells: qzCell[], bubble: boolean): void {
    if (cells.length === 0 || !this.graph) return;
    const model = this.graph.getModel();
    transaction(model, () => {
      let last: qzCell | null = null;
      for (const cell of cells) {
        if (cell === last || cell === model.getRoot()) continue;
        last = cell;
        try {
          this.executeLayout(cell, bubble);
        } catch (error) {
          // Layouts can come from the file. The change that led here must still be completed.
          console.error(error);
        }
      }
      this.fireEvent(new qzEventObject(qzEvent.LAYOUT_CELLS, 'cells', cells));
    });
  }

  /** `bubble` is set while sizes are passed outwards, when only containers inside others need their layout. */
  executeLayout(cell: qzCell, bubble = false): void {
    const layout = this.getLayout(cell, bubble ? qzEvent.BEGIN_UPDATE : qzEvent.LAYOUT_CELLS);
    if (!layout || !this.graph) return;
    const { openEdit } = this.graph.getModel();
    const { length } = openEdit.changes;
    layout.execute(cell);
    openEdit.addConsequences(length);
  }

  /** Tells the layouts where the user dropped cells, so that they find their new place among the others. */
  cellsMoved(cells: qzCell[] | null, evt: Event | null): void {
    if (!cells || !evt || !this.graph?.container) return;
    // Only for parents with a layout: to tell where the container is, the page has to lay itself out.
    let point: qzPoint | null = null;
    for (const cell of cells) {
      const layout = this.getLayout(this.graph.getModel().getParent(cell), qzEvent.MOVE_CELLS);
      if (!layout) continue;
      point ??= qzUtils.convertPoint(this.graph.container, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
      layout.moveCell(cell, point.x, point.y);
    }
  }

  /** Tells the layouts which sizes the user gave to cells. */
  cellsResized(cells: qzCell[] | null, bounds: qzRectangle[] | null, previous: (qzRectangle | null)[] | null): void {
    if (!cells || !bounds || !this.graph) return;
    const model = this.graph.getModel();
    cells.forEach((cell, i) => {
      this.getLayout(model.getParent(cell), qzEvent.RESIZE_CELLS)?.resizeCell(cell, bounds[i], previous?.[i] ?? null);
    });
  }
}
