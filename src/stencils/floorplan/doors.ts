/*
 * Draws doors and windows whose paint steps use path texts in terms of w, h and the names that
 * `lengths` returns. Where a leaf or panel can be moved, one factory turns the stored share dx
 * into a distance before painting, and its handle turns the dragged place back into a share. The
 * folding doors triple the stroke width before their panels are drawn. The garden window computes
 * its corners in code, since their number depends on the panes.
 */
import { defaults } from '../../core/compose';
import {
  apart,
  clamp,
  dash,
  drawnShape,
  fillAndStroke,
  type Lengths,
  type Step,
  stroke,
} from '../../editor/shapes/drawing';

/**
 * Doors and windows in plan view. Frames, posts and panels have fixed sizes; only what runs along the wall grows.
 */

const frame = fillAndStroke('rect(0, 0, w, 5)');

/**
 * The leaf hangs at (0, 5) and is as long as the opening is wide, so the drawing reaches down to 5
 * + w whatever h is: with w = 80 the leaf ends at y = 85.
 */
export class qzFloorplanDoorLeft extends drawnShape({
  paint: [frame, stroke('M(w, 5) A(w, w, 0, 1 → 0, 5 + w) L(0, 5)')],
}) {}

export class qzFloorplanDoorRight extends drawnShape({
  paint: [frame, stroke('M(0, 5) A(w, w, 0, 0 → w, 5 + w) L(w, 5)')],
}) {}

export class qzFloorplanDoorDouble extends drawnShape({
  paint: [
    frame,
    stroke(`M(w/2, 0) L(w/2, 5) A(w/2, w/2, 0, 1 → 0, 5 + w/2) L(0, 5)
      M(w/2, 5) A(w/2, w/2, 0, 0 → w, 5 + w/2) L(w, 5)`),
  ],
}) {}

/** A door with a place along the wall that users move: where leaves meet, or how far a panel is open. */
const movable = (share: number, paint: Step[], place = 'h/2', limit = (x: number, _w: number): number => x) =>
  drawnShape({
    defaults: { dx: share, strokeWidth: 1 },
    // The share becomes a distance here, so a door keeps its proportions when it is resized: 0.25
    // at w = 200 gives 50. `limit` comes last and may keep the place off the posts. The handle
    // divides by w again and falls back to 0 when there is no width.
    lengths: ({ dx }, w): Lengths & { dx: number } => ({ dx: limit(w * clamp(dx, 0, 1), w) }),
    paint,
    handles: [{ at: `(dx, ${place})`, set: { dx: ({ x, w }) => (w > 0 ? clamp(x / w, 0, 1) : 0) } }],
    properties: { dx: { dispName: 'Position', min: 0, max: 1 } },
  });

export class qzFloorplanDoorUneven extends movable(
  0.25,
  [
    frame,
    stroke(`M(dx, 0) L(dx, 5) A(dx, dx, 0, 1 → 0, 5 + dx) L(0, 5)
      M(dx, 5) A(w − dx, w − dx, 0, 0 → w, 5 + w − dx) L(w, 5)`),
  ],
  '2.5',
) {}

/** The left leaf opens upwards and the right one downwards. */
export class qzFloorplanDoorOpposing extends movable(
  0.5,
  [
    fillAndStroke('rect(0, dx, w, 5)'),
    stroke(`M(dx, dx) L(dx, dx + 5) A(dx, dx, 0, 0 → 0, 0) L(0, dx)
      M(dx, dx + 5) A(w − dx, w − dx, 0, 0 → w, 5 + w) L(w, dx + 5)`),
  ],
  'dx + 2.5',
) {}

export class qzFloorplanDoorDoubleAction extends drawnShape({
  paint: [
    fillAndStroke('rect(0, h/2 − 2.5, w, 5)'),
    stroke('M(w, h/2 + 2.5) A(w, w, 0, 1 → 0, h/2 + 2.5 + w) L(0, h/2 + 2.5)'),
    apart(dash, stroke('M(w, h/2 − 2.5) A(w, w, 0, 0 → 0, h/2 − 2.5 − w) L(0, h/2 − 2.5)')),
  ],
}) {}

const posts = fillAndStroke('rect(0, h/2 − 5, 5, 10) rect(w − 5, h/2 − 5, 5, 10)');

/**
 * The left post moves with dx, so the fixed `posts` can't be used. The panel is as long as the
 * opening it has left: with w = 100 and dx = 70 both measure 30.
 */
export class qzFloorplanDoorPocket extends movable(0.5, [
  fillAndStroke('rect(dx, h/2 − 5, 5, 10) rect(w − 5, h/2 − 5, 5, 10) rect(0, h/2 − 2.5, w − dx, 5)'),
]) {}

