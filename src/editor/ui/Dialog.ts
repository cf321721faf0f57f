import { qzResources } from '../../core/util/qzResources';
import { pictures } from '../pictures';
import type { EditorUi } from './EditorUi';
import { isTextKey, takesText } from './KeyWatch';
import { nameDialog } from './nameDialog';
import { keepClearOfKeyboard, letKeyboardWait, listenToKeyboard } from './screenKeyboard';

/** Gives false to keep the dialog open. */
export type CloseHandler = (cancel?: boolean, isEsc?: boolean) => unknown;

export interface DialogOptions {
  /** In pixels; without them, the frame has the size of its content. */
  width?: number | null;
  height?: number | null;
  /** Nothing else can be used meanwhile, unless this is false. */
  modal?: boolean;
  /** Has a button that closes it, unless this is false. So do clicks beside it until something is typed. */
  closable?: boolean;
  onClose?: CloseHandler | null;
  noScroll?: boolean;
  transparent?: boolean;
  onResize?: ((width: number, height: number) => { w: number; h: number } | undefined) | null;
  ignoreBgClick?: boolean;
  /** It changes nothing that the page on view holds already, so it stays when something else is shown. */
  outlastsPage?: boolean;
}

/** What stays free beside a dialog that fills the visible area, with the dialog's own padding. */
const MARGINS = 74;

const focusable =
  'button, input, select, textarea, a[href], iframe:not([tabindex]), [tabindex]:not([tabindex="-1"]), [contenteditable="true"]';

const fields = 'input, select, textarea';

/** Of several radio buttons, the Tab key leads to the chosen one. */
function isPassedBy(element: HTMLElement): boolean {
  const { type, name, checked } = element as HTMLInputElement;
  if (type !== 'radio' || checked || !name) return false;
  const form = element.closest('form, .geDialog') ?? document;
  return form.querySelector(`[type="radio"][name="${CSS.escape(name)}"]:checked`) !== null;
}

const findControls = (container: Element): HTMLElement[] =>
  [...container.querySelectorAll<HTMLElement>(focusable)].filter(
    element => element.offsetParent !== null && !(element as HTMLButtonElement).disabled,
  );

/** What the Tab key leads to. */
const findTabStops = (container: Element): HTMLElement[] =>
  findControls(container).filter(element => element.tabIndex >= 0 && !isPassedBy(element));

/** Tells a form of its button. Browsers don't where the page around the editor lets it send no forms. */
function submitForm(event: MouseEvent): void {
  const submitter = (event.target as Element).closest<HTMLButtonElement>('button[type="submit"]');
  const form = submitter?.form;
  if (!form || event.defaultPrevented) return;
  event.preventDefault();
  if (!form.noValidate && !form.reportValidity()) return;
  form.dispatchEvent(new SubmitEvent('submit', { bubbles: true, cancelable: true, submitter }));
}

/** What is pressed takes the keyboard right after the press: a dialog that has come of it keeps the keyboard. */
function keepFocusFrom(press: Event): void {
  if (press.type === 'mousedown') press.preventDefault();
  if (press.type !== 'pointerdown') return;
  const waiting = new AbortController();
  const options = { capture: true, signal: waiting.signal };
  window.addEventListener('mousedown', event => event.preventDefault(), options);
  window.addEventListener('pointerup', () => waiting.abort(), options);
}

/** The frame around an open dialog: centred over a dimmed window, it keeps the focus until it is closed. */
export class Dialog {
  static closeImage = pictures.close;
  static clearImage = pictures.clear;
  static noColorImage = pictures.noColor;

  container: HTMLElement;
  bg: HTMLElement | null = null;
  dialogImg: HTMLElement | null = null;
  resizeListener: () => void;
  private readonly stopListening: (() => void)[];
  onDialogClose: CloseHandler | null;
  closing = false;
  private readonly options: DialogOptions;
  readonly outlastsPage: boolean;
  /** What had the keyboard before. */
  readonly opener = document.activeElement as HTMLElement | null;
  /**
   * A button or tab that was pressed with the keyboard: its user goes on from there. After commands of menus, he goes on
   * in the diagram.
   */
  readonly isOpenedByKeys =
    !!this.opener?.matches(':is(button, [role="button"], [role="tab"]):not([aria-haspopup="menu"]):focus-visible') &&
    !(window.event instanceof UIEvent && window.event.detail > 0);
  /** What had the keyboard in here last, or is to have it. */
  focused: HTMLElement | null = null;
  /** How high the part of the page is that shows the dialog. */
  private room = Number.POSITIVE_INFINITY;
  /** Something has been typed in here. */
  private isTyped = false;
  /** A text of several lines that the user has written in here. */
  private writing: HTMLTextAreaElement | null = null;
  /** Whether Escape would lose something. Contents that are more than texts say so themselves. */
  isChanged = (): boolean => this.hasWriting();
  /** Where the user was in a text that was being edited. */
  readonly textSelection: Range[] | null;

