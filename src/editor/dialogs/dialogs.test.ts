/*
 * Runs dialogs and tool windows in a browser page, on an editor that is opened anew before each
 * test. The tests fill in fields, press buttons or send events, and then read the graph, the list
 * of open dialogs, the layout or the focus. Where an error dialog is expected, it has to be read
 * and closed before the next step, so that the dialog under test is the top one again.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import '../pages';
import './index';
import { EditDataDialog } from './EditDataDialog';
import { EditDiagramDialog } from './EditDiagramDialog';
import { ExportDialog } from './ExportDialog';
import { LayersWindow } from './LayersWindow';

/**
 * Hides the browser's own `window` in this file, so page values such as `innerHeight` and
 * `document` are used without a prefix.
 */
let window: TestWindow;
beforeEach(() => {
  window = openWindow();
});

/**
 * Compares the whole text or title and takes the first match in document order, so of several
 * delete buttons the topmost is pressed. Without a match it throws, which fails the test.
 */
const pressIn = (container: HTMLElement, name: string): void =>
  [...container.querySelectorAll('button')].find(button => [button.textContent, button.title].includes(name))!.click();

/** The message of the open error dialog, which is closed. */
const takeError = (): string | undefined => {
  // The text is read before the dialog goes. Without an error dialog the result is undefined and
  // nothing is closed, so a test can also assert that there was no error.
  const text = document.querySelector('.geErrorMessage')?.textContent;
  if (text !== undefined) window.ui.hideDialog();
  return text ?? undefined;
};

test('properties are added, changed and removed in one step, under names that a file can hold', () => {
  const { ui, graph } = window;
  const cell = window.addVertex('', 0, 0, 'label');
  graph.setAttributeForCell(cell, 'old', '1');
  graph.setAttributeForCell(cell, 'kept', '2');
  const { container } = new EditDataDialog(ui, cell);
  ui.showDialog(container, 480, 420, true, false);
  const input = container.querySelector<HTMLInputElement>('.geDataName input')!;
  const add = (name: string): void => {
    input.value = name;
    input.dispatchEvent(new Event('input'));
    pressIn(container, 'addProperty');
  };
  // The first three are well-formed names and are refused all the same. The others fail for a
  // colon, a space, a leading digit and a quotation mark.
  for (const name of ['label', 'id', 'placeholders', 'a:b', 'a b', '1a', 'a"']) {
    add(name);
    expect(takeError(), name).toBeTruthy();
  }
  const getTexts = (): HTMLTextAreaElement[] => [...container.querySelectorAll('textarea')];
  // This removes the field of old, the first one. Adding old again then gives an empty field at
  // the end, while adding kept, which is still there, leaves its value 2 and makes no second
  // field.
  pressIn(container, 'delete');
  add('old');
  add('kept');
  expect(getTexts().map(text => [text.ariaLabel, text.value])).toEqual([
    ['kept:', '2'],
    ['old:', ''],
  ]);
  // Now kept is the first field and goes, which leaves old at index 0 for the next line.
  pressIn(container, 'delete');
  getTexts()[0].value = 'new';
  pressIn(container, 'apply');
  expect([graph.convertValueToString(cell), cell.getAttribute('old'), cell.hasAttribute('kept')]).toEqual([
    'label',
    'new',
    false,
  ]);
  // A single undo has to bring back both the changed value and the removed property, which shows
  // that applying made one step.
  ui.editor.undoManager.undo();
  expect([cell.getAttribute('old'), cell.getAttribute('kept')]).toEqual(['1', '2']);
});

test('Enter applies changed data where no name of a further property was typed', () => {
  const { ui, graph, addVertex } = window;
  const cell = addVertex();
  graph.setAttributeForCell(cell, 'price', '3');
  const { container } = new EditDataDialog(ui, cell);
  ui.openDialog(container, {});
  container.querySelector('textarea')!.value = '4';
  // The event goes to the name field, which is still empty: Enter there must apply the 4 and not
  // complain about a missing name.
  container.querySelector('.geDataName input')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  expect([cell.getAttribute('price'), takeError()]).toEqual(['4', undefined]);
});

