/*
 * Draws switches that are operated by hand, each as a class made from a table of connection points
 * and paint steps. Within a stroke, the fixed leads come first and byState adds the figure for the
 * current state; its second argument serves the states that its table doesn't name. Several of
 * those figures begin with a line and no move, so they carry on from the end of the last lead, and
 * the order of the leads matters there. Heights of points, leads and contacts are separate numbers
 * that have to agree.
 */
import { fillAndStroke, stroke, write } from '../../editor/shapes/drawing';
import { byState, contacts, electricalSwitch, leads, pair } from './electricalSwitch';

/** Switches that are moved by hand. */

const sides = (y: number): string => `(0, ${y}) (1, ${y})`;

/**
 * State 2 lifts the blade to the upper contact; any other value leads it to the lower one, so
 * there is no upper limit to the positions.
 */
export class qzShapeElectricalTwoWaySwitch extends electricalSwitch({
  positions: Number.POSITIVE_INFINITY,
  points: '(1, 0.12) (0, 0.5) (1, 0.88)',
  paint: [
    stroke(
      'M(0, 0.5h) L(0.2w, 0.5h) M(0.8w, 0.88h) L(w, 0.88h) M(0.8w, 0.12h) L(w, 0.12h)',
      byState({ 2: 'M(0.28w, 0.48h) L(0.72w, 0.15h)' }, 'M(0.28w, 0.52h) L(0.72w, 0.85h)'),
    ),
    contacts('0.08w, 0.23h', '0.72w, 0.77h', '0.72w, 0', '0.2w, 0.385h'),
  ],
}) {}

/**
 * Plate and stem are one figure at two heights, 0.5h apart. The contacts fit the leads when their
 * top plus half their height gives the lead: 0.65 + 0.15 = 0.8. The other uses of pair keep this
 * rule, too.
 */
export class qzShapeElectricalPushbutton extends electricalSwitch({
  points: sides(0.8),
  paint: [
    stroke(
      leads(0.8),
      byState(
        { off: 'M(0.5w, 0.5h) L(0.5w, 0) M(0.46w, 0) L(0.54w, 0) M(0.2w, 0.5h) L(0.8w, 0.5h)' },
        'M(0.5w, h) L(0.5w, 0.5h) M(0.46w, 0.5h) L(0.54w, 0.5h) M(0.2w, h) L(0.8w, h)',
      ),
    ),
    contacts(...pair(0.65, 0.3)),
  ],
}) {}

/**
 * The closed blade runs through from 0.2w to 0.8w, and the contacts are painted after it to lie on
 * top of its ends.
 */
export class qzShapeElectricalSingleSwitch extends electricalSwitch({
  points: sides(0.8),
  paint: [
    stroke(leads(0.8), byState({ off: 'M(0.28w, 0.75h) L(0.76w, 0)' }, 'M(0.2w, 0.8h) L(0.8w, 0.8h)')),
    contacts(...pair(0.65, 0.3)),
  ],
}) {}

/**
 * The left lead has to stay last, since both blades start where it ends, at 0.24w and 0.84h. A
 * move after it would tear the blade off.
 */
export class qzShapeElectricalSwitchDisconnector extends electricalSwitch({
  points: sides(0.84),
  paint: [
    stroke(
      'M(0.8w, 0.84h) L(w, 0.84h) M(0.8w, 0.68h) L(0.8w, h) M(0, 0.84h) L(0.24w, 0.84h)',
      byState({ off: 'L(0.76w, 0)' }, 'L(0.8w, 0.84h)'),
    ),
    contacts('0.08w, 0.32h', '0.72w, 0.68h'),
  ],
}) {}