  constructor(
    readonly editorUi: EditorUi,
    elt: HTMLElement,
    options: DialogOptions,
  ) {
    this.options = { modal: true, closable: true, ...options };
    // What opens over a dialog belongs to that
    this.outlastsPage = options.outlastsPage ?? !!editorUi.dialog?.outlastsPage;
    this.textSelection = editorUi.editor.graph.cellEditor.saveSelection();
    this.onDialogClose = this.options.onClose ?? null;
    if (this.options.modal) this.bg = this.createBackground();
    this.container = document.createElement('div');
    this.container.className = 'geDialog';
    this.container.role = 'dialog';
    this.container.ariaModal = String(!!this.options.modal);
    this.container.tabIndex = -1;
    this.container.classList.toggle('geTransparentDialog', !!this.options.transparent);
    this.container.style.overflow = this.options.noScroll ? 'hidden' : 'auto';
    this.container.append(elt);
    if (this.options.closable) this.container.append(this.createCloseImage());
    this.container.addEventListener('keydown', event => this.onKeyDown(event));
    this.container.addEventListener('click', submitForm);
    this.container.addEventListener('input', event => {
      if ((event as InputEvent).inputType) this.isTyped = true;
      if (this.isTyped && event.target instanceof HTMLTextAreaElement) this.writing = event.target;
    });
    this.container.addEventListener('focusin', event => (this.focused = event.target as HTMLElement));

    this.resizeListener = () => this.place();
    this.stopListening = [editorUi.listenToVisibleArea(this.resizeListener), listenToKeyboard(this.resizeListener)];
    letKeyboardWait(this.container);
    if (this.options.modal) document.addEventListener('keydown', this.takeLostKey);
    window.addEventListener('blur', this.listenToFrame);
    document.body.append(this.container);
    nameDialog(this.container);
    this.place();
    const controls = findControls(this.container);
    const isByUser = window.event instanceof UIEvent;
    const isBusy = (): boolean => !!editorUi.keyWatch?.isInUse(controls.some(takesText));
    if (!isByUser && isBusy()) this.letTypeOn(isBusy);
    (controls.find(control => control.matches(fields)) ?? this.container).focus({ preventScroll: true });
    if (window.event) keepFocusFrom(window.event);
  }

  /** A dialog that comes by itself takes no keys that are meant for something else: it waits for a pause. */
  private letTypeOn(isBusy: () => boolean): void {
    const { opener, textSelection, container, editorUi } = this;
    let wanted: HTMLElement = container;
    const giveBack = (event: FocusEvent): void => {
      wanted = event.target as HTMLElement;
      opener?.focus({ preventScroll: true });
      if (opener?.isContentEditable) editorUi.editor.graph.cellEditor.restoreSelection(textSelection);
    };
    const takeOver = (): void => {
      clearInterval(timer);
      container.removeEventListener('focusin', giveBack);
      window.removeEventListener('keydown', stopCommands, true);
      if (container.isConnected) wanted.focus({ preventScroll: true });
    };
    // Who presses another key than letters may mean the dialog, but can't have read it yet
    const stopCommands = (event: KeyboardEvent): void => {
      if (isTextKey(event) || ['Shift', 'Control', 'Alt', 'Meta'].includes(event.key)) return;
      event.preventDefault();
      event.stopImmediatePropagation();
      takeOver();
    };
    const timer = setInterval(() => {
      if (!isBusy() || !container.isConnected) takeOver();
    }, 50);
    container.addEventListener('focusin', giveBack);
    window.addEventListener('keydown', stopCommands, true);
  }

  private createBackground(): HTMLElement {
    const background = document.createElement('div');
    background.className = 'geBackground';
    background.classList.toggle('geTransparentBackground', !!this.options.transparent);
    if (this.options.closable && !this.options.ignoreBgClick) {
      // A press that misses the dialog must not take along what was typed.
      background.addEventListener('click', () => {
        if (!this.isTyped) this.editorUi.hideDialog(true);
      });
    }
    // The dialog keeps the keyboard
    background.addEventListener('mousedown', event => event.preventDefault());
    document.body.append(background);
    return background;
  }

  private createCloseImage(): HTMLElement {
    const button = document.createElement('button');
    button.className = 'geDialogClose geAdaptiveAsset';
    button.title = `${qzResources.get('close')} (Esc)`;
    button.style.backgroundImage = `url("${Dialog.closeImage}")`;
    button.addEventListener('click', () => this.editorUi.hideDialog(true));
    this.dialogImg = button;
    return button;
  }

