/*
 * Opens two whole windows, Anna's and Boris's, on one document in a fake storage, and checks that
 * both and the storage end up with the same content. An edit goes from one window through autosave
 * into the storage and from there, by announcement or polling, into the other; in realtime mode it
 * also travels ahead of the save. `beforeEach` prepares announced files with short delays, and
 * tests of unannounced files change that before they open the windows. `openBoth` or `connect` has
 * to run before `settle`, which compares `anna`, `boris` and the storage until they agree.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi';
import { openWindow, type TestWindow } from '../../editor/ui/openWindow.testing';
import '../files';
import { CorvaneFilePolling } from './CorvaneFilePolling';
import { CorvaneFileSync } from './CorvaneFileSync';
import { SharedFile, SharedStorage } from './sharedStorage.testing';

interface Participant extends TestWindow {
  file: SharedFile;
  cell(id: string): qzCell;
  relabel(id: string, label: string): void;
  labels(): string[];
}

const cellXml = (id: string, label: string, x: number): string =>
  `<qzCell id="${id}" value="${label}" vertex="1" parent="1">` +
  `<qzGeometry x="${x}" y="0" width="80" height="40" as="geometry"/></qzCell>`;
/**
 * Cells `0` and `1` carry no value, so the labels of this page are A, B and C.
 */
const documentXml =
  '<qzfile><diagram id="p1" name="p1"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>' +
  `${cellXml('2', 'A', 0)}${cellXml('3', 'B', 100)}${cellXml('4', 'C', 200)}</root></qzGraphModel></diagram></qzfile>`;
const otherPageXml =
  '<diagram id="p2" name="p2"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/></root></qzGraphModel></diagram>';

let storage: SharedStorage;
let anna: Participant;
let boris: Participant;

function join(userName: string, isCollaborating: boolean): Participant {
  // What was in the page is appended again after `openWindow`, so the first window stays in the
  // document beside the second.
  const others = [...document.body.children];
  const win = openWindow();
  document.body.append(...others);
  const file = new SharedFile(win.ui, storage, userName);
  // Set before `open`, so that the file starts in the right mode and with an autosave delay of 60
  // ms.
  Object.assign(file, { isCollaborating, autosaveDelay: 60 });
  win.ui.editor.setAutosave(true);
  win.ui.setCurrentFile(file);
  file.open();
  const cell = (id: string): qzCell => win.graph.model.getCell(id)!;
  return {
    ...win,
    file,
    cell,
    relabel: (id, label) => win.graph.model.setValue(cell(id), label),
    // Tells of the page that is shown; empty labels count, missing ones don't.
    labels: () =>
      win.graph.model
        .getDescendants(win.graph.model.root)
        .map(({ value }) => value)
        .filter(value => value != null),
  };
}

function openBoth(isCollaborating = false): void {
  anna = join('Anna', isCollaborating);
  boris = join('Boris', isCollaborating);
}

/** Waits until both windows and the storage hold these labels, and nothing waits for being saved. */
const settle = (...labels: string[]): Promise<void> =>
  vi.waitFor(
    () => {
      // Which of two new cells comes first is left to chance.
      expect(anna.labels().toSorted()).toEqual(labels.toSorted());
      expect([anna.file.isModified(), boris.file.isModified()]).toEqual([false, false]);
      // Read anew from the stored text, so it doesn't depend on what either window believes to be
      // stored. The hashes go over all pages, while the labels above are those of the page Anna
      // sees; they also cover Boris, whose labels aren't compared.
      const stored = anna.ui.getHashValueForPages(new SharedFile(anna.ui, storage).getShadowPages());
      expect([anna, boris].map(({ ui }) => ui.getHashValueForPages(ui.pages!))).toEqual([stored, stored]);
    },
    { interval: 30 },
  );

/**
 * For checks that something doesn't happen, where `waitFor` would be content at once.
 */
const pause = (milliseconds: number): Promise<void> => new Promise(resolve => setTimeout(resolve, milliseconds));

