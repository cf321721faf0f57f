/*
 * Draws phone bars: button lists, status bars, the unlock button and progress tracks. The shapes
 * are built from shared steps and step makers, and differ in the lengths and colours they hand in.
 * Colours, line widths and fonts stay set for the steps that follow, so moving a step can recolour
 * later ones. Many sizes are fixed units measured from an edge or from the middle line m, and
 * don't grow with the cell.
 */
import {
  apart,
  BOX,
  bold,
  drawnShape,
  each,
  fade,
  fill,
  fillAndStroke,
  font,
  registerFamily,
  SIDE_POINTS,
  type Step,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  within,
  write,
} from '../../editor/shapes/drawing';
import { coloured, roundFrame, type Segments } from '../mockup/bars';
import { widget } from '../mockup/widget';
import { getWidest, shareHeight } from '../parts/lists';
import { readButtons, segmentedBar, segmentedBarSize, segmentStyle } from '../parts/segmentedBar';
import { filledTo, middle, ownText } from './parts';

/**
 * A colour argument may also name a style value, as 'fillColor2' does in the gradient for selected
 * buttons, so these defaults can be replaced by the cell's style.
 */
const barStyle = { ...segmentStyle, strokeColor2: '#c4c4c4', fillColor2: '#008cff' };
const selected = setGradient('#5D7585', 'fillColor2');

/** The rows of a table, each of which leads to another page. */
const rows: Segments = ({ values, lengths }) =>
  shareHeight(readButtons(values as typeof barStyle), lengths).map(row => ({ ...row, s: values.fontSize }));

export class qzShapeMockupiButtonBar extends widget({
  defaults: { ...barStyle, fontSize: 17 },
  lengths: (values, w, h) => {
    const items = readButtons(values);
    return {
      w: Math.max(w, 5 + getWidest(items, values.fontSize)),
      h: Math.max(h, 1.5 * values.fontSize * items.length),
    };
  },
  paint: [
    ...roundFrame(rows, true, 2.5, selected),
    each(
      coloured(rows),
      font('fontSize', 'color'),
      write(textOf('text'), '(10, y)', 'left'),
      setStroke('strokeColor2'),
      ({ c, lengths }) => c.setStrokeWidth(0.3 * lengths.s),
      stroke('M(w − 20 − 0.5s, y − 0.5s) L(w − 20, y) L(w − 20 − 0.5s, y + 0.5s)'),
    ),
  ],
}) {}

export class qzShapeMockupiHorButtonBar extends widget({
  defaults: barStyle,
  lengths: segmentedBarSize,
  paint: segmentedBar(() => ({}), selected),
}) {}

/**
 * Six bars on a common foot at m + 4.25. They are 1.5 wide and start 2 apart; the first is 2.5
 * high, and each next one is 1 higher, up to 7.5.
 */
const signal = fill(...[0, 1, 2, 3, 4, 5].map(j => `rect(${5 + 2 * j}, m + 4.25 − ${2.5 + j}, 1.5, ${2.5 + j})`));
const BATTERY = `(w − 20, m − 3) (w − 5, m − 3) (w − 5, m − 1) (w − 3.5, m − 1) (w − 3.5, m + 1) (w − 5, m + 1)
  (w − 5, m + 3) (w − 20, m + 3) Z`;
/**
 * The charge is 9 wide in a body of 15 and leaves a margin of 1 to the outline. In statusBar these
 * steps come after the middle part, so they take whatever colours that part has left set.
 */
const battery = [fill('rect(w − 19, m − 2, 9, 4)'), stroke(BATTERY)];

/** What a phone tells at the top of its screen, on the colour of the cell. */
const statusBar = (color: string, ...middlePart: readonly Step[]) =>
  widget({
    lengths: middle,
    paint: [fill(BOX), shadowOff, setFill(color), setStroke(color), signal, ...middlePart, ...battery],
  });

/**
 * The signs are placed from the right edge, the leftmost starting at w − 56.5, so a wider cell
 * only adds room between them and the signal. The battery's outline is stroked last, because the
 * fills before it would cover the inner half of the line.
 */
