/*
 * Checks how the canvas of an editor window scrolls, zooms and answers to the wheel, keys, mouse
 * and fingers. Each test opens a window of its own and sends events to its elements or calls the
 * window's operations directly. Bounds in the view count from the corner of the scrolled canvas,
 * so tests subtract scrollLeft and scrollTop to get what the user sees. Where the editor does its
 * work later, a test polls for the result; where a result must be there at once, it is checked
 * without waiting.
 */
import { expect, test, vi } from 'vitest';
import { moveTo, press, release } from '../../../core/handler/handlerGraph.testing';
import { transaction } from '../../../core/model/transaction';
import { openWindow } from '../openWindow.testing';

test('zooming with the wheel keeps what is under the pointer in place', async () => {
  const { ui, graph, addVertex } = openWindow();
  const { diagramContainer } = ui;
  addVertex('', 300, 200);
  // Browsers without a window hide the scroll bars, which take as much room.
  diagramContainer.style.border = 'solid transparent';
  diagramContainer.style.borderWidth = '0 10px 10px 0';
  const { left, top } = diagramContainer.getBoundingClientRect();
  const pointer = { clientX: left + 70, clientY: top + 40 };
  // Turns the pointer's fixed spot in the window into a point of the diagram: add the scrolling,
  // divide by the scale, subtract the translation. With scrollLeft 130, scale 2 and a translation
  // of 20, the spot at 70 is (70 + 130) / 2 - 20 = 80.
  const getPlace = (): number[] => {
    const { scale, translate } = graph.view;
    return [
      (70 + diagramContainer.scrollLeft) / scale - translate.x,
      (40 + diagramContainer.scrollTop) / scale - translate.y,
    ];
  };
  const [x, y] = getPlace();
  // The last turn is a quick one over many notches.
  for (const [deltaY, notches] of [
    [100, 1],
    [100, 1],
    [100, 1],
    [-100, 12],
  ]) {
    const { scale } = graph.view;
    const options = { ...pointer, deltaY, ctrlKey: true, bubbles: true, cancelable: true };
    // All notches are sent in one task, so that they arrive before the view has taken on a new
    // scale. The poll below waits until it has.
    for (let i = 0; i < notches; i++) diagramContainer.dispatchEvent(new WheelEvent('wheel', options));
    await expect.poll(() => graph.view.scale).not.toBe(scale);
    const place = getPlace();
    // The comparison is with the place before the first turn, not the previous one, so small
    // shifts must not add up over the four rounds either.
    expect(Math.abs(place[0] - x)).toBeLessThan(4);
    expect(Math.abs(place[1] - y)).toBeLessThan(4);
  }
});

test('a press right after a turn of the wheel finds the diagram as large as it is shown', () => {
  const { ui, graph } = openWindow();
  ui.setPageVisible(true);
  const options = { deltaY: -100, ctrlKey: true, bubbles: true, cancelable: true };
  ui.diagramContainer.dispatchEvent(new WheelEvent('wheel', options));
  const { style } = graph.view.backgroundPageShape!.node;
  const shown = [style.width, style.backgroundImage];
  // The turn of the wheel has already given the page its new look, but the scale of the view is
  // still the old one. The press must bring the scale to 1.2 at once, and the page's width and
  // background must not change by that.
  expect(graph.view.scale).toBe(1);
  ui.diagramContainer.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
  expect([graph.view.scale, style.width, style.backgroundImage]).toEqual([1.2, ...shown]);
});

test('a slow pinch on a trackpad zooms as far as a quick one', () => {
  const { ui, graph } = openWindow();
  const pinch = (deltaY: number, steps: number): number => {
    // Starting from 1 lets the two pinches be compared. Both turn the wheel by 32 in all, 80 times
    // 0.4 and 5 times 6.4, so the factors must agree to within 0.05.
    graph.cumulativeZoomFactor = 1;
    const options = { deltaY, ctrlKey: true, bubbles: true, cancelable: true };
    for (let i = 0; i < steps; i++) ui.diagramContainer.dispatchEvent(new WheelEvent('wheel', options));
    return graph.cumulativeZoomFactor;
  };
  expect(pinch(-0.4, 80)).toBeCloseTo(pinch(-6.4, 5), 1);
});

