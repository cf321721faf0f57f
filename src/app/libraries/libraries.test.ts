/*
 * Runs shape libraries through an application object, from loading and naming to searching, saving
 * and merging. `beforeEach` opens a new `app` for every test and `afterEach` destroys it; the
 * libraries themselves are built as text by the small helpers at the top. What a library leaves
 * behind is checked in three places: `app.openLibraries`, the sidebar's DOM and the list in
 * `qzSettings`. Storage, drops and some drawing finish later, so those tests poll with
 * `vi.waitFor` instead of checking at once.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import type { EntryFunction } from '../../editor/sidebar';
import type { ShapeRecord } from '../../editor/sidebar/libraries';
import { ShapeSearch } from '../../editor/sidebar/ShapeSearch';
import { Editor } from '../../editor/ui/Editor';
import type { App } from '../App';
import { DesktopLibrary } from '../files/DesktopLibrary';
import { LocalLibrary } from '../files/LocalLibrary';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';
import { openApplication } from '../menus/openApplication.testing';
import { qzSettings } from '../start/qzSettings';
import { mergeLibraries } from './mergeLibraries';

const cellXml = (id: string, x = 0): string =>
  `<qzCell id="${id}" value="${id}" vertex="1" parent="1"><qzGeometry x="${x}" width="80" height="40" as="geometry"/></qzCell>`;
const modelOf = (...cells: string[]): string =>
  `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>${cells.join('')}</root></qzGraphModel>`;
/**
 * The entries are JSON inside an element, so the markup in their `xml` has to be escaped or it
 * would be parsed as child elements. `attributes` goes in as it is and needs its own leading
 * space, as in ` title="Parts"`.
 */
const libraryOf = (entries: (object | null)[], attributes = ''): string =>
  `<qzlibrary${attributes}>${qzUtils.htmlEntities(JSON.stringify(entries))}</qzlibrary>`;
const entry = (id: string): ShapeRecord => ({ xml: modelOf(cellXml(id)), w: 80, h: 40 });

let app: App;
beforeEach(() => {
  app = openApplication();
  // The setting is static and outlives the app. One test turns it on, so it is put back here;
  // while it is off, entries are written as XML that the patterns below can match.
  Editor.defaultCompressed = false;
});
afterEach(() => {
  // Spies go first, so that `destroy` runs with the real methods.
  vi.restoreAllMocks();
  app.destroy();
});

/**
 * Loads a library expanded and returns its palette's element. It is looked up by the file object,
 * because loading may change the title when the name is already taken.
 */
const open = (name: string, text: string): HTMLElement => {
  const library = new LocalLibrary(app, text, name);
  app.loadLibrary(library, true);
  return app.openLibraries!.find(({ file }) => file === library)!.div;
};
/**
 * The titles from top to bottom. Other palettes of the sidebar are among them, which is why tests
 * compare only the first few or look for one.
 */
const titles = (): string[] =>
  [...app.sidebar!.wrapper.querySelectorAll('.geTitle > span:first-child')].map(title => title.textContent!);

