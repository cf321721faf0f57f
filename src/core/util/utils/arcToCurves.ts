const FULL = 2 * Math.PI;

/**
 * An elliptic arc of an SVG path as cubic curves: six numbers for each quarter turn or part of one, in absolute
 * coordinates. Follows the implementation notes of SVG 1.1. Null when a radius is 0: that is a straight line.
 */
export function arcToCurves(
  x0: number,
  y0: number,
  radiusX: number,
  radiusY: number,
  rotation: number,
  largeArcFlag: number | boolean,
  sweepFlag: number | boolean,
  endX: number,
  endY: number,
): number[] | null {
  const x = endX - x0;
  const y = endY - y0;
  if (radiusX === 0 || radiusY === 0) return null;
  if (x === 0 && y === 0) return [];
  const largeArc = Number(largeArcFlag) !== 0;
  const sweep = Number(sweepFlag) !== 0;

  // Half the chord in the frame of the ellipse
  const phi = (rotation * Math.PI) / 180;
  const cos = Math.cos(phi);
  const sin = Math.sin(phi);
  const hx = (cos * -x) / 2 + (sin * -y) / 2;
  const hy = (-sin * -x) / 2 + (cos * -y) / 2;

  // Radii that are too small to reach the end are scaled up; the centre then lies on the chord
  let rx = Math.abs(radiusX);
  let ry = Math.abs(radiusY);
  const lambda = (hx * hx) / (rx * rx) + (hy * hy) / (ry * ry);
  let factor = 0;
  if (lambda > 1) {
    rx *= Math.sqrt(lambda);
    ry *= Math.sqrt(lambda);
  } else {
    factor = Math.sqrt(Math.max(0, 1 / lambda - 1)) * (largeArc === sweep ? -1 : 1);
  }
  const centreX = (factor * rx * hy) / ry;
  const centreY = (-factor * ry * hx) / rx;
  const cx = cos * centreX - sin * centreY + x / 2;
  const cy = sin * centreX + cos * centreY + y / 2;

  const start = Math.atan2((hy - centreY) / ry, (hx - centreX) / rx);
  let turn = (Math.atan2((-hy - centreY) / ry, (-hx - centreX) / rx) - start + FULL) % FULL;
  if (!sweep && turn > 0) turn -= FULL;

  // Rounding must not add a curve to an arc of whole quarter turns
  const count = Math.ceil((Math.abs(turn) * 2) / Math.PI - 1e-9);
  const step = turn / count;
  const handle = ((8 / 3) * Math.sin(step / 4) ** 2) / Math.sin(step / 2);
  const pointAt = (angle: number): [number, number] => [
    cos * rx * Math.cos(angle) - sin * ry * Math.sin(angle) + cx,
    sin * rx * Math.cos(angle) + cos * ry * Math.sin(angle) + cy,
  ];
  const handleAt = (angle: number): [number, number] => [
    -handle * (cos * rx * Math.sin(angle) + sin * ry * Math.cos(angle)),
    -handle * (sin * rx * Math.sin(angle) - cos * ry * Math.cos(angle)),
  ];

  const curves: number[] = [];
  let [controlX, controlY] = handleAt(start);
  for (let i = 1; i <= count; i++) {
    const angle = start + i * step;
    const [px, py] = pointAt(angle);
    const [dx, dy] = handleAt(angle);
    curves.push(controlX + x0, controlY + y0, px - dx + x0, py - dy + y0, px + x0, py + y0);
    controlX = px + dx;
    controlY = py + dy;
  }
  return curves;
}
