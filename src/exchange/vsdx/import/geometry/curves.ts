import type { Shape } from '../sheet/Shape';
import { fromInches, getSize, type Pair, setPen, writeCommand } from './commands';

/** Draws a curve of inches through cubic pieces, each its two control points and its end, and moves the pen. */
export function drawCurves(pieces: readonly (readonly [Pair, Pair, Pair])[], shape: Shape): string {
  const end = pieces.at(-1)?.[2];
  if (end) setPen(shape, fromInches(end, shape));
  return pieces.map(points => writeCommand('curve', ...points.map(point => fromInches(point, shape)))).join('');
}

/** Draws lines through points of inches. */
export function drawLines(points: readonly Pair[], shape: Shape): string {
  const end = points.at(-1);
  if (end) setPen(shape, fromInches(end, shape));
  return points.map(point => writeCommand('line', fromInches(point, shape))).join('');
}

/** Cubic pieces for part of an ellipse: its centre, the ends of its axes from there, and angles between these. */
export function getArcPieces(center: Pair, u: Pair, v: Pair, start: number, sweep: number): [Pair, Pair, Pair][] {
  const count = Math.max(1, Math.ceil(Math.abs(sweep) / (Math.PI / 2) - 1e-9));
  const step = sweep / count;
  const handle = (4 / 3) * Math.tan(step / 4);
  const at = (cos: number, sin: number): Pair => [
    center[0] + u[0] * cos + v[0] * sin,
    center[1] + u[1] * cos + v[1] * sin,
  ];
  return Array.from({ length: count }, (_, i) => {
    const [from, to] = [start + i * step, start + (i + 1) * step];
    const [cos1, sin1, cos2, sin2] = [Math.cos(from), Math.sin(from), Math.cos(to), Math.sin(to)];
    return [
      at(cos1 - handle * sin1, sin1 + handle * cos1),
      at(cos2 + handle * sin2, sin2 - handle * cos2),
      at(cos2, sin2),
    ];
  });
}

/** The points that a formula lists after two flags, which say whether x and y are inches or parts of the size. */
export function readPoints(values: number[], size: number, shape: Shape): Pair[] {
  const [isXInches, isYInches] = values;
  const [right, top] = getSize(shape);
  const points: Pair[] = [];
  for (let i = 2; i + size <= values.length; i += size) {
    points.push([values[i] * (isXInches ? 1 : right), values[i + 1] * (isYInches ? 1 : top)]);
  }
  return points;
}

/** The numbers in the parentheses of a formula. */
export const readNumbers = (formula: string | null): number[] =>
  (/\(([^)]*)\)/.exec(formula ?? '')?.[1] ?? '').split(/[,;]/).map(part => Number.parseFloat(part));
