import { describe, expect, test } from 'vitest';
import type { qzCell } from '../core/model/qzCell';
import type { EntryFunction } from '../editor/sidebar';
import { getPaletteId, paletteFamilies } from '../editor/sidebar/families';
import { openSidebar, search } from '../editor/sidebar/sidebar.testing';
import './index';

const sidebar = openSidebar();
sidebar.finishRegistration();

/** The cells that an entry inserts. */
function cellsOf(entry: EntryFunction): qzCell[] {
  let made: qzCell[] = [];
  sidebar.itemRecorder = cells => {
    made = cells;
  };
  entry();
  sidebar.itemRecorder = null;
  return made;
}

const find = (terms: string, title: string): EntryFunction =>
  search(sidebar, terms).found.find(entry => sidebar.localizedShapeByName.get(title)!.includes(entry))!;

const palettes = paletteFamilies.flatMap(family =>
  family.palettes.map(palette => ({ id: getPaletteId(family, palette), entries: palette.entries?.() ?? [] })),
);

test.each(palettes)('every shape of the palette $id is drawn', ({ entries }) => {
  for (const entry of entries) {
    if ('section' in entry) continue;
    const drawing = sidebar.createEntry(entry)().querySelector('path, rect, ellipse, image, foreignObject, text');
    expect(drawing, entry.title).not.toBeNull();
  }
});

describe('entries of several cells', () => {
  test('a class has its rows inside, and nothing else', () => {
    const cells = cellsOf(find('class object instance', 'Class'));
    expect(cells).toHaveLength(1);
    expect(cells[0].children!.map(({ value }) => value)).toEqual(['+ field: type', '', '+ method(type): type']);
  });

  test('a start state brings the flow that leaves it', () => {
    const [state, flow] = cellsOf(find('start', 'Start'));
    expect(flow.source).toBe(state);
    expect(flow.geometry!.targetPoint).toMatchObject({ x: 15, y: 90 });
  });

  test.each([
    ['interface', 'Lollipop Notation'],
    ['gap', 'Spacer'],
  ])('the word %s finds %s', (word, title) => {
    expect(find(word, title)).toBeDefined();
  });
});

test('a stencil palette begins with its own entries and styles each stencil alike', async () => {
  sidebar.addStencilsToIndex = false;
  const content = document.createElement('div');
  sidebar.addPalette = (_id, _title, _expanded, onInit) => {
    onInit!(content);
    return content;
  };
  const made: qzCell[][] = [];
  sidebar.itemRecorder = cells => made.push(cells);
  sidebar.container.append(content);
  (sidebar as any).addBasicPalette('/stencils');
  await expect.poll(() => made.length).toBeGreaterThan(30);
  sidebar.itemRecorder = null;
  const styles = made.map(([cell]) => cell.style!);
  expect(styles.slice(0, 4).every(style => style.startsWith('shape=partialRectangle;'))).toBe(true);
  const suffix = ';whiteSpace=wrap;html=1;fillColor=#ffffff;strokeColor=#000000;strokeWidth=2';
  for (const style of styles.slice(4))
    expect(style).toMatch(new RegExp(`^shape=qzgraph\\.basic\\.[a-z0-9_]+${suffix}$`));
});
