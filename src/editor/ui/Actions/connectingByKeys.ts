import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { getName } from '../describeSelection';
import { hasOneVertex } from './conditions';
import { canAddCells, defineActions } from './defineActions';

/** The side of a shape on which another one lies. */
function findDirection(graph: Graph, source: qzCell, target: qzCell): string {
  const [from, to] = [source, target].map(cell => graph.view.getState(cell));
  const dx = from && to ? to.getCenterX() - from.getCenterX() : 0;
  const dy = from && to ? to.getCenterY() - from.getCenterY() : 0;
  if (Math.abs(dx) > Math.abs(dy)) return dx > 0 ? qzConstants.DIRECTION_EAST : qzConstants.DIRECTION_WEST;
  return dy < 0 ? qzConstants.DIRECTION_NORTH : qzConstants.DIRECTION_SOUTH;
}

/**
 * Lines between any two shapes without a pointer: the command begins one at the selected shape and, called again, leads
 * it to the shape that is selected by then.
 */
defineActions(({ ui, graph }) => {
  let source: qzCell | null = null;
  graph.addListener(qzEvent.ESCAPE, () => {
    source = null;
  });

  return {
    connectShapes: {
      keys: 'Alt+Shift+J',
      isAvailable: hasOneVertex,
      run: () => {
        const cell = graph.getSelectionCount() === 1 ? graph.getSelectionCell()! : null;
        if (!cell || !graph.model.isVertex(cell) || !graph.isCellConnectable(cell) || !canAddCells(graph)) return;
        // The shape may have been deleted since, or lie on another page
        if (!source || source === cell || !graph.view.getState(source)) {
          source = cell;
          ui.announce(qzResources.get('lineBegun', [getName(graph, cell)]));
          return;
        }
        if (!graph.isEdgeValid(null, source, cell)) return;
        const direction = findDirection(graph, source, cell);
        const edges = graph.connectVertex(source, direction, graph.defaultEdgeLength, null, false, false, cell);
        source = null;
        // The line may get its text at once
        graph.setSelectionCells(edges);
      },
    },
  };
});
