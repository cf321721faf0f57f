/*
 * Paints registered phone shapes and checks the elements that come out: texts, the number of boxes
 * in a grid and the place of a slider's knob. The two imports without names are needed for their
 * effect, since they register the shapes that draw looks up.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../../core/shape/paintedShape.testing';
import type { StyleMap } from '../../core/types';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import '.';
import '../ios7';

/**
 * The given style is spread last, so it can replace the two default colours.
 */
const draw = (name: string, style: StyleMap, w = 100, h = 100): Element[] => {
  const shape = new qzCellRenderer.defaultShapes[`qzgraph.${name}`]();
  return painted(show(shape, { fillColor: '#ffffff', strokeColor: '#000000', ...style }, [0, 0, w, h]));
};
const texts = (elements: readonly Element[]): string[] =>
  elements.filter(({ tagName }) => tagName === 'g').map(({ textContent }) => textContent);

// Texts are expected in the order of painting, not of the list. An escaped comma separates items
// just like a plain one.
test.each<[string, StyleMap, string[]]>([
  ['ios.horButtonBar', { buttonText: '+a%2Cb, +c' }, ['a', 'b', ' +c']],
  ['ios.alertBox', {}, ['Main Text']],
  ['ios.dialogBox', { buttonText: 'Title,No,Yes,First' }, ['No', 'Yes', 'Title', 'First']],
  ['ios.onOffButton', {}, ['ON']],
  ['ios.onOffButton', { buttonState: 'off' }, ['OFF']],
  ['ios.onOffButton', { buttonState: 'off', mainText: 'I' }, ['I']],
  ['ios.onOffButton', { mainText: '' }, []],
  ['ios.onOffButton', { buttonState: 'other' }, []],
  ['ios.lockButton', { mainText: 'open' }, ['slide to unlock']],
  ['ios.lockButton', { mainText: '' }, []],
])('%s with %j shows its texts', (name, style, expected) => {
  expect(texts(draw(name, style))).toEqual(expected);
});

// Anything but two numbers gives an empty grid, and a broken escape such as "%" must not throw.
test.each([
  ['3,2', 6],
  ['3%2C2', 6],
  ['3', 0],
  ['3,many', 0],
  ['%', 0],
])('a grid of "%s" has %d boxes', (gridSize, count) => {
  expect(draw('ios7ui.iconGrid', { gridSize })).toHaveLength(count);
});

// Positions outside 0 to 100 stop at the ends of the track.
test.each([
  [150, 200],
  [-20, 0],
  [40, 80],
])('the knob at %d percent stands at %d of 200', (barPos, x) => {
  const knob = draw('ios7ui.slider', { barPos }, 200, 20).find(({ tagName }) => tagName === 'ellipse')!;
  expect(Number(knob.getAttribute('cx'))).toBe(x);
});
