/*
 * Fills a picker with a button that toggles the floating shapes, then the given commands, then the
 * insert menu; whether it is a column only decides where the shapes open.
 */
import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';
import type { Menubar } from '../../editor/ui/Menubar';
import { createMenuButton } from './parts';

const GAP = 8;

/** Opens the shapes beside their button, or closes them. */
function toggleShapePicker(ui: EditorUi, button: HTMLElement, isColumn: boolean, isByKey: boolean): void {
  if (ui.isShapePickerVisible()) {
    ui.hideShapePicker();
    return;
  }
  const container = ui.editor.graph.container!;
  const area = container.getBoundingClientRect();
  const place = button.getBoundingClientRect();
  // Screen positions become positions in the scrolled content: with the canvas at 0, scrolled by
  // 500, and a button ending at 48, a column gives 500 + 48 + 8 = 556.
  const x = container.scrollLeft + (isColumn ? place.right + GAP : place.left) - area.left;
  // For a button above the canvas the offset would be negative, so the shapes start at the visible
  // top edge.
  const y = container.scrollTop + Math.max(0, place.top - area.top);
  const picker = ui.openShapePicker({ x, y });
  if (!picker) return;
  ui.keepPickerVisible(picker);
  if (isByKey) ui.focusShapePicker(picker);
}

/** Fills a bar or a column with buttons that insert something, each a command that exists. */
export function fillPicker(menubar: Menubar, container: HTMLElement, commands: string[], isColumn: boolean): void {
  const ui = menubar.editorUi;
  const toolbar = ui.toolbar!;
  // A click made by key has a detail of 0; then the shapes take the focus.
  const shapes = toolbar.addButton(
    'geSprite-insertshape',
    qzResources.get('shapes'),
    ({ detail }: MouseEvent) => toggleShapePicker(ui, shapes, isColumn, detail === 0),
    container,
  );
  toolbar.addItems(commands, container);
  const graph = ui.editor.graph;
  const update = (): void => shapes.setEnabled(graph.isEnabled());
  graph.addListener('enabledChanged', update);
  update();
  container.append(createMenuButton(menubar, 'insert', 'insert'));
}
