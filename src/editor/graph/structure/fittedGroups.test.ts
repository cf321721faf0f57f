/*
 * Checks that nested groups without a look of their own take the size of what they hold after an
 * edit, and when they stop doing so. Each test starts from a fresh graph with one group inside
 * another, makes its edits through the graph's public calls and compares plain bounds.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;
let icon: qzCell;
let state: qzCell;
let group: qzCell;
let outer: qzCell;

/**
 * Positions count from the parent's corner, so the inner group reads 0, 0 while the outer one
 * carries the place in the diagram.
 */
const getBounds = ({ geometry }: qzCell): number[] => {
  const { x, y, width, height } = geometry!;
  return [x, y, width, height];
};

beforeEach(() => {
  graph = openGraph(600, 400);
  const insert = (x: number, y: number): qzCell => graph.insertVertex(null, null, '', x, y, 80, 40);
  [icon, state] = [insert(100, 100), insert(200, 120)];
  group = graph.groupCells(null, 0, [icon, state]);
  outer = graph.groupCells(null, 0, [group, insert(100, 300)]);
});

// The two lists are the bounds of the inner and the outer group afterwards. Moving the icon by
// -20, -10 shifts the outer corner to 80, 90, and the inner group still reads 0, 0.
test.each<[string, () => void, number[], number[]]>([
  ['moves to the right', () => graph.moveCells([state], 30, 0), [0, 0, 210, 60], [100, 100, 210, 240]],
  ['moves beyond the corner', () => graph.moveCells([icon], -20, -10), [0, 0, 200, 70], [80, 90, 200, 250]],
  ['is aligned to the left', () => graph.alignCells('left', [icon, state]), [0, 0, 80, 60], [100, 100, 80, 240]],
  ['grows', () => graph.resizeCell(icon, new qzRectangle(-20, 0, 100, 40)), [0, 0, 200, 60], [80, 100, 200, 240]],
  [
    'leaves',
    () => graph.moveCells([state], 0, 0, false, graph.getDefaultParent()),
    [0, 0, 80, 40],
    [100, 100, 80, 240],
  ],
  ['is deleted', () => graph.removeCells([state]), [0, 0, 80, 40], [100, 100, 80, 240]],
])('a group and the one around it follow a shape that %s', (_name, change, inside, around) => {
  expect([getBounds(group), getBounds(outer)]).toEqual([
    [0, 0, 180, 60],
    [100, 100, 180, 240],
  ]);
  change();
  expect([getBounds(group), getBounds(outer)]).toEqual([inside, around]);
});

test.each<[string, () => void]>([
  ['border', () => graph.setCellStyles('strokeColor', '#000000', [group])],
  ['text', () => graph.cellLabelChanged(group, 'Orders')],
])('a group with a %s still holds its shapes back', (_name, change) => {
  change();
  graph.moveCells([state], 30, 0);
  // The state already ends at the group's right edge, 100 + 80 = 180, so the move by 30 has no
  // effect.
  expect([getBounds(state)[0], getBounds(group)[2]]).toEqual([100, 180]);
});

test('a group that is entered grows to the right and downwards, and its other shapes stay in their places', () => {
  graph.enterGroup(group);
  graph.moveCells([state], 30, 40);
  // The corner stays at 0, 0 although nothing touches it any more.
  graph.moveCells([icon], 20, 10);
  expect([icon, state, group].map(getBounds)).toEqual([
    [20, 10, 80, 40],
    [130, 60, 80, 40],
    [0, 0, 210, 100],
  ]);
});
