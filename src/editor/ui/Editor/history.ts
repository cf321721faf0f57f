/*
 * Builds the undo manager of an editor. Edits announced by the model and by the view both pass
 * through `undoListener`, which drops those that changed nothing and hands the rest to the
 * manager. The manager's own events then drive the two helpers that bring back the selection and
 * the layer.
 */
import { extend, feature } from '../../../core/compose';
import { qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import { Editor } from './Editor';
import { restoreLayers } from './formerLayers';
import { restoreSelections } from './formerSelections';

/**
 * True when all that an edit did was to give cells the places and sizes that they had: they were on the grid already,
 * or the layout of their container has put them back. Undoing that would do nothing.
 */
const isWithoutEffect = ({ changes }: qzUndoableEdit): boolean => {
  // For each cell, its geometry before its first change and after its last one. A cell moved from
  // x 10 to 13 and back to 10 counts as unmoved.
  const geometries = new Map<qzCell, { before: qzGeometry | null; after: qzGeometry | null }>();
  for (const change of changes) {
    // One change of another kind is enough to keep the whole edit.
    if (!(change instanceof qzGeometryChange)) return false;
    const before = geometries.has(change.cell) ? geometries.get(change.cell)!.before : change.previous;
    geometries.set(change.cell, { before, after: change.geometry });
  }
  // An edit without changes also passes, and so is dropped.
  return [...geometries.values()].every(({ before, after }) => before === after || before?.equals(after));
};

const history = feature<Editor>()({
  createUndoManager(): qzUndoManager {
    const { graph } = this;
    const manager = new qzUndoManager();
    this.undoListener = (_sender, event) => {
      const edit: qzUndoableEdit = event.getProperty('edit');
      if (isWithoutEffect(edit)) return;
      manager.undoableEditHappened(edit);
    };
    // Looks up `undoListener` at each event, so a listener assigned later takes effect.
    const record = (sender: unknown, event: qzEventObject): void => this.undoListener(sender, event);
    graph.model.addListener(qzEvent.UNDO, record);
    graph.view.addListener(qzEvent.UNDO, record);

    restoreSelections(graph, manager);
    restoreLayers(graph, manager);
    return manager;
  },
});

type History = typeof history;
declare module './Editor' {
  interface Editor extends History {}
}
extend(Editor, history);
