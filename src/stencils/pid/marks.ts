import { qzConstants } from '../../core/util/qzConstants';
import { apart, fillAndStroke, type Outline, type Step, setFill } from '../../editor/shapes/drawing';

/** Parts that are as dark as the lines. */
export const solid = (...outlines: Outline[]): Step => apart(setFill('strokeColor'), fillAndStroke(...outlines));

/** A letter whose size follows that of the part. */
export const letter =
  (text: string, x: number, y: number, share: number, isBold = true): Step =>
  ({ c, lengths: { w, h } }) => {
    c.setFontFamily('Helvetica');
    c.setFontStyle(isBold ? qzConstants.FONT_BOLD : 0);
    c.setFontSize(Math.min(w, h) * share);
    c.text(x * w, y * h, 0, 0, text, 'center', 'middle', false, null, null, false, 0);
  };

export const roundJoin: Step = ({ c }) => c.setLineJoin('round');

/** The choices of a row in the format panel. */
export const choices = (dispName: string, options: Readonly<Record<string, string>>) => ({
  dispName,
  type: 'enum',
  enumList: Object.entries(options).map(([val, name]) => ({ val, dispName: name })),
});
