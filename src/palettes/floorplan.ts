/*
 * Builds the floor plan palette from two lists, walls with doors and windows, and tables with
 * chairs, and adds the shapes of a stencil file to them. Walls are single shapes, while each table
 * is a group of cells whose coordinates are worked out from the width of the group and the depth
 * of its chairs. Both lists are functions, so their entries are made anew whenever the palette
 * asks for them.
 */
import { type CellsEntry, registerPalettes, type ShapeEntry, text, type VertexTemplate } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';

/**
 * Ends in the middle of a value, so the name of a shape has to follow directly. Further keys come
 * after that name and need a semicolon before them, as in chairStyle and in the keys of walls.
 */
const PREFIX = 'verticalLabelPosition=bottom;html=1;verticalAlign=top;align=center;shape=qzgraph.floorplan.';
const shape = stencilEntry({ style: PREFIX, words: 'floor plan room building ' });

/** What is drawn by classes: its proportions can be changed. */
const walls = (): ShapeEntry[] => [
  shape('Wall', 'wall', [100, 10]),
  shape('Vertical Wall', 'wall', [10, 100], { keys: ';direction=south;', words: 'wall vertical' }),
  shape('Wall Corner', 'wallCorner', [100, 100], { words: 'wall corner' }),
  shape('U-Shaped Wall', 'wallU', [100, 100], { words: 'wall u' }),
  // Its name stands inside, above the furniture
  shape('Room', 'room', [400, 300], { keys: ';verticalLabelPosition=middle;spacingTop=14;' }),
  shape('Window', 'window', [80, 10]),
  shape('Glider Window', 'windowGlider', [100, 10], { words: 'window glider sliding' }),
  shape('Garden Window', 'windowGarden', [100, 40], { words: 'window garden' }),
  shape('Door, Left', 'doorLeft', [80, 85], { words: 'door left' }),
  shape('Door, Right', 'doorRight', [80, 85], { words: 'door right' }),
  shape('Double Door', 'doorDouble', [100, 55], { words: 'door double' }),
  shape('Uneven Double Door', 'doorUneven', [100, 80], { words: 'door uneven double' }),
  shape('Opposing Doors', 'doorOpposing', [100, 105], { words: 'door opposing' }),
  shape('Double-Action Door', 'doorDoubleAction', [80, 165], { words: 'door swing double action' }),
  shape('Pocket Door', 'doorPocket', [100, 10], { words: 'door pocket sliding' }),
  shape('Double Pocket Door', 'doorDoublePocket', [100, 10], { words: 'door double pocket sliding' }),
  shape('Bypass Door', 'doorBypass', [100, 10], { words: 'door bypass sliding' }),
  shape('Sliding Glass Door', 'doorSlidingGlass', [100, 10], { words: 'door sliding glass' }),
  shape('Bifold Door', 'doorBifold', [100, 35], { words: 'door bifold folding' }),
  shape('Accordion Door', 'doorAccordion', [100, 25], { words: 'door accordion folding' }),
  shape('Stairs', 'stairs', [150, 60]),
  shape('Stairs with Rest', 'stairsRest', [150, 100], { words: 'stairs rest landing' }),
  // The length stands beside its line, which its comma doesn't touch, not on the wall that it measures
  shape('Dimension', 'dimension', [100, 40], {
    keys: ';verticalLabelPosition=middle;spacingTop=-3;',
    words: 'dimension measure length',
  }),
  shape('Dimension Below', 'dimensionBottom', [100, 40], {
    keys: ';verticalLabelPosition=middle;verticalAlign=bottom;',
    words: 'dimension measure length',
  }),
];

/** A chair seen from above, and how far its back stands from the table. */
interface Chair {
  name: string;
  /**
   * Measured from back to front. It is the height of chairs above and below a table but the width
   * of those at its sides. The table begins 20 from the edge, so a depth of 52 leaves 32 under it.
   */
  depth: number;
}
const kitchenChair: Chair = { name: 'chair', depth: 52 };
const officeChair: Chair = { name: 'office_chair', depth: 43 };
const CHAIR_WIDTH = 40;

const cell = (style: string, x: number, y: number, width: number, height: number): VertexTemplate => ({
  style,
  at: [x, y],
  size: [width, height],
});
/**
 * Ends with a semicolon so that callers can add a direction or a rotation.
 */
