/*
 * Runs a graph on a page with simulated pointer events, then checks which cell a gesture takes and
 * what it does to geometry, selection, handles or menus. Every test starts with a new graph in a
 * new container, shared through two variables that are filled before it runs. Where edits are
 * counted, the counter is set back to zero after the set-up, because inserting cells counts too.
 * Moves with no button held stand for hovering, and they come before a press where the graph must
 * first notice what lies under the pointer.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { countEdits, drag, moveTo, press, release } from '../../../core/handler/handlerGraph.testing';
import type { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzStencil } from '../../../core/shape/qzStencil';
import { qzStencilRegistry } from '../../../core/shape/qzStencilRegistry';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import '../../shapes';
import { Graph } from '..';
import { drawPicture } from '../svg/drawPicture';
import { formatHintText } from './hints';

let graph: Graph;
let edits: { count: number };

beforeEach(() => {
  // Fixed at the top left of the page, the container makes the client coordinates of the events
  // equal to graph coordinates while the scale is 1. A shape inserted at 100, 100 can then be
  // pressed at 140, 120 with no conversion.
  document.body.innerHTML = '<div style="width:400px;height:600px;position:fixed;left:0;top:0"></div>';
  graph = new Graph(document.body.firstElementChild as HTMLElement);
  // The object is kept, not a number: its count goes on changing as the graph is edited, and tests
  // write 0 to it to start counting at that moment.
  edits = countEdits(graph);
});
afterEach(() => graph.destroy());

/**
 * All shapes made here are 80 by 40, so the middle lies 40 right of and 20 below the given place.
 * With a parent, the place is relative to that parent.
 */
const vertex = (value: string, x: number, y: number, style = 'html=1;', parent?: qzCell): qzCell =>
  graph.insertVertex(parent ?? null, null, value, x, y, 80, 40, style);
const click = (x: number, y: number, options?: PointerEventInit): void => {
  press(x, y, options);
  release(x, y, options);
};
/**
 * Reads the model, not the view: the numbers are relative to the parent and do not change with the
 * scale.
 */
const placeOf = (cell: qzCell): number[] => [cell.geometry!.x, cell.geometry!.y];
/**
 * The values come in the order of the selection, and the tests compare that order as well.
 */
const selected = (): string[] => graph.getSelectionCells().map(cell => cell.value);

