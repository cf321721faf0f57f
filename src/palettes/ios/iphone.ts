/*
 * Describes the glossy phone widgets of the older palette as a flat list of templates. Single
 * shapes go through a kit function, shapes with an editable label through a thin wrapper around
 * it, and widgets made of several cells through a composing function that takes a carrier style
 * and child parts. Styles are strings joined from small colour fragments, each closed by a
 * semicolon, so fragments can be chained in order and a later key can replace an earlier one.
 * Child positions are measured from the corner of their composed widget.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { composed, FRAME, kit, label, part, series } from '../parts/interfaceParts';

/** Widgets of the first iPhones, which shine. */

const WORDS = 'iphone mockup mobile phone app user interface';
/**
 * Binds the shape prefix and the common words, so calls pass just a title, a shape name, a size, a
 * style and their extra words. Composed widgets do not go through it and have to put the common
 * words in front themselves.
 */
const widget = kit('qzgraph.ios', '', WORDS);

/**
 * The start of a style for cells that are built without the kit, such as the buttons of a popup.
 * The name is appended to the prefix, so urlBar gives shape=qzgraph.ios.urlBar.
 */
const shape = (name: string): string => `html=1;shadow=0;dashed=0;whiteSpace=wrap;shape=qzgraph.ios.${name};`;
/**
 * The width shared by bars, backgrounds and keyboards. Parts are derived from it: a segment takes
 * a third, about 58.3, and the chevron of a table row starts at 175 - 14 = 161.
 */
const SCREEN_WIDTH = 175;

/**
 * This and the next four constants are pairs of a light and a dark fill. They set no line colour,
 * so each user adds its own after them.
 */
const BLUE = 'fillColor=#8BbEff;fillColor2=#135Ec8;';
const GREY = 'fillColor=#eeeeee;fillColor2=#aaaaaa;';
const DARK = 'fillColor=#666666;fillColor2=#000000;';
const RED = 'fillColor=#ee8888;fillColor2=#bb0000;';
const GREEN = 'fillColor=#aaffaa;fillColor2=#008800;';
const RING = 'strokeColor=#ffffff;';
const INK = 'fontColor=#666666;';
/**
 * Look of an input: white, with small grey text from the left. The combo box appends a second fill
 * to it.
 */
const FIELD = `fillColor=#ffffff;strokeColor=#a0a0a0;${INK}align=left;spacingLeft=5;fontSize=8;`;
/**
 * The same look for cells made without the kit. It names no shape, so a cell stays a plain
 * rectangle unless a shape is added, as the first and last rows of the table list do.
 */
const BOX = `html=1;shadow=0;dashed=0;whiteSpace=wrap;${FIELD}`;

/** The users' text is the label of the cell; the shape writes none. */
const texted = (
  title: string,
  name: string,
  width: number,
  height: number,
  style: string,
  words: string,
  text: string,
) => widget(title, name, [width, height], `buttonText=;whiteSpace=wrap;${style}`, words, text);

/**
 * Five buttons that differ in fill and text colour alone. The grey one has dark text because white
 * would hardly show on its light fill.
 */
const buttons = [
  ['Blue', BLUE, '#ffffff'],
  ['Grey', GREY, '#666666'],
  ['Red', RED, '#ffffff'],
  ['Green', GREEN, '#ffffff'],
  ['Black', DARK, '#ffffff'],
].map(([name, colors, ink]) =>
  texted(
    `${name} Button`,
    'button',
    50,
    20,
    `${colors}strokeColor=none;fontColor=${ink};fontSize=8.5;`,
    'push',
    'Button',
  ),
);

/**
 * Each tuple holds the title, the shape name, the fills and the words. The word icon is put before
 * the last, so the add icon ends up with icon plus new.
 */
const icons = (
  [
    ['Arrow Icon', 'arrowIcon', BLUE, 'next more disclosure'],
    ['Add Icon', 'addIcon', GREEN, 'plus new'],
    ['Delete Icon', 'deleteIcon', RED, 'minus remove'],
    ['Delete App Icon', 'deleteApp', DARK, 'cross remove close'],
    ['Check Icon', 'checkIcon', BLUE, 'tick done selected'],
    ['Info Icon', 'infoIcon', BLUE, 'information about'],
  ] as const
).map(([title, name, colors, words]) => widget(title, name, [15, 15], `${colors}${RING}`, `icon ${words}`));

