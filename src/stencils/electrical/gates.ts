/*
 * Draws gates, buses, batteries and sources as tables of lengths, paint steps and connection
 * points. The lengths are worked out from the style and the size of the cell, and the paths then
 * use them by name. Where a count decides how many leads or lines there are, the same helper or
 * order feeds both the painting and the points, which keeps them together.
 */
import {
  apart,
  choices,
  clamp,
  dash,
  drawnShape,
  each,
  fillAndStroke,
  type Pen,
  setFill,
  stroke,
  when,
} from '../../editor/shapes/drawing';

/**
 * Limits both the number that the format panel accepts and the one that is drawn, since a style
 * can hold a larger number.
 */
const MOST_INPUTS = 256;

/**
 * The whole numbers from 0 up to the count, without it. Fractions are rounded down; negative
 * counts and NaN give an empty list.
 */
const list = (count: number): number[] => Array.from({ length: Math.max(0, Math.floor(count)) }, (_, i) => i);

export class qzShapeElectricalTestPoint extends drawnShape({
  defaults: { strokeColor: '#000000' },
  // When the box isn't taller than wide, the circle reaches its lower edge, and the lead is left
  // out.
  lengths: (_, w, h) => ({ d: Math.min(w, h) }),
  paint: [
    setFill('strokeColor'),
    fillAndStroke('ellipse(0.5w − 0.5d, 0, d, d)'),
    when(({ lengths: { w, h } }) => h > w, stroke('M(0.5w, d) L(0.5w, h)')),
  ],
  points: '(0.5, 1)',
}) {}

/** An arrow whose shaft is open at its end. */
export class qzShapeElectricalStraightBus extends drawnShape({
  // The height of the head, half the shorter side, so the shaft keeps at least half the height.
  lengths: (_, w, h) => ({ b: w > h ? 0.5 * h : 0.5 * w }),
  paint: [fillAndStroke(`M(0.8w, 0) L(0.8w, h − b) L(w, h − b) L(0.5w, h) L(0, h − b) L(0.2w, h − b) L(0.2w, 0)`)],
  points: '(0.5, 0) (0.5, 1)',
}) {}

/** Parallel lines from the left side around a corner to the top; the notch is the width of the bundle. */
const busElbow = (lines: number) => {
  // The bundle can't be wider than the box or, on the left side, higher than it: a notch of 24 in
  // a box of 100 by 20 gives nw = 24 and nh = 20.
  const offset = ({ notch }: { notch: number }, w: number, h: number) => {
    const width = clamp(notch, 0, w);
    return { nw: width, nh: Math.min(h, width) };
  };
  // The outermost lines come first.
  const order = [0, lines - 1, ...list(lines - 2).map(i => i + 1)];
  // At least two lines are needed, because positions are divided by lines − 1. The default notch
  // puts neighbours 12 apart.
  return drawnShape({
    defaults: { notch: 12 * (lines - 1) },
    lengths: offset,
    paint: order.map(k => {
      // From 0 for the line along the bottom and right side to 1 for the innermost. Three lines
      // with a notch of 24 run at h, h − 12 and h − 24.
      const part = k / (lines - 1);
      return stroke(`M(0, h − ${part}nh) L(w − ${part}nw, h − ${part}nh) L(w − ${part}nw, 0)`);
    }),
    points: () => order.map(k => `[0, h − ${k / (lines - 1)}nh] [w − ${k / (lines - 1)}nw, 0]`).join(' '),
    handles: [{ at: '(w − nw, h − nh)', set: { notch: ({ x, w }) => clamp(w - x, 0, w) } }],
    properties: { notch: { dispName: 'Bundle Width', min: 0 } },
  });
};

export class qzShapeElectricalTwoLineBusElbow extends busElbow(2) {}
export class qzShapeElectricalThreeLineBusElbow extends busElbow(3) {}
export class qzShapeElectricalFourLineBusElbow extends busElbow(4) {}
export class qzShapeElectricalEightLineBusElbow extends busElbow(8) {}