describe('tables', () => {
  let table: qzCell;
  const rowNames = (): string[] => graph.model.getChildCells(table, true).map(row => row.value);

  beforeEach(() => {
    // Three columns of 60 and three rows of 40, set at 100, 100, put the inner lines at x 160 and
    // 220 and at y 140 and 180. The middle column has its centre at x 190, the rows have theirs at
    // y 120, 160 and 200.
    table = graph.createTable(3, 3, 60, 40);
    // The geometry can be written directly here because the table is not in the model yet.
    table.geometry!.x = table.geometry!.y = 100;
    graph.addCell(table);
    // Just the middle cell of a row gets a name, so tests that look for names click at x 190.
    graph.model.getChildCells(table, true).forEach((row, i) => {
      graph.model.setValue(row, `row ${i}`);
      graph.model.setValue(row.getChildAt(1)!, `cell ${i}`);
    });
    edits.count = 0;
  });

  // The first two points lie exactly on a line between columns and between rows. The third is 6 to
  // the right of the column line, which is already far enough to mean the table itself.
  test.each([
    [160, 120, 'col-resize'],
    [190, 140, 'row-resize'],
    [166, 120, 'move'],
  ])('that are not selected show at %i, %i what a drag would do: %s', (x, y, cursor) => {
    moveTo(x, y, { buttons: 0 });
    const { shape } = graph.view.getState(graph.getCellAt(x, y))!;
    expect(shape!.cursor).toBe(cursor);
  });

  // The first column grows from 60 to 80 and its neighbour shrinks from 60 to 40, so the table
  // stays 180 wide. Both changes together count as one edit.
  test('that are not selected have borders that can be dragged at once', () => {
    drag({ x: 160, y: 120 }, 20, 0);
    const widths = graph.model.getChildCells(table.getChildAt(0)!, true).map(cell => cell.geometry!.width);
    expect([widths, edits.count]).toEqual([[80, 40, 60], 1]);

    // Its cells have no fill, so the line is hit as a part of the table
    const lanes = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2, 100, 100, ''));
    // After this move the line between the two columns is at x 540. The drag by 20 takes it to
    // 560, where the next drag picks it up.
    graph.moveCells([lanes], 400, 300);
    drag({ x: 540, y: 480 }, 20, 0);
    const [left, right] = lanes.getChildAt(1)!.children!;
    expect(left.geometry!.width).toBe(120);

    // The room for it comes from the next column, as far as there is some beside the task
    const task = graph.insertVertex(right, null, '', 30, 50, 40, 20, '');
    graph.clearSelection();
    drag({ x: 560, y: 480 }, 60, 0);
    // Of the 60 asked for, 30 are given: the task began 30 from the left of its column and now
    // touches it at 0, so the width stops at 120 + 30 = 150.
    expect([left.geometry!.width, task.geometry!.x]).toEqual([150, 0]);
  });

  // The selecting steps are functions because the list of cases is built before any graph exists.
  // The drag ends at y 190, in the upper part of the last row, which spans 180 to 220, so the
  // first row lands between the other two.
  test.each([
    ['a selected cell', () => click(190, 120), { x: 190, y: 120 }],
    ['the handle of a row', () => graph.setSelectionCell(table), { x: 280, y: 120 }],
  ])('move their rows by %s', (_name, select, start) => {
    select();
    moveTo(start.x, start.y, { buttons: 0 });
    drag(start, 0, 70);
    expect([rowNames(), edits.count]).toEqual([['row 1', 'row 0', 'row 2'], 1]);
  });

  // The first click stays the fixed end of the range. The second Shift click measures from it
  // again and so shrinks the range from three cells to two, rather than adding to it.
  test('are selected from one cell to another with Shift', () => {
    click(190, 120);
    click(190, 200, { shiftKey: true });
    expect(selected()).toEqual(['cell 0', 'cell 1', 'cell 2']);
    click(190, 160, { shiftKey: true });
    expect(selected()).toEqual(['cell 0', 'cell 1']);
  });

  test('get a context menu for what is selected, else as a whole', () => {
    const shown: string[] = [];
    graph.popupMenuHandler.factoryMethod = (_menu, cell) => shown.push(cell === table ? 'table' : cell?.value);
    const cell = table.getChildAt(1)!.getChildAt(1)!;
    // The place of the cell is looked up for each click, so the click still meets it after the
    // group has been entered.
    const openMenu = (): void => {
      const state = graph.view.getState(cell)!;
      click(state.getCenterX(), state.getCenterY(), { button: 2, buttons: 2 });
    };
    openMenu();
    graph.setSelectionCell(table.getChildAt(1)!);
    openMenu();
    graph.setSelectionCell(cell);
    openMenu();
    // The table around what is on view would be deleted unseen
    graph.enterGroup(table);
    openMenu();
    // In order: nothing selected gives the table, then the selected row, then the selected cell.
    // Inside the entered table the same click gives the row.
    expect(shown).toEqual(['table', 'row 1', 'cell 1', 'row 1']);
  });

  test('show the handles of their rows also for a selected cell, which is marked at its corners', () => {
    const cell = table.getChildAt(1)!.getChildAt(1)!;
    graph.setSelectionCell(cell);
    const handlerOf = (owner: qzCell) => graph.selectionCellsHandler.getHandler(owner) as qzVertexHandler;
    expect([handlerOf(table).moveHandles?.length, handlerOf(cell).cornerHandles?.length]).toEqual([3, 4]);
    // A second selected cell takes the corner marks away from the first one.
    graph.addSelectionCell(table.getChildAt(0)!.getChildAt(1)!);
    expect(handlerOf(cell).cornerHandles).toBeNull();
  });

  test('are connected by their rows, since their cells take no edges', () => {
    const edge = graph.insertEdge(null, null, '', vertex('source', 10, 10), null, '');
    // The free end is written straight into the geometry, past the model, so the view learns of it
    // through the refresh that follows.
    edge.geometry!.setTerminalPoint(new qzPoint(60, 300), false);
    graph.refresh();
    graph.setSelectionCell(edge);
    // The end goes from 60, 300 to 190, 160, the middle of a cell in the second row. What becomes
    // the target is the row around that cell.
    drag({ x: 60, y: 300 }, 130, -140);
    expect(edge.target?.value).toBe('row 1');
  });
});

