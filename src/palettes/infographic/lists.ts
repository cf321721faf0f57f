/*
 * Composes the palette entries for infographic lists such as chevrons, ribbons, slanted labels and
 * percentage bars. A shared helper calls a callback for each index from 0 and flattens the
 * returned boxes into a single entry; the count defaults to the length of the main colour series,
 * which is five. The index does double duty: it picks the colour and multiplies the pitch that
 * shifts the row or column. Box order matters where neighbours overlap, because the later box lies
 * on top.
 */
import type { CellTemplate, PaletteEntry, Size } from '../../editor/sidebar';
import { box, entry } from '../parts/cells';
import { chevronHead, chevronText, LINES, numberCircle, numberedLabel } from './items';
import { FOUR, LIGHT, LOREM, MAIN, PALE } from './series';

/** An entry of like rows or columns; the cells of a row lie above those before it. */
const rows = (
  title: string,
  tags: string,
  size: Size,
  row: (i: number) => readonly CellTemplate[],
  count: number = MAIN.length,
): PaletteEntry => entry(title, tags, size, ...Array.from({ length: count }, (_, i) => row(i)).flat());

const numberSquare = (fill: string): string =>
  `html=1;whiteSpace=wrap;fillColor=${fill};strokeColor=none;shadow=0;fontSize=17;fontColor=#FFFFFF;align=center;` +
  'fontStyle=1;rounded=0;';
/**
 * Shared by the arrow list and the ribbon list. It ends with a semicolon so that a caller can
 * append keys of its own.
 */
const ribbonLabel = (fill: string): string =>
  'shape=qzgraph.infographic.ribbonSimple;notch1=0;notch2=10;notch=0;html=1;whiteSpace=wrap;' +
  `fillColor=${fill};strokeColor=none;shadow=0;fontSize=17;fontColor=#FFFFFF;align=left;spacingLeft=10;fontStyle=1;`;
/**
 * The align argument is a whole style fragment with its closing semicolon, since it is pasted
 * between two other keys.
 */
const angled = (fill: string, align: string): string =>
  `shape=qzgraph.infographic.parallelogram;dx=5;html=1;whiteSpace=wrap;fillColor=${fill};strokeColor=none;shadow=0;` +
  `fontSize=17;fontColor=#FFFFFF;${align}fontStyle=1;`;
/**
 * Number and label take the same index in the main and the light series, so the two halves of a
 * row match in hue. Both series have five colours, so i must stay within 0 to 4.
 */
const angledNumber = (i: number): string => angled(MAIN[i], 'align=center;');
const angledLabel = (i: number): string => angled(LIGHT[i], 'align=left;spacingLeft=10;');

const column = (fill: string): string =>
  'verticalLabelPosition=middle;verticalAlign=top;html=1;shape=qzgraph.infographic.numberedEntryVert;dy=25;' +
  'strokeColor=none;fontSize=17;fontColor=#FFFFFF;align=center;labelPosition=center;spacingTop=32;fontStyle=1;' +
  `whiteSpace=wrap;fillColor=${fill};`;

/**
 * Heads are 160 wide at a pitch of 155, so neighbours overlap by 5, while the texts are 150 wide
 * and keep a gap of 5. The pale series has four colours, hence the modulo: the fifth column, i =
 * 4, takes the first pale colour again.
 */
export const chevronList = rows('Chevron list', 'chevron list', [780, 180], i => [
  box('LABEL', [155 * i, 0, 160, 30], `${chevronHead(MAIN[i])}fontColor=#FFFFFF;`),
  box(LINES, [155 * i, 40, 150, 140], chevronText(PALE[i % PALE.length])),
]);

/**
 * In the numbered list the label starts at x = 30, half way under the circle of 60, so the circle
 * has to come second to lie above it.
 */
export const plainLists: readonly PaletteEntry[] = [
  rows('Numbered List', 'numbered list', [200, 320], i => [
    box('Label', [30, 10 + 65 * i, 220, 40], numberedLabel(LIGHT[i])),
    box(String(i + 1), [0, 65 * i, 60, 60], numberCircle(MAIN[i])),
  ]),
  rows('List', 'list', [420, 160], i => [box('Label', [85 * i, 0, 80, 160], column(MAIN[i]))]),
];

/**
 * Labels widen by 20 per row: 95 for the first and 175 for the fifth, which ends at 45 + 175 =
 * 220, the width of the entry. In the last list the labels keep their width and each row moves 50
 * to the left instead.
 */
