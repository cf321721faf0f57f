/*
 * Drives the sidebar through synthetic pointer, key and touch events, or through its drop
 * functions directly, and then reads the outcome from the graph's model, view and selection. A
 * fresh sidebar and its graph are shared by the helpers below, which turn diagram positions into
 * client ones so that tests can speak in diagram units. Dragging comes first, then the signs that
 * appear while a pointer rests on a shape, placement beside a neighbour, the search for free room,
 * clicks, the Enter key and finger scrolling. Expected numbers follow from the sizes set up in the
 * test, with the graph's default edge length added where a neighbour is placed.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { qzCell } from '../../../core/model/qzCell';
import { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import type { Sidebar } from '..';
import { openSidebar } from '../sidebar.testing';
import { findFreePlace } from './freePlace';

let sidebar: Sidebar;
let graph: Graph;
// The helpers read both variables when they are called, so they work on the sidebar and graph of
// the running test, not on those of an earlier one.
beforeEach(() => {
  sidebar = openSidebar();
  graph = sidebar.editorUi.editor.graph;
});

/**
 * Positions come from the geometry and so count from the parent's corner: a shape at (150, 200)
 * inside a container at (100, 100) yields 50 and 100.
 */
const place = (cell: qzCell | undefined | null): number[] => {
  const { x, y, width, height } = cell!.geometry!;
  return [x, y, width, height];
};
const getCells = (): qzCell[] => graph.getVerticesAndEdges();
const addVertex = (x: number, y: number, width: number, height: number, style = ''): qzCell =>
  graph.insertVertex(null, null, '', x, y, width, height, style);
/**
 * The points matter for ends without a cell. Calls that pass both a source and a target therefore
 * give four zeros. The geometry is changed as a clone and set through the model, which lets the
 * view learn of the change.
 */
const addLine = (points: [number, number, number, number], source?: qzCell, target?: qzCell): qzCell => {
  const edge = graph.insertEdge(null, null, '', source ?? null, target ?? null, 'edgeStyle=none;');
  const geometry = edge.geometry!.clone();
  geometry.sourcePoint = new qzPoint(points[0], points[1]);
  geometry.targetPoint = new qzPoint(points[2], points[3]);
  graph.model.setGeometry(edge, geometry);
  return edge;
};

/** An item in the sidebar and the way of a pointer from there; positions are those of the diagram. */
function press(item: HTMLElement, keys: PointerEventInit = {}, pointerType = 'mouse') {
  // Outside the document the item would measure as an empty box at (0, 0), and its events would
  // not bubble up to listeners further out.
  sidebar.wrapper.append(item);
  const { left, top } = item.getBoundingClientRect();
  const fire = (target: EventTarget, name: string, x: number, y: number): void => {
    const init = {
      bubbles: true,
      cancelable: true,
      clientX: x,
      clientY: y,
      pointerType,
      pointerId: 1,
      isPrimary: true,
    };
    // The keys come last and go with down, move and up alike, so a modifier counts as held during
    // the whole gesture.
    target.dispatchEvent(new PointerEvent(name, { ...init, ...keys }));
  };
  fire(item, 'pointerdown', left + 9, top + 9);
  // Computed anew for every event, as a drag may scroll or shift the view. With scale 2, translate
  // 10, scroll 50 and the canvas starting at 200, an x of 100 becomes (100 + 10) * 2 - 50 + 200 =
  // 370.
  const toClient = (x: number, y: number): [number, number] => {
    const { scale, translate } = graph.view;
    const bounds = graph.container!.getBoundingClientRect();
    const { scrollLeft, scrollTop } = graph.container!;
    return [(x + translate.x) * scale - scrollLeft + bounds.left, (y + translate.y) * scale - scrollTop + bounds.top];
  };
  return {
    moveTo: (x: number, y: number) => fire(graph.container!, 'pointermove', ...toClient(x, y)),
    releaseAt: (x: number, y: number) => fire(graph.container!, 'pointerup', ...toClient(x, y)),
    // One pixel from where the pointer went down, and still on the item: near enough to count as a
    // click rather than a drag.
    release: () => fire(item, 'pointerup', left + 10, top + 10),
  };
}
/**
 * Moves once and releases at the same spot, with no time in between for the signs around a shape.
 * Tests that need a rest or several stops use press directly.
 */
