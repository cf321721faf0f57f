/*
 * Computes and paints the controls of a phone's interface from style values and the size of the
 * cell. `lengths` first derives the numbers, path strings then use them by name, and the paint
 * steps run in order, each relying on the colours, line width and font set before it. Several
 * classes merely pass settings to shared builders. In the bar of commands control also runs back:
 * dragging a handle sets a style value, from which `lengths` derives the drawing and the place of
 * the handle again. Registration at the end happens on loading.
 */
import { defaults } from '../core/compose';
import {
  apart,
  BOX,
  bold,
  choices,
  clamp,
  drawnShape,
  each,
  fill,
  fillAndStroke,
  font,
  registerFamily,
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
} from '../editor/shapes/drawing';
import { widget } from './mockup/widget';
import { anchor, bottomButton, leftButton, marginBox, rightButton, roundedBox, topButton } from './parts/blocks';
import { getBoxes, gridRow } from './parts/boxGrid';
import { knobPlace, phone } from './parts/phone';
import { segmentedBar, segmentedBarSize, segmentStyle } from './parts/segmentedBar';

const BLUE = '#0080F0';

/** Edges end anywhere on the outline of these. */
const anywhere = { points: undefined };

/**
 * Takes barPos as a percentage and holds it within the line: w = 200 and 80 give x = 160, while
 * 130 gives 200 and −5 gives 0. Both sliders and the download bar get their x here.
 */
const onLine = ({ barPos }: { barPos: number }, w: number) => ({ x: (w * clamp(barPos, 0, 100)) / 100 });

export class qzShapeIOS7AppBar extends widget({
  defaults: { fillColor2: '#222222' },
  // Everything is placed at fixed distances from the left or right edge and from this middle, so
  // the symbols keep their size when the cell grows. The left group ends at 60 and the right one
  // starts at w − 44, so they meet once w falls below 104.
  lengths: (_, _w, h) => ({ m: h / 2 }),
  paint: [
    fill(BOX),
    shadowOff,
    setFill('fillColor2'),
    fill(...[5, 9, 13, 17, 21].map(x => `ellipse(${x}, m − 1.5, 3, 3)`)),
    fillAndStroke('ellipse(54, m + 2, 2, 2)'),
    setLineWidth(2),
    stroke('M(52, m + 1) A(3.5, 3.5, 0, 1 → 58, m + 1) M(50, m − 1) A(6, 6, 0, 1 → 60, m − 1)'),
    fill('rect(w − 19, m − 2, 13, 4)'),
    setLineWidth(1),
    stroke(
      `M(w − 44, m − 2.5) L(w − 36, m + 2.5) L(w − 40, m + 5) L(w − 40, m − 5) L(w − 36, m − 2.5) L(w − 44, m + 2.5)`,
      `M(w − 20, m − 3) L(w − 5, m − 3) L(w − 5, m − 1) L(w − 3.5, m − 1) L(w − 3.5, m + 1) L(w − 5, m + 1)
        L(w − 5, m + 3) L(w − 20, m + 3) Z`,
    ),
  ],
}) {}

/**
 * A corner radius of half the height turns both ends into half circles. The two states share this
 * outline and differ in colour alone.
 */
const PILL = 'roundrect(0, 0, w, h, 0.5h)';

/**
 * The order of the steps picks the colours. "On" paints the pill before the second colours are set
 * and so keeps those of the cell; "off" paints it after. The knob has the second colours in either
 * state, and a state other than these two leaves the knob without a pill. The knob is inset by 1
 * on each side, hence d − 2.
 */
export class qzShapeIOS7OnOffButton extends widget({
  defaults: { buttonState: 'on', strokeColor2: '#aaaaaa', fillColor2: '#ffffff' },
  lengths: knobPlace,
  paint: [
    when(({ values }) => values.buttonState === 'on', fillAndStroke(PILL)),
    setStroke('strokeColor2'),
    setFill('fillColor2'),
    when(({ values }) => values.buttonState === 'off', fillAndStroke(PILL)),
    shadowOff,
    fillAndStroke('ellipse(knob + 1, 0.5h − 0.5d + 1, d − 2, d − 2)'),
  ],
  properties: { buttonState: choices('State', { on: 'On', off: 'Off' }) },
}) {}

