/*
 * Drives the search window as a user would, through its fields, checkboxes and buttons, and checks
 * labels, selection, messages and focus. Each test gets a fresh editor and window from beforeEach,
 * and the helpers work on these shared variables. Button names and messages are resource keys,
 * which stand here for the translated texts. Searches on one page finish within the click, while
 * those over several pages run on and have to be waited for.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { openWindow, type TestWindow } from '../../ui/openWindow.testing';
import '../../pages';
import { FindWindow } from './FindWindow';

// The command finds it there.
vi.stubGlobal('FindWindow', FindWindow);

let window: TestWindow;
let find: FindWindow;
/**
 * A click on a disabled button does nothing, so the text must be typed before a button is pressed.
 */
const press = (name: string): void => {
  const buttons = [...find.window.div.querySelectorAll('button')];
  buttons.find(button => button.textContent === name)!.click();
};
/**
 * Setting the value alone fires no event, and it is the input event that makes the window enable
 * its buttons.
 */
const type = (field: 'find' | 'replaceWith', text: string): void => {
  const input = find.window.div.querySelector<HTMLInputElement>(`[placeholder="${field}"]`)!;
  input.value = text;
  input.dispatchEvent(new Event('input'));
};
/**
 * Index 0 is the checkbox for regular expressions, 1 the one for all pages.
 */
const toggle = (index: number): void =>
  find.window.div.querySelectorAll<HTMLElement>('[type="checkbox"]')[index].click();
const addLabels = (...labels: string[]): qzCell[] =>
  labels.map((label, i) => window.addVertex('html=1;', 0, i * 100, label));

beforeEach(() => {
  window = openWindow();
  find = new FindWindow(window.ui, 0, 0, 300, 300, true);
  find.window.setVisible(true);
});
afterEach(() => find.destroy());

// Places are counted in the text without markup and then carried back into the label, so tags,
// attributes and entities around a match survive. In the row that turns aa into aaaa, both matches
// are collected before anything changes; otherwise the inserted text would match again.
test.each([
  ['a<b>bc</b>d', 'BC', 'x', 'a<b>x</b>d'],
  ['one<br>two', 'one', '<1>', '&lt;1&gt;<br>two'],
  ['R&amp;D &amp; R&amp;D', 'r&d', 'lab', 'lab &amp; lab'],
  ['no&nbsp;break', 'no break', 'x', 'x'],
  ['aa', 'a', 'aa', 'aaaa'],
  ['long long', 'long', 'l', 'l l'],
  ['и \u0438\u0306', 'Й', 'i', 'и i'],
  ['한\u1100\u1173\u11af', '글', '국', '한국'],
  ['<i title="a">b</i>a', 'a', 'c', '<i title="a">b</i>c'],
])('all matches in %s are replaced at their places', (label, wanted, replacement, result) => {
  const [cell] = addLabels(label);
  type('find', wanted);
  type('replaceWith', replacement);
  press('replaceAll');
  expect(cell.value).toBe(result);
  window.ui.editor.undoManager.undo();
  expect(cell.value).toBe(label);
});

// The new text has 330 characters and wraps, so the shape must grow with its label.
test('longer texts that replace others are not cut off', () => {
  const cell = window.addVertex('overflow=hidden;strokeColor=none;fillColor=none;whiteSpace=wrap;html=1', 0, 0, 'a');
  const { height } = cell.geometry!;
  type('find', 'a');
  type('replaceWith', 'many words '.repeat(30));
  press('replaceAll');
  expect(cell.geometry!.height).toBeGreaterThan(height);
});

// Both cases hold 150 matches, and a run stops at 100. With 30 in a label, the first run fills
// three labels and 10 places of the fourth; the second does the other 20 there and the 30 of the
// fifth. A match replaced twice would read bba, which the count leaves out.
test.each([1, 30])('replacing many goes on where it had to stop, with %i in a label and in the new text', inLabel => {
  const cells = addLabels(...Array<string>(150 / inLabel).fill('a '.repeat(inLabel)));
  const countReplaced = (): number => cells.flatMap(cell => cell.value.match(/\bba\b/g) ?? []).length;
  type('find', 'a');
  type('replaceWith', 'ba');
  press('replaceAll');
  expect(countReplaced()).toBe(100);
  window.ui.editor.undoManager.undo();
  expect(countReplaced()).toBe(0);
  // After the undo the labels differ from those remembered, so this run starts from the beginning
  // again.
  press('replaceAll');
  press('replaceAll');
  expect(countReplaced()).toBe(150);
});

test('searching goes from match to match and starts again at the first', () => {
  const [first, , third] = addLabels('A 1', 'b', 'a\n3');
  const { graph } = window;
  type('find', 'a');
  for (const cell of [first, third, first]) {
    press('find');
    expect(graph.getSelectionCells()).toEqual([cell]);
  }
  type('find', 'a 3');
  press('find');
  expect(graph.getSelectionCells()).toEqual([third]);
  type('find', 'zzz');
  press('find');
  expect(graph.isSelectionEmpty()).toBe(true);
});

test('screen readers are told of a match that is only shown, or selected already', () => {
  const announce = vi.spyOn(window.ui, 'announce');
  addLabels('pump');
  type('find', 'pump');
  // Earlier calls are cleared, so that each count belongs to one press.
  const findAndCount = (): number => {
    announce.mockClear();
    press('find');
    return announce.mock.calls.filter(([text]) => text.includes('pump')).length;
  };
  // A new selection tells of itself, a little later
  expect([findAndCount(), findAndCount()]).toEqual([0, 1]);
  // Nothing can be selected now, so the match is highlighted and announced directly.
  window.graph.setEnabled(false);
  expect(findAndCount()).toBe(1);
});

