/*
 * Builds the Bootstrap palette entries for jumbotrons, list groups, media objects and modal
 * dialogs. Small builders turn texts, sizes and colours into style strings and nested cell
 * templates, and the exported array calls them in the order in which the entries are listed. All
 * of it is evaluated once, when the module loads, so the helpers have to be declared above the
 * array. Some variants are made by replacing a piece of text in a finished style, which silently
 * changes nothing if that piece is no longer there.
 */
import type { VertexTemplate } from '../../editor/sidebar';
import { ITEM_TEXT, LIST_TEXT, MEDIA_TEXT, MORE_MEDIA_TEXT } from './samples';
import { type Box, cell, ENDS, entry, getEnd, LIST, pinned, primaryButton, shaped, single, sized } from './style';

/**
 * The width is fixed at 800. Despite its name, style is only the value put after spacingTop=, so
 * '30' makes the style end with spacingTop=30; and further keys would have to follow a semicolon.
 */
const jumbotron = (
  title: string,
  tags: string,
  height: number,
  style: string,
  label: string,
  ...parts: VertexTemplate[]
) =>
  single(
    title,
    tags,
    label,
    shaped(
      'rrect',
      'rSize=5;strokeColor=none;html=1;whiteSpace=wrap;fillColor=#E9ECEF;fontColor=#474E4F;align=left;' +
        `spacing=15;fontSize=14;verticalAlign=top;spacingTop=${style};`,
    ),
    [800, height],
    ...parts,
  );

const TEXT_START = 'strokeColor=none;fillColor=none;fontColor=#000000;perimeter=none;whiteSpace=wrap;resizeWidth=1;';
/**
 * modal replaces the exact text fontSize=14 in here to enlarge its title, so the two have to
 * change together.
 */
const PLAIN_TEXT = `${TEXT_START}align=left;spacing=2;fontSize=14;verticalAlign=top;`;

/**
 * Without stroke and fill, row draws a light grey border on white; the font colour has no default
 * and must be given.
 */
interface Colors {
  stroke?: string;
  fill?: string;
  font: string;
}

/** A row of a list; the outer ones have round corners. */
const row = (
  text: string,
  [index, count]: readonly [number, number],
  { stroke = '#DFDFDF', fill = '#FFFFFF', font }: Colors,
  [width, height]: readonly [number, number],
  middleRadius = 'rSize=5;',
  ...parts: VertexTemplate[]
): VertexTemplate => {
  // A result from getEnd picks the shape of an outer row; without one the row takes middleRadius
  // instead.
  const end = getEnd(index, count, false);
  // Rows all get the origin 0, 0, as the index only decides the corners. Their heights have to add
  // up to that of the list around them, such as 3 * 100 = 300 for the custom content.
  return cell(
    text,
    `text;strokeColor=${stroke};fillColor=${fill};align=left;verticalAlign=middle;spacingLeft=10;spacingRight=10;` +
      `overflow=hidden;${ENDS}${end ? `shape=qzgraph.bootstrap.${end};rSize=5;` : middleRadius}fontColor=${font};`,
    [0, 0, width, height],
    ...parts,
  );
};

const ITEM_LABEL = `${sized('List group item heading', 16)}<br><br>${ITEM_TEXT}<br>${sized('Donec id elit mi porta.', 11)}`;

/**
 * Index 0 is falsy, so the first row gets the active colours, and its date turns white to stay
 * readable on blue. The date is pinned to the top right corner: an offset of -90 with a width of
 * 90 ends it at the edge of the row.
 */
const customContent = [0, 1, 2].map(i =>
  row(
    ITEM_LABEL,
    [i, 3],
    i ? { fill: '#ffffff', font: '#495057' } : { stroke: '#0085FC', fill: '#0085FC', font: '#ffffff' },
    [300, 100],
    '',
    pinned(
      '3 days ago',
      `strokeColor=none;fillColor=none;fontColor=${i ? '#6C767D' : '#ffffff'};fontSize=11;`,
      [1, 0],
      [-90, 0, 90, 40],
    ),
  ),
);

const pages = ['Home', 'Profile', 'Messages', 'Settings'].map((text, i) =>
  row(text, [i, 4], i ? { font: '#000000' } : { stroke: 'none', fill: '#0085FC', font: '#ffffff' }, [80, 30]),
);

/**
 * The counts are matched to the names by index, so a new name needs a count too, or its badge
 * reads 'undefined'. Passing undefined keeps the default middleRadius while still reaching the
 * parts. In a row 300 wide the badge spans 260 to 290, and -10 centres its height of 20.
 */
const badges = ['Cras justo odio', 'Dapibus ac facilisis in', 'Morbi leo risus'].map((text, i) =>
  row(
    text,
    [i, 3],
    { font: '#333333' },
    [300, 40],
    undefined,
    pinned(
      String([14, 2, 1][i]),
      shaped('rrect', 'rSize=10;fillColor=#0085FC;strokeColor=none;fontColor=#ffffff;fontSize=12;'),
      [1, 0.5],
      [-40, -10, 30, 20],
    ),
  ),
);

const IMAGE = 'strokeColor=none;html=1;whiteSpace=wrap;fillColor=#868E96;fontColor=#DEE2E6;';
/**
 * The breaks are markup, so a cell with this label needs html=1, which media adds to PLAIN_TEXT.
 */
