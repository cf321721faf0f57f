/*
 * Draws a pie, an arc, parts of rings, a donut and a disc above a panel. The figures that are cut
 * by angles take their lengths, handles, properties and points from the shared arcs module, whose
 * ARC and RING texts rely on exactly those lengths. The other two derive their own.
 */
import { clamp, drawnShape, fillAndStroke, registerFamily, stroke } from '../../editor/shapes/drawing';
import { ARC, angleHandles, angleProperties, arcPoints, outerArc, RING, ring } from '../parts/arcs';

export class qzShapeBasicPie extends drawnShape({
  defaults: { startAngle: 0.2, endAngle: 0.9 },
  lengths: outerArc,
  paint: [fillAndStroke(`M(rx, ry) L(sx, sy) ${ARC} Z`)],
  points: `(0.5, 0.5) ${arcPoints}`,
  handles: angleHandles,
  properties: angleProperties,
}) {}

export class qzShapeBasicArc extends drawnShape({
  defaults: { startAngle: 0.3, endAngle: 0.1 },
  lengths: outerArc,
  paint: [stroke(`M(sx, sy) ${ARC}`)],
  points: arcPoints,
  handles: angleHandles,
  properties: angleProperties,
}) {}

export class qzShapeBasicPartConcEllipse extends drawnShape({ ...ring, paint: [fillAndStroke(RING)] }) {}

/** A part of a ring around a disc. */
export class qzShapeBasicBendingArch extends drawnShape({
  ...ring,
  paint: [fillAndStroke('ellipse(rx − rx2 + 5, ry − ry2 + 5, 2rx2 − 10, 2ry2 − 10)'), fillAndStroke(RING)],
}) {}

/**
 * Each ellipse consists of four quarters, because an SVG arc that ends where it starts draws
 * nothing. The inner one runs the other way round and so leaves the hole.
 */
export class qzShapeBasicDonut extends drawnShape({
  defaults: { dx: 25 },
  lengths: ({ dx }, w, h) => {
    const t = Math.min(w / 2, h / 2, clamp(dx, 0, w));
    // The ring is equally thick on both axes: for a box of 100 by 60 and t 25, the inner radii are
    // 25 and 5. At half the smaller side the hole closes.
    return { t, rx: w / 2, ry: h / 2, rx2: w / 2 - t, ry2: h / 2 - t };
  },
  paint: [
    fillAndStroke(`M(0, ry) A(rx, ry, 0, 0, 1 → rx, 0) A(rx, ry, 0, 0, 1 → w, ry)
      A(rx, ry, 0, 0, 1 → rx, h) A(rx, ry, 0, 0, 1 → 0, ry) Z
      M(rx, t) A(rx2, ry2, 0, 0, 0 → t, ry) A(rx2, ry2, 0, 0, 0 → rx, h − t)
      A(rx2, ry2, 0, 0, 0 → w − t, ry) A(rx2, ry2, 0, 0, 0 → rx, t) Z`),
  ],
  points: '(0.5, 0) (0.855, 0.145) (1, 0.5) (0.855, 0.855) (0.5, 1) (0.145, 0.855) (0, 0.5) (0.145, 0.145)',
  handles: [{ at: '(t, ry)', set: { dx: ({ x, w, h }) => clamp(x, 0, Math.min(w, h) / 2) } }],
  properties: { dx: { dispName: 'Ring Width', min: 0 } },
}) {}

/** A disc for a number, and a panel below that leaves a gap around it. */
export class qzShapeBasicNumEntryVert extends drawnShape({
  defaults: { dy: 25 },
  // The notch has the disc's centre and a radius 5 larger, so the disc must leave 5 on either side
  // and 5 below. A box of 100 by 40 with dy 50 gives min(50, 90, 35) = 35; the outer maximum keeps
  // d from going negative in tiny boxes.
  lengths: ({ dy }, w, h) => ({ d: Math.max(0, Math.min(clamp(dy, 0, w), w - 10, h - 5)) }),
  paint: [
    fillAndStroke('ellipse(0.5w − 0.5d, 0, d, d)'),
    fillAndStroke(`M(0, 0.5d) L(0.5w − 0.5d − 5, 0.5d) A(0.5d + 5, 0.5d + 5, 0, 0, 0 → 0.5w + 0.5d + 5, 0.5d)
      L(w, 0.5d) L(w, h) L(0, h) Z`),
  ],
  points: '(0.5, 0) [w, 0.5d] (1, 1) (0.5, 1) (0, 1) [0, 0.5d]',
  handles: [{ at: '(0.5w, d)', set: { dy: ({ y, w, h }) => clamp(y, 0, Math.min(w - 10, h - 5)) } }],
  properties: { dy: { dispName: 'Disc Size', min: 0 } },
}) {}

registerFamily('qzgraph.basic', {
  donut: qzShapeBasicDonut,
  pie: qzShapeBasicPie,
  arc: qzShapeBasicArc,
  partConcEllipse: qzShapeBasicPartConcEllipse,
  bending_arch: qzShapeBasicBendingArch,
  num_entry_vert: qzShapeBasicNumEntryVert,
});
