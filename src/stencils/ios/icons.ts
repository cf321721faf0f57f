/*
 * Draws round icons, map signs, pointer balloons and a small street map. Outlines of icons are
 * given in fractions of the box, so they stretch with the cell, and lineOf makes line widths
 * follow along. The makers icon and balloon paint the body and then run the steps handed to them,
 * which start with the settings the body has left.
 */
import {
  apart,
  COMPASS_POINTS,
  choices,
  fade,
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
  when,
  write,
} from '../../editor/shapes/drawing';
import { widget } from '../mockup/widget';
import { PIN_POINTS } from '../parts/blocks';
import { filledTo, ownText, shaded } from './parts';

/**
 * The width can't be fixed when the class is defined, since the size of the cell is known only
 * while painting. It follows the shorter side, so a flat cell doesn't get lines that are too
 * thick: a part of 0.1 in a cell of 40 by 20 gives 2.
 */
const lineOf =
  (part: number): Step =>
  ({ c, lengths: { w, h } }) =>
    c.setStrokeWidth(Math.min(w, h) * part);

/** A sign on a shaded disc with a ring around it. */
const icon = (...sign: readonly Step[]) =>
  widget({
    defaults: { fillColor2: 'none' },
    paint: [shaded, setLineWidth(1.5), fillAndStroke('ellipse(0, 0, w, h)'), shadowOff, ...sign],
    points: COMPASS_POINTS,
  });

/** White lines. */
const sign = (outline: string): readonly Step[] => [setStroke('#ffffff'), lineOf(0.1), stroke(outline)];

/**
 * The ring keeps its width of 1.5 at any size, while the sign's line is a tenth of the shorter
 * side.
 */
export class qzShapeMockupiArrowIcon extends icon(...sign('M(0.4w, 0.25h) L(0.65w, 0.5h) L(0.4w, 0.75h)')) {}
export class qzShapeMockupiDeleteIcon extends icon(...sign('M(0.25w, 0.5h) L(0.75w, 0.5h)')) {}
export class qzShapeMockupiAddIcon extends icon(
  ...sign('M(0.25w, 0.5h) L(0.75w, 0.5h) M(0.5w, 0.25h) L(0.5w, 0.75h)'),
) {}
export class qzShapeMockupiCheckIcon extends icon(...sign('M(0.25w, 0.55h) L(0.43w, 0.7h) L(0.72w, 0.3h)')) {}
export class qzShapeMockupiDeleteApp extends icon(
  ...sign('M(0.32w, 0.32h) L(0.68w, 0.68h) M(0.68w, 0.32h) L(0.32w, 0.68h)'),
) {}
/**
 * The letter is filled rather than stroked, so it sets a fill colour instead of using sign. The
 * first path ends where it began. The second is the dot, an ellipse made of two arcs between the
 * same two points. An arc with five numbers before the arrow has its rotation in third place; one
 * with four has none.
 */
export class qzShapeMockupiInfoIcon extends icon(
  setFill('#ffffff'),
  fill(`M(0.47w, 0.334h) A(0.1w, 0.15h, 60°, 0, 1 → 0.61w, 0.42h) L(0.51w, 0.7h)
    A(0.026w, 0.03h, 30°, 0, 0 → 0.54w, 0.74h) L(0.608w, 0.684h) A(0.02w, 0.015h, 0, 1 → 0.638w, 0.706h)
    A(0.45w, 0.45h, 0, 1 → 0.42w, 0.865h) A(0.1w, 0.08h, −15°, 0, 1 → 0.325w, 0.77h) L(0.358w, 0.66h)
    L(0.435w, 0.46h) A(0.023w, 0.03h, 0, 0 → 0.4w, 0.43h) L(0.338w, 0.484h) A(0.01w, 0.015h, 45°, 0, 1 → 0.31w, 0.47h)
    A(0.3w, 0.3h, 0, 1 → 0.47w, 0.334h)`),
  fill(`M(0.5438w, 0.141h) A(0.0776w, 0.0898h, 40°, 0, 1 → 0.6671w, 0.2308h)
    A(0.0776w, 0.0898h, 40°, 0, 1 → 0.5438w, 0.141h) Z`),
) {}

/**
 * The lower two lines are shorter to leave room for the magnifying glass. Its circle has its
 * centre at 0.7 and a radius of 0.1, so the handle starts at 0.77, where the diagonal crosses the
 * circle (0.7 + 0.1 × 0.707).
 */
