/*
 * Draws UML actions and pins and registers them as one family. The corner radius is worked out
 * from the style once per shape as the length r, which the outlines then refer to by name. Pins
 * are painted after the body and so lie on top of its edge.
 */
import type { qzShape } from '../core/shape/qzShape';
import {
  clamp,
  drawnShape,
  fillAndStroke,
  registerFamily,
  roundBox,
  shadowOff,
  stroke,
  when,
} from '../editor/shapes/drawing';

/** "arcSize" is a fraction of the smaller side, or a length where the style sets "absoluteArcSize". */
const rounding = {
  defaults: { arcSize: 0.1, absoluteArcSize: false },
  // The radius never exceeds half the smaller side. In a shape of 100 × 60 the default 0.1 gives
  // 6; an absolute 40 is cut to 30, and a negative value becomes 0.
  lengths: ({ arcSize, absoluteArcSize }: { arcSize: number; absoluteArcSize: boolean }, w: number, h: number) => ({
    r: clamp(absoluteArcSize ? arcSize : arcSize * Math.min(w, h), 0, Math.min(w, h) / 2),
  }),
};

/**
 * The arrow points left: its shaft ends at 0.25w, where both strokes of the head meet.
 */
export class qzShapeUMLInputPin extends drawnShape({
  paint: [
    fillAndStroke('(0, 0) (w, 0) (w, h) (0, h) Z'),
    shadowOff,
    stroke('M(0.75w, 0.5h) L(0.25w, 0.5h) M(0.4w, 0.4h) L(0.25w, 0.5h) L(0.4w, 0.6h)'),
  ],
  points: '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)',
}) {}

/** An action that calls a behaviour, which a rake stands for. */
export class qzShapeUMLBehaviorAction extends drawnShape({
  defaults: rounding.defaults,
  // The style's arc size counts only if the shape is rounded. Otherwise r is 0, and the paint step
  // below takes that as the sign to draw a plain rectangle. The rake is left out below 60 × 40,
  // the room it needs.
  lengths: (values, w, h, shape: qzShape) => ({ r: shape.isRounded ? rounding.lengths(values, w, h).r : 0 }),
  paint: [
    fillAndStroke(({ lengths }) =>
      lengths.r > 0 ? roundBox('0', '0', 'w', 'h', 'r') : '(0, 0) (w, 0) (w, h) (0, h) Z',
    ),
    shadowOff,
    when(
      ({ lengths: { w, h } }) => w >= 60 && h >= 40,
      stroke(`M(w − 60, 0.5h + 20) L(w − 60, 0.5h) L(w − 20, 0.5h) L(w − 20, 0.5h + 20)
        M(w − 40, 0.5h − 20) L(w − 40, 0.5h + 20)`),
    ),
  ],
  points:
    '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.25) (1, 0.5) (1, 0.75) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.75) (0, 0.5) (0, 0.25)',
}) {}

/** An action with an output pin. */
export class qzShapeUMLAction extends drawnShape({
  ...rounding,
  paint: [fillAndStroke(roundBox('0', '0', 'w − 10', 'h', 'r')), fillAndStroke('rect(w − 10, 0.5h − 10, 10, 20)')],
  points: `[0.25(w − 10), 0] [0.5(w − 10), 0] [0.75(w − 10), 0] (1, 0.5)
    [0.75(w − 10), h] [0.5(w − 10), h] [0.25(w − 10), h] (0, 0.75) (0, 0.5) (0, 0.25)`,
}) {}

/** An action with a parameter and the pins of its two ends. */
export class qzShapeUMLActionParams extends drawnShape({
  ...rounding,
  paint: [
    fillAndStroke(roundBox('20', '0', 'w', 'h', 'r')),
    fillAndStroke('rect(5, 0.5h − 17, 20, 34)'),
    fillAndStroke('rect(0, 0.5h − 13, 10, 10)'),
    fillAndStroke('rect(0, 0.5h + 3, 10, 10)'),
  ],
  points: `[0, 0.5h − 8] [0, 0.5h + 8] [0.25(w − 20) + 20, 0] [0.5(w − 20) + 20, 0] [0.75(w − 20) + 20, 0]
    (1, 0.25) (1, 0.5) (1, 0.75) [0.75(w − 20) + 20, h] [0.5(w − 20) + 20, h] [0.25(w − 20) + 20, h]`,
}) {}

registerFamily('qzgraph.uml25', {
  inputPin: qzShapeUMLInputPin,
  behaviorAction: qzShapeUMLBehaviorAction,
  action: qzShapeUMLAction,
  actionParams: qzShapeUMLActionParams,
});
