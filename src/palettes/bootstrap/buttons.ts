/*
 * Builds the sidebar entries for Bootstrap alerts, buttons, button groups, spinners and progress
 * bars. Small factories turn a role's colours or a label into a style string and hand it to the
 * shared helpers, which make the entries and their cells. Joined buttons take their colours from
 * the group around them, while badges, spinners and the fills of bars are children placed inside a
 * parent. The three exported lists are built once, when the module loads.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { caret, cell, ENDS, getEnd, pinned, type Role, roles, shaped, single, stack } from './style';

const BUTTON = 'rSize=5;strokeWidth=1;whiteSpace=wrap;align=center;verticalAlign=middle;fontStyle=0;fontSize=14;';

/** A colour with so much of it on white. Texts stay readable on it on a dark page, which would shine through. */
const tint = (color: string, share: number): string =>
  `#${[1, 3, 5]
    .map(i => Math.round(255 - (255 - Number.parseInt(color.slice(i, i + 2), 16)) * share))
    .map(part => part.toString(16).padStart(2, '0').toUpperCase())
    .join('')}`;

/**
 * The border keeps 40% of the role's colour and the fill 20%, so the edge stays stronger than the
 * inside. With 0.4, #0085FC becomes #99CEFE: red is 255 - 255 × 0.4 = 153, or 99. The colours must
 * have six hex digits, as tint cuts them at fixed places.
 */
const alert = ({ name, fill, border }: Role) =>
  single(
    `${name} alert`,
    'bootstrap alert message',
    `A simple ${name.toLowerCase()} alert`,
    shaped(
      'rrect',
      `rSize=5;strokeColor=${tint(border, 0.4)};strokeWidth=1;fillColor=${tint(fill, 0.2)};fontColor=#212529;` +
        'whiteSpace=wrap;align=left;verticalAlign=middle;spacingLeft=10;fontStyle=0;fontSize=14;',
    ),
    [800, 40],
  );

const solid = ({ name, fill, text }: Role) =>
  single(
    `${name} button`,
    'bootstrap button',
    name,
    shaped('rrect', `${BUTTON}strokeColor=none;fillColor=${fill};fontColor=${text};`),
    [90, 40],
  );

/**
 * Line and text have colours of their own in a role, apart from the fill and text that solid uses.
 */
const outlined = ({ name, outline, outlineText }: Role) =>
  single(
    `${name} outline button`,
    'bootstrap button outline',
    name,
    shaped('rrect', `${BUTTON}strokeColor=${outline};fillColor=none;fontColor=${outlineText};`),
    [90, 40],
  );

/** A button in a row or column of joined ones. */
const joined = (value: string, index: number, count: number, isRow: boolean, width: number): VertexTemplate => {
  // Depends on the place in the group: where getEnd gives no name, no shape is written and the
  // part keeps the plain one.
  const end = getEnd(index, count, isRow);
  const shape = end ? `shape=qzgraph.bootstrap.${end};` : '';
  // The label itself decides: a part reading "Dropdown" gets a caret and the menu style, so
  // rewording it turns it into a plain button.
  const isMenu = value === 'Dropdown';
  const text = isMenu
    ? 'align=left;verticalAlign=middle;overflow=visible;'
    : 'align=center;verticalAlign=middle;spacingLeft=10;spacingRight=10;overflow=hidden;';
  // A menu that is not at an end gets no radius, such as the fifth of six parts in the last
  // vertical group.
  const radius = isMenu && !end ? '' : 'rSize=5;';
  // The colours are inherited, so recolouring the group recolours its parts together.
  const own = `${shape}${radius}fillColor=inherit;fontColor=inherit;${isMenu ? 'spacing=10;dropTarget=0;' : ''}`;
  // Parts of a group start at 0, 0, because the group's stack sets their places; the test sees
  // them at 0, 30, 60 and so on.
  return cell(
    value,
    `text;strokeColor=inherit;${text}${ENDS}${own}`,
    [0, 0, width, 30],
    ...(isMenu ? [caret('#ffffff', 'south', 'sketch=0;')] : []),
  );
};

