/*
 * Runs the editor's commands by name in a test window and checks what they leave in the model, the
 * selection, the dialogs and the undo history. Every test starts with a new window from
 * beforeEach, and afterEach destroys it, so cells and history do not pass from one test to the
 * next. Most tests build cells with the window's helpers, select them, call run, and then read the
 * cells or the selection back. Many also call ui.undo, because which cells are selected after an
 * undo is itself a rule kept here. Where several changes must count as one undo step, they are
 * made inside a single transaction.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../../graph';
import { Editor } from '../Editor';
import { findMissingCommands } from '../findMissingCommands';
import { openWindow, type TestWindow } from '../openWindow.testing';

/**
 * Assigned anew before each test. It is still undefined while the tests are being registered, so
 * its members have to be taken out inside a test's body and not at the top level.
 */
let editorWindow: TestWindow;
beforeEach(() => {
  editorWindow = openWindow();
});
afterEach(() => editorWindow.ui.destroy());

/** What the parts of the program that are loaded after the editor bring along. */
const laterCommands = [
  ...['copyAsImage', 'editConnectionPoints', 'editData', 'editDiagram', 'editGeometry', 'findReplace', 'import'],
  ...['languageCode', 'layers', 'new', 'open', 'outline', 'tags'],
];

test('every key and every menu item has its command', () => {
  // The entries are compared with an empty list rather than counted, so that a failing run prints
  // the names that have no command.
  const missing = Object.entries(findMissingCommands(editorWindow.ui));
  expect(missing.filter(([name]) => !laterCommands.includes(name))).toEqual([]);
});

test('a command keeps its keys when it is replaced; keys that nobody understands or that are taken throw', () => {
  const { actions } = editorWindow.ui;
  // No keys are given here, so the Ctrl+S must come from the command that was registered as "save"
  // before.
  expect(actions.addAction('save', () => {}).shortcut).toBe('Ctrl+S');
  // Plug-ins pass null for what they leave open.
  expect(actions.addAction('mine', () => {}, null, null, 'Ctrl+M').isEnabled()).toBe(true);
  actions.define('save', { keys: 'F3' });
  // 114 is the key code of F3: the name of the key has been turned into the number that keyboard
  // events carry.
  expect(actions.getKeyBindings().find(({ action }) => action === 'save')?.code).toBe(114);
  // define accepts any keys; they are only parsed and compared when getKeyBindings is called. That
  // is why the expectation of a throw wraps that call and not this one.
  actions.define('save', { keys: 'Ctrl+F13' });
  expect(() => actions.getKeyBindings()).toThrow('Ctrl+F13');
  actions.define('save', { keys: 'Ctrl+Z' });
  // Ctrl+Z already belongs to undo. The message has to name both commands, so that whoever defined
  // the second one can find the first.
  expect(() => actions.getKeyBindings()).toThrow('"undo" and "save"');
});

test('cutting leaves what is locked, in one step', () => {
  const { graph, run, ui, addVertex } = editorWindow;
  const free = addVertex();
  // The helper takes the style, x, y and the label, in this order. The second shape is put at x =
  // 200, away from the first.
  const locked = addVertex('', 200);
  graph.setSelectionCell(locked);
  run('lockUnlock');
  expect(graph.isCellDeletable(locked)).toBe(false);
  graph.setSelectionCells([free, locked]);
  run('cut');
  expect([graph.model.contains(free), graph.model.contains(locked)]).toEqual([false, true]);
  // A single undo has to be enough to bring the shape back, which shows that the cut was recorded
  // as one step.
  ui.undo();
  expect(graph.model.contains(free)).toBe(true);
});

test('a group that was locked with what it holds is unlocked as a whole', () => {
  const { graph, run, addVertex } = editorWindow;
  const parts = [addVertex(), addVertex('', 200)];
  const group = graph.groupCells(null, 0, parts)!;
  // All three cells are selected, so each gets a lock of its own. Below only the group is
  // selected, and unlocking it has to reach the locks of its parts as well.
  graph.setSelectionCells([group, ...parts]);
  run('lockUnlock');
  graph.setSelectionCell(group);
  run('lockUnlock');
  expect([group, ...parts].map(cell => graph.isCellMovable(cell))).toEqual([true, true, true]);
});

test('everything is selected on all layers that are shown and not locked, or in the group that is entered', () => {
  const { graph, run, addVertex } = editorWindow;
  const { model } = graph;
  const [group, other] = [addVertex(), addVertex('', 200)];
  const child = graph.insertVertex(group, null, '', 0, 0, 20, 20);
  // Layers are direct children of the model's root. Each entry pairs a layer with the one shape on
  // it, so index 0 is the layer and index 1 the shape.
  const [open, locked, hidden] = ['', 'locked=1', ''].map(style => {
    const layer = new qzCell(null, null, style);
    model.add(model.getRoot(), layer);
    return [layer, graph.insertVertex(layer, null, '', 0, 0, 20, 20)];
  });
  expect(graph.isCellLocked(locked[0])).toBe(true);
  model.setVisible(hidden[0], false);
  run('selectAll');
  // The child is left out because it lies inside a group, and the shapes of the locked and the
  // hidden layer are left out with their layers. The order is that of the layers and of the cells
  // in them.
  expect(graph.getSelectionCells()).toEqual([group, other, open[1]]);
  run('selectEdges');
  // There are no edges at all, so the command must empty the selection instead of leaving the
  // former one.
  expect(graph.getSelectionCells()).toEqual([]);
  // Entering a group narrows the scope of the select commands to what it holds, so only the child
  // is found now.
  graph.enterGroup(group);
  run('selectVertices');
  expect(graph.getSelectionCells()).toEqual([child]);
});

