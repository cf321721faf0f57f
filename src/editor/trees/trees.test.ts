/*
 * Drives a real editor window through keys, mouse, commands and direct model changes, and checks
 * where the nodes of a tree end up. Each test starts from a fresh window with one container that
 * holds a root and one child below it; the shared variables point to these and are filled again
 * before each test. Tree structure is in the edges, while the nodes themselves all lie side by
 * side in the container, with positions relative to it. Many expected numbers follow from this
 * spacing: 40 between a node and the next level, 10 between siblings, 10 between the outermost
 * node and the container's border.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { drag, moveTo } from '../../core/handler/handlerGraph.testing';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { qzConnectionConstraint } from '../../core/shape/qzConnectionConstraint';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../graph';
import { drawPicture } from '../graph/svg/drawPicture';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import './index';

const nodeStyle = 'treeFolding=1;treeMoving=1;html=1;';
const edgeStyle = 'edgeStyle=elbowEdgeStyle;elbow=vertical;endArrow=none;';

let app: TestWindow;
let graph: Graph;
let container: qzCell;
let root: qzCell;
let child: qzCell;

/**
 * The node above is linked by an edge only; the model parent is the container in any case. The
 * position is taken as given and nothing is arranged, so a test can also put several nodes on the
 * same spot.
 */
const addNode = (value: string, x: number, y: number, parentNode?: qzCell): qzCell => {
  const node = graph.insertVertex(container, null, value, x, y, 120, 40, nodeStyle);
  if (parentNode) graph.insertEdge(container, null, '', parentNode, node, edgeStyle);
  return node;
};

beforeEach(() => {
  app = openWindow();
  graph = app.graph;
  // The container spans 100 to 500 across and 100 to 420 down on the canvas. Tests that compare
  // places inside it with places outside have to add its own x and y.
  container = graph.insertVertex(null, null, '', 100, 100, 400, 320, 'swimlane;startSize=20;containerType=tree;');
  root = addNode('root', 140, 60);
  // 140 is the root's y of 60, plus its height of 40, plus the gap of 40 between levels.
  child = addNode('child', 140, 140, root);
  // Building the tree has filled the undo history. Without clearing it, the step counts would
  // include the setup, and undo could take the tree itself apart.
  app.ui.editor.undoManager.clear();
});

/**
 * Sends a key as a user would, to the graph's own element with the cell selected, so the whole
 * path from key binding to command is tested. The new selection is the result that tests read
 * afterwards.
 */
const press = (cell: qzCell, keyCode: number, options: KeyboardEventInit = {}): void => {
  graph.setSelectionCell(cell);
  const event = new KeyboardEvent('keydown', {
    keyCode,
    bubbles: true,
    cancelable: true,
    ...options,
  });
  graph.container!.dispatchEvent(event);
  // Closes a text editor that the key may have opened, without keeping its text, so that the next
  // key reaches the graph and not the editor.
  graph.stopEditing(true);
};
const [TAB, ENTER] = [9, 13];
const shift = { shiftKey: true };

/**
 * Returns the pairs of nodes whose rectangles meet, each pair once, because a node is compared
 * only with those after it. Nodes hidden by folding count too, since the list comes from the model
 * and not from the view.
 */
const overlaps = (): qzGeometry[][] => {
  const nodes = graph.model.getChildVertices(container).map(({ geometry }) => geometry!);
  return nodes.flatMap((a, i) => nodes.slice(i + 1).flatMap(b => (qzUtils.intersects(a, b) ? [[a, b]] : [])));
};

/** Where each node lies in the container, below the name of its parent node. */
const layout = (): Record<string, unknown[]> => {
  const nodes = graph.model.getChildVertices(container);
  return Object.fromEntries(
    nodes.map((node, index) => {
      // The index in the key keeps nodes with equal text apart: a node added next to "child" is
      // called "child" as well, and appears as "2 child" behind "0 root" and "1 child".
      const parentNode = graph.trees!.getParentNode(node)?.value ?? null;
      return [`${index} ${node.value}`, [node.geometry!.x, node.geometry!.y, parentNode]];
    }),
  );
};
const steps = (): number => app.ui.editor.undoManager.history.length;

