import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { turnOffCorrection } from '../../editor/dialogs/TextareaDialog';
import { createDialogButton, createDialogTitle } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { writeTexts } from '../../editor/ui/writeTexts';

/** Longer texts make text areas too slow. */
const MAX_LENGTH = 500_000;
const DEFAULT_TIMEOUT = 500;

/** Shows a text that was made for use elsewhere, to copy it or to see what it shows. */
export class EmbedDialog {
  /** Whether dialogs offer to see what the text shows. */
  static showPreviewOption = true;

  readonly container = document.createElement('div');
  private readonly textarea = document.createElement('textarea');

  /** `timeout` is how long a page may take to open for the preview. `previewFn` shows the preview in another way. */
  constructor(
    private readonly editorUi: EditorUi,
    private readonly result: string,
    private readonly timeout?: number | null,
    _ignoreSize?: boolean | null,
    private readonly previewFn?: ((text: string) => void) | null,
    title?: string | null,
  ) {
    const { container, textarea } = this;
    container.className = 'geTextareaDialog';
    if (title) container.append(createDialogTitle(title));
    turnOffCorrection(textarea);
    const preview = createDialogButton(qzResources.get('preview'), () => this.preview());
    const copy = createDialogButton(qzResources.get('copy'), () => this.copy());
    copy.classList.add('gePrimaryBtn');
    const close = createDialogButton(qzResources.get('close'), () => editorUi.hideDialog());
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(close, ...(EmbedDialog.showPreviewOption ? [preview] : []), copy);
    container.append(textarea, buttons);
  }

  private get isShown(): boolean {
    return this.result.length < MAX_LENGTH;
  }

  /** Call it once the dialog is shown. */
  init(): void {
    setTimeout(() => {
      this.textarea.readOnly = !this.isShown;
      this.textarea.value = this.isShown ? this.result : qzResources.get('tooLargeUseDownload');
      if (!this.isShown) return;
      this.textarea.focus();
      this.textarea.select();
    });
  }

  private get text(): string {
    return this.isShown ? this.textarea.value : this.result;
  }

  private copy(): void {
    writeTexts({ 'text/plain': this.text }).then(
      () => this.editorUi.hideDialog(),
      error => this.editorUi.handleError(error),
    );
  }

  private preview(): void {
    const { text, editorUi } = this;
    if (this.previewFn) this.previewFn(text);
    else if (editorUi.editor.graph.isLink(text)) this.openLink(text);
    else this.openPage(text);
  }

  /** Browsers open addresses that are too long as other pages. */
  private openLink(address: string): void {
    const opened = this.editorUi.openLink(address);
    const timeout = this.timeout ?? DEFAULT_TIMEOUT;
    if (!opened || timeout === 0) return;
    setTimeout(() => {
      let shown: string;
      try {
        shown = opened.location.href;
      } catch {
        // The page of another site, which is what was meant.
        return;
      }
      if (shown.slice(0, 8) === address.slice(0, 8)) return;
      opened.close();
      this.editorUi.handleError({ message: qzResources.get('drawingTooLarge') });
    }, timeout);
  }

  private openPage(text: string): void {
    const opened = window.open();
    if (!opened) {
      this.editorUi.handleError({ message: qzResources.get('errorUpdatingPreview') });
      return;
    }
    const body = text.startsWith('<iframe') ? text : qzUtils.htmlEntities(text);
    const title = qzUtils.htmlEntities(qzResources.get('preview'));
    opened.document.write(
      `<html><head><title>${title}</title><meta charset="utf-8"></head><body>${body}</body></html>`,
    );
    opened.document.close();
  }
}
