/*
 * Builds the palette entries for form controls. Single controls are widgets, several of them based
 * on INPUT; lists, menus and the two sample forms are composed of cells. `options` makes the rows
 * of the checkbox and radio lists and hangs a sign from `sign` on each row as its child. `input`
 * and `mailRow` make the fields of the sample forms, and `select` marks the chosen cell of the
 * menus and the wedge bar. Places are written as plain numbers that add up to the outer size, so
 * they have to change together.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { COLUMNS, composed, FITTED, LINE, label, part, ROWS, series } from '../parts/interfaceParts';
import { ACCENT, BOX, FIELD, GROUP, SELECTED, select, WORDS, widget } from './style';

/**
 * `options` appends the accent colour to this for the chosen row; it works because the later
 * `fontColor` wins.
 */
const TEXT = 'fontSize=17;fontColor=#666666;';
const SMALL = 'fontSize=12;fontColor=#666666;';
/**
 * The order counts: BOX brings a grey stroke, a white fill and size 17, and the keys after it
 * replace all three.
 */
const BUTTON = `${BOX}rounded=1;arcSize=10;strokeColor=none;${SELECTED}fontSize=15;fontStyle=1;`;

/**
 * The text and password fields use it unchanged and differ only in their label and words. The
 * search and combo boxes append a right spacing and an accent colour.
 */
const INPUT = `mainText=;align=left;spacingLeft=3;fontSize=17;${LINE}`;

/**
 * Serves both lists: bare for the checkboxes, and after `ellipse;` for the radio buttons.
 */
const UNCHECKED = 'html=1;shadow=0;dashed=0;fillColor=#eeeeee;gradientColor=#cccccc;strokeColor=#999999;';
/**
 * Only the checkbox list uses it, with its shape appended; the chosen radio button has a style of
 * its own.
 */
const CHECKED = 'html=1;shadow=0;dashed=0;fillColor=#AAAAAA;gradientColor=#666666;strokeColor=#444444;';

/** A sign before a text, which stays beside its middle. */
const sign = (style: string, size = 15): VertexTemplate => ({
  style: `${style}resizeWidth=0;resizeHeight=0;`,
  size: [size, size],
  anchor: [0, 0.5],
  offset: [15.5 - size / 2, -size / 2],
  connectable: false,
});

/** Options with a sign before each; the second one is chosen. */
const options = (usual: VertexTemplate, chosen: VertexTemplate): VertexTemplate[] =>
  ['Option 1', 'Option 2', 'Option 3', 'Option 4'].map((text, i) => ({
    ...label(text, [0, 5 + i * 28], [150, 28], `${TEXT}spacingLeft=28;${i === 1 ? `fontColor=${ACCENT};` : ''}`),
    children: [i === 1 ? chosen : usual],
  }));
/**
 * The margins match the rows made by `options`, which start at 5 and are 28 high: 5 + 4 × 28 + 5 =
 * 122, the height of both lists. The signs line up as well: one of size 15 starts at x 8 and one
 * of size 11 at x 10, so both have their middle at 15.5, well before the text with its left
 * spacing of 28.
 */
const OPTIONS = `${BOX}${ROWS}marginTop=5;marginBottom=5;`;

/**
 * Fits the sign-in box, which is 200 wide: 10 + 180 + 10. The label above a field is 20 high and
 * stands 20 higher, as with 40 and 60 or 95 and 115.
 */
const input = (text: string, y: number): VertexTemplate =>
  part(`${FIELD}${LINE}fontSize=12;`, [10, y], [180, 25], text);

/**
 * Gives two cells, so callers spread the result. The field starts 5 after its label and ends at 65
 * + 285 = 350, the width of the form. Rows are 25 high in steps of 35, which puts the message at 3
 * × 35 = 105.
 */
const mailRow = (text: string, value: string, y: number): VertexTemplate[] => [
  label(text, [0, y], [60, 25], `${SMALL}align=right;spacingRight=4;`),
  part(`${FIELD}${LINE}fontSize=12;`, [65, y], [285, 25], value),
];

