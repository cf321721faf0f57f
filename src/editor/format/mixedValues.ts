import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';
import type { SelectionState } from '../ui/EditorUi/selectionState';

/** The keys in the styles of all selected cells. A panel asks about many keys, and most occur nowhere. */
const keysOf = new WeakMap<SelectionState, Set<string>>();

function getKeys(ui: EditorUi, selection: SelectionState): Set<string> {
  const known = keysOf.get(selection);
  if (known) return known;
  const keys = new Set<string>();
  for (const cell of selection.looks) {
    for (const key in ui.editor.graph.getCurrentCellStyle(cell)) keys.add(key);
  }
  keysOf.set(selection, keys);
  return keys;
}

/**
 * True when the selected cells differ in a style key; `defaultValue` counts for cells without it. The common style of
 * the selection can't tell that from a key that no cell has.
 */
export function isMixed(ui: EditorUi, key: string, defaultValue: unknown = null): boolean {
  const selection = ui.getSelectionState();
  const { looks, style } = selection;
  if (looks.size < 2 || style[key] != null || !getKeys(ui, selection).has(key)) return false;
  const { graph } = ui.editor;
  const [first, ...others] = Array.from(looks, cell => String(graph.getCurrentCellStyle(cell)[key] ?? defaultValue));
  return others.some(value => value !== first);
}

/** Lets a control tell that the cells differ. A field hides its text until the user comes to change it. */
export function showMixed(element: HTMLElement, mixed: boolean): void {
  element.classList.toggle('geMixed', mixed);
  element.title = mixed ? qzResources.get('mixedValues') : '';
}

/** Lets a list of choices tell that the cells differ: none is chosen, so that all of them can be. */
export function showMixedChoice(select: HTMLSelectElement, mixed: boolean): void {
  select.querySelector('option[hidden]')?.remove();
  if (!mixed) return;
  const dash = new Option('—', '', false, true);
  dash.hidden = true;
  select.prepend(dash);
}