test('keys are for the shape that an undo has brought back, not for its lines', () => {
  const { graph, ui, run, addVertex, addEdge } = editorWindow;
  const cell = addVertex();
  addEdge(cell, addVertex('', 200));
  graph.setSelectionCell(cell);
  // The second round works on the selection that the first undo has left. If that undo selected
  // the line too, deleteAll would start from the wrong cells.
  for (const command of ['delete', 'deleteAll']) {
    run(command);
    ui.undo();
    expect(graph.getSelectionCells()).toEqual([cell]);
  }
});

test('deleting texts where there are none leaves nothing to undo', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  const table = graph.addCell(graph.createTable(1, 2, 60, 30));
  const { history } = ui.editor.undoManager;
  // The cell of a table stands here with the plain command: deleting it is treated as deleting its
  // text, and a new table has none.
  for (const [command, cell] of [
    ['deleteLabels', addVertex()],
    ['delete', table.children![0].children![0]],
  ] as const) {
    // Read before the cell is selected, so the comparison also shows that selecting adds no step
    // to the history.
    const before = history.length;
    graph.setSelectionCell(cell);
    run(command);
    // The name of the command is compared along with the length only so that a failure tells which
    // of the two rounds it was.
    expect([command, history.length]).toEqual([command, before]);
  }
});

test('undo selects what was changed, not the container that had grown with it', () => {
  const { graph, ui, addVertex } = editorWindow;
  const container = addVertex('swimlane;');
  const child = graph.insertVertex(container, null, '', 0, 30, 20, 20);
  // Both changes form one step, so the undo finds two changed cells and has to choose. The
  // container merely got another size, whereas the child got another value.
  transaction(graph.model, () => {
    graph.model.setValue(child, 'longer');
    graph.resizeCell(container, new qzRectangle(0, 0, 900, 900));
  });
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([child]);
  // The harder case: now both cells differ in their geometry alone, so the kind of change does not
  // tell them apart. The child was moved and the container around it resized, and again only the
  // child counts.
  transaction(graph.model, () => {
    graph.moveCells([child], 100, 0);
    graph.resizeCell(container, new qzRectangle(0, 0, 900, 900));
  });
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([child]);
});

test('undoing the turn of a group selects the group, so that another angle can be tried', () => {
  const { graph, ui, addVertex } = editorWindow;
  const group = graph.groupCells(null, 0, [addVertex(), addVertex('', 200)])!;
  graph.setSelectionCell(group);
  graph.turnCellsTo([group], 30);
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([group]);
});

test('undoing an addition selects what was selected before, not the container that had grown for it', async () => {
  const { graph, ui, addVertex } = editorWindow;
  const container = addVertex('swimlane;');
  const child = graph.insertVertex(container, null, '', 0, 30, 20, 20);
  graph.setSelectionCell(child);
  // transaction hands back what its callback returns, here the new vertex.
  const added = transaction(graph.model, () => {
    graph.resizeCell(container, new qzRectangle(0, 0, 900, 900));
    return graph.insertVertex(container, null, '', 0, 800, 20, 20);
  });
  graph.setSelectionCell(added);
  // Lets queued microtasks run before the undo, so that work put off until the end of the current
  // code is done, as it would be between two actions of a user.
  await Promise.resolve();
  ui.undo();
  // The added vertex is gone after the undo and cannot be selected. The container has changed too,
  // by getting its old size back, but the earlier selection goes before it.
  expect(graph.getSelectionCells()).toEqual([child]);
});

test('undo leads back to the cell by which a row was deleted or moved, not to the rows that had made way', async () => {
  const { graph, ui } = editorWindow;
  const table = graph.addCell(graph.createTable(3, 2));
  // Takes the first cell of the first row and the first cell of the second row; the third row is
  // there to make way as well.
  const [[cell], [next]] = table.children!.map(row => row.children!);
  graph.setSelectionCell(cell);
  graph.deleteTableRow(cell);
  // Stands for the selection moving on to the next row after the deletion. The undo must return to
  // the cell that was selected before, not stay with this one.
  graph.setSelectionCell(next);
  await Promise.resolve();
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([cell]);
  // What is moved is the whole row, into another table, while the selection is still the one cell
  // that the undo has just restored. The second undo has to come back to that cell and not to its
  // row.
  graph.moveCells([cell.parent!], 0, 0, false, graph.addCell(graph.createTable(1, 2)));
  await Promise.resolve();
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([cell]);
});

test('cells that were merged are selected together again once undo has parted them', async () => {
  const { graph, ui, run } = editorWindow;
  // slice copies the list, so the expectation does not depend on the array that the row itself
  // works with while its cells are merged.
  const cells = graph.addCell(graph.createTable(1, 2)).children![0].children!.slice();
  graph.setSelectionCells(cells);
  run('mergeCells');
  await Promise.resolve();
  expect(graph.getSelectionCount()).toBe(1);
  ui.undo();
  expect(graph.getSelectionCells()).toEqual(cells);
});

test('shapes that undo has selected, and that were deleted then, come back without their lines', () => {
  const { graph, ui, run, addVertex, addEdge } = editorWindow;
  const shapes = [addVertex(), addVertex('', 200)];
  addEdge(shapes[0], shapes[1]);
  graph.moveCells(shapes, 10, 10);
  // No test code selects the shapes. The undo of the move does it, and the delete that follows
  // acts on exactly that selection, so the second undo must restore a selection that was made by
  // the first.
  ui.undo();
  run('delete');
  ui.undo();
  expect(graph.getSelectionCells()).toEqual(shapes);
});

