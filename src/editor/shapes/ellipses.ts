/*
 * Draws ellipses with lines or a ring in them. Each shape paints its body first, then turns the
 * shadow off, then strokes what lies on top, so that only the body casts a shadow. The
 * registration at the end ties the classes to the names that styles use.
 */
import { defaults } from '../../core/compose';
import { qzEllipse } from '../../core/shape/qzEllipse';
import { choices } from './drawing/choices';
import { drawnShape, registerShapes } from './drawing/drawnShape';
import { fillAndStroke, shadowOff, stroke, when } from './drawing/steps';

const ellipse = fillAndStroke('ellipse(0, 0, w, h)');
const horizontal = 'M(0, 0.5h) L(w, 0.5h)';
const vertical = 'M(0.5w, 0) L(0.5w, h)';

/**
 * Both lines go to one `stroke` and form one path, which is stroked once.
 */
export class OrEllipseShape extends drawnShape(
  { paint: [ellipse, shadowOff, stroke(horizontal, vertical)] },
  qzEllipse,
) {}

export class SumEllipseShape extends drawnShape(
  {
    paint: [ellipse, shadowOff, stroke('M(0.145w, 0.145h) L(0.855w, 0.855h) M(0.855w, 0.145h) L(0.145w, 0.855h)')],
  },
  qzEllipse,
) {}

export class LineEllipseShape extends drawnShape(
  {
    defaults: { line: 'horizontal' },
    paint: [ellipse, shadowOff, stroke(({ values }) => (values.line === 'vertical' ? vertical : horizontal))],
    properties: {
      line: choices('Line', { horizontal: 'Horizontal', vertical: 'Vertical' }),
    },
  },
  qzEllipse,
) {}

/** The start of an activity: a disc a little smaller than its box. With `outerStroke` it is the end, in a ring. */
export class StateShape extends drawnShape(
  {
    defaults: { outerStroke: false },
    // The inset is at most a fifth of either side, so the disc keeps its shape in small boxes: 10
    // by 40 gives i = 2 and a disc 6 wide.
    lengths: (_, w, h) => ({ i: Math.min(4, w / 5, h / 5) }),
    paint: [
      when(({ lengths: { w, h } }) => w > 0 && h > 0, fillAndStroke('ellipse(i, i, w − 2i, h − 2i)')),
      shadowOff,
      when(({ values }) => values.outerStroke, stroke('ellipse(0, 0, w, h)')),
    ],
  },
  qzEllipse,
) {}

class EndStateShape extends StateShape {}
defaults(EndStateShape, { outerStroke: true });

registerShapes({
  orEllipse: OrEllipseShape,
  sumEllipse: SumEllipseShape,
  lineEllipse: LineEllipseShape,
  startState: StateShape,
  endState: EndStateShape,
});
