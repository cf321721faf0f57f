/*
 * Checks what a graph draws and hands out: wipes, flowing dashes, cell data, pictures of markup
 * and explored neighbours. The tests share one variable, filled anew before each of them, and read
 * their results from the elements on the page or from return values. Results that come by callback
 * are wrapped in promises, so that a test waits for them.
 */
import { beforeEach, expect, test } from 'vitest';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;

beforeEach(() => {
  graph = openGraph(600, 400);
});

test('a line grows along its whole way, and stops as it was', () => {
  const edge = graph.insertEdge(null, null, 'a', null, null, 'edgeStyle=none;endArrow=none');
  const geometry = edge.geometry!.clone();
  geometry.setTerminalPoint(new qzPoint(0, 0), true);
  geometry.setTerminalPoint(new qzPoint(100, 100), false);
  geometry.points = [new qzPoint(100, 0)];
  graph.model.setGeometry(edge, geometry);
  const state = graph.view.getState(edge)!;
  const [animation] = graph.createWipeAnimations([edge], true);
  // Reads the points anew on each call, because a wipe step replaces the array.
  const getEnd = () => state.shape!.points!.at(-1);
  // The way is 200 long, so step 3 of 4 reaches 150: the whole first segment and half of the
  // second.
  animation.execute(3, 4);
  expect(getEnd()).toMatchObject({ x: 100, y: 50 });
  animation.stop();
  expect([getEnd(), state.shape!.node.style.opacity]).toMatchObject([{ x: 100, y: 100 }, '1']);
});

test('animations run side by side to their end, or until they are stopped', async () => {
  const run = (steps: number, stopAt?: number): Promise<string> =>
    new Promise(resolve => {
      let log = '';
      const animation = {
        execute: (step: number) => {
          log += step;
          // The flag is looked at only before a step, so the second animation still gets its step
          // 0, hence '00..'.
          graph.stoppingCustomActions = step === stopAt;
        },
        stop: () => (log += '.'),
      };
      graph.executeAnimations([animation, animation], () => resolve(log), steps, 1);
    });
  // The stopped run comes last, as it leaves the flag set and a later run would end at once.
  expect([await run(3), await run(0), await run(9, 0)]).toEqual(['001122..', '..', '00..']);
});

// In the first row a unit is 3 * 2 = 6, and the lengths add up to 42. Three is an odd number, so
// the period doubles to 84, and 84 / 2 / 16 * 500 rounds to 1313.
test.each([
  ['dashPattern=4 2 1;strokeWidth=3', 2, '24 12 6', 84, '1313ms'],
  ['', 1, '8', 16, '500ms'],
  ['dashPattern=4 2;strokeWidth=3;fixDash=1;flowAnimationDuration=1000', 1, '4 2', 6, '375ms'],
])('dashes of "%s" flow at the same speed at every scale', (text, scale, dashes, period, duration) => {
  const style = Object.fromEntries(text.split(';').map(part => part.split('=')));
  const path = document.createElementNS('http://www.w3.org/2000/svg', 'path');
  graph.addFlowAnimationToNode(path, style, scale, 'flow');
  const { strokeDashoffset, animationDuration } = path.style;
  expect([path.getAttribute('stroke-dasharray'), Number.parseFloat(strokeDashoffset), animationDuration]).toEqual([
    dashes,
    period,
    duration,
  ]);
});

test('the dashes of a line still flow after it has moved', () => {
  const edge = graph.insertEdge(null, null, '', null, null, 'flowAnimation=1');
  for (const x of [50, 80]) {
    const geometry = edge.geometry!.clone();
    geometry.setTerminalPoint(new qzPoint(0, 0), true);
    geometry.setTerminalPoint(new qzPoint(x, 40), false);
    graph.model.setGeometry(edge, geometry);
    // The duration depends on dash period and scale, not on the line's length: 16 / 16 * 500 both
    // times.
    expect(graph.view.getState(edge)!.shape!.getFlowAnimationPath()!.style.animationDuration).toBe('500ms');
  }
});

test('cells as data', () => {
  const value = qzUtils.parseXml('<object label="%a%" a="1&nbsp;2" placeholders="1"/>').documentElement;
  const cells = [graph.insertVertex(null, 'x', value, 0, 0, 1, 1), graph.insertVertex(null, 'y', 'text', 0, 0, 1, 1)];
  // The placeholder is filled in for `value`, while `label` keeps it as written.
  expect(graph.getDataForCells(cells, true)).toEqual([
    { id: 'x', value: '1\u00a02', label: '%a%', a: '1\u00a02', placeholders: '1' },
    { id: 'y', label: 'text' },
  ]);
});

test('markup becomes a picture, and a failure is told', async () => {
  const draw = (html: string, width: number): Promise<string | null> =>
    new Promise(resolve => Graph.htmlToPng(html, width, 10, resolve, '.a > b { color: red }', 2));
  const address = await draw('<div class="a">a<br><b>&nbsp;b</b></div>', 20);
  const image = new Image();
  image.src = address!;
  await image.decode();
  // The final argument of 2 doubles 20 by 10.
  expect([image.width, image.height]).toEqual([40, 20]);
  expect(await draw('a', 1e9)).toBeNull();
});

test('neighbours are explored in copies', async () => {
  const center = graph.insertVertex(null, null, 'center', 0, 0, 80, 40);
  for (let i = 0; i < 3; i++) {
    graph.insertEdge(null, null, '', center, graph.insertVertex(null, null, `n${i}`, 0, 100 * i, 80, 40));
  }
  // Taken once all neighbours are in, so that a difference at the end can only come from
  // exploring.
  const before = qzUtils.getXml(graph.container);
  Graph.exploreFromCell(graph, center, { pageSize: 2 });
  const view = document.body.lastElementChild!;
  expect(view.textContent).not.toContain('n2');
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  expect([view.isConnected, qzUtils.getXml(graph.container) === before]).toEqual([false, true]);
});
