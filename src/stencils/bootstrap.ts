/*
 * Draws parts of web pages, such as buttons, a striped progress bar, form controls and a popover.
 * The first classes come whole from factories in the blocks module; the others describe their
 * lengths and paint steps here. Steps run in order, and a colour or line width set by one holds
 * for those after it, so their order decides the look. Where the drawing depends on a value,
 * "when" and "choose" select the steps, and "each" repeats one for a list of lengths.
 */
import {
  choices,
  choose,
  clamp,
  drawnShape,
  each,
  fade,
  fill,
  fillAndStroke,
  type Lengths,
  type Pen,
  registerFamily,
  roundBox,
  type Step,
  setFill,
  setLineWidth,
  setStroke,
  stroke,
  when,
  within,
} from '../editor/shapes/drawing';
import {
  anchor,
  bottomButton,
  cornerBox,
  leftButton,
  measureCorners,
  rightButton,
  roundedBox,
  topButton,
} from './parts/blocks';

/**
 * This class and the next four add nothing to what their factories return; they exist so that each
 * figure has a class of its own to register.
 */
export class qzShapeBootstrapRRect extends roundedBox() {}
export class qzShapeBootstrapTopButton extends topButton() {}
export class qzShapeBootstrapBottomButton extends bottomButton() {}
export class qzShapeBootstrapRightButton extends rightButton() {}
export class qzShapeBootstrapLeftButton extends leftButton() {}

/** The white stripes that run down to the right, cut off at the right edge. */
const stripes = ({ lengths: { w, h } }: Pen): Lengths[] => {
  // Nobody can tell apart the stripes of a very flat box.
  const count = h > 0 ? clamp(Math.floor(w / h - 0.25) + 1, 0, 500) : 0;
  // The count covers each stripe whose upper left end lies within the width: for w 100 and h 20 it
  // is floor(4.75) + 1 = 5, with left ends at 5, 25, 45, 65 and 85.
  return Array.from({ length: count }, (_, i) => {
    // Stripes are h apart, and the first begins at a quarter of h. The one before it would begin
    // at −0.75h; it is cut by the left edge and has its own path among the paint steps.
    const left = (i + 0.25) * h;
    // Stripes slant by 45 degrees, so what is missing in width is also missing in height. With w
    // 100 and h 20, the stripe at 85 has right 95, end 100, rightEnd 5 and leftEnd 15: it meets
    // the right edge between 5 and 15. The stripe at 5 is not cut; both of its ends reach 20, and
    // its lower side goes from 25 to 35.
    return {
      left,
      right: Math.min(w, left + 0.5 * h),
      // Where the right and the left side of the stripe end
      end: Math.min(w, left + 1.5 * h),
      rightEnd: clamp(w - left - 0.5 * h, 0, h),
      leftEnd: Math.min(h, w - left),
      last: Math.min(w, left + h),
    };
  });
};

/** The part of a progress bar that is done. */
export class qzShapeBootstrapLeftButtonStriped extends drawnShape({
  lengths: (_, w, h) => measureCorners(5, [1, 0, 0, 1], w, h),
  paint: [
    fill(cornerBox()),
    fade(0.2),
    setFill('#ffffff'),
    fill('(0, 0.75h) (0, 0.25h) (0.75h, h) (0.25h, h) Z'),
    each(stripes, fill('(left, 0) (right, 0) (end, rightEnd) (end, leftEnd) (last, leftEnd) Z')),
  ],
}) {}

/** A button whose shorter sides are half circles. */
export class qzShapeBootstrapRoundedButton extends drawnShape({
  // Half of the smaller side works for both directions: a box of 120 by 40 is round at the left
  // and right, one of 40 by 120 at the top and bottom.
  lengths: (_, w, h) => ({ r: Math.min(w, h) / 2 }),
  paint: [fillAndStroke(roundBox('0', '0', 'w', 'h', 'r'))],
}) {}

export class qzShapeBootstrapArrow extends drawnShape({
  paint: [stroke('M(0, 0.5h) L(w, 0.5h) M(0.9w, 0) L(w, 0.5h) L(0.9w, h)')],
}) {}

