/*
 * Checks shapes through what they leave in the document: elements, attributes, visibility and path
 * data, as well as the boxes they compute for labels and bounds. Most tests pass a new shape, a
 * style and a box to one helper that shows it, then read the painted elements back. Small
 * subclasses inside the tests supply a margin or a path where the built-in shapes have none that
 * fits.
 */
import { expect, test } from 'vitest';
import { qzRectangle } from '../util/qzRectangle';
import { createDrawing, painted, show } from './paintedShape.testing';
import { qzActor } from './qzActor';
import { qzConnector } from './qzConnector';
import { qzImageShape } from './qzImageShape';
import { qzRectangleShape } from './qzRectangleShape';
import { qzShape } from './qzShape';

const box: [number, number, number, number] = [10, 20, 100, 40];

// The same element object must survive the first redraw, so the test compares identity and not
// just the count. After the new fill, the count of one shows that the old element was removed.
test('a repaint that changes nothing keeps the elements, any other replaces them', () => {
  const shape = show(new qzRectangleShape(), { fillColor: '#ff0000', strokeColor: '#000000' }, box);
  const before = shape.node.firstChild;
  shape.redraw();
  expect(shape.node.childNodes).toHaveLength(1);
  expect(shape.node.firstChild).toBe(before);
  shape.fill = '#00ff00';
  shape.redraw();
  expect(shape.node.childNodes).toHaveLength(1);
  expect(painted(shape)[0].getAttribute('fill')).toBe('#00ff00');
});

// Both shapes have the same colours and share one gradient element. It must outlast the first
// shape's repaint and its loss of the gradient, and go only when the second shape is destroyed.
test('a gradient lives as long as a shape of the drawing uses it', () => {
  const drawing = createDrawing();
  const gradients = () => drawing.ownerSVGElement!.querySelectorAll('linearGradient').length;
  const style = { fillColor: '#ff0000', gradientColor: '#0000ff' };
  const [one, two] = [1, 2].map(() => show(new qzRectangleShape(), style, box, { drawing }));
  expect(gradients()).toBe(1);
  one.redraw();
  one.gradient = null;
  one.redraw();
  expect(gradients()).toBe(1);
  two.destroy();
  expect(gradients()).toBe(0);
});

test('shapes with unusable bounds are hidden until they can be painted', () => {
  const shape = show(new qzRectangleShape(), { fillColor: '#ff0000' }, [Number.NaN, 0, 10, 10]);
  expect(shape.intersectsRectangle(new qzRectangle(0, 0, 10, 10))).toBe(false);
  shape.bounds = new qzRectangle(0, 0, 10, 10);
  shape.redraw();
  expect(shape.node.style.visibility).toBe('');
  // The second rectangle has no width but still counts as overlapping, since empty rectangles are
  // allowed in the comparison.
  expect(shape.intersectsRectangle(new qzRectangle(5, 5, 0, 4))).toBe(true);
});

// The figure sets red itself and never strokes. In outline mode neither red may appear, and a
// rectangle in the outline's own blue has to come last so that something is visible.
test('an outline keeps its own colour and shows the box of a shape that only fills', () => {
  class Blob extends qzActor {
    override paintVertexShape(c: any, x: number, y: number, w: number, h: number): void {
      c.setFillColor('#ff0000');
      c.setStrokeColor('#ff0000');
      c.ellipse(x, y, w, h);
      c.fill();
    }
  }
  const shape = new Blob(null, null, '#0000ff');
  shape.outline = true;
  const elements = painted(show(shape, {}, box));
  expect(elements.map(element => element.outerHTML).join()).not.toContain('ff0000');
  expect(elements.at(-1)!.localName).toBe('rect');
  expect(elements.at(-1)!.getAttribute('stroke')).toBe('#0000ff');
});

test('flips mirror what is seen, whichever way the figure lies', () => {
  const frame = (style: object) => {
    const { flipH, flipV } = show(new qzRectangleShape(), style, box);
    return { flipH, flipV };
  };
  expect(frame({ flipH: 1 })).toEqual({ flipH: true, flipV: false });
  // A figure facing south lies on its side, so a horizontal flip on the screen is a vertical one
  // in the figure's own frame.
  expect(frame({ flipH: 1, direction: 'south' })).toEqual({ flipH: false, flipV: true });
  // Old and new names for the same flip together must not cancel each other out.
  const image = show(new qzImageShape(), { flipH: 1, imageFlipH: 1 }, box);
  expect(image.flipH).toBe(true);
});

test.each([
  ['a picture lies on whole pixels', null, '10'],
  ['the line around a picture runs through their middle', '#ff0000', '10.5'],
])('%s', (_name, border, x) => {
  const shape = new qzImageShape(new qzRectangle(...box), 'data:,');
  shape.imageBorder = border;
  shape.init(createDrawing());
  shape.redraw();
  // With a border there are two elements, the picture and the line, and both move by half a pixel.
  // Without one, only the picture is painted.
  expect(painted(shape).map(element => element.getAttribute('x'))).toEqual(border ? [x, x] : [x]);
});

