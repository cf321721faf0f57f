import { getRotation } from '../../../core/layout/turnedContent';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../Graph';
import { type Axis, axes, getLanes, isAttached, isOpenLane } from './lanes';
import { moveBorder } from './poolBorders';

/** True for a container that leaves its contents where they are and as large as they are, whatever size it gets. */
export function isFrame(graph: Graph, cell: qzCell): boolean {
  if (!graph.isConstrainChildren() || !isOpenLane(graph, cell) || graph.isTableCell(cell)) return false;
  const style = graph.getCurrentCellStyle(cell);
  if (style['childLayout'] != null || graph.isRecursiveVertexResize({ cell, style })) return false;
  return getRotation(graph, cell) === 0 && getLanes(graph, cell.parent) === null;
}

/** The room between a child and the two borders of a frame along an axis. */
function getRooms(
  graph: Graph,
  child: qzCell,
  geometry: qzRectangle,
  frame: qzRectangle,
  { place, size }: Axis,
): [number, number] {
  const title = graph.getActualStartSize(child.parent!, true);
  const box = qzUtils.getBoundingBox(geometry, getRotation(graph, child))!;
  return [box[place] - title[place], frame[size] - title[size] - box[place] - box[size]];
}

/**
 * Moves the borders of a frame that has become smaller back to what lay in it: the contents would be pressed onto each other,
 * and stay so when the frame gets larger again.
 */
export function keepAroundContents(graph: Graph, frame: qzCell, before: qzRectangle, former: FormerCells): void {
  const getFormerRooms = (child: qzCell, axis: Axis): [number, number] =>
    getRooms(graph, child, former.getGeometry(child)!, before, axis);
  // Names beside a frame don't hold it back
  const contents = graph.model
    .getChildCells(frame, true)
    .filter(child => child.visible && child.geometry && !isAttached(child) && !former.parents.has(child))
    .filter(child => axes.every(axis => Math.min(...getFormerRooms(child, axis)) >= 0));
  for (const axis of axes) {
    // Nor do dividers and fields, which are as long as it is
    const holding = contents.filter(child => Math.max(...getFormerRooms(child, axis)) > 0);
    const rooms = holding.map(child => getRooms(graph, child, child.geometry!, frame.geometry!, axis));
    for (const [i, side] of [axis.start, axis.end].entries()) {
      const missing = -Math.min(0, ...rooms.map(room => room[i]));
      if (missing > 0) moveBorder(graph, frame, side, missing);
    }
  }
  for (const child of contents) graph.constrainChild(child, false);
}

/** Lets what is meant to sit on a border of a frame follow that. */
export function followBorders(graph: Graph, frame: qzCell, before: qzRectangle, former: FormerCells): void {
  for (const child of graph.model.getChildCells(frame, true)) {
    if (isAttached(child) || former.parents.has(child) || !graph.isAllowOverlapParent(child)) continue;
    const geometry = child.geometry!.clone();
    for (const axis of axes) {
      const [toStart, toEnd] = getRooms(graph, child, former.getGeometry(child)!, before, axis);
      const [start, end] = getRooms(graph, child, child.geometry!, frame.geometry!, axis);
      if (toStart < 0) geometry[axis.place] += toStart - start;
      else if (toEnd < 0) geometry[axis.place] += end - toEnd;
    }
    graph.model.setGeometry(child, geometry);
  }
}
