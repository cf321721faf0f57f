import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzEventObject } from '../../../core/util/qzEventObject';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import { Editor } from './Editor';

const history = feature<Editor>()({
  createUndoManager(): qzUndoManager {
    const { graph } = this;
    const manager = new qzUndoManager();
    this.undoListener = (_sender, event) => manager.undoableEditHappened(event.getProperty('edit'));
    const record = (sender: unknown, event: qzEventObject): void => this.undoListener(sender, event);
    graph.model.addListener(qzEvent.UNDO, record);
    graph.view.addListener(qzEvent.UNDO, record);

    const showChanges = (_sender: unknown, event: qzEventObject): void => {
      const changed = graph.getSelectionCellsForChanges(event.getProperty('edit').changes);
      if (!changed.length) return;
      const shown = changed.filter((cell: qzCell) => graph.view.getState(cell));
      if (shown.length) graph.scrollCellToVisible(shown[0]);
      graph.setSelectionCells(shown);
    };
    manager.addListener(qzEvent.UNDO, showChanges);
    manager.addListener(qzEvent.REDO, showChanges);
    return manager;
  },
});

type History = typeof history;
declare module './Editor' {
  interface Editor extends History {}
}
extend(Editor, history);
