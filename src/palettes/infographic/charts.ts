/*
 * Builds the charts of the infographic palette as groups of boxes with fixed places and sizes.
 * Most series of bars and peaks go through onBaseline, which turns a Chart of measures and a style
 * function into boxes, and chart wraps the parts into an entry. Tables of numbers serve the charts
 * whose parts don't share one width and pitch. The order of the parts matters throughout, because
 * later parts lie above earlier ones; several charts are reversed for that reason. Colours are
 * taken by index from series, so a series needs at least as many colours as the chart has parts.
 */
import type { PaletteEntry, Size, VertexTemplate } from '../../editor/sidebar';
import { type Box, box, entry } from '../parts/cells';
import { MAIN, RAMP, TEAL_FIRST } from './series';

/** Labels of bars stand below them. */
const BAR = 'html=1;verticalLabelPosition=bottom;verticalAlign=top;shape=qzgraph.infographic.';

/**
 * Measures for onBaseline. Part k starts at x = pitch * k and y = baseline - height, so with a
 * baseline of 140 a height of 70 starts at y = 70 and ends on the baseline.
 */
interface Chart {
  width: number;
  /**
   * From the left side of one part to that of the next. Below the width, parts overlap: triangles
   * of 80 at a pitch of 60 share 20.
   */
  pitch: number;
  /**
   * Measured from the top, so no height may exceed it, or the part would start above the entry.
   */
  baseline: number;
  heights: readonly number[];
}

/** Parts side by side on a common baseline. */
const onBaseline = (
  { width, pitch, baseline, heights }: Chart,
  style: (fill: string) => string,
  fills: readonly string[] = MAIN,
  value = 'Label',
): VertexTemplate[] =>
  heights.map((height, k) => box(value, [pitch * k, baseline - height, width, height], style(fills[k])));

/**
 * The search words are the title in lower case, so charts with the same title are found together.
 */
const chart = (title: string, size: Size, parts: readonly VertexTemplate[]): PaletteEntry =>
  entry(title, title.toLowerCase(), size, ...parts);

/**
 * The last triangle ends at 4 * 60 + 80 = 320, the width given to the entries that use it.
 */
const triangles: Chart = { width: 80, pitch: 60, baseline: 140, heights: [70, 130, 140, 100, 80] };
/**
 * Puts the label inside the figure at its foot, hence the white text; shadedPyramid puts it below
 * the figure instead.
 */
const shadedTriangle = (fill: string): string =>
  'verticalLabelPosition=middle;verticalAlign=bottom;html=1;whiteSpace=wrap;shape=qzgraph.infographic.shadedTriangle;' +
  `fillColor=${fill};strokeColor=none;fontSize=10;labelPosition=center;align=center;fontColor=#FFFFFF;fontStyle=1;shadow=0;`;
const shadedPyramid = (fill: string): string =>
  'verticalLabelPosition=bottom;verticalAlign=top;html=1;shape=qzgraph.infographic.shadedPyramid;' +
  `fillColor=${fill};strokeColor=none;fontSize=10;labelPosition=center;align=center;shadow=0;`;

/** Bars whose changes arrows show: up from the foot, or down from the head. */
const changes: readonly [height: number, y: number, arrow: number, direction: string, fill: string][] = [
  [100, 30, 70, 'north', '#1699D3'],
  [120, 0, 80, 'south', '#F5AB50'],
  [130, 80, 50, 'north', '#E85642'],
  [80, 0, 30, 'south', '#64BBE2'],
  [70, 10, 60, 'north', '#2F5B7C'],
];

/**
 * In the Change Graph, arrow and label are children of their bar, so their places count from its
 * corner. An arrow to the north ends at the foot (30 + 70 = 100, the height of the first bar), and
 * one to the south starts at 0. In the Step Pyramid each step is 20 wider and starts 10 lower than
 * the one before, yet all are centred on x = 80 and end at y = 95. Step k = 7 would fill the whole
 * width of 160, so a further one would stick out.
 */