test('undo selects what was changed, not the rows that had made room for it', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  // A vertical stack whose layout arranges the rows and adapts the list to them. One command on a
  // row therefore changes the geometry of its neighbours and of the list in the same step.
  const list = addVertex('swimlane;startSize=20;childLayout=stackLayout;horizontalStack=0;resizeParent=1');
  const rows = [0, 1, 2].map(() => graph.insertVertex(list, null, '', 0, 0, 100, 20));
  graph.setSelectionCell(rows[0]);
  // The two rows that remain move up when the first one goes, and back down with the undo. They
  // are changed cells too, but only the row that was deleted may be selected.
  run('delete');
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([rows[0]]);
  graph.setSelectionCell(list);
  // Now the other way round: the list is what the user resizes, and the rows follow its width, so
  // the undo has to select the list and none of its rows.
  graph.resizeCell(list, new qzRectangle(0, 0, 200, 80));
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([list]);
});

test('undoing an arrangement selects the classes that it had moved, not only their lines', () => {
  const { graph, ui, addVertex, addEdge } = editorWindow;
  const classes = [0, 300].map(x => addVertex('swimlane;startSize=20;childLayout=stackLayout;', x));
  for (const one of classes) graph.insertVertex(one, null, '', 0, 0, 100, 20);
  const line = addEdge(classes[0], classes[1]);
  transaction(graph.model, () => {
    graph.moveCells(classes, 50, 90);
    graph.setCellStyles('curved', 1, [line]);
  });
  ui.undo();
  // The line is expected as well, since its style was changed on its own account and not as a
  // consequence of the move. The rows inside the classes are not.
  expect(graph.getSelectionCells()).toEqual([...classes, line]);
});

test('undo selects what was moved, not the lines whose fixed points had followed it', () => {
  const { graph, ui, addVertex, addEdge } = editorWindow;
  const shape = addVertex();
  // The line leaves the shape at a fixed point: exitY=0 is the top edge, and exitDy=20 puts the
  // point 20 below it.
  const line = addEdge(shape, addVertex('', 200), 'exitX=1;exitY=0;exitDy=20;');
  graph.setSelectionCell(shape);
  transaction(graph.model, () => {
    graph.moveCells([shape], 0, 10);
    // The shape goes down by 10 and the offset shrinks from 20 to 10, so the point stays at the
    // same height. Such a style change only follows the move, unlike the curved style in the test
    // of the arrangement, and must not get the line selected.
    graph.setCellStyles('exitDy', 10, [line]);
  });
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([shape]);
});

test('undo selects what was moved to another lane and within it, not the lines that had followed', () => {
  const { graph, ui, addVertex } = editorWindow;
  const lanes = [addVertex('swimlane;'), addVertex('swimlane;', 300)];
  const steps = lanes.map(lane => graph.insertVertex(lane, null, '', 10, 40, 20, 20));
  // This line joins the step that will leave the first lane with one that stays there, so the move
  // affects the line without it being among the moved cells.
  graph.insertEdge(lanes[0], null, '', steps[0], graph.insertVertex(lanes[0], null, '', 10, 80, 20, 20));
  graph.setSelectionCells(steps);
  // Only the first step changes its parent; the second is in the target lane already and merely
  // gets another place. Both kinds of move have to lead to the same selection.
  graph.moveCells(steps, 20, 0, false, lanes[1]);
  ui.undo();
  expect(graph.getSelectionCells()).toEqual(steps);
});

test('undoing the removal of a lane selects the lane, not the lines that had lost their step in it', () => {
  const { graph, ui, run, addVertex, addEdge } = editorWindow;
  const lane = addVertex('swimlane;');
  // The line runs from a step inside the lane to a shape outside, so it loses one end when the
  // lane is removed with its contents, and the undo gives it back.
  addEdge(graph.insertVertex(lane, null, '', 10, 40, 20, 20), addVertex('', 300));
  graph.setSelectionCell(lane);
  run('delete');
  ui.undo();
  expect(graph.getSelectionCells()).toEqual([lane]);
});

test('zooming keeps selected cells in view', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex('', 0, 0);
  graph.setSelectionCell(cell);
  graph.scrollCellToVisible(cell);
  for (let i = 0; i < 6; i++) run('zoomIn');
  // The state of the view holds the place after scaling and translation, in the same units as the
  // scroll offsets. Subtracting those gives the place within the visible part of the container,
  // which must lie between 0 and the client size.
  const { x, y } = graph.view.getState(cell)!;
  const { scrollLeft, scrollTop, clientWidth, clientHeight } = graph.container!;
  expect([x - scrollLeft, y - scrollTop].every(place => place >= 0)).toBe(true);
  expect([x - scrollLeft < clientWidth, y - scrollTop < clientHeight]).toEqual([true, true]);
});

test('locked cells keep their label, their style and their size', () => {
  const { graph, run, ui, addVertex } = editorWindow;
  const free = addVertex();
  const locked = addVertex('locked=1;editable=0', 200, 0, 'text');
  // A mixed selection: the commands must still work on the free cell, so that the locked one is
  // passed over and does not block the others.
  graph.setSelectionCells([locked, free]);
  for (const command of ['dashed', 'toggleRounded', 'wordWrap', 'autosize']) run(command);
  expect(free.style).toContain('dashed=1');
  // The style string is compared as a whole, so that even an added key would show; 100 is the
  // width the cell had from the start.
  expect([locked.style, locked.geometry!.width]).toEqual(['locked=1;editable=0', 100]);
  // 120 is the character code of "x". A typed letter would otherwise open the label for editing,
  // but the selected locked cell must not let that happen.
  ui.onKeyPress(new KeyboardEvent('keypress', { key: 'x', charCode: 120 }));
  expect(graph.isEditing()).toBe(false);
});

