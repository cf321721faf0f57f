/*
 * Checks the conversion of SVG drawings into pages of cells, from single helpers for paths and
 * styles up to whole files. Small builders wrap markup into a drawing, and readCells parses the
 * resulting file back into plain records, so that the tests compare boxes, styles and labels
 * instead of raw XML. Pictures inside a style are decoded before they are searched. All of it
 * needs a DOMParser in the test environment.
 */
import { expect, test, vi } from 'vitest';
import { convertSvgToKestle } from '.';
import { toISvgElement } from './ISvgElement';
import type { ProcessedElements } from './KestleElement';
import { computePaintedPathBoundingBox, computePathBoundingBox } from './path/pathBoundingBox';
import { SvgArrow } from './SvgArrow';
import { SvgImage } from './SvgImage';
import { SvgPath } from './SvgPath';
import { SvgText } from './SvgText';
import { convertSvgStyleToCssStyle, convertTransform, SVGStyle, unifyStyle } from './style';
import { VSDConverter } from './vsd/VSDConverter';

/**
 * Gives the first element of the markup. The wrapper declares the namespace, without which the
 * parser would not make SVG elements of it.
 */
const parse = (markup: string) =>
  toISvgElement(
    new DOMParser().parseFromString(`<svg xmlns="http://www.w3.org/2000/svg">${markup}</svg>`, 'text/xml')
      .documentElement.firstElementChild!,
  );

/**
 * The attributes go onto the root, where tests set the size, the viewBox or the name of a page.
 */
const svg = (content: string, attributes = ''): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" ${attributes}>${content}</svg>`;

/** The cells of a page with their styles as records. */
function readCells(file: string, page = 0) {
  const root = new DOMParser().parseFromString(file, 'text/xml').getElementsByTagName('root')[page];
  // The first two children of a root are skipped, so that index 0 is the first cell made from the
  // drawing.
  return Array.from(root.children)
    .slice(2)
    .map(cell => {
      // The first child of a cell carries its box. A missing attribute counts as 0, because
      // Number(null) is 0.
      const geometry = cell.firstElementChild!;
      const box = ['x', 'y', 'width', 'height'].map(name => Number(geometry.getAttribute(name)));
      const read = (name: string): string => cell.getAttribute(name) ?? '';
      // The value is HTML markup, so it is parsed once more to compare the bare text.
      const label = new DOMParser().parseFromString(read('value'), 'text/html').body.textContent;
      return { id: read('id'), style: read('style'), box, label, source: read('source'), target: read('target') };
    });
}

test('texts are as large as in the drawing, however it says so', async () => {
  const content = '<text x="0" y="20">a</text><text x="0" y="60" style="font: bold 20px/1.2 Arial, serif">b</text>';
  const cells = readCells(await convertSvgToKestle(svg(content)));
  // A text that names no size gets 16, and the second takes its 20 from the `font` shorthand.
  expect(cells.map(({ style }) => /fontSize=[\d.]+/.exec(style)?.[0])).toEqual(['fontSize=16', 'fontSize=20']);
});

test('a line is as high as its runs, and the blanks between them too, when only these tell their size', async () => {
  const content = '<text y="1"><tspan font-size=".5">a </tspan><tspan font-size=".5">b</tspan></text>';
  const file = await convertSvgToKestle(svg(content, 'width="400" height="400" viewBox="0 0 10 10"'));
  const [{ box, style }] = readCells(file);
  // The viewBox of 10 units fills 400 pixels, a scale of 40, so a size of .5 becomes 20; the
  // height of 24 is 1.2 times that.
  expect([box[3], style]).toEqual([24, expect.stringContaining('fontSize=20')]);
  expect(file).toMatch(/&lt;span style=&quot;font-size: 20px/);
});

