/*
 * Checks that a graph drawn as a large diagram, where cells out of sight stay bare until they are
 * needed, looks and answers as if all of it were painted. Before each test a new graph gets a grid
 * of vertices, an edge and a child, shared through `graph` and `cells`. The tests then change
 * scale, place, style, order or visibility and compare states, elements and boxes on the page,
 * often before and after `view.paintAll()`, which paints what is left at once. They need a browser
 * with real layout, as they read client rectangles and look up elements at points.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import type { qzEventObject } from '../../util/qzEventObject';
import { qzUtils } from '../../util/qzUtils';
import { openGraph } from '../openGraph.testing';
import type { qzGraph } from '../qzGraph';

let graph: qzGraph;
let cells: qzCell[];

/** Enough cells to be drawn as a large diagram. */
const insertMany = (): void => {
  transaction(graph.model, () => {
    // Columns lie 60 apart and rows 50, so the grid is 2380 wide and 1230 high, far more than the
    // container shows. Cell 85, for example, is in column 5 of row 2, at (300, 100). Many expected
    // numbers below come from this, and cells 960 to 999 are the lowest row.
    cells = Array.from({ length: 1000 }, (_, i) =>
      graph.insertVertex(null, `v${i}`, `${i}`, (i % 40) * 60, Math.floor(i / 40) * 50, 40, 30),
    );
    const style = 'edgeStyle=orthogonalEdgeStyle;strokeWidth=2;';
    graph.insertEdge(null, 'edge', 'label', cells[0], cells[85], style);
    // The place is relative: half of the parent's width and its full height, so the child starts
    // at (200, 30) below the middle of cell 3. Its gradient is what the tests on copies and on
    // hiding look for.
    graph.insertVertex(cells[3], 'child', 'x', 0.5, 1, 10, 10, 'fillColor=#ff0000;gradientColor=#0000ff;', true);
  });
};

/**
 * Gives client coordinates, rounded because lines may be shifted by parts of a pixel. The state
 * must have a shape.
 */
const boxOf = (id: string): number[] => {
  const { x, y, width, height } = graph.view.getState(graph.model.getCell(id))!.shape!.node.getBoundingClientRect();
  return [x, y, width, height].map(Math.round);
};

/** All that the view knows of the cells. */
const snapshot = (): unknown =>
  ['v0', 'v85', 'edge', 'child'].map(id => {
    const state = graph.view.getState(graph.model.getCell(id))!;
    const { absolutePoints, absoluteOffset, segments, length, terminalDistance, shape, text } = state;
    // The way through JSON makes plain copies that later changes of the view can't touch, and six
    // decimals hide the noise of different orders of calculation. The view is taken out of the
    // state before, since it and its graph refer to each other and `JSON.stringify` throws on such
    // circles.
    const round = (value: unknown): unknown =>
      JSON.parse(JSON.stringify(value ?? null), (_key, part) => (typeof part === 'number' ? +part.toFixed(6) : part));
    return [
      { ...state.clone(), view: null, cell: null, style: null, boundingBox: null },
      { absolutePoints, absoluteOffset, segments, length, terminalDistance },
      [shape!.bounds, shape!.points, shape!.boundingBox, shape!.scale, text!.bounds, text!.scale],
    ].map(round);
  });

/** The elements of the vertices from back to front, without those of the edge and its child. */
const getPaintedOrder = (): Element[] => {
  const others = ['edge', 'child'].flatMap(id => {
    const state = graph.view.getState(graph.model.getCell(id));
    return [state?.shape?.node, state?.text?.node];
  });
  // Panes come from back to front, and so do the children within each. With the edge and the child
  // left out, every vertex counts for two elements, its shape and its label.
  return graph.view
    .getCellPanes()
    .flatMap(pane => [...pane.children])
    .filter(node => !others.includes(node as SVGElement));
};

beforeEach(() => {
  // The fixed place at the corner makes coordinates of the view equal to client coordinates while
  // nothing is scrolled, so tests can press at points of a state. What lies beyond 800 by 600 is
  // out of sight.
  graph = openGraph('position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden');
  insertMany();
});

