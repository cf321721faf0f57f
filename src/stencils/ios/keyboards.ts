/*
 * Draws three keyboards and the screens of a call and a video. Rows of keys are turned into
 * fractions of the keyboard once, when a class is defined, and scaled to the cell while painting.
 * Where parts repeat, each runs the same steps for a list of items, whose fields can be used by
 * name in outlines and as values. Signs are drawn with within, in a small box where w and h are
 * that box's own size.
 */
import {
  BOX,
  each,
  fill,
  fillAndStroke,
  font,
  registerFamily,
  type Step,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  within,
  write,
} from '../../editor/shapes/drawing';
import { widget } from '../mockup/widget';
import { split } from '../parts/lists';
import { filledTo, ownText } from './parts';

/** A key: its text, its width in letter keys, and whether it is a darker one that writes nothing. */
type Key = readonly [text: string, width: number, isDark?: boolean];

/**
 * Key widths are counted in these columns, so the widths in a row should add up to 10 at most; a
 * longer row would start left of the keyboard.
 */
const COLUMNS = 10;
const ROWS = 4;
const SHIFT = '⇧';
const DELETE = '⌫';

const letters = (text: string): Key[] => [...text].map(letter => [letter, 1]);

/** Where the keys stand, as fractions of the keyboard; each row is centred. */
const placeKeys = (rows: readonly (readonly Key[])[]) =>
  rows.flatMap((row, r) => {
    // Half of the unused columns go to the left. Nine letters leave one column over, so their row
    // starts at 0.5, which is 0.05 of the width. The sum then moves on by each key's width, so the
    // keys must be handled in order.
    let next = (COLUMNS - row.reduce((sum, [, width]) => sum + width, 0)) / 2;
    return row.map(([text, width, isDark = false]) => {
      const left = next / COLUMNS;
      next += width;
      return { text, isDark, left, top: r / ROWS, width: width / COLUMNS };
    });
  });

/**
 * A dark key is known by its white text colour: the same field picks the darker gradient and
 * replaces textColor. Font size follows the height of a row but is capped by the width of a
 * column. In a keyboard of 320 by 200 a letter gets 22.5 and a word such as "space" 14. The arrows
 * for shift and delete are single characters, so they get the size of letters.
 */
const keyboard = (...rows: readonly (readonly Key[])[]) => {
  const keys = placeKeys(rows);
  return widget({
    defaults: { textColor: '#333333' },
    // The gap is 0.12 of a column or a row, whichever is smaller, and is taken off on all four
    // sides of a key. Neighbours are therefore two gaps apart, and the outer keys one gap from the
    // edge.
    lengths: (_, w, h) => ({ gap: Math.min(w / COLUMNS, h / ROWS) * 0.12, line: h / ROWS }),
    paint: [
      setGradient('#9aa5b1', '#5f6b78'),
      fill(BOX),
      shadowOff,
      each(
        ({ lengths: { w, h, line } }) =>
          keys.map(({ text, isDark, left, top, width }) => ({
            text,
            color: isDark ? '#ffffff' : undefined,
            left: left * w,
            top: top * h,
            width: width * w,
            // Words are smaller than letters.
            size: Math.min(line * (text.length > 1 ? 0.28 : 0.45), 1.2 * (w / COLUMNS)),
          })),
        setGradient('#ffffff', '#dde1e6'),
        when(({ values }) => values.color, setGradient('#7d8894', '#566270')),
        fill('roundrect(left + gap, top + gap, width − 2gap, line − 2gap, 1.5gap)'),
        pen => font('size', pen.values.color ?? 'textColor')(pen),
        write(textOf('text'), '(left + 0.5width, top + 0.5line)'),
      ),
    ],
  });
};

/**
 * Fills the ten columns: 2.5 + 5 + 2.5. The first key bears the name of another keyboard.
 */
const lastRow = (other: string): readonly Key[] => [
  [other, 2.5, true],
  ['space', 5],
  ['return', 2.5, true],
];
/**
 * The outer keys take 3 columns, which leaves 7 for those between them: seven letters, or the five
 * signs at 1.4 each.
 */
