/*
 * Checks the registered palettes through a real sidebar, which is opened once and shared by the
 * tests. The first tests go over the entries of whole palettes: whether they draw something and
 * have Russian names. The others look up single entries by search words and title, and compare the
 * cells that these insert. The last one loads a stencil palette and compares its styles.
 */
import { describe, expect, test } from 'vitest';
import { qzResources } from '../core/util/qzResources';
import type { EntryFunction } from '../editor/sidebar';
import { getLibrary, getPaletteId, paletteFamilies } from '../editor/sidebar/families';
import { getShownTitle } from '../editor/sidebar/shownTitles';
import { getInsertedCells, getPaletteCells, openSidebar, search } from '../editor/sidebar/sidebar.testing';
import { shapeTexts, texts } from '../texts';
import '../editor/shapes';
import '../stencils';
import './index';

// Thousands of pictures would be fetched for nothing: the shapes are only looked at as elements.
const policy = document.createElement('meta');
policy.httpEquiv = 'Content-Security-Policy';
policy.content = 'img-src data:';
// The policy is in the head before the sidebar opens, so it already holds for the pictures that
// the entries make.
document.head.append(policy);

const sidebar = openSidebar();
sidebar.finishRegistration();

/**
 * Takes the first hit of the search that is also registered under the title, since other shapes
 * may match the same words. Without such a hit the result is undefined in spite of its type.
 */
const find = (terms: string, title: string): EntryFunction =>
  search(sidebar, terms).found.find(entry => sidebar.localizedShapeByName.get(title)!.includes(entry))!;

/**
 * Palettes without an entries function, such as those that only name a stencil file, get an empty
 * list, and the tests that loop over entries pass for them without looking at anything.
 */
const palettes = paletteFamilies.flatMap(family =>
  family.palettes.map(palette => ({
    id: getPaletteId(family, palette),
    library: getLibrary(family, palette),
    group: family.group,
    entries: palette.entries?.() ?? [],
  })),
);

test.each(palettes)('every shape of the palette $id is drawn', ({ entries }) => {
  for (const entry of entries) {
    if ('section' in entry) continue;
    // Only elements that paint count: an entry whose markup consists of empty groups gives null
    // and fails under its title.
    const drawing = sidebar.createEntry(entry)().querySelector('path, rect, ellipse, image, foreignObject, text');
    expect(drawing, entry.title).not.toBeNull();
  }
});

test('every entry has a name in Russian', () => {
  const { resources } = qzResources;
  // The first text of each key is the Russian one. Where both lists have a key, that of shapeTexts
  // holds.
  const russian = Object.entries({ ...texts, ...shapeTexts }).map(([key, [name]]) => [key, name]);
  qzResources.resources = Object.fromEntries(russian);
  // Networks are drawn with products, which keep their names, as brands do.
  const named = palettes.filter(({ id, group }) => group !== 'networking' && group !== 'cloud' && id !== 'weblogos');
  // One Cyrillic letter is enough for a name to pass, so "HTML-код" would do. The letter ё lies
  // outside the range а–я and is listed by itself. Entries without a title are left out.
  const nameless = named.flatMap(({ entries, library }) =>
    entries
      .map(entry => ('section' in entry ? entry.section : (entry.title ?? '')))
      .filter(title => title && !/[а-яё]/i.test(getShownTitle(title, library))),
  );
  expect(nameless).toEqual([]);
  qzResources.resources = resources;
});

describe('entries of several cells', () => {
  test('a class has its rows inside, and nothing else', () => {
    const cells = getInsertedCells(sidebar, find('class object instance', 'Class'));
    expect(cells).toHaveLength(1);
    expect(cells[0].children!.map(({ value }) => value)).toEqual(['+ field: type', '', '+ method(type): type']);
  });

  test('a start state brings the flow that leaves it', () => {
    const [state, flow] = getInsertedCells(sidebar, find('uml start', 'Start'));
    expect(flow.source).toBe(state);
    expect(flow.geometry!.targetPoint).toMatchObject({ x: 15, y: 90 });
  });

  test('the parts of a choreography stay together in a stack', () => {
    const { graph } = sidebar.editorUi.editor;
    const [frame] = graph.importCells(
      getInsertedCells(sidebar, find('choreography task', 'Choreography Task')),
      0,
      0,
      null,
    );
    // The heights add up: the body reaches from 20 to 80 and the part below it from 80 to 100,
    // which is the height of the frame.
    const [, body, below] = frame.children!;
    expect(frame.geometry).toMatchObject({ width: 120, height: 100 });
    expect(body.geometry).toMatchObject({ x: 0, y: 20, width: 120, height: 60 });
    expect(below.geometry).toMatchObject({ x: 0, y: 80, width: 120, height: 20 });
  });

  test('a C4 element shows its properties, which open for editing in place of the label', () => {
    const { graph } = sidebar.editorUi.editor;
    const [person] = graph.importCells(getInsertedCells(sidebar, find('c4 person', 'Person')), 0, 0, null);
    expect(graph.getLabel(person)).toContain('<b>Person name</b></font><div>[Person]</div>');
    expect(person.value.getAttributeNames()[0]).toBe('placeholders');
    const shown: unknown[] = [];
    // Collects the cells in place of opening a dialog, so that the test sees which cell was to be
    // edited.
    sidebar.editorUi.showDataDialog = cell => shown.push(cell);
    graph.startEditingAtCell(person);
    expect(shown).toEqual([person]);
    expect(graph.isEditing()).toBe(false);
  });

  // Neither word is part of the title it has to find, so these hits depend on the search words of
  // the entries.
  test.each([
    ['interface', 'Lollipop Notation'],
    ['gap', 'Spacer'],
  ])('the word %s finds %s', (word, title) => {
    expect(find(word, title)).toBeDefined();
  });
});

test('a stencil palette begins with its own entries and styles each stencil alike', async () => {
  sidebar.addStencilsToIndex = false;
  const made = await getPaletteCells(sidebar, 'addBasicPalette', '/stencils');
  const styles = made.map(([cell]) => cell.style!);
  expect(styles[0]).toMatch(/^shape=partialRectangle;/);
  // The palette's own entries come first, and the stencils start at the first style with this
  // width. If there were none, the index −1 would leave just the last style, which then fails the
  // comparison below.
  const first = styles.findIndex(style => style.includes(';strokeWidth=2'));
  const suffix = ';whiteSpace=wrap;html=1;fillColor=#ffffff;strokeColor=#000000;strokeWidth=2';
  for (const style of styles.slice(first))
    expect(style).toMatch(new RegExp(`^shape=qzgraph\\.basic\\.[a-z0-9_]+${suffix}$`));
});