const chairStyle = ({ name }: Chair): string => `${PREFIX}${name};shadow=0;`;
const tableStyle = (isOval: boolean): string => `shape=${isOval ? 'ellipse' : 'rect'};shadow=0;html=1;`;

/** Chairs all around a table, which covers their front. */
const tableWithChairs = (title: string, words: string, width: number, chair: Chair, isOval = false): CellsEntry => {
  // The table is 100 high with 20 free above and below it, where the backs of the chairs show.
  // Chairs at the sides start at 50 and are 40 wide, which centres them.
  const height = 140;
  const style = chairStyle(chair);
  const { depth } = chair;
  const above = (x: number): VertexTemplate => cell(style, x, 0, CHAIR_WIDTH, depth);
  // Lines up with the lower edge: a depth of 52 puts the chair at y = 88, so that it ends at 140.
  const below = (x: number): VertexTemplate => cell(`${style}direction=west;`, x, height - depth, CHAIR_WIDTH, depth);
  const further: VertexTemplate[] = [];
  // Adds pairs every 60, which leaves gaps of 20, up to 50 before the right edge. A width of 140
  // gets none, 200 one pair at 110, and 320 three at 110, 170 and 230. The row is symmetric only
  // if the width is 140 plus a multiple of 60.
  for (let x = 110; x + CHAIR_WIDTH <= width - 50; x += 60) further.push(above(x), below(x));
  // The table comes after all chairs because later cells are painted over earlier ones; placed
  // before them, it would lie under their seats.
  return {
    title,
    tags: `floorplan ${words}`,
    size: [width, height],
    cells: [
      above(50),
      below(50),
      cell(`${style}direction=north;`, 0, 50, depth, CHAIR_WIDTH),
      cell(`${style}direction=south`, width - depth, 50, depth, CHAIR_WIDTH),
      ...further,
      cell(tableStyle(isOval), 20, 20, width - 40, 100),
    ],
  };
};

/**
 * The two small tables are laid out by hand, as tableWithChairs always puts chairs on all four
 * sides. In the first, the lower chair starts at 68 so that its depth of 52 ends at the height of
 * 120. In the small office table the workstation follows the table, so that it lies on top of it.
 */
const tables = (): CellsEntry[] => [
  {
    title: 'Small kitchen table',
    tags: 'floorplan kitchen table small',
    size: [80, 120],
    cells: [
      cell(chairStyle(kitchenChair), 20, 0, CHAIR_WIDTH, kitchenChair.depth),
      cell(`${chairStyle(kitchenChair)}rotation=180;`, 20, 68, CHAIR_WIDTH, kitchenChair.depth),
      cell(tableStyle(false), 0, 20, 80, 80),
    ],
  },
  tableWithChairs('Kitchen table', 'kitchen table', 140, kitchenChair),
  tableWithChairs('Round kitchen table', 'kitchen table round', 140, kitchenChair, true),
  tableWithChairs('Large kitchen table', 'kitchen table large', 200, kitchenChair),
  tableWithChairs('Large oval kitchen table', 'kitchen table large oval', 200, kitchenChair, true),
  {
    title: 'Office table',
    tags: 'floorplan office table',
    size: [80, 70],
    cells: [
      cell(chairStyle(officeChair), 20, 0, CHAIR_WIDTH, officeChair.depth),
      cell(tableStyle(false), 0, 20, 80, 50),
      cell(`${PREFIX}workstation;shadow=0;flipV=1;`, 15, 30, 50, 40),
    ],
  },
  tableWithChairs('Office table', 'office table', 140, officeChair),
  tableWithChairs('Large office table', 'office table large', 200, officeChair),
  tableWithChairs('Large oval office table', 'office table large oval', 200, officeChair, true),
  tableWithChairs('Large oval office table', 'office table large oval', 320, officeChair, true),
  tableWithChairs('Conference table', 'office table conference large huge', 560, officeChair, true),
];

registerPalettes({
  id: 'floorplan',
  operation: 'addFloorplanPalette',
  title: text('floorplan'),
  group: 'engineering',
  palettes: [
    {
      title: text('floorplan'),
      entries: () => [...walls(), ...tables()],
      stencils: {
        file: 'floorplan.xml',
        style: ';verticalLabelPosition=bottom;html=1;verticalAlign=top;align=center;',
      },
    },
  ],
});
