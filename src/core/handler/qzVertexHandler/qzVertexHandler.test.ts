/*
 * Drives vertex handlers with pointer events on a graph that is made anew for each test. Most
 * gestures start from the middle of a handle as it is painted, so placing and hit testing are
 * exercised along with the change itself. Results are read from three sides: the view's state for
 * what is seen during a gesture, the cell's geometry or style for what the model holds, and a
 * count of edits for how often the model was written. A few tests call handler methods directly
 * where a gesture would add nothing.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import type { qzShape } from '../../shape/qzShape';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzGraph } from '../../view/qzGraph';
import {
  countEdits,
  createHandlerGraph,
  destroyHandlerGraph,
  drag,
  getVertexHandler,
  moveTo,
  point,
  press,
  release,
} from '../handlerGraph.testing';
import { qzHandle } from '../qzHandle';
import type { qzVertexHandler } from '.';

/**
 * The helpers below read this variable when they are called, so they work on the current test's
 * graph.
 */
let graph: qzGraph;

beforeEach(() => {
  graph = createHandlerGraph();
});

afterEach(() => destroyHandlerGraph(graph));

/**
 * With a parent given, `x` and `y` are measured from the parent's corner: a child at 20, 20 in a
 * parent at 100, 100 is seen at 120, 120.
 */
const insert = (x: number, y: number, width: number, height: number, style = '', parent?: qzCell): qzCell =>
  graph.insertVertex(parent ?? graph.getDefaultParent(), null, 'Label', x, y, width, height, style);

/**
 * The handler belongs to the selection, so the cell has to be selected before its handler can be
 * fetched.
 */
const select = (cell: qzCell): qzVertexHandler => {
  graph.setSelectionCell(cell);
  return getVertexHandler(graph, cell);
};

const middle = (shape: qzShape | null): { x: number; y: number } => ({
  x: shape!.bounds!.getCenterX(),
  y: shape!.bounds!.getCenterY(),
});

/**
 * What the model holds. Rounding to thousandths keeps the noise of sines and cosines out of the
 * comparisons.
 */
const boundsOf = (cell: qzCell): number[] => {
  const { x, y, width, height } = cell.geometry!;
  return [x, y, width, height].map(value => Math.round(value * 1000) / 1000);
};

/**
 * What the view shows, which differs from `boundsOf` while a gesture is in progress.
 */
const shownAt = (cell: qzCell): number[] => {
  const { x, y, width, height } = graph.view.getState(cell)!;
  return [x, y, width, height];
};

// The small one of 30 by 20 is padded to a box of 30 by 30. That is below the limit of 44, so the
// four handles in the middle of sides are hidden and the corners stay.
test.each<[string, string, [number, number, number, number], number]>([
  ['a vertex', '', [100, 100, 120, 60], 8],
  ['a small one, whose sides have no room for handles', '', [100, 100, 30, 20], 4],
  ['a locked one', 'locked=1', [100, 100, 120, 60], 0],
  ['one of a fixed size', 'resizable=0', [100, 100, 120, 60], 0],
])('sizers of %s', (_name, style, bounds, expected) => {
  const { sizers, rotationShape } = select(insert(...bounds, style));
  // Hidden sizers remain in the list, so counting its entries would give 8 for the small vertex as
  // well. The rotation handle is in the list too and is left out by identity.
  const shown = sizers!.filter(sizer => sizer !== rotationShape && sizer.node.style.visibility !== 'hidden');
  expect(shown).toHaveLength(expected);
});

test('a line width that is no number leaves the frame around a vertex whole', () => {
  // The comma makes the width not a number, and one such value would spread into every coordinate
  // computed from it.
  select(insert(100, 100, 120, 60, 'strokeWidth=1,5'));
  expect(graph.container!.innerHTML).not.toContain('NaN');
});

test('a drag shows the new size with everything that follows from it and changes the model once, on release', () => {
  const cell = insert(100, 100, 100, 60);
  const other = insert(400, 100, 100, 60);
  const edge = graph.insertEdge(graph.getDefaultParent(), null, '', cell, other);
  const edits = countEdits(graph);
  const { sizers } = select(cell);

  press(200, 160);
  // The corner goes from 200, 160 to 252, 193. A width of 152 and a height of 93 snap to the grid
  // as 150 and 90.
  moveTo(252, 193);
  expect(shownAt(cell)).toEqual([100, 100, 150, 90]);
  expect(graph.view.getState(edge)!.absolutePoints![0].x).toBe(250);
  // The half comes from `centerSizer`, which rounds the handle's upper left corner to whole
  // pixels: a handle of odd width can't be centred exactly on 250.
  expect(middle(sizers![7])).toEqual({ x: 250.5, y: 190.5 });
  expect(boundsOf(cell)).toEqual([100, 100, 100, 60]);
  expect(edits.count).toBe(0);

  release(252, 193);
  expect(boundsOf(cell)).toEqual([100, 100, 150, 90]);
  expect(edits.count).toBe(1);
});