test('pictures keep their proportions unless they may be stretched, and what a path cuts out of them', async () => {
  const image = (attributes: string) =>
    `<image href="data:image/png;base64,AAAA" width="40" height="20" ${attributes}/>`;
  const clip = '<clipPath id="c"><circle cx="10" cy="10" r="10"/></clipPath>';
  const content = `${clip}${image('')}${image('preserveAspectRatio="none"')}${image('clip-path="url(#c)"')}`;
  const [usual, stretched, cut] = readCells(await convertSvgToKestle(svg(content)));
  expect([usual, stretched].map(({ style }) => style.includes('imageAspect=0'))).toEqual([false, true]);
  // The picture is 40 wide, but the circle around (10,10) with radius 10 leaves just the square
  // from 0 to 20.
  expect(cut.box.map(Math.round)).toEqual([0, 0, 20, 20]);
  // getPicture is a constant declared further down. It can be used here because test bodies run
  // after the whole module has been evaluated.
  expect(getPicture(cut.style)).toMatch(/clip-path.*<image/s);
});

/**
 * Each row holds a path and its minX, minY, maxX and maxY. For T the control point (50,100) is
 * mirrored at (100,0) to (150,-100), hence the -50. The radii of "A1 1" grow to 5. An ellipse
 * turned by 90 degrees has its radius of 20 upright, so from its centre at (10,10) it reaches up
 * to -10.
 */
const boxes: [string, number[]][] = [
  ['M0,0 L100,100', [0, 0, 100, 100]],
  ['m10 10 20 0 0 20z', [10, 10, 30, 30]],
  ['M0 0 Q50 100 100 0 T200 0', [0, -50, 200, 50]],
  ['M0 0 C0 100 100 100 100 0', [0, 0, 100, 75]],
  ['M0 0 A5 5 0 0 1 10 0', [0, -5, 10, 0]],
  ['M0 0 A1 1 0 0 0 10 0', [0, 0, 10, 5]],
  // A circle remains one however it is turned.
  ['M0 0 A5 5 45 1 1 10 0 A5 5 45 1 1 0 0', [0, -5, 10, 5]],
  ['M0 10 A20 10 90 0 1 20 10', [0, -10, 20, 10]],
  // Minified: the flags of the arc need no blanks.
  ['M0 0a5 5 0 0110 0h5', [0, -5, 15, 0]],
];

test.each(boxes)('the box around %s', (d, expected) => {
  const { minX, minY, maxX, maxY } = computePathBoundingBox(d);
  // Compared to six decimals, since sines and cosines leave tiny remainders: cos(π/2) is not
  // exactly 0.
  for (const [index, value] of [minX, minY, maxX, maxY].entries()) expect(value).toBeCloseTo(expected[index], 6);
});

test('a stroke takes half of its width on each side', () => {
  expect(computePaintedPathBoundingBox('M0,0 L100,100', 0.5)).toEqual({
    minX: -0.25,
    minY: -0.25,
    maxX: 100.25,
    maxY: 100.25,
  });
});

/**
 * The first row shows that a unit behind the angle does no harm, and the last that a matrix gives
 * no entries at all.
 */
const transforms: [string, Record<string, number>][] = [
  ['rotate(45deg)', { rotation: 45 }],
  ['translate(10)', { dx: 10 }],
  ['translate(10, 20) rotate(45) scale(2)', { dx: 10, dy: 20, rotation: 45, scaleX: 2, scaleY: 2 }],
  ['matrix(1 0 0 1 5 5)', {}],
];

test.each(transforms)('cells are moved by %s', (transform, expected) => {
  expect(Object.fromEntries(convertTransform(transform).map(({ name, value }) => [name, value]))).toEqual(expected);
});

/**
 * A row is a property, its value and the expected CSS. The unreadable opacity expects an empty
 * text, as it yields no declaration, and the turn about a centre yields two.
 */