test('a shape out of sight lies below what it holds and colours', () => {
  const outer = graph.insertVertex(null, null, '', 1500, 1000, 40, 30, 'fillColor=#ff0000');
  // Relative places count in sizes of the parent: -37 * 40 and -33 * 30 put the inner cell at (20,
  // 10), in sight, while its parent stays out of sight. The child can thus be painted first, yet
  // must end up above the parent.
  const inner = graph.insertVertex(outer, null, '', -37, -33, 40, 30, 'fillColor=inherit', true);
  graph.refresh();
  graph.view.paintAll();
  const [below, above] = [outer, inner].map(cell => getPaintedOrder().indexOf(graph.view.getState(cell)!.shape!.node));
  expect(below).toBeLessThan(above);
});

test('a press close to a line hits it also where the line is too thin to be met', () => {
  const { view } = graph;
  // The line is 2 wide, so only 0.4 pixels are left of it at this scale.
  view.setScale(0.2);
  const edge = graph.model.getCell('edge');
  const [start, end] = view
    .getState(edge)!
    .absolutePoints!.slice(-2)
    .map(point => point!);
  const press = (distance: number): void => {
    const [clientX, clientY] = [(start.x + end.x) / 2 + distance, (start.y + end.y) / 2 + distance];
    // The press goes to the container and not to the element of the line, so the edge can only be
    // found by the place. Moving by the same distance in both directions leaves the line whether
    // it runs across or down.
    graph.container!.dispatchEvent(new PointerEvent('pointerdown', { clientX, clientY, pointerType: 'mouse' }));
    graph.container!.dispatchEvent(new PointerEvent('pointerup', { clientX, clientY, pointerType: 'mouse' }));
  };
  press(3);
  expect(graph.getSelectionCell()).toBe(edge);
  press(300);
  expect(graph.getSelectionCell()).toBeNull();
});

test('what lies beside a line is met there also when a large diagram is enlarged', () => {
  const { view } = graph;
  view.setScale(4);
  const { shape, absolutePoints } = view.getState(graph.model.getCell('edge'))!;
  const [start, end] = absolutePoints!.slice(-2).map(point => point!);
  const isVertical = Math.abs(end.y - start.y) > Math.abs(end.x - start.x);
  // This unseen element of the edge takes the pointer beside the painted line. Both moves are sent
  // to it, so at 15 pixels the vertex can only be found by looking at the place instead of the
  // target.
  const margin = shape!.node.querySelector('[visibility=hidden]')!;
  const { left, top } = graph.container!.getBoundingClientRect();
  const findAt = (distance: number): qzCell | undefined => {
    const [x, y] = [(start.x + end.x) / 2, (start.y + end.y) / 2];
    const place = { clientX: left + x + (isVertical ? distance : 0), clientY: top + y + (isVertical ? 0 : distance) };
    let cell: qzCell | undefined;
    const listen = (_sender: unknown, event: qzEventObject): void => {
      cell = event.getProperty('event').getCell() ?? undefined;
    };
    graph.addListener(qzEvent.MOUSE_MOVE, listen);
    margin.dispatchEvent(new PointerEvent('pointermove', { ...place, pointerType: 'mouse', bubbles: true }));
    graph.removeListener(listen);
    return cell;
  };
  expect([findAt(3)?.id, findAt(15)?.id]).toEqual(['edge', 'v45']);
});

test('a large diagram that is zoomed and moved looks as if it were painted anew, without being painted', () => {
  const { view } = graph;
  const painted = view.getState(cells[0])!.shape!.node.firstChild;
  view.scaleAndTranslate(0.5, 30, 40);
  view.setScale(2);
  view.setTranslate(7, -12.5);
  // The same element is still there, which shows that nothing has been painted again. The box
  // follows from the last scale and translation: (300 + 7) * 2 = 614 and (100 - 12.5) * 2 = 175.
  expect(view.getState(cells[0])!.shape!.node.firstChild).toBe(painted);
  const [moved, bounds] = [snapshot(), view.getGraphBounds().clone()];
  expect(boxOf('v85')).toEqual([614, 175, 80, 60]);

  // Calculates all states anew, so the snapshot that came from mere zooming and moving is compared
  // with one from scratch.
  view.revalidate();
  expect(moved).toEqual(snapshot());
  expect(view.getGraphBounds().width).toBeCloseTo(bounds.width, 0);
});

