/*
 * Draws solid-looking chart blocks by laying shades over one filled outline. Lengths are worked
 * out from the box and the style first, and the paint steps and connection points then use them by
 * name. The order of steps matters: shadowOff follows the outline, so the faces laid on it cast no
 * shadow. The family is registered when the module loads.
 */
import {
  clamp,
  drawnShape,
  fill,
  fillAndStroke,
  registerFamily,
  type Step,
  shade,
  shadowOff,
  stroke,
} from '../../editor/shapes/drawing';

/** Bars and blocks of charts. Light falls on them from the left. */
const lit = (outline: string, left: string, right: string): readonly Step[] => [
  fillAndStroke(outline),
  shadowOff,
  shade(-0.2, left),
  shade(0.2, right),
  stroke(outline),
];

export class qzShapeInfographicShadedTriangle extends drawnShape({
  paint: lit('(0, h) (0.5w, 0) (w, h) Z', '(0, h) (0.5w, 0) (0.5w, 0.67h) Z', '(w, h) (0.5w, 0.67h) (0.5w, 0) Z'),
  points: '(0.5, 0) (0.75, 0.5) (1, 1) (0.5, 1) (0, 1) (0.25, 0.5)',
}) {}

/** Seen from above one of its lower edges. */
export class qzShapeInfographicShadedPyramid extends drawnShape({
  // The side corners stand 0.3w above the lowest one: a box of 100 by 100 gives h1 = 70. In a box
  // lower than 0.3w they stop at the top edge instead of leaving the box.
  lengths: (_, w, h) => ({ h1: Math.max(h - 0.3 * w, 0) }),
  paint: lit('(0, h1) (0.5w, 0) (w, h1) (0.5w, h) Z', '(0, h1) (0.5w, 0) (0.5w, h) Z', '(w, h1) (0.5w, h) (0.5w, 0) Z'),
  points: `(0.5, 0) [0.75w, 0.5h1] [w, h1] [0.75w, 0.5(h + h1)] [0.5w, h] [0.25w, 0.5(h + h1)] [0, h1]
    [0.25w, 0.5h1]`,
}) {}

/** Steps of falling width make a pyramid. */
export class qzShapeInfographicPyramidStep extends drawnShape({
  // The shoulder depends on the width alone, so the slanted edges rise by 0.2 at any width (10
  // over 50 at w = 100, 6 over 30 at w = 60) and stay parallel in stacked steps.
  lengths: (_, w) => ({ h1: 0.1 * w }),
  paint: lit(
    '(0, h1) (0.5w, 0) (w, h1) (w, h) (0, h) Z',
    '(0, h1) (0.5w, 0) (0.5w, h) (0, h) Z',
    '(w, h1) (w, h) (0.5w, h) (0.5w, 0) Z',
  ),
  points: `(0.5, 0) [0.75w, 0.5h1] [w, h1] [w, h1 + 0.25(h − h1)] [w, h1 + 0.5(h − h1)] [w, h1 + 0.75(h − h1)]
    [w, h] [0.75w, h] [0.5w, h] [0.25w, h] [0, h] [0, h1 + 0.75(h − h1)] [0, h1 + 0.5(h − h1)] [0, h1 + 0.25(h − h1)]
    [0.25w, 0.5h1] [0, h1]`,
}) {}