/** Rows of a table; each leads to another page. */
const chevrons = (count: number, height: number): VertexTemplate[] =>
  Array.from({ length: count }, (_, i) =>
    part(
      'html=1;shape=qzgraph.ios7.misc.more;strokeColor=#c4c4c4;strokeWidth=2;',
      [SCREEN_WIDTH - 14, (i + 0.5) * height - 4],
      [4, 8],
    ),
  );

/**
 * Three options at a pitch of 15 fill the height of 45 that both option lists give their box;
 * another option needs a taller box.
 */
const OPTIONS = ['Option 1', 'Option 2', 'Option 3'];

/** Options with a sign of five units before each; the first one is marked. */
const options = (unchecked: string, checked: string): VertexTemplate[] =>
  OPTIONS.flatMap((text, i) => [
    label(text, [12.5, 15 * i], [85, 15], `fontSize=8;${INK}`),
    part(`html=1;resizable=0;${i ? unchecked : checked}`, [4, 15 * i + 5], [5, 5]),
  ]);

/**
 * At an opacity of 90 the popup lets a little of the screen behind it show through.
 */
const SHEET = 'fillColor=#193168;strokeColor=#ffffff;opacity=90;rSize=7;';
/**
 * Popup with a title, a message and one button per choice; the alert passes one choice and the
 * dialog two.
 */
const message = (title: string, words: string, choices: readonly string[]) => {
  // The space for one button including a gap of 5. One choice gives 130 and a button of 125; two
  // give 65 and buttons of 60 at 7.5 and 72.5. Either way the last one ends at 132.5, which leaves
  // 7.5 on both sides of the 140.
  const width = 130 / choices.length;
  // From the top, the title takes 4 to 20, the message 22 to 58 and the buttons 62 to 82 of the
  // height of 90. The button shape gets an empty buttonText because the choice itself is the label
  // of the cell.
  return composed(
    title,
    `${WORDS} popup ${words}`,
    `${shape('fancyRRect')}${SHEET}`,
    [140, 90],
    [
      label('Title', [5, 4], [130, 16], 'align=center;fontSize=9.5;fontStyle=1;fontColor=#ffffff;'),
      label('Message text', [5, 22], [130, 36], 'align=center;fontSize=8;fontColor=#ffffff;'),
      ...series(choices, {
        size: [width - 5, 20],
        at: [7.5, 62],
        step: [width, 0],
        style: `${shape('button')}buttonText=;fillColor=#497198;fillColor2=#8ba4bd;strokeColor=none;fontSize=8.5;fontColor=#ffffff;`,
      }),
    ],
  );
};

/**
 * Spread arrays add whole groups, such as the buttons and icons, at their place in the list. In
 * the segmented control and the table list an empty name stands for the middle piece, which gets
 * no shape and so keeps square corners between the rounded ends; the first segment is the selected
 * one. The table's chevrons follow its rows to lie above them, and with rows of 25 the first
 * starts at 12.5 - 4 = 8.5, centred on its row. Switch states are lower-cased for the style: On
 * becomes buttonState=on.
 */
