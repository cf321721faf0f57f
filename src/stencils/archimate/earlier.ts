/*
 * Builds the boxed shapes of the earlier notation, each class from a base that drawnShape makes
 * out of ordered paint steps, connection points and, for some, style defaults. The outline is
 * painted first and the shadow is switched off after it, so the sign or ruler lines on top cast
 * none. Where a style key picks the sign, its values are the keys of a table of figures. The
 * constants are put on the prototypes last, once the classes exist.
 */
import {
  BOX,
  choose,
  drawnShape,
  fillAndStroke,
  type Step,
  shadowOff,
  stroke,
  within,
} from '../../editor/shapes/drawing';
import { inCorner, OCTAGON, ROUND_BOX } from './elements';
import {
  BULGING_BOX,
  bullseye,
  exclamationMark,
  figures,
  HALVES,
  ink,
  SLANTED,
  slimPin,
  spokes,
  WAVE,
  wheel,
} from './figures';
import { block, HEADER, rulers } from './notation';
import { earlierBlockPoints, framePoints, sheetPoints } from './points';

/** The elements of the earlier notation. Their signs are drawn in a square, from which some keep a distance. */

const inSquare = (figure: readonly Step[], inset?: number): Step[] => [inCorner([20, 20], figure, inset)];

/**
 * Takes `distance` units off the top and the bottom, so low(4) in the 20 unit square leaves a
 * strip 12 units high, and `h` in the steps means that strip.
 */
const low = (distance: number, ...steps: Step[]): Step => within(`0, ${distance}, w, h − ${2 * distance}`, ...steps);

/** A bar with a round right end. */
const bar = 'M(w − 0.5h, 0) A(0.5h, 0.5h, 0, 0, 1 → w − 0.5h, h) L(0, h)';

/**
 * The keys are the values of "busType" and, in capitals, the names of its constants, so renaming
 * one changes both. The event and the service differ only in the sweep of the last arc, which
 * bends the left end inwards or outwards.
 */
const business = {
  process: [low(2, stroke('(0, 0.15h) (0.65w, 0.15h) (0.65w, 0) (w, 0.5h) (0.65w, h) (0.65w, 0.85h) (0, 0.85h) Z'))],
  function: [within('2, 0, w − 4, h', stroke('(0, 0.15h) (0.5w, 0) (w, 0.15h) (w, h) (0.5w, 0.85h) (0, h) Z'))],
  interaction: [stroke(HALVES)],
  event: [low(3, stroke(`${bar} A(0.5h, 0.5h, 0, 0, 0 → 0, 0) Z`))],
  service: [low(3, stroke(`${bar} A(0.5h, 0.5h, 0, 0, 1 → 0, 0) Z`))],
};

/**
 * Keyed like `business`, but for "motivType". The extra line of the constraint shifts by 0.25w
 * over its height, as the slanted sides do, and so runs parallel to them.
 */
const motivation = {
  stake: [
    low(
      4,
      stroke('M(0.8w, 0) L(0.2w, 0) A(0.2w, 0.5h, 0, 0, 0 → 0.2w, h) L(0.8w, h)'),
      stroke('ellipse(0.6w, 0, 0.4w, h)'),
    ),
  ],
  driver: [stroke(wheel), ...spokes],
  assessment: [stroke('ellipse(0.2w, 0, 0.8w, 0.8h)'), stroke('M(0, h) L(0.32w, 0.68h)')],
  goal: [stroke('ellipse(0, 0, w, h)'), ...bullseye],
  requirement: [low(4, stroke(SLANTED))],
  constraint: [low(4, stroke(`${SLANTED} M(0.45w, 0) L(0.2w, h)`))],
  principle: [stroke(BULGING_BOX), ...exclamationMark],
};

/**
 * Keeps the keys and wraps each figure for the corner. An omitted `inset` is passed on as
 * undefined, which makes inCorner use its default of 0.
 */
const toSigns = (drawn: Record<string, readonly Step[]>, inset?: number): Record<string, readonly Step[]> =>
  Object.fromEntries(Object.entries(drawn).map(([value, figure]) => [value, inSquare(figure, inset)]));

export class qzArchiMateLocation extends drawnShape({
  paint: [fillAndStroke(BOX), shadowOff, ...inSquare([slimPin])],
  points: framePoints(),
}) {}

/**
 * The corner points move in by 2.9 because a quarter circle of radius 10 crosses its diagonal at
 * 10 × (1 − √½) ≈ 2.93 from each side.
 */
export class qzArchiMateBusiness extends drawnShape({
  defaults: { ...ink, busType: 'process' },
  paint: [fillAndStroke(ROUND_BOX), shadowOff, choose('busType', toSigns(business))],
  points: framePoints(2.9),
}) {}

export class qzArchiMateBusinessObject extends drawnShape({
  paint: [fillAndStroke(ROUND_BOX), rulers(HEADER)],
  points: framePoints(2.9),
}) {}

export class qzArchiMateRepresentation extends drawnShape({
  paint: [fillAndStroke(WAVE), rulers(HEADER)],
  points: sheetPoints,
}) {}

export class qzArchiMateApplication extends drawnShape({
  defaults: { ...ink, appType: 'comp' },
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    choose('appType', {
      comp: [inCorner([16, 16], figures.component)],
      collab: [inCorner([20, 12], figures.collaboration)],
      interface: [inCorner([20, 10], figures.interface)],
    }),
  ],
  points: framePoints(),
}) {}

/**
 * The inset of 10 matches the depth of the block: the front ends at w − 10 and starts at 10, and
 * the sign spans w − 35 to w − 15 and 15 to 35, which keeps it 5 units inside the front.
 */
export class qzArchiMateTech extends drawnShape({
  defaults: { ...ink, techType: 'device' },
  paint: [
    ...block,
    choose(
      'techType',
      toSigns(
        {
          device: [
            stroke('roundrect(0, 0, w, 0.88h, 0.05w, 0.05h)'),
            stroke('(0.1w, 0.88h) (0, h) (w, h) (0.9w, 0.88h)'),
          ],
          plateau: figures.plateau,
        },
        10,
      ),
    ),
  ],
  points: earlierBlockPoints,
}) {}

/**
 * The cut corners run from (10, 0) to (0, 10), so an inset of 5 puts the corner points in the
 * middle of the cuts.
 */
export class qzArchiMateMotivational extends drawnShape({
  defaults: { ...ink, motivType: 'stake' },
  paint: [fillAndStroke(OCTAGON), shadowOff, choose('motivType', toSigns(motivation))],
  points: framePoints(5),
}) {}

export class qzArchiMateGap extends drawnShape({
  defaults: ink,
  paint: [fillAndStroke(WAVE), shadowOff, inCorner([20, 14], figures.gap)],
  points: sheetPoints,
}) {}

/** The constants of a class whose signs a style key chooses: "TYPE" is the key, the others are its values. */
const namedTypes = (key: string, values: Record<string, unknown>): Record<string, string> => ({
  TYPE: key,
  ...Object.fromEntries(Object.keys(values).map(value => [value.toUpperCase(), value])),
});
qzArchiMateBusiness.prototype.cst = namedTypes('busType', business);
// The signs of this class are listed inline in its paint, so a sign added there needs its constant
// added here by hand.
qzArchiMateTech.prototype.cst = { TYPE: 'techType', DEVICE: 'device', PLATEAU: 'plateau' };
qzArchiMateMotivational.prototype.cst = namedTypes('motivType', motivation);
