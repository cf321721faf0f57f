/*
 * Tests the format panel from the outside: cells are added, a tab is shown, and fields or buttons
 * get the events that a user would cause. The results are read from geometry, styles, label text
 * and the number of history steps. Each test opens a panel of its own, and those about text in a
 * label go through `openLabel`. Many call `immediateRefresh` to have the panel rebuilt at once,
 * whereas the tests about timing wait for frames or microtasks.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import { openPanel } from './openPanel.testing';

test('what is typed into a field becomes a valid value, in one step of the history', () => {
  const { graph, addVertex, show, type, steps } = openPanel();
  // Angles are brought into one turn, so 370 becomes 10 and -90 becomes 270, and 12,345 is rounded
  // to 12.35. Other values stop at their limits: 999 for the line width, 0 for the opacity, -999
  // for the spacing. Decimal commas, wide characters and Arabic digits are read as numbers too.
  const cases: [tab: string, label: string, text: string, key: string, value: unknown][] = [
    ['arrange', 'angle', '370', 'rotation', 10],
    ['arrange', 'angle', '-90', 'rotation', 270],
    ['arrange', 'angle', '12,345°', 'rotation', 12.35],
    ['style', 'lineWidth', '5000', 'strokeWidth', 999],
    ['style', 'lineWidth', '2,5 pt', 'strokeWidth', 2.5],
    ['style', 'lineWidth', '２．５ ｐｔ', 'strokeWidth', 2.5],
    ['arrange', 'angle', '−٤٥', 'rotation', 315],
    ['style', 'opacity', '50', 'opacity', 50],
    ['style', 'opacity', '-3', 'opacity', 0],
    ['text', 'global', '-1000', 'spacing', -999],
  ];
  for (const [tab, label, text, key, value] of cases) {
    const cell = addVertex();
    show(tab, cell);
    const before = steps();
    type(label, text);
    // The second time, the value is already there, so the difference in steps must still be 1.
    type(label, text);
    expect([label, text, graph.getCellStyle(cell)[key], steps() - before]).toEqual([label, text, value, 1]);
  }
});

test('a width, a wrong text, and Escape', () => {
  const { addVertex, graph, find, show, type, steps, ui } = openPanel();
  const cell = addVertex('aspect=fixed;');
  show('arrange', cell);
  type('width', '200');
  // The fixed aspect takes the height along, though only the width was typed.
  expect([cell.geometry!.width, cell.geometry!.height]).toEqual([200, 120]);
  const before = steps();
  type('width', 'abc');
  // A text without a number changes nothing, and the field shows the former value again with its
  // unit.
  expect(find('width').value).toBe('200 pt');

  const input = find('width');
  input.focus();
  input.value = '7';
  input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  // Escape drops the 7, gives the focus back to the diagram and adds no step. The count was taken
  // before 'abc', so it covers that entry as well.
  expect([cell.geometry!.width, document.activeElement, steps()]).toEqual([200, graph.container, before]);

  graph.view.unit = qzConstants.INCHES;
  // The unit is read when the panel is built, so the field shows inches only after a refresh.
  ui.format!.immediateRefresh();
  expect(find('width').value).toBe('2 "');
});

test('Tab leads from a changed field to the next one', async () => {
  const { addVertex, find, show } = openPanel();
  const cell = addVertex();
  show('arrange', cell);
  find('width').focus();
  // Real key presses are needed here, since a dispatched Tab event doesn't move the focus. The
  // first Tab has to store 190 and still lead to the height, even though the change may rebuild
  // the panel.
  await userEvent.keyboard('190{Tab}80{Tab}');
  expect([cell.geometry!.width, cell.geometry!.height]).toEqual([190, 80]);
});

test('a button that selects other cells keeps the keyboard, as long as there is one for these', () => {
  const { graph, addVertex, show, ui } = openPanel();
  const [first, second] = [addVertex(), addVertex()];
  show('arrange', first);
  // Only the start of the title is compared, so anything that follows the name doesn't matter.
  const isInFront = (): boolean => document.activeElement?.getAttribute('title')?.startsWith('toFront') ?? false;
  ui.format!.container.querySelector<HTMLElement>('[title^="toFront"]')!.focus();
  graph.setSelectionCell(second);
  ui.format!.immediateRefresh();
  expect(isInFront()).toBe(true);
  graph.clearSelection();
  ui.format!.immediateRefresh();
  // With nothing selected there is no such button any more, and the focus falls back to the
  // diagram, not to the page's body.
  expect(document.activeElement).toBe(graph.container);
});

test.each(['width', 'height'] as const)('a shape with the %s 0 can still be seen', label => {
  const { addVertex, show, type } = openPanel();
  const cell = addVertex();
  show('arrange', cell);
  type(label, '0');
  // Zero is raised to 1, since a shape without any extent couldn't be seen or grasped.
  expect(cell.geometry![label]).toBe(1);
});

// The first three are lengths and are converted to points. '600+20' only begins like a number and
// '30 °' has a unit that is no length, so both bring back the former 100; 'wide' holds no number
// at all.
test.each([
  ['5cm', 5 * 10 * qzConstants.PIXELS_PER_MM],
  ['2 "', 2 * qzConstants.PIXELS_PER_INCH],
  ['12,5 pt', 12.5],
  ['600+20', 100],
  ['wide', 100],
  ['30 °', 100],
])('%s in the field for the width gives %s points', (text, width) => {
  const { addVertex, show, type } = openPanel();
  const cell = addVertex();
  // Set before the panel is shown, so that 100 is the field's former value.
  cell.geometry!.width = 100;
  show('arrange', cell);
  type('width', text);
  expect(cell.geometry!.width).toBeCloseTo(width, 1);
});

test('undo in a field takes back what the field has changed, unless something is being typed', () => {
  const { addVertex, find, show, type } = openPanel();
  const cell = addVertex();
  show('arrange', cell);
  const { width } = cell.geometry!;
  type('width', '200');
  const undo = (): unknown => {
    find('width').dispatchEvent(new KeyboardEvent('keydown', { keyCode: 90, ctrlKey: true, bubbles: true }));
    return [cell.geometry!.width, find('width').value];
  };
  find('width').focus();
  find('width').value = '7';
  // The 7 differs from the text that the field was given, so it counts as being typed: the key
  // leaves the width at 200 and the 7 in place.
  expect(undo()).toEqual([200, '7']);
  // Now the text equals the one shown, nothing is being typed, and the same key takes back the
  // change of the width.
  find('width').value = '200 pt';
  expect(undo()).toEqual([width, `${width} pt`]);
});

test('what a shape holds turns with it, and what it hides while it is folded stays in its place', () => {
  const { addVertex, graph, show, type } = openPanel();
  const cell = addVertex('container=1;');
  const [inner, other] = [10, 50].map(x => graph.insertVertex(cell, null, '', x, 40, 20, 10));
  show('arrange', cell);
  type('angle', '90');
  expect(graph.getCellRotation(inner)).toBe(90);
  // Read after the turn, which may itself move the inner cells; only what happens from here on
  // must leave them alone.
  const places = [inner, other].map(({ geometry }) => [geometry!.x, geometry!.y]);
  graph.foldCells(true, false, [cell]);
  show('arrange', cell);
  type('width', '12');
  type('leftDistance', '300');
  // While the shape is folded, its new width and place must not be passed on to the cells that it
  // hides.
  expect([inner, other].map(({ geometry }) => [geometry!.x, geometry!.y])).toEqual(places);
});

test('a group that is selected with what it holds has the fields for itself', () => {
  const { addVertex, find, graph, show, type } = openPanel();
  const group = addVertex();
  const part = graph.insertVertex(group, null, '', 5, 5, 10, 10);
  // Both are selected, but the fields stand for the group alone, or they would show mixed values.
  show('arrange', group, part);
  expect(find('width').value).toBe(`${group.geometry!.width} pt`);
  type('width', '300');
  type('leftDistance', '70');
  type('angle', '90');
  // The part grows in proportion: the group goes from 100 to 300, so 10 becomes 30.
  expect([group, part].map(({ geometry }) => geometry!.width)).toEqual([300, 30]);
  expect(group.geometry!.x).toBe(70);
  // The part turns along with the group but isn't turned again for being selected itself, which
  // would make 180.
  expect([group, part].map(cell => graph.getCellRotation(cell))).toEqual([90, 90]);
});

test('places and sizes that follow from a table or a list are only shown', () => {
  const { graph, addVertex, find, show } = openPanel();
  const table = graph.addCell(graph.createTable(2, 2));
  const row = table.getChildAt(0)!;
  const list = addVertex('swimlane;childLayout=stackLayout;', 400);
  const entry = graph.insertVertex(list, null, '', 0, 0, 80, 20);
  const fields = ['leftDistance', 'topDistance', 'width', 'height'];
  const isOff = (cell: qzCell): boolean[] => {
    show('arrange', cell);
    return fields.map(label => find(label).disabled);
  };
  // The columns follow `fields`. A table can be moved and sized freely, a row takes only a height,
  // and a cell of the table and an entry of the list take both sizes but no place.
  expect([table, row, row.getChildAt(0)!, entry].map(isOff)).toEqual([
    [false, false, false, false],
    [true, true, true, false],
    [true, true, false, false],
    [true, true, false, false],
  ]);
});

test('cells that differ show it, and take any value together', () => {
  const { graph, addVertex, find, show, type } = openPanel();
  const cells = [addVertex('strokeWidth=3;rounded=1;'), addVertex('strokeWidth=5;', 200)];
  show('style', ...cells);
  // Cells with different values are marked by a class on a text field and by the indeterminate
  // state on a checkbox.
  expect([find('lineWidth').className, find('rounded').indeterminate]).toEqual(['geMixed', true]);
  // A cell without the key already has the typed value, but gets it all the same.
  type('lineWidth', '1');
  expect(cells.map(cell => graph.getCellStyle(cell).strokeWidth)).toEqual([1, 1]);
  expect(find('lineWidth').className).toBe('');

  // Only the first cell gets a pattern, so the selection is mixed again, this time in a list of
  // choices.
  graph.setCellStyles('fillStyle', 'hatch', [cells[0]]);
  show('style', ...cells);
  const patterns = find<HTMLSelectElement>('fillStyle');
  expect(patterns.selectedOptions[0].text).toBe('—');
  patterns.value = 'auto';
  patterns.dispatchEvent(new Event('change'));
  // The choice reaches both cells, including the one that had no `fillStyle` of its own.
  expect(cells.map(cell => graph.getCellStyle(cell).fillStyle)).toEqual(['auto', 'auto']);
});

// Shift makes a step of 10 and the plain key one of 1, so up and down come to +9: 20 becomes 29
// and 200 becomes 209. The angle passes a full turn on the way: 355 + 10 gives 5, then 4.
test.each([
  ['arrange', 'leftDistance', (cell: qzCell) => cell.geometry!.x, [29, 209]],
  ['text', 'fontSize', (cell: qzCell) => Number(/fontSize=(\d+)/.exec(cell.style!)![1]), [29, 39]],
  ['arrange', 'angle', (cell: qzCell) => Number(/rotation=(\d+)/.exec(cell.style!)![1]), [4, 99]],
])('the arrows of a field change cells that differ by a step each: %s, %s', (tab, label, read, expected) => {
  const { addVertex, find, show, steps, ui } = openPanel();
  const cells = [addVertex('fontSize=20;rotation=355;', 20), addVertex('fontSize=30;rotation=90;', 200)];
  show(tab, ...cells);
  const press = (key: string, shiftKey = false): void => {
    // Looked up for each press, because the refresh at the end may have replaced the field.
    const field = find(label);
    field.focus();
    field.dispatchEvent(new KeyboardEvent('keydown', { key, shiftKey }));
    ui.format!.immediateRefresh();
  };
  const before = steps();
  press('ArrowUp', true);
  press('ArrowDown');
  expect(cells.map(read)).toEqual(expected);
  // Each press is one step of the history, however many cells it changes.
  expect(steps()).toBe(before + 2);
});

test('typing outlives other changes, and is meant for the cells that were selected', () => {
  const { graph, addVertex, find, show, ui } = openPanel();
  const [first, second] = [addVertex(), addVertex('', 200)];
  show('arrange', first);
  find('width').focus();
  find('width').value = '33';
  find('width').setSelectionRange(1, 1);
  // A change to a cell that isn't selected is enough to have the panel rebuilt while the 33 is
  // still unconfirmed.
  graph.setCellStyles('rounded', '1', [second]);
  ui.format!.immediateRefresh();
  const input = find('width');
  // The focus, the text and the position of the cursor are all carried over, and the width of the
  // cell is still untouched.
  expect([document.activeElement, input.value, input.selectionStart]).toEqual([input, '33', 1]);
  expect(first.geometry!.width).toBe(100);

  graph.setSelectionCell(second);
  ui.format!.immediateRefresh();
  // The new selection completes the entry, but for the cell it was typed for: the first gets 33,
  // the second keeps 100.
  expect([first.geometry!.width, second.geometry!.width]).toEqual([33, 100]);
  expect(find('width').value).toBe('100 pt');
});

test('a label that is edited keeps its text when the panel changes the cell', () => {
  const { graph, addVertex, show, type, ui } = openPanel();
  const cell = addVertex('html=1;', 0, 0, 'old');
  show('style', cell);
  graph.startEditingAtCell(cell);
  graph.cellEditor.textarea!.innerHTML = 'new';
  // While a label is edited, the panel remembers its tab under `text`, so this opens the style
  // tab, where the line width is.
  ui.format!.chosenTabs.text = 'style';
  ui.format!.immediateRefresh();
  type('lineWidth', '4');
  // The label's new text is stored along with the style, and the editor stays open; otherwise
  // redrawing the cell could bring 'old' back.
  expect([cell.value, graph.getCellStyle(cell).strokeWidth]).toEqual(['new', 4]);
  expect(graph.isEditing(cell)).toBe(true);
});

/** The panel for a label that is being edited, with the selection that `select` makes in its text. */
const openLabel = (text: string, select: (editor: HTMLElement) => void) => {
  const panel = openPanel();
  const { graph, addVertex, show, ui } = panel;
  const cell = addVertex('html=1;', 0, 0, text);
  show('text', cell);
  graph.startEditingAtCell(cell);
  const editor = graph.cellEditor.textarea!;
  editor.focus();
  // The selection has to be there before the refresh, since the panel shows the format of the text
  // at that place.
  select(editor);
  ui.format!.chosenTabs.text = 'text';
  ui.format!.immediateRefresh();
  return { ...panel, cell, editor };
};

