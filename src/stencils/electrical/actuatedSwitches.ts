/*
 * Describes each switch as a table for `electricalSwitch`: where its leads end, and what to paint.
 * `byState` picks the picture for the current state, mostly one for "off" and another for every
 * other value. The two pictures are usually the same parts at different heights, so their numbers
 * have to be changed together. Contacts come last where they are filled, because they cover the
 * ends of the lines.
 */
import { fillAndStroke, stroke } from '../../editor/shapes/drawing';
import { byState, contacts, electricalSwitch, ellipses, leads, pair } from './electricalSwitch';

/** Switches that something else than a hand moves: a liquid, a flow, heat, a door, time. */

const sides = (y: number): string => `(0, ${y}) (1, ${y})`;

/**
 * The plate, its rod and the float all sit 0.27h higher when the switch is off. The contacts start
 * at 0.17h and are 0.2h high, which centres them on the leads at 0.27h.
 */
export class qzShapeElectricalLiquidLevelActuatedSwitch extends electricalSwitch({
  points: sides(0.27),
  paint: [
    stroke(
      leads(0.27),
      byState(
        { off: 'M(0.24w, 0) L(0.76w, 0) M(0.5w, 0) L(0.5w, 0.47h)' },
        'M(0.28w, 0.27h) L(0.72w, 0.27h) M(0.5w, 0.27h) L(0.5w, 0.74h)',
      ),
    ),
    fillAndStroke(byState({ off: 'ellipse(0.45w, 0.47h, 0.1w, 0.26h)' }, 'ellipse(0.45w, 0.74h, 0.1w, 0.26h)')),
    contacts(...pair(0.17, 0.2)),
  ],
}) {}

/** A blade that a chamber above it moves; `top` is the upper side of the chamber, `sign` what stands in it. */
const chamber = (top: number, sign: string): string => {
  // The link to the blade starts at this side: 0 + 0.4 = 0.4 in `open`, and 0.25 + 0.4 = 0.65 in
  // `closed`. Another height needs new numbers in both.
  const bottom = top + 0.4;
  return `M(0.42w, ${top}h) L(0.58w, ${top}h) L(0.58w, ${bottom}h) L(0.42w, ${bottom}h) Z ${sign}`;
};
/**
 * Ends at (0.24w, h), where the blade turns. The state's path begins with L and goes on from
 * there, so it has to follow directly in the same stroke.
 */
const blade = 'M(0.76w, h) L(w, h) M(0, h) L(0.24w, h)';
/**
 * The blade rises to 0.5h at 0.76w, so at 0.5w it is at about 0.75h, where the broken link from
 * the chamber ends.
 */
const open = 'L(0.76w, 0.5h) M(0.5w, 0.4h) L(0.5w, 0.55h) M(0.5w, 0.63h) L(0.5w, 0.75h)';
const closed = 'L(0.76w, h) M(0.5w, 0.65h) L(0.5w, 0.8h) M(0.5w, 0.88h) L(0.5w, h)';

/**
 * Two flat arcs make the float around `y`, with a short line above it. It reaches from y − 0.12 to
 * about y + 0.04, which has to fit into the chamber: 0.1 to 0.26 for y = 0.22.
 */
const float = (y: number): string =>
  `M(0.46w, ${y}h) A(0.05w, 0.1h, 0, 1 → 0.54w, ${y}h) A(0.05w, 0.1h, 0, 1 → 0.46w, ${y}h) Z
    M(0.5w, ${y}h − 0.12h) L(0.5w, ${y}h − 0.05h)`;

export class qzShapeElectricalLiquidLevelActuatedSwitch2 extends electricalSwitch({
  points: sides(1),
  paint: [
    stroke(blade, byState({ off: `${open} ${chamber(0, float(0.22))}` }, `${closed} ${chamber(0.25, float(0.47))}`)),
  ],
}) {}

/**
 * Here `y` is the upper side of the chamber and not the middle of the sign, so callers pass the
 * same number to both.
 */
const vane = (y: number): string =>
  `M(0.54w, ${y}h + 0.34h) L(0.54w, ${y}h + 0.09h) L(0.46w, ${y}h + 0.09h)
    L(0.46w, ${y}h + 0.26h) L(0.54w, ${y}h + 0.26h)`;

/**
 * The small ellipse is stroked apart from the blade and the chamber, but has to move with them:
 * 0.165 + 0.25 = 0.415.
 */
export class qzShapeElectricalGasFlowActuatedSwitch extends electricalSwitch({
  points: sides(1),
  paint: [
    stroke(blade, byState({ off: `${open} ${chamber(0, vane(0))}` }, `${closed} ${chamber(0.25, vane(0.25))}`)),
    stroke(byState({ off: 'ellipse(0.475w, 0.165h, 0.025w, 0.06h)' }, 'ellipse(0.475w, 0.415h, 0.025w, 0.06h)')),
  ],
}) {}

