import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { type Axis, axes, getLanes, isOpenLane } from '../arranging/lanes';
import type { Step } from '../containers/Container';
import type { Graph } from '../Graph';

/** A shown cell on the canvas. */
function getBounds({ view }: Graph, cell: qzCell): qzRectangle {
  const { x, y, width, height } = view.getState(cell)!;
  const { scale, translate } = view;
  return new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale);
}

const getAxisOfStep = ({ x }: Step): Axis => axes.find(axis => (axis.place === 'x') === (x !== 0))!;

/** The lane that a flow enters when it leaves the one of a shape in this direction, to a place beyond its border. */
export function findNextLane(graph: Graph, shape: qzCell, place: qzRectangle, step: Step): qzCell | null {
  const lane = graph.model.getParent(shape);
  if (!lane?.parent || !graph.view.getState(lane) || getRotation(graph, lane) !== 0) return null;
  const axis = getAxisOfStep(step);
  const bounds = getBounds(graph, lane);
  const distance = place[axis.place] + place[axis.size] / 2 - bounds[axis.place];
  if (distance >= 0 && distance <= bounds[axis.size]) return null;
  const next = graph.asContainer(lane.parent).getNextPiece(lane, step);
  const isFree = next && isOpenLane(graph, next) && !graph.isCellLocked(next) && !getLanes(graph, next);
  return isFree && graph.view.getState(next) ? next : null;
}

/**
 * Tasks in neighbouring lanes lie equally deep in these, as far as the lane is large enough and leaves them some
 * distance.
 */
export function alignInLane(graph: Graph, shape: qzCell, lane: qzCell, place: qzRectangle, step: Step): qzRectangle {
  const { place: start, size } = getAxisOfStep(step);
  const [from, to] = [shape.parent!, lane].map(container => {
    const bounds = getBounds(graph, container);
    const title = graph.getActualStartSize(container, true)[start];
    return { start: bounds[start] + title, size: bounds[size] - title };
  });
  const source = getBounds(graph, shape);
  const depth = source[start] - from.start + (source[size] - place[size]) / 2;
  const deepest = to.size - place[size] - graph.gridSize;
  const aligned = qzRectangle.fromRectangle(place);
  aligned[start] = to.start + Math.max(graph.gridSize, Math.min(depth, deepest));
  const isNear = (place[start] - aligned[start]) * step[start] > graph.defaultEdgeLength / 2;
  const isInside = place[start] >= to.start && place[start] + place[size] <= to.start + to.size;
  return isNear && isInside ? place : aligned;
}

/** The room between a shape and the right or lower border of its container; null where there is none or it is turned. */
export function getRoomBehind(graph: Graph, { parent, geometry }: qzCell, { place, size }: Axis): number | null {
  if (!parent?.geometry || !geometry || getRotation(graph, parent) !== 0) return null;
  const title = graph.getActualStartSize(parent, true);
  return parent.geometry[size] - title[size] - geometry[place] - geometry[size];
}

/**
 * Makes a lane, a cell of a swimlane table or a container larger where a new shape, or one that has grown along these
 * axes, would lie at its border or beyond.
 */
export function keepMargin(graph: Graph, shape: qzCell, along = axes): void {
  const [width, height] = axes.map(axis => {
    const room = along.includes(axis) ? getRoomBehind(graph, shape, axis) : null;
    return room === null ? 0 : Math.max(0, graph.gridSize - room);
  });
  if (width === 0 && height === 0) return;
  const container = shape.parent!;
  if (graph.isTableCell(container) || getLanes(graph, container.parent)?.cells.includes(container)) {
    if (width > 0) graph.asContainer(container).grow('right', width);
    if (height > 0) graph.asContainer(container).grow('bottom', height);
  } else if (graph.isContainer(container) && !graph.holdsRows(container) && graph.isExtendParent(shape)) {
    const outer = container.geometry!;
    const bounds = new qzRectangle(outer.x, outer.y, outer.width + width, outer.height + height);
    graph.cellsResized([container], [bounds], false);
  }
}
