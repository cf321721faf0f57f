/*
 * Paints edges with markers and reads the attributes of the resulting SVG elements, to see where
 * the line stops and where its heads lie. A marker shortens the line when it is created and draws
 * its head afterwards, so the first painted element shows the one effect and the later ones the
 * other.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../../core/shape/paintedShape.testing';
import { qzConnector } from '../../core/shape/qzConnector';
import '../graph/styles/markerLibraries';
import { FilledEdge } from './FilledEdge';
import './markers';

const getNumbers = (element: Element): number[] => (element.getAttribute('d') ?? '').match(/-?[\d.]+/g)!.map(Number);

/** The line and the last marker of an edge from (0, 50) to (100, 50). */
const showEdge = (style: object): Element[] =>
  painted(
    show(new qzConnector(), { strokeColor: '#000000', ...style }, [
      [0, 50],
      [100, 50],
    ]),
  );

// The last number is 100 less what the marker takes off the line: 6 + 1 + 1 = 8 for `box`, 2 * 6 +
// 3 * 2 = 18 for `circle`, 6 + 1 + 1.118 for `async`, and nothing for `dash`, `cross` and
// `openAsync`.
test.each<[marker: string, size: number, strokeWidth: number, end: number]>([
  ['box', 6, 1, 92],
  ['circle', 6, 2, 82],
  ['circlePlus', 6, 2, 82],
  ['halfCircle', 6, 1, 92],
  ['async', 6, 1, 91.88],
  ['dash', 6, 1, 100],
  ['cross', 6, 1, 100],
  ['openAsync', 6, 1, 100],
])('a line with the end "%s" of size %d and width %d runs to %d', (endArrow, endSize, strokeWidth, end) => {
  const [start, , x] = getNumbers(showEdge({ endArrow, endSize, strokeWidth })[0]);
  expect(x - start).toBeCloseTo(end);
});

test('a line whose style names its ends by numbers has plain ones', () => {
  expect(showEdge({ startArrow: 5, endArrow: 0 })).toHaveLength(1);
});

test('a circle stands off the end by the width of its line', () => {
  // The radius is 6 + 2 = 8 and the centre lies 8 + 2 = 10 before the end at 100, so the circle
  // itself reaches to 98.
  const [, circle] = showEdge({ endArrow: 'circle', endSize: 6, strokeWidth: 2, endFill: 0 });
  expect([circle.getAttribute('cx'), circle.getAttribute('rx'), circle.getAttribute('fill')]).toEqual([
    '90',
    '8',
    'none',
  ]);
});

test.each(['async', 'openAsync'])('the halves of "%s" heads lie on one side of the line', marker => {
  const [line, ...heads] = showEdge({ startArrow: marker, endArrow: marker });
  expect(heads).toHaveLength(2);
  for (const head of heads) {
    // Coordinates alternate between x and y, so the odd places are heights. The direction of the
    // line is reversed at its source, and without a change of sign there the two heads would lie
    // on opposite sides.
    const heights = getNumbers(head).filter((_, i) => i % 2 === 1);
    const level = getNumbers(line)[1];
    expect(Math.min(...heights)).toBeLessThan(level - 2);
    expect(Math.max(...heights)).toBe(level);
  }
});

test('a filled edge has a second colour where there is room for it, with dashes of the same length', () => {
  const getLines = (style: object) =>
    painted(
      show(new FilledEdge(), { strokeColor: '#000000', fillColor: '#ff0000', dashed: 1, ...style }, [
        [0, 0],
        [100, 0],
      ]),
    ).map(line => ['stroke', 'stroke-width', 'stroke-dasharray'].map(name => line.getAttribute(name)));
  expect(getLines({ strokeWidth: 2 })).toEqual([['#000000', '2', '6 6']]);
  // Both lines take their dashes from the full width, 3 * 6 = 18. Dashes scaled to the inner width
  // of 4 would be 12 long and drift apart from those below.
  expect(getLines({ strokeWidth: 6 })).toEqual([
    ['#000000', '6', '18 18'],
    ['#ff0000', '4', '18 18'],
  ]);
  expect(getLines({ strokeWidth: 6, fillColor: undefined })).toHaveLength(1);
});
