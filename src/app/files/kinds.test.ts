/*
 * Runs the document and library classes against a test window and checks what ends up in the
 * browser's database, in a file of the device, or in a library's address. A fresh window is opened
 * before each test, while the database outlives it, so the browser tests clear their documents
 * themselves. Most of the cases set up two writers: one file is shown and edited, another writes
 * behind its back, and saving, merging or renaming must then lose neither side's work. The
 * callback methods are turned into promises, so a call to the error callback shows up as a
 * rejection.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { openWindow, type TestWindow } from '../../editor/ui/openWindow.testing';
import {
  DesktopLibrary,
  LocalFile,
  LocalLibrary,
  RemoteLibrary,
  StorageFile,
  StorageLibrary,
  UrlLibrary,
} from './index';

/**
 * Cells 0 and 1 are the root and the layer, so labels are numbered from 2: modelXml('A', 'B')
 * gives cell 2 the value A and cell 3 the value B. The tests use these ids to say which cell each
 * side has changed. Labels go into the attribute unescaped and must be free of quotes and markup.
 */
const modelXml = (...labels: string[]): string =>
  `<qzfile pages="1"><diagram id="p" name="p"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${labels
    .map((label, index) => `<qzCell id="${index + 2}" value="${label}" vertex="1" parent="1"/>`)
    .join('')}</root></qzGraphModel></diagram></qzfile>`;

type Callback<T> = (result: T) => void;
/**
 * The promise takes the two callbacks as its own resolve and reject, so an error callback that is
 * called without a value rejects with undefined. Some tests rely on this to tell a refusal from a
 * failure.
 */
const done = <T>(work: (success: Callback<T>, error: Callback<unknown>) => void): Promise<T> => new Promise(work);

let win: TestWindow;

/**
 * The file becomes the window's current one before it is opened; the clean-up after the browser
 * tests finds it through getCurrentFile.
 */
function show<T extends LocalFile | StorageFile>(file: T): T {
  win.ui.setCurrentFile(file);
  file.open();
  return file;
}

/**
 * Reads win at the time of the call, so the edit lands in the window that was opened last.
 */
const relabel = (id: string, label: string): void => win.graph.model.setValue(win.graph.model.getCell(id)!, label);

beforeEach(() => {
  win = openWindow();
});