/** 100 units of "isoAngle" are a right angle. */
export class qzShapeInfographicShadedCube extends drawnShape({
  defaults: { isoAngle: 15 },
  // The default 15 stands for 13.5 degrees, which gives t = 24 at w = 100. The limit of 94 keeps
  // clear of the right angle, where the tangent has no bound, and h / 2 keeps h − 2t from going
  // negative. The handle reverses this sum with the arc tangent.
  lengths: ({ isoAngle }, w, h) => ({
    t: Math.min(w * Math.tan((clamp(isoAngle, 0.01, 94) * Math.PI) / 200), h / 2),
  }),
  paint: [
    fillAndStroke('(0.5w, 0) (w, t) (w, h − t) (0.5w, h) (0, h − t) (0, t) Z'),
    shadowOff,
    shade(0.2, '(0.5w, 2t) (w, t) (w, h − t) (0.5w, h) Z'),
    shade(-0.2, '(0.5w, 2t) (0, t) (0, h − t) (0.5w, h) Z'),
  ],
  points: `(0.5, 0) [0.75w, 0.5t] [w, t] [w, t + 0.25(h − 2t)] [w, t + 0.5(h − 2t)] [w, t + 0.75(h − 2t)] [w, h − t]
    [0.75w, h − 0.5t] (0.5, 1) [0.25w, h − 0.5t] [0, h − t]
    [0, t + 0.75(h − 2t)] [0, t + 0.5(h − 2t)] [0, t + 0.25(h − 2t)] [0, t] [0.25w, 0.5t]`,
  handles: [{ at: '(0, t)', set: { isoAngle: ({ y, w }) => clamp((Math.atan(y / w) * 200) / Math.PI, 0, 94) } }],
  properties: { isoAngle: { dispName: 'Angle', min: 0.01, max: 94 } },
}) {}

const CYLINDER = 'M(0, 10) A(0.5w, 10, 0, 0, 1 → w, 10) L(w, h − 10) A(0.5w, 10, 0, 0, 1 → 0, h − 10) Z';

/**
 * The second outline bends its upper arc the other way, along the front of the rim, so the
 * gradient covers the body and leaves the top in the plain fill.
 */
export class qzShapeInfographicCylinder extends drawnShape({
  paint: [
    fillAndStroke(CYLINDER),
    shadowOff,
    ({ c, lengths: { w, h } }) => c.setGradient('#000000', '#ffffff', 0, 0, w, h, 'east', 0.4, 0.4),
    fill('M(0, 10) A(0.5w, 10, 0, 0, 0 → w, 10) L(w, h − 10) A(0.5w, 10, 0, 0, 1 → 0, h − 10) Z'),
    stroke(CYLINDER),
  ],
  points: `(0, 0; 0, 10) (0.5, 0) [w, 10] [w, 10 + 0.25(h − 20)] [w, 10 + 0.5(h − 20)] [w, 10 + 0.75(h − 20)]
    [w, h − 10] (0.5, 1) [0, h − 10] [0, 10 + 0.75(h − 20)] [0, 10 + 0.5(h − 20)] [0, 10 + 0.25(h − 20)]`,
}) {}

/** Panels side by side leave an even gap between them. */
export class qzShapeInfographicParallelogram extends drawnShape({
  defaults: { dx: 10 },
  // X is how far the middle of a side is shifted, half the whole slant of 2X. With dx = 10 the top
  // starts at 20, and the handle there halves its x to get dx back. At w / 2 the panel shrinks to
  // a line.
  lengths: ({ dx }, w) => ({ X: clamp(dx, 0, w / 2) }),
  paint: [fillAndStroke('(0, h) (2X, 0) (w, 0) (w − 2X, h) Z')],
  points: '(0, 1) [2X, 0] [X + 0.5w, 0] (0, 0.5; X, 0) (1, 0) [w − 2X, h] (0, 0.5; w − X, 0) [0.5w − X, h]',
  handles: [{ at: '(2X, 0)', set: { dx: ({ x, w }) => clamp(x, 0, w) / 2 } }],
  properties: { dx: { dispName: 'Slant', min: 0 } },
}) {}

registerFamily('qzgraph.infographic', {
  shadedTriangle: qzShapeInfographicShadedTriangle,
  shadedPyramid: qzShapeInfographicShadedPyramid,
  pyramidStep: qzShapeInfographicPyramidStep,
  shadedCube: qzShapeInfographicShadedCube,
  cylinder: qzShapeInfographicCylinder,
  parallelogram: qzShapeInfographicParallelogram,
});
