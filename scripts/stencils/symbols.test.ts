/*
 * Checks how paths are read, moved and mirrored, and what XML comes out of whole symbols. The path
 * helpers are called directly; shadows, connection points and errors are checked through
 * `writeSet`.
 */
import { expect, test } from 'vitest';
import { flip, getEnds, parsePath, place } from './paths.ts';
import { writeSet } from './symbols.ts';

// Further pairs of numbers repeat the last command, as in `l5 0 0 5`. Rectangles and ellipses
// become closed outlines; an ellipse starts at its left end, here 5 - 2 = 3.
test.each([
  ['m10 10l5 0 0 5z', 'M10 10L15 10L15 15Z'],
  ['M0 0H10V5h-2v1', 'M0 0L10 0L10 5L8 5L8 6'],
  ['M0 0ZL5 5', 'M0 0ZL5 5'],
  ['R1 2 3 4', 'M1 2L4 2L4 6L1 6Z'],
  ['O5 5 2,3', 'M3 5A2 3 0 0 1 7 5A2 3 0 0 1 3 5Z'],
])('%s reads as %s', (path, expected) => {
  expect(place(path, 0, 0)).toBe(expected);
});

test('arcs turn the other way in a mirror', () => {
  // With x mirrored and moved by 10, the end at 4 lands on 6, and the sweep flag changes from 1 to
  // 0. `flip` swaps x and y, so the radii swap too.
  expect(place('M0 0A2 1 0 0 1 4 0', 10, 0, -1)).toBe('M10 0A2 1 0 0 0 6 0');
  expect(flip('M0 0A2 1 0 0 1 4 0')).toBe('M0 0A1 2 0 0 0 0 4');
});

test('only open lines have ends', () => {
  expect(getEnds(parsePath('M0 5H3 R1 1 1 1 M7 5L9 5'))).toEqual([
    [0, 5],
    [3, 5],
    [7, 5],
    [9, 5],
  ]);
});

test('lines to the border have connection points there; the body casts the shadow', () => {
  const xml = writeSet('a', { 'B & C': '20x10; = M0 5H5 M15 5H20; R5 0 10 10; - M5 5H15; "x" 10 5 4' });
  expect(xml.match(/<constraint[^>]*>/g)).toEqual([
    '<constraint x="0" y="0.5" perimeter="0"/>',
    '<constraint x="1" y="0.5" perimeter="0"/>',
  ]);
  expect(xml).toContain('name="B &amp; C"');
  expect(xml.split('<foreground>')[0]).toContain('<fillstroke/>');
});

// Expected points go clockwise from the top. The funnel's right side runs from x = 100 to 70, so
// halfway down it is at 85.
test.each([
  ['a funnel', 'M0 0H100L70 80H30Z', '50 0, 85 40, 50 80, 15 40'],
  ['a disc beside a line', 'O60 40 40; - M0 0V80', '50 1.3, 100 40, 50 78.7, 0 40'],
  ['a cross of lines', '- M50 10V70 M20 40H80', '50 10, 80 40, 50 70, 20 40'],
  ['a disc above another one', 'O50 15 15 O50 65 15', '50 0, 65 15, 50 80, 35 15'],
])('without such lines, the points of %s lie where the middle lines meet the outline', (_, path, expected) => {
  const points = writeSet('a', { Symbol: `100x80; ${path}` }).matchAll(/<constraint x="([^"]*)" y="([^"]*)"/g);
  const places = Array.from(points, ([, x, y]) => `${+(Number(x) * 100).toFixed(1)} ${+(Number(y) * 80).toFixed(1)}`);
  expect(places.join(', ')).toBe(expected);
});

test('a mistake in a path names the symbol', () => {
  expect(() => writeSet('a', { Lamp: '10x10; M0 0L5' })).toThrow('"Lamp"');
});
