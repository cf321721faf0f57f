/*
 * Exercises the graph model through its public calls and checks the cell tree, the ids, the
 * connections and the events that come out. Before each test, a fresh model, its first layer, a
 * history and an event log are set up, and the tests share them through module variables. The
 * history is fed only by the model's UNDO event, so one finished edit is one undo step. Most tests
 * therefore change cells, inside a transaction where several changes must count as one, and then
 * undo to compare the state with the earlier one.
 */
import { beforeEach, expect, test } from 'vitest';
import { qzEvent } from '../../util/qzEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUndoManager } from '../../util/qzUndoManager';
import { qzCell } from '../qzCell';
import { qzGeometry } from '../qzGeometry';
import type { Rule } from '../rules';
import { transaction } from '../transaction';
import { qzGraphModel } from '.';

let model: qzGraphModel;
let layer: qzCell;
let history: qzUndoManager;
let events: string[];

beforeEach(() => {
  model = new qzGraphModel();
  layer = model.getChildAt(model.getRoot(), 0)!;
  history = new qzUndoManager();
  events = [];
  for (const name of [qzEvent.BEFORE_UNDO, qzEvent.CHANGE, qzEvent.UNDO]) {
    model.addListener(name, () => events.push(name));
  }
  model.addListener(qzEvent.UNDO, (_, event) => history.undoableEditHappened(event.getProperty('edit')));
});

/**
 * Without an id the cell stays unnamed until the model registers it and creates one.
 */
function vertex(id?: string, x = 0, y = 0): qzCell {
  const cell = new qzCell(id ?? '', new qzGeometry(x, y, 40, 20));
  cell.setVertex(true);
  if (id !== undefined) cell.setId(id);
  return cell;
}

/**
 * Outside a transaction this makes three edits, so one undo takes back only the last. The points
 * are given in the layer's coordinates; connecting the second end may move the edge into a group
 * and shift them.
 */
function edge(source: qzCell, target: qzCell, ...points: qzPoint[]): qzCell {
  const cell = new qzCell('', new qzGeometry());
  cell.edge = true;
  cell.geometry!.relative = true;
  cell.geometry!.points = points;
  model.add(layer, cell);
  model.setTerminal(cell, source, true);
  model.setTerminal(cell, target, false);
  return cell;
}

const add = (id: string, parent = layer, x = 0, y = 0): qzCell => model.add(parent, vertex(id, x, y))!;

test('nested updates, and what listeners add before the announcement, are one step', () => {
  model.addListener(qzEvent.BEFORE_UNDO, (_, event) => {
    for (const { child } of event.getProperty('edit').changes) if (child) model.setStyle(child, 'laid-out');
  });
  // Two levels are open, so the first endUpdate only lowers the depth to 1 and nothing is
  // announced.
  model.beginUpdate();
  model.beginUpdate();
  const cell = add('a');
  model.endUpdate();
  expect(events).toEqual([]);
  model.endUpdate();
  expect(events).toEqual(['beforeUndo', 'change', 'undo']);

  history.undo();
  // Undo announces through the edit's notify alone. An UNDO event here would put the replayed edit
  // into the history again.
  expect(events.slice(3)).toEqual(['change']);
  expect(model.getCell('a')).toBeNull();
  expect(cell.style).toBeNull();
  history.redo();
  expect(model.getCell('a')).toBe(cell);
  expect(cell.style).toBe('laid-out');
  expect(history.history).toHaveLength(1);
});

test('rules complete edits and what layouts make of them, but not what comes complete', () => {
  const seen: string[][] = [];
  const follow =
    (name: string): Rule =>
    former => {
      seen.push([
        name,
        ...[...former.geometries].map(([cell, before]) => `${cell.id} ${before!.x} ${cell.geometry!.x}`),
      ]);
      // Only an edit whose first moved cell is a makes b follow. The second rule asks for the same
      // position again, which setGeometry ignores as equal.
      const [cell] = former.geometries.keys();
      if (cell?.id === 'a') move(b, cell.geometry!.x);
    };
  const move = (cell: qzCell, x: number): void => void model.setGeometry(cell, new qzGeometry(x));
  const [a, b, c] = ['a', 'b', 'c'].map(id => add(id));
  model.rules = [follow('first'), follow('second')];
  const layOut = (): void => move(c, 7);
  model.addListener(qzEvent.BEFORE_UNDO, layOut);
  transaction(model, () => {
    move(a, 3);
    move(a, 5);
  });
  // The rules compare with the state before the whole edit, hence 0 to 5 without the 3 in between.
  // The layout's move of c then sets off another run, which sees only c.
  expect(seen).toEqual([
    ['first', 'a 0 5'],
    ['second', 'a 0 5', 'b 0 5'],
    ['first', 'c 0 7'],
    ['second', 'c 0 7'],
  ]);
  seen.length = 0;
  history.undo();
  expect([a, b, c].map(cell => cell.geometry!.x)).toEqual([0, 0, 0]);
  model.clear();
  transaction(model, () => {
    // Set inside the transaction, because each announcement replaces openEdit: this is the edit
    // that the next change joins.
    model.openEdit.isComplete = true;
    add('d');
  });
  expect(seen).toEqual([]);
});

