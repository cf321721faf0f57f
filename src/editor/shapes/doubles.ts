/*
 * Adds a second, inner outline to rhombuses and rectangles whose style sets "double" to 1, and
 * lets rectangles carry other shapes as symbols. Loading the module is enough: it replaces two
 * operations of the rhombus prototype and registers the rectangle class under its style name.
 * Painting and label bounds derive their inset from the same margin helpers, so a label stays
 * within the inner line at any zoom.
 */
import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { wrap } from '../../core/compose';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { qzRhombus } from '../../core/shape/qzRhombus';
import type { qzShape } from '../../core/shape/qzShape';
import { qzConstants } from '../../core/util/qzConstants';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { registerShapes } from './drawing/drawnShape';

const isDouble = (shape: qzShape): boolean => qzUtils.getNumber(shape.style, 'double', 0) === 1;

/** The distance of the inner line of a double rectangle. */
const getMargin = (shape: qzShape, natural = Math.max(2, shape.strokewidth + 1)): number =>
  natural + qzUtils.getNumber(shape.style, qzConstants.STYLE_MARGIN, 0);

/** Between the slanted lines of a rhombus the distance looks smaller. */
const getRhombusMargin = (shape: qzShape): number => getMargin(shape, Math.max(2, shape.strokewidth + 1) * 2);

/**
 * The margin comes off both sides, so a box of 80 by 40 with margin 4 becomes 72 by 32. The size
 * can turn negative in a small shape; painting checks for that.
 */
const shrink = ({ x, y, width, height }: qzRectangle, margin: number): qzRectangle =>
  new qzRectangle(x + margin, y + margin, width - 2 * margin, height - 2 * margin);

wrap(
  qzRhombus.prototype,
  'paintVertexShape',
  previous =>
    function (c, x, y, w, h) {
      previous.call(this, c, x, y, w, h);
      if (this.outline || !isDouble(this)) return;
      const inner = shrink(new qzRectangle(x, y, w, h), getRhombusMargin(this));
      if (inner.width <= 0 || inner.height <= 0) return;
      // The outer figure has cast the shadow already; the inner one would drop another inside it.
      c.setShadow(false);
      previous.call(this, c, inner.x, inner.y, inner.width, inner.height);
    },
);

wrap(
  qzRhombus.prototype,
  'getLabelBounds',
  previous =>
    function (rect) {
      // The label's box is already zoomed while the margin is in unscaled units: a margin of 4 at
      // scale 2 takes 8 from each side.
      return isDouble(this) ? shrink(rect, getRhombusMargin(this) * this.scale) : previous.call(this, rect);
    },
);

/**
 * The box of another shape that the style keys beginning with `key` place in that of a shape. Without a vertical spacing
 * of its own it has `verticalSpacing`, or the horizontal one.
 */
export const getSymbolBounds = (
  shape: qzShape,
  key: string,
  { x, y, width: w, height: h }: qzRectangle,
  verticalSpacing?: number,
): qzRectangle => {
  const { style, strokewidth } = shape;
  const number = (suffix: string, fallback: number) => qzUtils.getNumber(style, key + suffix, fallback);
  const width = number('Width', 0);
  const height = number('Height', 0);
  // Extra distance that grows with the corner rounding, as a multiple of the arc size of the box
  // including its line.
  const arc = number('ArcSpacing', 0) * shape.getArcSize(w + strokewidth, h + strokewidth);
  const spacing = number('Spacing', 0);
  const left = spacing + arc;
  const top = number('VSpacing', verticalSpacing ?? spacing) + arc;

  const align = qzUtils.getValue(style, `${key}Align`, qzConstants.ALIGN_LEFT);
  const verticalAlign = qzUtils.getValue(style, `${key}VerticalAlign`, qzConstants.ALIGN_TOP);
  // With x = 10, w = 100, a symbol 20 wide and a left distance of 5, this gives 15 for left, 50
  // for center and 85 for right. Centring ignores the spacing.
  let symbolX = x + left;
  if (align === qzConstants.ALIGN_CENTER) symbolX = x + (w - width) / 2;
  else if (align === qzConstants.ALIGN_RIGHT) symbolX = x + w - width - left;
  let symbolY = y + top;
  if (verticalAlign === qzConstants.ALIGN_MIDDLE) symbolY = y + (h - height) / 2;
  else if (verticalAlign === qzConstants.ALIGN_BOTTOM) symbolY = y + h - height - top;
  return new qzRectangle(symbolX, symbolY, width, height);
};

/** A rectangle that may have a double line and symbols: other shapes, which the style names and places. */
export class ExtendedShape extends qzRectangleShape {
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    let body = new qzRectangle(x, y, w, h);
    if (isDouble(this)) {
      // Shrunk even when no inner line is drawn, because the symbols are placed in this box.
      body = shrink(body, getMargin(this));
      if (!this.outline && body.width > 0 && body.height > 0) {
        c.setShadow(false);
        super.paintBackground(c, body.x, body.y, body.width, body.height);
      }
    }
    // Symbols and the foreground get solid lines even if the outline is dashed.
    c.setDashed(false);
    this.paintSymbols(c, body);
    super.paintForeground(c, x, y, w, h);
  }

  private paintSymbols(c: qzAbstractCanvas2D, body: qzRectangle): void {
    const { style } = this;
    // Symbols get a style without symbols, so that none can contain itself.
    const symbolStyle = Object.fromEntries(Object.entries(style ?? {}).filter(([key]) => !/^symbol\d+$/.test(key)));
    // Numbering must start at 0 without gaps: the first missing name or unknown shape ends the
    // loop, so symbol2 is not drawn without symbol1.
    for (let i = 0; ; i++) {
      const key = `symbol${i}`;
      const name = qzUtils.getValue(style, key, null);
      const symbolClass = name == null ? null : qzCellRenderer.prototype.getShape(name);
      if (!symbolClass) return;
      const box = getSymbolBounds(this, key, body);
      const symbol = new symbolClass();
      symbol.style = symbolStyle;
      // A symbol may move the origin or change colours and leave them so; restoring keeps that
      // from the next symbol and the foreground.
      c.save();
      symbol.paintVertexShape(c, box.x, box.y, box.width, box.height);
      c.restore();
    }
  }

  override getLabelBounds(rect: qzRectangle): qzRectangle {
    return isDouble(this) ? shrink(rect, getMargin(this) * this.scale) : rect;
  }
}

registerShapes({ extended: ExtendedShape });