export const slantedLists: readonly PaletteEntry[] = [
  rows('Arrow List', 'arrow list', [220, 220], i => [
    box(String(i + 1), [0, 45 * i, 40, 40], numberSquare(MAIN[i])),
    box('Label', [45, 45 * i, 95 + 20 * i, 40], ribbonLabel(LIGHT[i])),
  ]),
  rows('Angled List', 'angled list', [220, 170], i => [
    box(String(i + 1), [0, 35 * i, 50, 30], angledNumber(i)),
    box('Label', [45, 35 * i, 95 + 20 * i, 30], angledLabel(i)),
  ]),
  rows('Angled List', 'angled list', [390, 170], i => [
    box(String(i + 1), [200 - 50 * i, 35 * i, 50, 30], angledNumber(i)),
    box('Label', [245 - 50 * i, 35 * i, 145, 30], angledLabel(i)),
  ]),
];

/**
 * One value for each of the four rows, used both as text and as bar length.
 */
const percentages = [30, 75, 90, 25];
const bar = (fill: string, more = ''): string =>
  `whiteSpace=wrap;html=1;fixedSize=1;size=10;fillColor=${fill};strokeColor=none;${more}`;

/**
 * Both entries pass a count of 4, because the percentages and the two colour series used here have
 * four elements; a fifth row would read undefined. A full bar is 300 wide, so one percent is 3
 * units: 75 gives 225. The coloured bar follows the pale one in order to lie over it.
 */
export const percentageLists: readonly PaletteEntry[] = [
  rows(
    'Percentage list',
    'percent percentage list',
    [370, 190],
    i => [
      box(
        `${percentages[i]}%`,
        [0, 50 * i, 60, 40],
        'shape=step;perimeter=stepPerimeter;whiteSpace=wrap;html=1;fixedSize=1;size=10;fillColor=#4A5768;strokeColor=none;' +
          'fontSize=16;fontColor=#ffffff;fontStyle=1;rounded=0;',
      ),
      box('', [70, 10 + 50 * i, 300, 20], bar(PALE[i])),
      box('', [70, 10 + 50 * i, 3 * percentages[i], 20], bar(FOUR[i], 'shadow=0;')),
    ],
    4,
  ),
  rows(
    'Percentage list',
    'percent percentage list',
    [300, 190],
    i => {
      const text = `html=1;whiteSpace=wrap;verticalAlign=middle;fontColor=${FOUR[i]};fontSize=14;fontStyle=1;`;
      return [
        box('Label', [0, 50 * i, 200, 20], `text;${text}align=left;`),
        box(`${percentages[i]}%`, [200, 50 * i, 100, 20], `text;${text}align=right;`),
        box('', [0, 22 + 50 * i, 300, 10], `${bar(PALE[i])}rounded=1;arcSize=50;`),
        box('', [0, 22 + 50 * i, 3 * percentages[i], 10], `${bar(FOUR[i])}rounded=1;arcSize=50;`),
      ];
    },
    4,
  ),
];

/**
 * Banners are 100 high at a pitch of 60, so each covers the lowest 40 of the one before. The last
 * is 120 high and ends at 240 + 120 = 360, the height of the entry.
 */
export const foldedBanners = rows('Folded Banners', 'folded banners', [200, 360], i => [
  box(
    'Label',
    [0, 60 * i, 200, i === 4 ? 120 : 100],
    `html=1;shape=qzgraph.infographic.bannerHalfFold;dx=40;dx2=20;notch=15;fillColor=${MAIN[i]};strokeColor=none;` +
      'align=left;verticalAlign=top;fontColor=#ffffff;fontSize=14;fontStyle=1;spacingLeft=25;spacingTop=5;',
  ),
]);

/**
 * The label style already sets a bold font of 17; the keys appended here rely on the later value
 * of a repeated key winning.
 */
export const ribbonList = rows('Ribbon List', 'ribbon list', [300, 300], i => [
  box(
    String(i + 1),
    [0, 60 * i, 70, 50],
    `html=1;whiteSpace=wrap;shape=qzgraph.infographic.ribbonFrontFolded;dx=10;dy=8;notch=0;fillColor=${MAIN[i]};` +
      'strokeColor=none;fontColor=#FFFFFF;fontSize=17;fontStyle=1;spacingTop=6;',
  ),
  box(LOREM, [70, 8 + 60 * i, 230, 42], `${ribbonLabel(LIGHT[i])}fontSize=11;fontStyle=0;spacingRight=10;`),
]);

/**
 * The pitch of 48 is 14 less than the height of 62, the same amount as dy. Odd rows are mirrored
 * through i % 2.
 */
export const roll = rows('Roll', 'roll', [240, 290], i => [
  box(
    'Label',
    [0, 48 * i, 240, 62],
    `html=1;whiteSpace=wrap;shape=qzgraph.infographic.ribbonRolled;dx=20;dy=14;flipH=${i % 2};fillColor=${MAIN[i]};` +
      'strokeColor=none;fontColor=#FFFFFF;fontSize=14;fontStyle=1;',
  ),
]);