const declarations: [string, string, string][] = [
  ['font-weight', '650', 'font-weight: normal'],
  ['text-anchor', 'middle', 'text-align: center'],
  ['fill', 'none', 'color: transparent'],
  ['letter-spacing', '0', 'letter-spacing: 0'],
  ['font-size', '12pt', 'font-size: 12pt'],
  ['opacity', 'abc', ''],
  ['transform', 'rotate(30, 10, 20)', 'transform: rotate(30deg);transform-origin: 10px 20px'],
];

test.each(declarations)('labels show %s %s', (name, value, expected) => {
  expect(
    convertSvgStyleToCssStyle(name, value)
      .map(style => `${style.name}: ${style.value}`)
      .join(';'),
  ).toBe(expected);
});

test('attributes that style an element move into its style, over what it said before', () => {
  const element = parse('<path fill="red" d="M0 0" style="fill: blue; marker-end: url(&quot;a;b:c&quot;)" stroke=""/>');
  unifyStyle(element);
  // The replaced fill keeps its place, because setting a known key of a Map does not move it,
  // while the new stroke goes to the end. The ";" and ":" inside the quoted address must not split
  // the declaration.
  expect(element.getAttribute('style')).toBe('fill:red;marker-end:url("a;b:c");stroke:');
  expect([element.getAttribute('fill'), element.getAttribute('stroke'), element.getAttribute('d')]).toEqual([
    null,
    null,
    'M0 0',
  ]);
  // The second SVGStyle reads the attribute afresh, so this proves that the removal was written to
  // the element and not just to the first object.
  new SVGStyle(element).removeStyle('fill');
  expect(new SVGStyle(element).hasStyle('fill')).toBe(false);
});

test('pictures keep their data, and damaged metafiles leave an empty cell', async () => {
  const create = (href: string) => SvgImage.create(parse(`<image href="${href}" width="10" height="5"/>`)).convert();
  // The ";base64" is gone from the address, since a ";" would end the entry in the cell's style.
  expect((await create('data:image/png;base64,AAAA')).style).toContain('image=data:image/png,AAAA');
  const text = '&lt;svg xmlns=&quot;http://www.w3.org/2000/svg&quot;/&gt;';
  // The markup is escaped because it sits inside an attribute; the parser undoes this before the
  // image is read.
  const { style } = await create(`data:image/svg+xml;utf8,${text}`);
  expect(getPicture(style)).toBe('<svg xmlns="http://www.w3.org/2000/svg"/>');
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Data that cannot be decoded must not stop a conversion: the cell comes back empty, with a
  // single warning.
  expect(await create('data:image/emf;base64,???')).toMatchObject({ style: '', widthPx: 0 });
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();
});

test('a path becomes a picture of itself', async () => {
  const { style, xPx, widthPx } = await SvgPath.create(parse('<path d="M0,0 L100,100"/>')).convert();
  // The path names no stroke width, and the result shows one of 0.5: a quarter of a pixel is added
  // on each side of 0 to 100.
  expect([xPx, widthPx]).toEqual([-0.25, 100.5]);
  const picture = /image=data:image\/svg\+xml,([^;]+);/.exec(style)![1];
  expect(atob(picture)).toContain('viewBox="-0.25 -0.25 100.5 100.5"');
});

test('the runs of a text keep their style, their blanks and their characters', async () => {
  const text =
    '<text x="10" y="20" width="100" height="30" style="font-size:12px">if a &lt; b <tspan font-weight="700">then</tspan> go</text>';
  const element = parse(text);
  // The text is converted here without the rest of the pipeline, so the test itself moves the
  // attributes of the text and its parts into their styles.
  for (const part of [element, ...element.getElementsByTagName('*')]) unifyStyle(part);
  const cell = (await SvgText.create(element).convert())!;
  // The box ends at the y of the text: 20 less the height of 30 gives -10.
  expect(cell).toMatchObject({ xPx: 10, yPx: -10, widthPx: 100, heightPx: 30 });
  expect(cell.style).toBe('text;html=1;whiteSpace=wrap;spacing=0;fontSize=12');
  // The value is escaped HTML inside HTML. The first parse gives the markup as text, and the
  // second gives the label itself.
  const [markup] = [new DOMParser().parseFromString(cell.value, 'text/html').body.textContent];
  const label = new DOMParser().parseFromString(markup, 'text/html').body;
  expect(label.textContent).toBe('if a < b then go');
  // The weight of 700 arrives as the word "bold", as toFontWeight turns it.
  expect(label.querySelectorAll('span')[1].style.fontWeight).toBe('bold');
  // A text of nothing but blanks makes no cell.
  expect(await SvgText.create(parse('<text> </text>')).convert()).toBeUndefined();
});

