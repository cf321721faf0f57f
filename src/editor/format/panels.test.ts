/*
 * Works the format panel as a user would and checks what that does to cell styles, labels, the
 * selection and the undo history. Each test opens its own window, adds cells, lets `show` select
 * them and rebuild a tab, then clicks or types into controls that `find` looks up by the keys of
 * their texts. Where a colour is picked, `ui.pickColor` is replaced first, so that the answer
 * comes at once without a dialog. `Editor.styles` belongs to the class and outlives a window, so
 * tests that need schemes of their own set it before they refresh the panel.
 */
import { describe, expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import { qzEventObject } from '../../core/util/qzEventObject';
import { Editor } from '../ui/Editor';
import { openPanel } from './openPanel.testing';

test('effects and colour schemes change what they name, in one step', () => {
  const { graph, addVertex, addEdge, find, show, steps, ui } = openPanel();
  const [first, second] = [addVertex('gradientColor=#ff0000;'), addVertex('', 200)];
  const edge = addEdge(first, second);
  show('style', first);
  const plain = first.style;
  // Sketch is one switch for three keys: it also writes the default curve fitting and jiggle, and
  // switching it off has to take all three away again.
  find('sketch').click();
  const { sketchDefaultCurveFitting: fitting, sketchDefaultJiggle: jiggle } = Editor;
  expect(first.style).toBe(`${plain}sketch=1;curveFitting=${fitting};jiggle=${jiggle};`);
  // The panel is rebuilt here so that the second click meets a switch that already shows sketch as
  // on.
  ui.format!.immediateRefresh();
  find('sketch').click();
  expect(first.style).toBe(plain);

  show('style', first, edge);
  const before = steps();
  find('blue').click();
  const look = [first, edge].map(cell => {
    const { fillColor, gradientColor, strokeColor } = graph.getCellStyle(cell, false);
    return [fillColor, gradientColor, strokeColor];
  });
  // The vertex gets fill and line and loses its red gradient, which would otherwise cover part of
  // the new fill. The edge takes the line colour alone. Both changes together make one undo step.
  expect([look, steps() - before]).toEqual([
    [
      ['#d9e7fb', undefined, '#3f78c9'],
      [undefined, undefined, '#3f78c9'],
    ],
    1,
  ]);
});

test('a colour scheme gives texts a box only when nothing else is selected', () => {
  const { addVertex, find, show } = openPanel();
  const [shape, text] = [addVertex(), addVertex('text;html=1;', 200)];
  show('style', shape, text);
  find('blue').click();
  // With a shape in the selection the text keeps its style to the letter; selected alone below, it
  // gets the fill that it was denied here.
  expect([shape.style, text.style]).toEqual([expect.stringContaining('fillColor=#d9e7fb'), 'text;html=1;']);
  show('style', text);
  find('blue').click();
  expect(text.style).toContain('fillColor=#d9e7fb');
});

// The strong colour is the one that shapes with a line get for that line, #3f78c9 instead of the
// pale fill #d9e7fb. A label on top of it turns white to stay readable; one that stands below the
// shape, as in the first row, keeps its font colour.
test.each([
  ['strokeColor=none;verticalLabelPosition=bottom;', ''],
  ['strokeColor=none;', 'fontColor=#ffffff;'],
])('what has no line takes the strong colour of a scheme: %s', (style, font) => {
  const { addVertex, find, show } = openPanel();
  const cell = addVertex(`fillColor=#232f3e;${style}`);
  show('style', cell);
  find('blue').click();
  expect(cell.style).toBe(`fillColor=#3f78c9;${style}${font}`);
});

test('a gradient and a pattern replace each other, since only one of them would be seen', () => {
  const { addVertex, find, graph, show, ui } = openPanel();
  const cell = addVertex('fillColor=#ffcccc;gradientColor=#0000ff;');
  // Setting `value` from code fires no event, so the change that the panel listens for is sent by
  // hand.
  const choose = (value: string): void => {
    find('fillStyle').value = value;
    find('fillStyle').dispatchEvent(new Event('change'));
  };
  show('style', cell);
  choose('hatch');
  expect(cell.style).toBe('fillColor=#ffcccc;fillStyle=hatch;');
  ui.pickColor = (_color, apply) => apply('#00ff00');
  ui.format!.immediateRefresh();
  find('gradient').click();
  const { fillStyle, gradientColor } = graph.getCellStyle(cell);
  // Any gradient colour will do here; what counts is that the pattern has gone from the style.
  expect([fillStyle, !!gradientColor]).toEqual([undefined, true]);
});

test('the colour of text is that of all words', () => {
  const { addVertex, graph, show, ui } = openPanel();
  const cell = addVertex('html=1;');
  // The colours come in both forms that a label can hold, a `color` attribute and a CSS
  // declaration. The font size beside the second one must survive.
  graph.model.setValue(cell, '<font color="#ff0000">red</font> <b style="color: blue; font-size: 9px">blue</b>');
  ui.pickColor = (_color, apply) => apply('#00ff00');
  show('text', cell);
  // This asks for a button, whereas `find` would also accept an input or a select with the same
  // text.
  ui.format!.container.querySelector<HTMLElement>('button[aria-label="fontColor"]')!.click();
  // The colour moves from the words to the cell style. Left in the label, red and blue would win
  // over the green that was chosen for the cell.
  expect([cell.value, cell.style]).toEqual([
    '<font>red</font> <b style="font-size: 9px;">blue</b>',
    'html=1;fontColor=#00ff00;',
  ]);
});

test('menus of lines show what the selected ones have in common', () => {
  const { addVertex, addEdge, find, show } = openPanel();
  const ends = [addVertex(), addVertex('', 200)] as const;
  // Both edges end in a block arrow, but this one is hollow because of `endFill=0`. That alone
  // must make the menu of line ends show a dash.
  const straight = addEdge(...ends, 'dashed=1;dashPattern=8 4;endArrow=block;endFill=0;');
  const curved = addEdge(...ends, 'edgeStyle=orthogonalEdgeStyle;curved=1;endArrow=block;');
  const menus = ['connection', 'waypoints', 'linePattern', 'lineStart', 'lineEnd'];
  const showsDash = (): boolean[] => menus.map(menu => find(menu).textContent === '—');
  show('style', straight, curved);
  // Connection and line start are equal, since neither edge sets them. Waypoints, pattern and line
  // end differ.
  expect(showsDash()).toEqual([false, true, true, false, true]);
  show('style', straight);
  expect(showsDash()).toEqual([false, false, false, false, false]);
  // The menu draws the dashes of the edge itself, so its 8 4 arrives in the picture unchanged.
  expect(find('linePattern').querySelector('path')!.getAttribute('stroke-dasharray')).toBe('8 4');
});

test('rules of a picture that may be changed are offered as colours', () => {
  const { addVertex, graph, show, texts, ui } = openPanel();
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><style>.a{fill:#ff0000;stroke:url(#x)}.b{fill:blue}</style></svg>`;
  // The image is base64 without the usual `;base64` mark, because a semicolon would end the entry
  // in the style string.
  const cell = addVertex(`shape=image;image=data:image/svg+xml,${btoa(svg)};editableCssRules=a;`);
  show('style', cell);
  expect(texts()).toContain('fill .a');
  // The stroke of `.a` refers to `url(#x)` and is no plain colour, so it isn't offered. `.b` isn't
  // named in `editableCssRules`.
  expect(texts()).not.toMatch(/line \.a|fill \.b/);
  ui.pickColor = (_color, apply) => apply('#00ff00');
  ui.format!.container.querySelector<HTMLElement>('button[aria-label="fill .a"]')!.click();
  const changed = atob(graph.getCellStyle(cell).image.split(',')[1]);
  // The new colour comes back in rgb notation, and the rule for `.b` still follows the changed
  // one.
  expect(changed).toMatch(/\.a *{ *fill: rgb\(0, 255, 0\);.*\.b/);
});

test.each([
  ['left', 'middle'],
  ['right', 'middle'],
  ['center', 'top'],
  ['center', 'bottom'],
])('a label at the %s %s leans there against its cell, whichever way it runs', (horizontal, vertical) => {
  const { addVertex, graph, find, show } = openPanel();
  const cell = addVertex('html=1;');
  graph.model.setValue(cell, 'Label');
  // Measures the drawn boxes on the screen instead of reading style keys, so it also holds once
  // the label is turned. A positive gap means that the label lies outside its cell.
  const getGap = (): number | undefined => {
    const { shape, text } = graph.view.getState(cell)!;
    const [box, label] = [shape!.node, text!.getContentNode()!].map(node => node.getBoundingClientRect());
    const gaps: Record<string, number> = {
      left: box.left - label.right,
      right: label.left - box.right,
      top: box.top - label.bottom,
      bottom: label.top - box.bottom,
    };
    // `center` is no key of `gaps`, so the vertical side counts there. For `left` and `right` the
    // horizontal side is found first and `middle` is never looked up.
    return gaps[horizontal] ?? gaps[vertical];
  };
  show('text', cell);
  const select = find('labelPosition');
  select.value = `${horizontal} ${vertical}`;
  select.dispatchEvent(new Event('change'));
  // The first turn measures the label as it runs normally, the second after the click on
  // `verticalText` at the end of the first.
  for (const _turn of [1, 2]) {
    // A precision of -1 allows a difference below 5, so the gap may lie between -3 and 7 pixels.
    // That leaves room for font metrics but not for a label on the wrong side.
    expect(getGap()).toBeCloseTo(2, -1);
    // Shown anew, the panel has to work out the position from the style of the cell, not from what
    // was chosen in the old control.
    show('text', cell);
    expect(find('labelPosition').value).toBe(`${horizontal} ${vertical}`);
    find('verticalText').click();
  }
});

test('the column beside a deleted one is selected, ready to be deleted too', () => {
  const { graph, find, show } = openPanel();
  const table = graph.addCell(graph.createTable(2, 4));
  // The cells come from the second row, which shows that the selection stays in its row and
  // doesn't jump to the top of the column.
  const [, second, third, last] = table.getChildAt(1)!.children!;
  // Deleting the second column selects its right neighbour, the third. The last column has none on
  // its right, so the choice falls to the left, on the third again.
  for (const cell of [second, last]) {
    show('arrange', cell);
    find('deleteColumn').click();
    expect(graph.getSelectionCells()).toEqual([third]);
  }
});

test('a new lane or row is selected, to be named or filled', () => {
  const { addVertex, graph, find, show } = openPanel();
  const pool = addVertex('swimlane;childLayout=stackLayout;horizontalStack=0;');
  const lane = graph.insertVertex(pool, null, 'lane', 0, 0, 100, 30, 'swimlane;');
  // After a selected lane the new one comes directly behind it, at index 1; with the pool selected
  // it goes to the end. The expected cell is looked up after the click, when it exists.
  for (const selected of [lane, pool]) {
    show('arrange', selected);
    find('insertRowAfter').click();
    expect(graph.getSelectionCells()).toEqual([selected === lane ? pool.getChildAt(1) : pool.children!.at(-1)]);
  }
  const table = graph.addCell(graph.createTable(2, 2));
  show('arrange', table.getChildAt(0)!.getChildAt(1)!);
  find('insertRowAfter').click();
  // Starting from a cell in the second column, the selection moves to the same column of the new
  // row, not to the row as a whole.
  expect(graph.getSelectionCells()).toEqual([table.getChildAt(1)!.getChildAt(1)]);
  show('arrange', table);
  find('insertRowAfter').click();
  expect(graph.getSelectionCells()).toEqual([table.children!.at(-1)]);
  // The table is selected again, since the insertion before has moved the selection to the new
  // row.
  show('arrange', table);
  find('insertColumnAfter').click();
  expect(graph.getSelectionCells()).toEqual([table.getChildAt(0)!.children!.at(-1)]);
});

test('tables and stacks offer their rows and columns', () => {
  const { addVertex, graph, find, show, texts } = openPanel();
  const table = graph.createTable(2, 2);
  graph.addCell(table);
  show('arrange', table);
  find('insertRowAfter').click();
  find('deleteColumn').click();
  const rows = graph.model.getChildCells(table, true);
  // Two rows and one more make three, and each has one of its two cells left.
  expect(rows.map(row => row.getChildCount())).toEqual([1, 1, 1]);

  const stack = addVertex('swimlane;childLayout=stackLayout;horizontalStack=0;');
  graph.insertVertex(stack, null, 'lane', 0, 0, 100, 30);
  show('arrange', stack);
  expect([texts().includes('table'), () => find('insertColumnAfter')]).toEqual([true, expect.any(Function)]);
  // `find` throws when a control is absent. A stack that runs downwards has rows to insert but no
  // columns.
  expect(() => find('insertColumnAfter')).toThrow();
  find('insertRowAfter').click();
  expect(stack.getChildCount()).toBe(2);
  show('arrange', addVertex());
  expect(() => find('insertRowAfter')).toThrow();
});

test('the grid and the colours of the whole diagram', () => {
  const { addVertex, graph, find, type, steps, ui } = openPanel();
  const cells = [addVertex('rounded=1;'), addVertex('fillColor=none;', 200)];
  // With nothing selected the panel shows the tabs of the diagram instead of those of cells.
  graph.clearSelection();
  ui.format!.immediateRefresh();
  graph.view.unit = qzConstants.MILLIMETERS;
  ui.format!.immediateRefresh();
  type('gridSize', '5');
  // The 5 is read as millimetres, while `gridSize` itself stays in pixels.
  expect(graph.gridSize).toBeCloseTo(5 * qzConstants.PIXELS_PER_MM);
  type('gridSize', 'x');
  // Text that is no number brings back a grid of 10 instead of leaving NaN behind.
  expect(graph.gridSize).toBe(10);

  // Schemes are labelled by their index from 0, so `style 1` is the second entry here.
  Editor.styles = [
    {},
    { commonStyle: { fillColor: '#123456', strokeColor: '#654321' }, graph: { background: '#abcdef' } },
  ];
  ui.format!.chosenTabs.diagram = 'style';
  ui.format!.immediateRefresh();
  const before = steps();
  find('style 1').click();
  // The cell with `fillColor=none` has no fill before and gets none from the scheme.
  expect(cells.map(cell => graph.getCellStyle(cell).fillColor)).toEqual(['#123456', undefined]);
  expect([graph.background, graph.currentVertexStyle.fillColor, steps() - before]).toEqual(['#abcdef', '#123456', 1]);
  ui.undo();
  // Undo has to cover the background and the style for new cells as well as the cells, for they
  // were changed in the same step.
  expect([graph.background, graph.currentVertexStyle.fillColor, cells[0].style]).toEqual([
    null,
    undefined,
    'rounded=1;',
  ]);

  // One cell is rounded and the other isn't, so the click rounds both, and the style for new edges
  // follows.
  find('rounded').click();
  expect([cells[1].style, graph.currentEdgeStyle.rounded]).toEqual(['fillColor=none;rounded=1;', '1']);
  // The stylesheet rounds edges: new ones need the key to look like those that are there.
  graph.stylesheet.getDefaultEdgeStyle().rounded = 1;
  find('rounded').click();
  expect([graph.currentVertexStyle.rounded, graph.currentEdgeStyle.rounded]).toEqual([undefined, '0']);
});

test('the panel of the diagram shows what others have changed about the page', async () => {
  const { graph, find, ui } = openPanel();
  ui.format!.immediateRefresh();
  graph.gridSize = 25;
  // The event announces the change but the panel refreshes later, which is why the field is polled
  // below.
  graph.fireEvent(new qzEventObject('viewStateChanged'));
  await expect.poll(() => find('gridSize').value).toBe('25 pt');
});

test('the background that is switched on in a dark window is white paper for everybody', () => {
  const { graph, find, ui } = openPanel();
  graph.defaultPageBackgroundColor = '#1e1f22';
  ui.format!.immediateRefresh();
  find('background').click();
  // The dark default belongs to this window. Stored in the diagram, it would show up for people
  // with a light one too.
  expect(graph.background).toBe('#ffffff');
});

test('a colour scheme of dark shapes leaves texts readable on the page, and new lines on other pages', () => {
  const { addVertex, graph, find, ui } = openPanel();
  // `text` and `rows` have no fill and lie on the page, so their labels must be readable against
  // the page. `inShape` has no fill either but sits in a filled shape, whose colour decides for
  // it.
  const [shape, text, rows] = [addVertex(), addVertex('text;fillColor=none;', 200), addVertex('fillColor=none;', 400)];
  const icon = addVertex('fillColor=#ff0000;strokeColor=none;verticalLabelPosition=bottom;', 600);
  const inShape = graph.insertVertex(shape, null, 'in the shape', 0, 0, 20, 20, 'fillColor=none;');
  graph.clearSelection();
  const [dark, light] = ['#182e3e', '#ffffff'];
  Editor.styles = [
    {},
    {
      vertexStyle: { fillColor: dark, fontColor: light },
      edgeStyle: { strokeColor: light, fontColor: light },
      graph: { background: dark },
    },
    { vertexStyle: { fillColor: dark, fontColor: light }, edgeStyle: { strokeColor: dark } },
  ];
  ui.format!.chosenTabs.diagram = 'style';
  ui.format!.immediateRefresh();
  const getColors = (): string[] => [shape, inShape, text, rows].map(cell => graph.getCellStyle(cell).fontColor);
  const usual = getColors()[2];
  find('style 2').click();
  // This scheme leaves the page as it is, so light labels suit the dark shape and what is in it,
  // while those on the page keep their usual colour.
  expect(getColors()).toEqual([light, light, usual, usual]);
  expect(graph.getCellStyle(icon).fillColor).toBe(dark);
  find('style 1').click();
  // Now the page is dark too, and light suits all four.
  expect(getColors()).toEqual([light, light, light, light]);

  expect(graph.getNewEdgeStyle().strokeColor).toBe(light);
  graph.background = null;
  // Light lines were meant for the dark page. With the background gone, new ones fall back to the
  // stylesheet instead of being drawn light on a light page.
  expect(graph.getNewEdgeStyle().strokeColor).toBeUndefined();
});

describe('labels that were formatted while typing', () => {
  const loud = '<font style="font-size: 20px" color="#ff0000" face="Georgia"><b>Loud</b></font>';

  test('are shown as they look, and what is chosen for the shape counts for all of the text', () => {
    const { addVertex, graph, find, show, type, ui } = openPanel();
    const cell = addVertex('html=1;');
    graph.model.setValue(cell, loud);
    show('text', cell);
    const color = ui.format!.container.querySelector<HTMLElement>('button[aria-label="fontColor"]')!.title;
    const isBold = (): boolean => find('bold (Ctrl+B)').ariaPressed === 'true';
    expect([find('fontSize').value, find('fontFamily').textContent, color, isBold()]).toEqual([
      '20 pt',
      'Georgia',
      '#ff0000',
      true,
    ]);
    type('fontSize', '12');
    find('bold (Ctrl+B)').click();
    show('text', cell);
    // The size and the bold type leave the label, as they would override the cell. Colour and font
    // weren't touched in the panel and stay in the markup.
    expect([find('fontSize').value, isBold(), cell.value]).toEqual([
      '12 pt',
      false,
      '<font color="#ff0000" face="Georgia"><span>Loud</span></font>',
    ]);
  });

  test('show a dash where their parts differ, which the usual value replaces as well', () => {
    const { addVertex, graph, find, show, type } = openPanel();
    const cell = addVertex('html=1;');
    graph.model.setValue(cell, `quiet ${loud}`);
    show('text', cell);
    // Size and font have a way to show a difference. The bold button counts as pressed only when
    // all of the text is bold.
    expect([find('fontSize').className, find('fontFamily').textContent, find('bold (Ctrl+B)').ariaPressed]).toEqual([
      expect.stringContaining('geMixed'),
      '—',
      'false',
    ]);
    type('fontSize', '12');
    // The typed size must clear the 20px from the label even if the cell looks as though it had
    // that size already.
    expect([cell.value, find('fontSize').value]).toEqual([expect.not.stringContaining('20px'), '12 pt']);
  });

  test('are those of the cells where a table is selected', () => {
    const { graph, find, show, type } = openPanel();
    const table = graph.addCell(graph.createTable(2, 2));
    const cells = table.children!.flatMap(row => row.children!);
    // The size is set on the cells and not on the table, so the panel can find the 20 only by
    // looking into the table.
    graph.setCellStyles('fontSize', 20, cells);
    show('text', table);
    expect(find('fontSize').value).toBe('20 pt');
    find('bold (Ctrl+B)').click();
    type('fontSize', '12');
    const { fontStyle, fontSize } = graph.getCommonStyle(cells);
    expect([fontStyle, fontSize]).toEqual([1, 12]);
    graph.setCellStyles('fontSize', 9, [cells[0]]);
    show('text', table);
    expect(find('fontSize').className).toContain('geMixed');
  });

  test('pass their look on, and take that of others but for single words', () => {
    const { addVertex, graph, ui } = openPanel();
    const [source, plain, accented] = [0, 200, 400].map(x => addVertex('html=1;', x));
    graph.model.setValue(source, loud);
    graph.model.setValue(accented, 'one <b>word</b>');
    const run = (name: string, ...cells: qzCell[]): void => {
      graph.setSelectionCells(cells);
      ui.actions.get(name)!.funct();
    };
    const getFont = (cell: qzCell): unknown[] => {
      const { fontSize, fontStyle, fontColor, fontFamily } = graph.getCellStyle(cell, false);
      return [fontSize, fontStyle, fontColor, fontFamily];
    };
    run('copyStyle', source);
    run('pasteStyle', plain);
    // The formatting covers the whole label of the source, so it is copied as if it were cell
    // style: size 20, bold as font style 1, red and Georgia.
    expect(getFont(plain)).toEqual([20, 1, '#ff0000', 'Georgia']);
    graph.setCellStyles('fontSize', 9, [accented]);
    run('copyStyle', accented);
    run('pasteStyle', source);
    // Pasting onto a label that is formatted as a whole strips that formatting, or the pasted 9
    // would have no visible effect.
    expect([getFont(source)[0], source.value]).toEqual([9, expect.not.stringMatching(/20px|<b>/)]);
    run('copyStyle', source);
    run('pasteStyle', accented);
    // A single bold word is an accent within the text and not its look, so it outlasts the paste.
    expect(accented.value).toBe('one <b>word</b>');
  });
});
