/*
 * Checks the mockup shapes at two levels: painted alone, by looking at the SVG elements they make,
 * and as cells of a graph, where label editing, resizing and search come into play. The imports
 * without names matter, since importing '.' registers the shapes that the tests look up by name.
 */
import { expect, test } from 'vitest';
import { painted, show } from '../../core/shape/paintedShape.testing';
import type { StyleMap } from '../../core/types';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzCellRenderer } from '../../core/view/qzCellRenderer';
import { CellSearch } from '../../editor/dialogs/FindWindow/CellSearch';
import { createQuery } from '../../editor/dialogs/FindWindow/createQuery';
import { Graph } from '../../editor/graph';
import { openGraph } from '../../editor/graph/openGraph.testing';
import '../../editor/shapes';
import { readItems, shareWidth } from '../parts/lists';
import '.';

/**
 * Takes the part of the name after 'qzgraph.mockup.'; an unregistered one throws at new. The style
 * is spread last, so a test can override both colours.
 */
const draw = (name: string, style: StyleMap, w = 100, h = 100): Element[] => {
  const shape = new qzCellRenderer.defaultShapes[`qzgraph.mockup.${name}`]();
  return painted(show(shape, { fillColor: '#ffffff', strokeColor: '#000000', ...style }, [0, 0, w, h]));
};
const fills = (elements: readonly Element[]): (string | null)[] => elements.map(part => part.getAttribute('fill'));
const texts = (elements: readonly Element[]): string[] =>
  elements.filter(({ tagName }) => tagName === 'g').map(({ textContent }) => textContent);

test('the last marked item is selected; a mark counts only at the start', () => {
  const items = readItems('+One,+Two, +Three');
  expect(items.map(({ text }) => text)).toEqual(['One', 'Two', ' +Three']);
  expect(items.map(({ isMarked, isSelected }) => [isMarked, isSelected])).toEqual([
    [true, false],
    [true, true],
    [false, false],
  ]);
});

// As the first item starts at 0, its right edge is also its width, and the comparison is one of
// widths.
test('longer texts get more of a bar, and no line stands beside the selected one', () => {
  const [first, second, third] = shareWidth(readItems('A,A long text,+A'), 12, { w: 400, h: 20 });
  expect(first).toMatchObject({ left: 0, isDivided: false });
  expect(second.right - second.left).toBeGreaterThan(2 * first.right);
  expect(second.isDivided).toBe(true);
  expect(third).toMatchObject({ right: 400, isDivided: false });
});

// The form leaves out both the CC label and its text 'd', while 'e' and 'f' keep their places. The
// breadcrumb splits 'a%2Cb' in two, so escapes are decoded before the list is split, and a lone
// percent sign comes through unchanged.
test.each<[string, StyleMap, string[]]>([
  ['text.bulletedList', { mainText: 'a,b', bulletStyle: 'number' }, ['1) a', '2) b']],
  [
    'forms.emailForm',
    { mainText: 'a,b,c,d,e,f', showCC: 'false' },
    ['From', 'a', 'Subject', 'b', 'To', 'c', 'BCC', 'e', 'f'],
  ],
  ['navigation.breadcrumb', { mainText: 'a%2Cb' }, ['a', 'b']],
  ['navigation.breadcrumb', { mainText: '100%,b' }, ['100%', 'b']],
  ['buttons.button', { mainText: '' }, []],
])('%s with %j shows its texts', (name, style, expected) => {
  expect(texts(draw(name, style))).toEqual(expected);
});

// The fourth slice has no colour in the default list and falls back to red. The last two lists
// give no slices, one for its total of 0 and the other for its NaN.
test.each([
  ['1,1', ['#333333', '#666666']],
  ['1,2,3,4', ['#333333', '#666666', '#999999', '#ff0000']],
  ['5', ['#333333']],
  ['0,0', []],
  ['1,many', []],
])('a pie of %s has its slices', (parts, expected) => {
  expect(fills(draw('graphics.pieChart', { parts }))).toEqual(expected);
});