describe('keys', () => {
  test.each([
    ['Tab adds a child', TAB, {}, [140, 220, 'child']],
    ['Enter adds a sibling behind', ENTER, {}, [270, 140, 'root']],
    ['Enter with Shift adds a sibling before', ENTER, shift, [10, 140, 'root']],
  ])('%s', (_name, key, options, place) => {
    const before = layout();
    press(child, key, options);
    // Spreading the earlier layout proves that the other nodes have not moved. The places follow
    // from the child at 140, 140: one level down is 140 + 40 + 40 = 220, one sibling on is 140 +
    // 120 + 10 = 270, one before is 140 - 120 - 10 = 10.
    expect(layout()).toEqual({ ...before, '2 child': place });
    // A new node is the last in the model, even where it is placed before its sibling.
    expect(graph.getSelectionCell()).toBe(graph.model.getChildVertices(container)[2]);
    // Node, edge and all moves have to be one undoable step, or a single undo would leave half of
    // them behind.
    expect(steps()).toBe(1);
    app.run('undo');
    expect(layout()).toEqual(before);
  });

  test('Tab with Shift puts a node between a branch and its parent node', () => {
    const leaf = addNode('leaf', 140, 220, child);
    press(child, TAB, shift);
    const added = graph.getSelectionCell()!;
    // The new node takes the child's place at 140, and the child moves one level of 80 down
    // together with the leaf below it.
    expect([added, child, leaf].map(({ geometry }) => geometry!.y)).toEqual([140, 220, 300]);
    expect(graph.trees!.getParentNode(child)).toBe(added);
    expect(graph.trees!.getParentNode(added)).toBe(root);
    app.run('undo');
    expect(graph.getSelectionCells()).toEqual([child]);
  });

  test('siblings make room for a new one together with what is below them', async () => {
    const next = addNode('next', 270, 140, root);
    const below = addNode('below', 270, 220, next);
    press(child, ENTER);
    // The new sibling takes 270, so both nodes move by one width and gap, 120 + 10, to 400. The
    // container then has to reach at least 400 + 120 = 520.
    expect([next, below].map(({ geometry }) => geometry!.x)).toEqual([400, 400]);
    expect(container.geometry!.width).toBeGreaterThanOrEqual(520);
    const added = graph.getSelectionCell()!;
    // Lets callbacks that are already queued as microtasks run before undo and redo, so that these
    // meet the state a user would meet.
    await Promise.resolve();
    for (const command of ['undo', 'redo']) app.run(command);
    expect(graph.getSelectionCells()).toEqual([added]);
  });

  test('a root, which has no node above it, gets children by Alt, Shift and an arrow', () => {
    // Key code 40 is the arrow down. The new node comes second because the root already has a
    // child.
    press(root, 40, { altKey: true, shiftKey: true });
    expect(graph.trees!.getChildNodes(root)).toEqual([child, graph.getSelectionCell()]);
  });

  test('arrows walk through the tree', () => {
    const next = addNode('next', 270, 140, root);
    // The codes 37, 38 and 39 are left, up and right. The second step to the left finds no sibling
    // and leaves the selection where it is; the last one starts at the root, which has no
    // siblings, and goes on to its child.
    const walk = [
      [39, next],
      [37, child],
      [37, child],
      [38, root],
      [39, child],
    ] as const;
    let cell = child;
    for (const [key, expected] of walk) {
      press(cell, key);
      cell = graph.getSelectionCell()!;
      expect(cell).toBe(expected);
    }
  });
});

test.each([
  ['downwards', edgeStyle, 'south'],
  ['to the right', 'edgeStyle=entityRelationEdgeStyle;curved=1;', 'east'],
  ['to the left', 'edgeStyle=entityRelationEdgeStyle;curved=1;', 'west'],
])('a tree that is typed and grows %s never covers its own nodes', (_name, style, direction) => {
  graph.removeCells([child]);
  // The last cell that is returned is the new node; the edge to it comes before.
  let cell = graph.connectVertex(root, direction, 0).at(-1)!;
  graph.model.setStyle(graph.trees!.getParentEdge(cell)!, style);
  // Tab, Enter, Enter with Shift, or on from the parent node
  for (const key of 'TEETTEEESPPTTEPSTEPPTETEPPPTTTESPPTEEPPSTE') {
    if (key === 'P') {
      const above = graph.trees!.getParentNode(cell)!;
      // Stops one level below the root, so that each key is pressed on a node that has a parent
      // node and Enter has something to hang a sibling from.
      if (above !== root) cell = above;
    } else {
      press(cell, key === 'T' ? TAB : ENTER, key === 'S' ? shift : {});
      cell = graph.getSelectionCell()!;
    }
    // Checked after every key and not only at the end, so a failure points to the step that caused
    // it, even if later steps would move the nodes apart again.
    expect(overlaps()).toEqual([]);
  }
});