/** The fuse lies on the blade. */
export class qzShapeElectricalFuse2 extends electricalSwitch({
  points: sides(0.8),
  paint: [
    stroke(
      'M(0.8w, 0.8h) L(w, 0.8h) M(0, 0.8h) L(0.25w, 0.8h)',
      byState(
        { off: 'L(0.76w, 0) M(0.348w, 0.47h) L(0.563w, 0.13h) L(0.603w, 0.46h) L(0.387w, 0.78h) Z' },
        'L(0.8w, 0.8h) M(0.38w, 0.6h) L(0.62w, 0.6h) L(0.62w, h) L(0.38w, h) Z',
      ),
    ),
  ],
}) {}

/**
 * The two short strokes cross at 0.8w and 0.8h, which is also where the closed blade ends.
 */
export class qzShapeElectricalCircuitBreaker2 extends electricalSwitch({
  points: sides(0.8),
  paint: [
    stroke(
      `M(0.8w, 0.8h) L(w, 0.8h) M(0.75w, 0.6h) L(0.85w, h) M(0.85w, 0.6h) L(0.75w, h)
        M(0, 0.8h) L(0.24w, 0.8h)`,
      byState({ off: 'L(0.76w, 0)' }, 'L(0.8w, 0.8h)'),
    ),
  ],
}) {}

/**
 * The text keeps its place in both states; only the blade moves.
 */
export class qzShapeElectricalThermostat2 extends electricalSwitch({
  points: sides(0.86),
  paint: [
    stroke(leads(0.86), byState({ off: 'M(0.28w, 0.82h) L(0.76w, 0.2h)' }, 'M(0.28w, 0.86h) L(0.72w, 0.85h)')),
    contacts(...pair(0.72, 0.28)),
    write('tº', '(0.5w, 0.2h)'),
  ],
}) {}

/**
 * The plate lies below the contacts, whose lower edge is at 0.725h + 0.15h = 0.875h. At 0.9h it is
 * close to them, and "off" drops it to the bottom edge.
 */
export class qzShapeElectricalPushbuttonBreak2 extends electricalSwitch({
  points: sides(0.8),
  paint: [
    stroke(leads(0.8)),
    stroke(
      byState(
        { off: 'M(0.24w, h) L(0.76w, h) M(0.5w, h) L(0.5w, 0.1h)' },
        'M(0.24w, 0.9h) L(0.76w, 0.9h) M(0.5w, 0.9h) L(0.5w, 0)',
      ),
    ),
    contacts(...pair(0.725, 0.15)),
  ],
}) {}

/**
 * The handle with its dashed stem moves down by 0.45h together with the blade: its top goes from 0
 * to 0.45h and the end of the stem from 0.55h to h.
 */
export class qzShapeElectricalManualSwitch2 extends electricalSwitch({
  points: sides(1),
  paint: [
    stroke(
      'M(0.8w, h) L(w, h) M(0, h) L(0.25w, h)',
      byState(
        {
          off: `L(0.76w, 0.1h) M(0.49w, 0) L(0.49w, 0.2h) M(0.49w, 0.3h) L(0.49w, 0.55h)
            M(0.41w, 0) L(0.57w, 0)`,
        },
        'L(0.8w, h) M(0.49w, 0.45h) L(0.49w, 0.65h) M(0.49w, 0.75h) L(0.49w, h) M(0.41w, 0.45h) L(0.57w, 0.45h)',
      ),
    ),
  ],
}) {}

/**
 * The neutral figure is the fallback of byState, so a value other than 1 or 2 shows the level
 * blade.
 */
export class qzShapeElectricalTwoWayContact2 extends electricalSwitch({
  states: ['1', 'neutral', '2'],
  initial: 'neutral',
  points: '(0, 0.5) (1, 0) (1, 1)',
  paint: [
    stroke(
      'M(0, 0.5h) L(0.21w, 0.5h) M(0.67w, 0) L(w, 0) M(0.67w, h) L(w, h)',
      byState({ 1: 'M(0.28w, 0.46h) L(0.67w, 0)', 2: 'M(0.28w, 0.54h) L(0.67w, h)' }, 'M(0.28w, 0.5h) L(0.67w, 0.5h)'),
    ),
    contacts('0.08w, 0.2h', '0.2w, 0.4h'),
  ],
}) {}

