/*
 * Builds a dialog with an optional title, a message and one to four buttons, and leaves showing it
 * to others. The constructor puts everything into container; init then focuses the main button, so
 * it has to run once container is in the document. Each click goes through createButton, which
 * closes the dialog where asked and then runs the handler.
 */
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../graph';
import type { EditorUi } from './EditorUi';

type Handler = (() => void) | null;

/** Tells what went wrong and offers the ways on. */
export class ErrorDialog {
  container = document.createElement('div');
  private readonly mainButton: HTMLButtonElement;

  constructor(
    private readonly editorUi: EditorUi,
    title?: string | null,
    message?: unknown,
    buttonText?: string | null,
    fn?: Handler,
    retry?: Handler,
    /** The recommended way on, in the accent colour. */
    buttonText2?: string | null,
    fn2?: Handler,
    /** The buttons close the dialog before they act, all but the third. */
    hide?: boolean | null,
    /** The way back, which Escape takes too. */
    buttonText3?: string | null,
    fn3?: Handler,
  ) {
    // Null counts as left out, too. Only false keeps the dialog open after a click on the main or
    // the recommended button.
    hide ??= true;
    this.container.className = 'geErrorDialog';
    if (title) this.addTitle(title);
    this.addMessage(message);
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const add = (label: string, action: Handler | undefined, closes: boolean): HTMLButtonElement => {
      const element = this.createButton(label, action, closes);
      buttons.append(element);
      return element;
    };
    if (retry) add(qzResources.get('tryAgain'), retry, true);
    // This button never closes the dialog by itself, so fn3 has to do it where the dialog should
    // go away.
    const back = buttonText3 ? add(buttonText3, fn3, false) : null;
    this.mainButton = add(buttonText ?? qzResources.get('ok'), fn, hide);
    if (buttonText2) add(buttonText2, fn2, hide).classList.add('gePrimaryBtn');
    this.container.append(buttons);
    // Where there is no other way on, Escape will do as well.
    const wayBack = back ?? (buttonText2 ? null : this.mainButton);
    // With buttonText2 but no buttonText3, no button gets this mark.
    wayBack?.classList.add('geWayBack');
  }

  init(): void {
    this.mainButton.focus({ preventScroll: true });
  }

  private addTitle(text: string): void {
    const title = document.createElement('h2');
    title.className = 'geErrorTitle';
    title.textContent = text;
    title.title = text;
    this.container.append(title);
  }

  private addMessage(message: unknown): void {
    const element = document.createElement('div');
    element.className = 'geErrorMessage';
    // Line breaks in a string become markup, so "a\nb" shows as two lines. Null and undefined give
    // an empty message.
    const text = typeof message === 'string' ? message.replace(/\r?\n/g, '<br>') : String(message ?? '');
    element.innerHTML = Graph.sanitizeHtml(text);
    this.container.append(element);
  }

  private createButton(label: string, action: Handler | undefined, closes: boolean): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'geBtn';
    button.textContent = label;
    button.addEventListener('click', () => {
      // Closing comes first, so that a dialog which the action opens isn't the one that gets
      // closed.
      if (closes) this.editorUi.hideDialog();
      action?.();
    });
    return button;
  }
}
