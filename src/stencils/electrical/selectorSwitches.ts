/*
 * Draws switches that connect one contact out of several, with a separate figure for each state.
 * The selector switches are tables of numbers that selectorSwitch turns into leads, contacts, a
 * blade and an arrowhead; the lower half of their figures is computed from the upper one. The
 * rotary switches are written out, and two of them share leads, contacts and rotor figures.
 * Figures are listed in the order of the states, so their order decides which contact is shown.
 * Steps paint in sequence, and the contacts come before the step that changes the fill colour.
 */
import { fill, fillAndStroke, setFill, stroke } from '../../editor/shapes/drawing';
import { byState, contacts, electricalSwitch } from './electricalSwitch';

/** Switches with one contact of several. */

/** The figure for each state, "1" first; the last one stands for every other value. */
const positions = (figures: readonly string[]) =>
  byState(Object.fromEntries(figures.slice(0, -1).map((figure, i) => [i + 1, figure])), figures[figures.length - 1]);

/** Arrowheads have the colour of the lines. */
const solid = setFill('strokeColor');

/** The lower half of a symbol mirrors the upper one. */
const mirror = (figure: string): string => figure.replace(/, ([\d.]+)h/g, (_, y) => `, ${(1 - y).toFixed(4)}h`);
/**
 * Two upper figures a and b give a, b, b mirrored, a mirrored, which is the order of the states
 * from top to bottom. Only heights written like ", 0.12h" change, here to 0.8800h. Arcs can't go
 * through this: a radius of 0.17h would become 0.8300h and the direction flag would stay, so
 * curved bands have to be written out for each state.
 */
const mirrored = (upper: readonly string[], middle: readonly string[] = []): string[] => [
  ...upper,
  ...middle,
  ...upper.map(mirror).reverse(),
];

/**
 * The lists run in parallel, from the top contact to the bottom one, and have to keep the same
 * length; only corners has an extra first entry for the common contact.
 */
interface SelectorTable {
  /** The height of the contacts, and the upper left corners of the common and the other ones. */
  size: number;
  /**
   * Each corner has to fit its line: the line starts one contact width of 0.08w to the right, at
   * half the contact's height. With a size of 0.13, the corner (0.67w, 0.435h) belongs to the line
   * at 0.75w and 0.5h.
   */
  corners: readonly string[];
  /** The start and the height of the line from each contact. */
  lines: readonly (readonly [x: number, y: number])[];
  /**
   * One figure per state; the last also shows for values that match no other state.
   */
  blades: readonly string[];
  /**
   * Closed triangles at the tips of the blades, chosen by the same state.
   */
  arrowheads: readonly string[];
}

/**
 * The number of lines sets the number of positions. Connection points are the common one on the
 * left and one at the right end of each line, so three lines at 0.06, 0.5 and 0.94 give four
 * points. The fill colour changes only after the contacts, or they would be filled like the
 * arrowheads.
 */
const selectorSwitch = ({ size, corners, lines, blades, arrowheads }: SelectorTable) =>
  electricalSwitch({
    positions: lines.length,
    points: `(0, 0.5) ${lines.map(([, y]) => `(1, ${y})`).join(' ')}`,
    paint: [
      stroke('M(0, 0.5h) L(0.2w, 0.5h)', lines.map(([x, y]) => `M(${x}w, ${y}h) L(w, ${y}h)`).join(' ')),
      contacts(`0.08w, ${size}h`, ...corners),
      solid,
      stroke(positions(blades)),
      fill(positions(arrowheads)),
    ],
  });

/**
 * The level blade of state 2 is its own mirror image, so it goes in as the middle and appears
 * once. State 3 is state 1 turned over: its blade runs from 0.5300h to 0.8800h.
 */
export class qzShapeElectricalSelectorSwitch3Position2 extends selectorSwitch({
  size: 0.13,
  corners: ['0.2w, 0.435h', '0.6w, 0', '0.67w, 0.435h', '0.6w, 0.87h'],
  lines: [
    [0.68, 0.06],
    [0.75, 0.5],
    [0.68, 0.94],
  ],
  blades: mirrored(['M(0.27w, 0.47h) L(0.59w, 0.12h)'], ['M(0.28w, 0.5h) L(0.64w, 0.5h)']),
  arrowheads: mirrored(
    ['M(0.52w, 0.12h) L(0.61w, 0.095h) L(0.565w, 0.22h) Z'],
    ['M(0.59w, 0.44h) L(0.67w, 0.5h) L(0.59w, 0.56h) Z'],
  ),
}) {}

/**
 * An even number of contacts has no middle figure. State 3 mirrors the second entry, so its blade
 * ends at 0.6300h instead of 0.37h.
 */