test('Escape gives back what a gesture shows', () => {
  const parent = insert(100, 100, 200, 100);
  const child = insert(20, 20, 50, 30, '', parent);
  const edits = countEdits(graph);
  const { rotationShape } = select(parent);
  // Taken after selecting, so it includes frame and handles. Comparing the whole markup later also
  // catches a leftover preview or a handle that wasn't put back.
  const before = graph.container!.querySelector('svg')!.outerHTML;

  const start = middle(rotationShape);
  press(start.x, start.y);
  moveTo(start.x + 20, start.y + 150);
  expect(shownAt(child)).not.toEqual([120, 120, 50, 30]);
  graph.escape();
  expect(shownAt(child)).toEqual([120, 120, 50, 30]);
  expect(graph.container!.querySelector('svg')!.outerHTML).toBe(before);
  // The button is still down when Escape ends the gesture; the late release must not apply what
  // was cancelled.
  release(start.x + 20, start.y + 150);
  expect(edits.count).toBe(0);
});

// The handles are given as functions because the table is evaluated before there is a graph, let
// alone a selection.
test.each<[string, string, () => qzShape | null, string]>([
  ['a sizer', '', () => getVertexHandler(graph, graph.getSelectionCell()!).sizers![7], ''],
  ['the rotation handle', '', () => getVertexHandler(graph, graph.getSelectionCell()!).rotationShape, ''],
  ['the label handle', '', () => getVertexHandler(graph, graph.getSelectionCell()!).labelShape, ''],
])('a click beside the middle of %s changes nothing', (_name, style, getHandle) => {
  // Without this the vertex gets no label handle, and the third row would have nothing to press.
  graph.isLabelMovable = () => true;
  const cell = insert(100, 100, 120, 60, style);
  const edits = countEdits(graph);
  select(cell);
  const { x, y } = middle(getHandle());
  // Pressing 4 and 3 pixels off the middle must not make the handle jump to the pointer. The
  // second drag moves by one pixel, which still counts as a click.
  drag({ x: x + 4, y: y + 3 }, 0, 0);
  drag({ x: x + 3, y: y - 3 }, 1, 1);
  expect(edits.count).toBe(0);
});

test('dragging a corner of a turned vertex keeps the opposite corner', () => {
  const cell = insert(200, 200, 100, 60, 'rotation=90');
  const corner = middle(select(cell).sizers![7]);
  // Along the width, which runs downwards on the screen
  drag(corner, 0, 40);
  // On the screen the vertex reaches from 220 to 280 and from 180 to 280. The drag takes its lower
  // end to 320, so the centre moves from 250, 230 to 250, 250. Unturned, a size of 140 by 60 about
  // that centre starts at 180, 220.
  expect(boundsOf(cell)).toEqual([180, 220, 140, 60]);
});

test.each([
  // The wall reaches from 245 to 255 and from 200 to 300 on the screen; its end comes to 340
  [90, { x: 0, y: 38 }, [180, 265, 140, 10]],
  // No side of this one can lie on a line
  [30, { x: 30, y: 22 }, [197.32, 255, 140, 10]],
])('sides of a vertex that is turned by %i degrees follow the grid that is seen', (rotation, { x, y }, expected) => {
  const cell = insert(200, 245, 100, 10, `rotation=${rotation}`);
  // At 30 degrees only the part of the drag along the width counts: 30 · cos 30° + 22 · sin 30° is
  // about 37, and 137 snaps to 140. The centre moves by half the gain of 40 along the turned axis,
  // by 17.32 and 10, which gives 197.32 and 255.
  drag(middle(select(cell).sizers![4]), x, y);
  expect(boundsOf(cell).map(length => Math.round(length * 100) / 100)).toEqual(expected);
});

test('the children of a group keep their places when its left side moves', () => {
  const parent = insert(100, 100, 200, 100);
  const child = insert(80, 20, 50, 30, '', parent);
  drag(middle(select(parent).sizers![3]), 40, 0);
  expect(boundsOf(parent)).toEqual([140, 100, 160, 100]);
  // The parent's origin moved right by 40, so the child's own `x` drops from 80 to 40, and it is
  // still seen at 180.
  expect(boundsOf(child)).toEqual([40, 20, 50, 30]);
});

