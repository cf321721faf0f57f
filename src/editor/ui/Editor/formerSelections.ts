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

/** Selections that an undo or a redo has made of all that changed in a step for which nothing of it was selected. */
const chosenByNobody = new WeakSet<qzCell[]>();

/**
 * What the user has selected. Who tries another layout for the page after an undo doesn't mean the cells alone that the
 * first one had moved.
 */
export const getChosenCells = ({ selectionModel: { cells } }: Graph): qzCell[] =>
  chosenByNobody.has(cells) ? [] : [...cells];

/** What is selected now, for later. */
const keepSelection = ({ selectionModel: { cells } }: Graph): qzCell[] => {
  const kept = [...cells];
  if (chosenByNobody.has(cells)) chosenByNobody.add(kept);
  return kept;
};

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
 * The selection that a step is about once it was undone or redone: that of its changes which the user had selected for it or
 * by it. Much else changes with these: lines follow them, neighbours make room, containers grow. Who deletes or moves what is
 * selected after an undo doesn't mean that. Null when nothing that has changed was selected.
 */
function findMeantSelection(graph: Graph, edit: qzUndoableEdit, [from, to]: [qzCell[], qzCell[]]): qzCell[] | null {
  const exists = (cell: qzCell): boolean => graph.model.contains(cell);
  const changed = new Set(graph.getSelectionCellsForChanges(edit.changes));
  // What was selected has gone with the step, or all that was changed, such as a new page: the user goes on from where he was.
  if ((from.length > 0 || changed.size === 0) && !from.some(exists)) return to;
  const hasCome = (change: unknown): boolean =>
    change instanceof qzChildChange && (change.parent === null || change.previous === null);
  const come = new Set(edit.changes.filter(hasCome).map(change => (change as qzChildChange).child));
  const isAmong = (cells: Set<qzCell>) => (cell: qzCell) => cells.has(cell);
  // A row may be deleted or dragged by one of its cells. That one is meant, not the rows that make way.
  const isWithin = (cells: Set<qzCell>) => (cell: qzCell) => {
    let holder = cell.parent;
    while (holder && !cells.has(holder)) holder = holder.parent;
    return holder !== null;
  };
  const relations = [isAmong(come), isWithin(come), isAmong(changed), isAmong(findHolders(changed)), isWithin(changed)];
  // Merging leaves one of the selected cells: all of them are meant once they are back
  const isPart = from.every(isAmong(new Set(to)));
  for (const isConcerned of relations) {
    for (const selected of isPart ? [to, from] : [from, to]) {
      if (selected.some(cell => exists(cell) && isConcerned(cell))) return selected;
    }
  }
  return null;
}

/** Undo and redo lead back to what was selected for the step, and show it. */
export function restoreSelections(graph: Graph, manager: qzUndoManager): void {
  const selections = new WeakMap<qzUndoableEdit, Selections>();
  let current: qzCell[] | null = null;
  graph.model.addListener(qzEvent.BEFORE_EDIT, () => {
    current = keepSelection(graph);
  });
  manager.addListener(qzEvent.ADD, (_sender, event: qzEventObject) => {
    const entry: Selections = { before: current ?? keepSelection(graph), after: keepSelection(graph) };
    current = null;
    selections.set(event.getProperty('edit'), entry);
    // Some select what they have added or dragged right after the edit
    queueMicrotask(() => {
      entry.after = keepSelection(graph);
    });
  });
  const show = (edit: qzUndoableEdit, isUndo: boolean): void => {
    const { before, after } = selections.get(edit) ?? { before: [], after: [] };
    const meant = findMeantSelection(graph, edit, isUndo ? [after, before] : [before, after]);
    // Keys are for the first cell: a shape that has come back, not one of its lines.
    const shown = (meant ?? getChangedCells(graph, edit))
      .filter(cell => graph.view.getState(cell))
      .sort((one, other) => Number(one.edge) - Number(other.edge));
    if (!shown.length) return;
    graph.selectAndShow(shown);
    if (!meant || chosenByNobody.has(meant)) chosenByNobody.add(graph.selectionModel.cells);
  };
  manager.addListener(qzEvent.UNDO, (_sender, event) => show(event.getProperty('edit'), true));
  manager.addListener(qzEvent.REDO, (_sender, event) => show(event.getProperty('edit'), false));
}