test('a shape whose label wraps is fitted to it in height, wider for a long word and narrower for a short label', () => {
  const { graph, run, addVertex } = editorWindow;
  // All three begin with the same size and differ only in their labels, so the differences after
  // the command come from the text alone.
  const [long, short, word] = ['Many words that wrap in the shape', 'a', 'a Sesquipedalianism'].map(label => {
    const cell = addVertex('html=1;whiteSpace=wrap', 0, 0, 'text');
    graph.cellLabelChanged(cell, label);
    return cell;
  });
  graph.setSelectionCells([long, short, word]);
  run('autosize');
  // The long text can wrap between its words, so it keeps its width and grows in height.
  expect(long.geometry!.width).toBe(100);
  expect(word.geometry!.width).toBeGreaterThan(100);
  // A word that cannot be broken widens the shape, but no further than that word needs, so the
  // result stays below the preferred size of the cell.
  expect(word.geometry!.width).toBeLessThan(graph.getPreferredSizeForCell(word)!.width);
  expect(long.geometry!.height).toBeGreaterThan(short.geometry!.height);
  expect(short.geometry!.width).toBeLessThan(100);
});

test('typing on a selected table goes into its first cell, but replaces no text there', () => {
  const { graph, ui } = editorWindow;
  const [table] = graph.importCells([graph.createTable(2, 2)]);
  const first = table.children![0].children![0];
  const type = (): void => ui.onKeyPress(new KeyboardEvent('keypress', { key: 'x', charCode: 120 }));
  graph.setSelectionCell(table);
  type();
  // Ending the edit stores the typed letter in the label. The second round depends on it, because
  // the first cell now holds a text.
  graph.stopEditing();
  expect(graph.getLabel(first)).toBe('x');
  graph.setSelectionCell(table);
  type();
  // With "x" already in the first cell, typing on the table must not even open the editor, since
  // the new letter would take the place of the old text.
  expect(graph.isEditing()).toBe(false);
});

test('cells, rows and lanes can only be turned with their table or pool', () => {
  const { graph, run, addVertex } = editorWindow;
  const pool = addVertex('swimlane;childLayout=stackLayout;horizontalStack=0');
  const lane = graph.insertVertex(pool, null, '', 0, 0, 60, 60, 'swimlane;startSize=20;');
  const [table] = graph.importCells([graph.createTable(2, 2)]);
  const [row] = table.children!;
  // A lane of a pool, a row and a single cell of a table: the three kinds of parts whose place is
  // ruled by what contains them.
  const cells = [lane, row, table.children![1].children![0]];
  graph.setSelectionCells(cells);
  run('turn');
  expect(cells.map(cell => graph.getCellRotation(cell))).toEqual([0, 0, 0]);
  graph.setSelectionCell(pool);
  run('turn');
  // The lane was not selected this time. It reports 90 because the pool around it was turned from
  // 0 to 90.
  expect(graph.getCellRotation(lane)).toBe(90);
});

test('what leaves everything in its place is no step', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  const stack = addVertex('childLayout=stackLayout;horizontalStack=0');
  const cells = [1, 2].map(() => graph.insertVertex(stack, null, '', 0, 0, 60, 30));
  const { undoManager } = ui.editor;
  // The history is not empty at this point, since adding the cells was recorded too, so the test
  // counts from here.
  const steps = undoManager.history.length;
  // The layout of the stack puts the cell back where it was, so the move by 3 and 4 has no effect
  // in the end and must not be recorded.
  graph.moveCells([cells[0]], 3, 4);
  graph.setSelectionCell(stack);
  run('snapToGrid');
  run('copySize');
  // The stack takes over its own size, which is a change without a difference.
  run('pasteSize');
  expect(undoManager.history).toHaveLength(steps);
  // The counterpart: a move that does have an effect adds exactly one step, which shows that the
  // history was still recording.
  graph.moveCells([stack], 30, 0);
  expect(undoManager.history).toHaveLength(steps + 1);
});

test('a turned group takes over a size with what it holds, and begins where it was seen to', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  const group = addVertex('container=1;rotation=90;');
  // Written straight into the geometry, past the model, to set up the starting position without a
  // step or a layout.
  Object.assign(group.geometry!, { x: 100, y: 100, width: 100, height: 20 });
  const part = graph.insertVertex(group, null, '', 0, 0, 100, 20, 'rotation=90;');
  ui.copiedSize = new qzRectangle(0, 0, 200, 20);
  graph.setSelectionCell(group);
  run('pasteSize');
  // Both hang down from 60 to 260
  expect(group.geometry).toMatchObject({ x: 50, y: 150, width: 200, height: 20 });
  expect(part.geometry).toMatchObject({ x: 0, y: 0, width: 200, height: 20 });
});

test('a line has no size that shapes could take over', () => {
  const { graph, ui, run, addVertex, addEdge } = editorWindow;
  const shape = addVertex();
  // Cleared first, so that any size the command might store for the line would show.
  ui.copiedSize = null;
  graph.setSelectionCell(addEdge(shape, addVertex('', 200)));
  run('copySize');
  expect(ui.copiedSize).toBeNull();
});

test('a link that is confirmed without a change is no step', () => {
  const { graph, ui, addVertex } = editorWindow;
  const cell = addVertex();
  const { history } = ui.editor.undoManager;
  const steps = history.length;
  // The cell has no link yet, so taking it away changes nothing. Below, the first "a" is a real
  // change and the second is not, which makes one step out of three calls.
  graph.setLinkForCell(cell, null);
  expect(history).toHaveLength(steps);
  graph.setLinkForCell(cell, 'a');
  graph.setLinkForCell(cell, 'a');
  expect(history).toHaveLength(steps + 1);
});

test('deleting takes edges or only labels when it is asked to', () => {
  const { graph, run, addVertex, addEdge } = editorWindow;
  const [a, b] = [addVertex('', 0, 0, 'text'), addVertex('', 200)];
  const edge = addEdge(a, b);
  graph.setSelectionCell(a);
  // With Shift held, the command empties the label and leaves the shape where it is.
  run('delete', new KeyboardEvent('keydown', { shiftKey: true }));
  expect([graph.model.contains(a), graph.convertValueToString(a)]).toEqual([true, '']);
  // Without a key the shape goes, but the edge stays in the model without it. That edge is still
  // tied to the other shape, which the Ctrl case below relies on.
  run('delete');
  expect([graph.model.contains(a), graph.model.contains(edge)]).toEqual([false, true]);
  graph.setSelectionCell(b);
  run('delete', new KeyboardEvent('keydown', { ctrlKey: true }));
  expect([graph.model.contains(b), graph.model.contains(edge)]).toEqual([false, false]);
});