/** A blade that opens downwards, pulled by what hangs on it from `y` on. */
const pulledSwitch = (actuator: (y: number) => string) =>
  electricalSwitch({
    points: sides(0.1),
    paint: [
      stroke(
        leads(0.1),
        byState(
          { off: `M(0.28w, 0.13h) L(0.76w, 0.61h) ${actuator(0.35)}` },
          `M(0.28w, 0.1h) L(0.72w, 0.1h) ${actuator(0.1)}`,
        ),
      ),
      stroke(ellipses(...pair(0, 0.2))),
    ],
  });

/**
 * The actuator learns the state just from `y`, the height of the blade at 0.5w: 0.35 when off, 0.1
 * otherwise.
 */
export class qzShapeElectricalFlowActuatedSwitch extends pulledSwitch(y => {
  // The exact comparison works because `pulledSwitch` passes the literal 0.1. If that number
  // changes there, it has to change here too, or the closed switch gets the long rod of the open
  // one.
  const end = y === 0.1 ? 0.85 : 1;
  return `M(0.5w, ${y}h) L(0.5w, ${end}h) L(0.6w, ${end}h) L(0.5w, ${end}h − 0.32h)`;
}) {}

/**
 * Two quarter arcs form a dome whose base is 0.65h below the blade: at the lower edge when off, as
 * 0.35 + 0.65 = 1, and at 0.75h when closed.
 */
export class qzShapeElectricalPressureActuatedSwitch extends pulledSwitch(
  y => `M(0.5w, ${y}h) L(0.5w, ${y}h + 0.39h) M(0.39w, ${y}h + 0.65h)
    A(0.11w, 0.26h, 0, 1 → 0.5w, ${y}h + 0.39h) A(0.11w, 0.26h, 0, 1 → 0.61w, ${y}h + 0.65h) Z`,
) {}

export class qzShapeElectricalTemperatureActuatedSwitch extends pulledSwitch(
  y => `M(0.5w, ${y}h) L(0.5w, ${y}h + 0.29h) L(0.57w, ${y}h + 0.29h) L(0.57w, ${y}h + 0.46h)
    L(0.5w, ${y}h + 0.46h) L(0.5w, ${y}h + 0.65h)`,
) {}

/**
 * The triangle keeps its size and moves down by 0.19h when the switch closes.
 */
export class qzShapeElectricalSafetyInterlockSwitch extends electricalSwitch({
  points: sides(0.35),
  paint: [
    stroke(
      leads(0.34),
      byState({ off: 'M(0.25w, 0) L(0.75w, 0) L(0.5w, 0.81h) Z' }, 'M(0.25w, 0.19h) L(0.75w, 0.19h) L(0.5w, h) Z'),
    ),
    stroke(ellipses(...pair(0.27, 0.14))),
  ],
}) {}

export class qzShapeElectricalTemperatureSwitch extends electricalSwitch({
  points: sides(1),
  paint: [
    stroke(blade, byState({ off: 'L(0.76w, 0.1h)' }, 'L(0.76w, h)')),
    fillAndStroke('ellipse(0.43w, 0, 0.1w, 0.22h)'),
    stroke('M(0.48w, 0) L(0.48w, 0.22h)'),
  ],
}) {}

/**
 * Both feet of the wedge lie on the blade. The open blade passes through 0.5h at 0.46w, so moving
 * the blade means working out the feet again.
 */
export class qzShapeElectricalLimitSwitch2 extends electricalSwitch({
  points: sides(0.84),
  paint: [
    stroke(
      leads(0.84),
      byState(
        { off: 'M(0.28w, 0.8h) L(0.76w, 0) M(0.46w, 0.5h) L(0.545w, 0.07h) L(0.57w, 0.3h)' },
        'M(0.28w, 0.84h) L(0.72w, 0.84h) M(0.47w, 0.84h) L(0.58w, 0.57h) L(0.58w, 0.84h)',
      ),
    ),
    contacts(...pair(0.68, 0.32)),
  ],
}) {}

/**
 * Blade and wedge are one filled path here. The left contact is centred on (0.24w, 0.16h), the
 * point where the blade turns, and is painted over it.
 */
export class qzShapeElectricalLimitSwitch extends electricalSwitch({
  points: sides(0.16),
  paint: [
    stroke(leads(0.16)),
    fillAndStroke(
      byState(
        { off: 'M(0.725w, 0.75h) L(0.24w, 0.16h) L(0.515w, h) L(0.69w, 0.72h)' },
        'M(0.76w, 0) L(0.24w, 0.16h) L(0.615w, 0.52h) L(0.72w, 0.02h)',
      ),
    ),
    contacts(...pair(0.04, 0.24)),
  ],
}) {}

