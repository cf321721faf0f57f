/*
 * Draws integrated circuits and multiplexers whose pins are computed from the size and the style
 * of the cell. For each symbol one function works out the places of the pins, and both the
 * painting and getConstraints call it, so lines attach exactly where pins are drawn. The two
 * packages share the steps that turn rows and columns of pins into strokes and connection points.
 * The multiplexer has its own kind of pin, with a side, a label and an offset.
 */
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import type { StyleMap } from '../../core/types';
import { qzPoint } from '../../core/util/qzPoint';
import {
  choices,
  clamp,
  drawnShape,
  each,
  fillAndStroke,
  font,
  type Step,
  stroke,
  writeAt,
} from '../../editor/shapes/drawing';

/** Packages whose pins follow their size. */

/** A package has no more pins on a side, whatever its style says. */
const MOST_PINS = 500;
/**
 * Eight selectors already mean 2 ** 8 = 256 data pins, which stays below MOST_PINS, so the list of
 * data pins is never cut short.
 */
const MOST_SELECTORS = 8;
/** The length of a pin. */
const PIN = 10;
/** The corners of a quad flat package have no pins. */
const CORNER = 20;

/**
 * The indices from 0 to count − 1. NaN and negative counts give an empty list, and an infinite one
 * stops at MOST_PINS.
 */
const list = (count: number): number[] =>
  Array.from({ length: clamp(Math.floor(count) || 0, 0, MOST_PINS) }, (_, i) => i);

/**
 * A connection point at a fraction of the width and height, moved by a fixed distance.
 */
const pinAt = (fx: number, fy: number, dx: number, dy: number): qzConnectionConstraint =>
  new qzConnectionConstraint(new qzPoint(fx, fy), false, null, dx, dy);

/** Where pins stand along a side that is free from `start` on. */
const pinsAlong = (length: number, spacing: number, start = 0): number[] =>
  spacing > 0 ? list(length / spacing + 1e-9).map(i => start + (i + 0.5) * spacing) : [];

interface Pins {
  /** Heights of the pins on the left and the right side. */
  rows: number[];
  /** Distances of those on the upper and the lower side. */
  columns: number[];
}

/**
 * The steps run before the body is painted. Each pin appears on both opposite sides, from the edge
 * of the cell to the body, which begins at p.
 */
const pinLines = (getPins: (w: number, h: number, values: any) => Pins): Step[] => [
  each(
    ({ lengths: { w, h }, values }) => getPins(w, h, values).rows.map(y => ({ y })),
    stroke('M(0, y) L(p, y) M(w − p, y) L(w, y)'),
  ),
  each(
    ({ lengths: { w, h }, values }) => getPins(w, h, values).columns.map(x => ({ x })),
    stroke('M(x, 0) L(x, p) M(x, h − p) L(x, h)'),
  ),
];

/**
 * The fraction along the side is 0 and the whole distance goes into the offset, because pins keep
 * their spacing when the cell grows instead of spreading out.
 */
const pinPoints = ({ rows, columns }: Pins): qzConnectionConstraint[] => [
  ...rows.flatMap(y => [pinAt(0, 0, 0, y), pinAt(1, 0, 0, y)]),
  ...columns.flatMap(x => [pinAt(0, 0, x, 0), pinAt(0, 1, x, 0)]),
];

/**
 * Lengths that the figures use by name. The quarter keeps small packages drawable: at a width of
 * 20, p is 5 and the body still has 10.
 */
const pinLength = (_: unknown, w: number, h: number) => ({
  p: Math.min(PIN, w / 4, h / 4),
  r: Math.min(8, w / 8, h / 8),
});
const pinSpacing = { dispName: 'Pin Spacing', min: 1 };

interface DualInLine {
  pinSpacing: number;
  startPin: string;
}
const isUpright = (startPin: string): boolean => startPin === 'n' || startPin === 's';
/**
 * With a height of 90 and a spacing of 20, pins stand at 10, 30, 50 and 70; the rest of the side
 * stays empty. An unknown first pin counts as a horizontal package, in step with the notch, which
 * falls back to west.
 */
const getDualPins = (w: number, h: number, values: DualInLine): Pins =>
  isUpright(values.startPin)
    ? { rows: pinsAlong(h, values.pinSpacing), columns: [] }
    : { rows: [], columns: pinsAlong(w, values.pinSpacing) };

/** The notch at the end where counting begins. */
const notches: Record<string, string> = {
  n: 'M(0.5w − r, 0) A(r, r, 0, 0 → 0.5w + r, 0)',
  s: 'M(0.5w − r, h) A(r, r, 0, 1 → 0.5w + r, h)',
  w: 'M(0, 0.5h − r) A(r, r, 0, 1 → 0, 0.5h + r)',
  e: 'M(w, 0.5h − r) A(r, r, 0, 0 → w, 0.5h + r)',
};

export class qzShapeElectricalDualInLineIC extends drawnShape({
  defaults: { pinSpacing: 20, startPin: 'n' },
  lengths: pinLength,
  paint: [
    ...pinLines(getDualPins),
    fillAndStroke(({ values }) => (isUpright(values.startPin) ? 'rect(p, 0, w − 2p, h)' : 'rect(0, p, w, h − 2p)')),
    stroke(({ values: { startPin } }) => (Object.hasOwn(notches, startPin) ? notches[startPin] : notches.w)),
  ],
  properties: {
    pinSpacing,
    startPin: choices('First Pin', { n: 'North', s: 'South', w: 'West', e: 'East' }),
  },
}) {
  override getConstraints(style: StyleMap, w: number, h: number): qzConnectionConstraint[] {
    return pinPoints(getDualPins(w, h, this.getValues(style)));
  }
}