test('the wheel does not enlarge an immense page when it should show more of it', () => {
  const { ui, graph } = openWindow();
  graph.zoomTo(0.01);
  const options = { deltaY: 100, ctrlKey: true, bubbles: true, cancelable: true };
  ui.diagramContainer.dispatchEvent(new WheelEvent('wheel', options));
  // A factor of 1 means that the scale stays as it is: at this size the turn may not zoom in the
  // opposite direction.
  expect(graph.cumulativeZoomFactor).toBe(1);
});

test('a diagram that would begin at the far end of the window is scrolled into sight', () => {
  const { ui, graph } = openWindow();
  const { clientWidth } = ui.diagramContainer;
  // With a window 1000 wide and a page 800 wide, this gives 850 - 800 = 50. Seen from one page
  // further to the left, the shape would begin at 850, near the right edge, and most of its 900
  // would be out of sight.
  const left = Math.round(clientWidth * 0.85) - graph.pageFormat.width;
  graph.insertVertex(null, null, '', left, 40, clientWidth - 100, 100);
  ui.resetScrollbars();
  expect(graph.getGraphBounds().x - ui.diagramContainer.scrollLeft).toBeLessThan(clientWidth / 4);
});

test('the view stays where it is when pages on the left and above go with what stood there', () => {
  const { ui, graph, addVertex } = openWindow();
  const { diagramContainer } = ui;
  const cell = addVertex('', 300, 200);
  // This cell makes the canvas grow to the left and upwards. When it goes, the canvas shrinks
  // again and the positions of all states change, so the scrolling has to change by the same
  // amount.
  const far = addVertex('', -1500, -1500);
  graph.scrollCellToVisible(cell, true);
  const getPlace = (): number[] => {
    const { x, y } = graph.view.getState(cell)!;
    return [x - diagramContainer.scrollLeft, y - diagramContainer.scrollTop];
  };
  const place = getPlace();
  graph.removeCells([far]);
  expect(getPlace()).toEqual(place);
});

test('a page that fits into the window lies in its middle', () => {
  const { ui, graph } = openWindow();
  graph.zoomTo(0.1);
  graph.fitPages(1);
  const { scrollLeft, clientWidth } = ui.diagramContainer;
  const page = graph.view.getBackgroundPageBounds();
  // If the page were wider than the window, the check of its middle below would say nothing about
  // pages that fit.
  expect(page.width).toBeLessThan(clientWidth);
  expect(Math.abs(page.getCenterX() - scrollLeft - clientWidth / 2)).toBeLessThan(4);
});

test.each([
  [3000, 100],
  [100, 3000],
  [40, 20],
])('a new diagram of %i by %i is shown whole, and not enlarged', (width, height) => {
  const { ui, graph } = openWindow();
  graph.insertVertex(null, null, '', 40, 40, width, height);
  ui.showNewDiagram();
  const { scrollLeft, scrollTop, clientWidth, clientHeight } = ui.diagramContainer;
  const bounds = graph.getGraphBounds();
  const [left, top] = [bounds.x - scrollLeft, bounds.y - scrollTop];
  // The room between the diagram and the four edges of the window. If the smallest is not
  // negative, nothing is cut off on any side.
  const distances = [left, top, clientWidth - left - bounds.width, clientHeight - top - bounds.height];
  expect(Math.min(...distances)).toBeGreaterThanOrEqual(0);
  // Just the small diagram keeps the scale of 1; the wide one and the high one have to be made
  // smaller.
  expect(graph.view.scale === 1).toBe(width === 40);
});

test('no key reaches the diagram while a dialog is open', () => {
  const { ui } = openWindow();
  const reaches = (): boolean => {
    let isMeant = false;
    // The listener asks the key handler while the event is under way and removes itself after one
    // key, so each call of `reaches` gets its own answer.
    document.body.addEventListener('keydown', event => (isMeant = ui.keyHandler!.isGraphEvent(event)), { once: true });
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Delete' }));
    return isMeant;
  };
  ui.showDialog(document.createElement('div'), 100, 100, true, true);
  expect(reaches()).toBe(false);
  ui.hideDialog();
  expect(reaches()).toBe(true);
});

test('the key after the one that ends a label belongs to the canvas', () => {
  const { ui, graph, addVertex } = openWindow();
  graph.startEditingAtCell(addVertex('', 300, 200));
  expect(document.activeElement).toBe(graph.cellEditor.textarea);
  document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key: 'F2', bubbles: true, cancelable: true }));
  // Checked without waiting: if the focus came back later, a key typed right after F2 could miss
  // the canvas.
  expect(document.activeElement).toBe(ui.diagramContainer);
});

