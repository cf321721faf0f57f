import { qzResources } from '../../core/util/qzResources';
import { CropImageDialog } from '../../editor/dialogs/CropImageDialog';
import { Graph } from '../../editor/graph';
import { createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { acceptDrops, choosePicture, getDroppedPicture, readPictures } from './pictureSources';

/** Gets the address and its size; null when there is no picture. The last two are the size of what a crop leaves. */
type ApplyImage = (
  url: string | null,
  width?: number | null,
  height?: number | null,
  clipPath?: string | null,
  clipWidth?: number,
  clipHeight?: number,
) => void;

/** The longest side of pictures that get no other size. */
const INSERTED_SIZE = 520;
/** The size of pictures that can't be looked at now. */
const UNKNOWN_SIZE = [120, 100];
const SVG_DATA = 'data:image/svg+xml';

/** Asks for a picture: its address, a file, or whatever is dropped on the dialog. */
export class ImageDialog {
  readonly container = document.createElement('form');
  readonly linkInput = document.createElement('input');
  readonly cropBtn: HTMLButtonElement;
  readonly embedBtn: HTMLButtonElement;
  private readonly preview = document.createElement('img');
  private clipPath: string | null;
  private cW = 0;
  private cH = 0;
  private isInserting = false;
  /** Pixels of the picture for each that it takes. */
  private pixelRatio = 1;

  constructor(
    private readonly editorUi: EditorUi,
    title: string,
    initialValue: string | null,
    private readonly fn: ApplyImage,
    private readonly ignoreExisting = false,
    private readonly convertDataUri = false,
    withCrop = false,
    initClipPath: string | null = null,
  ) {
    this.clipPath = initClipPath;
    this.container.className = 'geImageDialog';
    this.linkInput.type = 'text';
    this.linkInput.value = initialValue ?? '';
    this.linkInput.ariaLabel = title;
    this.linkInput.addEventListener('input', () => this.pictureChanged());
    this.preview.alt = '';
    this.preview.hidden = true;
    this.preview.addEventListener('load', () => (this.preview.hidden = false));
    this.preview.addEventListener('error', () => (this.preview.hidden = true));

    const choose = createDialogButton(qzResources.get('chooseFile'), () =>
      choosePicture(editorUi, address => this.setPicture(address)),
    );
    this.embedBtn = createDialogButton(qzResources.get('embedImage'), () => this.embed());
    this.embedBtn.title = qzResources.get('embedImageHint');
    this.cropBtn = createDialogButton(`${qzResources.get('crop')}...`, () => this.crop());
    this.cropBtn.hidden = !withCrop;
    const tools = document.createElement('div');
    tools.className = 'geImageTools';
    tools.append(this.preview, choose, this.embedBtn, this.cropBtn);

    const apply = createDialogButton(qzResources.get('apply'), () => {});
    apply.type = 'submit';
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => this.apply(null));
    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    buttons.append(...placeCancel(cancel, apply));
    this.container.append(createDialogTitle(title.replace(/:$/, '')), this.linkInput, tools, buttons);
    this.container.addEventListener('submit', event => {
      event.preventDefault();
      this.apply(this.linkInput.value.trim());
    });
    this.updateButtonStates();
  }

  /** Call it once the dialog is shown. */
  init(): void {
    this.linkInput.select();
    this.linkInput.focus();
    if (!Graph.fileSupport) return;
    this.linkInput.placeholder = qzResources.get('dragImagesHere');
    acceptDrops(this.editorUi, this.container.parentElement!, (event, data) => this.drop(event, data));
  }

  private drop(event: DragEvent, data: DataTransfer): void {
    const { maxImageSize } = this.editorUi;
    const use = (address: string, width: number, height: number): void => {
      this.forgetPicture();
      // One that is larger than pictures are made is to keep its size.
      this.apply(address, Math.max(width, height) <= maxImageSize);
    };
    if (data.files.length) {
      readPictures(this.editorUi, data.files, use, event.ctrlKey);
      return;
    }
    const address = getDroppedPicture(data);
    if (!address) return;
    this.forgetPicture();
    this.apply(address);
  }

  /** A crop and the resolution belong to the picture that they were made for. */
  private forgetPicture(): void {
    this.pixelRatio = 1;
    this.clipPath = null;
    this.cW = this.cH = 0;
  }

  private setPicture(address: string): void {
    this.linkInput.value = address;
    this.linkInput.focus();
    this.pictureChanged();
  }

  private pictureChanged(): void {
    this.forgetPicture();
    this.updateButtonStates();
  }

  updateButtonStates(): void {
    const address = this.linkInput.value.trim();
    this.cropBtn.disabled = !address;
    this.embedBtn.disabled = !address || address.startsWith('data:');
    if (address) this.preview.src = address;
    else this.preview.hidden = true;
    this.preview.style.clipPath = this.clipPath ?? '';
  }

  private crop(): void {
    const dialog = new CropImageDialog(
      this.editorUi,
      this.linkInput.value.trim(),
      this.clipPath,
      (clipPath, width, height) => {
        [this.clipPath, this.cW, this.cH] = [clipPath, width, height];
        this.updateButtonStates();
      },
    );
    this.editorUi.openDialog(dialog.container, { width: 300, height: 390 });
  }

  /** Takes the picture itself into the document in place of its address. */
  private embed(): void {
    const { editorUi } = this;
    const { editor, spinner, maxImageSize, maxImageBytes } = editorUi;
    const address = this.linkInput.value.trim();
    if (!address || address.startsWith('data:') || !spinner.spin(document.body, qzResources.get('loading'))) return;
    const fail = (): void => {
      spinner.stop();
      editorUi.handleError({ message: qzResources.get('fileNotFound') });
    };
    const url = editor.createImageUrlConverter().convert(address);
    const use = (image: HTMLImageElement, data: string): void => {
      spinner.stop();
      if (!data.startsWith('data:')) {
        fail();
        return;
      }
      const isLarge = Math.max(image.width, image.height) > maxImageSize || data.length > maxImageBytes;
      const finish = (resize: boolean): void => {
        editorUi.resizeImage(
          image,
          data,
          result => {
            if (result.length < maxImageBytes) {
              this.linkInput.value = result;
              // Drawings that had to become pixels have more of them, and keep their size.
              this.pixelRatio = result === data && isDrawing && !data.startsWith(SVG_DATA) ? Editor.svgRasterScale : 1;
              this.updateButtonStates();
            } else editorUi.handleError({ message: qzResources.get('imageTooBig') });
          },
          resize,
          maxImageSize,
        );
      };
      if (isLarge) editorUi.confirmImageResize(finish, true);
      else finish(false);
    };
    const isDrawing = /\.svg$/i.test(url);
    const convert = (image: HTMLImageElement): void =>
      editor.convertImageToDataUri(url, data => use(image, data), fail, isDrawing ? Editor.svgRasterScale : null);
    editorUi.loadImage(url, convert, fail);
  }

  /** Takes the picture in the place and size of the selected cell, if there is one. Null cancels. */
  apply(value: string | null, resize?: boolean): void {
    if (value === null) {
      this.editorUi.hideDialog(true);
      this.fn(null);
      return;
    }
    const { graph } = this.editorUi.editor;
    const geometry = this.ignoreExisting ? null : graph.getCellGeometry(graph.getSelectionCell());
    this.insertImage(value, geometry?.width, geometry?.height, resize);
  }

  insertImage(value: string, w?: number | null, h?: number | null, resize = true): void {
    // Enter can be pressed again while the picture loads.
    if (this.isInserting) return;
    const { editorUi } = this;
    const finish = (width?: number, height?: number, image?: HTMLImageElement): void => {
      editorUi.hideDialog();
      const address = this.convertDataUri ? editorUi.convertDataUri(value) : value;
      const [clipWidth, clipHeight] = this.cW ? [this.cW, this.cH] : this.getCroppedSize(image);
      this.fn(address, width, height, this.clipPath, clipWidth, clipHeight);
    };
    if (!value || !editorUi.spinner.spin(document.body, qzResources.get('inserting'))) {
      finish();
      return;
    }
    this.isInserting = true;
    /** False when the user has closed the dialog meanwhile. */
    const isAwaited = (): boolean => {
      this.isInserting = false;
      editorUi.spinner.stop();
      return this.container.isConnected;
    };
    const use = (image: HTMLImageElement): void => {
      if (!isAwaited()) return;
      const [width, height] = [image.width / this.pixelRatio, image.height / this.pixelRatio];
      const fitted =
        w && h ? Math.max(w / width, h / height) : Math.min(1, INSERTED_SIZE / width, INSERTED_SIZE / height);
      const scale = resize ? fitted : 1;
      finish(Math.round(width * scale), Math.round(height * scale), image);
    };
    const fail = (): void => {
      if (!isAwaited()) return;
      // Without the network, an address can still be right.
      if (editorUi.isOffline() && /^https?:/i.test(value)) {
        finish(w ?? UNKNOWN_SIZE[0], h ?? UNKNOWN_SIZE[1]);
        return;
      }
      this.fn(null);
      editorUi.showError(qzResources.get('error'), qzResources.get('fileNotFound'), qzResources.get('ok'));
    };
    editorUi.loadImage(value, use, fail);
  }

  /** What an earlier crop leaves of the picture, so that its cell keeps the right proportions. */
  private getCroppedSize(image?: HTMLImageElement): [width: number, height: number] {
    const insets = /^inset\(([^)]*)\)/
      .exec(this.clipPath ?? '')?.[1]
      .trim()
      .split(/[\s,]+/)
      .slice(0, 4)
      .map(Number.parseFloat);
    if (!image || insets?.length !== 4 || !insets.every(Number.isFinite)) return [0, 0];
    const [top, right, bottom, left] = insets;
    return [image.width * (100 - left - right), image.height * (100 - top - bottom)];
  }
}