describe('a library', () => {
  test('takes the place of no other one of its name, nor of what was added to itself', () => {
    const count = (): Record<string, number> =>
      Object.fromEntries(app.openLibraries!.map(({ file, images }) => [file.getTitle(), images.length]));
    const parts = libraryOf([entry('A')]);
    open('parts.xml', parts);
    open('parts.xml', libraryOf([]));
    // This text equals that of the unmodified first library, so it replaces that one. The empty
    // library before it had the same name but other text, and became "parts 2.xml".
    open('parts.xml', parts);
    expect(count()).toEqual({ 'parts.xml': 1, 'parts 2.xml': 0 });

    const openFromDisk = (): void =>
      app.loadLibrary(new DesktopLibrary(app, parts, { path: '/disk.xml', name: 'disk.xml' }));
    openFromDisk();
    for (const library of app.openLibraries!) library.addEntries([entry('B')]);
    // The library now has an entry that its file lacks, so `loadLibrary` only reveals the open
    // palette. Reading the file again would bring the count back from 2 to 1.
    openFromDisk();
    // The text is the same as before, but the open "parts.xml" has been modified since. It must
    // not be replaced, so the newcomer becomes "parts 3.xml".
    open('parts.xml', parts);
    expect(count()).toEqual({ 'parts.xml': 2, 'parts 2.xml': 1, 'parts 3.xml': 1, 'disk.xml': 2 });
  });

  test('shows its entries under its own title, and broken ones as such', () => {
    const broken = { xml: 'no diagram', w: 10, h: 10 };
    const image = { data: 'data:image/png;base64,AAAA', w: 20, h: 10, aspect: 'fixed', style: 'rounded=1;' };
    const div = open('parts.xml', libraryOf([null, broken, entry('Pump'), image], ' title="Parts"'));
    const items = [...div.querySelectorAll('.geItem')];
    expect(titles()).toContain('Parts');
    // Four entries give three items: `null` is dropped on reading, while the broken entry keeps
    // its place without a drawing and explains itself in its tooltip.
    expect(items.map(item => !!item.querySelector('svg'))).toEqual([false, true, true]);
    expect((items[0] as HTMLElement).title).not.toBe('');
  });

  test.each([
    ['a diagram', '<qzfile/>'],
    ['something that is no list', '<qzlibrary>{}</qzlibrary>'],
  ])('is not %s', (_name, text) => {
    // Reading fails before anything is registered, so no half-opened palette is left behind. The
    // second text is valid JSON, but an object where a list is needed.
    expect(() => app.loadLibrary(new LocalLibrary(app, text, 'a.xml'))).toThrow();
    expect(app.openLibraries).toBeNull();
  });

  test('keeps the name that it has in its file, and gets another one there', () => {
    open('parts.xml', libraryOf([entry('Pump')], ' title="Parts"'));
    const [{ file, images }] = app.openLibraries!;
    // With a path the file has a place of its own, so `saveLibrary` writes a new name into the
    // text and leaves the file's name alone.
    Object.assign(file, { fileObject: { path: '/parts.xml' } });
    vi.spyOn(file, 'save').mockImplementation((_revision, success) => (success as () => void)());
    // The first name is the file's own and counts as no renaming, so the shown title "Parts"
    // stays. The second matches neither name and becomes the title; its quotes and ampersand have
    // to survive escaping.
    for (const [name, title] of [
      ['parts.xml', 'Parts'],
      ['Pumps & "valves"', 'Pumps & "valves"'],
    ]) {
      app.saveLibrary(name, images, file);
      expect(qzUtils.parseXml(file.getData()).documentElement.getAttribute('title')).toBe(title);
      expect(titles()).toContain(title);
    }
    expect(file.getTitle()).toBe('parts.xml');
  });

  test('has the names that its owner gave, and the search finds them and the texts in its shapes first', () => {
    // A translation must not replace a title that the owner typed.
    qzResources.resources.rectangleTitle = 'Прямоугольник';
    const entries = [{ ...entry('Relay'), title: 'Rectangle' }, entry('Diode')];
    const items = [...open('a.xml', libraryOf(entries)).querySelectorAll('.geItem')];
    // Returns the element of the first hit. It relies on `next` calling back before it returns,
    // and throws when nothing was found.
    const find = (terms: string): Element => {
      let found: EntryFunction[] = [];
      new ShapeSearch(app.sidebar!, terms).next(10, results => {
        found = results;
      });
      return found[0]();
    };
    const getName = (item: Element): string | null => item.getAttribute('aria-label');
    // "relay" occurs only in the text of the first entry's cell, yet leads to the item labelled
    // "Rectangle". An entry without a title has an empty label.
    expect([...items, find('rectangle'), find('relay')].map(getName)).toEqual([
      'Rectangle',
      '',
      'Rectangle',
      'Rectangle',
    ]);
    expect(getName(find('diode'))).toBe('');
  });

  test('is written as plain text where documents are', () => {
    const xml = modelOf(cellXml('Pump'));
    const packed = { xml: Graph.compress(xml), w: 80, h: 40 };
    // Every call gets a copy of the entry, because `writeLibrary` expands compressed cells in
    // place. With a shared object, the second call would find plain XML already and could not show
    // that compressed cells are kept.
    const written = (): string =>
      JSON.parse(qzUtils.parseXml(app.createLibraryDataFromImages([{ ...packed }])).documentElement.textContent)[0].xml;
    expect(written()).toBe(xml);
    Editor.defaultCompressed = true;
    expect(written()).toBe(packed.xml);
  });

  test('stays open when the sidebar is built anew, and stands below the search', () => {
    open('a.xml', libraryOf([entry('A')]));
    open('b.xml', libraryOf([]));
    const before = titles();
    // A library without a place of its own goes in right below the search, so the one opened last
    // stands first. `openLibraries` has the opposite order, that of opening, and its first element
    // is therefore "a.xml".
    expect(before.slice(0, 2)).toEqual(['b.xml', 'a.xml']);
    app.sidebar!.refresh();
    app.restoreOpenLibraries();
    expect(titles()).toEqual(before);
    expect(app.openLibraries![0].div.querySelectorAll('.geItem')).toHaveLength(1);
  });

  test('keeps its place among the others when it gets another name, also at the next start', () => {
    for (const name of ['a', 'b', 'c']) app.loadLibrary(new StorageLibrary(app, libraryOf([]), name));
    const { file, images } = app.openLibraries![1];
    // Only the title changes here. The hash follows it, from "Lb" to "Ld", and `libraryMoved`
    // carries the palette and the setting over to the new hash.
    vi.spyOn(file, 'rename').mockImplementation((name, success: any) => {
      file.title = name;
      success();
    });
    vi.spyOn(file, 'save').mockImplementation((_revision, success: any) => success());
    app.saveLibrary('d', images, file);
    expect(titles().slice(0, 3)).toEqual(['c', 'd', 'a']);
    expect(qzSettings.getCustomLibraries().slice(0, 3)).toEqual(['Lc', 'Ld', 'La']);
    // Closing also takes the libraries out of the settings, which later tests compare as a whole.
    // Each call assigns a new array to `openLibraries`, so the loop still visits all three.
    for (const { file } of app.openLibraries!) app.closeLibrary(file);
  });

  test('that is damaged leaves the others in the sidebar', async () => {
    const stored: Record<string, string> = {
      a: libraryOf([entry('A')]),
      b: '<qzlibrary>{}</qzlibrary>',
      c: libraryOf([]),
    };
    vi.spyOn(StorageFile, 'getFileContent').mockImplementation((_ui, name, success) => success(stored[name]));
    const report = vi.spyOn(app, 'handleError').mockReturnValue();
    for (const id of ['La', 'Lb', 'Lc']) qzSettings.addCustomLibrary(id);
    await app.loadLibraries(qzSettings.getCustomLibraries());
    // The content of "b" is no list and fails to load. It is reported by name and leaves the
    // settings, while "a" and "c" open in their order.
    expect(titles().slice(0, 2)).toEqual(['a', 'c']);
    expect(report.mock.calls[0][0]!.message).toContain('b: ');
    expect(qzSettings.getCustomLibraries()).toEqual(['La', 'Lc']);
  });

  test('stays in the list while its server does not answer, until it is gone there', async () => {
    const log = vi.spyOn(console, 'warn').mockReturnValue();
    const id = `U${encodeURIComponent('https://example.com/signs.xml')}`;
    qzSettings.addCustomLibrary(id);
    // The first request fails without an answer, which says nothing about the file, so the library
    // stays listed. The second gets a 404, and only then is it dropped.
    const answers = vi.spyOn(window, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'));
    answers.mockResolvedValueOnce(new Response('', { status: 404 }));
    await app.loadLibraries([id]);
    expect(qzSettings.getCustomLibraries()).toContain(id);
    expect(log.mock.calls[0]).toContain('Uhttps://example.com/signs.xml');
    await app.loadLibraries([id]);
    expect(qzSettings.getCustomLibraries()).not.toContain(id);
  });

  test('shows what was added while it was closed once', async () => {
    // Starts collapsed, so that the entry is added before the palette has ever been opened. The
    // click on its title then has to bring both entries.
    app.loadLibrary(new LocalLibrary(app, libraryOf([entry('A')]), 'a.xml'), false);
    const [library] = app.openLibraries!;
    const { graph } = app.editor;
    library.addCells([graph.insertVertex(null, null, 'B', 50, 50, 80, 40)]);
    app.sidebar!.palettes[library.file.getHash()][0].click();
    await vi.waitFor(() => expect(library.div.querySelectorAll('.geItem')).toHaveLength(2));
  });

  test('brings formulas as they were shown where they come from', async () => {
    const { graph, undoManager } = app.editor;
    const div = open('a.xml', libraryOf([]));
    vi.spyOn(Editor, 'MathJaxRender').mockReturnValue();
    const formula = graph.insertVertex(null, null, '$$x$$', 0, 0, 80, 40);
    graph.mathEnabled = true;
    app.openLibraries![0].addCells([formula]);
    // Math is off again before the shape is inserted, so the entry itself has to hold that it was
    // on when the cells were added.
    graph.mathEnabled = false;
    graph.removeCells([formula]);
    const item = await vi.waitUntil(() => div.querySelector('.geItem'));
    item.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    expect([graph.mathEnabled, graph.getSelectionCell()!.value]).toEqual([true, '$$x$$']);
    // One step of undo has to take back the math setting along with the inserted shape.
    undoManager.undo();
    expect(graph.mathEnabled).toBe(false);
  });

  test('takes the pages of a diagram, and is saved by a button', async () => {
    const div = open('a.xml', libraryOf([entry('A')]));
    const upperLayer = `<qzCell id="upper" parent="0"/>${cellXml('above').replace('parent="1"', 'parent="upper"')}`;
    // Each page with cells becomes one entry, and the empty one none. With the entry already there
    // and the page from the second file, that makes 1 + 2 + 1 = 4.
    const pages = [modelOf(cellXml('B', 500) + upperLayer), modelOf(), modelOf(cellXml('C'))];
    const text = `<qzfile>${pages.map(page => `<diagram>${page}</diagram>`).join('')}</qzfile>`;
    const transfer = new DataTransfer();
    transfer.items.add(new File([text], 'plan.kestle'));
    transfer.items.add(new File([modelOf(cellXml('D'))], 'page.xml'));
    div.dispatchEvent(new DragEvent('drop', { dataTransfer: transfer, bubbles: true, cancelable: true }));
    await vi.waitFor(() => expect(div.querySelectorAll('.geItem')).toHaveLength(4));
    const [{ file }] = app.openLibraries!;
    expect(app.getUnsavedLibraries()).toHaveLength(1);

    vi.spyOn(file, 'handOver').mockImplementation(() => {});
    app.sidebar!.palettes[file.getHash()][0].querySelector('button')!.click();
    await vi.waitFor(() => expect(app.getUnsavedLibraries()).toEqual([]));
    const entries = JSON.parse(qzUtils.parseXml(file.getData()).documentElement.textContent);
    expect(entries).toHaveLength(4);
    // Entry 1 is the first page, whose two layers must both end up in the one entry.
    expect(entries[1].xml).toMatch(/"B".*"above"/s);
  });
});

test('shapes of other palettes can be dragged into a library, with their names', () => {
  const from = open('from.xml', libraryOf([{ ...entry('A'), title: 'Pump' }]));
  const to = open('to.xml', libraryOf([entry('B')]));
  const item = from.querySelector('.geItem')!;
  // Makes the second library the element under the pointer, whatever the coordinates are.
  vi.spyOn(document, 'elementFromPoint').mockReturnValue(to);
  for (const type of ['pointerdown', 'pointermove', 'pointerup']) {
    const place = type === 'pointerdown' ? 0 : 100;
    item.dispatchEvent(new PointerEvent(type, { clientX: place, clientY: place, bubbles: true, buttons: 1 }));
  }
  // The shape is copied: the source keeps its entry, and the copy brings its title along.
  expect(app.openLibraries!.map(({ images }) => images.map(({ title }) => title))).toEqual([
    ['Pump'],
    [undefined, 'Pump'],
  ]);
  expect(to.querySelectorAll('.geItem')).toHaveLength(2);
});

test('what the browser refuses to store counts as unsaved until it takes it', async () => {
  app.toggleScratchpad();
  await vi.waitFor(() => expect(app.scratchpad).not.toBeNull());
  vi.spyOn(app, 'handleError').mockReturnValue();
  const store = vi.spyOn(app, 'writeDatabase');
  // Fails at once, the way a browser does when its storage is full.
  store.mockImplementation((_stores, _work, _success, error) => error?.(new DOMException('', 'QuotaExceededError')));
  const [palette] = app.openLibraries!;
  palette.addCells([app.editor.graph.insertVertex(null, null, 'A', 0, 0, 80, 40)]);
  // The scratchpad is still unsaved after the refusal, and `saveOpenLibraries` finds it that way
  // once the real writer is back.
  expect(app.getUnsavedLibraries()).toEqual([palette]);
  store.mockRestore();
  app.saveOpenLibraries(() => {});
  await vi.waitFor(() => expect(app.getUnsavedLibraries()).toEqual([]));
});

test('the scratchpad keeps everything that is added, however fast', async () => {
  app.toggleScratchpad();
  await vi.waitFor(() => expect(app.scratchpad).not.toBeNull());
  const { graph } = app.editor;
  // Nothing waits between the additions, so a later save must not lose what an earlier one is
  // still writing.
  for (const name of ['A', 'B', 'C']) {
    graph.setSelectionCell(graph.insertVertex(null, null, name, 50, 50, 80, 40));
    app.addSelectionToScratchpad();
  }
  const read = (): Promise<string> =>
    new Promise((resolve, reject) =>
      StorageFile.getFileContent(app, '.scratchpad', text => resolve(text ?? ''), reject),
    );
  await vi.waitFor(async () => expect(await read()).toMatch(/A.*B.*C/s));

  // Another window has added something before the user comes back to this one.
  const other = new StorageLibrary(app, (await read()).replace(/]\s*</, ',{"xml":"D"}]<'), '.scratchpad');
  // Saves through a second file object of the same name, so the app's own copy lacks "D" until the
  // focus event makes it load a new one.
  await new Promise<void>((resolve, reject) => other.save(true, resolve, reject));
  const known = app.scratchpad;
  window.dispatchEvent(new Event('focus'));
  await vi.waitFor(() => expect(app.scratchpad).not.toBe(known));
  graph.setSelectionCell(graph.insertVertex(null, null, 'E', 50, 50, 80, 40));
  app.addSelectionToScratchpad();
  await vi.waitFor(async () => expect(await read()).toMatch(/C.*D.*E/s));

  expect(qzSettings.getCustomLibraries()).toEqual(['L.scratchpad']);
  app.toggleScratchpad();
  expect([app.scratchpad, qzSettings.getCustomLibraries()]).toEqual([null, []]);
});

