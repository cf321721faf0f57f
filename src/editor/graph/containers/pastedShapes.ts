import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { axes } from '../arranging/lanes';
import type { Graph } from '../Graph';

/** Room between pasted shapes and what is there. */
const MARGIN = 20;

/** Where shapes go in a container that they lie beside: as far along it as on the page, or else in its middle. */
function findPlace(graph: Graph, container: qzCell, box: qzRectangle): qzRectangle {
  const { gridSize, view } = graph;
  const { scale, translate } = view;
  const state = view.getState(container)!;
  const title = graph.getActualStartSize(container, true);
  const place = qzRectangle.fromRectangle(box);
  for (const { place: start, size } of axes) {
    const first = state[start] / scale - translate[start] + title[start];
    const room = state[size] / scale - title[start] - title[size] - box[size];
    const isInside = box[start] >= first && box[start] <= first + room;
    if (!isInside) place[start] = first + Math.max(gridSize, graph.snap(room / 2));
  }
  const taken = graph.getChildVertices(container).flatMap(child => {
    const other = view.getState(child);
    const [x, y] = other ? [other.x / scale - translate.x, other.y / scale - translate.y] : [0, 0];
    return other ? new qzRectangle(x, y, other.width / scale, other.height / scale) : [];
  });
  for (const other of taken.sort((a, b) => a.x - b.x)) {
    if (qzUtils.intersects(other, place)) place.x = other.x + other.width + MARGIN;
  }
  return place;
}

/**
 * Puts pasted shapes into a frame or a lane that was selected for them. Null if they come to lie there anyway, or if there
 * are containers among them, which are mostly copies of the selected one.
 */
export function pasteIntoFrame(graph: Graph, container: qzCell, shapes: qzCell[]): qzCell[] | null {
  const { model, view } = graph;
  const state = view.getState(container);
  const box = graph.getBoundingBoxFromGeometry(shapes);
  const isOpen =
    graph.isContainer(container) && !graph.isCellCollapsed(container) && getRotation(graph, container) === 0;
  if (!state || !box || !isOpen || !graph.isValidDropTarget(container, shapes)) return null;
  if (shapes.some(shape => graph.isContainer(shape))) return null;
  const { scale, translate } = view;
  const isThere = qzUtils.contains(
    state,
    (box.getCenterX() + translate.x) * scale,
    (box.getCenterY() + translate.y) * scale,
  );
  if (isThere) return null;
  const place = findPlace(graph, container, box);
  const [dx, dy] = [place.x - box.x, place.y - box.y];
  const edges = new Set(shapes.flatMap(shape => shape.edges ?? []));
  return transaction(model, () => {
    graph.cellsMoved([...edges], dx, dy);
    return graph.moveCells(shapes, dx, dy, false, container);
  });
}
