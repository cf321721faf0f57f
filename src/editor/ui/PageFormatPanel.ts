/*
 * Keeps one page size in pixels and lets the user change it through a list of named papers, two
 * orientation buttons or typed lengths. Changes made in the controls pass through one update step,
 * which works out the size, stores it, redraws the fields and then tells the listener. Sizes set
 * from outside take another path, which adjusts the controls without calling the listener. Units
 * matter just for showing and reading the fields; the stored size stays in pixels.
 */
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzResources } from '../../core/util/qzResources';
import { toPlainNumber, toShownNumber } from '../../core/util/typedSigns';
import { Editor } from './Editor';
import { findPageFormat, getPageFormats, type PageFormat } from './pageFormats';

/**
 * The first entry is the unit that the select starts with.
 */
const units: [unit: number, name: string][] = [
  [qzConstants.MILLIMETERS, 'millimeters'],
  [qzConstants.INCHES, 'inches'],
  [qzConstants.POINTS, 'points'],
];

function createSelect(label: string, options: [value: string, text: string][]): HTMLSelectElement {
  const select = document.createElement('select');
  select.ariaLabel = label;
  select.title = label;
  select.append(...options.map(([value, text]) => new Option(text, value)));
  return select;
}

/** Chooses a paper size: a named one, upright or lying, or a width and a height. */
export class PageFormatPanel {
  readonly widthInput = this.createInput('width');
  readonly heightInput = this.createInput('height');
  private readonly formats = new Map<string, PageFormat>(getPageFormats().map(format => [format.key, format]));
  private readonly sizeSelect: HTMLSelectElement;
  private readonly unitSelect: HTMLSelectElement;
  private readonly portrait: HTMLInputElement;
  private readonly landscape: HTMLInputElement;
  private readonly orientation = document.createElement('div');
  private readonly customSize = document.createElement('div');

  /** `nameSuffix` tells the radio buttons of several panels in a page apart. */
  constructor(
    container: HTMLElement,
    nameSuffix: string,
    private pageFormat: qzRectangle,
    private readonly listener?: ((pageFormat: qzRectangle) => void) | null,
  ) {
    const titles = [...this.formats.values()].map(({ key, title }): [string, string] => [key, title]);
    this.sizeSelect = createSelect(qzResources.get('paperSize'), titles);
    this.unitSelect = createSelect(
      qzResources.get('units'),
      units.map(([unit, name]) => [String(unit), qzResources.get(name)]),
    );
    this.portrait = this.addOrientation('portrait', nameSuffix);
    this.landscape = this.addOrientation('landscape', nameSuffix);
    this.orientation.className = 'gePageOrientation';
    this.customSize.className = 'geCustomPageSize';
    this.customSize.append(this.widthInput, '×', this.heightInput, this.unitSelect);
    const panel = document.createElement('div');
    panel.className = 'gePageFormatPanel';
    panel.append(this.sizeSelect, this.orientation, this.customSize);
    container.append(panel);

    // Runs before the listeners are attached, and setting values from code fires no change events,
    // so opening the panel reports nothing.
    this.set(pageFormat);
    // A first choice of "custom" only shows the present size
    this.sizeSelect.addEventListener('change', () => this.update(!this.getChosenFormat()));
    for (const input of [this.portrait, this.landscape, this.widthInput, this.heightInput]) {
      // The wrapper keeps the event from arriving as the `quiet` argument, where it would count as
      // true and suppress the change.
      input.addEventListener('change', () => this.update());
    }
    // Another unit rewrites the two fields from the stored pixels and leaves the size itself
    // alone.
    this.unitSelect.addEventListener('change', () => this.showSize());
  }

  /** Shows a size that was chosen elsewhere. */
  set(pageFormat: qzRectangle): void {
    // For a known paper the size from the lookup replaces the one passed in. Anything else is
    // shown as custom, with the upright button checked.
    const found = findPageFormat(pageFormat);
    this.pageFormat = found?.size ?? pageFormat;
    this.sizeSelect.value = found?.key ?? 'custom';
    this.portrait.checked = !found?.isLandscape;
    this.landscape.checked = !!found?.isLandscape;
    this.showSize();
    this.showControls();
  }

  private get unit(): number {
    return Number(this.unitSelect.value);
  }

  /**
   * Null stands for the custom choice, which has no size of its own; the typed fields count then.
   */
  private getChosenFormat(): qzRectangle | null {
    return this.formats.get(this.sizeSelect.value)?.format ?? null;
  }

  private showControls(): void {
    const isCustom = !this.getChosenFormat();
    this.orientation.hidden = isCustom;
    this.customSize.hidden = !isCustom;
  }

  private showSize(): void {
    this.widthInput.value = this.toText(this.pageFormat.width);
    this.heightInput.value = this.toText(this.pageFormat.height);
  }

  /** The shortest number that stands for a length: paper measures whole millimetres, which are no whole pixels. */
  private toText(pixels: number): string {
    // Tries no decimals, then one, and takes the first that converts back to exactly the same
    // pixels. For 8.5 inches, 9 fails the way back and 8.5 passes. If neither does, the full value
    // is shown, so that the text never stands for another size.
    const value = Editor.toUnit(pixels, this.unit);
    const rounded = [0, 1].map(digits => Number(value.toFixed(digits)));
    return toShownNumber(String(rounded.find(short => Editor.fromUnit(short, this.unit) === pixels) ?? value));
  }

  private read(input: HTMLInputElement, current: number): number {
    const value = Number.parseFloat(toPlainNumber(input.value));
    // Empty text, zero, negative and infinite values keep the current length. Tiny positive ones
    // are raised to one pixel.
    return value > 0 && Number.isFinite(value) ? Math.max(1, Editor.fromUnit(value, this.unit)) : current;
  }

  private update(quiet = false): void {
    const { width, height } = this.pageFormat;
    const chosen = this.getChosenFormat();
    // Typed lengths are read in any case, but a named paper below replaces them.
    let size = new qzRectangle(0, 0, this.read(this.widthInput, width), this.read(this.heightInput, height));
    if (chosen) {
      // Takes the listed formats to be upright: 850 by 1100 becomes 1100 by 850 when landscape is
      // checked.
      const [short, long] = [chosen.width, chosen.height];
      size = this.landscape.checked ? new qzRectangle(0, 0, long, short) : new qzRectangle(0, 0, short, long);
    }
    this.showControls();
    // The size is stored before the fields are redrawn, as they show the stored one. The redraw
    // also happens without a change, which puts the old number back over unusable text. The
    // listener comes last and finds the panel up to date.
    const isChanged = !quiet && (size.width !== width || size.height !== height);
    if (isChanged) this.pageFormat = size;
    this.showSize();
    if (isChanged) this.listener?.(size);
  }

  private createInput(label: string): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'text';
    input.inputMode = 'decimal';
    input.ariaLabel = qzResources.get(label);
    input.title = qzResources.get(label);
    return input;
  }

  private addOrientation(value: string, nameSuffix: string): HTMLInputElement {
    const input = document.createElement('input');
    input.type = 'radio';
    input.name = `orientation-${nameSuffix}`;
    input.value = value;
    const label = document.createElement('label');
    label.append(input, qzResources.get(value));
    this.orientation.append(label);
    return input;
  }
}
