/*
 * Drops one of three rows, each 20 pixels high, at a given height and checks the pair of indexes
 * that `move` receives.
 */
import { expect, test } from 'vitest';
import { installLayerDragging } from './layerDragging';

// At 38 the pointer is past 30, the middle of row 1: gap 2, less the dragged row 0, gives 1.
test.each([
  ['above all rows', -10, 0],
  ['on the lower half of the second row', 38, 1],
  ['below all rows', 90, 2],
])('a layer that is dropped %s lands there', (_place, y, expected) => {
  const list = document.createElement('div');
  list.style.cssText = 'position:absolute;top:100px;height:200px;width:100px';
  list.innerHTML = '<div class="geLayer" style="height:20px"></div>'.repeat(3);
  document.body.append(list);
  const moves: number[][] = [];
  installLayerDragging(list, (from, to) => moves.push([from, to]));
  list.children[expected === 0 ? 2 : 0].dispatchEvent(new DragEvent('dragstart', { bubbles: true }));
  list.dispatchEvent(new DragEvent('drop', { clientY: 100 + y }));
  expect(moves).toEqual([[expected === 0 ? 2 : 0, expected]]);
});
