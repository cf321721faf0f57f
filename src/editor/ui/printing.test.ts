/*
 * Tests printing from the dialog down to the placement of sheets. Some tests draw whole documents
 * into a frame, which stands in for a print window, and read the sheets from there. Others look at
 * which fields the dialog offers and what options it gives, or compute scale and border with
 * getPlacement alone. Lengths on paper are in pixels, 100 to the inch, so the border of 25 that
 * recurs here is a quarter of an inch.
 */
import { expect, test, vi } from 'vitest';
import { qzConstants } from '../../core/util/qzConstants';
import { qzImage } from '../../core/util/qzImage';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { qzPrintPreview } from '../../core/view/qzPrintPreview';
import { debounce } from './debounce';
import type { DocumentFile } from './EditorUi/EditorUi';
import { openWindow } from './openWindow.testing';
import { PrintDialog } from './PrintDialog';
import { drawPages, getPlacement, openPreview } from './printing';
import '../pages';

test('pages that are not on view print on their own paper with their names and all of their background image', async () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  const pages = ['first', 'second'].map(name => ui.createPage(name));
  for (const page of pages) {
    ui.insertPage(page);
    ui.selectPage(page, true);
    const value = qzUtils.parseXml('<object label="%page% %pagenumber%/%pagecount%" placeholders="1"/>');
    graph.insertVertex(null, null, value.documentElement, 10, 10, 100, 40);
    // Starts exactly where the first sheet ends, as the paper set below is 900 wide, so it needs a
    // second sheet although the cell fits on one.
    const image = Object.assign(new qzImage('data:image/gif;base64,R0lGODlhAQABAAAAACw=', 50, 50), { x: 900, y: 0 });
    if (page === pages[0]) {
      graph.setBackgroundImage(image);
      graph.pageFormat = new qzRectangle(0, 0, 900, 600);
    }
  }
  const dialog = new PrintDialog(ui);
  ui.showDialog(dialog.container, 380, null, true, true);
  // The first checkbox is the one for all pages.
  dialog.container.querySelector<HTMLElement>('[type=checkbox]')!.click();
  const frame = dialog.container.querySelector('iframe')!;
  // The preview is drawn in steps, so the text of both pages has to be waited for. It also shows
  // that placeholders are filled in for each page and not for the one on view.
  await vi.waitFor(() => expect(frame.contentDocument!.body.textContent).toMatch(/first 1\/2.*second 2\/2/s));
  // The image lies on a second sheet of the first page.
  const sheets = [...frame.contentDocument!.querySelectorAll('body > div')];
  expect(sheets.map(sheet => sheet.querySelector('image') !== null)).toEqual([false, true, false]);
  // The second page was selected last, so this is its paper and not the 900 × 600 of the first.
  const { width, height } = graph.pageFormat;
  expect(sheets.map(sheet => sheet.className)).toEqual(['page-900-600', 'page-900-600', `page-${width}-${height}`]);
  ui.hideDialog();
});

test('nothing is left on the page of a print that is given up while a diagram is drawn', () => {
  const { ui, addVertex } = openWindow();
  addVertex();
  const options = new PrintDialog(ui).getOptions();
  const frame = document.body.appendChild(document.createElement('iframe'));
  const preview = openPreview(ui, null, { target: frame.contentWindow!, css: '', setUp: () => {} })!;
  const { length } = document.documentElement.children;
  const steps = drawPages(preview, ui, options, null);
  // The first step ends before anything is made for the page; the second creates the graph that is
  // drawn from, which adds an element to the document.
  for (let i = 0; i < 2; i++) steps.next();
  expect(document.documentElement.children).toHaveLength(length + 1);
  // Ends the generator where it waits, so that its finally block destroys that graph.
  steps.return();
  expect(document.documentElement.children).toHaveLength(length);
});

test('lists of printers and PDF files tell which document was printed', () => {
  const { ui } = openWindow();
  const frame = document.body.appendChild(document.createElement('iframe'));
  // Only the last ending goes: the dot within 1.2 belongs to the name.
  ui.setCurrentFile({ getTitle: () => 'plan 1.2.kestle' } as DocumentFile);
  const preview = openPreview(ui, null, { target: frame.contentWindow!, css: '', setUp: () => {} })!;
  expect(preview.wnd!.document.title).toBe('plan 1.2');
  frame.remove();
});

