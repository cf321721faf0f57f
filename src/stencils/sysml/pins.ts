/*
 * Draws SysML actions and activities with pins on their sides and registers them. Bodies are drawn
 * narrower than the shape, which leaves a strip for the pins. Small helpers build the outlines of
 * bars and pairs of pins around a given middle, and the connection points repeat the same offsets,
 * so a change to one must be carried over to the other.
 */
import {
  drawnShape,
  fillAndStroke,
  registerFamily,
  type Step,
  setFill,
  shadowOff,
  when,
} from '../../editor/shapes/drawing';
import { nameTab, pin, roundBody } from './parts';

/** Actions and activities with pins for what flows through them. */

const LEFT_PIN = 'rect(0, 0.5h − 10, 10, 20)';
const RIGHT_PIN = 'rect(w − 10, 0.5h − 10, 10, 20)';
const ENDS = '(0, 0.5) (1, 0.5)';

export class qzShapeSysMLIsControl extends drawnShape({
  paint: [fillAndStroke(LEFT_PIN), roundBody('10', 'w − 10'), fillAndStroke(RIGHT_PIN)],
  points: ENDS,
}) {}

/**
 * The pins are filled with the line colour. The fill has to be switched back before the body,
 * which would otherwise be painted in that colour too.
 */
export class qzShapeSysMLIsStream extends drawnShape({
  defaults: { strokeColor: '#000000', fillColor: '#ffffff' },
  paint: [
    setFill('strokeColor'),
    fillAndStroke(LEFT_PIN),
    setFill('fillColor'),
    roundBody('10', 'w − 10'),
    setFill('strokeColor'),
    fillAndStroke(RIGHT_PIN),
  ],
  points: ENDS,
}) {}

/**
 * The body ends at w − 10 and the pin spans w − 20 to w, so it sits half inside.
 */
export class qzShapeSysMLIsActStream extends drawnShape({
  paint: [fillAndStroke('rect(0, 0, w − 10, h)'), nameTab(40), fillAndStroke(pin('w − 20', '0.5h'))],
  points: `${ENDS} (0.5, 0) (0.5, 1)`,
}) {}

/** A bar around two pins, one above the other. */
const barAt = (x: string, width: number, middle = '0.5h'): string => `rect(${x}, ${middle} − 28, ${width}, 56)`;
/**
 * Two pins of 20 with a gap of 8 leave 4 free at each end of the bar. Around a middle of 50 the
 * bar covers 22 to 78 and the pins 26 to 46 and 54 to 74.
 */
const pairAt = (x: string, width: number, middle = '0.5h'): string =>
  `rect(${x}, ${middle} − 24, ${width}, 20) rect(${x}, ${middle} + 4, ${width}, 20)`;

/** Activities show their pins only where these have room. */
const whenHigh = (...steps: readonly Step[]): Step => when(({ lengths }) => lengths.h > 70, ...steps);

/**
 * The offset of 14 after the semicolon leads from the middle of the side to the centre of a pin,
 * which spans 4 to 24 from that middle.
 */
const setPoints = `(0, 0.5; 0, −14) (0, 0.5) (0, 0.5; 0, 14) (1, 0.5; 0, −14) (1, 0.5) (1, 0.5; 0, 14)
  (0.25, 0) (0.5, 0) (0.75, 0) (0.25, 1) (0.5, 1) (0.75, 1)`;

export class qzShapeSysMLParameterSet extends drawnShape({
  paint: [
    fillAndStroke(barAt('0', 10)),
    roundBody('10', 'w − 10'),
    fillAndStroke(barAt('w − 10', 10)),
    shadowOff,
    fillAndStroke(`${pairAt('4', 6)} ${pairAt('w − 10', 6)}`),
  ],
  points: setPoints,
}) {}

/**
 * The tab starts at 10 because the body does. The bars are 15 wide and so reach 5 into the body,
 * and the pins reach 4 further.
 */
export class qzShapeSysMLParameterActivitySet extends drawnShape({
  paint: [
    fillAndStroke('rect(10, 0, w − 20, h)'),
    nameTab(50, { left: 10 }),
    shadowOff,
    whenHigh(fillAndStroke(`${barAt('0', 15)} ${pairAt('4', 15)} ${barAt('w − 15', 15)} ${pairAt('w − 19', 15)}`)),
  ],
  points: setPoints,
}) {}

/**
 * The body stops 10 short of the right side, so points above and below move left by 5: at a width
 * of 100 the middle one is at 45, half of 90.
 */
const probabilityPoints = `(0, 0.25) (0, 0.5) (0, 0.75) (1, 0.25; 0, −14) (1, 0.25; 0, 14) (1, 0.25)
  (1, 0.75; 0, −14) (1, 0.75) (1, 0.75; 0, 14) (0.25, 0; −5, 0) (0.5, 0; −5, 0) (0.75, 0; −5, 0)
  (0.25, 1; −5, 0) (0.5, 1; −5, 0) (0.75, 1; −5, 0)`;

export class qzShapeSysMLProbability extends drawnShape({
  paint: [
    roundBody('0', 'w − 10'),
    fillAndStroke(`${barAt('w − 10', 10, '0.25h')} ${barAt('w − 10', 10, '0.75h')}`),
    shadowOff,
    fillAndStroke(`${pairAt('w − 10', 6, '0.25h')} ${pairAt('w − 10', 6, '0.75h')}`),
  ],
  points: probabilityPoints,
}) {}

/**
 * Each middle gets its own step, so the upper bar and its pins are painted before the lower ones.
 */
export class qzShapeSysMLActivityProbability extends drawnShape({
  paint: [
    fillAndStroke('rect(0, 0, w − 10, h)'),
    nameTab(40),
    shadowOff,
    whenHigh(
      ...['0.25h', '0.75h'].map(middle =>
        fillAndStroke(`${barAt('w − 15', 15, middle)} ${pairAt('w − 19', 15, middle)}`),
      ),
    ),
  ],
  points: probabilityPoints,
}) {}

/** An action with the pin from which objects leave it, and one with the pin at which they arrive. */
export class qzShapeSysMLObjectFlowRight extends drawnShape({
  paint: [roundBody('0', 'w − 10'), fillAndStroke(RIGHT_PIN)],
  points: `${ENDS} (0.5, 0; −5, 0) (0.5, 1; −5, 0)`,
}) {}

/**
 * The pin is on the left and the body starts at 10, so the points shift to the right instead.
 */
export class qzShapeSysMLObjectFlowLeft extends drawnShape({
  paint: [roundBody('10', 'w'), fillAndStroke(LEFT_PIN)],
  points: `${ENDS} (0.5, 0; 5, 0) (0.5, 1; 5, 0)`,
}) {}

registerFamily('qzgraph.sysml', {
  isControl: qzShapeSysMLIsControl,
  isStream: qzShapeSysMLIsStream,
  isActStream: qzShapeSysMLIsActStream,
  paramSet: qzShapeSysMLParameterSet,
  paramActSet: qzShapeSysMLParameterActivitySet,
  probability: qzShapeSysMLProbability,
  actProbability: qzShapeSysMLActivityProbability,
  objFlowR: qzShapeSysMLObjectFlowRight,
  objFlowL: qzShapeSysMLObjectFlowLeft,
});