test.each(['east', 'west'])(
  'a longer text in a node that grows to the %s leaves its neighbours where they are seen from it, and lines level',
  direction => {
    graph.removeCells([child]);
    const node = graph.connectVertex(root, direction, 0).at(-1)!;
    const leaf = graph.trees!.addChild(node).at(-1)!;
    graph.setCellStyles('autosize', '1', [node]);
    // The heights of all points of the lines at the node. If the node grew in height or moved
    // vertically, or a line got a bend, these would differ from those taken before.
    const getLineLevels = (): number[] =>
      graph.getTreeEdges(node).flatMap(edge => graph.view.getState(edge)!.absolutePoints!.map(point => point!.y));
    const levels = getLineLevels();
    graph.startEditingAtCell(node, null, 'A text that is much longer than the node was wide until now');
    // Compares the open text editor with the drawn root while the text is still being edited. It
    // may lie on either side of the root, which makes the check fit both directions.
    const [typed, above] = [graph.cellEditor.textarea!, graph.view.getState(root)!.shape!.node].map(element =>
      element.getBoundingClientRect(),
    );
    expect(typed.right < above.left || typed.left > above.right).toBe(true);
    graph.stopEditing(false);
    // Sorting from left to right gives root, node, leaf for east and leaf, node, root for west.
    // The node is in the middle either way, so the same two gaps of 40 can be checked.
    const row = [root, node, leaf].map(({ geometry }) => geometry!).sort((a, b) => a.x - b.x);
    expect(row[1].width).toBeGreaterThan(200);
    expect([1, 2].map(i => row[i].x - row[i - 1].x - row[i - 1].width)).toEqual([40, 40]);
    expect(getLineLevels()).toEqual(levels);
  },
);

test.each([0.55, 0.8, 1, 1.3])('a tree grows away from where its lines arrive, at a scale of %d', scale => {
  graph.view.setScale(scale);
  const [edge] = graph.getIncomingTreeEdges(child);
  const grow = (x: number, y: number): string => {
    // Fixes the end of the edge at a point of the child, given as a share of its width and height;
    // false stands for the target end.
    graph.setConnectionConstraint(edge, child, false, new qzConnectionConstraint(new qzPoint(x, y), false));
    return graph.trees!.getTreeDirection(child);
  };
  // A line that arrives at the top makes the tree grow down, and one from below makes it grow up.
  // At the two lower corners, the left or right side decides, not the bottom.
  expect([grow(0.5, 0), grow(0.5, 1), grow(0, 1), grow(1, 1)]).toEqual(['south', 'north', 'east', 'west']);
});

test('a root gets a shape on the side of the arrow, whatever hangs elsewhere', () => {
  const [added] = graph.connectVertex(root, 'east', 0).slice(-1);
  // To the right of the root: 140 + 120 + 40 = 300, at the root's own height, although its other
  // child hangs below.
  expect([added.geometry!.x, added.geometry!.y]).toEqual([300, 60]);
});

test('a container grows to the left without moving its tree on the canvas', () => {
  const [added] = graph.connectVertex(root, 'west', 0).slice(-1);
  const { x, width } = container.geometry!;
  expect(added.geometry!.x).toBeGreaterThanOrEqual(0);
  // The new node belongs at 140 - 40 - 120 = -20, left of the container's border. On the canvas,
  // the root stays at 100 + 140 = 240, the node lands at 100 - 20 = 80, and the right border stays
  // at 100 + 400 = 500; only the left border moves.
  expect([x + root.geometry!.x, x + added.geometry!.x, x + width]).toEqual([240, 80, 500]);
});

