import { getRotation, turnPlace } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';
import { type Axis, getAxisOf, getLanes, getLanesAt, isAttached, type Side } from './lanes';

/** How long a title has to stay along an axis. One that already runs over several lines may need more of them. */
function getTitleLength(graph: Graph, cell: qzCell, { size }: Axis): number {
  if (!graph.getLabel(cell)) return 0;
  const inOneLine = graph.getPreferredSizeForCell(cell, null, false)![size];
  if (inOneLine <= cell.geometry![size] || !graph.isWrapping(cell)) return inOneLine;
  return graph.getPreferredSizeForCell(cell, 0, false)![size];
}

/** The bends within a lane or a pool, also those of edges that lead from there to other lanes. */
function getBends(graph: Graph, cell: qzCell): qzRectangle[] {
  const { x, y, width, height } = cell.geometry!;
  const getPoints = (parent: qzCell | null, left: number, top: number): qzRectangle[] =>
    graph.model
      .getChildCells(parent, false, true)
      .flatMap(edge => edge.geometry?.points ?? [])
      .map(point => turnPlace(graph, cell, new qzRectangle(point.x - left, point.y - top, 0, 0), true));
  return [...getPoints(cell, 0, 0), ...getPoints(cell.parent, x, y)].filter(
    point => point.x >= 0 && point.y >= 0 && point.x <= width && point.y <= height,
  );
}

/** The box around a child, seen from a container that isn't turned. */
function getBox(graph: Graph, container: qzCell, child: qzCell): qzRectangle | [] {
  if (child.edge || isAttached(child) || !child.geometry) return [];
  const upright = turnPlace(graph, container, qzRectangle.fromRectangle(child.geometry), true);
  return qzUtils.getBoundingBox(upright, getRotation(graph, child) - getRotation(graph, container)) ?? upright;
}

/** How far a border can move inwards before it meets one of these children. */
export function getRoomBeside(graph: Graph, cell: qzCell, side: Side, children = cell.children ?? []): number {
  const { place, size, start } = getAxisOf(side);
  const title = graph.getActualStartSize(cell, true);
  const length = cell.geometry![size] - title[size];
  const rooms = children
    .flatMap(child => getBox(graph, cell, child))
    .map(box => (side === start ? box[place] - title[place] : length - box[place] - box[size]));
  return Math.max(0, Math.min(...rooms));
}

/** How far a border of a pool or a lane can move inwards before it meets a title or something that lies inside. */
export function getFreeRoom(graph: Graph, cell: qzCell, side: Side): number {
  const axis = getAxisOf(side);
  const { place, size, start } = axis;
  const length = cell.geometry![size];
  const title = graph.getActualStartSize(cell, true);
  const lanes = getLanes(graph, cell);
  const others = (cell.children ?? []).filter(child => !lanes?.cells.includes(child));
  const rooms = [
    length - getTitleLength(graph, cell, axis),
    length - title[place] - title[size] - graph.gridSize,
    getRoomBeside(graph, cell, side, others),
    ...getBends(graph, cell).map(point => (side === start ? point[place] : length - point[place])),
    ...(lanes ? getLanesAt(lanes, side).map(lane => getFreeRoom(graph, lane, side)) : []),
  ];
  return Math.max(0, Math.min(...rooms));
}
