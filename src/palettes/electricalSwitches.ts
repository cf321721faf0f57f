/*
 * Supplies the entries for switches, contacts, relays and fuses to the electrical palettes. Two
 * tables feed one creator from stencilEntry: switches give their symbol name and the state in
 * which they are drawn, while the plain symbols get their name from the title. The function at the
 * end joins both, switches first.
 */
import type { ShapeEntry, Size } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';
import { WIRES } from './parts/wires';

/**
 * The package comes last and ends in a dot, since the name of the symbol is to follow directly.
 * Pointer events are set here for the whole list, so the entries need no key for it.
 */
const PREFIX =
  'pointerEvents=1;verticalLabelPosition=bottom;shadow=0;dashed=0;align=center;html=1;verticalAlign=top;' +
  `${WIRES}shape=qzgraph.electrical.electro-mechanical.`;
const entry = stencilEntry({ style: PREFIX, words: 'electrical switch relay contact ' });

/** Switches are offered open, with those that have positions in the first one. */
const switches: [title: string, name: string, size: Size, state: string][] = [
  ['Single Switch', 'singleSwitch', [75, 20], 'off'],
  ['Two-Way Switch', 'twoWaySwitch', [75, 26], '2'],
  ['Push-Button', 'pushbutton', [75, 20], 'off'],
  ['Push-Button, Break Contact', 'pushbuttonBreak2', [75, 40], 'off'],
  ['Push-Button, Make Switch', 'pushbuttonMakeSwitch2', [75, 50], '1'],
  ['Push-Button, Two Circuits', 'pushbuttonTwoCircuitSwitch2', [75, 75], '1'],
  ['Manual Switch', 'manualSwitch2', [75, 20], 'off'],
  ['Isolator', 'isolatorSwitch2', [75, 20], 'off'],
  ['Switch Disconnector', 'switchDisconnector', [75, 19], 'off'],
  ['Fuse Switch', 'fuse2', [75, 20], 'off'],
  ['Circuit Breaker', 'circuitBreaker2', [75, 20], 'off'],
  ['Double Pole Single Throw', 'dpst2', [75, 39], 'off'],
  ['Double Pole Double Throw', 'dpdt3', [57, 63], '1'],
  ['Two-Way Contact', 'twoWayContact2', [75, 30], 'neutral'],
  ['Change-Over Contact', 'changeoverContactSwitch2', [75, 20], '1'],
  ['Passing Make Contact', 'passingMakeContact2', [75, 23], 'off'],
  ['Spring Return Switch', 'springReturn3', [75, 25], 'off'],
  ['Limit Switch', 'limitSwitch', [75, 25], 'off'],
  ['Limit Switch 2', 'limitSwitch2', [75, 19], 'off'],
  ['Proximity Limit Switch', 'proximityLimitSwitch2', [75, 55], 'off'],
  ['Inertia Switch', 'inertiaSwitch2', [75, 20], 'off'],
  ['Reed Switch', 'reedSwitch2', [75, 20], 'off'],
  ['Safety Interlock Switch', 'safetyInterlockSwitch', [75, 43], 'off'],
  ['Time Delay Switch', 'timeDelaySwitch', [75, 31], 'off'],
  ['Time Delay Switch 2', 'timeDelaySwitch2', [75, 34], 'off'],
  ['Thermostat', 'thermostat2', [75, 21], 'off'],
  ['Temperature Switch', 'temperatureSwitch', [75, 28], 'off'],
  ['Temperature Actuated Switch', 'temperatureActuatedSwitch', [75, 60], 'off'],
  ['Pressure Actuated Switch', 'pressureActuatedSwitch', [75, 60], 'off'],
  ['Flow Actuated Switch', 'flowActuatedSwitch', [75, 60], 'off'],
  ['Gas Flow Actuated Switch', 'gasFlowActuatedSwitch', [75, 32], 'off'],
  ['Liquid Level Actuated Switch', 'liquidLevelActuatedSwitch', [75, 30], 'off'],
  ['Liquid Level Actuated Switch 2', 'liquidLevelActuatedSwitch2', [75, 32], 'off'],
  ['Selector Switch, 3 Positions', 'selectorSwitch3Position2', [75, 46], '2'],
  ['Selector Switch, 4 Positions', 'selectorSwitch4Position2', [75, 66], '2'],
  ['Selector Switch, 6 Positions', 'selectorSwitch6Position2', [75, 100], '3'],
  ['Shorting Selector Switch', 'shortingSelectorSwitch2', [60, 67], '2'],
  ['Rotary Switch, 2 Positions', 'twoPositionSwitch2', [75, 71], '1'],
  ['Rotary Switch, 3 Positions', 'threePositionSwitch2', [60, 60], '1'],
  ['Rotary Switch, 4 Positions', 'fourPositionSwitch2', [75, 71], '1'],
];

/**
 * A title here is also the source of the symbol name: "Relay Coil, Slow Release" becomes
 * "relay_coil,_slow_release", comma included. Changing the wording or punctuation of a title would
 * ask for another symbol. The switches above are free of this, as they state their names.
 */
const symbols: [title: string, size: Size][] = [
  ['Relay', [100, 80]],
  ['Relay Coil', [60, 40]],
  ['Relay Coil, Slow Release', [60, 40]],
  ['Relay Coil, Slow Operate', [60, 40]],
  ['Relay Coil, Polarized', [60, 40]],
  ['Make Contact', [100, 30]],
  ['Break Contact', [100, 30]],
  ['Fuse 1', [100, 20]],
  ['Fuse 2', [100, 20]],
  ['Fuse 3', [100, 20]],
];

/**
 * A switch passes its state as a key after the name, such as ";elSwitchState=off;" for Single
 * Switch or ";elSwitchState=2;" for Two-Way Switch. The semicolon in front ends the shape name.
 * The state is a string, as it may be a word or the number of a position. Relays, contacts and
 * fuses have no state and pass neither keys nor words of their own. A new list is made at each
 * call.
 */
export const switchEntries = (): ShapeEntry[] => [
  ...switches.map(([title, name, size, state]) =>
    entry(title, name, size, { keys: `;elSwitchState=${state};`, words: title.toLowerCase() }),
  ),
  ...symbols.map(([title, size]) => entry(title, title.toLowerCase().replaceAll(' ', '_'), size)),
];
