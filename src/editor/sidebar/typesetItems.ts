import type { qzCell } from '../../core/model/qzCell';
import { typesetFormulas } from '../graph/labels/formulas';
import type { EditorUi } from '../ui/EditorUi';

/** The cells of items whose formulas were typeset where they come from. */
const typesetItems = new WeakSet<qzCell[]>();

export const noteTypeset = (cells: qzCell[]): void => void typesetItems.add(cells);

export const isTypesetItem = (cells: qzCell[]): boolean => typesetItems.has(cells);

/** Lets what was inserted of an item look as it did where it comes from. */
export function typesetInserted(ui: EditorUi, item: qzCell[], inserted: qzCell[]): void {
  if (isTypesetItem(item)) ui.typesetAdded(inserted);
}

/** Shows the formulas in the picture of an item as they will look in the diagram. Call once the page has it. */
export function typesetPicture(ui: EditorUi, item: qzCell[], picture: Element): void {
  if (ui.editor.graph.mathEnabled || isTypesetItem(item)) typesetFormulas(picture);
}