describe('edges between shapes', () => {
  let source: qzCell;
  let target: qzCell;

  // The shapes span x 100 to 180 and 300 to 380, so an edge between them runs along y 120 from x
  // 180 to 300 with its label in the middle, at 240.
  beforeEach(() => {
    source = vertex('source', 100, 100);
    target = vertex('target', 300, 100);
    edits.count = 0;
  });

  const insertEdge = (style: string): qzCell => graph.insertEdge(null, null, 'label', source, target, style);

  // The number says how many of the ten edges are selected, with the dragged one first. The press
  // at x 210 lies halfway between the source and the label, so it meets neither an end nor the
  // label.
  test.each([
    ['without being selected', 0],
    ['selected', 1],
    ['among several selected ones', 2],
    ['among more than have handles', 10],
  ])('are bent where they are dragged, %s', (_name, count) => {
    const edge = insertEdge('html=1;');
    const others = Array.from({ length: 9 }, () => graph.insertEdge(null, null, '', source, vertex('', 300, 300), ''));
    graph.setSelectionCells([edge, ...others].slice(0, count));
    edits.count = 0;
    drag({ x: 210, y: 120 }, 0, 50);
    expect(edge.geometry!.points).toMatchObject([{ x: 210, y: 170 }]);
    expect([edge, ...others].every(({ source, target }) => source && target)).toBe(true);
    // The other edges stay unbent even when they are selected along with the dragged one, and the
    // bend is a single edit.
    expect([others[0].geometry!.points, edits.count]).toEqual([null, 1]);
  });

  test('stay with them where their route has no bends', () => {
    const edge = insertEdge('edgeStyle=entityRelationEdgeStyle;');
    graph.setSelectionCell(edge);
    edits.count = 0;
    drag({ x: 210, y: 120 }, 0, 50);
    expect([edge.source, edge.target, edits.count]).toEqual([source, target, 0]);
  });

  test('are connected elsewhere by their end without being selected, and give their label another place', () => {
    const other = vertex('other', 300, 300);
    const edge = insertEdge('html=1;');
    drag({ x: 240, y: 120 }, -40, 0);
    // The place of a label counts along its edge from the middle, where it is 0, towards the
    // target. A label pulled towards the source therefore gets a negative x.
    expect(edge.geometry!.x).toBeLessThan(0);
    graph.clearSelection();
    // This is 4 before the border of the target at x 300, close enough to the end to take hold of
    // it. The gesture ends at 340, 320, the middle of the other shape.
    press(296, 120);
    moveTo(330, 250);
    moveTo(340, 320);
    release(340, 320);
    expect(edge.target).toBe(other);
  });
});

// A shape moves if it lies beyond the start in both directions: the one at 50, 300 is below it but
// to its left, and stays. The distance snaps to the grid, so 37 by 22 becomes 40 by 20. With Alt
// it is taken as it is, and 340 - 37 gives 303.
test('Control and Shift open space beyond the start of the band', () => {
  const [before, beyond, beside] = [vertex('a', 50, 50), vertex('b', 300, 300), vertex('c', 50, 300)];
  edits.count = 0;
  drag({ x: 200, y: 200 }, 37, 22, { ctrlKey: true, shiftKey: true });
  expect([before, beyond, beside].map(placeOf)).toEqual([
    [50, 50],
    [340, 320],
    [50, 300],
  ]);
  drag({ x: 200, y: 200 }, -37, 0, { ctrlKey: true, shiftKey: true, altKey: true });
  expect([placeOf(beyond), edits.count]).toEqual([[303, 320], 2]);
});

// The band spans 80 to 260 across and 80 to 230 down. The group ends at 220, 200 and is enclosed,
// while the shape that spans 230 to 310 is merely touched and needs Alt.
test('a band takes what it encloses, with everything in it, or with Alt all that it touches', () => {
  const group = graph.insertVertex(null, null, 'group', 100, 100, 120, 100);
  vertex('child', 10, 10, '', group);
  vertex('outside', 230, 100);
  drag({ x: 80, y: 80 }, 180, 150);
  expect(selected()).toEqual(['group', 'child']);
  drag({ x: 80, y: 80 }, 180, 150, { altKey: true });
  expect(selected()).toEqual(['group', 'child', 'outside']);
});

test('a band takes the labels of an edge alone or with the edge, not with the shapes that it connects', () => {
  const edge = graph.insertEdge(null, null, 'edge', vertex('a', 100, 100), vertex('b', 400, 100), '');
  // The edge runs from x 180 to 400, with its middle at 290. At -0.9 of the half length of 110 the
  // label starts near x 191, close to the first shape.
  const label = graph.insertVertex(edge, null, 'label', -0.9, 0, 10, 10, '', true);
  expect(graph.view.getState(label)!.x).toBeLessThan(200);
  // This band reaches to x 210 and so covers the label too, but with a shape taken and the edge
  // not enclosed, the label is left out. The next band starts at 184, past the shape, and takes
  // the label alone.
  drag({ x: 80, y: 80 }, 130, 100);
  expect(selected()).toEqual(['a']);
  drag({ x: 184, y: 80 }, 30, 100);
  expect(selected()).toEqual(['label']);
  drag({ x: 80, y: 80 }, 410, 100);
  expect(selected()).toEqual(['a', 'b', 'edge', 'label']);
});