const thirdRow = (first: string, keys: readonly Key[]): readonly Key[] => [
  [first, 1.5, true],
  ...keys,
  [DELETE, 1.5, true],
];
const signs: readonly Key[] = [...'.,?!’'].map(sign => [sign, 1.4]);

export class qzShapeMockupiKeybLetters extends keyboard(
  letters('QWERTYUIOP'),
  letters('ASDFGHJKL'),
  thirdRow(SHIFT, letters('ZXCVBNM')),
  lastRow('123'),
) {}
export class qzShapeMockupiKeybNumbers extends keyboard(
  letters('1234567890'),
  letters('-/:;()$&@"'),
  thirdRow('#+=', signs),
  lastRow('ABC'),
) {}
/**
 * The doubled backslash is a single character, so the second row has ten keys like the first.
 */
export class qzShapeMockupiKeybSymbols extends keyboard(
  letters('[]{}#%^*+='),
  letters('_\\|~<>€£¥•'),
  thirdRow('123', signs),
  lastRow('ABC'),
) {}

/** Buttons on a dark bar: red and green ones for a call. */
export class qzShapeMockupiCallDialog extends widget({
  defaults: { buttonText: 'Decline,Answer' },
  paint: [
    setGradient('#70757B', '#25292e'),
    fill(BOX),
    shadowOff,
    each(
      pen => {
        // The buttons share the width evenly. The last is green and those before it are red, so
        // the order of the texts decides the colours, and a single text gives one green button. At
        // w = 200 the default two cover 5 to 95 and 105 to 195.
        const texts = split(ownText(pen));
        const width = pen.lengths.w / texts.length;
        return texts.map((text, i) => ({
          text,
          left: i * width,
          width,
          from: i === texts.length - 1 ? '#7fd96b' : '#f0736a',
          to: i === texts.length - 1 ? '#1f8a13' : '#a8160d',
        }));
      },
      pen => setGradient(pen.values.from, pen.values.to)(pen),
      fill('roundrect(left + 5, 0.15h, width − 10, 0.7h, 5)'),
      font(12, '#ffffff'),
      write(textOf('text'), '(left + 0.5width, 0.5h)'),
    ),
  ],
}) {}

/** What can be done during a call: a sign, drawn in a square, and its name. */
const callButtons: readonly (readonly [name: string, sign: string])[] = [
  [
    'mute',
    `roundrect(0.38w, 0.1h, 0.24w, 0.45h, 0.12w) M(0.25w, 0.45h) A(0.25w, 0.25h, 0, 0 → 0.75w, 0.45h)
      M(0.5w, 0.7h) L(0.5w, 0.88h) M(0.15w, 0.1h) L(0.85w, 0.9h)`,
  ],
  ['keypad', [0.2, 0.45, 0.7].flatMap(x => [0.2, 0.45, 0.7].map(y => `ellipse(${x}w, ${y}h, 0.1w, 0.1h)`)).join(' ')],
  [
    'speaker',
    `(0.1w, 0.38h) (0.28w, 0.38h) (0.5w, 0.18h) (0.5w, 0.82h) (0.28w, 0.62h) (0.1w, 0.62h) Z
      M(0.62w, 0.35h) A(0.2w, 0.2h, 0, 1 → 0.62w, 0.65h) M(0.72w, 0.22h) A(0.35w, 0.35h, 0, 1 → 0.72w, 0.78h)`,
  ],
  ['add call', 'M(0.5w, 0.15h) L(0.5w, 0.85h) M(0.15w, 0.5h) L(0.85w, 0.5h)'],
  ['hold', 'M(0.35w, 0.2h) L(0.35w, 0.8h) M(0.65w, 0.2h) L(0.65w, 0.8h)'],
  ['contacts', 'ellipse(0.34w, 0.12h, 0.32w, 0.36h) M(0.15w, 0.85h) C(0.15w, 0.5h, 0.85w, 0.5h, 0.85w, 0.85h) Z'],
];

