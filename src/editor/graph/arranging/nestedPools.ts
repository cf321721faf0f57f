import { qzStackLayout } from '../../../core/layout/qzStackLayout';
import { getRotation } from '../../../core/layout/turnedContent';
import { qzCollapseChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { keepTurnedCorner } from '../../../core/util/turnedCorner';
import type { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';
import { getFreeRoom } from './freeRoom';
import { getLanes } from './lanes';
import { isMovable, moveBorder } from './poolBorders';

/** True when a lane has just been opened, whose room the last one got when it was folded. */
function isUnfolding(graph: Graph, lanes: qzCell[]): boolean {
  return graph.model.openEdit.changes.some(
    change =>
      change instanceof qzCollapseChange && lanes.includes(change.cell) && !graph.model.isCollapsed(change.cell),
  );
}

/**
 * A pool that is a lane itself stays as long as the other lanes are: the outer pool grows with it, and its last lane
 * takes what is free.
 */
function fitNestedPool(graph: Graph, pool: qzCell): void {
  const inner = getLanes(graph, pool);
  const outer = inner && getLanes(graph, pool.parent);
  if (!outer || outer.axis === inner.axis || !outer.cells.includes(pool)) return;
  const { place, size, end } = inner.axis;
  const container = pool.parent!;
  const former = container.geometry!;
  const title = graph.getActualStartSize(container, true);
  let missing = pool.geometry![size] - (former[size] - title[place] - title[size]);
  if (missing > 0 && isUnfolding(graph, inner.cells) && isMovable(graph, pool, end)) {
    const free = Math.min(missing, getFreeRoom(graph, pool, end));
    moveBorder(graph, pool, end, -free);
    missing -= free;
  }
  if (missing > 0) {
    const bounds = former.clone();
    bounds[size] += missing;
    keepTurnedCorner(bounds, former, getRotation(graph, container));
    graph.model.setGeometry(container, bounds);
    outer.layout.execute(container);
  } else if (missing < 0 && isMovable(graph, pool, end)) {
    moveBorder(graph, pool, end, -missing);
  }
}

wrapInGraph(
  qzStackLayout.prototype,
  'execute',
  previous =>
    function (parent) {
      previous.call(this, parent);
      fitNestedPool(this.graph, parent);
    },
);