test('what lies below a chart makes way for new nodes', () => {
  const below = graph.insertVertex(null, null, '', 200, 440, 100, 40);
  // Nothing is selected at first, so the first round starts at the child. Each later one goes on
  // from the node just added, which makes a chain that runs out of the container at the bottom.
  for (let i = 0; i < 3; i++) press(graph.getSelectionCell() ?? child, TAB);
  const { y, height } = container.geometry!;
  expect(height).toBeGreaterThan(320);
  // The shape began 20 below the container, at 440 against 100 + 320, and keeps that distance.
  expect(below.geometry!.y).toBe(y + height + 20);
});

test('a container grows towards a node that gets another place in the panel', () => {
  // A copy is changed and then set through the model, so that the model reports a change. Writing
  // to the existing geometry would go unnoticed.
  const place = child.geometry!.clone();
  place.x = 500;
  graph.model.setGeometry(child, place);
  // The node's right side, 500 + 120, plus the border of 10.
  expect(container.geometry!.width).toBe(630);
});

describe('automatic layouts', () => {
  const run = (horizontal: boolean, selected: qzCell[]): void => {
    graph.setSelectionCells(selected);
    // Without animation, the cells are at their final places when the call returns, and the tests
    // can read them at once.
    app.ui.allowAnimation = false;
    app.ui.executeLayouts(
      graph.createLayouts([{ layout: 'qzCompactTreeLayout', config: { horizontal, allTrees: true } }]),
    );
  };

  test.each([
    ['without a selection', () => []],
    ['with the container selected', () => [container]],
    ['with the last node selected', () => [child]],
  ])('arrange the tree in its container %s', (_name, getSelected) => {
    // Written straight into the geometry, past the model, to put the child out of line without
    // setting off anything that reacts to changes.
    child.geometry!.x = 300;
    run(false, getSelected());
    expect(child.geometry!.x).toBe(root.geometry!.x);
  });

  test('fit the container to what is shown, which grows again for a branch that unfolds', () => {
    for (const label of 'abcd') addNode(label, 140, 220, child);
    graph.foldCells(true, false, [child]);
    run(false, []);
    // Only root and child are shown. The width is 10 + 120 + 10 = 140; the height is 20 for the
    // title, 10 for the border, 40 + 40 + 40 for two nodes and their gap, and 10 again, which
    // makes 160. Unfolding adds one level of 80.
    expect([container.geometry!.width, container.geometry!.height]).toEqual([140, 160]);
    graph.foldCells(false, false, [child]);
    expect(container.geometry!.height).toBe(240);
  });

  test('arrange a single branch, for which others make room', () => {
    const next = addNode('next', 270, 140, root);
    // All three start on the same spot. Side by side they need 3 * 120 + 2 * 10 = 380, which
    // reaches into the place of the node below the other branch.
    for (const label of 'abc') addNode(label, 140, 220, child);
    addNode('other', 270, 220, next);
    run(false, [child]);
    expect(overlaps()).toEqual([]);
    expect([child, next].map(({ geometry }) => geometry!.y - root.geometry!.y)).toEqual([80, 80]);
  });

  test('let a branch on the left grow to the left', () => {
    const node = graph.connectVertex(root, 'west', 0).at(-1)!;
    const leaf = graph.trees!.addChild(node).at(-1)!;
    run(true, [node]);
    const [left, middle] = [leaf, node].map(({ geometry }) => geometry!);
    expect([left.x + left.width + 40, left.y]).toEqual([middle.x, middle.y]);
  });
});

test('a container that is turned keeps its size', () => {
  addNode('far', 270, 60, root);
  graph.resizeCell(container, new qzRectangle(100, 100, 400, 200));
  graph.turnShapes([container]);
  // The sides differ, so a swap of width and height would show.
  expect([container.geometry!.width, container.geometry!.height]).toEqual([400, 200]);
});

