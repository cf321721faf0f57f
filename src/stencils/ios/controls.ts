/*
 * Draws phone buttons, input fields, option lists, the on/off switch and message boxes. Small
 * makers take what differs, such as an outline, a sign or the places of buttons, and return the
 * widget that a class extends. Bodies are painted before shadowOff and texts after it, so the
 * letters cast no shadow. Texts come from the cell through ownText, or by their place in a list
 * through item.
 */
import {
  apart,
  BOX,
  choices,
  fade,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  type Pen,
  registerFamily,
  roundBox,
  SIDE_POINTS,
  type Step,
  setFill,
  setGradient,
  setLineWidth,
  setStroke,
  shadowOff,
  stroke,
  when,
  write,
} from '../../editor/shapes/drawing';
import { widget } from '../mockup/widget';
import { bottomButton, topButton } from '../parts/blocks';
import { CHECKBOX, dot, options, RADIO_BUTTON, tick } from '../parts/options';
import { knobPlace } from '../parts/phone';
import { item, middle, ownText, shaded, TITLE_BAND, titleBand } from './parts';

/**
 * The two text steps below read fontSize and textColor2, so a widget using them needs both values.
 * A widget that spreads label can replace parts of it, as the text input does with its colour.
 */
const label = { buttonText: 'Main Text', textColor2: '#666666' };
const centered: readonly Step[] = [font('fontSize', 'textColor2'), write(ownText, '(0.5w, 0.5h)')];
const atStart: readonly Step[] = [font('fontSize', 'textColor2'), write(ownText, '(5, 0.5h)', 'left')];

/**
 * The outline is only filled, so these buttons have no border. The points are a parameter because
 * an outline with a tip can't use the ones for straight sides.
 */
const button = (fontSize: number, outline: string, points = SIDE_POINTS) =>
  widget({
    defaults: { ...label, fontSize, fillColor2: 'none' },
    lengths: middle,
    paint: [shaded, fill(outline), shadowOff, ...centered],
    points,
  });

export class qzShapeMockupiButton extends button(8.5, 'roundrect(0, 0, w, h, 2.5)') {}
/**
 * The left side narrows to a tip at half the height, rounded by a short arc 1.5 high. That side
 * therefore has one connection point instead of three.
 */
export class qzShapeMockupiButtonBack extends button(
  17,
  `M(w, 2.5) A(2.5, 2.5, 0, 0 → w − 2.5, 0) L(10, 0) L(0.87, m − 0.75) A(2.5, 2.5, 0, 0 → 0.87, m + 0.75) L(10, h)
    L(w − 2.5, h) A(2.5, 2.5, 0, 0 → w, h − 2.5) Z`,
  '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.25) (1, 0.5) (1, 0.75) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.5)',
) {}
/**
 * The mirror image of the back button: each x becomes its distance from the right edge, and the
 * arcs turn the other way, since mirroring reverses their direction.
 */
export class qzShapeMockupiButtonForward extends button(
  17,
  `M(0, 2.5) A(2.5, 2.5, 0, 1 → 2.5, 0) L(w − 10, 0) L(w − 0.87, m − 0.75) A(2.5, 2.5, 0, 1 → w − 0.87, m + 0.75)
    L(w − 10, h) L(2.5, h) A(2.5, 2.5, 0, 1 → 0, h − 2.5) Z`,
  '(0.25, 0) (0.5, 0) (0.75, 0) (1, 0.5) (0.75, 1) (0.5, 1) (0.25, 1) (0, 0.75) (0, 0.5) (0, 0.25)',
) {}

/**
 * The triangles are centred in the two halves, at 0.25w and 0.75w. The left one points up and the
 * right one down.
 */
export class qzShapeMockupiPrevNextButton extends widget({
  defaults: { fillColor2: 'none', fillColor3: '#ffffff' },
  paint: [
    shaded,
    fill('roundrect(0, 0, w, h, 5)'),
    stroke('M(0.5w, 0) L(0.5w, h)'),
    shadowOff,
    setFill('fillColor3'),
    fill('(0.25w, 0.25h) (0.35w, 0.75h) (0.15w, 0.75h) Z (0.75w, 0.75h) (0.85w, 0.25h) (0.65w, 0.25h) Z'),
  ],
}) {}

