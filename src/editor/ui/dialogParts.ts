import { qzResources } from '../../core/util/qzResources';
import { Editor } from './Editor';
import type { EditorUi } from './EditorUi';

export function createDialogTitle(text: string): HTMLElement {
  const title = document.createElement('h2');
  title.className = 'geDialogTitle';
  title.textContent = text;
  return title;
}

/** Adds a row with a label and gives the element for its fields. */
export function addDialogRow(container: HTMLElement, label: string): HTMLElement {
  const row = document.createElement('div');
  row.className = 'geDialogRow';
  const text = document.createElement('span');
  text.textContent = label;
  const fields = document.createElement('div');
  row.append(text, fields);
  container.append(row);
  return fields;
}

export function createDialogButton(label: string, action: (event: MouseEvent) => void): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'geBtn';
  button.textContent = label;
  button.addEventListener('click', action);
  return button;
}

/** Tells whether a field can be taken as it is; if not, the user is led back there. */
export function showValidity(input: HTMLInputElement, isValid: boolean): void {
  input.classList.toggle('geInvalid', !isValid);
  input.ariaInvalid = String(!isValid);
  if (!isValid) input.focus();
}

/** Puts "Cancel" where all dialogs have it. Escape does the same. */
export function placeCancel(cancel: HTMLElement, ...others: HTMLElement[]): HTMLElement[] {
  cancel.classList.add('geWayBack');
  return Editor.cancelFirst ? [cancel, ...others] : [...others, cancel];
}

/** "Cancel" and the button that closes the dialog and does what the dialog is for. */
export function createDialogButtons(editorUi: EditorUi, label: string, apply: () => void): HTMLElement {
  const row = document.createElement('div');
  row.className = 'geDialogButtons';
  const main = createDialogButton(label, () => {
    editorUi.hideDialog();
    apply();
  });
  main.classList.add('gePrimaryBtn');
  const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
  row.append(...placeCancel(cancel, main));
  return row;
}
