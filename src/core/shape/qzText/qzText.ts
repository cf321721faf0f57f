import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import type { qzSvgCanvas2D } from '../../canvas/qzSvgCanvas2D';
import { defaults } from '../../compose';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../../view/qzCellState';
import { qzShape } from '../qzShape';

const RIGHT_TO_LEFT = /\p{Script=Hebrew}|\p{Script=Arabic}|\p{Script=Syriac}|\p{Script=Thaana}|\p{Script=Nko}/u;

/** Whether the first letter of a text or its markup belongs to a script that runs from the right, as Arabic does. */
export function isRightToLeft(value: string | Element | null): boolean {
  const text = typeof value === 'string' ? value.replace(/<[^>]*>|&\w+;/g, '') : value?.textContent;
  return RIGHT_TO_LEFT.test(text?.match(/\p{L}/u)?.[0] ?? '');
}

/** A colour of the style, or null when there is nothing to paint. */
const paintedColor = (color: string | null | undefined): string | null =>
  color && color !== qzConstants.NONE ? color : null;

/**
 * The label of a cell.
 *
 * `bounds` is the label's box on the screen: its size, and as x and y the point where the text is anchored,
 * which is the corner, the middle of a side or the centre of the box, as the alignment says.
 */
export class qzText extends qzShape {
  value: string | Element | null;
  align!: string;
  valign!: string;
  color!: string;
  family!: string;
  size!: number;
  /** The sum of the font style bits. */
  fontStyle!: number;

  // Distances in unscaled pixels. Those of the sides already hold the general spacing.
  spacing!: number;
  spacingTop!: number;
  spacingRight!: number;
  spacingBottom!: number;
  spacingLeft!: number;
  /** Room between the text and its background or border. */
  labelPadding!: number;

  /** False for a label that runs from bottom to top. */
  horizontal!: boolean;
  background!: string | null;
  border!: string | null;
  wrap!: boolean;
  clipped!: boolean;
  /** "fill", "width" and "block" size the label by its box, anything else by its text. */
  overflow!: string;
  textDirection!: string;

  /** The alignment as fractions of the box, from the anchor to its top left corner. */
  margin!: qzPoint;
  /** The value that the label's elements show, when they are HTML. */
  lastValue!: string | Element | null;
  /** The same area before the label is turned; null for one that isn't. */
  unrotatedBoundingBox!: qzRectangle | null;
  /** The unscaled size last read from the page, and what it was read for; null once text or style have changed. */
  offsetWidth!: number;
  offsetHeight!: number;
  measuredFor!: string | null;

  // Room left on the side that a label is aligned to.
  baseSpacingTop!: number;
  baseSpacingBottom!: number;
  baseSpacingLeft!: number;
  baseSpacingRight!: number;
  /** Line feeds of HTML labels start a new line. */
  replaceLinefeeds!: boolean;
  verticalTextRotation!: number;
  /** A clipped label inside its cell counts as large as its box, without being measured. */
  ignoreClippedStringSize!: boolean;
  /** All labels count as large as their box. */
  ignoreStringSize!: boolean;
  /** Keeps borders of labels inside their bounding box. */
  textWidthPadding!: number;
  cacheEnabled!: boolean;
  /** Switched off while many labels are animated, since measuring them is slow. */
  enableBoundingBox!: boolean;

  constructor(
    value: string | Element | null,
    bounds: qzRectangle,
    align?: string | null,
    valign?: string | null,
    color?: string | null,
    family?: string | null,
    size?: number | string | null,
    fontStyle?: number | string | null,
    spacing?: number | string | null,
    spacingTop?: number | string | null,
    spacingRight?: number | string | null,
    spacingBottom?: number | string | null,
    spacingLeft?: number | string | null,
    horizontal?: boolean | number | string | null,
    background?: string | null,
    border?: string | null,
    wrap?: boolean,
    clipped?: boolean,
    overflow?: string | null,
    labelPadding?: number | string | null,
    textDirection?: string | null,
  ) {
    super();
    this.value = value;
    this.bounds = bounds;
    this.setFields<qzText>({ wrap: wrap ?? false, clipped: clipped ?? false, overflow: overflow ?? 'visible' });
    this.setTextStyle({
      [qzConstants.STYLE_ALIGN]: align,
      [qzConstants.STYLE_FONTCOLOR]: color,
      [qzConstants.STYLE_FONTFAMILY]: family,
      [qzConstants.STYLE_FONTSIZE]: size,
      [qzConstants.STYLE_FONTSTYLE]: fontStyle,
      [qzConstants.STYLE_SPACING]: spacing,
      [qzConstants.STYLE_SPACING_TOP]: spacingTop,
      [qzConstants.STYLE_SPACING_RIGHT]: spacingRight,
      [qzConstants.STYLE_SPACING_BOTTOM]: spacingBottom,
      [qzConstants.STYLE_SPACING_LEFT]: spacingLeft,
      [qzConstants.STYLE_HORIZONTAL]: horizontal,
      [qzConstants.STYLE_LABEL_BACKGROUNDCOLOR]: background,
      [qzConstants.STYLE_LABEL_BORDERCOLOR]: border,
      [qzConstants.STYLE_LABEL_PADDING]: labelPadding,
      [qzConstants.STYLE_TEXT_DIRECTION]: textDirection,
    });
    this.setAlignment(this.align, valign ?? qzConstants.ALIGN_MIDDLE);
  }