test('an arrow connects to the shapes that it nearly touches', async () => {
  const shape = (id: string, xPx: number) =>
    [id, { id, value: '', style: '', xPx, yPx: 0, widthPx: 50, heightPx: 50 }] as const;
  // The near shape ends at x 50, 15 pixels before the line starts at 65. The far one begins at
  // 220, 20 pixels behind the line's end at 200.
  const processed: ProcessedElements = new Map([shape('near', 0), shape('far', 220)]);
  const group = parse(
    '<g><defs><marker id="m" markerWidth="10" markerHeight="7"/></defs>' +
      '<path d="M65,25 H200" style="marker-end:url(#m);stroke:red"/><text>yes</text></g>',
  );
  expect(SvgArrow.isArrow(group)).toBe(true);
  const edge = await SvgArrow.create(group, processed).convert();
  expect(edge).toMatchObject({ source: 'near', value: 'yes' });
  // One marker at the end gives an arrow head there and none at the start. The size of 7 equals
  // the marker's height.
  expect(edge.style).toMatch(/endArrow=classic;endFill=1;startArrow=none.*strokeColor=red.*endSize=7/);
  // 20 pixels are too far.
  expect(processed.get(edge.target!)).toMatchObject({ style: 'virtual', xPx: 200, yPx: 25 });
});

test('each document becomes a page, blank lines in it or not', async () => {
  const first = svg('\n\n<rect width="10" height="10"/>\n  \n', 'width="210mm" height="297mm"');
  const file = await convertSvgToKestle(
    `${first}\n\n<note/>\n \n${svg('', 'page-name="A &amp; &quot;B&quot;" viewBox="0,0,1024,768"')}`,
  );
  const pages = [...new DOMParser().parseFromString(file, 'text/xml').getElementsByTagName('diagram')];
  // The foreign element between the drawings makes no page. A drawing without a name gets a
  // numbered default, and escaped characters in a given name come back as they were.
  expect(pages.map(page => page.getAttribute('name'))).toEqual(['Страница-1', 'A & "B"']);
  const models = pages.map(page => page.firstElementChild!);
  // The first width comes from the 210 of the `width` attribute, the second from the viewBox,
  // which is written with commas.
  expect(models.map(model => model.getAttribute('pageWidth'))).toEqual(['210', '1024']);
  expect(readCells(file)).toHaveLength(1);
  // Markup with an unclosed group is refused as a whole instead of giving an empty file.
  await expect(convertSvgToKestle('<svg><g></svg>')).rejects.toThrow('No valid SVG elements found');
});

test('addresses with parameters that nobody has escaped keep no drawing from being read', async () => {
  const content = '<a href="https://example.com/?a=1&b=2"><text>A &amp; B</text></a>';
  // The bare "&" in the address is invalid XML and has to be mended, while the "&amp;" that is
  // already right must not be escaped twice.
  expect(readCells(await convertSvgToKestle(svg(content))).map(({ label }) => label)).toEqual(['A & B']);
});

