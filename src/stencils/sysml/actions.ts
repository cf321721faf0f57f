/*
 * Defines shapes for actions, events and the ends of activities, then registers them. Each class
 * is a set of outlines in terms of the cell's size, with connection points that are moved to where
 * the outline really runs. The registration has to stay below the classes, because they do not
 * exist before their declarations have run.
 */
import {
  BOX,
  COMPASS_POINTS,
  CORNERS_AND_SIDES,
  drawnShape,
  fillAndStroke,
  registerFamily,
  setFill,
  shadowOff,
  stroke,
  when,
  within,
} from '../../editor/shapes/drawing';
import { nameTab, pin, roundBody } from './parts';

/** Actions, events and the ends of activities. */

const RAKE = 'M(0.5w, 0) L(0.5w, h) M(0, h) L(0, 0.5h) L(w, 0.5h) L(w, h)';

/**
 * The rake is 20 × 20 and stays 10 away from the lower right corner; small cells go without it.
 * The corner points move inwards onto the rounding: for a radius of 10, the middle of the arc is
 * about 2.9 from both sides. The replacements match exact text, so a corner spelled differently in
 * the constant would silently keep its place.
 */
export class qzShapeSysMLCallBehaviorAction extends drawnShape({
  paint: [
    roundBody(),
    when(({ lengths: { w, h } }) => h > 30 && w > 40, shadowOff, within('w − 30, h − 30, 20, 20', stroke(RAKE))),
  ],
  points: CORNERS_AND_SIDES.replace('(0, 0)', '(0, 0; 2.9, 2.9)')
    .replace('(1, 0)', '(1, 0; −2.9, 2.9)')
    .replace('(1, 1)', '(1, 1; −2.9, −2.9)')
    .replace('(0, 1)', '(0, 1; 2.9, −2.9)'),
}) {}

/**
 * The notch follows the height, not the width: at a height of 40 it is 12 deep. The last point is
 * moved by the same 0.3h to sit in its tip.
 */
export class qzShapeSysMLAcceptEventAction extends drawnShape({
  paint: [fillAndStroke('(0, 0) (w, 0) (w, h) (0, h) (0.3h, 0.5h) Z')],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0) (1, 0.25) (1, 0.5) (1, 0.75)
    (1, 1) (0.75, 1) (0.5, 1) (0.25, 1) (0, 1) (0, 0.5; 0.3h, 0)`,
}) {}

/**
 * The sides cross in the middle, which makes an hourglass and gives the last point its place.
 */
export class qzShapeSysMLTimeEvent extends drawnShape({
  paint: [fillAndStroke('(0, 0) (w, 0) (0, h) (w, h) Z')],
  points: '(0, 0) (0.5, 0) (1, 0) (1, 1) (0.5, 1) (0, 1) (0.5, 0.5)',
}) {}

/**
 * The two right corners are moved back by 0.3h, the length of the tip, while the tip itself stays
 * at the edge.
 */
export class qzShapeSysMLSendSignalAction extends drawnShape({
  paint: [fillAndStroke('(0, 0) (w − 0.3h, 0) (w, 0.5h) (w − 0.3h, h) (0, h) Z')],
  points: `(0, 0) (0.25, 0) (0.5, 0) (0.75, 0) (1, 0; −0.3h, 0) (1, 0.5) (1, 1; −0.3h, 0)
    (0.25, 1) (0.5, 1) (0.75, 1) (0, 1) (0, 0.25) (0, 0.5) (0, 0.75)`,
}) {}

/**
 * The inner disc takes the line color, so the shape needs the default for it. The ring is 5 wide
 * at any size.
 */
export class qzShapeSysMLActivityFinal extends drawnShape({
  defaults: { strokeColor: '#000000' },
  paint: [fillAndStroke('ellipse(0, 0, w, h)'), setFill('strokeColor'), fillAndStroke('ellipse(5, 5, w − 10, h − 10)')],
  points: COMPASS_POINTS,
}) {}

/**
 * The cross ends on the ellipse, whose diagonal points lie at about 0.146 and 0.854 of the box.
 */
export class qzShapeSysMLFlowFinal extends drawnShape({
  paint: [
    fillAndStroke('ellipse(0, 0, w, h)'),
    shadowOff,
    stroke('M(0.145w, 0.145h) L(0.855w, 0.855h) M(0.855w, 0.145h) L(0.145w, 0.855h)'),
  ],
  points: COMPASS_POINTS,
}) {}

/** A frame whose upper and lower side are open in the middle where it is wide. */
export class qzShapeSysMLActivityParameterNode extends drawnShape({
  // At a width of 300 the lines stop at 105 and start again at 195. At 100 the limits are 70 and
  // 65, so the two parts overlap and the side is closed.
  lengths: (_, w) => ({ left: Math.max(0.35 * w, 70), right: Math.min(0.65 * w, w - 10) }),
  paint: [
    stroke(`M(left, h) L(10, h) L(10, 0) L(left, 0) M(right, h) L(w − 10, h) L(w − 10, 0) L(right, 0)`),
    nameTab(50, { left: 10 }),
    fillAndStroke(`${pin('0', '0.35h')} ${pin('0', '0.65h')} ${pin('w − 20', '0.5h')}`),
  ],
  points: '(0, 0.35) (0, 0.65) (1, 0.5)',
}) {}

export class qzShapeSysMLControlOperator extends drawnShape({
  paint: [fillAndStroke(BOX), shadowOff, nameTab(130, { isFilled: false })],
}) {}

/** An action that always goes on to the same place. */
export class qzShapeSysMLContinuation extends drawnShape({
  // Half of the shorter side, which makes both ends semicircles.
  lengths: (_, w, h) => ({ r: Math.min(w, h) / 2 }),
  paint: [
    fillAndStroke(({ lengths: { w, h } }) =>
      w > h
        ? 'M(w − r, 0) A(r, r, 0, 0, 1 → w − r, h) L(r, h) A(r, r, 0, 0, 1 → r, 0) Z'
        : 'M(0, h − r) A(r, r, 0, 0, 0 → w, h − r) L(w, r) A(r, r, 0, 0, 0 → 0, r) Z',
    ),
  ],
  points: ({ w, h }) => {
    // Only beyond this ratio do the quarter points lie on the straight part: for 100 × 40 it runs
    // from 20 to 80, and the points are at 25 and 75.
    const level = w > 2 * h ? '(0.25, 0) (0.75, 0) (0.25, 1) (0.75, 1)' : '';
    const upright = h > 2 * w ? '(0, 0.25) (0, 0.75) (1, 0.25) (1, 0.75)' : '';
    // The last four points sit in the middle of the rounded corners, as 1 − √½ is about 0.29; with
    // a radius of 20 they are 5.8 from the sides.
    return `(0, 0.5) (1, 0.5) (0.5, 0) (0.5, 1) ${level} ${upright}
      [0.29r, 0.29r] [w − 0.29r, 0.29r] [0.29r, h − 0.29r] [w − 0.29r, h − 0.29r]`;
  },
}) {}

registerFamily('qzgraph.sysml', {
  callBehAct: qzShapeSysMLCallBehaviorAction,
  accEvent: qzShapeSysMLAcceptEventAction,
  timeEvent: qzShapeSysMLTimeEvent,
  sendSigAct: qzShapeSysMLSendSignalAction,
  actFinal: qzShapeSysMLActivityFinal,
  flowFinal: qzShapeSysMLFlowFinal,
  actParamNode: qzShapeSysMLActivityParameterNode,
  contOper: qzShapeSysMLControlOperator,
  cont: qzShapeSysMLContinuation,
});
