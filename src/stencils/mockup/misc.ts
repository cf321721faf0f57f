/*
 * Paints small controls, tables and signs, and registers them in one family together with the
 * rulers and signs imported from neighbouring modules. Settings from the style go through a
 * lengths function or a row function, which turns them into numbers that the outlines can name.
 * Some lengths functions also return w or h, which then replace the real size, so a control with
 * parts of fixed size keeps room for them even when its cell is smaller.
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
  type Pen,
  registerFamily,
  type Step,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  within,
  write,
} from '../../editor/shapes/drawing';
import { anchor, PIN_POINTS, roundedBox } from '../parts/blocks';
import { split } from '../parts/lists';
import { qzShapeMockupRuler, qzShapeMockupRuler2 } from './rulers';
import {
  qzShapeMockupCopyright,
  qzShapeMockupEdit,
  qzShapeMockupPrint,
  qzShapeMockupRegistered,
  qzShapeMockupShare,
  qzShapeMockupShoppingCart,
  qzShapeMockupTrashcan,
  qzShapeMockupVolume,
} from './signs';
import { widget } from './widget';

/**
 * Turns a percentage into a fraction and holds it between 0 and 1, so that bars stay within their
 * tracks: 80 gives 0.8, 130 gives 1.
 */
const percent = (value: number): number => clamp(value, 0, 100) / 100;

/** Each in a box of 20 × 20: to the start, rewind, back, play, forward, fast forward and to the end. */
const playbackSigns = [
  '(6, 5) (6, 15) (8, 15) (8, 5) Z (10, 10) (15, 15) (15, 5) Z',
  '(4, 10) (9, 15) (9, 5) Z (11, 10) (16, 15) (16, 5) Z',
  '(7, 10) (12, 15) (12, 5) Z',
  '(8, 5) (8, 15) (10, 15) (10, 5) Z (17, 10) (12, 15) (12, 5) Z',
  '(14, 10) (9, 15) (9, 5) Z',
  '(11, 10) (6, 15) (6, 5) Z (18, 10) (13, 15) (13, 5) Z',
  '(13, 5) (13, 15) (15, 15) (15, 5) Z (11, 10) (6, 15) (6, 5) Z',
];

export class qzShapeMockupPlaybackControls extends widget({
  defaults: { fillColor2: '#99ddff', strokeColor2: 'none', fillColor3: '#ffffff', strokeColor3: 'none' },
  // The signs have a fixed size and step: the seventh starts at 10 + 30 · 6 = 190 and ends at 210,
  // which with a margin of 10 makes 220. A narrower cell is painted at that width all the same,
  // beyond its right edge. Another sign needs 30 more.
  lengths: (_, w) => ({ w: Math.max(w, 220) }),
  paint: [
    fillAndStroke('rect(0, 0.5h − 15, w, 30)'),
    shadowOff,
    ...playbackSigns.map((outline, i) =>
      within(
        `${10 + 30 * i}, 0.5h − 10, 20, 20`,
        setFill('fillColor2'),
        setStroke('strokeColor2'),
        fillAndStroke('ellipse(0, 0, w, h)'),
        setFill('fillColor3'),
        setStroke('strokeColor3'),
        fillAndStroke(outline),
      ),
    ),
  ],
}) {}

export class qzShapeMockupProgressBar extends widget({
  defaults: { fillColor2: '#ddeeff', barPos: 80 },
  lengths: ({ barPos }, w) => ({ p: w * percent(barPos) }),
  paint: [
    fillAndStroke('roundrect(0, 0.5h − 5, w, 10, 5)'),
    shadowOff,
    setFill('fillColor2'),
    fillAndStroke('roundrect(0, 0.5h − 5, p, 10, 5)'),
  ],
}) {}