test('properties that others change meanwhile stay so, unless the user has changed them too', () => {
  const { ui, graph } = window;
  const cell = window.addVertex('', 0, 0, 'label');
  for (const name of ['owner', 'price']) graph.setAttributeForCell(cell, name, 'old');
  const { container } = new EditDataDialog(ui, cell);
  ui.openDialog(container, {});
  // Index 1 is price. Both fields were filled with old when the dialog was made, so only this one
  // differs from its initial text when the data is applied.
  container.querySelectorAll('textarea')[1].value = 'mine';
  // Changes the cell behind the open dialog. Writing back all fields on apply would reset owner to
  // old.
  for (const name of ['owner', 'price']) graph.setAttributeForCell(cell, name, 'theirs');
  pressIn(container, 'apply');
  expect(['owner', 'price'].map(name => cell.getAttribute(name))).toEqual(['theirs', 'mine']);
});

test('a press beside a dialog closes it, unless something was typed there', async () => {
  const { ui } = window;
  const pressBeside = (): void => document.querySelector<HTMLElement>('.geBackground')!.click();
  const field = document.createElement('input');
  ui.openDialog(field, {});
  pressBeside();
  expect(ui.dialogs).toEqual([]);
  ui.openDialog(field, {});
  // The same field is opened again, so the typed text is the only difference from the first round,
  // in which the press closed the dialog.
  await userEvent.type(field, 'a');
  pressBeside();
  expect(field.isConnected).toBe(true);
  ui.hideDialog();
});

test('a dialog goes on hearing the keyboard when what had it is gone', () => {
  const { ui } = window;
  const content = document.createElement('div');
  content.innerHTML = '<button>a</button>';
  ui.openDialog(content, {});
  const button = content.querySelector('button')!;
  button.focus();
  // Removing the focused button leaves the focus on the body. The key is therefore sent there,
  // outside of the dialog's content, and must still close it.
  button.remove();
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }));
  expect(content.isConnected).toBe(false);
});

test('a keyboard on the screen covers no dialog, and waits for a tap on the field of a high one', () => {
  // Stands in for the browser's visual viewport, with just the values and the event that the test
  // needs, as a screen keyboard can't be opened from here.
  const sight = Object.assign(new EventTarget(), { scale: 1, offsetTop: 0, height: innerHeight });
  vi.stubGlobal('visualViewport', sight);
  // Registered right after the stub, so the real viewport comes back even if an expectation below
  // fails.
  onTestFinished(() => void vi.unstubAllGlobals());
  const open = (height: number): HTMLInputElement => {
    const field = document.createElement('input');
    window.ui.openDialog(field, { height });
    return field;
  };
  // With an innerHeight of 800, this dialog is 160 high and its field may call up the keyboard at
  // once. The next one is 560 high, and its field keeps the keyboard away until it is tapped.
  expect(open(innerHeight / 5).inputMode).toBe('');
  const field = open(innerHeight * 0.7);
  expect(field.inputMode).toBe('none');
  field.dispatchEvent(new PointerEvent('pointerdown'));
  expect(field.inputMode).toBe('');
  const { style } = window.ui.dialog!.container;
  const keyboard = (height: number): void => {
    sight.height = innerHeight - height;
    sight.dispatchEvent(new Event('resize'));
  };
  // With 800 again, a keyboard of 400 leaves the upper 400 in sight, and the middle of the dialog
  // has to lie within them.
  keyboard(innerHeight / 2);
  expect(Number.parseFloat(style.top) + Number.parseFloat(style.height) / 2).toBeLessThan(innerHeight / 2);
  keyboard(0);
  // Once the keyboard is gone, nothing of the shift may remain: top is empty and the height is the
  // requested one.
  expect([style.top, style.height]).toEqual(['', `${innerHeight * 0.7}px`]);
});