test('Escape leads from the menus back to the label that is edited', async () => {
  const { graph, addVertex } = openWindow();
  graph.startEditingAtCell(addVertex('', 300, 200));
  const { textarea } = graph.cellEditor;
  const press = (key: string): void => {
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  };
  press('F10');
  expect(document.activeElement).not.toBe(textarea);
  press('Escape');
  await vi.waitFor(() => expect(document.activeElement).toBe(textarea));
});

test('each menu that keys open begins at its first command', () => {
  const { ui } = openWindow();
  for (const key of ['F10', 'ArrowDown', 'ArrowRight']) {
    // Each key goes to the element that has the focus by then, so the second and third depend on
    // where the one before has led.
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  }
  const [first] = ui.currentMenu!.getChoices(ui.currentMenu!.getOpenLevels()[0]);
  expect(first.matches('.qzPopupMenuItemHover')).toBe(true);
  ui.hideCurrentMenu();
});

test('a menu closes when the user goes to another window', () => {
  const { ui } = openWindow();
  ui.showPopupMenu(menu => menu.addItem('command', null, () => {}), 0, 0);
  window.dispatchEvent(new Event('blur'));
  // The menu must be forgotten by the window and also be gone from the document.
  expect([ui.currentMenu, document.querySelector('.qzPopupMenu')]).toEqual([null, null]);
});

test('Escape leads from a button beside the canvas back to it', async () => {
  const { ui } = openWindow();
  const button = ui.tabContainer!.appendChild(document.createElement('button'));
  button.focus();
  expect(document.activeElement).toBe(button);
  button.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  await vi.waitFor(() => expect(document.activeElement).toBe(ui.diagramContainer));
});

test('a click on the status leaves the keyboard to the canvas', () => {
  const { ui } = openWindow();
  // Without the focus at the start, the canvas can only have it at the end because the click gave
  // it back.
  ui.diagramContainer.blur();
  // A detail of 1 marks a click of a pointer; a click that a key causes on a button has 0.
  ui.statusContainer!.dispatchEvent(new MouseEvent('click', { detail: 1, bubbles: true }));
  expect(document.activeElement).toBe(ui.diagramContainer);
});

test('keys enlarge a group as its handles do, also when a band has selected what it holds', () => {
  const { ui, graph, addVertex } = openWindow();
  const parts = [0, 80].map(x => addVertex('', x));
  const group = graph.groupCells(null, 0, parts)!;
  graph.setSelectionCells([group, ...parts]);
  ui.nudge(90, 0, null, true);
  // The parts are 100 wide and begin at 0 and 80, so the group spans 180. Adding 90 makes it 270,
  // which is 1.5 times as wide, and the parts grow with it to 150. Although they are selected too,
  // they must not get another 90 of their own.
  expect([group, ...parts].map(({ geometry }) => geometry!.width)).toEqual([270, 150, 150]);
});

test('keys make a shape that lies on its side wider and higher as it is seen', () => {
  const { ui, graph, addVertex } = openWindow();
  const shape = addVertex('rotation=90');
  graph.setSelectionCell(shape);
  // The bounding box takes the rotation into account, whereas the geometry holds the size before
  // turning. At 90 degrees, what is seen as the width is the height of the geometry.
  const getSeenSize = (): number[] => {
    const { width, height } = graph.view.getState(shape)!.shape!.boundingBox!;
    return [width, height];
  };
  const [width, height] = getSeenSize();
  ui.nudge(1, 0, 20, true);
  ui.nudge(0, -1, 30, true);
  expect(getSeenSize()).toEqual([width + 20, height - 30]);
});

test('keys move and enlarge a device of a rack by whole units', () => {
  const { ui, graph } = openWindow();
  const style = 'container=1;childLayout=rack;allowGaps=1;rackUnitSize=15;';
  const rack = graph.insertVertex(null, null, '', 0, 0, 100, 150, style);
  const device = graph.insertVertex(rack, null, '', 0, 30, 100, 15);
  graph.setSelectionCell(device);
  // Without a step size, one press means one unit of the rack, here 15: the device moves from 30
  // to 45, and then its height grows from 15 to 30.
  ui.nudge(0, 1, null);
  ui.nudge(0, 1, null, true);
  expect([device.geometry!.y, device.geometry!.height]).toEqual([45, 30]);
  // This device begins at 75, right where the first one ends. Moving the first one down makes them
  // change places: the 45 high neighbour goes up to 45, and the first one follows below it at 45 +
  // 45 = 90.
  const next = graph.insertVertex(rack, null, '', 0, 75, 100, 45);
  ui.nudge(0, 1, null);
  expect([next.geometry!.y, device.geometry!.y]).toEqual([45, 90]);
});