  /** Takes the label's settings from the state's style again. */
  override apply(state: qzCellState): void {
    const { graph } = state.view;
    this.state = state;
    this.style = state.style;
    this.setTextStyle(state.style);
    this.setAlignment(this.align, graph.getVerticalAlign(state));
    this.setFields<qzText>({
      measuredFor: null,
      wrap: graph.isWrapping(state.cell) && graph.isHtmlLabel(state.cell),
      clipped: graph.isLabelClipped(state.cell),
      overflow: state.style[qzConstants.STYLE_OVERFLOW] ?? 'visible',
      opacity: qzUtils.getNumber(state.style, qzConstants.STYLE_TEXT_OPACITY, 100),
    });
  }

  private setTextStyle(style: StyleMap): void {
    const number = (key: string, missing: number): number => Number(style[key] ?? missing) || 0;
    const labelPadding = Math.max(0, number(qzConstants.STYLE_LABEL_PADDING, 0));
    const textDirection = style[qzConstants.STYLE_TEXT_DIRECTION] ?? qzConstants.DEFAULT_TEXT_DIRECTION;
    // Both are part of the label's elements, which are otherwise kept as long as the value is the same.
    const isSame = labelPadding === this.labelPadding && textDirection === this.textDirection;
    const spacing = number(qzConstants.STYLE_SPACING, 2);
    this.setFields<qzText>({
      lastValue: isSame ? this.lastValue : null,
      labelPadding,
      textDirection,
      align: style[qzConstants.STYLE_ALIGN] ?? qzConstants.ALIGN_CENTER,
      color: style[qzConstants.STYLE_FONTCOLOR] ?? '#000000',
      family: style[qzConstants.STYLE_FONTFAMILY] ?? qzConstants.DEFAULT_FONTFAMILY,
      size: number(qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE),
      fontStyle: number(qzConstants.STYLE_FONTSTYLE, 0),
      spacing,
      spacingTop: number(qzConstants.STYLE_SPACING_TOP, 0) + spacing,
      spacingRight: number(qzConstants.STYLE_SPACING_RIGHT, 0) + spacing,
      spacingBottom: number(qzConstants.STYLE_SPACING_BOTTOM, 0) + spacing,
      spacingLeft: number(qzConstants.STYLE_SPACING_LEFT, 0) + spacing,
      horizontal: Number(style[qzConstants.STYLE_HORIZONTAL] ?? 1) !== 0,
      background: paintedColor(style[qzConstants.STYLE_LABEL_BACKGROUNDCOLOR]),
      border: paintedColor(style[qzConstants.STYLE_LABEL_BORDERCOLOR]),
    });
  }

  private setAlignment(align: string, valign: string): void {
    this.setFields<qzText>({ align, valign, margin: qzUtils.getAlignmentAsPoint(align, valign) });
  }

  /** True for a label that is painted as HTML, false for one of plain text. */
  isHtml(): boolean {
    return qzUtils.isNode(this.value) || this.dialect === qzConstants.DIALECT_STRICTHTML;
  }

  override getSvgScreenOffset(): number {
    return 0;
  }

  /** Labels state in their own CSS whether they take pointer events. */
  override configurePointerEvents(_canvas: qzAbstractCanvas2D): void {}

  /** The canvas turns the text itself, not the coordinates in which it is painted. */
  override getShapeRotation(): number {
    return 0;
  }

  getTextRotation(): number {
    const rotation = this.state?.shape?.getRotation() ?? 0;
    return this.horizontal ? rotation : rotation + this.verticalTextRotation;
  }

  /** True for a vertical label of a vertex: it has the cell's height to run along. */
  override isPaintBoundsInverted(): boolean {
    return !this.horizontal && !!this.state?.view?.graph.model.isVertex(this.state.cell);
  }

  /** The direction that the first letter of the text asks for. */
  getAutoDirection(): string {
    return isRightToLeft(this.value) ? qzConstants.TEXT_DIRECTION_RTL : qzConstants.TEXT_DIRECTION_LTR;
  }

  /** The direction to paint with, or null for that of the page. */
  getActualTextDirection(): string | null {
    const direction =
      this.textDirection === qzConstants.TEXT_DIRECTION_AUTO ? this.getAutoDirection() : this.textDirection;
    const known = [
      qzConstants.TEXT_DIRECTION_LTR,
      qzConstants.TEXT_DIRECTION_RTL,
      qzConstants.TEXT_DIRECTION_VERTICAL_LR,
      qzConstants.TEXT_DIRECTION_VERTICAL_RL,
    ];
    return known.includes(direction) ? direction : null;
  }

