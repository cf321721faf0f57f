/*
 * Checks where a further window opens on one display of 1280 by 800, given the window to copy and
 * the places already taken.
 */
import { expect, it } from 'vitest';
import type { WindowPlace } from './settings';
import { findFreePlace } from './windowPlaces';

const place = (left: number, top: number, width = 800, height = 600): WindowPlace => ({ left, top, width, height });

// Places less than 24 apart in both directions count as the same, so 132, 82 is taken by 131, 84
// and the next step gives 164, 114. At 32, 32 a width of 1248 and a height of 800 - 40 - 32 = 728
// remain.
it.each<[situation: string, model: WindowPlace, taken: WindowPlace[], expected: WindowPlace]>([
  ['beside the one that was used last', place(100, 50), [place(100, 50)], place(132, 82)],
  ['beside all of a row', place(100, 50), [place(100, 50), place(131, 84)], place(164, 114)],
  ['below its title at the top again where the display ends', place(480, 140), [place(480, 140)], place(0, 40)],
  ['smaller where it would fill the display', place(0, 0, 1280, 760), [place(0, 0)], place(32, 32, 1248, 728)],
  [
    'on another one where it would get still smaller',
    place(64, 64, 1216, 696),
    [place(0, 0), place(0, 40), place(32, 32), place(64, 64)],
    place(64, 64, 1216, 696),
  ],
  ['in the same place when that is free again', place(100, 50), [place(0, 0)], place(100, 50)],
])('opens a further window %s', (_situation, model, taken, expected) => {
  expect(findFreePlace(model, taken, [{ x: 0, y: 0, width: 1280, height: 800 }])).toEqual(expected);
});
