/*
 * Listens to the edits of the model and looks through their child changes for cells that are new
 * to the current layer. Only a hidden layer leads to any work, and it is made visible at most once
 * per edit.
 */
import { extend, feature } from '../../../core/compose';
import { qzChildChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { EditorUi } from './EditorUi';

/** What the user draws has to be seen: a hidden layer shows again when it gets new cells. */
const currentLayer = feature<EditorUi>()({
  followNewCells(): void {
    const { graph } = this.editor;
    const { model } = graph;
    model.addListener(qzEvent.BEFORE_UNDO, (_sender: unknown, event: any) => {
      const layer = graph.getLayerForCell(graph.getDefaultParent());
      if (!layer || model.isVisible(layer)) return;
      const { changes }: qzUndoableEdit = event.getProperty('edit');
      const moves = changes.filter(change => change instanceof qzChildChange);
      const removed = moves.filter(({ parent }) => parent === null).map(({ child }) => child);
      // Pasted cells come out of a model of their own.
      const isFromElsewhere = (cell: qzCell): boolean =>
        !model.contains(cell) && !removed.some(other => model.isAncestor(other, cell));
      // A cell without a previous parent is new. One that comes from another layer of this model
      // is not, nor one whose former group was removed in the same edit, as when ungrouping. The
      // layer itself doesn't count as its own content.
      const isNewHere = moves.some(
        ({ child, previous }) =>
          (previous === null || isFromElsewhere(previous)) && child !== layer && graph.getLayerForCell(child) === layer,
      );
      if (isNewHere) model.setVisible(layer, true);
    });
  },
});

type CurrentLayer = typeof currentLayer;
declare module './EditorUi' {
  interface EditorUi extends CurrentLayer {}
}
extend(EditorUi, currentLayer);
