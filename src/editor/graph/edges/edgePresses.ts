import { icons } from '../../../core/handler/look';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { qzEdgeSegmentHandler } from '../../../core/handler/qzEdgeSegmentHandler';
import { qzElbowEdgeHandler } from '../../../core/handler/qzElbowEdgeHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';

/** A press on an edge that wasn't selected. */
export interface EdgePress {
  edge: qzCell;
  point: qzPoint;
  isOnLabel: boolean;
}

/** Notes a press that may become the drag of a part of an edge. */
export const noteEdgePress = (graph: Graph, me: qzMouseEvent): EdgePress | null => {
  const event = me.getEvent();
  const state = me.getState();
  if (!state || !graph.model.isEdge(state.cell) || graph.isCellSelected(state.cell)) return null;
  if (me.isConsumed() || me.isPopupTrigger() || !graph.isCellEditable(state.cell)) return null;
  if (qzEvent.isAltDown(event) || qzEvent.isControlDown(event) || qzEvent.isShiftDown(event)) return null;
  const point = new qzPoint(me.getGraphX(), me.getGraphY());
  const label = state.text?.boundingBox;
  return { edge: state.cell, point, isOnLabel: label != null && qzUtils.contains(label, point.x, point.y) };
};

const findSegment = ({ absolutePoints }: qzCellState, { x, y }: qzPoint): number => {
  const points = absolutePoints!;
  const distances = points.slice(1).map((to, i) => qzUtils.ptSegDistSq(points[i].x, points[i].y, to.x, to.y, x, y));
  return distances.indexOf(Math.min(...distances));
};

/** The handle that a press on the line means, although none was shown yet; null when the whole edge moves. */
const findHandle = (handler: qzEdgeHandler, { point, isOnLabel }: EdgePress): number | null => {
  if (isOnLabel) return qzEvent.LABEL_HANDLE;
  const { state, bends } = handler;
  const points = state.absolutePoints;
  if (!points || !bends?.length) return null;
  const reach = icons.handle.width / 2;
  const near = points.findIndex(({ x, y }) => Math.hypot(x - point.x, y - point.y) <= reach);
  if (near === 0) return 0;
  if (near === points.length - 1) return bends.length - 1;
  // Without a shape that holds it, an edge is dragged as a whole
  if (!state.visibleSourceState && !state.visibleTargetState) return null;

  if (handler instanceof qzElbowEdgeHandler) return 1;
  const segment = findSegment(state, point);
  if (handler instanceof qzEdgeSegmentHandler) return segment + 1;
  if (near > 0 && bends[near]) return near;
  return handler.isVirtualBendsEnabled() ? qzEvent.VIRTUAL_HANDLE - segment : null;
};

/** Goes on with the part of the edge that was pressed, once the pointer has left the place of the press. */
export const dragPressedEdge = (graph: Graph, press: EdgePress): void => {
  const handler = graph.selectionCellsHandler.getHandler(press.edge);
  const handle = handler instanceof qzEdgeHandler ? findHandle(handler, press) : null;
  if (!handler || handle === null || (handle === qzEvent.LABEL_HANDLE && !graph.isLabelMovable(press.edge))) return;
  graph.graphHandler.reset();
  handler.start(press.point.x, press.point.y, handle);
};
