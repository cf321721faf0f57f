/*
 * Drops a card on the first card of a column and expects the column, not that card, to take it in.
 */
import { expect, test } from 'vitest';
import { getPaletteCells, openSidebar } from '../editor/sidebar/sidebar.testing';
import './atlassian';

test('a card that is dropped on another one of its board lies below it', async () => {
  const sidebar = openSidebar();
  sidebar.finishRegistration();
  const made = (await getPaletteCells(sidebar, 'addAtlassianPalette')).flat();
  const { graph } = sidebar.editorUi.editor;
  const column = graph.addCell(made.find(({ value }) => value === 'TO DO')!);
  const card = graph.addCell(made[0]);
  const target = graph.getDropTarget([card], null, column.getChildAt(0));
  expect(target).toBe(column);
  graph.moveCells([card], 0, 0, false, target);
  const places = column.children!.map(({ geometry }) => geometry!.y);
  // The top margin of 30, then steps of 60: a card of 50 and a spacing of 10.
  expect(places).toEqual([30, 90, 150]);
});
