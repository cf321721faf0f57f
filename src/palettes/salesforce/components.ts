/*
 * Builds ready-made groups of cells for architecture diagrams, from headers and cards to labelled
 * connections. Each is a tree of cell templates in which a child is placed against its parent:
 * anchor is a fraction of the parent's size, and offset is added to that. The style fragments at
 * the top are shared between the groups. Everything is built once, as the module loads, and is
 * handed out through one list.
 */
import type { CellsEntry, CellTemplate, VertexTemplate } from '../../editor/sidebar';

/** Headers, cards and connections of architecture diagrams. */

const WORDS = 'salesforce component';
const HTML = 'whiteSpace=wrap;html=1;';
const ACCENT = '#fd7298';
const LINE = 'strokeColor=#B3B3B3;';
const BODY = `rounded=1;${HTML}${LINE}arcSize=20;absoluteArcSize=1;`;
/**
 * With top, left and right switched off, only the line below the title is drawn.
 */
const TITLE = `shape=partialRectangle;${HTML}top=0;left=0;fillColor=none;right=0;fontStyle=1;align=left;${LINE}`;
const WIDE_TITLE = `${TITLE}spacingLeft=15;part=1;resizeWidth=1;`;
const ATTRIBUTE =
  'text;html=1;strokeColor=none;fillColor=none;align=left;verticalAlign=middle;whiteSpace=wrap;rounded=0;spacingLeft=15;' +
  'part=1;resizeWidth=1;';

const FILLER =
  'Lorem ipsum dolor sit amet, consectetur adipiscing elit. Donec ac semper velit. Quisque eget elit eros. Donec ' +
  'ullamcorper, sem viverra convallis cursus, ex eros aliquam ante, nec bibendum lacus augue non tellus.';

/**
 * The band and the key share a header 930 wide, so band + keyWidth + 20 should not exceed 930, or
 * they overlap. The longer header comes to 480 + 410 + 20 = 910.
 */
interface Header {
  heading: string;
  /** The width of the band with the heading. */
  band: number;
  key: string;
  keyWidth: number;
}

/**
 * The key hangs from the right edge: with a width of 270 it starts at 930 - 270 - 20 = 640 and
 * ends 20 before the edge. The heading starts 20 into the band and is 40 narrower, which leaves 20
 * free on both sides.
 */
const createHeader = ({ heading, band, key, keyWidth }: Header): CellsEntry => ({
  title: 'Header',
  tags: `${WORDS} header title logo key`,
  size: [930, 160],
  cells: [
    {
      style: 'strokeColor=none;fillColor=#d9d9d9;',
      size: [930, 160],
      children: [
        {
          style: `shape=delay;${HTML}strokeColor=none;resizeHeight=1;part=1;`,
          anchor: [0, 0],
          size: [band, 160],
          children: [
            {
              value: 'Your Logo Here',
              style: `rounded=0;${HTML}fillColor=${ACCENT};strokeColor=none;align=left;spacingLeft=5;fontSize=10;part=1;`,
              anchor: [0, 0],
              offset: [20, 10],
              size: [90, 20],
            },
            {
              value:
                `<h3><font style="font-weight: normal; font-size: 14px;">${heading}</font></h3>` +
                `<p><font style="font-size: 9px;">${FILLER}</font></p>`,
              style:
                'text;html=1;strokeColor=none;fillColor=none;spacing=5;spacingTop=-20;whiteSpace=wrap;overflow=hidden;rounded=0;part=1;',
              anchor: [0, 0],
              offset: [20, 40],
              size: [band - 40, 100],
            },
          ],
        },
        {
          value: key,
          style: `rounded=1;${HTML}strokeColor=none;verticalAlign=top;align=left;spacingLeft=10;fontSize=11;part=1;`,
          anchor: [1, 0],
          offset: [-keyWidth - 20, 20],
          size: [keyWidth, 120],
        },
      ],
    },
  ],
});

/**
 * Keys follow BODY, so they can override what it sets. The words are joined to the tag directly
 * and have to start with a space.
 */
const createCard = (height: number, children: CellTemplate[], width = 200, keys = '', words = ''): CellsEntry => ({
  title: 'Card',
  tags: `${WORDS} card${words}`,
  size: [width, height],
  cells: [{ style: BODY + keys, size: [width, height], children }],
});

const attributes = ['Attribute One', 'Attribute 02', 'Attribute Three 03', 'Attribute 04', 'Attribute 05'];

/**
 * Two cards hold this same object, so a change to it shows in both. The inner square is anchored
 * at the middle and moved back by half its side, 9.5, which centres it.
 */
const avatar: VertexTemplate = {
  style: `ellipse;${HTML}aspect=fixed;strokeColor=none;fillColor=#e5e5e5;part=1;`,
  anchor: [0, 0],
  offset: [15, 10],
  size: [46, 46],
  children: [
    {
      style: `html=1;strokeColor=none;fillColor=${ACCENT};part=1;`,
      anchor: [0.5, 0.5],
      offset: [-9.5, -9.5],
      size: [19, 19],
    },
  ],
};

/**
 * Placed from the right edge, so it starts at 70 in a card of 200 and at 90 in one of 220. Both
 * are clear of the avatar, which ends at 61.
 */
const shortTitle: VertexTemplate = {
  value: 'Card Title',
  style: `${TITLE}part=1;`,
  anchor: [1, 0],
  offset: [-130, 20],
  size: [130, 30],
};

/**
 * The title ends at 50 and rows of 24 follow from 54, so the fifth ends at 54 + 5 * 24 = 174,
 * within the height of 190. A sixth would end at 198 and need a higher card.
 */