test('a branch leaves the diagram with its lines, also where only its nodes are selected', () => {
  const leaf = addNode('leaf', 140, 220, child);
  const line = graph.trees!.getParentEdge(leaf)!;
  graph.setSelectionCell(child);
  app.run('selectDescendants');
  const selected = graph.getSelectionCells();
  expect(selected).toEqual([child, leaf]);
  // Exactly one edge: the line between the two selected nodes comes along, while the one from the
  // root, which isn't selected, stays out.
  expect(graph.encodeCells(selected)!.querySelectorAll('[edge="1"]')).toHaveLength(1);
  const drawn = [...drawPicture(graph, { cells: selected }).querySelectorAll('[data-cell-id]')];
  expect(drawn.map(element => element.getAttribute('data-cell-id'))).toContain(line.id);
});

test('folding hides what is below, and keeps branches folded that were', () => {
  const leaf = addNode('leaf', 140, 220, child);
  // A cell has a state in the view only while it is shown, so this looks at what is drawn and not
  // at flags in the model.
  const isShown = (): boolean[] => [child, leaf].map(cell => graph.view.getState(cell) !== null);
  graph.foldCells(true, false, [child]);
  graph.foldCells(true, false, [root]);
  expect(isShown()).toEqual([false, false]);
  graph.foldCells(false, false, [root]);
  expect(isShown()).toEqual([true, false]);
  // Adding a child to the node that is still folded has to unfold it, or the new node would be
  // hidden at once.
  press(child, TAB);
  expect(isShown()).toEqual([true, true]);
});

test('no tooltip covers what the icon for folding has just shown', () => {
  vi.useFakeTimers();
  graph.setTooltips(true);
  graph.setTooltipForCell(root, 'The one above');
  // Before the first tooltip there may be no element at all; the comparison then gives false,
  // which counts as not shown.
  const isShown = (): boolean => graph.tooltipHandler.div?.style.visibility === '';
  const { x, y } = graph.view.getState(root)!.control!.node.getBoundingClientRect();
  moveTo(x + 4, y + 4, { buttons: 0 });
  vi.advanceTimersByTime(600);
  expect(isShown()).toBe(true);
  // A drag over no distance is a click, here on the icon for folding, with the pointer where it
  // was. Waiting as long as before then shows that the tooltip doesn't come back.
  drag({ x: x + 4, y: y + 4 }, 0, 0);
  vi.advanceTimersByTime(600);
  expect([graph.isCellCollapsed(root), isShown()]).toEqual([true, false]);
  vi.useRealTimers();
});

test('a new shape below a folded one unfolds it, beside what was hidden, in charts without a container too', () => {
  const layer = graph.getDefaultParent();
  const [boss, person] = [0, 100].map(y => graph.insertVertex(layer, null, 'a', 600, y, 120, 40, 'treeFolding=1;'));
  graph.insertEdge(layer, null, '', boss, person);
  graph.foldCells(true, false, [boss]);
  const before = steps();
  const [, added] = graph.connectVertex(boss, 'south', 60);
  // Unfolding and adding belong to the same step, so one undo takes back both.
  expect([boss.collapsed, person.visible, steps()]).toEqual([false, true, before + 1]);
  // The shape that was hidden takes up 600 to 720 at the height of 100, which is 0 + 40 + 60. The
  // new one goes beside it, 20 further on, at 740.
  expect([added.geometry!.x, added.geometry!.y]).toEqual([740, 100]);
});

test('folding leaves steps of a flow that is only connected with the tree, and is undone with its node selected', () => {
  const flow = graph.insertVertex(null, null, 'flow', 600, 100, 300, 200, 'swimlane;');
  const [step, next] = [20, 160].map(x => graph.insertVertex(flow, null, 'step', x, 60, 100, 40));
  const link = graph.insertEdge(null, null, '', child, step);
  graph.insertEdge(flow, null, '', step, next);
  graph.setSelectionCell(root);
  graph.foldCells(true, false, [root]);
  expect([child, step, next].map(cell => cell.visible)).toEqual([false, true, true]);
  // With the child hidden, the line to the flow starts at the closest node above that is still
  // shown.
  expect(graph.view.getState(link)!.getVisibleTerminal(true)).toBe(root);
  app.run('undo');
  expect(graph.getSelectionCells()).toEqual([root]);
});