/**
 * x is the centre of the knob, whose diameter stays 10. At barPos 0 or 100 half of it therefore
 * stands out beyond the end of the line.
 */
export class qzShapeIOS7Slider extends widget({
  defaults: { barPos: 80, strokeColor2: '#a0a0a0' },
  lengths: onLine,
  paint: [
    shadowOff,
    setLineWidth(2),
    stroke('M(0, 0.5h) L(w, 0.5h)'),
    setStroke('strokeColor2'),
    fillAndStroke('ellipse(x − 5, 0.5h − 5, 10, 10)'),
  ],
}) {}

/**
 * The whole track is drawn first, in the fill colour, and the finished part up to x goes over it
 * in the stroke colour. In the reverse order the track would hide the progress.
 */
export class qzShapeIOS7DownloadBar extends widget({
  defaults: { buttonText: '', barPos: 80, fontSize: 8, fontColor: '#000000' },
  lengths: onLine,
  paint: [
    shadowOff,
    bold,
    font('fontSize', 'fontColor'),
    write(textOf('buttonText'), '(0.5w, 0.2h)'),
    setLineWidth(2),
    apart(setStroke('fillColor'), stroke('M(0, 0.5h) L(w, 0.5h)')),
    stroke('M(0, 0.5h) L(x, 0.5h)'),
  ],
}) {}

export class qzShapeIOS7Icon extends widget({
  ...anywhere,
  defaults: { buttonText: '' },
  paint: [
    setGradient('#00D0F0', BLUE),
    fill('roundrect(0, 0, w, h, 0.1w, 0.1h)'),
    font(8, '#ffffff'),
    bold,
    write(textOf('buttonText'), '(0.5w, 0.5h)'),
  ],
}) {}

export class qzShapeIOS7horButtonBar extends widget({
  ...anywhere,
  defaults: segmentStyle,
  lengths: segmentedBarSize,
  paint: segmentedBar(({ shape }) => ({ fillColor2: BLUE, strokeColor2: shape.stroke })),
}) {}

/** A dot for each of five pages; the last one is shown. */
export class qzShapeIOS7pageControl extends widget({
  ...anywhere,
  // Limited by the height and by a twentieth of the width, so five dots take up at most half of w.
  // Dot i starts at 0.25i · w − 0.5i · r, which for i = 4 is w − 2r, the place of the last dot.
  // With w = 200 and h = 20, r is 10 and the dots start at 0, 45, 90, 135 and 180.
  lengths: (_, w, h) => ({ r: Math.min(0.5 * h, 0.05 * w) }),
  paint: [
    apart(
      setFill('strokeColor'),
      fill(...[0, 1, 2, 3].map(i => `ellipse(${0.25 * i}w − ${0.5 * i}r, 0.5h − r, 2r, 2r)`)),
    ),
    fill('ellipse(w − 2r, 0.5h − r, 2r, 2r)'),
  ],
}) {}

/**
 * The row for the grid size is shared, but its defVal is cleared here because the default of this
 * shape is the 4,7 above.
 */
export class qzShapeIOS7iconGrid extends widget({
  ...anywhere,
  defaults: { gridSize: '4,7' },
  paint: [each(getBoxes(0.1), fill('rect(left, top, width, height)'))],
  properties: { gridSize: { ...gridRow.gridSize, defVal: undefined } },
}) {}

export class qzShapeIOS7phone extends drawnShape({ paint: phone }) {}

/** A field with a text whose size follows that of the cell. */
const bar = { textColor: '#666666', strokeColor2: '#008cff' };
/**
 * Taken from the shorter side, so one radius suits both directions: 150 by 40 gives 4.
 */