describe('documents in the browser', () => {
  const title = 'plan.kestle';
  const read = (name: string): Promise<string | null> =>
    done((success, error) => StorageFile.getFileContent(win.ui, name, success, error));
  const insert = (name: string, data: string): Promise<StorageFile> =>
    done((success, error) => StorageFile.insertFile(win.ui, name, data, success, error));
  const list = (type: 'F' | 'L' | null): Promise<string[]> =>
    done((success, error) =>
      StorageFile.listFiles(win.ui, type, files => success(files.map(file => file.title)), error),
    );

  afterEach(async () => {
    win.ui.getCurrentFile()?.destroy();
    // Deletions run one after another, and the scratchpad is named explicitly so that its removal
    // does not depend on the listing.
    for (const name of [...(await list(null)), '.scratchpad'])
      await done(success => StorageFile.deleteFile(win.ui, name, () => success(null)));
  });

  it('hold the changes of two windows', async () => {
    const file = show(await insert(title, modelXml('A', 'B')));
    relabel('2', 'mine');
    // The other side changes cell 3 while the shown file has changed cell 2. As the edits do not
    // overlap, both labels must survive the save.
    const other = new StorageFile(win.ui, modelXml('A', 'theirs'), title);
    await done((success, error) => other.writeFile(title, () => success(null), error));
    await done((success, error) => file.save(true, () => success(null), error));
    // The s flag lets the dot cross line breaks; cell 2 comes before cell 3 in the text, which
    // fixes the order of the two labels.
    expect(await read(title)).toMatch(/mine.*theirs/s);
    expect(file.isModified()).toBe(false);
  });

  it('hold the changes of two windows that are saved at the same moment', async () => {
    await insert(title, modelXml('A', 'B'));
    const files = ['2', '3'].map(id => {
      // Replacing win gives each file its own window, and relabel then edits that window's model.
      win = openWindow();
      const file = show(new StorageFile(win.ui, modelXml('A', 'B'), title));
      relabel(id, `new ${id}`);
      return file;
    });
    // Both saves are started before either is awaited, so neither can count on the other having
    // finished.
    await Promise.all(files.map(file => done((success, error) => file.save(true, () => success(null), error))));
    expect(await read(title)).toMatch(/new 2.*new 3/s);
    // The clean-up destroys just the current file of the last window, so the first window's file
    // has to be destroyed here.
    files[0].destroy();
  });

  it('keep what another window has drawn when they get a new title', async () => {
    const file = show(await insert(title, modelXml('A')));
    const other = new StorageFile(win.ui, modelXml('theirs'), title);
    await done((success, error) => other.writeFile(title, () => success(null), error));
    await done((success, error) => file.mergeStoredVersion(() => success(null), error));
    await done((success, error) => file.rename('new.kestle', () => success(null), error));
    expect(await read('new.kestle')).toContain('theirs');
  });

  it('show what another window has made of them once the user comes back', async () => {
    const file = show(await insert(title, modelXml('A', 'B')));
    const other = new StorageFile(win.ui, modelXml('A', 'theirs'), title);
    await done((success, error) => other.writeFile(title, () => success(null), error));
    // A channel object does not receive its own messages but other objects of the same name do,
    // even in one window, so this one can play the other window.
    const channel = new BroadcastChannel('kestle-documents');
    const hear = (news: unknown, check: () => void): Promise<void> => {
      channel.postMessage(news);
      return vi.waitFor(() => {
        // Messages arrive asynchronously, so the focus event is sent again on each retry until the
        // check passes.
        window.dispatchEvent(new Event('focus'));
        check();
      });
    };
    // A plain title announces changed content, while the object with from and to announces a new
    // title. Taking in the other side's content must not mark the file as modified.
    await hear(title, () => expect(win.graph.model.getCell('3')!.value).toBe('theirs'));
    expect(file.isModified()).toBe(false);
    await hear({ from: title, to: 'new.kestle' }, () => expect(file.getTitle()).toBe('new.kestle'));
    channel.close();
  });

  it('take the place of another one only when the user agrees, and keep their own content', async () => {
    await insert('other.kestle', modelXml('other'));
    const file = show(await insert(title, modelXml('A')));
    relabel('2', 'mine');
    const answer = vi.spyOn(win.ui, 'confirm').mockImplementation((_message, _ok, cancel) => cancel?.());
    // Declining calls the error callback without a value, and both documents must stay as they
    // were.
    await expect(done((success, error) => file.rename('other.kestle', () => success(null), error))).rejects.toBe(
      undefined,
    );
    expect([file.getTitle(), await read('other.kestle')]).toEqual([title, modelXml('other')]);
    answer.mockImplementation((_message, ok) => ok?.());
    await done((success, error) => file.rename('other.kestle', () => success(null), error));
    expect(await read('other.kestle')).toContain('mine');
    // The old title must be gone as well, so one entry is left rather than two.
    expect(await list('F')).toEqual(['other.kestle']);
  });

  it('stay modified when the storage refuses them', async () => {
    const file = show(await insert(title, modelXml('A')));
    relabel('2', 'mine');
    const refuse = new DOMException('full', 'QuotaExceededError');
    // Just the first write is refused, by handing the error straight to the callback without
    // touching the database.
    vi.spyOn(win.ui, 'writeDatabase').mockImplementationOnce((_stores, _work, _success, error) => error?.(refuse));
    await expect(done((success, error) => file.save(true, () => success(null), error))).rejects.toBe(refuse);
    expect([file.isModified(), file.savingFile]).toEqual([true, false]);
    file.handleFileError(refuse, true);
    expect(document.querySelector('.geErrorMessage')!.textContent).toBe(qzResources.get('storageFull'));
  });

  it('come over from local storage', async () => {
    localStorage.setItem('old.kestle', modelXml('old'));
    localStorage.setItem('shapes.xml', '<qzlibrary>[]</qzlibrary>');
    // This value starts like XML, yet the entry must turn up neither among the documents nor among
    // the libraries.
    localStorage.setItem('.setting', '<?xml');
    try {
      expect(StorageFile.listLocalStorageFiles('L').map(file => file.title)).toEqual(['shapes.xml']);
      // The function is passed on without its class, so it is called with no this.
      await done<IDBDatabase>((success, error) => win.ui.openDatabase(success, error)).then(StorageFile.migrate);
      expect([await list('F'), await list('L')]).toEqual([['old.kestle'], ['shapes.xml']]);
      expect(await read('old.kestle')).toBe(modelXml('old'));
    } finally {
      // Clearing in the finally block keeps these entries out of later tests even if an
      // expectation fails.
      localStorage.clear();
    }
  });
});