export const forms = [
  widget('Text Field', 'forms.pwField', [150, 30], INPUT, 'input', 'Text'),
  widget('Password Field', 'forms.pwField', [150, 30], INPUT, 'input secret', '******'),
  widget(
    'Search Box',
    'forms.searchBox',
    [150, 30],
    `${INPUT}spacingRight=20;strokeColor2=${ACCENT};`,
    'input find',
    'Search',
  ),
  widget(
    'Combo Box',
    'forms.comboBox',
    [150, 30],
    `${INPUT}spacingRight=30;fillColor2=${ACCENT};`,
    'dropdown select list',
    'Option 1',
  ),
  widget(
    'Spinner',
    'forms.spinner',
    [80, 40],
    'mainText=;spinLayout=right;spacingRight=20;fontSize=17;',
    'number up down stepper',
    '100',
  ),
  composed(
    'Checkbox List',
    `${WORDS} check option`,
    OPTIONS,
    [150, 122],
    options(sign(UNCHECKED), sign(`${CHECKED}shape=qzgraph.mockup.forms.checkbox;`)),
  ),
  composed(
    'Radio Button List',
    `${WORDS} radio option choice`,
    OPTIONS,
    [150, 122],
    options(
      sign(`ellipse;${UNCHECKED}`),
      sign('ellipse;html=1;fillColor=#ffffff;strokeColor=#444444;strokeWidth=4;', 11),
    ),
  ),
  composed(
    'List Box',
    `${WORDS} select`,
    `${BOX}${ROWS}resizeParentMax=1;`,
    [150, 150],
    [
      ...series(['Title', 'Item 1', 'Item 2', 'Item 3', 'Item 4'], {
        size: [150, 30],
        step: [0, 30],
        // Index 0 is the title, the only row that keeps its stroke. Index 2, `Item 2`, gets the
        // light blue fill. The array has nothing for 3 and 4, where `?? ''` keeps the word
        // undefined out of the style.
        style: i => `${FIELD}${['fontStyle=1;', '', 'fillColor=#ddeeff;'][i] ?? ''}${i ? 'strokeColor=none;' : ''}`,
      }),
    ],
  ),
  composed(
    'Menu Bar',
    `${WORDS} menu`,
    GROUP + COLUMNS,
    [400, 30],
    series(['Menu 1', 'Menu 2', 'Menu 3', 'Menu 4'], {
      size: [100, 30],
      step: [100, 0],
      style: select(0, BOX + FITTED),
    }),
  ),
  composed(
    'Drop-Down Menu',
    `${WORDS} menu popup context`,
    BOX + ROWS,
    [150, 120],
    series(['Menu Item 1', 'Menu Item 2', 'Menu Item 3', 'Menu Item 4'], {
      size: [150, 30],
      step: [0, 30],
      style: select(1, `${FIELD}strokeColor=none;fillColor=none;`),
    }),
  ),
  composed(
    'Wedge Bar',
    `${WORDS} tab`,
    `${GROUP}${COLUMNS}marginLeft=10;stackSpacing=5;`,
    [230, 30],
    series(['Tab 1', 'Tab 2', 'Tab 3'], {
      size: [70, 30],
      at: [10, 0],
      step: [75, 0],
      style: select(1, `${BOX}${FITTED}shape=qzgraph.mockup.forms.uRect;`),
    }),
  ),
  widget(
    'Horizontal Slider',
    'forms.horSlider',
    [150, 30],
    `sliderStyle=basic;sliderPos=20;handleStyle=circle;fillColor2=${ACCENT};`,
    'range track',
  ),
  widget('Splitter', 'forms.splitter', [200, 10], 'strokeColor=#999999;', 'divider drag'),
  widget('Color Picker', 'forms.colorPicker', [40, 40], 'chosenColor=#aaddff;', 'colour palette'),
  widget(
    'Calendar',
    'forms.calendar',
    [210, 190],
    'mainText=January;subText=Mo,Tu,We,Th,Fr,Sa,Su;',
    'date month picker',
  ),
  composed(
    'Sign In',
    `${WORDS} login log password form user`,
    BOX,
    [200, 300],
    [
      label('Sign In', [10, 5], [180, 30], `${TEXT}fontStyle=1;`),
      label('User Name:', [10, 40], [180, 20], SMALL),
      input('johndoe', 60),
      label('Password:', [10, 95], [180, 20], SMALL),
      input('********', 115),
      part(BUTTON, [10, 155], [180, 35], 'SIGN IN'),
      label('Forgot Password?', [10, 195], [180, 25], `${SMALL}fontColor=#1a73e8;fontStyle=4;`),
      label('New User?', [10, 230], [180, 20], SMALL),
      part(BUTTON, [10, 252], [180, 35], 'SIGN UP'),
    ],
  ),
  composed(
    'Email Form',
    `${WORDS} mail message letter`,
    GROUP,
    [350, 250],
    [
      ...mailRow('From', 'sender@example.com', 0),
      ...mailRow('To', 'recipient@example.com', 35),
      ...mailRow('Subject', 'Greeting', 70),
      part(`${FIELD}fontSize=12;verticalAlign=top;`, [0, 105], [350, 145], 'Message text'),
    ],
  ),
];
