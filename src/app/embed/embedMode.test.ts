/*
 * Tests the editor as a page inside another one, in a real browser. The host is played by the
 * tests: messages are dispatched on the window, `accept` lets them all in, and `post` sends
 * nothing but records what the host would have got. Most tests call `initializeEmbedMode`, send
 * requests and then look at the application or at the recorded answers. Each test has an
 * application of its own, but `urlParams` and `hostChannel` are shared, so changes to them have to
 * be undone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { App } from '../App';
import { openApplication } from '../menus/openApplication.testing';
import { keepMessages } from '../start/earlyMessages';
import { hostChannel } from './hostChannel';
import '.';

let app: App;
beforeEach(() => {
  app = openApplication();
  vi.spyOn(hostChannel, 'post').mockImplementation(() => {});
  vi.spyOn(hostChannel, 'accept').mockReturnValue(true);
});
afterEach(() => {
  vi.restoreAllMocks();
  app.destroy();
});

// Both messages arrive before `initializeEmbedMode`, and `keepMessages` has to run before them to
// hold them. Just the later one, "b", is opened, since it would replace "a" anyway.
test('a diagram shows that its host has sent before the editor listened, and once only', () => {
  const load = vi.spyOn(app, 'loadEmbeddedDiagram');
  keepMessages();
  for (const name of ['a', 'b']) request({ action: 'load', xml: `<qzfile><diagram name="${name}"/></qzfile>` });
  app.initializeEmbedMode();
  expect(load.mock.calls.map(([xml]) => xml)).toEqual([expect.stringContaining('"b"')]);
});

test('nothing can be drawn or saved in place of a diagram that cannot be read', () => {
  const report = vi.spyOn(app, 'handleError').mockImplementation(() => {});
  // Gives whether a file is open, whether one can draw, and how many errors have been reported so
  // far. The damaged text leads to no file, no drawing and one error. The good one after it turns
  // drawing on again, and the count stays at 1.
  const load = (xml: string): unknown[] => {
    window.dispatchEvent(new MessageEvent('message', { data: xml }));
    return [app.getCurrentFile() !== null, app.editor.graph.isEnabled(), report.mock.calls.length];
  };
  app.initializeEmbedMode();
  expect(load('<qzfile><diagram id="a"><qzGraphModel><root>')).toEqual([false, false, 1]);
  expect(load('<qzGraphModel><root><qzCell id="0"/></root></qzGraphModel>')).toEqual([true, true, 1]);
});

// A missing text, null and an empty message all lead to the empty diagram, which can be drawn on,
// and not to an error.
test.each(['{"action":"load"}', '{"action":"load","xml":null}', ''])('a host without a diagram sends %s', data => {
  const report = vi.spyOn(app, 'handleError').mockImplementation(() => {});
  app.initializeEmbedMode();
  window.dispatchEvent(new MessageEvent('message', { data }));
  expect([app.getCurrentFile() !== null, app.editor.graph.isEnabled(), report.mock.calls]).toEqual([true, true, []]);
});

// The file opens, but `setGraphEnabled(true)` leaves the graph disabled, as the window is
// chromeless and not editable.
test('nobody draws in a window that only shows the diagram of its host', () => {
  Object.assign(app.editor, { chromeless: true, editable: false });
  app.initializeEmbedMode();
  window.dispatchEvent(new MessageEvent('message', { data: '' }));
  expect([app.getCurrentFile() !== null, app.editor.graph.isEnabled()]).toEqual([true, false]);
});

// The cases cover JSON that is no object, an object without a known action, and text that is no
// JSON. The file is read after the start, so that a difference could come from the message alone.
test.each(['5', '"hello"', 'hello', '[1]', 'null', '{"a":1}'])(
  'the message %s of some other script changes nothing',
  data => {
    const report = vi.spyOn(app, 'handleError').mockImplementation(() => {});
    app.initializeEmbedMode();
    const file = app.getCurrentFile();
    window.dispatchEvent(new MessageEvent('message', { data }));
    expect([report.mock.calls, app.getCurrentFile()]).toEqual([[], file]);
  },
);

test.each([
  ['asks for a page', () => app.answerExportRequest({ action: 'export', format: 'html2' })],
  ['gets a picture back', () => app.sendEmbeddedSvgExport()],
])('a host that %s has the label in it that is still being typed', async (_way, run) => {
  const { graph } = app.editor;
  const cell = graph.insertVertex(null, null, '', 0, 0, 80, 40);
  // Inserting the cell has marked the diagram as modified. With that taken back, the typed text
  // alone must make `sendEmbeddedSvgExport` send a picture, where it would otherwise just send an
  // exit.
  app.editor.setModified(false);
  graph.startEditingAtCell(cell);
  await userEvent.keyboard('typed');
  run();
  const { post } = vi.mocked(hostChannel);
  await vi.waitFor(() => expect(post).toHaveBeenCalledWith(expect.stringContaining('"event":"export"')));
  // The page comes as plain text, but the picture as a data URI, whose part after the comma has to
  // be decoded from base64 before the label can be found.
  const { data } = JSON.parse(post.mock.lastCall![0]);
  expect(data.startsWith('data:') ? atob(data.split(',')[1]) : data).toContain('typed');
});

test.each(['xmlsvg', 'xmlpng'])('a host gets an %s picture, and the diagram opens again from it', async format => {
  app.initializeEmbedMode();
  const send = (data: string): unknown => window.dispatchEvent(new MessageEvent('message', { data }));
  const { graph } = app.editor;
  // The label has letters outside Latin-1, so it comes back intact only if the document in the
  // picture is encoded and decoded in matching ways.
  graph.insertVertex(null, null, 'Привет', 0, 0, 80, 40);
  send(JSON.stringify({ action: 'export', format }));
  const { post } = vi.mocked(hostChannel);
  await vi.waitFor(() => expect(post).toHaveBeenCalledWith(expect.stringContaining('"event":"export"')));
  const { data } = JSON.parse(post.mock.lastCall![0]);
  // With the drawing emptied, the label found at the end can come from the picture alone.
  graph.removeCells(graph.getChildCells());
  send(data);
  expect(graph.getChildCells().map(cell => cell.value)).toEqual(['Привет']);
});

const request = (message: object): unknown =>
  window.dispatchEvent(new MessageEvent('message', { data: JSON.stringify(message) }));

test('each request for a picture is answered, also while something else keeps the user waiting', async () => {
  app.initializeEmbedMode();
  // The spinner is taken before the request, which therefore can't show its own text. It must
  // still be answered, and must not stop a spinner that it hasn't started.
  app.spinner.spin(document.body, 'busy');
  request({ action: 'export', format: 'svg', spin: 'Moment' });
  await vi.waitFor(() => expect(getSent('export')).toHaveLength(1));
  expect(app.spinner.active).toBe(true);
  app.spinner.stop();
});

/**
 * The posted messages of one kind, parsed and in the order of sending. The text is searched before
 * it is parsed, as posts need not be JSON.
 */
