/*
 * Draws a player bar, a switch, sliders, a progress bar and a box with margins, and registers them
 * as one family. Stored positions don't depend on the width: `lengths` turns them into x and y,
 * the paint steps and texts use these, and the handles turn a dragged x back into the stored
 * value. Paint steps run in order, so a colour set by one holds for those after it unless `apart`
 * encloses it. The sliders are put together from shared tracks, handles and value labels.
 */
import {
  apart,
  BOX,
  choices,
  clamp,
  drawnShape,
  each,
  fade,
  fill,
  fillAndStroke,
  font,
  isOn,
  registerFamily,
  type Step,
  setFill,
  setStroke,
  shadowOff,
  stroke,
  when,
  write,
} from '../editor/shapes/drawing';
import { marginBox } from './parts/blocks';

/**
 * Gives a share from 0 to 1, and limits first, so a stored 120 counts as 100. The handles multiply
 * by 100 again to get back to the stored unit: x = 50 at w = 200 becomes 25.
 */
const percent = (value: number): number => clamp(value, 0, 100) / 100;
const position = { dispName: 'Position, %', min: 0, max: 100 };

/** The bar of a player, with what is played along its upper edge. */
export class qzShapeGmdlPlayer extends drawnShape({
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    when(({ lengths: { h } }) => h >= 4, setFill('#FFED00'), fill('rect(0, 0, 0.8w, 4)')),
    when(
      ({ lengths: { w, h } }) => w >= 33 && h >= 14,
      setFill('#717171'),
      fill('rect(w − 33, 0.5h − 7, 4, 14) rect(w − 25, 0.5h − 7, 4, 14)'),
    ),
  ],
}) {}

/** The track between two half ellipses. */
const track = (left: string, right: string): string =>
  `M(${left}, 0.8h) A(0.135w, 0.3h, 0, 0, 1 → ${left}, 0.2h) L(${right}, 0.2h) A(0.135w, 0.3h, 0, 0, 1 → ${right}, 0.8h) Z`;

/**
 * Every state but 'on' is drawn as off. The track ends short of the knob's outer side: it covers 0
 * to 0.81w when on, with the knob at the right edge, and 0.09w to w when off, with the knob at the
 * left edge.
 */
export class qzShapeGmdlSwitch extends drawnShape({
  defaults: { buttonState: 'on' },
  // The knob stays a circle within both sides, at most 0.9h high and 0.55w wide: 60 by 40 gives r
  // = 16.5, limited by the width.
  lengths: (_, w, h) => ({ r: Math.min(0.45 * h, 0.275 * w) }),
  paint: [
    when(
      ({ values }) => values.buttonState === 'on',
      apart(fade(0.5), fillAndStroke(track('0.135w', '0.675w'))),
      shadowOff,
      fillAndStroke('ellipse(w − 2r, 0.5h − r, 2r, 2r)'),
    ),
    when(
      ({ values }) => values.buttonState !== 'on',
      setFill('#BCBBBB'),
      fillAndStroke(track('0.225w', '0.865w')),
      setFill('#F1F1F1'),
      fillAndStroke('ellipse(0, 0.5h − r, 2r, 2r)'),
    ),
  ],
  properties: {
    buttonState: choices('State', { on: 'On', off: 'Off' }),
  },
}) {}

export class qzShapeGmdlMarginRect extends marginBox(fillAndStroke(BOX)) {}

/**
 * The path takes y from the lengths of the shape that uses it, so each such shape has to return
 * one; `sliderTrack` needs x as well.
 */
const line = 'M(0, y) L(w, y)';

/** A grey track; the part before the handle has the colour of the lines. */
const sliderTrack = (color: string): readonly Step[] => [
  apart(setStroke(color), stroke(line)),
  stroke('M(0, y) L(x, y)'),
];

/** A handle of some size on the track. */
const slider = (...handle: readonly Step[]) =>
  drawnShape({
    defaults: { barPos: 40, handleSize: 10, strokeColor: '#ffffff' },
    // With w = 200 the default position 40 puts the handle at x = 80. A negative handle size
    // counts as 0, since s serves as the diameter of an ellipse.
    lengths: ({ barPos, handleSize }, w, h) => ({ x: w * percent(barPos), y: h / 2, s: Math.max(0, handleSize) }),
    paint: [...sliderTrack('#bbbbbb'), ...handle],
    handles: [{ at: '(x, y)', set: { barPos: ({ x, w }) => 100 * percent((100 * x) / w) } }],
    properties: { barPos: position, handleSize: { dispName: 'Handle Size', min: 0 } },
  });
const halo = 'ellipse(x − 0.5s, y − 0.5s, s, s)';

export class qzShapeGmdlSlider2 extends slider(fillAndStroke(halo)) {}
/**
 * The small dot, a third of the handle size, comes first in the shape's own fill. The change to
 * the line colour and the fading follow it, so that they reach only the halo.
 */
export class qzShapeGmdlSliderFocused extends slider(
  fillAndStroke('ellipse(x − 0.167s, y − 0.167s, 0.33s, 0.33s)'),
  setFill('strokeColor'),
  fade(0.15),
  fill(halo),
) {}

