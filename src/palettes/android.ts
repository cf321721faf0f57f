/*
 * Registers a palette of parts for drawing phone screens. The entries are put together once, when
 * the module loads, from style strings and the helpers of `interfaceParts`, and go through
 * `translateWidget` when the palette is asked for them. Menus, action bars and dialogs are made by
 * functions that take a theme, so that their dark and light forms share one layout and differ in
 * colours and in one search word. Style strings are joined end to end, so every fragment has to
 * end with a semicolon.
 */
import { registerPalettes, text, type VertexTemplate } from '../editor/sidebar';
import { composed, FRAME, icon, kit, label, part, series } from './parts/interfaceParts';
import { translateWidget } from './parts/sampleTexts';

const WORDS = 'android mockup mobile phone app user interface';
const BLUE = '#33b5e5';
/**
 * Calls give a title, a shape name, a size, style keys and further search words, and for the
 * button also its text.
 */
const widget = kit('qzgraph.android', '', WORDS);

/**
 * The plain box behind surfaces, rows and switches. Colours are left out, so whoever uses it
 * appends `fillColor` and `strokeColor`.
 */
const BOX = 'html=1;shadow=0;dashed=0;whiteSpace=wrap;shape=qzgraph.android.rrect;rSize=0;';
const GROUP = 'html=1;shadow=0;dashed=0;shape=qzgraph.android.anchor;';

/** The two themes of the system. */
const dark = { fill: '#444444', line: '#888888', ink: '#ffffff', word: 'dark' };
const light = { fill: '#ffffff', line: '#eeeeee', ink: '#333333', word: 'light' };
/**
 * Taken from `dark`, so `light` has to offer the same four fields or the calls that pass it no
 * longer compile.
 */
type Theme = typeof dark;

/**
 * With `dark` this yields the box followed by `fillColor=#444444;strokeColor=#888888;`. The ink is
 * left to `textStyle`, since a surface need not carry text.
 */
const surface = ({ fill, line }: Theme): string => `${BOX}fillColor=${fill};strokeColor=${line};`;
const textStyle = ({ ink }: Theme, size: number): string => `fontSize=${size};fontColor=${ink};`;

const menuItems = ['Menu Item 1', 'Menu Item 2', 'Menu Item 3', 'Menu Item 4'];

/**
 * The four rows of 12.5 fill the height of 50 exactly: they start at 0, 12.5, 25 and 37.5. Another
 * item in `menuItems` would need a greater height here or a smaller row and step.
 */
const menu = (title: string, theme: Theme) =>
  composed(
    title,
    `${WORDS} menu bar ${theme.word}`,
    surface(theme),
    [185, 50],
    series(menuItems, {
      size: [185, 12.5],
      step: [0, 12.5],
      style: `${surface(theme)}${textStyle(theme, 8)}align=left;spacingLeft=5;`,
    }),
  );

/**
 * Icons of different sizes share the middle line of the bar, at 15 of 30: the arrow by 9 + 12 / 2,
 * the photo by 6 + 18 / 2, the others by 8 + 14 / 2. The title ends at 40 + 85 = 125, before the
 * search icon at 130, and the last icon ends at 184 of 185.
 */
const actionBar = (title: string, theme: Theme) =>
  composed(
    title,
    `${WORDS} action bar title search ${theme.word}`,
    surface(theme),
    [185, 30],
    [
      icon('left', [4, 9], 12, theme.ink),
      icon('photo', [18, 6], 18, BLUE),
      label('Title', [40, 0], [85, 30], textStyle(theme, 12)),
      icon('search', [130, 8], 14, theme.ink),
      icon('share', [150, 8], 14, theme.ink),
      icon('more', [170, 8], 14, theme.ink),
    ],
  );

/**
 * From top to bottom: the title down to 28, a blue rule of 1.5, the question from 32 to 70, and
 * the buttons from 75 to the lower edge at 100. The two buttons are 85 wide and set 85 apart, so
 * together they span the width of 170.
 */
