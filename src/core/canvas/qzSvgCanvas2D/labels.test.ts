/*
 * Checks in a real layout where labels end up, how they take the pointer, how their markup is
 * treated and what an export holds. Each test draws on a canvas from createCanvas, finds the
 * resulting elements by their nesting below the root and compares their boxes with the anchor
 * passed to text. Canvases for an export live in a document without a layout, so their content is
 * copied into the page before it is measured. The page and the sanitize function are shared by the
 * tests and are put back after each one.
 */
import { afterEach, expect, test } from 'vitest';
import { labelMarkup } from '../../util/labelMarkup';
import { qzSvgCanvas2D } from '.';

const NS = 'http://www.w3.org/2000/svg';

/**
 * Makes a canvas that draws into a group within an svg element, either in the page or in an XML
 * document of its own, which is how an export is set up.
 */
const createCanvas = (onPage = true): qzSvgCanvas2D => {
  const svg = onPage
    ? document.body.appendChild(document.createElementNS(NS, 'svg'))
    : document.implementation.createDocument(NS, 'svg', null).documentElement;
  // With the svg at the corner of the page, client coordinates equal those of the drawing, so
  // boxes can be compared with anchors directly.
  (svg as SVGElement).setAttribute('style', 'position: absolute; left: 0; top: 0; overflow: visible;');
  return new qzSvgCanvas2D(svg.appendChild(svg.ownerDocument.createElementNS(NS, 'g')));
};

/**
 * Kept because one test replaces the function; afterEach puts it back even when that test fails.
 */
const sanitize = labelMarkup.sanitize;

afterEach(() => {
  document.body.replaceChildren();
  labelMarkup.sanitize = sanitize;
});

/** The anchor of a label in the box (100, 50, 80, 60). */
const anchors = { left: 100, center: 140, right: 180, top: 50, middle: 80, bottom: 110 };
const aligns = ['left', 'center', 'right'] as const;
const valigns = ['top', 'middle', 'bottom'] as const;

type Options = { text?: string; wrap?: boolean; overflow?: string; clip?: boolean; dir?: string };

const layouts: [string, Options][] = [
  ['as large as its text', {}],
  ['that runs from right to left', { dir: 'rtl' }],
  ['that is wrapped', { wrap: true, text: 'Several words to wrap' }],
  ['that is clipped', { wrap: true, clip: true, text: 'Many more words than fit into such a small box. '.repeat(3) }],
  ['as wide as its box', { overflow: 'width' }],
  ['that fills its box', { overflow: 'fill' }],
  ['that is vertical', { dir: 'vertical-rl', text: 'Word' }],
];

// Draws every layout at two scales with nine alignments, 18 canvases in all. The anchor is the
// point the alignment refers to: a label aligned right and bottom in the box gets (180, 110) and
// must end there.
test.each(layouts)('an HTML label %s lies at its anchor', (_, { text = 'Label', wrap, overflow, clip, dir }) => {
  for (const scale of [1, 2]) {
    for (const align of aligns) {
      for (const valign of valigns) {
        const canvas = createCanvas();
        canvas.scale(scale);
        canvas.text(anchors[align], anchors[valign], 80, 60, text, align, valign, wrap, 'html', overflow, clip, 0, dir);
        // The second of the three nested elements is measured, as it carries the width and height
        // limits of the label.
        const item = canvas.root.querySelector('foreignObject > div > div')!;
        const box = item.getBoundingClientRect();
        // The keys are the names of the alignments, so align and valign pick the edge or middle
        // that has to meet the anchor.
        const edges = {
          ...{ left: box.left, center: (box.left + box.right) / 2, right: box.right },
          ...{ top: box.top, middle: (box.top + box.bottom) / 2, bottom: box.bottom },
        };
        const place = `${align} ${valign} at ${scale}`;
        // A label may be wider than its box by the padding that keeps it from wrapping too early
        expect(Math.abs(edges[align] / scale - anchors[align]), place).toBeLessThanOrEqual(1);
        expect(Math.abs(edges[valign] / scale - anchors[valign]), place).toBeLessThanOrEqual(1);
        // The text is far too long for the box, so this holds by the maximum height alone.
        if (clip) expect(box.height / scale).toBeLessThanOrEqual(60);
      }
    }
  }
});

test('the element of a label lies where its text does: browsers leave out those that are far from what is in view', () => {
  const canvas = createCanvas();
  // Moves the label far from the origin, so an element left at the origin with its text
  // overflowing would fail the comparisons below.
  canvas.translate(9000, -9000);
  canvas.text(100, 50, 8000, 60, 'Title of a wide frame', 'center', 'middle', true, 'html');
  const [element, text] = ['foreignObject', 'foreignObject > div > div > div'].map(name =>
    canvas.root.querySelector(name)!.getBoundingClientRect(),
  );
  expect(element.left).toBeLessThanOrEqual(text.left);
  expect(element.right).toBeGreaterThanOrEqual(text.right);
  expect(Math.abs(element.top - text.top)).toBeLessThan(20);
});