test.each([
  ['members of a class', 'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=20;', [0, 1], 'x'],
  ['lanes of a pool', 'swimlane;childLayout=stackLayout;horizontalStack=1;startSize=20;', [1, 0], 'y'],
] as const)('keys let %s change places with their neighbours', (_name, style, [dx, dy], across) => {
  const { ui, graph } = openWindow();
  const list = graph.insertVertex(null, null, '', 0, 0, 100, 100, style);
  const pieces = ['a', 'b', 'c', 'd'].map(name => graph.insertVertex(list, null, name, 0, 0, 100, 20, 'text'));
  const getOrder = (): string => list.children!.map(piece => piece.value).join('');
  const move = (sign: number): string => {
    ui.nudge(sign * dx, sign * dy, null);
    return getOrder();
  };
  // The selection names c before b, but the two must keep their order in the list while they move.
  graph.setSelectionCells([pieces[2], pieces[1]]);
  // From abcd, b and c pass a and give bcad; a second press at the front changes nothing. Two
  // presses back give abcd and then adbc, where the end of the list is reached and the last press
  // changes nothing.
  expect([move(-1), move(-1), move(1), move(1), move(1)]).toEqual(['bcad', 'bcad', 'abcd', 'adbc', 'adbc']);
  expect(pieces[3].geometry![dx ? 'x' : 'y']).toBeLessThan(pieces[1].geometry![dx ? 'x' : 'y']);
  // A press across the direction of the list must neither reorder the pieces nor pull one out of
  // line with the others.
  ui.nudge(dy, dx, null);
  expect([getOrder(), pieces[1].geometry![across]]).toEqual(['adbc', pieces[0].geometry![across]]);
  // One undo leads from adbc to abcd. The press at the end that moved nothing must therefore not
  // count as a step of its own, or the order would still be adbc here.
  ui.undo();
  expect(getOrder()).toBe('abcd');
});

test('keys lead a row of a table past merged ones as a whole', () => {
  const { ui, graph } = openWindow();
  const table = graph.addCell(graph.createTable(4, 2));
  const rows = [...table.children!];
  // The cell now spans rows 1 and 2, which must stay together. The last row therefore goes up from
  // index 3 to 1 at once, as index 2 would lie between them.
  graph.setCellStyles('rowspan', 2, [rows[1].getChildAt(0)!]);
  graph.setSelectionCell(rows[3]);
  ui.nudge(0, -1, null);
  expect(table.children!.indexOf(rows[3])).toBe(1);
  ui.nudge(0, 1, null);
  expect(table.children).toEqual(rows);
});

test('the same place of a diagram is in sight after the window was much larger', async () => {
  const { ui, graph, addVertex } = openWindow();
  const { container } = graph;
  const cell = addVertex('', 300, 300);
  graph.sizeDidChange();
  const resize = async (width: string): Promise<number> => {
    ui.container.style.width = width;
    window.dispatchEvent(new Event('resize'));
    // The place that was noted for the resize is cleared when the resize has been dealt with, so
    // the position is read after that.
    await vi.waitFor(() => expect(ui.placeBeforeResize).toBe(null));
    return Math.round(graph.view.getState(cell)!.x - container!.scrollLeft);
  };
  await resize('300px');
  graph.scrollCellToVisible(cell, true);
  // The browser reports scrolling with an event that comes later. The next resize has to wait for
  // it, so that it starts from the new position.
  await new Promise(done => container!.addEventListener('scroll', done, { once: true }));
  const place = await resize('300px');
  // The calls run one after the other: first the window gets wide, then narrow again. Both must
  // show the cell at the same distance from the left edge as before.
  expect([await resize(`${innerWidth}px`), await resize('300px')]).toEqual([place, place]);
});