const getSent = (event: string): any[] =>
  vi
    .mocked(hostChannel)
    .post.mock.calls.filter(([text]) => text.includes(`"event":"${event}"`))
    .map(([text]) => JSON.parse(text));

test('a host gets the picture that it has asked for with its own diagram, although it has loaded another one since', async () => {
  app.initializeEmbedMode();
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  request({ action: 'export', format: 'png' });
  // The picture is drawn asynchronously, so this load comes in between and opens an empty diagram.
  // The answer still has "Pump" in it, because the document was read when the request came.
  request({ action: 'load' });
  await vi.waitFor(() => expect(getSent('export')).toHaveLength(1));
  expect(getSent('export')[0].xml).toContain('Pump');
});

test('a host that gets no diagram back, as it has sent a damaged one, gets no other one in its place', () => {
  vi.spyOn(app, 'handleError').mockImplementation(() => {});
  app.initializeEmbedMode();
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  // The parameter makes the host hear of the load, here with its error. It is global, so it is
  // deleted again right after the request.
  urlParams.returnbounds = '1';
  request({ action: 'load', xml: '<qzfile', autosave: 1 });
  delete urlParams.returnbounds;
  request({ action: 'export', format: 'svg' });
  // The damaged diagram has closed the document with "Pump". The export is answered all the same,
  // but without `xml`, so the host can't mistake the former drawing for its own.
  expect([getSent('load')[0].error, getSent('export')[0].xml]).toEqual([expect.any(String), undefined]);
});

test('a host that gets the picture of a diagram that the user leaves hears of no further change', async () => {
  app.initializeEmbedMode();
  request({ action: 'load', autosave: 1 });
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  // The insertion counts as one change. Closing the document after the export empties the drawing,
  // which must not reach the host as a second one.
  expect(getSent('autosave')).toHaveLength(1);
  app.sendEmbeddedSvgExport();
  await vi.waitFor(() => expect(getSent('export')).toHaveLength(1));
  expect([getSent('autosave').length, app.getCurrentFile()]).toEqual([1, null]);
});

