/*
 * Checks what a graph makes of the values of its cells, which are either a plain text or an XML
 * element whose attributes are the properties. The tests insert cells through the helpers, call
 * methods of the graph and compare stored values, computed labels or the text that is painted. All
 * helpers work on one shared graph, which is opened anew for each test. Edits are tested together
 * with undo, so the history has to start after the cells are there.
 */
import { afterEach, beforeEach, describe, expect, test } from 'vitest';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';

/**
 * The helpers read this when they are called, so they work only inside a test, after `beforeEach`
 * has run.
 */
let graph: Graph;

beforeEach(() => {
  graph = openGraph();
});

// Both settings belong to the class, so a new graph would keep them, and later tests could get
// labels in the language of an earlier one.
afterEach(() => {
  Graph.translateDiagram = false;
  Graph.diagramLanguage = null;
});

const object = (attributes: Record<string, string>): Element => {
  const element = qzUtils.createXmlDocument().createElement('object');
  for (const [name, value] of Object.entries(attributes)) element.setAttribute(name, value);
  return element;
};

/**
 * A string becomes the value as it is, a record becomes an element. Every cell starts at 0, 0 with
 * a size of 80 × 40, numbers on which the tests of sizes and lengths rely.
 */
const vertex = (value: string | Record<string, string>, parent?: qzCell | null, style = ''): qzCell =>
  graph.insertVertex(parent ?? null, null, typeof value === 'string' ? value : object(value), 0, 0, 80, 40, style);

/**
 * Holds only edits made after the call. Cells inserted earlier stay when a test undoes, so one
 * `undo` takes back just the step in question.
 */
const recordHistory = (): qzUndoManager => {
  const history = new qzUndoManager();
  graph.model.addListener('undo', (_sender: unknown, event: any) =>
    history.undoableEditHappened(event.getProperty('edit')),
  );
  return history;
};

/**
 * Reads the painted node, where markup has already become elements, unlike `getLabel`, which
 * returns the text with its tags. It is undefined for a cell without a state or a painted text.
 */
const shownText = (cell: qzCell): string | null | undefined => graph.view.getState(cell)?.text?.node?.textContent;

describe('placeholders', () => {
  // A doubled percent sign keeps a name from being replaced, and unknown names stay as written.
  // Percent signs in ordinary text such as "50%; height: 20%" must not count as a pair around a
  // name, nor may "constructor" find what every JavaScript object inherits.
  test.each([
    ['%city% %%city% %x%', 'Rome %city% %x%'],
    ['%city%%city%', 'RomeRome'],
    ['%x%%city% %label% %tooltip%', '%x%Rome %label% %tooltip%'],
    ['%empty%|%width% × %height%', '|80 × 40'],
    ['width: 50%; height: 20%, 5% or 6%', 'width: 50%; height: 20%, 5% or 6%'],
    ['%constructor%', '%constructor%'],
    ['%host%', 'here'],
  ])('%s gives %s', (text, shown) => {
    graph.globalVars = { host: 'here' };
    const container = vertex({ city: 'Rome', empty: 'outer' });
    // The cell has no city, so that comes from the container. Its own `empty` is there, though
    // without text, and hides the "outer" of the container.
    const cell = vertex({ label: text, placeholders: '1', empty: '' }, container);
    expect(graph.getLabel(cell)).toBe(shown);
  });

  test('bring text that only looks like markup, too', () => {
    const values = ['Map<String, List<Map>>', 'Ann <ann@example.com>', '2 < 3', 'a <b>bold</b><br>word'];
    const cells = values.map(value => vertex({ label: '<i>%value%</i>', placeholders: '1', value }));
    graph.setCellStyles('html', '1', cells);
    // The first three values show their angle brackets as text. In the last one the tags are real:
    // they leave no characters behind, and the line break adds none to `textContent`, hence
    // "boldword".
    expect(cells.map(shownText)).toEqual([...values.slice(0, 3), 'a boldword']);
  });

  test('follow the property of a cell around them', () => {
    const container = vertex({ city: 'Rome' });
    const cell = vertex({ label: '%city%', placeholders: '1' }, container);
    expect(shownText(cell)).toBe('Rome');
    // Only the container changes here. The cell inside is painted anew because a new element as
    // value invalidates the descendants with placeholders.
    graph.setAttributeForCell(container, 'city', 'Oslo');
    expect(shownText(cell)).toBe('Oslo');
  });

  test('tell how long the edge is that they belong to', () => {
    const far = graph.insertVertex(null, null, '', 300, 0, 80, 40);
    const edge = graph.insertEdge(null, null, '', vertex(''), far);
    const label = vertex({ label: '%length%', placeholders: '1' }, edge);
    graph.view.setScale(2);
    // The edge runs from the right side of the first cell at 80 to the left side of the other at
    // 300, which is 220. At scale 2 it would be 440 on the screen, so the length has to be in
    // units of the diagram.
    expect(graph.getLabel(label)).toBe('220');
  });
});

