/*
 * Checks the toolbar inside a whole editor window: buttons that follow their command, drop-downs
 * that open and close, and the change between the diagram's items and those for text. Each test
 * gets its own window through `opened`, which is filled before the test and destroyed after it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openWindow, type TestWindow } from '../openWindow.testing';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => opened.ui.destroy());

/**
 * A drop-down decides on pointerdown whether its menu may open, and acts on click. A bare
 * `click()` would skip that decision, so a second press would open the menu again.
 */
const press = (element: HTMLElement): void => {
  element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  element.click();
};
const getMenus = (): NodeListOf<Element> => document.querySelectorAll('.qzPopupMenu');

test('a button follows its command', () => {
  const { actions } = opened.ui;
  const toolbar = opened.ui.toolbar!;
  const action = actions.addAction('newCommand', vi.fn());
  const [button, missing] = toolbar.addItems(['newCommand', 'unknown']);
  expect(missing).toBeNull();
  action.setEnabled(false);
  // The button has no native `disabled`, so this click does reach the handler, which returns
  // early.
  button!.click();
  expect(action.funct).not.toHaveBeenCalled();
  action.setEnabled(true);
  button!.click();
  expect(action.funct).toHaveBeenCalledOnce();
});

test('a second press on a drop-down closes its menu, and a press on another one opens that', async () => {
  const toolbar = opened.ui.toolbar!;
  press(toolbar.zoomMenu!);
  expect(getMenus()).toHaveLength(1);
  press(toolbar.zoomMenu!);
  await vi.waitFor(() => expect(getMenus()).toHaveLength(0));
  press(toolbar.zoomMenu!);
  press(toolbar.edgeStyleMenu!);
  expect(getMenus()).toHaveLength(1);
  press(opened.ui.diagramContainer);
  await vi.waitFor(() => expect(getMenus()).toHaveLength(0));
});

test('while a label is edited the toolbar shows the commands for its text', () => {
  const { ui, graph, addVertex } = opened;
  const toolbar = ui.toolbar!;
  const cell = addVertex('html=1;');
  const fixed = document.createElement('button');
  toolbar.container.prepend(fixed);
  toolbar.staticElements.push(fixed);
  const createTextToolbar = vi.spyOn(toolbar, 'createTextToolbar');
  const normal = [...toolbar.container.children];
  const { fontMenu, edgeStyleMenu } = toolbar;
  // The second round shows that the text items are used again: the spy still counts one call.
  for (let i = 0; i < 2; i++) {
    graph.startEditingAtCell(cell);
    expect(toolbar.container.firstChild).toBe(fixed);
    // `fontMenu` is the diagram's box, read before editing, while `toolbar.fontMenu` is by now the
    // one for text.
    expect(toolbar.container.contains(fontMenu)).toBe(false);
    expect(toolbar.container.contains(toolbar.fontMenu)).toBe(true);
    graph.stopEditing(false);
    expect([...toolbar.container.children]).toEqual(normal);
    expect([toolbar.fontMenu, toolbar.edgeStyleMenu]).toEqual([fontMenu, edgeStyleMenu]);
  }
  expect(createTextToolbar).toHaveBeenCalledOnce();
});

test('the buttons for formats know those that a text has got while it was edited', () => {
  const { ui, graph, addVertex } = opened;
  const cell = addVertex('html=1;');
  graph.setSelectionCell(cell);
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.innerHTML = '<b>Text</b>';
  graph.stopEditing(false);
  // The order is bold, italic, underline, so only the first is pressed.
  expect(ui.toolbar!.textToggles.map(toggle => toggle?.ariaPressed)).toEqual(['true', 'false', 'false']);
});
