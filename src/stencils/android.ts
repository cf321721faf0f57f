/*
 * Describes shapes that look like Android controls as data: default styles, lengths derived from
 * the size, steps of painting and, for some, handles and properties. The expressions in the
 * drawing strings refer to the width, the height and the names that the lengths provide. Scrubbers
 * and quick scrolls are built by small factories, so that their variants differ only in the steps
 * passed in. The last statement registers the classes under their short names.
 */
import {
  apart,
  bold,
  clamp,
  drawnShape,
  each,
  fade,
  fill,
  fillAndStroke,
  font,
  type Pen,
  registerFamily,
  type Step,
  setAlpha,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  write,
} from '../editor/shapes/drawing';
import { barSize, barTexts, horizontal, SEGMENT, selection, separators } from './mockup/bars';
import { anchor, roundedBox } from './parts/blocks';
import { split } from './parts/lists';
import { CHECKBOX, dot, options, RADIO_BUTTON, tick } from './parts/options';
import { phone } from './parts/phone';

/**
 * One layout shared by separators, selection and texts, so that all three agree on where a tab
 * begins and ends.
 */
const tabs = horizontal();

export class qzShapeAndroidTabBar extends drawnShape({
  defaults: {
    mainText: '+Tab 1, Tab 2, Tab 3',
    textColor: 'none',
    textColor2: 'none',
    textSize: 17,
    strokeColor2: 'none',
    fillColor2: 'none',
  },
  lengths: barSize({}, 7),
  paint: [
    fillAndStroke('rect(0, 0, w, h)'),
    separators(tabs, 'M(left, 0.2h) L(left, 0.8h)'),
    selection(tabs, fill(SEGMENT), setAlpha(1), setFill('#33b5e5'), fill('rect(left, 0.9h, right − left, 0.1h)')),
    shadowOff,
    bold,
    barTexts(tabs),
  ],
}) {}

export class qzShapeAndroidPhone extends drawnShape({ paint: phone }) {}

/** The time, the battery and the strength of the signals, at the right end. */
export class qzShapeAndroidStatusBar extends drawnShape({
  defaults: { fontColor: '#222222', fontSize: 5, strokeColor: 'none' },
  // Everything is placed from the right edge and from the middle m, so the signs keep their size
  // when the bar grows. With w = 200 and h = 20, m is 10: the time starts at (170, 11) and the
  // battery covers x from 163 to 169 and y from 4 to 16.
  lengths: (_, _w, h) => ({ m: h / 2 }),
  paint: [
    fill('rect(0, 0, w, h)'),
    shadowOff,
    font('fontSize', 'fontColor'),
    write('12:00', '(w − 30, m + 1)', 'left'),
    setFill('#444444'),
    fill(`(w − 37, m + 6) (w − 37, m − 5) (w − 36, m − 5) (w − 36, m − 6) (w − 32, m − 6) (w − 32, m − 5)
      (w − 31, m − 5) (w − 31, m + 6) Z`),
    setFill('strokeColor'),
    fillAndStroke('ellipse(w − 56, m + 2, 2, 2)'),
    setLineWidth(2),
    stroke('M(w − 52, m + 1) A(3.5, 3.5, 0, 0, 0 → w − 58, m + 1) M(w − 50, m − 1) A(6, 6, 0, 0, 0 → w − 60, m − 1)'),
    setLineWidth(1),
    fill(
      'rect(w − 51, m + 5, 2, 1) rect(w − 48, m + 2, 2, 4) rect(w − 45, m − 1, 2, 7) rect(w − 42, m − 4, 2, 10)',
      'rect(w − 37, m − 2, 6, 8)',
    ),
  ],
}) {}

const optionColors = { textColor: '#666666', strokeColor: 'none', strokeColor2: 'none' };
const optionFrame = [setStroke('strokeColor2')];
/**
 * Asked for each option, so the tick or the dot appears only on the marked ones.
 */
const isMarked = ({ values }: Pen): boolean => values.isMarked;

export class qzShapeAndroidCheckboxGroup extends options(
  optionColors,
  'textColor',
  optionFrame,
  setStroke('strokeColor'),
  fillAndStroke(CHECKBOX),
  when(isMarked, tick),
) {}

/**
 * Unlike the checkbox, the button is only outlined, and its dot takes the stroke colour as its
 * fill.
 */
export class qzShapeAndroidRadioGroup extends options(
  optionColors,
  'textColor',
  optionFrame,
  setStroke('strokeColor'),
  stroke(RADIO_BUTTON),
  when(isMarked, apart(setFill('strokeColor'), dot)),
) {}

