import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';

interface Answer {
  label?: string | null;
  action?: (() => void) | null;
}

/** A question with two answers. The second one stands out: it is the one that goes on. */
export class ConfirmDialog {
  container = document.createElement('div');
  private readonly okButton: HTMLButtonElement;

  constructor(
    private readonly ui: EditorUi,
    message: string,
    ok: Answer,
    cancel: Answer,
  ) {
    this.container.className = 'geErrorDialog';
    const text = document.createElement('div');
    text.className = 'geErrorMessage';
    text.textContent = message;
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const cancelButton = this.createButton(cancel, 'cancel');
    this.okButton = this.createButton(ok, 'ok');
    this.okButton.classList.add('gePrimaryBtn');
    buttons.append(cancelButton, this.okButton);
    this.container.append(text, buttons);
  }

  init(): void {
    this.okButton.focus();
  }

  private createButton({ label, action }: Answer, key: string): HTMLButtonElement {
    const button = document.createElement('button');
    button.className = 'geBtn';
    button.textContent = label ?? qzResources.get(key);
    button.addEventListener('click', () => {
      this.ui.hideDialog();
      action?.();
    });
    return button;
  }
}