/** Open at the bottom, where it joins its page. */
export class qzShapeBootstrapTabTop extends drawnShape({
  defaults: { rSize: 10 },
  // Only the fill covers the whole tab. The stroke is a separate path that begins and ends at the
  // lower corners and isn't closed, so no line separates tab and page. Fractions of the arc size
  // are dropped: 7.9 counts as 7.
  lengths: ({ rSize }, w, h) => measureCorners(Math.trunc(rSize), [1, 1, 0, 0], w, h),
  paint: [
    fill(cornerBox()),
    stroke('M(0, h) L(0, a) A(a, a, 0, 0, 1 → a, 0) L(w − a, 0) A(a, a, 0, 0, 1 → w, a) L(w, h)'),
  ],
  properties: { rSize: { dispName: 'Arc Size', min: 0, defVal: 5 } },
}) {}

/** The place of a picture, with a margin around it. */
export class qzShapeBootstrapImage extends drawnShape({
  defaults: { rSize: 10 },
  // The radius also sets the margin. With r 10 the picture begins 5 further in and has corners of
  // 5, so outer and inner rounding share a centre; with r 0 there is no margin at all.
  lengths: ({ rSize }, w, h) => ({ r: clamp(Math.trunc(rSize), 0, Math.min(w, h) / 2) }),
  paint: [
    stroke(roundBox('0', '0', 'w', 'h', 'r')),
    within('0.5r, 0.5r, w − r, h − r', fill(roundBox('0', '0', 'w', 'h', '0.5r'))),
  ],
  properties: { rSize: { dispName: 'Arc Size', min: 0, defVal: 5 } },
}) {}

/**
 * The line width changes after the box is drawn, so it affects only the tick.
 */
export class qzShapeBootstrapCheckbox extends drawnShape({
  paint: [
    fillAndStroke('roundrect(0, 0, w, h, 3)'),
    setLineWidth(3),
    stroke('M(0.8w, 0.2h) L(0.4w, 0.8h) L(0.25w, 0.6h)'),
  ],
}) {}

/**
 * The dot has the colour of the ring; the default gives setFill a colour to use when the style
 * names none.
 */
export class qzShapeBootstrapRadioButton extends drawnShape({
  defaults: { strokeColor: '#000000' },
  paint: [fillAndStroke('ellipse(0, 0, w, h)'), setFill('strokeColor'), fill('ellipse(0.25w, 0.25h, 0.5w, 0.5h)')],
}) {}

/** A button that looks different when it is checked. */
const checkable = (unchecked: Step, ...checked: readonly Step[]) =>
  drawnShape({
    defaults: { checked: false, checkedFill: '#ffffff', checkedStroke: '#000000' },
    paint: [
      when(({ values }) => !values.checked, unchecked),
      when(({ values }) => values.checked, setFill('checkedFill'), ...checked),
    ],
    properties: {
      checked: 'Checked',
      checkedFill: { dispName: 'Checked Fill Color', type: 'color' },
      checkedStroke: { dispName: 'Checked Stroke Color', type: 'color' },
    },
  });

/**
 * The first step is the unchecked look, and the rest follow once "checkedFill" is set. The checked
 * box is filled without an outline; "checkedStroke" colours just the tick.
 */
export class qzShapeBootstrapCheckbox2 extends checkable(
  fillAndStroke('roundrect(0, 0, w, h, 2)'),
  setStroke('checkedStroke'),
  fill('roundrect(0, 0, w, h, 2)'),
  setLineWidth(2),
  stroke('M(0.8w, 0.2h) L(0.4w, 0.75h) L(0.25w, 0.6h)'),
) {}

/**
 * When checked, outline and disc both take "checkedFill" and merge into one. Only then does the
 * fill change to "checkedStroke" for the dot, which would otherwise vanish in the disc.
 */
export class qzShapeBootstrapRadioButton2 extends checkable(
  fillAndStroke('ellipse(0, 0, w, h)'),
  setStroke('checkedFill'),
  fillAndStroke('ellipse(0, 0, w, h)'),
  setFill('checkedStroke'),
  fill('ellipse(0.2w, 0.2h, 0.6w, 0.6h)'),
) {}

/**
 * The fill has no outline, so the left and right sides stay without a line.
 */
export class qzShapeBootstrapHorLines extends drawnShape({
  paint: [fill('rect(0, 0, w, h)'), stroke('M(0, 0) L(w, 0) M(0, h) L(w, h)')],
}) {}