function drag(item: HTMLElement, x: number, y: number, keys: PointerEventInit = {}, pointerType?: string): void {
  const pointer = press(item, keys, pointerType);
  pointer.moveTo(x, y);
  pointer.releaseAt(x, y);
}
const click = (item: HTMLElement, keys: PointerEventInit = {}): void => press(item, keys).release();
const createBox = (width = 120, height = 60): HTMLElement => sidebar.createVertexTemplate('', width, height);

describe('a dropped shape', () => {
  // The pointer marks the top left corner of the shape, not its middle. One undo has to empty the
  // diagram again, so inserting and whatever goes with it must stay in a single edit.
  test.each(['mouse', 'touch'])('lands where the %s releases it, selected, in one step', pointerType => {
    const inserted = vi.fn();
    graph.addListener('cellsInserted', inserted);
    drag(createBox(), 200, 300, {}, pointerType);
    expect(getCells().map(place)).toEqual([[200, 300, 120, 60]]);
    expect(graph.getSelectionCells()).toEqual(getCells());
    expect(inserted).toHaveBeenCalledTimes(1);
    sidebar.editorUi.editor.undoManager.undo();
    expect(getCells()).toEqual([]);
  });

  // The second finger has pointer id 2, the dragging one id 1. Moving from 300 to 400 starts a
  // rubberband, which must be gone once the item has come over the canvas, and must not revive
  // when the item leaves it at x = -1000.
  test('ends what another finger does on the canvas when it comes there, also if it goes back', () => {
    const finger = (name: string, clientX: number): void => {
      const options = { pointerType: 'touch', pointerId: 2, clientX, clientY: 300, bubbles: true };
      graph.container!.dispatchEvent(new PointerEvent(name, options));
    };
    finger('pointerdown', 300);
    finger('pointermove', 400);
    expect(graph.getRubberband().isActive()).toBe(true);
    const pointer = press(createBox(), {}, 'touch');
    pointer.moveTo(200, 300);
    pointer.moveTo(-1000, 300);
    pointer.release();
    finger('pointerup', 400);
    expect([graph.getRubberband().isActive(), getCells().length]).toEqual([false, 0]);
  });

  test('lies on the grid, wherever the diagram lies in the window', () => {
    // The shift is no multiple of ten, which tells the diagram's grid from one in window pixels:
    // rounding 202 + 605 = 807 to 810 would leave the shape at 205 instead of 200.
    graph.view.setTranslate(605, 605);
    drag(createBox(190, 150), 202, 303);
    expect(place(graph.getSelectionCell())).toEqual([200, 300, 190, 150]);
  });

  test('is shown where it will lie, however thin it is', () => {
    const pointer = press(createBox(80, 4));
    pointer.moveTo(200, 300);
    // Measured before the release, while the preview is still there; the dropped shape is compared
    // with it afterwards. Less than two pixels of difference are allowed for.
    const shown = graph.container!.querySelector(':scope > div > svg')!.getBoundingClientRect();
    pointer.releaseAt(200, 300);
    const dropped = graph.view.getState(graph.getSelectionCell())!.shape!.node.getBoundingClientRect();
    expect(Math.abs(shown.top - dropped.top)).toBeLessThan(2);
  });

  // The first box lands at 150 - 100 = 50 and 200 - 100 = 100 within the container. The second is
  // over it as well, but Alt leaves it in the layer, which makes three cells in all and one child.
  test('goes into the container below, but not with Alt', () => {
    const container = addVertex(100, 100, 300, 300, 'swimlane;');
    drag(createBox(), 150, 200);
    drag(createBox(), 150, 300, { altKey: true });
    expect(graph.model.getChildren(container)!.map(place)).toEqual([[50, 100, 120, 60]]);
    expect(getCells()).toHaveLength(3);
  });

  test('shows the room that its container makes, as long as the pointer is there', () => {
    const container = addVertex(100, 100, 300, 100, 'swimlane;');
    // Reads the height from the view, since the room is made there during the drag while the
    // geometry keeps its 100 until the drop.
    const getHeight = (): number => graph.view.getState(container)!.height / graph.view.scale;
    const pointer = press(createBox());
    // The container ends at y = 200. At 180 the box reaches 240, which needs 140, and 10 are added
    // as a margin: 150. At 220 the pointer is below the original bottom, so the height falls back
    // to 100, although the enlarged container would still reach there. At 190 it is 160.
    const heights = [180, 220, 190].map(y => {
      pointer.moveTo(150, y);
      return getHeight();
    });
    expect([heights, container.geometry!.height]).toEqual([[150, 100, 160], 100]);
    pointer.releaseAt(150, 190);
    expect(getHeight()).toBe(160);
  });

  test('is put into an edge also where its container makes room on the way there', () => {
    const container = addVertex(100, 100, 300, 300, 'swimlane;');
    const inner = graph.insertVertex(container, null, '', 20, 40, 40, 40, '');
    // The line runs from the middle of the inner shape, (140, 160), to that of the outer one,
    // (450, 360), and so passes y = 295 at about x = 349, right under the last pointer position.
    addLine([0, 0, 0, 0], inner, addVertex(420, 340, 60, 40));
    const pointer = press(createBox());
    // At x = 350 the box reaches 470, past the container's edge at 400, so the container grows in
    // the view before the pointer gets to the edge. The edge must still be found after that.
    pointer.moveTo(350, 200);
    pointer.moveTo(350, 295);
    pointer.releaseAt(350, 295);
    expect(graph.getEdges(graph.getSelectionCell()!)).toHaveLength(2);
  });

  // The gap from 80 to 400 has its middle at 240, and the edge runs at 205 + 40 = 245. The box is
  // centred on both: 240 - 60 = 180 and 245 - 30 = 215. That is off a grid of ten, because
  // snapping would put a bend into the edge.
  test('is put into the middle of the edge below, which stays straight', () => {
    const [left, right] = [addVertex(0, 205, 80, 80), addVertex(400, 205, 80, 80)];
    const edge = addLine([0, 0, 0, 0], left, right);
    drag(createBox(), 240, 243);
    const shape = graph.getSelectionCell()!;
    expect(place(shape)).toEqual([180, 215, 120, 60]);
    // The existing edge keeps its target and now starts at the new shape; a second edge covers the
    // way from the left one.
    expect([edge.getTerminal(true), edge.getTerminal(false)]).toEqual([shape, right]);
    expect(graph.getOpposites(graph.getEdges(shape), shape)).toEqual(expect.arrayContaining([left, right]));
  });

  test('has the line of a lifeline in its middle if it is made for one', () => {
    const lifeline = addVertex(100, 100, 100, 300, 'shape=umlLifeline;perimeter=lifelinePerimeter;container=1;');
    const createBar = (style = ''): HTMLElement => sidebar.createVertexTemplate(style, 10, 80);
    // The lifeline's middle is at 150. A bar that names the lifeline as its target is centred
    // there, 50 - 10 / 2 = 45 from the lifeline's side, while the plain bar after it keeps its
    // left edge at the pointer, 50.
    drag(createBar('targetShapes=umlLifeline;'), 150, 200);
    drag(createBar(), 150, 300);
    addVertex(50, 150, 200, 100, 'shape=umlFrame;pointerEvents=0;');
    drag(createBar('targetShapes=umlLifeline;'), 150, 220);
    expect(graph.model.getChildren(lifeline)!.map(place)).toEqual([
      [45, 100, 10, 80],
      [50, 200, 10, 80],
      // Half beside the first one, and not in the frame above both
      [50, 120, 10, 80],
    ]);
  });

  // The box is centred on the end at (300, 300), so its corner is at 300 - 40 = 260. The other
  // loose end stays without a cell.
  test('becomes what a loose end leads to', () => {
    const edge = addLine([100, 300, 300, 300]);
    drag(createBox(80, 80), 300, 300);
    expect(place(edge.getTerminal(false))).toEqual([260, 260, 80, 80]);
    expect(edge.getTerminal(true)).toBeNull();
  });

  test('joins a loose end with the edge that it lies on', () => {
    const ends = [addVertex(0, 180, 40, 40), addVertex(500, 180, 40, 40)];
    addLine([0, 0, 0, 0], ends[0], ends[1]);
    // Its target end at (300, 200) lies on the line between the two shapes, whose middles are both
    // at y = 200. The dropped shape must take that end and also split the line.
    const branch = addLine([300, 400, 300, 200]);
    drag(createBox(10, 10), 300, 200);
    const junction = branch.getTerminal(false)!;
    expect(place(junction)).toEqual([295, 195, 10, 10]);
    expect(graph.getOpposites(graph.getEdges(junction), junction)).toEqual(expect.arrayContaining(ends));
  });

  test('stays out of locked layers, with a word, and of the sidebar', async () => {
    // Replaced so that no dialog opens. The call comes after the release has been handled, hence
    // the wait further down.
    const explain = vi.spyOn(sidebar.editorUi, 'alert').mockImplementation(() => {});
    graph.model.setStyle(graph.getDefaultParent(), 'locked=1');
    const refused = press(createBox());
    refused.moveTo(200, 300);
    expect(graph.container!.className).toContain('geNoDrop');
    refused.releaseAt(200, 300);
    expect(graph.container!.className).not.toContain('geNoDrop');
    await vi.waitFor(() => expect(explain).toHaveBeenCalledOnce());
    // Unlocks the layer, so that the two attempts that follow fail for reasons of their own and
    // not because of the lock.
    graph.model.setStyle(graph.getDefaultParent(), null);
    // Calls the handler without a drag, with an event that has no position and so counts as being
    // at (0, 0) in the window.
    const drop = sidebar.createDropHandler([new qzCell('', new qzGeometry(0, 0, 10, 10))], true);
    drop(graph, new MouseEvent('mouseup'), null, 0, 0);
    const back = press(createBox());
    back.moveTo(200, 300);
    // Escape comes between the move and the release, so the release that follows finds no drag to
    // finish.
    document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    back.releaseAt(200, 300);
    expect(getCells().filter(cell => cell.vertex)).toEqual([]);
  });
});

