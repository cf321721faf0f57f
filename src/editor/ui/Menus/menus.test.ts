/*
 * Drives the editor's menus in a real browser document and checks both what they list and what a
 * choice does to the diagram. Each test works on a fresh window. It fills a popup directly or
 * opens one as a user would, reads its rows or sends events to them, and then compares labels,
 * marks, the selection or the model. The events are mostly synthetic, so their order, pointer ids
 * and pointer types have to match what a browser would send.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzCell } from '../../../core/model/qzCell';
import { qzPopupMenu } from '../../../core/util/qzPopupMenu';
import { openWindow, type TestWindow } from '../openWindow.testing';
import { Menu } from './Menu';

let editorWindow: TestWindow;
beforeEach(() => {
  editorWindow = openWindow();
});
afterEach(() => editorWindow.ui.destroy());

/**
 * Reads the second cell of each item row, where the label is; separators lack the item class and
 * are left out.
 */
const getLabels = (popup: qzPopupMenu): string[] =>
  [...popup.div.querySelectorAll<HTMLTableRowElement>('tr.qzPopupMenuItem')].map(
    row => row.cells[1]?.textContent ?? '',
  );

/** Commands as the diagram's context menu lists them. */
const getContextMenu = (cell: qzCell | null, event = new MouseEvent('mouseup')): string[] => {
  // The factory does nothing because `createPopupMenu` fills the popup directly, and it is read
  // without being shown.
  const popup = new qzPopupMenu(() => {});
  editorWindow.ui.menus.createPopupMenu(popup, cell, event);
  // Without the "..." that some labels contain, they can be compared with plain command names.
  return getLabels(popup).map(label => label.replace('...', ''));
};

/** Presses and releases an item, as a click does. */
const choose = (item: Element): void => {
  for (const name of ['pointerdown', 'pointerup']) item.dispatchEvent(new PointerEvent(name, { bubbles: true }));
};

test('the context menu offers what suits the cells', () => {
  const { graph, addVertex, addEdge } = editorWindow;
  const a = addVertex();
  const b = addVertex('', 300);
  const edge = addEdge(a, b);
  // This edge differs from the other in its style alone, so the commands missing from its menu
  // below are missing because of its routing.
  const relation = addEdge(a, b, 'edgeStyle=entityRelationEdgeStyle;');

  // `offered` need not be the full list, but no label in `absent` may turn up. That way a command
  // can be added to the menu without touching the cases.
  const cases: [cells: qzCell[], offered: string[], absent: string[]][] = [
    [[], ['selectVertices', 'selectAll'], ['delete', 'toFront']],
    [[a], ['delete', 'bringForward', 'clearWaypoints', 'editStyle'], ['align', 'turn', 'moveToLayer']],
    [[edge], ['line', 'reverse', 'addWaypoint'], ['clearWaypoints', 'removeWaypoint']],
    [[relation], ['line'], ['reverse', 'addWaypoint', 'removeWaypoint']],
    [
      [a, b],
      ['group', 'align', 'distribute', 'delete (2)'],
      ['bringForward', 'editStyle'],
    ],
  ];
  for (const [cells, offered, absent] of cases) {
    graph.setSelectionCells(cells);
    // An empty selection passes null, as for a menu that is opened on the background.
    const labels = getContextMenu(cells[0] ?? null);
    expect(labels).toEqual(expect.arrayContaining(offered));
    // Filtering first makes a failure name the labels that should not be there.
    expect(labels.filter(label => absent.includes(label))).toEqual([]);
  }
});

test.each([
  ['ContextMenu', 93, false],
  ['F10', 121, true],
])('%s opens the context menu of what is selected', (key, keyCode, shiftKey) => {
  const { graph, addVertex } = editorWindow;
  const menu = graph.popupMenuHandler;
  graph.setSelectionCell(addVertex());
  graph.container!.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, shiftKey, bubbles: true }));
  // The keys open the graph's own popup menu, so the labels are read from that one and not from a
  // popup made here.
  expect(menu.isMenuShowing()).toBe(true);
  expect(getLabels(menu)).toContain('delete');
  menu.hideMenu();
});

test('an arrow key that leads nowhere in an open menu leaves the selected shape where it is', () => {
  const { ui, graph, addVertex } = editorWindow;
  const cell = addVertex('', 100);
  graph.setSelectionCell(cell);
  ui.openContextMenu();
  // The event can be cancelled, as a real key press can, so a handler that marks it as used has an
  // effect here.
  const key = { key: 'ArrowLeft', keyCode: 37, bubbles: true, cancelable: true };
  graph.container!.dispatchEvent(new KeyboardEvent('keydown', key));
  expect(cell.geometry!.x).toBe(100);
  graph.popupMenuHandler.hideMenu();
});

