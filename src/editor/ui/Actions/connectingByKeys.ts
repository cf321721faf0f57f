import type { qzCell } from '../../../core/model/qzCell';
import { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { redirect } from '../../shapes/redirectedMessages';
import { getName } from '../describeSelection';
import { defineActions } from './defineActions';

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
 * it to the shape that is selected by then. Begun at a line, it leads that one to another shape.
 */
defineActions(({ ui, graph }) => {
  const { model } = graph;
  let begun: qzCell | null = null;
  graph.addListener(qzEvent.ESCAPE, () => {
    begun = null;
  });

  const begin = (cell: qzCell): void => {
    const isEdge = model.isEdge(cell);
    if (!(isEdge ? graph.isCellEditable(cell) : graph.isCellConnectable(cell))) return;
    begun = cell;
    const source = isEdge ? model.getTerminal(cell, true) : cell;
    ui.announce(qzResources.get('lineBegun', [getName(graph, source)]));
  };

  const lead = (start: qzCell, target: qzCell): void => {
    const isEdge = model.isEdge(start);
    const source = isEdge ? model.getTerminal(start, true) : start;
    if (!graph.isCellConnectable(target) || !graph.isEdgeValid(isEdge ? start : null, source, target)) return;
    begun = null;
    // The line may get its text at once
    if (isEdge) {
      const state = graph.view.getState(start);
      if (state && model.getTerminal(start, false) !== target) {
        const height = state.absolutePoints!.at(-1)!.y;
        redirect(state, { isSource: false, terminal: graph.view.getState(target), pin: null, height }, () =>
          graph.connectCell(start, target, false, new qzConnectionConstraint()),
        );
      }
      graph.setSelectionCell(start);
    } else {
      graph.setSelectionCells(graph.connectNext(start, findDirection(graph, start, target), { target }));
    }
  };

  return {
    connectShapes: {
      keys: 'Alt+Shift+J',
      isAvailable: ({ canAdd }) => canAdd && graph.getSelectionCount() === 1,
      run: () => {
        const cell = graph.getSelectionCell()!;
        // What was begun may have been deleted since, or lie on another page
        const isBegun = begun && begun !== cell && graph.view.getState(begun);
        if (isBegun && model.isVertex(cell)) lead(begun!, cell);
        else begin(cell);
      },
    },
  };
});