test('the diagram reaches as far as a cell that leaves it, and a shape without a state covers what it did', () => {
  const { view } = graph;
  view.paintAll();
  const [moved, bared] = [cells[500], view.getState(cells[501])!];
  graph.moveCells([moved], 5000, 0);
  const { x, width } = view.getGraphBounds();
  // The right border is the cell's x and its width of 40, and half of the line that is 1 wide.
  expect(x + width).toBe(moved.geometry!.x + 40.5);

  const { shape } = bared;
  bared.shape = null;
  bared.y += 10;
  // Cell 501 is in row 12, at y 600 and 30 high. Half a line on both sides gives 599.5 and 31; the
  // 10 that were added to the state must not show.
  expect(shape!.boundingBox).toMatchObject({ y: 599.5, height: 31 });
});

test('what changes in a moved diagram is painted in its place and found there', () => {
  const { view } = graph;
  view.scaleAndTranslate(2, 10, 20);
  graph.moveCells([cells[0]], 15, 5);
  // The translation is added before scaling: (0 + 10 + 15) * 2 = 50 and (0 + 20 + 5) * 2 = 50. The
  // point (120, 100) below lies in this box, but was outside the right place if the move were
  // counted without the translation.
  expect(boxOf('v0')).toEqual([50, 50, 80, 60]);
  expect(view.stateIndex.getStatesAt(120, 100)[0].cell).toBe(cells[0]);
});

test('cells out of sight are painted when they come into sight, and all of them after a while', async () => {
  const { view } = graph;
  view.setScale(2);
  const isPainted = (id: string): boolean => {
    const state = view.getState(graph.model.getCell(id))!;
    return !state.isBare && state.shape!.node.firstChild !== null;
  };
  // At scale 2, cell 118 is at (4560, 200) and cell 918 at (4560, 2200). Moving by -2000 brings
  // both to x 560, but only the first is high enough to be in sight; the other has to wait for the
  // painting in the background.
  expect(['v0', 'v118', 'v918'].map(isPainted)).toEqual([true, false, false]);
  expect(view.getState(graph.model.getCell('edge'))!.text!.node.firstChild).not.toBeNull();
  view.setTranslate(-2000, 0);
  expect(['v118', 'v918'].map(isPainted)).toEqual([true, false]);
  await vi.waitFor(() => expect(isPainted('v918')).toBe(true));
});

test('a label in sight is painted at once, however far its cell is', () => {
  const style = 'labelPosition=left;align=left';
  // The label stands in a room as wide as the cell to its left, from 300 to 1300, and starts at
  // the left of that. So it is in sight although the shape starts at 1300.
  graph.insertVertex(null, 'far', 'label in sight', 1300, 200, 1000, 30, style);
  expect(graph.container!.textContent).toContain('label in sight');
});

test('a label that leaves the sight with its shape is gone at once, and has a box of its own for whoever asks', () => {
  const { paintedShape: shape, paintedText: text } = graph.view.getState(cells[0])!;
  graph.moveCells([cells[0]], 0, 3000);
  expect(text!.node.getBoundingClientRect().top).toBeGreaterThan(3000);
  expect(text!.boundingBox!.width).toBeLessThan(shape!.boundingBox!.width / 2);
});

test('cells that change out of sight are painted when they come into sight, or what they were like before', () => {
  const { view } = graph;
  view.setScale(2);
  view.paintAll();
  const [seen, colored, moved] = [cells[0], cells[38], cells[118]];
  graph.setCellStyles('fillColor', '#123456', [seen, colored]);
  graph.moveCells([moved], 0, 900);
  const states = [seen, colored, moved].map(cell => view.getState(cell)!);
  const isColored = (): boolean[] =>
    states.map(({ paintedShape }) => paintedShape!.node.querySelector('[fill="#123456"]') !== null);
  expect(isColored()).toEqual([true, false, false]);
  expect(states.map(state => state.isBare)).toEqual([false, true, true]);

  view.setTranslate(-2000, 0);
  // The third cell never got the colour. It is painted because its old picture at (560, 200) would
  // come into sight now, though its new place at y 2000 does not.
  expect(isColored()).toEqual([true, true, false]);
  expect(states[2].isBare).toBe(false);
  expect(boxOf('v118')).toEqual([560, 2000, 80, 60]);
});

