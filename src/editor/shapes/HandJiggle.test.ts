/*
 * Checks how HandJiggle splits and bends lines, and that a shape drawn with it repeats exactly.
 * The random source is fixed at 1, so that an offset is half the variation and the expected
 * distances can be worked out by hand.
 */
import { expect, test } from 'vitest';
import { qzSvgCanvas2D } from '../../core/canvas/qzSvgCanvas2D';
import { createDrawing, painted, show } from '../../core/shape/paintedShape.testing';
import { qzRectangleShape } from '../../core/shape/qzRectangleShape';
import { HandJiggle } from './HandJiggle';
import './handDrawn';

/** The points of a line from (0, 0), always pushed to the same side. */
const draw = (x: number, y: number): number[][] => {
  const canvas = new qzSvgCanvas2D(createDrawing(), false);
  canvas.begin();
  const jiggle = new HandJiggle(canvas, 6, () => 1);
  canvas.moveTo(0, 0);
  canvas.lineTo(x, y);
  jiggle.destroy();
  // Drawn after destroy(), so it has to reach the canvas as one straight line. The slice below
  // drops exactly this point, along with the empty text before "M" and the start; a line still
  // split here would spoil the counts.
  canvas.lineTo(0, 0);
  const points = canvas
    .path!.join(' ')
    .split(/ ?[ML] /)
    .slice(2, -1);
  return points.map(point => point.split(' ').map(Number));
};

// With a variation of 6 the offset is (1 - 0.5) * 6 = 3. A length of 30 would give 3 segments, so
// it gets 5 and a third of the variation: an offset of 1. The count includes the exact end, hence
// 5 + 1 and 10 + 1.
test.each([
  ['a tiny line stays straight', [1, 1], 1, 0],
  ['a short line has five segments, which swerve less', [30, 0], 6, 1],
  ['a long line has a segment for each ten units', [100, 0], 11, 3],
  ['a line that runs down to the right swerves too', [60, 80], 11, 3],
  ['so does one that runs up to the left', [-60, -80], 11, 3],
])('%s', (_, [x, y], count, swerve) => {
  const points = draw(x, y);
  expect(points).toHaveLength(count);
  expect(points.at(-1)).toEqual([x, y]);
  // The cross product divided by the length is the distance from the straight line. The end is
  // left out, as it never swerves.
  const distances = points.slice(0, -1).map(([px, py]) => Math.abs(px * y - py * x) / Math.hypot(x, y));
  for (const distance of distances) expect(distance).toBeCloseTo(swerve, 1);
});

test('a rectangle drawn by hand looks the same each time it is painted', () => {
  const style = { comic: 1, fillColor: '#ffffff', strokeColor: '#000000' };
  const paint = () => painted(show(new qzRectangleShape(), style, [0, 0, 100, 50]))[0].getAttribute('d')!;
  // Shows that the sides really were split; a plain rectangle would pass the comparison below as
  // well.
  expect(paint().split('L').length).toBeGreaterThan(30);
  expect(paint()).toBe(paint());
});
