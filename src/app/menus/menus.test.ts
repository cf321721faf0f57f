/*
 * Tests menus, commands, panels, keys and dialogs against a whole application that is opened anew
 * for each test. Most tests run a command by its name or send DOM events, then compare the state
 * of the application or the rows of a menu. Helpers fill a menu without showing it and ask whether
 * a command is enabled. Expected lists hold visible labels, so they depend on the language and the
 * order of entries.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qzPopupMenu } from '../../core/util/qzPopupMenu';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App';
import { LocalFile } from '../files/LocalFile';
import { insertEdge, insertVertex } from './insertingCells';
import { openApplication } from './openApplication.testing';

let app: App;
beforeEach(() => {
  app = openApplication();
});
// Destroying the application ends each test, so that the next one doesn't meet its listeners and
// elements.
afterEach(() => app.destroy());

const fill = (name: string): HTMLTableRowElement[] => {
  const popup = new qzPopupMenu(() => {});
  // Disabled entries are listed too, so the expected contents show what a menu holds, whether or
  // not it can be used.
  popup.showDisabled = true;
  popup.smartSeparators = true;
  app.menus.addMenu(name, popup);
  // The second cell of a row holds the label; a row without one is read as a separator.
  return [...popup.div.querySelectorAll('tr')];
};
/** What a menu holds; "-" stands between groups. */
const getContents = (name: string): string[] => fill(name).map(row => row.cells[1]?.textContent || '-');
/**
 * An unknown name throws here, so a misspelled command can't pass as a disabled one.
 */
const isEnabled = (name: string): boolean => app.actions.get(name)!.isEnabled();

test('without a document, only what opens one and the settings are left', () => {
  const commands = ['save', 'close', 'print', 'makeCopy', 'rename', 'zoomIn', 'insertRectangle', 'editDiagram'];
  const menus = ['edit', 'view', 'arrange', 'exportAs', 'extras'];
  const getStates = (): boolean[][] => [commands.map(isEnabled), menus.map(name => app.menus.get(name)!.isEnabled())];
  // The first check, with a document open, proves that closing it is what disables the commands
  // below.
  expect(getStates()).toEqual([commands.map(() => true), menus.map(() => true)]);
  app.fileLoaded(null);
  // The five menus stand in the order of the list above, so the last value is for "extras".
  expect(getStates()).toEqual([commands.map(() => false), [false, false, false, false, true]]);
  expect([isEnabled('new'), isEnabled('open')]).toEqual([true, true]);
});

test.each(['search', 'scratchpad'])('%s shows the hidden panel in which it stands', name => {
  const action = app.actions.get(name)!;
  // The command toggles. It is switched off first if need be, so that the second call switches it
  // on.
  if (action.isSelected()) action.funct();
  app.toggleShapesPanel(false);
  action.funct();
  expect(app.isShapesPanelVisible()).toBe(true);
});

test('shapes whose panel was dragged to a strip come back by their command', () => {
  // A width of 6 counts as hidden although it isn't 0; the command must restore a usable width
  // instead of closing the panel.
  app.hsplitPosition = 6;
  const action = app.actions.get('toggleShapes')!;
  expect(action.isSelected()).toBe(false);
  action.funct();
  expect(app.hsplitPosition).toBeGreaterThan(200);
});

test('in narrow windows, panels give way to the diagram and to each other, and come back with the room', () => {
  const getPanels = (): boolean[] => [app.isShapesPanelVisible(), app.isFormatPanelVisible()];
  // Changing the style sends no resize event, so the application is told directly.
  const resize = (width: number): boolean[] => {
    app.container.style.width = `${width}px`;
    app.windowResized();
    return getPanels();
  };
  // At 390 there is room for no panel, at 768 for the shapes only, at 1200 for both.
  expect([390, 768, 1200].map(resize)).toEqual([
    [false, false],
    [true, false],
    [true, true],
  ]);
  resize(390);
  // A panel opened by hand at 390 stays, but opening the other closes it.
  app.toggleShapesPanel(true);
  expect(getPanels()).toEqual([true, false]);
  app.toggleFormatPanel(true);
  // The keyboard of a phone changes the height only.
  app.windowResized();
  // A resize with an unchanged width keeps the user's choice.
  expect(getPanels()).toEqual([false, true]);
  expect(resize(1200)).toEqual([true, true]);
});

