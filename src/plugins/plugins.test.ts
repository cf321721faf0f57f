/*
 * Tries several plugins inside a whole application rather than alone: trees, anonymize, animation
 * and replay. The plugins are imported once, and each test then gets a fresh application and its
 * graph, which is destroyed afterwards, so no test sees the cells or the undo history of another.
 * Tests act through registered actions, the graph or a class of a plugin, and then look at cells,
 * undo steps or the drawn nodes.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { App } from '../app/App';
import { openApplication } from '../app/menus/openApplication.testing';
import { initPluginCallback } from '../app/pluginSupport/loading';
import type { qzCell } from '../core/model/qzCell';
import { qzUtils } from '../core/util/qzUtils';
import type { Graph } from '../editor/graph';
import '../editor/trees';
import { Replay } from './replay/Replay';

let app: App;
let graph: Graph;
// The callback must be set up before the plugins are evaluated, because plugin modules register
// themselves while they load. That is why they are imported here: static imports would run before
// this function.
beforeAll(async () => {
  initPluginCallback();
  await Promise.all([import('./trees'), import('./anonymize'), import('./animation')]);
});
beforeEach(() => {
  app = openApplication();
  ({ graph } = app.editor);
});
afterEach(() => app.destroy());

const run = (action: string): unknown => app.actions.get(action)!.funct();
/**
 * The id is the label too, so a test can tell by the label whether a cell is shown.
 */
const addShape = (id: string, x = 0, y = 0, style = ''): qzCell =>
  graph.insertVertex(null, id, id, x, y, 120, 60, style);

test('a branch below a marked root is moved and deleted as one', () => {
  // The shapes stand at y = 0, 100, 200 and 300. Only the first three get linked; the last one
  // stays outside the tree for comparison.
  const [root, node, leaf, other] = ['root', 'node', 'leaf', 'other'].map((id, i) => addShape(id, 0, 100 * i));
  graph.insertEdge(null, 'to node', '', root, node);
  graph.insertEdge(null, 'to leaf', '', node, leaf);
  const getMoved = (): (string | null)[] => graph.graphHandler.getCells(node).map(cell => cell.getId());
  expect(getMoved()).toEqual(['node']);
  graph.setAttributeForCell(root, 'treeRoot', '1');
  // The edge that leads from the root to the node stays behind, as it isn't part of the branch.
  expect(getMoved().sort()).toEqual(['leaf', 'node', 'to leaf']);
  expect([root, other].map(target => graph.isValidDropTarget(target, [leaf]))).toEqual([true, false]);
  // Dropping on a shape of the tree links the leaf to it instead of nesting it: the edge gets a
  // new source, the parent stays.
  graph.moveCells([leaf], 0, -100, false, root);
  expect([leaf.edges![0].source, leaf.parent]).toEqual([root, root.parent]);
  // Puts the leaf below the node again; otherwise it would hang on the root and outlive the
  // removal of the node.
  run('undo');
  graph.removeCells([node]);
  expect(graph.getChildCells(graph.getDefaultParent())).toEqual([root, other]);
});

test('labels lose what they say but keep their form', () => {
  const cell = graph.insertVertex(null, null, '<b>Top</b> secret 42', 0, 0, 80, 40, 'html=1;');
  run('anonymizeCurrentPage');
  // Tags, capitals, word lengths and the number of digits survive: "Top" becomes a capital and two
  // small letters, "42" two digits.
  expect(cell.value).toMatch(/^<b>[A-Z][a-z]{2}<\/b> [a-z]{6} \d{2}$/);
  expect(cell.value).not.toContain('secret');
  run('undo');
  expect(cell.value).toBe('<b>Top</b> secret 42');
});

test('a script hides everything and shows one cell after another', async () => {
  const { Animator } = await import('./animation/Animator');
  vi.spyOn(console, 'log').mockReturnValue();
  const [first, second] = [addShape('a'), addShape('b', 200)];
  // Not awaited yet: the steps before the first wait have run by the time the call returns, so the
  // next check sees the first shape shown and the second still hidden. The doubled blank makes a
  // command that finds no cell, while the empty line is passed over without a message.
  const animation = new Animator(graph).run(graph, ['show a', 'show  a', '', 'wait 50', 'show b fade']);
  const getLabels = (): string[] => [first, second].map(cell => graph.getLabel(cell));
  expect(getLabels()).toEqual(['a', '']);
  expect(console.log).toHaveBeenCalledExactlyOnceWith('cell not found', 'show  a');
  await animation;
  expect(getLabels()).toEqual(['a', 'b']);
});