/**
 * A single width serves all the parts: [60] makes three of 60, while [30, 30, 90] widens just the
 * last.
 */
const row = (texts: readonly string[], widths: readonly number[]): VertexTemplate[] =>
  texts.map((text, i) => joined(text, i, texts.length, true, widths[i] ?? widths[0]));

/**
 * The width is not worked out from the cells, so a caller has to keep it in step, as with 3 × 60 =
 * 180 or 8 × 30 = 240.
 */
const horizontal = (tags: string, width: number, ...cells: VertexTemplate[]) =>
  single('Button group, horizontal', tags, '', stack(true), [width, 30], ...cells);

/**
 * The height of 180 fits six parts of 30, so the callers pass six labels.
 */
const vertical = (width: number, ...texts: string[]) =>
  single(
    'Button group, vertical',
    'button group vertical',
    '',
    stack(false),
    [width, 180],
    ...texts.map((text, i) => joined(text, i, texts.length, false, width)),
  );

/**
 * The "@" box covers the first 30 of the field, and the left spacing of 40 keeps the text clear of
 * it.
 */
const input = cell(
  'Input Group Example',
  shaped(
    'rrect',
    'rSize=5;strokeColor=#CED4DA;html=1;whiteSpace=wrap;fillColor=#FFFFFF;fontColor=#7D868C;align=left;spacingLeft=40;sketch=0;',
  ),
  [0, 0, 200, 30],
  pinned(
    '@',
    shaped(
      'leftButton',
      'strokeColor=inherit;gradientColor=inherit;fontColor=inherit;fillColor=#E9ECEF;rSize=5;perimeter=none;' +
        'whiteSpace=wrap;resizeHeight=1;sketch=0;',
    ),
    [0, 0],
    [0, 0, 30, 30],
  ),
);

/**
 * Without its first two, four plain buttons remain, which two dropdowns bring back to six.
 */
const SIX = Array<string>(6).fill('Button');

/**
 * The test takes the first entry that is 120 wide, so another of that width placed before the
 * group with the input would be tested instead.
 */
export const buttons = [
  ...roles.map(alert),
  single(
    'Badge',
    'bootstrap alert',
    'Notifications',
    shaped(
      'rrect',
      'rSize=5;strokeColor=none;strokeWidth=1;fillColor=#0085FC;fontColor=#FFFFFF;whiteSpace=wrap;align=left;' +
        'verticalAlign=middle;spacingLeft=10;fontStyle=0;fontSize=14;',
    ),
    [130, 40],
    pinned(
      '4',
      shaped(
        'rrect',
        'rSize=5;strokeColor=none;strokeWidth=1;fillColor=#ffffff;fontColor=#000000;whiteSpace=wrap;align=center;' +
          'verticalAlign=middle;fontSize=12;',
      ),
      [1, 0.5],
      [-30, -10, 20, 20],
    ),
  ),
  ...roles.map(solid),
  // A light outline can't be seen on a page.
  ...roles.filter(({ name }) => name !== 'Light').map(outlined),
  horizontal('button group horizontal', 180, ...row(['Left', 'Middle', 'Right'], [60])),
  horizontal('bootstrap button group horizontal', 240, ...row(['1', '2', '3', '4', '5', '6', '7', '8'], [30])),
  horizontal(
    'bootstrap button group horizontal',
    120,
    ...row(['1', '2', '3', '4'], [30]),
    cell('', 'text;', [0, 0, 10, 30]),
    input,
  ),
  horizontal('button group horizontal', 180, ...row(['1', '2', 'Dropdown'], [30, 30, 90])),
  vertical(60, ...SIX),
  vertical(90, ...SIX),
  vertical(90, ...SIX.slice(2), 'Dropdown', 'Dropdown'),
];

