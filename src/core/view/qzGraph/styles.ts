import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import type { qzImageBundle } from '../../util/qzImageBundle';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

type SetStyle = (style: string | null, value: unknown) => string;

/** Sets a key in many styles. Cells with the same one get the same text: thousands of cells share few of them. */
const createSetter = (key: string): SetStyle => {
  const known = new Map<unknown, Map<string | null, string>>();
  return (style, value) => {
    const texts = known.get(value) ?? new Map<string | null, string>();
    if (texts.size === 0) known.set(value, texts);
    const text = texts.get(style) ?? qzUtils.setStyle(style, key, value);
    texts.set(style, text);
    return text;
  };
};

const SVG_PREFIX = 'data:image/svg+xml,';
const BASE64 = ';base64,';

/**
 * Makes an image's data URI complete. Styles can't hold the ";" of ";base64,", so it is left out there, and
 * they may hold SVG markup as plain text.
 */
const completeDataUri = (uri: string): string => {
  const markup = uri.slice(SVG_PREFIX.length);
  if (uri.startsWith(SVG_PREFIX) && markup.startsWith('<')) return SVG_PREFIX + encodeURIComponent(markup);
  if (uri.startsWith(SVG_PREFIX) && /^%3c/i.test(markup)) return uri;
  const comma = uri.indexOf(',');
  const marked = uri.slice(0, comma + 1).endsWith(BASE64);
  return comma > 0 && !marked ? uri.slice(0, comma) + BASE64 + uri.slice(comma + 1) : uri;
};

/** How cells look: their resolved styles, the images that styles name, and changes of single style keys. */
const styles = feature<qzGraph>()({
  /** The style as the cell is shown. Shared with the view: don't change the map. */
  getCurrentCellStyle(cell: qzCell | null | undefined, ignoreState?: boolean): StyleMap {
    return (!ignoreState && cell && this.view.getState(cell)?.style) || this.getCellStyle(cell);
  },

  /** What holds for the cell unless its own style says otherwise; only for reading. */
  getDefaultStyle(cell: qzCell | null | undefined): StyleMap {
    return this.model.isEdge(cell) ? this.stylesheet.getDefaultEdgeStyle() : this.stylesheet.getDefaultVertexStyle();
  },

  /** A new map with the cell's own style over the default for its kind. */
  getCellStyle(cell: qzCell | null | undefined, resolve = true): StyleMap {
    const text = this.model.getStyle(cell);
    const fallback = this.getDefaultStyle(cell);
    const style = text ? this.stylesheet.getCellStyle(text, fallback, resolve) : fallback && { ...fallback };
    if (!style) return {};
    return resolve ? this.postProcessCellStyle(cell, style) : style;
  },

  /** Makes a resolved style one that can be shown, its image above all. Changes and returns the given map. */
  postProcessCellStyle<T extends StyleMap | null>(_cell: qzCell | null | undefined, style: T): T {
    if (!style) return style;
    // One unreadable angle would leave the cell and all edges at it without a place.
    if (!Number.isFinite(Number(style[qzConstants.STYLE_ROTATION] ?? 0))) delete style[qzConstants.STYLE_ROTATION];
    const key = style[qzConstants.STYLE_IMAGE];
    // Styles give names like "5" as numbers.
    const image = this.getImageFromBundles(key) ?? (typeof key === 'number' ? String(key) : key);
    if (typeof image === 'string' && image.startsWith('data:image/')) {
      style[qzConstants.STYLE_IMAGE] = completeDataUri(image);
    } else if (image !== key) {
      style[qzConstants.STYLE_IMAGE] = image;
    }
    return style;
  },

  /** The bundle added last wins, so that an application can replace the images of an earlier one. */
  getImageFromBundles(key: string | null | undefined): string | null {
    if (key == null) return null;
    for (let i = this.imageBundles.length - 1; i >= 0; i--) {
      const image = this.imageBundles[i].getImage(key);
      if (image != null) return image;
    }
    return null;
  },

  addImageBundle(bundle: qzImageBundle): void {
    this.imageBundles.push(bundle);
  },

  removeImageBundle(bundle: qzImageBundle): void {
    this.imageBundles = this.imageBundles.filter(other => other !== bundle);
  },

  /** Sets a key in the style of the cells, by default the selected ones; no value removes it. */
  setCellStyles(key: string, value?: any, cells?: qzCell[] | null): void {
    const set = createSetter(key);
    this.changeCellStyles(cells, style => set(style, value ?? null));
  },

  /**
   * Switches a flag over. The first cell decides, so that all cells end up alike. `defaultValue` counts for a
   * cell without the key. Returns the new value, 0 or 1, or null without cells.
   */
  toggleCellStyles(key: string, defaultValue = false, cells?: qzCell[] | null): number | null {
    const targets = cells ?? this.getSelectionCells();
    if (targets.length === 0) return null;
    const current = qzUtils.getValue(this.getCurrentCellStyle(targets[0]), key, defaultValue ? 1 : 0);
    const value = String(current) === '1' ? 0 : 1;
    this.setCellStyles(key, value, targets);
    return value;
  },

  /** Switches a bit of a numeric key over, such as bold in the font style. The first cell decides. */
  toggleCellStyleFlags(key: string, flag: number, cells?: qzCell[] | null): void {
    this.setCellStyleFlags(key, flag, null, cells);
  },

  /** Sets or clears a bit of a numeric key; without a value the bit of the first cell is switched over. */
  setCellStyleFlags(key: string, flag: number, value?: boolean | null, cells?: qzCell[] | null): void {
    const targets = cells ?? this.getSelectionCells();
    if (targets.length === 0) return;
    const flags = (cell: qzCell): number => Number.parseInt(this.getCurrentCellStyle(cell)[key], 10) || 0;
    const on = value ?? (flags(targets[0]) & flag) !== flag;
    const set = createSetter(key);
    this.changeCellStyles(targets, (style, cell) => set(style, on ? flags(cell) | flag : flags(cell) & ~flag));
  },

  /** Gives the cells, by default the selected ones, new style texts in one update. */
  changeCellStyles(cells: qzCell[] | null | undefined, change: (style: string | null, cell: qzCell) => string): void {
    const model = this.model;
    model.beginUpdate();
    try {
      for (const cell of cells ?? this.getSelectionCells()) {
        if (cell) model.setStyle(cell, change(model.getStyle(cell), cell));
      }
    } finally {
      model.endUpdate();
    }
  },
});

type Styles = typeof styles;
declare module './qzGraph' {
  interface qzGraph extends Styles {}
}
extend(qzGraph, styles);
