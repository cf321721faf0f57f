/*
 * Lets the user choose a picture by address, file or drop, or else a page of the document, and
 * hands the choice to `applyFn`. Typed, chosen and dropped addresses go through `urlChanged`,
 * which loads the picture, fills in its size and remembers the address in `measured`. Applying
 * takes the same path with a callback: an address that is already measured is applied at once with
 * the sizes in the fields, a new one only after it has loaded. `init` has to follow once the
 * container has a parent, since drops are accepted there.
 */
import { qzImage } from '../../core/util/qzImage';
import { qzResources } from '../../core/util/qzResources';
import { Graph } from '../../editor/graph';
import type { BackgroundImage } from '../../editor/graph/pages/backgroundImages';
import { addDialogRow, createDialogButton, createDialogTitle, placeCancel } from '../../editor/ui/dialogParts';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { showColor } from '../../editor/ui/showColor';
import { createLinkChoice, createPageSelect, MISSING_PAGE } from './pageChoice';
import { acceptDrops, choosePicture, getDroppedPicture, readPictures } from './pictureSources';

/** Gets the image, or null for none; `failed` says that nothing is to change. */
export type ApplyBackground = (
  image: qzImage | null,
  failed?: boolean,
  color?: string | null,
  shadowVisible?: boolean | null,
) => void;

/** Gets the address or the link to a page; an empty one for no image, null when there was a fault. */
type Done = (address: string | null) => void;

/** Sets what lies behind the diagram: a picture or another page of the document, and the colour if that is wanted. */
export class BackgroundImageDialog {
  readonly container = document.createElement('form');
  private readonly urlInput = document.createElement('input');
  private readonly pageSelect: HTMLSelectElement;
  private readonly urlRadio: HTMLInputElement;
  private readonly pageRadio: HTMLInputElement;
  /**
   * Width first, then height: the index decides which way the proportions are used.
   */
  private readonly sizes = [document.createElement('input'), document.createElement('input')] as const;
  /**
   * Stays null when the colour row isn't wanted.
   */
  private readonly colorBox: HTMLInputElement | null = null;
  private readonly colorBtn = document.createElement('button');
  /**
   * Holds 'none' for no colour; `apply` turns that into null.
   */
  private newBackgroundColor: string;
  /** The address whose size the fields show. */
  private measured = '';
  /** The address that was looked at last, successfully or not. */
  private tried = '';
  /** Width through height of the picture, which is never drawn in others; 0 while these are unknown. */
  private proportions = 0;

