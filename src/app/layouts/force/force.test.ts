/*
 * Runs the force layout on small diagrams and checks where the shapes end up. With `doAnimations`
 * off all steps are done when `execute` returns, so places can be read at once. The test of undo
 * starts the layout by its action instead and has to wait.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { joinBoxes } from '../../../core/layout/parts';
import { qzUtils } from '../../../core/util/qzUtils';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { qzRavunaLayout } from './qzRavunaLayout';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

test('connected shapes get apart, groups hold theirs, and others stay', () => {
  const { graph } = app.editor;
  // All four shapes begin at the same place and cover each other, so only the layout can part
  // them.
  const insert = (name: string, parent: any = null): any =>
    graph.insertVertex(parent, null, name, 20, 20, 80, 40, 'whiteSpace=wrap;');
  const group = graph.insertVertex(null, null, 'group', 0, 0, 100, 100, 'container=1;');
  const [a, b] = [insert('a', group), insert('b', group)];
  const [c, alone] = [insert('c'), insert('alone')];
  // One edge stays within the group and the other crosses its border, while `alone` has none and
  // so must not move.
  for (const [source, target] of [
    [a, b],
    [b, c],
  ]) {
    graph.insertEdge(null, null, '', source, target);
  }
  new qzRavunaLayout(graph, null, { doAnimations: false }).execute(graph.getDefaultParent());

  const [first, second] = [a.geometry, b.geometry];
  expect(qzUtils.intersects(first, second)).toBe(false);
  for (const { x, y, width, height } of [first, second]) {
    expect(x >= 0 && y >= 0).toBe(true);
    // Places of members are relative to their group, so its own width and height are the limits,
    // wherever it stands.
    expect(x + width <= group.geometry!.width && y + height <= group.geometry!.height).toBe(true);
  }
  expect([alone.geometry.x, alone.geometry.y]).toEqual([20, 20]);
  expect(c.geometry.x === 20 && c.geometry.y === 20).toBe(false);
});

test('shapes that stand in a line leave it', () => {
  const { graph } = app.editor;
  const shapes = [0, 1, 2].map(i => graph.insertVertex(null, null, '', 20, 100 * i, 80, 40));
  // The remainder closes the ring: 0 to 1, 1 to 2, and 2 back to 0.
  for (const [i, shape] of shapes.entries()) graph.insertEdge(null, null, '', shape, shapes[(i + 1) % 3]);
  new qzRavunaLayout(graph, null, { doAnimations: false }).execute(graph.getDefaultParent());
  // Every x is 20 before the run. A single value afterwards would mean that the shapes only slid
  // along their line.
  expect(new Set(shapes.map(({ geometry }) => geometry!.x)).size).toBeGreaterThan(1);
});

test('parts stand side by side where the diagram was, and cover nothing', () => {
  const { graph } = app.editor;
  const shapes = [0, 1, 2, 3, 4, 5].map(i => graph.insertVertex(null, null, '', 300 + 10 * i, 200, 80, 40));
  // This makes the pairs 0 and 1, and 2 and 3. Shape 4 stays unconnected, and shape 5 is locked
  // below.
  for (const i of [0, 2]) graph.insertEdge(null, null, '', shapes[i], shapes[i + 1]);
  graph.setCellStyles('movable', '0', [shapes[5]]);
  new qzRavunaLayout(graph, null, { doAnimations: false }).execute(graph.getDefaultParent());

  const places = shapes.map(({ geometry }) => geometry!);
  // Comparing each shape only with those after it checks every pair once and none with itself.
  const hits = places.flatMap((a, i) => places.slice(i + 1).filter(b => qzUtils.intersects(a, b)));
  expect(hits).toEqual([]);
  // The locked shape keeps its first place, 300 + 10 * 5 = 350.
  expect([places[5].x, places[5].y]).toEqual([350, 200]);
  const parts = [places.slice(0, 2), places.slice(2, 4)].map(joinBoxes);
  expect(qzUtils.intersects(parts[0], parts[1])).toBe(false);
  // The five free shapes may spread, but their left edge must still be at 300, where the diagram
  // began.
  expect(Math.min(...places.slice(0, 5).map(({ x }) => x))).toBe(300);
});

test('undo gives up a layout whose engine is still at work, and nothing else', async () => {
  const { graph, undoManager } = app.editor;
  const shapes = [0, 1].map(i => graph.insertVertex(null, null, '', 20, 100 * i, 80, 40));
  graph.insertEdge(null, null, '', shapes[0], shapes[1]);
  const steps = undoManager.indexOfNextAdd;
  app.actions.get('ravunaLayout')!.funct();
  expect(app.spinner.active).toBe(true);
  app.undo();
  await vi.waitFor(() => expect(app.spinner.active).toBe(false));
  // Waiting for the same module makes sure that it has loaded, and the pause gives a run that
  // wasn't given up time to show itself.
  await import('./qzRavunaLayout');
  await new Promise(resolve => setTimeout(resolve, 50));
  // An unchanged index means that the layout left no step in the history, and x is still 20.
  expect([undoManager.indexOfNextAdd, shapes[1].geometry!.x]).toEqual([steps, 20]);
});

test('a shape with a port moves as a whole', () => {
  const { graph } = app.editor;
  const shapes = [0, 1, 2, 3].map(() => graph.insertVertex(null, null, '', 20, 20, 80, 40));
  for (const shape of shapes) graph.insertVertex(shape, null, '', 1, 0.5, 10, 10, '', true);
  // Each edge ends at the port of the next shape, not at the shape, so the pull has to reach the
  // port's owner.
  for (const [i, shape] of shapes.entries()) graph.insertEdge(null, null, '', shape, shapes[(i + 1) % 4].children![0]);
  new qzRavunaLayout(graph, null, { doAnimations: false }).execute(graph.getDefaultParent());
  const places = shapes.map(({ geometry }) => geometry!);
  expect(places.flatMap((a, i) => places.slice(i + 1).filter(b => qzUtils.intersects(a, b)))).toEqual([]);
  // A shape that was taken for a group because of its port could have been resized around it.
  expect(places.map(({ width }) => width)).toEqual([80, 80, 80, 80]);
});