export class qzShapeMockupiTextInput extends widget({
  defaults: { ...label, textColor2: '#000000', fontSize: 8 },
  paint: [fillAndStrokeRound(2.5), shadowOff, ...atStart],
}) {}

/**
 * The field is painted in the cell's plain fill before shaded changes it, so the shading reaches
 * only the button, which is 15 wide and repeats the field's corner radius of 2.5. The arrow is
 * centred in it at w − 7.5 and keeps its distance of 5 from the top at any height.
 */
export class qzShapeMockupiComboBox extends widget({
  defaults: { ...label, fontSize: 8.5, fillColor2: 'none' },
  paint: [
    fillAndStrokeRound(2.5),
    shadowOff,
    shaded,
    fillAndStroke(`M(w − 15, 0) L(w − 2.5, 0) A(2.5, 2.5, 0, 1 → w, 2.5) L(w, h − 2.5) A(2.5, 2.5, 0, 1 → w − 2.5, h)
      L(w − 15, h) Z`),
    setFill('#ffffff'),
    fill('(w − 11, 5) (w − 7.5, 10) (w − 4, 5) Z'),
    ...atStart,
  ],
}) {}

/**
 * The two conditions in list are opposites, so each sign gets exactly one gradient. The mark is
 * drawn after the sign, which would otherwise cover it.
 */
const isMarked = ({ values }: Pen): boolean => values.isMarked;

/** Signs with a shade of their own where they are marked. */
const list = (sign: string, ...mark: readonly Step[]) =>
  options(
    { textColor2: '#666666' },
    'textColor2',
    [],
    setStroke('#000000'),
    when(isMarked, setGradient('#aaaaaa', '#666666')),
    when(pen => !isMarked(pen), setGradient('#eeeeee', '#cccccc')),
    fillAndStroke(sign),
    when(isMarked, setStroke('#333333'), setFill('#333333'), ...mark),
  );

export class qzShapeMockupiRadioGroup extends list(RADIO_BUTTON, dot) {}
export class qzShapeMockupiCheckboxGroup extends list(CHECKBOX, tick) {}

/** A ticked box alone, for lists of cells. */
export class qzShapeMockupiCheckbox extends widget({
  paint: [fillAndStroke(BOX), shadowOff, stroke('M(0.25w, 0.5h) L(0.5w, 0.75h) L(0.75w, 0.25h)')],
}) {}

/** The text of a button: its state, unless the style has another text. */
const stateText = ({ shape, values }: Pen): string => shape.style?.mainText ?? values.buttonState.toUpperCase();

/**
 * Draws nothing unless buttonState is exactly this value. Any state other than on and off leaves
 * just the knob, without body or text.
 */
const state = (value: string, text: string, from: string, to: string): Step =>
  when(
    ({ values }) => values.buttonState === value,
    setGradient(from, to),
    fillAndStroke('roundrect(0, 0, w, h, 0.5h)'),
    shadowOff,
    write(stateText, text),
  );

/**
 * The text is read from the cell's own style, because the empty default of mainText would hide the
 * state. An empty text in the style counts as a text, so nothing is written. The text moves 0.4h
 * away from the middle: with h = 20, 8 to the left for on and 8 to the right for off.
 */
export class qzShapeMockupiOnOffButton extends widget({
  defaults: { buttonState: 'on', mainText: '' },
  lengths: knobPlace,
  paint: [
    font(8.5, '#ffffff'),
    state('on', '(0.5w − 0.4h, 0.5h)', '#E2FFEB', '#008215'),
    state('off', '(0.5w + 0.4h, 0.5h)', '#cc9999', '#881100'),
    setGradient('#ffffff', '#888888'),
    fillAndStroke('ellipse(knob, 0.5h − 0.5d, d, d)'),
  ],
  properties: { buttonState: choices('State', { on: 'On', off: 'Off' }) },
}) {}