const fieldSize = (_: unknown, w: number, h: number) => ({ rs: 0.1 * Math.min(w, h) });
/**
 * The list has a single entry, which serves to pass a computed size to `font`. The text is written
 * after this step and relies on the font staying set. With w = 100 and h = 30 the size is min(21,
 * 10) = 10.
 */
const fieldFont = each(({ lengths: { w, h } }) => [{ size: Math.min(0.7 * h, 0.1 * w) }], font('size', 'textColor'));

/**
 * The magnifier takes up the space from 3 to 8 units inside the field, so the text starts at 12 to
 * stay clear of it.
 */
export class qzShapeIOS7searchBox extends widget({
  ...anywhere,
  defaults: { ...bar, buttonText: 'Search' },
  lengths: fieldSize,
  paint: [
    fill(BOX),
    shadowOff,
    setFill('#ffffff'),
    fillAndStroke('roundrect(0.05w, 0.15h, 0.5w, 0.7h, rs)'),
    fieldFont,
    write(textOf('buttonText'), '(0.05w + 12, 0.5h)', 'left'),
    setStroke('strokeColor2'),
    stroke('ellipse(0.05w + 3, 0.5h − 3, 4, 4)', 'M(0.05w + 8, 0.5h + 3.5) L(0.05w + 6, 0.5h + 0.5)'),
  ],
}) {}

/**
 * The arc runs three quarters round a centre at 0.95w − 8 and ends at the top, moving right; the
 * small triangle sits on that end. Its fill is set to the stroke colour so that head and arc
 * match.
 */
export class qzShapeIOS7URL extends widget({
  ...anywhere,
  defaults: { ...bar, buttonText: 'example.com' },
  lengths: fieldSize,
  paint: [
    fill(BOX),
    shadowOff,
    setFill('#d8d8d8'),
    fill('roundrect(0.05w, 0.15h, 0.9w, 0.7h, rs)'),
    fieldFont,
    write(textOf('buttonText'), '(0.5w, 0.5h)', 'left'),
    setStroke('strokeColor2'),
    stroke('M(0.95w − 5, 0.5h) A(3, 3, 1, 1 → 0.95w − 8, 0.5h − 3)'),
    setFill('strokeColor2'),
    fillAndStroke('(0.95w − 8, 0.5h − 4) (0.95w − 6, 0.5h − 3) (0.95w − 8, 0.5h − 2) Z'),
  ],
}) {}

/**
 * Each text is centred in its own box: 0.1h + 0.175h = 0.275h and 0.55h + 0.175h = 0.725h. Moving
 * a box means moving its text as well.
 */
export class qzShapeIOS7Actiondialog extends widget({
  ...anywhere,
  defaults: { mainText: 'Main Text', subText: 'Sub Text', textColor: '#666666', textSize: 17 },
  paint: [
    fill(BOX),
    shadowOff,
    setFill('#e0e0e0'),
    fill(...['0.1h', '0.55h'].map(top => `roundrect(0.05w, ${top}, 0.9w, 0.35h, 0.025w, 0.05h)`)),
    bold,
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5w, 0.275h)'),
    font('textSize', 'textColor', 1 / 1.4),
    write(textOf('subText'), '(0.5w, 0.725h)'),
  ],
}) {}

export class qzShapeIOS7Anchor extends drawnShape({ paint: anchor }) {}
export class qzShapeIOS7RRect extends roundedBox(3) {}
export class qzShapeIOS7LeftButton extends leftButton(3) {}
export class qzShapeIOS7RightButton extends rightButton(3) {}
export class qzShapeIOS7TopButton extends topButton(3) {}
export class qzShapeIOS7BottomButton extends bottomButton(3) {}

export class qzShapeIOS7HorLines extends drawnShape({
  paint: [fill(BOX), stroke('M(0, 0) L(w, 0) M(0, h) L(w, h)')],
}) {}

