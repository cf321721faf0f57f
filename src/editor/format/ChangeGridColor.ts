import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';

/** An undoable change of the colour of the grid; null stands for the usual one. */
export class ChangeGridColor {
  constructor(
    private readonly ui: EditorUi,
    private color: string | null,
  ) {}

  execute(): void {
    const { view } = this.ui.editor.graph;
    const usual = Editor.isDarkMode() ? view.defaultDarkGridColor : view.defaultGridColor;
    const present = view.gridColor;
    this.ui.setGridColor(this.color ?? usual);
    this.color = present === usual ? null : present;
  }
}
