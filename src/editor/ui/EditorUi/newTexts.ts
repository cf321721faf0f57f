import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { EditorUi } from './EditorUi';

/** Texts that a double click adds: they are there to be typed, so both is one step, and without words nothing stays. */
const newTexts = feature<EditorUi>()({
  followNewTexts(): void {
    const { graph, undoManager } = this.editor;
    let text: qzCell | null = null;
    let insertion: qzUndoableEdit | null = null;
    graph.addListener('textInserted', (_sender: unknown, event: any) => {
      [text] = event.getProperty('cells');
    });
    graph.addListener(qzEvent.EDITING_STARTED, () => {
      if (text && !graph.isEditing(text)) text = null;
      insertion = text && undoManager.history.at(-1)!;
    });
    const finish = (isTyped: boolean): void => {
      if (!text || !insertion) return;
      const { history } = undoManager;
      if (history.at(-2) === insertion && isTyped) this.joinEdits(insertion, history.at(-1)!);
      // A text whose words were all deleted again has gone already
      if (history.at(-1) === insertion && !(isTyped && graph.model.contains(text))) this.dropLastEdit();
      insertion = text = null;
    };
    graph.addListener('textKept', () => finish(true));
    graph.addListener(qzEvent.EDITING_STOPPED, (_sender: unknown, event: any) =>
      finish(graph.cellEditor.modified && !event.getProperty('cancel')),
    );
  },
});

type NewTexts = typeof newTexts;
declare module './EditorUi' {
  interface EditorUi extends NewTexts {}
}
extend(EditorUi, newTexts);