test('what came to the place of a folded branch makes room when that unfolds', () => {
  addNode('a', 140, 220, child);
  addNode('b', 270, 220, child);
  graph.foldCells(true, false, [child]);
  press(child, ENTER);
  press(graph.getSelectionCell()!, TAB);
  // The sibling was placed at 270, 140 and its child at 270, 220, exactly where the hidden "b"
  // lies. Hidden nodes don't hold their place; the conflict is solved only when they appear.
  expect(overlaps()).toHaveLength(1);
  graph.setSelectionCell(child);
  graph.foldCells(false, false, [child]);
  expect(overlaps()).toEqual([]);
  app.run('undo');
  expect(graph.getSelectionCells()).toEqual([child]);
});

test('lines to what a folded node hides lead to that node', () => {
  const leaf = addNode('leaf', 140, 220, child);
  const other = addNode('other', 270, 140, root);
  const link = graph.insertEdge(container, null, '', other, leaf);
  graph.foldCells(true, false, [child]);
  const getEnd = (): qzCell | null => graph.view.getState(link)!.getVisibleTerminal(false);
  expect(getEnd()).toBe(child);
  graph.foldCells(false, false, [child]);
  expect(getEnd()).toBe(leaf);
});

test.each([
  ['aligned', () => graph.alignCells('right', [child, root])],
  ['placed by numbers', () => graph.resizeCell(child, new qzRectangle(0, 0, 120, 40))],
  ['taken out of its container', () => graph.removeCellsFromParent([child])],
])('what a folded node hides stays beside it when it is %s', (_name, move) => {
  const leaf = addNode('leaf', 150, 220, child);
  // Moves the root away from the child's x of 140, so that aligning their right sides really moves
  // the child.
  root.geometry!.x = 200;
  graph.foldCells(true, false, [child]);
  const { x } = child.geometry!;
  move();
  // Makes sure that the child has moved at all; otherwise the check of the distances would pass
  // without testing anything.
  expect(child.geometry!.x).not.toBe(x);
  // The distance from before: 150 - 140 = 10 across and 220 - 140 = 80 down.
  expect([leaf.geometry!.x - child.geometry!.x, leaf.geometry!.y - child.geometry!.y]).toEqual([10, 80]);
  expect(leaf.parent).toBe(child.parent);
  app.run('undo');
  expect([leaf.geometry!.x, leaf.geometry!.y, leaf.parent]).toEqual([150, 220, container]);
});

test.each([
  ['a node', () => child],
  ['the edge to it', () => graph.trees!.getParentEdge(child)!],
])('deleting %s deletes what is below', (_name, getCell) => {
  const leaf = addNode('leaf', 140, 220, child);
  // A link back to the start must not keep the search going
  graph.insertEdge(container, null, '', leaf, child);
  app.ui.editor.undoManager.clear();
  graph.setSelectionCell(getCell());
  app.run('delete');
  // The children of the container include edges, so this also shows that no line is left over.
  expect(container.children).toEqual([root]);
  expect(steps()).toBe(1);
});

describe('copies', () => {
  test('of a node hang from the same parent node', () => {
    const [copy] = graph.duplicateCells([child, graph.trees!.getParentEdge(child)!]);
    expect(graph.trees!.getParentNode(copy)).toBe(root);
    expect(graph.getOutgoingTreeEdges(root)).toHaveLength(2);
  });

  test('of a branch hang together like the branch', () => {
    const leaf = addNode('leaf', 140, 220, child);
    const [node, end] = graph.duplicateCells([child, leaf]);
    // Only nodes are passed in. The copied leaf has to hang from the copied child and not from the
    // original, while the top of the copy hangs from the root.
    expect([node, end].map(cell => graph.trees!.getParentNode(cell))).toEqual([root, node]);
  });
});