/** Entries below each other with lines between them. */
export class qzShapeAndroidMenuBar extends drawnShape({
  defaults: { menuText: 'Menu Item 1,Menu Item 2,Menu Item 3', fontSize: 8, fontColor: '#333333' },
  paint: [
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    font('fontSize', 'fontColor'),
    each(
      ({ values, lengths: { h } }) => {
        const texts = split(values.menuText);
        // Three entries at h = 90 get the tops 0, 30 and 60 and the middles 15, 45 and 75. The
        // test for top > 0 below leaves out the line at the upper edge. Without entries the
        // callback does not run, so there is no division by zero.
        return texts.map((text, i) => ({ text, top: (i * h) / texts.length, middle: ((i + 0.5) * h) / texts.length }));
      },
      when(({ lengths }) => lengths.top > 0, stroke('M(0, top) L(w, top)')),
      write(textOf('text'), '(5, middle)', 'left'),
    ),
  ],
  properties: { menuText: 'Text' },
}) {}

/** A selected text with a handle at both of its ends. */
export class qzShapeAndroidTextSelHandles extends drawnShape({
  defaults: { strokeColor: 'none' },
  // The lower 22.5 belong to the handles: a square of 15 and a tip of 7.5 above it. At h = 60 the
  // marked text ends at 37.5, exactly where the tips are. In lower shapes b stays 0 instead of
  // becoming negative.
  lengths: (_, _w, h) => ({ b: Math.max(0, h - 22.5) }),
  paint: [
    fade(0.5),
    fill('rect(15, 0, w − 30, b)'),
    fill('(0, h − 15) (7.5, h − 22.5) (15, h − 15) Z (w − 15, h − 15) (w − 7.5, h − 22.5) (w, h − 15) Z'),
    setFill('strokeColor'),
    fill('rect(0, h − 15, 15, 15) rect(w − 15, h − 15, 15, 15)'),
  ],
}) {}

/** A ring of two halves, each with its own course of shades. */
export class qzShapeAndroidIndeterminateSpinner extends drawnShape({
  paint: [
    setGradient('#aaaaaa', '#dddddd'),
    fill('M(0.5w, 0.1h) A(0.4w, 0.4h, 0, 0, 0 → 0.5w, 0.9h) L(0.5w, h) A(0.5w, 0.5h, 0, 0, 1 → 0.5w, 0) Z'),
    setGradient('#ffffff', '#dddddd'),
    fill('M(0.5w, 0.1h) A(0.4w, 0.4h, 0, 0, 1 → 0.5w, 0.9h) L(0.5w, h) A(0.5w, 0.5h, 0, 0, 0 → 0.5w, 0) Z'),
  ],
}) {}

/**
 * The grey rail comes first because the later steps paint over it; the shadow is off for all that
 * follows.
 */
const track: readonly Step[] = [apart(setStroke('#444444'), stroke('M(0, 0.5h) L(w, 0.5h)')), shadowOff];
/**
 * These limits describe the property; the lengths clamp again, since a style can hold a value
 * outside them.
 */
const fraction = (dispName: string) => ({ dispName, min: 0, max: 1 });

/** What is done, and in darker colour what is prepared. */
export class qzShapeAndroidProgressBar extends drawnShape({
  defaults: { dx1: 0.8, dx2: 0.6 },
  // At w = 200 the defaults give x1 = 160 and x2 = 120. The part up to 160 is painted and
  // darkened, then the part up to 120 is painted over it in the plain colour, so only 120 to 160
  // looks dark. Nothing keeps dx2 below dx1; if it is larger, the finished part covers the
  // prepared one.
  lengths: ({ dx1, dx2 }, w) => ({ x1: w * clamp(dx1, 0, 1), x2: w * clamp(dx2, 0, 1) }),
  paint: [
    ...track,
    stroke('M(0, 0.5h) L(x1, 0.5h)'),
    apart(fade(0.2), setStroke('#000000'), stroke('M(0, 0.5h) L(x1, 0.5h)')),
    stroke('M(0, 0.5h) L(x2, 0.5h)'),
  ],
  handles: [
    { at: '(x1, 0.5h)', set: { dx1: ({ x, w }) => clamp(x / w, 0, 1) } },
    { at: '(x2, 0.5h)', set: { dx2: ({ x, w }) => clamp(x / w, 0, 1) } },
  ],
  properties: { dx1: fraction('Prepared Part'), dx2: fraction('Finished Part') },
}) {}

/**
 * Needs x and r from the lengths of scrubber, so it works only in steps passed to that factory.
 */
const knob = 'ellipse(x − r, 0.5h − r, 2r, 2r)';
/**
 * The line up to the knob has the fill colour, the same as the small dot in its middle.
 */
