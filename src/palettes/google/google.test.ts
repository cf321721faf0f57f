/*
 * Checks the Google palettes through a real sidebar: entries are found by search or made by the
 * plug-in operations, then inserted and read back as cells. The imports without names register
 * shapes, stencils and palettes and so must run before the sidebar is opened. All tests share that
 * one sidebar. The last test goes to the registered families directly instead.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzStencilRegistry } from '../../core/shape/qzStencilRegistry';
import type { EntryFunction } from '../../editor/sidebar';
import { paletteFamilies } from '../../editor/sidebar/families';
import { getInsertedCells, openSidebar, search } from '../../editor/sidebar/sidebar.testing';
import '../../editor/shapes';
import '../../stencils/vendors';
import '.';

const sidebar = openSidebar();
// Done once for all tests, before the first search.
sidebar.finishRegistration();

/**
 * The first inserted cell is the card itself; its icon is a child of it.
 */
const cellOf = (entry: EntryFunction): qzCell => getInsertedCells(sidebar, entry)[0];

/**
 * Gives width, height, the label and the offset of the icon. The label is read from the icon
 * because that is where createCardSet puts it.
 */
const describeCard = (card: qzCell): unknown[] => {
  const [icon] = card.children!;
  const { offset } = icon.geometry!;
  return [card.geometry!.width, card.geometry!.height, icon.value, [offset!.x, offset!.y]];
};

/**
 * Written out again rather than imported, so that a change to the markup of the cards shows up
 * here.
 */
const NAME = '<font color="#000000">Name</font><br>';

test('a service is a plain card, one with a name and a doubled one, which are found together', () => {
  // Neither the labels nor the titles contain these words, so the cards can only be found by their
  // tags.
  const { found } = search(sidebar, 'internet protocol');
  // Other palettes may be loaded as well
  const cards = found.filter(({ parentLibraries }) => parentLibraries?.some(({ id }) => id === 'gcp2'));
  // The doubled card is 8 larger in both directions: 220 + 8 and 60 + 8. The singular in the named
  // cards is a title of its own, since joining the lines of the label would keep the plural.
  expect(cards.map(entry => describeCard(cellOf(entry)))).toEqual([
    [150, 60, 'Cloud External\nIP Addresses', [15, 15]],
    [220, 60, `${NAME}Cloud External IP Address`, [15, 15]],
    [228, 68, `${NAME}Cloud External IP Address`, [15, 15]],
  ]);
});

test('plug-ins make cards, whose titles join what the label breaks', () => {
  const fns: EntryFunction[] = [];
  // Appends three entries to the array, so the device card of the next call is at index 3.
  sidebar.addGCP2CardSet('Multi-\nRegional', 'storage', 120, 150, 'mine', fns);
  sidebar.addGCP2UserDeviceCard('Phone', 'phone', 0.64, 1, 15, 'mine', fns);
  // The line break first becomes a space, giving "Multi- Regional", and the space after the hyphen
  // is then dropped. The offset is that of the hexagon, and 158 is 150 + 8.
  expect(fns.slice(0, 3).map(entry => describeCard(cellOf(entry)))).toEqual([
    [120, 60, 'Multi-\nRegional', [5, -19.5]],
    [150, 60, `${NAME}Multi-Regional`, [5, -19.5]],
    [158, 68, `${NAME}Multi-Regional`, [5, -19.5]],
  ]);
  // Here the label belongs to the card and not to the icon, so describeCard would not show it. The
  // height is 85 plus the 15 passed above.
  expect(cellOf(fns[3])).toMatchObject({ value: 'Phone', geometry: { width: 70, height: 100 } });
});

test('a picture in a style has the proportions of its cell, and the graph shows it', () => {
  const { graph } = sidebar.editorUi.editor;
  const entry = search(sidebar, 'gcpicons transfer appliance').found[0];
  // The cell has to be in the graph, as the style string itself lacks the base64 mark that is
  // expected below; the graph adds it when it resolves the style.
  const [cell] = graph.importCells([cellOf(entry)], 0, 0, null);
  const { image } = graph.getCellStyle(cell);
  // Base64 contains no comma, so this gives exactly the mark and the data.
  const [mark, data] = String(image).split(',');
  expect(mark).toBe('data:image/svg+xml;base64');
  const [, , width, height] = /viewBox="([^"]+)"/.exec(atob(data))![1].split(' ').map(Number);
  // One digit allows a difference below 0.05, which covers the rounding of the frame to two
  // decimals. A cell of 40 by 22, for example, needs a ratio of about 1.82.
  expect(width / height).toBeCloseTo(cell.geometry!.width / cell.geometry!.height, 1);
});

test('each product on a hexagon has its icon', () => {
  // Calling the entries also builds the labelled icons of this family, so a product name without a
  // picture throws here. Serializing an entry brings the styles of nested cells into one string.
  const styles = paletteFamilies
    .filter(({ id }) => id === 'gcp2')
    .flatMap(({ palettes }) => palettes)
    .flatMap(palette => palette.entries?.() ?? [])
    .map(entry => JSON.stringify(entry));
  // Entries without a hexagon yield an empty array, which flatMap drops.
  const names = new Set(styles.flatMap(style => /prIcon=(\w+)/.exec(style)?.[1] ?? []));
  // Without this, a pattern that matches nothing would let the next check pass on an empty list.
  expect(names.size).toBeGreaterThan(0);
  // Comparing with an empty array makes a failure list the names that have no stencil.
  expect(Array.from(names).filter(name => !qzStencilRegistry.getStencil(`qzgraph.gcp2.${name}`))).toEqual([]);
});
