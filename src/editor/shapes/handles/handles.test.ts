/*
 * Checks handles from selection to the stored style. The helpers insert a cell, select it to get
 * its handles, and call the position and drag rules directly instead of sending pointer events
 * through the page. A drag alone changes the style of the cell's state; `execute` then writes it
 * to the model, and `positionChanged` makes connected edges follow. The bare import of '..' is
 * needed for its side effects, which set up the shapes and their handles.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzHandle } from '../../../core/handler/qzHandle';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../../graph';
import { openGraph } from '../../graph/openGraph.testing';
import '..';

/**
 * Replaced before each test, so no cell or selection carries over.
 */
let graph: Graph;

beforeEach(() => {
  graph = openGraph();
});

/**
 * The default cell covers 100 to 200 across and 100 to 160 down; the places in the tests are based
 * on this.
 */
const insert = (style: string, [w, h] = [100, 60]): qzCell =>
  graph.insertVertex(graph.getDefaultParent(), null, '', 100, 100, w, h, style);

/**
 * The selection has to come first, since it creates the handler that is looked up. Empty entries
 * are dropped, so an index counts only real handles.
 */
const getHandles = (cell: qzCell): qzHandle[] => {
  graph.setSelectionCell(cell);
  const handles = graph.selectionCellsHandler.getHandler(cell)!.customHandles ?? [];
  return handles.filter(handle => handle !== null);
};

const mouse = (init?: PointerEventInit) => new qzMouseEvent(new PointerEvent('pointerup', init));

/**
 * Uses the unturned frame in which the shape is painted and rounds, so 107.5 is expected as 108.
 */
const place = (handle: qzHandle): number[] => {
  const { x, y } = handle.getPosition(handle.state.getPaintBounds())!;
  return [x, y].map(value => Math.round(value));
};

/**
 * Runs only the drag rule, without repainting or touching the model.
 */
const drag = (handle: qzHandle, x: number, y: number): void =>
  handle.setPosition(handle.state.getPaintBounds(), new qzPoint(x, y), mouse());

// In the first row the default rounding is 9, 15 percent of the smaller side 60, so the handle is
// at 200 - 9 = 191. Dragged to 180 it gives 20 * 100 / 60, rounded to 33; at 120 it would be 133
// and stops at 50.
test.each<[style: string, index: number, from: number[], to: [number, number], expected: object]>([
  ['rounded=1', 0, [191, 108], [180, 0], { arcSize: 33 }],
  ['rounded=1', 0, [191, 108], [120, 0], { arcSize: 50 }],
  ['rounded=1;absoluteArcSize=1', 0, [190, 108], [185, 0], { arcSize: 30 }],
  // Polygons take the size of their round corners as a length
  ['shape=trapezoid;rounded=1', 1, [190, 108], [185, 0], { arcSize: 30 }],
  ['shape=offPageConnector;rounded=1;size=0.5', 0, [150, 130], [0, 145], { size: 0.25 }],
  ['shape=trapezoid', 0, [115, 115], [130, 0], { size: 0.4 }],
  ['shape=trapezoid;fixedSize=1', 0, [115, 115], [130, 0], { size: 40 }],
  ['shape=cube', 0, [110, 110], [300, 300], { size: 60 }],
  ['shape=cylinder3', 0, [100, 115], [0, 90], { size: 0 }],
  ['shape=folder;tabWidth=40', 0, [160, 115], [150, 120], { tabWidth: 50, tabHeight: 20 }],
  ['shape=folder;tabWidth=40;tabPosition=left', 0, [140, 115], [150, 120], { tabWidth: 50, tabHeight: 20 }],
  ['shape=callout', 0, [150, 130], [137.12, 140], { size: 20, position: 0.37 }],
  ['shape=isoCube2;isoAngle=20', 0, [100, 130], [100, 110], { isoAngle: (Math.atan(0.1) * 200) / Math.PI }],
  ['shape=swimlane;startSize=40', 0, [150, 140], [0, 400], { startSize: 60 }],
  ['shape=swimlane;startSize=40;horizontal=0', 0, [140, 130], [0, 0], { startSize: 0 }],
])('handle of "%s" %d at %j, dragged to %j, writes %j', (style, index, from, to, expected) => {
  const cell = insert(style);
  const handle = getHandles(cell)[index];
  expect(place(handle)).toEqual(from);
  drag(handle, ...to);
  expect(handle.state.style).toMatchObject(expected);
  // Until the handle is released, only the state holds the new values.
  expect(cell.style).toBe(style);
  handle.execute(mouse());
  expect(graph.getCellStyle(cell)).toMatchObject(expected);
});

