/*
 * Collects the settings for exporting a diagram and passes them to an exchangeable export
 * function. Zoom, width and height are three views of one scale: editing any of them recalculates
 * the others from the diagram's own size, and a new resolution first changes the zoom and then
 * follows the same path. The chosen format sets the extension of the file name and disables the
 * fields that don't apply to it. Disabled checkboxes keep their ticks, so the export has to look
 * at both states.
 */
import { qzConstants } from '../../../core/util/qzConstants';
import { qzResources } from '../../../core/util/qzResources';
import { addDialogRow, createDialogButton, createDialogTitle, placeCancel } from '../../ui/dialogParts';
import { Editor } from '../../ui/Editor';
import type { EditorUi } from '../../ui/EditorUi';
import { exportOperations } from './exportFile';

/**
 * A flag that is left out counts as false, and formatChanged then disables the matching control.
 */
interface Format {
  name: string;
  /** Options that the format has; all but XML have a size and a border. */
  hasTransparency?: boolean;
  hasGrid?: boolean;
  hasResolution?: boolean;
}

/**
 * The select is filled in this order and formatChanged looks the format up by the selected index,
 * so both must stay in the same order.
 */
const formats: Format[] = [
  { name: 'png', hasTransparency: true, hasGrid: true, hasResolution: true },
  { name: 'jpg', hasGrid: true },
  { name: 'pdf', hasTransparency: true, hasGrid: true },
  { name: 'svg', hasTransparency: true },
  { name: 'xml' },
];

const resolutions = [100, 200, 300, 400, 600];
const custom = 'custom';
/**
 * Serves both as the lower limit of the custom field and as the point below which
 * resolutionChanged waits for more digits.
 */
const MIN_RESOLUTION = 50;

/** Asks for the format, the size and the look of an exported diagram. */
export class ExportDialog {
  /** Layers that draw and save in their own way replace these. */
  static exportFile = exportOperations.exportFile;
  static saveLocalFile = exportOperations.saveLocalFile;

  readonly container = document.createElement('div');
  private readonly nameInput = document.createElement('input');
  private readonly imageFormatSelect = document.createElement('select');
  private readonly zoomInput = this.createNumber(100, 1);
  private readonly widthInput: HTMLInputElement;
  private readonly heightInput: HTMLInputElement;
  private readonly borderInput = this.createNumber(0, 0);
  private readonly transparentCheckbox: HTMLInputElement;
  private readonly gridCheckbox: HTMLInputElement;
  private readonly dpiSelect = document.createElement('select');
  private readonly customDpi = this.createNumber(100, MIN_RESOLUTION);
  /**
   * The resolution that the zoom stands for at present. It changes only together with the zoom, as
   * resolutionChanged uses it to work out the ratio.
   */
  private resolution = 100;
  /** The diagram's own size. */
  private readonly width: number;
  private readonly height: number;

  constructor(private readonly editorUi: EditorUi) {
    const { editor } = editorUi;
    const { graph } = editor;
    const bounds = graph.getGraphBounds();
    // The bounds grow with the zoom of the view, so they are divided by its scale: 451 wide at
    // scale 2 gives 225.5, rounded up to 226.
    this.width = Math.ceil(bounds.width / graph.view.scale);
    this.height = Math.ceil(bounds.height / graph.view.scale);
    this.widthInput = this.createNumber(this.width, 0);
    this.heightInput = this.createNumber(this.height, 0);
    this.container.className = 'geExportDialog';
    this.container.append(createDialogTitle(qzResources.get('export')));

    this.nameInput.value = editorUi.getCurrentFile()?.getTitle() || editor.getOrCreateFilename();
    this.addRow('filename', this.nameInput);
    for (const { name } of formats) this.imageFormatSelect.add(new Option(name.toUpperCase(), name));
    this.imageFormatSelect.addEventListener('change', () => this.formatChanged());
    this.addRow('format', this.imageFormatSelect);
    this.addRow('zoom', this.zoomInput, '%');
    this.addRow('width', this.widthInput, 'px');
    this.addRow('height', this.heightInput, 'px');
    this.addRow('border', this.borderInput, 'px');
    for (const resolution of resolutions) this.dpiSelect.add(new Option(`${resolution} dpi`, String(resolution)));
    this.dpiSelect.add(new Option(qzResources.get('custom'), custom));
    this.dpiSelect.addEventListener('change', () => {
      this.customDpi.hidden = this.dpiSelect.value !== custom;
      // Custom starts from the resolution in use, so choosing it leaves the zoom alone until the
      // user types another number.
      this.customDpi.value = String(this.resolution);
      this.resolutionChanged();
    });
    this.customDpi.addEventListener('input', () => this.resolutionChanged());
    this.customDpi.hidden = true;
    this.addRow('resolution', this.dpiSelect).append(this.customDpi);
    const options = addDialogRow(this.container, qzResources.get('options'));
    // Without a background colour, a transparent picture is the likely wish, so the box starts
    // ticked.
    const isPlain = !graph.background || graph.background === qzConstants.NONE;
    this.transparentCheckbox = editorUi.addCheckbox(options, qzResources.get('transparentBackground'), isPlain);
    this.gridCheckbox = editorUi.addCheckbox(options, qzResources.get('grid'));

    this.zoomInput.addEventListener('input', () => this.applyScale(this.zoomInput));
    this.widthInput.addEventListener('input', () => this.applyScale(this.widthInput));
    this.heightInput.addEventListener('input', () => this.applyScale(this.heightInput));

    const buttons = document.createElement('div');
    buttons.className = 'geDialogButtons';
    const ok = createDialogButton(qzResources.get('export'), () => this.export());
    ok.classList.add('gePrimaryBtn');
    buttons.append(
      ...placeCancel(
        createDialogButton(qzResources.get('cancel'), () => editorUi.hideDialog(true)),
        ok,
      ),
    );
    this.container.append(buttons);
    // Gives the name its extension and sets the disabled states for the first format. It needs all
    // the controls, so it comes last.
    this.formatChanged();
  }

