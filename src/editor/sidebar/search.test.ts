/*
 * Checks in a browser how sidebar entries are indexed and found. Tests register entries on a
 * sidebar, keep the functions they get back, and compare these with what a search returns, mostly
 * in order. The first group asks the sidebar's own word search through a helper; the second goes
 * through ShapeSearch or the real input field, where names, Russian words and typing mistakes
 * count too. The last two cover extra stencil words and inserting by keyboard.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { EntryFunction, Sidebar } from '.';
import { ShapeSearch } from './ShapeSearch';
import { openSidebar, search } from './sidebar.testing';

let sidebar: Sidebar;
// Each test needs a sidebar of its own: the index grows with every entry, and the first test
// expects exactly its own six keys.
beforeEach(() => {
  sidebar = openSidebar({ rectangleTitle: 'Прямоугольник', arrowTitle: 'Стрелка' });
});

/**
 * The returned function stands for the entry. Functions are equal only when identical, so two
 * entries with the same tags are still told apart.
 */
const add = (tags: string): EntryFunction => sidebar.addEntry(tags, () => document.createElement('a'));
const shape = (title: string, tags?: string): EntryFunction =>
  sidebar.createVertexTemplateEntry('html=1;', 10, 10, '', title, null, null, tags);

describe('entries', () => {
  test('stand under each word and under how it sounds', () => {
    const entry = add('Process/Step,Box');
    expect(Object.keys(sidebar.taglist!)).toEqual(['process', 'P620', 'step', 'S310', 'box', 'B200']);
    for (const { entries } of Object.values(sidebar.taglist!)) expect(entries).toEqual([entry]);
  });

  test('are found by all words, by plurals, and exact words come first', () => {
    const sounding = add('boxes');
    const box = add('box data');
    const database = add('database');
    // "boxes" was registered first but comes second, because entries under the word itself are
    // collected before those under its sound.
    expect(search(sidebar, 'box').found).toEqual([box, sounding]);
    // Each further word only narrows what the words before it matched: "boxes" alone would fit
    // both entries, but only one of them has "data".
    expect(search(sidebar, 'data boxes').found).toEqual([box]);
    expect(search(sidebar, 'data base').found).not.toContain(database);
  });

  test('come in pages', () => {
    const entries = Array.from({ length: 25 }, () => add('thing'));
    const options = { count: 10, page: 1 };
    // Page 1 of 10 ends at result 20, where the search stops, so the length is 20 and not 25. With
    // 20 to a page the limit of 40 is never reached; all 25 are counted and the last 5 returned.
    expect(search(sidebar, 'thing', options)).toEqual({ found: entries.slice(10, 20), length: 20, more: true });
    expect(search(sidebar, 'thing', { count: 20, page: 1 })).toEqual({
      found: entries.slice(20),
      length: 25,
      more: false,
    });
  });

  test('of hidden libraries can be left out', () => {
    sidebar.setCurrentSearchEntryLibrary('shown');
    const shown = add('pump');
    sidebar.setCurrentSearchEntryLibrary('hidden');
    const hidden = add('pump');
    // Without arguments this ends the assignment to a library, so the next entry has no parent
    // library.
    sidebar.setCurrentSearchEntryLibrary();
    const loose = add('pump');
    for (const id of ['shown', 'hidden']) sidebar.addPalette(id, id, false);
    sidebar.configuration = [{ id: 'shown' }, { id: 'hidden' }];
    sidebar.showPalette('hidden', false);
    // An entry without a library counts as hidden as well, which is why the loose one is missing
    // here.
    expect(search(sidebar, 'pump', { closed: false }).found).toEqual([shown]);
    expect(search(sidebar, 'pump').found).toEqual([shown, hidden, loose]);
  });

  test('tell which libraries offer a shape, without building items', () => {
    let items = 0;
    // Counting as well as throwing reveals a call even if the error is caught on the way.
    sidebar.createThumb = () => {
      items++;
      throw new Error('a picture');
    };
    sidebar.setCurrentSearchEntryLibrary('electrical', 'electricalDiodes');
    sidebar.createVertexTemplateEntry('shape=diode;fillColor=red;html=1;', 10, 10, '', 'Diode');
    sidebar.createEdgeTemplateEntry('endArrow=none;shape=wire;', 10, 10, '', 'Wire');
    sidebar.setCurrentSearchEntryLibrary();
    // Another colour, an extra stroke width and a different order must still lead to the same
    // library.
    const keyStyle = sidebar.getKeyStyle('html=1;shape=diode;fillColor=blue;strokeWidth=3');
    expect(sidebar.getLibsForStyle(keyStyle)).toEqual([{ id: 'electrical', lib: 'electricalDiodes' }]);
    expect(sidebar.getLibsForStyle('shape=wire')).toBeNull();
    expect(items).toBe(0);
  });
});