describe('documents on the device', () => {
  /** A file of the system that others can write to. */
  function createHandle(text: string): { handle: any; write: (text: string) => void; read: () => Promise<string> } {
    // Each write puts a new File in place with a date one higher, so the first change goes from 1
    // to 2. Saving through the handle uses the same write and moves the date too.
    let time = 1;
    let file = new File([text], 'a.kestle', { lastModified: time });
    const write = (content: string): void => {
      file = new File([content], 'a.kestle', { lastModified: ++time });
    };
    const createWritable = async (): Promise<unknown> => ({ write, close: async () => {} });
    return { handle: { getFile: async () => file, createWritable }, write, read: () => file.text() };
  }

  it('are not written over what others wrote, but merged with it', async () => {
    const { handle, write, read } = createHandle(modelXml('A', 'B'));
    // The file is given the snapshot with date 1; the write below moves the handle on to date 2,
    // so the first save meets content it has not seen.
    const file = show(new LocalFile(win.ui, modelXml('A', 'B'), 'a.kestle', false, handle, await handle.getFile()));
    relabel('2', 'mine');
    write(modelXml('A', 'theirs'));
    const save = (): Promise<unknown> => done((success, error) => file.save(true, () => success(null), error));
    await expect(save()).rejects.toBe(undefined);
    expect([file.inConflictState, file.isModified()]).toEqual([true, true]);
    // Merging has to come between the two saves: it brings in the foreign label, after which the
    // same save goes through and ends the conflict.
    await done((success, error) => file.synchronizeFile(() => success(null), error));
    await save();
    expect(await read()).toMatch(/mine.*theirs/s);
    expect([file.inConflictState, file.isModified()]).toEqual([false, false]);
    file.destroy();
  });
});

describe('libraries', () => {
  it('are found again by their addresses', () => {
    const { ui } = win;
    const record = { id: '7', title: 'A', downloadUrl: 'x' };
    // Each row holds a library, its address and its title. The address is a letter for the kind
    // followed by the encoded place, except that the first kind leaves its space as it is. The
    // last one encodes the list ["7","A","x"], made of the record's id, title and download
    // address.
    const libraries = [
      [new LocalLibrary(ui, '', 'my shapes.xml'), 'Fmy shapes.xml', 'my shapes.xml'],
      [new DesktopLibrary(ui, '', { path: '/a b.xml', name: 'a b.xml' }), 'S%2Fa%20b.xml', 'a b.xml'],
      [new StorageLibrary(ui, '', 'my shapes.xml'), 'Lmy%20shapes.xml', 'my shapes.xml'],
      [new StorageLibrary(ui, '', '.scratchpad'), 'L.scratchpad', qzResources.get('scratchpad')],
      [new UrlLibrary(ui, '', 'http://a/lib/flow.xml'), 'Uhttp%3A%2F%2Fa%2Flib%2Fflow.xml', 'flow.xml'],
      [new RemoteLibrary(ui, '', record), 'R%5B%227%22%2C%22A%22%2C%22x%22%5D', 'A'],
    ] as const;
    for (const [library, hash, title] of libraries)
      expect([library.getHash(), library.getTitle()]).toEqual([hash, title]);
  });

  it('keep their text when they are saved', async () => {
    const library = new StorageLibrary(win.ui, '<qzlibrary>[]</qzlibrary>', '.scratchpad');
    // The flag is set by hand because nothing is edited here; the save must clear it and store the
    // text unchanged.
    library.setModified(true);
    await done((success, error) => library.save(true, () => success(null), error));
    const stored = await done((success, error) => StorageFile.getFileContent(win.ui, '.scratchpad', success, error));
    expect([stored, library.isModified()]).toEqual(['<qzlibrary>[]</qzlibrary>', false]);
  });
});
