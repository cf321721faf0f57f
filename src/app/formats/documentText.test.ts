/*
 * Checks that the text of a document holds what its pages hold, above all those off the view,
 * whose content has to come from somewhere other than the graph. The tests open a text, edit,
 * switch, move or undo pages, and then look for labels in what getDocumentText writes. The others
 * open unusual or damaged input and expect it to be kept, refused or repaired. Each test opens a
 * window of its own.
 */
import { expect, it } from 'vitest';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../../editor/graph';
import { Editor } from '../../editor/ui/Editor';
import { openWindow } from '../../editor/ui/openWindow.testing';
import './index';

/**
 * The label differs by page, "a < A" on page A, while the ids of the cells are the same on all
 * pages.
 */
const page = (id: string): string =>
  `<diagram id="${id}" name="${id}"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>` +
  `<qzCell id="2" value="a &lt; ${id}" vertex="1" parent="1"/></root></qzGraphModel></diagram>`;

it('writes what is changed, renamed and moved on any page', () => {
  const { ui, graph } = openWindow();
  ui.setFileData(`<qzfile zz="7" etag="e">${page('A')}${page('B')}${page('C')}</qzfile>`);
  const expectCurrent = (): string => {
    // Both forms, plain and compressed, must equal what the longer way through getXmlFileData and
    // createFileData gives, and must parse. The plain one is returned, as labels can be searched
    // in it.
    const texts = [true, false].map(plain => {
      const element = ui.getXmlFileData(true, false, plain);
      const text = ui.createFileData(element, null, null, null, true, null, null, null, null, null, plain);
      expect(ui.getDocumentText(plain)).toBe(text);
      expect(Editor.extractParserError(qzUtils.parseXml(text))).toBeNull();
      return text;
    });
    return texts[0];
  };
  // An attribute the program doesn't know, zz, is kept, while etag no longer stands behind it.
  expect(expectCurrent()).toMatch(/^<qzfile zz="7" host=.* pages="3">\n/);
  ui.pages![1].setName('renamed');
  expect(expectCurrent()).toContain('renamed');
  ui.selectPage(ui.pages![2]);
  // A control character and half of a surrogate pair, neither of which XML allows. The parser
  // check in expectCurrent fails if they get into the text.
  graph.model.setValue(graph.model.getCell('2')!, 'edited\u0001\ud83d');
  ui.selectPage(ui.pages![0]);
  expect(expectCurrent()).toContain('edited');
  // The edited page C moves from the last place to the first, hence before the renamed B.
  ui.movePage(2, 0);
  expect(expectCurrent()).toMatch(/edited.*renamed/s);
});

it.each([
  'extFonts="Lost|Roboto^https://a.example/r"',
  'backgroundImage="null"',
  'backgroundImage="{"',
  'gridSize="-10"',
])('opens and writes a document with %s', option => {
  // The option goes into both pages, so it is met when the document opens and again when the
  // second page is shown. By the time of writing, the edited page is off the view. A grid size of
  // -10 has to come out as 10, like the default of the other cases.
  const { ui, graph } = openWindow();
  ui.setFileData(`<qzfile>${page('A')}${page('B')}</qzfile>`.replaceAll('<qzGraphModel', `<qzGraphModel ${option}`));
  graph.model.setValue(graph.model.getCell('2')!, 'edited');
  ui.selectPage(ui.pages![1]);
  expect(ui.getFileData(true)).toMatch(/gridSize="10".*edited/s);
});

const model = (label: string): string =>
  `<qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/><qzCell id="2" value="${label}" vertex="1" ` +
  'parent="1"/></root></qzGraphModel>';

