/*
 * Drives a canvas through drawing calls on real elements and compares the attributes, identifiers
 * and hit targets that result with fixed expectations. A canvas behaves differently on an `svg` in
 * the page and on one in a document of its own, so `createPage` and `createExport` supply both.
 * Figures and clip paths run from tables, each row on a fresh canvas, while the other tests make
 * their own sequence of calls. Their order matters, because a paint call uses the state that was
 * set before it.
 */
import { afterEach, expect, test } from 'vitest';
import { qzSvgCanvas2D } from '.';

const NS = 'http://www.w3.org/2000/svg';

const createPage = (): SVGSVGElement => document.body.appendChild(document.createElementNS(NS, 'svg'));

/**
 * A separate document makes `isOnPage` false, so the constructor finds or creates `defs` in this
 * `svg`; on the page `defs` starts as null.
 */
const createExport = (): Element => document.implementation.createDocument(NS, 'svg', null).documentElement;

/** A canvas on a new group, as shapes make them. */
const createCanvas = (svg: Element = createPage()): qzSvgCanvas2D =>
  new qzSvgCanvas2D(svg.appendChild(svg.ownerDocument.createElementNS(NS, 'g')));

const getAttributes = (element: Element | null): Record<string, string> =>
  Object.fromEntries(Array.from(element?.attributes ?? [], ({ name, value }) => [name, value]));

// `toPage` measures the first `svg` it finds, so a drawing left by an earlier test would shift the
// points that are hit.
afterEach(() => document.body.replaceChildren());

const picture = 'data:image/svg+xml,<svg/>';

/**
 * Each row ends with the complete attributes of the first element painted, or `{}` for none. The
 * comparison is exact, so writing a needless default makes a row fail.
 */
const drawings: [string, (canvas: qzSvgCanvas2D) => void, Record<string, string>][] = [
  [
    'a path with its stroke, which needs no default attributes',
    canvas => {
      canvas.setFillColor('#FF0000');
      canvas.setStrokeColor('#00FF00');
      canvas.begin();
      canvas.moveTo(10, 20);
      canvas.lineTo(30.126, 40);
      canvas.close();
      canvas.fillAndStroke();
    },
    { d: 'M 10 20 L 30.13 40 Z', fill: '#ff0000', stroke: '#00ff00', 'pointer-events': 'none' },
  ],
  [
    'dashes as multiples of the scaled stroke width',
    canvas => {
      canvas.scale(1.5);
      // The output width is 2 * 1.5 = 3, which is also the unit of the dashes, so a pattern of 3 3
      // becomes 9 9.
      canvas.setStrokeWidth(2);
      canvas.setStrokeColor('black');
      canvas.setDashed(true);
      canvas.rect(0, 0, 10, 10);
      canvas.stroke();
    },
    {
      ...{ x: '0', y: '0', width: '15', height: '15', fill: 'none', 'pointer-events': 'none' },
      ...{ stroke: 'black', 'stroke-width': '3', 'stroke-dasharray': '9 9' },
    },
  ],
  [
    'fixed dashes, opacity and the turn of the state',
    canvas => {
      // A single flip reverses the turn: the mirror at x = 5 is written first, then the angle as
      // -90. Flipping both ways would add 180 instead.
      canvas.rotate(90, true, false, 5, 5);
      canvas.setAlpha(0.5);
      canvas.setStrokeAlpha(0.5);
      canvas.setStrokeColor('black');
      canvas.setDashed(true, true);
      canvas.setDashPattern('4 1');
      canvas.ellipse(0, 0, 10, 10);
      canvas.stroke();
    },
    {
      ...{ cx: '5', cy: '5', rx: '5', ry: '5', fill: 'none', 'pointer-events': 'none' },
      ...{ stroke: 'black', 'stroke-opacity': '0.25', 'stroke-dasharray': '4 1' },
      transform: 'translate(5,0)scale(-1,1)translate(-5,0)rotate(-90,5,5)',
    },
  ],
  [
    'an invisible figure that can be hit',
    canvas => {
      canvas.pointerEvents = true;
      canvas.rect(0, 0, 1, 1);
      canvas.fill();
    },
    { x: '0', y: '0', width: '1', height: '1', fill: 'none', stroke: 'none', 'pointer-events': 'all' },
  ],
  [
    'nothing for an invisible figure that can not be hit',
    canvas => {
      // No colour is set and events are off, so `addNode` treats the figure as inert and doesn't
      // append it.
      canvas.rect(0, 0, 1, 1);
      canvas.fillAndStroke();
    },
    {},
  ],
  [
    'nothing for an empty path',
    canvas => {
      canvas.setFillColor('red');
      canvas.begin();
      canvas.fill();
    },
    {},
  ],
  [
    'a mirrored image that fills its box',
    canvas => canvas.image(10, 0, 20, 5, picture, false, true),
    {
      ...{ x: '10', y: '0', width: '20', height: '5', 'xlink:href': picture },
      ...{ preserveAspectRatio: 'none', transform: 'scale(-1,1)translate(-40,0)', 'pointer-events': 'none' },
    },
  ],
];

