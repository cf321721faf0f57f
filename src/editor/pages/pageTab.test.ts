/*
 * Drives the strip of page tabs with mouse, touch, drag and keyboard events, and checks which page
 * comes on view, where the focus goes and which buttons are offered. The tests need a real browser
 * for focus, layout and the keys of `userEvent`. Each empties the list of pages and inserts its
 * own, which leaves the last one on view. Tabs are looked up again after a page change, since the
 * strip is rebuilt then.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openWindow } from '../ui/openWindow.testing';
import './index';

test('keys are for the diagram once a page has been chosen by its tab or added', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2']) ui.insertPage(ui.createPage(name));
  // Takes the focus away first, so that finding it on the diagram later proves that the release
  // has put it there.
  (document.activeElement as HTMLElement).blur();
  const tab = ui.tabContainer!.querySelector('.gePageTab')!;
  // The press selects the page and the release returns the focus. Both reach the same element,
  // because a pressed tab survives the rebuilding of the strip.
  for (const name of ['pointerdown', 'pointerup']) tab.dispatchEvent(new PointerEvent(name, { pointerType: 'mouse' }));
  expect(ui.currentPage).toBe(ui.pages[0]);
  await vi.waitFor(() => expect(document.activeElement).toBe(ui.diagramContainer));
  const add = ui.tabContainer!.querySelector<HTMLElement>('[title=insertPage]')!;
  add.focus();
  // A `detail` of 1 is what a click with a pointer carries; one made from the keyboard has 0.
  add.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
  expect(ui.currentPage).toBe(ui.pages[2]);
  await vi.waitFor(() => expect(document.activeElement).toBe(ui.diagramContainer));
});

test('keys are for the diagram once a page has been added or moved with the pointer: Delete would remove it', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2']) ui.insertPage(ui.createPage(name));
  const useMouse = async (selector: string, event: Event): Promise<void> => {
    const tab = ui.tabContainer!.querySelector<HTMLElement>(selector)!;
    tab.focus();
    tab.dispatchEvent(event);
    await vi.waitFor(() => expect(document.activeElement).toBe(ui.diagramContainer));
  };
  await useMouse('[title="insertPage"]', new MouseEvent('click', { detail: 1, bubbles: true }));
  expect(ui.pages).toHaveLength(3);
  // No drag was started, so the drop moves nothing and only the return of the focus is tested.
  await useMouse('.gePageTab', new DragEvent('drop', { bubbles: true }));
});

test('the strip of pages can be used with the keyboard: it adds, shows and moves them, and keeps the focus', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2']) ui.insertPage(ui.createPage(name));
  const getNames = (): string[] => ui.pages!.map(page => (page === ui.currentPage ? '>' : '') + page.getName());
  ui.tabContainer!.querySelector<HTMLElement>('.geActivePage')!.focus();
  // From the tab of page 2 the arrow leads to the insert button, and Enter adds a page. Its name
  // is the key of the text, as no translation is loaded.
  await userEvent.keyboard('{ArrowRight}{Enter}');
  expect(getNames()).toEqual(['1', '2', '>pageWithNumber']);
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}{Enter}');
  expect(getNames()).toEqual(['>1', '2', 'pageWithNumber']);
  // Enter on the page on view opens its menu instead. The arrows lead into the submenu for moving,
  // and the last Enter puts page 1 behind page 2.
  await userEvent.keyboard('{Enter}{ArrowDown}{ArrowRight}{Enter}');
  expect(getNames()).toEqual(['2', '>1', 'pageWithNumber']);
  expect(document.activeElement?.textContent).toBe('1');
});

test('pages that can only be read offer nothing that changes them', () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  ui.insertPage();
  const getButtons = (): number => ui.tabContainer!.querySelectorAll('[title=insertPage], .geTabMenuButton').length;
  // One insert button and the menu button of the only tab.
  expect(getButtons()).toBe(2);
  graph.setEnabled(false);
  expect(getButtons()).toBe(0);
  graph.setEnabled(true);
  expect(getButtons()).toBe(2);
});

test('the message about a page that cannot be read has the keyboard, and the page on view keeps the marked tab', async () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['damaged', 'sound']) ui.insertPage(ui.createPage(name));
  // Replaced only after both pages are inserted, so the failure strikes when the first tab is
  // clicked while "sound" is on view.
  vi.spyOn(ui, 'updatePageRoot').mockImplementation(() => {
    throw new Error('damaged');
  });
  // `userEvent` clicks where the tab really lies, so the strip must not be covered.
  Object.assign(ui.tabContainer!.style, { position: 'fixed', top: 0, left: 0, zIndex: 9 });
  await userEvent.click(ui.tabContainer!.querySelector('.gePageTab')!);
  expect(ui.dialog!.container.contains(document.activeElement)).toBe(true);
  await userEvent.keyboard('{Enter}');
  expect(ui.dialog).toBeNull();
  const marked = Array.from(ui.tabContainer!.querySelectorAll('.geActivePage'), tab => tab.textContent);
  expect(marked).toEqual(['sound']);
});

test('a pressed tab never leaves the page while its own page comes on view: Firefox would not let it be dragged', () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2', '3']) ui.insertPage(ui.createPage(name));
  // The middle tab has neighbours on both sides that are replaced, while page 3 is on view.
  const tab = ui.tabContainer!.querySelectorAll('.gePageTab')[1];
  const changes = new MutationObserver(() => {});
  changes.observe(ui.tabContainer!, { childList: true, subtree: true });
  tab.dispatchEvent(new PointerEvent('pointerdown', { pointerType: 'mouse' }));
  expect(tab.classList).toContain('geActivePage');
  // The records are taken at once, before the observer's empty callback would receive them.
  expect(changes.takeRecords().flatMap(({ removedNodes }) => [...removedNodes])).not.toContain(tab);
});

test('a finger shows a page by a tap, not by a swipe over the strip, and names it by two taps', () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (const name of ['1', '2']) ui.insertPage(ui.createPage(name));
  const touch = (...types: string[]): void => {
    const tab = ui.tabContainer!.querySelector('.gePageTab')!;
    for (const type of types) tab.dispatchEvent(new PointerEvent(type, { pointerType: 'touch', bubbles: true }));
  };
  // A swipe ends in `pointercancel`, so no release selects the page.
  touch('pointerdown', 'pointercancel');
  expect(ui.currentPage).toBe(ui.pages[1]);
  touch('pointerdown', 'pointerup');
  expect(ui.currentPage).toBe(ui.pages[0]);
  // The page is on view by now, so a second tap opens its menu. The double click that follows
  // closes the menu and asks for the name.
  touch('pointerdown', 'pointerup');
  expect(ui.currentMenu).not.toBeNull();
  touch('dblclick');
  expect([ui.dialog?.container.querySelector('input')?.value, ui.currentMenu]).toEqual(['1', null]);
});

test('the tab of the current page comes into sight, and nothing else moves, such as a page around the editor', () => {
  const { ui } = openWindow();
  ui.pages = [];
  for (let i = 0; i < 40; i++) ui.insertPage(ui.createPage(`Page ${i}`));
  // A low box that scrolls, with the strip 500 pixels down in it: `scrollIntoView` would move this
  // box too, and its `scrollTop` would no longer be 0.
  const around = document.createElement('div');
  around.style.cssText = 'height: 100px; overflow: auto';
  const strip = ui.tabScroller!;
  Object.assign(strip.style, { display: 'flex', width: '300px', overflow: 'auto', marginTop: '500px' });
  around.append(strip);
  document.body.append(around);
  const isInSight = (tab: Element): boolean => {
    const [place, room] = [tab, strip].map(element => element.getBoundingClientRect());
    // One pixel of tolerance allows for fractions in the layout.
    return place.left >= room.left - 1 && place.right <= room.right + 1;
  };
  // The first case names no page, which means the current one: the last of the 40, at index 39.
  for (const [i, page] of [[39], [20, ui.pages[20]], [0, ui.pages[0]]] as const) {
    ui.scrollToPage(page, true);
    expect([isInSight(strip.children[i]), around.scrollTop]).toEqual([true, 0]);
  }
  around.remove();
});
