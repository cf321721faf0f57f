/*
 * Checks that orthogonal lines left without a way while out of sight end up where immediate
 * routing would put them, and that the wait spoils neither the selection outlines nor the stacking
 * order. Most tests start from the flow of `openFlow`; the last one builds a small layout of its
 * own. Ways are compared as rounded model points, so that graphs at different scales can be held
 * against each other. The reference is a second graph on the same model, in an element outside the
 * page.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { openGraph } from '../openGraph.testing';
import { qzGraph } from '../qzGraph';

const COLUMNS = 60;
const SEEN_ROWS = 8;

/** Where all lines run, in units of the model. */
const getWays = ({ model, view }: qzGraph): unknown => {
  const edges = Object.values(model.cells!).filter(cell => cell.edge);
  // Undoes the view's transform: at scale 0.5 and translation -3000, a point at model x 3200 is
  // held as 100, and 100 / 0.5 + 3000 gives 3200 again.
  const { scale, translate } = view;
  return edges.map(edge => [
    edge.id,
    view
      .getState(edge)
      ?.absolutePoints?.map(({ x, y }) => [x / scale - translate.x, y / scale - translate.y].map(Math.round)),
  ]);
};

/** The same where nothing is left for later, since nobody sees the graph. */
const getWaysOffScreen = ({ model }: qzGraph): unknown => {
  const other = new qzGraph(document.createElement('div'), model);
  const ways = getWays(other);
  other.destroy();
  return ways;
};

const move = (graph: qzGraph, cell: qzCell, dy = 50): void => {
  const geometry = cell.geometry!.clone();
  geometry.translate(70, dy);
  graph.model.setGeometry(cell, geometry);
};

/** A flow of which most lies out of sight. */
function openFlow(): { graph: qzGraph; steps: qzCell[] } {
  const graph = openGraph('position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden');
  let steps: qzCell[] = [];
  transaction(graph.model, () => {
    // Twenty rows of 60 steps: `v900` lies at x 0, y 1500, far below the 600 pixels that the
    // container shows.
    steps = Array.from({ length: 1200 }, (_, i) =>
      graph.insertVertex(null, `v${i}`, `${i}`, (i % COLUMNS) * 160, Math.floor(i / COLUMNS) * 100, 100, 40),
    );
    steps.forEach((step, i) => {
      // Some lines lead around the same steps, but none in sight
      const isDetour = i % 20 < 2;
      const next = steps[i + (isDetour ? 3 : 1)];
      // The first 480 steps get neither detours nor the long lines from the end of a row back to
      // the start of the next. From `v480` on both exist, so `e900` leads to `v903`, past two
      // steps.
      if (!next || (i < SEEN_ROWS * COLUMNS && (isDetour || i % COLUMNS === COLUMNS - 1))) return;
      graph.insertEdge(null, `e${i}`, '', step, next, 'edgeStyle=orthogonalEdgeStyle');
    });
  });
  return { graph, steps };
}

test.each<[string, (graph: qzGraph, steps: qzCell[]) => void]>([
  ['nothing happens', () => {}],
  ['somebody asks for one', graph => void graph.view.getState(graph.model.getCell('e900'))!.width],
  ['the view moves', graph => graph.view.scaleAndTranslate(0.5, -3000, -400)],
  ['a step moves', (graph, steps) => move(graph, steps[900])],
  ['steps are hidden and shown', ({ model }, steps) => [false, true].map(is => model.setVisible(steps[900], is))],
  ['steps are removed', (graph, steps) => void graph.removeCells(steps.slice(890, 910))],
  ['all is moved', (graph, steps) => void graph.moveCells(steps, 30, 0)],
])(
  'lines that nobody sees find the same ways later as they would at once, also if meanwhile %s',
  (_name, meanwhile) => {
    const { graph, steps } = openFlow();
    // Without lines still waiting here, the comparison below would hold trivially.
    expect(graph.view.unrouted.size).toBeGreaterThan(500);
    meanwhile(graph, steps);
    graph.view.paintAll();
    expect(getWays(graph)).toEqual(getWaysOffScreen(graph));
  },
);

test('lines that come into sight by a scroll run there at once as they do later', async () => {
  const { graph } = openFlow();
  const { view, container } = graph;
  // Shows x 3100 to 3900 and y 1500 to 2100, where detours start in the columns at 3200 and 3360.
  Object.assign(container!, { scrollLeft: 3100, scrollTop: 1500 });
  // A browser sends the scroll event before it runs the callbacks of the same frame, so the queue
  // has reacted by then.
  await new Promise(requestAnimationFrame);
  const ways = getWays(graph);
  view.paintAll();
  expect(ways).toEqual(getWays(graph));
});

test('lines that nobody sees wait for new ways when most is moved far away', () => {
  const { graph, steps } = openFlow();
  const { model, view } = graph;
  // Empties the set first, so that what is counted at the end stems from the move alone.
  view.findWays();
  expect(view.unrouted.size).toBe(0);
  transaction(model, () => {
    for (const step of steps.slice(1)) move(graph, step, 3000);
  });
  expect(view.unrouted.size).toBeGreaterThan(500);
});

test('selecting all outlines what is near, and the rest as soon as it comes nearer', async () => {
  const { graph } = openFlow();
  const { view, container } = graph;
  const waiting = view.unrouted.size;
  graph.selectAll();
  expect(view.unrouted.size).toBeGreaterThan(waiting / 2);

  const isOutlined = (id: string): boolean => {
    // Read at each call, because the outline starts 2.5 pixels left of and above where the state
    // lies at that moment.
    const { x, y } = view.getState(graph.model.getCell(id))!;
    const outline = [...view.getOverlayPane().querySelectorAll('.qzSelectionBand path')];
    return outline.some(path => path.getAttribute('d')!.includes(`M${x - 2.5} ${y - 2.5}h`));
  };
  expect(['v420', 'v1199'].map(isOutlined)).toEqual([true, false]);
  // The browser limits this to the farthest scroll position, which brings the last step into view.
  Object.assign(container!, { scrollLeft: 1e5, scrollTop: 1e5 });
  await new Promise(requestAnimationFrame);
  expect(['v420', 'v1199'].map(isOutlined)).toEqual([false, true]);
});

test('a line that comes into sight as it makes way for another one lies below what follows it', () => {
  const graph = openGraph('position:fixed;left:0;top:0;width:400px;height:300px;overflow:hidden');
  const { model, view } = graph;
  transaction(model, () => {
    // These only bring the diagram to the 1000 states from which painting is put off; at x 9000
    // they stay out of sight.
    for (let i = 0; i < 1000; i++) graph.insertVertex(null, null, '', 9000, i * 50, 40, 40);
    const add = (x: number, y: number): qzCell => graph.insertVertex(null, null, 'Step', x, y, 80, 40);
    // The container shows 300 pixels of height and the queue adds 100, so `d` and `e` at y 370
    // count as near, while `a`, `b` and `c` at 530 don't.
    const [a, b, c, d, e] = [add(0, 530), add(240, 530), add(120, 530), add(120, 370), add(0, 370)];
    for (const [from, to] of [
      [a, d],
      [b, e],
      [c, d],
    ]) {
      graph.insertEdge(null, null, '', from, to, 'edgeStyle=orthogonalEdgeStyle');
    }
    // Inserted last, so its element belongs above all lines, even those painted after it.
    graph.insertVertex(null, 'top', '', 0, 0, 40, 40);
  });
  const { node } = view.getState(model.getCell('top'))!.shape!;
  expect(
    view
      .getCellPanes()
      .flatMap(pane => [...pane.children])
      .at(-1),
  ).toBe(node);
});
