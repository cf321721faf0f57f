import type { Place } from './places';

/** An end of the edge: from where to where the terminal reaches, whether the edge is at its left, and how high. */
export interface RelationEnd {
  left: number;
  right: number;
  isLeft: boolean;
  y: number;
}

/**
 * Runs out of both terminals horizontally for the length of a segment. Between terminals that face each other the
 * line then takes the direct way; otherwise it goes around them.
 */
export function routeEntityRelation(source: RelationEnd, target: RelationEnd, segment: number): Place[] {
  const stub = ({ left, right, isLeft, y }: RelationEnd): Place => ({
    x: isLeft ? left - segment : right + segment,
    y,
  });
  const from = stub(source);
  const to = stub(target);
  if (source.isLeft === target.isLeft) {
    from.x = to.x = source.isLeft ? Math.min(from.x, to.x) : Math.max(from.x, to.x);
    return [from, to];
  }
  const hasRoom = source.isLeft ? from.x >= to.x : from.x <= to.x;
  if (hasRoom) return [from, to];

  const border = source.isLeft ? source.left : source.right;
  const opposite = source.isLeft ? target.right : target.left;
  if (source.isLeft ? border > opposite : opposite > border) {
    // The vertices are too close for two whole segments, so both ends share the middle.
    from.x = to.x = (border + opposite) / 2;
    return [from, to];
  }
  const middle = (from.y + to.y) / 2;
  return [from, { x: from.x, y: middle }, { x: to.x, y: middle }, to];
}
