import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';

/** An undoable change of the colour of the grid; null stands for the usual one. */
export class ChangeGridColor {
  /** What the next execution applies. */
  previousColor: string | null;

  constructor(
    public ui: EditorUi,
    public color: string | null = null,
  ) {
    this.previousColor = color;
  }

  execute(): void {
    const { view } = this.ui.editor.graph;
    const usual = Editor.isDarkMode() ? view.defaultDarkGridColor : view.defaultGridColor;
    const present = view.gridColor;
    this.color = this.previousColor;
    this.ui.setGridColor(this.color ?? usual);
    this.previousColor = present === usual ? null : present;
  }
}
