/*
 * Checks the engineering palettes through an opened sidebar, from the entry to the cells that it
 * puts into a graph. The imports without names run only for their side effects, such as the
 * registration of the families that getFamily looks up. All tests share one sidebar, and the last
 * one also adds cells to its graph.
 */
import { expect, test } from 'vitest';
import { paletteFamilies } from '../editor/sidebar/families';
import { getInsertedCells, openSidebar } from '../editor/sidebar/sidebar.testing';
import '../editor/shapes';
import '../stencils';
import './floorplan';
import './pid';
import './rack';

const sidebar = openSidebar();

/**
 * The exclamation mark only quiets the type checker: an id that no import has registered gives
 * undefined, and the test fails at the next property access.
 */
const getFamily = (id: string) => paletteFamilies.find(family => family.id === id)!;

// Names that differ only in case count once, so four names give three files. In the pid row only
// the first space becomes an underscore, while the rack row keeps its space.
test.each([
  ['pid', ['Pumps', 'Valves', 'valves', 'Two Word Set'], ['pid/pumps.xml', 'pid/valves.xml', 'pid/two_word set.xml']],
  ['rack', ['general', 'My Racks'], ['rack/general.xml', 'rack/my racks.xml']],
])('%s takes names of further stencil sets', (id, names, files) => {
  const chosen = getFamily(id).choose!(names);
  // The first 11 palettes of pid don't come from the names, so they are skipped.
  expect(chosen.slice(id === 'pid' ? 11 : 0).map(({ stencils }) => stencils?.file)).toEqual(files);
});

test('chairs stand around a table that covers them', () => {
  const [palette] = getFamily('floorplan').palettes;
  const entry = palette.entries!().find(item => 'title' in item && item.title === 'Conference table')!;
  const cells = getInsertedCells(sidebar, sidebar.createEntry(entry));
  // Four chairs at fixed places, seven pairs from the loop at x = 110 to 470, and the table: 4 +
  // 14 + 1 = 19.
  expect(cells).toHaveLength(19);
  // The table has to come last, since later cells are painted over earlier ones.
  expect(cells.at(-1)!.geometry).toMatchObject({ x: 20, y: 20, width: 520, height: 100 });
  expect(Math.max(...cells.map(({ geometry: g }) => g!.x + g!.width))).toBe(560);
});

test('devices in a rack lie on its units, between its rails', () => {
  const { graph } = sidebar.editorUi.editor;
  const made = getInsertedCells(sidebar, sidebar.createEntry(getFamily('rack').palettes[0].entries!()[0]));
  const [rack] = graph.importCells(made, 0, 0, null);
  const device = graph.insertVertex(rack, null, '', 50, 80, 160, 29, '');
  expect(device.geometry).toMatchObject({ x: 33, width: 160 });
  // Units are 14.8 high and begin at 21. The given y of 80 is 3.99 units down, which toBeCloseTo
  // would refuse, so this passes only if the device has moved to 80.2.
  expect((device.geometry!.y - 21) / 14.8).toBeCloseTo(4);
});
