import { defaults, wrap } from '../../../core/compose';
import type { qzCellHighlight } from '../../../core/handler/qzCellHighlight';
import { qzConnectionHandler } from '../../../core/handler/qzConnectionHandler';
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import type { StyleMap } from '../../../core/types';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzCellState } from '../../../core/view/qzCellState';
import { wrapInGraph } from '../wrapInGraph';

/** Resting on a shape for longer than this many milliseconds pins the edge to its outline. */
const OUTLINE_DELAY = 2000;

/** The shape that the end of an edge is dragged over, and since when. */
interface Target {
  state: qzCellState | null;
  since: number;
}

const noTarget: Target = { state: null, since: 0 };

declare module '../../../core/handler/qzConnectionHandler/qzConnectionHandler' {
  interface qzConnectionHandler {
    target: Target;
  }
}
declare module '../../../core/handler/qzEdgeHandler/qzEdgeHandler' {
  interface qzEdgeHandler {
    target: Target;
  }
}
defaults(qzConnectionHandler, { target: noTarget });
defaults(qzEdgeHandler, { target: noTarget });

const follow = (target: Target, state: qzCellState | null): Target =>
  target.state === state ? target : { state, since: Date.now() };

/** Whether the edge is pinned to the outline where the pointer is. `previous` is the rule of all graphs. */
const isOutlineMeant = (
  { state, since }: Target,
  highlight: qzCellHighlight,
  me: qzMouseEvent,
  previous: () => boolean,
): boolean => {
  const event = me.getEvent();
  if (qzEvent.isShiftDown(event) && qzEvent.isAltDown(event)) return false;
  const isOver = state !== null && (me.getState() === state || me.isSource(highlight.shape));
  if (isOver && Date.now() - since > OUTLINE_DELAY) return true;
  return String(state?.style['outlineConnect'] ?? 1) !== '0' && previous();
};

wrap(
  qzConnectionHandler.prototype,
  'updateCurrentState',
  previous =>
    function (me, point) {
      previous.call(this, me, point);
      this.target = follow(this.target, this.currentState);
    },
);
wrap(
  qzConnectionHandler.prototype,
  'isOutlineConnectEvent',
  previous =>
    function (me) {
      // Asked before the update has ended
      this.target = follow(this.target, this.currentState);
      return isOutlineMeant(this.target, this.marker.highlight, me, () => previous.call(this, me));
    },
);

wrap(
  qzEdgeHandler.prototype,
  'updatePreviewState',
  previous =>
    function (edge, point, terminalState, me) {
      this.target = follow(this.target, terminalState);
      previous.call(this, edge, point, terminalState, me);
    },
);
wrap(
  qzEdgeHandler.prototype,
  'isOutlineConnectEvent',
  previous =>
    function (me) {
      return isOutlineMeant(this.target, this.marker!.highlight, me, () => previous.call(this, me));
    },
);

/** The style that a shape gives the edges drawn from it. */
const getNewEdgeStyle = (source: qzCellState | null): StyleMap => {
  try {
    const style = JSON.parse(source?.style['newEdgeStyle'] ?? '{}');
    return typeof style === 'object' && style !== null ? style : {};
  } catch {
    // The text comes with the shape. It must not keep the user from connecting.
    return {};
  }
};

/** The preview looks as the edge will: that takes its style from here. */
wrapInGraph(
  qzConnectionHandler.prototype,
  'createEdgeState',
  () =>
    function () {
      const { graph } = this;
      const edge = graph.createEdge(null, null, null, null, null, graph.createCurrentEdgeStyle());
      const style = { ...graph.getCellStyle(edge), ...graph.getNewEdgeStyle(), ...getNewEdgeStyle(this.previous) };
      return new qzCellState(graph.view, edge, graph.postProcessCellStyle(edge, style));
    },
);