test('what a change listener changes follows the edit that it was told about', () => {
  const cell = add('a');
  const complete = (): void => {
    // Must come first: setValue records even an equal value, so a listener that stayed would cause
    // edit after edit without end.
    model.removeListener(complete);
    model.setValue(cell, 'completed');
  };
  model.addListener(qzEvent.CHANGE, complete);
  model.setValue(cell, 'typed');
  expect(cell.value).toBe('completed');
  history.undo();
  expect(cell.value).toBe('typed');
});

test('a step that fails half-way is announced as far as it came', () => {
  const cell = add('a');
  model.addListener(qzEvent.BEFORE_UNDO, () => {
    throw new Error('layout');
  });
  // The view and the history still hear of the style, since both events are fired while the
  // exception passes. A depth left above 0 would hold back later edits.
  expect(() => model.setStyle(cell, 'x')).toThrow('layout');
  expect(events.slice(-2)).toEqual(['change', 'undo']);
  expect(model.transactionDepth).toBe(0);
});

test('ids stay unique and never hang the model', () => {
  model.nextId = 3;
  const group = vertex('5');
  group.insert(vertex('9'));
  model.add(layer, group);
  // With 9 taken inside the group, the unnamed cell becomes 10 and the next two named 9 become 11
  // and 12. The name of an object member is an ordinary id, and 2 ** 60 must not raise nextId,
  // where adding 1 would change nothing.
  const added = [model.add(layer, vertex())!, add('9'), add('constructor'), add(String(2 ** 60)), add('9')];
  const ids = [group, ...added].map(cell => cell.id);
  expect(new Set(ids).size).toBe(ids.length);
  for (const cell of [group, ...added]) expect(model.getCell(cell.id)).toBe(cell);
});

test('removing a vertex or an edge leaves no dangling connection, and undo restores it', () => {
  const [a, b] = [add('a'), add('b')];
  const line = edge(a, b);
  const loop = edge(a, a);

  model.remove(a);
  expect([line.source, line.target, loop.source, loop.target]).toEqual([null, b, null, null]);
  history.undo();
  expect([line.source, line.target, loop.source, loop.target]).toEqual([a, b, a, a]);
  expect(new Set(a.edges)).toEqual(new Set([line, loop]));

  model.remove(line);
  expect(model.getConnections(b)).toEqual([]);
  history.undo();
  // The loop is also among the edges of a, but getConnections leaves loops out.
  expect(model.getConnections(a)).toEqual([line]);
  expect(model.getConnections(b)).toEqual([line]);
});

test.each([
  ['removed', (line: qzCell) => model.remove(line)],
  ['connected to another cell', (line: qzCell) => model.setTerminal(line, add('d'), true)],
])('an edge that was %s returns to its place among those of its terminal', (_name, change) => {
  const [a, b, c] = ['a', 'b', 'c'].map(id => add(id));
  const lines = [edge(a, b), edge(a, c), edge(a, b)];
  // The third edge stays connected throughout, so an undo that merely appended the other two would
  // leave it in front.
  model.beginUpdate();
  for (const line of lines.slice(0, 2)) change(line);
  model.endUpdate();
  history.undo();
  expect(a.edges).toEqual(lines);
});

test('a cell returns to its place among its siblings and never moves into itself', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(id => add(id));
  // The index is the final one, counted without the moved cell: a goes behind b and c.
  model.add(layer, a, 2);
  expect(layer.children).toEqual([b, c, a]);
  history.undo();
  expect(layer.children).toEqual([a, b, c]);

  model.add(a, b);
  // Ignored, since b already lies in a and the move would close a circle.
  model.add(b, a);
  expect(model.getParent(a)).toBe(layer);
});

