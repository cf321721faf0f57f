import { qzPoint } from '../util/qzPoint';
import { qzConnectionConstraint } from './qzConnectionConstraint';

/** Fixed connection points on the outline of a shape, given as fractions of its width and height. */
export const connectionPoints = (...points: [x: number, y: number][]): qzConnectionConstraint[] =>
  points.map(([x, y]) => new qzConnectionConstraint(new qzPoint(x, y), true));
