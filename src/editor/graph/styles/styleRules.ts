import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { StyleMap } from '../../../core/types';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { getStackLayout } from '../arranging/layouts';
import { Graph } from '../Graph';
import { isDarkLook, keepReadable } from './readableColors';

const { STYLE_IMAGE_BORDER, STYLE_IMAGE_BACKGROUND } = qzConstants;

/** Which of the theme's two colours "default" stands for. */
const lineKeys = ['fontColor', 'gradientColor', 'strokeColor', STYLE_IMAGE_BORDER, 'labelBorderColor'];
const fillKeys = ['fillColor', STYLE_IMAGE_BACKGROUND, 'swimlaneFillColor', 'labelBackgroundColor'];
const colorKeys = [...lineKeys, ...fillKeys];

const rgbTexts = new Map<string, string>();

/** The same object for equal colours: thousands of styles hold them. */
function toRgb(color: string): string {
  let text = rgbTexts.get(color);
  if (text === undefined) {
    text = qzUtils.hex2rgb(color) as string;
    rgbTexts.set(color, text);
  }
  return text;
}

/** What the graph makes of styles beyond what they say: theme colours, and how folded cells stand in stacks. */
const styleRules = feature<Graph>()({
  postProcessCellStyle<T extends StyleMap | null>(cell: qzCell | null | undefined, style: T): T {
    const processed = super.postProcessCellStyle(cell, style);
    if (!processed) return processed;
    // A named style can only say "none" where a cell removes the key. Both mean the same.
    for (const key of colorKeys) if (processed[key] === qzConstants.NONE) delete processed[key];
    return this.replaceDefaultColors(cell, this.updateHorizontalStyle(cell, processed));
  },

  /** A folded cell in a stack turns its title across the stack, so that it takes little room in it. */
  updateHorizontalStyle<T extends StyleMap>(cell: qzCell | null | undefined, style: T): T {
    if (!cell || !this.isCellCollapsed(cell)) return style;
    const parent = this.model.getParent(cell);
    const stack = this.model.isVertex(parent) ? getStackLayout(this, parent) : null;
    if (stack) (style as StyleMap)[qzConstants.STYLE_HORIZONTAL] = !stack.horizontal;
    return style;
  },

  updateAlternateBounds(cell: qzCell | null, geometry: qzGeometry | null, willCollapse?: boolean): void {
    const stack = cell && geometry ? getStackLayout(this, this.model.getParent(cell)) : null;
    if (stack && willCollapse && !geometry!.alternateBounds && this.isSwimlane(cell)) {
      // Only the title of a folded lane stays, and turns.
      const { width, height } = this.getStartSize(cell!);
      geometry!.alternateBounds = new qzRectangle(0, 0, width || height, width || height);
    }
    // The stack itself gives the cell its extent across.
    if (stack && geometry!.alternateBounds) geometry!.alternateBounds[stack.horizontal ? 'height' : 'width'] = 0;
    const isNew = geometry !== null && !geometry.alternateBounds;
    super.updateAlternateBounds(cell, geometry, willCollapse);
    if (!isNew || !willCollapse || !geometry!.alternateBounds || !this.isSwimlane(cell)) return;
    // Only the title stays
    const { width, height } = this.getStartSize(cell!);
    geometry!.alternateBounds.width = width || geometry!.alternateBounds.width;
    geometry!.alternateBounds.height = height || geometry!.alternateBounds.height;
  },

  replaceDefaultColors<T extends StyleMap>(cell: qzCell | null | undefined, style: T): T {
    const background = toRgb(this.shapeBackgroundColor);
    const foreground = toRgb(this.shapeForegroundColor);
    if (isDarkLook(this)) keepReadable(this, cell, style, background);
    for (const key of lineKeys) this.replaceDefaultColor(style, key, foreground, background);
    for (const key of fillKeys) this.replaceDefaultColor(style, key, background, foreground);
    return style;
  },

  /** `_inverse` is the colour of the other mode's kind, for windows that colour both modes at once. */
  replaceDefaultColor(style: StyleMap, key: string, color: string, _inverse?: string): void {
    if (style[key] === 'default') style[key] = color;
  },

  /** True for values that name no colour of their own. An unset key is none of them: it can take one. */
  isSpecialColor(color: string | null | undefined): boolean {
    return [qzConstants.NONE, 'inherit', 'swimlane', 'indicated', 'fillColor', 'strokeColor'].includes(color!);
  },
});

type StyleRules = typeof styleRules;
declare module '../Graph' {
  interface Graph extends StyleRules {
    postProcessCellStyle: StyleRules['postProcessCellStyle'];
    updateAlternateBounds: StyleRules['updateAlternateBounds'];
  }
}
extend(Graph, styleRules);
