/*
 * Builds the sidebar entries for the controls of a mobile interface, as plain objects made once
 * when the module loads. Simple controls are one styled vertex or a shape from widget; the others
 * go through composed, which takes a frame style, a size and the parts inside, with positions
 * counted from the frame's top left corner. Styles are joined as text, a base first and its
 * changes after it. Each exported list becomes one palette in index.ts.
 */
import type { PaletteEntry, VertexTemplate } from '../../editor/sidebar';
import { composed, icon, label, part, series } from '../parts/interfaceParts';
import { ACCENT, BUTTON, FLAT, GREY, INK, LINE, PRIMARY, RAISED, SURFACE, secondary, WORDS, widget } from './style';

/**
 * BUTTON comes after the caller's style so that its fontSize=13 replaces the 14 from SURFACE. The
 * caller's style must end with a semicolon, or the two would run together.
 */
const button = (title: string, style: string, words: string): PaletteEntry => ({
  title,
  value: 'BUTTON',
  style: style + BUTTON,
  size: [100, 36],
  tags: `${WORDS} button ${words}`,
});
/**
 * The icon is 18 wide, so taking 9 from half the size centres it: at 19 in a circle of 56 and at
 * 11 in one of 40.
 */
const round = (title: string, size: number): PaletteEntry =>
  composed(
    title,
    `${WORDS} floating action button add`,
    `ellipse;html=1;shadow=1;strokeColor=none;fillColor=${ACCENT};`,
    [size, size],
    [icon('add', [size / 2 - 9, size / 2 - 9], 18, '#ffffff')],
  );

/**
 * The first four styles repeat keys that SURFACE already sets, such as fontColor, and count on the
 * later value being taken.
 */
export const buttons: PaletteEntry[] = [
  button('Raised Button', `${RAISED}fillColor=${PRIMARY};fontColor=#ffffff;`, 'raised'),
  button('Flat Button', `${FLAT}fontColor=${PRIMARY};`, 'flat text'),
  button(
    'Outlined Button',
    `${SURFACE}rounded=1;absoluteArcSize=1;arcSize=8;strokeColor=#bdbdbd;fontColor=${PRIMARY};`,
    'outline',
  ),
  button(
    'Disabled Button',
    `${SURFACE}rounded=1;absoluteArcSize=1;arcSize=8;fillColor=#e0e0e0;fontColor=#9e9e9e;`,
    'inactive',
  ),
  round('Floating Button', 56),
  round('Small Floating Button', 40),
];

const CHIP = `${SURFACE}rounded=1;arcSize=50;fillColor=#e0e0e0;fontSize=13;`;
/**
 * The avatar is as high as the chip and fills its left end. The name runs from 36 to 126, and the
 * cross follows at 130, with 11 above and below its height of 10.
 */
export const chips: PaletteEntry[] = [
  { title: 'Chip', value: 'Chip', style: CHIP, size: [70, 32], tags: `${WORDS} tag` },
  composed(
    'Contact Chip',
    `${WORDS} chip person avatar`,
    CHIP,
    [150, 32],
    [
      icon('avatar', [0, 0], 32, PRIMARY),
      label('Contact Name', [36, 0], [90, 32], 'fontSize=13;'),
      icon('close', [130, 11], 10, GREY),
    ],
  ),
];

const days = Array.from({ length: 31 }, (_, i) => i + 1);
/**
 * January 2026 begins on a Thursday, column 3 when Monday is 0, hence day + 2: the remainder by 7
 * gives the column and the quotient the row. Day 1 stands at [133, 164]; day 15 gives 17, so
 * column 3 and row 2, at [133, 236], which agrees with the heading. Day 31 falls in row 4, which
 * ends at 342, above the buttons at 354. Another month needs a new shift, number of days, headings
 * and marked day together.
 */
export const pickers: PaletteEntry[] = [
  composed(
    'Date Picker',
    `${WORDS} calendar day month`,
    RAISED,
    [300, 400],
    [
      part(`${SURFACE}fillColor=${PRIMARY};`, [0, 0], [300, 90]),
      label('2026', [18, 12], [200, 20], 'fontSize=14;fontColor=#c5cae9;'),
      label('Thu, Jan 15', [18, 34], [260, 44], 'fontSize=30;fontColor=#ffffff;'),
      part(`${FLAT}fontStyle=1;`, [60, 98], [180, 36], 'January 2026'),
      icon('left', [22, 110], 8, GREY),
      icon('right', [270, 110], 8, GREY),
      ...series(['Mo', 'Tu', 'We', 'Th', 'Fr', 'Sa', 'Su'], {
        size: [38, 30],
        at: [17, 134],
        step: [38, 0],
        style: FLAT + secondary,
      }),
      ...days.map(
        (day): VertexTemplate =>
          part(
            day === 15
              ? `ellipse;html=1;strokeColor=none;fillColor=${PRIMARY};fontColor=#ffffff;`
              : `${FLAT}fontSize=12;`,
            [19 + 38 * ((day + 2) % 7), 164 + 36 * Math.floor((day + 2) / 7)],
            [34, 34],
            String(day),
          ),
      ),
      part(`${FLAT}${BUTTON}fontColor=${PRIMARY};`, [150, 354], [80, 36], 'CANCEL'),
      part(`${FLAT}${BUTTON}fontColor=${PRIMARY};`, [230, 354], [60, 36], 'OK'),
    ],
  ),
];

