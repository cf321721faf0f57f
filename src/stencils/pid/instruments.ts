/*
 * Turns a few outline strings into instrument shapes. The outlines are written in w and k, and
 * each shape decides what k is: the full height for plain bubbles, the width for the indicator,
 * whose remaining height holds the stem. The body is painted first, then the shadow is switched
 * off, and the mounting line comes last so that no fill covers it.
 */
import {
  apart,
  choices,
  dash,
  drawnShape,
  fillAndStroke,
  type Step,
  shadowOff,
  stroke,
} from '../../editor/shapes/drawing';

/** Instrument bubbles. A line across the middle tells where an instrument is mounted. */

const circle = 'ellipse(0, 0, w, k)';
const square = 'rect(0, 0, w, k)';
const hexagon = '(0, 0.5k) (0.25w, 0) (0.75w, 0) (w, 0.5k) (0.75w, k) (0.25w, k) Z';
const diamond = '(0, 0.5k) (0.5w, 0) (w, 0.5k) (0.5w, k) Z';

/** `inset`: where a double line meets the outline. */
const mountingLine =
  (inset: number): Step =>
  pen => {
    // Runs through the middle of the bubble, at half of k rather than of h, so it stays inside the
    // indicator's head too.
    const line = stroke('M(0, 0.5k) L(w, 0.5k)');
    const lines: Record<string, Step> = {
      room: line,
      inaccessible: apart(dash, line),
      local: stroke(`M(${inset}w, 0.48k) L(${1 - inset}w, 0.48k) M(${inset}w, 0.52k) L(${1 - inset}w, 0.52k)`),
    };
    // The own-key test keeps a style value such as toString from finding an inherited function and
    // calling it. A field instrument has no entry and so gets no line.
    if (Object.hasOwn(lines, pen.values.mounting)) lines[pen.values.mounting](pen);
  };

const mounting = choices('Mounting', {
  field: 'Field',
  room: 'Control Room',
  local: 'Local Panel',
  inaccessible: 'Behind the Panel',
});
const sidePoints = '(0.5, 0) (1, 0.5) (0.5, 1) (0, 0.5)';

/** A bubble that fills its cell. */
const bubble = (outline: string, inset: number, ...inner: Step[]) =>
  drawnShape({
    defaults: { mounting: 'field' },
    lengths: (_, _w, h) => ({ k: h }),
    paint: [fillAndStroke(outline), shadowOff, ...inner, mountingLine(inset)],
    points: sidePoints,
    properties: { mounting },
  });

export class qzShapePidDiscInst extends bubble(circle, 0.005) {}
export class qzShapePidSharedCont extends bubble(square, 0.005, fillAndStroke(circle)) {}
export class qzShapePidCompFunc extends bubble(hexagon, 0.01) {}
/**
 * At 0.48k the edge of the diamond lies at 0.02w, hence this inset; the hexagon's lies at 0.01w.
 */
export class qzShapePidProgLogCont extends bubble(square, 0.02, stroke(diamond)) {}
export class qzShapePidLogic extends bubble(diamond, 0.02) {}

/**
 * The first outline is filled, the second is only stroked over it.
 */
const bodies = new Map<unknown, [outline: string, inner: string]>([
  ['inst', [circle, '']],
  ['ctrl', [square, circle]],
  ['func', [hexagon, '']],
  ['plc', [square, diamond]],
]);

/** A square bubble at the top of a stem. */
export class qzShapePidIndicator extends drawnShape({
  defaults: { indType: 'inst', mounting: 'field' },
  // The head is as high as it is wide: a cell of 50 × 100 has its head from 0 to 50 and its stem
  // from 50 to 100.
  lengths: (_, w) => ({ k: w }),
  paint: [
    stroke('M(0.5w, w) L(0.5w, h)'),
    fillAndStroke(({ values }) => bodies.get(values.indType)?.[0] ?? ''),
    shadowOff,
    stroke(({ values }) => bodies.get(values.indType)?.[1] ?? ''),
    mountingLine(0.005),
  ],
  points: '(0.5, 0) (0.5, 1) [0, 0.5k] [w, 0.5k]',
  properties: {
    indType: choices('Instrument', {
      inst: 'Discrete Instrument',
      ctrl: 'Shared Control',
      func: 'Computer Function',
      plc: 'Programmable Logic',
    }),
    mounting,
  },
}) {}