test('a host that replaces the diagram has been told what was being typed in it', async () => {
  app.initializeEmbedMode();
  const load = (label: string): void => {
    const cell = `<qzCell id="2" value="${label}" vertex="1" parent="1"><qzGeometry width="80" height="40" as="geometry"/></qzCell>`;
    const xml = `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${cell}</root></qzGraphModel>`;
    window.dispatchEvent(new MessageEvent('message', { data: JSON.stringify({ action: 'load', autosave: 1, xml }) }));
  };
  load('first');
  const { graph } = app.editor;
  graph.startEditingAtCell(graph.model.getCell('2'));
  await userEvent.keyboard('typed');
  // The label is still being typed when the next diagram comes. It has to be taken into the first
  // diagram and sent before the second replaces it, which makes exactly one autosave.
  load('second');
  const saved = vi
    .mocked(hostChannel)
    .post.mock.calls.map(([text]) => text)
    .filter(text => text.includes('autosave"'));
  expect(saved).toEqual([expect.stringContaining('typed')]);
  expect([graph.isEditing(), graph.model.getCell('2')!.value]).toEqual([false, 'second']);
});

// Two insertions make two autosaves, and the first of them holds one cell. Sent back while the
// editor has the focus, it is taken for an echo and both cells stay. Without the focus it is
// loaded, and one cell is left.
test.each([
  ['keeps what has been drawn since, while the user is in the editor', true, 2],
  ['brings it back, once the user has turned to the page', false, 1],
])('a host that sends back an older state %s', (_outcome, isInEditor, count) => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(isInEditor);
  app.initializeEmbedMode();
  request({ action: 'load', autosave: 1 });
  const { graph } = app.editor;
  for (const x of [0, 100]) graph.insertVertex(null, null, '', x, 0, 80, 40);
  request({ action: 'load', xml: getSent('autosave')[0].xml, autosave: 1 });
  expect(graph.getChildCells()).toHaveLength(count);
});

test('the user goes on in a diagram that the host sends back after each change', () => {
  app.initializeEmbedMode();
  request({ action: 'load', autosave: 1 });
  const { graph, undoManager } = app.editor;
  const cell = graph.insertVertex(null, null, '', 0, 0, 80, 40);
  graph.setSelectionCell(cell);
  request({ action: 'load', xml: getSent('autosave')[0].xml, autosave: 1 });
  // Loading the same text again would have made new cells and cleared the undo history. The same
  // selected cell and a possible undo show that the echo was passed over.
  expect([graph.getSelectionCell(), undoManager.canUndo()]).toEqual([cell, true]);
});

test.each(['blur', 'pagehide'])('a host hears of the text that is being typed at the %s of the editor', async event => {
  app.initializeEmbedMode();
  request({ action: 'load', autosave: 1 });
  const { graph } = app.editor;
  graph.startEditingAtCell(graph.insertVertex(null, null, '', 0, 0, 80, 40));
  await userEvent.keyboard('typed');
  window.dispatchEvent(new Event(event));
  // Inserting the cell has sent an autosave already, so the last one counts. The text goes out
  // while the label stays open, so the user can type on after coming back.
  expect([getSent('autosave').at(-1).xml, graph.isEditing()]).toEqual([expect.stringContaining('typed'), true]);
});

test('who types in the page around the editor goes on there when a diagram comes', async () => {
  // The tests run in a frame, so the document of `parent` can play the page around the editor.
  const field = parent.document.createElement('input');
  parent.document.body.append(field);
  field.focus();
  app.initializeEmbedMode();
  request({ action: 'load' });
  // Observers that have begun earlier are told earlier what is in sight
  await new Promise(resolve => new IntersectionObserver(resolve).observe(document.documentElement));
  expect(parent.document.activeElement).toBe(field);
  field.remove();
});

test('who presses a menu goes on there, though the page around the editor had the keyboard', () => {
  const field = parent.document.createElement('input');
  parent.document.body.append(field);
  field.focus();
  // Read before the press: the test means something only if the keyboard was outside the editor
  // until then.
  const hadFocus = document.hasFocus();
  app.menubarContainer.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  field.remove();
  expect([hadFocus, document.hasFocus()]).toEqual([false, true]);
});

test('a diagram stays open, and unsaved, when the page that has opened the editor is closed', () => {
  const { host } = hostChannel;
  // A closed host makes `hasListener` report the error and answer false, before the spinner starts
  // or the document is closed.
  Object.assign(hostChannel, { host: { closed: true } });
  const file = app.getCurrentFile();
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  app.sendEmbeddedSvgExport();
  // `vi.restoreAllMocks` brings back spied methods, not assigned fields, so the host has to be put
  // back by hand for the tests that follow.
  Object.assign(hostChannel, { host });
  expect([app.editor.modified, app.getCurrentFile(), app.spinner.active]).toEqual([true, file, false]);
  expect(app.dialog?.container.textContent).toContain('closed');
});