test('who closes a panel with the keyboard goes on at the canvas, and Tab leads past the panel', async () => {
  const { formatContainer: panel, diagramContainer } = app;
  app.toggleFormatPanel(true);
  // Without a tabIndex, the panel couldn't take the focus that this test moves.
  panel.tabIndex = 0;
  panel.focus();
  expect(document.activeElement).toBe(panel);
  app.toggleFormatPanel(false);
  // The check is repeated until the focus has moved, as this may take a moment after the panel
  // closes.
  await expect.poll(() => document.activeElement).toBe(diagramContainer);
  // Trying to focus the closed panel must leave the focus on the canvas.
  panel.focus();
  expect(document.activeElement).toBe(diagramContainer);
});

test('a read-only document can be looked at and copied, not changed', () => {
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'plan.kestle', false, null, null, false));
  const changing = ['undo', 'insertText', 'editDiagram', 'autosave', 'mathematicalTypesetting', 'customLayout'];
  // Filtering keeps the names of enabled commands, so a failure shows which one is wrongly on.
  expect(changing.filter(isEnabled)).toEqual([]);
  expect(['zoomIn', 'makeCopy'].filter(isEnabled)).toEqual(['zoomIn', 'makeCopy']);
});

test('the menu of pages leads to the others and offers what can be done with this one', () => {
  expect(getContents('currentPage')).toEqual(['Rename...', 'Delete', '-', 'Duplicate']);
  app.insertPage();
  app.insertPage();
  const [first, , last] = app.pages!;
  // Going back to the first page makes the check mark and the later move start from index 0.
  app.selectPage(first);
  const rows = fill('pages');
  expect(rows.map(row => row.cells[1]?.textContent || '-')).toEqual(['Insert page', '-', 'Page-1', 'Page-2', 'Page-3']);
  // Row 3 is the second page, after the insert command, the separator and the first page.
  expect(rows[3].title).toBe(`Page-2 (2/3) [${app.pages![1].getId()}]`);
  // The first check mark is in row 2, which is Page-1, the current page.
  expect(rows.map(row => row.querySelector('.qzPopupMenuCheck') !== null).indexOf(true)).toBe(2);
  const [, toLast] = fill('movePage');
  // The item reacts to a press and a release together, so both events are sent.
  for (const name of ['pointerdown', 'pointerup']) toLast.dispatchEvent(new PointerEvent(name));
  // Moving the first of three pages to the end takes it from index 0 to 2 and shifts the last from
  // 2 to 1.
  expect(app.pages!.indexOf(first)).toBe(2);
  expect(app.pages!.indexOf(last)).toBe(1);
});

/**
 * The event starts at the canvas and bubbles, so that listeners further up receive it too.
 */
const press = (key: string, keyCode: number, keys: KeyboardEventInit): void => {
  app.editor.graph.container!.dispatchEvent(new KeyboardEvent('keydown', { key, keyCode, bubbles: true, ...keys }));
};

test('keys save a diagram that is only read, but change nothing in it', () => {
  const { graph } = app.editor;
  graph.insertVertex(null, null, 'A', 0, 0, 40, 40);
  const save = vi.spyOn(app, 'saveFile').mockReturnValue();
  app.actions.get('toggleReadOnly')!.funct();
  press('s', 83, { ctrlKey: true });
  press('z', 90, { ctrlKey: true });
  // One save shows that Ctrl+S worked; one remaining vertex shows that Ctrl+Z undid nothing.
  expect([save.mock.calls.length, graph.getChildCells().length]).toEqual([1, 1]);
});

test('a file that can’t be written stays for reading only', () => {
  const file = new LocalFile(app, app.emptyDiagramXml, 'plan.kestle');
  file.editable = false;
  app.fileLoaded(file);
  expect(isEnabled('toggleReadOnly')).toBe(false);
});

test('arrow keys switch and move pages while nothing is selected', () => {
  app.insertPage();
  const [first, second] = app.pages!;
  const { graph } = app.editor;
  // The inserted page is the current one, so Ctrl+Up leads back to the first.
  press('ArrowUp', 38, { ctrlKey: true });
  expect(app.currentPage).toBe(first);
  press('ArrowLeft', 37, { shiftKey: true });
  // The first page has nowhere to go to the left, so the order stays.
  expect(app.pages).toEqual([first, second]);
  press('ArrowDown', 40, { shiftKey: true });
  expect(app.pages).toEqual([second, first]);
  graph.setSelectionCell(graph.insertVertex(null, null, '', 0, 0, 40, 40));
  // The first page now stands second, and Ctrl+Up would lead to the other one. With a cell
  // selected, the page must stay.
  press('ArrowUp', 38, { ctrlKey: true });
  expect(app.currentPage).toBe(first);
});

