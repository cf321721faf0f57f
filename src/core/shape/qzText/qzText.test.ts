/*
 * Checks labels painted as HTML in the page, as HTML inside SVG and as plain SVG text. Most tests
 * start from a label that has been initialised and drawn once, so a later redraw meets the
 * remembered last value and either moves the existing elements or builds new ones. The tests for
 * moving and for the bounding box compare measured positions, so they need an environment that
 * really lays out text.
 */
import { beforeEach, expect, test } from 'vitest';
import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzText } from '.';

const { ALIGN_RIGHT, ALIGN_CENTER, ALIGN_TOP, ALIGN_MIDDLE, DIALECT_STRICTHTML, DIALECT_SVG } = qzConstants;
const base = qzText.prototype;

let container: HTMLElement;

beforeEach(() => {
  document.body.innerHTML = '<div id="html"></div><svg xmlns="http://www.w3.org/2000/svg"><g id="svg"/></svg>';
  container = document.getElementById('html')!;
});

/**
 * The dialect has to be set before the first redraw because it decides between HTML and plain
 * text, and the scale because painting divides the bounds by it. With centre and middle alignment
 * the point (100, 50) is the middle of the label, not its corner.
 */
const createLabel = (value: string, dialect: string, parent: Element = container): qzText => {
  const label = new qzText(value, new qzRectangle(100, 50, 80, 40), ALIGN_CENTER, ALIGN_MIDDLE);
  label.dialect = dialect;
  label.scale = 1;
  label.init(parent);
  label.redraw();
  return label;
};

const styles = (label: qzText): (string | null)[] => {
  const outer = label.node;
  const middle = outer.firstElementChild!;
  return [outer, middle, middle.firstElementChild!].map(element => element.getAttribute('style'));
};

test('a label in the page is placed and aligned by the styles of its three elements', () => {
  const label = createLabel('Text', DIALECT_STRICTHTML);
  // At scale 1 the bounds' x and y become left and top unchanged, and the margin of -0.5 both ways
  // becomes the translation by -50%.
  expect(styles(label)).toEqual([
    'position: absolute; left: 100px; top: 50px; pointer-events: none; width: 1px; height: 1px; ' +
      'box-sizing: border-box; font-size: 0; text-align: center; ',
    'display:inline-block; min-width: 100%; transform-origin: 0 0; transform: translate(-50%,-50%); ',
    `${label.getTextCss()}white-space: nowrap; `,
  ]);

  // The value stays the same, so this redraw goes through updateElements, and scale, rotation and
  // opacity must all reach the elements that already exist. An opacity of 50 percent becomes 0.5
  // in the CSS.
  label.scale = 2;
  label.opacity = 50;
  label.getTextRotation = () => 90;
  label.redraw();
  const [, middle, inner] = styles(label);
  expect(middle).toContain('transform: scale(2) rotate(90deg) translate(-50%,-50%); ');
  expect(inner).toContain('opacity: 0.5; ');
});

test.each([
  ['html', DIALECT_STRICTHTML],
  ['svg', DIALECT_STRICTHTML],
])('moving a label in %s keeps its elements, a new value replaces them', (id, dialect) => {
  const label = createLabel('<b>a</b>', dialect, document.getElementById(id)!);
  const bold = label.getContentNode()!.firstElementChild!;
  const before = bold.getBoundingClientRect().x;
  // Only the anchor moves, from 100 to 130. The identity check proves that the element was kept,
  // and the shift of 30 that it was really moved.
  label.bounds = new qzRectangle(130, 50, 80, 40);
  label.redraw();
  expect(label.getContentNode()!.firstElementChild).toBe(bold);
  expect(bold.getBoundingClientRect().x).toBeCloseTo(before + 30);

  // A value that differs from lastValue rules out the shortcut, so the old elements have to leave
  // the document.
  label.value = 'b';
  label.redraw();
  expect(label.getContentNode()!.textContent).toBe('b');
  expect(bold.isConnected).toBe(false);
});