const fill = (field: HTMLInputElement, value: string): void => {
  // A press comes before the focus, as with a real mouse, so that the panel can note the label's
  // selection before the field takes it. The value stays unconfirmed: callers send Enter or press
  // a button.
  field.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  field.focus();
  field.value = value;
};

test('the format of a paragraph stays with the text, and so does the cursor', async () => {
  const { graph, cell, find } = openLabel('first<br>second', editor =>
    window.getSelection()!.collapse(editor.lastChild, 3),
  );
  // The field appears only some time after the panel is built, so the test waits for it.
  await vi.waitFor(() => find('lineheight'));
  const field = find('lineheight');
  fill(field, '2');
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  // The bar shows where the cursor ended up: it was set after 'sec' and has to be there still once
  // the field has been used.
  document.execCommand('insertText', false, '|');
  graph.stopEditing(false);
  // Only the line with the cursor is wrapped; the first one keeps its form.
  expect(cell.value).toBe('first<br><div style="line-height: 2;">sec|ond</div>');
});

test('a size that is typed into the panel at the caret is that of the next letters, which stay bold', async () => {
  const { graph, cell, find } = openLabel('old', editor => {
    window.getSelection()!.collapse(editor.firstChild, 3);
    // With nothing selected, bold applies to no letter yet, only to the ones typed next. The size
    // from the panel must not lose that.
    document.execCommand('bold');
  });
  const field = find('fontSize');
  fill(field, '30');
  field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
  document.execCommand('insertText', false, 'new');
  graph.stopEditing(false);
  // 'old' stays as it was, and the new letters have both the size and the bold type.
  expect(cell.value).toBe('old<font style="font-size: 30px;"><b>new</b></font>');
});

