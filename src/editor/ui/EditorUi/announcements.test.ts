/*
 * Checks what screen readers are told about the diagram and where the keyboard focus goes, with
 * real key presses in a browser. A fresh window is opened before each test and destroyed after it,
 * and the English texts are loaded so that expectations can be written in words. Tests act through
 * keys or straight on the graph, then wait with `tells` for the exact text of the announcer
 * element. Waiting is needed because changes of the selection are told after a short pause and
 * merged with what follows within it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { qzResources } from '../../../core/util/qzResources';
import { texts } from '../../../texts';
import { openWindow, type TestWindow } from '../openWindow.testing';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
  qzResources.resources = Object.fromEntries(Object.entries(texts).map(([key, [, english]]) => [key, english]));
});
afterEach(() => opened.ui.destroy());

/**
 * Compares the whole text, so a leftover part such as "Deleted; " in front makes a test fail.
 * Until the announcer exists, the text is undefined and the wait goes on.
 */
const tells = (text: string): Promise<void> =>
  vi.waitFor(() => expect(document.querySelector('.geAnnouncer')?.textContent).toBe(text));

test('a dialog gives the keyboard back to the button that was pressed with it, and after clicks and menus to the canvas', async () => {
  const { ui, graph } = opened;
  const button = document.body.appendChild(document.createElement('button'));
  button.textContent = 'Open';
  button.addEventListener('click', () => ui.openDialog(document.createElement('div'), { width: 100 }));
  // Pairs a way to press the button with the element that has the focus after Escape. The entry
  // that marks the button as one for a menu comes last, since the mark stays on it.
  const open: [press: () => Promise<void>, next: Element][] = [
    [() => userEvent.keyboard('{Enter}'), button],
    [() => userEvent.click(button), graph.container!],
    [
      () => {
        button.ariaHasPopup = 'menu';
        button.focus();
        return userEvent.keyboard('{Enter}');
      },
      graph.container!,
    ],
  ];
  button.focus();
  for (const [press, next] of open) {
    await press();
    await userEvent.keyboard('{Escape}');
    await vi.waitFor(() => expect(document.activeElement).toBe(next));
  }
});

test('the canvas gets the keyboard when the button that a key has pressed goes with what it did', async () => {
  const { ui, graph } = opened;
  const button = ui.container.appendChild(document.createElement('button'));
  button.addEventListener('click', event => {
    // Listeners further up that wait for the click to bubble never get it, so the way back to the
    // canvas can't depend on them.
    event.stopPropagation();
    button.remove();
  });
  button.focus();
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(document.activeElement).toBe(graph.container));
});

test('Tab leads through a page inside of a dialog and round again, and Escape closes the dialog from there', async () => {
  const page = document.createElement('iframe');
  page.srcdoc = '<input><button></button>';
  const loaded = new Promise(resolve => page.addEventListener('load', resolve));
  opened.ui.openDialog(page, { width: 200, height: 100 });
  // Before it has loaded, the frame holds an empty document without the two stops that Tab should
  // find.
  await loaded;
  const places: (string | undefined)[] = [];
  for (const keys of ['{Tab}', '{Tab}', '{Tab}', '{Tab}{Tab}', '{Shift>}{Tab}{/Shift}', '{Shift>}{Tab}{/Shift}']) {
    await userEvent.keyboard(keys);
    const { activeElement } = document;
    // While the focus is inside the frame, the outer document names the frame itself as its active
    // element, so the place is read from the frame's own document.
    places.push(activeElement === page ? page.contentDocument!.activeElement!.tagName : activeElement!.className);
  }
  const close = expect.stringContaining('geDialogClose');
  expect(places).toEqual(['INPUT', 'BUTTON', close, 'INPUT', close, 'BUTTON']);
  // The focus is on the button in the frame here. Key events there don't bubble into the outer
  // document, so the dialog has to hear Escape from within the frame.
  await userEvent.keyboard('{Escape}');
  expect(page.isConnected).toBe(false);
});

test('Tab stays in a dialog that begins and ends with one of several choices', async () => {
  const content = document.createElement('div');
  // Tab stops at the checked one of radio buttons with the same name, and a tabindex of -1 takes
  // the last button out of the order. So the stops are #chosen and #one, although neither the
  // first nor the last control is among them.
  content.innerHTML = `<input type="radio" name="a"><input type="radio" name="a" id="chosen" checked>
    <button id="one"></button><button tabindex="-1"></button>`;
  opened.ui.openDialog(content, { width: 200, closable: false });
  content.querySelector<HTMLElement>('#chosen')!.focus();
  const places: string[] = [];
  for (const keys of ['{Tab}', '{Tab}', '{Shift>}{Tab}{/Shift}', '{Shift>}{Tab}{/Shift}']) {
    await userEvent.keyboard(keys);
    places.push(document.activeElement!.id);
  }
  expect(places).toEqual(['one', 'chosen', 'one', 'chosen']);
});

