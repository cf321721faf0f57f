import { expect, test, vi } from 'vitest';
import { openWindow } from '../ui/openWindow.testing';
import './index';

test('keys are for the diagram once a page has been chosen by its tab', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2']) ui.insertPage(ui.createPage(name));
  (document.activeElement as HTMLElement).blur();
  const tab = ui.tabContainer!.querySelector('.gePageTab')!;
  for (const name of ['pointerdown', 'pointerup']) tab.dispatchEvent(new PointerEvent(name, { pointerType: 'mouse' }));
  expect(ui.currentPage).toBe(ui.pages[0]);
  await vi.waitFor(() => expect(document.activeElement).toBe(ui.diagramContainer));
});
