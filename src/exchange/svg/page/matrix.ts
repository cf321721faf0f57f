import { parseTransform } from '../style';

/** Maps (x, y) to (ax + cy + e, bx + dy + f). */
export type Matrix = [a: number, b: number, c: number, d: number, e: number, f: number];

export const identity: Matrix = [1, 0, 0, 1, 0, 0];

/** First the inner one, then the outer one. */
export const multiply = ([a, b, c, d, e, f]: Matrix, inner: Matrix): Matrix => [
  a * inner[0] + c * inner[1],
  b * inner[0] + d * inner[1],
  a * inner[2] + c * inner[3],
  b * inner[2] + d * inner[3],
  a * inner[4] + c * inner[5] + e,
  b * inner[4] + d * inner[5] + f,
];

export const apply = ([a, b, c, d, e, f]: Matrix, x: number, y: number): { x: number; y: number } => ({
  x: a * x + c * y + e,
  y: b * x + d * y + f,
});

/** The factor by which a matrix makes lengths grow. */
export const getScale = ([a, b, c, d]: Matrix): number => Math.sqrt(Math.abs(a * d - b * c));

const toRadians = (angle: number): number => (angle * Math.PI) / 180;
const move = (x: number, y = 0): Matrix => [1, 0, 0, 1, x, y];

const steps: Record<string, (values: number[]) => Matrix> = {
  matrix: values => values.slice(0, 6) as Matrix,
  translate: ([x, y]) => move(x, y),
  scale: ([x, y = x]) => [x, 0, 0, y, 0, 0],
  skewX: ([angle]) => [1, 0, Math.tan(toRadians(angle)), 1, 0, 0],
  skewY: ([angle]) => [1, Math.tan(toRadians(angle)), 0, 1, 0, 0],
  rotate([angle, x = 0, y = 0]) {
    const cos = Math.cos(toRadians(angle));
    const sin = Math.sin(toRadians(angle));
    return multiply(multiply(move(x, y), [cos, sin, -sin, cos, 0, 0]), move(-x, -y));
  },
};

/** The matrix of a `transform`; damaged steps change nothing. */
export const toMatrix = (transform: string): Matrix =>
  parseTransform(transform).reduce((result, { type, params }) => {
    const step = Object.hasOwn(steps, type) ? steps[type](params.map(Number.parseFloat)) : identity;
    return step.length === 6 && step.every(Number.isFinite) ? multiply(result, step) : result;
  }, identity);
