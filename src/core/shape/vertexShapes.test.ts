/*
 * Checks the geometry that vertex shapes paint: corner radii, the title and body of lanes, scaled
 * stencils and the bounding box of a triangle. Shapes are shown with a style and a box given as x,
 * y, width and height, and the attributes of the painted elements are then compared. The lane
 * tests also ask for the label's bounds, which have to follow the title when the lane is turned or
 * flipped.
 */
import { expect, test } from 'vitest';
import { qzRectangle } from '../util/qzRectangle';
import { painted, show } from './paintedShape.testing';
import { qzRectangleShape } from './qzRectangleShape';
import { qzShape } from './qzShape';
import { qzStencil } from './qzStencil';
import { qzSwimlane } from './qzSwimlane';
import { qzTriangle } from './qzTriangle';

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };

// A relative size is a percentage of the shorter side: 20 percent of 40 is 8. An absolute size is
// halved, so 20 gives 10, and the radius stops at half the shorter side, so 200 gives 20 instead
// of 100.
test.each([
  [{ arcSize: 20 }, '8'],
  [{ arcSize: 20, absoluteArcSize: 1 }, '10'],
  [{ arcSize: 200, absoluteArcSize: '1' }, '20'],
])('corner radius of a rectangle of 100 by 40 with %o', (style, radius) => {
  const [rect] = painted(show(new qzRectangleShape(), { ...colors, rounded: 1, ...style }, [0, 0, 100, 40]));
  expect(rect.getAttribute('rx')).toBe(radius);
});

test('a lane without a body colour lets clicks through below its title', () => {
  const [title, body] = painted(show(new qzSwimlane(), { ...colors, startSize: 30 }, [0, 0, 200, 100]));
  expect(title.getAttribute('pointer-events')).toBe('all');
  expect(title.getAttribute('d')).toBe('M 0 30 L 0 0 L 200 0 L 200 30');
  expect(body.getAttribute('pointer-events')).toBe('none');
});

test('a collapsed lane is all title and still closed', () => {
  // The title's 150 exceeds the height of 100 and is cut to it. The body shrinks to a line along
  // the bottom, which closes the outline.
  const lane = show(new qzSwimlane(), { ...colors, startSize: 150 }, [0, 0, 200, 100]);
  expect(painted(lane).map(path => path.getAttribute('d'))).toEqual([
    'M 0 100 L 0 0 L 200 0 L 200 100',
    'M 0 100 L 200 100',
  ]);
});

// Facing south moves the title to the right edge, at 200 - 30 = 170, and a horizontal flip brings
// it back to the left. A vertical flip puts it at 100 - 30 = 70.
test.each([
  [{}, [0, 0, 200, 30]],
  [{ direction: 'south' }, [170, 0, 30, 100]],
  [{ flipV: 1 }, [0, 70, 200, 30]],
  [{ direction: 'south', flipH: 1 }, [0, 0, 30, 100]],
])("a lane's label stands in its title with %o", (style, expected) => {
  const lane = show(new qzSwimlane(), { ...colors, startSize: 30, ...style }, [0, 0, 200, 100]);
  const { x, y, width, height } = lane.getLabelBounds(new qzRectangle(0, 0, 200, 100));
  expect([x, y, width, height]).toEqual(expected);
});

test('the vertical label of a vertical lane has the turned box of its title', () => {
  const lane = show(new qzSwimlane(), { ...colors, startSize: 30, horizontal: 0 }, [0, 0, 200, 100]);
  lane.state!.text = { isPaintBoundsInverted: () => true } as any;
  // This is the box of 200 by 100 turned around its centre (100, 50), which swaps width and
  // height. The title's 30 therefore comes off the height, though it lies along the lane's left
  // side.
  const { x, y, width, height } = lane.getLabelBounds(new qzRectangle(50, -50, 100, 200));
  expect([x, y, width, height]).toEqual([50, -50, 100, 30]);
});

/**
 * The description measures 50 by 50, so a box of that size paints it at a factor of 1.
 */
const stencil = (attributes: string, background: string, foreground = ''): qzShape => {
  const xml = `<shape w="50" h="50" ${attributes}><background>${background}</background>
    <foreground>${foreground}</foreground></shape>`;
  return new qzShape(new qzStencil(new DOMParser().parseFromString(xml, 'text/xml').documentElement));
};
const figure = '<path><move x="0" y="0"/><line x="50" y="25"/></path><stroke/>';

test.each([
  ['a width of its own grows by the smaller factor', 'strokewidth="2"', {}, '4'],
  ['an inherited width stays', 'strokewidth="inherit"', { strokeWidth: 3 }, '3'],
])('stroke width of a stencil: %s', (_, attributes, style, expected) => {
  // The box of 100 by 150 gives factors of 2 and 3. The width of 2 takes the smaller and becomes
  // 4, while the point (50, 25) takes both and becomes (100, 75).
  const [path] = painted(show(stencil(attributes, figure), { ...colors, ...style }, [0, 0, 100, 150]));
  expect(path.getAttribute('stroke-width')).toBe(expected);
  expect(path.getAttribute('d')).toBe('M 0 0 L 100 75');
});

test('a stencil that saves and restores unevenly disturbs nothing', () => {
  const shape = stencil('', `<save/><save/><strokecolor color="#ff0000"/><restore/>${figure}`);
  const canvas = show(shape, colors, [0, 0, 50, 50]).createCanvas()!;
  // This saved state belongs to the caller. The stencil saves twice and restores once, and after
  // painting exactly this one state must be left.
  canvas.save();
  shape.paint(canvas);
  expect(canvas.states).toHaveLength(1);
  expect(canvas.state.strokeColor).toBe('#000000');
});

test('an outline of the background alone shows its path, even if the foreground would paint it', () => {
  // The background has a path but nothing that paints it. The foreground's first element would
  // paint that path and then add one of its own, so a single result shows that the foreground was
  // left out.
  const shape = stencil('', '<path><move x="0" y="0"/><line x="50" y="25"/></path>', `<fillstroke/>${figure}`);
  shape.outline = true;
  const paths = painted(show(shape, { ...colors, backgroundOutline: 1 }, [0, 0, 50, 50]));
  expect(paths.map(path => path.getAttribute('d'))).toEqual(['M 0 0 L 50 25']);
});

test('the tips of a triangle with a thick line lie in its bounding box', () => {
  const [w, h, strokeWidth] = [60, 80, 6];
  const triangle = show(new qzTriangle(), { strokeColor: '#000000', strokeWidth }, [0, 0, w, h]);
  triangle.updateBoundingBox();
  // A mitred corner reaches half the line width divided by the sine of half its angle beyond the
  // point. Here that is 3 / 0.555, about 5.4, so the tip lies near 65.4 and not at 63.
  const tip = w + strokeWidth / 2 / Math.sin(Math.atan(h / 2 / w));
  const { x, width } = triangle.boundingBox!;
  expect(x + width).toBeGreaterThanOrEqual(tip);
});