  init(): void {
    Editor.selectFilename(this.nameInput);
  }

  /**
   * The minimum guides the arrows of the field, but a smaller number can still be typed, so the
   * code that reads the value has to allow for it.
   */
  private createNumber(value: number, min: number): HTMLInputElement {
    const input = document.createElement('input');
    Object.assign(input, { type: 'number', value: String(value), min: String(min) });
    return input;
  }

  private addRow(key: string, field: HTMLInputElement | HTMLSelectElement, unit = ''): HTMLElement {
    field.ariaLabel = qzResources.get(key);
    const row = addDialogRow(this.container, qzResources.get(key));
    const label = document.createElement('label');
    if (unit) label.className = 'geNumberField';
    label.append(field, unit);
    row.append(label);
    return row;
  }

  /** Keeps zoom, width and height in step with the one that the user has changed. */
  private applyScale(changed: HTMLInputElement): void {
    const value = Number(changed.value);
    const scales = new Map([
      [this.zoomInput, value / 100],
      [this.widthInput, value / this.width],
      [this.heightInput, value / this.height],
    ]);
    const scale = scales.get(changed)!;
    // A size that can't be is only marked: the other one still tells what it was.
    if (Number.isFinite(scale) && (scale > 0 || changed === this.zoomInput)) {
      const results: [HTMLInputElement, number][] = [
        [this.zoomInput, Math.round(scale * 10_000) / 100],
        [this.widthInput, Math.round(this.width * scale)],
        [this.heightInput, Math.round(this.height * scale)],
      ];
      for (const [input, result] of results) if (input !== changed) input.value = String(result);
    }
    this.checkValues();
  }

  private getResolution(): number {
    return Number(this.dpiSelect.value === custom ? this.customDpi.value : this.dpiSelect.value);
  }

  /** The picture stays as large on paper, and gets more or fewer pixels. */
  private resolutionChanged(): void {
    const resolution = this.getResolution();
    // A smaller one is still being typed.
    if (resolution < MIN_RESOLUTION) return;
    // Going from 100 to 300 dpi turns a zoom of 100 into 300, and going on to 150 dpi turns that
    // into 150.
    const zoom = (Number(this.zoomInput.value) * resolution) / this.resolution;
    this.zoomInput.value = String(Math.round(zoom * 100) / 100);
    this.resolution = resolution;
    // Setting a value from code fires no input event, so width and height have to be updated by
    // this call.
    this.applyScale(this.zoomInput);
  }

  private checkValues(): boolean {
    const [width, height] = [this.widthInput, this.heightInput].map(input => Number(input.value));
    const isTooLarge = width * height > MAX_AREA;
    this.widthInput.style.backgroundColor = isTooLarge || width <= 0 ? 'red' : '';
    this.heightInput.style.backgroundColor = isTooLarge || height <= 0 ? 'red' : '';
    return !isTooLarge && width > 0 && height > 0;
  }

  private formatChanged(): void {
    const { name, hasTransparency, hasGrid, hasResolution } = formats[this.imageFormatSelect.selectedIndex];
    // A dot at the very start does not begin an extension: "plan.xml" becomes "plan.png", but
    // ".plan" becomes ".plan.png".
    const dot = this.nameInput.value.lastIndexOf('.');
    this.nameInput.value = `${dot > 0 ? this.nameInput.value.slice(0, dot) : this.nameInput.value}.${name}`;
    const isXml = name === 'xml';
    for (const input of [this.zoomInput, this.widthInput, this.heightInput, this.borderInput]) input.disabled = isXml;
    this.transparentCheckbox.disabled = !hasTransparency;
    this.gridCheckbox.disabled = !hasGrid;
    this.dpiSelect.disabled = this.customDpi.disabled = !hasResolution;
  }

  private export(): void {
    const { editorUi, imageFormatSelect, transparentCheckbox, gridCheckbox } = this;
    // XML has no size, so what its disabled fields hold must not stop the export.
    if (imageFormatSelect.value !== 'xml' && !this.checkValues()) return;
    const { background } = editorUi.editor.graph;
    const isTransparent = transparentCheckbox.checked && !transparentCheckbox.disabled;
    // Used whenever the picture is not transparent, with white in place of a missing background.
    // For a format without transparency this applies even if the box is still ticked.
    const color = !background || background === qzConstants.NONE ? '#ffffff' : background;
    // Looked up on the class at each export, so that a replacement set later takes effect. Null
    // stands for a transparent background, and also for a format without a resolution.
    ExportDialog.exportFile(
      editorUi,
      this.nameInput.value,
      imageFormatSelect.value,
      isTransparent ? null : color,
      Math.max(Number(this.zoomInput.value) / 100, 0.01),
      Math.max(Number.parseInt(this.borderInput.value, 10) || 0, 0),
      this.dpiSelect.disabled ? null : this.getResolution(),
      gridCheckbox.checked && !gridCheckbox.disabled,
    );
  }
}