test('a presentation that is stopped hides nothing any more, such as the next page', async () => {
  const { Animator } = await import('./animation/Animator');
  addShape('a');
  const animator = new Animator(graph);
  const ended = animator.run(graph, ['wait 10'], true);
  animator.stop();
  // Added while the stopped run still waits. If that run went on after its wait, this label would
  // be empty.
  const next = addShape('b');
  await ended;
  expect(graph.getLabel(next)).toBe('b');
});

test.each([['show line'], ['hide a']])('a line flows after "%s", also when it is drawn anew', async before => {
  const { Animator } = await import('./animation/Animator');
  addShape('a');
  const line = graph.insertEdge(null, 'line', '', graph.model.getCell('a'), addShape('b', 300));
  await new Animator(graph).run(graph, [before, 'flow line start', 'wait 100']);
  // Drawing anew can lose what was set on the nodes, so the class has to be put on again, and on
  // one node only.
  graph.view.getState(line)!.shape!.redraw();
  expect(graph.view.getState(line)!.shape!.node.querySelectorAll('.qzEdgeFlow')).toHaveLength(1);
  expect(graph.getCurrentCellStyle(line)['opacity']).not.toBe('0');
});

test('an answer of a server that brings nothing new leaves nothing to undo', () => {
  const cell = addShape('a');
  const { undoManager } = app.editor;
  const answer = (load: number): void => {
    app.updateDiagram(
      `<updates><update id="a" value="${load} %" style="fillColor=#d5e8d4;" load="${load}"/></updates>`,
    );
  };
  answer(42);
  const steps = undoManager.indexOfNextAdd;
  // The first answer was a real change, so the flag is cleared to show whether the second one sets
  // it.
  app.editor.setModified(false);
  answer(42);
  expect([undoManager.indexOfNextAdd, app.editor.modified]).toEqual([steps, false]);
  answer(43);
  // Value and load both differ now, yet they make a single step.
  expect([undoManager.indexOfNextAdd, graph.getLabel(cell)]).toEqual([steps + 1, '43 %']);
});

const parse = (text: string): Element => qzUtils.parseXml(text).documentElement;

test('recorded changes are made again, and those that fit no longer are passed over', () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const cell = addShape('a');
  const steps = app.editor.undoManager.history.length;
  // The first record names a cell that the diagram doesn't have. It is skipped with a warning, so
  // one change of two is left.
  const records = '<qzValueChange cell="gone" value="x"/><qzStyleChange cell="a" style="fillColor=red;"/>';
  const replay = new Replay(app);
  expect(replay.processDelta(parse(`<delta>${records}</delta>`), true)?.changes).toHaveLength(1);
  expect(cell.style).toBe('fillColor=red;');
  // Set past the model, so that the second replay has something to change without adding an undo
  // step here.
  cell.style = '';
  expect(replay.processDelta(parse(`<delta><edit>${records}</edit></delta>`))?.changes).toHaveLength(1);
  expect(replay.processDelta(parse('<delta/>'), true)).toBeNull();
  expect(app.editor.undoManager.history).toHaveLength(steps);
});

test('an edge is replayed before the shape that it starts at, also when other edits hold that shape', () => {
  const layer = graph.getDefaultParent().getId();
  const add = (cell: string): string => `<qzChildChange parent="${layer}">${cell}</qzChildChange>`;
  const shape = add('<qzCell id="new" vertex="1"/>');
  // In the first delta the line comes before its source, which the model can't know yet, so it has
  // to be read from the record further on. The second delta repeats the shape but isn't played.
  const edits = parse(`<deltas><delta>${add('<qzCell id="line" edge="1" source="new"/>')}${shape}</delta>
    <delta>${shape}</delta></deltas>`);
  new Replay(app).processDelta(edits.firstElementChild!, true);
  expect(graph.model.getCell('line')?.source).toBe(graph.model.getCell('new'));
});