export class qzShapeMockupiSortFindIcon extends widget({
  defaults: { fillColor2: 'none' },
  paint: [
    shaded,
    setLineWidth(1.5),
    fillAndStroke('roundrect(0, 0, w, h, 0.1w, 0.1h)'),
    shadowOff,
    lineOf(0.05),
    stroke(
      `M(0.1w, 0.25h) L(0.9w, 0.25h) M(0.1w, 0.4h) L(0.9w, 0.4h) M(0.1w, 0.55h) L(0.6w, 0.55h)
        M(0.1w, 0.7h) L(0.5w, 0.7h)`,
      'ellipse(0.6w, 0.6h, 0.2w, 0.2h)',
      'M(0.77w, 0.77h) L(0.85w, 0.85h)',
    ),
  ],
}) {}

/** The place on a map, and where its owner looks. */
export class qzShapeMockupiDirection extends widget({
  paint: [
    shadowOff,
    setGradient('#ffffff', '#ffffff', 0, 1),
    fillAndStroke('M(0.29w, 0.2h) L(0.5w, 0.5h) L(0.71w, 0.2h)'),
    setStroke('#006cdf'),
    setGradient('#ffffff', '#007cef'),
    fillAndStroke('ellipse(0.47w, 0.47h, 0.06w, 0.06h)'),
    setFill('#ffffff'),
    fade(0.8),
    fill('ellipse(0.4825w, 0.4825h, 0.015w, 0.015h)'),
  ],
  points: '(0.29, 0.2) (0.71, 0.2) (0.5, 0.53)',
}) {}

/**
 * The needle is drawn first and starts at 0.4h, the lower edge of the head, so the head covers its
 * end. Both default colours are black, so the gradient shows only once the style sets one of them.
 * The pale ellipse in the upper left half is a reflection and comes last.
 */
export class qzShapeMockupiPin extends widget({
  defaults: { fillColor2: '#000000', fillColor3: '#000000', strokeColor: '#000000' },
  paint: [
    shadowOff,
    apart(setLineWidth(1.5), setStroke('#666666'), stroke('M(0.5w, 0.4h) L(0.5w, h)')),
    setLineWidth(1),
    setGradient('fillColor2', 'fillColor3'),
    apart(fade(0.9), fillAndStroke('ellipse(0, 0, w, 0.4h)')),
    fade(0.5),
    setFill('#ffffff'),
    fill('ellipse(0.2w, 0.08h, 0.3w, 0.12h)'),
  ],
  points: PIN_POINTS,
}) {}

/**
 * The body is drawn only for an exact match. The lengths and points of balloon treat any value
 * other than 'bottom' as 'top', so a further side has to be added in all three places.
 */
const pointsTo = (side: string, ...steps: readonly Step[]): Step =>
  when(({ values }) => values.pointerPos === side, ...steps);

/** A dark box whose pointer keeps clear of the corners; its text stands in the middle of the box at b. */
const balloon = (opacity: number, ...content: readonly Step[]) =>
  widget({
    defaults: { buttonText: 'Some Location', barPos: 80, pointerPos: 'bottom' },
    // The pointer's tip t keeps 10 away from either side: its base reaches 7.5 to each side, and
    // the corner takes the other 2.5. The pointer also takes 7.5 of the height, so the text line b
    // is the middle of what remains: with h = 40 it is 16.25 for a pointer at the bottom and 23.75
    // for one at the top.
    lengths: ({ barPos, pointerPos }, w, h) => ({
      t: filledTo(barPos, w - 20, 10),
      b: (pointerPos === 'bottom' ? h - 7.5 : h + 7.5) / 2,
    }),
    paint: [
      apart(
        fade(opacity),
        setLineWidth(0.5),
        setStroke('#000000'),
        setGradient('#888888', '#000000'),
        pointsTo(
          'bottom',
          fillAndStroke(`M(0, 2.5) A(2.5, 2.5, 0, 1 → 2.5, 0) L(w − 2.5, 0) A(2.5, 2.5, 0, 1 → w, 2.5) L(w, h − 10)
            A(2.5, 2.5, 0, 1 → w − 2.5, h − 7.5) L(t + 7.5, h − 7.5) L(t, h) L(t − 7.5, h − 7.5) L(2.5, h − 7.5)
            A(2.5, 2.5, 0, 1 → 0, h − 10) Z`),
        ),
        pointsTo(
          'top',
          fillAndStroke(`M(0, 10) A(2.5, 2.5, 0, 1 → 2.5, 7.5) L(t − 7.5, 7.5) L(t, 0) L(t + 7.5, 7.5) L(w − 2.5, 7.5)
            A(2.5, 2.5, 0, 1 → w, 10) L(w, h − 2.5) A(2.5, 2.5, 0, 1 → w − 2.5, h) L(2.5, h)
            A(2.5, 2.5, 0, 1 → 0, h − 2.5) Z`),
        ),
      ),
      shadowOff,
      font(9.5, '#ffffff'),
      ...content,
    ],
    // A point is a fraction of the box with a shift in units after the semicolon. The shift
    // corrects the fraction to the real tip: with w = 100 and barPos = 80, the fraction gives 80
    // but t is 74, so the shift is −6. The side points move by 3.75, half the pointer's height, to
    // the middle of the box.
    points: (_, { barPos, pointerPos }) => {
      const part = filledTo(barPos, 1);
      return pointerPos === 'bottom'
        ? `(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.5; 0, −3.75) (${part}, 1; t − ${part}w, 0) (0, 0.5; 0, −3.75)`
        : `(${part}, 0; t − ${part}w, 0) (1, 0.5; 0, 3.75) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.5; 0, 3.75)`;
    },
    properties: { pointerPos: choices('Pointer', { bottom: 'Bottom', top: 'Top' }) },
  });