test('the extent of a selected label out of sight follows its font once that is painted', () => {
  const { view } = graph;
  graph.setHtmlLabels(true);
  const cell = graph.insertVertex(null, null, 'a<b>b</b>', 3000, 100, 40, 30);
  view.paintAll();
  const getHeight = (): number => view.getState(cell)!.text!.boundingBox!.height;
  const before = getHeight();
  graph.setSelectionCell(cell);
  graph.setCellStyles('fontSize', 44, [cell]);
  view.paintAll();
  expect(getHeight()).toBeGreaterThan(before * 3);
});

test('a colour for nearly all cells is seen at once where they are in sight, and known of the others', () => {
  const { view } = graph;
  view.paintAll();
  const before = getPaintedOrder();
  const [seen, moved, unseen] = [cells[0], cells[1], cells[39]];
  transaction(graph.model, () => {
    graph.setCellStyles('fillColor', '#123456', cells);
    graph.moveCells([moved], 2000, 0);
  });
  const states = [seen, moved, unseen].map(cell => view.getState(cell)!);
  const isColored = (): boolean[] =>
    states.map(({ paintedShape }) => paintedShape!.node.querySelector('[fill="#123456"]') !== null);
  expect(states.map(({ style }) => style['fillColor'])).toEqual(['#123456', '#123456', '#123456']);
  // The moved cell has left the sight, but it is painted at once too, since its old picture was in
  // sight.
  expect(isColored()).toEqual([true, true, false]);
  expect(boxOf('v1')).toEqual([2061, 1, 40, 30]);
  view.setTranslate(-2000, 0);
  expect(isColored()).toEqual([true, true, true]);
  expect(getPaintedOrder()).toEqual(before);
});

test.each(['when it comes into sight', 'before it comes into sight'])(
  'a cell that is painted only %s has its folding icon then, unless that is covered',
  time => {
    const { view } = graph;
    const [group, open] = [3000, 3200].map(x => graph.insertVertex(null, null, '', x, 0, 100, 100));
    for (const parent of [group, open]) graph.insertVertex(parent, null, '', 50, 50, 20, 20);
    // Reaches from 2990 to 3110 and so covers the first group with its icon, but not the second
    // one at 3200.
    graph.insertVertex(null, null, '', 2990, -10, 120, 120, 'fillColor=#ffffff;');
    expect(view.getState(group)!.isBare).toBe(true);
    if (time.startsWith('before')) view.paintAll();
    graph.container!.scrollLeft = 2800;
    // The browser tells of scrolling only later, so the drawing is called directly.
    view.drawing!.handleEvent();
    const isShown = (cell: qzCell): boolean => view.getState(cell)!.control!.node.style.display !== 'none';
    expect([group, open].map(isShown)).toEqual([false, true]);
  },
);

test('whoever asks for cells that nobody has seen finds them as if they were painted', () => {
  const { view, model } = graph;
  graph.setHtmlLabels(true);
  model.beginUpdate();
  for (const cell of cells.slice(500)) model.setStyle(cell, 'verticalLabelPosition=bottom;shadow=1;');
  model.endUpdate();
  // Everything is shown anew, the lower rows out of sight
  view.clear(null, true);
  view.scaleAndTranslate(2, 0, 0);
  const states = cells.map(cell => view.getState(cell)!);
  const bare = states.filter(state => state.isBare);
  expect(bare.length).toBeGreaterThan(500);

  const [inner, last] = [cells[700], cells[999]];
  // Both boxes are asked for before anything there is painted, and must be equal afterwards.
  const boxes = [inner, last].map(cell => graph.getBoundingBox([cell]));
  const found = view.stateIndex.getStatesAt(boxes[0]!.x + 5, boxes[0]!.y + 5)[0];
  expect(found.cell).toBe(inner);
  // In the wrong order
  for (const state of bare.toReversed()) expect(state.text!.value).toBe(state.cell.value);
  view.paintAll();
  expect([inner, last].map(cell => graph.getBoundingBox([cell]))).toEqual(boxes);
  expect(getPaintedOrder()).toEqual(states.flatMap(({ shape, text }) => [shape!.node, text!.node]));
});

