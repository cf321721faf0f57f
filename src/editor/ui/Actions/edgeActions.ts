/*
 * Registers four commands for reshaping lines: two act on a single waypoint, two strip waypoints
 * or fixed anchors from whole sets of edges. The first two depend on state that the context menu
 * leaves behind, either the trigger position or the handler and index stored on the action, and do
 * nothing without it. The other two go through onEdges, which turns the selection into editable
 * edges and changes them in one transaction.
 */
import { qzEdgeHandler } from '../../../core/handler/qzEdgeHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { Action } from '../Action';
import { hasCells, hasEdges, hasOneCell } from './conditions';
import { defineActions } from './defineActions';

/** The context menu tells the command for removing a waypoint which one it was opened on. */
interface WaypointAction extends Action {
  handler?: qzEdgeHandler | null;
  index?: number;
}

defineActions(({ graph, actions }) => {
  const { model } = graph;

  /** Changes the selected edges and those that lead to selected cells. */
  const onEdges =
    (change: (edge: qzCell) => void) =>
    (cells: qzCell[]): void => {
      // The filter drops the vertices that were selected along with the edges; the Set below has
      // an edge that turns up twice changed just once.
      const edges = graph.getEditableCells(graph.addAllEdges(cells)).filter(cell => model.isEdge(cell));
      transaction(model, () => new Set(edges).forEach(change));
    };

  return {
    addWaypoint: {
      isAvailable: hasOneCell,
      change: ([cell]) => {
        const handler = model.isEdge(cell) ? graph.selectionCellsHandler.getHandler(cell) : null;
        const { triggerX, triggerY } = graph.popupMenuHandler;
        if (!(handler instanceof qzEdgeHandler) || triggerX == null || triggerY == null) return;
        const { scale, translate } = graph.view;
        let { x, y } = translate;
        // The point is stored relative to the edge's parent, so the positions of all enclosing
        // vertices add up, until a parent that is no vertex, such as a layer, ends the walk.
        for (let parent = model.getParent(cell); model.isVertex(parent); parent = model.getParent(parent)) {
          const geometry = graph.getCellGeometry(parent);
          if (!geometry) break;
          x += geometry.x;
          y += geometry.y;
        }
        // With scale 2, a translate of 10 and a parent at 40, a click at 200 gives 200 / 2 - 50 =
        // 50, which is then snapped and rounded.
        const place = (trigger: number, offset: number): number => Math.round(graph.snap(trigger / scale - offset));
        handler.addPointAt(handler.state, place(triggerX, x), place(triggerY, y));
      },
    },

    removeWaypoint: {
      isAvailable: hasOneCell,
      run: () => {
        const { handler, index } = actions.get('removeWaypoint') as WaypointAction;
        if (handler?.state && index !== undefined) handler.removePoint(handler.state, index);
      },
    },

    clearWaypoints: {
      keys: 'Alt+Shift+R',
      isAvailable: hasEdges,
      needs: hasCells,
      change: onEdges(edge => {
        const geometry = graph.getCellGeometry(edge)?.clone();
        if (!geometry) return;
        geometry.points = null;
        geometry.x = 0;
        geometry.y = 0;
        geometry.offset = null;
        model.setGeometry(edge, geometry);
      }),
    },

    clearAnchors: {
      isAvailable: hasEdges,
      change: onEdges(edge => {
        for (const key of ['exitX', 'exitY', 'entryX', 'entryY']) graph.setCellStyles(key, null, [edge]);
      }),
    },
  };
});
