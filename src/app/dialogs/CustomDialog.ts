/*
 * Puts an element of the owner above a row of buttons and closes the dialog around the callbacks.
 * Cancel closes it before its callback runs. OK goes through `accept`, which closes it either
 * before `okFn` or after, depending on what that returns. Custom buttons just run their callbacks,
 * which have to close the dialog themselves if they want that.
 */
import { qzResources } from '../../core/util/qzResources';
import { createDialogButton, placeCancel } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';

type CustomButton = [label: string, callback: (event: MouseEvent) => void, tooltip?: string | null];

/** Whatever its owner puts in, with buttons below. */
export class CustomDialog {
  readonly container = document.createElement('div');
  readonly okButton: HTMLButtonElement;
  readonly cancelBtn: HTMLButtonElement;

  /** A text that `okFn` returns is shown as an error. With `hideAfterOKFn`, the dialog stays open below it; an empty text
   * leaves it open without one. */
  constructor(
    private readonly editorUi: EditorUi,
    content: Element,
    private readonly okFn?: (() => unknown) | null,
    cancelFn?: (() => void) | null,
    okButtonText?: string | null,
    helpLink?: string | null,
    buttonsContent?: Element | null,
    hideCancel = false,
    cancelButtonText?: string | null,
    private readonly hideAfterOKFn = false,
    customButtons?: CustomButton[] | null,
    marginTop = '30px',
  ) {
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    row.style.marginTop = marginTop;
    if (buttonsContent) row.append(buttonsContent);
    if (helpLink && !editorUi.isOffline()) row.append(editorUi.createHelpIcon(helpLink));
    this.cancelBtn = createDialogButton(cancelButtonText ?? qzResources.get('cancel'), () => {
      editorUi.hideDialog(true);
      cancelFn?.();
    });
    // Hidden rather than left out, so that `cancelBtn` exists in either case.
    this.cancelBtn.hidden = hideCancel;
    this.okButton = createDialogButton(okButtonText ?? qzResources.get('ok'), () => this.accept());
    this.okButton.classList.add('gePrimaryBtn');
    row.append(...placeCancel(this.cancelBtn, this.okButton));
    for (const [label, callback, tooltip] of customButtons ?? []) {
      const button = createDialogButton(label, callback);
      if (tooltip) button.title = tooltip;
      row.append(button);
    }
    this.container.append(content, row);
  }

  private accept(): void {
    const { editorUi, okFn } = this;
    // Names its own container, as `okFn` may have opened another dialog by the time this is
    // called.
    const hide = (): void => editorUi.hideDialog(false, false, this.container);
    if (!this.hideAfterOKFn) hide();
    const fault = okFn?.();
    // With `hideAfterOKFn`, `'Bad name'` shows an error and `''` shows none, and both keep the
    // dialog open; undefined, null or false close it. A promise closes it at once too, as its
    // result isn't awaited.
    if (fault && typeof fault === 'string') editorUi.showError(qzResources.get('error'), fault, qzResources.get('ok'));
    else if (this.hideAfterOKFn && fault !== '') hide();
  }
}