test('keys with which an input method takes or gives up its suggestion are no commands for a dialog', () => {
  const { ui } = opened;
  const field = document.createElement('input');
  ui.openDialog(field, { width: 100 });
  const press = (init: KeyboardEventInit): boolean =>
    field.dispatchEvent(new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...init }));
  // Browsers mark a key that an input method takes either with isComposing or with the key code
  // 229. Both have to be ignored before the plain Escape closes the dialog.
  press({ key: 'Escape', isComposing: true });
  press({ key: 'Escape', keyCode: 229 });
  expect(field.isConnected).toBe(true);
  press({ key: 'Escape' });
  expect(field.isConnected).toBe(false);
});

test('who goes through a diagram with Tab hears what each shape is, says and leads to', async () => {
  const { graph, addVertex, addEdge } = opened;
  const order = addVertex('rounded=1;html=1;', 0, 0, '<b>Order</b>&nbsp;comes');
  const paid = addVertex('rhombus;', 0, 100, 'Paid?');
  const parcel = addVertex('shape=qzgraph.flowchart.stored_data;', 0, 200);
  addEdge(order, paid);
  const yes = addEdge(paid, parcel);
  graph.model.setValue(yes, 'yes');
  graph.container!.focus();
  // Tab leads through the three shapes first and then through the two lines. Tags and the hard
  // space of a label are told as plain text, a shape without a label goes by its kind, and the
  // label of a line follows in brackets the shape it leads to or comes from.
  for (const text of [
    'Rounded Rectangle: Order comes; to: Paid?',
    'Diamond: Paid?; from: Order comes; to: Stored Data (yes)',
    'Stored Data; from: Paid? (yes)',
    'Line; from: Order comes; to: Paid?',
    'Line: yes; from: Paid?; to: Stored Data',
  ]) {
    await userEvent.keyboard('{Tab}');
    await tells(text);
  }
  // The last Tab has selected this line, so losing its target changes the description while the
  // selection stays the same.
  graph.model.setTerminal(yes, null, false);
  await tells('Line: yes; from: Paid?; to: nothing');
  graph.selectAll();
  await tells('5 selected');
  await userEvent.keyboard('{Escape}');
  await tells('Nothing is selected');

  graph.setSelectionCell(parcel);
  await tells('Stored Data');
  // The description is still "Stored Data", so just the part of the place that differs is told.
  await userEvent.keyboard('{ArrowRight}');
  await tells('left 1, top 200');
  await userEvent.keyboard('{Delete}');
  await tells('Deleted; Nothing is selected');

  const lane = addVertex('swimlane;', 0, 200, 'Sales');
  graph.setSelectionCell(graph.insertVertex(lane, null, 'Ship', 0, 30, 80, 20));
  await tells('Rectangle: Ship; in: Sales');
});

test('a shape is told to be locked, collapsed or linked, and keys lead to its link, back and on', async () => {
  const { graph, run, addVertex } = opened;
  const cell = addVertex('swimlane;', 0, 0, 'Lane');
  addVertex('', 200, 0, 'Next');
  graph.setLinkForCell(cell, 'https://example.org/');
  graph.model.setCollapsed(cell, true);
  graph.container!.focus();
  await userEvent.keyboard('{Tab}');
  await tells('Container: Lane; collapsed; has a link');
  await userEvent.keyboard('{Alt>}{Shift>}k{/Shift}{/Alt}');
  expect(document.activeElement!.getAttribute('href')).toBe('https://example.org/');
  // Past the buttons that change and remove it
  await userEvent.keyboard('{Tab}{Tab}{Tab}');
  await tells('Rectangle: Next');
  // From the link, two Tabs lead to the button that removes it. Enter presses that, so "has a
  // link" is gone from the text and the canvas has the focus again.
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}{Alt>}{Shift>}k{/Shift}{/Alt}{Tab}{Tab}{Enter}');
  await tells('Container: Lane; collapsed');
  expect(document.activeElement).toBe(graph.container);
  run('lockUnlock');
  await tells('Container: Lane; locked; collapsed');
});

