import { clamp, drawnShape, each, fillAndStroke, shadowOff, stroke } from '../../editor/shapes/drawing';

/** Walls, windows and stairs in plan view. */

const wall = (outline: string, glass = '') =>
  drawnShape({
    defaults: { wallThickness: 10 },
    lengths: ({ wallThickness }) => ({ t: Math.max(0, wallThickness) }),
    paint: [fillAndStroke(outline), stroke(glass)],
    properties: { wallThickness: { dispName: 'Thickness', min: 0, isLength: true } },
  });

const straight = 'rect(0, h/2 − t/2, w, t)';

export class qzFloorplanWall extends wall(straight) {}
export class qzFloorplanWallCorner extends wall('(0, h) (0, 0) (w, 0) (w, t) (t, t) (t, h) Z') {}
export class qzFloorplanWallU extends wall('(0, h) (0, 0) (w, 0) (w, h) (w − t, h) (w − t, t) (t, t) (t, h) Z') {}
/** The inner outline runs the other way round, which leaves the room itself open. */
export class qzFloorplanRoom extends wall(
  '(0, h) (0, 0) (w, 0) (w, h) Z (t, t) (t, h − t) (w − t, h − t) (w − t, t) Z',
) {}
export class qzFloorplanWindow extends wall(straight, 'M(0, h/2) L(w, h/2)') {}

const TREAD = 25;
/** Distances of the edges of the steps, none at the ends. */
const steps = (length: number): { x: number }[] =>
  Array.from({ length: clamp(Math.ceil(length / TREAD) - 1, 0, 1000) }, (_, i) => ({ x: (i + 1) * TREAD }));

/** At least two steps. */
export class qzFloorplanStairs extends drawnShape({
  lengths: (_, w) => ({ W: Math.max(w, 2 * TREAD) }),
  paint: [
    fillAndStroke('rect(0, 0, W, h)'),
    shadowOff,
    each(({ lengths: { W } }) => steps(W), stroke('M(x, 0) L(x, h)')),
    stroke('M(0, h/2) L(W, h/2) M(W − 25, 0) L(W, h/2) L(W − 25, h)'),
  ],
}) {}

/** Two flights beside each other with a square rest at their right end: up on the lower one, back on the upper one. */
export class qzFloorplanStairsRest extends drawnShape({
  lengths: (_, w, h) => {
    const W = Math.max(w, 2 * TREAD, h);
    return { W, R: Math.max(0, W - h / 2) };
  },
  paint: [
    fillAndStroke('rect(0, 0, W, h)'),
    shadowOff,
    // The steps begin at the rest, so that it has its full size.
    each(({ lengths: { R } }) => steps(R), stroke('M(R − x, 0) L(R − x, h)')),
    stroke(`M(R, 0) L(R, h) M(0, h/2) L(R, h/2)
      M(0, 0.75h) L(0.5R + 0.5W, 0.75h) L(0.5R + 0.5W, 0.25h) L(0, 0.25h) M(10, 0.25h − 6) L(0, 0.25h) L(10, 0.25h + 6)`),
  ],
}) {}