test.each([true, false])(
  'a cell of a table takes the table along to another layer, and is selected if that shows: %s',
  isShown => {
    const { ui, graph } = editorWindow;
    const { model } = graph;
    // A table holds rows and the rows hold cells, so the nested `getChildAt` calls below select
    // the first cell of the first row. The move still has to take the whole table, since a cell
    // can't leave it alone.
    const table = graph.addCell(graph.createTable(2, 2));
    const layer = model.add(model.getRoot(), new qzCell())!;
    model.setVisible(layer, isShown);
    graph.setSelectionCell(model.getChildAt(model.getChildAt(table, 0), 0));
    const popup = new qzPopupMenu(() => {});
    ui.menus.get('moveToLayer')!.execute(popup);
    // Choosing the first entry relies on the layer that was added last heading the list.
    choose(popup.div.querySelector('tr.qzPopupMenuItem')!);
    expect(table.parent).toBe(layer);
    // On a hidden layer nothing may stay selected, or later commands would act on a table the user
    // can't see.
    expect(graph.getSelectionCells()).toEqual(isShown ? [table] : []);
  },
);

test('a waypoint under the pointer can be removed, an end cannot', () => {
  const { graph, run, addVertex, addEdge } = editorWindow;
  const edge = addEdge(addVertex(), addVertex('', 400));
  // The clone leaves the geometry in the model untouched until `setGeometry` replaces it as a
  // recorded change.
  const geometry = edge.getGeometry()!.clone();
  geometry.points = [{ x: 250, y: 150 } as any];
  graph.model.setGeometry(edge, geometry);
  graph.setSelectionCell(edge);
  // Handle 0 is the end at the source and handle 1 the single waypoint, which is what the two
  // calls of `openOn` aim at.
  const { bends } = graph.selectionCellsHandler.getHandler(edge) as any;
  const openOn = (index: number): string[] => {
    const box = bends[index].node.getBoundingClientRect();
    // The centre of the handle, in window coordinates as a mouse event has them: a box that starts
    // at 246 and is 8 wide gives 250.
    const place = { clientX: box.x + box.width / 2, clientY: box.y + box.height / 2 };
    return getContextMenu(edge, new MouseEvent('mouseup', place));
  };
  expect(openOn(0)).toContain('addWaypoint');
  expect(openOn(1)).toContain('removeWaypoint');
  // The command is given no waypoint, so the menu opened last has to be the one over the waypoint.
  // Swapping the two checks above would change what this acts on.
  run('removeWaypoint');
  expect(edge.getGeometry()!.points ?? []).toEqual([]);
});

test('menus of the menubar grey what is not available, mark what is on, and hide what has nothing to offer', () => {
  const { ui, graph } = editorWindow;
  const { menus } = ui;
  // A menu whose function adds nothing leaves `itemCount` as it was, so `addSubmenu` takes its
  // entry out again and returns null.
  menus.put('empty', new Menu(() => {}));
  const popup = new qzPopupMenu(() => {});
  // Without this, `addMenuItem` would return null for "delete", which is unavailable with nothing
  // selected, and there would be no grey row to check.
  popup.showDisabled = true;
  const items = ['delete', 'grid', 'nowhere'].map(name => menus.addMenuItem(popup, name));
  expect(items[2]).toBeNull();
  expect(items[0]!.className).toContain('qzDisabled');
  expect([menus.addSubmenu('empty', popup), menus.addSubmenu('nowhere', popup)]).toEqual([null, null]);
  // Registers "some" anew for each list of commands. The entry is grey only if no command inside
  // can be used: "grid" is available, so one such command keeps it active.
  const isGrey = (...commands: string[]): boolean => {
    menus.put('some', new Menu((menu, parent) => menus.addMenuItems(menu, commands, parent)));
    return menus.addSubmenu('some', popup)!.classList.contains('qzDisabled');
  };
  expect([isGrey('delete', 'cut'), isGrey('delete', 'grid')]).toEqual([true, false]);
  const isMarked = (item: Element): boolean => item.querySelector('.qzPopupMenuCheck') !== null;
  // Compared with the graph's state instead of a fixed value, so the test holds whether the grid
  // starts on or off.
  expect(isMarked(items[1]!)).toBe(graph.isGridEnabled());
  choose(items[1]!);
  // The tick is set while a row is built, so a new row is needed to see the state after the
  // choice.
  expect(isMarked(menus.addMenuItem(popup, 'grid')!)).toBe(graph.isGridEnabled());
});