/**
 * Inside `each` the names rx and ry stand for the values raised to at least 0, so a negative style
 * value gives square corners.
 */
export class qzShapeIOS7MarginRect extends marginBox(
  each(
    ({ values: { rx, ry } }) => [{ rx: Math.max(0, rx), ry: Math.max(0, ry) }],
    fillAndStroke('roundrect(0, 0, w, h, rx, ry)'),
  ),
  {
    defaults: { rx: 0, ry: 0 },
    properties: {
      rx: { dispName: 'Horizontal Arc Size', min: 0 },
      ry: { dispName: 'Vertical Arc Size', min: 0 },
    },
  },
) {}

/** A message with its tail at the lower left. */
export class qzShapeIOS7Callout extends widget({
  points: '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.25) (1, 0.5) (1, 0.75) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.5; 10, 0)',
  paint: [
    when(
      ({ lengths: { w, h } }) => w >= 30 && h >= 20,
      fillAndStroke(`M(15, h − 3) A(20, 10, 0, 1 → 0, h) A(15, 15, 0, 0 → 10, h − 10) L(10, 10) A(10, 10, 0, 1 → 20, 0)
        L(w − 10, 0) A(10, 10, 0, 1 → w, 10) L(w, h − 10) A(10, 10, 0, 1 → w − 10, h) L(20, h)
        A(10, 10, 0, 1 → 15, h − 3) Z`),
    ),
  ],
}) {}

/** The end of a bar of commands, with its arrow, is at least as wide. */
const END = 20;

/** Commands for what the pointer shows, with lines between them at equal distances. */
export class qzShapeIOS7SelectBar extends drawnShape({
  defaults: { dx: 100, dx2: 60, size: 10, dy: 10 },
  // Fits pointer, corners and arrow end into the box, whatever the style asks for. With w = 200, h
  // = 40 and the defaults, dy is 10, r is 10, e is 20 and x is 100.
  lengths: (values, w, h) => {
    const s = clamp(values.size, 0, h);
    // The pointer's base is 2 · dy wide and must fit between the left corner and the arrow end.
    // With w = 50, h = 40 and size 10, a dy of 30 shrinks to (50 − 20 − 10) / 2 = 10, and x can
    // then only be 20.
    const dy = Math.max(0, Math.min(h, (w - Math.max(END, s) - s) / 2, values.dy));
    const r = Math.min(h / 2, w / 2, s);
    // At least as wide as the corner, so the line that sets off the arrow doesn't cut through the
    // rounding.
    const e = Math.max(END, r);
    // x is pushed inwards, but the handles follow the clamped style values: in the example above a
    // dx of 0 draws the pointer at r + dy = 20 and leaves its handle at 0. `right` is the inverse
    // of the handle that sets size to w − x; change both together.
    return {
      dy,
      r,
      e,
      a: Math.min(e, h),
      x: Math.min(w - r - dy, w - END - dy, Math.max(r + dy, clamp(values.dx, 0, w))),
      step: clamp(values.dx2, 0, w),
      // Where the handles are
      from: clamp(values.dx, 0, w),
      right: w - clamp(values.size, 0, w),
      below: h + clamp(values.dy, 0, h),
    };
  },
  paint: [
    fillAndStroke(`M(x − dy, h) L(r, h) A(r, r, 0, 1 → 0, h − r) L(0, r) A(r, r, 0, 1 → r, 0) L(w − r, 0)
      A(r, r, 0, 1 → w, r) L(w, h − r) A(r, r, 0, 1 → w − r, h) L(x + dy, h) L(x, h + dy) Z`),
    shadowOff,
    stroke('M(w − e, 0) L(w − e, h)'),
    ({ c, lengths: { w, h, e, step } }) => {
      // Closer lines would only make the bar dark.
      if (step < 1) return;
      c.begin();
      // The test for a step below 1 also keeps this loop finite, as a step of 0 would never
      // advance x. With w = 200, e = 20 and a step of 60 there are lines at 60 and 120; 180
      // already belongs to the arrow end.
      for (let x = step; x < w - e; x += step) {
        c.moveTo(x, 0);
        c.lineTo(x, h);
      }
      c.stroke();
    },
    setFill('strokeColor'),
    within('w − a, 0.5h − 0.5a, a, a', fill('(0.35w, 0.275h) (0.75w, 0.5h) (0.35w, 0.725h) Z')),
  ],
  handles: [
    { at: '(from, h)', set: { dx: ({ x, w, dy }) => Math.max(0.6 * dy, Math.min(w - 0.6 * dy, x)) } },
    { at: '(from, below)', set: { dy: ({ y, h }) => clamp(y - h, 0, h) } },
    { at: '(right, 10)', set: { size: ({ x, w, h }) => Math.max(0, Math.min(w / 2, h / 2, w - x)) } },
    { at: '(step, 0.5h)', set: { dx2: ({ x, w }) => clamp(x, 0, w) } },
  ],
  properties: {
    dx: { dispName: 'Pointer Position', min: 0 },
    dy: { dispName: 'Pointer Length', min: 0 },
    dx2: { dispName: 'Distance of Lines', min: 0 },
    size: { dispName: 'Arc Size', min: 0 },
  },
}) {}