/**
 * The blade starts at the end of the left lead; the bent contact on the right stays as it is.
 */
export class qzShapeElectricalPassingMakeContact2 extends electricalSwitch({
  points: sides(0.7),
  paint: [
    stroke(
      'M(w, 0.7h) L(0.77w, 0.7h) L(0.93w, h) M(0, 0.7h) L(0.25w, 0.7h)',
      byState({ off: 'L(0.76w, 0)' }, 'L(0.76w, 0.7h)'),
    ),
  ],
}) {}

/** Short vertical lines at x: the link between two blades. */
const link = (x: number, length: number, ...tops: number[]): string =>
  tops.map(y => `M(${x}w, ${y}h) L(${x}w, ${y}h + ${length}h)`).join(' ');

/**
 * Three dashes stand for the link between the blades and move with them by 0.2h. In the closed
 * state they begin at 0.4h, on the upper blade, and end at 0.76h + 0.13h = 0.89h, just above the
 * lower one.
 */
export class qzShapeElectricalDPST2 extends electricalSwitch({
  points: '(0, 0.4) (0, 0.92) (1, 0.4) (1, 0.92)',
  paint: [
    stroke(
      leads(0.4, 0.92),
      byState(
        { off: `M(0.28w, 0.38h) L(0.76w, 0) M(0.28w, 0.9h) L(0.76w, 0.52h) ${link(0.5, 0.13, 0.2, 0.38, 0.56)}` },
        `M(0.28w, 0.4h) L(0.72w, 0.4h) M(0.28w, 0.92h) L(0.72w, 0.92h) ${link(0.5, 0.13, 0.4, 0.58, 0.76)}`,
      ),
    ),
    contacts('0.08w, 0.15h', '0.2w, 0.325h', '0.2w, 0.845h', '0.72w, 0.325h', '0.72w, 0.845h'),
  ],
}) {}

/**
 * State 1 leads both blades to the upper contact of their pairs, at 0.05h and 0.61h; otherwise
 * they go to the lower ones, at 0.39h and 0.95h. The dashes shift by 0.12h along with them.
 */
export class qzShapeElectricalDPDT3 extends electricalSwitch({
  states: ['1', '2'],
  unset: '2',
  points: '(0, 0.23) (0, 0.79) (1, 0.05) (1, 0.39) (1, 0.61) (1, 0.95)',
  paint: [
    stroke(
      `M(0, 0.23h) L(0.27w, 0.23h) M(0, 0.79h) L(0.27w, 0.79h)
        M(0.74w, 0.05h) L(w, 0.05h) M(0.74w, 0.39h) L(w, 0.39h)
        M(0.74w, 0.61h) L(w, 0.61h) M(0.74w, 0.95h) L(w, 0.95h)`,
      byState(
        {
          1: `M(0.37w, 0.215h) L(0.69w, 0.105h) M(0.37w, 0.775h) L(0.69w, 0.665h)
            ${link(0.515, 0.075, 0.17, 0.28, 0.39, 0.5, 0.61)}`,
        },
        `M(0.37w, 0.245h) L(0.69w, 0.335h) M(0.37w, 0.805h) L(0.69w, 0.895h)
          ${link(0.515, 0.075, 0.29, 0.4, 0.51, 0.62, 0.73)}`,
      ),
    ),
    contacts(
      '0.105w, 0.095h',
      ...['0.265w, 0.18h', '0.265w, 0.745h', '0.635w, 0', '0.635w, 0.345h', '0.635w, 0.56h', '0.635w, 0.905h'],
    ),
  ],
}) {}

/**
 * The triangle is the fixed contact. It points up to 0.31h when the switch is off and down to
 * 0.93h otherwise, each 0.31h away from the lead.
 */
