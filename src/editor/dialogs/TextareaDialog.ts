import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../ui/EditorUi';

/** A further button: what it says, what it does with the text area, and its tooltip. */
type ExtraButton = [label: string, run: (event: MouseEvent, textarea: HTMLTextAreaElement) => void, tooltip?: string];

/** Edits one text of several lines. */
export class TextareaDialog {
  readonly container = document.createElement('div');
  readonly textarea = document.createElement('textarea');

  /** Without `apply`, the text is only shown. The dialog takes the size of its frame, whatever is given here. */
  constructor(
    private readonly editorUi: EditorUi,
    title: string,
    text: string | null,
    apply?: ((text: string) => void) | null,
    cancel?: (() => void) | null,
    cancelLabel?: string | null,
    _width?: number | null,
    _height?: number | null,
    addControls?: ((buttons: HTMLElement, textarea: HTMLTextAreaElement) => void) | null,
    keepOpen = false,
    noWrap = false,
    applyLabel?: string | null,
    helpLink?: string | null,
    extraButtons?: ExtraButton[] | null,
    titleExtra?: HTMLElement | null,
  ) {
    const { textarea } = this;
    this.container.className = 'geTextareaDialog';
    const heading = document.createElement('label');
    heading.className = 'geDialogTitle';
    heading.append(title);
    if (titleExtra) heading.append(titleExtra);
    textarea.value = text ?? '';
    textarea.ariaLabel = title;
    textarea.spellcheck = false;
    textarea.autocomplete = 'off';
    textarea.setAttribute('autocorrect', 'off');
    textarea.setAttribute('autocapitalize', 'off');
    textarea.wrap = noWrap ? 'off' : 'soft';

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    if (helpLink && navigator.onLine) {
      buttons.append(this.createButton(qzResources.get('help'), () => editorUi.editor.graph.openLink(helpLink)));
    }
    for (const [label, run, tooltip] of extraButtons ?? []) {
      buttons.append(this.createButton(label, event => run(event, textarea), tooltip));
    }
    const cancelButton = this.createButton(
      cancelLabel ?? qzResources.get('cancel'),
      () => {
        editorUi.hideDialog(true);
        cancel?.();
      },
      'Escape',
    );
    buttons.append(cancelButton);
    addControls?.(buttons, textarea);
    if (apply) buttons.append(this.createApplyButton(applyLabel ?? qzResources.get('apply'), apply, keepOpen));
    this.container.append(heading, textarea, buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.textarea.focus();
    this.textarea.scrollTop = 0;
  }

  private createApplyButton(label: string, apply: (text: string) => void, keepOpen: boolean): HTMLElement {
    const run = (): void => {
      if (!keepOpen) this.editorUi.hideDialog();
      apply(this.textarea.value);
    };
    const button = this.createButton(label, run, 'Ctrl+Enter');
    button.classList.add('gePrimaryBtn');
    this.textarea.addEventListener('keydown', event => {
      if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
      event.preventDefault();
      run();
    });
    return button;
  }

  private createButton(label: string, run: (event: MouseEvent) => void, tooltip?: string): HTMLButtonElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'geBtn';
    button.textContent = label;
    if (tooltip) button.title = tooltip;
    button.addEventListener('click', run);
    return button;
  }
}