test('Escape asks before changed data or a changed diagram is lost with its dialog', () => {
  const { ui, graph, addVertex } = window;
  const cell = addVertex();
  graph.setAttributeForCell(cell, 'price', '3');
  // The mock replaces the question and never confirms, so a dialog that asks stays open.
  const discard = vi.spyOn(ui, 'confirmDiscarding').mockReturnValue();
  for (const open of [() => new EditDataDialog(ui, cell), () => new EditDiagramDialog(ui)]) {
    for (const text of ['', 'typed']) {
      // Clears the count of calls but keeps the mock in place, so each of the four rounds counts
      // from zero.
      discard.mockClear();
      const dialog = open();
      ui.openDialog(dialog.container, { closable: false });
      dialog.init();
      const input = dialog.container.querySelector('textarea')!;
      input.focus();
      // Goes through the browser's editing, so the text area gets input events as from typing. The
      // empty text changes nothing, and Escape must then close the dialog without asking.
      document.execCommand('insertText', false, text);
      input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
      expect([discard.mock.calls.length, input.isConnected]).toEqual(text ? [1, true] : [0, false]);
    }
  }
});

test('a dialog hears of its button where the page around the editor lets it send no forms', () => {
  const { ui } = window;
  const form = document.createElement('form');
  form.innerHTML = '<input><button type="submit">ok</button>';
  const apply = vi.fn(event => event.preventDefault());
  // Browsers keep the event to themselves then.
  form.addEventListener('submit', event => event.isTrusted && event.stopImmediatePropagation());
  // Comes second on purpose: the listener above stops trusted events before they get here. Only a
  // submit event that a script dispatches can arrive, and it has to arrive exactly once.
  form.addEventListener('submit', apply);
  ui.openDialog(form, {});
  pressIn(form, 'ok');
  expect(apply).toHaveBeenCalledTimes(1);
  ui.hideDialog();
});

test('text that is no diagram leaves the page as it is, and the dialog open', () => {
  const { ui, graph } = window;
  window.addVertex('', 0, 0, 'a');
  const { container } = new EditDiagramDialog(ui);
  ui.showDialog(container, 620, 440, true, false);
  const [text, action] = [container.querySelector('textarea')!, container.querySelector('select')!];
  // Kept from before the text area is overwritten, as a valid diagram for the last part.
  const xml = text.value;
  for (const mode of ['apply', 'insert']) {
    action.value = mode;
    // The first is not well-formed XML, the second is but holds no diagram. With both modes that
    // makes four refusals, after each of which the dialog must still be usable.
    for (const wrong of ['<a', '<a/>']) {
      text.value = wrong;
      pressIn(container, 'ok');
      expect(takeError()).toBeTruthy();
    }
  }
  expect(graph.getChildVertices().map(cell => cell.value)).toEqual(['a']);
  // The line break in front and the null character and space behind must not spoil the parsing.
  // The mode is still insert from the loop, so b joins a instead of replacing it.
  text.value = `\n${xml.replace('value="a"', 'value="b"')}\u0000 `;
  pressIn(container, 'ok');
  expect(graph.getChildVertices().map(cell => cell.value)).toEqual(['a', 'b']);
  expect(ui.dialogs).toEqual([]);
});

