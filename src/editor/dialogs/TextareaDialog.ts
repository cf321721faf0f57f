import { qzResources } from '../../core/util/qzResources';
import { createDialogButton } from '../ui/dialogParts';
import { Editor } from '../ui/Editor';
import type { EditorUi } from '../ui/EditorUi';

/** A further button: what it says, what it does with the text area, and its tooltip. */
type ExtraButton = [label: string, run: (event: MouseEvent, textarea: HTMLTextAreaElement) => void, tooltip?: string];

/** Makes a text area leave the text as it is typed: for code, names and addresses. */
export function turnOffCorrection(textarea: HTMLTextAreaElement): void {
  textarea.spellcheck = false;
  textarea.autocomplete = 'off';
  textarea.setAttribute('autocorrect', 'off');
  textarea.setAttribute('autocapitalize', 'off');
}

/** The application also knows whether it is to do without the network. */
const isOffline = (editorUi: EditorUi & { isOffline?: () => boolean }): boolean =>
  editorUi.isOffline?.() ?? !navigator.onLine;

interface TextareaDialogOptions {
  title: string;
  text: string | null;
  /** Without it, the text can only be read. */
  apply?: ((text: string) => void) | null;
  applyLabel?: string;
  cancel?: () => void;
  cancelLabel?: string;
  /** Whoever applies the text closes the dialog. */
  keepOpen?: boolean;
  noWrap?: boolean;
  extraButtons?: ExtraButton[];
  helpLink?: string | null;
  /** Stands beside the title. */
  header?: HTMLElement | null;
}

/** Edits one text of several lines. */
export class TextareaDialog {
  readonly container = document.createElement('div');
  readonly textarea = document.createElement('textarea');

  /** Without `apply`, the text is only shown. The dialog takes the size of its frame, whatever is given here. */
  /** The constructor takes the same in a row, as plug-ins call it. */
  static create(editorUi: EditorUi, options: TextareaDialogOptions): TextareaDialog {
    const { title, text, apply, cancel, cancelLabel, keepOpen, noWrap, applyLabel } = options;
    const { extraButtons, helpLink, header } = options;
    const buttons = [null, null, null, keepOpen, noWrap, applyLabel, helpLink, extraButtons, header] as const;
    return new TextareaDialog(editorUi, title, text, apply, cancel, cancelLabel, ...buttons);
  }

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
    const heading = document.createElement('div');
    heading.className = 'geDialogTitle';
    // Callers write it like the label of a field
    heading.append(title.replace(/:$/, ''));
    if (titleExtra) heading.append(titleExtra);
    textarea.value = text ?? '';
    textarea.ariaLabel = title;
    textarea.wrap = noWrap ? 'off' : 'soft';
    turnOffCorrection(textarea);

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    if (helpLink && !isOffline(editorUi)) buttons.append(editorUi.createHelpIcon(helpLink));
    for (const [label, run, tooltip] of extraButtons ?? []) {
      const button = createDialogButton(label, event => run(event, textarea));
      if (tooltip) button.title = tooltip;
      buttons.append(button);
    }
    const cancelButton = this.createCancelButton(cancelLabel, cancel);
    if (Editor.cancelFirst) buttons.append(cancelButton);
    addControls?.(buttons, textarea);
    if (apply) buttons.append(this.createApplyButton(applyLabel ?? qzResources.get('apply'), apply, keepOpen));
    if (!Editor.cancelFirst) buttons.append(cancelButton);
    this.container.append(heading, textarea, buttons);
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.textarea.focus();
    this.textarea.scrollTop = 0;
  }

  private createCancelButton(label?: string | null, cancel?: (() => void) | null): HTMLElement {
    const button = createDialogButton(label ?? qzResources.get('cancel'), () => {
      this.editorUi.hideDialog(true);
      cancel?.();
    });
    button.title = 'Escape';
    button.classList.add('geWayBack');
    return button;
  }

  private createApplyButton(label: string, apply: (text: string) => void, keepOpen: boolean): HTMLElement {
    const button = createDialogButton(label, () => {
      if (!keepOpen) this.editorUi.hideDialog();
      apply(this.textarea.value);
    });
    button.classList.add('gePrimaryBtn');
    button.title = 'Ctrl+Enter';
    this.textarea.addEventListener('keydown', event => {
      if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return;
      event.preventDefault();
      button.click();
    });
    return button;
  }
}