export class qzShapeBootstrapUserTwo extends drawnShape({
  paint: [
    fill(`M(0, 0.95h) A(0.3w, 0.3h, 0, 0, 1 → 0.02w, 0.87h) A(0.1w, 0.1h, 0, 0, 1 → 0.08w, 0.812h)
      A(3w, 3h, 0, 0, 1 → 0.29w, 0.732h) A(0.15w, 0.15h, 0, 0, 0 → 0.385w, 0.607h)
      A(0.11w, 0.11h, 0, 0, 0 → 0.355w, 0.53h) A(0.3w, 0.3h, 0, 0, 1 → 0.305w, 0.44h)
      A(0.33w, 0.38h, 0, 0, 1 → 0.312w, 0.15h) A(0.218w, 0.218h, 0, 0, 1 → 0.688w, 0.15h)
      A(0.33w, 0.38h, 0, 0, 1 → 0.693w, 0.44h) A(0.25w, 0.25h, 0, 0, 1 → 0.645w, 0.53h)
      A(0.1w, 0.1h, 0, 0, 0 → 0.612w, 0.6h) A(0.15w, 0.15h, 0, 0, 0 → 0.7w, 0.726h)
      A(3w, 3h, 0, 0, 1 → 0.92w, 0.812h) A(0.1w, 0.1h, 0, 0, 1 → 0.97w, 0.865h)
      A(0.2w, 0.2h, 0, 0, 1 → 0.995w, 0.952h) Z`),
  ],
}) {}

