import type { qzCell } from '../model/qzCell';
import { qzGraph } from '../view/qzGraph';

/** A graph with all of its gestures, in the top left corner of the page. */
export const createGestureGraph = (): qzGraph => {
  const container = document.createElement('div');
  container.style.cssText = 'position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden;background:white';
  document.body.append(container);
  return new qzGraph(container);
};

export const addVertex = (
  graph: qzGraph,
  [x, y, w, h]: [number, number, number, number],
  style = '',
  parent: qzCell | null = null,
): qzCell => graph.insertVertex(parent ?? graph.getDefaultParent(), null, '', x, y, w, h, `fillColor=#ffffff;${style}`);
