import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzPoint } from '../../../core/util/qzPoint';
import { type Lengths, measure, measureCorners, parseOutline } from './outline';

/** What a step draws with: the canvas, whose origin is the shape's corner, and what the shape's style says. */
export interface Pen {
  readonly c: qzAbstractCanvas2D;
  readonly shape: qzShape;
  readonly lengths: Lengths;
  /** The style keys of the shape's table. */
  readonly values: Readonly<Record<string, any>>;
}

/** Draws a part of a figure. */
export type Step = (pen: Pen) => void;

/** The outline of a part, where need be by the style; an empty one draws nothing. See `parseOutline`. */
export type Outline = string | ((pen: Pen) => string);

const paint =
  (finish: 'fill' | 'stroke' | 'fillAndStroke') =>
  (...outlines: readonly Outline[]): Step =>
  pen => {
    const { c, lengths } = pen;
    let isPath = false;
    let end: readonly number[] = [0, 0];
    for (const outline of outlines) {
      for (const command of parseOutline(typeof outline === 'string' ? outline : outline(pen))) {
        const values = measure(command, lengths);
        if (command.isFigure) {
          // The box of a figure may vanish where the shape is small.
          if (!(values[2] >= 0 && values[3] >= 0)) continue;
          // The figure would take the place of the path before it.
          if (isPath) c[finish]();
          isPath = false;
          command.draw(c, values, lengths, end);
          c[finish]();
        } else {
          if (!isPath) c.begin();
          isPath = true;
          command.draw(c, values, lengths, end);
          if (values.length) end = values.slice(-2);
        }
      }
    }
    if (isPath) c[finish]();
  };

export const fill = paint('fill');
export const stroke = paint('stroke');
export const fillAndStroke = paint('fillAndStroke');

const paintCorners =
  (finish: 'stroke' | 'fillAndStroke') =>
  (outline: string, sharp?: number[]): Step =>
  ({ c, shape, lengths }) => {
    const points = measureCorners(outline, lengths);
    const isClosed = points.length < parseOutline(outline).length;
    c.begin();
    shape.addPoints(
      c,
      points.map(([x, y]) => new qzPoint(x, y)),
      shape.isRounded,
      shape.getLineArcSize(),
      isClosed,
      sharp,
    );
    c[finish]();
  };

/** A polygon, with round corners where the style asks for them; those in `sharp` never are. */
export const fillAndStrokeCorners = paintCorners('fillAndStroke');
export const strokeCorners = paintCorners('stroke');

const all = (steps: readonly Step[], pen: Pen): void => {
  for (const step of steps) step(pen);
};

/** Steps for some styles only. */
export const when =
  (condition: (pen: Pen) => boolean, ...steps: readonly Step[]): Step =>
  pen => {
    if (condition(pen)) all(steps, pen);
  };

/** Lines and shades that previews, which show only the outline, leave out. */
export const details = (...steps: readonly Step[]): Step => when(({ shape }) => !shape.outline, ...steps);

/** Only the body of a figure casts a shadow: this comes after it. */
export const shadowOff: Step = ({ c }) => c.setShadow(false);

/**
 * Makes a part of the body darker by an amount from 0 to 1, or lighter by one from −1 to 0; a style key may hold it.
 */
export const shade =
  (by: number | string, ...outlines: readonly string[]): Step =>
  pen => {
    const { c, values } = pen;
    const amount = typeof by === 'number' ? by : Math.max(-1, Math.min(1, values[by]));
    if (amount === 0) return;
    c.save();
    c.setFillAlpha(Math.abs(amount));
    c.setFillColor(amount < 0 ? '#FFFFFF' : '#000000');
    fill(...outlines)(pen);
    c.restore();
  };
