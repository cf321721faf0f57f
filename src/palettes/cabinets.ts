/*
 * Registers the palette for electrical cabinets. It offers single enclosure parts, then ready-made
 * rows of circuit breakers, along with the stencils of a file. Both kinds of entry start from the
 * same style prefix, which ends in the shape package so that a symbol name can follow directly.
 */
import { type CellsEntry, registerPalettes, type ShapeEntry, text } from '../editor/sidebar';
import { stencilEntry } from './parts/stencilEntries';

const PREFIX = 'html=1;strokeColor=#333333;verticalLabelPosition=bottom;verticalAlign=top;shape=qzgraph.cabinets.';
const UNIT = 50;

const shape = stencilEntry({ style: PREFIX, words: 'cabinet electrical enclosure ' });
/**
 * The two cabinets are one symbol, told apart by hasStand; the stand takes the 40 added to the
 * height.
 */
const enclosures = (): ShapeEntry[] => [
  shape('Cabinet', 'cabinet', [300, 400], { keys: ';hasStand=0;' }),
  shape('Cabinet with Stand', 'cabinet', [300, 440], { keys: ';hasStand=1;', words: 'cabinet stand' }),
  shape('Cover Plate', 'coverPlate', [270, 100], { words: 'cover plate' }),
  shape('Dimension', 'dimension', [150, 40], { words: 'dimension measure length' }),
  shape('Dimension Below', 'dimensionBottom', [150, 40], {
    keys: ';verticalLabelPosition=top;verticalAlign=bottom;',
    words: 'dimension measure length',
  }),
];

/** Circuit breakers side by side, without gaps. */
const breakers = (poles: number, count: number): CellsEntry => {
  // Comes to 9 for each pole at the height of 50. A three-pole breaker is 27 wide, so five stand
  // at 0, 27, 54, 81 and 108 and fill 135.
  const width = (poles * 18 * UNIT) / 100;
  return {
    title: `Circuit Breaker (${poles}P x ${count})`,
    tags: 'cabinet circuit breaker row',
    size: [width * count, UNIT],
    cells: Array.from({ length: count }, (_, i) => ({
      style: `${PREFIX}cb_${poles}p;`,
      at: [i * width, 0],
      size: [width, UNIT],
    })),
  };
};

registerPalettes({
  id: 'cabinets',
  operation: 'addCabinetsPalette',
  title: text('cabinets'),
  group: 'engineering',
  palettes: [
    {
      title: text('cabinets'),
      entries: () => [...enclosures(), breakers(1, 10), breakers(2, 10), breakers(3, 5), breakers(4, 5)],
      stencils: {
        file: 'cabinets.xml',
        style: ';html=1;strokeColor=#333333;verticalLabelPosition=bottom;verticalAlign=top;',
      },
    },
  ],
});