test('commands of keys tell what they have done where nothing else does', async () => {
  const { graph, addVertex } = opened;
  graph.setSelectionCell(addVertex('html=1;', 0, 0, '<b>Order</b>'));
  graph.container!.focus();
  await tells('Rectangle: Order');
  // The label is bold through its tag, so the first press switches bold off and the second one on.
  // Duplicating selects another cell, which is told although its words equal the last ones, and
  // then the command isn't named.
  for (const [keys, text] of [
    ['{Control>}b{/Control}', 'bold: off'],
    ['{Control>}b{/Control}', 'bold: on'],
    ['{Alt>}{Shift>}a{/Shift}{/Alt}', 'connectionArrows: off'],
    ['{Control>}r{/Control}', 'turn'],
    ['{Alt>}{Shift>}f{/Shift}{/Alt}', 'Copied to the clipboard'],
    ['{Control>}d{/Control}', 'Rectangle: Order'],
  ]) {
    await userEvent.keyboard(keys);
    await tells(text);
  }
});

test('a diagram that is only read is a text for screen readers, and has no keys of its own', () => {
  const { graph } = opened;
  const describe = (isEnabled: boolean): [string | null, boolean] => {
    graph.setEnabled(isEnabled);
    const { role, ariaDescription } = graph.container!;
    return [role, ariaDescription !== ''];
  };
  // The canvas is disabled first and then enabled again, so both directions of the change are
  // seen.
  expect([false, true].map(describe)).toEqual([
    ['document', false],
    ['application', true],
  ]);
});

test('a group that is taken apart is no loss', async () => {
  const { ui, graph, addVertex } = opened;
  graph.setSelectionCell(graph.groupCells(null, 0, [addVertex('', 0, 0), addVertex('', 200, 0)]));
  ui.actions.get('ungroup')!.funct();
  // Taking a group apart removes its cell, but the text must not begin with "Deleted".
  await tells('2 selected');
});

test('two shapes anywhere are connected by a key on each of them, and Escape gives the line up', async () => {
  const { graph, addVertex } = opened;
  const [first, last] = [addVertex('', 0, 0, 'First'), addVertex('', 300, 400, 'Last')];
  const press = async (cell: typeof first): Promise<void> => {
    graph.setSelectionCell(cell);
    graph.container!.focus();
    await userEvent.keyboard('{Alt>}{Shift>}j{/Shift}{/Alt}');
  };
  await press(last);
  await tells('Line from: Last. Select another shape and press Alt+Shift+J again');
  // The shape that was selected right before is not told after that
  await new Promise(resolve => setTimeout(resolve, 150));
  await tells('Line from: Last. Select another shape and press Alt+Shift+J again');
  await userEvent.keyboard('{Escape}');
  // Escape has given up the line from `last`, so this press begins a new one instead of ending the
  // old one. That is why `last` has no edge yet, and why the finished line runs from First to
  // Last.
  await press(first);
  expect(graph.model.getEdges(last)).toEqual([]);
  await press(last);
  await tells('Line; from: First; to: Last');

  // The line itself can be led elsewhere
  await press(graph.getSelectionCell()!);
  // With a line chosen first, the second press moves its target: Last loses the edge and Other
  // gets it.
  await press(addVertex('', 600, 0, 'Other'));
  await tells('Line; from: First; to: Other');
  expect(graph.model.getEdges(last)).toEqual([]);
});

test('cells that Tab selects one by one can be selected together, until something is done with them', async () => {
  const { graph, addVertex } = opened;
  const cells = [0, 100, 200, 300].map(y => addVertex('', 0, y));
  const take = '{Tab}{Alt>}{Shift>}m{/Shift}{/Alt}';
  graph.container!.focus();
  await userEvent.keyboard(`${take}{Tab}${take}`);
  await tells('2 selected');
  // The first Tab and the third are followed by the key that takes a cell, the second isn't, so
  // cells[1] is left out. The cell taken last comes first.
  expect(graph.getSelectionCells()).toEqual([cells[2], cells[0]]);
  // Moving the two cells ends the collecting. The next Tab goes on from cells[2] to cells[3],
  // which is then selected alone.
  await userEvent.keyboard(`{ArrowRight}${take}`);
  expect(cells.map(cell => cell.geometry!.x)).toEqual([1, 0, 1, 0]);
  expect(graph.getSelectionCells()).toEqual([cells[3]]);
});
