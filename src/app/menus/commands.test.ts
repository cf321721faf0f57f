/*
 * Checks the commands of a whole application, opened anew for each test. A spy on
 * `Actions.prototype.get` records the names that the interface asks for, and these are compared
 * with the actions and texts that exist. Further tests run nearly all commands on protected cells,
 * compare two ways of drawing a line, and look for each shortcut in the dialog that lists them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qzCodec } from '../../core/io/qzCodec';
import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { Actions } from '../../editor/ui/Actions';
import { findMissingCommands } from '../../editor/ui/findMissingCommands';
import { texts } from '../../texts';
import type { App } from '../App';
import { ShortcutsDialog } from '../dialogs/ShortcutsDialog';
import { openApplication } from './openApplication.testing';

/** Commands of parts of the program that are not there yet. Menus leave them out. */
const laterCommands = [
  // These are there only where a service for them is set up.
  'chatWindowTitle',
  ...['quickStart', 'support'],
  ...['createShape', 'newLibrary'],
  // These are there only in the desktop's windows.
  ...['autoBkp', 'drafts', 'exit', 'saveAsTemplates', 'spellCheck'],
];
/** The heading of a list of commands, which looks like one of them. */
const heading = 'reset';

let app: App;
/**
 * Filled by the spy and not emptied between tests. The first test reads it.
 */
const asked = new Set<string>();
beforeEach(() => {
  const { get } = Actions.prototype;
  // Has to be in place before the application opens, or names asked for while it is being built
  // would be missed. The original still answers, so behaviour stays the same.
  vi.spyOn(Actions.prototype, 'get').mockImplementation(function (this: Actions, name) {
    asked.add(name);
    return get.call(this, name);
  });
  app = openApplication();
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

/** Shows everything that offers commands for these cells. */
function select(cells: qzCell[]): void {
  const { graph } = app.editor;
  graph.setSelectionCells(cells);
  const popup = new qzPopupMenu(() => {});
  app.menus.createPopupMenu(popup, cells[0] ?? null, new MouseEvent('mouseup'));
  popup.destroy();
  for (const tab of ['diagram', 'style', 'text', 'arrange']) {
    // Sets the tab for all three situations, so the wanted one is built whichever situation the
    // selection leads to.
    for (const situation of ['diagram', 'cells', 'text'] as const) app.format!.chosenTabs[situation] = tab;
    app.format!.immediateRefresh();
  }
}

test('whatever a menu, a key, the toolbar or a panel offers exists and has a text', () => {
  const { graph } = app.editor;
  const vertices = [0, 200].map(x => graph.insertVertex(null, null, '', x, 0, 100, 60));
  const edge = graph.insertEdge(null, null, '', vertices[0], vertices[1]);
  const table = graph.addCell(graph.createTable(2, 2));
  // One selection for each kind of offer: nothing, one shape, two shapes, a line, a table and a
  // single cell of that table.
  for (const cells of [[], [vertices[0]], vertices, [edge], [table], [table.getChildAt(0)!.getChildAt(0)!]]) {
    select(cells);
  }
  // Joins two sources: commands that `findMissingCommands` reports, and names asked for during the
  // selections above that have no action.
  const missing = new Set([
    ...Object.keys(findMissingCommands(app)),
    ...[...asked].filter(name => !app.actions.actions[name]),
  ]);
  expect([...missing].filter(name => name !== heading && !laterCommands.includes(name))).toEqual([]);

  const named = [...Object.keys(app.actions.actions), ...Object.keys(app.menus.menus)];
  // These stand for themselves: a submenu of the context menu, and drop-downs that show what is chosen.
  const labelled = named.filter(name => !['editCell', 'formatBlock', 'movePage', 'currentPage'].includes(name));
  expect(labelled.filter(name => !texts[name])).toEqual([]);
});

/** These leave the page, or go on after the test. */
const leaving = [
  ...['exit', 'open', 'openLibrary', 'import', 'print', 'fullscreen', 'save', 'saveAs', 'makeCopy', 'upload'],
  ...['copyAsText', 'copyAsImage', 'paste', 'pasteHere'],
];
/** Their cells stay where they are seen. */
const regrouping = ['lockUnlock', 'group', 'removeFromGroup'];

test.each([
  ['locked shapes', false],
  ['documents that are only read', true],
])('no command changes %s, whoever runs it', (_name, isReadOnly) => {
  const { graph } = app.editor;
  // Exports go on when the window is gone.
  app.handleError = () => {};
  // In the read-only run the cells carry no locks, so the disabled graph alone has to protect
  // them.
  const lock = isReadOnly ? '' : 'locked=1;movable=0;resizable=0;editable=0;deletable=0;connectable=0;';
  const [locked, other] = [103, 403].map(x => graph.insertVertex(null, null, 'Text', x, 103, 103, 63, lock));
  const line = graph.insertEdge(null, null, '', locked, other, lock);
  line.geometry!.points = [new qzPoint(300, 300)];
  const cells = [locked, other, line];
  // Selected along with the locked cells, so that commands which need something changeable have a
  // target. It isn't among `cells`, so changes to it don't count.
  const free = graph.insertVertex(null, null, '', 103, 403, 103, 63);
  // Gives the commands that paste a size or a style something to apply; otherwise they could pass
  // by doing nothing.
  app.copiedSize = new qzRectangle(0, 0, 20, 20);
  app.copiedStyle = { fillColor: '#ff0000' };
  const look = (): string => cells.map(cell => qzUtils.getXml(new qzCodec().encode(cell))).join();
  const former = look();
  // Every result is compared with the same first state. Once one command has changed a cell, those
  // after it are likely to be listed too, so the first name in a failure is the one to look into.
  const changing = Object.keys(app.actions.actions).filter(name => {
    if ([...leaving, ...regrouping].includes(name)) return false;
    // Set again for each command, since the one before may have switched it.
    graph.setEnabled(!isReadOnly);
    // An earlier command may have deleted the free shape, so it is selected only while the model
    // still has it.
    graph.setSelectionCells(graph.model.contains(free) ? [...cells, free] : cells);
    // Calls the function directly, without asking whether the command is available, so the command
    // itself has to respect the protection.
    app.actions.get(name)!.funct();
    graph.stopEditing(true);
    // Dialogs can be stacked. All are closed, so that the next command starts without one.
    while (app.dialog) app.hideDialog(true);
    return look() !== former;
  });
  expect(changing).toEqual([]);
});

test('a line of the toolbar looks like one from the arrow of a shape', () => {
  const { graph } = app.editor;
  graph.currentEdgeStyle = { edgeStyle: 'elbowEdgeStyle', curved: '1', endArrow: 'open', strokeColor: '#6b7a8d' };
  const [edge] = graph.connectVertex(graph.insertVertex(null, null, '', 0, 0, 100, 60), 'east', 80);
  // Expected to leave the new line selected, as the comparison takes its cell from the selection.
  app.actions.get('insertEdge')!.funct();
  expect(graph.getCellStyle(graph.getSelectionCell())).toEqual(graph.getCellStyle(edge));
});

test('users can look up the keys of every command', () => {
  const { container } = new ShortcutsDialog(app);
  const shown = Array.from(container.querySelectorAll('kbd'), ({ textContent }) => textContent);
  const commands = app.actions.getKeyBindings().map(({ action }) => app.actions.get(action)!);
  // Lists labels and not keys, so that a failure names the commands whose shortcut the dialog
  // lacks.
  expect(commands.filter(({ shortcut }) => !shown.includes(shortcut!)).map(({ label }) => label)).toEqual([]);
});
