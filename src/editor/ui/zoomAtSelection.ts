import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../graph';

/** The handles around cells reach this far, in pixels. */
const HANDLE_ROOM = 30;

/** Zooms so that selected cells, if they were in view, stay there: the user is working on them. */
export function zoomAtSelection(graph: Graph, zoom: () => void): void {
  const { container, view } = graph;
  const getBounds = (): qzRectangle | null => view.getBounds(graph.getSelectionCells());
  const before = getBounds();
  if (!before || !container) {
    zoom();
    return;
  }
  const { clientWidth, clientHeight } = container;
  const x = before.getCenterX() - container.scrollLeft;
  const y = before.getCenterY() - container.scrollTop;
  zoom();
  const after = getBounds();
  if (!after || x < 0 || y < 0 || x > clientWidth || y > clientHeight) return;
  const [left, top] = [after.getCenterX() - x, after.getCenterY() - y];
  graph.scrollRectToVisible(new qzRectangle(left, top, clientWidth, clientHeight));
  after.grow(HANDLE_ROOM);
  graph.scrollRectToVisible(after);
}
