/*
 * Builds a form with one text field, optional content below it, and buttons for help, cancel and
 * submit. The constructor wires it all but leaves showing it to the caller, who then calls init to
 * select the text. Both Enter and the main button end in the submit listener, which validates,
 * hides the dialog and hands the text to fn.
 */
import { qzResources } from '../../core/util/qzResources';
import { placeCancel, showValidity } from './dialogParts';
import { Editor } from './Editor';
import type { EditorUi } from './EditorUi';
import { createFileTypes } from './fileTypes';

/** Asks for one line of text, such as a file name or a number. */
export class FilenameDialog {
  static createFileTypes = createFileTypes;

  container = document.createElement('form');
  readonly input = document.createElement('input');

  constructor(
    editorUi: EditorUi,
    value: string | null,
    buttonText: string | null,
    fn: (value: string) => void,
    label?: string | null,
    validate?: ((value: string) => boolean) | null,
    content?: HTMLElement | null,
    helpLink?: string | null,
    closeOnBtn?: boolean | null,
    cancelFn?: (() => void) | null,
  ) {
    closeOnBtn ??= true;
    this.container.className = 'geFilenameDialog';
    // Otherwise the browser could hold back the submit event for a field that counts as invalid,
    // and the listener below would not run.
    this.container.noValidate = true;
    const text = document.createElement('label');
    text.textContent = label ?? qzResources.get('filename');
    this.input.type = 'text';
    this.input.value = value ?? '';
    // A mark left by a failed submit goes with the next change of the text; validate itself runs
    // again only on submit.
    this.input.addEventListener('input', () => showValidity(this.input, true));
    text.append(this.input);
    this.container.append(text);
    if (content) this.container.append(content);

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    if (helpLink)
      buttons.append(this.createButton(qzResources.get('help'), () => editorUi.editor.graph.openLink(helpLink)));
    const cancel = this.createButton(qzResources.get('cancel'), () => {
      editorUi.hideDialog(true);
      cancelFn?.();
    });
    const submit = this.createButton(buttonText ?? qzResources.get('ok'));
    submit.type = 'submit';
    submit.classList.add('gePrimaryBtn');
    buttons.append(...placeCancel(cancel, submit));
    this.container.append(buttons);

    this.container.addEventListener('submit', event => {
      event.preventDefault();
      const isValid = !validate || validate(this.input.value);
      showValidity(this.input, isValid);
      if (!isValid) return;
      // Hidden before fn runs, so that a dialog which fn opens isn't the one closed here.
      if (closeOnBtn) editorUi.hideDialog();
      fn(this.input.value);
    });
  }

  /** Selects what the user will want to replace. Call it once the dialog is shown. */
  init(): void {
    Editor.selectFilename(this.input);
  }

  private createButton(label: string, action?: () => void): HTMLButtonElement {
    const button = document.createElement('button');
    // A button in a form submits it by default, which help and cancel must not do.
    button.type = 'button';
    button.className = 'geBtn';
    button.textContent = label;
    if (action) button.addEventListener('click', action);
    return button;
  }
}