const dialog = (title: string, theme: Theme) =>
  composed(
    title,
    `${WORDS} alert message popup ${theme.word}`,
    surface(theme),
    [170, 100],
    [
      label('Dialog Title', [5, 0], [160, 28], `fontSize=12;fontColor=${BLUE};`),
      part(`${BOX}fillColor=${BLUE};strokeColor=none;`, [0, 28], [170, 1.5]),
      label('Do you want to continue?', [5, 32], [160, 38], textStyle(theme, 9)),
      ...series(['Cancel', 'OK'], {
        size: [85, 25],
        at: [0, 75],
        step: [85, 0],
        style: `${surface(theme)}${textStyle(theme, 10)}`,
      }),
    ],
  );

/** Settings with what is set. */
const settings = (theme: Theme): VertexTemplate[] =>
  [
    ['wifi', 'Wi-Fi', 'Connected'],
    ['bluetooth', 'Bluetooth', 'Off'],
    ['sound', 'Sound', '60%'],
    ['battery', 'Battery', '82%'],
  ].flatMap(([sign, name, value], i) => [
    part(`${surface(theme)}${textStyle(theme, 10)}align=left;spacingLeft=28;`, [0, 28 * i], [185, 28], name),
    icon(sign, [7, 28 * i + 7], 14, BLUE),
    label(value, [115, 28 * i], [65, 28], `fontSize=8;fontColor=#888888;align=right;`),
  ]);

const SWITCH = `${BOX}fontSize=8;strokeColor=none;`;
/**
 * The body is 50 wide and the knob half of that. When on, the knob starts at 25 and covers the
 * right half in blue; when off, it starts at 0 and is dark grey.
 */
const switchOf = (title: string, isOn: boolean) =>
  composed(
    title,
    `${WORDS} toggle ${isOn ? 'on' : 'off'}`,
    `${SWITCH}fillColor=#999999;`,
    [50, 16],
    [
      part(
        `${SWITCH}fontColor=#ffffff;fillColor=${isOn ? BLUE : '#666666'};`,
        [isOn ? 25 : 0, 0],
        [25, 16],
        isOn ? 'ON' : 'OFF',
      ),
    ],
  );

/**
 * Used twice, by the bar inside the app screen and by the status bar that stands alone, so that
 * both look the same.
 */
const STATUS = `fillColor=#000000;strokeColor=${BLUE};fontColor=${BLUE};fontSize=8;`;
const TRACK = `strokeColor=${BLUE};strokeWidth=2;`;
/**
 * The scrubbers add a blue fill to the line of `TRACK`, which the progress bar uses without one.
 */
const SCRUBBER = `fillColor=${BLUE};${TRACK}`;
const FIELD = 'align=left;verticalAlign=bottom;spacingLeft=2;spacingBottom=3;fontSize=10;fontColor=#666666;';
/**
 * Top, left and right are switched off, which leaves the bottom edge as an underline. Colour and
 * width tell the states apart: grey and 1 for a field at rest, blue and 2 for one in focus.
 */
const line = (color: string, width: number): string =>
  `html=1;shape=partialRectangle;top=0;left=0;right=0;fillColor=none;strokeColor=${color};strokeWidth=${width};whiteSpace=wrap;`;

/**
 * The settings list is 112 high because `settings` lays out four rows of 28. The text fields are
 * written as plain objects, and their sizes need `as const`: without a declared type on this
 * array, `[120, 25]` would widen to `number[]` and no longer be a pair.
 */