test('what only a folded shape or a hidden layer has is told, and the folded shape selected', () => {
  const [branch, member] = addLabels('branch', 'member');
  const { graph } = window;
  // Folding the branch hides the member at the other end of the edge, so the branch is what can be
  // selected in its place.
  graph.setCellStyles('treeFolding', '1', [branch]);
  graph.insertEdge(null, null, '', branch, member);
  graph.foldCells(true, false, [branch]);
  const search = (): unknown[] => {
    press('find');
    return [graph.getSelectionCells(), find.window.div.querySelector('[role="status"]')!.textContent];
  };
  type('find', 'mem');
  expect(search()).toEqual([[branch], 'matchFolded']);
  graph.foldCells(false, false, [branch]);
  expect(search()).toEqual([[member], '']);
  graph.model.setVisible(graph.getDefaultParent(), false);
  expect(search()).toEqual([[], 'matchHidden']);
});

test('expressions keep the case of their escapes', () => {
  const [cell] = addLabels('no 42');
  toggle(0);
  // Ignoring case by lowering the expression would make this \d+, which matches 42 and gives "no
  // #". As typed, it matches "no " and leaves the number.
  type('find', '\\D+');
  type('replaceWith', '#');
  press('replaceAll');
  expect(cell.value).toBe('#42');
});

test('properties are searched until something is to be replaced; placeholders stay', () => {
  const [cell] = addLabels('%owner% owner');
  const { graph } = window;
  graph.setAttributeForCell(cell, 'owner', 'Anna');
  graph.setAttributeForCell(cell, 'placeholders', '1');
  type('find', 'anna');
  press('find');
  expect(graph.getSelectionCells()).toEqual([cell]);
  // In the source, the first owner lies within %owner% and is skipped, and the second becomes
  // boss. The label shows "Anna owner", with one match, and that one was replaced, so none counts
  // as kept.
  type('find', 'owner');
  type('replaceWith', 'boss');
  press('replaceAll');
  expect(graph.convertValueToString(cell)).toBe('%owner% boss');
  expect(find.window.div.textContent).toContain('matchesRepl');
  // Anna is shown but isn't in the source, so nothing is replaced and one match is kept.
  type('find', 'anna');
  press('replaceAll');
  expect(find.window.div.textContent).toContain('matchesKept');
});

test('matches in one label are replaced one after the other', () => {
  const [first, second] = addLabels('a a', 'a');
  type('find', 'a');
  type('replaceWith', 'ba');
  press('find');
  // The search goes on behind the inserted text: two characters followed the match, so in "ba a"
  // it starts at 2 and passes over the a in ba.
  press('replaceAndFind');
  expect(first.value).toBe('ba a');
  // No match is left in the first label, so this press also moves on to the second cell.
  press('replaceAndFind');
  expect(first.value).toBe('ba ba');
  press('replace');
  expect(second.value).toBe('ba');
});

test('the window moves off what it finds', () => {
  const { container } = window.graph;
  const canvas = container!.getBoundingClientRect();
  const [cell] = addLabels('A');
  window.graph.model.setGeometry(cell, Object.assign(cell.geometry!.clone(), { x: 0, y: 0, width: 40, height: 50 }));
  // Window and shape now share the corner of the canvas, and the window must clear the shape's
  // width of 40.
  find.window.setLocation(canvas.left, canvas.top);
  type('find', 'a');
  press('find');
  expect(find.window.div.getBoundingClientRect().left).toBeGreaterThan(canvas.left + 40);
});

test('after an error, the user goes on typing in the field', () => {
  const input = find.window.div.querySelector<HTMLInputElement>('[placeholder="find"]')!;
  toggle(0);
  type('find', '([');
  // A click made by script doesn't move the focus, so the field has to have it beforehand.
  input.focus();
  press('find');
  document.querySelector<HTMLElement>('.geDialog .geBtn')!.click();
  expect(document.activeElement).toBe(input);
});

test('who calls the search while its window is open goes on in its field, with what was typed into a label', () => {
  const [cell] = addLabels('old');
  // The command takes the window from here.
  window.ui.menus.findReplaceWindow = find;
  // The new text is still in the label's editor, and the command has to store it before the search
  // can find it.
  window.graph.startEditingAtCell(cell, null, 'new');
  window.ui.actions.get('findReplace')!.funct();
  expect(find.window.div.contains(document.activeElement)).toBe(true);
  type('find', 'new');
  press('find');
  expect(window.graph.getSelectionCells()).toEqual([cell]);
});

test('all pages are searched, and replaced as one step of the history', async () => {
  const { ui, graph } = window;
  ui.pages = [];
  const pages = ['1', '2', '3'].map(name => {
    const page = ui.insertPage(ui.createPage(name))!;
    addLabels(`text ${name}`);
    return page;
  });
  // The root of the page on view is in the graph's model; the others are read from their pages.
  // The first child is the layer, and its first child the label.
  const readLabels = (): string[] =>
    pages.map(page => (page === ui.currentPage ? graph.model.root : page.root!).children![0].children![0].value);
  toggle(1);
  type('find', 'text 2');
  press('find');
  await vi.waitFor(() => expect(ui.currentPage).toBe(pages[1]));
  type('find', 'text');
  type('replaceWith', 'word');
  press('replaceAll');
  // The other pages are searched first, without blocking, so nothing has changed right after the
  // click.
  expect(readLabels()).toEqual(['text 1', 'text 2', 'text 3']);
  await vi.waitFor(() => expect(readLabels()).toEqual(['word 1', 'word 2', 'word 3']));
  expect(ui.currentPage).toBe(pages[1]);
  // One undo brings back all three pages, since the changes and the page switches share a
  // transaction.
  ui.editor.undoManager.undo();
  expect(readLabels()).toEqual(['text 1', 'text 2', 'text 3']);
});