const isNegating = ({ values }: Pen): boolean => values.negating === '1';
/**
 * Needs a length `b` from the shape that uses it. It starts at the tip of the body and lies over
 * the lead, so it has to be painted after both.
 */
const bubble = fillAndStroke('ellipse(0.8w, 0.5h − 0.5b, b, b)');
const negating = {
  dispName: 'Negating',
  type: 'bool',
  defVal: false,
};

/** The heights of the inputs, as fractions. */
const inputs = (count: number): { y: number }[] => {
  // Each input sits in the middle of an equal share of the height: two are at 0.25 and 0.75. A
  // count of 0 gives none.
  const n = clamp(count, 0, MOST_INPUTS);
  return list(n).map(i => ({ y: (i + 0.5) / n }));
};

const gateBodies: Record<string, string> = {
  and: 'M(0.2w, 0) L(0.5w, 0) A(0.3w, 0.5h, 0, 1 → 0.5w, h) L(0.2w, h) Z',
  or: `M(0.4w, 0) A(0.45w, 0.83h, 0, 1 → 0.8w, 0.5h) A(0.45w, 0.83h, 0, 1 → 0.4w, h)
    L(0.15w, h) A(0.6w, h, 0, 0 → 0.15w, 0) Z`,
};
// Same body as OR; the second arc at the back is a step of its own in the gate.
gateBodies.xor = gateBodies.or;

export class qzShapeElectricalLogicGate extends drawnShape({
  defaults: { numInputs: '2', operation: 'and', negating: '0', negSize: '' },
  // The size of the bubble. A `negSize` of 0.15 in a box of 100 by 60 gives min(7.5, 9) = 7.5.
  // Empty, unreadable or negative text fails the comparison and falls back to min(4, 4.2) = 4.
  lengths: ({ negSize }, w, h) => {
    const size = Number.parseFloat(negSize);
    return { b: Math.max(0, size >= 0 ? Math.min(0.5 * size * w, size * h) : Math.min(0.04 * w, 0.07 * h)) };
  },
  paint: [
    stroke('M(0.8w, 0.5h) L(w, 0.5h)', ({ values }) => {
      // The back of OR and XOR curves inwards to about 0.23w at its middle, so the leads must go
      // further than for AND. The body is painted later and covers what reaches into it.
      const end = values.operation === 'and' ? 0.2 : 0.23;
      return inputs(Number.parseInt(values.numInputs, 10))
        .map(({ y }) => `M(0, ${y}h) L(${end}w, ${y}h)`)
        .join(' ');
    }),
    when(({ values }) => values.operation === 'xor', stroke('M(0.1w, 0) A(0.6w, h, 0, 1 → 0.1w, h)')),
    fillAndStroke(({ values: { operation } }) =>
      Object.hasOwn(gateBodies, operation) ? gateBodies[operation] : gateBodies.and,
    ),
    when(isNegating, bubble),
  ],
  // Uses the same heights as the leads, so each point is at the outer end of one.
  points: (_, { numInputs }) =>
    `(1, 0.5) ${inputs(Number.parseInt(numInputs, 10))
      .map(({ y }) => `(0, ${y})`)
      .join(' ')}`,
  properties: {
    operation: choices('Operation', { and: 'AND', or: 'OR', xor: 'XOR' }),
    numInputs: { dispName: 'Inputs', type: 'int', min: 1, max: MOST_INPUTS, defVal: 2 },
    negating,
    negSize: { dispName: 'Bubble Size', type: 'float', min: 0, max: 1, defVal: 0.15 },
  },
}) {}

export class qzShapeElectricalBuffer extends drawnShape({
  defaults: { negating: '0' },
  // The size that a gate uses when it has no `negSize`.
  lengths: (_, w, h) => ({ b: Math.min(0.04 * w, 0.07 * h) }),
  paint: [
    stroke('M(0, 0.5h) L(0.2w, 0.5h) M(0.8w, 0.5h) L(w, 0.5h)'),
    fillAndStroke('M(0.2w, 0) L(0.8w, 0.5h) L(0.2w, h) Z'),
    when(isNegating, bubble),
  ],
  points: '(0, 0.5) (1, 0.5)',
  properties: { negating },
}) {}

