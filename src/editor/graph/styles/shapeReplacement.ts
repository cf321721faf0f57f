import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import type { StyleMap } from '../../../core/types';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';
import { findReplacedBounds, isIcon } from './replacedBounds';

const LIFELINE = 'umlLifeline';

/** What a replaced shape leaves behind for none. */
const SHAPE_KEYS = ['perimeter', 'points', 'composite'];

/** What icons and pictures bring along, from their colours to the place of their name. */
const ICON_KEYS = [
  ...['aspect', 'image', 'imageAspect', 'fillColor', 'gradientColor', 'gradientDirection', 'strokeColor', 'fontColor'],
  ...['labelBackgroundColor', 'labelPosition', 'verticalLabelPosition', 'align', 'verticalAlign'],
  ...['spacing', 'spacingTop', 'spacingBottom', 'spacingLeft', 'spacingRight'],
];

/** What a cell loses that gets the look of another one. */
function getLostKeys(old: StyleMap, look: StyleMap): string[] {
  if (isIcon(old)) return [...SHAPE_KEYS, ...ICON_KEYS];
  // A gradient belongs to the colour that it begins with
  return look['fillColor'] ? [...SHAPE_KEYS, 'gradientColor', 'gradientDirection'] : SHAPE_KEYS;
}

/** The style without its leading name, such as "ellipse". */
const withoutName = (style: string | null): string => {
  const [first, ...rest] = (style ?? '').split(';');
  return first.includes('=') ? (style ?? '') : rest.join(';');
};

/** Looks that pass from one cell to others. */
const shapeReplacement = feature<Graph>()({
  /** What the cell itself says about its look. */
  copyStyle(cell: qzCell): StyleMap {
    const own: StyleMap = this.stylesheet.getCellStyle(withoutName(this.model.getStyle(cell)), {}, false);
    return Object.fromEntries(this.cellStyles.filter(key => own[key] != null).map(key => [key, own[key]]));
  },

  /** Sets the keys of a look on cells: those that pass between cells, or with `replace` all of them. */
  pasteStyle(style: StyleMap, cells: qzCell[], keys?: string[] | null, replace = false): void {
    const pasted = keys ?? (replace ? Object.keys(style) : this.cellStyles);
    transaction(this.model, () => {
      for (const key of pasted) if (style[key] != null) this.setCellStyles(key, style[key], cells);
    });
  },

  /** Sets every key whose value differs from that of the cell; no value removes the key. */
  updateCellStyles(style: StyleMap, cells: qzCell[]): void {
    const { model } = this;
    transaction(model, () => {
      for (const cell of cells) {
        if (!model.isVertex(cell) && !model.isEdge(cell)) continue;
        const current = this.getCellStyle(cell, false);
        const isHead = current['shape'] === LIFELINE && style['shape'] != null && style['shape'] !== LIFELINE;
        for (const [key, value] of Object.entries(style)) {
          if (isHead && key === 'perimeter') continue;
          // Another shape becomes the head of a lifeline.
          const target = isHead && key === 'shape' ? 'participant' : key;
          if (String(current[target] ?? '') !== String(value ?? '')) this.setCellStyles(target, value, [cell]);
        }
      }
    });
  },

  /** Reduces a common style to what another cell shares with it. The first cell gives it its content. */
  mergeStyle(style: StyleMap | null, into: StyleMap, initial: boolean): void {
    if (!style) return;
    for (const [key, value] of Object.entries(style)) {
      if (into[key] == null) {
        if (initial && value != null) into[key] = value;
      } else if (into[key] !== value) {
        delete into[key];
      }
    }
    for (const key of Object.keys(into)) if (style[key] == null) delete into[key];
  },

  /** The keys that all cells have with equal values. */
  getCommonStyle(cells: qzCell[]): StyleMap {
    const common: StyleMap = {};
    cells.forEach((cell, i) => {
      this.mergeStyle(this.getCurrentCellStyle(cell), common, i === 0);
    });
    return common;
  },

  /**
   * Gives cells the shape of another one. They keep their own colours, lines and fonts, unless `replaceStyles` is set:
   * then they take these over too.
   */
  updateShapes(source: qzCell, targets: qzCell[], replaceStyles = false): void {
    const { model, stylesheet } = this;
    const isEdge = model.isEdge(source);
    const fallback = isEdge ? stylesheet.getDefaultEdgeStyle() : stylesheet.getDefaultVertexStyle();
    const look: StyleMap = { ...stylesheet.getCellStyle(model.getStyle(source), {}) };
    look['shape'] ??= fallback['shape'];

    transaction(model, () => {
      for (const target of targets) {
        if (model.isEdge(target) !== isEdge || model.isVertex(target) !== model.isVertex(source)) continue;
        const old = this.getCellStyle(target, false);
        if (old['shape'] === LIFELINE && look['shape'] !== LIFELINE) {
          this.updateCellStyles({ shape: look['shape'] }, [target]);
          continue;
        }
        if (replaceStyles) {
          const rest = getLostKeys(old, look).reduce(
            (style, key) => qzUtils.setStyle(style, key, null),
            withoutName(model.getStyle(target)),
          );
          model.setStyle(target, rest);
          this.pasteStyle(look, [target], null, true);
        } else {
          const own = this.copyStyle(target);
          model.setStyle(target, model.getStyle(source));
          this.pasteStyle(own, [target]);
        }
        if (String(old['composite']) === '1') this.removeChildCells(target);
        const bounds = findReplacedBounds(target, old, look, source.geometry);
        if (bounds) this.resizeCell(target, bounds);
      }
    });
  },

  /** The cell itself stays, even where an emptied one would go. */
  removeChildCells(cell: qzCell): void {
    const children = this.model.getChildren(cell);
    if (children?.length) super.cellsRemoved([...children]);
  },
});

type ShapeReplacement = typeof shapeReplacement;
declare module '../Graph' {
  interface Graph extends ShapeReplacement {}
}
extend(Graph, shapeReplacement);
