/*
 * Builds the round infographics: nested figures, arc lists, dials and swirls, each as an entry of
 * boxes with computed places. Small functions give the place of figure k or i, and style functions
 * or tables give its look. Boxes are listed from back to front, so the outer figures come before
 * the inner ones that lie on them. Angles are fractions of a full turn, which lets a percentage be
 * used after dividing by 100. Colours, percentages and places are matched by index, so these lists
 * have to keep the same order and length.
 */
import type { PaletteEntry, Size } from '../../editor/sidebar';
import { type Box, box, entry } from '../parts/cells';
import { FOUR, LIGHT, MAIN, PALE, RAMP } from './series';

const RING = 'html=1;strokeWidth=4;';
/**
 * White outlines and text, shared by rings and triangles, so it suits just fills that are dark
 * enough.
 */
const nestedText =
  'strokeColor=#ffffff;shadow=0;fontSize=10;fontColor=#FFFFFF;align=center;fontStyle=0;whiteSpace=wrap;spacing=10;';
const ring = (fill: string): string => `ellipse;${RING}fillColor=${fill};${nestedText}`;
const triangle = (fill: string): string => `triangle;direction=north;${RING}fillColor=${fill};${nestedText}`;
const simpleTriangle = (fill: string): string =>
  `triangle;direction=north;strokeWidth=4;html=1;fillColor=${fill};${nestedText}`;

/** Figures inside each other, each smaller by the same step. `rise` is how much of the step lies above a figure. */
const nested = (
  title: string,
  tags: string,
  step: number,
  rise: 0 | 1 | 2,
  style: (fill: string) => string,
  fills: readonly string[],
): PaletteEntry =>
  entry(
    title,
    tags,
    [350, 350],
    ...fills.map((fill, k) => {
      // The step is taken off on both sides: with a step of 25 the sides are 350, 300, 250 and so
      // on. At k = 7 nothing would be left, which limits the number of fills; a step of 50 allows
      // four.
      const side = 350 - 2 * step * k;
      // With a rise of 0 the figures share their top, with 1 their centre and with 2 their foot,
      // as 2 * step * k plus the side is 350 again.
      return box('', [step * k, rise * step * k, side, side], style(fill));
    }),
  );

/**
 * The onion differs from the target in its rise and in the colour of its outermost ring, which
 * replaces the first of RAMP.
 */
export const nestedEntries: readonly PaletteEntry[] = [
  nested('Target', 'target', 25, 1, ring, RAMP),
  nested('Target (simple)', 'target simple', 50, 1, ring, FOUR),
  nested('Onion', 'onion', 25, 2, ring, ['#F5AB50', ...RAMP.slice(1)]),
  nested('Onion (simple)', 'onion simple', 50, 2, ring, FOUR),
  nested('Triangle', 'triangle', 25, 0, triangle, RAMP),
  nested('Triangle (simple)', 'triangle simple', 50, 0, simpleTriangle, FOUR),
];

/** Arcs from the outermost to the innermost one. */
const arcs: readonly [color: string, start: number, end: number, width: number][] = [
  ['#10739E', 0.75, 0.08, 0.16],
  ['#F2931E', 0.91, 0.17, 0.18],
  ['#AE4132', 0.75, 0.11, 0.22],
  ['#12AAB5', 0.02, 0.25, 0.29],
  ['#CCCCCC', 0.75, 0.25, 0.4],
];
/**
 * Square k, 20 further in on each side and with the same centre: for a size of 260, k = 1 gives
 * [20, 20, 220, 220] and k = 4 gives [80, 80, 100, 100].
 */
const around = (size: number, k: number): Box => [20 * k, 20 * k, size - 40 * k, size - 40 * k];
/**
 * The pie runs from 0.75 through 0 to 0.25, which is half a turn.
 */
const centre = (more: string, stroke: string): string =>
  `html=1;shape=qzgraph.basic.pie;fillColor=#23445D;strokeColor=${stroke};startAngle=0.75;endAngle=0.25;fontSize=16;` +
  `fontColor=#FFFFFF;verticalAlign=top;${more}`;

/**
 * The year has to be centred by hand on the middle of the arcs: 100 + 30 = 130 for the size 260,
 * and 92 + 33 = 125 for 250. The second list draws its thin full circles first, so that the thick
 * arcs cover them; it takes no width from the table, as its arcs are lines with a fixed stroke.
 */
export const arcLists: readonly PaletteEntry[] = [
  entry(
    'Arc list',
    'arc list',
    [200, 200],
    ...arcs.map(([color, start, end, width], k) =>
      box(
        '',
        around(260, k),
        `html=1;shape=qzgraph.basic.partConcEllipse;fillColor=${color};strokeColor=#ffffff;startAngle=${start};` +
          `endAngle=${end};arcWidth=${width};strokeWidth=3;`,
      ),
    ),
    box('2018', [100, 100, 60, 60], centre('fontStyle=1;strokeWidth=3;', '#ffffff')),
  ),
  entry(
    'Arc list',
    'arc list',
    [200, 200],
    ...arcs.map((_, k) => box('', around(250, k), 'ellipse;fillColor=none;strokeColor=#444444;')),
    ...arcs.map(([color, start, end], k) =>
      box(
        '',
        around(250, k),
        `html=1;shape=qzgraph.basic.arc;fillColor=none;strokeColor=${color};startAngle=${start};endAngle=${end};strokeWidth=16;`,
      ),
    ),
    box('2018', [92, 92, 66, 66], centre('spacingTop=8;fontStyle=1;', 'none')),
  ),
];