// The numbers are dx, dy, the handle's index and the grid switch, then optionally scale, keeping
// proportions and keeping the centre. At half the scale the right side at 113 is 226 in model
// units, snaps to 230 and returns as 115.
test.each<[string, Parameters<qzVertexHandler['union']> | any[], number[]]>([
  ['a side that is dragged across the opposite one', [-130, 0, 4, true], [-30, 0, 30, 50]],
  ['grid', [13, 0, 4, true], [0, 0, 110, 50]],
  ['without grid', [13.3, 0, 4, false], [0, 0, 113, 50]],
  ['upper left corner in proportion', [-100, -50, 0, true, 1, true], [-100, -50, 200, 100]],
  ['lower side in proportion', [0, 50, 6, true, 1, true], [0, 0, 200, 100]],
  ['about the centre', [10, 0, 4, true, 1, false, true], [-10, 0, 120, 50]],
  ['a moved side at half the scale', [13, 0, 4, true, 0.5], [0, 0, 115, 50]],
])('resizing: %s', (_name, [dx, dy, index, grid, scale = 1, constrained, centered], expected) => {
  const handler = select(insert(0, 0, 100, 50));
  const origin = new qzPoint();
  const bounds = new qzRectangle(0, 0, 100, 50);
  // `union` gets its rectangle as an argument, so no gesture is needed; the selected cell only
  // supplies a handler.
  const result = handler.union(bounds, dx, dy, index, grid, scale, origin, constrained, centered);
  expect([result.x, result.y, result.width, result.height]).toEqual(expected);
});

test('a group can be kept as large as what it holds', () => {
  const parent = insert(100, 100, 200, 100);
  insert(80, 20, 50, 30, '', parent);
  const handler = select(parent);
  // `constrainGroupByChildren` is off by default, so the children are measured by hand, and before
  // the drag that needs the result.
  handler.updateMinBounds();
  drag(middle(handler.sizers![7]), -150, -90);
  // The drag alone would leave 50 by 10. The child ends at 80 + 50 = 130 and 20 + 30 = 50, and the
  // group stops there.
  expect(boundsOf(parent)).toEqual([100, 100, 130, 50]);
});

test('turning a group by a right angle takes its children along', () => {
  const parent = insert(100, 100, 200, 100, 'rotation=300');
  const child = insert(90, 20, 20, 10, 'rotation=5', parent);
  const { rotationShape } = select(parent);
  const { x, y } = middle(rotationShape);
  // The handle's place turned by 90° about (200, 150)
  drag({ x, y }, 200 - (y - 150) - x, 150 + (x - 200) - y);
  expect(graph.getCellStyle(parent).rotation).toBe(30);
  expect(graph.getCellStyle(child).rotation).toBe(95);
  // The child's centre lies 25 above the parent's. After a quarter turn it lies 25 to the right,
  // at 125, 50, so the child starts at 115, 45. The parent's angle wraps: 300 + 90 is 390, kept as
  // 30.
  expect(boundsOf(child)).toEqual([115, 45, 20, 10]);
});

test('a click on the rotation handle runs its hook; a drag back to the start writes nothing', () => {
  const handler = select(insert(100, 100, 120, 60));
  const edits = countEdits(graph);
  const rotateClick = vi.spyOn(handler, 'rotateClick');
  const start = middle(handler.rotationShape);
  drag(start, 0, 0);
  expect(rotateClick).toHaveBeenCalledOnce();
  // Coming back to the start is not a click, because the pointer went far away in between: the
  // hook must not run again, although the angle is unchanged.
  press(start.x, start.y);
  moveTo(start.x, start.y + 60);
  moveTo(start.x, start.y);
  release(start.x, start.y);
  expect(rotateClick).toHaveBeenCalledOnce();
  expect(edits.count).toBe(0);
});

test.each<[string, [number, number]]>([
  ['rotation=90', [20, -30]],
  ['horizontal=0', [30, -20]],
])('the label of a vertex with %s moves along its own axes', (style, expected) => {
  graph.isLabelMovable = () => true;
  const cell = insert(100, 100, 160, 100, style);
  drag(middle(select(cell).labelShape), 30, 20);
  const { offset } = cell.geometry!;
  // The offset is stored in the vertex's own axes. Turned by 90 degrees, a move of 30 right and 20
  // down on the screen becomes 20 along its x axis and -30 along its y axis.
  expect([offset!.x, offset!.y].map(Math.round)).toEqual(expected);
});

/** A vertex with a handle at the depth of its fold. */
const selectWithDetail = (cell: qzCell): qzHandle => {
  // `setPosition` writes only to the state's style, which is what is painted; `execute` copies the
  // value to the model. That split is what allows a preview that can be cancelled.
  class Fold extends qzHandle {
    override getPosition(bounds: qzRectangle): qzPoint {
      return new qzPoint(bounds.x + Number(this.state.style.size ?? 20), bounds.y + 30);
    }
    override setPosition(bounds: qzRectangle, { x }: qzPoint): void {
      this.state.style.size = Math.round(x - bounds.x);
    }
    override execute(): void {
      this.copyStyle('size');
    }
  }
  const handler = select(cell);
  handler.createCustomHandles = () => [new Fold(handler.state)];
  // The handler built its handles when it was selected, before the method was replaced, so they
  // are made again. `redraw` follows because new handles have no place yet.
  handler.refresh();
  handler.redraw();
  return handler.customHandles![0]!;
};