test('cells are pasted where the context menu was opened, a single edge with its beginning', () => {
  // The internal clipboard is used, so the pasted cells can be read right after run without
  // waiting for the browser.
  Editor.enableNativeCipboard = false;
  const { graph, run, addVertex } = editorWindow;
  const { popupMenuHandler, view } = graph;
  const { translate } = view;
  // The trigger is given in the coordinates of the view, so its translation is added here and has
  // to be taken off again when pasting. What remains is (203, 148), which is rounded to the grid:
  // (200, 150).
  popupMenuHandler.triggerX = translate.x + 203;
  popupMenuHandler.triggerY = translate.y + 148;
  const cell = addVertex('', 30, 40);
  graph.setSelectionCell(cell);
  run('copy');
  run('pasteHere');
  expect(graph.getSelectionCell()!.getGeometry()).toMatchObject({ x: 200, y: 150 });

  const edge = graph.insertEdge(null, null, '', null, null);
  // The geometry is changed as a clone and then handed to the model, so that the model sees the
  // old and the new one as different objects.
  const geometry = edge.getGeometry()!.clone();
  geometry.setTerminalPoint(new qzPoint(50, 90), true);
  geometry.setTerminalPoint(new qzPoint(10, 20), false);
  graph.model.setGeometry(edge, geometry);
  graph.setSelectionCell(edge);
  run('copy');
  run('pasteHere');
  // The beginning at (50, 90) has to land on the point, although the end at (10, 20) is the upper
  // left corner of the edge. Placing that corner instead would put the beginning at (240, 220).
  expect(graph.getSelectionCell()!.getGeometry()!.sourcePoint).toMatchObject({ x: 200, y: 150 });
});

test.each([
  [undefined, 'kept'],
  [new KeyboardEvent('keydown', { shiftKey: true }), 'copied'],
])('copied data keeps the label unless Shift is held', (event, label) => {
  const { graph, run, addVertex } = editorWindow;
  const source = addVertex('', 0, 0, 'copied');
  graph.setAttributeForCell(source, 'owner', 'Anna');
  const target = addVertex('', 200, 0, 'kept');
  graph.setSelectionCell(source);
  run('copyData');
  graph.setSelectionCell(target);
  run('pasteData', event);
  // The attribute is taken over in both cases; the event decides only about the label.
  expect([target.getAttribute('owner'), graph.convertValueToString(target)]).toEqual(['Anna', label]);
});

test('a pasted style replaces what the source does not have', () => {
  const { graph, run, addVertex } = editorWindow;
  const source = addVertex('fillColor=#ff0000;');
  const target = addVertex('dashed=1;shape=ellipse;', 200);
  graph.setSelectionCell(source);
  run('copyStyle');
  graph.setSelectionCell(target);
  run('pasteStyle');
  const { fillColor, dashed, shape } = graph.getCellStyle(target);
  // dashed disappears because the source has no such key: pasting also removes and does not just
  // add. The shape is not part of what is pasted, so the ellipse remains.
  expect([fillColor, dashed, shape]).toEqual(['#ff0000', undefined, 'ellipse']);
});

test('a pasted style leaves labels beside icons, lines in sight and their corners sharp', () => {
  const { graph, run, addVertex, addEdge } = editorWindow;
  const source = addVertex('fillColor=none;strokeColor=none;');
  const icon = addVertex('verticalLabelPosition=bottom;verticalAlign=top;strokeColor=#00ff00;', 200);
  const line = addEdge(source, icon, 'rounded=0;strokeColor=#00ff00;');
  graph.setSelectionCell(source);
  run('copyStyle');
  graph.setSelectionCells([icon, line]);
  run('pasteStyle');
  // The key strokeColor is replaced where it stood, and fillColor comes after it.
  // verticalAlign=top survives because it belongs to the label below the icon.
  expect(icon.style).toMatch(/verticalAlign=top;strokeColor=none;.*fillColor=none/);
  // Taking over strokeColor=none would make the line invisible, so it keeps its own colour.
  expect(graph.getCellStyle(line)).toMatchObject({ rounded: 0, strokeColor: '#00ff00' });

  const box = addVertex('', 400);
  graph.setSelectionCell(icon);
  run('copyStyle');
  graph.setSelectionCell(box);
  run('pasteStyle');
  // The other direction: the icon's verticalAlign=top only makes sense with a label outside the
  // shape, so it is not passed on to a box that has its label inside.
  expect(graph.getCellStyle(box).verticalAlign).toBe('middle');
});

test('a pasted style puts texts where they stand in the copied box, but not outside of their shapes', () => {
  const { graph, run, addVertex, addEdge } = editorWindow;
  const source = addVertex('align=left;verticalAlign=top;spacingLeft=12;strokeColor=none;');
  const box = addVertex('spacingRight=9;', 200);
  const decision = addVertex('rhombus;perimeter=rhombusPerimeter;', 400);
  const bracket = addVertex('shape=curlyBracket;strokeColor=#00ff00;', 600);
  const icon = addVertex('ellipse;fillColor=strokeColor;strokeColor=#00ff00;', 800);
  const line = addEdge(source, box, 'align=right;');
  graph.setSelectionCell(source);
  run('copyStyle');
  graph.setSelectionCells([box, decision, bracket, icon, line]);
  run('pasteStyle');
  // Reads the computed style and not the string. There a colour of "none" shows up as undefined,
  // just like a key that is not set.
  const read = (cell: qzCell): unknown[] => {
    const { align, spacingLeft, spacingRight, strokeColor } = graph.getCellStyle(cell);
    return [align, spacingLeft, spacingRight, strokeColor];
  };
  // The box takes over the alignment with its spacing and loses its own spacingRight. In the
  // rhombus a text at the left would stick out, so it stays centred, and the line keeps the
  // alignment it had.
  expect([box, decision, line].map(cell => read(cell).slice(0, 3))).toEqual([
    ['left', 12, undefined],
    ['center', undefined, undefined],
    ['right', undefined, undefined],
  ]);
  // These are drawn in the colour of their line alone.
  expect([box, bracket, icon].map(cell => read(cell)[3])).toEqual([undefined, '#00ff00', '#00ff00']);
});

