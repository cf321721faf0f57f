/*
 * Runs an outline on a real graph in the page, since frame, zoom and miniature all come from
 * laid-out sizes. The graph and the outline get boxes of equal size, and every test starts with
 * the first copy already made. Updates pass through a timer and then an idle pause, so results are
 * mostly polled for. A new drawPane object means that the drawing was replaced, while a changed
 * viewBox alone means that only the frame and the zoom followed.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaintQueue } from './painting/PaintQueue';
import { qzGraph } from './qzGraph';
import { qzOutline } from './qzOutline';

let graph: qzGraph;
let outline: qzOutline;
const box = (): HTMLElement => {
  const element = document.body.appendChild(document.createElement('div'));
  element.style.cssText = 'position:relative;width:400px;height:200px;overflow:hidden';
  return element;
};
// The frame can be created only after the svg, which the first copy brings along. Waiting for it
// therefore guarantees a finished drawPane too.
beforeEach(async () => {
  graph = new qzGraph(box());
  graph.insertVertex(null, null, 'label', 0, 0, 800, 400, 'strokeWidth=20;');
  outline = new qzOutline(graph);
  outline.init(box());
  await vi.waitFor(() => expect(outline.viewport).toBeTruthy());
});
// The outline goes first, as its destroy still takes listeners off the graph, its view and its
// model.
afterEach(() => {
  outline.destroy();
  graph.destroy();
  document.body.replaceChildren();
});

test('the miniature has no labels and thin lines, and is renewed after changes', async () => {
  expect(outline.svg!.querySelector('text, foreignObject')).toBe(null);
  const widths = [...outline.drawPane!.querySelectorAll('[stroke-width]')].map(node =>
    node.getAttribute('stroke-width'),
  );
  // processSvg divides widths by 5 and keeps at least 1, so the vertex's 20 becomes 4.
  expect(widths).toContain('4');
  const before = outline.drawPane;
  graph.insertVertex(null, null, '', 0, 0, 10, 10);
  // A request for the frame alone doesn't drop the one for everything.
  outline.update(false);
  await vi.waitFor(() => expect(outline.drawPane).not.toBe(before));
});

test('a large diagram is copied bit by bit, and again when it changes meanwhile', async () => {
  let now = 0;
  // Each reading of the clock is a second later, so the time for copying is used up after one
  // portion of 50 nodes.
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 1000));
  const before = outline.drawPane;
  const draw = (count: number): void => {
    for (let i = 0; i < count; i++) graph.insertVertex(null, null, '', i, 0, 10, 10);
  };
  draw(200);
  // The unfinished copy is a second group beside the one on show, so two groups mean that copying
  // is under way.
  const panes = (): number => outline.svg!.querySelectorAll(':scope > g').length;
  // Told at once: on a busy machine, a look from time to time can miss the copy that is being made
  await new Promise<void>(resolve => {
    const observer = new MutationObserver(() => {
      if (panes() < 2) return;
      observer.disconnect();
      resolve();
    });
    observer.observe(outline.svg!, { childList: true });
  });
  expect(outline.drawPane).toBe(before);
  draw(1);
  // Counted after the extra vertex, so a copy begun before it cannot satisfy the wait below.
  const { childElementCount } = graph.view.copyCells();
  await vi.waitFor(() => expect(outline.drawPane!.childElementCount).toBe(childElementCount));
  expect(panes()).toBe(1);
});

test('cells out of sight are not painted at once for the miniature', async () => {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 1));
  const isRested: boolean[] = [];
  vi.spyOn(PaintQueue.prototype, 'paintAll').mockImplementation(function (this: PaintQueue) {
    isRested.push(this.isEmpty());
  });
  graph.model.beginUpdate();
  for (let i = 0; i < 1500; i++) graph.insertVertex(null, null, '', 1000 + i, 9000, 10, 10);
  graph.model.endUpdate();
  graph.refresh();
  // The boxes of the shapes stand for it until then
  await vi.waitFor(() => expect(isRested).toEqual([true]), 10_000);
});

test('the frame and the boxes of shapes stand for a large diagram until that is painted', async () => {
  // With a queue that never empties the real copy is put off again and again, which leaves the
  // sketch in place.
  vi.spyOn(PaintQueue.prototype, 'isEmpty').mockReturnValue(false);
  graph.model.beginUpdate();
  for (let i = 0; i < 1500; i++) graph.insertVertex(null, null, '', 1000 + i, 9000, 10, 10);
  graph.model.endUpdate();
  const late = new qzOutline(graph, box());
  await vi.waitFor(() => expect(late.svg?.getAttribute('viewBox')).toBeTruthy());
  // The cells reach down to 9010, and 180 pixels are left for them inside the border: the frame's
  // 200 units shrink to about 4 pixels.
  expect(late.viewport!.getBoundingClientRect().height).toBeLessThan(20);
  const boxes = late.drawPane!.querySelector('path')!.getAttribute('d')!;
  expect(boxes.match(/M/g)!.length).toBeGreaterThanOrEqual(1500);
  late.destroy();
});

test('the miniature of a large diagram goes along with the view instead of being copied again', async () => {
  graph.model.beginUpdate();
  for (let i = 0; i < 1500; i++) graph.insertVertex(null, null, '', (i % 40) * 20, Math.floor(i / 40) * 20, 10, 10);
  graph.model.endUpdate();
  // A sketch is one single path, so this many children can only be the real copy.
  await vi.waitFor(() => expect(outline.drawPane!.childElementCount).toBeGreaterThan(1500), 10_000);
  const { drawPane } = outline;
  const look = (): unknown => {
    const { width, x } = outline.drawPane!.getBoundingClientRect();
    return [
      Math.round(width),
      Math.round(x),
      outline.drawPane!.querySelector('[stroke-width]')!.getAttribute('stroke-width'),
    ];
  };
  const before = look();
  const frame = outline.svg!.getAttribute('viewBox');
  graph.view.setScale(0.1);
  await vi.waitFor(() => expect(outline.svg!.getAttribute('viewBox')).not.toBe(frame));
  expect(outline.drawPane).toBe(drawPane);
  const moved = look();
  outline.update(true);
  await vi.waitFor(() => expect(outline.drawPane).not.toBe(drawPane), 10_000);
  // By now look() reads a fresh copy made at the new scale. The old pane, which was only
  // transformed, must have had the same place, size and line width.
  expect(moved).toEqual(look());
  expect(moved).not.toEqual(before);
});

test('the lines of an immense diagram do not cover its miniature', async () => {
  expect(outline.drawPane!.style.strokeOpacity).toBe('1');
  graph.insertVertex(null, null, '', 20_000, 0, 100, 100);
  // The opacity is 5 times the zoom, at most 1. At first the zoom is near 0.45, which gives 1;
  // with a width of 20100 it is 380 / 20100, which gives about 0.09.
  await vi.waitFor(() => expect(Number(outline.drawPane!.style.strokeOpacity)).toBeLessThan(0.2));
});

test('what happens while it is suspended shows afterwards', async () => {
  const before = outline.drawPane;
  outline.setSuspended(true);
  graph.insertVertex(null, null, '', 0, 0, 10, 10);
  // The update's timer fires during this wait and discards the request, so the copy below comes
  // from setSuspended(false) itself.
  await new Promise(resolve => setTimeout(resolve, 150));
  expect(outline.drawPane).toBe(before);
  outline.setSuspended(false);
  await vi.waitFor(() => expect(outline.drawPane).not.toBe(before));
});

test('dragging the frame moves the diagram', () => {
  const frame = outline.viewport!;
  const { left, top } = frame.getBoundingClientRect();
  const { width, height } = outline.getViewBox();
  // Units of the diagram per pixel of the miniature, with the border of 10 taken off on both
  // sides. The larger ratio counts because the whole box must fit.
  const scale = Math.max(width / (outline.svg!.clientWidth - 20), height / (outline.svg!.clientHeight - 20));
  const fire = (target: EventTarget, type: string, x: number, y: number): void => {
    target.dispatchEvent(
      new PointerEvent(type, { bubbles: true, cancelable: true, clientX: x, clientY: y, pointerType: 'mouse' }),
    );
  };
  fire(frame, 'pointerdown', left + 5, top + 5);
  fire(document, 'pointermove', left + 45, top + 5);
  expect(graph.panDx).toBeCloseTo(-40 * scale);
  fire(document, 'pointerup', left + 45, top + 5);
  // While dragging, the distance is held in panDx; on release it moves into the view's
  // translation.
  expect(graph.panDx).toBe(0);
  expect(graph.view.translate.x).toBeCloseTo(-40 * scale);
});

test('the frame stays inside when the diagram is moved out of the window', async () => {
  graph.view.setTranslate(300, -900);
  await vi.waitFor(() => {
    // The diagram now spans about 300 to 1100 across and -900 to -500 down, the frame 0 to 400 and
    // 0 to 200. Their union starts at x 0 and ends at y 200.
    const [x, y, width, height] = outline.svg!.getAttribute('viewBox')!.split(' ').map(Number);
    expect(y).toBeLessThan(-800);
    expect([x, y + height]).toEqual([0, 200]);
    expect(width).toBeGreaterThan(1000);
  });
});