test('margins are offered where they take effect: not for diagrams that lie on pages', () => {
  const { ui, graph } = openWindow();
  // Tells whether the margin field can be used. Each call makes a new dialog, after the view has
  // been set.
  const isOffered = (isOnPages: boolean, fit: boolean): boolean => {
    graph.pageVisible = isOnPages;
    const { container } = new PrintDialog(ui, '', () => {});
    document.body.append(container);
    const [, fitToSheets] = container.querySelectorAll<HTMLElement>('[type=checkbox]');
    if (fit) fitToSheets.click();
    container.remove();
    return !container.querySelector<HTMLInputElement>('.geNumberField > [inputmode=decimal]')!.disabled;
  };
  // On pages the border is 0 unless the diagram is fitted to sheets, so the field is disabled in
  // the first case only.
  expect([isOffered(true, false), isOffered(true, true), isOffered(false, false)]).toEqual([false, true, true]);
});

test('pages are offered unless only the selection is printed, which lies on one', () => {
  const { ui, graph } = openWindow();
  graph.setSelectionCell(graph.insertVertex(null, null, '', 0, 0, 100, 40));
  const { container } = new PrintDialog(ui);
  document.body.append(container);
  const [allPages, , selection] = container.querySelectorAll<HTMLInputElement>('[type=checkbox]');
  const isOffered = [!allPages.disabled];
  // Choosing the selection has to disable the choice of all pages at once.
  selection.click();
  isOffered.push(!allPages.disabled);
  container.remove();
  expect(isOffered).toEqual([true, false]);
});

// 10 mm are 0.394 inches and round to 39 pixels; half an inch is 50.
test.each([
  ['mm', qzConstants.POINTS, '10', 39],
  ['"', qzConstants.INCHES, '0.5', 50],
])('margins are lengths on paper, in %s', (sign, unit, typed, pixels) => {
  const { ui, graph } = openWindow();
  graph.view.unit = unit;
  const dialog = new PrintDialog(ui);
  expect(dialog.getOptions().border).toBe(25);
  const field = dialog.container.querySelector<HTMLInputElement>('.geNumberField > [inputmode=decimal]')!;
  field.value = typed;
  // What is typed is no text content, so only the sign of the unit remains there.
  expect([field.parentElement!.textContent, dialog.getOptions().border]).toEqual([sign, pixels]);
});

// The first call runs at once, 2 and 3 fall into the 30 ms after it, and only the last of them
// runs at the end.
test('a burst of calls runs at its start and at its end', async () => {
  const calls: number[] = [];
  const run = debounce((value: number) => calls.push(value), 30);
  for (const value of [1, 2, 3]) run(value);
  expect(calls).toEqual([1]);
  await vi.waitFor(() => expect(calls).toEqual([1, 3]));
});

test('sheets of one large print overlap, so that nothing is missing where printers leave their borders white', () => {
  const { graph } = openWindow();
  graph.pageScale = 1;
  graph.insertVertex(null, null, '', 0, 0, 2000, 40);
  // Two sheets that share 50 pixels are 827 + 777 = 1604 wide. Without 25 at either end, 1554
  // remain for a drawing of 2001, which gives a scale of about 0.777.
  const options = { fit: true, border: 0, scale: 1, selection: false, grid: false, sheetsAcross: 2, sheetsDown: 1 };
  const preview = Object.assign(
    new qzPrintPreview(graph),
    getPlacement(graph, options, new qzRectangle(0, 0, 827, 1169)),
  );
  const [first, second, ...others] = preview.getClips(graph);
  expect(others).toEqual([]);
  // Clips are in units of the diagram, so they are scaled to compare them with the paper.
  expect((second.x - first.x) * preview.scale).toBeCloseTo(827 - 50);
  // The border lies around both
  expect([-first.x * preview.scale, (second.x - 2001) * preview.scale + 827]).toEqual([
    expect.closeTo(25, 0),
    expect.closeTo(25, 0),
  ]);
});

test.each([
  // A small diagram keeps its size
  [100, 1],
  // A wide one leaves the border that printers can't reach
  [2000, (827 - 50) / 2001],
])('what is fitted to a sheet: %i wide', (width, scale) => {
  const { graph } = openWindow();
  graph.pageScale = 1;
  graph.insertVertex(null, null, '', 0, 0, width, 40);
  const options = { fit: true, border: 0, scale: 1, selection: false, grid: false, sheetsAcross: 1, sheetsDown: 1 };
  // For a width of 100, the sheet would allow a scale of more than 7, but 1 is the limit at this
  // page scale.
  const place = getPlacement(graph, options, new qzRectangle(0, 0, 827, 1169));
  // A border of 0 was asked for; fitting raises it to what printers can't reach.
  expect(place.border).toBe(25);
  expect(place.scale).toBeCloseTo(scale, 3);
});
