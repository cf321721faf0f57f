/*
 * Draws mock-ups of controls for moving through pages, steps and maps, and registers them as one
 * family. The breadcrumb and the step bar turn the text of a style into items, widen the shape
 * until these fit, and then share the width among them to get the place of each text. Painting
 * runs through the steps in order, so later ones cover earlier ones, and colours set by one step
 * serve those after it. The other shapes work with fractions of their size or take their steps
 * from shared helpers.
 */
import {
  apart,
  clamp,
  each,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  type Pen,
  registerFamily,
  type Step,
  setFill,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  widen,
  write,
} from '../../editor/shapes/drawing';
import { decode, getBarWidth, type Item, readItems, shareWidth, split } from '../parts/lists';
import { firstDot, pageControl } from '../parts/pageDots';
import { ALPHABET, linkStyle, underlined } from './underlined';
import { widget } from './widget';

/**
 * Goes to getBarWidth as well as to shareWidth. The two need the same margin, or the width kept
 * free for the texts would not match the places they get.
 */
const SPACING = { margin: 10 };
/**
 * Shared by the breadcrumb and the step bar, which use the two text colours differently:
 * textColor2 marks the last entry of a breadcrumb, but the current and the later steps of a step
 * bar.
 */
const trail = { textColor: '#666666', textColor2: '#008cff', textSize: 17, strokeColor: '#c4c4c4' };

/**
 * Sets both flags to false, so no entry of a breadcrumb counts as marked or selected, whatever its
 * text is. The list is decoded as a whole before it is split.
 */
const readPlain = (list: string): Item[] =>
  split(decode(list)).map(text => ({ text, isMarked: false, isSelected: false }));

/** The way to a page, which stands at its end. */
export class qzShapeMockupBreadcrumb extends widget({
  defaults: { ...trail, mainText: 'Layer 1, Layer 2, Layer 3' },
  // These are lower limits: a larger cell keeps its size. With text size 17 the height is at least
  // 25.5; below a text size of about 13.3 the fixed 20 takes over.
  lengths: ({ mainText, textSize }, w, h) => ({
    w: Math.max(w, getBarWidth(readPlain(mainText), textSize, SPACING)),
    h: Math.max(h, 1.5 * textSize, 20),
  }),
  paint: [
    shadowOff,
    each(
      ({ values, lengths }) =>
        shareWidth(readPlain(values.mainText), values.textSize, lengths, SPACING).map(segment => ({
          ...segment,
          color: segment.isLast ? values.textColor2 : values.textColor,
        })),
      when(
        ({ values }) => !values.isFirst,
        stroke('M(left − 2.5, 0.5h − 5) L(left + 2.5, 0.5h) L(left − 2.5, 0.5h + 5)'),
      ),
      font('textSize', 'color'),
      write(textOf('text'), '(x, y)'),
    ),
  ],
}) {}

/** The circles of the steps and, above them, their texts. */
const steps = ({ values, lengths }: Pen) => {
  const { textSize, textColor, textColor2 } = values;
  const items = readItems(decode(values.mainText));
  // Without a selected step this is -1. Then no index is smaller, so no step is done and all texts
  // get textColor2.
  const current = items.findIndex(({ isSelected }) => isSelected);
  // The index i is compared with one from items, so the segments have to come in the order of the
  // items. With the second of three steps selected, current is 1: step 0 is done and gets
  // textColor, steps 1 and 2 get textColor2.
  return shareWidth(items, textSize, lengths, SPACING).map(({ text, x, isSelected }, i) => ({
    text,
    x,
    isSelected,
    isDone: i < current,
    color: i < current ? textColor : textColor2,
  }));
};

/** The line from the first step to another one, so thick above and below the middle of the circles. */
const line = (
  getEnd: (all: ReturnType<typeof steps>) => { x: number } | undefined,
  thickness: number,
  paint = fill,
): Step =>
  each(pen => {
    const all = steps(pen);
    // Undefined for an empty list or when no step is selected. The test below checks this first,
    // so all[0] is not read from an empty list.
    const end = getEnd(all);
    // An empty list means that nothing is painted, as when the first step is the end. For steps at
    // 50 and 250 the line starts at 50 and is 200 long; a thickness of 2 makes it 4 high, since t
    // counts on both sides of y.
    return end && end.x > all[0].x ? [{ from: all[0].x, length: end.x - all[0].x, t: thickness }] : [];
  }, paint('rect(from, y − t, length, 2t)'));

