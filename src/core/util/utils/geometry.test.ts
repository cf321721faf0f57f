/*
 * Checks the plane geometry through `qzUtils` with shapes small enough to work out by hand. The
 * cases lie mostly at the edges: touching or empty rectangles, collinear points, parallel
 * segments, radii that are too small. As y grows downwards, a negative y is above the start.
 */
import { describe, expect, test } from 'vitest';
import { qzCellState } from '../../view/qzCellState';
import { qzConstants as k } from '../qzConstants';
import { qzPoint } from '../qzPoint';
import { qzRectangle } from '../qzRectangle';
import { qzUtils } from '../qzUtils';

const styled = (style: object): qzCellState => Object.assign(new qzCellState(), { style });

test('arcs become curves that end exactly where the arc does', () => {
  // Takes the last two of the six numbers of a curve, its end point. Adding 0 turns -0 into 0,
  // which `toEqual` tells apart.
  const end = (curves: number[] | null, index: number): number[] =>
    curves!.slice(index * 6 + 4, index * 6 + 6).map(value => Math.round(value * 1000) / 1000 + 0);

  // Half a circle makes two curves of six numbers, the first ending at the top. Without the sweep
  // flag, the same arc runs through the bottom at (50, 50).
  const up = qzUtils.arcToCurves(0, 0, 50, 50, 0, 0, 1, 100, 0);
  expect(up).toHaveLength(12);
  expect([end(up, 0), end(up, 1)]).toEqual([
    [50, -50],
    [100, 0],
  ]);
  expect(end(qzUtils.arcToCurves(0, 0, 50, 50, 0, 0, 0, 100, 0), 0)).toEqual([50, 50]);
  // Radii of 1 and 2 cannot span this chord and are scaled up until they do, which gives a half
  // turn and so two curves.
  expect(end(qzUtils.arcToCurves(10, 10, 1, 2, 30, 1, 1, 90, 40), 1)).toEqual([90, 40]);
  expect(qzUtils.arcToCurves(0, 0, 0, 50, 0, 0, 1, 100, 0)).toBeNull();
});

describe('port constraints turn with the terminal', () => {
  const { DIRECTION_MASK_NORTH: N, DIRECTION_MASK_EAST: E, DIRECTION_MASK_SOUTH: S, DIRECTION_MASK_WEST: W } = k;
  // Sides turn only when the style asks for it, with 1 as a number or a text. At -90 degrees north
  // becomes west; 270 counts as a half turn and gives south. Without a constraint of the terminal,
  // that of the edge holds, so the default N never appears.
  test.each([
    [{ portConstraint: 'eastwest', rotation: 90, portConstraintRotation: 1 }, N | S],
    [{ portConstraint: 'eastwest', rotation: 90 }, E | W],
    [{ portConstraint: 'north', rotation: -90, portConstraintRotation: '1' }, W],
    [{ portConstraint: 'north', rotation: 270, portConstraintRotation: 1 }, S],
    [{}, E],
  ])('%o', (style, expected) => {
    expect(qzUtils.getPortConstraints(styled(style), styled({ sourcePortConstraint: 'east' }), true, N)).toBe(expected);
  });
});

test('segments, rectangles and points', () => {
  const box = new qzRectangle(0, 0, 10, 10);
  const at = (x: number, width = 10): qzRectangle => new qzRectangle(x, 0, width, 10);
  expect([at(10), at(9), at(5, 0)].map(other => qzUtils.intersects(box, other))).toEqual([false, true, false]);
  expect(qzUtils.intersects(box, at(5, 0), true)).toBe(true);

  expect([5, 15, -5].map(x => qzUtils.relativeCcw(0, 0, 10, 0, x, 0))).toEqual([0, 1, -1]);
  expect(qzUtils.intersection(0, 0, 10, 10, 0, 10, 10, 0)).toEqual(new qzPoint(5, 5));
  // These overlap from 5 to 10, but parallel segments divide 0 by 0, and NaN fails each range
  // check.
  expect(qzUtils.intersection(0, 0, 10, 0, 5, 0, 15, 0)).toBeNull();
  // The nearest point of the segment is its end (10, 0), so 3² + 4² = 25. The infinite line passes
  // right below the point, at distance 4.
  expect(qzUtils.ptSegDistSq(0, 0, 10, 0, 13, 4)).toBe(25);
  expect(qzUtils.ptLineDist(0, 0, 10, 0, 13, 4)).toBe(4);
  expect([qzUtils.mod(-1, 4), qzUtils.mod(5, -3)]).toEqual([3, -1]);

  const meets = (x1: number, y1: number, x2: number, y2: number): boolean =>
    qzUtils.rectangleIntersectsSegment(box, { x: x1, y: y1 }, { x: x2, y: y2 });
  // The third segment passes the corner: it is below the box after 0.12 of its length and reaches
  // the left side only after 0.38. The last one ends before the box.
  expect([meets(-5, 5, 15, 5), meets(2, 2, 3, 3), meets(-5, 8, 8, 25), meets(-5, 5, -1, 5)]).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

test('the box around a turned rectangle, also about another centre', () => {
  // The middle (50, 20) turns about the origin to (-20, 50), and width and height change places.
  const turned = qzUtils.getBoundingBox(new qzRectangle(0, 0, 100, 40), '90', new qzPoint())!;
  expect([turned.x, turned.y, turned.width, turned.height].map(Math.round)).toEqual([-40, 0, 40, 100]);
});

test.each([
  [{}, [1, 2, 96, 94]],
  // The left side of a shape that points south is its top side
  [{ direction: 'south' }, [4, 1, 94, 96]],
  [{ direction: 'south', flipV: 1 }, [4, 3, 94, 96]],
  [{ flipH: 1 }, [3, 2, 96, 94]],
])('margins follow the direction and the flips of %o', (style, expected) => {
  // Four different margins show which one ends up on which side. Pointing south, left 1 becomes
  // top, top 2 right, right 3 bottom and bottom 4 left, so the width is 100 - 4 - 2 = 94.
  const margins = new qzRectangle(1, 2, 3, 4);
  const { x, y, width, height } = qzUtils.getDirectedBounds(new qzRectangle(0, 0, 100, 100), margins, style);
  expect([x, y, width, height]).toEqual(expected);
});

test('a line leaves a polygon towards its target', () => {
  // The last point repeats the first. The side of no length that this adds meets nothing.
  const square = [new qzPoint(0, 0), new qzPoint(10, 0), new qzPoint(10, 10), new qzPoint(0, 10), new qzPoint(0, 0)];
  expect(qzUtils.getPerimeterPoint(square, new qzPoint(5, 5), new qzPoint(50, 5))).toEqual(new qzPoint(10, 5));
  // From a start outside, the line runs away from the square and meets no side.
  expect(qzUtils.getPerimeterPoint(square, new qzPoint(20, 5), new qzPoint(50, 5))).toBeNull();
});
