/*
 * Provides the single pieces of the infographic palette, along with the styles and texts they are
 * made of. The style functions take a fill and return a complete style, so that a single piece and
 * a list of several can share one look. The helper shape makes entries of one figure, while entry
 * and box from cells put together those with several parts. In these groups later boxes lie above
 * earlier ones, and the palette decides where each exported list is shown.
 */
import type { PaletteEntry, ShapeEntry, Size } from '../../editor/sidebar';
import { box, entry, link } from '../parts/cells';
import { LOREM, MAIN, PALE } from './series';

/** Single pieces, which lists repeat in the colours of a series. */

export const numberedLabel = (fill: string): string =>
  `shape=rect;rounded=1;whiteSpace=wrap;html=1;shadow=0;strokeColor=none;fillColor=${fill};arcSize=30;fontSize=14;` +
  'spacingLeft=42;fontStyle=1;fontColor=#FFFFFF;align=left;';
/**
 * The white outline of 4 sets the circle off from the label that it overlaps.
 */
export const numberCircle = (fill: string): string =>
  'shape=ellipse;perimeter=ellipsePerimeter;fontSize=22;fontStyle=1;shadow=0;strokeColor=#ffffff;' +
  `fillColor=${fill};strokeWidth=4;fontColor=#ffffff;align=center;whiteSpace=wrap;html=1;`;

/**
 * The fixed size of 10 is how far the point reaches, whatever the width; the text box below the
 * head is narrower by the same 10.
 */
export const chevronHead = (fill: string): string =>
  `shape=step;perimeter=stepPerimeter;whiteSpace=wrap;html=1;fixedSize=1;size=10;fillColor=${fill};strokeColor=none;` +
  'fontSize=17;fontStyle=1;align=center;';
export const chevronText = (fill: string): string =>
  `shape=rect;fillColor=${fill};strokeColor=none;fontSize=12;html=1;whiteSpace=wrap;align=left;verticalAlign=top;spacing=5;`;
/**
 * The lines are joined as HTML, so a box that shows them needs html=1 in its style, as chevronText
 * has.
 */
export const LINES = [
  'Lorem ipsum dolor sit amet',
  'consectetur adipisicing elit',
  'sed do eiusmod tempor',
  'incididunt ut labore et dolore',
  'magna aliqua.',
]
  .map(line => `&nbsp;- ${line}`)
  .join('<br>');

export const downwardChevron = (fill: string): string =>
  'shape=step;perimeter=stepPerimeter;whiteSpace=wrap;html=1;fixedSize=1;size=10;direction=south;' +
  `fillColor=${fill};strokeColor=none;rounded=0;`;
/**
 * Returns HTML for the value of a box, not a style; the colour applies to the heading alone. It
 * goes with MILESTONE_BOX, which sets html=1.
 */
export const milestone = (color: string): string =>
  `<font style="font-size: 10px"><font style="font-size: 12px" color="${color}"><b>Label</b></font><br><br>` +
  `<font size="1">${LOREM}</font></font>`;
export const MILESTONE_BOX =
  'rounded=1;strokeColor=none;fillColor=#DDDDDD;align=center;arcSize=12;verticalAlign=top;whiteSpace=wrap;html=1;fontSize=12;';

/**
 * The name is put right after the prefix of the shape and closed with a semicolon, so it may carry
 * more keys: "bendingArch;startAngle=0.65;endAngle=0.35;arcWidth=0.3" also sets the angles. It
 * must not end in a semicolon itself.
 */
const shape = (title: string, words: string, name: string, size: Size = [160, 60], value = 'Label'): ShapeEntry => ({
  title,
  value,
  style:
    `shape=qzgraph.infographic.${name};html=1;whiteSpace=wrap;strokeColor=none;fillColor=${MAIN[0]};` +
    'fontColor=#FFFFFF;fontStyle=1;fontSize=14;',
  size,
  tags: `infographic ${words}`,
});

/**
 * Entries without a size get the default of 160 by 60.
 */
export const ribbonEntries: readonly PaletteEntry[] = [
  shape('Ribbon', 'ribbon band', 'ribbonSimple'),
  shape('Rolled Ribbon', 'ribbon rolled band', 'ribbonRolled'),
  shape('Double Folded Ribbon', 'ribbon folded double band', 'ribbonDoubleFolded'),
  shape('Front Folded Ribbon', 'ribbon folded front band', 'ribbonFrontFolded'),
  shape('Back Folded Ribbon', 'ribbon folded back band', 'ribbonBackFolded'),
  shape('Banner', 'banner ribbon title', 'banner', [200, 60]),
  shape('Single Folded Banner', 'banner ribbon folded', 'bannerSingleFold', [200, 60]),
  shape('Flag', 'flag bookmark', 'flag', [160, 80]),
];