test('the buttons of the panel tell at the caret how the next letter will look', async () => {
  const { ui } = openLabel('old', editor => window.getSelection()!.collapse(editor.firstChild, 3));
  const panel: HTMLElement = ui.format!.container;
  const getPressed = (): string[] =>
    [...panel.querySelectorAll<HTMLElement>('[aria-pressed=true]')]
      .map(({ title }) => title.split(' ')[0])
      .filter(name => ['bold', 'superscript'].includes(name));
  ui.actions.get('bold')!.funct();
  ui.actions.get('superscript')!.funct();
  // The buttons follow the state of the text with a delay, hence the waiting.
  await vi.waitFor(() => expect(getPressed()).toEqual(['bold', 'superscript']));
  ui.actions.get('bold')!.funct();
  await vi.waitFor(() => expect(getPressed()).toEqual(['superscript']));
});

test('a button for the text works after a field of the panel, whose number counts as well', () => {
  const { graph, cell, find, ui } = openLabel('old', editor => window.getSelection()!.selectAllChildren(editor));
  const field = find('fontSize');
  // No Enter follows: the 30 is still unconfirmed when the button is pressed.
  fill(field, '30');
  const button = [...ui.format!.container.querySelectorAll('button')].find(({ title }) =>
    title.startsWith('subscript'),
  )!;
  button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, cancelable: true }));
  button.click();
  graph.stopEditing(false);
  expect(cell.value).toMatch(/<sub>.*old/);
  // Both must arrive, the size from the field and the subscript from the button, on the text that
  // was selected before the field took the focus.
  expect(cell.value).toContain('font-size: 30px');
});

