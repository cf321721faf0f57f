/*
 * Builds the Bootstrap entries for dropdown buttons, their open menus, stand-alone lists and
 * select fields. Menus are made of rows that are created once and shared as the same objects by
 * several entries, so a row must not be changed for one of them. A toggle and an openMenu are
 * placed side by side in one entry by open and towards, while list puts rows straight into a menu
 * frame. The selects are exported apart from the dropdowns because the forms palette lists them
 * among its own entries.
 */
import type { CellsEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { type Box, caret, cell, EMAIL, ENDS, entry, MENU, pinned, shaped, single } from './style';

/**
 * SPACER and narrow replace the exact text spacingLeft=20 in here to get a smaller indent; if it
 * is reworded, they silently keep the wide one.
 */
const ITEM = `verticalAlign=middle;spacingLeft=20;spacingRight=10;overflow=hidden;${ENDS}`;
const SPACER = `text;align=center;${ITEM.replace('spacingLeft=20', 'spacingLeft=10')}fontColor=inherit;`;
const DIVIDER = `text;shape=line;strokeColor=inherit;align=center;${ITEM}fontColor=inherit;`;

/**
 * The width of 60 is not that of a menu, which is 170. Only the heights matter for the sums below:
 * 30 for an item, 10 for a spacer or divider.
 */
const row = (style: string, height: number, value = ''): VertexTemplate => cell(value, style, [0, 0, 60, height]);

/**
 * A given font replaces the whole default, so it has to repeat the size and the style even if just
 * the colour differs.
 */
const item = (text: string, font = 'fontColor=inherit;fontSize=14;fontStyle=0;', fill = ''): VertexTemplate =>
  row(`text;${fill}align=left;${ITEM}${font}`, 30, text);
/**
 * Takes only the text, so it can be handed to map directly, and the index that map adds is
 * ignored.
 */
const narrow = (text: string): VertexTemplate =>
  row(
    `text;align=left;${ITEM.replace('spacingLeft=20', 'spacingLeft=10')}fontColor=inherit;fontSize=14;fontStyle=0;`,
    30,
    text,
  );

const actions = ['Action', 'Another Action', 'Something else here'];
const spacer = row(SPACER, 10);
/**
 * The arrow function keeps the index and the array that map passes from landing in the font and
 * fill parameters of item.
 */
const separated = [...actions.map(text => item(text)), row(DIVIDER, 10), item('Separated link')];
/**
 * Stands in for the spacer rows: a menu with this style has 10 above and below its items without
 * any extra cells.
 */
const MARGIN = 'marginTop=10;marginBottom=10;';

/**
 * The first element of each tuple is the style of the frame and the rest are its rows. Without as
 * const the elements would merge into one union type, and openMenu could not take them apart.
 */
const menus = {
  short: [MENU, spacer, ...actions.map(narrow), spacer],
  divided: [MENU, spacer, ...separated, spacer],
  margined: [MENU + MARGIN, ...separated],
} as const;

/**
 * The default height fits the short menu: 10 + 3 * 30 + 10 = 110. The separated rows take 3 * 30 +
 * 10 + 30 = 130, which makes 150 with both margins, the height that towards passes.
 */
const openMenu = (name: keyof typeof menus, [x, y]: readonly [number, number], height = 110): VertexTemplate => {
  const [style, ...rows] = menus[name];
  return cell('', style, [x, y, 170, height], ...rows);
};

interface Look {
  fill?: string;
  text?: string;
  /**
   * Handed on to caret; when it is left out, caret falls back on its own default.
   */
  direction?: string;
  /** What stands at the end of the style in place of the spacing at the left; the label is at the right. */
  right?: string;
}

/**
 * The caret takes the text colour, so the two stay alike on any fill. Giving right changes both
 * the alignment and the spacing, because it replaces spacingLeft=10; as a whole.
 */
const toggle = (label: string, box: Box, { fill = '#6C767D', text = '#ffffff', direction, right }: Look = {}) =>
  cell(
    label,
    shaped(
      'rrect',
      `rSize=5;strokeColor=none;strokeWidth=1;fillColor=${fill};fontColor=${text};whiteSpace=wrap;` +
        `align=${right ? 'right' : 'left'};verticalAlign=middle;fontStyle=0;fontSize=14;${right ?? 'spacingLeft=10;'}`,
    ),
    box,
    caret(text, direction),
  );

/**
 * The menu starts at 43, a gap of 3 below the button's 40, and 43 + 110 gives the entry its height
 * of 153. Title and tags are the same for all variants; only the label on the button differs.
 */
const open = (label: string, width: number, menu: keyof typeof menus, look?: Look): CellsEntry =>
  entry(
    'Dropdown button',
    'bootstrap dropdown button',
    [170, 153],
    toggle(label, [0, 0, width, 40], look),
    openMenu(menu, [0, 43]),
  );

/** A button whose menu opens to another side: closed, and with the menu at its place. */
const towards = (
  name: string,
  look: Look,
  width: number,
  at: readonly [number, number],
  menu: readonly [number, number],
  size: Size,
): CellsEntry[] => {
  const [title, tags] = [`${name} button`, `bootstrap ${name.toLowerCase()} button`];
  // The size has to enclose both parts. For Dropup the menu covers 0 to 150 and the button starts
  // at 153, so the height is 153 + 40 = 193. For Dropright the menu starts at 98, and 98 + 170 =
  // 268 is the width.
  return [
    entry(title, tags, [width, 40], toggle(name, [0, 0, width, 40], look)),
    entry(title, tags, size, toggle(name, [...at, width, 40], look), openMenu('margined', menu, 150)),
  ];
};

/**
 * The frame of 110 holds three items of 30 and the two margins of 10.
 */
const list = (title: string, tags: string, ...rows: readonly VertexTemplate[]) =>
  single(title, tags, '', MENU + MARGIN, [170, 110], ...rows);

const LABEL = 'fillColor=none;strokeColor=none;align=left;spacing=20;fontSize=14;';
const INPUT = shaped(
  'rrect',
  'rSize=5;fillColor=none;strokeColor=#999999;align=left;spacing=15;fontSize=14;fontColor=#6C767D;',
);
/**
 * The tuples are text, style and box, and as const keeps each box a tuple of four numbers. Boxes
 * count from the top left corner of the panel, which is 220 wide, so fields 180 wide that start at
 * 20 leave 20 on either side.
 */
const signIn = (
  [
    ['Email address', LABEL, [0, 10, 220, 40]],
    [EMAIL, INPUT, [20, 50, 180, 30]],
    ['Password', LABEL, [0, 90, 220, 40]],
    ['Password', INPUT, [20, 130, 180, 30]],
    [
      'Remember me',
      shaped(
        'rrect',
        'rSize=2;fillColor=#EDEDED;strokeColor=#999999;align=left;fontSize=14;fontColor=#000000;labelPosition=right;' +
          'verticalLabelPosition=middle;verticalAlign=middle;spacingLeft=5;spacingTop=-2;gradientColor=#DEDEDE;',
      ),
      [20, 180, 10, 10],
    ],
    [
      'Sign in',
      shaped('rrect', 'rSize=5;fillColor=#0085FC;strokeColor=none;align=center;fontSize=14;fontColor=#FFFFFF;'),
      [20, 210, 70, 40],
    ],
    ['', 'shape=line;strokeColor=#999999;perimeter=none;resizeWidth=1;', [0, 260, 220, 10]],
    ['New around here? Sign up<br><br>Forgot password?', `html=1;${LABEL}`, [0, 275, 220, 60]],
  ] as const
).map(([text, style, box]) => pinned(text, style, [0, 0], box));

export const dropdowns: readonly CellsEntry[] = [
  entry(
    'Dropdown button',
    'bootstrap dropdown button',
    [140, 40],
    toggle('Dropdown button', [0, 0, 140, 40], { right: 'spacingRight=20;' }),
  ),
  open('Dropdown button', 140, 'short'),
  open('Primary', 80, 'divided', { fill: '#006AC9' }),
  open('Secondary', 100, 'divided'),
  open('Success', 85, 'margined', { fill: '#33A64C' }),
  open('Info', 60, 'margined', { fill: '#1CA5B8' }),
  open('Warning', 90, 'margined', { fill: '#FFBC26', text: '#000000' }),
  open('Danger', 80, 'margined', { fill: '#DB2843' }),
  ...towards('Dropup', { direction: 'north' }, 80, [0, 153], [0, 0], [170, 193]),
  ...towards('Dropright', { direction: 'east' }, 95, [0, 0], [98, 0], [268, 150]),
  ...towards('Dropleft', { direction: 'west', right: 'spacingRight=10;' }, 85, [173, 0], [0, 0], [258, 150]),
  list(
    'List with active item',
    'list with active item',
    item('Regular link'),
    item('Active link', 'fontColor=#ffffff;fontSize=14;fontStyle=0;', 'fillColor=#0085FC;'),
    item('Another link'),
  ),
  list(
    'List with disabled item',
    'list with active item',
    item('Regular link'),
    item('Disabled link', 'fontColor=#6C767D;fontSize=14;fontStyle=0;'),
    item('Another link'),
  ),
  entry(
    'Dropdown with right aligned menu',
    'bootstrap dropdown right aligned menu',
    [170, 153],
    toggle('Right-aligned menu', [15, 0, 155, 40], { right: 'spacingLeft=10;spacingRight=20;' }),
    openMenu('short', [0, 43]),
  ),
  list(
    'List with dropdown header',
    'list with active item',
    item('Dropdown header', 'fontColor=#757E85;fontSize=12;fontStyle=1;'),
    item('Action'),
    item('Another action'),
  ),
  list('List with divider', 'bootstrap list with divider', ...separated),
  single(
    'List with divider',
    'bootstrap list with divider',
    '',
    shaped('rrect', 'rSize=5;fillColor=#ffffff;strokeColor=#999999;'),
    [220, 345],
    ...signIn,
  ),
];

/**
 * size is only the word used in the title and tags; the measure is height. The given style comes
 * last and has to bring the font size and the spacing, which the shared part does not set.
 */
const select = (size: string, label: string, height: number, style: string) =>
  single(
    `${size} dropdown button`,
    `bootstrap ${size.toLowerCase()} dropdown button`,
    label,
    shaped(
      'rrect',
      'rSize=5;strokeColor=#505050;strokeWidth=1;fillColor=#ffffff;fontColor=#777777;whiteSpace=wrap;align=left;' +
        `verticalAlign=middle;fontStyle=0;${style}`,
    ),
    [800, height],
    caret('#495057'),
  );

export const selects = [
  select('Large', 'Large select', 50, 'fontSize=18;spacing=20;'),
  select('Default size', 'Default select', 40, 'fontSize=14;spacingRight=0;spacing=17;'),
  select('Small', 'Small select', 30, 'fontSize=12;spacing=15;'),
];