export class qzShapeElectricalSelectorSwitch4Position2 extends selectorSwitch({
  size: 0.09,
  corners: ['0.2w, 0.455h', '0.6w, 0', '0.72w, 0.305h', '0.72w, 0.605h', '0.6w, 0.91h'],
  lines: [
    [0.68, 0.045],
    [0.8, 0.35],
    [0.8, 0.65],
    [0.68, 0.955],
  ],
  blades: mirrored(['M(0.27w, 0.47h) L(0.58w, 0.11h)', 'M(0.28w, 0.485h) L(0.69w, 0.37h)']),
  arrowheads: mirrored([
    'M(0.515w, 0.115h) L(0.61w, 0.08h) L(0.58w, 0.18h) Z',
    'M(0.62w, 0.34h) L(0.72w, 0.36h) L(0.64w, 0.43h) Z',
  ]),
}) {}

/**
 * The first corner is the common contact, the other six follow the lines from top to bottom.
 * States 4 to 6 mirror the entries in reverse, so state 4 comes from the third one.
 */
export class qzShapeElectricalSelectorSwitch6Position2 extends selectorSwitch({
  size: 0.06,
  corners: [
    ...['0.2w, 0.47h', '0.31w, 0', '0.6w, 0.19h', '0.72w, 0.375h'],
    ...['0.72w, 0.565h', '0.6w, 0.75h', '0.31w, 0.94h'],
  ],
  lines: [
    [0.39, 0.03],
    [0.68, 0.22],
    [0.8, 0.405],
    [0.8, 0.595],
    [0.68, 0.78],
    [0.39, 0.97],
  ],
  blades: mirrored([
    'M(0.25w, 0.47h) L(0.34w, 0.08h)',
    'M(0.27w, 0.48h) L(0.595w, 0.25h)',
    'M(0.28w, 0.495h) L(0.69w, 0.42h)',
  ]),
  arrowheads: mirrored([
    'M(0.29w, 0.115h) L(0.34w, 0.06h) L(0.37w, 0.12h) Z',
    'M(0.52w, 0.265h) L(0.61w, 0.24h) L(0.58w, 0.302h) Z',
    'M(0.63w, 0.405h) L(0.72w, 0.415h) L(0.65w, 0.455h) Z',
  ]),
}) {}

/** A curved band touches the neighbours of the chosen contact, which it shorts. */
export class qzShapeElectricalShortingSelectorSwitch2 extends electricalSwitch({
  positions: 4,
  points: '(0, 0.5)',
  paint: [
    stroke('M(0, 0.5h) L(0.25w, 0.5h)'),
    contacts('0.1w, 0.09h', '0.25w, 0.455h', '0.75w, 0', '0.9w, 0.305h', '0.9w, 0.605h', '0.75w, 0.91h'),
    stroke(positions(mirrored(['M(0.33w, 0.47h) L(0.72w, 0.12h)', 'M(0.34w, 0.49h) L(0.83w, 0.375h)']))),
    fillAndStroke(
      positions([
        `M(0.617w, 0.044h) A(0.21w, 0.17h, 0, 1 → 0.818w, 0.182h)
          L(0.766w, 0.198h) A(0.15w, 0.13h, 0, 0 → 0.617w, 0.092h) Z`,
        `M(0.791w, 0.263h) A(0.24w, 0.2h, 0, 1 → 0.889w, 0.474h)
          L(0.837w, 0.465h) A(0.16w, 0.14h, 0, 0 → 0.767w, 0.303h) Z`,
        `M(0.791w, 0.737h) A(0.24w, 0.2h, 0, 0 → 0.889w, 0.526h)
          L(0.837w, 0.535h) A(0.16w, 0.14h, 0, 1 → 0.767w, 0.697h) Z`,
        `M(0.617w, 0.956h) A(0.21w, 0.17h, 0, 0 → 0.818w, 0.818h)
          L(0.766w, 0.802h) A(0.15w, 0.13h, 0, 1 → 0.617w, 0.908h) Z`,
      ]),
    ),
  ],
}) {}

/**
 * The leads stop at the outer edges of the contacts in crossContacts: 0.72w + 0.08w is 0.8w, and
 * 0.735h + 0.085h is 0.82h. Move both together.
 */
const crossLeads = `M(0, 0.5h) L(0.2w, 0.5h) M(0.8w, 0.5h) L(w, 0.5h)
  M(0.5w, 0) L(0.5w, 0.18h) M(0.5w, 0.82h) L(0.5w, h)`;
const crossContacts = contacts('0.08w, 0.085h', '0.2w, 0.4575h', '0.72w, 0.4575h', '0.46w, 0.18h', '0.46w, 0.735h');
/**
 * The outer ends of the four leads, in the order left, right, top, bottom.
 */
const crossPoints = '(0, 0.5) (1, 0.5) (0.5, 0) (0.5, 1)';

/** Rotors that join a contact at the side with one above or below. */
const falling = `M(0.24w, 0.5h) A(0.27w, 0.27h, 0, 1 → 0.5w, 0.78h) M(0.76w, 0.5h) A(0.27w, 0.27h, 0, 1 → 0.5w, 0.22h)
  M(0.39w, 0.56h) L(0.55w, 0.39h) M(0.61w, 0.44h) L(0.45w, 0.61h)`;