export const iphone = [
  widget('iPhone', 'phone', [200, 400], `${FRAME}fillColor=#2b2b2b;strokeColor=#c0c0c0;`, 'device body frame'),
  widget('iPad', 'pad', [425, 600], `${FRAME}fillColor=#2b2b2b;strokeColor=#c0c0c0;`, 'tablet device body frame'),
  widget(
    'Striped Background',
    'bgStriped',
    [SCREEN_WIDTH, 280],
    'strokeColor=#18211b;fillColor=#d8dde6;strokeColor2=#c8d0dc;',
    'screen lines',
  ),
  widget('Map Background', 'bgMap', [SCREEN_WIDTH, 280], 'strokeColor=#18211b;', 'screen streets city'),
  widget(
    'Status Bar with Icons',
    'appBar',
    [SCREEN_WIDTH, 15],
    'fillColor=#e8ecf0;strokeColor=none;',
    'signal battery',
  ),
  widget(
    'Status Bar with Clock',
    'topBar',
    [SCREEN_WIDTH, 15],
    'fillColor=#000000;strokeColor=none;',
    'carrier time battery',
  ),
  widget('Plain Status Bar', 'topBar2', [SCREEN_WIDTH, 15], 'fillColor=#ffffff;strokeColor=#333333;', 'signal battery'),
  widget(
    'Locked Status Bar',
    'topBarLocked',
    [SCREEN_WIDTH, 15],
    'fillColor=#000000;strokeColor=none;',
    'lock battery',
  ),
  texted(
    'Screen Name Bar',
    'screenNameBar',
    SCREEN_WIDTH,
    25,
    'fillColor=#5d7d9f;fillColor3=#ffffff;strokeColor=#333333;fontSize=9.5;fontColor=#ffffff;',
    'title navigation',
    'Screen Name',
  ),
  composed(
    'Browser Address Bar',
    `${WORDS} url web page`,
    `${shape('urlBar')}buttonText=;fillColor=#c8d0dc;strokeColor=none;`,
    [SCREEN_WIDTH, 40],
    [
      label('Page Title', [5, 0], [165, 16], 'align=center;fontSize=8;fontStyle=1;fontColor=#425664;'),
      label('example.com', [8, 17], [108, 16], 'fontSize=8;fontColor=#000000;'),
      label('Cancel', [137, 17], [33, 16], 'align=center;fontSize=8;fontStyle=1;fontColor=#ffffff;'),
    ],
  ),
  texted(
    'Back Button',
    'buttonBack',
    50,
    20,
    `${DARK}strokeColor=none;fontColor=#ffffff;fontSize=8.5;`,
    'previous',
    'Back',
  ),
  texted(
    'Forward Button',
    'buttonForward',
    50,
    20,
    `${DARK}strokeColor=none;fontColor=#ffffff;fontSize=8.5;`,
    'next',
    'Next',
  ),
  ...buttons,
  widget(
    'Previous and Next Buttons',
    'prevNextButton',
    [50, 20],
    `${DARK}fillColor3=#ffffff;strokeColor=#666666;`,
    'up down',
  ),
  composed(
    'Segmented Control',
    `${WORDS} button bar tabs`,
    'html=1;shape=qzgraph.ios7ui.anchor;',
    [SCREEN_WIDTH, 20],
    ['leftButton', '', 'rightButton'].map((name, i) =>
      part(
        `html=1;whiteSpace=wrap;${name ? `shape=qzgraph.ios7ui.${name};rSize=3;` : ''}strokeColor=#666666;fontSize=8.5;` +
          (i ? `fillColor=#ffffff;${INK}` : 'fillColor=#5D7585;gradientColor=#008cff;fontColor=#ffffff;'),
        [(i * SCREEN_WIDTH) / 3, 0],
        [SCREEN_WIDTH / 3, 20],
        `Button ${i + 1}`,
      ),
    ),
  ),
  composed(
    'Table List',
    `${WORDS} menu rows button bar`,
    'html=1;shape=qzgraph.ios7ui.anchor;',
    [SCREEN_WIDTH, 75],
    [
      ...['topButton', '', 'bottomButton'].map((name, i) =>
        part(
          `${BOX}${name ? `shape=qzgraph.ios.${name};rSize=5;` : ''}fontSize=10;spacingLeft=10;`,
          [0, 25 * i],
          [SCREEN_WIDTH, 25],
          `Item ${i + 1}`,
        ),
      ),
      ...chevrons(3, 25),
    ],
  ),
  texted('iPhone Text Field', 'textInput', 75, 15, FIELD, 'input', 'Text'),
  texted('iPhone Combo Box', 'comboBox', 75, 15, `${FIELD}fillColor2=#135Ec8;`, 'dropdown select list', 'Option 1'),
  composed(
    'iPhone Checkbox List',
    `${WORDS} check options`,
    BOX,
    [100, 45],
    options(
      'fillColor=#ffffff;strokeColor=#999999;',
      'shape=qzgraph.ios.checkbox;fillColor=#999999;strokeColor=#333333;',
    ),
  ),
  composed(
    'iPhone Radio Button List',
    `${WORDS} choice options`,
    BOX,
    [100, 45],
    options('ellipse;fillColor=#ffffff;strokeColor=#999999;', 'ellipse;fillColor=#333333;strokeColor=#999999;'),
  ),
  ...['On', 'Off'].map(state =>
    widget(
      `iPhone Switch ${state}`,
      'onOffButton',
      [43, 15],
      `buttonState=${state.toLowerCase()};strokeColor=#aaaaaa;`,
      'toggle',
    ),
  ),
  message('iPhone Alert', 'warning', ['OK']),
  message('iPhone Dialog', 'question confirm', ['Cancel', 'OK']),
  widget('Slide to Unlock', 'lockButton', [174, 50], 'strokeColor=none;', 'lock screen'),
  widget('iPhone Slider', 'slider', [150, 10], 'barPos=60;', 'range'),
  widget('iPhone Progress Bar', 'progressBar', [150, 10], 'barPos=40;', 'loading'),
  widget('Flat Progress Bar', 'cloudProgressBar', [150, 10], 'barPos=40;', 'loading cloud'),
  texted(
    'Download Bar',
    'downloadBar',
    SCREEN_WIDTH,
    30,
    'barPos=30;fillColor=#5d7d9f;strokeColor=none;fontColor=#ffffff;fontSize=8;fontStyle=1;verticalAlign=top;spacingTop=-4;',
    'progress loading',
    'Downloading 2 of 6',
  ),
  ...icons,
  widget('Sort and Find Icon', 'sortFindIcon', [15, 15], `${GREY}strokeColor=#666666;`, 'icon search list'),
  widget('Direction on Map', 'direction', [100, 100], 'strokeColor=#9dbbe0;', 'compass position location'),
  ...(
    [
      ['Red', '#ee9999', '#bb0000'],
      ['Green', '#99ee99', '#008800'],
      ['Violet', '#dd99ee', '#8800aa'],
    ] as const
  ).map(([name, from, to]) =>
    widget(
      `${name} Pin`,
      'pin',
      [10, 25],
      `fillColor2=${from};fillColor3=${to};strokeColor=${to};`,
      'map location place',
    ),
  ),
  widget(
    'Location Balloon',
    'locationBar',
    [155, 35],
    'buttonText=Some Location;barPos=80;pointerPos=bottom;',
    'map place callout',
  ),
  widget('Option Balloon', 'option', [75, 27.5], 'buttonText=Option;barPos=80;pointerPos=bottom;', 'map callout'),
  texted(
    'Copy Balloon',
    'copy',
    40,
    27.5,
    'fillColor=#000000;fillColor3=#ffffff;strokeColor=#000000;fontColor=#ffffff;fontSize=8.5;spacingBottom=8;',
    'paste callout',
    'Copy',
  ),
  widget(
    'Copy Area',
    'copyArea',
    [75, 60],
    'buttonText=Copy;fillColor=#000000;fillColor2=#000000;fillColor3=#ffffff;textColor=#ffffff;strokeColor=#000000;',
    'selection text paste',
  ),
  widget('iPhone Keyboard', 'keybLetters', [SCREEN_WIDTH, 100], 'strokeColor=none;', 'letters keys typing'),
  widget('iPhone Number Keyboard', 'keybNumbers', [SCREEN_WIDTH, 100], 'strokeColor=none;', 'digits keys typing'),
  widget('iPhone Symbol Keyboard', 'keybSymbols', [SCREEN_WIDTH, 100], 'strokeColor=none;', 'signs keys typing'),
  widget('Incoming Call Buttons', 'callDialog', [SCREEN_WIDTH, 50], 'strokeColor=none;', 'answer decline'),
  widget('Call Options', 'callButtons', [SCREEN_WIDTH, 110], 'strokeColor=none;', 'mute speaker hold keypad'),
  widget('Video Controls', 'videoControls', [150, 50], 'strokeColor=none;barPos=60;', 'player play pause volume'),
  widget(
    'Grid of Icons',
    'iconGrid',
    [150, 200],
    'gridSize=4,5;fillColor=#ffffff;strokeColor=#a0a0a0;',
    'apps home screen',
  ),
  widget('Alphabet Index', 'alphaList', [15, 250], 'textColor=#666666;', 'letters contacts list'),
  widget('Home Page Dots', 'homePageControl', [50, 5], 'fillColor=#666666;strokeColor=#cccccc;', 'page control search'),
  widget('iPhone Page Dots', 'pageControl', [50, 5], 'fillColor=#666666;strokeColor=#cccccc;', 'page control pager'),
];
