/*
 * Checks the registered shapes by what they paint: the path data, fills, opacities and pointer
 * events of the elements, and the areas they give to labels. Importing the folder's index
 * registers the shapes, and `create` then looks one up by name and shows it in a box at the
 * origin. The expected texts are exact, so a change to the order of corners in an outline breaks
 * them even if the figure looks the same.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../../core/shape/paintedShape.testing';
import type { qzShape } from '../../core/shape/qzShape';
import type { StyleMap } from '../../core/types';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import '.';

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };

/**
 * The given style comes last and can replace the colors, as the tests with `fillColor: 'none'` do.
 */
const create = (name: string, style: StyleMap, w: number, h: number): qzShape =>
  show(new qzCellRenderer.defaultShapes[name](), { ...colors, shape: name, ...style }, [0, 0, w, h]);

/**
 * One entry for each painted element, in order of painting; it is null for an element that is not
 * a path, such as a rectangle.
 */
const outlines = (shape: qzShape): (string | null)[] => painted(shape).map(element => element.getAttribute('d'));

// Many of the sizes are too big on purpose and show the limits. A parallelogram with size 20 and
// no `fixedSize` takes it as a fraction, cut to 1, so dx is the whole width of 200; with
// `fixedSize` the same 20 is a length. The trapezoid's 0.9 is cut to 0.5, and the hexagon's 80 to
// half the width, 50. The manual input has its size as text, which must count as the number 15.
test.each<[string, StyleMap, [number, number], string]>([
  ['parallelogram', { fixedSize: 1, size: 20 }, [200, 50], 'M 0 50 L 20 0 L 200 0 L 180 50 Z'],
  ['parallelogram', { size: 20 }, [200, 50], 'M 0 50 L 200 0 L 200 0 L 0 50 Z'],
  ['trapezoid', { size: 0.9 }, [100, 50], 'M 0 50 L 50 0 L 50 0 L 100 50 Z'],
  ['hexagon', { fixedSize: 1, size: 80 }, [100, 50], 'M 50 0 L 50 0 L 100 25 L 50 50 L 50 50 L 0 25 Z'],
  ['tee', { dx: 300, dy: 10 }, [80, 40], 'M 0 0 L 80 0 L 80 10 L 80 10 L 80 40 L 0 40 L 0 10 L 0 10 Z'],
  ['singleArrow', { arrowWidth: 2, arrowSize: 0.25 }, [80, 40], 'M 0 0 L 60 0 L 60 0 L 80 20 L 60 40 L 60 40 L 0 40 Z'],
  ['cube', { size: 99 }, [80, 40], 'M 0 0 L 40 0 L 80 40 L 80 40 L 40 40 L 0 0 Z'],
  ['manualInput', { size: '15' }, [80, 40], 'M 0 40 L 0 15 L 80 0 L 80 40 Z'],
  [
    'module',
    { jettyWidth: 10, jettyHeight: 4 },
    [100, 60],
    'M 5 0 L 100 0 L 100 60 L 5 60 L 5 16 L 0 16 L 0 12 L 5 12 L 5 8 L 0 8 L 0 4 L 5 4 Z',
  ],
  [
    'cross',
    { size: 0.5 },
    [100, 40],
    'M 0 10 L 40 10 L 40 0 L 60 0 L 60 10 L 100 10 L 100 30 L 60 30 L 60 40 L 40 40 L 40 30 L 0 30 Z',
  ],
  ['dataStorage', { fixedSize: 1, size: 20 }, [120, 40], 'M 20 0 L 120 0 Q 80 20 120 40 L 20 40 Q -20 20 20 0 Z'],
])('the outline of a %s with %o', (name, style, [w, h], expected) => {
  expect(outlines(create(name, style, w, h))[0]).toBe(expected);
});

test('round corners leave the tip of a callout sharp', () => {
  const [outline] = outlines(create('callout', { rounded: 1, position2: 0 }, 100, 80));
  // A line leads to the tip at the lower left and another leaves it, with no curve between them;
  // the six other corners have one Q each.
  expect(outline).toContain('L 0 80 L');
  expect(outline!.match(/Q/g)).toHaveLength(6);
});