test('two windows that change one library without knowing of each other keep what both have done', async () => {
  const first = new StorageLibrary(app, libraryOf([entry('A'), entry('B')]), 'shared.xml');
  const write = (file: StorageLibrary): Promise<void> =>
    new Promise((resolve, reject) => file.save(true, resolve, reject));
  await write(first);
  const other = new StorageLibrary(app, first.getData(), 'shared.xml');
  app.loadLibrary(first, true);
  const [palette] = app.openLibraries!;

  // `libraryLoaded` does this for libraries that it shows. This one has no palette, so the test
  // calls it.
  other.share();
  other.setData(libraryOf([entry('B'), entry('theirs')]));
  await write(other);
  const { graph } = app.editor;
  palette.addCells([graph.insertVertex(null, null, 'mine', 50, 50, 80, 40)]);
  palette.addCells([graph.insertVertex(null, null, 'mine too', 50, 50, 80, 40)]);
  const names = (): string[] => palette.images.map(({ xml }) => /value="([^"]+)"/.exec(xml!)![1]);
  // Both began with A and B. The other side removed A and added "theirs", so A stays away although
  // this window still had it, and the new entries of both sides remain.
  await vi.waitFor(() => expect(names()).toEqual(['B', 'theirs', 'mine', 'mine too']));
  await vi.waitFor(() => expect(palette.div.querySelectorAll('.geItem')).toHaveLength(4));
  await vi.waitFor(() => expect(first.isModified()).toBe(false));
  const stored = await new Promise<string | null>((resolve, reject) =>
    StorageFile.getFileContent(app, 'shared.xml', resolve, reject),
  );
  expect(stored).toMatch(/B.*theirs.*mine.*mine too/s);
});

test('a library whose file is damaged is written anew with all that this window has', () => {
  const [base, own] = [[entry('A')], [entry('A'), entry('B')]].map(entries => libraryOf(entries));
  // The cut-off JSON can't be read, so nothing counts as removed and the own text comes back
  // unchanged.
  expect(mergeLibraries(base, own, '<qzlibrary>[{"xml"')).toBe(own);
});
