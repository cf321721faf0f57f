/*
 * Registers the commands for undoing, deleting, duplicating, locking, selecting, grouping and
 * folding. Each command pairs a test of the current situation with a run that reads the selection
 * afresh from the graph. Helpers shared by several commands sit above the registration: isFree
 * decides both the tick of the lock command and its direction, and selectEverywhere serves the
 * three commands that select by kind. Commands that change several cells in steps wrap them in a
 * transaction, so that they count as one change.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import type { EditorUi } from '../EditorUi/EditorUi';
import { hasOneCell, hasRemovable, hasSelection, type Situation } from './conditions';
import { defineActions } from './defineActions';

/** Between the content of a group that is entered and the edge of the canvas. */
const GROUP_MARGIN = 20;
/** What locking switches over together. "locked" is its opposite. */
const freedoms = ['movable', 'resizable', 'rotatable', 'deletable', 'editable', 'connectable'];
/**
 * A style without the key counts as free, and String makes the number 1 and the text '1' equal.
 */
const isFree = (graph: Graph, cell: qzCell): boolean => String(graph.getCurrentCellStyle(cell).editable ?? 1) === '1';

/** A band locks a group or a table with all that it holds. Whoever unlocks it by a click means all of that, too. */
const getLockedParts = (graph: Graph, cell: qzCell): qzCell[] =>
  graph.isTransparentState(graph.view.getState(cell)) || graph.isTable(cell)
    ? graph.model.getDescendants(cell).filter(part => !isFree(graph, part))
    : [];

/**
 * Cells that may not be deleted are left out, and the parents that deleteCells hands back become
 * the new selection, if there are any.
 */
function deleteSelection(ui: EditorUi, withEdges: boolean): void {
  const { graph } = ui.editor;
  graph.escape();
  const cells = graph.getDeletableCells(graph.getSelectionCells());
  const parents = graph.deleteCells(cells, withEdges);
  if (parents?.length) graph.setSelectionCells(parents);
}

/** Selects in the group that is entered, or else in all layers that are shown and not locked. */
function selectEverywhere(graph: Graph, select: (parent: qzCell) => void): void {
  const { model } = graph;
  const group = graph.getCurrentRoot();
  const layers = (model.getChildren(model.getRoot()) ?? []).filter(
    layer => model.isVisible(layer) && !graph.isCellLocked(layer),
  );
  const parents = group ? [group] : layers;
  // Each parent starts from an empty selection, whose result is collected before the next parent
  // replaces it. With exactly one parent the last call has already left the right selection; with
  // none, the empty list clears it.
  const cells = parents.flatMap(parent => {
    graph.clearSelection();
    select(parent);
    return graph.getSelectionCells();
  });
  if (parents.length !== 1) graph.setSelectionCells(cells);
}

const isInGroup = (graph: Graph, cell: qzCell): boolean => graph.model.isVertex(graph.model.getParent(cell));
/**
 * One vertex that is not yet in the wanted state and may be folded is enough to offer the command.
 */
const canFold = ({ isEnabled, vertices, graph }: Situation, collapse: boolean): boolean =>
  isEnabled && vertices.some(cell => graph.isCellCollapsed(cell) !== collapse && graph.isCellFoldable(cell, collapse));
/** Cells of different lanes can't be grouped: a group lies in one of them. */
const haveSiblings = (cells: qzCell[]): boolean => new Set(cells.map(cell => cell.parent)).size < cells.length;