const entries = [
  widget('Phone', 'phone', [200, 390], `${FRAME}strokeColor=#c0c0c0;`, 'device body frame'),
  composed(
    'App Screen',
    `${WORDS} page home`,
    surface(light),
    [185, 290],
    [
      part(`html=1;shape=qzgraph.android.statusBar;${STATUS}`, [0, 0], [185, 15]),
      part(`${surface(dark)}${textStyle(dark, 12)}align=left;spacingLeft=8;`, [0, 15], [185, 30], 'App'),
      icon('more', [168, 23], 14, '#ffffff'),
    ],
  ),
  widget('Phone Status Bar', 'statusBar', [185, 15], STATUS, 'battery clock signal'),
  actionBar('Dark Action Bar', dark),
  actionBar('Light Action Bar', light),
  widget(
    'Dark Tab Bar',
    'tabBar',
    [185, 30],
    'mainText=+Tab 1,Tab 2,Tab 3;textSize=11;textColor=#ffffff;textColor2=#ffffff;strokeColor=#333333;' +
      'strokeColor2=#888888;fillColor=#333333;fillColor2=#444444;',
    'tabs dark',
  ),
  widget(
    'Light Tab Bar',
    'tabBar',
    [185, 30],
    'mainText=+Tab 1,Tab 2,Tab 3;textSize=11;textColor=#666666;textColor2=#333333;strokeColor=#dddddd;' +
      'strokeColor2=#cccccc;fillColor=#f2f2f2;fillColor2=#ffffff;',
    'tabs light',
  ),
  menu('Dark Menu', dark),
  menu('Light Menu', light),
  dialog('Dark Dialog', dark),
  dialog('Light Dialog', light),
  composed('Settings List', `${WORDS} preferences options`, GROUP, [185, 112], settings(light)),
  composed(
    'Contact Card',
    `${WORDS} person address phone`,
    surface(light),
    [185, 60],
    [
      part(`${BOX}fillColor=#cccccc;strokeColor=none;`, [0, 0], [60, 60]),
      icon('person', [12, 12], 36, '#ffffff'),
      label('Contact Name', [65, 4], [115, 20], textStyle(light, 12)),
      label('+1 555 0100', [65, 24], [90, 14], 'fontSize=8;fontColor=#888888;'),
      label('name@example.com', [65, 38], [90, 14], 'fontSize=8;fontColor=#888888;'),
      icon('call', [162, 24], 14, BLUE),
    ],
  ),
  widget(
    'Phone Button',
    'rrect',
    [80, 25],
    `rSize=2;fillColor=#cccccc;strokeColor=none;fontSize=10;fontColor=#333333;`,
    'push click',
    'Button',
  ),
  switchOf('Switch On', true),
  switchOf('Switch Off', false),
  widget(
    'Checkbox Group',
    'checkboxGroup',
    [100, 45],
    `buttonText=+Option 1,Option 2,Option 3;fillColor=#ffffff;strokeColor=${BLUE};strokeColor2=none;fontSize=10;`,
    'check options list',
  ),
  widget(
    'Radio Group',
    'radioGroup',
    [100, 45],
    `buttonText=+Option 1,Option 2,Option 3;fillColor=#ffffff;strokeColor=${BLUE};strokeColor2=none;fontSize=10;`,
    'choice options list',
  ),
  {
    title: 'Phone Text Field',
    value: 'Text',
    style: line('#bbbbbb', 1) + FIELD,
    size: [120, 25] as const,
    tags: `${WORDS} input`,
  },
  {
    title: 'Focused Text Field',
    value: 'Text|',
    style: line(BLUE, 2) + FIELD,
    size: [120, 25] as const,
    tags: `${WORDS} input active`,
  },
  widget('Text Selection Handles', 'textSelHandles', [80, 40], `fillColor=${BLUE};strokeColor=${BLUE};`, 'select copy'),
  widget('Indeterminate Spinner', 'indeterminateSpinner', [40, 40], '', 'loading wait progress'),
  widget('Phone Progress Bar', 'progressBar', [150, 10], `${TRACK}dx1=0.8;dx2=0.6;`, 'loading'),
  widget('Disabled Scrubber', 'progressScrubberDisabled', [150, 20], `${SCRUBBER}dx=0.5;`, 'progress slider seek'),
  widget('Focused Scrubber', 'progressScrubberFocused', [150, 20], `${SCRUBBER}dx=0.5;`, 'progress slider seek'),
  widget('Pressed Scrubber', 'progressScrubberPressed', [150, 20], `${SCRUBBER}dx=0.5;`, 'progress slider seek'),
  widget(
    'Quick Scroll with Letter',
    'quickscroll2',
    [60, 150],
    `fillColor=${BLUE};strokeColor=none;dy=0.5;`,
    'thumb index',
  ),
  widget('Quick Scroll', 'quickscroll3', [10, 150], `fillColor=${BLUE};strokeColor=none;dy=0.5;`, 'thumb'),
];

registerPalettes({
  id: 'android',
  operation: 'addAndroidPalette',
  title: text('android'),
  group: 'software',
  palettes: [{ title: text('android'), entries: () => entries.map(translateWidget) }],
});