const SWITCH = `strokeColor=none;fillColor=${PRIMARY};`;
/**
 * Writes the full shape name itself instead of going through widget, so name must be a shape under
 * qzgraph.gmdl.icons. The state is fixed by the choice of shape; no style key switches it.
 */
const option = (title: string, name: string, color: string, words: string): PaletteEntry => ({
  title,
  style: `html=1;pointerEvents=1;shape=qzgraph.gmdl.icons.${name};strokeColor=none;fillColor=${color};`,
  size: [18, 18],
  tags: `${WORDS} ${words}`,
});
export const selectionControls: PaletteEntry[] = [
  option('Checked Checkbox', 'checkbox_on', PRIMARY, 'check option'),
  option('Unchecked Checkbox', 'checkbox_off', GREY, 'check option'),
  option('Checked Radio Button', 'radio_on', PRIMARY, 'radio choice option'),
  option('Unchecked Radio Button', 'radio_off', GREY, 'radio choice option'),
  widget('Material Switch On', 'switch', [36, 23], `${SWITCH}buttonState=on;`, 'toggle'),
  widget('Material Switch Off', 'switch', [36, 23], `${SWITCH}buttonState=off;`, 'toggle'),
];

const TRACK = `fillColor=${PRIMARY};strokeColor=${PRIMARY};strokeWidth=2;`;
const DISABLED = 'fillColor=#bdbdbd;strokeColor=#bdbdbd;strokeWidth=2;';
export const sliders: PaletteEntry[] = [
  widget('Slider', 'slider2', [150, 30], `${TRACK}barPos=40;handleSize=12;`, 'range'),
  widget('Focused Slider', 'sliderFocused', [150, 30], `${TRACK}barPos=40;handleSize=30;`, 'range active'),
  widget('Disabled Slider', 'sliderDisabled', [150, 30], `${DISABLED}hPos=40;handleSize=8;`, 'range inactive'),
  widget('Slider with Value', 'sliderDiscrete', [150, 60], `${TRACK}barPos=40;fontColor=#ffffff;`, 'range discrete'),
  widget(
    'Slider with Steps',
    'sliderDiscreteDots',
    [150, 60],
    `${TRACK}barPos=40;fontColor=#ffffff;`,
    'range discrete dots',
  ),
];

export const snackbars: PaletteEntry[] = [
  composed(
    'Snackbar',
    `${WORDS} message toast notification undo`,
    `${SURFACE}shadow=1;fillColor=#323232;`,
    [360, 48],
    [
      label('Message deleted', [20, 0], [220, 48], 'fontSize=14;fontColor=#ffffff;'),
      part(`${FLAT}${BUTTON}fontColor=#ffeb3b;`, [270, 6], [80, 36], 'UNDO'),
    ],
  ),
  {
    title: 'Toast',
    value: 'Message sent',
    style: `${SURFACE}rounded=1;arcSize=50;fillColor=#323232;fontColor=#ffffff;`,
    size: [150, 40],
    tags: `${WORDS} message notification`,
  },
  {
    title: 'Tooltip',
    value: 'Tooltip',
    style: `${SURFACE}rounded=1;absoluteArcSize=1;arcSize=4;fillColor=#616161;fontColor=#ffffff;fontSize=11;`,
    size: [70, 24],
    tags: `${WORDS} hint help`,
  },
];

const DOT = 'ellipse;html=1;strokeColor=none;fontColor=#ffffff;fontSize=12;';
/**
 * Both steppers place these labels apart from the numbered dots, so a further step needs a digit
 * in each series, a connecting line and a larger frame as well.
 */
const steps = ['First', 'Second', 'Third'];
/**
 * Dots and labels advance by the same distance, 140 across or 60 down, and must change together.
 * Their middles agree too: in the horizontal stepper a dot of 24 at 18 and a label of 30 at 15 are
 * both centred on 30, the height of the line.
 */
