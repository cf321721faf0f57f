/*
 * Lets a life line grow with the bars on it. The room for bars has no lower end, a bar dragged out
 * below stays a child of the line, and a rule then raises the line's height once a bar ends beyond
 * it. Life lines that are rotated keep the usual behavior.
 */
import { wrap } from '../../core/compose';
import { qzGraphHandler } from '../../core/handler/qzGraphHandler';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import { Graph } from '../graph';
import { addRule } from '../graph/rules';
import { wrapInGraph } from '../graph/wrapInGraph';

/** How far a life line goes on below its last bar. */
const REST = 10;

const isLifeLine = (graph: Graph, cell: qzCell | null): boolean =>
  graph.model.isVertex(cell) &&
  graph.getCurrentCellStyle(cell)['shape'] === 'umlLifeline' &&
  graph.getCellRotation(cell!) === 0;

/** Bars can be moved down beyond the end of their life line, which then grows. */
wrap(
  Graph.prototype,
  'findRoomInParent',
  previous =>
    function (cell) {
      const room = previous.call(this, cell);
      return room && isLifeLine(this, cell.parent) ? { ...room, bottom: Number.POSITIVE_INFINITY } : room;
    },
);

addRule((graph, former) => {
  const { model } = graph;
  for (const bar of former.geometries.keys()) {
    const lifeLine = bar.parent;
    if (!bar.vertex || !bar.geometry || bar.geometry.relative || !lifeLine || !model.contains(bar)) continue;
    const before = former.getGeometry(bar);
    const bottom = bar.geometry.y + bar.geometry.height;
    // Only a bar whose lower edge went down counts, so a new bar or one moved up leaves the height
    // alone.
    if (!before || bottom <= before.y + before.height || !isLifeLine(graph, lifeLine)) continue;
    if (bottom <= lifeLine.geometry!.height || graph.isCellLocked(lifeLine)) continue;
    // A bar at y = 280 with a height of 40 ends at 320, so a line of 300 becomes 330.
    model.setGeometry(lifeLine, Object.assign(lifeLine.geometry!.clone(), { height: bottom + REST }));
  }
});

wrapInGraph(
  qzGraphHandler.prototype,
  'shouldRemoveCellsFromParent',
  previous =>
    function (parent, cells, event) {
      if (!previous.call(this, parent, cells, event)) return false;
      const { graph } = this;
      const state = isLifeLine(graph, parent) ? graph.view.getState(parent) : null;
      if (!state) return true;
      const { x, y } = graph.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
      // The lower side is left out on purpose of the rule above: a pointer below the line does not
      // take the bar off it.
      return x < state.x || x > state.x + state.width || y < state.y;
    },
);
