import { expect, test } from 'vitest';
import { qzPoint } from '../util/qzPoint';
import { painted, show } from './paintedShape.testing';
import { qzArrowConnector } from './qzArrowConnector';
import { qzConnector } from './qzConnector';
import { qzMarker } from './qzMarker';

/** Where a line to (100, 0) of width 2 stops for a marker of size 6. */
const lineEnd = (type: string): number => {
  const end = new qzPoint(100, 0);
  qzMarker.createMarker(null!, null!, type, end, 1, 0, 6, false, 2, true);
  expect(end.y).toBe(0);
  return end.x;
};

test.each([
  ['classic', 100 - 0.75 * 8 - 2.236],
  ['block', 100 - 8 - 2.236],
  ['doubleBlock', 100 - 16 - 2.236],
  ['manyOptional', 100 - 18 + 1],
  ['baseDash', 100],
  ['oval', 97],
  ['constructor', 100],
])('the line ends where the marker "%s" begins', (type, expected) => {
  expect(lineEnd(type)).toBeCloseTo(expected);
});

test('markers of a dashed line are solid and have colours of their own', () => {
  const style = { strokeColor: '#0000ff', dashed: 1, startArrow: 'block', endArrow: 'block', endFillColor: '#ff0000' };
  // The last bend lies on the end and must not decide where the head points.
  const edge = show(new qzConnector(), style, [
    [0, 0],
    [100, 0],
    [100, 0],
  ]);
  const [line, start, end] = painted(edge);
  expect(line.getAttribute('stroke-dasharray')).toBe('3 3');
  expect(line.getAttribute('pointer-events')).toBe('stroke');
  expect(start.getAttribute('stroke-dasharray')).toBeNull();
  expect(start.getAttribute('fill')).toBe('#0000ff');
  expect(end.getAttribute('fill')).toBe('#ff0000');
  expect(end.getAttribute('d')).toBe('M 98.88 0 L 91.88 3.5 L 91.88 -3.5 Z');
});

test('markers keep their direction on a line that is shorter than they are', () => {
  const edge = show(new qzConnector(), { strokeColor: '#0000ff', startArrow: 'block', endArrow: 'block' }, [
    [0, 0],
    [5, 0],
  ]);
  expect(painted(edge)[2].getAttribute('d')).toBe('M 3.88 0 L -3.12 3.5 L -3.12 -3.5 Z');
});

test('the bounding box of a line covers its markers with the mitred corners of their outlines', () => {
  const edge = show(new qzConnector(), { strokeColor: '#0000ff', endArrow: 'classic', endSize: 20, strokeWidth: 4 }, [
    [0, 50],
    [100, 50],
  ]);
  edge.updateBoundingBox();
  const { y, height } = edge.boundingBox!;
  // The head is 24 wide, and each corner stands out by another 4.47.
  expect(y).toBeLessThanOrEqual(50 - 16.47);
  expect(y + height).toBeGreaterThanOrEqual(50 + 16.47);
});

test('the bounding box of a broad arrow covers its head', () => {
  const arrow = show(new qzArrowConnector(), { fillColor: '#ff0000', endArrow: 'block' }, [
    [0, 50],
    [100, 50],
  ]);
  arrow.updateBoundingBox();
  expect(arrow.boundingBox).toMatchObject({ y: 35, height: 30 });
});

test('bends on the line of a broad arrow, or on its end, change nothing but rounding', () => {
  const outline = (...points: [number, number][]): string =>
    painted(show(new qzArrowConnector(), { endArrow: 'block', rounded: 1 }, points))[0].getAttribute('d')!;
  for (let x = 1; x <= 40; x++) {
    expect(outline([0, 0], [5 * x, 70], [10 * x, 140])).not.toContain('NaN');
  }
  expect(outline([0, 0], [100, 50], [100.000001, 50.000002])).toBe(outline([0, 0], [100, 50]));
});

test('a curve across a large diagram is drawn in parts that together are the same curve', () => {
  const edge = show(new qzConnector(), { strokeColor: '#0000ff', curved: 1 }, [
    [0, 0],
    [8000, 0],
    [8000, 4000],
  ]);
  const [start, ...parts] = painted(edge)[0].getAttribute('d')!.split(' Q ');
  expect(start).toBe('M 0 0');
  const along = parts.map(part => part.split(' ').map(Number));
  expect(along.length).toBeGreaterThan(2);
  along.forEach(([controlX, controlY, x, y], i) => {
    const [before, t] = [i / along.length, (i + 1) / along.length];
    expect(x).toBeCloseTo(8000 * (2 * t - t * t), 1);
    expect(y).toBeCloseTo(4000 * t * t, 1);
    expect(controlX).toBeCloseTo(8000 * (before + t - before * t), 1);
    expect(controlY).toBeCloseTo(4000 * before * t, 1);
  });
});
