import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';

/**
 * True when the selected cells differ in a style key; `defaultValue` counts for cells without it. The common style of
 * the selection can't tell that from a key that no cell has.
 */
export function isMixed(ui: EditorUi, key: string, defaultValue: unknown = null): boolean {
  const { cells, style } = ui.getSelectionState();
  if (cells.length < 2 || style[key] != null) return false;
  const { graph } = ui.editor;
  const read = (index: number): string => String(graph.getCurrentCellStyle(cells[index])[key] ?? defaultValue);
  const first = read(0);
  return cells.some((_cell, i) => read(i) !== first);
}

/** Lets a control tell that the cells differ. A field hides its text until the user comes to change it. */
export function showMixed(element: HTMLElement, mixed: boolean): void {
  element.classList.toggle('geMixed', mixed);
  element.title = mixed ? qzResources.get('mixedValues') : '';
}
