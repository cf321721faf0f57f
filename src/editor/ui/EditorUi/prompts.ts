import { extend, feature } from '../../../core/compose';
import { qzImage } from '../../../core/util/qzImage';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { getLaterClass } from '../Actions/laterParts';
import { askForText } from '../askForText';
import { ChangePageSetup } from '../ChangePageSetup';
import { Editor } from '../Editor';
import { EditorUi } from './EditorUi';

/** Gets the address of the chosen image and its size, or null; later layers also cut images to a shape. */
type ApplyImage = (
  url: string | null,
  width?: number | null,
  height?: number | null,
  clipPath?: string | null,
  clipWidth?: number,
  clipHeight?: number,
) => void;
type ApplyBackground = (image: qzImage | null, failed?: boolean) => void;

/** Rows of twelve colours in the colour dialog. */
const countRows = (colors: string[]): number => Math.ceil(colors.length / 12);

type Callback = (() => void) | null;

interface Question {
  ok?: Callback;
  cancel?: Callback;
  okLabel?: string | null;
  cancelLabel?: string | null;
  /** False for a question that has to be answered: closing it means to cancel. */
  closable?: boolean;
  /** Enter cancels: what "OK" does can't be undone. */
  isRisky?: boolean;
}

const prompts = feature<EditorUi>()({
  /** Asks for the address of an image and looks how large it is. */
  askForImage(title: string, value: string, fn: (image: qzImage | null, failed: boolean) => void): void {
    const { cellEditor } = this.editor.graph;
    const selection = cellEditor.saveSelection();
    const finish = (image: qzImage | null, failed = false): void => {
      cellEditor.restoreSelection(selection);
      fn(image, failed);
    };
    askForText(this, {
      hint: title,
      value,
      width: 420,
      cancel: () => finish(null),
      apply: answer => {
        const address = answer.trim();
        if (!address) {
          finish(null);
          return;
        }
        const image = new Image();
        image.onload = () => finish(new qzImage(address, image.width, image.height));
        image.onerror = () => {
          finish(null, true);
          this.alert(qzResources.get('fileNotFound'));
        };
        image.src = address;
      },
    });
  },

  showImageDialog(
    title: string,
    value: string,
    fn: ApplyImage,
    _ignoreExisting?: boolean,
    _convertDataUri?: boolean,
    _withCrop?: boolean,
    _initialClipPath?: string | null,
  ): void {
    this.askForImage(title, value, image => {
      if (image) fn(image.src, image.width, image.height);
      else fn(null);
    });
  },

  showBackgroundImageDialog(apply?: ApplyBackground | null, img?: qzImage | null): void {
    const change: ApplyBackground = (image, failed) => {
      if (failed) return;
      const pageSetup = new ChangePageSetup(this, null, image);
      pageSetup.ignoreColor = true;
      this.editor.graph.model.execute(pageSetup);
    };
    this.askForImage(qzResources.get('backgroundImage'), img?.src ?? '', apply ?? change);
  },

  /** Asks for a colour. `defaultColor` is what "default" stands for where a colour follows the theme. */
  pickColor(
    color: string | null | undefined,
    apply: (color: string) => void,
    defaultColor?: string | null,
    defaultColorValue?: string | null,
  ): void {
    const ColorDialog = getLaterClass('ColorDialog');
    if (!ColorDialog) return;
    const { cellEditor } = this.editor.graph;
    const selection = cellEditor.saveSelection();
    const restore = (): void => cellEditor.restoreSelection(selection);
    const { presetColors, defaultColors } = ColorDialog.prototype;
    const height = 230 + (countRows(presetColors) + countRows(defaultColors)) * 17;
    const initial = color === 'default' ? color : (qzUtils.rgba2hex(color ?? '') ?? 'none');
    const dialog = new ColorDialog(
      this,
      initial,
      (chosen: string) => {
        restore();
        apply(chosen);
      },
      restore,
      defaultColor,
      defaultColorValue,
    );
    this.openDialog(dialog.container, { width: 230, height, closable: false, onClose: () => dialog.destroy() });
    dialog.init();
  },

  /** Lets the user choose a diagram file, which the open dialog hands over through the page's `openFile`. */
  openFile(): void {
    const page = globalThis as any;
    const OpenDialog = getLaterClass('OpenDialog');
    if (!OpenDialog || !page.OpenFile) return;
    page.openFile = new page.OpenFile((cancel?: boolean) => this.hideDialog(cancel));
    const [width, height] = Editor.useLocalStorage ? [640, 480] : [320, 220];
    this.openDialog(new OpenDialog(this).container, {
      width,
      height,
      onClose: () => {
        page.openFile = null;
      },
    });
  },

  showDataDialog(cell: unknown): void {
    const EditDataDialog = getLaterClass('EditDataDialog');
    if (!cell || !EditDataDialog) return;
    const dialog = new EditDataDialog(this, cell);
    this.openDialog(dialog.container, { width: 480, height: 420, closable: false });
    dialog.init();
  },

  /** Asks by a record; `confirm` takes the same in a row. */
  ask(question: string, { ok, cancel, okLabel, cancelLabel, closable, isRisky }: Question): void {
    this.confirm(question, ok, cancel, okLabel, cancelLabel, closable, isRisky);
  },

  /** Asks whether unsaved changes may be lost. */
  confirmDiscarding(discard: () => void, keep: Callback = null, question = qzResources.get('allChangesLost')): void {
    const label = qzResources.get('discardChanges');
    this.ask(question, { ok: discard, cancel: keep, okLabel: label, closable: false, isRisky: true });
  },

  /** A question that is answered with yes or no. */
  confirm(
    msg: string,
    okFn?: Callback,
    cancelFn?: Callback,
    _okLabel?: string | null,
    _cancelLabel?: string | null,
    _closable?: boolean,
    _isRisky?: boolean,
  ): void {
    if (window.confirm(msg)) okFn?.();
    else cancelFn?.();
  },

  /** A message that the user only takes note of. */
  alert(msg: string, fn?: (() => void) | null, width?: number | null): void {
    const main = { label: qzResources.get('ok'), action: fn };
    this.openErrorDialog({ message: qzUtils.htmlEntities(msg), main, width });
  },
});

type Prompts = typeof prompts;
declare module './EditorUi' {
  interface EditorUi extends Prompts {}
}
extend(EditorUi, prompts);
