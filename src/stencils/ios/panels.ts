/*
 * Turns style values and the size of a cell into the drawings of a phone's screen and its parts.
 * `widget` takes the defaults, the derived `lengths` and an ordered list of paint steps; path
 * strings refer to those lengths by name, so a path and its `lengths` must change together. Steps
 * work on a shared pen, which makes order matter: a colour or font has to be set before the step
 * that uses it, and later steps cover earlier ones. The classes are registered once, at the end,
 * when the module loads.
 */
import {
  apart,
  BOX,
  bold,
  each,
  fade,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  registerFamily,
  type Step,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  when,
  within,
  write,
} from '../../editor/shapes/drawing';
import { widget } from '../mockup/widget';
import { gridRow, picturePlaces } from '../parts/boxGrid';
import { firstDot, pageControl } from '../parts/pageDots';
import { phoneDetails, SCREEN } from '../parts/phone';
import { gloss, item, ownText } from './parts';

/** A device from its front, whose bezel has the colour of the cell. */
const device = (radius: number, screen: string, ...details: readonly Step[]) =>
  widget({
    defaults: { fillColor2: '#ffffff', strokeColor2: '#888888' },
    paint: [
      fillAndStrokeRound(radius),
      shadowOff,
      setStroke('strokeColor2'),
      ...details,
      setFill('fillColor2'),
      fillAndStroke(screen),
    ],
  });

export class qzShapeMockupiPhone extends device(25, SCREEN, phoneDetails) {}
/**
 * The details lie in the margins that the screen leaves. It spans 0.09h to 0.91h, the small dot
 * ends at 0.055h and the button runs from 0.925h to 0.985h. The screen is painted last and would
 * cover a detail that reached into it.
 */
export class qzShapeMockupiPad extends device(
  20,
  'rect(0.08w, 0.09h, 0.84w, 0.82h)',
  stroke(
    'ellipse(0.49w, 0.04h, 0.02w, 0.015h)',
    'ellipse(0.46w, 0.925h, 0.08w, 0.06h) roundrect(0.485w, 0.944h, 0.03w, 0.022h, 0.005w, 0.004h)',
  ),
) {}

export class qzShapeMockupiBgStriped extends widget({
  defaults: { strokeColor2: 'none' },
  paint: [
    fill(BOX),
    shadowOff,
    apart(setStroke('strokeColor2'), ({ c, lengths: { w, h } }) => {
      // All stripes go into one path, so a single stroke paints them. With w = 20 they stand at 5,
      // 10 and 15; the right edge is left to the outline that follows.
      c.begin();
      for (let x = 5; x < w; x += 5) {
        c.moveTo(x, 0);
        c.lineTo(x, h);
      }
      c.stroke();
    }),
    stroke('rect(0, 0, w, h)'),
  ],
}) {}

/** The title of a page above its address and a button. */
export class qzShapeMockupiURLBar extends widget({
  defaults: { buttonText: '' },
  // The common middle line of the address field, the round button with its cross and the labelled
  // button. Their heights are fixed, so only this line moves with the cell: h = 40 gives u = 25
  // and a field from 18.75 to 31.25.
  lengths: (_, _w, h) => ({ u: 0.625 * h }),
  paint: [
    fill(BOX),
    shadowOff,
    setLineWidth(0.5),
    setFill('#ffffff'),
    setStroke('#008cff'),
    fillAndStroke('roundrect(0.0287w, u − 6.25, 0.7184w, 12.5, 6.25)'),
    setGradient('#cccccc', '#001144'),
    setStroke('#000000'),
    fillAndStroke('roundrect(0.7816w, u − 6.25, 0.1868w, 12.5, 2.5)'),
    setFill('#bbbbbb'),
    fill('ellipse(0.7471w − 11.5, u − 5, 10, 10)'),
    setStroke('#ffffff'),
    setLineWidth(1.5),
    stroke(`M(0.7471w − 8.5, u − 2.5) L(0.7471w − 3.5, u + 2.5) M(0.7471w − 8.5, u + 2.5) L(0.7471w − 3.5, u − 2.5)`),
    bold,
    font(8, '#425664'),
    write(item(0), '(0.5w, 0.2h)'),
    font(8, '#000000'),
    write(item(1), '(0.06w, u)', 'left'),
    font(8, '#ffffff'),
    write(item(2), '(0.875w, u)'),
  ],
}) {}

/**
 * `gloss` reads fillColor3 and the fonts read textColor, so a shape that uses them needs both.
 */
const shining = { buttonText: '', textColor: '#00ff00', fillColor3: '#00ff00' };

export class qzShapeMockupiScreenNameBar extends widget({
  defaults: shining,
  paint: [
    fillAndStroke(BOX),
    shadowOff,
    gloss,
    fill('rect(0, 0, w, 0.5h)'),
    font(9.5, 'textColor'),
    write(ownText, '(0.5w, 0.45h)'),
  ],
}) {}