describe('dropped on a node', () => {
  test('another node hangs from it, at the same place as before', () => {
    const next = addNode('next', 270, 140, root);
    const leaf = addNode('leaf', 140, 220, child);
    expect(graph.isValidDropTarget(next, [leaf])).toBe(true);
    graph.moveCells([leaf], 100, -70, false, next);
    // The offset alone would lead to 240, 150. The node snaps to the place of a child instead, one
    // level below the target at 270, 140, and stays in the container, because hanging from a node
    // is a matter of edges.
    expect([leaf.geometry!.x, leaf.geometry!.y, leaf.parent]).toEqual([270, 220, container]);
    expect(graph.trees!.getParentNode(leaf)).toBe(next);
  });

  test.each([true, false])('of another side, a branch turns over, and keeps off a wide node; folded: %s', isFolded => {
    const add = (value: string, x: number, width: number, parentNode: qzCell): qzCell => {
      const node = graph.insertVertex(container, null, value, x, 60, width, 40, nodeStyle);
      graph.insertEdge(container, null, '', parentNode, node, 'edgeStyle=entityRelationEdgeStyle;');
      return node;
    };
    const right = add('right', 320, 200, root);
    const left = add('left', -20, 120, root);
    const leaf = add('leaf', -180, 120, left);
    if (isFolded) graph.foldCells(true, false, [left]);
    // Distances instead of places, because a container that grows to the left shifts the positions
    // of all its nodes.
    const getSteps = (): number[] => [left.geometry!.x - right.geometry!.x, leaf.geometry!.x - left.geometry!.x];
    const [, step] = getSteps();
    graph.moveCells(isFolded ? [left] : graph.getSubtree(left), 300, 5, false, right);
    // The branch now starts 200 + 40 = 240 from the left side of the wide node. The leaf was 160
    // to the left of its parent node and is now 160 to the right. When folded, only the top node
    // is passed, and the hidden leaf has to follow and turn as well.
    expect(getSteps()).toEqual([240, -step]);
  });

  test('a dragged node is followed by the container, too', () => {
    const next = addNode('next', 270, 140, root);
    const leaf = addNode('leaf', 240, 220, child);
    const { left, top } = graph.container!.getBoundingClientRect();
    const { scrollLeft, scrollTop } = graph.container!;
    const [from, to] = [leaf, next].map(cell => {
      // Turns the centre of a node in the view into a point on the page, which mouse events need:
      // the element's corner is added and what is scrolled away is taken off.
      const state = graph.view.getState(cell)!;
      return { x: left + state.getCenterX() - scrollLeft, y: top + state.getCenterY() - scrollTop };
    });
    drag(from, to.x - from.x, to.y - from.y);
    expect(graph.trees!.getParentNode(leaf)).toBe(next);
    expect(container.geometry!.width).toBe(leaf.geometry!.x + leaf.geometry!.width + 10);
    app.run('undo');
    expect(graph.getSelectionCells()).toEqual([leaf]);
  });

  test('where others hang, they make room, and a folded node unfolds', () => {
    const next = addNode('next', 270, 140, root);
    const leaf = addNode('leaf', 140, 220, child);
    const other = addNode('other', 270, 220, next);
    graph.foldCells(true, false, [next]);
    graph.moveCells([leaf], 100, -70, false, next);
    expect([leaf, other].map(cell => graph.isCellVisible(cell))).toEqual([true, true]);
    expect(qzUtils.intersects(leaf.geometry!, other.geometry!)).toBe(false);
  });

  test('a node from above does not, since the tree would be a ring', () => {
    const leaf = addNode('leaf', 140, 220, child);
    expect(graph.isValidDropTarget(leaf, [child])).toBe(false);
  });

  test('a shape with a loose edge becomes its next child', () => {
    const node = graph.createVertex(null, null, 'new', 0, 40, 120, 40, nodeStyle);
    const edge = graph.createEdge(null, null, '', null, null, edgeStyle);
    // Connects the node as the target of the edge and leaves the source open, which the import
    // then fills with the node it is dropped on.
    node.insertEdge(edge, false);
    const [added] = graph.importCells([node, edge], 200, 200, child);
    // The place is that of a child, one level below 140, 140, and not the point 200, 200 of the
    // drop.
    expect([added.geometry!.x, added.geometry!.y, added.parent]).toEqual([140, 220, container]);
    expect(graph.trees!.getParentNode(added)).toBe(child);
    const [next] = graph.importCells([node, edge], 200, 200, added);
    // One more level down is 220 + 80 = 300. The container grows from 320 to 300 + 40 + 10 = 350
    // to hold it.
    expect([next.geometry!.y, container.geometry!.height]).toEqual([300, 350]);
  });
});
