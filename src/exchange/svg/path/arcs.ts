/*
 * Widens a box by an elliptical arc. arcBoundingBox takes in both ends, turns the arc's end points
 * and flags into a centre, a first angle and a signed turn, then tests the four angles where the
 * ellipse reaches furthest and adds the points that the arc really passes.
 */
import { type BBox, updateBBox } from './BBox';
import type { ArcParameters, PathPoint } from './walkPath';

interface Ellipse {
  center: PathPoint;
  rx: number;
  ry: number;
  phi: number;
}

const FULL_TURN = 2 * Math.PI;

const normalizeAngle = (angle: number): number => {
  const rest = angle % FULL_TURN;
  return rest < 0 ? rest + FULL_TURN : rest;
};

/** Turns a vector into the ellipse's own axes. */
const toOwnAxes = (dx: number, dy: number, phi: number): [number, number] => {
  const cos = Math.cos(phi);
  const sin = Math.sin(phi);
  return [cos * dx + sin * dy, -sin * dx + cos * dy];
};

/** Radii that are too small for the distance of the ends grow until they reach. */
function computeArcCenter(start: PathPoint, end: PathPoint, arc: ArcParameters): Ellipse {
  const { phi, largeArc, sweep } = arc;
  const [x1, y1] = toOwnAxes((start.x - end.x) / 2, (start.y - end.y) / 2, phi);
  // For "A1 1" from (0,0) to (10,0), x1 is -5 and y1 is 0, so growth is 5 and both radii become 5.
  const growth = Math.max(1, Math.sqrt((x1 / arc.rx) ** 2 + (y1 / arc.ry) ** 2));
  const rx = arc.rx * growth;
  const ry = arc.ry * growth;
  const denominator = (rx * y1) ** 2 + (ry * x1) ** 2;
  const rest = denominator === 0 ? 0 : Math.max(0, ((rx * ry) ** 2 - denominator) / denominator);
  // Two ellipses of this size can pass through both ends; the flags choose between their centres
  // by this sign.
  const factor = Math.sqrt(rest) * (largeArc === sweep ? -1 : 1);
  const [dx, dy] = toOwnAxes((factor * rx * y1) / ry, (-factor * ry * x1) / rx, -phi);
  return { center: { x: dx + (start.x + end.x) / 2, y: dy + (start.y + end.y) / 2 }, rx, ry, phi };
}

function computeArcAngles(start: PathPoint, end: PathPoint, ellipse: Ellipse, sweep: boolean): [number, number] {
  const { center, rx, ry, phi } = ellipse;
  const getAngle = ({ x, y }: PathPoint): number => {
    const [u, v] = toOwnAxes(x - center.x, y - center.y, phi);
    return Math.atan2(v / ry, u / rx);
  };
  const first = getAngle(start);
  const delta = getAngle(end) - first;
  // The difference of two atan2 angles may have either sign, so a full turn is added or taken to
  // make it run the way of the sweep.
  if (sweep && delta < 0) return [first, delta + FULL_TURN];
  return [first, !sweep && delta > 0 ? delta - FULL_TURN : delta];
}

function isAngleInArc(angle: number, start: number, delta: number): boolean {
  // Measured from the start in the direction of travel: with start π and delta π, the angle 3π/2
  // has passed π/2 and counts, while π/2 has passed 3π/2 and does not.
  const passed = normalizeAngle(delta >= 0 ? angle - start : start - angle);
  return passed <= Math.abs(delta);
}

const evalEllipseAt = (angle: number, { center, rx, ry, phi }: Ellipse): PathPoint => {
  const [dx, dy] = toOwnAxes(rx * Math.cos(angle), ry * Math.sin(angle), -phi);
  return { x: center.x + dx, y: center.y + dy };
};

export function arcBoundingBox(box: BBox, start: PathPoint, end: PathPoint, arc: ArcParameters): void {
  updateBBox(box, start);
  updateBBox(box, end);
  // A zero radius makes the arc a straight line, so the ends suffice; leaving here also avoids
  // dividing by zero.
  if (arc.rx === 0 || arc.ry === 0 || (start.x === end.x && start.y === end.y)) return;
  const ellipse = computeArcCenter(start, end, arc);
  const [first, delta] = computeArcAngles(start, end, ellipse, arc.sweep);
  // Where a turned ellipse reaches furthest right and down, and the points on the opposite side.
  const right = Math.atan2(-ellipse.ry * Math.sin(ellipse.phi), ellipse.rx * Math.cos(ellipse.phi));
  const down = Math.atan2(ellipse.ry * Math.cos(ellipse.phi), ellipse.rx * Math.sin(ellipse.phi));
  for (const angle of [right, right + Math.PI, down, down + Math.PI]) {
    if (isAngleInArc(angle, first, delta)) updateBBox(box, evalEllipseAt(angle, ellipse));
  }
}
