/*
 * Builds the entries for the larger surfaces of a mobile interface, from navigation bars and
 * sheets to lists and menus. Small helpers return arrays of parts for repeated rows, which are
 * spread into the parts of a composed entry at fixed positions. Sizes are worked out by hand: a
 * frame's height is the sum of its rows and margins, so adding a row means enlarging the frame
 * too.
 */
import type { CellsEntry, PaletteEntry, VertexTemplate } from '../../editor/sidebar';
import { composed, icon, label, part, series } from '../parts/interfaceParts';
import { ACCENT, BUTTON, FLAT, GREY, LINE, PRIMARY, RAISED, START, SURFACE, secondary, WORDS } from './style';

const text = `fontSize=14;fontColor=#212121;`;

/**
 * The first of the three tabs is the selected one. Each is 120 wide, and an icon of 22 at 49 has
 * its middle at 60, right above the centre of its text. Icons end at 32 and the texts start at 33,
 * so neither can grow without moving the other.
 */
const navigation = (title: string, color: string, selected: string, other: string): CellsEntry =>
  composed(
    title,
    `${WORDS} bottom navigation tab`,
    `${SURFACE}shadow=1;fillColor=${color};`,
    [360, 56],
    [
      ...series(['Home', 'Favorites', 'Search'], {
        size: [120, 20],
        at: [0, 33],
        step: [120, 0],
        style: i => `${FLAT}fontSize=12;fontColor=${i ? other : selected};`,
      }),
      ...['home', 'favorite', 'search'].map((name, i) => icon(name, [49 + 120 * i, 10], 22, i ? other : selected)),
    ],
  );

export const bottomNavigation: PaletteEntry[] = [
  navigation('Light Bottom Navigation', '#ffffff', PRIMARY, GREY),
  navigation('Colored Bottom Navigation', PRIMARY, '#ffffff', '#c5cae9'),
];

/** Lines with an icon before each text. */
const iconList = (names: readonly string[], texts: readonly string[], width: number, top = 0): VertexTemplate[] =>
  texts.flatMap((value, i) => [
    part(`${FLAT}align=left;spacingLeft=56;`, [0, top + 48 * i], [width, 48], value),
    icon(names[i], [18, top + 48 * i + 13], 22, GREY),
  ]);

/**
 * In the list sheet three rows of 48 with a margin of 8 at either end make up the height of 160.
 * In the grid an icon of 30 at 30 is centred on 45, the middle of a text 90 wide. Names, colours
 * and texts are matched by index and need the same length.
 */
export const bottomSheets: PaletteEntry[] = [
  composed(
    'Bottom Sheet List',
    `${WORDS} sheet share`,
    `${SURFACE}shadow=1;`,
    [360, 160],
    iconList(['share', 'upload', 'edit'], ['Share', 'Upload', 'Edit'], 360, 8),
  ),
  composed(
    'Bottom Sheet Grid',
    `${WORDS} sheet share`,
    `${SURFACE}shadow=1;`,
    [360, 130],
    [
      label('Open in', [14, 4], [330, 36], secondary),
      ...['mail', 'chat', 'cloud', 'folder'].map((name, i) =>
        icon(name, [30 + 90 * i, 48], 30, [ACCENT, PRIMARY, '#009688', '#ff9800'][i]),
      ),
      ...series(['Mail', 'Chat', 'Cloud', 'Files'], {
        size: [90, 24],
        at: [0, 90],
        step: [90, 0],
        style: `${FLAT}fontSize=12;`,
      }),
    ],
  ),
];

/** Title, picture and buttons. */
export const cards: PaletteEntry[] = [
  composed(
    'Card with Picture',
    `${WORDS} card image media`,
    RAISED,
    [300, 290],
    [
      part(`${SURFACE}fillColor=#c5cae9;`, [0, 0], [300, 160]),
      icon('photo', [120, 50], 60, '#ffffff'),
      label('Title', [14, 166], [270, 30], 'fontSize=20;'),
      label('Supporting text tells more about the subject of this card.', [14, 194], [270, 40], secondary),
      part(`${FLAT}${BUTTON}fontColor=${PRIMARY};`, [8, 246], [80, 36], 'SHARE'),
      part(`${FLAT}${BUTTON}fontColor=${PRIMARY};`, [92, 246], [100, 36], 'READ MORE'),
    ],
  ),
  composed(
    'Text Card',
    `${WORDS} card`,
    RAISED,
    [300, 140],
    [
      label('Title', [14, 10], [270, 30], 'fontSize=20;'),
      label('Supporting text tells more about the subject of this card.', [14, 40], [270, 44], secondary),
      part(`${FLAT}${BUTTON}fontColor=${PRIMARY};`, [8, 96], [80, 36], 'ACTION'),
    ],
  ),
];

/**
 * Lines the buttons up against the right edge, with a gap of 8. Two buttons in a dialog 280 wide
 * start at 280 - 160 - 8 = 112 and end at 272. The width is 80 for any text, so a longer one
 * doesn't push its neighbours.
 */
