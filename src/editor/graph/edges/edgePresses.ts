import { extend, feature } from '../../../core/compose';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import { qzEdgeSegmentHandler } from '../../../core/handler/qzEdgeSegmentHandler';
import { qzElbowEdgeHandler } from '../../../core/handler/qzElbowEdgeHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { icons } from '../../../core/util/look';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';

/** A press on the line or the label of an edge. */
export interface EdgePress {
  edge: qzCell;
  point: qzPoint;
  /** How far from an end or a bend this one is still meant: fingers are broad. */
  reach: number;
  isOnLabel: boolean;
}

const edgePresses = feature<Graph>()({
  /** Whether a drag on an edge moves all that is selected, instead of bending the edge. It does so for shapes. */
  movesWithSelection(edge: qzCell): boolean {
    return this.isCellSelected(edge) && this.getSelectionCells().some(cell => this.model.isVertex(cell));
  },
});

type EdgePresses = typeof edgePresses;
declare module '../Graph' {
  interface Graph extends EdgePresses {}
}
extend(Graph, edgePresses);

wrapInGraph(
  qzEdgeHandler.prototype,
  'isOnText',
  previous =>
    function (me) {
      return previous.call(this, me) && !this.graph.movesWithSelection(this.state.cell);
    },
);

/** Notes a press that may become the drag of a part of an edge. */
export const noteEdgePress = (graph: Graph, me: qzMouseEvent): EdgePress | null => {
  const event = me.getEvent();
  const state = me.getState();
  if (!state || !graph.model.isEdge(state.cell) || graph.movesWithSelection(state.cell)) return null;
  if (me.isConsumed() || me.isPopupTrigger() || !graph.isCellEditable(state.cell)) return null;
  if (qzEvent.isAltDown(event) || qzEvent.isControlDown(event) || qzEvent.isShiftDown(event)) return null;
  const point = new qzPoint(me.getGraphX(), me.getGraphY());
  const label = state.labelBox;
  const reach = icons.handle.width * (qzEvent.isMouseEvent(event) ? 0.5 : 1.5);
  return { edge: state.cell, point, reach, isOnLabel: label != null && qzUtils.contains(label, point.x, point.y) };
};

const findSegment = ({ absolutePoints }: qzCellState, { x, y }: qzPoint): number => {
  const points = absolutePoints!;
  const distances = points.slice(1).map((to, i) => qzUtils.ptSegDistSq(points[i].x, points[i].y, to.x, to.y, x, y));
  return distances.indexOf(Math.min(...distances));
};

/** Without a shape that holds it, an edge is dragged as a whole. */
const isHeld = ({ visibleSourceState, visibleTargetState }: qzCellState): boolean =>
  visibleSourceState !== null || visibleTargetState !== null;

/** The handle that a press on the line means, although it missed all that are shown; null when there is none. */
const findHandle = (handler: qzEdgeHandler, { point, reach, isOnLabel }: EdgePress): number | null => {
  if (isOnLabel) return handler.graph.isLabelMovable(handler.state.cell) ? qzEvent.LABEL_HANDLE : null;
  const { state, bends } = handler;
  const points = state.absolutePoints;
  if (!points || !bends?.length) return null;
  const distances = points.map(({ x, y }) => Math.hypot(x - point.x, y - point.y));
  const nearest = Math.min(...distances);
  const near = nearest <= reach ? distances.indexOf(nearest) : -1;
  if (near === 0) return 0;
  if (near === points.length - 1) return bends.length - 1;
  if (!isHeld(state)) return null;

  if (handler instanceof qzElbowEdgeHandler) return 1;
  const segment = findSegment(state, point);
  if (handler instanceof qzEdgeSegmentHandler) return segment + 1;
  if (near > 0 && bends[near]) return near;
  return handler.isVirtualBendsEnabled() ? qzEvent.VIRTUAL_HANDLE - segment : null;
};

const findHandler = (graph: Graph, edge: qzCell): qzEdgeHandler | null => {
  const handler = graph.selectionCellsHandler.getHandler(edge);
  return handler instanceof qzEdgeHandler ? handler : null;
};

/** Goes on with the part of the edge that was pressed, once the pointer has left the place of the press. */
export const dragPressedEdge = (graph: Graph, press: EdgePress): void => {
  const { edge, point } = press;
  // Among many selected cells, edges have no handles.
  if (findHandler(graph, edge)?.bends === null) graph.setSelectionCell(edge);
  const handler = findHandler(graph, edge);
  // A handle may have taken the press already.
  if (!handler || handler.handle !== null) return;
  const handle = findHandle(handler, press);
  // What can't be bent stays where its shapes hold it.
  if (handle !== null || isHeld(handler.state)) graph.graphHandler.reset();
  if (handle !== null) handler.start(point.x, point.y, handle);
};