/**
 * Only the radius is put in here; x and y stay names that are looked up when painting, x from the
 * step and y from the lengths. A radius of 10 gives 'ellipse(x − 10, y − 10, 20, 20)'.
 */
const circle = (r: number): string => `ellipse(x − ${r}, y − ${r}, ${2 * r}, ${2 * r})`;
/**
 * Fill and line get the same colour, so the border does not show as a ring of its own. The colour
 * may be a style key or a literal value.
 */
const disc = (color: string, r: number): readonly Step[] => [
  setFill(color),
  setStroke(color),
  fillAndStroke(circle(r)),
];

/** Steps on a line. Those before the current one are done. */
export class qzShapeMockupStepBar extends widget({
  defaults: { ...trail, mainText: 'Step 1, Step 2, Step 3', fillColor: '#666666' },
  // The middle of the circles lies at y and that of the texts at top: 34 and 8.5 for text size 17.
  // Both depend on the text size alone, so a taller cell does not move them.
  lengths: ({ mainText, textSize }, w) => ({
    w: Math.max(w, getBarWidth(readItems(decode(mainText)), textSize, SPACING)),
    y: 2 * textSize,
    top: 0.5 * textSize,
  }),
  paint: [
    each(steps, ...disc('strokeColor', 10)),
    line(all => all.at(-1), 2, fillAndStroke),
    shadowOff,
    setFill('fillColor'),
    line(all => all.find(({ isSelected }) => isSelected), 1.125),
    each(
      steps,
      when(
        ({ values }) => values.isDone,
        setFill('strokeColor'),
        setStroke('fillColor'),
        fillAndStroke(circle(7.5)),
        apart(widen(0.5), fillAndStroke(circle(4.5))),
      ),
      when(
        ({ values }) => values.isSelected,
        ...disc('strokeColor', 10),
        ...disc('#ffffff', 7.5),
        ...disc('textColor2', 5.25),
      ),
      font('textSize', 'color'),
      write(textOf('text'), '(x, top)'),
    ),
  ],
}) {}

/** Covers in a row; the one in the middle faces the reader. */
export class qzShapeMockupCoverFlow extends widget({
  paint: [
    fillAndStroke(
      'M(0.0924w, 0.07h) L(0.005w, 0.01h) L(0.005w, 0.99h) L(0.0924w, 0.93h)',
      'M(0.1774w, 0.09h) L(0.0924w, 0.01h) L(0.0924w, 0.99h) L(0.1774w, 0.91h)',
      'M(0.3373w, 0.22h) L(0.1774w, 0.01h) L(0.1774w, 0.99h) L(0.3373w, 0.78h)',
      'M(0.912w, 0.07h) L(0.998w, 0.01h) L(0.998w, 0.99h) L(0.912w, 0.93h)',
      'M(0.8271w, 0.09h) L(0.912w, 0.01h) L(0.912w, 0.99h) L(0.8271w, 0.91h)',
      'M(0.6672w, 0.22h) L(0.8271w, 0.01h) L(0.8271w, 0.99h) L(0.6672w, 0.78h)',
      'M(0.3373w, 0.005h) L(0.3373w, 0.995h) L(0.6672w, 0.995h) L(0.6672w, 0.005h) Z',
    ),
  ],
}) {}

/** The width of the buttons at both ends of a scroll bar. */
const END = 20;

/**
 * A bar with a button at each end and a thumb between them. The dividers, the arrows and the thumb
 * all use b, so they move together when a narrow shape makes the buttons smaller.
 */
export class qzShapeMockupScrollBar extends widget({
  defaults: { barPos: 20, fillColor2: '#99ddff', strokeColor2: 'none' },
  lengths: ({ barPos }, w) => {
    // Half the width is the limit, so the two buttons never overlap: at a width of 30 each of them
    // is 15 wide and the thumb has no room left.
    const b = Math.min(END, w / 2);
    // The thumb is 60 wide or fills the space between the buttons if that is less. At a width of
    // 80 it is 40 wide and cannot move.
    const width = Math.min(60, w - 2 * b);
    // The position is a share of the way the thumb can go, not of the whole width. For w = 200 and
    // barPos = 20 that way is 100, so x is 20 + 20 = 40; at 100 it is 120 and the thumb ends at
    // 180, where the right button begins. Values outside 0 to 100 are clamped.
    return { b, width, x: b + ((w - 2 * b - width) * clamp(barPos, 0, 100)) / 100 };
  },
  paint: [
    fillAndStrokeRound(5),
    shadowOff,
    stroke('M(b, 0) L(b, h) M(w − b, 0) L(w − b, h)'),
    setStroke('strokeColor2'),
    setFill('fillColor2'),
    fillAndStroke(
      '(0.2b, 0.5h) (0.8b, 0.2h) (0.8b, 0.8h) Z (w − 0.2b, 0.5h) (w − 0.8b, 0.2h) (w − 0.8b, 0.8h) Z',
      'roundrect(x, 0.15h, width, 0.7h, 5)',
    ),
  ],
}) {}