test('a band leaves locked layers alone, and so does deleting what was found there', () => {
  const wall = vertex('wall', 100, 100);
  // The copy of the layer is made before the original is locked, so it is unlocked, and it does
  // not bring the wall along.
  const layer = graph.model.add(graph.model.getRoot()!, graph.model.getRoot()!.getChildAt(0)!.clone())!;
  vertex('desk', 110, 110, '', layer);
  graph.model.setStyle(graph.getDefaultParent(), 'locked=1');
  drag({ x: 80, y: 80 }, 180, 150);
  expect(selected()).toEqual(['desk']);
  graph.setSelectionCell(wall);
  graph.removeCells();
  expect(graph.model.contains(wall)).toBe(true);
});

// The first press is inside the shape, the second on its lower right corner at 180, 140. While the
// preview differs from the model, drawing must use the model and then put the preview back.
test.each([
  ['moved', 110, 110],
  ['resized', 180, 140],
])('a picture made while a shape is %s has it as it is, and the gesture goes on', (_gesture, x, y) => {
  const cell = vertex('a', 100, 100);
  vertex('beside it', 250, 300);
  const getPicture = (): string => drawPicture(graph, {}).outerHTML;
  // Turned into text, the box is a snapshot that later moves cannot change.
  const getBox = (): string => JSON.stringify(graph.view.getState(cell)!.shape!.bounds);
  graph.setSelectionCell(cell);
  const [picture, box] = [getPicture(), getBox()];
  press(x, y);
  for (const step of [20, 40, 60]) moveTo(x + step, y + step);
  const shown = getBox();
  expect(shown).not.toBe(box);
  // The picture is drawn before the box is read, so the second value shows that drawing has left
  // the preview as it was.
  expect([getPicture(), getBox()]).toEqual([picture, shown]);
  release(x + 60, y + 60);
});

// The cover hides the shape below it completely. As its layer is locked and it has no link, the
// search goes on beneath it and finds that shape.
test('clicks pass through locked layers, except on links', () => {
  vertex('below', 100, 100);
  const layer = graph.model.add(graph.model.getRoot()!, graph.model.getRoot()!.getChildAt(0)!.clone())!;
  const cover = vertex('cover', 100, 100, 'fillColor=#ffffff;', layer);
  graph.model.setStyle(layer, 'locked=1');
  click(140, 120);
  expect(selected()).toEqual(['below']);
  // The walls of a room that lies above let clicks through.
  const top = graph.model.add(graph.model.getRoot()!, graph.model.getRoot()!.getChildAt(0)!.clone())!;
  vertex('room', 90, 90, 'fillColor=none;pointerEvents=0;', top);
  // The point is inside the room, the cover and the lowest shape at once. The room has no fill and
  // takes no pointer events, so the event comes from the cover; in the search from there, layers
  // above it are passed over.
  click(160, 125);
  expect(selected()).toEqual(['below']);

  graph.setLinkForCell(cover, 'https://example.org/');
  const openLink = vi.spyOn(graph, 'openLink').mockReturnValue(null);
  graph.clearSelection();
  click(140, 120);
  // With a link the locked cover ends the search: the event gets no cell, so nothing is selected,
  // and the click opens the link.
  expect([selected(), openLink.mock.calls.map(([link]) => link)]).toEqual([[], ['https://example.org/']]);
});

test('a link in a label is followed in place of that of its cell', () => {
  const cell = vertex('<a href="https://label.example/">label</a>', 100, 100);
  graph.setLinkForCell(cell, 'https://cell.example/');
  graph.setEnabled(false);
  const openLink = vi.spyOn(graph, 'openLink').mockReturnValue(null);
  // The place of the link is measured on the page, since it depends on the width of the text.
  const { left, top } = graph.container!.querySelector('a')!.getBoundingClientRect();
  click(left + 3, top + 3);
  expect(openLink.mock.calls.map(([link]) => link)).toEqual(['https://label.example/']);
});

