/*
 * Draws text widgets, from links and notes to a callout, and registers them as one family. Notes,
 * lists and text boxes share one helper that splits the text into lines and gives each its height;
 * the shape only says where a line goes and what stands before it. In most shapes the box is
 * painted first and the shadow turned off after it, so that the text and decoration on top cast
 * none.
 */
import {
  BOX,
  choices,
  choose,
  each,
  fill,
  fillAndStroke,
  font,
  getTextWidth,
  type Pen,
  registerFamily,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  write,
} from '../../editor/shapes/drawing';
import { split } from '../parts/lists';
import { barSize, barStyle, barTexts, horizontal, squareBar } from './bars';
import { ALPHABET, linkStyle, underlined } from './underlined';
import { widget } from './widget';

/**
 * linkText is not one of the style keys that widget labels by itself, so it needs a property of
 * its own here. The mainText of other shapes does not.
 */
export class qzShapeMockupLink extends widget({
  defaults: { ...linkStyle, linkText: 'Link' },
  paint: underlined('linkText'),
  properties: { linkText: 'Text' },
}) {}

export class qzShapeMockupAlphanumeric extends widget({
  defaults: { ...linkStyle, mainText: ALPHABET },
  paint: underlined('mainText'),
}) {}

/**
 * The same value for empty entries goes to barSize below, so that the size and the places of the
 * links are worked out alike.
 */
const links = horizontal({ empty: 42 });

/**
 * Entries without text get no line. The inner each only adds s, the text size, to the names the
 * outline can use: the line runs half a text size below the middle of the text and is as long as
 * the text.
 */
export class qzShapeMockupLinkBar extends widget({
  defaults: barStyle,
  lengths: barSize({ empty: 42 }),
  paint: [
    ...squareBar(links),
    barTexts(
      links,
      when(
        ({ values }) => values.text,
        setStroke('color'),
        each(({ values }) => [{ s: values.textSize }], stroke('M(x − 0.5length, y + 0.5s) L(x + 0.5length, y + 0.5s)')),
      ),
    ),
  ],
}) {}

const note = { mainText: 'Note line 1,Note line 2,Note line 3', textColor: '#666666', textSize: 17 };

/** Writes the lines of a list below each other. */
const lines = (
  place: string,
  getPrefix = (_pen: Pen, _line: number): string => '',
  align?: 'left',
): readonly Step[] => [
  font('textSize', 'textColor'),
  each(
    pen => {
      const texts = split(pen.values.mainText);
      const pitch = 1.5 * pen.values.textSize;
      // For three lines of size 17 the pitch is 25.5, y is 12.75, 38.25 and 63.75, and height is
      // 76.5 for each. A place can use y alone to start at the top, or subtract half the height to
      // centre the block, which puts the second line at 0.5h.
      return texts.map((text, i) => ({
        text: getPrefix(pen, i) + text,
        y: (i + 0.5) * pitch,
        height: texts.length * pitch,
      }));
    },
    write(textOf('text'), place, align),
  ),
];

/** A note with a strip of tape on it. */
export class qzShapeMockupStickyNote extends widget({
  defaults: note,
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    setFill('#ff3300'),
    fill('(0.28w, 0) (0.59w, 0) (0.6w, 0.12h) (0.28w, 0.13h) Z'),
    ...lines('(0.5w, 0.5h − 0.5height + y)'),
  ],
}) {}

/**
 * There is no entry for 'none'. The list looks a style up with hasOwn, so 'none' and unknown
 * values get the indent instead.
 */
const bullets: Readonly<Record<string, (line: number) => string>> = {
  // Lines count from 0, so the first one gets '1) '.
  number: line => `${line + 1}) `,
  hyphen: () => '- ',
  dot: () => '• ',
};
/** Blanks at the start of a line would be left out. */
const INDENT = '\u00a0\u00a0';

export class qzShapeMockupBulletedList extends widget({
  defaults: { ...note, bulletStyle: 'none' },
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    ...lines(
      '(10, y)',
      ({ values: { bulletStyle } }, line) =>
        Object.hasOwn(bullets, bulletStyle) ? bullets[bulletStyle](line) : INDENT,
      'left',
    ),
  ],
  properties: {
    bulletStyle: choices('Bullets', { none: 'None', number: 'Numbers', hyphen: 'Hyphens', dot: 'Dots' }),
  },
}) {}

/**
 * The undefined keeps the default prefix, an empty one, while the alignment after it can still be
 * given.
 */
export class qzShapeMockupTextBox extends widget({
  defaults: { ...note, mainText: 'Note line 1' },
  paint: [fillAndStroke(BOX), shadowOff, ...lines('(5, y)', undefined, 'left')],
}) {}

/**
 * The text is written as a whole and not split into lines. The patches come before it so that they
 * do not cover it, and the box is stroked again at the end because they reach its edges.
 */
export class qzShapeMockupCaptcha extends widget({
  defaults: { ...note, mainText: 'Note line 1', textSize: 25 },
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    setFill('#88aaff'),
    fill('(0, 0) (0.35w, 0) (0.55w, 0.85h) (0.4w, 0.75h) Z'),
    fill('(0.7w, 0.1h) (0.95w, 0.23h) (w, 0.4h) (w, 0.9h) (w, h) (0.8w, h) Z'),
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5w, 0.5h)'),
    stroke(BOX),
  ],
}) {}

/** A text whose line leads to what it explains, at the lower left corner. */
export class qzShapeMockupCallout extends widget({
  defaults: { mainText: 'Callout', textColor: '#666666', textSize: 17, calloutStyle: 'line' },
  lengths: ({ mainText, textSize }, w) => {
    // The extra 10 leaves 5 on both sides of the text, which is centred between left and w.
    const length = getTextWidth(mainText, textSize) + 10;
    // The text sits at the right end. With w = 200 and a text 50 wide, left is 140 and the text is
    // centred at 170. A text too long for the shape gives 0, so the label never starts left of it.
    return { left: Math.max(0, w - length), t: 1.5 * textSize };
  },
  paint: [
    choose('calloutStyle', {
      line: [stroke('M(0, h) L(left, t) L(w, t)')],
      rect: [fillAndStroke('rect(left, 0, w − left, t)'), stroke('M(0, h) L(left, t)')],
    }),
    shadowOff,
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5left + 0.5w, 0.5t)'),
  ],
  points: '(1, 0; left − w, t) (1, 0; 0.5left − 0.5w, t) (1, 0; 0, t) (0, 1)',
  properties: { calloutStyle: choices('Style', { line: 'Line', rect: 'Box' }) },
}) {}

registerFamily('qzgraph.mockup.text', {
  link: qzShapeMockupLink,
  linkBar: qzShapeMockupLinkBar,
  stickyNote: qzShapeMockupStickyNote,
  bulletedList: qzShapeMockupBulletedList,
  textBox: qzShapeMockupTextBox,
  captcha: qzShapeMockupCaptcha,
  alphanumeric: qzShapeMockupAlphanumeric,
  callout: qzShapeMockupCallout,
});