/** A track with a knob, and a loudspeaker at its right end. */
export class qzShapeMockupVolumeSlider extends widget({
  defaults: { barPos: 80, fillColor2: '#ddeeff' },
  lengths: ({ barPos }, w, h) => {
    // The loudspeaker takes a box of 25 × 25 and a gap of 7.5, hence the 32.5 taken off the track,
    // which keeps at least 55. With a width of 100 and barPos 80, the filled part ends at 67.5 ·
    // 0.8 = 54. The knob is centred there, so at 0 it reaches 6.25 past the left edge.
    const width = Math.max(w, 87.5);
    return { w: width, h: Math.max(h, 25), end: (width - 32.5) * percent(barPos) };
  },
  paint: [
    within(
      'w − 25, 0.5h − 12.5, 25, 25',
      fill('(1.25, 8.75) (3.75, 8.75) (7.5, 5) (7.5, 20) (3.75, 16.25) (1.25, 16.25) Z'),
      fillAndStroke(
        'M(10, 8.75) A(5, 7.5, 0, 0, 1 → 10, 16.25) M(10.625, 6.25) A(5.625, 8.75, 0, 0, 1 → 10.625, 18.75)',
        'M(12.5, 5) A(6.25, 10, 0, 0, 1 → 12.5, 20)',
      ),
    ),
    fill('roundrect(0, 0.5h − 3.75, w − 32.5, 7.5, 5)'),
    shadowOff,
    setFill('fillColor2'),
    fill('roundrect(0, 0.5h − 3.75, end, 7.5, 5)'),
    fillAndStroke('ellipse(end − 6.25, 0.5h − 6.25, 12.5, 12.5)'),
  ],
}) {}

/**
 * The keys that items reads; a shape that uses items needs all three among its defaults.
 */
const texts = { mainText: '', textColor: '#999999', textSize: 17 };

/** A part of the list of texts at each of the places. */
const items = (places: readonly (readonly [place: string, align?: 'left'])[]): readonly Step[] => [
  font('textSize', 'textColor'),
  ...places.map(([place, align], i) => write(({ values }: Pen) => split(values.mainText)[i], place, align)),
];

/**
 * The texts fill the heading first and then the cells row by row from the left. Their places are
 * the centres between the lines, for example 0.3125w between 0.125w and 0.5w, so a line that moves
 * takes two centres with it.
 */
export class qzShapeMockupRevisionTable extends widget({
  defaults: texts,
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    stroke('M(0, 0.33h) L(w, 0.33h) M(0, 0.67h) L(w, 0.67h) M(0.125w, 0.33h) L(0.125w, h) M(0.5w, 0.33h) L(0.5w, h)'),
    ...items([
      ['(0.5w, 0.165h)'],
      ['(0.0625w, 0.5h)'],
      ['(0.3125w, 0.5h)'],
      ['(0.75w, 0.5h)'],
      ['(0.0625w, 0.835h)'],
      ['(0.3125w, 0.835h)'],
      ['(0.75w, 0.835h)'],
    ]),
  ],
}) {}

export class qzShapeMockupStatusBar extends widget({
  defaults: { ...texts, fillColor2: '#ddeeff', strokeColor2: '#008cff' },
  // Keeps 75 units for gaps and the two symbols at the right, and the fields share the rest;
  // without the lower limit, their widths would be negative in a narrow bar. At a width of 275, u
  // is 200 and the fields run from 5 to 97, 102 to 148 and 153 to 208.2, clear of the line that
  // starts at 220.
  lengths: (_, w) => ({ u: Math.max(0, w - 75) }),
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    setFill('fillColor2'),
    fill(
      'roundrect(5, 0.5h − 10, 0.46u, 20, 5) roundrect(10 + 0.46u, 0.5h − 10, 0.23u, 20, 5)',
      'roundrect(15 + 0.69u, 0.5h − 10, 0.276u, 20, 5)',
    ),
    ...items([['(10, 0.5h)', 'left'], ['(10 + 0.575u, 0.5h)'], ['(15 + 0.828u, 0.5h)']]),
    setStroke('strokeColor2'),
    stroke('ellipse(w − 25, 0.5h − 10, 20, 20)', 'M(w − 55, 0.5h + 10) L(w − 35, 0.5h + 10)'),
  ],
}) {}

/** A pin on a map; it casts no shadow. */
export class qzShapeMockupPin extends widget({
  defaults: { fillColor2: '#000000', fillColor3: '#000000', strokeColor: '#000000' },
  paint: [
    shadowOff,
    setLineWidth(3),
    setStroke('#666666'),
    stroke('M(0.5w, 0.4h) L(0.5w, h)'),
    setLineWidth(2),
    setStroke('strokeColor'),
    setGradient('fillColor2', 'fillColor3'),
    apart(fade(0.9), fillAndStroke('ellipse(0, 0, w, 0.4h)')),
    setFill('#ffffff'),
    fade(0.5),
    fill('ellipse(0.2w, 0.08h, 0.3w, 0.12h)'),
  ],
  points: PIN_POINTS,
}) {}