export const peakCharts: readonly PaletteEntry[] = [
  // The parts on the left lie above those on the right.
  chart('Triangle Graph', [320, 140], onBaseline(triangles, shadedTriangle, TEAL_FIRST).reverse()),
  chart('Pyramid Graph', [320, 140], onBaseline(triangles, shadedPyramid, TEAL_FIRST).reverse()),
  chart(
    'Change Graph',
    [170, 130],
    changes.map(([height, y, arrow, direction, fill], k) =>
      box(
        '',
        [35 * k, 130 - height, 30, height],
        `fillColor=${TEAL_FIRST[k]};strokeColor=none;`,
        box(
          '',
          [3, y, 24, arrow],
          `shape=qzgraph.arrows2.arrow;dy=0.4;dx=16;notch=0;direction=${direction};fillColor=${fill};strokeColor=none;`,
        ),
        box(
          'Label',
          [0, 0, 30, 20],
          'text;html=1;align=center;verticalAlign=middle;whiteSpace=wrap;fontColor=#FFFFFF;fontSize=10;strokeColor=none;' +
            'fillColor=none;',
        ),
      ),
    ),
  ),
  chart(
    'Step Pyramid',
    [160, 95],
    [...RAMP, '#333333'].map((fill, k) =>
      box(
        '',
        [70 - 10 * k, 10 * k, 20 + 20 * k, 95 - 10 * k],
        `html=1;shape=qzgraph.infographic.pyramidStep;fillColor=${fill};strokeColor=none;shadow=0;`,
      ),
    ),
  ),
];

/**
 * Leaves gaps of 10 and ends at 4 * 50 + 40 = 240. filledBars lowers the baseline to 120 and hangs
 * grey bars of 140 - height from the top, so each pair overlaps by 20: a bar of 80 starts at 40,
 * its grey one ends at 60.
 */
const bars: Chart = { width: 40, pitch: 50, baseline: 100, heights: [80, 100, 90, 50, 70] };
/**
 * Takes the solid first and returns the style function that onBaseline calls with each colour.
 */
const solidBar =
  (solid: 'shadedCube' | 'cylinder') =>
  (fill: string): string =>
    `${BAR}${solid};isoAngle=15;fillColor=${fill};strokeColor=none;fontStyle=1;fontColor=${fill};fontSize=12;shadow=0;`;

/** Bars below grey ones that hang from the top. */
const filledBars = (solid: 'shadedCube' | 'cylinder', fontColors: readonly string[]): PaletteEntry =>
  chart(
    'Bar Graph',
    [240, 120],
    [
      ...onBaseline({ ...bars, baseline: 120 }, solidBar(solid)),
      ...bars.heights.map((height, k) =>
        box(
          '',
          [50 * k, 0, 40, 140 - height],
          `verticalLabelPosition=top;verticalAlign=bottom;html=1;shape=qzgraph.infographic.${solid};isoAngle=15;` +
            `fillColor=#CCCCCC;strokeColor=none;fontStyle=1;fontColor=${fontColors[k]};fontSize=12;shadow=0;align=left;opacity=70;`,
        ),
      ),
    ],
  );

/**
 * From front to back: each bar stands 25 further right, and its foot is 12 higher, at 118, 106,
 * 94, 82 and 70. Reversing them later puts the front bar on top.
 */
const receding: readonly Box[] = [
  [0, 38, 40, 80],
  [25, 6, 40, 100],
  [50, 4, 40, 90],
  [75, 32, 40, 50],
  [100, 0, 40, 70],
];

export const barCharts: readonly PaletteEntry[] = [
  chart('Bar Graph', [240, 100], onBaseline(bars, solidBar('shadedCube'))),
  filledBars('shadedCube', ['#10739E', '#F19A19', '#D82A23', '#4A5768', '#15AA96']),
  chart(
    'Bar Graph',
    [140, 100],
    receding
      .map((place, k) => box('', place, `${BAR}shadedCube;isoAngle=15;fillColor=${MAIN[k]};strokeColor=none;shadow=0;`))
      .reverse(),
  ),
  filledBars('cylinder', MAIN),
];

