/*
 * Builds a graph in the page and drives it with pointer events, so that handlers run on real
 * elements and coordinates. A test creates the graph, presses, moves and releases at places of the
 * page, and removes the graph again at the end. All containers lie at the same place, so one that
 * is left behind could get the events of the next test.
 */
import type { qzCell } from '../model/qzCell';
import { qzEvent } from '../util/qzEvent';
import type { qzCellState } from '../view/qzCellState';
import { qzGraph } from '../view/qzGraph';
import { qzSelectionCellsHandler } from './qzSelectionCellsHandler';
import { qzVertexHandler } from './qzVertexHandler';

/** A graph whose only gestures are those of selected vertices. */
class HandlerGraph extends qzGraph {
  override createHandlers(): void {
    this.selectionCellsHandler = new qzSelectionCellsHandler(this);
  }

  override destroyHandlers(): void {
    this.selectionCellsHandler.destroy();
  }

  override createHandler(state: qzCellState): qzVertexHandler | null {
    // Null leaves a selected edge without a handler.
    return this.model.isVertex(state.cell) ? this.createVertexHandler(state) : null;
  }

  override createVertexHandler(state: qzCellState): qzVertexHandler {
    return new qzVertexHandler(state);
  }
}

export const createHandlerGraph = (): qzGraph => {
  const container = document.createElement('div');
  container.style.cssText = 'position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden;background:white';
  document.body.append(container);
  return new HandlerGraph(container);
};

export const destroyHandlerGraph = (graph: qzGraph): void => {
  // Read before the graph is destroyed, so that removing the element doesn't depend on what the
  // graph still holds afterwards.
  const { container } = graph;
  graph.destroy();
  container?.remove();
};

export const getVertexHandler = (graph: qzGraph, cell: qzCell): qzVertexHandler =>
  graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler;

/** The edits that can be undone. */
export const countEdits = (graph: qzGraph): { count: number } => {
  // An object, because the caller reads the count later; a plain number would stay at 0.
  const edits = { count: 0 };
  graph.getModel().addListener(qzEvent.UNDO, () => {
    edits.count++;
  });
  return edits;
};

type PointerOptions = Omit<PointerEventInit, 'clientX' | 'clientY'>;

/** Sends an event to whatever lies at that place of the page, as the platform does. */
export const point = (type: string, x: number, y: number, options: PointerOptions = {}): void => {
  const init = { bubbles: true, cancelable: true, pointerId: 1, pointerType: 'mouse', clientX: x, clientY: y };
  // The target is looked up anew for each event, so the move of a drag may reach another element
  // than its press. Outside the window there is no element, and the body gets the event.
  const target = document.elementFromPoint(x, y) ?? document.body;
  // The options come last and replace defaults, such as the mouse by a finger.
  target.dispatchEvent(new PointerEvent(type, { ...init, ...options }));
};

export const press = (x: number, y: number, options?: PointerOptions): void =>
  point('pointerdown', x, y, { buttons: 1, ...options });

export const moveTo = (x: number, y: number, options?: PointerOptions): void =>
  point('pointermove', x, y, { buttons: 1, ...options });

/**
 * Unlike a press or move, this names no held button by default.
 */
export const release = (x: number, y: number, options?: PointerOptions): void => point('pointerup', x, y, options);

/**
 * There is a single move, straight to the end. With distances of 0 it is a click.
 */
export const drag = (from: { x: number; y: number }, dx: number, dy: number, options?: PointerOptions): void => {
  press(from.x, from.y, options);
  moveTo(from.x + dx, from.y + dy, options);
  release(from.x + dx, from.y + dy, options);
};