const progress: readonly Step[] = [setStroke('fillColor'), stroke('M(0, 0.5h) L(x, 0.5h)')];

/** A track whose knob has a ring around it. */
const scrubber = (ring: readonly Step[], line: readonly Step[]) =>
  drawnShape({
    defaults: { dx: 0.5, fillColor: '#ffffff' },
    // The radius follows the smaller of the height and a tenth of the width. With w = 200 and h =
    // 40 it is 20 / 2 = 10, so the ring is 20 wide, and the dot of 0.5r is 5 wide.
    lengths: ({ dx }, w, h) => ({ x: w * clamp(dx, 0, 1), r: Math.min(h, 0.1 * w) / 2 }),
    paint: [...track, apart(...ring), ...line, fill('ellipse(x − 0.25r, 0.5h − 0.25r, 0.5r, 0.5r)')],
    handles: [{ at: '(x, 0.5h)', set: { dx: ({ x, w }) => clamp(x / w, 0, 1) } }],
    properties: { dx: fraction('Position') },
  });

/**
 * Passes no line, so the grey rail shows on both sides of the knob.
 */
export class qzShapeAndroidProgressScrubberDisabled extends scrubber([fade(0.5), setFill('#666666'), fill(knob)], []) {}
export class qzShapeAndroidProgressScrubberFocused extends scrubber([fade(0.75), fill(knob)], progress) {}
export class qzShapeAndroidProgressScrubberPressed extends scrubber(
  [fade(0.5), setStroke('fillColor'), fillAndStroke(knob)],
  progress,
) {}

/** A thumb on a rail, which is as far from both ends as half of what moves. */
const quickscroll = (x: string, half: number, ...further: readonly Step[]) =>
  drawnShape({
    defaults: { dy: 0.5 },
    // Keeps what moves inside the shape. With h = 100 and half = 20, dy = 0 gives y = 20 and dy =
    // 1 gives 80. If h is less than twice half, the outer minimum wins: h = 30 gives 10. The thumb
    // reaches 10 up and down from y, so half must be at least 10.
    lengths: ({ dy }, _w, h) => ({ y: Math.min(h - half, Math.max(half, h * clamp(dy, 0, 1))) }),
    paint: [
      apart(setStroke('#cccccc'), stroke(`M(${x}, 0) L(${x}, h)`)),
      fillAndStroke(`roundrect(${x} − 3, y − 10, 6, 20, 1)`),
      ...further,
    ],
    handles: [{ at: `(${x}, y)`, set: { dy: ({ y, h }) => clamp(y / h, 0, 1) } }],
    properties: { dy: fraction('Position') },
  });

/** Shows the letter of the place in the list. */
export class qzShapeAndroidQuickscroll2 extends quickscroll(
  'w − 3',
  20,
  setFill('#cccccc'),
  fill('rect(0, y − 20, w − 18, 40)'),
  setFill('#666666'),
  fill('(w − 18, y − 20) (w − 6, y) (w − 18, y + 20) Z'),
  font(12, '#000000'),
  write('Aa', '(0.5w − 9, y)'),
) {}
/**
 * Only the thumb moves here, so half is its own 10; the variant above passes 20 for its letter
 * box, which is 40 high.
 */
export class qzShapeAndroidQuickscroll3 extends quickscroll('0.5w', 10) {}

export class qzShapeAndroidAnchor extends drawnShape({ paint: anchor }) {}
export class qzShapeAndroidRRect extends roundedBox() {}

// Has to stay below the classes, because a class cannot be used before its declaration has run.
registerFamily('qzgraph.android', {
  tabBar: qzShapeAndroidTabBar,
  phone: qzShapeAndroidPhone,
  statusBar: qzShapeAndroidStatusBar,
  checkboxGroup: qzShapeAndroidCheckboxGroup,
  radioGroup: qzShapeAndroidRadioGroup,
  menuBar: qzShapeAndroidMenuBar,
  textSelHandles: qzShapeAndroidTextSelHandles,
  indeterminateSpinner: qzShapeAndroidIndeterminateSpinner,
  progressBar: qzShapeAndroidProgressBar,
  progressScrubberDisabled: qzShapeAndroidProgressScrubberDisabled,
  progressScrubberFocused: qzShapeAndroidProgressScrubberFocused,
  progressScrubberPressed: qzShapeAndroidProgressScrubberPressed,
  quickscroll2: qzShapeAndroidQuickscroll2,
  quickscroll3: qzShapeAndroidQuickscroll3,
  anchor: qzShapeAndroidAnchor,
  rrect: qzShapeAndroidRRect,
});