/** Cylinders on top of each other, each a little sunk into the next. */
const stackedCylinders = (overlap: number, height: number): PaletteEntry => {
  // Top of the next cylinder, carried from one call of the mapping to the next.
  let y = 0;
  const cylinders = [85, 55, 110, 150, 90].map((size, k) => {
    const cylinder = box(
      'Label',
      [0, y, 100, size],
      `verticalLabelPosition=middle;verticalAlign=middle;html=1;shape=qzgraph.infographic.cylinder;fillColor=${MAIN[k]};` +
        `strokeColor=none;shadow=0;align=left;labelPosition=right;spacingLeft=10;fontStyle=1;fontColor=${MAIN[k]};`,
    );
    // Moves on after the box is built, so that the box gets its own top. With an overlap of 10 the
    // tops are 0, 75, 120, 220 and 360.
    y += size - overlap;
    return cylinder;
  });
  // Reversed after the tops are worked out, so that each cylinder lies above the one below it.
  return chart('Cylinder Graph', [100, height], cylinders.reverse());
};

/**
 * The height is passed by hand and has to be changed along with the overlap or the sizes.
 */
export const cylinderCharts: readonly PaletteEntry[] = [stackedCylinders(10, 460), stackedCylinders(20, 410)];

/**
 * Each x is the sum of the widths before it, up to 560 + 140 = 700, the width of the entry.
 * Changing one width means moving those that follow.
 */
const callouts: readonly [x: number, width: number][] = [
  [0, 120],
  [120, 160],
  [280, 80],
  [360, 200],
  [560, 140],
];

/**
 * Pointer and circle are both centred on the callout: the second one, at 120 and 160 wide, has dx
 * = 80 and its circle at 120 + 80 - 20 = 180. The number in the circle is a tenth of the width,
 * here 16.
 */
export const rowCharts: readonly PaletteEntry[] = [
  chart(
    'Bar Graph',
    [700, 115],
    [
      ...callouts.map(([x, width], k) =>
        box(
          'Label',
          [x, 0, width, 70],
          `html=1;whiteSpace=wrap;shape=qzgraph.infographic.barCallout;dx=${width / 2};dy=30;fillColor=${MAIN[k]};` +
            'strokeColor=none;align=center;verticalAlign=top;fontColor=#ffffff;fontSize=14;fontStyle=1;shadow=0;spacingTop=5;',
        ),
      ),
      ...callouts.map(([x, width], k) =>
        box(
          String(width / 10),
          [x + width / 2 - 20, 75, 40, 40],
          `ellipse;whiteSpace=wrap;html=1;aspect=fixed;shadow=0;strokeColor=${MAIN[k]};strokeWidth=6;fontSize=16;` +
            'align=center;fontStyle=1',
        ),
      ),
    ],
  ),
  chart(
    'Arrow Graph',
    [300, 200],
    onBaseline(
      { width: 90, pitch: 50, baseline: 200, heights: [160, 200, 180, 110, 140] },
      fill =>
        'html=1;shadow=0;dashed=0;align=center;verticalAlign=top;shape=qzgraph.arrows2.arrow;dy=0.4;dx=60;direction=north;' +
        `notch=0;strokeColor=#FFFFFF;strokeWidth=6;fillColor=${fill};fontSize=14;labelPosition=center;` +
        'verticalLabelPosition=bottom;fontStyle=1',
    ),
  ),
];

/**
 * Kept out of cylinderCharts because the palette shows it in another place.
 */
export const cylinderRow: PaletteEntry = chart('Cylinder Graph', [240, 100], onBaseline(bars, solidBar('cylinder')));