/**
 * Used for both the title band and the buttons of a message box.
 */
const titleShade = setGradient('#497198', '#c5cee1');

/** A shining box with a title, buttons at its bottom and two lines of text; the texts are items of one list. */
const message = (...buttons: readonly (readonly [left: string, width: string, middle: string])[]) =>
  widget({
    defaults: { buttonText: 'Main Text' },
    // With n buttons, item 0 is the title, items 1 to n are the buttons and the next two are the
    // lines of text. The buttons are written first, so "Title,No,Yes,First" is painted as No, Yes,
    // Title, First. Items that the list lacks show no text, as with the single default item.
    lengths: (_, w, h) => titleBand(7.5, w, h),
    paint: [
      fill(roundBox('0', '0', 'w', 'h', 'r')),
      shadowOff,
      apart(fade(0.5), setStroke('#497198'), titleShade, fillAndStroke(TITLE_BAND)),
      apart(
        fade(0.8),
        setLineWidth(1),
        setStroke('#ffffff'),
        stroke(roundBox('0', '0', 'w', 'h', 'r')),
        titleShade,
        ...buttons.map(([left, width]) => fillAndStroke(`roundrect(${left}, h − 25, ${width}, 20, 2.5)`)),
      ),
      fade(0.9),
      font(8.5, '#ffffff'),
      ...buttons.map(([, , middle], i) => write(item(i + 1), `(${middle}, h − 15)`)),
      font(9.5, '#ffffff'),
      write(item(0), '(0.5w, 0.15h)'),
      font(8, '#ffffff'),
      write(item(buttons.length + 1), '(0.5w, 0.4h)'),
      write(item(buttons.length + 2), '(0.5w, 0.55h)'),
    ],
  });

export class qzShapeMockupiAlertBox extends message(['5', 'w − 10', '0.5w']) {}
/**
 * At w = 200 the buttons span 5 to 95 and 102.5 to 192.5. The third entry places the text and
 * isn't worked out from the other two, so it must be changed along with them.
 */
export class qzShapeMockupiDialogBox extends message(
  ['5', '0.5w − 10', '0.25w'],
  ['0.5w + 2.5', '0.5w − 10', '0.75w'],
) {}

export class qzShapeIosTopButton extends topButton() {}
export class qzShapeIosBottomButton extends bottomButton() {}

/**
 * The band's faded colours are set inside apart, so the last outline is again drawn in the cell's
 * stroke colour.
 */
export class qzShapeMockupFancyRRect extends widget({
  defaults: { rSize: 10 },
  // The radius drops its fraction, so 10.9 counts as 10.
  lengths: ({ rSize }, w, h) => titleBand(Math.trunc(rSize), w, h),
  paint: [
    fillAndStroke(roundBox('0', '0', 'w', 'h', 'r')),
    shadowOff,
    apart(fade(0.3), setStroke('fillColor'), setGradient('fillColor', '#ffffff'), fillAndStroke(TITLE_BAND)),
    fade(0.8),
    setLineWidth(1),
    stroke(roundBox('0', '0', 'w', 'h', 'r')),
  ],
  properties: { rSize: { dispName: 'Arc Size', min: 0 } },
}) {}

registerFamily('qzgraph.ios', {
  button: qzShapeMockupiButton,
  buttonBack: qzShapeMockupiButtonBack,
  buttonForward: qzShapeMockupiButtonForward,
  prevNextButton: qzShapeMockupiPrevNextButton,
  textInput: qzShapeMockupiTextInput,
  comboBox: qzShapeMockupiComboBox,
  radioGroup: qzShapeMockupiRadioGroup,
  checkboxGroup: qzShapeMockupiCheckboxGroup,
  checkbox: qzShapeMockupiCheckbox,
  onOffButton: qzShapeMockupiOnOffButton,
  alertBox: qzShapeMockupiAlertBox,
  dialogBox: qzShapeMockupiDialogBox,
  topButton: qzShapeIosTopButton,
  bottomButton: qzShapeIosBottomButton,
  fancyRRect: qzShapeMockupFancyRRect,
});