test('layers are copied with their connections, merged, named and removed', () => {
  const { ui, graph } = window;
  const { model } = graph;
  const getLayers = (): string[] => model.getChildren(model.getRoot())!.map(layer => graph.convertValueToString(layer));
  const below = window.addVertex();
  const layers = new LayersWindow(ui, 0, 0, 240, 200);
  layers.window.setVisible(true);
  const { div } = layers.window;
  pressIn(div, 'addLayer');
  const name = div.querySelector<HTMLElement>('[contenteditable]')!;
  name.textContent = 'top';
  name.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  // The new layer is the current one, so this vertex and the edge land in it, while `below` stays
  // in the first layer. The edge thus crosses layers.
  const above = window.addVertex('', 0, 200);
  const edge = window.addEdge(below, above);

  pressIn(div, 'duplicateLayer');
  const [vertexCopy, edgeCopy] = graph.getDefaultParent().children!;
  // The source was not in the copied layer, so the copied edge keeps the original one; its target
  // was copied along, so it points to the copy.
  expect(edgeCopy.source).toBe(below);
  expect(edgeCopy.target).toBe(vertexCopy);
  expect(getLayers()).toEqual(['', 'top', 'copyOf']);
  pressIn(div, 'mergeDown');
  // Merging puts the copies behind the cells that the lower layer already had, which keeps the
  // order in which they are painted.
  expect(edge.parent!.children).toEqual([above, edge, vertexCopy, edgeCopy]);
  pressIn(div, 'removeLayer');
  expect(graph.getDefaultParent()).toBe(below.parent);
  expect(getLayers()).toEqual(['']);
  // With one layer left there must be no way to remove it.
  expect(div.querySelector<HTMLButtonElement>('[title="removeLayer"]')!.disabled).toBe(true);
  layers.destroy();
});

test('who locks the layer on which he works goes on with the other one', () => {
  const { ui, graph } = window;
  const layers = new LayersWindow(ui, 0, 0, 240, 200);
  layers.window.setVisible(true);
  const background = graph.getDefaultParent();
  pressIn(layers.window.div, 'addLayer');
  const added = graph.getDefaultParent();
  // Adding a layer makes it the current one, so this locks the layer that was just added.
  pressIn(layers.window.div, 'lockLayer');
  expect([graph.isCellLocked(added), graph.getDefaultParent()]).toEqual([true, background]);
  layers.destroy();
});

test('undo and redo lead back to the layer on which the user worked', async () => {
  const { ui, graph } = window;
  const { undoManager } = ui.editor;
  const layers = new LayersWindow(ui, 0, 0, 240, 200);
  layers.window.setVisible(true);
  const background = graph.getDefaultParent();
  pressIn(layers.window.div, 'addLayer');
  // Lets pending microtasks run before the next step; the same wait follows each command below.
  await null;
  const added = graph.getDefaultParent();
  for (const command of ['removeLayer', 'lockLayer']) {
    pressIn(layers.window.div, command);
    await null;
    undoManager.undo();
    expect(graph.getDefaultParent(), command).toBe(added);
  }
  // The loop has undone its own commands, so this undo takes back the adding of the layer itself.
  undoManager.undo();
  expect(graph.getDefaultParent()).toBe(background);
  undoManager.redo();
  expect(graph.getDefaultParent()).toBe(added);
  // The list has to follow the graph: the row marked as current must be that of the added layer.
  expect(layers.window.div.querySelector('[aria-current="true"]')!.textContent).not.toContain('background');
  layers.destroy();
});

test.each([
  ['click', ['pointerdown', 'mousedown'], ['pointerup', 'mouseup']],
  ['tap', ['pointerdown', 'pointerup', 'mousedown'], ['mouseup']],
])('a %s on another layer while a name is typed applies the name and chooses that layer', async (_, press, release) => {
  const { ui, graph } = window;
  const layers = new LayersWindow(ui, 0, 0, 240, 200);
  layers.window.setVisible(true);
  const { div } = layers.window;
  pressIn(div, 'addLayer');
  // The list shows the highest layer first, the model holds the lowest first. So `text` is the
  // name of the added layer and `other` that of the background.
  const [text, other] = div.querySelectorAll<HTMLElement>('.geLayerName');
  text.textContent = 'top';
  const send = (type: string): boolean => other.dispatchEvent(new PointerEvent(type, { bubbles: true }));
  for (const type of press) {
    send(type);
    // Gives timers a turn between the events, as there is time between them in real use too.
    await new Promise(resolve => setTimeout(resolve));
  }
  text.dispatchEvent(new FocusEvent('blur'));
  // Applying the name must not rebuild the rows while the pointer is down, or the click would go
  // to an element that is no longer in the page.
  expect(other.isConnected).toBe(true);
  release.forEach(send);
  other.click();
  const [below, top] = graph.model.root!.children!;
  expect([top.value, graph.getDefaultParent()]).toEqual(['top', below]);
  // The marked row may be updated later than the graph, so this waits instead of checking at once.
  await vi.waitFor(() => expect(div.querySelector('[aria-current="true"]')!.textContent).toContain('background'));
  layers.destroy();
});

