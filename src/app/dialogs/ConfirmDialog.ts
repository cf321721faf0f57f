/*
 * Builds a message with two buttons in a container that its owner shows as a dialog. Either button
 * closes the dialog and then calls its own answer, if there is one, with the state of the
 * checkbox. `init` sets the focus, so it has to come after the container is in the page.
 */
import { qzResources } from '../../core/util/qzResources';
import { placeCancel } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

/**
 * Gets whether the checkbox was ticked at the moment of the click; false when the dialog has none.
 */
type Answer = ((remember: boolean) => void) | null;

/** A question with two answers, which can be remembered. */
export class ConfirmDialog {
  readonly container = document.createElement('div');
  private readonly okButton: HTMLButtonElement;
  private readonly cancelButton: HTMLButtonElement;
  private readonly remember: HTMLInputElement | null = null;

  /** `okImg` and `cancelImg` are markup of the program's own, shown above the labels. */
  constructor(
    private readonly editorUi: EditorUi,
    message: string,
    okFn?: Answer,
    cancelFn?: Answer,
    okLabel?: string | null,
    cancelLabel?: string | null,
    okImg?: string | null,
    cancelImg?: string | null,
    showRememberOption = false,
    imgSrc?: string | null,
    maxHeight?: number | null,
  ) {
    this.container.className = 'geErrorDialog geConfirmDialog';
    const text = document.createElement('div');
    text.className = 'geErrorMessage';
    text.textContent = message;
    if (maxHeight) text.style.maxHeight = `${maxHeight}px`;
    this.container.append(text);
    if (imgSrc) {
      const image = document.createElement('img');
      image.src = imgSrc;
      image.alt = '';
      this.container.append(image);
    }
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    this.cancelButton = this.createButton(cancelLabel ?? qzResources.get('cancel'), cancelImg, cancelFn);
    this.okButton = this.createButton(okLabel ?? qzResources.get('ok'), okImg, okFn);
    // With a picture on it, OK isn't marked as primary; `init` then falls back to focusing it all
    // the same.
    if (!okImg) this.okButton.classList.add('gePrimaryBtn');
    buttons.append(...placeCancel(this.cancelButton, this.okButton));
    this.container.append(buttons);
    if (showRememberOption) {
      // Created after the buttons, which works because they read `remember` at the click and not
      // before.
      this.remember = editorUi.addCheckbox(this.container, qzResources.get('rememberThisSetting'));
    }
  }

  init(): void {
    const main = this.container.querySelector<HTMLElement>('.gePrimaryBtn') ?? this.okButton;
    main.focus();
  }

  /** For answers that destroy something: who just goes on keeps it. */
  recommendCancelling(): void {
    // `init` focuses the button that has this class, so call this before it for the focus to land
    // on Cancel.
    this.okButton.classList.remove('gePrimaryBtn');
    this.cancelButton.classList.add('gePrimaryBtn');
  }

  private createButton(label: string, image: string | null | undefined, answer?: Answer): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBtn';
    if (image) {
      button.classList.add('gePictureBtn');
      button.innerHTML = image;
    }
    // Comes after `innerHTML`, which would replace the label. A string is appended as text, so
    // markup in it isn't parsed.
    button.append(label);
    button.addEventListener('click', () => {
      this.editorUi.hideDialog();
      answer?.(!!this.remember?.checked);
    });
    return button;
  }
}
