import { qzConstants } from '../../core/util/qzConstants';
import { qzResources } from '../../core/util/qzResources';
import { askForText } from '../../editor/ui/askForText';
import { addDialogRow } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { linkPlaces } from '../dialogs/linkPlaces';
import { MODE_BROWSER, MODE_DEVICE } from '../files/modes';

/** What dialogs share that ask how a diagram is shown elsewhere. */

export interface LinkSection {
  /** Where links open: "auto", "blank", "self" or "frame". */
  getTarget(): string;
  /** What marks links under the pointer; "none" for nothing. */
  getColor(): string;
  focus(): void;
}

/** With `hasFrame`, the diagram may also lie in a frame of the page. */
export function addLinkSection(ui: EditorUi, container: HTMLElement, hasFrame = false): LinkSection {
  const target = document.createElement('select');
  for (const [value, key] of Object.entries(linkPlaces)) target.add(new Option(qzResources.get(key), value));
  if (hasFrame) {
    target.add(new Option(`${qzResources.get('openInThisWindow')} (${qzResources.get('iframe')})`, 'frame'));
  }
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geColorBtn';
  button.title = button.ariaLabel = qzResources.get('borderColor');
  let color = '#0000ff';
  const show = (value: string): void => {
    color = value;
    button.classList.toggle('geNoColor', value === qzConstants.NONE);
    button.style.setProperty('--color', value);
  };
  button.addEventListener('click', () => ui.pickColor(color, show));
  show(color);
  addDialogRow(container, qzResources.get('links')).append(target, button);
  return { getTarget: () => target.value, getColor: () => color, focus: () => target.focus() };
}

/** The place for editing that stands for a copy of the diagram. */
export const COPY = '_blank';

/** Lets readers edit a copy, or whatever an address leads to, such as the document itself. */
export function createEditPlace(ui: EditorUi): HTMLSelectElement {
  const file = ui.getCurrentFile();
  const isShared = ![null, MODE_DEVICE, MODE_BROWSER].includes(file?.getMode() ?? null);
  const place = document.createElement('select');
  place.className = 'geEditPlace';
  place.ariaLabel = qzResources.get('allowEditing');
  place.add(new Option(qzResources.get('embedEditCopy'), COPY));
  const other = new Option(`${qzResources.get('embedEditAddress')}...`, isShared ? location.href : '');
  place.add(other);
  const takeCopy = (): void => {
    place.selectedIndex = 0;
  };
  const apply = (address: string): void => {
    other.value = other.title = address.trim();
    if (!other.value) takeCopy();
  };
  place.addEventListener('change', () => {
    if (!other.selected) return;
    askForText(ui, { hint: qzResources.get('webAddress'), value: other.value, apply, cancel: takeCopy });
  });
  return place;
}

export interface EditSection {
  /** "_blank" for a copy, an address, or null where readers can't edit. */
  getLink(): string | null;
  getEditInput(): HTMLInputElement;
  getEditSelect(): HTMLSelectElement;
}

/** Only the larger view, which `lightbox` switches on, offers to edit. */
export function addEditSection(ui: EditorUi, container: HTMLElement, lightbox?: HTMLInputElement | null): EditSection {
  const input = ui.addCheckbox(container, qzResources.get('allowEditing'), true, false, true);
  const place = createEditPlace(ui);
  container.append(place);
  input.addEventListener('change', () => {
    place.disabled = !input.checked || lightbox?.checked === false;
  });
  return { getLink: () => (input.checked ? place.value : null), getEditInput: () => input, getEditSelect: () => place };
}
