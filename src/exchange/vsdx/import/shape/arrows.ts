import { qzConstants } from '../../../../core/util/qzConstants';

const { ARROW_BLOCK, ARROW_BLOCK_THIN, ARROW_CLASSIC, ARROW_DIAMOND, ARROW_OPEN, ARROW_OVAL, NONE } = qzConstants;

/** Stands before the name of a marker that is not filled. */
export const ARROW_NO_FILL_MARKER = '0';
const empty = (marker: string): string => ARROW_NO_FILL_MARKER + marker;

/** The markers of edges, by the numbers of arrows. */
export const arrowTypes: readonly string[] = [
  ...[NONE, ARROW_OPEN, ARROW_BLOCK_THIN, ARROW_OPEN, ARROW_BLOCK],
  ...[ARROW_CLASSIC, ARROW_CLASSIC, ARROW_OPEN, ARROW_CLASSIC, 'openAsync'],
  ...[ARROW_OVAL, ARROW_DIAMOND, ARROW_OPEN, ARROW_BLOCK, empty(ARROW_BLOCK)],
  ...[empty(ARROW_BLOCK_THIN), empty(ARROW_BLOCK), empty(ARROW_CLASSIC), empty(ARROW_CLASSIC), empty(ARROW_BLOCK_THIN)],
  ...[empty(ARROW_OVAL), empty(ARROW_DIAMOND), empty(ARROW_DIAMOND), 'dash', 'ERone'],
  ...['ERmandOne', 'ERone', 'ERmany', 'ERoneToMany', 'ERzeroToMany'],
  ...['ERzeroToOne', 'ERone', 'ERmany', 'ERmandOne', 'ERoneToMany'],
  ...['dash', 'cross', 'dash', 'cross', 'doubleBlock'],
  ...[empty('doubleBlock'), empty(ARROW_OVAL), ARROW_OVAL, ARROW_OPEN, ARROW_OPEN, ARROW_OPEN],
];

/** Sizes of markers, by the numbers that arrows have for theirs. */
export const arrowSizes: readonly number[] = [2, 3, 5, 6, 8, 14, 24];
export const defaultArrowSize = 4;