test('fonts with the same name are told apart, and none is listed twice', () => {
  const [a, b] = ['https://example.org/a.css', 'https://example.org/b.css'];
  app.menus.defaultFonts = ['Arial', { fontFamily: 'Golos', fontUrl: a }];
  // The two Robotos differ only in their address, so the second is shown with a number. Golos has
  // the same name and address as a default font and appears once.
  app.menus.customFonts = [
    { name: 'Roboto' },
    { name: 'Roboto', url: b },
    { name: 'Golos', url: a },
    { name: 'Arial' },
  ];
  let changes = 0;
  app.addListener('customFontsChanged', () => changes++);
  expect(getContents('fontFamily')).toEqual([
    ...['Arial', 'Golos', '-'],
    ...['Arial', 'Roboto', 'Roboto (1)', '-'],
    ...['Reset', '-', 'Custom...'],
  ]);
  // Adding a known pair of name and address changes nothing. The first removal takes the Roboto
  // without an address, the second finds none: 4 fonts become 3, with one event.
  app.menus.addCustomFont('Roboto', b);
  app.menus.removeCustomFont('Roboto');
  app.menus.removeCustomFont('Roboto');
  expect([app.menus.customFonts.length, changes]).toEqual([3, 1]);
});

test('the Delete key takes the marked font out of the menu', () => {
  app.menus.customFonts = [{ name: 'Golos' }, { name: 'Zilla' }];
  const opener = document.createElement('button');
  app.container.append(opener);
  app.showPopupMenu(app.menus.get('fontFamily')!.funct, 0, 0, new MouseEvent('click'), opener);
  const rows = [...document.querySelectorAll<HTMLElement>('.qzPopupMenuItem')];
  // The focused element is looked up at each press, because the arrow key moves the focus.
  const pressIn = (key: string): boolean =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  // Each round takes one row off the list, so the loop ends after as many steps as there are rows,
  // even if the font is never reached.
  while (document.activeElement?.textContent.trim() !== 'Zilla' && rows.length) {
    rows.pop();
    pressIn('ArrowDown');
  }
  pressIn('Delete');
  expect(app.menus.customFonts).toEqual([{ name: 'Golos' }]);
});

test('inserted cells are selected and take the chosen styles, in one step', () => {
  const { graph } = app.editor;
  // The style chosen before the insertion must show up in the new vertex, next to its own
  // "rounded".
  graph.currentVertexStyle.fillColor = '#ff0000';
  const vertex = insertVertex(app, 'a', 120, 60, 'rounded=1;');
  expect([graph.getSelectionCell(), graph.getCellStyle(vertex).fillColor]).toEqual([vertex, '#ff0000']);
  app.undo();
  // One undo removes the cell, which proves that adding and styling weren't separate steps.
  expect(graph.model.contains(vertex)).toBe(false);
  const edge = insertEdge(app, 160, '', { x: 100, y: 50 } as any);
  const { sourcePoint, targetPoint } = edge.getGeometry()!;
  expect([sourcePoint, targetPoint]).toMatchObject([
    { x: 100, y: 50 },
    { x: 260, y: 50 },
  ]);
});

test('what is inserted twice does not hide the first', () => {
  // Each round inserts a vertex and an edge without a point, so all four places are searched for.
  const places = [1, 2].map(() => {
    const { x, y } = insertVertex(app, '', 120, 60, '').getGeometry()!;
    const { sourcePoint } = insertEdge(app, 160, '').getGeometry()!;
    return [`${x} ${y}`, `${sourcePoint!.x} ${sourcePoint!.y}`];
  });
  // A set drops equal texts; four left means that no two places coincide.
  expect(new Set(places.flat()).size).toBe(4);
});

test('the menus for saving and sharing offer what fits the document', () => {
  // Both answers are fixed, so that the result doesn't depend on the connection of the machine.
  vi.spyOn(app, 'isOffline').mockReturnValue(false);
  vi.spyOn(app, 'getNetworkStatus').mockReturnValue('No connection');
  const expected = ['Save', 'Save as...', '-', 'Rename...', 'Make a copy', '-', 'Autosave'];
  expect(getContents('save')).toEqual(expected);
  // Only the status line and its separator are compared; the commands after them don't matter
  // here.
  expect(getContents('share').slice(0, 2)).toEqual(['No connection', '-']);
});

