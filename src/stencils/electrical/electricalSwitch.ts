import type { CustomProperty } from '../../core/shape/qzShape';
import { drawnShape, fillAndStroke, type Outline, type Step } from '../../editor/shapes/drawing';

/** The states that users choose from; the first one applies by default. */
type States = readonly string[];
const shownStates: Record<string, string> = { on: 'On', off: 'Off', neutral: 'Neutral' };
const onOff: States = ['on', 'off'];

interface SwitchTable {
  states?: States;
  /** A number without this as its upper limit, instead of a choice. */
  positions?: number;
  initial?: string;
  /** The state of cells that have none, where it isn't the one that the format panel offers. */
  unset?: string;
  /** The outer ends of the leads, as fractions of the size. */
  points: string;
  paint: readonly Step[];
}

/** The symbol of a switch, which shows one of its states. */
export const electricalSwitch = (table: SwitchTable) => {
  const { states = onOff, positions, points, paint } = table;
  const initial = table.initial ?? (positions ? '1' : states[0]);
  const row: Partial<CustomProperty> = positions
    ? { type: 'int', min: 1, ...(Number.isFinite(positions) && { max: positions }) }
    : { type: 'enum', enumList: states.map(val => ({ val, dispName: shownStates[val] ?? val })) };
  return drawnShape({
    defaults: { elSwitchState: table.unset ?? initial, strokeColor: '#000000' },
    paint,
    points: points.replaceAll(')', ')P'),
    properties: { elSwitchState: { dispName: 'Switch State', defVal: initial, ...row } },
  });
};

/** The parts of a figure that show the state of the switch, and those for every other value. */
export const byState =
  (pictures: Readonly<Record<string, string>>, otherwise: string): Outline =>
  ({ values: { elSwitchState } }) =>
    Object.hasOwn(pictures, elSwitchState) ? pictures[elSwitchState] : otherwise;

/** The lines to the left and the right side, in fractions of the height. */
export const leads = (...heights: number[]): string =>
  heights.map(y => `M(0, ${y}h) L(0.2w, ${y}h) M(0.8w, ${y}h) L(w, ${y}h)`).join(' ');

/** Ellipses of one size at these upper left corners. */
export const ellipses = (size: string, ...corners: string[]): string =>
  corners.map(corner => `ellipse(${corner}, ${size})`).join(' ');

/** Contacts cover the ends of the lines below them. */
export const contacts = (size: string, ...corners: string[]): Step => fillAndStroke(ellipses(size, ...corners));

/** The two contacts of a simple switch. */
export const pair = (top: number, height: number): [size: string, left: string, right: string] => [
  `0.08w, ${height}h`,
  `0.2w, ${top}h`,
  `0.72w, ${top}h`,
];