describe('the search field', () => {
  const find = (terms: string): EntryFunction[] => {
    let found: EntryFunction[] = [];
    // The callback has to run before next returns; otherwise the empty list would be handed back.
    new ShapeSearch(sidebar, terms).next(100, entries => {
      found = entries;
    });
    return found;
  };

  test.each([
    ...['прямо', 'угольник', 'Прямоугольники', 'rect', 'ANGLE', 'rectangels', 'box'],
    // With a mistake, and with the keys of the other layout
    ...['пряиоугольник', 'прямоуголник', 'пярмоугольники', 'ghzvjeujkmybr', 'кусефтпду'],
  ])('finds a rectangle by %s', terms => {
    const rectangle = shape('Rectangle', 'box');
    // A second shape that must stay out, so that a search returning everything fails.
    shape('Arrow', 'line');
    expect(find(terms)).toEqual([rectangle]);
  });

  test.each([
    ['стрелки', ['Arrow', 'Wall']],
    ['Сервёр', ['Tower']],
    ['решение', ['Rhombus']],
    ['рейтинг', ['Star']],
    ['сапог', []],
  ])('finds by the Russian word %s what is meant by it, not what begins like it', (terms, titles) => {
    const entries = {
      Arrow: shape('Arrow', 'line'),
      Wall: shape('Wall', 'arrow'),
      Tower: shape('Tower', 'server'),
      Rhombus: shape('Rhombus', 'decision'),
      Star: shape('Star', 'рейтинг стоп'),
    };
    // Mapping the titles keeps their order, so the ranking is checked too: Arrow, by name, before
    // Wall, by tag.
    expect(find(terms)).toEqual(titles.map(title => entries[title as keyof typeof entries]));
  });

  test('takes words of two languages, and leaves out those that nothing is called', () => {
    const [framed, plain] = [shape('Rectangle', 'uml box'), shape('Rectangle', 'box')];
    shape('Arrow', 'uml line');
    expect([find('uml прямоугольник'), find('сапог прямоугольник')]).toEqual([[framed], [framed, plain]]);
  });

  test('shows what is named so before what is only tagged so, each once', () => {
    // Registered in exactly the reverse of the expected order, so that the order of registration
    // can't pass for ranking. All four carry the tag, so those named "arrow" match twice but may
    // appear only once.
    const tagged = shape('Wall', 'arrow');
    const named = shape('Arrow Head', 'arrow');
    const kind = shape('Big Arrow', 'arrow');
    const first = shape('Arrow', 'arrow');
    expect(find('arrow')).toEqual([first, kind, named, tagged]);
  });

  test('has the palettes registered while the pointer comes to it, not before', async () => {
    let registered = 0;
    sidebar.registerLater(() => registered++);
    // Idle time alone must not start the registration.
    await new Promise(resolve => requestIdleCallback(resolve));
    expect(registered).toBe(0);
    sidebar.container.querySelector('.geSearchField')!.dispatchEvent(new Event('pointerenter'));
    await expect.poll(() => registered).toBe(1);
  });

  test('shows nothing of the search before', async () => {
    for (let i = 0; i < 30; i++) shape(`Box ${i}`, 'box');
    shape('Star', 'star');
    const input = sidebar.container.querySelector('input')!;
    // Nothing is awaited between the two searches, so the second starts before any timer or idle
    // work of the first can run. Boxes added late would raise the count above 1.
    for (const terms of ['box', 'star']) {
      input.value = terms;
      input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    }
    await new Promise(resolve => setTimeout(resolve, 300));
    expect(sidebar.container.querySelectorAll('.geSearchResults .geItem')).toHaveLength(1);
  });

  test('says so when there is nothing', async () => {
    const input = sidebar.container.querySelector('input')!;
    input.value = 'xyzzy';
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    // Checked without waiting: the hint must be there as soon as the key is handled.
    expect(sidebar.container.querySelector('.geSearchHint')).not.toBeNull();
    input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    expect(input.value).toBe('');
    expect(sidebar.container.querySelector('.geSearchHint')).toBeNull();
  });
});

test('extra words for stencils come from the index of tags', () => {
  sidebar.addTagIndex('Pkg.Shape Name X\tBig\tBox\nqzgraph.pumps\t\nempty');
  // Names are put in lower case and their first space becomes an underscore. Lines without words,
  // with or without a tab, leave no key.
  expect(sidebar.shapetags).toEqual({ 'pkg.shape_name x': 'big box' });
  sidebar.addTagIndex('qzgraph.aws4.compute\tcloud\nqzgraph.aws4.compute.elastic_beanstalk\tdeploy');
  // Words come from the package's line ("cloud") and from the stencil's own ("deploy"), which is
  // found although the name is given with capitals.
  const tags = sidebar.getTagsForStencil('qzgraph.aws4.compute', 'Elastic_Beanstalk', 'aws amazon');
  expect(tags).toEqual(['aws4', 'compute', 'Elastic Beanstalk', 'aws amazon', 'cloud', 'deploy']);
});

test('Enter inserts the first result, also when it comes later, and the next key is for the shape', async () => {
  const { graph } = sidebar.editorUi.editor;
  shape('Pump');
  sidebar.container.querySelector<HTMLInputElement>('.geSearchField input')!.focus();
  await userEvent.keyboard('pump{Enter}');
  // Results may arrive after Enter, so the selection is polled. The focus is then checked at once
  // and must have moved by that time.
  await expect.poll(() => graph.getSelectionCount()).toBe(1);
  expect(document.activeElement).toBe(graph.container);
});