const buttons = (texts: readonly string[], y: number, right: number): VertexTemplate[] =>
  series(texts, {
    size: [80, 36],
    at: [right - 80 * texts.length - 8, y],
    step: [80, 0],
    style: `${FLAT}${BUTTON}fontColor=${PRIMARY};`,
  });

/**
 * The buttons start 44 above the bottom, at 106 of 150 and at 206 of 250, which leaves 8 below
 * their height of 36. The choices begin at 50 and end at 194, so a fourth row would run into the
 * buttons.
 */
export const dialogs: PaletteEntry[] = [
  composed(
    'Material Alert',
    `${WORDS} dialog message confirm`,
    RAISED,
    [280, 150],
    [
      label('Delete this file?', [20, 14], [240, 30], 'fontSize=18;'),
      label('It will be gone from all your devices.', [20, 46], [240, 40], `${secondary}fontSize=14;`),
      ...buttons(['CANCEL', 'DELETE'], 106, 280),
    ],
  ),
  composed(
    'Choice Dialog',
    `${WORDS} dialog radio select`,
    RAISED,
    [280, 250],
    [
      label('Ringtone', [20, 10], [240, 36], 'fontSize=18;'),
      ...iconList(['radio_on', 'radio_off', 'radio_off'], ['None', 'Bells', 'Waves'], 280, 50),
      ...buttons(['CANCEL', 'OK'], 206, 280),
    ],
  ),
];

/**
 * The inset line starts at 72, in line with the texts of the contact list, and its 288 reach the
 * right end of 360. Its frame has no fill, so the line alone is seen.
 */
export const dividers: PaletteEntry[] = [
  { title: 'Full Divider', style: LINE, size: [360, 1], tags: `${WORDS} line separator` },
  composed('Inset Divider', `${WORDS} line separator`, FLAT, [360, 1], [part(LINE, [72, 0], [288, 1])]),
];

/**
 * Returns the two texts of a row 72 high, whose top is y. The title ends at y + 36, where the
 * details begin.
 */
const twoLines = (title: string, details: string, y: number): VertexTemplate[] => [
  label(title, [72, y + 12], [220, 24], text),
  label(details, [72, y + 36], [220, 20], secondary),
];

/**
 * Contact rows begin at 0 and 72. The avatar, 40 high at 16, and the star, 22 high at 25, are both
 * centred on 36, half a row. A third row needs a third name and avatar colour, since both are
 * picked by index from lists of two.
 */
export const lists: PaletteEntry[] = [
  composed(
    'One-Line List',
    `${WORDS} list`,
    SURFACE,
    [360, 144],
    series(['Item 1', 'Item 2', 'Item 3'], { size: [360, 48], step: [0, 48], style: FLAT + START }),
  ),
  composed(
    'Icon List',
    `${WORDS} list`,
    SURFACE,
    [360, 144],
    iconList(['folder', 'star', 'delete'], ['All Files', 'Starred', 'Trash'], 360),
  ),
  composed(
    'Contact List',
    `${WORDS} list avatar two lines people`,
    SURFACE,
    [360, 144],
    [0, 72].flatMap((y, i) => [
      icon('avatar', [16, y + 16], 40, ['#9fa8da', '#f48fb1'][i]),
      ...twoLines(['First Contact', 'Second Contact'][i], 'Last message', y),
      icon('star', [320, y + 25], 22, i ? '#bdbdbd' : '#ffc107'),
    ]),
  ),
];

/**
 * Rows start 8 below the top and leave 8 at the bottom: 3 * 48 + 16 = 160, and 3 * 32 + 16 = 112
 * for the denser menu. In the side menu four rows from 152 end at 344, within the 360 of the
 * frame.
 */
export const menus: PaletteEntry[] = [
  composed(
    'Material Menu',
    `${WORDS} menu popup context`,
    RAISED,
    [150, 160],
    series(['Cut', 'Copy', 'Paste'], { size: [150, 48], at: [0, 8], step: [0, 48], style: FLAT + START }),
  ),
  composed(
    'Cascading Menu',
    `${WORDS} menu desktop submenu`,
    RAISED,
    [180, 112],
    [
      ...series(['Font', 'Spacing', 'Numbering'], { size: [180, 32], at: [0, 8], step: [0, 32], style: FLAT + START }),
      ...[0, 1, 2].map(i => icon('right', [158, 18 + 32 * i], 11, GREY)),
    ],
  ),
  composed(
    'Side Menu',
    `${WORDS} navigation drawer menu`,
    `${SURFACE}shadow=1;`,
    [260, 360],
    [
      part(`${SURFACE}fillColor=${PRIMARY};`, [0, 0], [260, 140]),
      icon('avatar', [16, 24], 56, '#ffffff'),
      label('name@example.com', [14, 96], [230, 30], 'fontSize=14;fontColor=#ffffff;'),
      ...iconList(['mail', 'star', 'send', 'settings'], ['Inbox', 'Starred', 'Sent', 'Settings'], 260, 152),
    ],
  ),
];
