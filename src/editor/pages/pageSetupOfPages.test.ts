/*
 * Tests how page options such as background, paper, shadow and formulas pass between the graph on
 * view, the stored state of hidden pages, the history and the XML of a diagram. They open a
 * window, fill it as needed and compare what the graph or a page holds with the expected values. A
 * page setup is its own reverse: each further `execute` swaps old and new values, so the first two
 * tests undo and redo by calling it again.
 */
import { expect, test } from 'vitest';
import { qzCodec } from '../../core/io/qzCodec';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { ChangeGridColor } from '../format/ChangeGridColor';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import { openWindow } from '../ui/openWindow.testing';
import './index';

test('a page setup is undone and redone on its own page, whichever is on view', () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  const [first, second] = [ui.createPage('1'), ui.createPage('2')];
  ui.insertPage(first);
  const original = graph.pageFormat;
  const change = new ChangePageSetup(ui, '#ffeedd', null, new qzRectangle(0, 0, 500, 300));
  // Leaves the image out of the exchange, so only colour, paper and shadow take part.
  change.ignoreImage = true;
  graph.model.execute(Object.assign(change, { shadowVisible: true }));
  ui.insertPage(second);
  ui.selectPage(second, true);
  // Cleared so that the check below proves that the hidden execution sets it.
  first.needsUpdate = false;
  const other = { background: graph.background, format: graph.pageFormat, shadow: graph.shadowVisible };

  const stored = (): unknown[] => {
    const { background, pageFormat, shadowVisible } = first.viewState!;
    return [background, pageFormat.width, shadowVisible];
  };
  // The first page is hidden now, so these three calls work on its `viewState`: they undo, redo
  // and undo again. The graph must keep the options of the second page throughout.
  change.execute();
  expect([stored(), first.needsUpdate]).toEqual([[null, original.width, false], true]);
  change.execute();
  expect(stored()).toEqual(['#ffeedd', 500, true]);
  change.execute();
  expect([graph.background, graph.pageFormat, graph.shadowVisible]).toEqual(Object.values(other));

  ui.selectPage(first, true);
  expect([graph.background, graph.pageFormat.width, graph.shadowVisible]).toEqual([null, original.width, false]);
  // With its own page on view, the same change acts on the graph again, starting from where the
  // hidden calls left it.
  change.execute();
  expect([graph.background, graph.pageFormat.width, graph.shadowVisible]).toEqual(['#ffeedd', 500, true]);
});

test('what was changed behind a diagram is written so that a reader can change the same', () => {
  const { ui, graph } = openWindow();
  const setup = new ChangePageSetup(ui, '#ffeedd', null, new qzRectangle(0, 0, 500, 300), 2);
  const changes = [Object.assign(setup, { shadowVisible: true }), new ChangeGridColor(ui, '#aabbcc')];
  const read = (): unknown[] => {
    const { background, pageFormat, pageScale, shadowVisible, view } = graph;
    return [background, pageFormat.width, pageScale, shadowVisible, view.gridColor];
  };
  const before = read();
  for (const change of changes) change.execute();
  // Encoded while the changes are applied. They are undone before anything is decoded, so the
  // final values can come only from the decoded changes.
  const texts = changes.map(change => new qzCodec().encode(change)!);
  expect(read()).toEqual(['#ffeedd', 500, 2, true, '#aabbcc']);
  for (const change of changes) change.execute();
  expect(read()).toEqual(before);

  const codec = new qzCodec();
  codec.ui = ui;
  for (const text of texts) codec.decode(text).execute();
  expect(read()).toEqual(['#ffeedd', 500, 2, true, '#aabbcc']);
});

test('editing the text of a diagram changes its options too, and leaves it a layer to draw on', () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  ui.insertPage();
  const read = (): unknown[] => [graph.background, graph.pageFormat.width, graph.model.root.getChildCount()];
  const before = read();
  const apply = (xml: string): void =>
    ui.updateDiagramData(ui.getDiagramSnapshot(), qzUtils.parseXml(xml).documentElement);
  // The root has no child here, yet one is expected afterwards: the layer to draw on is added.
  apply(
    '<qzGraphModel background="#ffeedd" pageWidth="500" pageHeight="300"><root><qzCell id="0"/></root></qzGraphModel>',
  );
  expect(read()).toEqual(['#ffeedd', 500, 1]);
  // Without attributes the background and the width stay as they were. The two layers given are
  // enough, so none is added.
  apply(
    '<qzGraphModel><root><qzCell id="0"/><qzCell id="a" parent="0"/><qzCell id="b" parent="0"/></root></qzGraphModel>',
  );
  expect(read()).toEqual(['#ffeedd', 500, 2]);
  // One undo for each of the two edits leads back to the start.
  ui.editor.undoManager.undo();
  ui.editor.undoManager.undo();
  expect(read()).toEqual(before);
});

test('a copy of a page can be scrolled like the page', () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  const { scrollbars } = graph;
  ui.duplicatePage(ui.insertPage()!, 'copy');
  expect([ui.currentPage!.getName(), graph.scrollbars]).toEqual(['copy', scrollbars]);
});

test('a new page typesets formulas when the user has chosen that before', () => {
  const { ui, graph } = openWindow();
  ui.pages = [];
  // Set before the page is inserted, because a new page takes its options from the defaults at
  // that moment.
  graph.defaultMathEnabled = true;
  ui.insertPage();
  expect(graph.mathEnabled).toBe(true);
});

test('paper without an area, on which nothing can be shown, is left out', () => {
  const { ui, graph } = openWindow();
  const { width } = graph.pageFormat;
  const model = qzUtils.parseXml('<qzGraphModel pageWidth="0" pageHeight="-5"><root/></qzGraphModel>').documentElement;
  ui.editor.setGraphXml(model);
  // A width of 0 and a height of -5 are both refused, whether the XML is read into the graph or
  // into a separate view state. The former width stays.
  expect([graph.pageFormat.width, graph.createViewState(model).pageFormat.width]).toEqual([width, width]);
});
