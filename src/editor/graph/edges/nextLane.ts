import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { getRoomBeside } from '../arranging/freeRoom';
import { getLanes, isOpenLane } from '../arranging/lanes';
import { dragBorder } from '../arranging/poolBorders';
import type { Graph } from '../Graph';

/** A shown cell on the canvas. */
function getBounds({ view }: Graph, cell: qzCell): qzRectangle {
  const { x, y, width, height } = view.getState(cell)!;
  const { scale, translate } = view;
  return new qzRectangle(x / scale - translate.x, y / scale - translate.y, width / scale, height / scale);
}

/** The lane that a flow enters when it leaves the one of a shape in this direction, to a place beyond its border. */
export function findNextLane(
  graph: Graph,
  shape: qzCell,
  place: qzRectangle,
  step: { x: number; y: number },
): qzCell | null {
  const lane = graph.model.getParent(shape);
  const lanes = getLanes(graph, lane?.parent ?? null);
  if (!lane || !lanes?.cells.includes(lane) || getRotation(graph, lane) !== 0) return null;
  const { axis, cells } = lanes;
  const bounds = getBounds(graph, lane);
  const distance = place[axis.place] + place[axis.size] / 2 - bounds[axis.place];
  if (step[axis.place] === 0 || (distance >= 0 && distance <= bounds[axis.size])) return null;
  const next = cells[cells.indexOf(lane) + step[axis.place]];
  const isFree = next && isOpenLane(graph, next) && !graph.isCellLocked(next) && !getLanes(graph, next);
  return isFree && graph.view.getState(next) ? next : null;
}

/** Tasks in neighbouring lanes lie equally deep in these, as far as the lane is large enough. */
export function alignInLane(graph: Graph, shape: qzCell, lane: qzCell, place: qzRectangle): qzRectangle {
  const { axis } = getLanes(graph, lane.parent)!;
  const [from, to, source] = [shape.parent!, lane, shape].map(cell => getBounds(graph, cell));
  const { place: start, size } = axis;
  const depth = source[start] - from[start] + (source[size] - place[size]) / 2;
  const deepest = to[size] - place[size] - graph.gridSize;
  const aligned = qzRectangle.fromRectangle(place);
  aligned[start] = to[start] + Math.max(graph.gridSize, Math.min(depth, deepest));
  return aligned;
}

/** Makes a lane larger where a new shape would lie at its very border. */
export function keepMarginInLane(graph: Graph, shape: qzCell): void {
  const lane = graph.model.getParent(shape);
  if (!lane || !getLanes(graph, lane.parent)?.cells.includes(lane)) return;
  for (const side of ['right', 'bottom'] as const) {
    const missing = graph.gridSize - getRoomBeside(graph, lane, side, [shape]);
    if (missing > 0) dragBorder(graph, lane, side, missing);
  }
}