/**
 * Passing decode as the reader means that the decoded text is both written and measured, so the
 * line below it has the right length.
 */
export class qzShapeMockupPagination extends widget({
  defaults: { ...linkStyle, mainText: ALPHABET },
  paint: underlined('mainText', decode),
}) {}

export class qzShapeMockupPageControl extends pageControl(firstDot) {}

/**
 * A tilted disc with arrows on a stand with two buttons. The plus and the minus are centred at
 * 0.71h and 0.91h, the middles of the ellipses that start at 0.65h and 0.85h, so a button and its
 * sign have to be moved together. The signs come last, in a line colour of their own, because the
 * line colour of the buttons is 'none' by default.
 */
export class qzShapeMockupMapNavigator extends widget({
  defaults: { fillColor2: '#99ddff', strokeColor2: 'none', strokeColor3: '#ffffff' },
  paint: [
    fillAndStroke(
      'ellipse(0, 0, w, 0.6h)',
      `M(0.35w, 0.584h) L(0.35w, 0.95h) A(0.083w, 0.05h, 0, 0, 0 → 0.43w, h) L(0.56w, h)
        A(0.083w, 0.05h, 0, 0, 0 → 0.65w, 0.95h) L(0.65w, 0.584h)`,
    ),
    shadowOff,
    setFill('fillColor2'),
    setStroke('strokeColor2'),
    fillAndStroke(
      'ellipse(0.4w, 0.65h, 0.2w, 0.12h) ellipse(0.4w, 0.85h, 0.2w, 0.12h)',
      `(0.1806w, 0.34h) (0.1357w, 0.366h) (0.0228w, 0.3h) (0.1357w, 0.234h) (0.1806w, 0.26h) (0.1142w, 0.3h) Z
        (0.433w, 0.108h) (0.3881w, 0.08h) (0.4994w, 0.012h) (0.6123w, 0.08h) (0.5658w, 0.108h) (0.4994w, 0.068h) Z
        (0.8198w, 0.262h) (0.868w, 0.233h) (0.9776w, 0.3h) (0.868w, 0.367h) (0.8198w, 0.341h) (0.8863w, 0.3h) Z
        (0.5641w, 0.493h) (0.6123w, 0.522h) (0.4994w, 0.588h) (0.3881w, 0.521h) (0.4363w, 0.493h) (0.4994w, 0.533h) Z`,
      `(0.3333w, 0.32h) (0.3333w, 0.28h) (0.4163w, 0.3h) Z (0.4662w, 0.2h) (0.5326w, 0.2h) (0.4994w, 0.25h) Z
        (0.6654w, 0.28h) (0.6654w, 0.32h) (0.5824w, 0.3h) Z (0.5326w, 0.4h) (0.4662w, 0.4h) (0.4994w, 0.35h) Z`,
    ),
    setLineWidth(2),
    setStroke('strokeColor3'),
    stroke('M(0.5w, 0.67h) L(0.5w, 0.75h) M(0.43w, 0.71h) L(0.57w, 0.71h) M(0.43w, 0.91h) L(0.57w, 0.91h)'),
  ],
  points: '(0.5, 0) (1, 0.3) (0.65, 0.8) (0.5, 1) (0.35, 0.8) (0, 0.3)',
}) {}

// Has to stay below the classes, since a class cannot be used before its declaration has run.
registerFamily('qzgraph.mockup.navigation', {
  breadcrumb: qzShapeMockupBreadcrumb,
  stepBar: qzShapeMockupStepBar,
  coverFlow: qzShapeMockupCoverFlow,
  scrollBar: qzShapeMockupScrollBar,
  pagination: qzShapeMockupPagination,
  pageControl: qzShapeMockupPageControl,
  mapNavigator: qzShapeMockupMapNavigator,
});
