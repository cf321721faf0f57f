import { qzGraphHandler } from '../../../core/handler/qzGraphHandler';
import { qzPopupMenuHandler } from '../../../core/handler/qzPopupMenuHandler';
import { qzSelectionCellsHandler } from '../../../core/handler/qzSelectionCellsHandler';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../Graph';
import { wrapInGraph } from '../wrapInGraph';

/** The table of a selected row or cell shows its handles too. */
wrapInGraph(
  qzSelectionCellsHandler.prototype,
  'getHandledSelectionCells',
  previous =>
    function () {
      const { graph } = this;
      const handled = new Set<qzCell>();
      for (const cell of previous.call(this)) {
        // What lies in a layer is part of no table, as most of thousands of selected cells
        const table = cell.parent?.vertex ? graph.getTableOf(cell) : null;
        if (table) handled.add(table);
        handled.add(cell);
      }
      return [...handled];
    },
);

// What a drag moves: cells of tables their row, parts of shapes the whole shape

const isSelectedPart = (graph: Graph, cell: qzCell, isKind: (cell: qzCell) => boolean): boolean =>
  graph.isCellSelected(cell) && isKind.call(graph, cell);

wrapInGraph(
  qzGraphHandler.prototype,
  'getCells',
  previous =>
    function (initialCell, ...rest) {
      const { graph } = this;
      const { model } = graph;
      const isCell = graph.isTableCell(initialCell);
      const isRow = graph.isTableRow(initialCell);
      const moved = previous.call(this, initialCell, ...rest).map(cell => {
        if (isCell && isSelectedPart(graph, cell, graph.isTableCell)) return model.getParent(cell)!;
        return isRow && isSelectedPart(graph, cell, graph.isTableRow) ? cell : graph.getCompositeParent(cell);
      });
      return [...new Set(moved)];
    },
);

wrapInGraph(
  qzGraphHandler.prototype,
  'start',
  previous =>
    function (pressed, x, y, cells) {
      const { graph } = this;
      let cell = pressed;
      if (!isSelectedPart(graph, cell, graph.isTableCell)) {
        if (graph.isTableCell(cell)) cell = graph.model.getParent(cell)!;
        if (!isSelectedPart(graph, cell, graph.isTableRow)) cell = graph.getCompositeParent(cell);
      }
      previous.call(this, cell, x, y, cells);
    },
);

/**
 * Only a drop elsewhere takes rows and cells out of their table, and ports off their shape. The titles of a pool still
 * belong to all its lanes.
 */
wrapInGraph(
  qzGraphHandler.prototype,
  'shouldRemoveCellsFromParent',
  previous =>
    function (parent, cells, event) {
      const { graph } = this;
      const isBound = (cell: qzCell): boolean =>
        graph.isTablePart(cell) || (graph.model.isVertex(cell) && graph.getCellGeometry(cell)?.relative === true);
      return !cells.some(isBound) && previous.call(this, graph.getDividedShape(parent) ?? parent, cells, event);
    },
);

/** Whether the user means the whole parent by this cell, and not one of the things in a container. */
const isPiece = (graph: Graph, cell: qzCell): boolean => {
  const isAttached = !graph.model.isEdge(cell) && graph.getCellGeometry(cell)?.relative === true;
  return isAttached || !graph.isContainer(graph.model.getParent(cell)) || graph.isPart(cell);
};

/** Presses and releases select what lies directly in a container, and the whole of everything else. */
wrapInGraph(
  qzGraphHandler.prototype,
  'isPropagateSelectionCell',
  previous =>
    function (cell, immediate, me) {
      const { graph } = this;
      const { model } = graph;
      const parent = model.getParent(cell)!;
      if (immediate) return isPiece(graph, cell) && !model.isEdge(parent) && !graph.isSiblingSelected(cell);
      const table = graph.getTableOf(cell);
      if (!table || table === cell) {
        return (isPiece(graph, cell) || graph.isCellSelected(parent)) && previous.call(this, cell, immediate, me);
      }
      const isToggle = graph.isToggleEvent(me.getEvent());
      return (
        !graph.selectionCellsHandler.isHandled(table) ||
        (graph.isCellSelected(table) && isToggle) ||
        (graph.isCellSelected(cell) && !isToggle) ||
        (graph.isTableCell(cell) && graph.isCellSelected(parent))
      );
    },
);

/** The context menu is for something selected around the pointer, else for as much of the table as is on view. */
wrapInGraph(
  qzPopupMenuHandler.prototype,
  'getCellForPopupEvent',
  previous =>
    function (me) {
      const { graph } = this;
      const { model } = graph;
      let cell = previous.call(this, me);
      if (!cell || !graph.view.getState(model.getParent(cell))) return cell;
      const root = graph.getCurrentRoot();
      let isSelectionMet = graph.isCellSelected(cell);
      for (let next = model.getParent(cell); next && next !== root && (model.isVertex(next) || model.isEdge(next)); ) {
        const isSelected = graph.isCellSelected(next);
        if (isSelected || (!isSelectionMet && graph.isTablePart(cell))) cell = next;
        isSelectionMet ||= isSelected;
        next = model.getParent(next);
      }
      return cell;
    },
);