test('the view follows the keys that select and move a cell', () => {
  const { ui, graph, addVertex } = openWindow();
  addVertex('', 0);
  const far = addVertex('', 3000);
  const press = (key: string, keyCode: number): void => {
    const event = new KeyboardEvent('keydown', { key, keyCode, bubbles: true, cancelable: true });
    ui.diagramContainer.dispatchEvent(event);
  };
  const isInSight = (): boolean => {
    const { scrollLeft, clientWidth } = ui.diagramContainer;
    const { x, width } = graph.view.getState(far)!;
    return x >= scrollLeft && x + width <= scrollLeft + clientWidth;
  };
  press('Tab', 9);
  press('Tab', 9);
  expect(graph.getSelectionCell()).toBe(far);
  expect(isInSight()).toBe(true);
  // The cell goes from 3000 to 5000, far beyond the part in sight, so the view has to scroll after
  // it.
  ui.nudge(1, 0, 2000);
  expect(isInSight()).toBe(true);
});

test('what is inserted comes into view, even when nothing lies in the corner of a large drawing', () => {
  const { graph, addVertex } = openWindow();
  // Together the cells span a wide area whose upper left corner is empty, as the cell at the far
  // left lies 3000 further down. Scrolling to that corner would show none of them, so the first
  // cell of the list has to be in sight.
  const cells = [addVertex('root', 9000, 0), addVertex('first', 0, 3000), addVertex('last', 20000, 3000)];
  graph.scrollCellsToVisible(cells);
  const { clientWidth, scrollLeft } = graph.container!;
  const { x, width } = graph.view.getState(cells[0])!;
  expect(x >= scrollLeft && x + width <= scrollLeft + clientWidth).toBe(true);
});

test('undoing in the middle of a drag gives up the drag, not what was done before', () => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('');
  graph.scrollCellToVisible(cell, true);
  const { left, top } = graph.view.getState(cell)!.shape!.node.getBoundingClientRect();
  press(left + 50, top + 30);
  moveTo(left + 90, top + 70);
  // Adding the cell is the latest step in the history. If this took it back, the cell would be
  // gone; if the drag went on, the release would leave the cell at 40 instead of 0.
  ui.undo();
  release(left + 90, top + 70);
  expect([graph.model.contains(cell), cell.geometry!.x]).toEqual([true, 0]);
});

test('the buttons at the side of a mouse leave what lies below them alone', () => {
  const { graph, addVertex } = openWindow();
  const cell = addVertex('', 100, 100);
  const { node } = graph.view.getState(cell)!.shape!;
  const press = (button: number): void => {
    for (const type of ['pointerdown', 'pointerup']) {
      node.dispatchEvent(new PointerEvent(type, { pointerType: 'mouse', button, bubbles: true, cancelable: true }));
    }
  };
  // The buttons 3 and 4 are those for going back and forward. The press of the main button at the
  // end shows that the same events do select the cell.
  press(3);
  press(4);
  expect(graph.isSelectionEmpty()).toBe(true);
  press(0);
  expect(graph.getSelectionCell()).toBe(cell);
});

test('two fingers that move the diagram leave the selection, its handles and arrows as they are', async () => {
  const { ui, graph, addVertex } = openWindow();
  const cell = addVertex('', 100, 100);
  graph.setSelectionCell(cell);
  const send = (type: string, pointerId: number, clientX: number): void => {
    const options = { pointerType: 'touch', pointerId, isPrimary: pointerId === 1, clientX, clientY: 400 };
    ui.diagramContainer.dispatchEvent(new PointerEvent(type, { ...options, bubbles: true, cancelable: true }));
  };
  send('pointerdown', 1, 300);
  send('pointerdown', 2, 400);
  // Each finger tells its place by itself, and so seems to come nearer to the other one, or to leave it.
  for (const shift of [20, 40]) {
    // After this event the fingers seem 120 apart instead of 100, until the next one brings the
    // second finger after the first. Such a passing difference must not be taken for the end of
    // the common movement or for a tap.
    send('pointermove', 1, 300 - shift);
    send('pointermove', 2, 400 - shift);
  }
  const handle = ui.diagramContainer.querySelector('.qzHandle')!;
  // Handles may be hidden by their opacity alone, which checkVisibility counts only when asked to.
  const isSeen = (): boolean => handle.checkVisibility({ opacityProperty: true });
  expect(isSeen()).toBe(false);
  send('pointerup', 1, 260);
  send('pointerup', 2, 360);
  await expect.poll(isSeen).toBe(true);
  await expect.poll(() => ui.hoverIcons!.arrowUp.isConnected).toBe(true);
  expect(graph.getSelectionCell()).toBe(cell);
});

