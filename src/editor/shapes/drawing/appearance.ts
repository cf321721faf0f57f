import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { hiddenTexts } from './hiddenTexts';
import { clamp } from './numbers';
import { measure, measureCorners, parseOutline, roundBox } from './outline';
import { fillAndStroke, type Pen, type Step } from './steps';

/**
 * Steps that change how the following ones draw. A colour or a size is given as it is, or as the name of a style key
 * of the shape's table.
 */

const isColor = (text: string): boolean => text.startsWith('#') || text === qzConstants.NONE;

const getColor = (color: string, { shape, values }: Pen): string => {
  if (isColor(color)) return color;
  // The colours of the style may refer to others; the shape knows which.
  const own = { fillColor: shape.fill, strokeColor: shape.stroke }[color];
  return own ?? values[color];
};

export const setFill =
  (color: string): Step =>
  pen =>
    pen.c.setFillColor(getColor(color, pen));

export const setStroke =
  (color: string): Step =>
  pen =>
    pen.c.setStrokeColor(getColor(color, pen));

/** Multiplies the width of lines. */
export const widen =
  (factor: number): Step =>
  ({ c }) =>
    c.setStrokeWidth(c.state.strokeWidth * factor);

export const setLineWidth =
  (width: number | string): Step =>
  ({ c, values }) =>
    c.setStrokeWidth(typeof width === 'number' ? width : values[width]);

/** Fills what follows with one colour at its top that turns into another one towards its bottom, both as opaque as told. */
export const setGradient =
  (from: string, to: string, fromAlpha = 1, toAlpha = 1): Step =>
  pen => {
    const { w, h } = pen.lengths;
    const colors = [getColor(from, pen), getColor(to, pen)] as const;
    pen.c.setGradient(...colors, 0, 0, w, h, qzConstants.DIRECTION_SOUTH, fromAlpha, toAlpha);
  };

export const setAlpha =
  (alpha: number): Step =>
  ({ c }) =>
    c.setAlpha(alpha);

/** Makes what follows more transparent than the shape is anyway. */
export const fade =
  (factor: number): Step =>
  ({ c }) =>
    c.setAlpha(c.state.alpha * factor);

export const dash: Step = ({ c }) => c.setDashed(true);

/** Fills with the colour of the lines and draws lines in that of the fill. */
export const swapColors: Step = ({ c }) => {
  const { fillColor, strokeColor } = c.state;
  c.setStrokeColor(fillColor);
  c.setFillColor(strokeColor);
};

/** Draws steps and returns to the settings before them. */
export const apart =
  (...steps: readonly Step[]): Step =>
  pen => {
    pen.c.save();
    for (const step of steps) step(pen);
    pen.c.restore();
  };

/** Draws steps in a box "x, y, w, h" of their own, which is the frame of their outlines. */
export const within =
  (box: string, ...steps: readonly Step[]): Step =>
  pen => {
    const [x, y, w, h] = measure(parseOutline(`rect(${box})`)[0], pen.lengths);
    // The box may vanish where the shape is small.
    if (!(w > 0 && h > 0)) return;
    pen.c.translate(x, y);
    for (const step of steps) step({ ...pen, lengths: { ...pen.lengths, w, h } });
    pen.c.translate(-x, -y);
  };

/** Draws the steps for the value of a style key; none for a value without an entry. */
export const choose =
  (key: string, choices: Readonly<Record<string, readonly Step[]>>): Step =>
  pen => {
    const value = String(pen.values[key]);
    if (Object.hasOwn(choices, value)) for (const step of choices[value]) step(pen);
  };

/** Draws steps for every row: its numbers are lengths for the outlines, its texts stand beside the style's values. */
export const each =
  (rows: (pen: Pen) => readonly Readonly<Record<string, any>>[], ...steps: readonly Step[]): Step =>
  pen => {
    for (const row of rows(pen)) {
      const own: Pen = { ...pen, lengths: { ...pen.lengths, ...row }, values: { ...pen.values, ...row } };
      for (const step of steps) step(own);
    }
  };

/** A box with round corners, which are smaller where it has no room for them. */
export const fillAndStrokeRound = (radius: number): Step =>
  each(
    ({ lengths: { w, h } }) => [{ r: clamp(radius, 0, Math.min(w, h) / 2) }],
    fillAndStroke(roundBox('0', '0', 'w', 'h', 'r')),
  );

/** The font of the texts that the shape writes itself, beside the cell's label; `scale` multiplies its size. */
export const font =
  (size: number | string, color: string, scale = 1): Step =>
  pen => {
    pen.c.setFontSize(scale * (typeof size === 'number' ? size : pen.values[size]));
    pen.c.setFontColor(getColor(color, pen));
  };

export const bold: Step = ({ c }) => c.setFontStyle(qzConstants.FONT_BOLD);

/** Writes a line of text around a point. In a flipped shape it stands elsewhere, but isn't in mirror writing. */
export const writeAt = (
  { c, shape }: Pen,
  text: string,
  x: number,
  y: number,
  { align = 'center', verticalAlign = 'middle', turn = 0 } = {},
): void => {
  if (hiddenTexts.get(shape)?.includes(text)) return;
  c.save();
  c.rotate(0, shape.flipH, shape.flipV, x, y);
  c.text(x, y, 0, 0, text, align, verticalAlign, 0, null, 0, 0, turn);
  c.restore();
};

/** Writes a line of text at a point: its left end, middle or right end stands there, above or around it. */
export const write =
  (
    text: string | ((pen: Pen) => string | undefined),
    place: string,
    align: 'left' | 'center' | 'right' = 'center',
    verticalAlign: 'middle' | 'bottom' = 'middle',
  ): Step =>
  pen => {
    const shown = typeof text === 'string' ? text : text(pen);
    if (!shown) return;
    const [[x, y]] = measureCorners(place, pen.lengths);
    const end = pen.shape.flipH && align !== 'center' ? { left: 'right', right: 'left' }[align] : align;
    writeAt(pen, shown, x, y, { align: end, verticalAlign });
  };

/** The text that a style key holds. */
export const textOf =
  (key: string) =>
  ({ values }: Pen): string =>
    values[key];

const widths = new Map<string, number>();

/** The width of a line of text. It is measured once: this makes the browser lay out the page. */
export const getTextWidth = (text: string, fontSize: number): number => {
  const key = `${fontSize} ${text}`;
  let width = widths.get(key);
  if (width === undefined) {
    width = qzUtils.getSizeForString(qzUtils.htmlEntities(text), fontSize, qzConstants.DEFAULT_FONTFAMILY).width;
    widths.set(key, width);
  }
  return width;
};
