/*
 * Tests changes of the page setup and the panel that offers paper sizes. Two tests execute
 * ChangePageSetup on the model of an editor window, opened before each test and destroyed after
 * it, and read the result from the graph. The others build only the panel, in an element outside
 * the page, and look at its fields.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { qzImage } from '../../core/util/qzImage';
import { qzRectangle } from '../../core/util/qzRectangle';
import { ChangePageSetup } from './ChangePageSetup';
import { openWindow, type TestWindow } from './openWindow.testing';
import { PageSetupDialog } from './PageSetupDialog';

let opened: TestWindow;
beforeEach(() => {
  opened = openWindow();
});
afterEach(() => opened.ui.destroy());

const size = (width: number, height: number): qzRectangle => new qzRectangle(0, 0, width, height);

test('a change of the page setup can be undone and redone', () => {
  const { ui, graph } = opened;
  const { undoManager } = ui.editor;
  // All four values have to move together with a single undo or redo.
  const read = (): unknown[] => [graph.background, graph.backgroundImage?.src, graph.pageFormat.width, graph.pageScale];
  const before = read();
  graph.model.execute(new ChangePageSetup(ui, '#ff0000', new qzImage('a.png', 10, 10), size(500, 400), 2));
  const after = ['#ff0000', 'a.png', 500, 2];
  expect(read()).toEqual(after);
  undoManager.undo();
  expect(read()).toEqual(before);
  undoManager.redo();
  expect(read()).toEqual(after);
});

test('a change of the format alone leaves the background, shows the pages and tells about real changes only', () => {
  const { ui, graph } = opened;
  graph.background = '#00ff00';
  graph.pageVisible = false;
  const changed = vi.fn();
  ui.addListener('pageFormatChanged', changed);
  // The same size comes twice: the second change alters nothing, so the event is expected once.
  for (const format of [size(500, 400), size(500, 400)]) {
    graph.model.execute(
      Object.assign(new ChangePageSetup(ui, null, null, format), { ignoreColor: true, ignoreImage: true }),
    );
  }
  expect([graph.background, graph.pageVisible]).toEqual(['#00ff00', true]);
  expect(changed).toHaveBeenCalledOnce();
});

// 1169 × 827 is A4 turned, 826 is a former width of A4 that still has to be recognised, and 1000 ×
// 1000 fits no format, so only there the size fields show.
test.each([
  [size(1169, 827), 'a4', 'landscape', false],
  [size(826, 1169), 'a4', 'portrait', false],
  [size(900, 1600), '16-9', 'portrait', false],
  [size(1000, 1000), 'custom', 'portrait', true],
])('the paper size of %o', (format, key, orientation, isCustom) => {
  const container = document.createElement('div');
  const panel = PageSetupDialog.addPageFormatPanel(container, 'test', format);
  expect(container.querySelector('select')!.value).toBe(key);
  expect(container.querySelector<HTMLInputElement>('input:checked')!.value).toBe(orientation);
  expect(panel.widthInput.parentElement!.hidden).toBe(!isCustom);
});

test('a size that is entered has to be one', () => {
  const container = document.createElement('div');
  const listener = vi.fn();
  const { widthInput } = PageSetupDialog.addPageFormatPanel(container, 'test', size(1000, 1000), listener);
  const enter = (value: string): void => {
    widthInput.value = value;
    widthInput.dispatchEvent(new Event('change'));
  };
  // Neither a negative number nor a word reaches the listener, and the field returns to the last
  // size: 1000 pixels, at 100 to the inch, are 254 mm.
  enter('-5');
  enter('wide');
  expect(listener).not.toHaveBeenCalled();
  expect(widthInput.value).toBe('254');
  // A comma is taken as decimal sign: 50.8 mm are 2 inches, thus 200 pixels.
  enter('50,8');
  expect(listener.mock.lastCall![0]).toMatchObject({ width: 200, height: 1000 });
});