test('a label that was hidden when its value changed shows it afterwards', () => {
  const label = createLabel('old', DIALECT_STRICTHTML, document.getElementById('svg')!);
  // Redrawing while hidden must not record 'new' as shown. If it did, the next redraw would only
  // move the elements and leave 'old' on the screen.
  label.visible = false;
  label.value = 'new';
  label.redraw();
  label.visible = true;
  label.redraw();
  expect(label.getContentNode()!.textContent).toBe('new');
});

test('plain text stays text, and line feeds of HTML labels start lines', () => {
  // A string in the SVG dialect is not HTML, so its angle brackets are characters to show and no
  // element may come of them.
  const plain = createLabel('1 < 2 <b>', DIALECT_SVG, document.getElementById('svg')!);
  expect(plain.node.textContent).toBe('1 < 2 <b>');
  expect(plain.node.querySelector('b')).toBeNull();
  expect(createLabel('<i>', qzConstants.DIALECT_MIXEDHTML).getHtmlValue()).toBe('&lt;i&gt;');
  // A line feed between lines becomes a break, while one at the end becomes a block of its own,
  // which gives the empty last line a height.
  expect(createLabel('a\nb\n', DIALECT_STRICTHTML).getHtmlValue()).toBe('a<br/>b<div><br></div>');
});

test('spacing and base spacing hold on the side of the alignment', () => {
  // The general spacing of 1 is added to each side: 5 gives 6 at the top, 3 gives 4 on the right
  // and 7 gives 8 on the left.
  const label = new qzText('', new qzRectangle(), ALIGN_RIGHT, ALIGN_TOP, null, null, 12, 0, 1, 5, 3, 0, 7);
  label.baseSpacingRight = 2;
  expect(label.getSpacing()).toMatchObject({ x: -6, y: 6 });
  // Without the base spacing the right side gives -4 instead of -4 - 2 = -6. A margin of 0 then
  // switches to the left side, whose base spacing is 0, so x is 8.
  expect(label.getSpacing(true)).toMatchObject({ x: -4, y: 6 });
  label.margin.x = 0;
  expect(label.getSpacing()).toMatchObject({ x: 8, y: 6 });
});

test.each([
  ['auto', 'שלום abc', 'rtl'],
  ['auto', '<p class="x">12 abc</p>', 'ltr'],
  ['vertical-rl', 'abc', 'vertical-rl'],
  ['sideways', 'abc', null],
])('text direction %s of %s', (direction, value, expected) => {
  // For "auto" the markup is stripped and the first letter decides: the digits of "12 abc" are
  // passed over and the class name in the tag doesn't count. A direction that isn't known gives
  // null.
  const label = new qzText(value, new qzRectangle());
  label.textDirection = direction;
  expect(label.getActualTextDirection()).toBe(expected);
});

test.each([
  ['plain text', 'Some text', DIALECT_SVG],
  ['HTML without markup', 'Some text', DIALECT_STRICTHTML],
  ['HTML with markup', 'Some <b>text</b><br>below', DIALECT_STRICTHTML],
])('the bounding box surrounds %s', (_kind, value, dialect) => {
  const svg = document.getElementById('svg')!;
  const label = createLabel(value, dialect, svg);
  label.updateBoundingBox();
  // The range measures in the window's coordinates and the box is in those of the SVG, so the
  // SVG's origin is subtracted before comparing.
  const origin = svg.ownerDocument.querySelector('svg')!.getBoundingClientRect();
  const range = document.createRange();
  range.selectNodeContents(dialect === DIALECT_SVG ? label.node.querySelector('text')! : label.getContentNode()!);
  const text = range.getBoundingClientRect();
  const box = label.boundingBox!;
  expect(box.x).toBeLessThanOrEqual(text.x - origin.x + 0.5);
  expect(box.x + box.width).toBeGreaterThanOrEqual(text.right - origin.x - 0.5);
  // The upper limit keeps the test from passing with a box that is merely huge. The padding of 3
  // is read from the prototype, where the defaults are stored.
  expect(box.width).toBeLessThan(text.width + base.textWidthPadding + 2);
  expect(Math.abs(box.getCenterY() - (text.y + text.height / 2 - origin.y))).toBeLessThan(2);
});