/**
 * One for each colour of MAIN. The same number makes the text and the arc: 65 gives "65%" and
 * endAngle=0.65.
 */
const percentages = [65, 40, 25, 60, 80];
/**
 * The first track takes its colour from PALE, the others from LIGHT at their own index.
 */
const ringFills = [PALE[0], ...LIGHT.slice(1)];

/** Rings with their names beside or below them, on which arcs show percentages. */
const dialList = (title: string, tags: string, size: Size, place: (i: number) => Box, name: string): PaletteEntry =>
  entry(
    title,
    tags,
    size,
    ...MAIN.map((color, i) =>
      box(
        'Label',
        place(i),
        `${name}html=1;shape=qzgraph.basic.donut;dx=10;strokeColor=none;fillColor=${ringFills[i]};fontSize=12;` +
          `fontColor=${color};${name.includes('labelPosition=right') ? 'align=left;' : 'align=center;'}fontStyle=1;`,
        box(
          `${percentages[i]}%`,
          [0, 0, 100, 100],
          'verticalLabelPosition=middle;verticalAlign=middle;html=1;whiteSpace=wrap;shape=qzgraph.basic.partConcEllipse;' +
            `startAngle=0;endAngle=${percentages[i] / 100};arcWidth=0.2;strokeColor=none;fillColor=${color};fontSize=22;` +
            `fontColor=${color};align=center;fontStyle=1`,
        ),
      ),
    ),
  );
/**
 * dialList looks for "labelPosition=right" in the text, but pieList compares it with this constant
 * as a whole. A variant of it would thus be aligned to the left in dials and centred in pies.
 */
const BESIDE = 'labelPosition=right;spacingLeft=10;';
const BELOW = 'verticalLabelPosition=bottom;verticalAlign=top;';

/** Pies that fill up with the percentage, which stands beside or below them. */
const pieList = (title: string, tags: string, size: Size, place: (i: number) => Box, name: string): PaletteEntry =>
  entry(
    title,
    tags,
    size,
    ...MAIN.map((color, i) =>
      box(
        `${percentages[i]}%`,
        place(i),
        `ellipse;${name}html=1;strokeColor=none;fillColor=${ringFills[i]};fontSize=16;fontColor=${color};` +
          `${name === BESIDE ? 'align=left;' : 'align=center;'}fontStyle=1;`,
        box(
          '',
          [0, 0, 100, 100],
          `html=1;shape=qzgraph.basic.pie;startAngle=0;endAngle=${percentages[i] / 100};strokeColor=none;fillColor=${color};`,
        ),
      ),
    ),
  );

/**
 * Circles of 100 with gaps of 10: the fifth ends at 4 * 110 + 100 = 540, the length given in
 * dialLists. The same holds for down.
 */
const across = (i: number): Box => [110 * i, 0, 100, 100];
const down = (i: number): Box => [0, 110 * i, 100, 100];
const ACROSS = 'Circular Dial List (horizontal)';
const DOWN = 'Circular Dial List (vertical)';

/**
 * The place and the name style go together: names stand below in a row and beside in a column,
 * where they don't run into the next circle.
 */
export const dialLists: readonly PaletteEntry[] = [
  dialList(ACROSS, 'circular dial list horizontal', [540, 100], across, BELOW),
  dialList(DOWN, 'circular dial list vertical', [100, 540], down, BESIDE),
  pieList(ACROSS, 'circular dial list horizontal', [540, 100], across, BELOW),
  pieList(DOWN, 'circular dial list vertical', [100, 540], down, BESIDE),
];

/** Where a leaping arrow stands in each quarter of a circle, and its direction there. */
const leaps: readonly [place: Box, direction: string][] = [
  [[20, 0, 150, 150], 'east'],
  [[150, 20, 150, 150], 'south'],
  [[130, 150, 150, 150], 'west'],
  [[0, 130, 150, 150], 'north'],
];

/**
 * The fifths of a turn in the first swirl assume that MAIN has five colours. The second takes one
 * colour for each leap.
 */
export const swirls: readonly PaletteEntry[] = [
  entry(
    'Swirl',
    'swirl',
    [300, 300],
    ...MAIN.map((color, i) => {
      // Runs backwards, so that the arcs grow: the first is inset by 80 and has a side of 140, the
      // last by 0 with 300.
      const inset = 20 * (MAIN.length - 1 - i);
      const side = 300 - 2 * inset;
      // The arc width is relative to the side, so it is worked out anew to leave the same hole of
      // 80 in each: 0.43 for a side of 140 and 0.73 for 300.
      return box(
        '',
        [inset, inset, side, side],
        `html=1;shape=qzgraph.basic.partConcEllipse;startAngle=${i / 5};endAngle=${(i + 1) / 5};` +
          `arcWidth=${(1 - 80 / side).toFixed(2)};fillColor=${color};strokeColor=#ffffff;strokeWidth=3;`,
      );
    }),
  ),
  entry(
    'Swirl',
    'swirl',
    [300, 300],
    ...leaps.map(([place, direction], i) =>
      box(
        '',
        place,
        `html=1;shape=qzgraph.arrows2.jumpInArrow;dy=15;dx=38;arrowHead=55;direction=${direction};fillColor=${MAIN[i]};strokeColor=none;`,
      ),
    ),
  ),
];
