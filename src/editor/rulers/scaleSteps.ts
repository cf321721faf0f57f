import { qzConstants } from '../../core/util/qzConstants';

const { POINTS, MILLIMETERS, METERS, INCHES, PIXELS_PER_MM, PIXELS_PER_INCH } = qzConstants;

interface Unit {
  /** Pixels of the diagram in one of it. */
  pixels: number;
  /** Digits behind the point. */
  digits: number;
  /** Distance on the screen that the numbers need. */
  room: number;
}

const points: Unit = { pixels: 1, digits: 0, room: 50 };
const units: Record<number, Unit> = {
  [POINTS]: points,
  [MILLIMETERS]: { pixels: PIXELS_PER_MM, digits: 1, room: 50 },
  [METERS]: { pixels: PIXELS_PER_MM * 1000, digits: 4, room: 60 },
  [INCHES]: { pixels: PIXELS_PER_INCH, digits: 2, room: 50 },
};

const getUnit = (unit: number): Unit => units[unit] ?? points;

/** A distance in pixels as a number of units. */
export function formatLength(pixels: number, unit: number): string {
  const { pixels: size, digits } = getUnit(unit);
  const text = (pixels / size).toFixed(digits);
  // Nothing is left of zero
  return Number(text) === 0 ? text.replace('-', '') : text;
}

/** Pixels of the diagram between two numbers on a ruler: 1, 2 or 5 units, or tens, hundreds or tenths of these. */
export function getScaleStep(unit: number, scale: number): number {
  const { pixels, room } = getUnit(unit);
  const least = room / (pixels * scale);
  const power = 10 ** Math.floor(Math.log10(least));
  const factor = [1, 2, 5, 10].find(candidate => candidate * power >= least) ?? 10;
  return factor * power * pixels;
}
