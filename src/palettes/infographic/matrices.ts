/*
 * Lays out infographic figures whose tiles touch or mirror each other: matrices, a ring of
 * hexagons, a large triangle and a flower. Positions come either from a small table or from the
 * index of a tile, and each tile becomes a box inside one entry. The table of quarters serves the
 * two small matrices as well as the flower, so a change to its order recolours all three. Matrix
 * entries place their tiles first and append the row and column headers after them.
 */
import type { PaletteEntry } from '../../editor/sidebar';
import { type Box, box, entry } from '../parts/cells';
import { FOUR, LOREM, MAIN } from './series';

const TEXT = 'strokeColor=none;shadow=0;fontSize=12;fontColor=#FFFFFF;align=center;fontStyle=0;whiteSpace=wrap;';
/**
 * Sets neither rounding nor text direction; those keys are put before or after it, as row and
 * column headers differ in them.
 */
const HEADER =
  'html=1;fillColor=#CCCCCC;strokeColor=none;shadow=0;fontSize=14;fontColor=#FFFFFF;align=center;fontStyle=1;whiteSpace=wrap;';

/** The column and row of each of four tiles, and the style that turns a figure drawn for the upper right one. */
const quarters = [
  [0, 0, 'flipH=1;'],
  [1, 0, ''],
  [0, 1, 'flipH=1;flipV=1;'],
  [1, 1, 'flipV=1;'],
] as const;

/** Headers before the rows and above the columns. */
const headers = (
  start: number,
  length: number,
  pitch: number,
  count: number,
  before: string,
  rowEnd: string,
  end = '',
) => [
  ...Array.from({ length: count }, (_, i) =>
    box('Label', [0, start + pitch * i, 30, length], `${before}${HEADER}${rowEnd}`),
  ),
  ...Array.from({ length: count }, (_, i) =>
    box('Label', [start + pitch * i, 0, length, 30], `${before}${HEADER}${end}`),
  ),
];

/**
 * Tiles of 100 stand at a pitch of 105 from 35, which leaves 30 for the headers and a gap of 5.
 * The rounded headers start at 45 with a length of 80, so they stay centred on their tiles. In the
 * larger matrix the row sets the colour and the column the opacity: i = 5 is row 1, column 2, at
 * (245, 140) with opacity 50.
 */
export const matrixEntries: readonly PaletteEntry[] = [
  entry(
    'Matrix (2x2)',
    'matrix',
    [240, 240],
    ...quarters.map(([x, y], i) =>
      box(LOREM, [35 + 105 * x, 35 + 105 * y, 100, 100], `html=1;fillColor=${FOUR[i]};${TEXT}rounded=0;`),
    ),
    ...headers(35, 100, 105, 2, '', 'horizontal=0;rounded=0;', 'rounded=0;'),
  ),
  entry(
    'Matrix (2x2)',
    'matrix',
    [240, 240],
    ...quarters.map(([x, y, flip], i) =>
      box(
        LOREM,
        [35 + 105 * x, 35 + 105 * y, 100, 100],
        `shape=qzgraph.basic.three_corner_round_rect;dx=18;${flip}html=1;fillColor=${FOUR[i]};${TEXT}rounded=0;`,
      ),
    ),
    ...headers(45, 80, 105, 2, 'rounded=1;arcSize=50;', 'horizontal=0;'),
  ),
  entry(
    'Matrix (3x3)',
    'matrix',
    [345, 345],
    ...Array.from({ length: 9 }, (_, i) =>
      box(
        LOREM,
        [35 + 105 * (i % 3), 35 + 105 * Math.floor(i / 3), 100, 100],
        `html=1;fillColor=${MAIN[Math.floor(i / 3)]};fillOpacity=${100 - 25 * (i % 3)};${TEXT}rounded=0;`,
      ),
    ),
    ...headers(35, 100, 105, 3, '', 'horizontal=0;rounded=0;', 'rounded=0;'),
  ),
];

/**
 * Columns are 84 apart, three quarters of the tile width of 112, and the outer columns sit 51
 * lower, half the height of 102. That makes the slanted sides meet. The tile at (84, 102) is the
 * centre and the other six surround it.
 */
const hexagons: readonly [x: number, y: number, fill: string][] = [
  [0, 51, '#F5AB50'],
  [0, 153, '#E85642'],
  [84, 102, '#12AAB5'],
  [84, 0, '#1699D3'],
  [168, 51, '#736CA8'],
  [168, 153, '#2F5B7C'],
  [84, 204, '#777777'],
];

export const hexLoop: PaletteEntry = entry(
  'Hex Loop',
  'hex loop',
  [284, 312],
  ...hexagons.map(([x, y, fill]) =>
    box(
      'Lorem ipsum<br> dolor sit amet, consectetur adipisicing elit',
      [x, y, 112, 102],
      `shape=hexagon;strokeWidth=4;html=1;fillColor=${fill};strokeColor=#ffffff;shadow=0;fontSize=10;fontColor=#FFFFFF;` +
        'align=center;fontStyle=0;whiteSpace=wrap;spacing=10;rounded=0;',
    ),
  ),
);

/**
 * The third triangle points the other way and fills the space between its neighbours, whose boxes
 * it overlaps by 120. The position in this table also picks the fill from a series of four.
 */
const triangles: readonly [place: Box, direction: string][] = [
  [[120, 0, 240, 180], 'north'],
  [[0, 180, 240, 180], 'north'],
  [[120, 180, 240, 180], 'south'],
  [[240, 180, 240, 180], 'north'],
];

export const triangularDiagram: PaletteEntry = entry(
  'Triangular Diagram',
  'triangular diagram',
  [480, 360],
  ...triangles.map(([place, direction], i) =>
    box(
      'Label',
      place,
      `triangle;whiteSpace=wrap;html=1;shadow=0;strokeColor=#FFFFFF;strokeWidth=6;fillColor=${FOUR[i]};fontSize=16;` +
        `fontColor=#FFFFFF;align=center;direction=${direction};fontStyle=1`,
    ),
  ),
);

/**
 * Petals of 150 at a pitch of 160 leave a gap of 10 and add up to 310. One shape is mirrored for
 * the other three corners.
 */
export const flower: PaletteEntry = entry(
  'Flower',
  'flower',
  [310, 310],
  ...quarters.map(([x, y, flip], i) =>
    box(
      LOREM,
      [160 * x, 160 * y, 150, 150],
      `shape=qzgraph.basic.diag_round_rect;dx=37;${flip}html=1;fillColor=${FOUR[i]};${TEXT}strokeWidth=8;`,
    ),
  ),
);
