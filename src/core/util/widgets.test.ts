/*
 * Drives context menus, tooltips, drag sources and windows with synthetic pointer and keyboard
 * events, then reads back layout, focus and the calls of mocks. Each test starts with a fresh
 * graph that holds one cell, from 100,100 to 180,140, and the points pressed later are chosen to
 * hit or miss it. Positions are measured on the page, so the tests need a browser with real
 * layout. Menus, windows and elements that a test makes itself are removed by that test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { addVertex, createGestureGraph } from '../handler/gestureGraph.testing';
import { destroyHandlerGraph, moveTo, point, press, release } from '../handler/handlerGraph.testing';
import { qzDragSource } from '../handler/qzDragSource';
import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';
import { qzConstants } from './qzConstants';
import { qzEvent } from './qzEvent';
import { qzPopupMenu } from './qzPopupMenu';
import { qzWindow } from './qzWindow';

let graph: qzGraph;
let cell: qzCell;

beforeEach(() => {
  graph = createGestureGraph();
  cell = addVertex(graph, [100, 100, 80, 40]);
});

afterEach(() => destroyHandlerGraph(graph));

const right = { button: 2, buttons: 2 };

test('a right click selects what it is for and opens its menu; a right drag opens none', () => {
  const other = addVertex(graph, [300, 100, 80, 40]);
  const fill = vi.fn((menu: qzPopupMenu, _cell?: qzCell) => void menu.addItem('Cut'));
  graph.popupMenuHandler.factoryMethod = fill;
  // Hides the menu before it returns, so that each call starts with none open. The height of 120
  // crosses both cells, which leaves x to decide what is hit.
  const openAt = (x: number, dx = 0): [boolean, qzCell[]] => {
    press(x, 120, right);
    moveTo(x + dx, 120, { ...right, screenX: dx });
    release(x + dx, 120, right);
    const isShowing = graph.popupMenuHandler.isMenuShowing();
    graph.popupMenuHandler.hideMenu();
    return [isShowing, graph.getSelectionCells()];
  };
  graph.setSelectionCell(other);
  expect(openAt(140)).toEqual([true, [cell]]);
  // With both cells selected, a click on one of them keeps the selection, so that a command can
  // apply to both. In the first case the clicked cell wasn't selected and replaced the other.
  graph.setSelectionCells([cell, other]);
  expect(openAt(140)).toEqual([true, [cell, other]]);
  expect(openAt(140, 30)).toEqual([false, [cell, other]]);
  expect(openAt(20)).toEqual([true, []]);
  // Four gestures give three calls: the drag by 30 never fills the menu, and the click at 20,
  // beside both cells, passes no cell.
  expect(fill.mock.calls.map(call => call[1] ?? null)).toEqual([cell, cell, null]);
});

test('a context menu opens on that side of the pointer where it has room', () => {
  const { popupMenuHandler } = graph;
  popupMenuHandler.factoryMethod = menu => void menu.addItem('Reset everything');
  // Near the edge, an absolutely positioned box would wrap its text to fit. Without wrapping it
  // keeps its width and really lacks room 20 pixels from the edge.
  popupMenuHandler.div.style.cssText = 'position: absolute; white-space: nowrap';
  const right = document.documentElement.clientWidth;
  // On scaled screens, pointers stand between whole pixels.
  const sides = [100, 100.3, right - 20].map(x => {
    popupMenuHandler.popup(x, 100);
    const menu = popupMenuHandler.div.getBoundingClientRect();
    popupMenuHandler.hideMenu();
    return menu.right < x ? 'left' : 'right';
  });
  expect(sides).toEqual(['right', 'right', 'left']);
});

test('a menu runs what is chosen, also in its submenus, and closes; disabled items do nothing', () => {
  const run = vi.fn();
  const menu = new qzPopupMenu((_menu, parent) => {
    menu.addSeparator(parent);
    const items = menu.addItem('More', null, null, parent);
    menu.addItem('Inner', null, () => run('inner'), items);
    menu.addSeparator(parent);
    menu.addSeparator(parent);
    menu.addItem('Off', null, () => run('off'), parent, null, false);
    menu.addSeparator(parent);
  });
  // Set before the menu opens, since the factory adds the separators then. Of the four, those at
  // the start and the end are dropped and the two in a row become one, so a single rule stays.
  menu.smartSeparators = true;
  menu.popup(10, 10);
  expect(menu.div.querySelectorAll('hr').length).toBe(1);
  const choose = (label: string): void => {
    const row = [...document.querySelectorAll('tr')].find(item => item.cells[1]?.textContent === label)!;
    for (const type of ['pointerdown', 'pointerup']) row.dispatchEvent(new PointerEvent(type, { bubbles: true }));
  };
  // This must leave the menu open: the rows of a closed menu are gone from the document, and the
  // search for "More" would find nothing.
  choose('Off');
  choose('More');
  choose('Inner');
  expect(run.mock.calls).toEqual([['inner']]);
  expect(document.querySelector('.qzPopupMenu')).toBeNull();

  menu.popup(10, 10);
  // Gives false once a listener has prevented the event, so true means that the menu left the key
  // to the page.
  const press = (key: string): boolean =>
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  // The arrows go into the submenu and out again. Enter comes twice but adds just one run, as one
  // of the two only leads to "Inner".
  for (const key of ['ArrowUp', 'ArrowRight', 'ArrowLeft', 'Enter', 'Enter']) press(key);
  expect(run.mock.calls).toEqual([['inner'], ['inner']]);
  expect(press('Enter')).toBe(true);

  // The shortcut of an item does its work behind the menu
  menu.popup(10, 10);
  // Neither key is prevented. A modifier alone keeps the menu open, as the rest of a shortcut may
  // follow, while Delete closes it.
  expect([press('Control'), menu.isMenuShowing()]).toEqual([true, true]);
  expect([press('Delete'), menu.isMenuShowing()]).toEqual([true, false]);
  menu.destroy();
});

test('a tap on an item of a menu is none on what lies below the menu', () => {
  const menu = new qzPopupMenu(() => menu.addItem('Item', null, () => {}));
  menu.popup(10, 10);
  // What the browser makes of the tap for pages that know only mice
  const end = new Event('touchend', { cancelable: true });
  document.querySelector('.qzPopupMenu tr')!.dispatchEvent(end);
  // A prevented touchend keeps the browser from sending mouse events and a click afterwards, when
  // the closed menu no longer covers what lies below.
  expect(end.defaultPrevented).toBe(true);
  menu.destroy();
});

test('who opens a menu by keys has the focus on its items, and back where it was afterwards', () => {
  const button = document.body.appendChild(document.createElement('button'));
  const menu = new qzPopupMenu(() => {
    menu.addItem('First', null, vi.fn());
    menu.addItem('Second', null, vi.fn());
  });
  button.addEventListener('click', event => menu.popup(10, 10, null, event));
  const press = (key: string): string | null => {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    return document.activeElement!.textContent;
  };
  button.focus();
  // A click made by script has a detail of 0, like one made with Enter or Space. The listener
  // hands the event on to the menu.
  button.click();
  // The pointer rests where the menu has opened
  menu.div.querySelector('tr:last-child')!.dispatchEvent(new PointerEvent('pointerenter', { pointerType: 'mouse' }));
  // The entries are evaluated in order, so the focus is read before the arrow key moves it. Had
  // the resting pointer taken the focus, the first would be "Second".
  expect([document.activeElement!.textContent, press('ArrowDown')]).toEqual(['First', 'Second']);
  press('Escape');
  expect(document.activeElement).toBe(button);
  button.remove();
  menu.destroy();
});

test('a tooltip appears when the pointer rests on a cell, and goes with a press except on its links', () => {
  vi.useFakeTimers();
  graph.setTooltips(true);
  graph.getTooltipForCell = () => 'Read <a href="#x">more</a>';
  const handler = graph.tooltipHandler;
  const isShown = (): boolean => handler.div?.style.visibility === '';
  const rest = (x: number): boolean => {
    point('pointermove', x, 120);
    vi.advanceTimersByTime(600);
    return isShown();
  };
  // 140 and 145 lie on the cell, which ends at 180, so the tooltip stays through a small move; 400
  // is beside it.
  expect([rest(140), rest(145), rest(400)]).toEqual([true, true, false]);
  rest(140);
  // The event isn't cancelable, so its dispatch gives true and the result is whether the tooltip
  // shows after the press.
  const touch = (target: Element): boolean =>
    target.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'mouse' })) && isShown();
  expect(touch(handler.div!.querySelector('a')!)).toBe(true);
  expect(touch(handler.div!)).toBe(false);
  // Asks what the pointer would hit just inside the corner. A tooltip with a link must be
  // reachable, whereas plain text lets the pointer through to the graph.
  const isInWay = (tip: string): boolean => {
    handler.show(tip, 300, 120);
    const { left, top } = handler.div!.getBoundingClientRect();
    return handler.div!.contains(document.elementFromPoint(left + 3, top + 3));
  };
  expect([isInWay('<a href="#x">more</a>'), isInWay('more')]).toEqual([true, false]);
  vi.useRealTimers();
});

test('a tooltip shows beside the pointer, wherever the body of the page stands', () => {
  // A positioned body is what absolutely placed children are measured from, so its margin and
  // border would shift a tooltip placed by page coordinates alone.
  document.body.style.cssText = 'position: relative; width: 300px; margin: 50px 200px; border: 5px solid';
  graph.tooltipHandler.show('A tooltip of a few words', 400, 120);
  const { left, top } = graph.tooltipHandler.div!.getBoundingClientRect();
  // Reset before the check, so that a failure doesn't leave later tests with a shifted page.
  document.body.style.cssText = '';
  expect([Math.round(left), Math.round(top)]).toEqual([400, 120 + qzConstants.TOOLTIP_VERTICAL_OFFSET]);
});

test('an element is dragged into a graph: aligned, shown before, and given up with Escape', () => {
  const element = document.body.appendChild(document.createElement('div'));
  element.style.cssText = 'position:fixed;left:900px;top:0;width:40px;height:40px';
  const drop = vi.fn();
  const source = new qzDragSource(element, drop);
  source.getGraphForEvent = () => graph;
  source.createPreviewElement = () => {
    const preview = document.createElement('div');
    preview.style.cssText = 'position:absolute;width:80px;height:40px';
    return preview;
  };
  // Away from the graph the dragged element itself is seen. Over it, the preview takes its place,
  // aligned to the grid: 102 becomes 100.
  const begin = (): void => {
    element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true, pointerType: 'mouse', buttons: 1 }));
    moveTo(850, 300);
    expect(source.dragElement!.style.opacity).toBe('0.7');
    moveTo(102, 303);
    expect([source.previewElement!.style.left, source.dragElement!.style.opacity]).toEqual(['100px', '0']);
  };
  begin();
  release(102, 303);
  // The drop gets the aligned point, 100,300 for a release at 102,303, and null because no cell
  // lies there.
  expect(drop.mock.calls[0].slice(2)).toEqual([null, 100, 300]);
  begin();
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  release(102, 303);
  // The count stays at 1 from the first drag, and the graph must not go on believing that a button
  // is held.
  expect([drop.mock.calls.length, source.isActive(), graph.isMouseDown]).toEqual([1, false, false]);
  element.remove();
});

test('a window minimises to its title, keeps a smallest size and can be closed for later', () => {
  // Nothing of other tests may lie above it.
  document.body.replaceChildren();
  const seen: string[] = [];
  const window = new qzWindow('Title', null, 20, 30, 200, 150, false);
  for (const name of [qzEvent.SHOW, qzEvent.HIDE, qzEvent.MINIMIZE, qzEvent.NORMALIZE]) {
    window.addListener(name, () => seen.push(name));
  }
  window.setVisible(true);
  expect(window.minimizeButton.style.display).toBe('none');
  window.setMinimizable(true);
  const minimise = (): number => {
    window.minimizeButton.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    return window.div.offsetHeight;
  };
  const titleHeight = window.title.offsetHeight;
  // The order matters: the first press shrinks the window to its title, the width is read while it
  // is small, and the second press restores the height of 150.
  expect([minimise(), window.div.offsetWidth, minimise()]).toEqual([titleHeight, 200, 150]);

  window.setSize(10, 10);
  expect([window.div.style.width, window.div.style.height]).toEqual(['50px', '40px']);
  window.destroyOnClose = false;
  window.close();
  window.setVisible(true);
  // Closing only hides the window while destroyOnClose is false, so it can be shown again. The
  // change of size adds none of these events.
  expect(seen).toEqual(['show', 'minimize', 'normalize', 'hide', 'show']);
  // Five pixels inside the corner, on the title. The drag by 20 and 30 takes the window from 20,30
  // to 40,60.
  press(25, 35);
  moveTo(45, 65);
  release(45, 65);
  expect([window.getX(), window.getY()]).toEqual([40, 60]);
  window.destroyOnClose = true;
  window.close();
  expect(window.div.isConnected).toBe(false);
});