test('taps open the context menu on the empty canvas and on what is selected already', () => {
  vi.useFakeTimers();
  try {
    vertex('cell', 100, 100);
    const shown: unknown[] = [];
    graph.popupMenuHandler.factoryMethod = (_menu, cell) => shown.push(cell?.value ?? null);
    const tap = (x: number, y: number): unknown => {
      shown.length = 0;
      click(x, y, { pointerType: 'touch', pointerId: 5 });
      // Menus opened by a tap may wait for a timer, so time is moved on before looking at what was
      // shown.
      vi.advanceTimersByTime(400);
      return [...shown];
    };
    // The first tap meets an empty canvas with nothing selected and gets the menu. The second
    // selects the cell, the third finds it selected and gets its menu, and the last one on the
    // canvas gets none, as a selection is still there.
    expect([tap(300, 500), tap(140, 120), tap(140, 120), tap(300, 500)]).toEqual([[null], [], ['cell'], []]);
  } finally {
    // Real time comes back even if an expectation fails, or the tests that follow would hang on to
    // the fake clock.
    vi.useRealTimers();
  }
});

test('a finger finds a line that it comes near to, unless it is on a shape', () => {
  graph.insertEdge(null, null, 'line', vertex('a', 100, 100), vertex('b', 400, 100), '');
  vertex('near', 200, 130);
  const tap = (x: number, y: number): unknown[] => {
    graph.clearSelection();
    click(x, y, { pointerType: 'touch', pointerId: 5 });
    return selected();
  };
  // The line lies at y 120 and a finger reaches 14. At 107 the distance is 13 and it is found, at
  // 104 it is 16 and it is not. The last point is 12 from the line but inside a shape, and lines
  // nearby are looked for where no shape was found.
  expect([tap(350, 107), tap(350, 104), tap(240, 132)]).toEqual([['line'], [], ['near']]);
});

test('taps pass through the invisible frame of a tree, but meet its label', () => {
  const style = 'html=1;fillColor=none;strokeColor=none;pointerEvents=0;container=1;verticalAlign=top;';
  const frame = graph.insertVertex(null, null, 'frame', 100, 100, 300, 200, style);
  vertex('node', 20, 100, '', frame);
  const tap = (x: number, y: number): unknown[] => {
    click(x, y, { pointerType: 'touch', pointerId: 5 });
    return selected();
  };
  // The node covers 120 to 200 by 200 to 240 on the page. The second tap falls on the bare inside
  // of the frame and clears the selection; the third meets the label at the top middle.
  expect([tap(140, 220), tap(300, 250), tap(250, 110)]).toEqual([['node'], [], ['frame']]);
});

test('a press on a line that is given up, as by a second finger, moves no part of it any more', () => {
  const style = 'edgeStyle=orthogonalEdgeStyle;';
  const line = graph.insertEdge(null, null, '', vertex('a', 100, 100), vertex('b', 100, 300), style);
  const dragLine = (isGivenUp: boolean): number => {
    press(140, 220);
    if (isGivenUp) graph.escape();
    moveTo(100, 220);
    release(100, 220);
    return line.geometry!.points?.length ?? 0;
  };
  // The given up press comes first, while the line has no points that could be mistaken for its
  // result. The completed one shifts the middle segment 40 to the left, which takes two bends.
  expect([dragLine(true), dragLine(false)]).toEqual([0, 2]);
});

test('a finger that slips in a tap moves nothing', () => {
  const cell = vertex('cell', 100, 100);
  const slip = (pointerType: string, distance: number): number => {
    drag({ x: 140, y: 120 }, distance, 0, { pointerType });
    return cell.geometry!.x;
  };
  // The same 8 units count as a slip for a finger but as a drag for a mouse, where 108 snaps to
  // the grid at 110.
  expect([slip('touch', 8), slip('mouse', 8)]).toEqual([100, 110]);
  expect(selected()).toEqual(['cell']);
});

test('a tap that follows at once presses nothing in the menu that has opened under the finger', () => {
  const chosen = vi.fn();
  const { popupMenuHandler: menu } = graph;
  menu.factoryMethod = () => menu.addItem('delete', null, chosen);
  menu.popup(100, 100);
  const row = menu.div.querySelector('tr')!;
  // Hides the imported function of the same name: these events go straight to the row of the menu,
  // not to the graph.
  const press = (pointerType: string): void => {
    for (const type of ['pointerdown', 'pointerup']) {
      row.dispatchEvent(new PointerEvent(type, { pointerType, bubbles: true }));
    }
  };
  press('touch');
  // The tap is ignored without closing the menu, so the mouse press after it can still choose the
  // entry.
  expect([chosen.mock.calls.length, menu.isMenuShowing()]).toEqual([0, true]);
  press('mouse');
  expect(chosen).toHaveBeenCalledOnce();
});