  /**
   * `showColor` only decides whether the colour can be edited: `color` is kept and passed on by
   * `apply` in either case, unless a reset has cleared it. Inside the constructor the flag hides
   * the imported function of the same name.
   */
  constructor(
    private readonly editorUi: EditorUi,
    private readonly applyFn: ApplyBackground,
    image: BackgroundImage | null = null,
    color: string | null = null,
    showColor = false,
  ) {
    const { container, urlInput } = this;
    container.className = 'geLinkDialog';
    container.append(createDialogTitle(qzResources.get('backgroundImage')));
    const source = image?.originalSrc ?? image?.src ?? '';
    const isPage = Graph.isPageLink(source);
    urlInput.type = 'text';
    urlInput.ariaLabel = qzResources.get('webAddress');
    // Leaving the field measures a new address, but only when the focus stays within the dialog's
    // parent. A null `relatedTarget` isn't contained there, so switching to another window loads
    // nothing. The comparison with `tried` keeps a faulty address from bringing up its message at
    // each blur.
    urlInput.addEventListener('blur', ({ relatedTarget }) => {
      const next = relatedTarget as Element | null;
      // The buttons do what is to be done themselves, and another dialog may have come to the front.
      const stays = !!this.container.parentElement?.contains(next) && !next!.closest('.geDialogButtons');
      if (stays && urlInput.value.trim() !== this.tried) this.urlChanged();
    });
    this.pageSelect = createPageSelect(editorUi, source);
    for (const option of this.pageSelect.options) {
      // A page can't lie behind itself.
      if (option.value.endsWith(`,${editorUi.currentPage?.getId()}`)) option.disabled = true;
    }
    const choice = createLinkChoice(container, urlInput, this.pageSelect);
    this.urlRadio = choice.url;
    this.pageRadio = choice.page;
    this.pageRadio.disabled = this.pageSelect.disabled = ![...this.pageSelect.options].some(option => !option.disabled);
    // The preselected page may be the present one, which was just disabled. With no other to take,
    // `findIndex` gives -1 and nothing is selected.
    if (this.pageSelect.selectedOptions[0]?.disabled) {
      this.pageSelect.selectedIndex = [...this.pageSelect.options].findIndex(option => !option.disabled);
    }
    (isPage ? this.pageRadio : this.urlRadio).checked = true;
    if (image && !isPage) {
      // The stored size may differ from the picture's own. As `measured` is set at once,
      // `urlChanged` takes the address as known and leaves that size in the fields.
      urlInput.value = this.measured = source;
      this.showSize(image);
      // Here the picture is loaded for its proportions alone. Another address may have been
      // measured before it arrives, and its proportions must stay. After a failure the two sizes
      // simply don't follow each other.
      const use = (picture: HTMLImageElement): void => {
        if (this.measured === source) this.keepProportions(picture);
      };
      editorUi.loadImage(source, use, () => {});
    }
    this.addSizes();
    this.newBackgroundColor = color ?? 'none';
    if (showColor) {
      // The box has to be stored before the update, which ticks it.
      this.colorBox = this.addColor();
      this.updateBackgroundColor();
    }
    container.append(this.createButtons());
    // Enter in a field submits too. Without `preventDefault` the browser would send the form and
    // load the page anew.
    container.addEventListener('submit', event => {
      event.preventDefault();
      this.apply();
    });
  }

  /** Call it once the dialog is shown. */
  init(): void {
    (this.pageRadio.checked ? this.pageSelect : this.urlInput).focus();
    if (!Graph.fileSupport) return;
    const { editorUi, urlInput } = this;
    urlInput.placeholder = qzResources.get('dragImagesHere');
    acceptDrops(editorUi, this.container.parentElement!, (_event, data) => {
      const address = getDroppedPicture(data);
      if (data.files.length) readPictures(editorUi, data.files, picture => this.setAddress(picture));
      else if (address) this.setAddress(address);
    });
  }

  private addSizes(): void {
    const row = addDialogRow(this.container, qzResources.get('size'));
    row.parentElement!.classList.add('gePictureSize');
    ['width', 'height'].forEach((key, index) => {
      const input = this.sizes[index];
      Object.assign(input, { type: 'number', min: '1', step: 'any', ariaLabel: qzResources.get(key) });
      input.title = qzResources.get(key);
      input.addEventListener('input', () => {
        const length = Number.parseFloat(input.value);
        // Nothing follows while the proportions are unknown, or while the field is empty or holds
        // no positive number.
        if (!this.proportions || !(length > 0)) return;
        // A picture of 400 × 200 has proportions of 2: a typed width of 300 gives a height of 150,
        // a typed height of 100 a width of 200.
        const other = index ? length * this.proportions : length / this.proportions;
        this.sizes[1 - index].value = String(Math.round(other));
      });
      const label = document.createElement('label');
      label.className = 'geNumberField';
      label.append(...(index ? ['×', input] : [input]));
      row.append(label);
    });
    const choose = createDialogButton(qzResources.get('chooseFile'), () =>
      choosePicture(this.editorUi, address => this.setAddress(address)),
    );
    row.append(choose);
  }

  private addColor(): HTMLInputElement {
    const row = addDialogRow(this.container, qzResources.get('backgroundColor'));
    const box = document.createElement('input');
    box.type = 'checkbox';
    box.ariaLabel = qzResources.get('backgroundColor');
    this.colorBtn.type = 'button';
    this.colorBtn.className = 'geColorBtn';
    this.colorBtn.ariaLabel = box.ariaLabel;
    const pick = (): void =>
      this.editorUi.pickColor(this.newBackgroundColor, color => {
        this.newBackgroundColor = color;
        this.updateBackgroundColor();
      });
    this.colorBtn.addEventListener('click', pick);
    box.addEventListener('change', () => {
      // Ticking the box starts from white, which stands until the picker calls back with another
      // colour.
      this.newBackgroundColor = box.checked ? '#ffffff' : 'none';
      this.updateBackgroundColor();
      if (box.checked) pick();
    });
    row.append(box, this.colorBtn);
    return box;
  }