beforeEach(() => {
  storage = new SharedStorage();
  storage.text = documentXml;
  storage.install();
  Object.assign(globalThis, { RT_NOTICES_URL: 'ws://notices', RT_WEBSOCKET_URL: 'ws://relay', RT_STUN_SERVER: '' });
  Object.assign(Editor, { enableRealtimeCache: true });
  EditorUi.cacheUrl = 'http://cache/';
  CorvaneFileSync.ENABLE_SOCKETS = true;
  // Milliseconds on the prototype hold for files opened afterwards; a test can still set its own
  // on an instance.
  Object.assign(CorvaneFileSync.prototype, {
    ...{ cacheReadyDelay: 20, cleanupDelay: 150, syncSendMessageDelay: 50, syncReceiveMessageDelay: 10 },
  });
});
afterEach(() => {
  for (const { file, ui } of [anna, boris]) {
    file.destroy();
    ui.setCurrentFile(null);
  }
  // Windows of other tests work alone.
  Object.assign(globalThis, { RT_NOTICES_URL: '', RT_WEBSOCKET_URL: '' });
  Object.assign(Editor, { enableRealtimeCache: false });
  EditorUi.cacheUrl = '';
  CorvaneFileSync.ENABLE_SOCKETS = false;
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

describe('files that are announced', () => {
  it('take over what the other has changed, without loading the whole file', async () => {
    openBoth();
    // On the prototype, the spy watches both windows and still calls the real method.
    const load = vi.spyOn(SharedFile.prototype, 'getLatestVersion');
    await vi.waitFor(() => expect(boris.file.sync!.isConnected()).toBe(true));
    anna.relabel('2', 'Anna');
    await settle('Anna', 'B', 'C');
    boris.relabel('3', 'Boris');
    await settle('Anna', 'Boris', 'C');
    expect(load).not.toHaveBeenCalled();
    // Without traffic, the next check would pass for nothing. The wire holds posted fields in
    // decoded form, so a label sent openly would be found.
    expect(storage.wire.length).toBeGreaterThan(0);
    expect(storage.wire.join()).not.toMatch(/Anna|Boris/);
  });

  it('are heard of when the window has shown another one before', async () => {
    openBoth();
    await vi.waitFor(() => expect(anna.file.sync!.isConnected()).toBe(true));
    const previous = anna.file;
    anna.file = new SharedFile(anna.ui, storage, 'Anna');
    anna.ui.setCurrentFile(anna.file);
    anna.file.open();
    // The old file closes after the new one has opened, so the wait below would fail if closing
    // also cut the connection of the new one.
    previous.close();
    await vi.waitFor(() => expect(anna.file.sync!.isConnected()).toBe(true));
    boris.relabel('2', 'Boris');
    await settle('Boris', 'B', 'C');
  });

  it('hold the changes of both when they are written at the same time', async () => {
    openBoth();
    // Nobody waits here, so both saves can start from revision `1`. The first makes it `2`; the
    // second is then refused with 412 and has to merge before it can write `3`.
    anna.relabel('2', 'Anna');
    anna.addVertex('', 0, 100, 'hers');
    boris.relabel('3', 'Boris');
    boris.addVertex('', 200, 100, 'his');
    await settle('Anna', 'Boris', 'C', 'hers', 'his');
  });

  it('are looked at again after the connection was lost', async () => {
    openBoth();
    await vi.waitFor(() => expect(boris.file.sync!.announced).toBe(true));
    // Saving needs no socket, so Anna's write succeeds while its announcement is lost.
    storage.goDown();
    anna.relabel('2', 'unheard');
    await vi.waitFor(() => expect(storage.text).toContain('unheard'));
    await pause(100);
    expect(boris.labels()).toEqual(['A', 'B', 'C']);
    // Sockets can open again, but the storage doesn't repeat the announcement: Boris's window has
    // to look for a newer version itself.
    storage.isDown = false;
    await settle('unheard', 'B', 'C');
  });

  it('keep a label that both have changed as its last writer wants it', async () => {
    openBoth();
    // His label stays unsaved while Anna's version comes in.
    boris.ui.editor.setAutosave(false);
    boris.relabel('2', 'Boris');
    anna.relabel('2', 'Anna');
    // The other cell shows when her version has been merged; without it, his unchanged label would
    // prove nothing.
    anna.relabel('4', 'more');
    await vi.waitFor(() => expect(boris.labels()).toEqual(['Boris', 'B', 'more']));
    boris.ui.editor.setAutosave(true);
    boris.file.fileChanged();
    await settle('Boris', 'B', 'more');
    // He may have looked elsewhere.
    boris.file.sync!.updateStatus();
    expect(boris.ui.editor.getStatus()).toContain('sameCellsChanged');
  });

  it('are untouched by messages that others make up', async () => {
    openBoth();
    await vi.waitFor(() => expect([anna, boris].every(({ file }) => file.sync!.announced)).toBe(true));
    await pause(30);
    const check = vi.spyOn(boris.file.sync!, 'handleMessageData');
    const { sync } = anna.file;
    // The first message is plain JSON. The second is made with a key of the right 32 bytes but
    // other content, so it fails at deciphering and not at the check of the length.
    storage.announce('channel', JSON.stringify(sync!.createMessage({ m: Date.now() })));
    sync!.key = 'x'.repeat(32);
    storage.announce('channel', sync!.objectToString(sync!.createMessage({ m: Date.now() })));
    await pause(60);
    expect(check).not.toHaveBeenCalled();
  });
});

it('files that nobody announces are polled, more often while others work on them', async () => {
  Object.assign(globalThis, { RT_NOTICES_URL: '' });
  Object.assign(Editor, { enableRealtimeCache: false });
  vi.spyOn(SharedFile.prototype, 'getPollingInterval').mockReturnValue(60);
  CorvaneFilePolling.prototype.minPollDelay = 30;
  openBoth();
  anna.relabel('2', 'Anna');
  boris.relabel('3', 'Boris');
  await settle('Anna', 'Boris', 'C');
  // An empty wire proves that the changes came by looking at the storage, with nothing posted or
  // relayed.
  expect(storage.wire).toEqual([]);
});

it('a storage that fails once after a merge is written to again without a question', async () => {
  Object.assign(globalThis, { RT_NOTICES_URL: '' });
  Object.assign(Editor, { enableRealtimeCache: false });
  openBoth();
  boris.relabel('3', 'Boris');
  // With Boris's version stored, a write by Anna from revision `1` gets 412; the second write is
  // then the one after the merge.
  await vi.waitFor(() => expect(storage.text).toContain('Boris'));
  const { write } = SharedFile.prototype;
  const writes = vi.spyOn(anna.file, 'write').mockImplementation(function (this: SharedFile, options, success, error) {
    // The call is already counted when this runs, so 2 means the second write itself.
    if (writes.mock.calls.length === 2) error({ code: 500 });
    else write.call(this, options, success, error);
  });
  anna.relabel('2', 'Anna');
  await vi.waitFor(() => expect(writes).toHaveBeenCalledTimes(2), { timeout: 3000 });
  await vi.waitFor(() => expect(anna.file.savingFile).toBe(false));
  expect(anna.file.autosaveThread).not.toBeNull();
});

it('a save asks what to do about a damaged version that others have written', async () => {
  Object.assign(globalThis, { RT_NOTICES_URL: '' });
  Object.assign(Editor, { enableRealtimeCache: false });
  openBoth();
  storage.text = '<qzfile></qzfile>';
  // The new revision makes Anna's save a conflict, and the stored text has no page to merge with.
  storage.version = { ...storage.version, revision: '2' };
  anna.relabel('2', 'Anna');
  await vi.waitFor(() => expect(anna.ui.editor.getStatus()).toContain('fileChangedSync'), { timeout: 3000 });
  expect(storage.text).not.toContain('Anna');
});

it('a version that arrives late takes nothing back that was saved or merged meanwhile', async () => {
  Object.assign(globalThis, { RT_NOTICES_URL: '' });
  Object.assign(Editor, { enableRealtimeCache: false });
  vi.spyOn(SharedFile.prototype, 'getPollingInterval').mockReturnValue(60);
  openBoth();
  // Keeps the labels A, B and C at revision `1`, because a file copies text and version when it is
  // created.
  const old = new SharedFile(anna.ui, storage);
  boris.relabel('3', 'Boris');
  let arrive: (() => void) | null = null;
  // Holds back the answer to one request; later ones are answered as usual.
  vi.spyOn(anna.file, 'getLatestVersion').mockImplementationOnce(success => {
    arrive = () => success(old);
  });
  await vi.waitFor(() => expect(arrive).not.toBeNull());
  anna.relabel('2', 'Anna');
  await vi.waitFor(() => expect(storage.text).toContain('Anna'));
  // Placed after her own edit, the spy sees just what the late version would do to the labels.
  const labels = vi.spyOn(anna.graph.model, 'setValue');
  arrive!();
  await settle('Anna', 'Boris', 'C');
  expect(labels).not.toHaveBeenCalled();
});

describe('realtime mode', () => {
  const connect = async (): Promise<void> => {
    openBoth(true);
    const isJoined = ({ file }: Participant): boolean => file.sync!.p2pCollab?.getState() === 1;
    await vi.waitFor(() => expect([anna, boris].every(isJoined)).toBe(true));
    await pause(30);
  };

  it('shows edits before they are saved, and makes both documents equal', async () => {
    await connect();
    // Leaves time to see the edit in the other window while the storage doesn't have it yet.
    for (const { file } of [anna, boris]) file.autosaveDelay = 700;
    anna.relabel('2', 'Anna');
    // No text in Base64 has a blank.
    const box = boris.addVertex('', 300, 0, 'my box');
    box.setId('my box');
    await vi.waitFor(() => expect(boris.labels()).toContain('Anna'));
    expect(storage.text).not.toContain('Anna');
    // Anna's unsaved edit is shown but stays out of `ownPages`. The path leads from the root over
    // cell `1` to cell `2`.
    expect(boris.file.ownPages![0].root!.getChildAt(0)!.getChildAt(0)!.value).toBe('A');
    await settle('Anna', 'B', 'C', 'my box');
    boris.graph.removeCells([boris.cell('3')]);
    await vi.waitFor(() => expect(anna.labels()).toEqual(['Anna', 'C', 'my box']));
    await settle('Anna', 'C', 'my box');
    expect(storage.wire.join()).not.toContain('my box');
  });

  it('goes on showing an edit while the other one is still saving it', async () => {
    await connect();
    let write: (() => void) | null = null;
    // Catches the first write with its arguments, so the test decides when it reaches the storage.
    vi.spyOn(anna.file, 'write').mockImplementationOnce(function (this: SharedFile, ...args) {
      write = () => SharedFile.prototype.write.apply(this, args);
    });
    anna.relabel('2', 'Anna');
    await vi.waitFor(() => expect(boris.labels()[0]).toBe('Anna'));
    await vi.waitFor(() => expect(write).not.toBeNull());
    // Three times 150 ms, so a cleanup that took the edit back would have shown.
    await pause(3 * boris.file.sync!.cleanupDelay);
    expect(boris.labels()[0]).toBe('Anna');
    write!();
    await settle('Anna', 'B', 'C');
  });

  it('does without the relay once the windows are connected directly', async () => {
    Object.assign(globalThis, { RT_STUN_SERVER: 'localhost' });
    await connect();
    // Signals between the windows have another action and aren't counted.
    const relayed = (): number => storage.wire.filter(text => text.includes('"action":"message"')).length;
    await vi.waitFor(
      async () => {
        // While the relay is still in use, the count rises and this attempt fails; `waitFor` then
        // starts over. The time in the label keeps an earlier attempt's edit from passing for the
        // new one.
        const before = relayed();
        const label = `direct ${Date.now()}`;
        anna.relabel('2', label);
        await vi.waitFor(() => expect(boris.labels()[0]).toBe(label));
        expect(relayed()).toBe(before);
      },
      { timeout: 30_000, interval: 300 },
    );
  });

  it('saves an edit that was made just before', async () => {
    await connect();
    anna.relabel('2', 'last');
    anna.file.save(true);
    await vi.waitFor(() => expect(storage.text).toContain('last'));
  });

  /** From now on, only `save` saves. */
  const saveByHand = (): void => {
    // What loading has done is no step that undo takes back.
    for (const { ui } of [anna, boris]) ui.editor.undoManager.clear();
    // A minute is longer than these tests should run, so no autosave comes between their steps.
    for (const { file } of [anna, boris]) Object.assign(file, { autosaveDelay: 60_000, maxAutosaveDelay: 120_000 });
  };
  const save = ({ file }: Participant): void => {
    // The short delay is set first, then `fileChanged` starts the autosave with it.
    file.autosaveDelay = 60;
    file.fileChanged(false);
  };

  // Leaves the editor open, so the text isn't confirmed yet when the next step comes.
  const type = (id: string): void => {
    const { cellEditor } = boris.graph;
    boris.graph.startEditingAtCell(boris.cell(id));
    cellEditor.textarea!.textContent = 'typed';
    cellEditor.textarea!.dispatchEvent(new InputEvent('input', { bubbles: true }));
  };

  it('keeps a text that is typed while others change something', async () => {
    await connect();
    type('3');
    anna.relabel('2', 'Anna');
    await vi.waitFor(() => expect(boris.labels()[0]).toBe('Anna'));
    boris.graph.stopEditing(false);
    await settle('Anna', 'typed', 'C');
  });

  const write = (): void => type('4');
  // Moving leaves the label of cell `4` alone, hence C in the rows below where writing expects
  // `typed`.
  const move = (): unknown => boris.graph.moveCells([boris.cell('4')], 0, 200);
  it.each([
    ['written in', 'Boris', write, 'typed'],
    ['written in', 'Anna', write, 'typed'],
    ['moved', 'Boris', move, 'C'],
    ['moved', 'Anna', move, 'C'],
  ])(
    'keeps a box that Boris has %s and brings back after Anna has removed it, when %s saves first',
    async (_what, first, change, label) => {
      await connect();
      saveByHand();
      change();
      anna.graph.removeCells([anna.cell('4')]);
      await vi.waitFor(() => expect(boris.labels()).toEqual(['A', 'B']));
      boris.ui.editor.undoManager.undo();
      const [former, latter] = first === 'Anna' ? [anna, boris] : [boris, anna];
      save(former);
      // Fixes the order: the second save starts when the first is stored.
      await vi.waitFor(() => expect(storage.version.revision).not.toBe('1'));
      save(latter);
      await settle('A', 'B', label);
    },
  );

  it('no longer has a box that was just saved when only the write tells that another one has removed it', async () => {
    await connect();
    // Drops unsaved edits of others, so the removal can reach Boris only through Anna's save.
    vi.spyOn(boris.file.sync!, 'receiveRemoteChanges').mockImplementation(() => {});
    // Until then, the window would show only what is stored.
    boris.file.sync!.cleanupDelay = 60_000;
    const box = boris.addVertex('', 300, 0, 'box');
    await settle('A', 'B', 'C', 'box');
    anna.graph.removeCells([anna.cell(box.id!)]);
    await settle('A', 'B', 'C');
  });

  it('brings back by undo what was drawn on a page while another one removed that', async () => {
    // Has to precede `connect`, as files copy the text when they are created.
    storage.text = documentXml.replace('</qzfile>', `${otherPageXml}</qzfile>`);
    await connect();
    saveByHand();
    boris.ui.selectPage(boris.ui.pages![1]);
    boris.addVertex('', 0, 100, 'drawn');
    anna.ui.removePage(anna.ui.pages![1]);
    await vi.waitFor(() => expect([anna, boris].map(({ ui }) => ui.pages!.length)).toEqual([1, 1]));
    boris.ui.editor.undoManager.undo();
    for (const participant of [anna, boris]) save(participant);
    await vi.waitFor(() => expect(storage.text).toContain('drawn'));
    // Anna has the first page in view, so `drawn` isn't among the labels; the count of pages tells
    // that the second is back.
    await settle('A', 'B', 'C');
    expect([anna, boris].map(({ ui }) => ui.pages!.length)).toEqual([2, 2]);
  });

  it('has a page again on which something was drawn and saved before its removal was heard of', async () => {
    storage.text = documentXml.replace('</qzfile>', `${otherPageXml}</qzfile>`);
    await connect();
    saveByHand();
    boris.ui.selectPage(boris.ui.pages![1]);
    boris.addVertex('', 0, 100, 'drawn');
    anna.ui.removePage(anna.ui.pages![1]);
    // What arrives stays waiting, so Boris saves his drawing without knowing of the removal.
    const hear = vi.spyOn(boris.file.sync!, 'applyReceived').mockImplementation(() => {});
    save(boris);
    await vi.waitFor(() => expect([storage.version.revision, boris.file.isModified()]).toEqual(['2', false]));
    hear.mockRestore();
    // Now applies what has been held back, after his save and before Anna's.
    boris.file.sync!.applyReceived();
    save(anna);
    await settle('A', 'B', 'C');
    expect([anna, boris].map(({ ui }) => ui.pages!.length)).toEqual([2, 2]);
  });

  it('has a box only once when both undo its removal, with what was written in it meanwhile', async () => {
    // Turns the cell into a child of the box, which goes and comes back with it.
    const inside = cellXml('6', 'inside', 0).replace('parent="1"', 'parent="5"');
    storage.text = documentXml.replace('</root>', `${cellXml('5', 'box', 300)}${inside}</root>`);
    await connect();
    boris.file.autosaveDelay = 700;
    boris.relabel('6', 'written');
    // Anna removes the box before she can hear of `written`, so her undo brings back `inside`, and
    // Boris's then puts his text into the same box.
    anna.graph.removeCells([anna.cell('5')]);
    await settle('A', 'B', 'C');
    anna.ui.editor.undoManager.undo();
    await settle('A', 'B', 'C', 'box', 'inside');
    boris.ui.editor.undoManager.undo();
    await settle('A', 'B', 'C', 'box', 'written');
  });

  it('leaves in its place what is drawn and written in a box that another one has not saved yet', async () => {
    await connect();
    anna.file.autosaveDelay = 700;
    const box = anna.addVertex('', 300, 200, 'box');
    const inside = anna.graph.insertVertex(box, null, 'inside', 0, 0, 10, 10);
    await vi.waitFor(() => expect(boris.labels()).toContain('inside'));
    boris.graph.insertVertex(boris.cell(box.id!), null, 'drawn', 20, 0, 10, 10);
    boris.relabel(inside.id!, 'written');
    await settle('A', 'B', 'C', 'box', 'written', 'drawn');
    for (const { cell } of [anna, boris]) {
      // `settle` sorts the labels, so the order of the children needs its own check.
      expect(cell(box.id!).children!.map(({ value }) => value)).toEqual(['written', 'drawn']);
    }
  });

  it('keeps a table a grid where one inserts a row and another one a column', async () => {
    const part = (id: string, parent: string, style: string): string =>
      `<qzCell id="${id}" value="" style="${style}" vertex="1" parent="${parent}">` +
      '<qzGeometry width="80" height="40" as="geometry"/></qzCell>';
    const row = (id: string): string =>
      part(id, 't', 'shape=tableRow;') + part(`${id}1`, id, '') + part(`${id}2`, id, '');
    // Two rows, `r` and `s`, with two cells each.
    const table = part('t', '1', 'shape=table;childLayout=tableLayout;') + row('r') + row('s');
    storage.text = documentXml.replace('</root>', `${table}</root>`);
    await connect();
    const rows = ({ cell }: Participant): number[] => cell('t').children!.map(({ children }) => children!.length);
    const settleRows = (...counts: number[]): Promise<void> =>
      vi.waitFor(() => expect([rows(anna), rows(boris)]).toEqual([counts, counts]), { timeout: 8000 });
    // Her row has two cells and his column covers two rows; merged, the new row needs a third
    // cell, which makes 3, 3, 3. His undo takes one cell from each row, hers then a whole row.
    anna.graph.insertTableRow(anna.cell('r1'), false);
    boris.graph.insertTableColumn(boris.cell('r1'), false);
    await settleRows(3, 3, 3);
    boris.ui.editor.undoManager.undo();
    await settleRows(2, 2, 2);
    anna.ui.editor.undoManager.undo();
    await settleRows(2, 2);
  });

  it('shows the pointer and the selection of the other', async () => {
    await connect();
    const container = anna.graph.container!;
    const { left, top } = container.getBoundingClientRect();
    const at = { clientX: left + 60, clientY: top + 50, bubbles: true };
    container.dispatchEvent(new PointerEvent('pointermove', { ...at, pointerType: 'mouse' }));
    anna.graph.setSelectionCell(anna.cell('3'));
    const cursor = (): HTMLElement | null => boris.graph.container!.querySelector('.geRemoteCursor');
    await vi.waitFor(() => expect(cursor()?.textContent).toBe('Anna'));
    const outlines = (): number => boris.graph.view.getOverlayPane().childElementCount;
    await vi.waitFor(() => expect(outlines()).toBe(1));
    // Hides the element but keeps it, unlike Anna's leaving below, which removes it.
    boris.ui.setShowRemoteCursors(false);
    expect(cursor()!.hidden).toBe(true);
    // `afterEach` destroys this file once more, so `destroy` has to bear a second call.
    anna.file.destroy();
    await vi.waitFor(() => expect([cursor(), outlines()]).toEqual([null, 0]));
  });
});