  private place(): void {
    const page = this.editorUi.getVisibleArea();
    const area = keepClearOfKeyboard(page);
    const { width, height, onResize } = this.options;
    const wanted = width && height && onResize ? onResize(width, height) : undefined;
    const { style } = this.container;
    const limit = (size: number | null | undefined, space: number): string =>
      size ? `${Math.min(size, space - 48)}px` : 'auto';
    style.width = limit(wanted?.w ?? width, area.width);
    style.height = limit(wanted?.h ?? height, area.height);
    const isPart = area !== page || !!this.editorUi.embedViewport;
    style.left = isPart ? `${area.getCenterX()}px` : '';
    style.top = isPart ? `${area.getCenterY()}px` : '';
    style.maxWidth = isPart ? `${area.width - MARGINS}px` : '';
    style.maxHeight = isPart ? `${area.height - MARGINS}px` : '';
    this.container.classList.toggle('geLowDialog', area.height >= 300 && area.height < 600);
    if (area.height < this.room) this.focused?.scrollIntoView({ block: 'center' });
    this.room = area.height;
  }

  private onKeyDown(event: KeyboardEvent): void {
    if (event.key === 'Escape' && !event.defaultPrevented) {
      event.preventDefault();
      this.giveUp();
    } else if (event.key === 'Tab' && this.options.modal) {
      this.keepFocus(event);
    } else if (event.key === 'Enter' && !event.defaultPrevented) {
      this.confirm(event.target as HTMLElement);
    }
    event.stopPropagation();
  }

  /** What had the keyboard may be gone, such as a button with what it has deleted: the page gets the keys then. */
  private readonly takeLostKey = (event: KeyboardEvent): void => {
    const isLost = event.target === document.body && !event.defaultPrevented;
    if (!isLost || this.editorUi.dialog !== this) return;
    this.container.focus({ preventScroll: true });
    if (!this.container.dispatchEvent(new KeyboardEvent(event.type, event))) event.preventDefault();
  };

  /** Escape closes the dialog, or does what its way back does. What would be lost is asked about first. */
  giveUp(): void {
    const wayBack = this.container.querySelector<HTMLElement>('.geWayBack');
    const close = (): void => {
      if (this.options.closable) this.editorUi.hideDialog(true, true);
      else wayBack?.click();
    };
    if (this.isChanged()) this.editorUi.confirmDiscarding(close);
    else close();
  }

  /** Enter in a field does what the dialog is for. Texts of several lines need the key, and forms know it. */
  private confirm(target: HTMLElement): void {
    const main = this.container.querySelector<HTMLButtonElement>('.gePrimaryBtn');
    const isMeant = target === this.container || target.matches('input, select');
    if (!main || !isMeant || target.closest('form') || !this.container.isConnected) return;
    // What is typed counts once the field is left.
    target.blur();
    main.click();
  }

  /** A page in here, such as the one that opens files, has the keyboard: the window around it hears of no keys. */
  private readonly listenToFrame = (): void => {
    const frame = document.activeElement;
    if (!(frame instanceof HTMLIFrameElement) || !this.container.contains(frame)) return;
    frame.contentDocument?.addEventListener('keydown', this.takeKeyOfFrame);
  };

  private readonly takeKeyOfFrame = (event: KeyboardEvent): void => {
    const { body, activeElement } = (event.target as Element).ownerDocument;
    const isAtEnd = activeElement === findTabStops(body).at(event.shiftKey ? 0 : -1);
    if (event.key === 'Escape' || (event.key === 'Tab' && isAtEnd)) this.onKeyDown(event);
  };

  private keepFocus(event: KeyboardEvent): void {
    const elements = findTabStops(this.container);
    const [first, last] = [elements[0], elements.at(-1)];
    const leaving = event.shiftKey ? first : last;
    if (!elements.length || document.activeElement === leaving) {
      (event.shiftKey ? last : first)?.focus();
      event.preventDefault();
    }
  }

  /** Whether the user would lose a text with this dialog. */
  hasWriting(): boolean {
    return !!this.writing?.value.trim();
  }

  forgetWriting(): void {
    this.writing = null;
  }

  /** Closes the frame unless the dialog's own handler objects. */
  close(cancel?: boolean, isEsc?: boolean): boolean {
    if (this.onDialogClose) {
      if (this.onDialogClose(cancel, isEsc) === false) return false;
      this.onDialogClose = null;
    }
    this.dialogImg?.remove();
    this.dialogImg = null;
    this.bg?.remove();
    for (const stop of this.stopListening) stop();
    document.removeEventListener('keydown', this.takeLostKey);
    window.removeEventListener('blur', this.listenToFrame);
    this.container.remove();
    return true;
  }
}
