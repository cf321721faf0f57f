import { clamp, type ShapeHandle } from '../../editor/shapes/drawing';

/** Parts of ellipses, for the families that have some. */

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

export const outerArc = (values: Angles, w: number, h: number) => {
  const { start, middle, end, rx, ry } = getArc(values, w, h);
  return { sx: start[0], sy: start[1], mx: middle[0], my: middle[1], ex: end[0], ey: end[1], rx, ry };
};
export const ARC = 'A(rx, ry, 0, 0, 1 → mx, my) A(rx, ry, 0, 0, 1 → ex, ey)';

/** The inner edge of a ring, whose width "arcWidth" is a part of the radius. */
const innerArc = (values: Angles & { arcWidth: number }, w: number, h: number) => {
  const { start, middle, end, rx, ry } = getArc(values, w, h, 1 - share(values.arcWidth));
  return { sx2: start[0], sy2: start[1], mx2: middle[0], my2: middle[1], ex2: end[0], ey2: end[1], rx2: rx, ry2: ry };
};
export const RING = `M(sx, sy) ${ARC} L(ex2, ey2) A(rx2, ry2, 0, 0, 0 → mx2, my2) A(rx2, ry2, 0, 0, 0 → sx2, sy2) Z`;

type Place = Record<'x' | 'y' | 'w' | 'h', number>;
type Size = Record<'w' | 'h', number>;

/** The part of a turn at which a point lies. */
const getTurn = ({ x, y, w, h }: Place): number => {
  const toUnit = (distance: number, radius: number) => Math.round(100 * clamp(distance / radius, -1, 1)) / 100;
  const turn = Math.atan2(toUnit(x - w / 2, w / 2), -toUnit(y - h / 2, h / 2)) / (2 * Math.PI);
  return turn < 0 ? turn + 1 : turn;
};

export const angleHandles: ShapeHandle<Size>[] = [
  { at: '(sx, sy)', set: { startAngle: getTurn }, isExact: true },
  { at: '(ex, ey)', set: { endAngle: getTurn }, isExact: true },
];
export const angleProperties = {
  startAngle: { dispName: 'Start Angle', min: 0, max: 1 },
  endAngle: { dispName: 'End Angle', min: 0, max: 1 },
};
export const arcPoints = '[sx, sy] [mx, my] [ex, ey]';

/** A part of a ring, whose band takes "arcWidth" of the radius. */
export const ring = {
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