/**
 * The empty text is passed explicitly, since leaving it out would give the default "Label". The
 * pin is written out in full because it needs a coloured outline and a white fill, which shape
 * can't give.
 */
export const figureEntries: readonly PaletteEntry[] = [
  shape('Ring Callout', 'ring circular callout', 'circularCallout', [80, 80], ''),
  {
    title: 'Pin Callout',
    style: `shape=qzgraph.infographic.circularCallout2;html=1;strokeColor=${MAIN[0]};fillColor=#ffffff;`,
    size: [60, 120],
    tags: 'infographic pin circular callout',
  },
  shape('Dial Head', 'dial circular head', 'circularDial', [60, 120], ''),
  shape(
    'Ring with Marked Arc',
    'ring arc part marked',
    'partConcEllipse;startAngle=0.25;endAngle=0.1;arcWidth=0.4',
    [100, 100],
    '',
  ),
  shape('Bending Arch', 'arch arc ring', 'bendingArch;startAngle=0.65;endAngle=0.35;arcWidth=0.3', [100, 100], ''),
];

/**
 * In the numbered entry the circle comes last and so covers the start of the label. The label
 * begins at x = 30 and its text 42 further, at 72, clear of the circle that ends at 60.
 */
export const firstEntries: readonly PaletteEntry[] = [
  entry(
    'Chevron list',
    'chevron list',
    [200, 160],
    box('LABEL', [0, 0, 200, 30], chevronHead(MAIN[0])),
    box(LINES, [0, 40, 190, 120], chevronText(PALE[0])),
  ),
  entry(
    'Roadmap (vertical)',
    'roadmap vertical',
    [300, 70],
    box('', [0, 0, 70, 80], downwardChevron(MAIN[0])),
    box(milestone(MAIN[0]), [100, 0, 200, 70], MILESTONE_BOX),
  ),
  entry(
    'Numbered Entry',
    'numbered entry',
    [200, 60],
    box('Label', [30, 10, 170, 40], numberedLabel(PALE[0])),
    box('1', [0, 0, 60, 60], numberCircle(MAIN[0])),
  ),
];

/**
 * dx is the slant, and the places in the angled entry depend on it.
 */
const PARALLELOGRAM = 'shape=qzgraph.infographic.parallelogram;dx=5;';

/**
 * In the dial the text "65%" and endAngle=0.65 are separate and have to be changed together. In
 * the angled entry the second piece starts at 45, which is 5 before the end of the first, so that
 * the two slanted sides meet; it ends at 45 + 95 = 140, the width of the entry.
 */
export const secondEntries: readonly PaletteEntry[] = [
  entry(
    'Circular Dial',
    'circular dial',
    [100, 100],
    box(
      '',
      [0, 0, 100, 100],
      'verticalLabelPosition=bottom;verticalAlign=top;html=1;shape=qzgraph.basic.donut;dx=10;strokeColor=none;' +
        'fillColor=#10739E;fontSize=10;align=center;fillOpacity=20;',
      box(
        '65%',
        [0, 0, 100, 100],
        'verticalLabelPosition=middle;verticalAlign=middle;html=1;shape=qzgraph.basic.partConcEllipse;startAngle=0;' +
          'endAngle=0.65;arcWidth=0.2;strokeColor=none;fillColor=#10739E;fontSize=22;fontColor=#10739E;align=center;' +
          'fontStyle=1;whiteSpace=wrap;',
      ),
    ),
  ),
  entry(
    'Angled Entry',
    'angled entry',
    [140, 30],
    box(
      '1',
      [0, 0, 50, 30],
      `${PARALLELOGRAM}html=1;fillColor=#10739E;strokeColor=none;shadow=0;fontSize=17;fontColor=#FFFFFF;align=center;` +
        'fontStyle=1;whiteSpace=wrap;',
    ),
    box(
      'Label',
      [45, 0, 95, 30],
      `${PARALLELOGRAM};html=1;fillColor=#B1DDF0;strokeColor=none;shadow=0;fontSize=17;fontColor=#FFFFFF;align=left;` +
        'spacingLeft=10;fontStyle=1;whiteSpace=wrap;',
    ),
  ),
];

/**
 * An edge rather than a box, drawn from the lower left corner to the upper right one. labelAt
 * comes after the spread, so it wins over a value that link might set.
 */
export const calloutEntry: PaletteEntry = entry('Callout', 'callout', [100, 100], {
  ...link(
    'Label',
    'endArrow=oval;html=1;fontSize=16;fontColor=#10739E;endFill=0;endSize=24;strokeWidth=5;labelBackgroundColor=none;' +
      'verticalAlign=top;fontStyle=1;strokeColor=#10739E;',
    [0, 100],
    [100, 0],
  ),
  labelAt: [-1, 0],
});