test('the headers above and below the open part of an accordion', () => {
  // The back-reference \1 demands the same y at both ends, so only paths that are one level line
  // across the full width of 100 are kept.
  const tops = draw('containers.accordion', { mainText: 'a,+b,c', textSize: 20 }, 100, 200)
    .filter(({ tagName }) => tagName === 'path')
    .flatMap(path => [...path.getAttribute('d')!.matchAll(/^M 0 ([\d.]+) L 100 \1$/g)].map(([, y]) => Number(y)));
  expect(tops).toEqual([170]);
});

// Long ticks come every 100 units and count up by 0.5. The cell's own label shows the first value,
// so the shape paints 1, 1.5 and 2 at 200, 300 and 400, which run together as '11.52'. The label
// ends 4 units before its tick, or before the right edge once the ruler is only 60 wide.
test('a ruler numbers its long ticks with multiples of its label', () => {
  const graph = new Graph(document.body.appendChild(document.createElement('div')));
  const ruler = graph.insertVertex(null, null, '0.5', 0, 0, 450, 30, 'shape=qzgraph.mockup.misc.ruler2;dx=100;');
  const { shape, text } = graph.view.getState(ruler)!;
  expect(shape!.node.textContent).toBe('11.52');
  expect(text!.spacingLeft).toBe(96 + text!.spacing);
  graph.resizeCell(ruler, new qzRectangle(0, 0, 60, 30));
  expect(text!.spacingLeft).toBe(56 + text!.spacing);
  graph.container!.remove();
});

test('plug-ins find the style keys of a class and their values among its constants', async () => {
  await import('..');
  expect(qzCellRenderer.defaultShapes['qzgraph.mockup.text.bulletedList'].prototype.cst).toMatchObject({
    BULLETED_LIST: 'qzgraph.mockup.text.bulletedList',
    TEXT_COLOR: 'textColor',
    STYLE_DOT: 'dot',
  });
});

// The helper returns what the editor showed at its start, so each call also checks what the
// previous one stored.
test('the label editor is for the text that a widget paints, which makes way meanwhile', () => {
  const graph = openGraph();
  const cell = graph.insertVertex(null, null, '', 0, 0, 200, 200, 'html=1;shape=qzgraph.mockup.forms.calendar;');
  const getText = (): string => graph.view.getState(cell)!.shape!.node!.textContent!;
  const edit = (text: string): string => {
    graph.startEditingAtCell(cell);
    const editor = graph.cellEditor.textarea!;
    const before = editor.textContent!;
    expect(getText()).not.toContain(before);
    editor.textContent = text;
    graph.stopEditing(false);
    return before;
  };
  expect(edit('May; 2nd')).toBe('January');
  expect([getText(), cell.value]).toEqual([expect.stringContaining('May 2nd'), '']);
  expect(edit('')).toBe('May 2nd');
  // The key must stay with an empty value, because a style without it shows the default, as
  // 'January' did above.
  expect(cell.style).toContain('mainText=;');
  graph.model.setValue(cell, 'A label');
  graph.startEditingAtCell(cell);
  expect(graph.cellEditor.textarea!.textContent).toBe('A label');
});

test('texts that widgets paint are found and replaced, also in a page that is not shown', () => {
  const graph = openGraph();
  const style = 'html=1;shape=qzgraph.mockup.navigation.breadcrumb;mainText=Home,R&D,News;';
  const cell = graph.insertVertex(null, null, '', 0, 0, 200, 30, style);
  const search = new CellSearch(createQuery('r&d', false), false);
  expect(search.findNext(graph, null).found?.cell).toBe(cell);
  expect(search.replaceInLabel(graph, cell, 'Lab;s').count).toBe(1);
  expect([cell.style, cell.value]).toEqual([expect.stringContaining('mainText=Home,Lab s,News;'), '']);
  // Clearing the view drops the cell states, so this match has to come from the model.
  graph.view.clear();
  expect(new CellSearch(createQuery('lab', false), false).hasMatches(graph)).toBe(true);
});