// The figure's left side turns with it: facing east the margin takes 5 from the left, facing south
// from the top. In the last case the vertical flip becomes a horizontal one in the figure's frame,
// which moves the margin to its right side; the quarter turn then brings it to the bottom, so the
// height is 35 and y stays 20.
test.each([
  ['east', {}, [15, 20, 95, 40]],
  ['south', {}, [10, 25, 100, 35]],
  ['west', {}, [10, 20, 95, 40]],
  ['north', {}, [10, 20, 100, 35]],
  ['east', { flipH: 1 }, [10, 20, 95, 40]],
  ['south', { flipV: 1 }, [10, 20, 100, 35]],
])('a margin on the left of the figure follows it %s, %o', (direction, flips, expected) => {
  class Tab extends qzRectangleShape {
    override getLabelMargins(): qzRectangle {
      return new qzRectangle(5, 0, 0, 0);
    }
  }
  const shape = show(new Tab(), { direction, ...flips }, box);
  const { x, y, width, height } = shape.getLabelBounds(new qzRectangle(...box));
  expect([x, y, width, height]).toEqual(expected);
});

test('the bounding box covers stroke, shadow and rotation', () => {
  const shadow = { shadow: 1, shadowOffsetX: -3, shadowOffsetY: -2, shadowBlur: 2 };
  const shadowed = show(new qzRectangleShape(), shadow, box, { scale: 2 });
  shadowed.updateBoundingBox();
  // The offsets first move x to 7 and y to 18 and make the box 103 by 42. The blur then adds 2 * 2
  // * 2 = 8 on every side, which gives -1, 10, 119 and 58. There is no stroke to add.
  expect(shadowed.boundingBox).toMatchObject({ x: -1, y: 10, width: 119, height: 58 });

  const turned = show(new qzRectangleShape(), { rotation: 90, strokeColor: '#000000', strokeWidth: 4 }, box);
  turned.updateBoundingBox();
  // Turned by 90 degrees the box is 40 by 100, and half of the stroke width of 4 is added on each
  // side.
  expect(turned.boundingBox!.width).toBeCloseTo(44);
  expect(turned.boundingBox!.height).toBeCloseTo(104);
});

test('a shape with texts in place of sizes is as large as without them', () => {
  const read = (style: Record<string, string>): (string | null)[] => {
    const shape = show(new qzRectangleShape(), { strokeColor: '#000000', rounded: 1, ...style }, box);
    shape.updateBoundingBox();
    return [JSON.stringify(shape.boundingBox), shape.node.innerHTML];
  };
  // Texts that aren't numbers must act as if the entries were absent, both in the bounding box and
  // in the markup.
  expect(read({ strokeWidth: '1,5', arcSize: '2px', rotation: '-' })).toEqual(read({}));
});

test('clicks go through shapes that ask for it, unless filled shapes always take them', () => {
  const events = () =>
    painted(show(new qzRectangleShape(), { pointerEvents: 0, fillColor: '#ff0000' }, box))[0].getAttribute(
      'pointer-events',
    );
  expect(events()).toBe('none');
  qzShape.forceFilledPointerEvents = true;
  try {
    expect(events()).toBe('all');
  } finally {
    // The switch is static and shared by all shapes, so it is reset even if the expectation fails;
    // otherwise later tests would run with it on.
    qzShape.forceFilledPointerEvents = false;
  }
});

// One point gives no line, so nothing is painted, and the rotation and direction in the style
// leave the edge's angle at 0.
test('an edge needs two points and is not turned by its style', () => {
  const edge = show(new qzConnector(), { strokeColor: '#000000', rotation: 45, direction: 'north' }, [[5, 5]]);
  expect(painted(edge)).toHaveLength(0);
  expect(edge.getShapeRotation()).toBe(0);
});

// Corners have a radius of 10, so the bend at (40, 0) starts at (30, 0) and ends at (40, 10). A
// side 8 long allows only half of that length, 4, so the curve starts at (36, 0). In the closed
// case the repeated first point is dropped, and the corners on the diagonal are cut 10 along it,
// which is 7.07 in x and y.
test.each<[string, [number, number][], boolean, string]>([
  [
    'repeated bends count once',
    [
      [0, 0],
      [40, 0],
      [40, 0],
      [40, 40],
    ],
    false,
    'M 0 0 L 30 0 Q 40 0 40 10 L 40 40',
  ],
  [
    'short sides get smaller corners',
    [
      [0, 0],
      [40, 0],
      [40, 8],
    ],
    false,
    'M 0 0 L 36 0 Q 40 0 40 4 L 40 8',
  ],
  [
    'a closed outline may end in its first point',
    [
      [0, 0],
      [40, 0],
      [40, 40],
      [0, 0],
    ],
    true,
    'M 7.07 7.07 Q 0 0 10 0 L 30 0 Q 40 0 40 10 L 40 30 Q 40 40 32.93 32.93 Z',
  ],
])('rounded polylines: %s', (_, points, close, expected) => {
  class Outline extends qzActor {
    override redrawPath(c: any): void {
      this.addPoints(c, points.map(([x, y]) => ({ x, y })) as any, true, 10, close);
    }
  }
  const shape = show(new Outline(), { strokeColor: '#000000' }, [0, 0, 40, 40]);
  expect(painted(shape)[0].getAttribute('d')).toBe(expected);
});
