import type { qzCell } from '../model/qzCell';
import { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzGraph } from '../view/qzGraph';

/** A graph on the page in which all rectangles offer connection points. */
export const createConnectingGraph = (): qzGraph => {
  const container = document.createElement('div');
  container.style.cssText = 'position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden;background:white';
  document.body.append(container);
  const graph = new qzGraph(container);
  graph.getAllConnectionConstraints = state => state?.shape?.constraints ?? null;
  graph.setConnectable(true);
  return graph;
};

export const insertBox = (graph: qzGraph, x: number, y: number, style = ''): qzCell =>
  graph.insertVertex(null, null, '', x, y, 100, 60, style);

/** The route of an edge on the screen, to the pixel. */
export const getRoute = (graph: qzGraph, edge: qzCell): number[][] =>
  toNumbers(graph.view.getState(edge)!.absolutePoints);

export const toNumbers = (points: (qzPoint | null)[] | null): number[][] =>
  (points ?? []).map(point => [Math.round(point!.x), Math.round(point!.y)]);

/** A move of the pointer as handlers get it. */
export const moveOver = (
  graph: qzGraph,
  cell: qzCell | null,
  x: number,
  y: number,
  options: PointerEventInit = {},
): qzMouseEvent => {
  const event = new PointerEvent('pointermove', { pointerType: 'mouse', clientX: x, clientY: y, ...options });
  const me = new qzMouseEvent(event, graph.view.getState(cell));
  return graph.updateMouseEvent(me);
};

export const at = (x: number, y: number): qzPoint => new qzPoint(x, y);