/** How a page came to be off the view, with the label that a save has to write. */
const waysOff: Record<string, (window: ReturnType<typeof openWindow>) => string> = {
  'a document without pages of its own': ({ ui }) => {
    ui.setFileData(model('bare'));
    ui.insertPage(ui.createPage('next'));
    return 'bare';
  },
  'a replaced document without pages of its own': ({ ui }) => {
    ui.setFileData(model('old'));
    ui.replaceFileData(model('new'));
    // Replacing the content must not leave the old page beside the new one.
    expect(ui.pages).toHaveLength(1);
    ui.insertPage(ui.createPage('next'));
    return 'new';
  },
  'one step that draws and adds a page, redone': ({ ui, graph }) => {
    ui.setFileData(`<qzfile>${page('A')}</qzfile>`);
    // The bracket makes the label and the new page a single step for undo and redo.
    graph.model.beginUpdate();
    graph.model.setValue(graph.model.getCell('2')!, 'drawn');
    ui.insertPage(ui.createPage('next'));
    graph.model.endUpdate();
    ui.undo();
    // Writes the undone state on purpose: a text remembered from here would be out of date after
    // the redo.
    ui.getDocumentText(true);
    ui.editor.undoManager.redo();
    return 'drawn';
  },
  'undo behind a page that the user did not choose': ({ ui, graph }) => {
    ui.setFileData(`<qzfile>${page('A')}${page('B')}</qzfile>`);
    graph.model.setValue(graph.model.getCell('2')!, 'passing');
    // The edit of page A is undone while B is on view, so A has to be written with its first label
    // again, not with "passing".
    ui.selectPage(ui.pages![1], true);
    ui.getDocumentText(true);
    ui.undo();
    return 'a &lt; A';
  },
  'a copy of an edited page, changed by others since': ({ ui, graph }) => {
    ui.setFileData(`<qzfile>${page('A')}${page('B')}</qzfile>`);
    graph.model.setValue(graph.model.getCell('2')!, 'own');
    // These copies are taken while the edit of page A is still on view, and they are the base of
    // the others' change.
    const copies = ui.clonePages(ui.pages!);
    ui.selectPage(ui.pages![1]);
    const changed = ui.clonePages(copies);
    // The way leads from the root through the layer to cell 2 of page B. The difference therefore
    // concerns B alone, and page A, now a copy, must still hold "own".
    changed[1].root!.children![0].children![0].value = 'theirs';
    ui.pages!.splice(0, 2, ...ui.patchPages(copies, ui.diffPages(ui.clonePages(copies), changed)));
    // Showing a third page puts both patched pages off the view.
    ui.selectPage(ui.insertPage(ui.createPage('next'))!);
    expect(ui.getDocumentText(true)).toContain('theirs');
    return 'own';
  },
};

it.each(Object.entries(waysOff))('writes a page off the view as it is: %s', (_name, leave) => {
  // The address still names the page that the last window showed.
  location.hash = '';
  const opened = openWindow();
  const label = leave(opened);
  // The quotes around the label make sure that it is the whole value of an attribute.
  expect(opened.ui.getDocumentText(true)).toContain(`"${label}"`);
});

it('refuses to show a page whose content is no diagram, and keeps it in the file', () => {
  const { ui } = openWindow();
  // Other markup, compressed text that is no markup, and compressed markup with another root.
  const strange = ['<svg/>', Graph.compress('no markup'), Graph.compress('<other/>')];
  const pages = strange.map((text, index) => `<diagram id="${index}" name="${index}">${text}</diagram>`);
  ui.setFileData(`<qzfile>${page('A')}${pages.join('')}</qzfile>`);
  // Keeps the refusals from being reported, as they are expected here.
  ui.handleError = () => {};
  for (const shown of [1, 2, 3]) ui.selectPage(ui.pages![shown]);
  // After three failed attempts the window still shows page A, the last one that could be shown.
  expect(ui.currentPage).toBe(ui.pages![0]);
  for (const text of strange.slice(1)) expect(ui.getDocumentText(false)).toContain(text);
});

it('keeps the stored text of a damaged page in every form of the document', () => {
  const { ui } = openWindow();
  // The first text can be unpacked, but its markup breaks off in the middle of a tag.
  const damaged = [Graph.compress('<a'), 'S0xK'];
  const pages = damaged.map((text, index) => `<diagram id="${index}" name="${index}">${text}</diagram>`);
  ui.setFileData(`<qzfile>${page('A')}${pages.join('')}</qzfile>`);
  for (const plain of [true, false]) for (const text of damaged) expect(ui.getDocumentText(plain)).toContain(text);
});

it('can be opened again when undo has brought back a page that others have brought back too', () => {
  const { ui } = openWindow();
  ui.setFileData(`<qzfile>${page('A')}${page('B')}</qzfile>`);
  const [, removed] = ui.pages!;
  ui.removePage(removed);
  // Stands for a change from others that adds the removed page again. Undo then adds the original
  // too, and both have to survive writing and opening.
  ui.pages!.push(ui.clonePage(removed));
  ui.undo();
  const text = ui.getDocumentText(true);
  ui.setFileData(text);
  expect(ui.pages!.map(({ node }) => node.getAttribute('name'))).toEqual(['A', 'B', 'B']);
});