test('a detail changes only what is seen until the release', () => {
  const cell = insert(100, 100, 120, 80, 'size=20');
  const edits = countEdits(graph);
  const state = graph.view.getState(cell)!;
  const start = middle(selectWithDetail(cell).shape);

  press(start.x, start.y);
  moveTo(start.x + 30, start.y);
  expect(state.style.size).toBeGreaterThan(40);
  expect(graph.getCellStyle(cell).size).toBe(20);
  graph.escape();
  expect(state.shape!.style!.size).toBe(20);
  release(start.x + 30, start.y);
  expect(edits.count).toBe(0);

  // The old start can be pressed again because Escape put the handle back to a size of 20.
  drag(start, 30, 0);
  expect(graph.getCellStyle(cell).size).toBeGreaterThan(40);
  expect(state.shape!.style!.size).toBe(graph.getCellStyle(cell).size);
  expect(edits.count).toBe(1);
});

test('fingers may miss a handle, and whatever else is pressed is left alone', () => {
  const cell = insert(100, 100, 120, 60);
  const pressAt = (x: number, y: number, options: PointerEventInit): number | null => {
    const handler = select(cell);
    press(x, y, options);
    const { index } = handler;
    // `index` is read first because resetting clears it. Ending the gesture before the pointer
    // goes up keeps the cell unchanged for the next press.
    handler.reset();
    point('pointerup', x, y, options);
    return index;
  };
  // The corner is at 220, 160, so the press misses it by 16 each way. A finger's square begins at
  // 224, 164 and reaches the handle; a mouse's begins at 235, 175 and doesn't.
  expect(pressAt(236, 176, { pointerType: 'touch' })).toBe(7);
  expect(pressAt(236, 176, { pointerType: 'mouse' })).toBeNull();
  expect(pressAt(220, 160, { altKey: true, shiftKey: true })).toBeNull();
  expect(pressAt(220, 160, { button: 2, buttons: 2 })).toBeNull();
  // The same point without keys or the other button hits, which shows that the two results before
  // it are not plain misses.
  expect(pressAt(220, 160, {})).toBe(7);
});

test('a gesture goes on when the handler is made anew', () => {
  const cell = insert(100, 100, 100, 60);
  const first = select(cell);
  press(200, 160);
  moveTo(230, 160);
  graph.setCellStyles('rounded', 1, [cell]);
  // Makes sure the style change really replaced the handler; otherwise the release would prove
  // nothing about handing the gesture over.
  expect(getVertexHandler(graph, cell)).not.toBe(first);
  release(252, 160);
  expect(boundsOf(cell)).toEqual([100, 100, 150, 60]);
});

test('the parent of several selected cells is outlined once, and not while it is selected itself', () => {
  const parent = insert(100, 100, 200, 100);
  const children = [insert(10, 10, 50, 30, '', parent), insert(100, 10, 50, 30, '', parent)];
  const outlines = (): number =>
    children.filter(child => graph.isCellSelected(child) && getVertexHandler(graph, child).parentHighlight).length;
  graph.setSelectionCells(children);
  expect(outlines()).toBe(1);
  graph.addSelectionCell(parent);
  expect(outlines()).toBe(0);
});

test('only the group has handles when its content is selected, too, however much that is', () => {
  const group = insert(100, 100, 200, 100);
  const parts = Array.from({ length: 10 }, (_, i) => insert(10 * i, 10, 8, 30, '', group));
  const hasHandles = (): boolean[] => [group, parts[0]].map(cell => !!getVertexHandler(graph, cell).sizers?.length);
  graph.setSelectionCells([parts[0], group]);
  expect(hasHandles()).toEqual([true, false]);
  // Eleven cells are selected, more than the limit of 8, but the parts don't count because their
  // group is selected with them.
  graph.setSelectionCells([...parts, group]);
  expect(hasHandles()).toEqual([true, false]);
});

test('where the cell itself can not be the preview, a frame is', () => {
  const cell = insert(100, 100, 100, 60);
  const handler = select(cell);
  // Set before the press, so that the gesture starts with a frame and the cell's state stays
  // untouched until the release.
  handler.livePreview = false;
  press(200, 160);
  moveTo(250, 160);
  expect(shownAt(cell)).toEqual([100, 100, 100, 60]);
  expect(handler.preview!.bounds!.width).toBe(150);
  release(250, 160);
  expect(boundsOf(cell)).toEqual([100, 100, 150, 60]);
});
