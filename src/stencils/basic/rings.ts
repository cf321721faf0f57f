import {
  clamp,
  drawnShape,
  fillAndStroke,
  registerFamily,
  type ShapeHandle,
  stroke,
} from '../../editor/shapes/drawing';

const share = (value: number): number => clamp(value, 0, 1);

interface Angles {
  startAngle: number;
  endAngle: number;
}

/**
 * The start, middle and end of an arc, which is drawn in two parts: one part alone can't be a full turn. Angles are
 * parts of a turn, clockwise from the top. `scale` makes the ellipse smaller than its box.
 */
const getArc = ({ startAngle, endAngle }: Angles, w: number, h: number, scale = 1) => {
  const [start, end] = [share(startAngle), share(endAngle)];
  const span = end - start + (end < start ? 1 : 0);
  const at = (turn: number): [number, number] => [
    w / 2 + Math.sin(2 * Math.PI * turn) * scale * (w / 2),
    h / 2 - Math.cos(2 * Math.PI * turn) * scale * (h / 2),
  ];
  return { start: at(start), middle: at(start + span / 2), end: at(end), rx: (scale * w) / 2, ry: (scale * h) / 2 };
};

const outerArc = (values: Angles, w: number, h: number) => {
  const { start, middle, end, rx, ry } = getArc(values, w, h);
  return { sx: start[0], sy: start[1], mx: middle[0], my: middle[1], ex: end[0], ey: end[1], rx, ry };
};
const ARC = 'A(rx, ry, 0, 0, 1 → mx, my) A(rx, ry, 0, 0, 1 → ex, ey)';

/** The inner edge of a ring, whose width "arcWidth" is a part of the radius. */
const innerArc = (values: Angles & { arcWidth: number }, w: number, h: number) => {
  const { start, middle, end, rx, ry } = getArc(values, w, h, 1 - share(values.arcWidth));
  return { sx2: start[0], sy2: start[1], mx2: middle[0], my2: middle[1], ex2: end[0], ey2: end[1], rx2: rx, ry2: ry };
};
const RING = `M(sx, sy) ${ARC} L(ex2, ey2) A(rx2, ry2, 0, 0, 0 → mx2, my2) A(rx2, ry2, 0, 0, 0 → sx2, sy2) Z`;

type Place = Record<'x' | 'y' | 'w' | 'h', number>;
type Size = Record<'w' | 'h', number>;

/** The part of a turn at which a point lies. */
const getTurn = ({ x, y, w, h }: Place): number => {
  const toUnit = (distance: number, radius: number) => Math.round(100 * clamp(distance / radius, -1, 1)) / 100;
  const turn = Math.atan2(toUnit(x - w / 2, w / 2), -toUnit(y - h / 2, h / 2)) / (2 * Math.PI);
  return turn < 0 ? turn + 1 : turn;
};

const angleHandles: ShapeHandle<Size>[] = [
  { at: '(sx, sy)', set: { startAngle: getTurn }, isExact: true },
  { at: '(ex, ey)', set: { endAngle: getTurn }, isExact: true },
];
const angleProperties = {
  startAngle: { dispName: 'Start Angle', min: 0, max: 1 },
  endAngle: { dispName: 'End Angle', min: 0, max: 1 },
};
const arcPoints = '[sx, sy] [mx, my] [ex, ey]';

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

const ring = {
  defaults: { startAngle: 0.25, endAngle: 0.1, arcWidth: 0.5 },
  lengths: (values: Angles & { arcWidth: number }, w: number, h: number) => ({
    ...outerArc(values, w, h),
    ...innerArc(values, w, h),
    top: share(values.arcWidth) * (h / 2),
  }),
  points: arcPoints,
  handles: [...angleHandles, { at: '(0.5w, top)', set: { arcWidth: ({ y, h }: Place) => share((2 * y) / h) } }],
  properties: { ...angleProperties, arcWidth: { dispName: 'Arc Width', min: 0, max: 1 } },
};

export class qzShapeBasicPartConcEllipse extends drawnShape({ ...ring, paint: [fillAndStroke(RING)] }) {}

/** A part of a ring around a disc. */
export class qzShapeBasicBendingArch extends drawnShape({
  ...ring,
  paint: [fillAndStroke('ellipse(rx − rx2 + 5, ry − ry2 + 5, 2rx2 − 10, 2ry2 − 10)'), fillAndStroke(RING)],
}) {}

export class qzShapeBasicDonut extends drawnShape({
  defaults: { dx: 25 },
  lengths: ({ dx }, w, h) => {
    const t = Math.min(w / 2, h / 2, clamp(dx, 0, w));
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
