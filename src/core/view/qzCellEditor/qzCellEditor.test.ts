/*
 * Drives the label editor of a graph in a browser page and checks what reaches the model, the
 * screen and the history of typing. Before each test a new graph of 600 by 400 pixels gets one
 * cell with the text "old". The shared `edits` counts UNDO events, which tells one undoable change
 * from several. A typical test opens the editor through `edit`, changes the element by keys or
 * directly, ends with `stopEditing` and then looks at the cell. Where a test inserts a further
 * cell and counts afterwards, it first sets `edits` back to zero, because the insertion counts as
 * well.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzGraph } from '../qzGraph';

let graph: qzGraph;
let cell: qzCell;
let edits: number;

beforeEach(() => {
  document.body.innerHTML = '<div style="width: 600px; height: 400px"></div>';
  graph = new qzGraph(document.body.firstElementChild as HTMLElement);
  cell = insert('old', '');
  edits = 0;
  // Listens only from here on, so that inserting the cell above isn't counted.
  graph.model.addListener(qzEvent.UNDO, () => edits++);
});

// An open label would lie above what later tests press in this page.
afterEach(() => graph.destroy());

const insert = (value: string, style: string): qzCell => {
  const vertex = new qzCell(value, new qzGeometry(100, 100, 120, 60), style);
  vertex.vertex = true;
  return graph.model.add(graph.getDefaultParent(), vertex)!;
};

/** Starts editing and waits until the element is shown. */
const edit = async (edited: qzCell, initialText?: string): Promise<HTMLElement> => {
  // Without a trigger `startEditing` shows the element at once. Only a press of the mouse would
  // put that off to a timer.
  graph.cellEditor.startEditing(edited, null, initialText);
  await vi.waitFor(() => expect(graph.cellEditor.textarea?.isConnected).toBe(true));
  return graph.cellEditor.textarea!;
};

test('the text and a chosen alignment become one undoable change', async () => {
  const element = await edit(cell);
  expect(window.getSelection()!.toString()).toBe('old');
  // Setting the markup fires no input event. The change is found all the same, since `stopEditing`
  // compares the markup with that at the beginning. The last, empty line has to survive as the
  // newline at the end of the value.
  element.innerHTML = 'a &lt;b&gt;<div>second</div><div><br></div>';
  graph.cellEditor.setAlign('right');
  graph.stopEditing(false);
  expect(cell.value).toBe('a <b>\nsecond\n');
  expect(cell.style).toContain('align=right');
  expect(edits).toBe(1);
  expect(element.isConnected).toBe(false);

  // Nothing differs from the initial markup and no alignment was chosen, so `storeValue` isn't
  // even called.
  await edit(cell);
  graph.stopEditing(false);
  expect(edits).toBe(1);
});

test('a press in a text that editing has selected begins a selection there, unless it is to grow', async () => {
  for (const [shiftKey, selected] of [
    [true, 'old'],
    [false, ''],
  ] as const) {
    // A dispatched event moves no selection by itself, so what is seen here is the work of the
    // editor's own listener. With Shift the selection stays, as the user wants to extend it.
    (await edit(cell)).dispatchEvent(new PointerEvent('pointerdown', { shiftKey, bubbles: true }));
    expect(window.getSelection()!.toString()).toBe(selected);
    graph.stopEditing(true);
  }
});

test.each([
  ['', 120],
  ['labelBackgroundColor=#ff0000', 20],
])(
  'the editor takes clicks all over the width of the cell, but no box becomes wider than its text: %s',
  async (style, width) => {
    // The cell is 120 wide, and the room beside the short text is filled with padding. With a
    // background that padding would show as a box that is too wide, so there the element stays
    // about as wide as the word.
    const element = await edit(insert('old', `html=1;whiteSpace=wrap;${style}`));
    expect(Math.abs(element.getBoundingClientRect().width - width)).toBeLessThan(5);
  },
);

test.each([
  [0.05, 11],
  [0.5, 6],
])('at a scale of %f, a text of 12 pixels is typed in letters of %f', async (scale, size) => {
  graph.view.setScale(scale);
  const element = await edit(cell);
  const { height } = element.getBoundingClientRect();
  // The bounding box includes the transform and `offsetHeight` doesn't, so their quotient is the
  // scale of the text. At 0.05 the letters would be 12 * 0.05 = 0.6 pixels high, less than 5, and
  // are raised to 11. At 0.5 they are 6 and stay so.
  expect((12 * height) / element.offsetHeight).toBeCloseTo(size);
});

test('an alignment alone keeps the text as it is', async () => {
  cell = insert('two  blanks & a\nline\n', '');
  edits = 0;
  await edit(cell);
  // The chosen alignment alone makes `stopEditing` store, and the text goes through markup and
  // back with it. Double blanks, the ampersand and the last newline must come out unchanged.
  graph.cellEditor.setAlign('left');
  graph.stopEditing(false);
  expect(cell.value).toBe('two  blanks & a\nline\n');
  expect(edits).toBe(1);
});

