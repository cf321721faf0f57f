import Picker from 'vanilla-picker';
import { defaults } from '../../../core/compose';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import { makeTabStop } from '../../../core/util/tabStop';
import { toNarrowSigns } from '../../../core/util/typedSigns';
import { Dialog } from '../../ui/Dialog';
import { createDialogButton, placeCancel } from '../../ui/dialogParts';
import type { EditorUi } from '../../ui/EditorUi';
import { nameColor } from '../../ui/nameColor';
import { changeStyles } from '../../ui/styleChanges';
import { defaultColors, presetColors } from './palettes';

const { NONE } = qzConstants;
/** The colour that the theme gives. */
const DEFAULT = 'default';
const maxRecentColors = 12;

type Apply = (color: string) => void;

/**
 * Chooses a colour: with a picker, as a text, or from tables. `apply` gets "none", "default" or "#" with the digits;
 * without it, the style key `currentColorKey` of the selected cells is changed.
 */
export class ColorDialog {
  /** Colours without "#", the latest first. */
  static recentColors: string[] = [];

  static addRecentColor(color: string, max = maxRecentColors): void {
    const others = ColorDialog.recentColors.filter(other => other !== color);
    ColorDialog.recentColors = [color, ...others].slice(0, max);
  }

  static resetRecentColors(): void {
    ColorDialog.recentColors = [];
  }

  /** Sets a colour of the selected cells. */
  static createApplyFunction(editorUi: EditorUi, colorKey: string): Apply {
    return color => changeStyles(editorUi, { [colorKey]: color }, editorUi.editor.graph.getSelectionCells());
  }

  presetColors!: string[];
  defaultColors!: string[];
  /** What colours are called, by their digits in upper case. */
  colorNames!: Record<string, string>;

  readonly container = document.createElement('div');
  readonly colorInput = document.createElement('input');
  readonly picker: { fromString(hex: string): void };
  private readonly wheel: Picker;
  currentColorKey = qzConstants.STYLE_FILLCOLOR;
  readonly defaultColorLabel = qzResources.get('automatic');

  constructor(
    private readonly editorUi: EditorUi,
    color?: string | null,
    private readonly apply?: Apply | null,
    private readonly cancelFn?: (() => void) | null,
    /** What the theme's colour stands for; without it there is no such choice. */
    readonly defaultColor?: string | null,
    readonly defaultColorValue?: string | null,
  ) {
    const { container } = this;
    container.className = 'geColorDialog';
    const center = document.createElement('div');
    this.wheel = new Picker({ parent: center, popup: false, alpha: false, editor: false });
    this.wheel.onChange = ({ hex }) => {
      this.colorInput.value = hex.slice(0, 7);
    };
    this.picker = {
      fromString: hex => {
        const text = `#${hex.replace(/^#/, '')}`;
        this.wheel.setColor(text, true);
        this.colorInput.value = text;
      },
    };
    this.colorInput.type = 'text';
    this.colorInput.spellcheck = false;
    this.colorInput.ariaLabel = qzResources.get('color');
    this.colorInput.addEventListener('input', () => {
      const color = this.validateColorName(this.colorInput.value, true);
      const isChosen = this.colorInput.value.trim() !== '' && ![NONE, DEFAULT].includes(color) && this.isColor(color);
      if (isChosen) this.wheel.setColor(`#${color.replace('#', '')}`, true);
    });
    container.append(center, this.createInputRow());
    if (ColorDialog.recentColors.length > 0) this.addTable(ColorDialog.recentColors, 12, null, true);
    this.addTable(this.presetColors, 12, this.defaultColor);
    this.addTable(this.defaultColors, 12, this.defaultColor);
    container.append(this.createButtons());
    container.addEventListener('keydown', event => this.onKeyDown(event));
    this.show(color ?? 'ffffff');
  }

  init(): void {
    this.colorInput.focus();
    this.colorInput.select();
  }

  /** The wheel follows the pointer all over the window, which would keep a closed dialog in memory. */
  destroy(): void {
    this.wheel.destroy();
  }

  private show(color: string): void {
    const isPlain = color !== NONE && color !== DEFAULT;
    this.picker.fromString(isPlain ? color : (this.defaultColorValue ?? 'ffffff'));
    if (color === NONE) this.colorInput.value = qzResources.get('none');
    if (color === DEFAULT) this.colorInput.value = this.defaultColorLabel;
  }

  private createInputRow(): HTMLElement {
    const row = document.createElement('div');
    row.className = 'geColorInput';
    row.append(this.colorInput);
    if (this.defaultColor != null) {
      const automatic = createDialogButton(this.defaultColorLabel, () => this.show(DEFAULT));
      row.append(automatic);
    }
    return row;
  }

  private createButtons(): HTMLElement {
    const row = document.createElement('div');
    row.className = 'geDialogButtons';
    const apply = createDialogButton(qzResources.get('apply'), () => this.doApply());
    apply.classList.add('gePrimaryBtn');
    const cancel = createDialogButton(qzResources.get('cancel'), () => this.cancel());
    row.append(...placeCancel(cancel, apply));
    return row;
  }

