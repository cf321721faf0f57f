import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';
import { isTyped, watchTyping } from './fieldTexts';

/**
 * True when the selected cells, or parts of a label, differ in a style key; `defaultValue` counts for cells without it.
 * The common style of the selection can't tell that from a key that no cell has.
 */
export function isMixed(ui: EditorUi, key: string, defaultValue: unknown = null): boolean {
  const { looks, style, varied } = ui.getSelectionState();
  if (varied.has(key)) return true;
  if (looks.size < 2 || style[key] != null) return false;
  const [first, ...others] = Array.from(looks.values(), look => String(look[key] ?? defaultValue));
  return others.some(value => value !== first);
}

/** Lets a control tell that the cells differ. A field hides its text until the user comes to change it. */
export function showMixed(element: HTMLElement, mixed: boolean): void {
  element.classList.toggle('geMixed', mixed);
  if (element instanceof HTMLInputElement) watchTyping(element, mixed);
  element.title = mixed ? qzResources.get('mixedValues') : '';
}

/** True for a field that tells that the cells differ, until something is typed there. */
export const standsForSeveral = (input: HTMLInputElement): boolean =>
  input.classList.contains('geMixed') && !isTyped(input);

/** Lets a list of choices tell that the cells differ: none is chosen, so that all of them can be. */
export function showMixedChoice(select: HTMLSelectElement, mixed: boolean): void {
  select.querySelector('option[hidden]')?.remove();
  if (!mixed) return;
  const dash = new Option('—', '', false, true);
  dash.hidden = true;
  select.prepend(dash);
}
