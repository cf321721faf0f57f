import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { changeStyles } from '../../ui/styleChanges';
import { isTyped, readTyped, roundTo, showText } from '../fieldTexts';
import { isMixed, showMixed } from '../mixedValues';
import { BaseFormatPanel, type Refresh } from './BaseFormatPanel';

type Apply = (event?: Event) => void;

/** A field for the number in a style key. */
interface StyleField {
  key: string;
  /** The name that screen readers say. It also finds the field again when the panel is built anew. */
  label: string;
  defaultValue?: number;
  min?: number;
  max?: number;
  /** What follows the number; lengths have the unit of the view. */
  unit?: string;
  isLength?: boolean;
  isFloat?: boolean;
  step?: number;
  right?: number;
  width?: number;
  /** Applies the value to the text that is being edited instead. */
  textEditFn?: (value: number) => void;
}

/** Angles are positive and below a full turn. */
const normalizeAngle = (angle: number): number => qzUtils.mod(Math.round(angle * 100), 36000) / 100;

const styleFields = feature<BaseFormatPanel>()({
  /**
   * Binds a field to a style key of the selected cells and gives the function that applies what the field says. With
   * `convert` it shows lengths in the unit of the view.
   */
  installInputHandler(
    input: HTMLInputElement,
    key: string,
    defaultValue: number,
    min?: number | null,
    max?: number | null,
    unit = '',
    textEditFn?: ((value: number) => void) | null,
    isFloat = false,
    convert = false,
  ): Apply {
    min ??= 1;
    max ??= 999;
    const { format } = this;
    const { cellEditor } = this.editorUi.editor.graph;
    let isApplying = false;

    const apply: Apply = () => {
      if (isApplying || !isTyped(input)) return;
      let value = readTyped(input, isFloat);
      if (convert) value = this.fromUnit(value);
      if (Number.isNaN(value)) value = defaultValue;
      else if (key === 'rotation') value = normalizeAngle(value);
      value = Math.min(max, Math.max(min, value));
      showText(input, (convert ? this.inUnit(value) : value) + unit);
      isApplying = true;
      try {
        if (textEditFn && cellEditor.isContentEditing()) {
          format.restoreTextSelection();
          textEditFn(value);
          format.saveTextSelection();
        } else {
          this.setStyleValue(key, value, defaultValue, this.getCellsFor(key));
        }
      } finally {
        isApplying = false;
      }
    };
    input.addEventListener('change', apply);
    input.addEventListener('blur', apply);
    return apply;
  },

  /** Sets a key where the cells don't have the value yet. A label that is being edited keeps what was typed. */
  setStyleValue(key: string, value: number, defaultValue: number, cells: qzCell[]): void {
    const ui = this.editorUi;
    const { graph } = ui.editor;
    const hasValue = (cell: qzCell): boolean =>
      graph.getShownValues(cell, key).every(shown => String(shown ?? defaultValue) === String(value));
    if (cells.every(hasValue)) return;
    transaction(graph.model, () => {
      if (key === 'rotation') graph.turnCellsTo(cells, value);
      changeStyles(ui, { [key]: value }, cells);
      this.fitLabels(cells);
    });
  },

  /** What lies in a turned cell turns with it. */
  getCellsFor(key: string): qzCell[] {
    const cells = this.getCells();
    return key === 'rotation' ? this.editorUi.editor.graph.model.getTopmostCells(cells) : cells;
  },

  /** Changes a key of cells that differ in it by as much for each, in one step of the history. */
  changeStyleValues(key: string, defaultValue: number, change: (value: number) => number): void {
    const { graph } = this.editorUi.editor;
    const groups = new Map<number, qzCell[]>();
    for (const cell of this.getCellsFor(key)) {
      const value = change(Number(graph.getShownValues(cell, key)[0] ?? defaultValue));
      groups.set(value, [...(groups.get(value) ?? []), cell]);
    }
    transaction(graph.model, () => {
      for (const [value, cells] of groups) this.setStyleValue(key, value, defaultValue, cells);
    });
  },

  /** Sizes cells to their labels where their styles ask for that, as of now: the view may still show earlier ones. */
  fitLabels(cells: qzCell[]): void {
    const { graph } = this.editorUi.editor;
    const isFitted = (cell: qzCell): boolean => String(graph.getCellStyle(cell)['autosize']) === '1';
    for (const cell of cells) if (graph.model.getChildCount(cell) === 0 && isFitted(cell)) graph.updateCellSize(cell);
  },

  /** Adds a field that shows a style key and follows it. */
  addStyleField(container: HTMLElement, field: StyleField): HTMLInputElement {
    const { key, label, defaultValue = 0, min = 0, max = 999, isLength = false, textEditFn } = field;
    const isFloat = isLength ? this.isFloatUnit() : !!field.isFloat;
    const unit = isLength ? this.getUnit(' ') : (field.unit ?? '');
    const step = field.step ?? (isLength ? this.getUnitStep() : 1);
    const { right = 16, width = 52 } = field;
    let apply: Apply;
    const changeBy = (difference: number): void =>
      this.changeStyleValues(key, defaultValue, value => {
        const changed = roundTo(value + (isLength ? this.fromUnit(difference) : difference), 4);
        return Math.min(max, Math.max(min, key === 'rotation' ? normalizeAngle(changed) : changed));
      });
    const { cellEditor } = this.editorUi.editor.graph;
    const input = this.addUnitInput(
      container,
      unit,
      right,
      width,
      (event, difference) => {
        if (difference === undefined) apply(event);
        else changeBy(difference);
      },
      step,
      undefined,
      !!textEditFn,
      isFloat,
    );
    input.ariaLabel = label;
    apply = this.installInputHandler(input, key, defaultValue, min, max, unit, textEditFn, isFloat, isLength);
    const refresh: Refresh = (_sender, _event, force) => {
      if (!force && document.activeElement === input) return;
      const value = Number.parseFloat(String(this.editorUi.getSelectionState().style[key] ?? defaultValue));
      showText(input, Number.isNaN(value) ? '' : (isLength ? this.inUnit(value) : roundTo(value, 2)) + unit);
      // While a label is edited, the field is that of the text at the cursor.
      const isOfText = !!textEditFn && cellEditor.isContentEditing();
      showMixed(input, !isOfText && isMixed(this.editorUi, key, defaultValue));
    };
    this.addKeyHandler(input, refresh);
    this.followModel(refresh);
    refresh();
    return input;
  },

  /**
   * A section with a percentage. 100 is what cells without the key have, so it removes the key. A `handler` takes over
   * what applying means.
   */
  createRelativeOption(
    label: string,
    key?: string | null,
    width?: number | null,
    handler?: ((input: HTMLInputElement) => void) | null,
    init?: ((input: HTMLInputElement) => void) | null,
  ): HTMLElement {
    width ??= 52;
    const ui = this.editorUi;
    const panel = this.createPanel();
    panel.classList.add('geFormatLine');
    panel.append(this.createTitle(label));

    const applyPercentage = (): void => {
      if (!isTyped(input)) return;
      const typed = readTyped(input);
      const value = Number.isNaN(typed) ? 100 : Math.min(100, Math.max(0, typed));
      showText(input, `${value} %`);
      const { graph } = ui.editor;
      const hasValue = (cell: qzCell): boolean => Number(graph.getCurrentCellStyle(cell)[key!] ?? 100) === value;
      if (!key || this.getCells().every(hasValue)) return;
      changeStyles(ui, { [key]: value === 100 ? null : value }, this.getCells());
    };
    const apply = (_event?: Event, difference?: number): void => {
      if (handler) handler(input);
      else if (difference === undefined || !key) applyPercentage();
      else this.changeStyleValues(key, 100, value => Math.min(100, Math.max(0, value + difference)));
    };
    const input = this.addUnitInput(panel, '%', 16, width, apply, 10, -15, !!handler);
    input.ariaLabel = label;

    if (key) {
      const refresh: Refresh = (_sender, _event, force) => {
        if (!force && document.activeElement === input) return;
        const value = Number.parseInt(String(ui.getSelectionState().style[key] ?? 100), 10);
        showText(input, Number.isNaN(value) ? '' : `${value} %`);
        showMixed(input, isMixed(ui, key, 100));
      };
      this.addKeyHandler(input, refresh);
      this.followModel(refresh);
      refresh();
    }
    input.addEventListener('change', () => apply());
    input.addEventListener('blur', () => apply());
    init?.(input);
    return panel;
  },
});

type StyleFields = typeof styleFields;
declare module './BaseFormatPanel' {
  interface BaseFormatPanel extends StyleFields {}
}
extend(BaseFormatPanel, styleFields);
