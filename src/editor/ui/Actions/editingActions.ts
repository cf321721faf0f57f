import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { defineActions } from './defineActions';

/** Between the content of a group that is entered and the edge of the canvas. */
const GROUP_MARGIN = 20;
/** What locking switches over together. "locked" is its opposite. */
const freedoms = ['movable', 'resizable', 'rotatable', 'deletable', 'editable', 'connectable'];
const isFree = (graph: Graph, cell: qzCell): boolean => String(graph.getCurrentCellStyle(cell).editable ?? 1) === '1';

/** A band locks a group or a table with all that it holds. Whoever unlocks it by a click means all of that, too. */
const getLockedParts = (graph: Graph, cell: qzCell): qzCell[] =>
  graph.isTransparentState(graph.view.getState(cell)) || graph.isTable(cell)
    ? graph.model.getDescendants(cell).filter(part => !isFree(graph, part))
    : [];

function deleteSelection(graph: Graph, withEdges: boolean): void {
  // Undo brings back what was typed, too.
  graph.stopEditing(false);
  graph.escape();
  const parents = graph.deleteCells(graph.getDeletableCells(graph.getSelectionCells()), withEdges);
  if (parents?.length) graph.setSelectionCells(parents);
}

function deleteLabels(graph: Graph): void {
  transaction(graph.model, () => {
    for (const cell of graph.getEditableCells(graph.getSelectionCells())) graph.cellLabelChanged(cell, '');
  });
}

/** Selects in the group that is entered, or else in all layers that are shown and not locked. */
function selectEverywhere(graph: Graph, select: (parent: qzCell) => void): void {
  const { model } = graph;
  const group = graph.getCurrentRoot();
  const layers = (model.getChildren(model.getRoot()) ?? []).filter(
    layer => model.isVisible(layer) && !graph.isCellLocked(layer),
  );
  const cells = (group ? [group] : layers).flatMap(parent => {
    graph.clearSelection();
    select(parent);
    return graph.getSelectionCells();
  });
  graph.setSelectionCells(cells);
}

defineActions(({ ui, graph }) => ({
  undo: () => ui.undo(),
  redo: () => ui.redo(),

  /** With Shift, only empties the labels; with Control, Meta or Alt, connected edges go too. */
  delete: (trigger, evt) => {
    const event = trigger ?? evt;
    if (event && qzEvent.isShiftDown(event)) deleteLabels(graph);
    else deleteSelection(graph, !!event && (event.ctrlKey || event.metaKey || event.altKey));
  },
  deleteAll: () => deleteSelection(graph, true),
  deleteLabels: () => deleteLabels(graph),

  duplicate: () => {
    try {
      graph.setSelectionCells(graph.duplicateCells());
      graph.scrollCellToVisible(graph.getSelectionCell()!);
    } catch (error) {
      ui.handleError(error);
    }
  },

  edit: () => {
    if (graph.isEnabled()) graph.startEditingAtCell();
  },

  lockUnlock: {
    isSelected: () => !graph.isSelectionEmpty() && !isFree(graph, graph.getSelectionCell()!),
    run: () => {
      const selected = graph.getSelectionCells();
      if (!selected.length) return;
      const willLock = isFree(graph, selected[0]);
      const cells = willLock
        ? selected
        : [...new Set(selected.flatMap(cell => [cell, ...getLockedParts(graph, cell)]))];
      transaction(graph.model, () => {
        for (const key of freedoms) graph.setCellStyles(key, willLock ? 0 : 1, cells);
        graph.setCellStyles('locked', willLock ? 1 : 0, cells);
      });
    },
  },

  selectVertices: () => selectEverywhere(graph, parent => graph.selectVertices(parent, true)),
  selectEdges: () => selectEverywhere(graph, parent => graph.selectEdges(parent)),
  selectAll: () => {
    if (graph.isEditing()) document.execCommand('selectAll');
    else selectEverywhere(graph, parent => graph.selectAll(parent));
  },
  selectNone: () => graph.clearSelection(),
  selectConnections: () => {
    const cells = graph.getSelectionCells();
    graph.setSelectionCells([...new Set(cells.flatMap(cell => graph.getEdges(cell)))]);
  },

  group: () => {
    if (!graph.isEnabled()) return;
    let cells = qzUtils.sortCells([...graph.getSelectionCells()], true);
    if (cells.length === 1) {
      if (!graph.isTable(cells[0]) && !graph.isTableRow(cells[0])) graph.setCellStyles('container', '1', cells);
      return;
    }
    cells = graph.getCellsForGroup(cells);
    if (cells.length > 1) graph.setSelectionCell(graph.groupCells(null, 0, cells));
  },

  ungroup: () => {
    if (!graph.isEnabled()) return;
    const { model } = graph;
    const remembered = graph.getEditableCells(graph.getSelectionCells());
    const cells = transaction(model, () => {
      const released = graph.ungroupCells();
      for (const cell of remembered) {
        if (!model.contains(cell)) continue;
        if (model.isVertex(cell) && model.getChildCount(cell) === 0) graph.setCellStyles('container', '0', [cell]);
        released.push(cell);
      }
      return released;
    });
    if (cells.length) graph.setSelectionCells(cells);
  },

  removeFromGroup: () => {
    if (!graph.isEnabled()) return;
    const cells = graph.getSelectionCells().filter(cell => !graph.isTableRow(cell) && !graph.isTableCell(cell));
    if (!cells.length) return;
    graph.removeCellsFromParent(cells);
    graph.scrollCellToVisible(cells[0]);
  },

  enterGroup: () => {
    graph.enterGroup();
    const content = graph.getGraphBounds().clone();
    content.grow(GROUP_MARGIN);
    graph.scrollRectToVisible(content);
  },
  exitGroup: () => graph.exitGroup(),
  home: () => {
    graph.view.setCurrentRoot(null);
  },

  collapse: () => {
    graph.foldCells(true, false, null, true);
  },
  expand: () => {
    graph.foldCells(false, false, null, true);
  },
}));