describe('the signs around a shape', () => {
  beforeEach(() => {
    // The signs wait for the pointer to rest, and a fake clock makes that time pass at once.
    // Vitest runs the function returned here after the test, which brings the real timers back.
    vi.useFakeTimers();
    return () => vi.useRealTimers();
  });
  // The clock has to advance between the two moves: the first puts the pointer on a shape, the
  // time there brings up the signs, and the second goes to one of them or to where one might have
  // been.
  const dragOnto = (item: HTMLElement, rest: [number, number], drop: [number, number]): void => {
    const pointer = press(item);
    pointer.moveTo(...rest);
    vi.advanceTimersByTime(1000);
    pointer.moveTo(...drop);
    pointer.releaseAt(...drop);
  };

  test('connect what is dropped on an arrow', () => {
    const shape = addVertex(200, 200, 80, 80);
    // The arrow is met 21 beyond the right side at 280, at half height. The box of 120 by 60 takes
    // the neighbour's height of 80 and grows in proportion to 120 * 80 / 60 = 160 wide.
    dragOnto(createBox(), [210, 210], [280 + 21, 240]);
    const added = graph.getSelectionCell()!;
    expect(place(added)).toEqual([280 + graph.defaultEdgeLength, 200, 160, 80]);
    expect(graph.getOpposites(graph.getEdges(added), added)).toEqual([shape]);
    expect(document.querySelectorAll('.geDropSign, .geDragPreview')).toHaveLength(0);
  });

  test('never stand in another container, where the item is meant to go in', () => {
    // The frames cover 100 to 300 and 320 to 520. The first one's right arrow would be at 321,
    // just inside the second, so the drop there means the second frame and must not add an edge.
    const [frame, next] = [100, 320].map(x => addVertex(x, 100, 200, 200, 'container=1;'));
    dragOnto(createBox(), [200, 150], [300 + 21, 200]);
    const added = graph.getSelectionCell()!;
    expect(added.parent).toBe(next);
    expect(graph.getEdges(frame)).toEqual([]);
  });

  test('never stand on an edge that takes the item', () => {
    const [from, to] = [100, 260].map(x => addVertex(x, 100, 100, 60));
    const edge = graph.insertEdge(null, null, '', from, to);
    // The edge spans 200 to 260 at y = 130, so the point at 221 is on it as well as where the
    // arrow would be. The edge wins and is split, which makes the new shape its source.
    dragOnto(createBox(), [110, 110], [200 + 21, 130]);
    expect(edge.source).toBe(graph.getSelectionCell());
  });

  test('give the shape the look of what is dropped on its middle', () => {
    const shape = addVertex(200, 200, 80, 80);
    // The point (240, 240) is the middle of the shape. No cell is added there: the style is taken
    // over, while position and size remain.
    dragOnto(sidebar.createVertexTemplate('ellipse;fillColor=#ff0000;', 120, 60), [210, 210], [240, 240]);
    expect(getCells()).toEqual([shape]);
    expect(graph.getCellStyle(shape)).toMatchObject({ shape: 'ellipse', fillColor: '#ff0000' });
    expect(place(shape)).toEqual([200, 200, 80, 80]);
  });

  test('stay away where the shape is open', () => {
    // Without a fill and without pointer events, the inside of this shape lets the pointer
    // through, so a drop there inserts a second shape and leaves the style as it was.
    const room = addVertex(200, 200, 80, 80, 'fillColor=none;pointerEvents=0;');
    dragOnto(createBox(), [230, 230], [240, 240]);
    expect(getCells()).toHaveLength(2);
    expect(room.style).toBe('fillColor=none;pointerEvents=0;');
  });

  test('leave the shape its look where a text is dropped on it', () => {
    const shape = addVertex(200, 200, 80, 80);
    dragOnto(sidebar.createVertexTemplate('text;strokeColor=none;fillColor=none;', 40, 20), [210, 210], [240, 240]);
    expect(shape.style).toBe('');
    expect(getCells()).toHaveLength(2);
  });
});