test('elements lie where the drawing shows them, whatever moves the groups around them', async () => {
  const file = await convertSvgToKestle(
    svg(
      '<style>.a{stroke:red}</style><g transform="translate(100 50) scale(2)">' +
        '<rect class="a" width="20" height="10"/><text x="10" y="5" text-anchor="middle" font-size="5">Label</text></g>' +
        '<path d="M0 0 L5 5" marker-end="none"/>',
      'width="400" height="400"',
    ),
  );
  const [rect, text, line] = readCells(file);
  // Scaled by 2 and moved, the rectangle covers 100 to 140 and 50 to 70. Its stroke of 1 becomes 2
  // and adds 1 on each side.
  expect(rect.box).toEqual([99, 49, 42, 22]);
  // The anchor at x 10 lands at 10 · 2 + 100 = 120, and a text anchored in the middle has its
  // centre there, whatever width its letters are measured to have.
  expect(text.box[0] + text.box[2] / 2).toBeCloseTo(120, 0);
  expect(text.style).toContain('fontSize=10');
  // "none" is no marker, so the line remains a picture and does not become an arrow.
  expect(line.style).toContain('shape=image');
});

/** The picture that a cell shows. */
const getPicture = (style: string): string => atob(/image=data:image\/svg\+xml,([^;]+)/.exec(style)![1]);

test('a shape with a shadow is one picture, as large as both', async () => {
  const filter = (id: string) =>
    `<defs><filter filterUnits="userSpaceOnUse" id="${id}"><feOffset dx="4" dy="6"/></filter></defs>`;
  const path = (style: string) => `<path d="M300 100H400V200H300Z" style="${style}"/>`;
  const page = svg(
    `<g>${filter('a')}${path('fill: #fc0; filter: url(#a)')}` +
      `${filter('b')}${path('fill: none; stroke: #000; stroke-width: 2; filter: url(#b)')}</g>`,
    'width="800" height="600" page-name="Plan"',
  );
  // Replaces the loader with one whose converter returns the prepared page, so the empty bytes
  // below do not matter. It has to be set before init is called.
  VSDConverter.loadLibrary = async () => async () => page;
  const converter = new VSDConverter();
  await converter.init();
  const file = await convertSvgToKestle(await converter.toSVGString(new Uint8Array()));
  expect(file).toContain('name="Plan"');
  const [shape, ...others] = readCells(file);
  expect(others).toEqual([]);
  // With its stroke of 2 the shape covers 299 to 401 and 99 to 201. The shadow, 4 to the right and
  // 6 down, extends this to 405 and 207, hence 106 by 108.
  expect(shape.box).toEqual([299, 99, 106, 108]);
  // Without a region of its own, a filter covers a share of the whole drawing.
  expect(getPicture(shape.style)).toMatch(/<filter.*<svg width="800" height="600"/s);
});

test('figures are painted in their own units, where their masks and gradients lie', async () => {
  const content =
    '<mask id="m" maskUnits="userSpaceOnUse" x="0" y="0" width="5" height="5"><rect width="5" height="5"/></mask>' +
    '<g transform="translate(100 50) scale(2)"><rect width="10" height="10" mask="url(#m)"/></g>';
  const [cell] = readCells(await convertSvgToKestle(svg(content)));
  // The square covers 100 to 120 and 50 to 70 after the transform; the thin stroke adds 0.25 on
  // each side.
  expect(cell.box).toEqual([99.75, 49.75, 20.5, 20.5]);
  // The path keeps its own coordinates and carries the matrix beside them. With the matrix worked
  // into its points, the mask, which is given in the same units, would no longer fit.
  expect(getPicture(cell.style)).toMatch(
    /<mask [^>]*id="m".*<path [^>]*d="M0 0h10v10h-10Z"[^>]*transform="matrix\(2 0 0 2 100 50\)"/s,
  );
});

test('a shape shows the shadow of the group around it', async () => {
  const content =
    '<filter id="f"><feOffset dx="5" dy="5"/></filter><g filter="url(#f)"><rect width="10" height="10"/></g>' +
    '<g filter="url(#f)"><rect width="10" height="10"/><rect width="10" height="10"/></g>';
  const cells = readCells(await convertSvgToKestle(svg(content)));
  // A lone shape takes on the filter of its group and grows by the offset of 5, from 10.5 to 15.5.
  // Two shapes in one group keep their own size.
  expect(cells.map(({ box }) => box[2])).toEqual([15.5, 10.5, 10.5]);
});