test('a quick double click lets the user type the name of a layer, and select in it', async () => {
  const { ui } = window;
  const layers = new LayersWindow(ui, 0, 0, 240, 200);
  layers.window.setVisible(true);
  const text = layers.window.div.querySelector<HTMLElement>('.geLayerName')!;
  text.focus();
  // Both clicks come without a pause, so nothing that the first one starts may get in the way of
  // the second.
  for (const detail of [1, 2]) text.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  await new Promise(resolve => setTimeout(resolve, 20));
  expect([document.activeElement, text.isContentEditable, text.role]).toEqual([text, true, 'textbox']);
  const start = new Event('selectstart', { bubbles: true, cancelable: true });
  // Moved into the editor's container, so that the event also passes the listeners there.
  // `dispatchEvent` returns false if one of them cancels it, which would prevent selecting in the
  // name.
  ui.container.append(text);
  expect(text.dispatchEvent(start)).toBe(true);
  layers.destroy();
});

test('a picture of a higher resolution gets more pixels and stays as large on paper', () => {
  window.addVertex('', 0, 0);
  const { container } = new ExportDialog(window.ui);
  const [, zoom] = container.querySelectorAll('input');
  const [, resolution] = container.querySelectorAll('select');
  const choose = (value: string): string => {
    resolution.value = value;
    resolution.dispatchEvent(new Event('change'));
    return zoom.value;
  };
  // The zoom follows the chosen resolution, while custom leaves it at 300.
  expect(['300', 'custom', '200'].map(choose)).toEqual(['300', '300', '200']);
  zoom.value = '50';
  // Scaled from the typed value, not set to a fixed one: going from 200 to 400 doubles 50 to 100.
  expect(choose('400')).toBe('100');
});

test('an open dialog covers those that were open before', async () => {
  const styles = document.createElement('link');
  Object.assign(styles, { rel: 'stylesheet', href: '/styles/editor.css' });
  document.head.append(styles);
  // What covers what depends on the style sheet, so it has to be loaded before the dialogs are
  // compared. The listener is added in the same task as the link, so it can't miss the event.
  await new Promise(resolve => styles.addEventListener('load', resolve));
  const [lower, upper] = [document.createElement('button'), document.createElement('button')];
  window.ui.showDialog(lower, 400, 300, true);
  window.ui.showDialog(upper, 100, 80, true);
  // A point one pixel inside the corner of the larger dialog. While the smaller one is open,
  // something else must be topmost there; after closing it, `lower` is again.
  const { x, y } = lower.getBoundingClientRect();
  expect(document.elementFromPoint(x + 1, y + 1)).not.toBe(lower);
  window.ui.hideDialog();
  expect(document.elementFromPoint(x + 1, y + 1)).toBe(lower);
  styles.remove();
});

test('a window of which only the title is left at the bottom comes back whole when its command is called', () => {
  const { ui } = window;
  const command = ui.actions.get('findReplace')!;
  command.funct();
  const find = ui.menus.findReplaceWindow.window;
  find.toggleMinimized();
  // Asks for a place at the lower edge of the page, where a window that merely got its content
  // back would reach out of sight.
  find.setLocation(0, innerHeight);
  command.funct();
  const { top, bottom, height } = find.div.getBoundingClientRect();
  // More than a title bar's height shows that the content is back. The next checks are that it
  // fits into the page and has the focus.
  expect(height).toBeGreaterThan(100);
  expect([top >= 0, bottom <= innerHeight]).toEqual([true, true]);
  expect(find.div.contains(document.activeElement)).toBe(true);
  find.setVisible(false);
});