defineActions(({ ui, graph, actions }) => ({
  undo: { keys: 'Ctrl+Z', isAvailable: ({ isEnabled }) => isEnabled && ui.canUndo(), run: () => ui.undo() },
  redo: {
    keys: ['Ctrl+Shift+Z', 'Ctrl+Y'],
    isAvailable: ({ isEnabled }) => isEnabled && ui.canRedo(),
    run: () => ui.redo(),
  },

  /** With Shift, only empties the labels; with Control, Meta or Alt, connected edges go too. */
  delete: {
    keys: ['Delete', 'Backspace'],
    isAvailable: hasRemovable,
    run: (trigger, evt) => {
      // The event that triggered the command comes first, the second argument stands in for it,
      // and without either this is a plain delete. Shift is tested before the other keys, so Shift
      // with Control still only empties labels.
      const event = trigger ?? evt;
      if (event && qzEvent.isShiftDown(event)) actions.get('deleteLabels')!.funct();
      else deleteSelection(ui, !!event && (event.ctrlKey || event.metaKey || event.altKey));
    },
  },
  deleteAll: {
    keys: ['Ctrl+Delete', 'Ctrl+Backspace'],
    isAvailable: hasRemovable,
    run: () => deleteSelection(ui, true),
  },
  deleteLabels: {
    keys: ['Shift+Delete', 'Shift+Backspace'],
    change: cells =>
      transaction(graph.model, () => {
        for (const cell of cells) graph.removeLabel(cell);
      }),
  },

  duplicate: {
    keys: 'Ctrl+D',
    isAvailable: hasRemovable,
    run: () => {
      graph.stopEditing(false);
      graph.selectAndShow(graph.duplicateCells());
    },
  },

  edit: {
    keys: ['F2', 'Enter'],
    isAvailable: hasOneCell,
    run: () => {
      graph.escape();
      graph.startEditingAtCell();
    },
  },

  lockUnlock: {
    keys: 'Ctrl+L',
    isAvailable: hasSelection,
    // The first test has to come first: it guarantees the selected cell that isFree needs.
    isSelected: () => !graph.isSelectionEmpty() && !isFree(graph, graph.getSelectionCell()!),
    run: () => {
      const selected = graph.getSelectionCells();
      graph.stopEditing(false);
      // The first selected cell decides for all, so a mixed selection ends up in one common state
      // instead of each cell being flipped.
      const willLock = isFree(graph, selected[0]);
      // Locking touches just the selected cells, while unlocking also gathers locked parts inside
      // them. The Set removes a part that is found twice, for example because it is selected
      // together with its group.
      const cells = willLock
        ? selected
        : [...new Set(selected.flatMap(cell => [cell, ...getLockedParts(graph, cell)]))];
      transaction(graph.model, () => {
        for (const key of freedoms) graph.setCellStyles(key, willLock ? 0 : 1, cells);
        graph.setCellStyles('locked', willLock ? 1 : 0, cells);
      });
    },
  },

  selectVertices: {
    keys: 'Ctrl+Shift+I',
    run: () => selectEverywhere(graph, parent => graph.selectVertices(parent, true)),
  },
  selectEdges: { keys: 'Ctrl+Shift+E', run: () => selectEverywhere(graph, parent => graph.selectEdges(parent)) },
  selectAll: {
    keys: 'Ctrl+A',
    run: () => {
      // While a label is edited, the shortcut has to select its text, not the cells.
      if (graph.isEditing()) document.execCommand('selectAll');
      else selectEverywhere(graph, parent => graph.selectAll(parent));
    },
  },
  selectNone: {
    keys: 'Ctrl+Shift+A',
    run: () => graph.clearSelection(),
  },
  selectConnections: {
    isAvailable: ({ hasSelection }) => hasSelection,
    run: () => {
      const cells = graph.getSelectionCells();
      // An edge between two selected cells is found from both ends; the Set keeps it once.
      graph.setSelectionCells([...new Set(cells.flatMap(cell => graph.getEdges(cell)))]);
    },
  },

  group: {
    keys: 'Ctrl+G',
    // Several cells need at least two with a common parent: parents A, A and B make 2 < 3, but A
    // and B make 2 < 2 and fail. A single vertex passes if it is neither a table nor a container
    // yet.
    isAvailable: ({ isEnabled, cells, vertices, selection: { table, row, cell } }) =>
      isEnabled &&
      !row &&
      !cell &&
      (cells.length > 1 ? haveSiblings(cells) : vertices.length === 1 && !table && !graph.isContainer(vertices[0])),
    run: () => {
      // Sorting a copy keeps the order of the array that the graph handed out.
      let cells = qzUtils.sortCells([...graph.getSelectionCells()], true);
      if (cells.length === 1) {
        // A single cell isn't wrapped in a new group but becomes a container itself.
        if (!graph.isTable(cells[0]) && !graph.isTableRow(cells[0])) graph.setCellStyles('container', '1', cells);
        return;
      }
      cells = graph.getCellsForGroup(cells);
      if (cells.length > 1) graph.setSelectionCell(graph.groupCells(null, 0, cells));
    },
  },

  ungroup: {
    keys: 'Ctrl+Shift+U',
    isAvailable: ({ isEnabled, vertices }) =>
      isEnabled &&
      vertices.some(cell => (graph.model.getChildCount(cell) > 0 || graph.isContainer(cell)) && graph.canUngroup(cell)),
    run: () => {
      const { model } = graph;
      // Has to be read before ungrouping, which can take groups out of the model; the loop then
      // skips those that are gone.
      const remembered = graph.getEditableCells(graph.getSelectionCells());
      const cells = transaction(model, () => {
        const released = graph.ungroupCells();
        for (const cell of remembered) {
          if (!model.contains(cell)) continue;
          const isEmpty = model.isVertex(cell) && model.getChildCount(cell) === 0;
          // A container without children has nothing to release, so ungrouping it means taking
          // away its container style. It stays in the model and is selected with the released
          // cells.
          if (isEmpty && graph.canUngroup(cell)) graph.setCellStyles('container', '0', [cell]);
          released.push(cell);
        }
        return released;
      });
      if (cells.length) graph.setSelectionCells(cells);
    },
  },

  removeFromGroup: {
    isAvailable: ({ isEnabled, cells, selection }) =>
      isEnabled && !selection.row && !selection.cell && cells.some(cell => isInGroup(graph, cell)),
    run: () => {
      const cells = graph.getSelectionCells().filter(cell => !graph.isTablePart(cell));
      // If only table parts were selected, nothing is left to move, and cells[0] below would be
      // undefined.
      if (!cells.length) return;
      graph.removeCellsFromParent(cells);
      graph.scrollCellToVisible(cells[0]);
    },
  },

  enterGroup: {
    keys: 'Ctrl+Shift+End',
    isAvailable: ({ vertices }) => vertices.length === 1 && graph.isValidRoot(vertices[0]),
    run: () => {
      graph.enterGroup();
      // grow changes the rectangle in place, so it works on a clone and not on the bounds of the
      // graph.
      const content = graph.getGraphBounds().clone();
      content.grow(GROUP_MARGIN);
      graph.scrollRectToVisible(content);
    },
  },
  exitGroup: {
    keys: 'Ctrl+Shift+Home',
    isAvailable: () => graph.view.currentRoot !== null,
    run: () => graph.exitGroup(),
  },
  home: {
    keys: 'Shift+Home',
    isAvailable: () => graph.view.currentRoot !== null,
    run: () => {
      // Null leaves all nested groups in one step.
      graph.view.setCurrentRoot(null);
    },
  },

  collapse: {
    keys: 'Ctrl+Home',
    isAvailable: situation => canFold(situation, true),
    run: () => {
      graph.foldCells(true, false, null, true);
    },
  },
  expand: {
    keys: 'Ctrl+End',
    isAvailable: situation => canFold(situation, false),
    run: () => {
      graph.foldCells(false, false, null, true);
    },
  },
}));