test('cancelling and another edit discard the text', async () => {
  const other = insert('other', '');
  // Starting another edit first cancels the one in progress, so both ways must have the same
  // effect.
  for (const end of [() => graph.stopEditing(true), () => graph.cellEditor.startEditing(other)]) {
    const element = await edit(cell);
    element.textContent = 'typed';
    end();
    expect(element.isConnected).toBe(false);
    expect(cell.value).toBe('old');
  }
});

test('hiding the cell with its layer keeps the text', async () => {
  (await edit(cell)).textContent = 'typed';
  // The cell loses its state in the view, upon which `followLabel` ends the edit without
  // cancelling it. `stopEditing` then creates a state to store the text with.
  graph.model.setVisible(graph.getDefaultParent(), false);
  expect(graph.isEditing()).toBe(false);
  expect(cell.value).toBe('typed');
});

test('an edit that ends before its element is shown leaves nothing behind', async () => {
  graph.cellEditor.startEditing(cell);
  graph.stopEditing(false);
  await new Promise(resolve => setTimeout(resolve, 20));
  expect(document.querySelector('.qzCellEditor')).toBeNull();
  expect(graph.view.getState(cell)!.text!.node.style.visibility).not.toBe('hidden');
});

test('the placeholder of an empty label goes with the first input and is never stored', async () => {
  graph.cellEditor.emptyLabelText = '<i>Text</i>';
  const empty = insert('', '');
  edits = 0;
  expect((await edit(empty)).textContent).toBe('Text');
  // The initial markup was noted before the placeholder was put in. Once the placeholder is
  // removed, the element is as empty as at the beginning and nothing is stored.
  graph.stopEditing(false);
  expect(edits).toBe(0);

  await edit(empty);
  // The first key removes the placeholder for good. Whatever break the browser leaves after the
  // deletion must not count as a text.
  await userEvent.keyboard('x{Backspace}');
  graph.stopEditing(false);
  expect(edits).toBe(0);

  const element = await edit(empty);
  await userEvent.keyboard('x');
  expect(element.innerHTML).toBe('x');
  graph.stopEditing(false);
  expect(empty.value).toBe('x');
});

test.each(['text', ''])('the view stays where it is when all of the text %j is in sight', async text => {
  const { container } = graph;
  container!.style.overflow = 'auto';
  const wide = insert(text, 'html=1;whiteSpace=wrap;');
  graph.model.setGeometry(wide, new qzGeometry(10, 100, 1000, 60));
  await edit(wide);
  // The text is centred, at 10 + 500 = 510, within the 600 pixels of the container. With a width
  // of 1800 it is at 910 and has to be scrolled to. For an empty text the place of the caret
  // counts.
  expect(container!.scrollLeft).toBe(0);
  graph.stopEditing(false);
  graph.model.setGeometry(wide, new qzGeometry(10, 100, 1800, 60));
  await edit(wide);
  expect(container!.scrollLeft).toBeGreaterThan(0);
});

test('a typed character replaces the label, with the caret behind it, until it is undone', async () => {
  // The character is inserted as text, not as markup, and forms one step with what is typed next.
  const element = await edit(cell, '<');
  document.execCommand('insertText', false, 'b');
  expect(element.textContent).toBe('<b');
  document.execCommand('undo');
  expect(element.textContent).toBe('old');
  // Who types on replaces it again
  expect(window.getSelection()!.toString()).toBe('old');
  document.execCommand('redo');
  graph.stopEditing(false);
  expect(cell.value).toBe('<b');
});

test('the text of a cell that follows it in size is typed where it stands afterwards', async () => {
  const growing = insert('old', 'autosize=1;html=1;whiteSpace=wrap');
  const getPlace = (node: Node): DOMRect => {
    const range = document.createRange();
    range.selectNodeContents(node);
    return range.getBoundingClientRect();
  };
  const getLabelPlace = (): DOMRect => {
    const { node } = graph.view.getState(growing)!.text!;
    return getPlace(document.createTreeWalker(node, NodeFilter.SHOW_TEXT).nextNode()!);
  };
  const typed = getPlace(await edit(growing, 'a text that is much wider than the cell'));
  graph.stopEditing(false);
  const label = getLabelPlace();
  // The editor only estimates the width that the cell will get on the grid, so the place may
  // differ by part of a grid step.
  expect(Math.abs(typed.left - label.left)).toBeLessThan(graph.gridSize / 3);
  expect(typed.width).toBeCloseTo(label.width, 0);
  // Merely opened, it doesn't move, however little room it has
  graph.model.setGeometry(growing, new qzGeometry(10, 100, label.width + 6, 60));
  const { left } = getLabelPlace();
  // The room of 6 is less than the spare width that the editor assumes with a grid of 10, 4 + 5 =
  // 9. The measured width of the label then decides, which keeps the text in place.
  expect(getPlace(await edit(growing)).left).toBeCloseTo(left, 0);
});

