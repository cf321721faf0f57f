/*
 * Draws the controls of mockup forms, from check boxes and sliders to whole sign-in and mail
 * forms, and registers them in one family with the calendar and the wedge bar from neighbouring
 * modules. Typically `lengths` turns the style into measures, then the paint steps run in order:
 * the body, `shadowOff`, and the signs and texts with the colours set just before them. Lists of
 * texts and colours are single strings, taken apart once for the size and again for painting, so
 * both passes have to read them alike.
 */
import {
  apart,
  BOX,
  bold,
  choices,
  choose,
  clamp,
  each,
  fill,
  fillAndStroke,
  fillAndStrokeRound,
  font,
  getTextWidth,
  isOn,
  type Pen,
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
import { getWidest, readItems, split } from '../parts/lists';
import { barSize, barStyle, barTexts, horizontal, squareBar } from './bars';
import { qzShapeMockupCalendar } from './calendar';
import { spinnerButtons, spinnerTexts } from './spinner';
import { qzShapeMockupWedgeBar } from './tabs';
import { widget } from './widget';

const text = { textColor: '#666666', textSize: 17 };
const frame = fillAndStroke(BOX);

const isMarked = ({ values }: Pen): boolean => values.isMarked;

/** A list of options with a box each; the boxes keep their size when the rows move apart. */
const options = (box: Step, mark: Step) => {
  // A row is never lower than 15, the side of a box, so boxes can't overlap: size 17 gives 25.5,
  // while size 8 gives 15 instead of 12.
  const getRow = (textSize: number): number => Math.max(1.5 * textSize, 15);
  return widget({
    defaults: { mainText: 'Option 1', textSize: 17, textColor: '#666666,#008cff' },
    // The 35 covers the 32.5 at which the texts start, behind the box, and 2.5 of space on the
    // right.
    lengths: ({ mainText, textSize }, w, h) => {
      const items = readItems(mainText);
      return { w: Math.max(w, 35 + getWidest(items, textSize)), h: Math.max(h, items.length * getRow(textSize)) };
    },
    paint: [
      frame,
      shadowOff,
      each(
        ({ values, lengths: { h } }) => {
          // Rows share the whole height, however tall the cell is, and `y` is the middle of a row:
          // two items in a height of 100 stand at 25 and 75.
          const items = readItems(values.mainText);
          // The first colour is for plain items and the second for marked ones; a list with one
          // colour uses it for both.
          const [color, markedColor = color] = split(values.textColor);
          return items.map((item, i) => ({
            ...item,
            y: ((i + 0.5) * h) / items.length,
            color: item.isMarked ? markedColor : color,
          }));
        },
        font('textSize', 'color'),
        write(textOf('text'), '(32.5, y)', 'left'),
        setStroke('#999999'),
        within(
          '7.5, y − 7.5, 15, 15',
          when(isMarked, setGradient('#aaaaaa', '#666666')),
          when(pen => !isMarked(pen), setGradient('#eeeeee', '#cccccc')),
          box,
          when(isMarked, setStroke('#333333'), setFill('#333333'), mark),
        ),
      ),
    ],
    properties: { textColor: 'Text Colors' },
  });
};
/**
 * Given in fractions, so the same step fills the whole cell of a single check box and the small
 * square that `within` sets up for a row of options.
 */
const tick = stroke('M(0.25w, 0.5h) L(0.5w, 0.75h) L(0.75w, 0.25h)');

export class qzShapeMockupCheckboxGroup extends options(frame, tick) {}
/**
 * Nothing here limits the marks to one: a dot is drawn for whichever items the list marks. It is
 * filled with the dark colour set just before the mark.
 */
export class qzShapeMockupRadioGroup extends options(
  fillAndStroke('ellipse(0, 0, w, h)'),
  fillAndStroke('ellipse(0.25w, 0.25h, 0.5w, 0.5h)'),
) {}

/** A ticked box alone, for lists of cells. */
export class qzShapeMockupCheckbox extends widget({ paint: [frame, shadowOff, tick] }) {}

const pickerFrame = 'roundrect(0, 0, w, h, 0.05w, 0.05h)';

/**
 * The white corner with the arrow is painted over the swatch and reaches the edge of the frame, so
 * the frame is stroked once more at the end. The corner's arc has the same radii, 0.05w and 0.05h,
 * as the frame and doesn't stick out of it.
 */
export class qzShapeMockupColorPicker extends widget({
  defaults: { chosenColor: '#aaddff' },
  paint: [
    setStroke('#999999'),
    fillAndStroke(pickerFrame),
    shadowOff,
    setFill('chosenColor'),
    fill('rect(0.1w, 0.1h, 0.8w, 0.8h)'),
    setFill('#ffffff'),
    fill('M(0.75w, 0.75h) L(0.75w, h) L(0.95w, h) A(0.05w, 0.05h, 0, 0, 0 → w, 0.95h) L(w, 0.75h) Z'),
    setFill('#999999'),
    fill('(0.77w, 0.77h) (0.875w, 0.98h) (0.98w, 0.77h) Z'),
    stroke(pickerFrame),
  ],
  properties: { chosenColor: { dispName: 'Current Color', type: 'color' } },
}) {}

/**
 * Needs `textSize`, `textColor` and `mainText` among the defaults of the widget, which spreading
 * `text` and adding a main text provides.
 */
const textAtStart: readonly Step[] = [font('textSize', 'textColor'), write(textOf('mainText'), '(5, 0.5h)', 'left')];

/**
 * The button takes the last 30 of the width. Its right corners repeat the radius 5 of the frame,
 * while the left ones are square because they lie inside it. The fill is set again after the
 * gradient, or the arrow would vanish into it; from 8 to 22 the arrow is centred in the 30.
 */
export class qzShapeMockupComboBox extends widget({
  defaults: { ...text, mainText: 'Main Text', fillColor: '#ffffff', fillColor2: '#008cff' },
  paint: [
    fillAndStrokeRound(5),
    shadowOff,
    within(
      'w − 30, 0, 30, h',
      setGradient('fillColor', 'fillColor2'),
      fillAndStroke('M(0, 0) L(w − 5, 0) A(5, 5, 0, 0, 1 → w, 5) L(w, h − 5) A(5, 5, 0, 0, 1 → w − 5, h) L(0, h) Z'),
      setFill('#ffffff'),
      fill('(8, 0.5h − 5) (15, 0.5h + 5) (22, 0.5h − 5) Z'),
    ),
    ...textAtStart,
  ],
}) {}

/**
 * The layout is looked up twice, since the font has to be set between the arrows and the text. A
 * new layout therefore needs an entry in both imported tables and in the choices below. The arrows
 * take the colour of the lines as their fill.
 */
export class qzShapeMockupSpinner extends widget({
  defaults: { ...text, mainText: '100', spinLayout: 'right' },
  paint: [
    fillAndStrokeRound(5),
    shadowOff,
    setFill('strokeColor'),
    choose('spinLayout', spinnerButtons),
    font('textSize', 'textColor'),
    choose('spinLayout', spinnerTexts),
  ],
  properties: {
    spinLayout: choices('Buttons', {
      right: 'Right',
      left: 'Left',
      top: 'Top',
      bottom: 'Bottom',
      vertical: 'Vertical',
      horizontal: 'Horizontal',
    }),
  },
}) {}

/**
 * `barSize` and `horizontal` both use their default spacing here. Passing one to either means
 * passing it to both, or the texts may no longer fit the width that was reserved.
 */
export class qzShapeMockupMenuBar extends widget({
  defaults: { ...barStyle, mainText: '+Menu 1, Menu 2, Menu 3' },
  lengths: barSize(),
  paint: [...squareBar(horizontal()), barTexts(horizontal())],
}) {}

export class qzShapeMockupHorSlider extends widget({
  defaults: {
    sliderStyle: 'basic',
    sliderPos: 20,
    handleStyle: 'circle',
    fillColor2: '#ddeeff',
  },
  // Positions outside 0 to 100 are clamped. `p` ends the plain line and runs over the full width,
  // `x` is the middle of the handle and stays 5 away from the ends, and `filled` is the width of
  // the wide bar. A width of 210 at 20 % gives 42, 45 and 50: the bar ends 5 behind the handle's
  // middle. It is at least 10 wide, enough for two round ends of radius 5.
  lengths: ({ sliderPos }, w) => {
    const part = clamp(sliderPos, 0, 100) / 100;
    return { p: w * part, x: 5 + (w - 10) * part, filled: 10 + Math.max(0, w - 10) * part };
  },
  paint: [
    choose('sliderStyle', {
      basic: [
        stroke('M(0, 0.5h) L(w, 0.5h)'),
        shadowOff,
        apart(setStroke('fillColor2'), stroke('M(0, 0.5h) L(p, 0.5h)')),
      ],
      fancy: [
        fillAndStroke('roundrect(0, 0.5h − 5, w, 10, 5)'),
        shadowOff,
        apart(setFill('fillColor2'), fillAndStroke('roundrect(0, 0.5h − 5, filled, 10, 5)')),
      ],
    }),
    choose('handleStyle', {
      circle: [fillAndStroke('ellipse(x − 10, 0.5h − 10, 20, 20)')],
      triangle: [fillAndStroke('(x − 10, 0.5h + 10) (x, 0.5h − 10) (x + 10, 0.5h + 10) Z')],
      handle: [fillAndStroke('(x − 7, 0.5h + 10) (x − 7, 0.5h) (x, 0.5h − 10) (x + 7, 0.5h) (x + 7, 0.5h + 10) Z')],
    }),
  ],
  properties: {
    sliderPos: { dispName: 'Position, %', min: 0, max: 100 },
    sliderStyle: choices('Style', { basic: 'Basic', fancy: 'Wide' }),
    handleStyle: choices('Handle', { circle: 'Circle', triangle: 'Triangle', handle: 'Pointer' }),
  },
}) {}

/**
 * The rows come first because the fill of a selected one spans the full width; the line below the
 * title and the outline are stroked over it afterwards.
 */
export class qzShapeMockupListBox extends widget({
  defaults: {
    textSize: 17,
    mainText: 'Window Title',
    subText: 'Sub Text',
    selectedColor: '#ddeeff',
    textColor: '#666666,#008cff',
  },
  // The title takes a fixed 30 and a row 1.5 times the text size, so three entries of size 17 need
  // 30 + 76.5 = 106.5. Rows keep this height in a taller cell and leave the rest empty below.
  lengths: ({ subText, textSize }, _w, h) => {
    const b = 1.5 * textSize;
    return { b, h: Math.max(h, 30 + b * split(subText).length) };
  },
  paint: [
    frame,
    shadowOff,
    each(
      ({ values, lengths: { b } }) => {
        // Rows take the first colour of the list and the title the last, so a list with a single
        // colour serves both.
        const [color] = split(values.textColor);
        return readItems(values.subText).map((item, i) => ({ ...item, color, top: 30 + i * b }));
      },
      when(({ values }) => values.isSelected, setFill('selectedColor'), fill('rect(0, top, w, b)')),
      font('textSize', 'color'),
      write(textOf('text'), '(10, top + b/2)', 'left'),
    ),
    stroke('M(0, 30) L(w, 30)', BOX),
    each(
      ({ values }) => [{ color: split(values.textColor).at(-1) }],
      font('textSize', 'color'),
      write(textOf('mainText'), '(10, 15)', 'left'),
    ),
  ],
  properties: { textColor: 'Text Colors', selectedColor: { dispName: 'Selection Color', type: 'color' } },
}) {}

/**
 * The stars are merely the default text: whatever the main text holds is written as it stands.
 */
export class qzShapeMockupPwField extends widget({
  defaults: { ...text, mainText: '******' },
  paint: [frame, shadowOff, ...textAtStart],
}) {}

export class qzShapeMockupSearchBox extends widget({
  defaults: { ...text, mainText: 'Search', strokeColor2: '#008cff' },
  paint: [
    frame,
    shadowOff,
    ...textAtStart,
    setStroke('strokeColor2'),
    stroke('ellipse(w − 15, 0.5h − 8, 10, 10)', 'M(w − 19, 0.5h + 9) L(w − 13, 0.5h + 1)'),
  ],
}) {}

/**
 * No part here is a body, so the shadow goes off before anything is drawn. The dots are 4 wide,
 * with their middles at 0.5w − 15, 0.5w and 0.5w + 15.
 */
export class qzShapeMockupSplitter extends widget({
  defaults: { strokeColor: '#999999' },
  paint: [
    shadowOff,
    stroke('M(0, 0.5h − 5) L(w, 0.5h − 5) M(w, 0.5h + 5) L(0, 0.5h + 5)'),
    setFill('strokeColor'),
    fillAndStroke(
      'ellipse(0.5w − 17, 0.5h − 2, 4, 4) ellipse(0.5w − 2, 0.5h − 2, 4, 4) ellipse(0.5w + 13, 0.5h − 2, 4, 4)',
    ),
  ],
}) {}

/** Writes an item of the list of texts. */
const item = (index: number, place: string, ...align: [('left' | 'center' | 'right')?, ('middle' | 'bottom')?]): Step =>
  write(({ values }) => split(values.mainText)[index], place, ...align);

/**
 * Texts are found by their place in the list, so a new one belongs at the end, or the numbers
 * given to `item` have to move along. Place 5, the link, is written out of turn because it has its
 * own colour, and the line width goes back to 1 before it is underlined.
 */
export class qzShapeMockupSignIn extends widget({
  defaults: {
    mainText: 'Sign In,User Name:,johndoe,Password:,********,Forgot Password?,New User,SIGN IN,SIGN UP',
    textColor: '#666666',
    textColor2: '#ffffff',
    textSize: 12,
    textSize2: 15,
    strokeColor2: '#ddeeff',
    fillColor2: '#66bbff',
  },
  // The width of the link's text, which becomes the length of its underline. It is measured with
  // the size the link is written in; a list too short to have a link counts as an empty text.
  lengths: ({ mainText, textSize }) => ({ link: getTextWidth(split(mainText)[5] ?? '', textSize) }),
  paint: [
    frame,
    shadowOff,
    setFill('fillColor2'),
    fill('roundrect(0.09w, 0.52h, 0.36w, 0.09h, 5) roundrect(0.09w, 0.84h, 0.36w, 0.09h, 5)'),
    stroke('rect(0.05w, 0.22h, 0.75w, 0.08h) rect(0.05w, 0.4h, 0.75w, 0.08h)'),
    setStroke('strokeColor2'),
    setLineWidth(2),
    stroke('M(0.05w, 0.12h) L(0.95w, 0.12h) M(0.05w, 0.72h) L(0.95w, 0.72h)'),
    font('textSize', 'textColor'),
    item(0, '(0.05w, 0.1h)', 'left', 'bottom'),
    item(1, '(0.05w, 0.2h)', 'left', 'bottom'),
    item(2, '(0.075w, 0.26h)', 'left'),
    item(3, '(0.05w, 0.38h)', 'left', 'bottom'),
    item(4, '(0.075w, 0.44h)', 'left'),
    item(6, '(0.05w, 0.8h)', 'left'),
    setLineWidth(1),
    setStroke('#9999ff'),
    font('textSize', '#9999ff'),
    item(5, '(0.05w, 0.7h)', 'left', 'bottom'),
    stroke('M(0.05w, 0.7h) L(0.05w + link, 0.7h)'),
    font('textSize2', 'textColor2'),
    bold,
    item(7, '(0.27w, 0.565h)'),
    item(8, '(0.27w, 0.885h)'),
  ],
}) {}

/** The rows of a message above its text, from the top: the item of the list, the label and the style key that shows it. */
const mailRows = [
  { index: 0, label: 'From' },
  { index: 1, label: 'Subject' },
  { index: 2, label: 'To' },
  { index: 3, label: 'CC', key: 'showCC' },
  { index: 4, label: 'BCC', key: 'showBCC' },
];

/**
 * Rows without a key are always shown. The size, the fields and the labels all go through this
 * function, which keeps them in step when a row is hidden.
 */
const shownRows = (values: Readonly<Record<string, any>>) => mailRows.filter(({ key }) => !key || isOn(values[key]));

/**
 * `index` finds a row's text in the list and `i` its place on the page. With CC hidden, BCC still
 * reads text 4 but moves up to place 3, where its field starts at 3 · 12 · 3 = 108 for size 12.
 */
export class qzShapeMockupEmailForm extends widget({
  defaults: {
    textSize: 12,
    showCC: true,
    showBCC: true,
    mainText: 'sender@example.com,Greeting,recipient@example.com,,,Lorem ipsum',
    textColor: '#666666',
  },
  // Everything is measured in the text size `s`: a row takes 3s, half of it the field and half the
  // gap below. Five rows of size 12 put the message at m = 180 and need a height of 198; without
  // both copy rows it starts at 108. Fields begin at 4s, so the least width of 5s leaves them s
  // wide.
  lengths: (values, w, h) => {
    const s = values.textSize;
    const m = 3 * s * shownRows(values).length;
    return { s, m, w: Math.max(w, 5 * s), h: Math.max(h, m + 1.5 * s) };
  },
  paint: [
    each(
      ({ values, lengths: { s } }) => shownRows(values).map((_, i) => ({ top: 3 * s * i })),
      fillAndStroke('rect(4s, top, w − 4s, 1.5s)'),
    ),
    fillAndStroke('rect(0, m, w, h − m)'),
    shadowOff,
    font('textSize', 'textColor'),
    each(
      ({ values, lengths: { s } }) =>
        shownRows(values).map(({ index, label }, i) => ({
          label,
          text: split(values.mainText)[index],
          y: s * (3 * i + 0.75),
        })),
      write(textOf('label'), '(3.5s, y)', 'right'),
      write(textOf('text'), '(4.5s, y)', 'left'),
    ),
    item(5, '(0.5s, m + 0.75s)', 'left'),
  ],
  properties: { showCC: 'Copy Row', showBCC: 'Blind Copy Row' },
}) {}

/** Open at the bottom: a tab. */
export class qzShapeMockupFormsURect extends widget({ paint: [fillAndStroke('M(0, h) L(0, 0) L(w, 0) L(w, h)')] }) {}

registerFamily('qzgraph.mockup.forms', {
  checkboxGroup: qzShapeMockupCheckboxGroup,
  radioGroup: qzShapeMockupRadioGroup,
  checkbox: qzShapeMockupCheckbox,
  colorPicker: qzShapeMockupColorPicker,
  comboBox: qzShapeMockupComboBox,
  spinner: qzShapeMockupSpinner,
  menuBar: qzShapeMockupMenuBar,
  horSlider: qzShapeMockupHorSlider,
  listBox: qzShapeMockupListBox,
  pwField: qzShapeMockupPwField,
  splitter: qzShapeMockupSplitter,
  wedgeBar: qzShapeMockupWedgeBar,
  searchBox: qzShapeMockupSearchBox,
  signIn: qzShapeMockupSignIn,
  calendar: qzShapeMockupCalendar,
  emailForm: qzShapeMockupEmailForm,
  uRect: qzShapeMockupFormsURect,
});