// Fitting needs all four sides above the icon limit of 45. At 120 by 60 beside 80 by 80, the
// height becomes 80 and the width 160; at 40 by 40 nothing changes. Both are centred on the
// neighbour's middle at y = 240.
test.each([
  ['is fitted to a large neighbour', [120, 60], [160, 80]],
  ['keeps the size of an icon', [40, 40], [40, 40]],
])('a shape beside another one %s', (_name, [width, height], [newWidth, newHeight]) => {
  const source = addVertex(200, 200, 80, 80);
  const cell = new qzCell('', new qzGeometry(0, 0, width, height), '');
  cell.vertex = true;
  const geometry = sidebar.getDropAndConnectGeometry(source, cell, 'east', [cell])!;
  const { x, y, width: w, height: h } = geometry;
  expect([x, y, w, h]).toEqual([280 + graph.defaultEdgeLength, 240 - newHeight / 2, newWidth, newHeight]);
});

test('beside a shape in a container, all cells of an item go into that container', () => {
  const container = addVertex(100, 100, 600, 400, 'swimlane;');
  const source = graph.insertVertex(container, null, '', 50, 50, 80, 80);
  const cells = [0, 1].map(index => {
    const cell = new qzCell('', new qzGeometry(10 + index * 50, 0, 40, 40), '');
    cell.vertex = true;
    return cell;
  });
  const added = sidebar.dropAndConnect(source, cells, 'east', 0, new MouseEvent('mouseup'), 0);
  // Counted within the container: the source ends at 50 + 80 = 130. Its middle is at 90, so cells
  // 40 high start at 70. The second cell keeps its distance of 50 from the first, since the item
  // moves as a whole.
  const x = 130 + graph.defaultEdgeLength;
  expect(added.map(cell => cell.getParent())).toEqual([container, container]);
  expect(added.map(place)).toEqual([
    [x, 70, 40, 40],
    [x + 50, 70, 40, 40],
  ]);
});