test('one cell becomes a container, several a group, and both are taken apart', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  const cells = [addVertex(), addVertex('', 200)];
  graph.setSelectionCell(cells[0]);
  run('group');
  expect(graph.isContainer(cells[0])).toBe(true);
  run('ungroup');
  expect(graph.isContainer(cells[0])).toBe(false);

  // The second shape gives way to a table, so the group is built from cells of different kinds.
  cells[1] = graph.addCell(graph.createTable(2, 2));
  graph.setSelectionCells(cells);
  expect(ui.actions.get('group')!.isEnabled()).toBe(true);
  run('group');
  const group = graph.getSelectionCell()!;
  expect(cells.map(cell => cell.getParent())).toEqual([group, group]);
  run('ungroup');
  expect(graph.model.contains(group)).toBe(false);
  // A cell that is not one of the two would show as -1. The result demands that both are selected
  // and in their old order.
  expect(graph.getSelectionCells().map(cell => cells.indexOf(cell))).toEqual([0, 1]);
});

test('lanes with steps are not taken apart, those that hold lanes are', () => {
  const { graph, ui, addVertex } = editorWindow;
  const pool = addVertex('swimlane;childLayout=stackLayout;horizontalStack=0;');
  const [lane, divided] = [1, 2].map(() => graph.insertVertex(pool, null, '', 0, 0, 100, 100, 'swimlane;'));
  graph.insertVertex(lane, null, 'step', 20, 40, 40, 20);
  graph.insertVertex(divided, null, '', 0, 0, 100, 50, 'swimlane;');
  // Whether a command is enabled follows from the selection, so each cell has to be selected
  // before the question is asked.
  const canUngroup = (cell: qzCell): boolean => {
    graph.setSelectionCell(cell);
    return ui.actions.get('ungroup')!.isEnabled();
  };
  // The lane with a plain step is refused. The divided lane holds another lane, and the pool holds
  // lanes, so both may be taken apart.
  expect([lane, divided, pool].map(canUngroup)).toEqual([false, true, true]);
});

test('plain labels turn into markup and back without a change of their text', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex('', 0, 0, 'a<b\nc');
  graph.setSelectionCell(cell);
  run('formattedText');
  // The sign "<" has to be escaped, or it would be read as the start of a tag, and the line break
  // becomes an element. The pattern allows for the ways in which a br can be written.
  expect(graph.convertValueToString(cell)).toMatch(/^a&lt;b<br\s*\/?>c$/);
  expect(Number(graph.getCellStyle(cell).html)).toBe(1);
  run('formattedText');
  // The way back removes the html key altogether instead of setting it to 0, so the style ends up
  // as it began.
  expect([graph.convertValueToString(cell), graph.getCellStyle(cell).html]).toEqual(['a<b\nc', undefined]);
});

test('what formats a plain label as a whole, or the paper behind it, leaves it open: the next letter would replace its text', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex();
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.textContent = 'new';
  for (const name of ['bold', 'wordWrap', 'formattedText', 'pageView']) {
    run(name);
    // Each command has to store the typed text in the cell and still leave the editor open. The
    // rounds build on one another, since nothing starts the editing again.
    expect([name, cell.value, graph.isEditing(cell)]).toEqual([name, 'new', true]);
  }
});

test.each(['duplicate', 'selectEdges', 'selectNone'])('%s is not about a label: typing ends there', name => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex();
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.textContent = 'new';
  run(name);
  expect(graph.isEditing()).toBe(false);
  // The typed text must be stored before the command does its work: a duplicate made earlier would
  // still have the old label. For the other two commands the selection may be empty, and then only
  // the cell itself is checked.
  expect([cell, ...graph.getSelectionCells()].every(({ value }) => value === 'new')).toBe(true);
});

test('bold for a whole cell takes the markup inside its label away', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex('html=1;fontStyle=1;', 0, 0, 'a <b>b <b><i>c</i></b></b>');
  graph.setSelectionCell(cell);
  run('bold');
  expect(graph.convertValueToString(cell)).not.toContain('<b>');
  expect(graph.convertValueToString(cell)).toContain('<i>c</i>');
  // The 1 in fontStyle stood for bold. The command switches it off for the whole cell, and b
  // elements left in the label would keep parts of it bold.
  expect(Number(graph.getCellStyle(cell).fontStyle)).toBe(0);
});

test('waypoints come and go with the context menu, and all go with their shape selected', () => {
  const { graph, run, addVertex, addEdge } = editorWindow;
  const source = addVertex();
  const edge = addEdge(source, addVertex('', 400));
  graph.setSelectionCell(edge);
  const { translate } = graph.view;
  graph.popupMenuHandler.triggerX = translate.x + 250;
  graph.popupMenuHandler.triggerY = translate.y + 120;
  run('addWaypoint');
  expect(edge.getGeometry()!.points).toMatchObject([{ x: 250, y: 120 }]);
  run('removeWaypoint');
  expect(edge.getGeometry()!.points).toHaveLength(1);
  // With a shape selected, the command works on the edges that are connected to it.
  graph.setSelectionCell(source);
  run('clearWaypoints');
  expect(edge.getGeometry()!.points ?? []).toHaveLength(0);
});

