import { parsePath, valueCounts } from './parsePath';

export interface PathPoint {
  x: number;
  y: number;
}

export interface ArcParameters {
  rx: number;
  ry: number;
  /** The turn of the ellipse in radians. */
  phi: number;
  largeArc: boolean;
  sweep: boolean;
}

/** A piece of a path in absolute coordinates. `controls` has one point for quadratic and two for cubic curves. */
interface PathSegment {
  type: 'move' | 'line' | 'curve' | 'arc' | 'close';
  start: PathPoint;
  end: PathPoint;
  controls: PathPoint[];
  arc?: ArcParameters;
}

const mirror = (point: PathPoint, centre: PathPoint): PathPoint => ({
  x: 2 * centre.x - point.x,
  y: 2 * centre.y - point.y,
});

/** The pieces of a path, one for each command. As in browsers, a damaged path ends at its first fault. */
export function* walkPath(d: string): Generator<PathSegment> {
  let current: PathPoint = { x: 0, y: 0 };
  let start = current;
  /** The last control point, and the kind of curve that it belongs to. */
  let control: PathPoint | null = null;
  let previous = '';
  for (const { type, relative, values } of parsePath(d)) {
    const letter = type.toUpperCase();
    if (values.length < valueCounts[letter]) return;
    const origin = relative ? current : { x: 0, y: 0 };
    const at = (index: number): PathPoint => ({ x: origin.x + values[index], y: origin.y + values[index + 1] });
    const segment: PathSegment = { type: 'line', start: current, end: current, controls: [] };
    switch (letter) {
      case 'M':
        segment.type = 'move';
        segment.end = at(0);
        start = segment.end;
        break;
      case 'L':
        segment.end = at(0);
        break;
      case 'H':
        segment.end = { x: origin.x + values[0], y: current.y };
        break;
      case 'V':
        segment.end = { x: current.x, y: origin.y + values[0] };
        break;
      case 'C':
        segment.controls = [at(0), at(2)];
        segment.end = at(4);
        break;
      case 'S':
        segment.controls = [control && 'CS'.includes(previous) ? mirror(control, current) : current, at(0)];
        segment.end = at(2);
        break;
      case 'Q':
        segment.controls = [at(0)];
        segment.end = at(2);
        break;
      case 'T':
        segment.controls = [control && 'QT'.includes(previous) ? mirror(control, current) : current];
        segment.end = at(0);
        break;
      case 'A': {
        const [rx, ry, angle, largeArc, sweep] = values;
        segment.type = 'arc';
        segment.arc = {
          rx: Math.abs(rx),
          ry: Math.abs(ry),
          phi: (angle * Math.PI) / 180,
          largeArc: largeArc !== 0,
          sweep: sweep !== 0,
        };
        segment.end = at(5);
        break;
      }
      default:
        segment.type = 'close';
        segment.end = start;
    }
    if (segment.controls.length) segment.type = 'curve';
    control = segment.controls.at(-1) ?? null;
    previous = letter;
    current = segment.end;
    yield segment;
  }
}