/** A box that points at something below it. */
export class qzShapeInfographicPopover extends drawnShape({
  defaults: { rSize: 10, dx: 40, dy: 10 },
  // The pointer is as high as dy and its foot twice as wide. With w 200, h 100, dx 40 and dy 10,
  // the body ends at 90 and the foot goes from 30 to 50. Near a side the foot is cut at the box:
  // dx 5 gives 0 to 15, with the tip still at 5.
  lengths: ({ rSize, dx, dy }, w, h) => {
    const x = clamp(dx, 0, w);
    const pointer = clamp(dy, 0, h);
    // The corner radius is measured against this height instead of h, so a long pointer also
    // flattens the corners.
    const bottom = h - pointer;
    return {
      x,
      bottom,
      r: clamp(Math.trunc(rSize), 0, Math.min(w, bottom) / 2),
      from: Math.max(x - pointer, 0),
      to: Math.min(x + pointer, w),
    };
  },
  paint: [
    fillAndStroke(`M(r, 0) L(w − r, 0) A(r, r, 0, 0, 1 → w, r) L(w, bottom − r) A(r, r, 0, 0, 1 → w − r, bottom)
      L(to, bottom) L(x, h) L(from, bottom) L(r, bottom) A(r, r, 0, 0, 1 → 0, bottom − r) L(0, r)
      A(r, r, 0, 0, 1 → r, 0) Z`),
  ],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) [w, 0.5bottom] [w, bottom] (0.75, 0; 0, bottom)
    (0.25, 0; 0, bottom) [x, h] [0, bottom]`,
  handles: [{ at: '(x, bottom)', set: { dx: ({ x, w }) => clamp(x, 0, w), dy: ({ y, h }) => clamp(h - y, 0, h) } }],
  properties: {
    rSize: { dispName: 'Arc Size', min: 0 },
    dx: { dispName: 'Pointer Position', min: 0 },
    dy: { dispName: 'Pointer Length', min: 0 },
  },
}) {}

export class qzShapeBootstrapRangeInput extends drawnShape({
  defaults: { dx: 0.5, rangeStyle: 'rounded', handleStyle: 'circle', strokeColor: '#000000' },
  // x is the middle of the knob, so at 0 and 1 part of it reaches beyond the box. In a box of 200
  // by 20, r is 5: the rounded track is 2r = 10 high and the round knob 4r = 20 across, the full
  // height.
  lengths: ({ dx }, w, h) => ({ x: w * clamp(dx, 0, 1), r: Math.min(h, w) / 4 }),
  paint: [
    choose('rangeStyle', {
      rect: [fill('rect(0, 0.5h − 2, w, 4)')],
      rounded: [fill(roundBox('0', '0.5h − r', 'w', '0.5h + r', 'r'))],
    }),
    choose('handleStyle', {
      rect: [
        fillAndStroke('rect(x − 0.25h, 0, 0.5h, h)'),
        stroke(...[0.3, 0.5, 0.7].map(y => `M(x − 0.125h, ${y}h) L(x + 0.125h, ${y}h)`)),
      ],
      circle: [setFill('strokeColor'), fill('ellipse(x − 2r, 0.5h − 2r, 4r, 4r)')],
    }),
  ],
  handles: [{ at: '(x, 0.5h)', set: { dx: ({ x, w }) => clamp(x / w, 0, 1) } }],
  properties: {
    dx: { dispName: 'Position', min: 0, max: 1 },
    rangeStyle: choices('Style', { rounded: 'Round', rect: 'Square' }),
    handleStyle: choices('Handle', { circle: 'Circle', rect: 'Square' }),
  },
}) {}

/**
 * The two conditions exclude each other, so one look is drawn. The knob is 0.8h wide and keeps
 * 0.1h from the edge: with w 50 and h 30 it lies between 3 and 27 when off, and between 23 and 47
 * when on. The checked look has no outline.
 */
export class qzShapeBootstrapSwitch extends drawnShape({
  defaults: { checked: false, onStrokeColor: '#ffffff', onFillColor: '#0085FC', strokeColor: '#000000' },
  paint: [
    when(
      ({ values }) => values.checked,
      setFill('onFillColor'),
      fill('roundrect(0, 0, w, h, 0.5h)'),
      setFill('onStrokeColor'),
      fill('ellipse(w − 0.9h, 0.1h, 0.8h, 0.8h)'),
    ),
    when(
      ({ values }) => !values.checked,
      fillAndStroke('roundrect(0, 0, w, h, 0.5h)'),
      setFill('strokeColor'),
      fill('ellipse(0.1h, 0.1h, 0.8h, 0.8h)'),
    ),
  ],
  properties: {
    checked: 'Checked',
    onFillColor: { dispName: 'Checked Fill Color', type: 'color' },
    onStrokeColor: { dispName: 'Checked Stroke Color', type: 'color' },
  },
}) {}

/** Invisible parts: one that only holds others, and one that also has a text. */
export class qzShapeBootstrapAnchor extends drawnShape({ paint: anchor }) {}
export class qzShapeBootstrapRect extends drawnShape({ paint: [fillAndStroke('rect(0, 0, w, h)')] }) {}

/** The place of a logo: a letter on a tile. */
export class qzShapeBootstrapLogo extends drawnShape({
  paint: [
    fillAndStroke('roundrect(0, 0, w, h, 0.15w, 0.15h)'),
    setFill('#ffffff'),
    fill(
      `M(0.32w, 0.22h) L(0.53w, 0.22h) C(0.75w, 0.22h, 0.75w, 0.46h, 0.6w, 0.48h)
        C(0.8w, 0.5h, 0.77w, 0.78h, 0.55w, 0.78h) L(0.32w, 0.78h) Z`,
      'M(0.41w, 0.3h) L(0.41w, 0.45h) L(0.52w, 0.45h) C(0.63w, 0.45h, 0.63w, 0.3h, 0.52w, 0.3h) Z',
      'M(0.41w, 0.53h) L(0.41w, 0.7h) L(0.53w, 0.7h) C(0.66w, 0.7h, 0.66w, 0.53h, 0.53w, 0.53h) Z',
    ),
  ],
}) {}

registerFamily('qzgraph.bootstrap', {
  rrect: qzShapeBootstrapRRect,
  topButton: qzShapeBootstrapTopButton,
  bottomButton: qzShapeBootstrapBottomButton,
  rightButton: qzShapeBootstrapRightButton,
  leftButton: qzShapeBootstrapLeftButton,
  leftButtonStriped: qzShapeBootstrapLeftButtonStriped,
  roundedButton: qzShapeBootstrapRoundedButton,
  arrow: qzShapeBootstrapArrow,
  tabTop: qzShapeBootstrapTabTop,
  image: qzShapeBootstrapImage,
  checkbox: qzShapeBootstrapCheckbox,
  checkbox2: qzShapeBootstrapCheckbox2,
  radioButton: qzShapeBootstrapRadioButton,
  radioButton2: qzShapeBootstrapRadioButton2,
  horLines: qzShapeBootstrapHorLines,
  user2: qzShapeBootstrapUserTwo,
  popover: qzShapeInfographicPopover,
  rangeInput: qzShapeBootstrapRangeInput,
  switch: qzShapeBootstrapSwitch,
  anchor: qzShapeBootstrapAnchor,
  rect: qzShapeBootstrapRect,
  logo: qzShapeBootstrapLogo,
});
