/*
 * Checks that a drawing made in steps gives the same text as one made in one go, whatever happens
 * to the window in between. Before each test a window gets slow shapes, and the expected text is
 * taken before anything can change. `beginDrawing` then stops in the middle of a drawing, where a
 * test changes the window or gives the work up. The model's `restingEdit` is set during the
 * drawing and must be null afterwards.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import { qzCellRenderer } from '../../../core/view/qzCellRenderer';
import { beginLongWork, GivenUp, type LongWork } from '../../../editor/ui/LongWork';
import { openWindow, type TestWindow } from '../../../editor/ui/openWindow.testing';
import { readInSteps } from '../../../editor/ui/readInSteps';
import '../index';
import { drawOutput, drawOutputInSteps } from './drawOutput';
import { getPictureXml } from './pictureXml';

/** A few of them take as long as thousands of others. */
class SlowShape extends qzRectangleShape {
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    // Blocks the thread for 10 ms, so the 20 shapes need at least 200 ms and the drawing can't end
    // in its first step.
    const end = performance.now() + 10;
    while (performance.now() < end);
    super.paintForeground(c, x, y, w, h);
  }
}

const picture = { isForText: true, theme: 'light' };
let window: TestWindow;
let work: LongWork;
let expected: string;

beforeEach(() => {
  qzCellRenderer.registerShape('slow', SlowShape);
  window = openWindow();
  const { ui, graph, addVertex, addEdge } = window;
  const cells = Array.from({ length: 20 }, (_, i) => addVertex('shape=slow;html=1;', 150 * i, 0, `Step ${i}`));
  addEdge(cells[0], cells[1], 'html=1;');
  graph.insertVertex(cells[2], null, 'Inside', 10, 10, 20, 20, 'html=1;');
  expected = getPictureXml(drawOutput(ui.editor, graph, picture));
  ui.spinner.spin(document.body);
  work = beginLongWork(ui.spinner);
});

afterEach(() => window.ui.spinner.stop());

/** Draws until the window can do something else for the first time. */
async function beginDrawing({ ui, graph }: TestWindow): Promise<{ drawing: Promise<SVGSVGElement> }> {
  const drawing = readInSteps(graph, portion => drawOutputInSteps(ui.editor, graph, picture, portion));
  // A drawing that is given up may reject before the test awaits it, which would count as an
  // unhandled rejection. The caller still sees the failure on `drawing` itself.
  drawing.catch(() => {});
  await new Promise(resolve => setTimeout(resolve));
  // Proves that the drawing is still under way; otherwise the tests would act after its end and
  // pass for nothing.
  expect(graph.model.restingEdit).not.toBeNull();
  // Wrapped in an object, because an async function that returns a bare promise waits for it, and
  // the drawing would be over before the caller could act.
  return { drawing };
}

test.each<[string, (window: TestWindow) => void]>([
  ['nothing', () => {}],
  ['a change', ({ graph }) => graph.moveCells(graph.getChildCells(), 30, 40)],
  ['another page', ({ ui }) => void ui.insertPage()],
  ['another zoom', ({ graph }) => graph.zoomTo(2)],
  ['all shapes painted anew', ({ graph }) => graph.refresh()],
  ['a key', () => document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }))],
])('a picture that is drawn in steps shows the diagram as it was when it began, with %s in between', async (_, act) => {
  const { drawing } = await beginDrawing(window);
  act(window);
  expect(getPictureXml(await drawing)).toBe(expected);
  expect(window.graph.model.restingEdit).toBeNull();
});

test('a drawing that is given up ends at its next step, and leaves nothing behind', async () => {
  const { drawing } = await beginDrawing(window);
  work.giveUp();
  await expect(drawing).rejects.toBeInstanceOf(GivenUp);
  const { ui, graph } = window;
  expect(graph.model.restingEdit).toBeNull();
  // Another drawing in one go shows that the abandoned one did not alter the graph.
  expect(getPictureXml(drawOutput(ui.editor, graph, picture))).toBe(expected);
});
