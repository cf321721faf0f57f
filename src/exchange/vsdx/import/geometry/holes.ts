/*
 * Splits the text of a path into figures, finds which lie in others, and writes the path again
 * with some of them reversed. Directions alternate with depth, measured against the largest figure
 * around. Paths with fewer than two figures, or with commands before the first move, come back
 * unchanged.
 */
import { type Pair, writeCommand } from './commands';

/** A command of a path: its control points and its end. */
interface Step {
  name: string;
  points: Pair[];
}

/**
 * A command has to be named here to be kept when a path is rewritten.
 */
const command = /<(move|line|curve|quad|close)\b([^>]*)\/>/g;
const number = /\b([xy])\d?="([^"]*)"/g;

/**
 * Numbers are paired in the order they stand, so each x must come right before its y; a close has
 * no points.
 */
const readStep = ([, name, attributes]: RegExpExecArray): Step => {
  const values = [...attributes.matchAll(number)].map(([, , value]) => Number(value));
  return { name, points: values.flatMap((x, i): Pair[] => (i % 2 ? [] : [[x, values[i + 1]]])) };
};

/**
 * Control points of curves count as corners too, so areas and insides are those of a rough
 * polygon.
 */
const getCorners = (figure: Step[]): Pair[] => figure.flatMap(({ points }) => points);

/** Positive for figures that are drawn clockwise. */
const getArea = (corners: Pair[]): number =>
  corners.reduce((sum, [x, y], i) => {
    // The last corner joins the first. The sum is twice the area: a clockwise square of 100 by 100
    // gives 20000.
    const [nextX, nextY] = corners[(i + 1) % corners.length];
    return sum + x * nextY - nextX * y;
  }, 0);

const isInside = ([x, y]: Pair, corners: Pair[]): boolean =>
  corners.filter(([x1, y1], i) => {
    const [x2, y2] = corners[(i + 1) % corners.length];
    // The first comparison skips level edges, so the division never has a zero below it.
    return y1 > y !== y2 > y && x < x1 + ((y - y1) / (y2 - y1)) * (x2 - x1);
  }).length %
    2 ===
  1;

function reverse(figure: Step[]): Step[] {
  const steps = figure.filter(({ name }) => name !== 'close');
  const ends = steps.map(({ points }) => points.at(-1)!);
  // Each step now ends where the one before it ended: move A, curve P Q B becomes move B, curve Q
  // P A.
  const back = steps.slice(1).map(({ name, points }, i) => ({
    name,
    points: [...points.slice(0, -1).reverse(), ends[i]],
  }));
  const start = { name: 'move', points: [ends.at(-1)!] };
  return [start, ...back.reverse(), ...figure.filter(({ name }) => name === 'close')];
}

const write = ({ name, points }: Step): string => writeCommand(name, ...points);

/**
 * Draws figures that lie in others the other way round. Foreign shapes leave them out of their area, while stencils fill
 * all that runs in one direction.
 */
export function cutHoles(path: string): string {
  const figures: Step[][] = [];
  for (const match of path.matchAll(command)) {
    const step = readStep(match);
    if (step.name === 'move' || !figures.length) figures.push([]);
    figures.at(-1)!.push(step);
  }
  if (figures.length < 2 || figures.some(([{ name }]) => name !== 'move')) return path;
  const outlines = figures.map(getCorners);
  const areas = outlines.map(getArea);
  return figures
    .flatMap((figure, index) => {
      // Only the first corner is tested, so figures are taken not to cross.
      const around = areas.filter((_, other) => other !== index && isInside(outlines[index][0], outlines[other]));
      const outermost = around.reduce((largest, area) => (Math.abs(area) > Math.abs(largest) ? area : largest), 0);
      const isTurned = areas[index] > 0 !== outermost > 0;
      // At odd depth a figure must run against the outermost one, at even depth along with it.
      return around.length && isTurned !== (around.length % 2 === 1) ? reverse(figure) : figure;
    })
    .map(write)
    .join('');
}