/**
 * Each panel is w/2 − dx long, half of the opening: with w = 200 and dx = 50 they cover 0 to 50
 * and 150 to 200.
 */
export class qzFloorplanDoorDoublePocket extends movable(0.25, [
  fillAndStroke(`rect(dx, h/2 − 5, 5, 10) rect(w − dx − 5, h/2 − 5, 5, 10)
    rect(0, h/2 − 2.5, w/2 − dx, 5) rect(w/2 + dx, h/2 − 2.5, w/2 − dx, 5)`),
]) {}

export class qzFloorplanDoorBypass extends movable(0.4, [
  posts,
  fillAndStroke('rect(0, h/2, w/2, 5) rect(dx, h/2 − 5, w/2, 5)'),
]) {}

export class qzFloorplanDoorSlidingGlass extends movable(0.4, [
  posts,
  fillAndStroke('rect(0, h/2, w/2, 2) rect(dx, h/2 − 2, w/2, 2)'),
]) {}

/** Folded panels are thick lines. */
const panelWidth: Step = ({ c, values }) => c.setStrokeWidth(3 * values.strokeWidth);

export class qzFloorplanDoorBifold extends movable(
  0.3,
  [
    fillAndStroke('rect(0, h − 10, 5, 10) rect(w − 5, h − 10, 5, 10)'),
    panelWidth,
    pen => {
      const { dx } = pen.lengths;
      // At least 5 keeps a fully folded panel upright beside its post instead of running back
      // through it; dx = 60 gives a = 30 and b = 60. The lengths go into a copy of the pen, so the
      // shape's own stay as they are.
      const lengths = { ...pen.lengths, a: Math.max(dx / 2, 5), b: Math.max(dx, 5) };
      stroke(`M(5, h − 10) L(a, 0) L(b, h − 10) M(w − 5, h − 10) L(w − a, 0) L(w − b, h − 10)`)({ ...pen, lengths });
    },
  ],
  'h − 10',
) {}

/**
 * The corners lie at 10, 30, 50, 70 and 90 percent of the way from 5 to dx: dx = 105 puts them at
 * 15, 35, 55, 75 and 95. The limit keeps dx between the inner sides of the posts.
 */
export class qzFloorplanDoorAccordion extends movable(
  0.6,
  [
    posts,
    panelWidth,
    stroke(`M(5, h/2) L(4.5 + 0.1dx, 0) L(3.5 + 0.3dx, h) L(2.5 + 0.5dx, 0) L(1.5 + 0.7dx, h)
      L(0.5 + 0.9dx, 0) L(dx, h/2)`),
  ],
  'h/2',
  (x, w) => Math.min(Math.max(x, 5), w - 5),
) {}

for (const door of [qzFloorplanDoorBifold, qzFloorplanDoorAccordion]) defaults(door, { overhang: 3 });

export class qzFloorplanWindowGlider extends movable(0.4, [
  fillAndStroke('rect(0, h/2 − 5, w, 10) rect(0, h/2, w/2, 1) rect(dx, h/2 − 1, w/2, 1)'),
]) {}

const MOST_PANES = 20;

/** A window that stands out of the wall. The bars between its panes hang from the front. */
export class qzFloorplanWindowGarden extends drawnShape({
  defaults: { windowPanes: '4' },
  paint: [
    fillAndStroke('rect(0, h − 10, 5, 10) rect(w − 5, h − 10, 5, 10)'),
    ({ c, lengths: { w, h }, values }) => {
      // The style holds text, hence the conversion. Below two panes, or with text that isn't a
      // number, the loop doesn't run and one opening remains.
      const panes = Math.min(Number(values.windowPanes), MOST_PANES);
      // The sides take 7 each and every bar 2. With w = 100 and 4 panes, 20 remain for each pane,
      // and the bars lie at 71 to 73, 49 to 51 and 27 to 29.
      const pane = (w - 14 - 2 * (panes - 1)) / panes;
      // Frame and bars are one closed outline. It goes round the outside first, then back along
      // the inner edge from right to left, so the bars must be added in that order.
      const corners = [5, h, 5, 0, w - 5, 0, w - 5, h, w - 7, h, w - 7, 2];
      for (let i = 1; i < panes; i++) {
        const x = w - 7 - i * pane - 2 * (i - 1);
        corners.push(x, 2, x, h, x - 2, h, x - 2, 2);
      }
      corners.push(7, 2, 7, h);
      c.begin();
      c.moveTo(corners[0], corners[1]);
      for (let i = 2; i < corners.length; i += 2) c.lineTo(corners[i], corners[i + 1]);
      c.close();
      c.fillAndStroke();
    },
  ],
  properties: { windowPanes: { dispName: 'Panes', type: 'int', min: 1, max: MOST_PANES, defVal: 4 } },
}) {}