test('clicks take things in containers by themselves, also when they are selected or another one is added', () => {
  const frame = graph.insertVertex(null, null, 'frame', 10, 10, 380, 300, 'html=1;container=1;');
  const zones = [20, 200].map(x => graph.insertVertex(frame, null, 'zone', x, 20, 150, 100, 'html=1;container=1;'));
  for (const [i, zone] of zones.entries()) vertex(`server ${i}`, 20, 20, 'html=1;', zone);
  // The frame at 10, the zones at 20 and 200 and the servers at 20 in them put the middles of the
  // servers at x 90 and 270, y 70.
  const places = [90, 270];
  click(places[0], 70);
  // A second click on a selected shape must not go up to the zone or frame around it.
  click(places[0], 70);
  expect(selected()).toEqual(['server 0']);
  click(places[1], 70, { shiftKey: true });
  expect(selected()).toEqual(['server 0', 'server 1']);
});

test('a junction begins edges at its middle, until it is selected: then it is moved', () => {
  const dot = graph.insertVertex(null, null, '', 95, 95, 10, 10, 'points=[[0.5,0.5,0]];');
  // The pointer hovers over the dot before the press, so a connection point can be found in time.
  // Both pulls are the same; what differs is whether the dot is selected.
  const pull = (): void => {
    moveTo(97, 97, { buttons: 0 });
    moveTo(100, 100, { buttons: 0 });
    press(100, 100);
    for (const y of [120, 160, 200]) moveTo(100, y);
    release(100, 200);
  };
  pull();
  expect([placeOf(dot), graph.getEdges(dot).length]).toEqual([[95, 95], 1]);
  graph.setSelectionCell(dot);
  pull();
  expect([placeOf(dot), graph.getEdges(dot).length]).toEqual([[95, 195], 1]);
});

test('a container that is seen from afar is moved by its title, although this lies below the connection points', () => {
  const pool = graph.insertVertex(null, null, '', 100, 100, 2000, 1000, 'swimlane;startSize=30;');
  // At a tenth of the size the title is 3 high, from y 10 to 13, so the press at 11.5 hits its
  // middle. A drag of 50 on the screen is 500 in the model and moves the pool from 100 to 600.
  graph.view.setScale(0.1);
  moveTo(108, 12, { buttons: 0 });
  moveTo(110, 11.5, { buttons: 0 });
  drag({ x: 110, y: 11.5 }, 50, 0);
  expect([placeOf(pool), graph.getChildEdges().length]).toEqual([[600, 100], 0]);
});

test('a tiny shape is moved by its middle, although connection points are near', () => {
  const dot = graph.insertVertex(null, null, '', 100, 100, 10, 10);
  moveTo(105, 106, { buttons: 0 });
  moveTo(105, 105, { buttons: 0 });
  drag({ x: 105, y: 105 }, 50, 0);
  expect([placeOf(dot), graph.getChildEdges().length]).toEqual([[150, 100], 0]);
});

test('a small rounded shape is moved by its middle once it is selected, although its rounding can be dragged', () => {
  const badge = graph.insertVertex(null, null, '', 100, 100, 20, 20, 'rounded=1;');
  graph.setSelectionCell(badge);
  drag({ x: 110, y: 110 }, 50, 0);
  // An unchanged style shows that the drag was not taken by the handle for the rounding.
  expect([placeOf(badge), badge.style]).toEqual([[150, 100], 'rounded=1;']);
});

// The selection column does two jobs: it is the style of the outer shape, and if it is not null
// that shape is selected. At scale 0.3 the inner shape measures just 24 by 12 on the screen.
test.each([
  ['an edge begins at a connection point inside of a shape', 1, 0.5, null, true],
  ['a small shape is moved also where a connection point is inside of it', 0.3, 0.5, null, false],
  ['a selected group is moved also where a shape in it has a connection point', 1, 0.5, 'group', false],
  ['a selected group is moved also by the border of a small shape in it', 0.3, 0, 'group', false],
  ['an edge begins at a port of a device in a selected rack', 1, 0.5, 'container=1;', true],
])('%s', (_name, scale, place, selection, isEdge) => {
  const group = vertex('group', 100, 100, selection ?? '');
  const desk = vertex('', 0, 0, `points=[[${place},0.6,0]];`, group);
  graph.view.setScale(scale);
  if (selection) graph.setSelectionCell(group);
  const { x, y, width, height } = graph.view.getState(desk)!;
  // The point is worked out from the view, so it meets the connection point at either scale. At
  // scale 1 with place 1 it is 180, 124.
  const start = { x: x + width * place, y: y + height * 0.6 };
  for (const way of [3, 0]) moveTo(start.x + way, start.y, { buttons: 0 });
  drag(start, 100, 200);
  expect(graph.getEdges(desk).length > 0).toBe(isEdge);
});