test('an edge follows its terminals into their group without moving on the page', () => {
  const group = add('group', layer, 100, 50);
  const [a, b] = [add('a', group), add('b', group)];
  // The group starts at (100, 50), so the point (110, 70) becomes (10, 20) inside it.
  const line = edge(a, b, new qzPoint(110, 70));
  expect(line.parent).toBe(group);
  expect(line.geometry!.points).toEqual([new qzPoint(10, 20)]);

  model.add(layer, b);
  expect(line.parent).toBe(layer);
  expect(line.geometry!.points).toEqual([new qzPoint(110, 70)]);
  history.undo();
  expect(line.parent).toBe(group);
  expect(edge(a, a).parent).toBe(group);
});

test('undo takes back cells that come, go and move in many ways at once', () => {
  const group = vertex('group');
  const cells = Array.from({ length: 60 }, (_, i) => add(`c${i}`, i % 2 ? group : layer));
  model.add(layer, group, 20);
  // Covers order and parents as well as the id map, whose keys are sorted because their order may
  // differ after undo.
  const list = (): string[] => [
    ...model.getDescendants(model.root).map(cell => `${cell.id} in ${cell.parent?.id}`),
    ...Object.keys(model.cells!).sort(),
  ];
  const before = list();
  transaction(model, () => {
    for (let i = 0; i < 50; i++) {
      // Cells recur: c0 is removed in step 0 and comes back in step 5, at index 155 % 30 = 5 of
      // the group.
      const cell = cells[(i * i + 7 * i) % cells.length];
      const parent = i % 5 ? layer : group;
      if (i % 3 === 0) model.remove(cell);
      else model.add(parent, cell, i % 4 ? (i * 31) % parent.getChildCount() : undefined);
      if (i === 20 || i === 48) model.remove(group);
      if (i === 22) model.add(layer, group, 3);
    }
  });
  const after = list();
  history.undo();
  expect(list()).toEqual(before);
  history.redo();
  expect(list()).toEqual(after);
});

test('an edge stays in the layer that it was put into, and follows its terminals when these leave its own', () => {
  const group = add('group', layer);
  const [a, b] = [add('a', group), add('b', group)];
  const line = edge(a, b);
  const links = model.add(model.getRoot(), new qzCell())!;
  model.add(links, line);
  model.add(model.getRoot(), layer, 1);
  model.add(group, a, 1);
  model.add(layer, a);
  expect(line.parent).toBe(links);

  model.add(layer, line);
  const other = model.add(model.getRoot(), new qzCell())!;
  // The terminals now lie in different layers and have no common parent below the root, so the
  // edge waits until b follows.
  model.add(other, a);
  model.add(other, b);
  expect(line.parent).toBe(other);
});

test('copies are connected among themselves', () => {
  const [a, b, c] = ['a', 'b', 'c'].map(id => add(id));
  const [inner, outer] = [edge(a, b), edge(b, c)];
  const [a2, b2, inner2, outer2, none] = model.cloneCells([a, b, inner, outer, null]);
  expect([inner2!.source, inner2!.target]).toEqual([a2, b2]);
  // c was not copied, so the copied edge has a loose end instead of a link to the original.
  expect([outer2!.source, outer2!.target]).toEqual([b2, null]);
  expect([a2!.id, none]).toEqual([null, null]);
  expect(model.getConnections(b)).toEqual([inner, outer]);
  expect(model.cloneCell(a, true, true)!.id).toBe('a');
});

test('merging keeps known vertices and connects copied edges to them', () => {
  const known = add('known');
  const other = new qzGraphModel();
  const from = other.getChildAt(other.getRoot(), 0)!;
  const cells = [vertex('known'), vertex('new'), new qzCell()];
  cells[2].edge = true;
  for (const cell of cells) other.add(from, cell);
  other.setTerminal(cells[2], cells[0], true);
  other.setTerminal(cells[2], cells[1], false);

  model.mergeChildren(from, layer);
  // Three, not four: the vertex with the known id is not added a second time.
  expect(layer.children!.map(cell => cell.id)).toHaveLength(3);
  const [line] = model.getOutgoingEdges(known);
  expect(line.target).toBe(model.getCell('new'));
  expect(cells[2].source).toBe(cells[0]);
});
