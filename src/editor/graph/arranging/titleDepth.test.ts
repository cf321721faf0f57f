/*
 * Types names into titles through the cell editor and checks that the containers make room for the
 * wrapped text. The tests share a graph that is opened anew before each of them, and a counter of
 * undoable edits that rename sets back to zero.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import type { Graph } from '..';
import { openGraph } from '../openGraph.testing';

const name = 'Order processing and customer service';
const look = 'startSize=24;whiteSpace=wrap;html=1';
const pool = `swimlane;horizontal=0;horizontalStack=0;childLayout=stackLayout;resizeParent=1;resizeParentMax=0;${look}`;

let graph: Graph;
let edits: number;

beforeEach(() => {
  graph = openGraph(900, 600);
  graph.model.addListener(qzEvent.UNDO, () => edits++);
});

const rename = (cell: qzCell, label: string): void => {
  // Inserting the shapes has raised the count by now. From here on it tells only what the renaming
  // adds.
  edits = 0;
  graph.cellEditor.startEditing(cell);
  graph.cellEditor.textarea!.textContent = label;
  graph.stopEditing(false);
};

/**
 * Measures the text as the browser lays it out, not the shape around it.
 */
const getBox = (cell: qzCell): DOMRect => {
  const text = document.createRange();
  text.selectNodeContents(graph.view.getState(cell)!.text!.getContentNode()!);
  return text.getBoundingClientRect();
};

const getPlace = (cell: qzCell): number[] => {
  const { x, y, width, height } = graph.view.getState(cell)!;
  return [x, y, width, height];
};

test.each([
  ['a lane', 10, 0],
  ['a lane with room beside its title', 60, 1],
  ['a pool', 10, 0],
  ['a pool with room beside the titles of its lanes', 60, 1],
])('lines typed into the title of %s fit, and push tasks away if they have to', (kind, gap, isSameSize) => {
  const outer = graph.insertVertex(null, null, '', 200, 100, 500, 0, pool);
  const lanes = [0, 1].map(() => graph.insertVertex(outer, null, '', 0, 0, 0, 100, `swimlane;horizontal=0;${look}`));
  // The title is 24 deep, so a gap of 10 puts the task at 34, and one of 60 at 84.
  const tasks = lanes.map(lane => graph.insertVertex(lane, null, '', 24 + gap, 20, 80, 40));
  const places = tasks.map(getPlace);
  const [, , width] = getPlace(outer);
  const titled = kind.includes('pool') ? outer : lanes[0];
  // The pool's side is as long as both lanes together, so it gets twice the text.
  rename(titled, kind.includes('pool') ? `${name} ${name}` : name);
  const depth = graph.getActualStartSize(titled).x;
  expect(depth).toBeGreaterThan(getBox(titled).width);
  // Lanes share one depth, so the second follows the first. A deeper title of the pool leaves
  // theirs at 24.
  expect(graph.getActualStartSize(lanes[1]).x).toBe(titled === outer ? 24 : depth);
  const growth = getPlace(outer)[2] - width;
  expect(growth === 0).toBe(isSameSize === 1);
  expect(getPlace(outer)[0]).toBe(200);
  // Tasks move right by just what the pool gains, zero where the gap took the title in, and the
  // whole renaming is a single step of undo.
  expect([tasks.map(getPlace), edits]).toEqual([places.map(([x, ...rest]) => [x + growth, ...rest]), 1]);
});

test('the name of a class makes it wider and moves its fields down', () => {
  const style = `swimlane;childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;${look}`;
  const shape = graph.insertVertex(null, null, '', 100, 100, 120, 50, style);
  const field = graph.insertVertex(shape, null, 'id', 0, 24, 120, 26);
  rename(shape, 'AbstractOrderProcessingService of a shop with many branches everywhere');
  const [, y, width, height] = getPlace(shape);
  const title = getBox(shape);
  expect(width).toBeGreaterThan(title.width);
  // The field keeps its height of 26 at the bottom of the shape, and takes on its new width.
  expect(getPlace(field)).toEqual([100, y + height - 26, width, 26]);
  expect(height - 26).toBeGreaterThan(title.height);
});

test('the name of a row in a swimlane table wraps, and all rows keep one band of titles', () => {
  const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2));
  const [first, second] = table.children!;
  const { width } = table.geometry!;
  rename(second, name);
  const depths = [first, second].map(row => graph.getActualStartSize(row).x);
  expect(depths[0]).toBe(depths[1]);
  expect(depths[0]).toBeGreaterThan(getBox(second).width);
  expect(getBox(second).height).toBeLessThan(second.geometry!.height);
  // The table widens by what the band gains over 40: a depth of 60 would add 20.
  expect(table.geometry!.width - width).toBe(depths[0] - 40);
});
