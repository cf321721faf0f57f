/** Line ends. "xyz" stands for the end, "start" or "end", in further keys. */
export const edgeStyleMap: Readonly<Record<string, string>> = {
  None: 'none;',
  Arrow: 'block;xyzFill=1;',
  'Hollow Arrow': 'block;xyzFill=0;',
  'Open Arrow': 'open;',
  'CFN ERD Zero Or More Arrow': 'ERzeroToMany;xyzSize=10;',
  'CFN ERD One Or More Arrow': 'ERoneToMany;xyzSize=10;',
  'CFN ERD Many Arrow': 'ERmany;xyzSize=10;',
  'CFN ERD Exactly One Arrow': 'ERmandOne;xyzSize=10;',
  'CFN ERD Zero Or One Arrow': 'ERzeroToOne;xyzSize=10;',
  'CFN ERD One Arrow': 'ERone;xyzSize=16;',
  Generalization: 'block;xyzFill=0;xyzSize=12;',
  'Big Open Arrow': 'open;xyzSize=10;',
  Asynch1: 'openAsync;flipV=1;xyzSize=10;',
  Asynch2: 'openAsync;xyzSize=10;',
  Aggregation: 'diamond;xyzFill=0;xyzSize=16;',
  Composition: 'diamond;xyzFill=1;xyzSize=16;',
  BlockEnd: 'box;xyzFill=0;xyzSize=16;',
  Measure: 'ERone;xyzSize=10;',
  CircleOpen: 'oval;xyzFill=0;xyzSize=16;',
  CircleClosed: 'oval;xyzFill=1;xyzSize=16;',
  BlockEndFill: 'box;xyzFill=1;xyzSize=16;',
  Nesting: 'circlePlus;xyzSize=7;xyzFill=0;',
  'BPMN Conditional': 'diamond;xyzFill=0;',
  'BPMN Default': 'dash;',
};

/**
 * Switches dashes on. It stands alone for a dashed style whose pattern isn't in the table below.
 */
const DASHED = 'dashed=1;fixDash=1;';
const dashes: Readonly<Record<string, string>> = {
  dotted: '1 4',
  dashdot: '10 5 1 5',
  dashdotdot: '10 5 1 5 1 5',
  dotdotdot: '1 2',
  longdash: '16 6',
  dashlongdash: '10 6 16 6',
  dashed24: '3 8',
  dashed32: '6 5',
  dashed44: '8 8',
};

/**
 * "dotted" gives "dashed=1;fixDash=1;dashPattern=1 4;", plain "dashed" gives the first two keys
 * alone, and "solid" or a value that isn't text gives nothing.
 */
export function getDashes(name: unknown): string {
  if (typeof name !== 'string') return '';
  // Own keys only, or a name such as "constructor" would put an inherited member into the style.
  // This has to come before the test for "dashed", which "dashed24" would pass too and so lose its
  // pattern.
  if (Object.hasOwn(dashes, name)) return `${DASHED}dashPattern=${dashes[name]};`;
  return name.startsWith('dashed') ? DASHED : '';
}
