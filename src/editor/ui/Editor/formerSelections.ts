import { qzChildChange, qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { qzUndoManager } from '../../../core/util/qzUndoManager';
import type { Graph } from '../../graph';

/** What was selected when an edit began, and once it was done. */
interface Selections {
  before: qzCell[];
  after: qzCell[];
}

/** Selections that an undo or a redo has made of all that changed in a step for which nothing was selected. */
const chosenByNobody = new WeakSet<qzCell[]>();

/**
 * What the user has selected. Who tries another layout for the page after an undo doesn't mean the cells alone that the
 * first one had moved.
 */
export const getChosenCells = ({ selectionModel: { cells } }: Graph): qzCell[] =>
  chosenByNobody.has(cells) ? [] : [...cells];

/** The cells that hold the given ones, however deep. */
const findHolders = (cells: Iterable<qzCell>): Set<qzCell> => {
  const holders = new Set<qzCell>();
  for (const cell of cells) {
    for (let next = cell.parent; next && !holders.has(next); next = next.parent) holders.add(next);
  }
  return holders;
};

/** All that a step has changed, but for containers that have only grown with what is in them. */
const getChangedCells = (graph: Graph, { changes }: qzUndoableEdit): qzCell[] => {
  const cells = graph.getSelectionCellsForChanges(changes);
  const holders = findHolders(cells);
  const own = new Set(graph.getSelectionCellsForChanges(changes, change => change instanceof qzGeometryChange));
  return cells.filter(cell => !holders.has(cell) || own.has(cell));
};

/**
 * The cells that a step is about once it was undone or redone: those of its changes that the user had selected for it or by
 * it. Much else changes with these: lines follow them, neighbours make room, containers grow. Who deletes or moves what is
 * selected after an undo doesn't mean that.
 */
function getConcernedCells(graph: Graph, edit: qzUndoableEdit, [from, to]: [qzCell[], qzCell[]]): qzCell[] {
  const exists = (cell: qzCell): boolean => graph.model.contains(cell);
  // What was selected has gone with the step: the user goes on from where he was.
  if (from.length > 0 && !from.some(exists)) return to.filter(exists);
  const changed = new Set(graph.getSelectionCellsForChanges(edit.changes));
  const hasCome = (change: unknown): boolean =>
    change instanceof qzChildChange && (change.parent === null || change.previous === null);
  const come = new Set(edit.changes.filter(hasCome).map(change => (change as qzChildChange).child));
  const holders = findHolders(changed);
  for (const concerned of [come, changed, holders]) {
    for (const selected of [from, to]) {
      if (selected.some(cell => exists(cell) && concerned.has(cell))) return selected.filter(exists);
    }
  }
  return getChangedCells(graph, edit);
}

/** Undo and redo lead back to what was selected for the step, and show it. */
export function restoreSelections(graph: Graph, manager: qzUndoManager): void {
  const selections = new WeakMap<qzUndoableEdit, Selections>();
  let current: qzCell[] | null = null;
  graph.model.addListener(qzEvent.BEFORE_EDIT, () => {
    current = getChosenCells(graph);
  });
  manager.addListener(qzEvent.ADD, (_sender, event: qzEventObject) => {
    const entry: Selections = { before: current ?? getChosenCells(graph), after: getChosenCells(graph) };
    current = null;
    selections.set(event.getProperty('edit'), entry);
    // Some select what they have added or dragged right after the edit
    queueMicrotask(() => {
      entry.after = getChosenCells(graph);
    });
  });
  const show = (edit: qzUndoableEdit, isUndo: boolean): void => {
    const { before, after } = selections.get(edit) ?? { before: [], after: [] };
    const concerned = getConcernedCells(graph, edit, isUndo ? [after, before] : [before, after]);
    // Keys are for the first cell: a shape that has come back, not one of its lines.
    const shown = concerned
      .filter(cell => graph.view.getState(cell))
      .sort((one, other) => Number(one.edge) - Number(other.edge));
    if (!shown.length) return;
    graph.scrollCellToVisible(shown[0]);
    graph.setSelectionCells(shown);
    if (!before.length && !after.length) chosenByNobody.add(graph.selectionModel.cells);
  };
  manager.addListener(qzEvent.UNDO, (_sender, event) => show(event.getProperty('edit'), true));
  manager.addListener(qzEvent.REDO, (_sender, event) => show(event.getProperty('edit'), false));
}