/** A box that points down to what it is about, drawn from (x, 0) to (x + v, b + 7.5) with corners of the radius r. */
const CALLOUT = `M(x, r) A(r, r, 0, 1 → x + r, 0) L(x + v − r, 0) A(r, r, 0, 1 → x + v, r) L(x + v, b − r)
  A(r, r, 0, 1 → x + v − r, b) L(x + 0.5v + 7.5, b) L(x + 0.5v, b + 7.5) L(x + 0.5v − 7.5, b) L(x + r, b)
  A(r, r, 0, 1 → x, b − r) Z`;
/**
 * Needs x, v, b and r among the lengths, like the outline itself. The shine follows the upper
 * corners and stops at half of b; the text comes after it, to stay on top.
 */
const callout: readonly Step[] = [
  gloss,
  fill('M(x, r) A(r, r, 0, 1 → x + r, 0) L(x + v − r, 0) A(r, r, 0, 1 → x + v, r) L(x + v, 0.5b) L(x, 0.5b) Z'),
  font(8.5, 'textColor'),
  write(ownText, '(x + 0.5v, 0.45b)'),
];
/**
 * Half of each side is the limit, so that two corners never overlap: v = 40 and b = 6 give 3
 * instead of 5.
 */
const radius = (v: number, b: number): number => Math.min(5, v / 2, b / 2);

export class qzShapeMockupiCopy extends widget({
  defaults: shining,
  lengths: (_, w, h) => {
    // The tip takes the lowest 7.5 of the height: h = 30 leaves b = 22.5. The side points are
    // moved up by 3.75 to meet the middle of b, here 11.25.
    const b = Math.max(0, h - 7.5);
    return { x: 0, v: w, b, r: radius(w, b) };
  },
  paint: [fillAndStroke(CALLOUT), shadowOff, ...callout],
  points: '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.5; 0, −3.75) (0.5, 1) (0, 0.5; 0, −3.75)',
}) {}

const handle = (x: string, y: string): Step => within(`${x}, ${y}, 5, 5`, fillAndStroke('ellipse(0, 0, w, h)'));

/** A selected text with what can be done with it. */
export class qzShapeMockupiCopyArea extends widget({
  defaults: { ...shining, fillColor2: '#00ff00', strokeColor: '#00ff00' },
  // The bubble keeps its size and is centred: w = 100 puts it from 30 to 70. Its tip ends at b +
  // 7.5 = 27.5, just where the selected area starts.
  lengths: (_, w) => ({ x: w / 2 - 20, v: 40, b: 20, r: 5 }),
  paint: [
    fillAndStroke(CALLOUT),
    shadowOff,
    apart(fade(0.3), setFill('#2266ff'), fill('rect(2.5, 27.5, w − 5, h − 30)')),
    when(
      ({ lengths: { h } }) => h > 27.5,
      apart(
        setStroke('#ffffff'),
        setGradient('#88ddff', '#2266ff'),
        handle('0.5w − 2.5', '25'),
        handle('0.5w − 2.5', 'h − 5'),
        handle('0', '0.5h + 10'),
        handle('w − 5', '0.5h + 10'),
      ),
    ),
    setFill('fillColor2'),
    fillAndStroke(CALLOUT),
    ...callout,
  ],
  points: '(0.5, 0) (1, 0.5; 0, 12.5) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.5; 0, 12.5)',
}) {}

export class qzShapeMockupiIconGrid extends widget({
  defaults: { gridSize: '4,5' },
  paint: picturePlaces,
  properties: gridRow,
}) {}

/** The search stands before the first page. */
export class qzShapeMockupiHomePageControl extends pageControl([
  stroke('ellipse(0.2r, 0.5h − 0.8r, 1.2r, 1.2r)', 'M(1.15r, 0.5h + 0.25r) L(1.6r, 0.5h + 0.8r)'),
]) {}
export class qzShapeMockupiPageControl extends pageControl(firstDot) {}

/**
 * These 27 entries share the height of the list. With h = 270 each gets 10, so the first is
 * centred at 5, the last at 265, and the text size is 7.5 unless w is smaller.
 */
const LETTERS = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#'];

/** The index at the edge of a list. */
export class qzShapeMockupiAlphaList extends widget({
  defaults: { textColor: '#666666' },
  paint: [
    each(
      ({ lengths: { w, h } }) =>
        LETTERS.map((text, i) => ({
          text,
          y: ((i + 0.5) * h) / LETTERS.length,
          size: Math.min(w, (0.75 * h) / LETTERS.length),
        })),
      font('size', 'textColor'),
      bold,
      write(textOf('text'), '(0.5w, y)'),
    ),
  ],
}) {}

registerFamily('qzgraph.ios', {
  phone: qzShapeMockupiPhone,
  pad: qzShapeMockupiPad,
  bgStriped: qzShapeMockupiBgStriped,
  urlBar: qzShapeMockupiURLBar,
  screenNameBar: qzShapeMockupiScreenNameBar,
  copy: qzShapeMockupiCopy,
  copyArea: qzShapeMockupiCopyArea,
  iconGrid: qzShapeMockupiIconGrid,
  homePageControl: qzShapeMockupiHomePageControl,
  pageControl: qzShapeMockupiPageControl,
  alphaList: qzShapeMockupiAlphaList,
});
