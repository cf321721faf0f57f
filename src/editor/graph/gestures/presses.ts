import { wrap } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { dragPressedEdge, type EdgePress, noteEdgePress } from '../edges/edgePresses';
import { Graph } from '../Graph';
import { pressTableLine } from './borderPresses';

/** Presses that mean a part of what they are on: they are looked at before any handler takes them. */
const watchPresses = (graph: Graph): void => {
  let edgePress: EdgePress | null = null;
  const listen = (name: string, handle: (me: qzMouseEvent) => void): void =>
    graph.addListener(name, (_sender, event) => handle(event.getProperty('event')));

  listen(qzEvent.MOUSE_DOWN, me => {
    edgePress = null;
    if (!graph.isEnabled() || !graph.targetPress.enabled) return;
    pressTableLine(graph, me);
    edgePress = noteEdgePress(graph, me);
  });
  listen(qzEvent.MOUSE_MOVE, me => {
    if (!edgePress || me.isConsumed()) return;
    const { x, y } = edgePress.point;
    const reach = graph.getTolerance(me.getEvent());
    if (Math.abs(me.getGraphX() - x) <= reach && Math.abs(me.getGraphY() - y) <= reach) return;
    dragPressedEdge(graph, edgePress);
    edgePress = null;
  });
  // A second finger ends the press too: it zooms, and the first one no longer means the edge.
  for (const end of [qzEvent.MOUSE_UP, qzEvent.ESCAPE]) {
    graph.addListener(end, () => {
      edgePress = null;
    });
  }
};

wrap(
  Graph.prototype,
  'createHandlers',
  previous =>
    function () {
      previous.call(this);
      watchPresses(this);
    },
);
