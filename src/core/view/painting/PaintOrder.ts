import type { qzCell } from '../../model/qzCell';
import type { qzCellState } from '../qzCellState';
import type { Pane, qzGraphView } from '../qzGraphView/qzGraphView';

/** After this many states it is time to see whether their sheet is too full. */
const STATES_PER_LOOK = 100;

/**
 * Keeps the painted elements in the order of the cells: a cell lies above its parent and above the siblings
 * before it. A validation tells it, in that order, which states it visits and which cells it leaves out.
 */
export class PaintOrder {
  view: qzGraphView;
  /** The element above which the next state belongs; null for the bottom of the pane. */
  last: Node | null = null;
  /** The same for edges, while the graph keeps these behind all vertices. */
  lastEdge: Node | null = null;
  /**
   * Cells since the last visited state, as stretches of the lists that hold them. Their elements are only looked for
   * when something has to be placed.
   */
  private skipped: { siblings: qzCell[]; start: number; end: number }[] = [];
  private placed = 0;

  /** States that were painted outside of this order, so that their elements don't lie in their place yet. */
  private late = new Set<qzCellState>();

  constructor(view: qzGraphView) {
    this.view = view;
  }

  reset(): void {
    this.last = null;
    this.lastEdge = null;
    this.skipped = [];
  }

  addLate(state: qzCellState): void {
    this.late.add(state);
  }

  /** Whether the elements of a cell still have to be put in their place. */
  isLate(cell: qzCell): boolean {
    const state = this.late.size > 0 ? this.view.getState(cell) : null;
    return state !== null && this.late.has(state);
  }

  /** Call before all late states are visited. False when there are none. */
  takeLate(): boolean {
    const hasLate = this.late.size > 0;
    this.late.clear();
    return hasLate;
  }

  /** Leaves out the cells from one position in their parent up to another. */
  skip(siblings: qzCell[], start: number, end: number): void {
    if (start < end) this.skipped.push({ siblings, start, end });
  }

  /** Puts the elements of a state in their place. True when one of them had to move. */
  place(state: qzCellState): boolean {
    this.late.delete(state);
    const nodes = this.getNodes(state);
    if (nodes.length === 0) return false;
    const { keepEdgesInBackground } = this.view.graph;
    const isBehind = keepEdgesInBackground && state.cell.edge;
    let below = isBehind ? this.lastEdge : this.getNodeBelow();
    // The edges are put before the first vertex, wherever that lies.
    if (keepEdgesInBackground && !isBehind && !below) below = this.view.getPaintedBelow(nodes[0]);
    let moved = false;
    for (const node of nodes) {
      if (this.view.getPaintedBelow(node) !== below) {
        if (below) below.parentNode!.insertBefore(node, below.nextSibling);
        else this.view.getCellPanes()[0].prepend(node);
        moved = true;
      }
      below = node;
    }
    if (isBehind) this.lastEdge = below;
    else this.last = below;
    if (moved) this.view.drawing?.areas.cover(state);
    this.placed++;
    if (this.placed % STATES_PER_LOOK === 0) this.view.drawing?.divide(nodes[0].parentNode as Pane);
    return moved;
  }

  private getNodeBelow(): Node | null {
    this.last = this.getTopSkippedNode() ?? this.last;
    this.skipped = [];
    return this.last;
  }

  private getTopSkippedNode(): Node | null {
    for (const { siblings, start, end } of this.skipped.toReversed()) {
      for (let i = end - 1; i >= start; i--) {
        const node = this.getTopNode(siblings[i]);
        if (node) return node;
      }
    }
    return null;
  }

  /** The uppermost element of a cell and all that it holds. */
  private getTopNode(cell: qzCell): Node | null {
    const children = cell.children ?? [];
    for (let i = children.length - 1; i >= 0; i--) {
      const node = this.getTopNode(children[i]);
      if (node) return node;
    }
    const state = this.view.getState(cell);
    return (state && this.getNodes(state).at(-1)) ?? null;
  }

  private getNodes(state: qzCellState): Node[] {
    return this.late.has(state) ? [] : this.findNodes(state);
  }

  /** The elements of a state in the panes of the cells, wherever they lie there; labels may be elsewhere. */
  findNodes(state: qzCellState): Node[] {
    const nodes: Node[] = [];
    const { cellRenderer } = this.view.graph;
    const shapes = state.isBare ? [state.paintedShape, state.paintedText] : cellRenderer.getShapesForState(state);
    for (const shape of shapes) {
      if (shape?.node && this.view.isInDrawing(shape.node)) nodes.push(shape.node);
    }
    return nodes;
  }
}
