import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { type Axis, axes, getLanes, isOpenLane } from '../arranging/lanes';
import { dragBorder } from '../arranging/poolBorders';
import type { Graph } from '../Graph';

/** A shown cell on the canvas. */
function getBounds({ view }: Graph, cell: qzCell): qzRectangle {
  const { x, y, width, height } = view.getState(cell)!;
  const { scale, translate } = view;
  return new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale);
}

interface Step {
  x: number;
  y: number;
}

const getAxisOfStep = ({ x }: Step): Axis => axes.find(axis => (axis.place === 'x') === (x !== 0))!;

/** The lane, or the cell of a swimlane table, that comes after another one in a direction. */
function getNextLane(graph: Graph, lane: qzCell, step: Step): qzCell | null {
  const { model } = graph;
  if (graph.isTableCell(lane)) {
    const row = lane.parent!;
    const rows = model.getChildCells(row.parent, true);
    const column = model.getChildCells(row, true).indexOf(lane) + step.x;
    return model.getChildCells(rows[rows.indexOf(row) + step.y], true)[column] ?? null;
  }
  const lanes = getLanes(graph, lane.parent);
  if (!lanes?.cells.includes(lane) || lanes.axis !== getAxisOfStep(step)) return null;
  return lanes.cells[lanes.cells.indexOf(lane) + step[lanes.axis.place]] ?? null;
}

/** The lane that a flow enters when it leaves the one of a shape in this direction, to a place beyond its border. */
export function findNextLane(graph: Graph, shape: qzCell, place: qzRectangle, step: Step): qzCell | null {
  const lane = graph.model.getParent(shape);
  if (!lane?.parent || !graph.view.getState(lane) || getRotation(graph, lane) !== 0) return null;
  const axis = getAxisOfStep(step);
  const bounds = getBounds(graph, lane);
  const distance = place[axis.place] + place[axis.size] / 2 - bounds[axis.place];
  if (distance >= 0 && distance <= bounds[axis.size]) return null;
  const next = getNextLane(graph, lane, step);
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

/** Makes a lane, a cell of a swimlane table or a container larger where a new shape would lie at its border or beyond. */
export function keepMargin(graph: Graph, shape: qzCell): void {
  const container = graph.model.getParent(shape);
  const inner = shape.geometry;
  const outer = container?.geometry;
  if (!container || !inner || !outer || getRotation(graph, container) !== 0) return;
  const title = graph.getActualStartSize(container, true);
  const width = Math.max(0, inner.x + inner.width + graph.gridSize - (outer.width - title.width));
  const height = Math.max(0, inner.y + inner.height + graph.gridSize - (outer.height - title.height));
  if (width === 0 && height === 0) return;
  if (graph.isTableCell(container)) {
    if (width > 0) graph.setTableColumnWidth(container, width, true);
    if (height > 0) graph.setTableRowHeight(container.parent!, height);
  } else if (getLanes(graph, container.parent)?.cells.includes(container)) {
    if (width > 0) dragBorder(graph, container, 'right', width);
    if (height > 0) dragBorder(graph, container, 'bottom', height);
  } else if (graph.isContainer(container) && !graph.holdsRows(container) && graph.isExtendParent(shape)) {
    const bounds = new qzRectangle(outer.x, outer.y, outer.width + width, outer.height + height);
    graph.cellsResized([container], [bounds], false);
  }
}