// Quoted characters in a mask are copied literally, and the prefix "UTC:" gives the offset +0000
// in whatever time zone the test runs. The month 2 of the date below is March, as JavaScript
// counts from zero.
test.each([
  ['isoDate', '2024-03-02'],
  ['d"."S dddd, mmm yy', '2.nd Saturday, Mar 24'],
  ['h:MM TT H ss l L', '1:05 PM 13 09 007 07'],
  ['UTC:Z o', 'UTC +0000'],
])('the mask %s gives %s', (mask, text) => {
  expect(graph.formatDate(new Date(2024, 2, 2, 13, 5, 9, 7), mask)).toBe(text);
});

test('new names of pages and files paint nothing that nobody has seen, and show there too', () => {
  graph.model.beginUpdate();
  const cells = Array.from({ length: 1100 }, () => vertex({ label: '%host%', placeholders: '1' }));
  for (const [i, { geometry }] of cells.entries()) {
    // Rows of 40 cells, 100 apart: cell 500 lands at x = 20 * 100 = 2000 and y = 12 * 100 = 1200.
    // The geometry is changed in place, which works only because the update is still open and the
    // cells aren't shown yet.
    geometry!.x = (i % 40) * 100;
    geometry!.y = Math.floor(i / 40) * 100;
  }
  graph.model.endUpdate();
  const isBare = (): boolean => graph.view.getState(cells[500])!.isBare;
  expect(isBare()).toBe(true);
  graph.globalVars = { host: 'there' };
  graph.updatePlaceholders();
  expect(isBare()).toBe(true);
  expect(graph.view.getState(cells[500])!.text!.value).toBe('there');
});

test('dates tell what day it is, in any form', () => {
  // 11, 12 and 13 take "th" although they end in 1, 2 and 3.
  expect(
    ['11', '12', '13', '21', '22', '23', '30'].map(day => graph.formatDate(`2024-01-${day}T12:00`, 'S')).join(),
  ).toBe('th,th,th,st,nd,rd,th');
  const cell = vertex({ label: '%date{yyyy-mm-dd, HH}%', placeholders: '1' });
  expect(graph.getLabel(cell)).toMatch(/^\d{4}-\d\d-\d\d, \d\d$/);
  expect(() => graph.formatDate('2024-13-45', 'd')).toThrow('invalid date');
});