test('text without a colour is transparent', () => {
  const { editor, find } = openLabel('text', editor => window.getSelection()!.selectAllChildren(editor));
  find('fontColor').click();
  expect(getComputedStyle(editor.firstElementChild!).color).toBe('rgba(0, 0, 0, 0)');
});

test('changes of one frame build the panel once, and a pressed button stays until it is released', async () => {
  const { graph, addVertex, find, show, ui } = openPanel();
  // The timeout inside the callback lets everything else that was planned for the same frame run
  // first.
  const nextFrame = (): Promise<void> => new Promise(done => requestAnimationFrame(() => setTimeout(done)));
  const cell = addVertex();
  show('arrange', cell);
  // Waits for the build that `show` has caused, so that it isn't counted below.
  await nextFrame();
  const format = ui.format as any;
  const { panel } = format;
  let builds = 0;
  const { build } = format;
  // Replaced on this one object and passed on to the real method, which makes the builds countable
  // without changing them.
  format.build = function (this: unknown) {
    builds++;
    build.call(this);
  };
  const button = find('horizontal');
  button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  graph.setCellStyles('rounded', '1', [cell]);
  graph.setCellStyles('glass', '1', [cell]);
  await nextFrame();
  // While the button is held down, the two changes wait. A rebuild now would take the button away
  // before its click could arrive.
  expect([ui.format!.panel, button.isConnected, builds]).toEqual([panel, true, 0]);
  button.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
  await nextFrame();
  // The release lets the delayed build happen, once for both changes.
  expect([button.isConnected, builds]).toEqual([false, 1]);
});