test('a file gets another name only when there is one', () => {
  const file = app.getCurrentFile()!;
  const rename = vi.spyOn(file, 'rename');
  app.actions.get('rename')!.funct();
  const form = document.querySelector<HTMLFormElement>('.geFilenameDialog')!;
  const answer = (name: string): void => {
    form.querySelector('input')!.value = name;
    form.requestSubmit();
  };
  answer(' ');
  // A single space is refused: nothing is renamed and the form is still in the document.
  expect([rename.mock.calls.length, form.isConnected]).toEqual([0, true]);
  // This closes the error, which lies above the name dialog, so that the same form can be answered
  // again.
  app.hideDialog();
  answer('draft.kestle');
  expect([file.getTitle(), form.isConnected]).toEqual(['draft.kestle', false]);
});

test('the properties of a document say whether its pages are compressed', () => {
  const file = app.getCurrentFile()!;
  app.insertPage();
  // Both directions are tried, since one alone could pass with the setting the file already had.
  for (const isCompressed of [true, false]) {
    app.actions.get('properties')!.funct();
    document.querySelector<HTMLInputElement>('.geDialog input')!.checked = isCompressed;
    document.querySelector<HTMLElement>('.geDialog .gePrimaryBtn')!.click();
    // Uncompressed pages show their model as readable markup in the data; compressed ones don't.
    expect([file.isModified(), file.createData().includes('<qzGraphModel')]).toEqual([true, !isCompressed]);
  }
});

test.each(['Rabc%', 'R7V', '_CONFIG_7V', 'U%', 'P{"splash"'])(
  'the damaged link #%s is explained, and leads to the start',
  link => {
    // With no document open, closing the error has nothing to return to but the dialog for
    // choosing a storage.
    app.fileLoaded(null);
    app.loadFile(link);
    const dialog = document.querySelector('.geErrorDialog')!;
    expect(dialog.textContent).toContain('The link is damaged.');
    dialog.querySelector('button')!.click();
    expect(document.querySelector('.geStorageDialog')).not.toBeNull();
  },
);

test('the configuration names what the program does not know or can not use before it is saved', () => {
  const press = (label: string): void => {
    // The buttons are searched in the dialog that is open at the time, as each press may bring up
    // another one.
    const buttons = [...app.dialog!.container.querySelectorAll('button')];
    buttons.find(button => button.textContent === label)!.click();
  };
  app.actions.get('configuration')!.funct();
  app.dialog!.container.querySelector('textarea')!.value = '{"darkColor": "#000000", "defualtFonts": []}';
  press('Apply');
  // Only the misspelled name is reported; darkColor is known and passes.
  expect(app.dialog!.container.textContent).toContain('no such setting: defualtFonts.');
  press('Cancel');
  app.dialog!.container.querySelector('textarea')!.value = '{"defaultFonts": "Arial", "defaultEdgeLength": "150"}';
  press('Apply');
  // The s flag lets the dots run across line breaks, so both complaints may stand on separate
  // lines.
  expect(app.dialog!.container.textContent).toMatch(/defaultFonts needs .*a list.*defaultEdgeLength needs .*a number/s);
  press('OK');
  // Values of the wrong type were entered, and nothing may be stored, not even after the message
  // is confirmed.
  expect(localStorage.getItem(Editor.configurationKey)).toBeNull();
  app.dialog!.container.querySelector('textarea')!.value = '{"darkColor": "#000000"}';
  press('Apply');
  // The stored text has no space after the colon: it is written anew from the parsed value, not
  // copied from the field.
  expect(localStorage.getItem(Editor.configurationKey)).toBe('{"darkColor":"#000000"}');
});

test('a link shows others a configuration, which counts once they apply it', async () => {
  const find = (selector: string): HTMLTextAreaElement => app.dialog!.container.querySelector(selector)!;
  const press = (label: string): void =>
    [...app.dialog!.container.querySelectorAll('button')].find(({ textContent }) => textContent === label)!.click();
  localStorage.removeItem(Editor.configurationKey);
  app.actions.get('configuration')!.funct();
  find('textarea').value = '{"darkColor": "#111111"}';
  press('Link');
  // The link is made asynchronously, so the test waits until the text field shows it.
  await vi.waitFor(() => expect(find('textarea').value).toContain('_CONFIG_'));
  const link = new URL(find('textarea').value);
  // Two dialogs are open, the link above the configuration, and each call closes one.
  app.hideDialog();
  app.hideDialog();
  // loadFile takes the hash without its "#".
  app.loadFile(link.hash.slice(1));
  expect(JSON.parse(find('textarea').value)).toEqual({ darkColor: '#111111' });
  // Opening the link only fills the field; storage stays empty until Apply is pressed.
  expect(localStorage.getItem(Editor.configurationKey)).toBeNull();
  press('Apply');
  expect(localStorage.getItem(Editor.configurationKey)).toBe('{"darkColor":"#111111"}');
});