test('two fingers zoom while a label is typed, and one that taps beside it ends that', () => {
  const { ui, graph, addVertex } = openWindow();
  graph.startEditingAtCell(addVertex('', 100, 100));
  const text = document.activeElement;
  const send = (type: string, pointerId: number, clientX: number): void => {
    const options = { pointerType: 'touch', pointerId, isPrimary: pointerId === 1, clientX, clientY: 400 };
    ui.diagramContainer.dispatchEvent(new PointerEvent(type, { ...options, bubbles: true, cancelable: true }));
  };
  send('pointerdown', 1, 300);
  send('pointerdown', 2, 400);
  // The fingers go from 100 to 200 apart, which is a zoom. The one that stays down moves on and is
  // lifted alone, and even that must not count as a tap beside the label.
  send('pointermove', 2, 500);
  send('pointerup', 2, 500);
  send('pointermove', 1, 200);
  send('pointerup', 1, 200);
  expect([graph.isEditing(), document.activeElement === text]).toEqual([true, true]);
  // One finger that goes down and up without a second one is a tap, and ends the typing.
  send('pointerdown', 1, 300);
  send('pointerup', 1, 300);
  expect(graph.isEditing()).toBe(false);
});

test('a picture shows all of a large diagram whose canvas grows to the left while it is measured', () => {
  const { graph, addVertex } = openWindow();
  transaction(graph.model, () => {
    for (let i = 0; i < 1200; i++) addVertex('', (i % 10) * 150, Math.floor(i / 10) * 100);
  });
  const { x, y } = graph.view.translate;
  // Lines that nobody has seen yet may turn out to run there
  vi.spyOn(graph.view.drawing!.queue, 'measureExtent').mockImplementation(() => {
    graph.view.setTranslate(x + 800, y);
  });
  // Measuring shifts the diagram by 800. A picture whose offset was taken before that would have
  // its background beginning elsewhere than at 0.
  expect(graph.getSvg().querySelector('rect')!.getAttribute('x')).toBe('0');
});

test('a copy lands under the pointer, also if a large diagram turns out to need more room while it is dragged', async () => {
  const { graph, addVertex } = openWindow();
  // What the window shows is read once in each task
  await Promise.resolve();
  transaction(graph.model, () => {
    for (let i = 0; i < 1200; i++) addVertex('', (i % 10) * 150, Math.floor(i / 10) * 100);
  });
  const { view } = graph;
  const cell = graph.getDefaultParent().getChildAt(0)!;
  graph.scrollCellToVisible(cell, true);
  const { left, top } = view.getState(cell)!.shape!.node.getBoundingClientRect();
  // Stands in for painting that finds more to the left: the bounds grow by 2000 in the middle of
  // the drag, and the canvas has to be fitted to them.
  vi.spyOn(view.drawing!.queue, 'paintAll').mockImplementation(() => {
    view.graphBounds.x -= 2000;
    view.graphBounds.width += 2000;
    view.fitCanvasLate();
  });
  press(left + 50, top + 30);
  for (const y of [60, 70]) moveTo(left + 90, top + y, { ctrlKey: true });
  release(left + 90, top + 70, { ctrlKey: true });
  expect(graph.getSelectionCell()).not.toBe(cell);
  // The pointer went from 50 to 90 across and from 30 to 70 down, so the copy of the cell at 0, 0
  // belongs at 40, 40. The room gained on the left must not be added to that.
  expect(graph.getSelectionCell()!.geometry).toMatchObject({ x: 40, y: 40 });
});

test('a menu stays about the same place when the canvas grows to the left and upwards while it is open', () => {
  const { graph, addVertex } = openWindow();
  addVertex('', 100, 100);
  const { popupMenuHandler: menu, view } = graph;
  // Subtracting the translation gives the menu's place in the diagram, which doesn't depend on how
  // far the canvas has grown.
  const getPlace = (): number[] => [menu.triggerX! - view.translate.x, menu.triggerY! - view.translate.y];
  Object.assign(menu, { triggerX: 1200, triggerY: 1300 });
  const [before, { x, y }] = [getPlace(), view.translate];
  graph.insertVertex(null, null, '', -2000, -3000, 100, 60);
  // Makes sure that the canvas did grow in both directions; otherwise equal places would prove
  // nothing.
  expect(view.translate.x).toBeGreaterThan(x);
  expect(view.translate.y).toBeGreaterThan(y);
  expect(getPlace()).toEqual(before);
});