test('a press on the entry of an open menu closes it, and passing over another entry switches', () => {
  const { ui } = editorWindow;
  const [file, edit] = ui.menubar!.container.querySelectorAll('.geItem');
  const click = (entry: Element): void => {
    for (const name of ['pointerdown', 'click']) {
      entry.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'mouse' }));
    }
  };
  // Counts popups in the whole document, so a menu left open behind the new one would give 2.
  const countOpen = (): number => document.querySelectorAll('.qzPopupMenu').length;
  click(file);
  expect(countOpen()).toBe(1);
  edit.dispatchEvent(new MouseEvent('mousemove', { bubbles: true }));
  expect([countOpen(), edit.ariaExpanded, file.ariaExpanded]).toEqual([1, 'true', 'false']);
  click(edit);
  expect(countOpen()).toBe(0);
  // One more click shows that closing left nothing behind that would keep the menu from opening
  // again.
  click(edit);
  expect(countOpen()).toBe(1);
});

test('the grid of the table picker grows with the choice and inserts what it shows', () => {
  const { ui, graph } = editorWindow;
  const popup = new qzPopupMenu(menu => ui.menus.addInsertTableCellItem(menu));
  popup.popup(0, 0);
  const picker = popup.div.querySelector<HTMLTableElement>('.geInsertTablePicker')!;
  const send = (name: string, row: number, column: number): void => {
    const cell = picker.rows[row].cells[column];
    cell.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'mouse' }));
  };
  // The grid has to be crossed cell by cell: the mouse at index 4 makes it at least 6 by 6, which
  // creates index 5 for the next step. Index 18 reaches 20, and index 19 asks for 21 but is held
  // at 20.
  for (let size = 4; size < 19; size++) send('pointerover', size, size);
  send('pointerover', 19, 19);
  expect([picker.rows.length, picker.rows[0].cells.length]).toEqual([20, 20]);
  // Indexes count from zero and the label puts columns first, so row 1 and column 2 read "3x2".
  // The grid does not shrink again.
  send('pointerover', 1, 2);
  expect(popup.div.querySelector('.geInsertTableSize')!.textContent).toBe('3x2');
  send('pointerup', 1, 2);
  const table = graph.getSelectionCell()!;
  expect([graph.isTable(table), table.getChildCount(), table.getChildAt(0)!.getChildCount()]).toEqual([true, 2, 3]);
});

test('a finger chooses the size of a table by a drag over the grid, or by a second tap', () => {
  const { ui, graph } = editorWindow;
  // Returns the number of columns of the inserted table, or 0 if none was inserted. The selection
  // is cleared first, or the table of the call before would be counted.
  const insert = (...steps: [name: string, cell: number, pointerId: number][]): number => {
    graph.clearSelection();
    const popup = new qzPopupMenu(menu => ui.menus.addInsertTableCellItem(menu));
    popup.popup(0, 0);
    const [, row] = popup.div.querySelector<HTMLTableElement>('.geInsertTablePicker')!.rows;
    for (const [name, cell, pointerId] of steps) {
      row.cells[cell].dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'touch', pointerId }));
    }
    popup.hideMenu();
    return graph.getSelectionCell()?.getChildAt(0)?.getChildCount() ?? 0;
  };
  // Each touch gets its own pointer id. A second tap with id 7 would equal the remembered press
  // and pass for a drag, so the next tap uses 8.
  const tap = (pointerId: number): Parameters<typeof insert> =>
    ['pointerover', 'pointerdown', 'pointerup'].map(name => [name, 1, pointerId]);
  // One tap only marks the cell. A second tap finds it marked and inserts 2 columns. The drag goes
  // from cell 0 to cell 2 under one id and inserts 3.
  expect([
    insert(...tap(7)),
    insert(...tap(7), ...tap(8)),
    insert(['pointerover', 0, 7], ['pointerdown', 0, 7], ['pointerover', 2, 7], ['pointerup', 2, 7]),
  ]).toEqual([0, 2, 3]);
});

test('at the border of the window, the table picker has cells that can be hit, and keeps them where they are', async () => {
  const styles = ['/css/common.css', '/styles/menus.css'].map(href =>
    Object.assign(document.createElement('link'), { rel: 'stylesheet', href }),
  );
  document.head.append(...styles);
  // The measurements below depend on the styles, so the popup may open only after both sheets have
  // loaded.
  await Promise.all(styles.map(sheet => new Promise(resolve => sheet.addEventListener('load', resolve))));
  const popup = new qzPopupMenu(menu => editorWindow.ui.menus.addInsertTableCellItem(menu));
  popup.popup(innerWidth - 30, 0);
  const { rows } = popup.div.querySelector<HTMLTableElement>('.geInsertTablePicker')!;
  const last = rows[0].cells[rows[0].cells.length - 1];
  // Taken before the pointer event, which makes the grid grow; if the menu moved to make room, the
  // pointer would end up over a different cell.
  const former = last.getBoundingClientRect();
  last.dispatchEvent(new PointerEvent('pointerover', { bubbles: true, pointerType: 'mouse' }));
  expect(former.width).toBeGreaterThan(15);
  expect(last.getBoundingClientRect()).toEqual(former);
  expect(popup.div.getBoundingClientRect().right).toBeLessThanOrEqual(innerWidth);
  popup.hideMenu();
  for (const sheet of styles) sheet.remove();
});