/** The outlines of a sign in a box. */
const ratingSigns: Readonly<Record<string, string>> = {
  star: `(0.5w, 0.02h) (0.65w, 0.34h) (w, 0.38h) (0.74w, 0.62h) (0.81w, 0.97h) (0.5w, 0.79h) (0.19w, 0.97h)
    (0.26w, 0.62h) (0, 0.38h) (0.35w, 0.34h) Z`,
  heart: `M(0.5w, 0.95h) C(0.2w, 0.7h, 0, 0.55h, 0, 0.32h) C(0, 0.02h, 0.4w, −0.02h, 0.5w, 0.25h)
    C(0.6w, −0.02h, w, 0.02h, w, 0.32h) C(w, 0.55h, 0.8w, 0.7h, 0.5w, 0.95h) Z`,
};

/** A line of signs, of which some are filled. */
export class qzShapeMockupRating extends widget({
  defaults: { ratingStyle: 'star', ratingScale: 5, grade: 4, emptyFillColor: '#ffffff', fillColor: '#ffcc55' },
  paint: [
    each(
      ({ values, lengths: { w, h } }) => {
        const count = clamp(Math.trunc(values.ratingScale), 0, 20);
        // Signs with gaps of a fifth of their size need 1.2 · count − 0.2 sizes: five of them in a
        // width of 116 are 20 each. If h is smaller, it sets the size and the gaps grow. A count
        // of 0 makes this negative, but then there are no rows to use it.
        const size = Math.min(h, w / (1.2 * count - 0.2));
        // The first sign starts at 0 and the last ends at w; the lower limit of 1 avoids dividing
        // by zero for a single sign. A grade of 3.5 fills four signs, as the index 3 is still
        // below it. The color field holds the name of a style key and no colour, so the fill step
        // first reads that name from the row.
        return Array.from({ length: count }, (_, i) => ({
          x: (i * (w - size)) / Math.max(1, count - 1),
          size,
          color: i < values.grade ? 'fillColor' : 'emptyFillColor',
        }));
      },
      pen => setFill(pen.values.color)(pen),
      within(
        'x, 0.5h − 0.5size, size, size',
        fillAndStroke(({ values: { ratingStyle } }) =>
          Object.hasOwn(ratingSigns, ratingStyle) ? ratingSigns[ratingStyle] : ratingSigns.star,
        ),
      ),
    ),
  ],
  properties: {
    grade: { dispName: 'Rating', type: 'int', min: 0 },
    ratingScale: { dispName: 'Highest Rating', type: 'int', min: 1, max: 20 },
    ratingStyle: choices('Style', { star: 'Stars', heart: 'Hearts' }),
    emptyFillColor: { dispName: 'Empty Fill Color', type: 'color' },
  },
}) {}

export class qzShapeMockupMiscRRect extends roundedBox() {}
export class qzShapeMockupMiscAnchor extends drawnShape({ paint: anchor }) {}

registerFamily('qzgraph.mockup.misc', {
  playbackControls: qzShapeMockupPlaybackControls,
  progressBar: qzShapeMockupProgressBar,
  volumeSlider: qzShapeMockupVolumeSlider,
  shoppingCart: qzShapeMockupShoppingCart,
  edit: qzShapeMockupEdit,
  print: qzShapeMockupPrint,
  share: qzShapeMockupShare,
  trashcan: qzShapeMockupTrashcan,
  volume: qzShapeMockupVolume,
  copyright: qzShapeMockupCopyright,
  registered: qzShapeMockupRegistered,
  ruler: qzShapeMockupRuler,
  ruler2: qzShapeMockupRuler2,
  revisionTable: qzShapeMockupRevisionTable,
  statusBar: qzShapeMockupStatusBar,
  pin: qzShapeMockupPin,
  rating: qzShapeMockupRating,
  rrect: qzShapeMockupMiscRRect,
  anchor: qzShapeMockupMiscAnchor,
});
