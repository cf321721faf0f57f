/*
 * Builds a mixed set of palette entries: player controls, bars, small signs, rulers, a status bar
 * and a revision table. Most are single widgets, and what a bar shows is a key such as `barPos` in
 * its style. Only the status bar and the table are composed, the first with `series` and the
 * second cell by cell.
 */
import { composed, part, series } from '../parts/interfaceParts';
import { ACCENT, BOX, GROUP, WORDS, widget } from './style';

/**
 * The rulers share it too: the vertical one appends a direction, the numbered one RULER.
 */
const SIGN = 'strokeColor=#999999;';
const CELL = `${BOX}shape=qzgraph.mockup.misc.rrect;rSize=0;`;

/** The label is the number at the first long tick. */
const RULER =
  'dx=100;rulerOrient=down;align=left;verticalAlign=middle;spacingLeft=96;spacingBottom=10;spacingTop=0;spacingRight=0;spacing=0;';

/**
 * In the revision table the title takes the first 30, and the rows below start at 30 × (row + 1),
 * that is at 30 and 60, which makes 90 in all. The columns are 60 + 140 + 200 = 400 wide. `row`
 * also picks the texts of the second and third column, so a new row needs an entry in all three
 * arrays. The status bar's fields start at 5, 137.5 and 270; the last one ends at 395 and leaves 5
 * at the right, as at the left.
 */
export const misc = [
  widget('Playback Controls', 'misc.playbackControls', [230, 30], `fillColor2=${ACCENT};`, 'media player play stop'),
  widget('Volume Slider', 'misc.volumeSlider', [150, 25], `fillColor=#dddddd;fillColor2=${ACCENT};barPos=50;`, 'sound'),
  widget('Progress Bar', 'misc.progressBar', [200, 20], `fillColor2=${ACCENT};barPos=60;`, 'loading'),
  widget('Rating', 'misc.rating', [180, 30], 'fillColor=#ffcc55;strokeColor=#cc9922;', 'star score review'),
  widget('Shopping Cart', 'misc.shoppingCart', [50, 50], '', 'basket buy store'),
  widget('Edit', 'misc.edit', [50, 50], SIGN, 'pencil change'),
  widget('Print', 'misc.print', [50, 50], SIGN, 'printer paper'),
  widget('Share', 'misc.share', [50, 50], SIGN, 'send publish'),
  widget('Trash Can', 'misc.trashcan', [50, 50], SIGN, 'delete remove bin'),
  widget('Volume', 'misc.volume', [50, 50], SIGN, 'sound speaker audio'),
  widget('Copyright', 'misc.copyright', [50, 50], SIGN, 'c sign'),
  widget('Registered', 'misc.registered', [50, 50], SIGN, 'r trademark sign'),
  widget(
    'Map Pin',
    'misc.pin',
    [15, 40],
    'fillColor2=#dd2200;fillColor3=#ff6655;strokeColor=#990000;',
    'location marker',
  ),
  widget('Horizontal Ruler', 'misc.ruler', [350, 30], SIGN, 'scale measure'),
  widget('Vertical Ruler', 'misc.ruler', [30, 350], `${SIGN}direction=north;`, 'scale measure'),
  widget('Numbered Ruler', 'misc.ruler2', [350, 30], SIGN + RULER, 'scale measure', '100'),
  composed(
    'Status Bar',
    `${WORDS} footer`,
    BOX,
    [400, 30],
    [
      ...series(['Ready', 'Line 1', '100%'], {
        size: [125, 20],
        at: [5, 5],
        step: [132.5, 0],
        style: `${BOX}rounded=1;fillColor=#ddeeff;strokeColor=none;fontSize=12;`,
      }),
    ],
  ),
  composed(
    'Revision Table',
    `${WORDS} version history`,
    GROUP,
    [400, 90],
    [
      part(`${CELL}fontStyle=1;`, [0, 0], [400, 30], 'Table Title'),
      ...['Rev.', '1.0'].flatMap((text, row) => [
        part(CELL, [0, 30 * (row + 1)], [60, 30], text),
        part(CELL, [60, 30 * (row + 1)], [140, 30], ['Date', '2026-01-15'][row]),
        part(CELL, [200, 30 * (row + 1)], [200, 30], ['Description', 'First draft'][row]),
      ]),
    ],
  ),
];
