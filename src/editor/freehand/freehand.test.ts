/*
 * Draws with simulated pointer events and checks the preview, the resulting cells and the number
 * of edits. A fresh graph with the tool switched on is made before each test and destroyed after
 * it, so changed styles, zoom or locks don't carry over. A stroke has two halves: draw presses and
 * moves but leaves the button down, which is when the preview can be examined, and release ends
 * it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { countEdits, moveTo, press, release } from '../../core/handler/handlerGraph.testing';
import '../shapes';
import './index';
import type { qzCell } from '../../core/model/qzCell';
import { Graph } from '../graph';
import type { qzFreehand } from './qzFreehand';

let graph: Graph;
let tool: qzFreehand;
let edits: { count: number };

beforeEach(() => {
  // Fixed at the corner of the window, so that pointer coordinates and places in the container
  // agree.
  document.body.innerHTML = '<div style="width:600px;height:600px;position:fixed;left:0;top:0"></div>';
  graph = new Graph(document.body.firstElementChild as HTMLElement);
  tool = graph.freehand;
  tool.setEnabled(true);
  edits = countEdits(graph);
});
afterEach(() => graph.destroy());

const cells = (): qzCell[] => graph.model.getChildren(graph.getDefaultParent()) ?? [];
const preview = (): SVGPathElement | null => graph.container!.querySelector('.geFreehandLayer path');
/**
 * Ends 100 to the right and 50 below its start, after ten moves; tests that finish the stroke
 * release there.
 */
const draw = (x: number, y: number): void => {
  press(x, y);
  for (let i = 1; i <= 10; i++) moveTo(x + 10 * i, y + 5 * i);
};

test.each([false, true])('each stroke becomes a shape of its own where it was drawn (brush: %s)', brush => {
  tool.perfectFreehandMode = brush;
  graph.zoomTo(2);
  // Starts the count after the set-up, so that just the strokes are counted.
  edits.count = 0;
  for (const [x, y] of [
    [100, 100],
    [300, 400],
  ]) {
    draw(x, y);
    release(x + 100, y + 50);
  }
  const places = cells().map(cell => graph.view.getState(cell)!);
  expect(places.map(({ x, y }) => [Math.round(x / 10) * 10, Math.round(y / 10) * 10])).toEqual([
    [100, 100],
    [300, 400],
  ]);
  // The path spans 100 by 50 on the screen; the margins leave room for the width of the line.
  expect(places.every(({ width, height }) => width > 95 && width < 125 && height > 45 && height < 75)).toBe(true);
  expect(edits.count).toBe(2);
  expect(preview()).toBeNull();
});

test.each([
  ['4 2', '8 4'],
  [undefined, '6 6'],
])('the dashes %s are shown as %s by a line of width 2', (dashPattern, expected) => {
  // Patterns are multiplied by the line width: "4 2" at width 2 becomes "8 4". Without a pattern
  // the dashes are three widths long, hence "6 6".
  Object.assign(graph.currentVertexStyle, { dashed: '1', dashPattern, strokeWidth: 2 });
  draw(100, 100);
  expect(preview()!.getAttribute('stroke-dasharray')).toBe(expected);
});

test('strokes take the colour of the theme in which they are shown', () => {
  graph.shapeForegroundColor = '#eeeeee';
  draw(100, 100);
  expect(preview()!.getAttribute('stroke')).toBe('rgb(238, 238, 238)');
  release(200, 150);
  // The cell stores the word and not the shown colour, so it can follow another theme.
  expect(cells()[0].style).toContain('strokeColor=default;');
});

test('Escape gives up the stroke, then the tool', () => {
  const key = new KeyboardEvent('keydown', { key: 'Escape' });
  draw(100, 100);
  graph.escape(key);
  // The button comes up after the stroke was given up, and this must not add a cell.
  release(200, 150);
  expect([preview(), cells().length, tool.isDrawing()]).toEqual([null, 0, true]);
  graph.escape(key);
  expect([tool.isDrawing(), graph.graphHandler.isMoveEnabled(), graph.container!.style.cursor]).toEqual([
    false,
    true,
    '',
  ]);
});

test('a diagram that is only read from now on takes the pen away: clicks are for its links', () => {
  graph.setEnabled(false);
  expect([tool.isDrawing(), graph.container!.style.cursor]).toEqual([false, '']);
});

test('nothing is drawn on a locked layer or with the other buttons', () => {
  press(100, 100, { button: 2, buttons: 2 });
  expect(preview()).toBeNull();
  release(100, 100, { button: 2 });
  graph.setCellStyles('locked', '1', [graph.getDefaultParent()]);
  draw(100, 100);
  expect(preview()).toBeNull();
});

test.each<[string, () => [x: number, y: number]]>([
  [
    'a folding icon',
    () => {
      const cell = graph.insertVertex(null, null, '', 100, 100, 200, 200, 'swimlane;startSize=20;');
      const { left, top, width } = graph.view.getState(cell)!.control!.node.getBoundingClientRect();
      return [left + width / 2, top + width / 2];
    },
  ],
  [
    'a line of a table',
    () => {
      const table = graph.createTable(2, 2, 60, 40);
      graph.addCell(table);
      return [60, 20];
    },
  ],
])('the pen draws over %s', (_name, prepare) => {
  const [x, y] = prepare();
  edits.count = 0;
  press(x, y);
  release(x, y);
  draw(x, y);
  release(x + 100, y + 50);
  // Three cells are the prepared one and two strokes, as the click without a move leaves a shape
  // too. Two edits and an open cell show that the click didn't fold it.
  expect([cells().length, edits.count, graph.isCellCollapsed(cells()[0])]).toEqual([3, 2, false]);
});