export const steppers: PaletteEntry[] = [
  composed(
    'Horizontal Stepper',
    `${WORDS} wizard steps progress`,
    SURFACE,
    [420, 60],
    [
      ...[100, 250].map(x => part(LINE, [x, 30], [40, 1])),
      ...series(['1', '2', '3'], {
        size: [24, 24],
        at: [10, 18],
        step: [140, 0],
        // Index 0 is falsy, so the first step gets the main colour and the later ones are grey.
        style: i => `${DOT}fillColor=${i ? '#9e9e9e' : PRIMARY};`,
      }),
      ...steps.map((step, i) => label(step, [38 + 140 * i, 15], [65, 30], i ? secondary : 'fontSize=13;fontStyle=1;')),
    ],
  ),
  composed(
    'Vertical Stepper',
    `${WORDS} wizard steps progress`,
    SURFACE,
    [200, 170],
    [
      ...[46, 106].map(y => part(LINE, [27, y], [1, 28])),
      ...series(['1', '2', '3'], {
        size: [24, 24],
        at: [16, 16],
        step: [0, 60],
        style: i => `${DOT}fillColor=${i ? '#9e9e9e' : PRIMARY};`,
      }),
      ...steps.map((step, i) => label(step, [50, 13 + 60 * i], [130, 30], i ? secondary : 'fontSize=13;fontStyle=1;')),
    ],
  ),
];

/**
 * Three tabs of 120 fill the width of 360. The texts are 46 high to leave 2 for the yellow strip,
 * which marks the same first tab that has the white text or icon. An icon of 22 at 49 is centred
 * on 60, the middle of its tab.
 */
export const tabs: PaletteEntry[] = [
  composed(
    'Text Tabs',
    `${WORDS} tab`,
    `${SURFACE}shadow=1;fillColor=${PRIMARY};`,
    [360, 48],
    [
      ...series(['ONE', 'TWO', 'THREE'], {
        size: [120, 46],
        step: [120, 0],
        style: i => `${FLAT}${BUTTON}fontColor=${i ? '#c5cae9' : '#ffffff'};`,
      }),
      part('html=1;strokeColor=none;fillColor=#ffeb3b;', [0, 46], [120, 2]),
    ],
  ),
  composed(
    'Icon Tabs',
    `${WORDS} tab`,
    `${SURFACE}shadow=1;fillColor=${PRIMARY};`,
    [360, 48],
    [
      ...['call', 'favorite', 'person'].map((name, i) => icon(name, [49 + 120 * i, 13], 22, i ? '#c5cae9' : '#ffffff')),
      part('html=1;strokeColor=none;fillColor=#ffeb3b;', [0, 46], [120, 2]),
    ],
  ),
];

/**
 * The colour also decides how thick the line is: 1 for GREY, the field at rest, and 2 for any
 * other. An empty help adds no part at all, since an empty array is spread; otherwise its text
 * starts at 46, just below the line, which ends at 45 at most.
 */
const field = (title: string, color: string, hint: string, value: string, help = ''): PaletteEntry =>
  composed(
    title,
    `${WORDS} input form`,
    SURFACE,
    [200, 64],
    [
      label(hint, [0, 0], [200, 18], `fontSize=11;fontColor=${color};`),
      label(value, [0, 18], [200, 24], `fontSize=15;fontColor=${INK};`),
      part(`html=1;strokeColor=none;fillColor=${color};`, [0, 43], [200, color === GREY ? 1 : 2]),
      ...(help ? [label(help, [0, 46], [200, 18], `fontSize=11;fontColor=${color};`)] : []),
    ],
  );
export const textFields: PaletteEntry[] = [
  field('Material Text Field', GREY, 'Label', 'Text'),
  field('Active Text Field', PRIMARY, 'Label', 'Text|'),
  field('Text Field with Error', '#f44336', 'Label', 'Text', 'This value is not valid'),
];

/**
 * In the margin box the label is 20 high to match rectMarginTop, so the two numbers change
 * together.
 */
export const misc: PaletteEntry[] = [
  composed(
    'Material App Bar',
    `${WORDS} toolbar title`,
    `${SURFACE}shadow=1;fillColor=${PRIMARY};`,
    [360, 56],
    [
      icon('menu', [18, 19], 18, '#ffffff'),
      label('Title', [66, 0], [170, 56], 'fontSize=20;fontColor=#ffffff;'),
      icon('search', [282, 19], 18, '#ffffff'),
      icon('more', [326, 19], 18, '#ffffff'),
    ],
  ),
  composed(
    'Material Search Bar',
    `${WORDS} find`,
    RAISED,
    [344, 48],
    [
      icon('back', [16, 16], 16, GREY),
      label('Search', [52, 0], [230, 48], `fontSize=16;fontColor=${GREY};`),
      icon('mic', [310, 14], 20, GREY),
    ],
  ),
  widget('Material Progress Bar', 'progressBar', [200, 10], `strokeColor=${PRIMARY};strokeWidth=4;dx1=0.6;`, 'loading'),
  widget(
    'Player Bar',
    'player',
    [360, 50],
    'strokeColor=none;align=left;spacingLeft=16;',
    'music media',
    'Title of the Song',
  ),
  composed(
    'Margin Box',
    `${WORDS} inset frame`,
    'html=1;shape=qzgraph.gmdl.marginRect;rectMarginTop=20;strokeColor=#bdbdbd;',
    [200, 120],
    [label('Label', [0, 0], [100, 20], secondary)],
  ),
];
