/*
 * Draws the symbols of data flow diagrams, each described by lengths worked out from the size of
 * the cell, paint steps that use them, and connection points. Shapes whose form depends on the
 * proportions of the box also adapt their points or label, so that these stay on the outline.
 */
import {
  drawnShape,
  fill,
  fillAndStroke,
  registerFamily,
  setAlpha,
  setFill,
  shadowOff,
  stroke,
} from '../editor/shapes/drawing';

/** A capsule in the middle of its box. */
export class qzShapeDFDStart extends drawnShape({
  // Half the shorter side: a box of 100 by 40 gives r = 20 and fills its height, one of 40 by 100
  // becomes a circle between y = 30 and y = 70.
  lengths: (_, w, h) => ({ r: Math.min(w, h) / 2 }),
  paint: [
    fillAndStroke(`M(w − r, h/2 − r) A(r, r, 0, 0, 1 → w, h/2) A(r, r, 0, 0, 1 → w − r, h/2 + r)
      L(r, h/2 + r) A(r, r, 0, 0, 1 → 0, h/2) A(r, r, 0, 0, 1 → r, h/2 − r) Z`),
  ],
  // The factors 0.293 and 0.707 put points at 45 degrees on the round ends, as 1 − 0.707 = 0.293.
  // The quarter points come in once the straight edges are long enough.
  points: ({ w, h }) => `(0, 0.5) (0.5, 0.5; 0, −r) (1, 0.5) (0.5, 0.5; 0, r)
    [0.293r, h/2 − 0.707r] [w − 0.293r, h/2 − 0.707r] [w − 0.293r, h/2 + 0.707r] [0.293r, h/2 + 0.707r]
    ${w >= 4 * h ? '(0.25, 0) (0.75, 0) (0.75, 1) (0.25, 1)' : ''}`,
}) {}

export class qzShapeDFDArchive extends drawnShape({
  paint: [fillAndStroke('(0, 0) (w, 0) (0.5w, h) Z'), shadowOff, stroke('M(0.1w, 0.2h) L(0.9w, 0.2h)')],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (0.875, 0.25) (0.75, 0.5) (0.625, 0.75)
    (0.5, 1) (0.375, 0.75) (0.25, 0.5) (0.125, 0.25)`,
}) {}

export class qzShapeDFDCheck2 extends drawnShape({
  // With s at most half the width, w − 2s can't fall below 0, so the tip of the inner line stays
  // in the box.
  lengths: (_, w, h) => ({ s: Math.min(w, h) / 2 }),
  paint: [
    fillAndStroke('(0, 0.5h) (s, 0) (w − s, 0) (w, 0.5h) (w − s, h) (s, h) Z'),
    shadowOff,
    stroke('M(w − s, 0) L(w − 2s, 0.5h) L(w − s, h)'),
  ],
  // A short one has no room beside the line
  label: ({ s, w }) => [0, w > 3 * s ? 2 * s : 0, 0, 0],
  // When w ≤ h, s is w/2 and the corners meet at the middle of the edge, which has its point
  // already.
  points: ({ w, h, s }) => `(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)
    [s/2, h/4] [w − s/2, h/4] [s/2, 0.75h] [w − s/2, 0.75h]
    ${w > h ? '[s, 0] [w − s, 0] [s, h] [w − s, h]' : ''}
    ${4 * s <= w ? '(0.25, 0) (0.75, 0) (0.25, 1) (0.75, 1)' : ''}`,
}) {}

/** Open on its right side, with a column for an identifier. */
export class qzShapeDFDDataStoreID extends drawnShape({
  lengths: (_, w) => ({ d: Math.min(30, w) }),
  paint: [fillAndStroke('M(w, h) L(0, h) L(0, 0) L(w, 0)'), shadowOff, stroke('M(d, 0) L(d, h)')],
}) {}

/**
 * The outline is stroked a second time after the half-transparent shading, which would otherwise
 * lie over its inner edge. The alpha has to be set back from `opacity`, a percentage, before that.
 */
const blockOutline = '(0, 0) (w − 10, 0) (w, 10) (w, h) (10, h) (0, h − 10) Z';

/** A block seen from its lower right. */
export class qzShapeDFDExternalEntity extends drawnShape({
  defaults: { opacity: 100 },
  paint: [
    fillAndStroke(blockOutline),
    shadowOff,
    setFill('#000000'),
    setAlpha(0.5),
    fill('(0, 0) (w − 10, 0) (w, 10) (10, 10) (10, h) (0, h − 10) Z'),
    pen => setAlpha(pen.values.opacity / 100)(pen),
    stroke(blockOutline, 'M(10, h) L(10, 10) L(w, 10) M(0, 0) L(10, 10)'),
  ],
  points: `(0, 0) [0.25(w − 10), 0] [0.5(w − 10), 0] [0.75(w − 10), 0] [w − 10, 0]
    [10, h] [0.25(w − 10) + 10, h] [0.5(w − 10) + 10, h] [0.75(w − 10) + 10, h] (1, 1)
    [w, 10] [w, 10 + 0.25(h − 10)] [w, 10 + 0.5(h − 10)] [w, 10 + 0.75(h − 10)]
    [0, 0.25(h − 10)] [0, 0.5(h − 10)] [0, 0.75(h − 10)] [0, h − 10]`,
}) {}

/** A band whose ends bulge outwards. */
export class qzShapeDFDLoop extends drawnShape({
  // For a box of 100 by 50, r is 40: the arcs start 10 from the sides and bulge by about 8.8, so
  // they stay inside.
  lengths: (_, w, h) => ({ r: 0.8 * Math.min(w, h) }),
  paint: [
    fillAndStroke(`M(w − 0.25r, 0) A(r, r, 0, 0, 1 → w − 0.25r, h)
      L(0.25r, h) A(r, r, 0, 0, 1 → 0.25r, 0) Z`),
  ],
  points: '[w − 0.25r, 0] [w − 0.25r, h] [0.25r, 0] [0.25r, h] (0.5, 0) (0.5, 1)',
}) {}

registerFamily('qzgraph.dfd', {
  start: qzShapeDFDStart,
  archive: qzShapeDFDArchive,
  check2: qzShapeDFDCheck2,
  dataStoreID: qzShapeDFDDataStoreID,
  externalEntity: qzShapeDFDExternalEntity,
  loop: qzShapeDFDLoop,
});