// The pointer hangs below the box.
defaults(qzShapeIOS7SelectBar, { useSvgBoundingBox: true });

export class qzShapeIOS7Slider2 extends widget({
  defaults: { handleSize: 10, barPos: 40 },
  // Passes on barPos alone and keeps a negative handle size from turning the ellipse inside out.
  // With w = 100, barPos 40 and size 10 the handle covers 35 to 45.
  lengths: ({ barPos, handleSize }, w) => ({ ...onLine({ barPos }, w), s: Math.max(0, handleSize) }),
  paint: [
    shadowOff,
    apart(setStroke('#bbbbbb'), stroke('M(0, 0.5h) L(w, 0.5h)')),
    stroke('M(0, 0.5h) L(x, 0.5h)'),
    setStroke('#bbbbbb'),
    fillAndStroke('ellipse(x − 0.5s, 0.5h − 0.5s, s, s)'),
  ],
  properties: { handleSize: { dispName: 'Handle Size', min: 0 } },
}) {}

/** There is more on that side. */
export class qzShapeIOS7More extends drawnShape({ paint: [stroke('M(0, 0) L(w, 0.5h) L(0, h)')] }) {}

registerFamily('qzgraph.ios7.misc', { more: qzShapeIOS7More });

registerFamily('qzgraph.ios7ui', {
  appBar: qzShapeIOS7AppBar,
  onOffButton: qzShapeIOS7OnOffButton,
  slider: qzShapeIOS7Slider,
  downloadBar: qzShapeIOS7DownloadBar,
  icon: qzShapeIOS7Icon,
  horButtonBar: qzShapeIOS7horButtonBar,
  pageControl: qzShapeIOS7pageControl,
  iconGrid: qzShapeIOS7iconGrid,
  phone: qzShapeIOS7phone,
  searchBox: qzShapeIOS7searchBox,
  url: qzShapeIOS7URL,
  actionDialog: qzShapeIOS7Actiondialog,
  anchor: qzShapeIOS7Anchor,
  rrect: qzShapeIOS7RRect,
  leftButton: qzShapeIOS7LeftButton,
  rightButton: qzShapeIOS7RightButton,
  topButton: qzShapeIOS7TopButton,
  bottomButton: qzShapeIOS7BottomButton,
  horLines: qzShapeIOS7HorLines,
  marginRect: qzShapeIOS7MarginRect,
  callout: qzShapeIOS7Callout,
  selectBar: qzShapeIOS7SelectBar,
  slider2: qzShapeIOS7Slider2,
});