test('Escape discards the text, or keeps it when set so', async () => {
  const press = (init: KeyboardEventInit): boolean =>
    graph.cellEditor.textarea!.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Escape', cancelable: true, ...init }),
    );
  // The case that stores comes last, because the others expect the cell to hold "old" still.
  for (const [escapeCancels, shiftKey, expected] of [
    [true, false, 'old'],
    [false, true, 'old'],
    [false, false, 'new'],
  ] as const) {
    graph.cellEditor.escapeCancelsEditing = escapeCancels;
    (await edit(cell)).textContent = 'new';
    press({ shiftKey });
    expect(cell.value).toBe(expected);
  }
});

const labelRect = (node: Node): DOMRect => {
  const range = document.createRange();
  range.selectNodeContents(node);
  return range.getBoundingClientRect();
};

test.each([
  'html=1;align=left;verticalAlign=top',
  'html=1;whiteSpace=wrap;verticalAlign=bottom',
  'html=1;whiteSpace=wrap;fontSize=60',
  'html=1;whiteSpace=wrap;overflow=width;align=right',
  'html=1;rotation=30;fontSize=20',
  'html=1;horizontal=0;align=left',
  'align=right;verticalAlign=bottom',
  'html=1;whiteSpace=wrap;textDirection=vertical-lr',
  'fontSize=17',
])('while editing, the text stands where the label stood: %s', async style => {
  graph.view.setScale(1.5);
  const labelled = insert('Some words to wrap around', style);
  const { text } = graph.view.getState(labelled)!;
  const before = labelRect(text!.isHtml() ? text!.getContentNode()! : text!.node.querySelector('text')!);
  const element = await edit(labelled);
  const after = labelRect(element);
  expect(text!.node.style.visibility).toBe('hidden');
  expect(Math.abs(after.x - before.x)).toBeLessThan(1);
  // Centres are compared, as the boxes of a plain label and of an element may differ in height.
  expect(Math.abs(after.y + after.height / 2 - before.y - before.height / 2)).toBeLessThan(1);
  expect(Math.abs(after.width - before.width)).toBeLessThan(1);
});

test('undo takes back what was typed word by word, and what commands have changed, such as rows of a table', async () => {
  const element = await edit(cell);
  await userEvent.keyboard('one two');
  graph.cellEditor.setAlign('right');
  // `setAlign` records its step in a microtask. Without this pause the table would become part of
  // the same step.
  await Promise.resolve();
  element.innerHTML = '<table><tbody><tr><td>a</td></tr></tbody></table>';
  await Promise.resolve();
  element.querySelector('table')!.insertRow();
  const seen: unknown[] = [];
  const go = (steps: number): void => {
    if (graph.cellEditor.history!.go(steps)) {
      seen.push([element.querySelectorAll('tr').length, element.textContent.trim(), graph.cellEditor.align]);
    }
  };
  // There are only five steps to take back. The sixth call finds none and adds nothing to `seen`.
  for (let i = 0; i < 6; i++) go(-1);
  expect(seen).toEqual([
    [1, 'a', 'right'],
    [0, 'one two', 'right'],
    [0, 'one two', null],
    [0, 'one', null],
    [0, 'old', null],
  ]);
  go(1);
  expect(seen.at(-1)).toEqual([0, 'one', null]);
});

test('a text that is being typed is a step of its own before other changes, also when its cell goes with them', async () => {
  await edit(cell);
  await userEvent.keyboard('one');
  transaction(graph.model, () => graph.model.setStyle(cell, 'fillColor=red'));
  // The text is stored before the style changes, which makes two changes, and the edit goes on.
  // Removing the cell later adds two more in the same way, but then ends the edit.
  expect([cell.value, edits, graph.isEditing()]).toEqual(['one', 2, true]);
  await userEvent.keyboard(' two');
  graph.model.remove(cell);
  expect([cell.value, edits, graph.isEditing()]).toEqual(['one two', 4, false]);
});

test('an open label looks as its cell does, also after all has been painted anew', async () => {
  const element = await edit(cell);
  graph.setCellStyles('fontColor', 'red', [cell]);
  expect(element.style.color).toBe('red');
  // Painting anew may show the label again, so the editor has to hide it once more.
  graph.refresh();
  expect(graph.view.getState(cell)!.text!.node!.style.visibility).toBe('hidden');
});

test('what an input method has put together is a step as soon as it is complete', async () => {
  const element = await edit(cell);
  for (const text of ['に', '日本']) {
    element.textContent = text;
    element.dispatchEvent(new InputEvent('input', { inputType: 'insertCompositionText', isComposing: true }));
    await Promise.resolve();
  }
  const { history } = graph.cellEditor;
  expect(history!.hasChanged()).toBe(true);
  element.dispatchEvent(new CompositionEvent('compositionend', { data: '日本' }));
  const texts = [-1, 1].map(steps => {
    history!.go(steps);
    return element.textContent;
  });
  // One step back leads to "old", so the intermediate text of the composition was no step of its
  // own.
  expect(texts).toEqual(['old', '日本']);
});
