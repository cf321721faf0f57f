/*
 * Keeps the mapping from record units to pixels up to date. It consists of a window and a
 * viewport, each with origin and extent, and a world matrix. Changes go through
 * `player.changeMapping`, and the setting `hasFixedUnits` decides whether extent records count.
 * Saving and restoring the state is handled here too.
 */
import type { DrawingState } from '../DrawingState';
import { concat, identity, type Matrix } from '../matrices';
import type { Player } from '../Player';
import type { RecordHandler, RecordHandlers } from './RecordHandler';

type Pair = 'windowOrigin' | 'windowExtent' | 'viewportOrigin' | 'viewportExtent';

const textUnits = 1;
/** Logical units of a millimetre, with y counted upwards. */
const unitsPerMillimeter: Record<number, number> = { 2: 10, 3: 100, 4: 100 / 25.4, 5: 1000 / 25.4, 6: 1440 / 25.4 };
const anyUnits = [7, 8];

const setPair =
  (name: Pair): RecordHandler =>
  (player, record) => {
    const isExtent = name.endsWith('Extent');
    const pair = record.int32s(8, 2) as [number, number];
    // Units of a fixed size must not be stretched, and an extent with a zero is dropped as
    // unusable. Origins may change in either case.
    if (isExtent && (player.settings.hasFixedUnits || pair.includes(0))) return;
    player.changeMapping(state => {
      state[name] = pair;
    });
  };

const scalePair =
  (name: Pair): RecordHandler =>
  (player, record) => {
    const [xNumber, xDivisor, yNumber, yDivisor] = record.int32s(8, 4);
    if (player.settings.hasFixedUnits || [xNumber, xDivisor, yNumber, yDivisor].includes(0)) return;
    player.changeMapping(state => {
      const [x, y] = state[name];
      // Multiplies by a fraction: an extent of 200 with 3 and 4 becomes 150. Zero divisors have
      // been turned away above.
      state[name] = [(x * xNumber) / xDivisor, (y * yNumber) / yDivisor];
    });
  };

function setUnits(player: Player, mode: number): void {
  player.settings.hasFixedUnits = !anyUnits.includes(mode);
  const units = unitsPerMillimeter[mode];
  // Modes 7 and 8 only unlock the extents and leave their values alone.
  if (mode !== textUnits && !units) return;
  player.changeMapping((state: DrawingState) => {
    const [x, y] = player.pixelsPerMillimeter;
    // So many units span the pixels of one millimetre. In mode 2 at 4 pixels per millimetre, 50
    // units are 5 millimetres or 20 pixels; the minus below makes y count upwards.
    state.windowExtent = units ? [units, units] : [1, 1];
    state.viewportExtent = units ? [x, -y] : [1, 1];
  });
}

function setWorld(player: Player, world: Matrix): void {
  player.settings.world = world;
  // The window and viewport stay as they are, since only the world matrix is new.
  player.changeMapping(() => {});
}

const changeWorld: Record<number, (world: Matrix, change: Matrix) => Matrix> = {
  1: identity,
  // Modes 2 and 3 differ in the order of the factors, which matters because matrix products depend
  // on it.
  2: (world, change) => concat(change, world),
  3: (world, change) => concat(world, change),
  4: (_world, change) => change,
};

/** How the units of the records become pixels. */
export const mappingRecords: RecordHandlers = {
  9: setPair('windowExtent'),
  10: setPair('windowOrigin'),
  11: setPair('viewportExtent'),
  12: setPair('viewportOrigin'),
  17: (player, record) => setUnits(player, record.uint32(8)),
  31: scalePair('viewportExtent'),
  32: scalePair('windowExtent'),
  33: player => player.save(),
  34: (player, record) => player.restore(record.int32(8)),
  35: (player, record) => setWorld(player, record.matrix(8)),
  36: (player, record) => {
    // An unknown mode leaves the world matrix alone.
    const change = changeWorld[record.uint32(32)];
    if (change) setWorld(player, change(player.settings.world, record.matrix(8)));
  },
};
