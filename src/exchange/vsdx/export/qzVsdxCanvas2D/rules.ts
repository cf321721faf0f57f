/*
 * Turns the `hr` elements of a markup label into stroked lines of the shape. `findRules` measures
 * them in the laid-out label and keeps their ends in `this.rules`; `drawRules` later paints that
 * list and empties it. The cell state must still be set by then, as its shape gives the lines
 * their colour and breadth.
 */
import { extend, feature } from '../../../../core/compose';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzUtils } from '../../../../core/util/qzUtils';
import { type LabelPlace, layOut, type RunStyle } from './labelRuns';
import { qzVsdxCanvas2D } from './qzVsdxCanvas2D';

/** Texts of packages have no lines between them, as the labels of classes do. They become figures of the shape. */
const rules = feature<qzVsdxCanvas2D>()({
  /** Finds the lines of a label. They are drawn above the shape, which is painted later. */
  findRules(markup: string | Node, style: RunStyle, { x, y, width, height, align, valign }: LabelPlace): void {
    this.rules = [];
    if (!/<hr\b/i.test(typeof markup === 'string' ? markup : (markup as Element).outerHTML)) return;
    const label = layOut(markup, style);
    label.style.width = width === null ? 'max-content' : `${width}px`;
    label.style.height = height == null ? '' : `${height}px`;
    label.style.lineHeight = String(qzConstants.LINE_HEIGHT);
    const whole = label.getBoundingClientRect();
    const anchor = qzUtils.getAlignmentAsPoint(align ?? null, valign ?? null);
    // Takes off the label's own place on the screen and adds the anchor. With x 100, a factor of
    // -0.5, a width of 80 and `whole.x` 8, `left` is 52, so a line measured at 8 starts at 60.
    const [left, top] = [x + anchor.x * whole.width - whole.x, y + anchor.y * whole.height - whole.y];
    this.rules = Array.from(label.querySelectorAll('hr'), rule => {
      const box = rule.getBoundingClientRect();
      return { start: left + box.left, end: left + box.right, y: top + box.top + box.height / 2 };
    });
    // Only after measuring: an element outside the document has boxes of zeros.
    label.remove();
  },

  drawRules(): void {
    const { shape } = this.cellState!;
    for (const { start, end, y } of this.rules) {
      this.save();
      this.setStrokeColor(shape?.stroke ?? this.state.fontColor);
      this.setStrokeWidth(shape?.strokewidth ?? 1);
      this.begin();
      this.moveTo(start, y);
      this.lineTo(end, y);
      this.stroke();
      this.restore();
    }
    this.rules = [];
  },
});

type Rules = typeof rules;
declare module './qzVsdxCanvas2D' {
  interface qzVsdxCanvas2D extends Rules {}
}
extend(qzVsdxCanvas2D, rules);