test.each(drawings)('draws %s', (_, draw, attributes) => {
  const canvas = createCanvas();
  draw(canvas);
  expect(getAttributes(canvas.root.firstElementChild)).toEqual(attributes);
  // Painting clears the node, so a second call adds nothing. Rows that draw nothing leave the root
  // empty, hence less than two.
  canvas.fillAndStroke();
  expect(canvas.root.childElementCount, 'a figure is painted once').toBeLessThan(2);
});

test('thin lines get an invisible margin that takes their events', () => {
  const canvas = createCanvas();
  // The margin is 1 + 10 = 11 wide around y = 0 and reaches down to 5.5, while the line itself
  // ends at 0.5.
  canvas.strokeTolerance = 10;
  canvas.setStrokeColor('red');
  canvas.setDashed(true);
  canvas.begin();
  canvas.moveTo(0, 0);
  canvas.lineTo(100, 0);
  canvas.stroke();
  canvas.setFillColor('red');
  canvas.pointerEvents = true;
  canvas.rect(0, 50, 100, 50);
  canvas.fill();

  const [margin, line, box] = canvas.root.children;
  expect(canvas.root.childElementCount, 'a filled figure needs none').toBe(3);
  expect(line.hasAttribute('stroke-dasharray')).toBe(true);
  // The margin loses its dashes so that the gaps of the line can be hit too.
  expect(margin.hasAttribute('stroke-dasharray')).toBe(false);
  expect(document.elementFromPoint(...toPage(50, 4))).toBe(margin);
  expect(document.elementFromPoint(...toPage(50, 60))).toBe(box);
});

/**
 * `elementFromPoint` expects coordinates of the window. The test above can call this, since its
 * body runs after the module has been evaluated.
 */
const toPage = (x: number, y: number): [number, number] => {
  const { left, top } = document.querySelector('svg')!.getBoundingClientRect();
  return [left + x, top + y];
};

test('lines of any length have no more dashes than browsers draw at once', () => {
  const canvas = createCanvas();
  canvas.setDashed(true);
  canvas.setStrokeColor('#000000');
  const count = (length: number): number => {
    canvas.begin();
    canvas.moveTo(0, 0);
    canvas.lineTo(length, 10);
    canvas.stroke();
    const [dash, gap] = canvas.root.lastElementChild!.getAttribute('stroke-dasharray')!.split(' ').map(Number);
    return length / (dash + gap);
  };
  // At 600 the pattern stays 3 3, giving 600 / 6 = 100 pairs. At 1,000,000 about 166,668 pairs
  // would be needed, so the pattern is stretched some 55.6 times, to 166.67 each, which leaves
  // about 3000.
  expect([count(600), Math.round(count(1_000_000) / 100)]).toEqual([100, 30]);
});

test('the figures of a drawing share gradients; other drawings have their own', () => {
  const fill = (canvas: qzSvgCanvas2D, colors: [string, string], direction: string): string | null => {
    canvas.setGradient(...colors, 0, 0, 1, 1, direction);
    // The gradient wins over the fill style in `updateFill`, so the hatch doesn't show yet.
    canvas.setFillStyle('hatch');
    canvas.rect(0, 0, 1, 1);
    canvas.fill();
    return canvas.root.lastElementChild!.getAttribute('fill');
  };
  const svg = createPage();
  const id = 'qz-gradient-ff0000-1-0000ff-1-s-';
  expect(fill(createCanvas(svg), ['#FF0000', '#0000FF'], 'south')).toBe(`url(#${id}0)`);
  // Swapped colours in the opposite direction give the same picture, so the second canvas reuses
  // the first one's element.
  expect(fill(createCanvas(svg), ['#0000FF', '#FF0000'], 'north')).toBe(`url(#${id}0)`);
  expect(svg.querySelectorAll('linearGradient')).toHaveLength(1);
  // Identifiers must differ within the page, so the same gradient in another drawing gets the next
  // number.
  expect(fill(createCanvas(), ['#FF0000', '#0000FF'], 'south')).toBe(`url(#${id}1)`);

  const loose = new qzSvgCanvas2D(document.createElementNS(NS, 'g'));
  expect(fill(loose, ['#FF0000', '#0000FF'], 'south')).toBe('url(#id1)');
  loose.setFillColor('#00FF00');
  loose.rect(0, 0, 1, 1);
  loose.fill();
  expect(loose.root.lastElementChild!.getAttribute('fill')).toBe('url(#id2)');
});

test('a fill pattern is as dense in a zoomed drawing', () => {
  const svg = createPage();
  const sizes = [1, 4].map(scale => {
    const canvas = createCanvas(svg);
    canvas.scale(scale);
    canvas.setFillColor('#00FF00');
    canvas.setFillStyle('hatch');
    canvas.rect(0, 0, 1, 1);
    canvas.fill();
    const pattern = Object.values(canvas.fillPatterns)[0];
    expect(canvas.root.lastElementChild!.getAttribute('fill')).toBe(`url(#${pattern.id})`);
    const line = pattern.firstElementChild!;
    expect(line.getAttribute('stroke')).toBe('#00ff00');
    return [Number(pattern.getAttribute('width')), Number(line.getAttribute('stroke-width'))];
  });
  // Tile and line grow with the scale: 11.5 * 4 = 46 and 1.5 * 4 = 6. The second canvas must not
  // reuse the smaller pattern from the same `svg`.
  expect(sizes).toEqual([
    [11.5, 1.5],
    [46, 6],
  ]);
});