/**
 * The lines divide the box into three columns and two rows, which fits the six entries of
 * callButtons; a seventh would need another grid.
 */
export class qzShapeMockupiCallButtons extends widget({
  paint: [
    setGradient('#4a5560', '#20262c'),
    fill('roundrect(0, 0, w, h, 7.5)'),
    shadowOff,
    setStroke('#7d8894'),
    stroke('M(w/3, 0) L(w/3, h) M(2w/3, 0) L(2w/3, h) M(0, 0.5h) L(w, 0.5h)'),
    setStroke('#ffffff'),
    setLineWidth(1.5),
    ...callButtons.flatMap(([name, sign], i): Step[] => {
      // The middle of the entry's column and the top of its row: "hold", at index 4, gets 0.5w and
      // 0.5h. The list of one item below serves to bring in sizes that depend on the cell. At 300
      // by 200 the sign is 45 wide and runs from 16 to 61 in its row, with the name at 82.
      const [x, y] = [`${((i % 3) + 0.5) / 3}w`, `${i < 3 ? 0 : 0.5}h`];
      return [
        each(
          ({ lengths: { w, h } }) => [{ s: Math.min(w / 3, h / 2) * 0.45, size: Math.min(w / 3, h / 2) * 0.16 }],
          within(`${x} − 0.5s, ${y} + 0.08h, s, s`, stroke(sign)),
          font('size', '#ffffff'),
          write(name, `(${x}, ${y} + 0.41h)`),
        ),
      ];
    }),
  ],
}) {}

/** Back, pause and on, above the volume. */
export class qzShapeMockupiVideoControls extends widget({
  defaults: { barPos: 60 },
  // The signs are s wide and their middles 0.3w apart, so with s at 0.15w or less they can't
  // touch. The limit of 0.4h keeps them above 0.55h, clear of the volume bar at 0.8h. At 200 by
  // 100, s is 30 and m is 35. The bar starts at 0.1w, which is why x starts there too and the
  // filled length is x − 0.1w.
  lengths: ({ barPos }, w, h) => ({
    x: filledTo(barPos, 0.8 * w, 0.1 * w),
    s: Math.min(0.4 * h, 0.15 * w),
    m: 0.35 * h,
  }),
  paint: [
    setGradient('#5b6168', '#202327'),
    fillAndStroke('roundrect(0, 0, w, h, 7.5)'),
    shadowOff,
    setFill('#ffffff'),
    within(
      '0.2w − 0.5s, m − 0.5s, s, s',
      fill('(w, 0.1h) (0.5w, 0.5h) (w, 0.9h) Z (0.5w, 0.1h) (0, 0.5h) (0.5w, 0.9h) Z'),
    ),
    within('0.5w − 0.5s, m − 0.5s, s, s', fill('rect(0.15w, 0, 0.25w, h) rect(0.6w, 0, 0.25w, h)')),
    within(
      '0.8w − 0.5s, m − 0.5s, s, s',
      fill('(0, 0.1h) (0.5w, 0.5h) (0, 0.9h) Z (0.5w, 0.1h) (w, 0.5h) (0.5w, 0.9h) Z'),
    ),
    setFill('#8a9199'),
    fill('roundrect(0.1w, 0.8h − 1.5, 0.8w, 3, 1.5)'),
    setFill('#ffffff'),
    fill('roundrect(0.1w, 0.8h − 1.5, x − 0.1w, 3, 1.5) ellipse(x − 4, 0.8h − 4, 8, 8)'),
  ],
}) {}

registerFamily('qzgraph.ios', {
  keybLetters: qzShapeMockupiKeybLetters,
  keybNumbers: qzShapeMockupiKeybNumbers,
  keybSymbols: qzShapeMockupiKeybSymbols,
  callDialog: qzShapeMockupiCallDialog,
  callButtons: qzShapeMockupiCallButtons,
  videoControls: qzShapeMockupiVideoControls,
});