/**
 * At a height of 100 the free part is 60, so a spacing of 20 puts pins at 30, 50 and 70. Below 40
 * the free part is negative and the side has none.
 */
const getQuadPins = (w: number, h: number, values: { pinSpacing: number }): Pins => ({
  rows: pinsAlong(h - 2 * CORNER, values.pinSpacing, CORNER),
  columns: pinsAlong(w - 2 * CORNER, values.pinSpacing, CORNER),
});

export class qzShapeElectricalQFPIC extends drawnShape({
  defaults: { pinSpacing: 20 },
  lengths: pinLength,
  paint: [
    ...pinLines(getQuadPins),
    // The cut corner shows where counting begins.
    fillAndStroke('M(2p, p) L(w − p, p) L(w − p, h − p) L(p, h − p) L(p, 2p) Z'),
  ],
  properties: { pinSpacing },
}) {
  override getConstraints(style: StyleMap, w: number, h: number): qzConnectionConstraint[] {
    return pinPoints(getQuadPins(w, h, this.getValues(style)));
  }
}

/** Added to the turn of the whole drawing, this keeps the labels upright. */
const labelTurns: Record<string, number> = { south: 270, west: 180, north: 90 };

interface MuxValues {
  selectorPins: string;
  operation: string;
}

/** A pin runs from the outline of the cell into the body; several pins of a kind have labels. */
interface MuxPin {
  side: 'left' | 'right' | 'bottom';
  /** The place along the side, and how much of it doesn't grow with the side: lines are attached by both. */
  at: number;
  offset: number;
  label: string;
}

/**
 * The side with many data pins is the left one for "mux" and the right one otherwise; the opposite
 * side gets a single pin without a label.
 */
const getMuxPins = ({ selectorPins, operation }: MuxValues, w: number, h: number): MuxPin[] => {
  // The style holds text. What isn't a number counts as 0, which leaves one plain pin on either
  // side and none below.
  const selectors = clamp(Number.parseInt(selectorPins, 10) || 0, 0, MOST_SELECTORS);
  const many = 2 ** selectors;
  const data = (side: 'left' | 'right', isMany: boolean): MuxPin[] =>
    isMany && many > 1
      ? list(many).map(i => ({ side, at: 3 + ((i + 0.5) * (h - 16)) / many, offset: 3, label: String(i) }))
      : [{ side, at: (h - 10) / 2, offset: side === 'left' ? 0 : -5, label: '' }];
  // Selector labels count down from left to right: three selectors read S2, S1, S0.
  return [
    ...data('left', operation === 'mux'),
    ...data('right', operation !== 'mux'),
    ...list(selectors).map(
      (i): MuxPin => ({
        side: 'bottom',
        at: 10 + ((i + 0.5) * (w - 20)) / selectors,
        offset: 10,
        label: `S${selectors - 1 - i}`,
      }),
    ),
  ];
};

/**
 * Collects the lines of all pins in one path and strokes it before any label is written.
 */
const muxPins: Step = pen => {
  const { c, values } = pen;
  const { w, h } = pen.lengths;
  const turn = Object.hasOwn(labelTurns, values.direction) ? labelTurns[values.direction] : 0;
  const write = (x: number, y: number, text: string): void => {
    if (text) writeAt(pen, text, x, y, { turn });
  };
  const pins = getMuxPins(values as MuxValues, w, h);
  c.begin();
  for (const { side, at } of pins) {
    if (side === 'bottom') {
      // How far along the slanted lower edge the pin is, so that it starts on the outline. For a
      // "mux" of 120 by 100 with two selectors, the first is at 35, its part is 0.25 and it starts
      // at 87.5. A width of 20 would divide by zero.
      const part = w === 20 ? 0 : (at - 10) / (w - 20);
      c.moveTo(at, h - 10 - 0.1 * h * (values.operation === 'mux' ? part : 1 - part));
      c.lineTo(at, h);
    } else {
      c.moveTo(side === 'left' ? 0 : w - 10, at);
      c.lineTo(side === 'left' ? 10 : w, at);
    }
  }
  c.stroke();
  for (const { side, at, label } of pins) {
    if (side === 'bottom') write(at + 5, h - 4, label);
    else write(side === 'left' ? 14 : w - 14, at + 1, label);
  }
};

export class qzShapeElectricalMux extends drawnShape({
  defaults: { selectorPins: '1', operation: 'mux', fontSize: 12, fontColor: '#000000', direction: 'east' },
  paint: [
    font('fontSize', 'fontColor', 0.5),
    fillAndStroke(({ values }) =>
      values.operation === 'demux'
        ? 'M(w − 10, 0) L(10, 0.1h) L(10, 0.9h − 10) L(w − 10, h − 10) Z'
        : 'M(10, 0) L(w − 10, 0.1h) L(w − 10, 0.9h − 10) L(10, h − 10) Z',
    ),
    muxPins,
  ],
  properties: {
    operation: choices('Operation', { mux: 'Multiplexer', demux: 'Demultiplexer' }),
    selectorPins: { dispName: 'Selector Pins', type: 'int', min: 1, max: MOST_SELECTORS, defVal: 1 },
  },
}) {
  override getConstraints(style: StyleMap, w: number, h: number): qzConnectionConstraint[] {
    return getMuxPins(this.getValues(style), w, h).map(({ side, at, offset }) => {
      // Fraction and offset add up to the painted place again; a width of 0 is replaced by 1 to
      // avoid a division by zero.
      if (side === 'bottom') return pinAt((at - offset) / (w || 1), 1, offset, 0);
      return pinAt(side === 'left' ? 0 : 1, (at - offset) / (h || 1), 0, offset);
    });
  }
}
