import type {} from '../trees';
import { Editor } from './Editor';
import { EditorUi } from './EditorUi';

/** Reads and writes documents without a window to show them in. */
export class HeadlessEditorUi extends EditorUi {
  constructor() {
    super(new Editor(true), document.createElement('div'), true);
    // Nobody sees the diagram, so nothing is drawn.
    this.editor.graph.view.validate = () => {};
  }

  override createUi(): void {}

  override updateActionStates(): void {}

  override updateHistoryStates(): void {}

  /** Trees are only edited in windows. */
  override addTrees(): void {}

  /** Nothing is lost when the page goes. */
  override addBeforeUnloadListener(): void {}

  onBeforeUnload(): undefined {}
}