/** A button that waits. */
const waiting = (title: string, style: string, text: string, spinner: string) =>
  single(
    title,
    `bootstrap ${title.toLowerCase()}`,
    text,
    shaped('rrect', `rSize=5;strokeColor=none;html=1;whiteSpace=wrap;fillColor=#59AFFD;fontColor=#ffffff;${style}`),
    [text ? 110 : 40, 40],
    text ? pinned('', spinner, [0, 0.5], [15, -10, 20, 20]) : pinned('', spinner, [0.5, 0.5], [-10, -10, 20, 20]),
  );

/**
 * Pushes the label to the right, since the spinner takes up 15 to 35 on the left of the button.
 */
const RIGHT = 'align=right;spacing=10;';
/**
 * An arc from 0.25 to 1 leaves a quarter of the circle open.
 */
const RING =
  'html=1;shadow=0;dashed=0;shape=qzgraph.basic.arc;startAngle=0.25;endAngle=1;strokeWidth=4;strokeColor=#ffffff;';
const DOT = 'html=1;shadow=0;dashed=0;shape=ellipse;strokeColor=none;fillColor=#ffffff;';

/**
 * An empty text makes a square button of 40 with the spinner in the middle; with a text it is 110
 * wide and the spinner stands at the left.
 */
export const spinners = [
  waiting('Button with spinner', '', '', RING),
  waiting('Button with spinner', RIGHT, 'Loading...', RING),
  waiting('Button with grow spinner', RIGHT, '', DOT),
  waiting('Button with grow spinner', RIGHT, 'Loading...', DOT),
];

/**
 * The words follow "bar" directly, so they must be empty or begin with a space, as " green" does.
 */
const bar = (title: string, words: string, track: string, ...fills: VertexTemplate[]) =>
  single(title, `bootstrap progress bar${words}`, '', track, [800, 20], ...fills);

/**
 * A fill starts at the left end of its track and is as high as the track, 20.
 */
const part = (colour: string, width = 250, text = '', font = ''): VertexTemplate =>
  pinned(
    text,
    shaped('leftButton', `rSize=5;fillColor=${colour};strokeColor=none;${font}resizeHeight=1;`),
    [0, 0],
    [0, 0, width, 20],
  );

const TRACK = shaped('rrect', 'rSize=5;fillColor=#E9ECEF;strokeColor=none;');
const STRIPED_TRACK = shaped('rrect', 'rSize=5;strokeColor=none;fillColor=#f6f6f6;whiteSpace=wrap;');

/**
 * The fills of the multiple bar all start at 0 and overlap, so the widest must come first: 550,
 * 400 and 150 leave 150, 250 and 150 in sight. For striped bars the search words are cut from the
 * title by length, which works for "Bar" as for "bar": ", striped, blue" becomes " striped blue".
 */
export const progress = [
  bar('Progress bar', '', TRACK, part('#0085FC')),
  bar('Progress bar with label', ' with label', TRACK, part('#0085FC', 250, '25%', 'fontColor=#ffffff;')),
  ...(
    [
      ['green', '#33A64C'],
      ['azure', '#1CA5B8'],
      ['yellow', '#FFBC26'],
      ['red', '#DB2843'],
    ] as const
  ).map(([name, colour]) => bar(`Progress bar, ${name}`, ` ${name}`, TRACK, part(colour))),
  bar('Progress, multiple', ' multiple', TRACK, part('#1CA5B8', 550), part('#33A64C', 400), part('#0085FC', 150)),
  ...(
    [
      ['Progress bar, striped, blue', '#0085FC'],
      ['Progress Bar, striped, green', '#59B958'],
      ['Progress bar, striped, light blue', '#55BFE0'],
      ['Progress bar, striped, yellow', '#EFAC43'],
      ['Progress bar, striped, red', '#DB524C'],
    ] as const
  ).map(([title, colour]) =>
    bar(
      title,
      title.slice('Progress bar'.length).replaceAll(',', ''),
      STRIPED_TRACK,
      cell('', shaped('leftButtonStriped', `fillColor=${colour};fontColor=#FFFFFF;whiteSpace=wrap;`), [0, 0, 500, 20]),
    ),
  ),
];
