/*
 * Draws three mockups: a plain window, an alert box and a browser window. Each hands default style
 * values, a function for its lengths and a list of paint steps to `widget`, and the lists share
 * the steps declared first. Outside `apart`, a stroke colour holds for the steps after it, so
 * order matters: the other buttons are painted before the close button changes the colour, and the
 * browser window paints its close button last.
 */
import {
  apart,
  BOX,
  each,
  fillAndStroke,
  font,
  roundBox,
  type Step,
  setStroke,
  shadowOff,
  stroke,
  textOf,
  write,
} from '../../editor/shapes/drawing';
import { split } from '../parts/lists';
import { widget } from './widget';

const colors = { strokeColor2: '#008cff', strokeColor3: '#c4c4c4' };
const title = { mainText: 'Window Title', textColor: '#666666', textSize: 17 };

const frame: readonly Step[] = [fillAndStroke(BOX), shadowOff];

/**
 * At the least width of 90, which the plain window allows, these circles span 15 to 35 and 40 to
 * 60, and the close button 65 to 85.
 */
const otherButtons = stroke('ellipse(w − 75, 5, 20, 20) ellipse(w − 50, 5, 20, 20)');
const closeButton: readonly Step[] = [setStroke('strokeColor2'), stroke('ellipse(w − 25, 5, 20, 20)')];

const titleBar: readonly Step[] = [
  ...closeButton,
  setStroke('strokeColor3'),
  stroke('M(0, 30) L(w, 30)'),
  font('textSize', 'textColor'),
  write(textOf('mainText'), '(10, 15)', 'left'),
];

/**
 * The style values aren't read, so the alert box can pass null for them. With `atLeast(90, 30)` a
 * cell of 60 × 50 is measured as 90 × 50.
 */
const atLeast = (width: number, height: number) => (_: unknown, w: number, h: number) => ({
  w: Math.max(w, width),
  h: Math.max(h, height),
});

export class qzShapeMockupWindow extends widget({
  defaults: { ...colors, ...title },
  lengths: atLeast(90, 30),
  paint: [...frame, otherButtons, ...titleBar],
}) {}

/** A message with a line of buttons, all of the same width; an empty text leaves a gap. */
export class qzShapeMockupAlertBox extends widget({
  defaults: { ...colors, ...title, subText: 'Sub Text', buttonText: 'OK,Cancel' },
  lengths: ({ textSize }, w, h) => ({ ...atLeast(90, 75)(null, w, h), b: 1.5 * textSize }),
  paint: [
    ...frame,
    ...titleBar,
    each(
      ({ values, lengths: { w } }) => {
        const texts = split(values.buttonText);
        // There is a gap of 10 before each button and after the last: two buttons at w = 200 are
        // (200 − 30) / 2 = 85 wide and start at 10 and 105.
        const width = (w - 10 * (texts.length + 1)) / texts.length;
        // An empty text is dropped only after i and the width have counted it, so the buttons
        // behind it keep their places.
        return texts.flatMap((text, i) => (text ? { text, left: 10 + i * (width + 10), width } : []));
      },
      stroke('rect(left, h − 10 − b, width, b)'),
      write(textOf('text'), '(left + width/2, h − 10 − b/2)'),
    ),
    each(
      ({ values, lengths: { b } }) => split(values.subText).map((text, i) => ({ text, y: 30 + b * (i + 0.5) })),
      write(textOf('text'), '(0.5w, y)'),
    ),
  ],
}) {}

/** A sheet of paper, the sign of a page. */
const page = (left: string, top: string): string =>
  `M(${left}, ${top}) L(${left} + 9, ${top}) L(${left} + 14, ${top} + 5) L(${left} + 14, ${top} + 18)
    L(${left}, ${top} + 18) Z M(${left} + 9, ${top}) L(${left} + 9, ${top} + 5) L(${left} + 14, ${top} + 5)`;

/** A window with a tab and an address. Its texts are cells of their own. */
export class qzShapeMockupBrowserWindow extends widget({
  defaults: colors,
  lengths: atLeast(260, 110),
  paint: [
    ...frame,
    otherButtons,
    apart(
      setStroke('strokeColor3'),
      stroke(
        // The tab in front of the bar below it
        'M(0, 40) L(30, 40) L(30, 15) A(5, 5, 0, 0, 1 → 35, 10) L(170, 10) A(5, 5, 0, 0, 1 → 175, 15) L(175, 40) L(w, 40)',
        'M(0, 110) L(w, 110)',
        roundBox('100', '57', 'w − 40', '89', '5'),
      ),
    ),
    stroke(
      page('39', '16'),
      page('109', '64'),
      // Back, forward and reload
      'M(27, 73) L(11, 73) M(18, 66) L(11, 73) L(18, 80) M(38, 73) L(54, 73) M(47, 66) L(54, 73) L(47, 80)',
      'M(84, 68) A(8, 8, 0, 1, 0 → 85, 75) M(85, 62) L(84, 68) L(78, 68)',
      // The menu
      'M(w − 28, 67) L(w − 12, 67) M(w − 28, 73) L(w − 12, 73) M(w − 28, 79) L(w − 12, 79)',
    ),
    ...closeButton,
  ],
}) {}