const short = (title: string): string => `${sized(title, 20)}<br>${MEDIA_TEXT}`;
const long = (title: string): string => `${sized(title, 18)}<br><br>${MEDIA_TEXT}<br><br>${MORE_MEDIA_TEXT}`;

/** Pictures, 64 wide, with texts beside them. */
const media = (
  title: string,
  tags: string,
  height: number,
  label: string,
  ...pairs: readonly (readonly [picture: readonly [number, number], text: Box])[]
) =>
  entry(
    title,
    `bootstrap ${tags}`,
    [800, height],
    ...pairs.flatMap(([[x, y], box]) => [
      cell('64x64', IMAGE, [x, y, 64, 64]),
      cell(label, `${PLAIN_TEXT}html=1;`, box),
    ]),
  );

/**
 * The text is 150 high and the picture 64, so y is 0 for the top, (150 - 64) / 2 = 43 for the
 * centre and 150 - 64 = 86 for the bottom.
 */
const aligned = (where: string, y: number) => {
  const title = `${where}-aligned media`;
  return media(title, `${where.toLowerCase()} aligned media`, 150, long(title), [
    [0, y],
    [74, 0, 726, 150],
  ]);
};

/**
 * The header and the footer take 75 each, so the body gets height - 150, which is 50 for a dialog
 * 200 high; height must stay above 150. The title relies on a later verticalAlign overriding the
 * one in PLAIN_TEXT.
 */
const modal = (title: string, height: number, text: string, ...buttons: VertexTemplate[]) =>
  single(
    title,
    'bootstrap modal title dialog',
    '',
    shaped('rrect', 'rSize=5;fillColor=#ffffff;strokeColor=#CCCCCC;'),
    [500, height],
    pinned(
      'Modal title',
      `${PLAIN_TEXT.replace('fontSize=14', 'fontSize=18')}verticalAlign=middle;`,
      [0, 0],
      [15, 0, 440, 60],
    ),
    pinned(
      '×',
      'text;html=1;align=center;verticalAlign=middle;fontSize=22;fontColor=#7F7F7F;',
      [1, 0],
      [-45, 15, 30, 30],
    ),
    pinned('', 'shape=line;strokeColor=#E0E0E0;perimeter=none;resizeWidth=1;', [0, 0], [0, 55, 500, 10]),
    pinned(text, PLAIN_TEXT, [0, 0], [15, 75, 470, height - 150]),
    pinned('', 'shape=line;strokeColor=#E0E0E0;perimeter=none;resizeWidth=1;', [0, 1], [0, -75, 500, 10]),
    ...buttons,
  );
/**
 * Both buttons are measured from the bottom right corner. This one covers -125 to -15 and the
 * other -205 to -135, which leaves a gap of 10 between them.
 */
const save = pinned('Save changes', primaryButton(), [1, 1], [-125, -55, 110, 40]);
const close = pinned('Close', primaryButton().replace('#0085FC', '#6C767D'), [1, 1], [-205, -55, 70, 40]);

const JUMBOTRON_TEXT =
  'This is a simple hero unit, a simple jumbotron-style component for calling extra attention to featured content.';

/**
 * In the media entries a text starts at 74, the picture's 64 and a gap of 10, and 726 is what
 * remains of 800. The nested picture starts at 74 itself, so its text begins at 148 and is 652
 * wide.
 */
export const content = [
  jumbotron(
    'Jumbotron',
    'bootstrap jumbotron',
    220,
    '30',
    `${sized('Hello, world!', 40)}<br><br>${JUMBOTRON_TEXT}`,
    pinned('Learn more', primaryButton(), [0, 1], [20, -70, 110, 45]),
  ),
  jumbotron(
    'Fluid jumbotron',
    'bootstrap fluid jumbotron',
    220,
    '40',
    `${sized('Fluid jumbotron', 40)}<br><br>This is a modified jumbotron that occupies the entire horizontal space of its parent.`,
  ),
  single('List group with badges', 'bootstrap list group badges', '', LIST, [300, 120], ...badges),
  single('Custom content', 'custom content', '', LIST, [300, 300], ...customContent),
  entry(
    'List group',
    'list group',
    [800, 120],
    cell('', LIST, [0, 0, 200, 120], ...pages),
    cell(LIST_TEXT, PLAIN_TEXT, [220, 0, 580, 100]),
  ),
  media('Media object', 'media object', 90, short('Media heading'), [
    [0, 0],
    [74, 0, 726, 90],
  ]),
  media(
    'Nested media object',
    'nested media objects',
    180,
    short('Media heading'),
    [
      [0, 0],
      [74, 0, 726, 90],
    ],
    [
      [74, 90],
      [148, 90, 652, 90],
    ],
  ),
  aligned('Top', 0),
  aligned('Center', 43),
  aligned('Bottom', 86),
  entry(
    'Media object',
    'bootstrap media object',
    [800, 90],
    cell('64x64', IMAGE, [736, 0, 64, 64]),
    cell(short('Media object'), `${PLAIN_TEXT}html=1;`, [0, 0, 726, 90]),
  ),
  media(
    'Media list',
    'media list',
    290,
    short('List-based media object'),
    ...[0, 100, 200].map(
      y =>
        [
          [0, y],
          [74, y, 726, 90],
        ] as const,
    ),
  ),
  modal('Modal title', 200, 'Modal body text goes here.', close, save),
  modal('Modal title with long text', 300, LIST_TEXT, close, save),
];
