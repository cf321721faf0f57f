/*
 * Checks where findFreePlace puts a window among others in a square area.
 */
import { expect, test } from 'vitest';
import { qzRectangle } from '../../core/util/qzRectangle';
import { findFreePlace } from './findFreePlace';

const area = new qzRectangle(0, 0, 400, 400);
const box = new qzRectangle(200, 100, 200, 200);

// In the second case the other box ends at 190, and the gap of 10 gives 200. In the last, every
// place overlaps, and 0, 200 covers least: 40 by 40.
test.each([
  ['keeps its place where that is free', [[0, 0, 190, 400]], [200, 100]],
  ['goes beside what stands there', [[200, 100, 200, 90]], [200, 200]],
  ['leaves all others in sight where there is no room', [[160, 0, 240, 240]], [0, 200]],
])('a window %s', (_, others, place) => {
  const boxes = others.map(([x, y, width, height]) => new qzRectangle(x, y, width, height));
  const { x, y } = findFreePlace(box, area, boxes)!;
  expect([x, y]).toEqual(place);
});
