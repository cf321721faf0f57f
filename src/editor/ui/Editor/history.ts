import { extend, feature } from '../../../core/compose';
import {
  qzChildChange,
  qzCollapseChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzVisibleChange,
} from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import type { Change, qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import type { Graph } from '../../graph';
import { Editor } from './Editor';
import { restoreLayers } from './formerLayers';

/**
 * True when all that an edit did was to give cells the places and sizes that they had: they were on the grid already,
 * or the layout of their container has put them back. Undoing that would do nothing.
 */
const isWithoutEffect = ({ changes }: qzUndoableEdit): boolean => {
  const geometries = new Map<qzCell, { before: qzGeometry | null; after: qzGeometry | null }>();
  for (const change of changes) {
    if (!(change instanceof qzGeometryChange)) return false;
    const before = geometries.has(change.cell) ? geometries.get(change.cell)!.before : change.previous;
    geometries.set(change.cell, { before, after: change.geometry });
  }
  return [...geometries.values()].every(({ before, after }) => before === after || before?.equals(after));
};

/** True for a cell that the layout of a container puts into its place. */
const isLaidOut = (graph: Graph, cell: qzCell): boolean => {
  for (let next = cell.parent; next; next = next.parent) if (graph.layoutManager?.hasLayout(next)) return true;
  return false;
};

/** True for what follows from something else: such a cell has made room, or its container has another size. */
const isConsequence = (graph: Graph, change: Change): boolean => {
  if (!isMove(change)) return false;
  if (isLaidOut(graph, change.cell)) return true;
  if (!(change instanceof qzGeometryChange)) return false;
  const { geometry, previous } = change;
  const isOnlyMoved = geometry?.width === previous?.width && geometry?.height === previous?.height;
  return !isOnlyMoved && !!graph.layoutManager?.hasLayout(change.cell);
};

/** What has come or gone. */
const getMovedChildren = (changes: Change[]): Set<qzCell | null> =>
  new Set(changes.flatMap(change => (change instanceof qzChildChange ? change.child : [])));

/** True for a cell that lies in one of the shapes, however deep. */
const isInside = (graph: Graph, cell: qzCell, shapes: Set<qzCell | null>): boolean => {
  for (let next = cell.parent; next && !graph.model.isLayer(next); next = next.parent)
    if (shapes.has(next)) return true;
  return false;
};

/** The lines that only had to let go of a shape, or have got it back. */
const getReconnected = (graph: Graph, changes: Change[]): Set<qzCell | null> => {
  const moved = getMovedChildren(changes);
  const hasMoved = (end: qzCell | null): boolean => end !== null && (moved.has(end) || isInside(graph, end, moved));
  const reconnected = new Set<qzCell | null>();
  for (const change of changes) {
    if (!(change instanceof qzTerminalChange) || moved.has(change.cell)) continue;
    if (hasMoved(change.terminal) || hasMoved(change.previous)) reconnected.add(change.cell);
  }
  return reconnected;
};

/** Leaves out what has come or gone together with what holds it: a group comes back as one thing, and so does a copy. */
const withoutCompanions = (graph: Graph, cells: qzCell[], changes: Change[]): qzCell[] => {
  const moved = getMovedChildren(changes);
  return cells.filter(cell => !isInside(graph, cell, moved));
};

/**
 * Leaves out containers that have only grown with what was changed in them: who deletes or moves what is selected after
 * an undo doesn't mean all that they hold.
 */
const withoutFollowers = (cells: qzCell[], changed: Set<qzCell | null>): qzCell[] => {
  const holders = new Set<qzCell>();
  for (const cell of changed) {
    for (let next = cell?.parent; next && !holders.has(next); next = next.parent) holders.add(next);
  }
  return cells.filter(cell => changed.has(cell) || !holders.has(cell));
};

/** What was selected when an edit was made. */
const formerSelections = new WeakMap<qzUndoableEdit, qzCell[]>();
/** What was selected before that, while there was nothing yet of what the edit adds. */
const earlierSelections = new WeakMap<qzUndoableEdit, qzCell[]>();

/** For selections that an undo or a redo has made, what was selected when the edit was made. */
const chosenBefore = new WeakMap<qzCell[], qzCell[]>();
/** The same for edits that were made with such a selection. */
const chosenFor = new WeakMap<qzUndoableEdit, qzCell[]>();

/**
 * What the user has selected. Undo selects all that has changed: who tries another layout for the page then doesn't mean
 * the cells alone that the first one had moved.
 */
export const getChosenCells = ({ selectionModel: { cells } }: Graph): qzCell[] => chosenBefore.get(cells) ?? cells;

/** Leaves out what was only changed with the group that holds it, as shapes are that turn with theirs. */
const withoutContents = (graph: Graph, cells: qzCell[], edit: qzUndoableEdit): qzCell[] => {
  const selected = new Set(formerSelections.get(edit));
  const chosen = new Set(cells.filter(cell => selected.has(cell)));
  return cells.filter(cell => chosen.has(cell) || !isInside(graph, cell, chosen));
};

/** Leaves out what has only made room, as the branches of a tree do for a new one. */
const withoutNeighbours = (cells: qzCell[], changed: Set<qzCell | null>, edit: qzUndoableEdit): qzCell[] => {
  const selected = new Set(formerSelections.get(edit));
  return selected.size > 0 ? cells.filter(cell => changed.has(cell) || selected.has(cell)) : cells;
};

/** What the user has moved, not the container that had to grow for it and what shifted in there. */
const getMovedCells = (graph: Graph, edit: qzUndoableEdit): qzCell[] => {
  const cells = graph.getSelectionCellsForChanges(edit.changes);
  const chosen = new Set(formerSelections.get(edit));
  const moved = cells.filter(cell => chosen.has(cell));
  return graph.model.getTopmostCells(moved.length > 0 ? moved : cells);
};

const withoutPins = (style: string | null): string => (style ?? '').replace(/(^|;)(exit|entry)[^=;]*=[^;]*/g, '');

/** Also true for edges that end at other points of their shapes since one of these was moved. */
const isMove = (change: Change): change is qzGeometryChange | qzStyleChange =>
  change instanceof qzGeometryChange ||
  (change instanceof qzStyleChange && withoutPins(change.style) === withoutPins(change.previous));

/** Whether the user has taken selected cells into another container, where their lines follow them. */
const isTransfer = (edit: qzUndoableEdit): boolean => {
  const moved = getMovedChildren(edit.changes);
  const isWithin = (change: Change): boolean =>
    isMove(change) || (change instanceof qzChildChange && change.parent !== null && change.previous !== null);
  return edit.changes.every(isWithin) && (formerSelections.get(edit) ?? []).some(cell => moved.has(cell));
};

const isFolding = (change: Change): boolean => change instanceof qzCollapseChange || change instanceof qzVisibleChange;

/** Whether the user has hung selected nodes of a tree below another one, which may have unfolded for them. */
const isRehanging = (edit: qzUndoableEdit): boolean => {
  const chosen = new Set(formerSelections.get(edit));
  const isOfChosen = (change: Change): boolean =>
    change instanceof qzTerminalChange && change.source && chosen.has(change.cell.target!);
  return (
    edit.changes.some(isOfChosen) &&
    edit.changes.every(change => isMove(change) || isFolding(change) || isOfChosen(change))
  );
};

/**
 * The cells that an undo or a redo is about, to be selected. The rows that made room for another one, or for a word in
 * it, aren't, nor is what lies in a moved container.
 */
const getConcernedCells = (graph: Graph, edit: qzUndoableEdit): qzCell[] => {
  const isFold = edit.changes.some(change => change instanceof qzCollapseChange);
  // Whoever folds a tree means its node, not what that hides or shows, nor what makes room
  const isCompanion = (change: Change): boolean => change instanceof qzVisibleChange || isMove(change);
  const changes = isFold ? edit.changes.filter(change => !isCompanion(change)) : edit.changes;
  if (changes.every(isMove) || isTransfer(edit) || isRehanging(edit)) return getMovedCells(graph, edit);
  const cells = graph.getSelectionCellsForChanges(changes, change => isConsequence(graph, change));
  const changed = changes.filter(change => !isMove(change)).map(change => graph.getCellForChange(change));
  const reconnected = getReconnected(graph, changes);
  const exists = (cell: qzCell | null): boolean => graph.model.contains(cell) && !reconnected.has(cell);
  // What was added has gone, and only what had made room for it is left: the user goes on from where it was added.
  if (cells.length && !changed.some(exists)) return (earlierSelections.get(edit) ?? []).filter(exists);
  const own = withoutNeighbours(cells, new Set(changed), edit);
  // Who moves or deletes a shape after an undo doesn't mean its lines
  const chosen = withoutCompanions(graph, own, changes).filter(cell => !reconnected.has(cell));
  return withoutContents(graph, withoutFollowers(chosen, new Set(changed)), edit);
};

const history = feature<Editor>()({
  createUndoManager(): qzUndoManager {
    const { graph } = this;
    const manager = new qzUndoManager();
    this.undoListener = (_sender, event) => {
      const edit: qzUndoableEdit = event.getProperty('edit');
      if (isWithoutEffect(edit)) return;
      const keepSelection = (): void => void formerSelections.set(edit, graph.getSelectionCells());
      keepSelection();
      earlierSelections.set(edit, graph.getSelectionCells());
      const chosen = chosenBefore.get(graph.selectionModel.cells);
      if (chosen) chosenFor.set(edit, chosen);
      // A drag that begins on an unselected cell selects it at the end.
      queueMicrotask(keepSelection);
      manager.undoableEditHappened(edit);
    };
    const record = (sender: unknown, event: qzEventObject): void => this.undoListener(sender, event);
    graph.model.addListener(qzEvent.UNDO, record);
    graph.view.addListener(qzEvent.UNDO, record);

    const showChanges = (_sender: unknown, event: qzEventObject): void => {
      const edit: qzUndoableEdit = event.getProperty('edit');
      const changed = getConcernedCells(graph, edit);
      if (!changed.length) return;
      // Keys are for the first cell: a shape that has come back, not one of its lines.
      const shown = changed
        .filter((cell: qzCell) => graph.view.getState(cell))
        .sort((one, other) => Number(one.edge) - Number(other.edge));
      if (shown.length) graph.scrollCellToVisible(shown[0]);
      graph.setSelectionCells(shown);
      const chosen = chosenFor.get(edit) ?? formerSelections.get(edit);
      if (chosen)
        chosenBefore.set(
          graph.selectionModel.cells,
          chosen.filter(cell => graph.model.contains(cell)),
        );
    };
    manager.addListener(qzEvent.UNDO, showChanges);
    manager.addListener(qzEvent.REDO, showChanges);
    restoreLayers(graph, manager);
    return manager;
  },
});

type History = typeof history;
declare module './Editor' {
  interface Editor extends History {}
}
extend(Editor, history);
