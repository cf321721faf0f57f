import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../graph';
import type { EditorUi } from './EditorUi';

interface DialogButton {
  label: string;
  action?: (() => void) | null;
}

export interface ErrorDialogOptions {
  title?: string | null;
  message?: unknown;
  /** "OK", unless it is said. */
  main?: DialogButton;
  retry?: (() => void) | null;
  /** The recommended way on, in the accent colour. */
  primary?: DialogButton | null;
  /** The way back, which Escape takes too. Leaves the dialog open. */
  extra?: DialogButton | null;
  /** The other buttons close the dialog before they act. */
  hide?: boolean;
}

/** Tells what went wrong and offers the ways on. */
export class ErrorDialog {
  container = document.createElement('div');
  private readonly mainButton: HTMLButtonElement;

  constructor(
    private readonly editorUi: EditorUi,
    { title, message, main = { label: qzResources.get('ok') }, retry, primary, extra, hide = true }: ErrorDialogOptions,
  ) {
    this.container.className = 'geErrorDialog';
    if (title) this.addTitle(title);
    this.addMessage(message);
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const add = (button: DialogButton, closes: boolean): HTMLButtonElement => {
      const element = this.createButton(button, closes);
      buttons.append(element);
      return element;
    };
    if (retry) add({ label: qzResources.get('tryAgain'), action: retry }, true);
    const back = extra && add(extra, false);
    this.mainButton = add(main, hide);
    if (primary) add(primary, hide).classList.add('gePrimaryBtn');
    this.container.append(buttons);
    // Where there is nothing to choose, Escape will do as well.
    const wayBack = back ?? (buttons.childElementCount === 1 ? this.mainButton : null);
    this.container.addEventListener('keydown', event => {
      if (event.key === 'Escape') wayBack?.click();
    });
  }

  init(): void {
    this.mainButton.focus();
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
    const text = typeof message === 'string' ? message.replace(/\r?\n/g, '<br>') : String(message ?? '');
    element.innerHTML = Graph.sanitizeHtml(text);
    this.container.append(element);
  }

  private createButton({ label, action }: DialogButton, closes: boolean): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'geBtn';
    button.textContent = label;
    button.addEventListener('click', () => {
      if (closes) this.editorUi.hideDialog();
      action?.();
    });
    return button;
  }
}