it('gives a new document its own paper, not that of the document before it', () => {
  const { ui, graph } = openWindow();
  // Read before any document is opened, so it is the window's own width.
  const { width } = graph.pageFormat;
  ui.setFileData('<qzGraphModel pageWidth="1169" pageHeight="827"><root/></qzGraphModel>');
  ui.setFileData(ui.emptyDiagramXml);
  expect(graph.pageFormat.width).toBe(width);
});

it('opens pages with text inside an object', () => {
  const { ui, graph } = openWindow();
  const text = page('A').replace(
    '</root>',
    '<object id="3"><note>b</note><qzCell vertex="1" parent="1"/></object></root>',
  );
  ui.setFileData(`<qzfile>${text}</qzfile>`);
  // Opening the written text again shows that writing and reading both keep the note. The spaces
  // around it don't count.
  ui.setFileData(ui.getDocumentText(true));
  expect((graph.model.getCell('3')!.value as Element).textContent!.trim()).toBe('b');
});

it('opens pages whose model stands there as text', () => {
  const { ui, graph } = openWindow();
  ui.setFileData(`<qzfile><diagram id="A" name="A"><![CDATA[${model('first')}]]></diagram></qzfile>`);
  graph.insertVertex(graph.getDefaultParent(), null, 'drawn', 0, 0, 80, 40);
  // The second round makes sure that the page, once edited, is written in a form that opens again
  // with old and new cells.
  ui.setFileData(ui.getDocumentText(true));
  expect(ui.getDocumentText(true)).toMatch(/"first".*"drawn"/s);
});

it('keeps what is drawn in a document without a layer', () => {
  const { ui, graph } = openWindow();
  ui.setFileData('<qzfile><diagram><qzGraphModel><root><qzCell id="0"/></root></qzGraphModel></diagram></qzfile>');
  // The file has just the root cell 0, so the layer 1 must have been added on opening. What is
  // drawn needs it as its parent.
  expect(graph.getDefaultParent().id).toBe('1');
  graph.insertVertex(graph.getDefaultParent(), null, 'drawn', 0, 0, 80, 40);
  expect(ui.getDocumentText(true)).toContain('drawn');
});

/**
 * Has many kinds of content at once: an object with a line break in an attribute and an element
 * inside, a hidden and collapsed child, an edge with a bend, and a second layer.
 */
const richPage = `<diagram id="A" name="A"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>
  <UserObject id="2" label="a &lt; b" note="x&#xa;y"><inner note="1"/><qzCell style="rounded=1" vertex="1" parent="1">
  <qzGeometry x="1" y="2" width="30" height="40" as="geometry"><qzPoint x="5" as="offset"/></qzGeometry></qzCell></UserObject>
  <qzCell id="3" value="&lt;b&gt;c&lt;/b&gt;" vertex="1" collapsed="1" visible="0" parent="2">
  <qzGeometry x="0.5" relative="1" as="geometry"><qzRectangle width="9" height="8" as="alternateBounds"/></qzGeometry>
  </qzCell><qzCell id="4" edge="1" parent="1" source="2" target="3"><qzGeometry relative="1" as="geometry">
  <Array as="points"><qzPoint x="7" y="8"/></Array></qzGeometry></qzCell><qzCell id="5" value="last" parent="0"/>
  </root></qzGraphModel></diagram>`;

it('plug-ins get a web page of a document without saying which graph shows it', () => {
  const { ui } = openWindow();
  // No graph is passed. The page must still have its title, the document and an SVG picture, in
  // this order.
  expect(ui.getHtml2(`<qzfile>${page('A')}</qzfile>`, null, 'Plan')).toMatch(/<title>Plan<.*qzfile.*<img [^>]*svg/s);
});

it('a web page that a browser has saved, which is no XML any more, opens as its diagram', () => {
  const { ui } = openWindow();
  const viewer = document.createElement('div');
  viewer.dataset.qzgraph = JSON.stringify({ xml: `<qzfile>${richPage}</qzfile>` });
  ui.setFileData(
    `<!DOCTYPE html><html><head><meta name="a" content="b"></head><body>${viewer.outerHTML}</body></html>`,
  );
  expect(ui.pages!.map(shown => shown.getName())).toEqual(['A']);
});
