import { qzConstants } from '../../core/util/qzConstants';
import { apart, fillAndStroke, type Outline, type Step, setFill, writeAt } from '../../editor/shapes/drawing';

/** Parts that are as dark as the lines. */
export const solid = (...outlines: Outline[]): Step => apart(setFill('strokeColor'), fillAndStroke(...outlines));

/** A letter whose size follows that of the part. */
export const letter =
  (text: string, x: number, y: number, share: number, isBold = true): Step =>
  pen => {
    const { c } = pen;
    const { w, h } = pen.lengths;
    c.setFontFamily('Helvetica');
    c.setFontStyle(isBold ? qzConstants.FONT_BOLD : 0);
    c.setFontSize(Math.min(w, h) * share);
    writeAt(pen, text, x * w, y * h);
  };

export const roundJoin: Step = ({ c }) => c.setLineJoin('round');
