import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { Graph } from '../Graph';
import { alignmentStyles, textStyles } from '../styles/styleKeys';
import { clearFontFlag, createFlagSearch, fontFlags, formats, type LabelFormat } from './elementFormats';
import { clearElement, FORMATTED } from './sharedFormats';
import { readLook, type TextLook, ValueCount } from './textLook';

/** What labels look like whose styles don't say. */
const defaultLook = { fontSize: qzConstants.DEFAULT_FONTSIZE, fontStyle: 0, align: 'center' };

/** What is said about a text for a table without a title is said about its cells. */
const tableKeys = [
  ...textStyles,
  ...alignmentStyles,
  ...['labelBackgroundColor', 'labelBorderColor', 'textDirection', 'whiteSpace', 'html'],
];

/**
 * Texts can be formatted for the whole label, by the style of its cell, and while they are typed, by elements in the label.
 * Here both are one: what a label really looks like, and what becomes of its elements when the whole label is formatted.
 */
const labelFormats = feature<Graph>()({
  /** The cells that hold the texts of a table, or of a row, which has none itself. */
  getTextParts(cell: qzCell): qzCell[] {
    const isRow = this.isTableRow(cell);
    if (!isRow && !this.isTable(cell)) return [];
    if (Number(this.getCurrentCellStyle(cell)['startSize'] ?? 1) !== 0) return [];
    const parts = this.model.getChildCells(cell, true);
    return isRow ? parts : parts.flatMap(row => this.getTextParts(row));
  },

  /** What the cells of a table look like together. */
  getTableLook(parts: qzCell[]): TextLook {
    const counts = tableKeys.map(key => new ValueCount(key));
    for (const part of parts) {
      const style = this.getCurrentCellStyle(part);
      const look = this.getTextLook(part, style);
      for (const count of counts) {
        for (const value of look.get(count.key) ?? [style[count.key]]) count.add(value, 1);
      }
    }
    return new Map(counts.map(count => [count.key, count.sort()]));
  },

  /** What the letters of a label look like, for the keys in which elements of the label have a say. */
  getTextLook(cell: qzCell, style: StyleMap): TextLook {
    const parts = this.getTextParts(cell);
    if (parts.length > 0) return this.getTableLook(parts);
    const label = String(style['html'] ?? 0) === '1' ? this.convertValueToString(cell) : '';
    return FORMATTED.test(label) ? readLook(label, { ...defaultLook, ...style }) : new Map();
  },

  /** The style of a cell with what its label looks like. Where letters differ, most of them decide. */
  withTextLook(style: StyleMap, look: TextLook): StyleMap {
    if (look.size === 0) return style;
    const shown = { ...style };
    for (const [key, [value]] of look) {
      if (value == null) delete shown[key];
      else shown[key] = value;
    }
    return shown;
  },

  /**
   * Lets what the cells' styles say in some keys count for all of their labels. With `keepsAccents`, words that differ
   * from the rest of their label go on doing so.
   */
  unifyLabels(cells: qzCell[], keys: string[], keepsAccents = false): void {
    const textKeys = keys.filter(key => Object.hasOwn(formats, key));
    if (textKeys.length === 0) return;
    transaction(this.model, () => {
      for (const cell of cells) {
        const look = this.getTextLook(cell, this.getCurrentCellStyle(cell));
        const isUnified = (key: string): boolean => !keepsAccents || look.get(key)?.length === 1;
        for (const key of textKeys.filter(isUnified)) this.clearElements(cell, formats[key].clear);
      }
    });
  },

  /**
   * Sets style keys as somebody chooses them for cells: for whole labels, and for all texts of tables. With `keepsAccents`,
   * texts that differ from each other go on doing so.
   */
  formatCells(cells: qzCell[], style: Record<string, unknown>, keepsAccents = false): void {
    const keys = Object.keys(style);
    transaction(this.model, () => {
      for (const cell of cells) {
        const parts = this.getTextParts(cell);
        const look = parts.length > 0 && keepsAccents ? this.getTableLook(parts) : null;
        for (const key of keys.filter(name => tableKeys.includes(name))) {
          if (!look || look.get(key)?.length === 1) this.setCellStyles(key, style[key], parts);
        }
        this.unifyLabels(parts, keys, keepsAccents);
      }
      for (const key of keys) this.setCellStyles(key, style[key], cells);
      this.unifyLabels(cells, keys, keepsAccents);
    });
  },

  /** What a cell looks like to others that are to look the same. */
  getShownStyle(cell: qzCell): StyleMap {
    const style = this.getCellStyle(cell, false);
    const shown = Object.entries(this.withTextLook(style, this.getTextLook(cell, style)));
    const ownAlignment = this.getOwnAlignment(cell);
    return Object.fromEntries(shown.filter(([key]) => !ownAlignment.includes(key)));
  },

  /** The value that a cell has for a style key, or all those that parts of its label have. */
  getShownValues(cell: qzCell, key: string): unknown[] {
    const style = this.getCurrentCellStyle(cell);
    return this.getTextLook(cell, style).get(key) ?? [style[key]];
  },

  /** True when all of a label is bold, or has another flag of "fontStyle". */
  hasFontStyle(cell: qzCell, flag: number): boolean {
    return this.getShownValues(cell, 'fontStyle').every(value => (Number(value ?? 0) & flag) === flag);
  },

  /** Switches a flag of "fontStyle" over for whole labels. The first one decides, so that all end up alike. */
  toggleFontStyle(flag: number, cells: qzCell[]): void {
    if (cells.length === 0) return;
    const isOn = this.hasFontStyle(cells[0], flag);
    const texts = cells.flatMap(cell => [cell, ...this.getTextParts(cell)]);
    transaction(this.model, () => {
      this.setCellStyleFlags('fontStyle', flag, !isOn, texts);
      const format = fontFlags.get(flag)!;
      const search = createFlagSearch(format);
      for (const cell of texts) {
        if (!search.test(this.convertValueToString(cell))) continue;
        this.clearElements(cell, element => clearFontFlag(element, format));
      }
    });
  },

  clearElements(cell: qzCell, clear: LabelFormat['clear']): void {
    if (!FORMATTED.test(this.convertValueToString(cell))) return;
    this.updateLabelElements([cell], element => clearElement(element, clear));
  },
});

type LabelFormats = typeof labelFormats;
declare module '../Graph' {
  interface Graph extends LabelFormats {}
}
extend(Graph, labelFormats);