test.each([
  '',
  'strokeColor=none;',
  'strokeWidth=9;',
  'shadow=1;',
  'verticalLabelPosition=bottom;',
  'fontSize=40;',
  'rotation=45;',
])('a large diagram with "%s" at its border reaches as far before it is painted as afterwards', style => {
  const { view, model } = graph;
  transaction(model, () => {
    for (const cell of cells.slice(960)) model.setStyle(cell, style);
  });
  view.clear(null, true);
  view.validate();
  const bounds = view.getGraphBounds();
  view.paintAll();
  expect(view.getGraphBounds()).toEqual(bounds);
});

test.each([
  '',
  'strokeColor=none;',
  'whiteSpace=wrap;',
  'ellipse;whiteSpace=wrap;',
  'rhombus;strokeWidth=5;',
  'shape=swimlane;',
  'horizontal=0;',
  'spacingTop=30;',
])('an export knows how far labels at the border reach without painting all of them: "%s"', style => {
  const { view, model } = graph;
  graph.setHtmlLabels(true);
  const texts = ['short', 'four words in lines'];
  transaction(model, () => {
    for (const [i, cell] of cells.slice(960).entries()) {
      model.setStyle(cell, style);
      // Short and long texts take turns, so that the border is tried with labels of one line and,
      // where the style wraps, of several.
      model.setValue(cell, texts[i % texts.length]);
    }
  });
  view.clear(null, true);
  view.validate();
  view.measureExtent();
  // Without this check, painting everything while measuring would pass as well.
  expect(view.isPainted()).toBe(false);
  const bounds = view.getShownBounds();
  view.paintAll();
  expect(view.getShownBounds()).toEqual(bounds);
});

test('a cell that goes to the back, and far away, is seen there alone', async () => {
  const { view } = graph;
  view.paintAll();
  const sheet = view.getCellPanes()[0].parentNode as SVGSVGElement;
  // The clip is set only after a while. The cell is moved after that, so it has to be seen beyond
  // what its former sheet shows.
  await vi.waitFor(() => expect(sheet.style.clip).not.toBe(''));
  const last = cells.at(-1)!;
  graph.orderCells(true, [last]);
  graph.moveCells([last], 5000, 5000);
  const { shape, text } = view.getState(last)!;
  expect(getPaintedOrder().slice(0, 2)).toEqual([shape!.node, text!.node]);
  // 1000 shapes and 1000 labels: the cell has left nothing behind in its old place.
  expect(getPaintedOrder()).toHaveLength(2000);

  const { x, y } = last.geometry!;
  view.setTranslate(100 - x, 100 - y);
  const seen = document.elementFromPoint(105, 105);
  expect(shape!.node.contains(seen)).toBe(true);
});

test('a cell that nobody has seen is painted at the back when it is sent there', () => {
  const { view } = graph;
  view.clear(null, true);
  view.scaleAndTranslate(2, 0, 0);
  const unseen = cells[610];
  expect(view.getState(unseen)!.isBare).toBe(true);
  const { shape, text } = view.getState(unseen)!;
  graph.orderCells(true, [unseen]);
  view.paintAll();
  expect(getPaintedOrder().slice(0, 2)).toEqual([shape!.node, text!.node]);
});

test('cells that are hidden out of sight are neither seen nor copied afterwards', () => {
  const { view, model } = graph;
  view.setScale(2);
  view.paintAll();
  const hidden = [cells[0], cells[38], cells[999]];
  const nodes = hidden.map(cell => view.getState(cell)!.shape!.node);
  transaction(model, () => {
    for (const cell of hidden) model.setVisible(cell, false);
  });
  expect(nodes[0].isConnected).toBe(false);
  view.setTranslate(-2000, 0);
  expect(nodes[1].isConnected).toBe(false);
  const { nodes: painted } = view.getPaintedNodes();
  expect(painted.includes(nodes[2])).toBe(false);
});