export class qzShapeMockupiAppBar extends widget({
  lengths: middle,
  paint: [
    fill(BOX),
    shadowOff,
    setFill('#0099ff'),
    signal,
    // A clock
    setFill('#999999'),
    fill('ellipse(w − 56.5, m − 4, 8, 8)'),
    setStroke('#cccccc'),
    stroke('M(w − 52.5, m − 3) L(w − 52.5, m) L(w − 54.5, m)'),
    // The place is known
    setLineWidth(0.5),
    setStroke('#333333'),
    setFill('#990000'),
    fillAndStroke('(w − 45.5, m) (w − 37.5, m − 5) (w − 41.5, m + 4) (w − 42, m + 0.5) Z'),
    // The screen doesn't turn
    setFill('#999999'),
    setStroke('#999999'),
    stroke('M(w − 28.5, m + 3.5) A(3.5, 3.5, 1, 1 → w − 26.5, m + 1)'),
    fillAndStroke('(w − 27.25, m + 0.25) (w − 25.75, m + 0.25) (w − 26.5, m + 1.5) Z'),
    stroke('M(w − 31, m − 0.5) A(1, 1.5, 0, 1 → w − 29, m − 0.5)'),
    fillAndStroke('rect(w − 31.5, m − 0.5, 3, 2)'),
    setGradient('#444444', '#eeeeee'),
    fill(BATTERY),
    setGradient('#E2FFEB', '#008215'),
    fill('rect(w − 20, m − 3, 10, 6)'),
    setStroke('#666666'),
    stroke(BATTERY),
  ],
}) {}

/**
 * Both texts belong to the drawing, so the cell's style can't change them.
 */
export class qzShapeMockupiTopBar extends statusBar(
  '#cccccc',
  font(7.5, '#cccccc'),
  write('CARRIER', '(18, m)', 'left'),
  write('11:15AM', '(0.5w, m)'),
) {}
/**
 * Its signs take the cell's own stroke colour, where the other two bars have a fixed grey.
 */
export class qzShapeMockupiTopBar2 extends statusBar('strokeColor') {}
/**
 * A padlock around the middle of the bar: the arc starts and ends on the upper edge of the body,
 * at m − 1, and rises to m − 4.
 */
export class qzShapeMockupiTopBarLocked extends statusBar(
  '#cccccc',
  stroke('M(0.5w − 2, m − 1) A(2, 3, 0, 1 → 0.5w + 2, m − 1)'),
  fillAndStroke('rect(0.5w − 3, m − 1, 6, 4)'),
) {}

/**
 * Within the inner band, w and h mean the band's own size, w − 20 by 30. The text stands 20.5
 * right of the middle because the knob takes up 12.5 to 52.5 on the left. It is a fixed phrase: a
 * mainText of "open" still shows "slide to unlock".
 */
export class qzShapeMockupiLockButton extends drawnShape({
  // Only an empty text changes what is shown.
  defaults: { mainText: 'slide to unlock' },
  points: SIDE_POINTS,
  lengths: middle,
  paint: [
    shadowOff,
    apart(fade(0.7), setGradient('#70757B', '#4A4F56'), fill(BOX)),
    apart(
      fade(0.8),
      within('10, m − 15, w − 20, 30', setGradient('#1F2933', '#18232D'), fill('roundrect(0, 0, w, h, 7.5)')),
    ),
    setGradient('#E9F3FD', '#ADB7C1'),
    fill('roundrect(12.5, m − 12.5, 40, 25, 5)'),
    apart(
      fade(0.8),
      setLineWidth(0.5),
      setStroke('#aabbbb'),
      setGradient('#AEB7C1', '#667079'),
      fillAndStroke('(20, m − 3.5) (35, m − 3.5) (35, m − 7.5) (45, m) (35, m + 7.5) (35, m + 3.5) (20, m + 3.5) Z'),
      font(12.5, '#cccccc'),
      write(({ values }) => (values.mainText ? 'slide to unlock' : ''), '(0.5w + 20.5, m)'),
    ),
  ],
}) {}