/**
 * Each cell has a thick plate at 0.2p and a thin one at 0.8p. From the second cell on, a dashed
 * line joins it to the one before. Without room for a cell, nothing is painted, not even the
 * leads.
 */
export class qzShapeElectricalBatteryStack extends drawnShape({
  defaults: { strokeColor: '#000000' },
  // Fits as many cells as leave at least 10 on both sides, and centres them: 200 by 60 gives p =
  // 18, n = 10 and x0 = 10.
  lengths: (_, w, h) => {
    const p = 0.3 * h;
    // The test of `p` avoids a division by zero in a box without height.
    const n = p > 0 ? Math.max(0, Math.floor((w - 20) / p)) : 0;
    return { n, p, x0: (w - n * p) / 2 };
  },
  paint: [
    when(
      ({ lengths: { n } }) => n > 0,
      stroke('M(0, 0.5h) L(x0 + 0.2p, 0.5h) M(w − x0 − 0.2p, 0.5h) L(w, 0.5h)'),
      setFill('strokeColor'),
      each(
        ({ lengths: { n, p, x0 } }) => list(n).map(i => ({ i, x: x0 + i * p })),
        fillAndStroke('rect(x + 0.2p, 0.25h, 0.2p, 0.5h)'),
        stroke('M(x + 0.8p, 0) L(x + 0.8p, h)'),
        when(({ lengths: { i } }) => i > 0, apart(dash, stroke('M(x − 0.2p, 0.5h) L(x + 0.2p, 0.5h)'))),
      ),
    ),
  ],
  points: '(0, 0.5) (1, 0.5)',
}) {}

/**
 * Half the length of a sign's lines. It stops shrinking at 3, which is reached when the shorter
 * side is 60.
 */
const signs = (w: number, h: number) => ({ r: Math.max(3, 0.05 * Math.min(w, h)) });

export class qzShapeElectricalDCSource3_v2 extends drawnShape({
  lengths: (_, w, h) => signs(w, h),
  paint: [
    fillAndStroke('ellipse(0, 0, w, h)'),
    stroke(`M(0.5w − r, 0.05h + 3) L(0.5w + r, 0.05h + 3) M(0.5w, 0.05h + 3 − r) L(0.5w, 0.05h + 3 + r)
      M(0.5w − r, 0.95h − 3) L(0.5w + r, 0.95h − 3)`),
  ],
  points: '(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5)',
}) {}

/** What a source delivers, drawn in its circle. */
const sourceSigns: Record<string, string> = {
  voltage: 'M(0.5w, 0.2h) L(0.5w, 0.4h) M(0.4w, 0.3h) L(0.6w, 0.3h) M(0.4w, 0.7h) L(0.6w, 0.7h)',
  current: 'M(0.5w, 0.8h) L(0.5w, 0.2h) M(0.4w, 0.35h) L(0.5w, 0.2h) L(0.6w, 0.35h)',
  ac: 'M(0.2w, 0.5h) C(0.3w, 0.2h, 0.4w, 0.2h → 0.5w, 0.5h) C(0.6w, 0.8h, 0.7w, 0.8h → 0.8w, 0.5h)',
};

/** A source of its own, or with "dependent" one that follows another part of the circuit. */
export class qzShapeElectricalSource extends drawnShape({
  defaults: { elSourceType: 'voltage', dependent: false },
  paint: [
    fillAndStroke(({ values }) =>
      values.dependent ? 'M(0.5w, 0) L(w, 0.5h) L(0.5w, h) L(0, 0.5h) Z' : 'ellipse(0, 0, w, h)',
    ),
    stroke(({ values: { elSourceType } }) =>
      Object.hasOwn(sourceSigns, elSourceType) ? sourceSigns[elSourceType] : '',
    ),
  ],
  points: '(0.5, 0) (0.5, 1) (0, 0.5) (1, 0.5)',
  properties: {
    elSourceType: choices('Source', { voltage: 'Voltage', current: 'Current', ac: 'Alternating Current' }),
    dependent: 'Dependent',
  },
}) {}