test('a step beside another one in a pool covers nothing: it goes into the next lane, and other pools make way', () => {
  const title = 'swimlane;horizontal=0;startSize=20;';
  const poolStyle = `${title}childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0;`;
  const [pool, nextPool] = [0, 150].map(y => addVertex(0, y, 600, 140, poolStyle));
  // The heights of 90 and 50 fill the pool's 140 exactly, so there is no slack: a lane that grows
  // makes the pool grow too.
  const [upper, lower] = Object.entries({ upper: 90, lower: 50 }).map(([name, height]) =>
    graph.insertVertex(pool, null, name, 20, 0, 580, height, title),
  );
  const step = graph.insertVertex(upper, null, 'step', 40, 20, 80, 50);
  const addBeside = (direction: string): unknown[] => {
    const cell = new qzCell('', new qzGeometry(0, 0, 80, 50), '');
    cell.vertex = true;
    const [added] = sidebar.dropAndConnect(step, [cell], direction, 0, new MouseEvent('mouseup'), 0);
    return [added.parent!.value, added.geometry!.x, added.geometry!.y];
  };
  expect(addBeside('south')).toEqual(['lower', 40, 10]);
  // The step ends at 10 + 50 = 60 in the lower lane, which grows to 70 with a margin of 10. The
  // pool becomes 90 + 70 = 160, and the next pool moves by the same 20, from 150 to 170.
  expect([lower, pool].map(({ geometry }) => geometry!.height)).toEqual([70, 160]);
  expect(nextPool.geometry!.y).toBe(170);
  // The second one finds the place to the right taken by the first and goes below it, to 20 + 50 +
  // 20 = 90, in the same lane.
  expect([addBeside('east'), addBeside('east')]).toEqual([
    ['upper', 120 + graph.defaultEdgeLength, 20],
    ['upper', 120 + graph.defaultEdgeLength, 90],
  ]);
});

