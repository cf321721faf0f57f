import { qzConstants } from '../../util/qzConstants';

/** The sides of a box clockwise. Also directions: an edge at the north side leaves northwards. */
export const WEST = 0;
export const NORTH = 1;
export const EAST = 2;
export const SOUTH = 3;
export type Side = 0 | 1 | 2 | 3;

export const SIDES: readonly Side[] = [WEST, NORTH, EAST, SOUTH];

/** The bit of each side in a set of directions. */
export const MASKS: readonly number[] = [
  qzConstants.DIRECTION_MASK_WEST,
  qzConstants.DIRECTION_MASK_NORTH,
  qzConstants.DIRECTION_MASK_EAST,
  qzConstants.DIRECTION_MASK_SOUTH,
];

export const DX: readonly number[] = [-1, 0, 1, 0];
export const DY: readonly number[] = [0, -1, 0, 1];

export const opposite = (side: Side): Side => ((side + 2) % 4) as Side;
export const isHorizontal = (side: Side): boolean => side % 2 === 0;