test('the pointer meets the text of a label, and beside it what lies below', () => {
  const canvas = createCanvas();
  canvas.pointerEvents = true;
  canvas.text(100, 50, 200, 60, 'Text', 'center', 'middle', true, 'html');
  const { left, right, top, bottom } = canvas.root.querySelector('div > div > div')!.getBoundingClientRect();
  // elementFromPoint gives null where there is nothing, and contains answers false to that.
  const isHit = (x: number, y: number): boolean => canvas.root.contains(document.elementFromPoint(x, y));
  expect(isHit((left + right) / 2, (top + bottom) / 2)).toBe(true);
  // One row for each pixel of the text's height. The box is 200 wide around x = 100, so a point 10
  // to the left of this short text is still within the box of the label.
  const rows = Array.from({ length: bottom - top }, (_, i) => top + i);
  // Browsers find the element around the text in one of them.
  expect(rows.filter(y => isHit(left - 10, y)).length).toBeLessThan(2);
});

test('a label without a width, such as that of an edge, has nothing to wrap at', () => {
  const canvas = createCanvas();
  canvas.setFontSize(10);
  canvas.text(100, 50, 0, 0, 'Several words', 'center', 'middle', true, 'html');
  // One line at font size 10 is 12 high. Wrapping at a width of 0 would put the two words below
  // each other and double that.
  expect(canvas.root.querySelector('foreignObject > div > div')!.getBoundingClientRect().height).toBe(12);
});

test('a label that is laid out again keeps its content', () => {
  const canvas = createCanvas();
  canvas.text(10, 10, 80, 60, 'Some <b>text</b>', 'left', 'top', false, 'html');
  const content = canvas.root.querySelector('b')!;
  const block = content.parentElement!;
  const { left, top } = block.getBoundingClientRect();
  // A second canvas on the same root has none of the first one's state, so the new layout has to
  // come from the arguments and the font size set here.
  const next = new qzSvgCanvas2D(canvas.root);
  next.setFontSize(20);
  next.updateText(40, 30, 80, 60, 'left', 'top', false, null, false, 0, null, canvas.root);
  expect(canvas.root.querySelector('b')).toBe(content);
  // From (10, 10) to (40, 30) is 30 across and 20 down. Aligned left and top, the label grows away
  // from its anchor, so the larger font does not disturb the comparison.
  expect(block.getBoundingClientRect().left).toBeCloseTo(left + 30, 0);
  expect(block.getBoundingClientRect().top).toBeCloseTo(top + 20, 0);
  expect(getComputedStyle(content).fontSize).toBe('20px');
});