  private onKeyDown(event: KeyboardEvent): void {
    if (event.key !== 'Enter' || event.target instanceof HTMLButtonElement) return;
    event.preventDefault();
    event.stopPropagation();
    this.doApply();
  }

  private cancel(): void {
    this.editorUi.hideDialog(true);
    this.cancelFn?.();
  }

  /**
   * The colour that a text names: "none", "default" where there is one, or digits. What starts with "#" stays as it
   * is, so that a wrong one can be told to the user.
   */
  validateColorName(value: string, resolveDefault = false, defaultTextValue?: string | null): string {
    const text = toNarrowSigns(value.trim());
    const lower = text.toLowerCase();
    const names = [DEFAULT, 'automatic', this.defaultColorLabel, qzResources.get('automatic')];
    if (this.defaultColor != null && (text === '' || names.some(name => name?.toLowerCase() === lower))) {
      return resolveDefault ? (this.defaultColorValue ?? DEFAULT) : (defaultTextValue ?? DEFAULT);
    }
    if ([NONE, 'transparent', qzResources.get('none').toLowerCase()].includes(lower)) return NONE;
    if (text.startsWith('#') || /^[\da-f]{6}$/i.test(text)) return text;
    const color = /^[\da-f]{3}$/i.test(text) ? `#${text.replace(/./g, '$&$&')}` : text;
    // A colour that is partly transparent has no digits, and is refused like any other wrong text.
    if (/^(rgba|hsla)\(|\//i.test(color)) return color;
    return (qzUtils.rgba2hex(color) ?? '#000000').slice(1).toUpperCase();
  }

  /** False for a text that stands for no colour. */
  private isColor(color: string): boolean {
    const text = toNarrowSigns(this.colorInput.value.trim());
    if (!/^#?[a-z\d]+$/i.test(color)) return false;
    if (text === '' || color === NONE || color === DEFAULT) return true;
    return CSS.supports('color', text) || /^([\da-f]{3}){1,2}$/i.test(text);
  }

  /** Applies the colour in the field and closes the dialog, unless the text is no colour. */
  doApply(): void {
    let color = this.validateColorName(this.colorInput.value);
    if (!this.isColor(color)) {
      this.editorUi.handleError({ message: qzResources.get('invalidInput') });
      return;
    }
    if (color !== DEFAULT) {
      if (color !== NONE && !color.startsWith('#')) color = `#${color}`;
      ColorDialog.addRecentColor(color.replace('#', ''));
      this.editorUi.fireEvent(new qzEventObject('recentColorsChanged'));
    }
    const apply = this.apply ?? ColorDialog.createApplyFunction(this.editorUi, this.currentColorKey);
    this.editorUi.hideDialog();
    apply(color);
  }

  /** Adds a table of colours. The last row is filled up with the default colour, or left open without one. */
  addTable(colors: string[], rowLength = 12, defaultColor?: string | null, withReset = false): HTMLElement {
    const table = document.createElement('div');
    table.className = 'geColorTable';
    makeTabStop(table, 'button');
    table.style.gridTemplateColumns = `repeat(${rowLength}, var(--swatch))`;
    table.append(...colors.map(color => this.createCell(color)));
    const missing = (rowLength - (colors.length % rowLength)) % rowLength;
    if (defaultColor && defaultColor !== DEFAULT) {
      for (let i = 0; i < missing; i++) table.append(this.createCell(defaultColor));
    }
    if (withReset) {
      const reset = document.createElement('button');
      reset.type = 'button';
      reset.className = 'geAdaptiveAsset geColorReset';
      reset.title = reset.ariaLabel = qzResources.get('reset');
      reset.style.backgroundImage = `url("${Dialog.closeImage}")`;
      reset.addEventListener('click', () => {
        ColorDialog.resetRecentColors();
        this.editorUi.fireEvent(new qzEventObject('recentColorsChanged'));
        table.remove();
      });
      table.append(reset);
    }
    this.container.append(table);
    return table;
  }

  private createCell(color: string): HTMLElement {
    const cell = document.createElement('button');
    cell.type = 'button';
    const isNone = color === NONE;
    const hex = `#${color.replace('#', '')}`;
    cell.style.background = isNone ? `url("${Dialog.noColorImage}") center / cover` : hex;
    cell.title = isNone ? qzResources.get('none') : (this.colorNames[color.toUpperCase()] ?? hex);
    cell.ariaLabel = cell.title === hex ? `${nameColor(hex)}, ${hex}` : cell.title;
    cell.addEventListener('click', () => this.show(color));
    cell.addEventListener('dblclick', () => this.doApply());
    return cell;
  }
}

defaults(ColorDialog, { presetColors, defaultColors, colorNames: {} });

// The commands find the dialogs of later layers by name, too.
Object.assign(globalThis, { ColorDialog });