test('shades darken or lighten a face by their amount', () => {
  // The body has no `fill-opacity`, so the filter leaves only the shades.
  const shades = (darkOpacity: number) =>
    painted(create('note', { darkOpacity }, 80, 40))
      .filter(element => element.hasAttribute('fill-opacity'))
      .map(element => [element.getAttribute('fill'), element.getAttribute('fill-opacity')]);
  // An amount of 0 paints no element at all; the sign picks black or white, and the opacity is the
  // amount without its sign.
  expect(shades(0)).toEqual([]);
  expect(shades(0.2)).toEqual([['#000000', '0.2']]);
  expect(shades(-0.5)).toEqual([['#ffffff', '0.5']]);
});

// Each area is x, y, width and height in a box of 100 by 60. The process has an inset of 10 on
// both sides, which leaves 80; turned south, its lines run along the text and the label gets the
// whole box. The folder's tab of 40 starts at 100 − 40 = 60 unless `tabPosition` puts it on the
// left.
test.each<[string, StyleMap, number[]]>([
  ['cube', { size: 20 }, [0, 0, 100, 60]],
  ['cube', { size: 20, boundedLbl: 1 }, [20, 20, 80, 40]],
  ['cube', { size: 20, boundedLbl: 1, direction: 'south' }, [0, 20, 80, 40]],
  ['cylinder3', { size: 10, boundedLbl: 1 }, [0, 20, 100, 37]],
  ['cylinder3', { size: 10, boundedLbl: 1, lid: 0 }, [0, 10, 100, 48.5]],
  ['tape', { size: 0.25, boundedLbl: 1 }, [0, 15, 100, 30]],
  ['process', { size: 0.1 }, [10, 0, 80, 60]],
  ['process', { size: 0.1, direction: 'south' }, [0, 0, 100, 60]],
  ['folder', { tabWidth: 40, tabHeight: 20, boundedLbl: 1 }, [0, 20, 100, 40]],
  ['folder', { tabWidth: 40, tabHeight: 20, boundedLbl: 1, labelInHeader: 1 }, [60, 0, 40, 20]],
  ['folder', { tabWidth: 40, tabHeight: 20, boundedLbl: 1, labelInHeader: 1, tabPosition: 'left' }, [0, 0, 40, 20]],
  ['umlFrame', { width: 50, height: 20 }, [0, 0, 50, 20]],
  ['umlLifeline', { size: 30 }, [0, 0, 100, 30]],
])('the label area of a %s with %o', (name, style, expected) => {
  const { x, y, width, height } = create(name, style, 100, 60).getLabelBounds(new qzRectangle(0, 0, 100, 60));
  expect([x, y, width, height]).toEqual(expected);
});

test('an unfilled frame takes clicks on its name only', () => {
  const events = (style: StyleMap) =>
    painted(create('umlFrame', { pointerEvents: 0, ...style }, 200, 100)).map(e => e.getAttribute('pointer-events'));
  expect(events({})).toEqual(['all', 'none']);
  // A fill for the body adds a third element, and the frame then takes clicks everywhere.
  expect(events({ swimlaneFillColor: '#ffeeee' })).toEqual(['all', 'all', 'all']);
});

test('a partial rectangle strokes only the sides that are on, and can be clicked without any', () => {
  const sides = { top: 0, right: 0, bottom: 0, left: 0 };
  // A side that is off becomes a move in place of a line, so the path still goes around all
  // corners. The null is the background.
  expect(outlines(create('partialRectangle', { top: 0, left: 0 }, 80, 40))).toEqual([
    null,
    'M 0 0 M 80 0 L 80 40 L 0 40 M 0 0',
  ]);
  // With no side and no fill, one invisible area remains to catch clicks; `pointerEvents: 0`
  // removes that as well.
  const [area, ...lines] = painted(create('partialRectangle', { ...sides, fillColor: 'none' }, 80, 40));
  expect([area.getAttribute('pointer-events'), lines.length]).toEqual(['all', 0]);
  const disabled = create('partialRectangle', { ...sides, fillColor: 'none', pointerEvents: 0 }, 80, 40);
  expect(painted(disabled)).toEqual([]);
});

test('a symbol can not contain itself', () => {
  const symbols = { symbol0: 'extended', symbol0Width: 20, symbol0Height: 10, symbol0Align: 'right' };
  // The symbol is an `extended` shape in its own right but must not paint symbols again, or it
  // would nest without end. It is aligned right, at 100 − 20 = 80. The style has no `symbol1`, and
  // `symbol2` is expected not to appear.
  const [, symbol, ...others] = painted(create('extended', { ...symbols, symbol2: 'cross' }, 100, 60));
  expect([symbol.getAttribute('x'), symbol.getAttribute('width'), others.length]).toEqual(['80', '20', 0]);
});