export class qzShapeElectricalProximityLimitSwitch2 extends electricalSwitch({
  points: sides(0.5),
  paint: [
    stroke(leads(0.5), 'M(0.13w, 0.5h) L(0.5w, 0) L(0.87w, 0.5h) L(0.5w, h) Z'),
    stroke(
      byState(
        { off: 'M(0.755w, 0.355h) L(0.22w, 0.5h) L(0.625w, 0.61h) L(0.72w, 0.36h)' },
        'M(0.76w, 0.43h) L(0.235w, 0.5h) L(0.615w, 0.66h) L(0.72w, 0.44h)',
      ),
    ),
    contacts(...pair(0.445, 0.11)),
  ],
}) {}

/**
 * The ball stays in place in both states; only the foot of its arm follows the blade, from 0.45h
 * to 0.85h.
 */
export class qzShapeElectricalInertiaSwitch2 extends electricalSwitch({
  points: sides(0.85),
  paint: [
    stroke(leads(0.85)),
    stroke(
      byState(
        { off: 'M(0.28w, 0.79h) L(0.76w, 0) M(0.493w, 0.45h) L(0.493w, 0.26h) L(0.43w, 0.26h)' },
        'M(0.28w, 0.85h) L(0.76w, 0.85h) M(0.51w, 0.85h) L(0.51w, 0.26h) L(0.43w, 0.26h)',
      ),
    ),
    fillAndStroke('ellipse(0.35w, 0.1h, 0.08w, 0.3h)'),
    contacts(...pair(0.7, 0.3)),
  ],
}) {}

/**
 * A cell without a state is drawn open, although the format panel offers "on" as its default.
 * Closing moves the arrow up by 0.33h.
 */
export class qzShapeElectricalTimeDelaySwitch extends electricalSwitch({
  unset: 'off',
  points: sides(0.13),
  paint: [
    stroke(
      leads(0.13),
      byState(
        {
          off: `M(0.5w, 0.37h) L(0.5w, 0.83h) M(0.28w, 0.16h) L(0.76w, 0.62h)
            M(0.44w, h) L(0.5w, 0.83h) L(0.56w, h)`,
        },
        `M(0.5w, 0.04h) L(0.5w, 0.5h) M(0.28w, 0.09h) L(0.76w, 0)
          M(0.44w, 0.67h) L(0.5w, 0.5h) L(0.56w, 0.67h)`,
      ),
    ),
    contacts(...pair(0.03, 0.19)),
  ],
}) {}

/**
 * The left lead is written out because the state's path continues it as the blade. The right lead
 * differs by state, so it belongs to the pictures.
 */
export class qzShapeElectricalTimeDelaySwitch2 extends electricalSwitch({
  unset: 'off',
  points: sides(0.45),
  paint: [
    stroke(
      'M(0, 0.45h) L(0.23w, 0.45h)',
      byState(
        {
          off: `L(0.75w, 0) M(w, 0.45h) L(0.8w, 0.45h) M(0.465w, 0.25h) L(0.465w, 0.76h)
            M(0.535w, 0.19h) L(0.535w, 0.76h) M(0.4w, 0.89h) A(0.11w, 0.25h, 0, 1 → 0.6w, 0.89h)`,
        },
        `L(0.73w, 0.25h) M(w, 0.45h) L(0.67w, 0.45h) L(0.67w, 0.16h) M(0.465w, 0.36h) L(0.465w, 0.87h)
          M(0.535w, 0.33h) L(0.535w, 0.87h) M(0.4w, h) A(0.11w, 0.25h, 0, 1 → 0.6w, h)`,
      ),
    ),
  ],
}) {}

/**
 * Names "on" instead of "off", so an unknown state shows an open contact here, where the other
 * switches show a closed one. The filled capsule comes first, or it would hide the lines.
 */
export class qzShapeElectricalReedSwitch2 extends electricalSwitch({
  unset: 'off',
  points: sides(0.5),
  paint: [
    fillAndStroke(`M(0.69w, 0) A(0.13w, 0.5h, 0, 1 → 0.82w, 0.5h) A(0.13w, 0.5h, 0, 1 → 0.69w, h)
      L(0.31w, h) A(0.13w, 0.5h, 0, 1 → 0.18w, 0.5h) A(0.13w, 0.5h, 0, 1 → 0.31w, 0) Z`),
    stroke('M(w, 0.5h) L(0.65w, 0.5h) M(0, 0.5h) L(0.35w, 0.5h)', byState({ on: 'L(0.65w, 0.5h)' }, 'L(0.65w, 0.25h)')),
  ],
}) {}