const attributeCard = createCard(
  190,
  [
    { value: 'Card Title', style: WIDE_TITLE, anchor: [0, 0], offset: [0, 20], size: [200, 30] },
    ...attributes.map(
      (value, index): VertexTemplate => ({
        value,
        style: ATTRIBUTE,
        anchor: [0, 0],
        offset: [0, 54 + 24 * index],
        size: [200, 24],
      }),
    ),
  ],
  200,
  '',
  ' attributes',
);

/**
 * The inner card of 200 leaves 10 free on each side of the 220, and 20 below it.
 */
const nestedCard = createCard(
  160,
  [
    avatar,
    shortTitle,
    {
      style: `shape=rect;${BODY}part=1;resizeWidth=1;`,
      anchor: [0, 0],
      offset: [10, 70],
      size: [200, 70],
      children: [{ value: 'Card Title', style: WIDE_TITLE, anchor: [0, 0], size: [200, 30] }],
    },
  ],
  220,
  'collapsible=0;recursiveResize=1;',
  ' nested',
);

const section: CellsEntry = {
  title: 'Section',
  tags: `${WORDS} section group container`,
  size: [300, 200],
  cells: [
    {
      style: `rounded=1;${HTML}strokeColor=none;fillColor=#f3f3f3;arcSize=20;absoluteArcSize=1;container=1;collapsible=0;recursiveResize=0;`,
      size: [300, 200],
      children: [{ value: 'Section Title', style: WIDE_TITLE, anchor: [0, 0], offset: [0, 10], size: [300, 30] }],
    },
  ],
};

const legendColours = [
  ['Existing', '#b3b3b3'],
  ['New', ACCENT],
  ['Planned', '#e5e5e5'],
] as const;

/**
 * A swatch of 14 starts 5 below the top of its label of 24, so both have the same middle. The
 * third label ends at 31 + 2 * 24 + 24 = 103, just inside the height of 110.
 */
const legend: CellsEntry = {
  title: 'Legend',
  tags: `${WORDS} legend key colours`,
  size: [130, 110],
  cells: [
    {
      value: 'Legend',
      style: `${BODY}verticalAlign=top;align=left;spacingLeft=10;fontStyle=1;`,
      size: [130, 110],
      children: legendColours.flatMap(([value, colour], index): VertexTemplate[] => [
        {
          style: `rounded=1;html=1;strokeColor=none;fillColor=${colour};part=1;`,
          anchor: [0, 0],
          offset: [15, 36 + 24 * index],
          size: [14, 14],
        },
        { value, style: ATTRIBUTE, anchor: [0, 0], offset: [20, 31 + 24 * index], size: [110, 24] },
      ]),
    },
  ],
};

/**
 * The circle takes the upper 50 of the height, which leaves 30 for the label at the bottom.
 */
const persona: CellsEntry = {
  title: 'Persona',
  tags: `${WORDS} persona user role`,
  size: [100, 80],
  cells: [
    {
      value: 'Persona',
      style: `rounded=0;${HTML}strokeColor=none;fillColor=none;verticalAlign=bottom;fontStyle=1;`,
      size: [100, 80],
      children: [
        {
          style: `ellipse;${HTML}aspect=fixed;strokeColor=none;fillColor=#e5e5e5;part=1;`,
          anchor: [0.5, 0],
          offset: [-25, 0],
          size: [50, 50],
          children: [
            {
              style: `shape=actor;html=1;strokeColor=none;fillColor=${ACCENT};part=1;`,
              anchor: [0.5, 0.5],
              offset: [-10, -13],
              size: [20, 24],
            },
          ],
        },
      ],
    },
  ],
};

const EDGE = 'edgeStyle=entityRelationEdgeStyle;html=1;';

/** A label with a line on each side, whose markers are at the free ends. */
function createConnection(title: string, marker: string, fill: 0 | 1, keys = ''): CellsEntry {
  // Each line is 50 long: one runs from 0 to the label at 50, the other from the label's end at
  // 130 to 180. The free ends are at 15, half the label's height, which keeps the lines straight.
  // Both lines refer to the middle cell by its name, so that has to stay label.
  return {
    title,
    tags: title.toLowerCase(),
    size: [130, 30],
    cells: [
      {
        edge: `${EDGE}startArrow=${marker};startFill=${fill};endArrow=none;rounded=0;endFill=0;${keys}`,
        from: [0, 15],
        to: 'label',
      },
      {
        name: 'label',
        value: 'Relationship',
        style: 'html=1;rounded=1;absoluteArcSize=1;arcSize=80;whiteSpace=wrap;fontSize=11;',
        at: [50, 0],
        size: [80, 30],
      },
      {
        edge: `${EDGE}endArrow=${marker};endFill=${fill};startArrow=none;rounded=0;startFill=0;${keys}`,
        from: 'label',
        to: [180, 15],
      },
    ],
  };
}

export const components: readonly CellsEntry[] = [
  createHeader({ heading: 'Diagram Title Goes Here', band: 350, key: 'Key', keyWidth: 270 }),
  createHeader({
    heading: 'A Very, Very, Long Diagram Title Should Go Right Here',
    band: 480,
    key: 'Larger Key',
    keyWidth: 410,
  }),
  section,
  legend,
  persona,
  attributeCard,
  createCard(70, [avatar, shortTitle]),
  nestedCard,
  createConnection('Relationship', 'manyOptional', 1),
  createConnection('Relationship', 'manyOptional', 0, 'dashed=1;'),
  createConnection('Integration', 'blockThin', 1),
  createConnection('Integration', 'blockThin', 1, 'dashed=1;'),
];
