import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import type { qzShape } from '../../core/shape/qzShape';
import { qzConstants } from '../../core/util/qzConstants';
import {
  apart,
  dash,
  fill,
  fillAndStroke,
  type Step,
  shadowOff,
  stroke,
  swapColors,
  when,
  widen,
  within,
} from '../../editor/shapes/drawing';

/** The circles and signs that events and gateways are put together from, each drawn in a box of its own. */
type Figures = Readonly<Record<string, readonly Step[]>>;

/** Only the outermost part of a figure casts a shadow. Gateways take care of theirs themselves. */
const settle: Step = when(({ values }) => !values.isGateway, shadowOff);

const disc = fillAndStroke('ellipse(0, 0, w, h)');
const ring = stroke('ellipse(2, 2, w − 4, h − 4)');

export const outlines: Figures = {
  none: [settle],
  standard: [disc, settle],
  eventInt: [disc, settle],
  eventNonint: [apart(dash, disc), settle],
  catching: [disc, settle, ring],
  boundInt: [disc, settle, ring],
  boundNonint: [apart(dash, disc), settle, apart(dash, ring)],
  throwing: [disc, settle, stroke('ellipse(0.02w + 2, 0.02h + 2, 0.96w − 4, 0.96h − 4)')],
  end: [apart(widen(3), disc), settle],
};

const plus = `(0.38w, 0) (0.62w, 0) (0.62w, 0.38h) (w, 0.38h) (w, 0.62h) (0.62w, 0.62h)
  (0.62w, h) (0.38w, h) (0.38w, 0.62h) (0, 0.62h) (0, 0.38h) (0.38w, 0.38h) Z`;
const lightning = '(0, h) (0.3287w, 0.123h) (0.6194w, 0.6342h) (w, 0) (0.6625w, 0.939h) (0.3717w, 0.5064h) Z';

/** Without a fill, a sign in exchanged colours would lose its lines. */
const keepLines: Step = ({ c, shape, values }) => {
  const isFilled = shape.fill != null && shape.fill !== qzConstants.NONE;
  if (values.isInverse && !isFilled) c.setStrokeColor('#ffffff');
};