/**
 * The round button is 15 wide and centred on the text line b, so it moves with the text when the
 * pointer changes sides. The arrow in it needs the wider line, set after the ring has been drawn.
 */
export class qzShapeMockupiLocationBar extends balloon(
  0.7,
  write(ownText, '(5, b)', 'left'),
  setGradient('#8BbEff', '#135Ec8'),
  setLineWidth(1.5),
  setStroke('#ffffff'),
  fillAndStroke('ellipse(w − 20, b − 7.5, 15, 15)'),
  setLineWidth(2.5),
  stroke('M(w − 14, b − 4.2) L(w − 10.25, b) L(w − 14, b + 4.2)'),
) {}
/**
 * Less transparent than the location bar, and with its text centred because no button takes up the
 * right end.
 */
export class qzShapeMockupiOption extends balloon(0.9, write(ownText, '(0.5w, b)')) {}

/** Streets between a park and a river. */
export class qzShapeMockupiBgMap extends widget({
  defaults: { strokeColor: '#c0c0c0' },
  paint: [
    setFill('#f2efe9'),
    fillAndStroke('rect(0, 0, w, h)'),
    shadowOff,
    setFill('#c8e6b8'),
    fill('(0.08w, 0.1h) (0.4w, 0.06h) (0.42w, 0.3h) (0.1w, 0.36h) Z'),
    setFill('#a9d3ee'),
    fill(`M(0, 0.82h) C(0.3w, 0.66h, 0.5w, 0.96h, w, 0.7h) L(w, 0.82h) C(0.5w, 1.02h, 0.3w, 0.78h, 0, 0.94h) Z`),
    setStroke('#ffffff'),
    lineOf(0.03),
    stroke(`M(0, 0.46h) L(w, 0.34h) M(0.45w, 0) L(0.58w, h) M(0, 0.64h) L(0.51w, 0.5h) M(0.75w, 0) L(0.82w, h)
      M(0.47w, 0.18h) L(w, 0.1h)`),
    setStroke('#f9d27a'),
    lineOf(0.05),
    stroke('M(0.22w, h) L(0.25w, 0.42h) M(0.53w, 0.6h) L(w, 0.54h)'),
    setStroke('strokeColor'),
    setLineWidth(1),
    stroke('rect(0, 0, w, h)'),
  ],
}) {}

// The prefix and a key together make the name by which a shape is looked up, for example
// "qzgraph.ios.pin". Renaming a key breaks cells that use the old name.
registerFamily('qzgraph.ios', {
  arrowIcon: qzShapeMockupiArrowIcon,
  deleteIcon: qzShapeMockupiDeleteIcon,
  addIcon: qzShapeMockupiAddIcon,
  checkIcon: qzShapeMockupiCheckIcon,
  deleteApp: qzShapeMockupiDeleteApp,
  infoIcon: qzShapeMockupiInfoIcon,
  sortFindIcon: qzShapeMockupiSortFindIcon,
  direction: qzShapeMockupiDirection,
  pin: qzShapeMockupiPin,
  locationBar: qzShapeMockupiLocationBar,
  option: qzShapeMockupiOption,
  bgMap: qzShapeMockupiBgMap,
});
