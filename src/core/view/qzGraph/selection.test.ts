/*
 * Checks how the selection, the default parent, region lookup and the mapping from model changes
 * to cells behave together on a real graph. Each test starts with a new graph that has no
 * container, so the cells live in the model without a display. A helper inserts vertices, by
 * default under the default parent, and the expectations compare the cells by content and order.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzRectangle } from '../../util/qzRectangle';
import { qzGraph } from '.';

let graph: qzGraph;
beforeEach(() => {
  graph = new qzGraph();
});

const vertex = (x: number, y: number, w: number, h: number, style = '', parent?: qzCell): qzCell =>
  graph.insertVertex(parent ?? graph.getDefaultParent(), null, '', x, y, w, h, style);

test('one change of the selection is one edit and one event, and can be undone', () => {
  const [a, b, c] = [0, 1, 2].map(i => vertex(i * 50, 0, 40, 40));
  graph.setSelectionCells([a, b]);
  const model = graph.getSelectionModel();
  const events: any[] = [];
  const edits: any[] = [];
  // Both listeners are attached after the first selection, so selecting a and b is not recorded.
  model.addListener(qzEvent.CHANGE, (_sender, event) => events.push(event.getProperties()));
  model.addListener(qzEvent.UNDO, (_sender, event) => edits.push(event.getProperty('edit')));

  // The duplicate c must count once. The two calls after it ask for cells that are already
  // selected and must add neither an event nor an edit.
  graph.setSelectionCells([b, c, c]);
  graph.setSelectionCells([b, c]);
  graph.addSelectionCell(b);
  // "added" are the cells that left
  expect(events).toEqual([{ added: [a], removed: [c] }]);
  expect(edits).toHaveLength(1);
  edits[0].undo();
  expect(graph.getSelectionCells()).toEqual([a, b]);

  // Here a is in both lists and has to stay selected, while b goes.
  model.changeSelection([a], [a, b]);
  expect(graph.getSelectionCells()).toEqual([a]);
});

test('removed and hidden cells leave the selection; a folded group stays without its content', () => {
  const model = graph.getModel();
  const group = vertex(0, 0, 100, 100);
  const [child, removed, hidden] = [vertex(0, 0, 9, 9, '', group), vertex(200, 0, 9, 9), vertex(300, 0, 9, 9)];
  graph.setSelectionCells([group, child, removed, hidden]);
  // The three changes reach the selection together, as one edit.
  model.beginUpdate();
  model.remove(removed);
  model.setVisible(hidden, false);
  model.setCollapsed(group, true);
  model.endUpdate();
  expect(graph.getSelectionCells()).toEqual([group]);
  // Such as what was dropped on the folded group
  graph.setSelectionCells([child]);
  expect(graph.isSelectionEmpty()).toBe(true);
});

test('new cells never go into a removed layer', () => {
  const model = graph.getModel();
  const layer = graph.insertVertex(model.getRoot(), null, '', 0, 0, 0, 0, '');
  // With no group entered, `getDefaultParent` prefers this field to the first layer, so removing
  // the layer must also release it here.
  graph.setDefaultParent(layer);
  model.remove(layer);
  expect(graph.getDefaultParent()).toBe(model.getChildAt(model.getRoot(), 0));
});

test('a region takes the cells inside it, turned as they are, or those that another rectangle touches', () => {
  const group = vertex(0, 0, 100, 100);
  const child = vertex(10, 10, 20, 20, '', group);
  const turned = vertex(200, 0, 100, 100, 'rotation=45');
  const find = (x: number, y: number, w: number, h: number, touching?: qzRectangle, deep?: boolean): qzCell[] =>
    graph.getCells(x, y, w, h, null, null, touching, null, deep);

  expect(find(0, 0, 100, 100)).toEqual([group]);
  expect(find(0, 0, 100, 100, undefined, true)).toEqual([group, child]);
  expect(find(5, 5, 50, 50)).toEqual([child]);
  // Turned by 45 degrees about (250, 50), the square reaches 70.7 each way, from 179.3 to 320.7
  // across. This region begins at 190 and cuts its corners; the next, from 170 to 330, holds them.
  expect(find(190, -10, 120, 120)).toEqual([]);
  expect(find(170, -30, 160, 160)).toEqual([turned]);
  expect(find(0, 0, 0, 0)).toEqual([]);
  expect(find(0, 0, 0, 0, new qzRectangle(290, 50, 100, 10))).toEqual([turned]);
});

test('undone changes name each cell once, and the content in place of a layer', () => {
  const model = graph.getModel();
  const [a, b] = [vertex(0, 0, 10, 10), vertex(50, 0, 10, 10)];
  let changes: any[] = [];
  model.addListener(qzEvent.CHANGE, (_sender, event) => {
    changes = event.getProperty('edit').changes;
  });
  model.beginUpdate();
  graph.setCellStyles('fillColor', '#ff0000', [b, a, b]);
  // Neither the root nor its layer may appear in the result; the cells below them are already
  // listed, in the order of their first change.
  model.setValue(model.getRoot(), 'title');
  model.endUpdate();
  expect(graph.getSelectionCellsForChanges(changes)).toEqual([b, a]);
});
