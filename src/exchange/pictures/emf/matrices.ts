/** Maps (x, y) to (a·x + c·y + e, b·x + d·y + f). */
export type Matrix = [a: number, b: number, c: number, d: number, e: number, f: number];

export const identity = (): Matrix => [1, 0, 0, 1, 0, 0];

/** What the first matrix does, followed by what the second one does. */
export const concat = (m: Matrix, w: Matrix): Matrix => [
  m[0] * w[0] + m[1] * w[2],
  m[0] * w[1] + m[1] * w[3],
  m[2] * w[0] + m[3] * w[2],
  m[2] * w[1] + m[3] * w[3],
  m[4] * w[0] + m[5] * w[2] + w[4],
  m[4] * w[1] + m[5] * w[3] + w[5],
];

/** Null for a matrix that leaves no area. */
export function invert([a, b, c, d, e, f]: Matrix): Matrix | null {
  const area = a * d - b * c;
  if (!area || !Number.isFinite(area)) return null;
  return [d / area, -b / area, -c / area, a / area, (c * f - d * e) / area, (b * e - a * f) / area];
}

export const mapPoint = ([a, b, c, d, e, f]: Matrix, x: number, y: number): [number, number] => [
  a * x + c * y + e,
  b * x + d * y + f,
];