  private updateBackgroundColor(): void {
    const color = this.newBackgroundColor;
    const isNone = !color || color === 'none';
    this.colorBtn.hidden = isNone;
    if (this.colorBox) this.colorBox.checked = !isNone;
    showColor(this.colorBtn, color);
  }

  private createButtons(): HTMLElement {
    const { editorUi } = this;
    // The handler is empty because the button submits the form, whose listener applies.
    const apply = createDialogButton(qzResources.get('apply'), () => {});
    apply.type = 'submit';
    apply.classList.add('gePrimaryBtn');
    const reset = createDialogButton(qzResources.get('reset'), () => this.reset());
    const cancel = createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true));
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    row.append(reset, ...placeCancel(cancel, apply));
    return row;
  }

  /**
   * Only the fields change. The background itself goes when the user applies, as the empty address
   * then gives a null image.
   */
  private reset(): void {
    this.urlInput.value = '';
    this.urlRadio.checked = true;
    this.showSize(null);
    this.newBackgroundColor = 'none';
    this.updateBackgroundColor();
    this.urlInput.focus();
  }

  /**
   * A value set by code causes no blur, so the picture is looked at from here. The radio button
   * comes first: with the page still chosen, `urlChanged` would return without loading.
   */
  private setAddress(address: string): void {
    this.urlInput.value = address;
    this.urlRadio.checked = true;
    this.urlChanged();
  }

  private keepProportions({ width, height }: HTMLImageElement): void {
    // A height of 0 gives no usable ratio, so the proportions count as unknown.
    this.proportions = height > 0 ? width / height : 0;
  }

  private showSize(size: { width: number; height: number } | null): void {
    this.sizes[0].value = size ? String(size.width) : '';
    this.sizes[1].value = size ? String(size.height) : '';
  }

  /** Looks how large the picture is. Sizes that the user has typed for it stay. */
  urlChanged(done?: Done): void {
    if (this.pageRadio.checked) {
      const { value } = this.pageSelect;
      done?.(value === MISSING_PAGE ? null : value);
      return;
    }
    const address = this.urlInput.value.trim();
    if (!address) {
      this.measured = '';
      this.showSize(null);
      done?.('');
      return;
    }
    if (address === this.measured) {
      done?.(address);
      return;
    }
    this.tried = address;
    // With `measured` cleared, applying again loads the address once more, although `tried` keeps
    // a blur from doing so.
    const fail = (): void => {
      this.measured = '';
      this.showSize(null);
      done?.(null);
      this.editorUi.showError(qzResources.get('error'), qzResources.get('fileNotFound'), qzResources.get('ok'));
    };
    // The fields are filled before `done` runs, because `apply` reads the sizes from them.
    const use = (image: HTMLImageElement): void => {
      this.measured = address;
      this.keepProportions(image);
      this.showSize(image);
      done?.(address);
    };
    this.editorUi.loadImage(address, use, fail);
  }

  private apply(): void {
    this.urlChanged(address => {
      // The picture may take a while: the user can have closed the dialog, or applied it once more.
      if (!this.container.isConnected) return;
      // A picture that can't be loaded leaves the dialog open, so that its address can be mended.
      if (address !== null || this.pageRadio.checked) this.editorUi.hideDialog();
      const [width, height] = this.sizes.map(({ value }) => Number.parseFloat(value) || 0);
      const image = address ? new qzImage(address, width, height) : null;
      // This runs after a failure too: `failed` tells the receiver that the null image doesn't
      // mean removal.
      this.applyFn(image, address === null, this.newBackgroundColor === 'none' ? null : this.newBackgroundColor);
    });
  }
}