test('locked cells have no handles', () => {
  expect(getHandles(insert('rounded=1;locked=1'))).toEqual([]);
});

test('cells get the handles of their shape, or those of a rectangle', () => {
  const count = (style: string) => getHandles(insert(style)).length;
  // Three handles for the tip and one for the round corners.
  expect(count('shape=callout;rounded=1')).toBe(4);
  expect(count('shape=callout;rounded=1;rotatable=0')).toBe(0);
  expect(count('shape=unheardOf;rounded=1')).toBe(1);
  expect(count('shape=rhombus;rounded=1')).toBe(1);
  expect(count('shape=ellipse;rounded=1')).toBe(0);
  // Objects inherit a `constructor`, which must not be taken for a factory.
  expect(count('shape=constructor;rounded=1')).toBe(1);
});

test('the cells of a row keep titles of one size unless Shift is held', () => {
  const table = graph.addCell(graph.createTable(1, 3));
  const cells = table.children![0].children!;
  graph.setCellStyles('shape', 'swimlane', cells);
  graph.setCellStyles('startSize', 10, cells);
  // This title runs in the other direction, so the shared size must leave it alone.
  graph.setCellStyles('horizontal', 0, [cells[2]]);
  const dragTitle = (size: number, init?: PointerEventInit) => {
    const handle = getHandles(cells[0]).at(-1)!;
    const { x, y } = handle.state.getPaintBounds();
    drag(handle, x, y + size);
    handle.execute(mouse(init));
    return cells.map(cell => Number(graph.getCellStyle(cell).startSize));
  };
  // The second cell was not selected and still follows the first.
  expect(dragTitle(20)).toEqual([20, 20, 10]);
  expect(dragTitle(15, { shiftKey: true })).toEqual([15, 20, 10]);
});

test('connected edges follow a dragged handle', () => {
  const cell = insert('shape=trapezoid;perimeter=trapezoidPerimeter');
  const other = graph.insertVertex(graph.getDefaultParent(), null, '', 400, 100, 100, 60, '');
  const edge = graph.insertEdge(graph.getDefaultParent(), null, '', cell, other, 'edgeStyle=none');
  const getEnd = () => graph.view.getState(edge)!.absolutePoints![0].x;
  // The slant takes 20 of the width, thus 10 at half height: 200 - 10. The drag to 130 makes it 30
  // / 0.75 = 40, which moves the end to 180.
  expect(getEnd()).toBeCloseTo(190);
  const [handle] = getHandles(cell);
  drag(handle, 130, 115);
  // The drag has only changed the style; this call validates the view, which moves the edge.
  handle.positionChanged();
  expect(getEnd()).toBeCloseTo(180);
});

test.each(['', 'rotation=90'])('a handle on the frame is not covered by a sizer, %j', style => {
  const cell = insert(`shape=callout;${style}`);
  const [, tip] = getHandles(cell);
  const { x, y } = tip.getScreenPosition()!;
  const press = new qzMouseEvent(new PointerEvent('pointerdown', { clientX: x, clientY: y, pointerType: 'mouse' }));
  // The event is made by hand, so its graph coordinates are set by hand too.
  [press.graphX, press.graphY] = [x, y];
  // Custom handles count downwards from CUSTOM_HANDLE, so this is the one with index 1.
  expect(graph.selectionCellsHandler.getHandler(cell)!.getHandleForEvent(press)).toBe(qzEvent.CUSTOM_HANDLE - 1);
});