export const symbols: Figures = {
  general: [],
  message: [fillAndStroke('rect(0, 0, w, h)'), keepLines, stroke('M(0, 0) L(0.5w, 0.5h) L(w, 0)')],
  timer: [
    disc,
    stroke(`M(0.5w, 0) L(0.5w, 0.0642h) M(0.7484w, 0.0654h) L(0.7126w, 0.1281h)
      M(0.93w, 0.2471h) L(0.8673w, 0.2854h) M(w, 0.5h) L(0.9338w, 0.5h)
      M(0.93w, 0.7509h) L(0.8673w, 0.7126h) M(0.7484w, 0.9326h) L(0.7126w, 0.8699h)
      M(0.5w, 0.9338h) L(0.5w, h) M(0.2496w, 0.9325h) L(0.2854w, 0.8699h)
      M(0.068w, 0.7509h) L(0.1307w, 0.7126h) M(0, 0.5h) L(0.0642w, 0.5h)
      M(0.068w, 0.2471h) L(0.1307w, 0.2854h) M(0.2496w, 0.0654h) L(0.2854w, 0.1281h)
      M(0.5246w, 0.0706h) L(0.5w, 0.5h) L(0.7804w, 0.5118h)`),
  ],
  escalation: [fillAndStroke('(0, h) (0.5w, 0) (w, h) (0.5w, 0.5h) Z')],
  conditional: [
    fillAndStroke('rect(0, 0, w, h)'),
    stroke(`M(0, 0.1027h) L(0.798w, 0.1027h) M(0, 0.3669h) L(0.798w, 0.3669h)
      M(0, 0.6311h) L(0.798w, 0.6311h) M(0, 0.8953h) L(0.798w, 0.8953h)`),
  ],
  link: [fillAndStroke('(0, 0.76h) (0, 0.24h) (0.63w, 0.24h) (0.63w, 0) (w, 0.5h) (0.63w, h) (0.63w, 0.76h) Z')],
  error: [pen => (pen.values.isInverse ? fill(lightning) : fillAndStroke(lightning))(pen)],
  cancel: [
    fillAndStroke(`(0.1051w, 0) (0.5w, 0.3738h) (0.8909w, 0) (w, 0.1054h) (0.623w, 0.5h) (w, 0.8926h)
      (0.8909w, h) (0.5w, 0.6242h) (0.1051w, h) (0, 0.8926h) (0.373w, 0.5h) (0, 0.1054h) Z`),
  ],
  compensation: [fillAndStroke('(0, 0.5h) (0.5w, 0) (0.5w, h) Z (0.5w, 0.5h) (w, 0) (w, h) Z')],
  signal: [fillAndStroke('(0, h) (0.5w, 0) (w, h) Z')],
  multiple: [fillAndStroke('(0, 0.39h) (0.5w, 0) (w, 0.39h) (0.815w, h) (0.185w, h) Z')],
  parallelMultiple: [fillAndStroke(plus)],
  terminate: [disc],
  exclusiveGw: [
    apart(
      swapColors,
      fillAndStroke(`(0.105w, 0) (0.5w, 0.38h) (0.895w, 0) (w, 0.11h) (0.6172w, 0.5h) (w, 0.89h)
        (0.895w, h) (0.5w, 0.62h) (0.105w, h) (0, 0.89h) (0.3808w, 0.5h) (0, 0.11h) Z`),
    ),
  ],
  parallelGw: [apart(swapColors, fillAndStroke(plus))],
  complexGw: [
    apart(
      swapColors,
      fillAndStroke(`(0, 0.44h) (0.36w, 0.44h) (0.1w, 0.18h) (0.18w, 0.1h) (0.44w, 0.36h) (0.44w, 0) (0.56w, 0)
        (0.56w, 0.36h) (0.82w, 0.1h) (0.9w, 0.18h) (0.64w, 0.44h) (w, 0.44h) (w, 0.56h) (0.64w, 0.56h)
        (0.9w, 0.82h) (0.82w, 0.9h) (0.56w, 0.64h) (0.56w, h) (0.44w, h) (0.44w, 0.64h)
        (0.18w, 0.9h) (0.1w, 0.82h) (0.36w, 0.56h) (0, 0.56h) Z`),
    ),
  ],
  star: [
    within(
      'w/5, h/6, 0.6w, 2h/3',
      fillAndStroke(`(0, 0.25h) (w/3, 0.25h) (0.5w, 0) (2w/3, 0.25h) (w, 0.25h) (5w/6, 0.5h)
        (w, 0.75h) (2w/3, 0.75h) (0.5w, h) (w/3, 0.75h) (0, 0.75h) (w/6, 0.5h) Z`),
    ),
  ],
};

/** Where a sign lies in the circle around it, in fractions of its size; others take all of it. */
export const symbolBoxes: Readonly<Record<string, readonly [x: number, y: number, w: number, h: number]>> = {
  message: [0.15, 0.3, 0.7, 0.4],
  timer: [0.11, 0.11, 0.78, 0.78],
  escalation: [0.19, 0.15, 0.62, 0.57],
  conditional: [0.3, 0.16, 0.4, 0.68],
  link: [0.27, 0.33, 0.46, 0.34],
  error: [0.212, 0.243, 0.58, 0.507],
  cancel: [0.22, 0.22, 0.56, 0.56],
  compensation: [0.28, 0.35, 0.44, 0.3],
  signal: [0.19, 0.15, 0.62, 0.57],
  multiple: [0.2, 0.19, 0.6, 0.565],
  parallelMultiple: [0.2, 0.2, 0.6, 0.6],
  terminate: [0.05, 0.05, 0.9, 0.9],
};

interface Flags {
  /** The figure leaves the shadow alone. */
  isGateway?: boolean;
  /** The colours of fill and lines are exchanged. */
  isInverse?: boolean;
}

/** Draws a figure into a box of the given size at the origin of the canvas. */
export type FigureOperation<F extends unknown[]> = (
  this: qzShape,
  c: qzAbstractCanvas2D,
  x: number,
  y: number,
  w: number,
  h: number,
  ...flags: Partial<F>
) => void;

/** A table of figures as operations of a shape class, which plug-ins can add to. */
export const toOperations = <F extends unknown[]>(
  figures: Figures,
  toFlags: (...flags: Partial<F>) => Flags,
): Record<string, FigureOperation<F>> =>
  Object.fromEntries(
    Object.entries(figures).map(([name, steps]) => [
      name,
      function (c, _x, _y, w, h, ...flags) {
        const pen = { c, shape: this, lengths: { w, h }, values: { ...toFlags(...flags) } };
        for (const step of steps) step(pen);
      },
    ]),
  );
