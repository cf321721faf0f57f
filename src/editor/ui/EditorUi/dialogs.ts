import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { DamagedFileError } from '../DamagedFileError';
import { type CloseHandler, Dialog, type DialogOptions } from '../Dialog';
import { ErrorDialog } from '../ErrorDialog';
import { explainError } from '../explainError';
import { takesText } from '../KeyWatch';
import { EditorUi } from './EditorUi';

type Handler = (() => void) | null;

interface DialogButton {
  label: string;
  action?: Handler;
}

interface ErrorOptions extends Pick<DialogOptions, 'width' | 'height' | 'onClose'> {
  title?: string | null;
  message?: unknown;
  /** "OK", unless it is said. */
  main?: DialogButton;
  retry?: Handler;
  /** The recommended way on, in the accent colour. */
  primary?: DialogButton | null;
  /** The way back, which Escape takes too. Leaves the dialog open. */
  extra?: DialogButton | null;
  /** The other buttons close the dialog before they act. */
  hide?: boolean;
}

/** A text field of a floating window, where the user goes on typing. */
const isToolField = (element: HTMLElement | null): boolean =>
  !!element?.offsetParent && element.matches('.qzWindow :is(input[type="text"], textarea)');

const dialogs = feature<EditorUi>()({
  /** Shows an element in a frame on top of all others. */
  openDialog(elt: HTMLElement, options: DialogOptions): void {
    const { width, height, modal, closable, onClose, noScroll, transparent, onResize } = options;
    const frame = [width ?? null, height ?? null, modal !== false, closable !== false] as const;
    const { ignoreBgClick, outlastsPage } = options;
    this.showDialog(elt, ...frame, onClose, noScroll, transparent, onResize, ignoreBgClick, outlastsPage);
  },

  /** The same in a row. All dialogs pass here, where plug-ins may take part. */
  showDialog(
    elt: HTMLElement,
    width: number | null,
    height: number | null,
    modal = false,
    closable = false,
    onClose?: CloseHandler | null,
    noScroll?: boolean,
    transparent?: boolean,
    onResize?: DialogOptions['onResize'],
    ignoreBgClick?: boolean,
    outlastsPage?: boolean,
  ): void {
    this.editor.graph.tooltipHandler?.resetTimer();
    this.editor.graph.tooltipHandler?.hideTooltip();
    // An open menu would lie above it
    if (modal) this.hideCurrentMenu();
    this.dialogs ??= [];
    const frame = { width, height, modal, closable, onClose, noScroll, transparent, onResize };
    this.dialog = new Dialog(this, elt, { ...frame, ignoreBgClick, outlastsPage });
    this.dialogs.push(this.dialog);
  },

  /**
   * Closes the topmost dialog. A close handler that calls this closes the one below. With `matchContainer`, a dialog
   * closes only itself.
   */
  hideDialog(cancel?: boolean, isEsc?: boolean, matchContainer?: HTMLElement): void {
    const dialog = this.dialogs?.findLast(open => !open.closing);
    if (!this.dialogs || !dialog) return;
    if (matchContainer && matchContainer !== this.dialog?.container.firstChild) return;
    this.closeDialog(dialog, cancel, isEsc);
  },

  /** What the dialogs about the page on view would change is about to make way for something else. */
  closePageDialogs(): void {
    for (const dialog of this.dialogs?.toReversed() ?? []) {
      if (!dialog.outlastsPage && !dialog.closing && this.dialogs!.includes(dialog)) this.closeDialog(dialog, true);
    }
  },

  closeDialog(dialog: Dialog, cancel?: boolean, isEsc?: boolean): void {
    dialog.closing = true;
    const isClosed = dialog.close(cancel, isEsc);
    dialog.closing = false;
    if (!isClosed) return;
    this.dialogs!.splice(this.dialogs!.lastIndexOf(dialog), 1);
    this.dialog = this.dialogs!.at(-1) ?? null;
    this.editor.fireEvent(new qzEventObject('hideDialog'));
    const { opener } = dialog;
    // Dialogs that come by themselves may not have taken the keyboard yet when the next one opens.
    const next = this.dialog?.bg && !this.dialog.container.contains(opener) ? this.dialog.focused : opener;
    const isButton = dialog.isOpenedByKeys && !!opener?.offsetParent;
    if (this.dialog || isButton || isToolField(opener)) next?.focus({ preventScroll: true });
    else this.returnFocus(dialog.textSelection);
  },

  /**
   * Gives the keyboard back to the label being edited, or to the canvas, once nothing else takes it. In the label, the
   * user goes on at `selection`.
   */
  returnFocus(selection?: Range[] | null): void {
    const formerField = takesText(document.activeElement) ? document.activeElement : null;
    setTimeout(() => {
      const focused = document.activeElement;
      // A second click may have begun a text meanwhile
      if (focused === formerField || !takesText(focused)) this.returnFocusNow(selection);
    });
  },

  /** The same at once, for clicks: the next key may wait already. A key that is just being pressed would write there. */
  returnFocusNow(selection?: Range[] | null): void {
    const graph = this.editor?.graph;
    if (!graph?.container || graph.container.style.visibility === 'hidden' || this.dialogs?.length) return;
    if (graph.isEditing()) {
      const { cellEditor } = graph;
      const isSelected = cellEditor.textarea?.contains(window.getSelection()?.anchorNode ?? null);
      cellEditor.textarea?.focus();
      if (!isSelected) cellEditor.restoreSelection(selection);
    } else {
      qzUtils.clearSelection();
      graph.container.focus({ preventScroll: true });
    }
  },

  /** Tells what went wrong and offers the ways on. */
  openErrorDialog(options: ErrorOptions): void {
    const { title, message, main, retry, primary, extra, hide, width, height, onClose } = options;
    const lines = typeof message === 'string' && message ? Math.ceil(message.length / 50) : 1;
    const dialog = new ErrorDialog(
      this,
      title,
      message,
      main?.label,
      main?.action,
      retry,
      primary?.label,
      primary?.action,
      hide,
      extra?.label,
      extra?.action,
    );
    this.openDialog(dialog.container, {
      width: width || 340,
      height: height || 100 + lines * 20,
      closable: false,
      onClose,
      // What only tells something stays until it is read, unless it tells why there is nothing to see
      outlastsPage: (this.getCurrentFile() && !(main?.action || retry || primary || extra || onClose)) || undefined,
    });
    dialog.init();
  },

  /** The same for plug-ins, and for errors with little to choose. */
  showError(
    title: string | null,
    msg: unknown,
    btn?: string | null,
    fn?: Handler,
    retry?: Handler,
    btn2?: string | null,
    fn2?: Handler,
    btn3?: string | null,
    fn3?: Handler,
    width?: number | null,
    height?: number | null,
    hide?: boolean,
    onClose?: CloseHandler | null,
  ): void {
    const main = { label: btn ?? qzResources.get('ok'), action: fn };
    const primary = btn2 ? { label: btn2, action: fn2 } : null;
    const extra = btn3 ? { label: btn3, action: fn3 } : null;
    this.openErrorDialog({ title, message: msg, main, retry, primary, extra, hide, width, height, onClose });
  },

  /**
   * Shows an error, or the answer of a failed request that carries one. It offers to try again or another way out where
   * the error tells how.
   * Without either, only `fn` runs. The last argument is markup for what isn't there any more.
   */
  handleError(
    resp: any,
    title?: string | null,
    fn?: Handler,
    invokeFnOnClose?: boolean,
    notFoundMessage?: string | null,
  ): void {
    const error = resp?.error ?? resp;
    if (!error && !title) {
      fn?.();
      return;
    }
    const explanation = qzUtils.htmlEntities(explainError(error) ?? qzResources.get('unknownError'));
    const message = (error?.code === 404 && notFoundMessage) || explanation;
    const goBack = (): void => {
      this.hideDialog();
      fn?.();
    };
    this.openErrorDialog({
      title: error instanceof DamagedFileError ? qzResources.get('damagedFile') : (title ?? qzResources.get('error')),
      message,
      main: error?.wayOut ?? { label: qzResources.get('ok'), action: fn },
      extra: error?.wayOut && { label: qzResources.get('ok'), action: goBack },
      retry: typeof error?.retry === 'function' ? () => error.retry() : null,
      onClose: invokeFnOnClose ? fn : null,
    });
  },
});

type Dialogs = typeof dialogs;
declare module './EditorUi' {
  interface EditorUi extends Dialogs {}
}
extend(EditorUi, dialogs);