test('a press right after a selection finds the panel of that', async () => {
  const { graph, addVertex, find, show } = openPanel();
  const [former, next] = [addVertex(), addVertex()];
  show('style', former);
  graph.setSelectionCell(next);
  // Only a microtask passes, no frame: the panel for the new selection must be there by then, or
  // the click would change the former cell.
  await Promise.resolve();
  find('shadow').click();
  expect([former, next].map(cell => graph.getCellStyle(cell).shadow)).toEqual([undefined, 1]);
});

test('a key and a click at once are for what is selected by then', async () => {
  const { graph, addVertex, find, show } = openPanel();
  const [former, next] = [addVertex(), addVertex()];
  show('style', former);
  const press = (button: HTMLElement, name: string): boolean =>
    button.dispatchEvent(new PointerEvent(name, { bubbles: true }));
  find('shadow').focus();
  press(find('shadow'), 'pointerdown');
  press(find('shadow'), 'pointerup');
  // A `detail` of 1 marks a click by mouse; one made by the keyboard has 0. After it the diagram
  // has the focus, so the following key goes there.
  find('shadow').dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
  expect(document.activeElement).toBe(graph.container);
  graph.container!.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true }));
  graph.setSelectionCell(next);
  await Promise.resolve();
  const button = find('shadow');
  press(button, 'pointerdown');
  // Pressing must not replace the button, as the click that follows would then reach nothing.
  expect(button.isConnected).toBe(true);
  button.click();
  // The first click is for the former cell and the second for the next, with no click lost or
  // given to the wrong one.
  expect([former, next].map(cell => graph.getCellStyle(cell).shadow)).toEqual([1, 1]);
});

test('the tabs follow the selection', () => {
  const { addVertex, graph, ui, show, texts } = openPanel();
  const tabs = (): string[] => [...ui.format!.container.querySelectorAll('[role=tab]')].map(tab => tab.textContent);
  const locked = addVertex('editable=0;');
  const text = graph.insertVertex(null, null, 'text', 0, 0, 0, 0, 'text;');
  show('style', locked);
  // A locked cell keeps a single tab, and the panel offers to unlock it.
  expect([tabs(), texts()]).toEqual([['arrange'], expect.stringContaining('unlock')]);
  show('style', text);
  // A cell that is only text has no tab for the style.
  expect(tabs()).toEqual(['text', 'arrange']);
  show('style', addVertex());
  expect(tabs()).toEqual(['style', 'text', 'arrange']);
  graph.clearSelection();
  ui.format!.immediateRefresh();
  // With nothing selected, the tabs are those for the diagram as a whole.
  expect(tabs()).toEqual(['diagram', 'style']);
});
