import { getStroke, type StrokeOptions } from 'perfect-freehand';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { Graph } from '../graph';

/** A curve from one point to the next, as an SVG path writes it and as a stencil does. */
export type Segment = ['M' | 'L', x: number, y: number] | ['Q', x1: number, y1: number, x2: number, y2: number];

const middle = (a: qzPoint, b: qzPoint): qzPoint => new qzPoint((a.x + b.x) / 2, (a.y + b.y) / 2);

/** How far a curve may pass by a point. Where it would pass farther away, a corner is meant. */
const MAX_DEVIATION = 1;

/** A smooth line: curves that lead from middle to middle between the points. */
export function toCurve(points: qzPoint[]): Segment[] {
  const [first, ...others] = points;
  const last = others.pop() ?? first;
  const segments: Segment[] = [['M', first.x, first.y]];
  others.forEach((point, index) => {
    const previous = points[index];
    const next = others[index + 1] ?? last;
    const deviation = Math.hypot(2 * point.x - previous.x - next.x, 2 * point.y - previous.y - next.y) / 8;
    const end = middle(point, next);
    if (deviation > MAX_DEVIATION) segments.push(['L', point.x, point.y]);
    else segments.push(['Q', point.x, point.y, end.x, end.y]);
  });
  segments.push(['L', last.x, last.y]);
  return segments;
}

export const toPath = (segments: Segment[]): string =>
  segments.map(([name, ...values]) => name + values.join(' ')).join('');

/** The outline of a brush stroke, which is thin where the hand is fast. */
export function getOutline(points: qzPoint[], options: StrokeOptions): Segment[] {
  const outline = getStroke(points, options).map(([x, y]) => new qzPoint(x, y));
  return outline.length > 0 ? toCurve([...outline, outline[0]]) : [];
}

/** Leaves out points that are so near to the one before that they only tell how the hand trembles. */
export function thinOut(points: qzPoint[], distance: number): qzPoint[] {
  const kept = points.slice(0, 1);
  for (const point of points.slice(1, -1)) {
    const { x, y } = kept[kept.length - 1];
    if (Math.hypot(point.x - x, point.y - y) >= distance) kept.push(point);
  }
  if (points.length > 1) kept.push(points[points.length - 1]);
  return kept;
}

/** The box around all points of the segments; never without an extent, since the stencil has to fit into it. */
export function getBounds(segments: Segment[]): qzRectangle {
  const values = segments.flatMap(([, ...numbers]) => numbers);
  const xs = values.filter((_value, index) => index % 2 === 0);
  const ys = values.filter((_value, index) => index % 2 === 1);
  const [x, y] = [Math.min(...xs), Math.min(...ys)];
  return new qzRectangle(x, y, Math.max(1, Math.max(...xs) - x), Math.max(1, Math.max(...ys) - y));
}

const round = (value: number, size: number): string => ((value / size) * 100).toFixed(2);

/**
 * Describes a stroke as a shape of its own, which is stretched to its cell. A filled one has the colour of its line, so
 * that both kinds are coloured alike.
 */
export function toStencil(segments: Segment[], bounds: qzRectangle, filled: boolean): string {
  const x = (value: number): string => round(value - bounds.x, bounds.width);
  const y = (value: number): string => round(value - bounds.y, bounds.height);
  const path = segments.map(segment => {
    if (segment[0] !== 'Q')
      return `<${segment[0] === 'M' ? 'move' : 'line'} x="${x(segment[1])}" y="${y(segment[2])}"/>`;
    const [, x1, y1, x2, y2] = segment;
    return `<quad x1="${x(x1)}" y1="${y(y1)}" x2="${x(x2)}" y2="${y(y2)}"/>`;
  });
  const before = filled ? '<fillcolor color="stroke"/>' : '';
  const after = filled ? '<close/></path><fillstroke/>' : '</path><stroke/>';
  return (
    '<shape strokewidth="inherit"><foreground><linecap cap="round"/><linejoin join="round"/>' +
    `${before}<path>${path.join('')}${after}</foreground></shape>`
  );
}

export const toStencilStyle = (stencil: string): string => `shape=stencil(${Graph.compress(stencil)});`;
