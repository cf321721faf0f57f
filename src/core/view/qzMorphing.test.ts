/*
 * Tests that cells glide from their former places to their new ones, and that the animation ends
 * exactly once, even with nothing to move or with a failing step. `run` wraps `show` to note the
 * places in the view after each step and waits for `DONE`. The glide changes what the view shows,
 * while the geometries in the model have their final values from the start.
 */
import { beforeEach, expect, it } from 'vitest';
import { qzCell } from '../model/qzCell';
import { qzGeometry } from '../model/qzGeometry';
import { qzEvent } from '../util/qzEvent';
import { qzEffects } from './qzEffects';
import { qzGraph } from './qzGraph';
import { qzMorphing } from './qzMorphing';

let graph: qzGraph;
let group: qzCell;
let child: qzCell;

const vertex = (parent: qzCell, x: number): qzCell => {
  const cell = new qzCell(null, new qzGeometry(x, 0, 20, 20));
  cell.setVertex(true);
  graph.model.add(parent, cell);
  return cell;
};

beforeEach(() => {
  graph = new qzGraph(document.body.appendChild(document.createElement('div')));
  group = vertex(graph.model.root.getChildAt(0)!, 0);
  child = vertex(group, 5);
});

const place = (cell: qzCell): number => graph.view.getState(cell)!.x;

const move = (cell: qzCell, x: number): void => {
  const geometry = cell.getGeometry()!.clone();
  geometry.x = x;
  graph.model.setGeometry(cell, geometry);
};

/** Runs the animation and returns the places that cells were shown at after each step. */
const run = async (morphing: qzMorphing, cells: qzCell[]): Promise<number[][]> => {
  const places: number[][] = [];
  const { show } = morphing;
  morphing.show = preview => {
    show.call(morphing, preview);
    places.push(cells.map(place));
  };
  let ends = 0;
  await new Promise<void>(resolve => {
    morphing.addListener(qzEvent.DONE, () => {
      ends++;
      resolve();
    });
    morphing.startAnimation();
  });
  // Leaves time for a second `DONE`, which the promise above would not notice.
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(ends).toBe(1);
  return places;
};

it('lets cells glide to their new places, with what is in them', async () => {
  // Stays open until the glide is over, since the animation reads the moves from the changes of
  // the open transaction.
  graph.model.beginUpdate();
  move(group, 100);
  const geometry = group.getGeometry();
  const places = await run(new qzMorphing(graph, 5, 4, 1), [group, child]);
  graph.model.endUpdate();

  expect(places).toHaveLength(5);
  // With an ease of 4, three quarters of the way are left after the first step: 100 - 75 = 25. The
  // child was not moved itself and goes along with the group, from 105 to 30.
  expect(places[0]).toEqual([25, 30]);
  expect(places[4]).toEqual([100, 105]);
  expect([place(group), place(child)]).toEqual([100, 105]);
  expect(group.getGeometry()).toBe(geometry);
});

it('ends when nothing has moved and when a step fails', async () => {
  const idle = new qzMorphing(graph, 5, 4, 1);
  // An empty preview is still shown once before the animation stops.
  expect(await run(idle, [])).toHaveLength(1);

  const failing = new qzMorphing(graph, 5, 4, 1);
  failing.updateAnimation = () => {
    throw new Error('expected');
  };
  const errors: string[] = [];
  const collect = (event: ErrorEvent): void => {
    // Keeps the expected error from being reported as uncaught, both by the browser and by
    // listeners that come later.
    event.preventDefault();
    event.stopImmediatePropagation();
    errors.push(event.error.message);
  };
  window.addEventListener('error', collect, true);
  await run(failing, []);
  window.removeEventListener('error', collect, true);
  expect(errors).toEqual(['expected']);
});

it('animates changes that are in effect already', async () => {
  let changes: readonly object[] = [];
  graph.model.addListener(qzEvent.CHANGE, (_sender, event) => {
    changes = event.getProperty('changes');
  });
  move(group, 100);
  const done = new Promise<void>(resolve => qzEffects.animateChanges(graph, changes, resolve));
  // The first step is shown before `animateChanges` returns, so the cell is already back at 25
  // although its geometry says 100.
  expect(place(group)).toBe(25);
  await done;
  expect([place(group), group.getGeometry()!.x]).toEqual([100, 100]);
});