/**
 * The first rotor with left and right exchanged: each x becomes 1 − x and the arc flag before the
 * arrow flips. That one joins left with bottom and right with top, this one right with bottom and
 * left with top.
 */
const rising = `M(0.76w, 0.5h) A(0.27w, 0.27h, 0, 0 → 0.5w, 0.78h) M(0.24w, 0.5h) A(0.27w, 0.27h, 0, 0 → 0.5w, 0.22h)
  M(0.61w, 0.56h) L(0.45w, 0.39h) M(0.39w, 0.44h) L(0.55w, 0.61h)`;

/**
 * "1" shows the falling rotor and other values the rising one. The curved arrow has a head at
 * either end and doesn't depend on the state.
 */
export class qzShapeElectricalTwoPositionSwitch2 extends electricalSwitch({
  states: ['1', '2'],
  points: crossPoints,
  paint: [
    stroke(crossLeads, 'M(0.63w, 0.145h) A(0.2w, 0.22h, 0, 1 → 0.835w, 0.36h)', positions([falling, rising])),
    crossContacts,
    solid,
    fillAndStroke(`M(0.633w, 0.1h) L(0.633w, 0.185h) L(0.56w, 0.1425h) Z
      M(0.795w, 0.355h) L(0.875w, 0.355h) L(0.835w, 0.435h) Z`),
  ],
}) {}

/**
 * Each state joins two of the three contacts: top with lower left, top with lower right, or the
 * two lower ones. The arcs end at the centres of the contacts, such as 0.2w + 0.05w = 0.25w.
 */
export class qzShapeElectricalThreePositionSwitch2 extends electricalSwitch({
  states: ['1', '2', '3'],
  points: '(0.5, 0) (0, 1) (1, 1)',
  paint: [
    stroke(
      'M(0.5w, 0) L(0.5w, 0.2h) M(0, h) L(0.215w, 0.825h) M(w, h) L(0.785w, 0.825h)',
      'M(0.12w, 0.62h) A(0.38w, 0.38h, 0, 1 → 0.31w, 0.26h)',
      positions([
        'M(0.5w, 0.26h) A(0.65w, 0.65h, 0, 1 → 0.25w, 0.79h)',
        'M(0.5w, 0.26h) A(0.65w, 0.65h, 0, 0 → 0.75w, 0.79h)',
        'M(0.25w, 0.79h) A(0.5w, 0.5h, 0, 1 → 0.75w, 0.79h)',
      ]),
    ),
    contacts('0.1w, 0.1h', '0.2w, 0.74h', '0.45w, 0.21h', '0.7w, 0.74h'),
    solid,
    fillAndStroke(`M(0.285w, 0.215h) L(0.39w, 0.2h) L(0.345w, 0.295h) Z
      M(0.07w, 0.63h) L(0.18w, 0.61h) L(0.14w, 0.71h) Z`),
  ],
}) {}

/**
 * States 1 and 3 link left with right and top with bottom. States 2 and 4 reuse the rotors of the
 * two-position switch and add a diagonal, so an edit to those figures changes both symbols.
 */
export class qzShapeElectricalFourPositionSwitch2 extends electricalSwitch({
  states: ['1', '2', '3', '4'],
  points: crossPoints,
  paint: [
    stroke(
      crossLeads,
      'M(0.37w, 0.145h) A(0.2w, 0.22h, 0, 0 → 0.165w, 0.36h)',
      positions([
        `M(0.32w, 0.7h) A(0.25w, 0.25h, 0, 1 → 0.68w, 0.7h) M(0.32w, 0.3h) A(0.25w, 0.25h, 0, 0 → 0.68w, 0.3h)
          M(0.46w, 0.37h) L(0.46w, 0.63h) M(0.54w, 0.37h) L(0.54w, 0.63h) M(0.28w, 0.5h) L(0.72w, 0.5h)`,
        `${falling} M(0.32w, 0.32h) L(0.68w, 0.68h)`,
        `M(0.7w, 0.32h) A(0.25w, 0.25h, 0, 0 → 0.7w, 0.68h) M(0.3w, 0.32h) A(0.25w, 0.25h, 0, 1 → 0.3w, 0.68h)
          M(0.37w, 0.46h) L(0.63w, 0.46h) M(0.37w, 0.54h) L(0.63w, 0.54h) M(0.5w, 0.26h) L(0.5w, 0.74h)`,
        `${rising} M(0.68w, 0.32h) L(0.32w, 0.68h)`,
      ]),
    ),
    crossContacts,
    solid,
    fillAndStroke(`M(0.367w, 0.1h) L(0.367w, 0.185h) L(0.44w, 0.1425h) Z
      M(0.205w, 0.355h) L(0.125w, 0.355h) L(0.165w, 0.435h) Z`),
  ],
}) {}