test('lines of texts stand where nested parts put them', async () => {
  const line = (x: number, y: number, text: string) =>
    `<tspan class="paragraph"><tspan x="${x}" y="${y}"><tspan style="fill:red">${text}</tspan></tspan></tspan>`;
  const content = `<text style="font-size:20px">${line(100, 50, 'One')}${line(100, 90, 'Two')}</text>`;
  const cells = readCells(await convertSvgToKestle(svg(content)));
  expect(cells.map(({ label }) => label)).toEqual(['One', 'Two']);
  // The position sits on the middle of three nested parts. The centre of each line lies 7 pixels
  // above its baseline, so 50 gives 43 and 90 gives 83.
  expect(cells.map(({ box }) => Math.round(box[1] + box[3] / 2))).toEqual([43, 83]);
  expect(cells[0].box[0]).toBeCloseTo(100, 0);
});

test('texts are as translucent as the groups around them and their colours together', async () => {
  const texts = '<text style="opacity:0.5;fill-opacity:1">A</text><text style="fill-opacity:0.5">B</text>';
  const file = await convertSvgToKestle(svg(`<g opacity="50%">${texts}</g>`));
  // The group's 50% counts as 0.5. Multiplied by 0.5 and 1 for the first text, and by 0.5 for the
  // second, it gives 0.25 both times.
  expect(file.match(/opacity: [\d.]+/g)).toEqual(['opacity: 0.25', 'opacity: 0.25']);
});

test('a part that is only raised or lowered goes on behind the letters before it', async () => {
  const parts = '<tspan y="46">2</tspan><tspan y="50"> + y</tspan>';
  const content = `<text x="100" y="50" style="font:20px sans-serif">xxx${parts}</text>`;
  const [start, raised, rest] = readCells(await convertSvgToKestle(svg(content))).map(({ box }) => box);
  // The parts name a y but no x, so they go on where the letters before them end. Two pixels of
  // overlap are allowed between the measured boxes.
  expect(raised[0]).toBeGreaterThan(start[0] + start[2] - 2);
  expect(rest[0]).toBeGreaterThan(raised[0] + raised[2]);
});

test('words have the lines of all that is around them', async () => {
  const content =
    '<text text-decoration="underline"><tspan text-decoration="line-through"><tspan>a</tspan></tspan></text>';
  const file = await convertSvgToKestle(svg(content));
  // The innermost part names no decoration of its own, yet its label has to carry both lines, the
  // outer one first.
  expect(file).toMatch(/text-decoration: underline line-through[^&]*&quot;&gt;a&lt;/);
});

/**
 * The tag is left open, so that each row can add its own attributes and close it.
 */
const image = '<image width="1" height="1" href="data:image/png;base64,AAAA"';
/**
 * Stretching, mirroring and turning can be told by a cell's style, so the picture stays a plain
 * one. A slant or a mask cannot, and there the picture is wrapped in an SVG. The slanted matrix
 * moves the lower edge by 40, which makes the box 80 wide.
 */
const pictures: [string, string, number[], RegExp][] = [
  ['stretched', `${image} transform="matrix(40 0 0 20 100 50)"/>`, [100, 50, 40, 20], /imageAspect=0/],
  ['mirrored', `${image} transform="matrix(-40 0 0 40 100 50)"/>`, [60, 50, 40, 40], /flipH=1(?!.*rotation)/],
  ['turned and mirrored', `${image} transform="matrix(0 40 40 0 0 0)"/>`, [0, 0, 40, 40], /rotation=-90;.*flipH=1/],
  ['slanted', `${image} transform="matrix(40 0 40 40 0 0)"/>`, [0, 0, 80, 40], /image=data:image\/svg/],
  ['masked', `<mask id="m"/>${image} mask="url(#m)" transform="scale(40)"/>`, [0, 0, 40, 40], /image=data:image\/svg/],
];

