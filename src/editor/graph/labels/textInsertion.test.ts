/*
 * Double-clicks in a graph of 400 by 300 pixels and looks at which cells were added, where, and
 * which one is edited. The first click of each pair is recorded by the graph and decides with the
 * second what the double click means. The view has half scale, so a mix-up of pixels and cell
 * units shows: pixel 150 is unit 300.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { qzCell } from '../../../core/model/qzCell';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;

beforeEach(() => {
  graph = openGraph(400, 300);
  graph.view.setScale(0.5);
});

const insert = (x: number, y: number, style = ''): qzCell => graph.insertVertex(null, null, '', x, y, 100, 60, style);

/** Double-clicks in the container and tells where the page has seen it, which may be a pixel beside. */
const doubleClick = async (x: number, y: number): Promise<[x: number, y: number]> => {
  let place: [number, number] = [x, y];
  const record = (event: MouseEvent): void => {
    place = [event.clientX, event.clientY];
  };
  // Capturing at the window notes the place before handlers further down can stop the event.
  window.addEventListener('dblclick', record, { capture: true, once: true });
  await userEvent.dblClick(graph.container!, { position: { x, y } });
  return place;
};

test('a double click on the canvas adds a text there and edits it', async () => {
  // The event comes before the new text is sized. With the larger font it must outgrow the height
  // of 20 that it starts with.
  graph.addListener('textInserted', (_sender: unknown, event: any) => {
    const [cell] = event.getProperty('cells');
    graph.setCellStyles('fontSize', 40, [cell]);
  });
  qzResources.parse('text=Text');
  const [x, y] = await doubleClick(150, 100);
  const [text] = graph.getChildVertices(graph.getDefaultParent());
  await vi.waitFor(() => expect(graph.cellEditor.getEditingCell()).toBe(text));
  expect([text.geometry!.x, text.geometry!.y]).toEqual([2 * x, 2 * y]);
  expect(text.geometry!.height).toBeGreaterThan(40);
});

test.each([
  ['lies in the open middle of a shape', '', [0, 2]],
  ['goes into an open container', 'container=1;', [1, 1]],
])('a text %s', async (_place, role, counts) => {
  // On screen the shape covers 50 to 250 across and 50 to 200 down, so the click is inside it. The
  // counts are the children of the shape, then those of the layer.
  const shape = graph.insertVertex(null, null, '', 100, 100, 400, 300, `fillColor=none;pointerEvents=0;${role}`);
  await doubleClick(150, 100);
  expect([shape, graph.getDefaultParent()].map(parent => graph.model.getChildCount(parent))).toEqual(counts);
});

test('a double click on an edge adds a label there, one on that label edits it', async () => {
  const edge = graph.insertEdge(null, null, '', insert(20, 100), insert(600, 100), 'edgeStyle=none');
  const clicked = await doubleClick(200, 65);
  const [label] = graph.model.getChildren(edge)!;
  expect(label.geometry!.relative).toBe(true);
  const place = graph.view.getPoint(graph.view.getState(edge)!, label.geometry)!;
  // The label's offset is rounded to whole units, at most a quarter of a pixel off here, so
  // rounding gives the clicked pixel again.
  expect([Math.round(place.x), Math.round(place.y)]).toEqual(clicked);
  graph.stopEditing(true);
  // The label is a vertex, and for those the cell to edit is returned before anything is added.
  await doubleClick(200, 65);
  expect(graph.model.getChildCount(edge)).toBe(1);
});

test('a double click edits a text also where the first click brings a handle of its group', async () => {
  const group = graph.insertVertex(null, null, '', 40, 40, 200, 120, 'group');
  const name = graph.insertVertex(group, null, 'Name', 60, 100, 80, 40, 'text;html=1;');
  // The name covers 50 to 90 across and 70 to 90 down on screen. This click records it, and the
  // double click below is given the group, as if it had met a handle.
  await userEvent.click(graph.container!, { position: { x: 70, y: 80 } });
  graph.dblClick(new MouseEvent('dblclick'), group);
  expect(graph.cellEditor.getEditingCell()).toBe(name);
});

test('nothing is added in locked layers', async () => {
  graph.setCellStyles('locked', 1, [graph.getDefaultParent()]);
  await doubleClick(150, 100);
  expect(graph.getChildVertices(graph.getDefaultParent())).toEqual([]);
});

test('new cells go below all others, or to the middle of the window', () => {
  insert(100, 100);
  expect(graph.getFreeInsertPoint()).toMatchObject({ x: 100, y: 180 });
  // The window shows 800 by 600 units with its middle at 400, 300; half of 100 by 40 is taken off.
  expect(graph.getCenterInsertPoint(new qzRectangle(0, 0, 100, 40))).toMatchObject({ x: 350, y: 280 });
  graph.view.setTranslate(-100, -200);
  // The visible corner is now at 100, 200, and the point lies 10 units inside it.
  expect(graph.getInsertPoint()).toMatchObject({ x: 110, y: 210 });
});
