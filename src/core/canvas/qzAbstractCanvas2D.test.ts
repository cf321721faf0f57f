/*
 * Exercises the base canvas by itself: saving and restoring its state, turning points into path
 * items, and normalising colours. Each test makes its own canvas, so no state passes between them.
 */
import { expect, test } from 'vitest';
import { qzAbstractCanvas2D } from './qzAbstractCanvas2D';

test('restore brings back what was set since the matching save', () => {
  const canvas = new qzAbstractCanvas2D();
  canvas.translate(3, 4);
  const { state } = canvas;
  // The stack gets a copy while the live object stays in use, so the changes below don't reach the
  // saved values.
  canvas.save();
  expect(canvas.state, 'painters keep references to the state').toBe(state);
  canvas.translate(3, 4);
  canvas.scale(2);
  canvas.setStrokeWidth(4);
  expect(canvas.state).toMatchObject({ dx: 6, dy: 8, scale: 2, strokeWidth: 4 });
  canvas.restore();
  expect(canvas.state).toMatchObject({ dx: 3, dy: 4, scale: 1, strokeWidth: 1 });
  expect(canvas.states).toEqual([]);
});

test('paths hold scaled points, arcs as curves, and nothing before begin', () => {
  const canvas = new qzAbstractCanvas2D();
  canvas.translate(5, 0);
  canvas.scale(2);
  canvas.moveTo(1, 1);
  expect(canvas.path).toBeNull();

  canvas.begin();
  canvas.moveTo(10, 20);
  // This arc ends where it starts and adds no curve, so Z directly follows the point ((10 + 5) ×
  // 2, (20 + 0) × 2) = (30, 40).
  canvas.arcTo(0, 10, 0, 0, 1, 10, 20);
  canvas.close();
  expect(canvas.path).toEqual(['M', 30, 40, 'Z']);
  // Half a circle of radius 10, from (10, 20) to (30, 20), takes two curves.
  canvas.arcTo(10, 10, 0, 0, 1, 30, 20);
  expect(canvas.path!.filter(item => item === 'C')).toHaveLength(2);
  expect(canvas.path!.slice(-2).map(Number).map(Math.round)).toEqual([70, 40]);
  expect([canvas.lastX, canvas.lastY]).toEqual([30, 20]);
});

test('a new fill colour ends the gradient', () => {
  const canvas = new qzAbstractCanvas2D();
  canvas.setGradient('#ff0000', '#0000ff', 0, 0, 10, 10, 'east');
  expect(canvas.state).toMatchObject({ gradientColor: '#0000ff', gradientFillAlpha: 1, gradientAlpha: 1 });
  canvas.setFillColor('none');
  expect(canvas.state).toMatchObject({ fillColor: null, gradientColor: null });
});

test('a colour without its "#", which styles read as a number, is a text for painters', () => {
  const canvas = new qzAbstractCanvas2D();
  canvas.setGradient(123456 as never, 654321 as never, 0, 0, 10, 10);
  // Zero is a colour here; only null, undefined and "none" become null.
  canvas.setStrokeColor(0 as never);
  expect(canvas.state).toMatchObject({ fillColor: '123456', gradientColor: '654321', strokeColor: '0' });
});