describe('an edited label', () => {
  test('goes to the property that it shows, wherever that is', () => {
    const container = vertex({ city: 'Rome' });
    const inner = vertex({ placeholders: '1', placeholder: 'city' }, container);
    // The control character is dropped on the way into the property. The inner cell has no city
    // itself, so the container gets the text.
    graph.labelChanged(inner, 'Os\u0001lo');
    expect(container.getAttribute('city')).toBe('Oslo');
    expect(graph.convertValueToString(inner)).toBe('Oslo');

    const owner = vertex({ placeholders: '1', placeholder: 'city', city: 'Rome' });
    graph.labelChanged(owner, 'Oslo');
    expect(graph.convertValueToString(owner)).toBe('Oslo');
  });

  test('is stored in the language of the diagram where the cell has one', () => {
    Graph.translateDiagram = true;
    Graph.diagramLanguage = 'de';
    const translated = vertex({ label: 'red', label_de: 'rot', tooltip_de: 'Farbe' });
    const other = vertex({ label: 'red' });
    expect([translated, other].map(cell => graph.getLabel(cell))).toEqual(['rot', 'red']);
    // Only the first cell has a `label_de`, which takes the text and leaves `label` alone. The
    // other one gets no new property for the language; its `label` is overwritten.
    for (const cell of [translated, other]) graph.labelChanged(cell, 'blau');
    graph.setTooltipForCell(translated, 'neu');
    expect(translated.getAttribute('label')).toBe('red');
    expect(translated.getAttribute('label_de')).toBe('blau');
    expect(translated.getAttribute('tooltip_de')).toBe('neu');
    expect(other.getAttribute('label')).toBe('blau');
  });

  test('is one step to undo, and the properties stay', () => {
    const cell = vertex({ label: 'a', size: '3' });
    const history = recordHistory();
    graph.labelChanged(cell, 'b');
    expect(cell.getAttribute('size')).toBe('3');
    history.undo();
    expect(graph.getLabel(cell)).toBe('a');
  });
});

test('a cell with only a text gets properties, which undo takes back', () => {
  const cell = vertex('Text');
  const history = recordHistory();
  graph.setAttributeForCell(cell, 'size', '3');
  expect([graph.getLabel(cell), graph.getAttributeForCell(cell, 'size')]).toEqual(['Text', '3']);
  history.undo();
  // Setting a property has turned the string into an element with the text as its label. Undo must
  // bring back the string itself.
  expect(cell.value).toBe('Text');
  history.redo();
  graph.setAttributeForCell(cell, 'size', null);
  expect(graph.getAttributeForCell(cell, 'size')).toBeNull();
});

describe('tooltips', () => {
  test('list the properties, and links only where they can be followed', () => {
    // Neither the property without text nor the image data appears in the list, and "A" comes
    // before "b" although it is given later.
    const values = { b: '<i>', A: '2', none: '', photo: 'data:image/png,iVBORw0K' };
    const cell = vertex({ label: 'x', ...values, link: 'https://example.com/?a&b' });
    const inFrame = (text: string): string =>
      `<div style="max-width:360px;text-overflow:ellipsis;overflow:hidden;">${text}</div>`;
    expect(graph.getTooltipForCell(cell)).toBe(inFrame('<b>A:</b> 2\n<b>b:</b> &lt;i&gt;'));
    graph.setEnabled(false);
    expect(graph.getTooltipForCell(cell)).toContain('https://example.com/?a&amp;b');
    graph.setEnabled(true);
    expect(graph.getTooltipForCell(cell)).not.toContain('example.com');
  });

  test('are what the user has written, without what could run', () => {
    const cell = vertex({ tooltip: '<b onclick="x">%size%</b>', placeholders: '1', size: '3' });
    expect(graph.getTooltipForCell(cell)).toBe('<b>3</b>');
    // An empty tooltip counts as one: it suppresses the list of properties.
    expect(graph.getTooltipForCell(vertex({ tooltip: '', size: '3' }))).toBe('');
    expect(graph.getTooltipForCell(vertex('Text'))).toBe('');
  });

  test.each([
    ['group', 'of all'],
    ['container=1', ''],
  ])('of a parent with the style %s show for what lies in it as "%s"', (style, expected) => {
    const part = vertex('Part', vertex({ tooltip: 'of all' }, null, style));
    expect(graph.getTooltip(graph.view.getState(part), null)).toBe(expected);
  });
});