test.each([
  ['a class is moved by its name, close to a connection point', 'swimlane;startSize=26;verticalAlign=top;html=1;', 107],
  ['a container is moved by its name', 'container=1;verticalAlign=top;html=1;', 107],
  ['an edge begins at a connection point above a name', 'swimlane;startSize=26;verticalAlign=top;html=1;', 101],
])('%s', (_name, style, y) => {
  const cell = graph.insertVertex(null, null, 'Order', 100, 100, 160, 120, style);
  moveTo(180, y, { buttons: 0 });
  drag({ x: 180, y }, 40, 200);
  const edges = graph.model.getChildEdges(graph.getDefaultParent()).length;
  // The top middle of the cell is at 180, 100. Pressed 7 below it, the name wins and the cell
  // moves by 40, 200; pressed 1 below it, an edge begins and the cell stays.
  expect([placeOf(cell), edges]).toEqual(y === 107 ? [[140, 300], 0] : [[100, 100], 1]);
});

test('a click on the rotation handle turns a shape by a quarter, with what is in it', () => {
  const cell = vertex('text', 100, 100, 'text;html=1;rotation=270;');
  const child = vertex('', 0, 0, '', cell);
  graph.setSelectionCell(cell);
  const handler = graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler;
  const handle = handler.rotationShape!.bounds!;
  const [x, y] = [handle.getCenterX(), handle.getCenterY()];
  click(x, y);
  // A quarter more takes 270 to 360, which is written as 0, and the child goes from 0 to 90.
  expect([cell, child].map(turned => graph.getCellRotation(turned))).toEqual([0, 90]);
});

test('a text that its cell follows in size is framed again once it is typed', () => {
  const cell = vertex('text', 100, 100, 'text;html=1;autosize=1;');
  graph.setSelectionCell(cell);
  // The border is taken once, before typing starts, so both checks look at the same element.
  const { selectionBorder } = graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler;
  const getFrame = (): string => selectionBorder!.node.style.visibility;
  graph.startEditingAtCell(cell);
  expect(getFrame()).toBe('hidden');
  graph.stopEditing(false);
  expect(getFrame()).not.toBe('hidden');
});

test('the label of an edge is framed as before once all is painted anew', () => {
  const edge = graph.insertEdge(null, null, '', vertex('', 0, 0), vertex('', 300, 0));
  const label = graph.insertVertex(edge, null, 'label', 0, 0, 0, 0, 'edgeLabel;', true);
  graph.setSelectionCell(label);
  const getWidth = (): number => (graph.selectionCellsHandler.getHandler(label) as qzVertexHandler).bounds.width;
  const width = getWidth();
  // The label was inserted with no size, so a width above 10 shows that the frame follows the
  // text. Without this check, two equal empty frames would pass.
  expect(width).toBeGreaterThan(10);
  graph.refresh();
  expect(getWidth()).toBe(width);
});

test('handles make room for a text that is typed into a shape, and stay at a shape whose text stands below', () => {
  const distances = ['', 'verticalLabelPosition=bottom;verticalAlign=top;'].map(style => {
    const cell = vertex('a', 100, 100, `html=1;${style}`);
    graph.setSelectionCell(cell);
    graph.startEditingAtCell(cell);
    const { sizers, bounds } = graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler;
    // The distance from the lower border to the handle at its middle: more than 10 if the text is
    // edited inside the shape, about 0 if it stands below.
    const distance = sizers![6].bounds!.getCenterY() - (bounds.y + bounds.height);
    graph.stopEditing(true);
    return distance;
  });
  expect(distances[0]).toBeGreaterThan(10);
  expect(Math.abs(distances[1])).toBeLessThan(1);
});

test('a press beside a text that is being typed is for the handle or the shape that is seen there', () => {
  const cell = vertex('a', 100, 100);
  const dragWhileTyping = (find: (handle: { x: number; y: number }) => { x: number; y: number }): number[] => {
    graph.setSelectionCell(cell);
    graph.startEditingAtCell(cell);
    const { sizers } = graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler;
    const { bounds } = sizers![7];
    drag(find({ x: bounds!.getCenterX(), y: bounds!.getCenterY() }), 20, 20);
    const { x, y, width, height } = cell.geometry!;
    return [x, y, width, height];
  };
  expect(dragWhileTyping(handle => handle)).toEqual([100, 100, 100, 60]);
  // Where the handle is without the text
  expect(dragWhileTyping(() => ({ x: 199, y: 159 }))).toEqual([120, 120, 100, 60]);
});