test('while nearly all cells are hidden at once, the others stay as they are, and all come back', () => {
  const { view, model } = graph;
  const { queue } = view.drawing!;
  const child = model.getCell('child')!;
  queue.paintAll();
  const setVisible = (isVisible: boolean): void =>
    transaction(model, () => {
      for (const cell of cells) if (cell !== cells[3] && cell !== cells[4]) model.setVisible(cell, isVisible);
      model.setVisible(model.getCell('edge')!, isVisible);
    });
  const getTexts = (): string => view.getCellPanes().reduce((all, pane) => all + pane.textContent, '');
  const [all, gone] = [getTexts(), view.getState(cells[45])!.shape!.node];
  const nodes = [cells[3], child, cells[4]].map(cell => view.getState(cell)!.shape!.node);
  const places = ['v3', 'child', 'v4'].map(boxOf);

  setVisible(false);
  // The child's text stands between those of cells 3 and 4, so the order of painting is kept as
  // well.
  expect(getTexts()).toBe('3x4');
  expect(['v3', 'child', 'v4'].map(boxOf)).toEqual(places);
  expect(gone.isConnected).toBe(false);
  expect(nodes.every(node => node.isConnected)).toBe(true);
  const gradient = /#[^")]+/.exec(nodes[1].innerHTML.match(/url\([^)]*\)/)![0])![0];
  expect(document.querySelector(gradient)).not.toBeNull();

  setVisible(true);
  queue.paintAll();
  expect(getTexts()).toBe(all);
});

test('a press on any cell selects it, whichever sheet it lies in', () => {
  const { view } = graph;
  view.paintAll();
  // With a single sheet the test would say nothing about the others.
  expect(view.getCellPanes().length).toBeGreaterThan(1);
  for (const cell of cells.filter((_cell, i) => i % 50 === 0)) {
    const { node } = view.getState(cell)!.shape!;
    // Far away from the handles of the cell before
    const place = { clientX: 9000, clientY: 9000 };
    for (const type of ['pointerdown', 'pointerup']) {
      node.firstChild!.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerType: 'mouse', ...place }));
    }
    expect(graph.getSelectionCell()?.id).toBe(cell.id);
  }
});

test('a copy in another window has its gradients', () => {
  const copy = document.implementation.createHTMLDocument();
  qzUtils.show(graph, copy);
  const [, id] = copy
    .querySelector('[fill^=url]')!
    .getAttribute('fill')!
    .match(/#([^")]+)/)!;
  expect(copy.getElementById(id)).not.toBeNull();
});

test('labels that are painted while they are smaller than a pixel are in their places when they come nearer', () => {
  graph.setHtmlLabels(true);
  const { view } = graph;
  const paint = (): void => {
    view.clear(null, true);
    view.validate();
    view.paintAll();
  };
  const getLabel = (): string => view.getState(cells[0])!.text!.node.innerHTML;
  paint();
  const expected = getLabel();
  view.setScale(0.01);
  paint();
  // At scale 0.01 a cell is 0.4 pixels wide. The markup must not depend on the scale at which it
  // was painted.
  expect(getLabel()).toBe(expected);
});

test('a line with a fixed end that is drawn from far away meets its shape when it comes nearer', () => {
  const { view } = graph;
  view.setScale(0.15);
  const edge = graph.insertEdge(null, null, '', cells[1], cells[90], 'exitX=1;exitY=0.5;exitPerimeter=0;');
  view.setScale(1);
  const { x, y, width, height } = view.getState(cells[1])!;
  const start = view.getState(edge)!.absolutePoints![0]!;
  // The fixed end is at the right border, halfway down: (100, 15) for cell 1 at scale 1. An end
  // rounded while the scale was 0.15 would miss it by more than the three decimals allow.
  expect([start.x, start.y]).toEqual([x + width, y + height / 2].map(place => expect.closeTo(place, 3)));
});