test('arrow keys choose the size of a table, too', async () => {
  const { ui, graph } = editorWindow;
  const popup = new qzPopupMenu(menu => ui.menus.addInsertTableCellItem(menu));
  // Where it rests, the pointer would choose too
  await userEvent.hover(document.documentElement, { position: { x: 1, y: 1 } });
  popup.popup(300, 100, null, new KeyboardEvent('keydown'));
  // In rows by columns: the first arrow only marks 1 by 1, the next two lead to 1 by 3, down gives
  // 2 by 3, left gives 2 by 2, and Enter inserts that.
  await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}{ArrowDown}{ArrowLeft}{Enter}');
  const table = graph.getSelectionCell()!;
  expect([table.getChildCount(), table.getChildAt(0)!.getChildCount()]).toEqual([2, 2]);
});

test('typing goes on in the first cell of a table that is inserted into a label', () => {
  const { ui, graph, addVertex } = editorWindow;
  // Editing has to begin before the popup is filled, because that is when the item decides between
  // a table in the text and one in the diagram.
  graph.startEditingAtCell(addVertex('html=1;whiteSpace=wrap;', 0, 0, 'a'));
  const popup = new qzPopupMenu(menu => ui.menus.addInsertTableCellItem(menu));
  popup.popup(0, 0);
  const cell = popup.div.querySelector<HTMLTableElement>('.geInsertTablePicker')!.rows[1].cells[1];
  for (const name of ['pointerover', 'pointerup']) {
    cell.dispatchEvent(new PointerEvent(name, { bubbles: true, pointerType: 'mouse' }));
  }
  // Goes in at the caret, so the letter lands in the first of the four cells only if the insertion
  // put the caret there.
  document.execCommand('insertText', false, 'b');
  const cells = graph.cellEditor.textarea!.querySelectorAll('td');
  expect(Array.from(cells, ({ textContent }) => textContent)).toEqual(['b', '', '', '']);
  graph.stopEditing(true);
});

test('a size that is chosen for a text is that of all its words, and the text gets the room', () => {
  const { ui, graph, addVertex } = editorWindow;
  const cell = addVertex('text;html=1;autosize=1;', 0, 0, '<b style="font-size: 9px;">big</b> H<sub>2</sub>O');
  // Read before the choice, since the change of size alters the geometry.
  const { height } = cell.geometry!;
  graph.setSelectionCell(cell);
  const sizes = new qzPopupMenu(() => {});
  ui.menus.get('fontSize')!.execute(sizes);
  choose([...sizes.div.querySelectorAll('tr')].find(row => row.textContent === '72')!);
  // Only the size inside the label is removed, as it would override the one of the cell; bold and
  // subscript stay.
  expect(cell.value).toBe('<b>big</b> H<sub>2</sub>O');
  expect(cell.geometry!.height).toBeGreaterThan(height);
});

test('the sizes hold the default one, and fonts replace those inside labels', () => {
  const { ui, graph, addVertex } = editorWindow;
  const { menus } = ui;
  // 13 is not among the usual sizes, so it has to be put in its place between 12 and 14. The slice
  // covers the 12 usual sizes and this one.
  menus.defaultFontSize = 13;
  const open = (name: string): qzPopupMenu => {
    const popup = new qzPopupMenu(() => {});
    menus.get(name)!.execute(popup);
    return popup;
  };
  expect(getLabels(open('fontSize')).slice(0, 13).map(Number)).toEqual([
    6, 8, 9, 10, 11, 12, 13, 14, 18, 24, 36, 48, 72,
  ]);

  const cell = addVertex('html=1;', 0, 0, '<font face="Arial">a</font>');
  graph.setSelectionCell(cell);
  const fonts = open('fontFamily');
  const getTicked = (menu: qzPopupMenu): (string | null)[] =>
    [...menu.div.querySelectorAll('[aria-checked=true]')].map(({ textContent }) => textContent);
  // The font is ticked from the markup in the label. The size ticked is 12 and not 13, so the tick
  // does not follow `defaultFontSize`.
  expect([getTicked(fonts), getTicked(open('fontSize'))]).toEqual([['Arial'], ['12']]);
  choose([...fonts.div.querySelectorAll('tr')].find(row => row.textContent === 'Georgia')!);
  expect(graph.getCellStyle(cell).fontFamily).toBe('Georgia');
  // A face left inside the label would win over the style of the cell, and the text would still
  // show in Arial.
  expect(graph.convertValueToString(cell)).not.toContain('Arial');
});
