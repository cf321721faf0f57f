import { fillAndStroke, type Step, stroke, when, within } from '../../editor/shapes/drawing';
import { letter } from './marks';

/**
 * What moves a valve. An actuator stands in a box whose lower edge is the junction of the valve's body; its stem runs
 * down to there.
 */
interface Actuator {
  /** In widths of the valve and in the base height `b`, of which 0.7 lie above the junction. */
  box: string;
  back: readonly Step[];
  /** Lines over the body of the actuator, which cast no shadow. */
  front?: readonly Step[];
}

const stem = stroke('M(0.5w, 0.5h) L(0.5w, h)');
const labelled = (outline: string, text: string): Actuator => ({
  box: '0.325w, 0, 0.35w, 0.7b',
  back: [fillAndStroke(outline), stem, letter(text, 0.5, 0.25, 0.4)],
});
const square = (text: string): Actuator => labelled('rect(0, 0, w, 0.5h)', text);
const circle = (text: string): Actuator => labelled('ellipse(0, 0, w, 0.5h)', text);

/** A cylinder with the lines that supply it, and its piston. */
const cylinder = (supply: string, ...more: Step[]): Actuator => ({
  box: '0.35w, 0, 0.65w, 0.7b',
  back: [fillAndStroke('rect(0, 0, 0.46w, 0.46h)'), stroke('M(0.23w, 0.46h) L(0.23w, h)', supply), ...more],
  front: [stroke('M(0, 0.15h) L(0.46w, 0.15h) M(0.23w, 0.15h) L(0.23w, 0.46h)')],
});
/** A supply line at this height with two slashes through it. */
const supplyLine = (y: number): string =>
  `M(0.46w, ${y}h) L(w, ${y}h) M(0.77w, ${y}h − 0.08h) L(0.69w, ${y}h + 0.08h)
    M(0.82w, ${y}h − 0.08h) L(0.74w, ${y}h + 0.08h)`;

const diaphragmBox = '0.25w, 0.1b, 0.5w, 0.6b';

const known = new Map<string, Actuator>(
  Object.entries({
    pilot: square('P'),
    solenoid: square('S'),
    powered: square(''),
    digital: square('D'),
    weight: square('W'),
    key: square('K'),
    man: { box: '0.25w, 0.15b, 0.5w, 0.55b', back: [stroke('M(0, 0) L(w, 0) M(0.5w, 0) L(0.5w, h)')] },
    diaph: {
      box: diaphragmBox,
      back: [fillAndStroke('M(0, 0.4h) A(0.5w, 0.4h, 0, 1 → w, 0.4h) Z'), stroke('M(0.5w, 0.4h) L(0.5w, h)')],
    },
    balDiaph: {
      box: diaphragmBox,
      back: [fillAndStroke('ellipse(0, 0, w, 0.5h)'), stem],
      front: [stroke('M(0, 0.25h) L(w, 0.25h)')],
    },
    motor: circle('M'),
    elHyd: circle('E/H'),
    spring: {
      box: '0.36w, 0, 0.28w, 0.7b',
      back: [
        stroke(`M(0.5w, 0) L(0.5w, h) M(0.32w, 0.16h) L(0.68w, 0.08h) M(0.21w, 0.32h) L(0.79w, 0.2h)
        M(0.1w, 0.52h) L(0.9w, 0.36h) M(0, 0.72h) L(w, 0.5h)`),
      ],
    },
    solenoidManRes: {
      box: '0.325w, 0, 0.575w, 0.7b',
      back: [
        fillAndStroke('rect(0, 0, 0.61w, 0.46h)'),
        fillAndStroke('(0.56w, 0.6h) (0.78w, 0.5h) (w, 0.6h) (0.78w, 0.7h) Z'),
        stroke('M(0.305w, 0.46h) L(0.305w, h) M(0.305w, 0.6h) L(0.56w, 0.6h)'),
        letter('S', 0.305, 0.23, 0.4),
        letter('R', 0.78, 0.6, 0.15, false),
      ],
    },
    singActing: cylinder(supplyLine(0.23)),
    dblActing: cylinder(`${supplyLine(0.115)} ${supplyLine(0.345)}`),
    pilotCyl: cylinder(
      'M(0.46w, 0.23h) L(0.77w, 0.23h)',
      fillAndStroke('rect(0.77w, 0.115h, 0.23w, 0.23h)'),
      letter('P', 0.885, 0.23, 0.15, false),
    ),
  }),
);

export const actuatorNames: Readonly<Record<string, string>> = {
  none: 'None',
  man: 'Manual',
  motor: 'Motor',
  solenoid: 'Solenoid',
  solenoidManRes: 'Solenoid with Reset',
  diaph: 'Diaphragm',
  balDiaph: 'Balanced Diaphragm',
  spring: 'Spring',
  singActing: 'Single Acting Cylinder',
  dblActing: 'Double Acting Cylinder',
  pilotCyl: 'Pilot Cylinder',
  elHyd: 'Electro-Hydraulic',
  pilot: 'Pilot',
  powered: 'Powered',
  digital: 'Digital',
  weight: 'Weight',
  key: 'Key',
};

const draw =
  (side: 'back' | 'front'): Step =>
  pen => {
    const actuator = known.get(pen.values.actuator);
    if (actuator) within(actuator.box, ...(actuator[side] ?? []))(pen);
  };

/** The actuator that the style names; an unknown one draws nothing. */
export const actuatorBack = draw('back');
export const actuatorFront = draw('front');

/** Names a type of valve and the actuator that only valves of the general class have. */
export const ANGLE_BLOWDOWN = 'angBlow';

/** A lever at the side of the stem. */
export const blowdownLever: Step = when(
  ({ values }) => values.actuator === ANGLE_BLOWDOWN,
  within('0.5w, 0.2b, 0.4w, 0.5b', stroke('M(0, h) L(0.75w, 0.2h) M(0.5w, 0) L(w, 0.4h)')),
);
