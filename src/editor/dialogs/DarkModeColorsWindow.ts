/*
 * Offers a small tool window with one button that recolours cells of the diagram. A click hands
 * the selected cells, or the vertices and edges of the whole model when nothing is selected, to
 * the editor UI for conversion, and then hides the window.
 */
import { qzResources } from '../../core/util/qzResources';
import { createDialogButton } from '../ui/dialogParts';
import type { EditorUi } from '../ui/EditorUi';
import { ToolWindow } from './ToolWindow';

/** Turns the colours of shapes that were drawn for a light page into ones for a dark page, and back. */
export class DarkModeColorsWindow extends ToolWindow {
  constructor(editorUi: EditorUi, x: number, y: number, width: number, height: number) {
    super(editorUi, qzResources.get('darkModeColors'), x, y, width, height, { minimizable: false, resizable: false });
    this.content.classList.add('geDarkModeColors');
    const label = qzResources.get('convertColors');
    const convert = createDialogButton(label, () => this.convert());
    convert.classList.add('gePrimaryBtn');
    convert.title = label;
    const hint = document.createElement('p');
    hint.className = 'geDialogHint';
    hint.textContent = qzResources.get('convertColorsHint');
    this.content.append(convert, hint);
  }

  private convert(): void {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    // A function, so that the model is walked only when nothing is selected. The filter drops
    // cells that are neither vertex nor edge, such as the root.
    const all = (): typeof selected =>
      model.getDescendants(model.getRoot()).filter(cell => model.isVertex(cell) || model.isEdge(cell));
    const selected = graph.getSelectionCells();
    this.editorUi.convertDarkModeColors(selected.length > 0 ? selected : all());
    this.window.setVisible(false);
  }
}