/** The track keeps clear of the handle. */
export class qzShapeGmdlSliderDisabled extends drawnShape({
  defaults: { hPos: 50, handleSize: 10 },
  // The paint leaves 7 free on both sides of x: at w = 100 and position 50 the line runs from 0 to
  // 43 and from 57 to 100. A part without any length is left out.
  lengths: ({ hPos, handleSize }, w, h) => ({ x: w * percent(hPos), y: h / 2, s: Math.max(0, handleSize) }),
  paint: [
    fillAndStroke(halo),
    when(({ lengths: { x } }) => x > 7, stroke('M(0, y) L(x − 7, y)')),
    when(({ lengths: { x, w } }) => x + 7 < w, stroke('M(x + 7, y) L(w, y)')),
  ],
  handles: [{ at: '(x, y)', set: { hPos: ({ x, w }) => 100 * percent((100 * x) / w) } }],
  properties: { hPos: position, handleSize: { dispName: 'Handle Size', min: 0 } },
}) {}
/**
 * Draws the same as its parent and exists so that a second key has its own class.
 */
export class qzShapeGmdlSliderDisabled2 extends qzShapeGmdlSliderDisabled {}

const discrete = {
  defaults: { barPos: 40, fontSize: 12, fontColor: '#000000' },
  // The track lies 22.5 below the middle because the balloon rises 45 above it. Track and balloon
  // together are thus centred on h/2, from h/2 − 22.5 to h/2 + 22.5.
  lengths: ({ barPos }: { barPos: number }, w: number, h: number) => ({ x: w * percent(barPos), y: h / 2 + 22.5 }),
  handles: [
    {
      at: '(x, y)',
      set: { barPos: ({ x, w }: { x: number; w: number }) => 100 * percent((100 * x) / w) },
    },
  ],
};

/** A drop above the handle, whose point rests on it. */
const balloon =
  'M(x, y − 7) L(x − 10.5, y − 20) A(15, 15, 0, 0, 1 → x, y − 45) A(15, 15, 0, 0, 1 → x + 10.5, y − 20) Z';
/**
 * Shows the limited position as a whole number, so 40.4 reads 40 and 120 reads 100. It has to
 * follow the balloon in the paint list, or the balloon would cover it.
 */
const value: readonly Step[] = [
  font('fontSize', 'fontColor'),
  write(({ values }) => String(Math.round(100 * percent(values.barPos))), '(x, y − 31.5)'),
];

export class qzShapeGmdlSliderDiscrete extends drawnShape({
  ...discrete,
  paint: [...sliderTrack('#bbbbbb'), fillAndStroke(balloon), ...value],
  properties: { barPos: position },
}) {}

/**
 * `defaults` replaces the whole object that `discrete` brought along, so the shared defaults are
 * spread into it again. Six dots divide the track into fifths; the items that `each` runs through
 * supply `dot` and `color` to the steps after it.
 */
export class qzShapeGmdlSliderDiscreteDots extends drawnShape({
  ...discrete,
  defaults: { ...discrete.defaults, bright: true },
  paint: [
    ...sliderTrack('#bebebe'),
    // Nothing is chosen yet
    apart(
      when(({ values }) => values.barPos <= 10, setFill('#bebebe')),
      fill(balloon),
    ),
    each(
      ({ values, lengths: { w } }) =>
        [0, 0.2, 0.4, 0.6, 0.8, 1].map(part => ({ dot: part * w, color: isOn(values.bright) ? '#000000' : '#ffffff' })),
      setFill('color'),
      fill('ellipse(dot − 1.5, y − 1.5, 3, 3)'),
    ),
    ...value,
  ],
  properties: { barPos: position, bright: 'Dark Dots' },
}) {}

/** As thick as the line of its style. */
export class qzShapeGmdlProgressBar extends drawnShape({
  defaults: { dx1: 0.8 },
  // The position is a share from 0 to 1 here, not a percentage as with the sliders: 0.8 at w = 200
  // ends the bar at x = 160.
  lengths: ({ dx1 }, w, h) => ({ x: w * clamp(dx1, 0, 1), y: h / 2 }),
  paint: [apart(setStroke('#aaaaaa'), stroke(line)), shadowOff, stroke('M(0, y) L(x, y)')],
  handles: [{ at: '(x, y)', set: { dx1: ({ x, w }) => clamp(x / w, 0, 1) } }],
  properties: { dx1: { dispName: 'Position', min: 0, max: 1 } },
}) {}

registerFamily('qzgraph.gmdl', {
  player: qzShapeGmdlPlayer,
  switch: qzShapeGmdlSwitch,
  marginRect: qzShapeGmdlMarginRect,
  slider2: qzShapeGmdlSlider2,
  sliderFocused: qzShapeGmdlSliderFocused,
  sliderDisabled: qzShapeGmdlSliderDisabled,
  sliderDisabled2: qzShapeGmdlSliderDisabled2,
  sliderDiscrete: qzShapeGmdlSliderDiscrete,
  sliderDiscreteDots: qzShapeGmdlSliderDiscreteDots,
  progressBar: qzShapeGmdlProgressBar,
});
