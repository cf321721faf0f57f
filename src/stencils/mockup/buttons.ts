/*
 * Draws the mockup buttons, button bars and on/off switch and registers them, with some plain
 * outlines from the shared blocks, as one family. The two text buttons share `outline`, `points`
 * and `properties`, so a new style needs a case in the first and the last, and in `points` too if
 * its edge differs. The bars pass `roundBar` a function that yields segments, while their
 * `lengths` first make the cell large enough for the texts.
 */
import {
  bold,
  choices,
  choose,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  type Pen,
  registerFamily,
  roundBox,
  SIDE_POINTS,
  type Step,
  setFill,
  shadowOff,
  textOf,
  when,
  write,
} from '../../editor/shapes/drawing';
import { bottomButton, leftButton, rightButton, topButton } from '../parts/blocks';
import { getWidest, readItems, shareHeight, split } from '../parts/lists';
import { barSize, barStyle, horizontal, roundBar, type Segments } from './bars';
import { widget } from './widget';

const round = fillAndStrokeRound(10);

/**
 * The body comes before `shadowOff`, so the texts painted after these steps cast no shadow.
 */
const outline: readonly Step[] = [
  choose('buttonStyle', {
    round: [round],
    // The right end of a chevron is a blunt point.
    chevron: [
      fillAndStroke(`M(0, 0.1h) A(0.0372w, 0.1111h, 0, 0, 1 → 0.0334w, 0) L(0.768w, 0)
        A(0.0722w, 0.216h, 0, 0, 1 → 0.8014w, 0.0399h) L(0.99w, 0.4585h) A(0.09w, 0.1h, 0, 0, 1 → 0.99w, 0.5415h)
        L(0.8014w, 0.9568h) A(0.0722w, 0.216h, 0, 0, 1 → 0.768w, h) L(0.0334w, h)
        A(0.0372w, 0.1111h, 0, 0, 1 → 0, 0.9h) Z`),
    ],
  }),
  shadowOff,
];
/**
 * Points must lie on the drawn edge: the chevron has a single one on the right, at its tip. A
 * style other than `chevron` gets the points of a plain box.
 */
const points = (_: unknown, { buttonStyle }: { buttonStyle: string }): string =>
  buttonStyle === 'chevron'
    ? '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.5) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.75) (0, 0.5) (0, 0.25)'
    : SIDE_POINTS;
const properties = { buttonStyle: choices('Style', { round: 'Round', chevron: 'Chevron' }) };

export class qzShapeMockupButton extends widget({
  defaults: { mainText: 'Main Text', textColor: '#666666', textSize: 17, buttonStyle: 'round' },
  paint: [...outline, font('textSize', 'textColor'), write(textOf('mainText'), '(0.5w, 0.5h)')],
  points,
  properties,
}) {}

export class qzShapeMockupMultiButton extends widget({
  defaults: { mainText: 'Main Text', subText: 'Sub Text', textColor: '#666666', textSize: 17, buttonStyle: 'round' },
  paint: [
    ...outline,
    bold,
    font('textSize', 'textColor'),
    write(textOf('mainText'), '(0.5w, 0.4h)'),
    font('textSize', 'textColor', 1 / 1.4),
    write(textOf('subText'), '(0.5w, 0.7h)'),
  ],
  points,
  properties,
}) {}

export class qzShapeMockupHorButtonBar extends widget({
  defaults: barStyle,
  lengths: barSize(),
  paint: roundBar(horizontal(), false),
}) {}

const upright: Segments = ({ values, lengths }) => shareHeight(readItems(values.mainText), lengths);

export class qzShapeMockupVerButtonBar extends widget({
  defaults: barStyle,
  // Texts stand above each other here, so the widest sets the width and their number the height:
  // three items of size 17 need 3 · 25.5 = 76.5.
  lengths: ({ mainText, textSize }, w, h) => {
    const items = readItems(mainText);
    return { w: Math.max(w, getWidest(items, textSize) + 10), h: Math.max(h, 1.5 * textSize * items.length) };
  },
  paint: roundBar(upright, true),
}) {}

/**
 * The order matters: a state's place here is also the place of its text and colour in the comma
 * lists that `knob` splits.
 */
const states = ['on', 'off'];
const isSwitchedOn = ({ values }: Pen): boolean => values.buttonState === 'on';

/**
 * The knob with its text; the lists of texts and colours have one item for each state. A state that isn't known has no
 * text.
 */
const knob = (left: string, right: string, middle: string, state: 0 | 1): readonly Step[] => [
  fillAndStroke(roundBox(left, '0', right, 'h', 'r')),
  bold,
  pen => font('textSize', split(pen.values.textColor)[state] ?? '#666666')(pen),
  write(({ values }) => (values.buttonState === states[state] ? split(values.mainText)[state] : ''), middle),
];

export class qzShapeMockupOnOffButton extends widget({
  defaults: {
    buttonState: 'on',
    fillColor2: '#008cff',
    textColor: '#ffffff,#999999',
    mainText: 'ON,OFF',
    textSize: 17,
  },
  // Half the knob's width is 0.375w and half its height 0.5h, so the corners can't overlap in a
  // small cell: 40 by 16 gives min(10, 15, 8) = 8.
  lengths: (_, w, h) => ({ r: Math.min(10, 0.375 * w, 0.5 * h) }),
  paint: [
    round,
    shadowOff,
    when(isSwitchedOn, setFill('fillColor2'), ...knob('0', '0.75w', '(0.375w, 0.5h)', 0)),
    when(pen => !isSwitchedOn(pen), ...knob('0.25w', 'w', '(0.625w, 0.5h)', 1)),
  ],
  properties: { buttonState: choices('State', { on: 'On', off: 'Off' }), textColor: 'Text Colors' },
}) {}

export class qzShapeMockupTopButton extends topButton() {}
export class qzShapeMockupBottomButton extends bottomButton() {}
export class qzShapeMockupRightButton extends rightButton() {}
export class qzShapeMockupLeftButton extends leftButton() {}

registerFamily('qzgraph.mockup.buttons', {
  button: qzShapeMockupButton,
  multiButton: qzShapeMockupMultiButton,
  horButtonBar: qzShapeMockupHorButtonBar,
  verButtonBar: qzShapeMockupVerButtonBar,
  onOffButton: qzShapeMockupOnOffButton,
  topButton: qzShapeMockupTopButton,
  bottomButton: qzShapeMockupBottomButton,
  rightButton: qzShapeMockupRightButton,
  leftButton: qzShapeMockupLeftButton,
});
