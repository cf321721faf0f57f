import { defaults } from '../../core/compose';
import { drawnShape, fillAndStroke, type Step, stroke } from '../../editor/shapes/drawing';
import { ink, inked, onOutline } from './parts';

/** Cards that ask for material. They have one size whatever that of the cell. */

const card = (x: string, y: string): Step =>
  fillAndStroke(`(${x}, ${y}) (${x} + 45, ${y}) (${x} + 60, ${y} + 15) (${x} + 60, ${y} + 50) (${x}, ${y} + 50) Z`);

/** Lines falling to the right over a card at the upper right corner of the cell. */
const hatching = [-45, -35, -25, -15, -5, 5, 15, 25, 35].map(shift => {
  const [x, y] = [Math.max(shift, 0), Math.max(-shift, 0)];
  const length = Math.min(60 - x, 50 - y);
  return `M(w − ${75 - x}, ${y}) L(w − ${75 - x - length}, ${y + length})`;
});

const isDashed =
  (value: boolean): Step =>
  ({ c }) =>
    c.setDashed(value);

const head = [inked, fillAndStroke('(0, h − 10) (4, h) (8, h − 10) Z')];

/** A dashed line from the right, which ends in an arrow down, behind the card. */
const called = (top: number, ...steps: Step[]) =>
  drawnShape({
    defaults: ink,
    paint: [isDashed(true), stroke(`M(4, h − 10) L(4, ${top}) L(w, ${top})`), isDashed(false), ...steps, ...head],
    points: `[4, h] [w, ${top}]`,
  });

export class qzLeanProductionKanban extends called(25, card('w − 75', '0')) {}

export class qzLeanWithdrawalKanban extends called(25, card('w − 75', '0'), stroke(hatching.join(' '))) {}

export class qzLeanSignalKanban extends called(15, fillAndStroke('(w − 65, 0) (w − 25, 0) (w − 45, 45) Z')) {}

export class qzLeanBatchedKanban extends drawnShape({
  defaults: ink,
  lengths: (_, w) => ({ w: Math.max(110, w) }),
  paint: [
    stroke('M(4, 0.5h) L(w, 0.5h)'),
    card('0.5w − 20', '0.5h − 35'),
    card('0.5w − 30', '0.5h − 25'),
    card('0.5w − 40', '0.5h − 15'),
    inked,
    fillAndStroke('(w − 10, 0.5h − 4) (w, 0.5h) (w − 10, 0.5h + 4) Z'),
  ],
  points: onOutline('(0, 0.5) (1, 0.5)'),
}) {}

for (const kanban of [qzLeanProductionKanban, qzLeanWithdrawalKanban, qzLeanSignalKanban, qzLeanBatchedKanban]) {
  defaults(kanban, { overhang: 1.5 });
}
