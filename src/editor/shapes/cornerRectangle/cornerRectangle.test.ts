/*
 * Paints the rectangle at 100 by 50 and compares the path data of the resulting elements with
 * outlines worked out by hand. The cases cover shaped corners, sides that are off, the frame, the
 * flaps of folds and the fading inner fill.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../../../core/shape/paintedShape.testing';
import type { StyleMap } from '../../../core/types';
import { qzShapeBasicRect2 } from './qzShapeBasicRect2';

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };
const outlines = (style: StyleMap): (string | null)[] =>
  painted(show(new qzShapeBasicRect2(), { ...colors, size: 10, ...style }, [0, 0, 100, 50])).map(element =>
    element.getAttribute('d'),
  );

// In the frame case the indent of 20 gives d = 20 · 50 / 200 = 5, and a snipped corner of 10 meets
// the inner outline at 10 + 5/2 = 12.5.
test.each<[StyleMap, string[]]>([
  [{}, ['M 0 0 L 100 0 L 100 50 L 0 50 L 0 0 Z']],
  [{ rectStyle: 'snip', topLeftStyle: 'square' }, ['M 0 0 L 90 0 L 100 10 L 100 40 L 90 50 L 10 50 L 0 40 L 0 0 Z']],
  [
    { rectStyle: 'snip', right: 0, left: 0 },
    ['M 0 0 L 100 0 L 100 50 L 0 50 L 0 0 Z', 'M 0 0 L 100 0 M 100 50 L 0 50'],
  ],
  [
    { rectStyle: 'snip', bottom: 0, rectOutline: 'frame', indent: 20 },
    ['M 0 50 L 0 10 L 10 0 L 90 0 L 100 10 L 100 50 L 95 50 L 95 12.5 L 87.5 5 L 12.5 5 L 5 12.5 L 5 50 Z'],
  ],
  [{ top: 0, right: 0, bottom: 0, left: 0 }, []],
])('corners and sides with %o', (style, expected) => {
  // Fill and lines are painted apart and may share one outline, so equal paths are merged before
  // the comparison.
  expect([...new Set(outlines(style))]).toEqual(expected);
});

test('folds show their flaps where both sides are on', () => {
  // With the right side off, just the two left corners keep their flaps, and these come before the
  // lines of the sides.
  const [, lines] = outlines({ rectStyle: 'fold', fillColor: 'none', right: 0 });
  expect(lines).toMatch(/^M 0 10 L 10 10 L 10 0 M 0 40 L 10 40 L 10 50 M/);
});

test('the inside fades from its colour to nothing', () => {
  const shape = show(new qzShapeBasicRect2(), { ...colors, fillColor2: '#ff0000', indent: 20 }, [0, 0, 100, 50]);
  const [, inside] = painted(shape);
  expect(inside.getAttribute('d')).toBe('M 5 5 L 5 45 L 95 45 L 95 5 L 5 5 Z');
  const gradient = document.querySelector(inside.getAttribute('fill')!.replace(/^url\((.*)\)$/, '$1'))!;
  const stops = Array.from(gradient.children, stop => stop.getAttribute('style') ?? stop.outerHTML);
  expect(stops[0]).toContain('#ff0000');
  expect(stops[1]).toMatch(/stop-opacity:\s?0/);
});