test('an item with a loose edge is connected by that edge', () => {
  const source = addVertex(200, 200, 80, 80);
  const ball = new qzCell('', new qzGeometry(40, 0, 20, 20), 'ellipse');
  ball.vertex = true;
  const line = new qzCell('', new qzGeometry(), 'endArrow=none');
  line.edge = true;
  line.geometry!.relative = true;
  line.geometry!.sourcePoint = new qzPoint(0, 10);
  // False makes the ball the target of the line, whose source end stays loose at (0, 10). That
  // loose end is what gets attached to the source shape.
  ball.insertEdge(line, false);
  const [added, ...others] = sidebar.dropAndConnect(source, [ball, line], 'east', 1, new MouseEvent('mouseup'), 0, 1);
  expect(others).toEqual([]);
  // For the line, getNeighbourPlace starts at 280 plus the edge length and 240, then takes off the
  // ball's near side, 40 and 10. The ball's own x of 40 brings it back to 280 plus the length, and
  // its y becomes 230.
  expect(place(added)).toEqual([280 + graph.defaultEdgeLength, 230, 20, 20]);
  const [edge, ...moreEdges] = graph.getEdges(source);
  expect(moreEdges).toEqual([]);
  expect(edge.getTerminal(false)).toBe(added);
  expect(edge.getStyle()).toContain('endArrow=none');
});

test('a drawing goes out of sight rather than over a line, a shape does not', () => {
  const { clientWidth, clientHeight } = graph.container!;
  // With 60 left over in either direction, the view has no second place for something this large,
  // so avoiding the line means leaving the view.
  const size = new qzRectangle(0, 0, clientWidth - 60, clientHeight - 60);
  const { x, y } = graph.getCenterInsertPoint(size);
  addLine([x + 100, y - 10, x + 100, y + size.height / 2]);
  expect(findFreePlace(graph, size)).toEqual(new qzPoint(x, y));
  expect(findFreePlace(graph, size, true).x).toBeGreaterThan(x + 100);
});

