/*
 * Tests how the pages of one document refer to each other, through placeholders, links and a page
 * drawn behind another, and how undo and redo work across pages. Every test starts from a new
 * window into which three pages have been inserted by the ordinary operation, so the history
 * already holds these insertions and the third page is on view. Several expectations rest on that
 * start. The tests then change pages through the `ui` and read the result from the graph, the
 * stored XML or the page on view.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { qzImage } from '../../core/util/qzImage';
import { qzUtils } from '../../core/util/qzUtils';
import { ChangePageSetup } from '../ui/ChangePageSetup';
import type { DocumentFile } from '../ui/EditorUi/EditorUi';
import { openWindow, type TestWindow } from '../ui/openWindow.testing';
import './index';
import type { DiagramPage } from './DiagramPage';

let window: TestWindow;
let pages: DiagramPage[];
// With the list emptied first, the three pages are the whole document, and `pages[i]` stands at
// index i until a test moves or removes something.
beforeEach(() => {
  window = openWindow();
  const { ui } = window;
  ui.pages = [];
  pages = ['first', 'second', 'third'].map(name => ui.insertPage(ui.createPage(name, `id-${name}`))!);
});

const variables = '%filename% %page% %pagenumber%/%pagecount%';

test('placeholders and exports name the file and the page on view, also after these have changed', () => {
  const { ui, graph, addVertex } = window;
  const cell = addVertex('', 0, 0, variables);
  // The first check reads the label as it is already drawn, so it fails if a change of pages
  // doesn't refresh the labels; the second computes the text anew.
  const labelIs = (text: string): void => {
    expect(graph.view.getState(cell)!.text!.value).toBe(text);
    expect(graph.replacePlaceholders(cell, variables, {})).toBe(text);
  };
  graph.setAttributeForCell(cell, 'placeholders', '1');
  // Without a file the name is unknown, and its placeholder stays as written.
  labelIs('%filename% third 3/3');
  ui.setCurrentFile({ getTitle: () => 'plan.kestle' } as DocumentFile);
  expect(graph.getExportVariables()).toEqual({ filename: 'plan.kestle', page: 'third', pagenumber: 3, pagecount: 3 });
  // The third page slides from index 2 to 1, hence 2/2; the move to index 0 then makes it 1/2.
  ui.removePage(pages[0]);
  labelIs('plan.kestle third 2/2');
  ui.movePage(1, 0);
  labelIs('plan.kestle third 1/2');

  // Without pages the numbers fall back to 1 of 1. `toEqual` would also accept a `filename` that
  // is there but undefined.
  Object.assign(ui, { pages: null, currentPage: null });
  ui.setCurrentFile(null);
  expect(graph.getExportVariables()).toEqual({ page: '', pagenumber: 1, pagecount: 1 });
});

// The expected titles follow the order of the links: broken JSON and a data link that leads to no
// page both get the general title, an ordinary address is its own title.
test('links lead to pages; one to a page that is gone says so', () => {
  const { ui, graph } = window;
  const showError = vi.spyOn(ui, 'handleError').mockImplementation(() => {});
  expect(graph.customLinkClicked('data:page/id,id-first')).toBe(true);
  expect(ui.currentPage).toBe(pages[0]);
  expect(graph.customLinkClicked('data:page/id,gone')).toBe(false);
  expect(showError).toHaveBeenCalledOnce();
  expect(
    [
      ...['data:page/id,id-second', 'data:page/id,gone', 'data:action/json,{', 'data:action/json,{"title":"Go"}'],
      ...['data:image/png,x', 'https://example.com/'],
    ].map(link => ui.getLinkTitle(link)),
  ).toEqual(['second', 'pageNotFound', 'action', 'Go', 'action', 'https://example.com/']);
});

test('links in labels are followed where the cell cannot be edited, but not by a click for the context menu', () => {
  const { ui, graph, addVertex } = window;
  const cell = addVertex('html=1', 0, 0, '<a href="data:page/id,id-second">go</a>');
  const state = graph.view.getState(cell)!;
  const link = state.text!.node!.querySelector('a')!;
  const click = (button: number): void =>
    graph.labelLinkClicked(state, link, new PointerEvent('pointerup', { button, cancelable: true }));
  // The graph is still enabled, so this click must leave the third page on view.
  click(0);
  expect(ui.currentPage).toBe(pages[2]);
  graph.setEnabled(false);
  // Button 2 is the one that opens context menus.
  click(2);
  expect(ui.currentPage).toBe(pages[2]);
  click(0);
  expect(ui.currentPage).toBe(pages[1]);
});

test('a page behind another one is stored as a link and drawn as it is at the moment', () => {
  const { ui, graph, addVertex } = window;
  const link = 'data:page/id,id-first';
  const change = new ChangePageSetup(ui, null, new qzImage(link, 0, 0));
  change.ignoreColor = true;
  // The change was made while the third page was on view, but it is executed on the second, with a
  // vertex on the first to be drawn behind it.
  ui.selectPage(pages[0]);
  addVertex();
  ui.selectPage(pages[1]);
  graph.model.execute(change);
  const getWidth = (): number => graph.getBackgroundImage()!.width;
  const before = getWidth();
  expect(before).toBeGreaterThanOrEqual(100);

  // Writes the view state into a scratch element and reads the stored image back; `resolve`
  // chooses between the bare link and a drawn picture.
  const store = (resolve: boolean): any => {
    const node = qzUtils.createXmlDocument().createElement('qzGraphModel');
    graph.saveViewState(graph.getViewState(), node, false, resolve);
    return JSON.parse(node.getAttribute('backgroundImage')!);
  };
  expect(store(false)).toEqual({ src: link });
  expect(store(true).src).toMatch(/^data:image\/svg/);

  ui.selectPage(pages[0]);
  // The added vertex widens the first page by 300. A picture kept from the earlier visit would
  // still have the width `before`.
  addVertex('', 300);
  ui.selectPage(pages[1]);
  expect(getWidth()).toBe(before + 300);
  ui.removePage(pages[0]);
  // Selecting the page on view does nothing, so it takes a detour to have the second page set up
  // again. The picture is gone then, but the link must survive in what is stored.
  ui.selectPage(pages[2]);
  ui.selectPage(pages[1]);
  expect([graph.view.backgroundImage, store(true)]).toEqual([null, { src: link }]);
});

test('undoing the insertion of a page that others have removed leaves the other pages alone', () => {
  const { ui } = window;
  // Replaces the list behind the back of the history, whose last step is still the insertion of
  // the third page.
  ui.pages = pages.slice(0, 2);
  ui.undo();
  expect(ui.pages).toEqual(pages.slice(0, 2));
});

test('undo and redo go step by step on the page of each step, also where another one is shown since', () => {
  const { ui, graph, addVertex } = window;
  const cell = addVertex();
  for (let step = 1; step <= 2; step++) graph.moveCells([cell], 10, 0);
  // Quiet, so that this leaves no step which the first undo would take back instead of the move.
  ui.selectPage(pages[0], true);
  const seen = (['undo', 'undo', 'redo', 'redo'] as const).map(step => {
    ui[step]();
    const state = [ui.currentPage, cell.geometry!.x];
    // Leaves the page again, so that each step has to bring it back by itself.
    ui.selectPage(pages[0], true);
    return state;
  });
  // The two moves took x from 0 to 20: the undos give 10 and 0, the redos 10 and 20.
  expect(seen).toEqual([10, 0, 10, 20].map(x => [pages[2], x]));
});