export class qzShapeElectricalSpringReturn3 extends electricalSwitch({
  points: sides(0.62),
  paint: [
    stroke('M(0, 0.62h) L(0.21w, 0.62h)'),
    fillAndStroke(
      byState(
        {
          off: `M(0.28w, 0.57h) L(0.76w, 0)
            M(w, 0.62h) L(0.625w, 0.62h) L(0.695w, 0.31h) L(0.765w, 0.62h)`,
        },
        'M(0.28w, 0.64h) L(0.76w, h) M(w, 0.62h) L(0.625w, 0.62h) L(0.695w, 0.93h) L(0.765w, 0.62h)',
      ),
    ),
    contacts('0.08w, 0.24h', '0.205w, 0.5h'),
  ],
}) {}

/**
 * The contacts begin at 0.88h, so the plate at 0.87h almost rests on them, while state 1 holds it
 * 0.07h higher.
 */
export class qzShapeElectricalPushbuttonMakeSwitch2 extends electricalSwitch({
  states: ['1', '2'],
  points: sides(0.94),
  paint: [
    stroke(
      leads(0.94),
      byState(
        { 1: 'M(0.5w, 0) L(0.5w, 0.8h) M(0.24w, 0.8h) L(0.76w, 0.8h)' },
        'M(0.5w, 0.07h) L(0.5w, 0.87h) M(0.24w, 0.87h) L(0.76w, 0.87h)',
      ),
    ),
    contacts(...pair(0.88, 0.12)),
  ],
}) {}

/**
 * The plate moves between two rows of contacts. At 0.73h it is just below the upper row, which
 * ends at 0.72h; at 0.91h it is just above the lower one, which starts at 0.92h.
 */
export class qzShapeElectricalPushbuttonTwoCircuitSwitch2 extends electricalSwitch({
  states: ['1', '2'],
  points: `${sides(0.68)} ${sides(0.96)}`,
  paint: [
    stroke(
      leads(0.68, 0.96),
      byState(
        { 1: 'M(0.5w, 0) L(0.5w, 0.73h) M(0.24w, 0.73h) L(0.76w, 0.73h)' },
        'M(0.5w, 0.18h) L(0.5w, 0.91h) M(0.24w, 0.91h) L(0.76w, 0.91h)',
      ),
    ),
    contacts('0.08w, 0.08h', '0.2w, 0.92h', '0.72w, 0.92h', '0.2w, 0.64h', '0.72w, 0.64h'),
  ],
}) {}

/**
 * The unset state is named "off", the one whose figure raises the blade to the top edge.
 */
export class qzShapeElectricalIsolatorSwitch2 extends electricalSwitch({
  unset: 'off',
  points: sides(0.8),
  paint: [
    stroke(
      'M(w, 0.8h) L(0.8w, 0.8h) M(0.8w, 0.6h) L(0.8w, h) M(0, 0.8h) L(0.23w, 0.8h)',
      byState({ off: 'L(0.75w, 0)' }, 'L(0.8w, 0.8h)'),
    ),
  ],
}) {}

/**
 * The blade has to come first in each figure, as it continues the left lead. The upright tick
 * hangs on the upper lead in state 1 and stands on the lower one otherwise, and the lead without
 * it stops at 0.8w.
 */
export class qzShapeElectricalChangeoverContactSwitch2 extends electricalSwitch({
  states: ['1', '2'],
  points: '(0, 1) (1, 0) (1, 1)',
  paint: [
    stroke(
      'M(0, h) L(0.25w, h)',
      byState(
        { 1: 'L(0.76w, 0.2h) M(w, 0) L(0.67w, 0) L(0.67w, 0.5h) M(w, h) L(0.8w, h)' },
        'L(0.77w, 0.6h) M(w, h) L(0.67w, h) L(0.67w, 0.5h) M(w, 0) L(0.8w, 0)',
      ),
    ),
  ],
}) {}
