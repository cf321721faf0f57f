import svgpath from 'svgpath';
import { type Command, parsePath } from './paths.ts';

type Point = readonly [x: number, y: number];

/** Straight pieces that stand for a curve. */
const PIECES = 24;

const mix = (from: Point, to: Point, part: number): Point => [
  from[0] + (to[0] - from[0]) * part,
  from[1] + (to[1] - from[1]) * part,
];

/** The point of a curve with these control points. */
const getCurvePoint = (points: readonly Point[], part: number): Point =>
  points.length === 1
    ? points[0]
    : getCurvePoint(
        points.slice(1).map((point, i) => mix(points[i], point, part)),
        part,
      );

const withoutArcs = (path: string): Command[] => {
  const text = parsePath(path).map(([letter, ...values]) => letter + values.join(' '));
  return parsePath(svgpath(text.join('')).unarc().abs().round(6).toString());
};

/** The straight lines that a path runs along, and those that stand for its curves. */
function* getLines(path: string): Generator<[from: Point, to: Point]> {
  let [start, current]: Point[] = [
    [0, 0],
    [0, 0],
  ];
  for (const [letter, ...values] of withoutArcs(path)) {
    const points: Point[] = [current];
    for (let i = 0; i < values.length; i += 2) points.push([values[i], values[i + 1]]);
    if (letter === 'Z') points.push(start);
    const end = points[points.length - 1];
    if (letter === 'M') start = end;
    else {
      const pieces = points.length > 2 ? PIECES : 1;
      for (let i = 0; i < pieces; i++) {
        yield [getCurvePoint(points, i / pieces), getCurvePoint(points, (i + 1) / pieces)];
      }
    }
    current = end;
  }
}

/** Where a line crosses the middle line of an axis, by the other coordinate: both ends if it runs along it. */
function getCrossings([from, to]: [Point, Point], axis: 0 | 1, middle: number): number[] {
  const other = 1 - axis;
  const [before, after] = [from[axis] - middle, to[axis] - middle];
  if (before * after > 0) return [];
  if (before === after) return [from[other], to[other]];
  return [from[other] + ((to[other] - from[other]) * before) / (before - after)];
}

/**
 * Where the middle lines of a symbol enter and leave what is drawn of it: at the top, right, bottom and left. A line that
 * runs through a gap between the parts leaves its ends to their outermost points.
 */
export function getMiddlePoints(paths: readonly string[], w: number, h: number): Point[] {
  // What is only a text fills its box.
  const lines = (paths.length > 0 ? paths : [`M0 0H${w}V${h}H0Z`]).flatMap(path => [...getLines(path)]);
  const getEnds = (axis: 0 | 1, middle: number): [first: Point, last: Point] => {
    const other = 1 - axis;
    const crossings = lines
      .flatMap(line => getCrossings(line, axis, middle))
      .map((at): Point => (axis ? [at, middle] : [middle, at]));
    const points = (crossings.length > 0 ? crossings : lines.flat()).toSorted(
      (a, b) => a[other] - b[other] || Math.abs(a[axis] - middle) - Math.abs(b[axis] - middle),
    );
    const last = points[points.length - 1];
    return [points[0], points.find(point => point[other] === last[other])!];
  };
  const [top, bottom] = getEnds(0, w / 2);
  const [left, right] = getEnds(1, h / 2);
  return [top, right, bottom, left];
}
