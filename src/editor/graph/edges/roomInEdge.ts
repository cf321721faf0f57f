import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { addRoomForName } from '../../../core/view/names';
import { type Axis, axes } from '../arranging/lanes';
import type { Graph } from '../Graph';
import { EDGE_ROOM, findInWay, findNeighbour, getBox, push, watchWay } from './makingWay';
import { keepMargin } from './nextLane';

/** Between steps with less room, an edge is only its head. Steps make way for nothing that still fits in. */
const LEAST_ROOM = 15;

/** What is longer, and covers a step, is a frame or a background that is meant to lie around it. */
const LONGEST_STEP = 240;

/** What a shape covers, with its name above or below it. */
const getBoxWithName = (graph: Graph, cell: qzCell): qzRectangle =>
  addRoomForName(graph.view.getState(cell) ?? graph.view.createState(cell), getBox(graph, cell));

interface Room {
  axis: Axis;
  start: number;
  end: number;
}

/** The room for a step along an axis: between what the edge connects, or up to the border before another lane. */
function getRoom(graph: Graph, { parent, geometry }: qzCell, ends: qzRectangle[], axis: Axis): Room | null {
  const { place, size } = axis;
  const [first, second] = ends.toSorted((a, b) => a[place] - b[place]);
  const getEnd = (box: qzRectangle): number => box[place] + box[size];
  if (second) return getEnd(first) <= second[place] ? { axis, start: getEnd(first), end: second[place] } : null;
  if (!parent!.vertex || getRotation(graph, parent!) !== 0) return null;
  const title = graph.getActualStartSize(parent!, true);
  const isBehind = first[place] + getEnd(first) < geometry![place] + getEnd(geometry!);
  if (!isBehind) return { axis, start: title[place], end: first[place] };
  return { axis, start: getEnd(first), end: parent!.geometry![size] - title[size] };
}

/**
 * A step that is put into an edge, and would cover what this connects, goes between both. Where these are too near to each
 * other, the second one makes way with all behind it, so that the flow keeps its distances. All stays where it is if one
 * of them is locked. `inserted` is the step with what came along, `along` the axis of the piece that it was put into.
 */
export function makeRoomInEdge(graph: Graph, inserted: qzCell[], ends: (qzCell | null)[], along: Axis): void {
  const step = inserted[0];
  // Remarks hide nothing
  if (step.style?.startsWith('text;')) return;
  const box = getBoxWithName(graph, step);
  const neighbours = ends.map(end => findNeighbour(step, end)).filter(neighbour => neighbour?.geometry != null);
  const boxes = neighbours.map(neighbour => getBoxWithName(graph, neighbour!));
  const isCovered = (other: qzRectangle): boolean => qzUtils.contains(box, other.getCenterX(), other.getCenterY());
  if (Math.max(box.width, box.height) > LONGEST_STEP && boxes.some(isCovered)) return;
  const isInWay = watchWay(graph, step);
  if (!neighbours.some((neighbour, i) => isInWay(box, neighbour!, boxes[i]))) return;
  const across = axes.find(axis => axis !== along)!;
  const room = getRoom(graph, step, boxes, along) ?? getRoom(graph, step, boxes, across);
  if (!room) return;

  const { axis, start, end } = room;
  const { place, size } = axis;
  const free = end - start;
  const margin = Math.min((free - box[size]) / 2, EDGE_ROOM);
  const isTooNear = margin < LEAST_ROOM;
  const gap = Math.min(Math.max(free, EDGE_ROOM), graph.defaultEdgeLength);
  const nearest = Math.min(Math.max(box[place], start + margin), end - margin - box[size]);
  const distance = (isTooNear ? start + gap : nearest) - box[place];
  const taken = qzRectangle.fromRectangle(box);
  taken[place] += distance;
  const behind = box[size] + 2 * gap - free;
  const taking = { cell: step, box: taken, way: taken };
  const inWay = isTooNear ? findInWay(graph, taking, start, behind, axis, true) : null;
  // The step would hide what is locked
  if (inWay && !inWay.cells.every(cell => graph.isCellMovable(cell))) return;
  graph.cellsMoved(inserted, place === 'x' ? distance : 0, place === 'y' ? distance : 0);
  if (!inWay) return;
  push(graph, inWay, behind, axis);
  keepMargin(graph, step, [axis]);
}