test('labels that are no markup show their text as it is, and markup is made safe', () => {
  const label = '<img src=x onerror="hit=1"><b>ok</b>';
  const [plain, markup] = ['whiteSpace=wrap;', 'html=1;'].map(style => vertex(label, 100, 100, style));
  const content = (cell: qzCell): HTMLElement => graph.view.getState(cell)!.text!.node as unknown as HTMLElement;
  // Without html=1 the tags themselves are the text. With it the bold element is built, and the
  // attribute with the script is dropped.
  expect(content(plain).textContent).toContain(label);
  expect(content(markup).querySelector('b')?.textContent).toBe('ok');
  expect(content(markup).querySelector('[onerror]')).toBeNull();
});

test.each([
  [qzConstants.POINTS, '100'],
  [qzConstants.MILLIMETERS, '25.4'],
  [qzConstants.METERS, '0.0254'],
  [qzConstants.INCHES, '1.000'],
])('hints show an inch in the unit %s as %s', (unit, text) => {
  // 100 units make one inch, and inches keep their three decimals even for a whole number.
  expect(formatHintText(100, unit)).toBe(text);
});

test('the hint of a pinned end tells its place on the shape', () => {
  const source = vertex('a', 100, 100);
  vertex('b', 200, 300);
  const edge = graph.insertEdge(null, null, '', source, null, 'endArrow=none;');
  edge.geometry!.setTerminalPoint({ x: 300, y: 120, clone: () => ({ x: 300, y: 120 }) } as any, false);
  graph.refresh();
  graph.setSelectionCell(edge);
  press(300, 120);
  moveTo(250, 290);
  moveTo(240, 300);
  // The second shape spans x 200 to 280 and starts at y 300, so the end at 240, 300 is halfway
  // across and at the very top.
  expect(document.querySelector('.geHint')?.textContent).toBe('[50%, 0%]');
  release(240, 300);
  expect(document.querySelector('.geHint')).toBeNull();
});

// The line ends at y 140, on the border of the lower shape. 141 is 1 beyond that end, within the 2
// that still count as the line, whereas 145 is 5 beyond it and inside the shape.
test.each([
  [135, 'line'],
  [141, 'line'],
  [145, 'lower'],
])('a press at %i, near the head of a line at the border of a shape, means the %s', (y, name) => {
  const [upper, lower] = [vertex('upper', 100, 20), vertex('lower', 100, 140)];
  graph.insertEdge(null, null, 'line', upper, lower, 'endArrow=open;');
  click(140, y);
  expect(selected()).toEqual([name]);
});

test('a shape leaves its group where the pointer does, however slowly it is dragged', () => {
  const [left, right] = [vertex('left', 50, 100), vertex('right', 150, 100)];
  const group = graph.groupCells(null, 0, [left, right]);
  const getWidth = (): number => graph.view.getState(group)!.width;
  graph.setSelectionCell(right);
  press(190, 130);
  moveTo(200, 130);
  moveTo(220, 130);
  // The group spans 50 to 230. Dragged by 30, the right shape ends at 260 and the group stretches
  // to 210. With the pointer at 260 it has left the group, which shrinks to the 80 of the other
  // shape, and coming back to 220 restores the 210.
  expect(getWidth()).toBe(210);
  moveTo(240, 130);
  moveTo(260, 130);
  expect(getWidth()).toBe(80);
  moveTo(220, 130);
  expect(getWidth()).toBe(210);
  moveTo(260, 130);
  release(260, 130);
  expect([right.parent, group.geometry!.width]).toEqual([graph.getDefaultParent(), 80]);
});

test('an icon is taken where one sees through it', () => {
  // The two bars stand at 1 and 9 of a width of 10, so there is nothing painted in the middle,
  // where the click goes.
  const rects = [1, 9].map(x => `<rect x="${x}" y="0" w="1" h="10"/><fillstroke/>`).join('');
  const description = qzUtils.parseXml(`<shape w="10" h="10"><foreground>${rects}</foreground></shape>`);
  qzStencilRegistry.addStencil('qzgraph.test.gate', new qzStencil(description.documentElement));
  vertex('frame', 100, 100);
  // The label is placed below the icon so that it cannot be what the click meets, and the frame of
  // the same size underneath would be selected if the gap let the click through.
  vertex('icon', 100, 100, 'shape=qzgraph.test.gate;verticalLabelPosition=bottom;');
  click(140, 120);
  expect(selected()).toEqual(['icon']);
});
