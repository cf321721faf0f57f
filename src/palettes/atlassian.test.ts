import { expect, test } from 'vitest';
import type { qzCell } from '../core/model/qzCell';
import { openSidebar } from '../editor/sidebar/sidebar.testing';
import './atlassian';

test('a card that is dropped on another one of its board lies below it', () => {
  const sidebar = openSidebar();
  sidebar.finishRegistration();
  const made: qzCell[] = [];
  sidebar.itemRecorder = cells => made.push(...cells);
  const content = document.createElement('div');
  sidebar.container.append(content);
  sidebar.addPalette = (_id, _title, _expanded, onInit) => {
    onInit!(content);
    return content;
  };
  (sidebar as any).addAtlassianPalette();
  const { graph } = sidebar.editorUi.editor;
  const column = graph.addCell(made.find(({ value }) => value === 'TO DO')!);
  const card = graph.addCell(made[0]);
  const target = graph.getDropTarget([card], null, column.getChildAt(0));
  expect(target).toBe(column);
  graph.moveCells([card], 0, 0, false, target);
  const places = column.children!.map(({ geometry }) => geometry!.y);
  expect(places).toEqual([30, 90, 150]);
});