test('what the user types never adds keys to a style', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex();
  graph.setSelectionCell(cell);
  run('rotation');
  // The form is kept in a variable, because a refused answer leaves it open for the next one and
  // it is still asked for its invalid field after the last answer was accepted.
  const form = document.querySelector<HTMLFormElement>('.geFilenameDialog')!;
  for (const [answer, rotation] of [
    ['45;shape=image', undefined],
    ['abc', undefined],
    ['12,5', 12.5],
  ] as const) {
    form.querySelector('input')!.value = answer;
    form.requestSubmit();
    expect(form.querySelector('.geInvalid') !== null).toBe(rotation === undefined);
    const style = graph.getCellStyle(cell);
    // The first answer tries to bring in a shape after a semicolon. The shape is therefore
    // compared with that of the default style, which a cell without a shape of its own has. The
    // comma in "12,5" is taken as a decimal point.
    expect([style.rotation && Number(style.rotation), style.shape]).toEqual([rotation, graph.getCellStyle(null).shape]);
  }
});

test('the style of several cells is edited as far as they share it', () => {
  const { graph, run, addVertex } = editorWindow;
  const cells = ['rhombus;html=1;fillColor=#ff0000;', 'html=1;dashed=1;fillColor=#00ff00;'].map(style =>
    addVertex(style),
  );
  graph.setSelectionCells(cells);
  run('editStyle');
  const input = document.querySelector<HTMLTextAreaElement>('.geDialog textarea')!;
  // Only html=1 occurs in both styles with the same value. The rhombus and dashed belong to one
  // cell each, and the fill colours differ.
  expect(input.value).toBe('html=1;');
  input.value = 'rounded=1;\nfillColor=#0000ff';
  document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();
  // The edited text takes the place of the shared part, so html=1 is gone. What a cell had for
  // itself stays, except for the fill colour, which the text now sets for both.
  expect(cells.map(cell => cell.style)).toEqual([
    'rhombus;rounded=1;fillColor=#0000ff;',
    'rounded=1;fillColor=#0000ff;dashed=1;',
  ]);
});

test('dialogs leave what others change meanwhile, unless the user has changed the same', () => {
  const { graph, run, addVertex } = editorWindow;
  const cell = addVertex();
  cell.style = 'rounded=1;fillColor=#ff0000;';
  graph.setSelectionCell(cell);
  // Makes a change while the dialog is open and then confirms the dialog, as if somebody else had
  // been working on the same cell.
  const applyAfter = (change: () => void): void => {
    change();
    document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();
  };
  run('editStyle');
  document.querySelector<HTMLTextAreaElement>('.geDialog textarea')!.value = 'rounded=0;fillColor=#ff0000;';
  applyAfter(() => graph.setCellStyles('fillColor', '#0000ff', [cell]));
  // The user changed only rounded, from 1 to 0. The red in the text is what the dialog had opened
  // with, so it does not count as a change and must not overwrite the new blue.
  expect(cell.style).toBe('rounded=0;fillColor=#0000ff;');
  run('editLink');
  // The dialog opened with no link and is confirmed untouched. It must not write that empty value
  // over the link set in the meantime.
  applyAfter(() => graph.setLinkForCell(cell, 'https://example.org'));
  expect(graph.getLinkForCell(cell)).toBe('https://example.org');
});

test('Escape asks before a changed text is lost with its dialog', () => {
  const { ui, graph, run, addVertex } = editorWindow;
  graph.setSelectionCell(addVertex());
  // The replacement does nothing but count its calls, so the question stays unanswered and the
  // dialog has to remain open.
  const discard = vi.spyOn(ui, 'confirmDiscarding').mockReturnValue();
  for (const text of ['', 'typed']) {
    run('editTooltip');
    const input = document.querySelector<HTMLTextAreaElement>('.geDialog textarea')!;
    input.focus();
    // Inserts the text as typing would, with the events that come with it. The empty string in the
    // first round stands for a dialog in which nothing was changed.
    document.execCommand('insertText', false, text);
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
    // Unchanged, the dialog closes without a question; with a changed text there is one question
    // and the field is still in the document.
    expect([discard.mock.calls.length, input.isConnected]).toEqual(text ? [1, true] : [0, false]);
  }
});

test('a broken drawing of a shape is refused with the place of the fault, and waits to be mended', () => {
  const { ui, graph, run, addVertex } = editorWindow;
  // A shape can carry its own drawing as compressed XML within its style, and editShape needs one
  // to work on.
  const drawing = Graph.compressNode(qzUtils.parseXml('<shape w="9" h="9"/>').documentElement);
  graph.setSelectionCell(addVertex(`shape=stencil(${drawing});`));
  run('editShape');
  document.querySelector<HTMLTextAreaElement>('.geDialog textarea')!.value = '<shape>';
  document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();
  // The message opens on top of the dialog with the drawing, which stays open, so the text is not
  // lost and can be corrected.
  expect(ui.dialogs).toHaveLength(2);
  // Without texts, the message is the name of its own.
  expect([...document.querySelectorAll('.geDialog')].at(-1)!.textContent).toMatch(/^errorXmlFaultAt/);
});

test('who chooses no picture for a shape without one leaves it as it is, and lines never become pictures', () => {
  const { graph, run, ui, addVertex, addEdge } = editorWindow;
  const cell = addVertex('shape=ellipse');
  const edge = addEdge(cell, addVertex('', 200), 'dashed=1');
  graph.setSelectionCells([cell, edge]);
  const choose = (url: string): void => {
    // The dialog is replaced by an immediate answer, so the result can be checked as soon as run
    // returns.
    ui.showImageDialog = (_title, _value, apply) => apply(url);
    run('image');
  };
  choose('');
  expect(cell.style).toBe('shape=ellipse');
  choose('a.png');
  // Both cells are selected when the picture is chosen, but only the shape becomes an image; the
  // line keeps its style to the letter.
  expect([cell.style, edge.style]).toEqual(['shape=image;image=a.png;', 'dashed=1']);
});