test('what has no free place in sight stays on the page if it can', () => {
  const { clientWidth, clientHeight } = graph.container!;
  const size = new qzRectangle(0, 0, clientWidth - 60, clientHeight - 60);
  const { x, y } = graph.getCenterInsertPoint(size);
  addVertex(x, y, 40, size.height);
  // The obstacle is as high as the place itself, so going sideways is the short way out, and y
  // stays.
  expect(findFreePlace(graph, size).y).toBe(y);
  graph.pageVisible = true;
  // The page leaves 20 to the right, less than the 40 needed to pass the obstacle, but has ample
  // room below. The place therefore moves down and keeps its x.
  graph.pageFormat = new qzRectangle(0, 0, x + size.width + 20, y + 3 * size.height);
  expect(findFreePlace(graph, size).x).toBe(x);
});

describe('a click on a shape', () => {
  test('inserts it in view, beside what is there', () => {
    const item = createBox();
    for (let i = 0; i < 6; i++) click(item);
    const states = getCells().map(cell => graph.view.getState(cell)!);
    expect(states).toHaveLength(6);
    const { clientWidth, clientHeight, scrollLeft, scrollTop } = graph.container!;
    states.forEach((state, index) => {
      expect(state.x).toBeGreaterThanOrEqual(scrollLeft);
      expect(state.y).toBeGreaterThanOrEqual(scrollTop);
      expect(state.x + state.width).toBeLessThanOrEqual(scrollLeft + clientWidth);
      expect(state.y + state.height).toBeLessThanOrEqual(scrollTop + clientHeight);
      // Comparing with the earlier ones covers each pair once. All boxes have the same size, so a
      // distance of one width or one height is enough to keep two apart.
      for (const other of states.slice(0, index)) {
        const isApart = Math.abs(other.x - state.x) >= state.width || Math.abs(other.y - state.y) >= state.height;
        expect(isApart).toBe(true);
      }
    });
  });

  test('puts it exactly below one of its width that stands a little beside the grid', () => {
    const item = createBox();
    click(item);
    const first = graph.getSelectionCell()!;
    // Moves the first box 4 off the grid and 200 up, out of the way. The next click must take over
    // its x exactly instead of snapping back.
    graph.moveCells([first], 4, -200);
    click(item);
    expect(graph.getSelectionCell()!.geometry!.x).toBe(first.geometry!.x);
  });

  test('puts one that is as large as the view beside or below what is there, but into a frame around it', () => {
    const { clientWidth, clientHeight } = graph.container!;
    const shape = addVertex(clientWidth / 2, clientHeight / 2, 80, 40);
    click(createBox(clientWidth - 40, clientHeight - 40));
    const { x, y } = graph.getSelectionCell()!.geometry!;
    expect(x >= shape.geometry!.x + 80 || y >= shape.geometry!.y + 40).toBe(true);

    graph.removeCells(getCells());
    // Reaches from -2000 to 3000 and so surrounds the view. Taken as an obstacle, it would push
    // the new shape far out of sight; as a frame, it lets the shape go inside.
    addVertex(-2000, -2000, 5000, 5000);
    click(createBox());
    const state = graph.view.getState(graph.getSelectionCell())!;
    expect(state.x).toBeLessThan(graph.container!.scrollLeft + clientWidth);
  });

  test('hides neither the title of the frame around it nor a line', () => {
    const { clientWidth, clientHeight } = graph.container!;
    // Where the box would go in an empty diagram. The frame is built around this: its middle, x -
    // 1000 + 1060 = x + 60, is that of the box, which puts the title right in the way.
    const { x, y } = graph.getCenterInsertPoint(new qzRectangle(0, 0, 120, 60));
    const frame = graph.insertVertex(
      null,
      null,
      'Title',
      x - 1000,
      y - 5,
      2120,
      2 * clientHeight,
      'verticalAlign=top;',
    );
    // Crosses the whole view 40 below where the box would end, so that moving down past the title
    // may run into the line.
    const line = addLine([x + 60 - clientWidth, y + 100, x + 60 + clientWidth, y + 100]);
    click(createBox());
    const state = graph.view.getState(graph.getSelectionCell())!;
    expect(qzUtils.intersects(state, graph.view.getState(frame)!.text!.boundingBox!)).toBe(false);
    expect(qzUtils.intersectsPoints(state, graph.view.getState(line)!.absolutePoints!)).toBe(false);
  });

  test('with Alt adds a neighbour of the selected shape, on the side that the other keys name', () => {
    const length = graph.defaultEdgeLength;
    // No other key means below, Shift right, Ctrl above and both left. Above and left, the new
    // shape's own 80 is taken off as well: 200 - 80 - length = 120 - length.
    for (const [keys, x, y] of [
      [{}, 200, 280 + length],
      [{ shiftKey: true }, 280 + length, 200],
      [{ ctrlKey: true }, 200, 120 - length],
      [{ ctrlKey: true, shiftKey: true }, 120 - length, 200],
    ] as const) {
      const source = addVertex(200, 200, 80, 80);
      graph.setSelectionCell(source);
      click(createBox(80, 80), { altKey: true, ...keys });
      expect(place(graph.getSelectionCell())).toEqual([x, y, 80, 80]);
      expect(graph.getEdges(source)).toHaveLength(1);
      // Clears the diagram for the next round; otherwise the old shapes would occupy the places
      // that are expected to be free.
      graph.removeCells(getCells());
    }
  });

  test('with Shift gives the selected shapes its look', () => {
    const shapes = [addVertex(0, 0, 80, 80), addVertex(200, 0, 80, 80)];
    graph.setSelectionCells(shapes);
    click(sidebar.createVertexTemplate('ellipse', 40, 40), { shiftKey: true });
    expect(getCells()).toEqual(shapes);
    expect(shapes.map(shape => graph.getCellStyle(shape)['shape'])).toEqual(['ellipse', 'ellipse']);
  });
});