/**
 * Shared by the sliding and progress bars: x is the place on the track that belongs to barPos, and
 * m is half the height.
 */
const track = { barPos: 80 };
const TRACK = 'roundrect(0, m − 2.5, w, 5, 2.5)';
const onTrack = ({ barPos }: typeof track, w: number, h: number) => ({ m: h / 2, x: filledTo(barPos, w) });
const done = setGradient('#96D1FF', '#003377');
const rest = setGradient('#444444', '#ffffff');

/**
 * The filled part ends flat at x. The knob has a radius of 5 around that point and is drawn last,
 * so it hides the edge.
 */
export class qzShapeMockupiSlider extends widget({
  defaults: track,
  lengths: onTrack,
  paint: [
    shadowOff,
    setLineWidth(0.5),
    rest,
    fill(TRACK),
    done,
    fill('M(x, m − 2.5) L(x, m + 2.5) L(2.5, m + 2.5) A(2.5, 2.5, 0, 1 → 2.5, m − 2.5) Z'),
    setStroke('#999999'),
    setGradient('#ffffff', '#444444'),
    fillAndStroke('ellipse(x − 5, m − 5, 10, 10)'),
  ],
}) {}

/** Both ends are round; the right one reaches beyond x. */
const filled = (left: string): Step =>
  fill(`M(x, m − 2.5) A(2.5, 2.5, 0, 1 → x, m + 2.5) L(${left} + 2.5, m + 2.5)
    A(2.5, 2.5, 0, 1 → ${left} + 2.5, m − 2.5) Z`);

/**
 * The track has to be filled before the done part, which lies on top of it and leaves the rest
 * showing.
 */
export class qzShapeMockupiProgressBar extends widget({
  defaults: track,
  lengths: onTrack,
  paint: [shadowOff, rest, fill(TRACK), done, filled('0')],
}) {}

/**
 * Both parts are plain rectangles, so the filled one ends exactly at x, while the progress bar's
 * round end reaches 2.5 further.
 */
export class qzShapeMockupiCloudProgressBar extends widget({
  defaults: track,
  lengths: onTrack,
  paint: [
    shadowOff,
    setFill('#5C6E86'),
    fill('rect(0, m − 2.5, w, 5)'),
    setFill('#8AD155'),
    fill('rect(0, m − 2.5, x, 5)'),
  ],
}) {}

export class qzShapeMockupiDownloadBar extends widget({
  defaults: { ...track, buttonText: '' },
  // The track runs from 0.1w to 0.9w, and x is counted from the same left end d. At w = 200 the
  // track lies between 20 and 180. It stands at 0.65h to leave the upper part to the text.
  lengths: ({ barPos }, w, h) => ({ m: 0.65 * h, d: 0.1 * w, x: filledTo(barPos, 0.8 * w, 0.1 * w) }),
  paint: [
    fill(BOX),
    shadowOff,
    font(8, '#ffffff'),
    bold,
    write(ownText, '(0.5w, 0.2h)'),
    setGradient('#003377', '#96D1FF'),
    fill('roundrect(d, m − 2.5, 0.8w, 5, 2.5)'),
    setGradient('#ffffff', '#aaaaaa'),
    filled('d'),
  ],
}) {}

// The other modules of this folder add to the same family, so a key must be unused in all of them.
registerFamily('qzgraph.ios', {
  buttonBar: qzShapeMockupiButtonBar,
  horButtonBar: qzShapeMockupiHorButtonBar,
  appBar: qzShapeMockupiAppBar,
  topBar: qzShapeMockupiTopBar,
  topBar2: qzShapeMockupiTopBar2,
  topBarLocked: qzShapeMockupiTopBarLocked,
  lockButton: qzShapeMockupiLockButton,
  slider: qzShapeMockupiSlider,
  progressBar: qzShapeMockupiProgressBar,
  cloudProgressBar: qzShapeMockupiCloudProgressBar,
  downloadBar: qzShapeMockupiDownloadBar,
});