test('the shadow grows with the scale', () => {
  const canvas = createCanvas();
  const style = 'drop-shadow(2px 3px 4px rgba(0, 0, 0, 0.5))';
  canvas.setShadow(true, style);
  expect(canvas.getShadowFilter()).toBe(style);
  canvas.scale(2);
  // The first three lengths are doubled; the numbers of the colour stay, because the text is split
  // at its opening brackets.
  expect(canvas.getShadowFilter()).toBe('drop-shadow(4px 6px 8px rgba(0, 0, 0, 0.5))');
});

test('links enclose what is painted while they are open, and titles go with it', () => {
  const canvas = createCanvas(createExport());
  // Kept before `setLink`, which replaces `canvas.root` until the link is closed.
  const { root } = canvas;
  canvas.setFillColor('red');
  canvas.setLink('https://example.com', '_blank');
  canvas.setTitle('Tip');
  canvas.rect(0, 0, 1, 1);
  canvas.fill();
  canvas.setTitle(null);
  canvas.setLink(null);
  canvas.rect(0, 0, 1, 1);
  canvas.fill();

  const [link, rect] = root.children;
  expect(getAttributes(link)).toEqual({ 'xlink:href': 'https://example.com', target: '_blank' });
  expect(link.firstElementChild!.hasAttribute('pointer-events')).toBe(false);
  expect(link.textContent).toBe('Tip');
  expect(rect.getAttribute('pointer-events')).toBe('none');
  expect(rect.childElementCount).toBe(0);
  // Reading the output back shows that the `xlink` prefix is declared; set without its namespace,
  // the attribute would make the XML malformed.
  const file = new DOMParser().parseFromString(new XMLSerializer().serializeToString(root), 'text/xml');
  expect(file.querySelector('parsererror')).toBeNull();
});

/**
 * An empty shape stands for a reference with no shape behind it, null for no reference at all. In
 * the first row half of the 100 by 80 image stays visible each way, so it is enlarged to 200 by
 * 160 and moved back by a quarter of that.
 */
const clips: [string, string | null, Record<string, string>][] = [
  ['inset(25% 25% 25% 25%)', 'rect 0.25 0.25 0.5 0.5', { x: '-50', y: '-40', width: '200', height: '160' }],
  ['inset(10% 20%)', 'rect 0.2 0.1 0.6 0.7', {}],
  ['circle(50% at 50% center)', 'circle 0.5 0.5 0.5', { x: '0', y: '0', width: '100', height: '80' }],
  ['polygon(0 0, 150% 0%, 50% 100%)', 'polygon 0,0,1,0,0.5,1', { x: '0', width: '100' }],
  ['unknown(1%)', '', { x: '0', width: '100' }],
  ['inset', null, { x: '0', width: '100' }],
];

test.each(clips)('crops an image with %s', (clipPath, shape, attributes) => {
  const canvas = createCanvas();
  canvas.image(0, 0, 100, 80, picture, true, false, false, clipPath);
  const image = canvas.root.querySelector('image')!;
  expect(getAttributes(image)).toMatchObject(attributes);
  expect(image.hasAttribute('clip-path')).toBe(shape != null);
  const child = canvas.root.querySelector('clipPath')?.firstElementChild;
  // Removes floating-point noise. A list of points is not a number and zero is falsy, so both keep
  // their text.
  const values = Array.from(child?.attributes ?? [], ({ value }) => Number(Number(value).toFixed(3)) || value);
  expect(child ? [child.localName, ...values].join(' ') : '').toBe(shape ?? '');
});

test('clip paths are told apart on the page and within an export', () => {
  const getIds = (svg: Element): string[] => {
    const canvas = createCanvas(svg);
    // The first two flatten to the same identifier text, so a number must tell them apart; the
    // third repeats the first.
    for (const clip of ['inset(1.5% 2% 3% 4%)', 'inset(1% 5.2% 3% 4%)', 'inset(1.5% 2% 3% 4%)']) {
      canvas.image(0, 0, 1, 1, picture, true, false, false, clip);
    }
    return Array.from(canvas.root.querySelectorAll('image'), image =>
      image.getAttribute('clip-path')!.replace(/.*#(.*)\)/, '$1'),
    );
  };
  const id = 'qz-clippath-inset-1-5-2-3-4-';
  const other = 'qz-clippath-inset-1-5-2-3-4-1';
  expect(getIds(createExport())).toEqual([id + 0, other, id + 0]);
  // An export reuses the first clip path for the repeated text, while on the page the third image
  // gets its own.
  expect(getIds(createPage())).toEqual([id + 0, other, id + 2]);
});
