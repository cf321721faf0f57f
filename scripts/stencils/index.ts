import { cabinets } from './cabinets.ts';
import { electrical } from './electrical/index.ts';
import { floorplan } from './floorplan.ts';
import { fluidPower } from './fluidPower.ts';
import { leanMapping } from './leanMapping.ts';
import { messaging } from './messaging.ts';
import { pid } from './pid/index.ts';
import { rack } from './rack/index.ts';
import { type Symbols, writeSet } from './symbols.ts';

/** Stencil sets that are written down as tables of symbols, by their file below `stencils/`, without its ending. */
export const symbolSets: Readonly<Record<string, Symbols>> = {
  ...electrical,
  ...pid,
  ...rack,
  cabinets,
  eip: messaging,
  floorplan,
  fluid_power: fluidPower,
  lean_mapping: leanMapping,
};

/** Pictures of devices have many small parts. */
const isDetailed = (file: string): boolean => file.startsWith('rack/') || file === 'cabinets';

export const createSymbolSet = (file: string): string =>
  writeSet(`qzgraph.${file.replaceAll('/', '.')}`, symbolSets[file], isDetailed(file) ? '0.5' : undefined);