  /** How far the text stands from its anchor, in unscaled pixels. */
  getSpacing(noBase?: boolean, margin?: qzPoint | null): qzPoint {
    const base = noBase ? 0 : 1;
    const horizontal = margin ? margin.x : this.margin.x;
    let x = this.spacingLeft + base * this.baseSpacingLeft;
    if (horizontal === -0.5) x = (this.spacingLeft - this.spacingRight) / 2;
    else if (horizontal === -1) x = -this.spacingRight - base * this.baseSpacingRight;

    let y = this.spacingTop + base * this.baseSpacingTop;
    if (this.valign === qzConstants.ALIGN_MIDDLE) y = (this.spacingTop - this.spacingBottom) / 2;
    else if (this.valign === qzConstants.ALIGN_BOTTOM) y = -this.spacingBottom - base * this.baseSpacingBottom;
    return new qzPoint(x, y);
  }

  /** Paints the label, or with `update` only puts its elements in their new place. */
  override paint(canvas: qzAbstractCanvas2D, update = false): void {
    const { scale, align, valign, wrap, overflow, clipped } = this;
    const bounds = this.bounds!;
    const [x, y, w, h] = [bounds.x / scale, bounds.y / scale, bounds.width / scale, bounds.height / scale];
    this.updateTransform(canvas, x, y, w, h);
    this.configureCanvas(canvas, x, y, w, h);
    this.updateSvgFilters(canvas.state.scale);

    const rotation = this.getTextRotation();
    const direction = this.getActualTextDirection();
    if (update) {
      const svg = canvas as qzSvgCanvas2D;
      svg.updateText(x, y, w, h, align, valign, wrap, overflow, clipped, rotation, direction, this.node);
      return;
    }
    const html = this.isHtml();
    const value = html && typeof this.value === 'string' ? this.prepareHtml(this.value) : this.value;
    const format = html ? 'html' : '';
    canvas.text(x, y, w, h, value, align, valign, wrap, format, overflow, clipped, rotation, direction);
  }

  override configureCanvas(canvas: qzAbstractCanvas2D, _x: number, _y: number, _w: number, _h: number): void {
    canvas.setFontColor(this.color);
    canvas.setFontBackgroundColor(this.background);
    canvas.setFontBorderColor(this.border);
    canvas.setFontFamily(this.family);
    canvas.setFontSize(this.size);
    canvas.setFontStyle(this.fontStyle);
    canvas.setAlpha(this.opacity / 100);
  }

  /** Repaints the label. HTML that still shows the same value is kept and only put in its place. */
  override redraw(): void {
    const paintable = this.visible && this.checkBounds();
    if (paintable && this.cacheEnabled && this.value != null && this.lastValue === this.value && this.isHtml()) {
      if (this.updateElements()) return;
    }
    super.redraw();
    this.setFields<qzText>({ measuredFor: null, lastValue: paintable && this.isHtml() ? this.value : null });
  }

  /** Moves and restyles the elements of an HTML label; false when that is not possible here. */
  private updateElements(): boolean {
    if (this.node.nodeName === 'DIV') {
      this.redrawHtmlShape();
      return true;
    }
    const canvas = this.createCanvas();
    if (!canvas?.updateText) return false;
    canvas.pointerEvents = this.pointerEvents;
    this.paint(canvas, true);
    this.destroyCanvas(canvas);
    return true;
  }
}

defaults(qzText, {
  align: qzConstants.ALIGN_CENTER,
  valign: qzConstants.ALIGN_MIDDLE,
  margin: new qzPoint(-0.5, -0.5),
  color: '#000000',
  family: qzConstants.DEFAULT_FONTFAMILY,
  size: qzConstants.DEFAULT_FONTSIZE,
  fontStyle: 0,
  spacing: 2,
  spacingTop: 2,
  spacingRight: 2,
  spacingBottom: 2,
  spacingLeft: 2,
  labelPadding: 0,
  horizontal: true,
  background: null,
  border: null,
  wrap: false,
  clipped: false,
  overflow: 'visible',
  textDirection: qzConstants.DEFAULT_TEXT_DIRECTION,
  lastValue: null,
  unrotatedBoundingBox: null,
  offsetWidth: 0,
  offsetHeight: 0,
  measuredFor: null,
  baseSpacingTop: 0,
  baseSpacingBottom: 0,
  baseSpacingLeft: 0,
  baseSpacingRight: 0,
  replaceLinefeeds: true,
  verticalTextRotation: -90,
  ignoreClippedStringSize: true,
  ignoreStringSize: false,
  textWidthPadding: 3,
  cacheEnabled: true,
  enableBoundingBox: true,
});