test('an exported label has a text for viewers without HTML, at the same place', () => {
  const canvas = createCanvas(false);
  // Makes the alternate text from the label's own markup without its tags, so A<br>B has to turn
  // up as AB.
  canvas.getAlternateText = (_object, ...rest) => String(rest[4]).replace(/<.*?>/g, '');
  canvas.translate(10, 0);
  canvas.scale(2);
  canvas.text(100, 50, 0, 0, 'A<br>B', 'center', 'bottom', false, 'html');
  const svg = document.body.appendChild(document.importNode(canvas.root.parentElement!, true));
  const choice = svg.querySelector('switch')!;
  const [html, text] = choice.children;
  expect(html.getAttribute('requiredFeatures')).toMatch(/#Extensibility$/);
  expect(html.querySelector('div')!.getAttribute('style')).toMatch(
    /align-items: unsafe flex-end; justify-content: unsafe center; .*padding-top: \d+px; margin-left: [\d.]+px; width: 1px; height: 1px; /,
  );
  expect(text.textContent).toBe('AB');
  // A switch shows the first child that the viewer supports, so the text has no box until the HTML
  // is gone.
  html.remove();
  const box = text.getBoundingClientRect();
  // The translation is scaled as well: (100 + 10) * 2 = 220.
  expect((box.left + box.right) / 2).toBeCloseTo(220, 0);

  canvas.foAltText = null;
  // The first label is still in the root, hence the look at the last element below.
  canvas.text(100, 50, 0, 0, 'C', 'center', 'bottom', false, 'html');
  expect(canvas.root.lastElementChild!.querySelector('switch')).toBeNull();
});

test.each(aligns)('viewers without HTML show Hebrew that lies %s from right to left, at the same place', align => {
  const [plain, turned] = [null, 'rtl'].map(dir => {
    const canvas = createCanvas(false);
    canvas.getAlternateText = () => 'כן!';
    canvas.text(100, 50, 0, 0, 'כן!', align, 'top', false, 'html', null, false, 0, dir);
    const svg = document.body.appendChild(document.importNode(canvas.root.parentElement!, true));
    svg.querySelector('foreignObject')!.remove();
    // Character 2 is the exclamation mark. It takes its side from the direction of the text: right
    // of the Hebrew letters by default, left of them from right to left. The text as a whole must
    // not move.
    const text = svg.querySelector('text')!;
    return { left: text.getBoundingClientRect().left, end: text.getStartPositionOfChar(2).x };
  });
  expect(turned.left).toBeCloseTo(plain.left, 0);
  expect(turned.end).toBeLessThan(plain.end);
});

test('markup is cleaned before it becomes elements, and never breaks out of its label', () => {
  // A simple filter that drops attributes such as onclick shows that the markup passes through
  // sanitize, both on the page and in an export.
  labelMarkup.sanitize = markup => markup.replace(/ on\w+="[^"]*"/g, '');
  for (const onPage of [true, false]) {
    const canvas = createCanvas(onPage);
    canvas.text(0, 0, 0, 0, '</div></div><i onclick="alert(1)">a</i> &amp; b<br>', 'left', 'top', false, 'html');
    const block = canvas.root.querySelector('foreignObject > div > div > div')!;
    // An XML document writes namespaces and closes br, so both are evened out before the
    // comparison.
    expect(block.innerHTML.replace(/ xmlns="[^"]*"/g, '').replace('<br />', '<br>')).toBe('<i>a</i> &amp; b<br>');
  }
  // The unclosed b and the br come back as well-formed XML.
  expect(createCanvas().convertHtml('<b onclick="alert(1)">a<br>b')).toBe('<b>a<br />b</b>');
});

test('plain labels are written as they are, a line an element', () => {
  const canvas = createCanvas();
  canvas.setFontSize(10);
  // 5 sets the bits for bold and underline, as the attributes checked below show.
  canvas.setFontStyle(5);
  canvas.setFontBackgroundColor('#ffff00');
  canvas.text(50, 20, 0, 0, '<b> |\n\n|', 'center', 'top');
  const group = canvas.root.firstElementChild!;
  const [first, last] = group.querySelectorAll('text');
  expect([first.textContent, last.textContent]).toEqual(['<b> |', '|']);
  // The empty line between has no element but keeps its height: two steps of 12.
  expect(Number(last.getAttribute('y')) - Number(first.getAttribute('y'))).toBe(24);
  expect(group.getAttribute('text-anchor')).toBe('middle');
  expect([group.getAttribute('font-weight'), group.getAttribute('text-decoration')]).toEqual(['bold', 'underline']);

  const background = group.querySelector('rect')!.getBoundingClientRect();
  for (const text of [first, last]) {
    const { left, right } = text.getBoundingClientRect();
    expect(left).toBeGreaterThanOrEqual(background.left);
    expect(right).toBeLessThanOrEqual(background.right);
  }
});

test.each(aligns)('plain text from right to left lies %s like any other', align => {
  const [plain, turned] = [null, 'rtl'].map(dir => {
    const canvas = createCanvas();
    canvas.text(100, 50, 0, 0, 'Label', align, 'top', false, '', null, false, 0, dir);
    return canvas.root.querySelector('text')!.getBoundingClientRect();
  });
  expect(turned.left).toBeCloseTo(plain.left, 0);
});

test('the CSS of a label that fills its box and of one with nothing to wrap in', () => {
  const getCss = (w: number, overflow: string): string[] => {
    // createCss calls back before it returns, so the texts are there when css is returned. They
    // are the CSS of the outer, middle and inner element, then the overflow.
    let css: string[] = [];
    qzSvgCanvas2D.createCss(
      ...([w, 40, 'left', 'top', true, overflow, false, null, null, null] as const),
      ...(['', '', 1, (_dx: number, _dy: number, ...texts: string[]) => (css = texts)] as const),
    );
    return css;
  };
  const [flex, item, block] = getCss(100, 'fill');
  expect(flex).toBe('width: 100px; height: 40px; ');
  // The middle element is 2 narrower than the box, hence 98 for a width of 100.
  expect(item).toBe(
    'box-sizing: border-box; font-size: 0; text-align: left; width: 98px; height: 40px; overflow: hidden; ',
  );
  expect(block).toMatch(/^width: 100%; height: 100%; white-space: normal; /);
  // Wrapping is asked for here too, but a width of 0 turns it off.
  expect(getCss(0, '')[2]).toBe('white-space: nowrap; ');
});
