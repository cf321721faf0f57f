import type { qzCell } from '../../model/qzCell';
import type { qzShape } from '../../shape/qzShape';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import type { qzCellState } from '../../view/qzCellState';
import type { qzGraph } from '../../view/qzGraph';
import type { Pane } from '../../view/qzGraphView';
import { ChangePreview } from '../ChangePreview';

declare module '../../shape/qzShape' {
  interface qzShape {
    /** What `pointerEvents` was before the cell began to move. */
    originalPointerEvents?: boolean | null;
  }
}

interface Lifted {
  node: Node;
  pane: Node;
  next: Node | null;
}

/**
 * Shows cells at another place while they are dragged, with the edges that follow them.
 *
 * Their elements lie above the drawing meanwhile: the browser only paints these anew, not the whole diagram. The
 * pointer passes through the moved cells, to what they can be dropped on.
 */
export class MovedCells {
  graph: qzGraph;
  states: Map<qzCell, qzCellState>;
  private preview: ChangePreview;
  /** The ways of the edges before anything was moved. */
  private routes = new Map<qzCellState, qzPoint[]>();
  private pane: Pane | null = null;
  private lifted: Lifted[] = [];

  constructor(graph: qzGraph, states: Map<qzCell, qzCellState>) {
    this.graph = graph;
    this.states = states;
    this.preview = new ChangePreview(graph);
    for (const state of states.values()) {
      for (const shape of this.getShapes(state)) {
        shape.originalPointerEvents = shape.pointerEvents;
        shape.pointerEvents = false;
      }
      if (state.control) state.control.node.style.visibility = 'hidden';
    }
    const affected = this.getAffectedStates();
    for (const state of affected) if (state.absolutePoints) this.routes.set(state, state.absolutePoints);
    this.lift(affected);
  }

  private getShapes(state: qzCellState): qzShape[] {
    return [state.shape, state.text].filter(shape => shape !== null);
  }

  /** Shows the changes that the work makes, and nothing else. Edges run as they will once others hold the cells. */
  show(parents: ReadonlyMap<qzCell, qzCell | null>, work: () => void): void {
    this.graph.view.nextParents = parents;
    // What follows from the ways of edges, such as where they come off their terminals, follows from those before the
    // drag, not from what the last step has shown
    for (const [state, points] of this.routes) state.absolutePoints = points;
    this.preview.show(work, true, cell => !this.states.has(cell) && !cell.edge);
  }

  /** Brings back the places that the model has, until something is shown again. */
  rewind(): void {
    this.graph.view.nextParents = null;
    this.preview.end();
    this.graph.view.validate();
  }

  /** Lets somebody look at what the model holds, between two frames. */
  pause<T>(look: () => T): T {
    const { view } = this.graph;
    const { nextParents } = view;
    view.nextParents = null;
    return this.preview.pause(() => {
      try {
        return look();
      } finally {
        view.nextParents = nextParents;
      }
    });
  }

  private lift(affected: qzCellState[]): void {
    const { view, dialect } = this.graph;
    if (dialect !== qzConstants.DIALECT_SVG || !view.overlayPane?.parentNode) return;
    const nodes = affected
      .flatMap(state => this.getShapes(state).map(shape => shape.node))
      .filter(node => node && view.isInDrawing(node))
      .sort((a, b) => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1));
    this.lifted = nodes.map(node => ({ node, pane: node.parentNode!, next: node.nextSibling }));
    this.pane = view.createPaneAbove();
    this.pane.append(...nodes);
  }

  /**
   * What changes on the screen: the moved cells, the edges that are connected to them, and what is connected to these
   * or lies on them.
   */
  private getAffectedStates(): qzCellState[] {
    const affected = new Set<qzCell>();
    const waiting = [...this.states.keys()];
    for (let cell = waiting.pop(); cell; cell = waiting.pop()) {
      if (affected.has(cell)) continue;
      affected.add(cell);
      if (cell.edges) waiting.push(...cell.edges);
      if (cell.edge && cell.children) waiting.push(...cell.children);
    }
    return this.graph.view.getCellStates([...affected]);
  }

  /** Puts everything back where the model has it. */
  restore(): void {
    const { view } = this.graph;
    // From the last to the first, so that each finds its neighbour in place
    for (const { node, pane, next } of this.lifted.reverse()) {
      if (node.parentNode === this.pane) pane.insertBefore(node, next?.parentNode === pane ? next : null);
    }
    if (this.pane) view.removePaneAbove(this.pane);
    this.pane = null;
    this.lifted = [];

    for (const state of this.states.values()) {
      for (const shape of this.getShapes(state)) {
        if (shape.originalPointerEvents == null) continue;
        shape.pointerEvents = shape.originalPointerEvents;
        shape.originalPointerEvents = null;
        // Even if it has not moved
        this.graph.cellRenderer.outdate(shape);
      }
      if (state.control?.node?.style.visibility === 'hidden') state.control.node.style.visibility = '';
      view.invalidate(state.cell);
    }
    this.rewind();
  }
}