describe('the contents of labels', () => {
  test('are one text for searching', () => {
    const cells = [
      vertex('<p>one</p><p>two<br>three</p>', null, 'html=1'),
      vertex('a <b> \n c\n\nd', null, 'html=0;whiteSpace=wrap'),
      vertex(''),
    ];
    // The line break with spaces around it becomes one space, while two breaks in a row become
    // two. The empty cell adds nothing, not even a separator.
    expect(graph.getIndexableText(cells)).toBe('one two three a <b> c  d');
  });

  test('are changed in place', () => {
    const cell = vertex('<font color="red">a</font>%x%', null, 'html=1');
    const plain = vertex('<font>a</font>');
    graph.updateLabelElements([cell, plain], element => graph.replaceElement(element), 'font');
    expect(graph.getLabel(cell)).toBe('<span color="red">a</span>%x%');
    expect(graph.getLabel(plain)).toBe('<font>a</font>');
  });

  test('become plain text', () => {
    const cell = vertex('<b>a</b><br/>\nb &amp; c', null, 'html=1;fontSize=20;fillColor=red');
    expect(graph.removeTextStyleForCell(cell, true)).toBe(true);
    // The break tag and the line feed after it give one new line, not two.
    expect(graph.getLabel(cell)).toBe('a\nb & c');
    expect(cell.getStyle()).toBe('html=1;fillColor=red');
    expect(graph.removeTextStyleForCell(vertex('a'))).toBe(false);
  });
});

test('groups that show nothing go with the last of what they held', () => {
  const invisible = 'strokeColor=none;fillColor=none';
  const [outer, filled] = [vertex('', null, invisible), vertex('', null, 'fillColor=red')];
  const inner = vertex('', outer, invisible);
  const [a, b] = [vertex('', inner), vertex('', outer)];
  graph.removeCells([a, vertex('', filled)]);
  // `inner` has lost its only child and goes, `outer` still holds `b`, and `filled` is empty but
  // has a visible fill.
  expect([inner, outer, filled].map(cell => graph.model.contains(cell))).toEqual([false, true, true]);
  graph.removeCells([b]);
  expect(graph.model.contains(outer)).toBe(false);
});

test('ungrouping keeps the groups that show something', () => {
  const groups = [vertex('', null, 'strokeColor=none;fillColor=none'), vertex('', null, 'fillColor=red')];
  for (const group of groups) vertex('', group);
  graph.ungroupCells(groups);
  expect(groups.map(group => graph.model.contains(group))).toEqual([false, true]);
});

test('copies are found by the ids of their originals', () => {
  const group = vertex('');
  const child = vertex('', group);
  const clones = {};
  const lookup = graph.createCellLookup([group]);
  const [copy] = graph.cloneCells([group], true, clones);
  // The copies are in no diagram yet and have no ids, so both originals map to an empty text.
  expect(graph.createCellMapping(clones, lookup)).toEqual({ [group.getId()!]: '', [child.getId()!]: '' });
  graph.addCell(copy);
  // An entry that the given mapping already has is kept, so "first" isn't replaced by the id of
  // the copied child.
  expect(graph.createCellMapping(clones, lookup, { [child.getId()!]: 'first' })).toEqual({
    [group.getId()!]: copy.getId(),
    [child.getId()!]: 'first',
  });
});

test('a new document selects the cells that had the ids of the selected ones', () => {
  const cells = [vertex(''), vertex('')];
  const [copy] = graph.model.cloneCells([cells[0]]);
  // Two cells now share an id, but only the original is in the model, so looking up the id finds
  // that one. The removed cell is no longer found and drops out.
  copy.setId(cells[0].getId());
  graph.model.remove(cells[1]);
  graph.restoreSelection([copy, cells[1]]);
  expect(graph.getSelectionCells()).toEqual([cells[0]]);
});