test('a picture is inserted beside the selected shape, which stays selected when none is chosen', () => {
  const { graph, run, ui, addVertex } = editorWindow;
  const cell = addVertex('image=old.png;');
  graph.setSelectionCell(cell);
  const choose = (url: string | null): void => {
    ui.showImageDialog = (_title, value, apply, ignoreExisting) => {
      // The dialog must open empty and ignore the selected cell's own picture, because the command
      // inserts a new one and does not replace old.png.
      expect([value, ignoreExisting]).toEqual(['', true]);
      apply(url!);
    };
    run('insertImage');
  };
  choose(null);
  expect(graph.getSelectionCells()).toEqual([cell]);
  choose('new.png');
  expect([cell, graph.getSelectionCell()!].map(({ style }) => /\w+\.png/.exec(style!)![0])).toEqual([
    'old.png',
    'new.png',
  ]);
});

test('an image address with a semicolon stays whole', () => {
  const { graph, run, ui, addVertex } = editorWindow;
  const cell = addVertex();
  graph.setSelectionCell(cell);
  const data = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';
  // A semicolon separates the entries of a style, so one inside an address would cut it off there.
  // Both kinds of address are tried: embedded data and a link.
  for (const address of [data, 'https://example.org/a;b.png']) {
    ui.showImageDialog = (_title, _value, fn) => fn(address, 40, 30);
    run('image');
    const { image, shape } = graph.getCellStyle(cell);
    // The semicolon may be stored as %3B, which is turned back before comparing. Each address has
    // just one, so a single replacement is enough.
    expect([image.replace('%3B', ';'), shape]).toEqual([address, 'label']);
  }
  expect(cell.getGeometry()).toMatchObject({ width: 40, height: 30 });
});

test('commands follow the selection and tell only about real changes', () => {
  const { graph, ui, addVertex } = editorWindow;
  const isEnabled = (name: string): boolean => ui.actions.get(name)!.isEnabled();
  expect(['delete', 'group', 'undo', 'selectAll'].map(isEnabled)).toEqual([false, false, false, true]);
  const cells = [addVertex(), addVertex('', 200)];
  let changes = 0;
  ui.actions.get('delete')!.addListener('stateChanged', () => changes++);
  graph.setSelectionCell(cells[0]);
  graph.setSelectionCells(cells);
  // Two shapes are selected by now: enough to group or swap them, but copySize is off, as two
  // shapes have no single size to copy.
  expect(['delete', 'group', 'undo', 'swap', 'copySize'].map(isEnabled)).toEqual([true, true, true, true, false]);
  // The selection was set twice, but delete went from disabled to enabled only once, with the
  // first shape. The second selection changed nothing for it and must not be announced.
  expect(changes).toBe(1);
  // The new children lie in two different parents, and cells without a common parent cannot be
  // grouped.
  graph.setSelectionCells(cells.map(lane => graph.insertVertex(lane, null, '', 0, 0, 10, 10)));
  expect(isEnabled('group')).toBe(false);
  ui.actions.get('toggleReadOnly')!.funct();
  // Reading only switches off whatever would change the diagram, including undo. The toggle itself
  // stays enabled, or there would be no way back.
  expect(['delete', 'paste', 'undo', 'toggleReadOnly'].map(isEnabled)).toEqual([false, false, false, true]);
});

test('menus tick what the selected shape is, and offer to fold only what can be folded', () => {
  const { graph, ui, run, addVertex } = editorWindow;
  const isTicked = (name: string): boolean => ui.actions.get(name)!.isSelected();
  const canFold = (): boolean[] => ['collapse', 'expand'].map(name => ui.actions.get(name)!.isEnabled());
  const shape = addVertex('dashed=1;');
  graph.setSelectionCell(shape);
  expect(['solid', 'dashed', 'dotted', 'sharp', 'rounded'].filter(isTicked)).toEqual(['dashed', 'sharp']);
  // Each command is run twice, so the shape is neither collapsible nor locked when the loop ends.
  // The expectations about folding start from that state.
  for (const command of ['collapsible', 'lockUnlock']) {
    expect(isTicked(command)).toBe(false);
    run(command);
    expect(isTicked(command)).toBe(true);
    run(command);
  }
  expect(canFold()).toEqual([false, false]);
  run('collapsible');
  // Of the two folding commands only the one that leads to the other state is offered: collapse
  // while the shape is open, expand once it is folded.
  expect(canFold()).toEqual([true, false]);
  run('collapse');
  expect(canFold()).toEqual([false, true]);
});

test('table cells are merged and separated', () => {
  const { graph, run } = editorWindow;
  const table = graph.addCell(graph.createTable(3, 3));
  const at = (row: number, column: number) => table.getChildAt(row)!.getChildAt(column)!;
  // A block of two rows by two columns out of the nine cells, so the cell in its upper left corner
  // has to span 2 and 2.
  graph.setSelectionCells([at(0, 0), at(0, 1), at(1, 0), at(1, 1)]);
  run('mergeCells');
  // A function, so that the style is read when it is called and not before the merge. Number makes
  // the comparison independent of whether the style gives texts or numbers.
  const spans = () => [graph.getCellStyle(at(0, 0)).rowspan, graph.getCellStyle(at(0, 0)).colspan].map(Number);
  expect([graph.getSelectionCell() === at(0, 0), ...spans()]).toEqual([true, 2, 2]);
  run('unmergeCells');
  // The fallback null shows that the key is gone and not just set back to 1.
  expect(qzUtils.getValue(graph.getCellStyle(at(0, 0)), 'rowspan', null)).toBeNull();
});