test.each(pictures)('a %s picture stays so', async (_name, content, box, style) => {
  const [cell] = readCells(await convertSvgToKestle(svg(content)));
  expect(cell.box).toEqual(box);
  expect(cell.style).toMatch(style);
});

/**
 * A square viewBox in 40 by 20 is shown at 20 by 20 and centred, so it starts at 100 + 10. Without
 * a size the symbol fills the drawing of 800 by 600, and its square of 600 starts at 100.
 */
const references: [string, string, number[]][] = [
  ['a symbol as large as asked', '<use href="#s" x="100" y="10" width="40" height="20"/>', [110, 10, 20, 20]],
  ['a symbol without a size', '<use href="#s"/>', [100, 0, 600, 600]],
  ['a shape that is drawn itself', '<use href="#r" y="50"/>', [0, 50, 100, 100]],
];

test.each(references)('references show %s', async (_name, use, expected) => {
  const symbol = '<symbol id="s" viewBox="0 0 10 10"><rect width="10" height="10"/></symbol>';
  const content = `${symbol}<g><rect id="r" width="100" height="100"/></g>${use}`;
  const cells = readCells(await convertSvgToKestle(svg(content, 'width="800" height="600"')));
  // The thinnest line is half a pixel wide.
  const [x, y, width, height] = cells[1].box;
  // Index 1 is the reference, because the rectangle inside the group is a cell of its own and
  // comes first.
  expect([x + 0.25, y + 0.25, width - 0.5, height - 0.5]).toEqual(expected);
});

test('style sheets may speak of the drawing itself, and the closest rule wins', async () => {
  // "#d .line" outweighs the later "#d path", since a class counts more than an element name. The
  // em is relative to the inherited 10px, so .5em makes 5.
  const rules = '#d .line{stroke:#f00}#d path{stroke:#0f0;fill:none}.all{font-size:10px}.half{font-size:.5em}';
  const content = `<style>${rules}</style><path class="line" d="M0 0H9"/><text class="half" y="9">a</text>`;
  const [line, text] = readCells(await convertSvgToKestle(svg(content, 'id="d" class="all"')));
  expect(getPicture(line.style)).toContain('stroke:#f00');
  expect(text.style).toContain('fontSize=5');
});

test('clipped groups show and take only what is left of them, with colours that mix', async () => {
  const clip = '<clipPath id="c"><circle cx="10" cy="10" r="10"/></clipPath>';
  const figures =
    '<rect width="50" height="50" fill="red"/><rect width="50" height="50" style="mix-blend-mode:screen"/>' +
    '<rect x="40" width="5" height="5"/><text y="5">label</text>';
  const content = `${clip}<g transform="translate(100 0) scale(2)"><g clip-path="url(#c)">${figures}</g></g>`;
  const [picture, text, ...others] = readCells(await convertSvgToKestle(svg(content)));
  expect(others).toEqual([]);
  // The circle spans 0 to 20, which becomes 100 to 140 across and 0 to 40 down. The rectangle at x
  // 40 lies wholly outside the clip and adds neither size nor a cell.
  expect(picture.box).toEqual([99.75, -0.25, 40.5, 40.5]);
  // Both figures must be in the same picture, as the blend mode can mix only with what is painted
  // beneath it there.
  expect(getPicture(picture.style)).toMatch(/red.*mix-blend-mode/s);
  expect(text.label).toBe('label');
});

test('an illustration of very many figures is one picture, and its texts remain', async () => {
  const figures = Array.from({ length: 500 }, (_, x) => `<rect x="${x}" width="1" height="9"/>`).join('');
  const cells = readCells(await convertSvgToKestle(svg(`${figures}<text>label</text>`)));
  // The first cell holds all 500 figures and has no label. The text stays a cell of its own, so
  // that it can still be read as text.
  expect(cells.map(({ label }) => label)).toEqual(['', 'label']);
});