test('a key puts a shape behind the others in the selected lane, which a click does not', () => {
  const lane = addVertex(100, 100, 400, 100, 'swimlane;horizontal=0;startSize=20;');
  const pressEnter = (item: HTMLElement): void => {
    sidebar.wrapper.append(item);
    item.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));
  };
  graph.setSelectionCell(lane);
  pressEnter(createBox());
  pressEnter(createBox(80, 80));
  // A lane is not put into the lane, so it is missing from the children below.
  pressEnter(sidebar.createVertexTemplate('swimlane;', 60, 60));
  // Selects the lane again, so that the click starts from the same state as the first key did and
  // still leaves the lane alone.
  graph.setSelectionCell(lane);
  click(createBox());
  // The title takes 20 at the left and a gap of 20 follows: 40. The second shape comes 40 after
  // the first one's end at 160. Both are centred in the height of 100: (100 - 60) / 2 = 20 and
  // (100 - 80) / 2 = 10.
  expect(graph.model.getChildren(lane)!.map(place)).toEqual([
    [40, 20, 120, 60],
    [200, 10, 80, 80],
  ]);
});

test('a finger scrolls the shapes until it has rested on one, or when there is nothing to scroll', () => {
  const item = document.createElement('a');
  item.className = 'geItem';
  sidebar.wrapper.append(item);
  const scrollsAfter = (time: number): boolean => {
    const send = (name: string, timeStamp: number): Event => {
      const event = new TouchEvent(name, { bubbles: true, cancelable: true });
      // The time stamp of an event can't be assigned, so an own property hides it. This sets the
      // resting time without waiting.
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      item.dispatchEvent(event);
      return event;
    };
    send('touchstart', 1000);
    const isKept = send('touchmove', 1000 + time).defaultPrevented;
    // The choice made at the first move holds until the finger is lifted: a move at 3000, long
    // after the holding time of 250, must not turn scrolling into picking up.
    expect(send('touchmove', 3000).defaultPrevented).toBe(isKept);
    return !isKept;
  };
  Object.assign(sidebar.wrapper.style, { height: '100px', overflow: 'auto' });
  const content = document.createElement('div');
  content.style.height = '500px';
  sidebar.wrapper.append(content);
  expect([scrollsAfter(30), scrollsAfter(600)]).toEqual([true, false]);
  // Without a fixed height the wrapper grows around its content and has nothing to scroll, so even
  // 30 milliseconds are enough to pick up the shape.
  sidebar.wrapper.style.height = '';
  expect(scrollsAfter(30)).toBe(false);
});
