/*
 * Types, pastes and clicks its way through label editing in a browser page and checks what is left
 * in cell values, styles, sizes and undo steps. Most tests insert a cell, open the editor on it,
 * change the editing element directly or by clipboard events and commands, and then close it with
 * "stopEditing(false)", after which the model holds the result. The graph and the count of edits
 * are shared by the helpers and the tests. A new graph is opened before each test, but the count
 * is not reset there, so a test that checks it starts it from zero after its own preparations.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';
import { listText } from './listText';
import { cleanPastedText } from './pastedText';
import { getNextSize, sizeText } from './sizeText';

/**
 * Replaced before each test, so cells of one test never meet those of another. The helpers read it
 * when they are called, not when they are defined.
 */
let graph: Graph;
/**
 * Has no value until "insert" or a test sets it to 0. Counting up from there gives NaN, so a test
 * that only calls "insertVertex" must reset it before it compares.
 */
let edits: number;

// Each undo event of the model counts as one step that a user could take back. An expected 1
// therefore means that a new text and all that followed from it, such as a new height, came in a
// single transaction.
beforeEach(() => {
  graph = openGraph(600, 400);
  graph.model.addListener(qzEvent.UNDO, () => edits++);
});

/**
 * Every cell from here is 120 wide and 60 high at 100, 100, and several expectations below rest on
 * these numbers. Inserting is an edit itself, so the count goes back to 0 afterwards and holds
 * only what the test does.
 */
const insert = (value: any, style: string): qzCell => {
  const cell = graph.insertVertex(null, null, value, 100, 100, 120, 60, style);
  edits = 0;
  return cell;
};

/**
 * Opens the editor and tries again until its element is in the page, because a selection or a
 * computed style needs an element that is connected. The result is the live editing element:
 * changing its content stands for typing.
 */
const edit = async (cell: qzCell): Promise<HTMLElement> => {
  graph.cellEditor.startEditing(cell);
  await vi.waitFor(() => expect(graph.cellEditor.textarea?.isConnected).toBe(true));
  return graph.cellEditor.textarea!;
};

/**
 * Selects what is inside the node, not the node itself, so the tags around the text must be found
 * by the code under test.
 */
const select = (node: Node): void => window.getSelection()!.selectAllChildren(node);

// Each row has a style, what is typed and what the cell should hold. The handler of the broken
// picture goes, the second of two breaks at the end becomes a line of its own, "nl2Br=0" drops the
// line feeds between paragraphs, and without "html=1" only the text is left.
test.each([
  ['html=1', 'a<br>b<img src="x" onerror="hit=1">', 'a<br/>b<img src="x">'],
  ['html=1', 'a<div><br></div>x<br><br>', 'a<div><br></div>x<div><br/></div>'],
  ['html=1;nl2Br=0', '<p>a\n</p>\r\n<p>b</p>', '<p>a</p><p>b</p>'],
  ['', '<b>a</b>', 'a'],
])('a label of "%s" is stored as it was typed and without what could run: %s', async (style, typed, stored) => {
  const cell = insert('', style);
  const element = await edit(cell);
  // Only the row with the empty style expects an editor without this class, as its label is no
  // markup.
  expect(element.classList.contains('geContentEditable')).toBe(style !== '');
  element.innerHTML = typed;
  graph.stopEditing(false);
  // Brings the break before "b" to one spelling, so that both ways of writing it pass. Breaks
  // before anything else are compared as they are, which the second row needs.
  expect(String(cell.value).replace(/<br>(?=b)/, '<br/>')).toBe(stored);
  // Closing the editor leaves the edited cell selected.
  expect(graph.getSelectionCells()).toEqual([cell]);
});

test('lines with larger words are as high while editing as in the label', async () => {
  const cell = insert('a<br><span style="font-size: 40px">b</span><br>c', 'html=1');
  // A range around the contents measures the lines alone, so the size of the box that holds them
  // plays no part.
  const getHeight = (element: Element): number => {
    const lines = document.createRange();
    lines.selectNodeContents(element);
    return lines.getBoundingClientRect().height;
  };
  // Taken before the editor opens, while the label is what the graph shows. The middle line is 40
  // pixels large, so a line height that is fixed for the whole label would give another sum.
  const height = getHeight(graph.view.getState(cell)!.text!.getContentNode()!);
  expect(getHeight(await edit(cell))).toBeCloseTo(height);
});

// The last column tells whether four lines may stretch a cell that is 30 high. Rows of a stack,
// classes in one piece and frameless texts grow; a name below its icon and a shape that cuts off
// its text do not.
test.each([
  ['a row of a list', 'childLayout=stackLayout;horizontalStack=0;resizeParent=1', 'overflow=hidden', true],
  ['a row that hides nothing', 'childLayout=stackLayout;horizontalStack=0;resizeParent=1', '', true],
  ['a name below an icon', 'childLayout=stackLayout;horizontalStack=0', 'verticalLabelPosition=bottom', false],
  ['a class in one piece', '', 'overflow=fill;whiteSpace=wrap', true],
  ['a text without a frame', '', 'text;overflow=hidden;whiteSpace=wrap', true],
  ['a shape that hides the end of its text', '', 'overflow=hidden', false],
])('lines typed into %s: %s %s; make it higher: %s', async (_name, containerStyle, style, isHigher) => {
  // With an empty container style this is an ordinary shape, so the cell in it has no layout that
  // could change its height.
  const container = graph.insertVertex(null, null, '', 100, 100, 120, 30, `${containerStyle};html=1`);
  const cell = graph.insertVertex(container, null, 'a', 0, 0, 120, 30, `${style};html=1`);
  // Both cells were inserted without the helper, so the count has to be reset here.
  edits = 0;
  (await edit(cell)).innerHTML = 'a<br>b<br>c<br>d';
  graph.stopEditing(false);
  // With 12 pixels and a line height of 1.2, four lines take 57.6, which is above 50, while the
  // unchanged 30 is well below. The count is 1 in all rows: the growth belongs to the same step as
  // the text.
  expect([cell.geometry!.height > 50, edits]).toEqual([isHigher, 1]);
  // The cell is the only row and the container has no title, so their heights must agree whether
  // the row has grown or not.
  if (containerStyle) expect(container.geometry!.height).toBe(cell.geometry!.height);
});

// The second column is the same colour as the browser computes it: d9, e7 and fb are 217, 231 and
// 251. A class without a fill gives white, since a transparent editor would let the next row show
// through.
test.each([
  ['#d9e7fb', 'rgb(217, 231, 251)'],
  ['none', 'rgb(255, 255, 255)'],
])('a row that is too long while it is typed covers the next one, in a class filled with %s', async (fill, color) => {
  const style = `swimlane;startSize=20;childLayout=stackLayout;horizontalStack=0;swimlaneFillColor=${fill}`;
  const shape = graph.insertVertex(null, null, 'Order', 100, 100, 120, 80, style);
  // The row has no fill of its own, so the colour of the editor can only come from the class
  // around it or from the fallback.
  const row = graph.insertVertex(shape, null, 'a', 0, 0, 120, 20, 'overflow=hidden;fillColor=none;html=1');
  expect(getComputedStyle(await edit(row)).backgroundColor).toBe(color);
});

test('a line that wraps only because of the room beside it makes its row higher, too', async () => {
  const list = graph.insertVertex(null, null, '', 100, 100, 120, 20, 'childLayout=stackLayout;horizontalStack=0');
  // The two spacings take 60 of the 120, so the text has to wrap although it would fit into the
  // full width. A measurement that forgets the spacing would find one line and leave the row at
  // 20.
  const style = 'overflow=hidden;whiteSpace=wrap;html=1;spacingLeft=30;spacingRight=30';
  const row = graph.insertVertex(list, null, 'a', 0, 0, 120, 20, style);
  (await edit(row)).textContent = 'total: Money';
  graph.stopEditing(false);
  expect(row.geometry!.height).toBeGreaterThan(30);
});

test('lines have the room above and below them that the style asks for', async () => {
  const list = graph.insertVertex(null, null, '', 100, 100, 120, 70, 'childLayout=stackLayout;horizontalStack=0');
  const card = graph.insertVertex(list, null, 'a', 0, 0, 120, 70, 'overflow=hidden;spacing=10;html=1');
  // Five lines come first, as they need more than the 70 that the card has: 5 * 12 * 1.2 + 20 =
  // 92. The single line after them checks that the card keeps its room when it may shrink, with at
  // least 34.4.
  for (const lines of [5, 1]) {
    (await edit(card)).innerHTML = Array(lines).fill('a').join('<br>');
    graph.stopEditing(false);
    // The 20 are the spacing of 10 above and again below the lines.
    expect(card.geometry!.height).toBeGreaterThanOrEqual(lines * 12 * 1.2 + 20);
  }
});

test('rows of a class follow the lines that a font and a width make of their text', () => {
  const style = 'swimlane;startSize=26;childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0';
  // The 78 are a title of 26 and two rows of 26, so the class starts without any spare height.
  const shape = graph.insertVertex(null, null, 'Order', 100, 100, 160, 78, style);
  const rowStyle = 'overflow=hidden;whiteSpace=wrap;html=1';
  const [short, long] = ['id', 'email: EmailAddress'].map(text =>
    graph.insertVertex(shape, null, text, 0, 0, 160, 26, rowStyle),
  );
  const getHeights = (): number[] => [short, long].map(row => row.geometry!.height);
  // Only the width changes; position and height are handed over as they are at that moment, so a
  // height that the rows have caused is kept.
  const resize = (width: number): void => {
    const { x, y, height } = shape.geometry!;
    graph.resizeCell(shape, new qzRectangle(x, y, width, height), false);
  };
  edits = 0;
  // Only the long text needs a second line at 18. The short one must stay at 26, so rows are
  // measured one by one and not set to a common height.
  graph.setCellStyles('fontSize', 18, [short, long]);
  expect([getHeights()[0], getHeights()[1] > 50]).toEqual([26, true]);
  graph.setCellStyles('fontSize', 12, [short, long]);
  expect(getHeights()).toEqual([26, 26]);
  resize(90);
  // The 52 are the title and the short row, 26 each, so the class is exactly as high as its parts.
  expect([getHeights()[0], getHeights()[1] > 35, shape.geometry!.height]).toEqual([26, true, 52 + getHeights()[1]]);
  resize(160);
  // Two changes of the font and two of the width make four steps. The heights that follow must not
  // add steps of their own.
  expect([...getHeights(), edits]).toEqual([26, 26, 4]);
});

test('rows that come in a list keep their height when it makes them wider', () => {
  const list = insert('', 'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=0');
  graph.insertVertex(list, null, 'Two words', 0, 0, 120, 30, 'text;html=1;whiteSpace=wrap;overflow=hidden');
  // The copy gets a row narrower than its list, in which the two words would need more lines.
  // Importing it widens the row to 120 again, and this correction must not count as a reason to
  // measure the height anew.
  const [copy] = graph.cloneCells([list]);
  copy.children![0].geometry!.width = 50;
  const [added] = graph.importCells([copy], 0, 0, null);
  expect(added.children![0].geometry).toMatchObject({ width: 120, height: 30 });
});

test('the line between the fields and the methods of a class stays as low with a larger font', () => {
  const style = 'swimlane;childLayout=stackLayout;horizontalStack=0;resizeParent=1;resizeParentMax=0';
  const entity = graph.insertVertex(null, null, 'A', 0, 0, 100, 34, style);
  const line = graph.insertVertex(entity, null, '', 0, 26, 100, 8, 'line;labelPosition=right');
  // One line of text at 18 would take 21.6, far more than the 8 of this row. It has no text, so
  // the new font gives it no reason to grow.
  graph.setCellStyles('fontSize', 18, [entity, line]);
  expect(line.geometry!.height).toBe(8);
});

// The numbers are the distances between the upper side of the cell and its text. Taking away the
// spacing is not enough to reach 0, as the second row shows: only together with the "text" style
// does the label start at the very top.
test.each([
  ['keep away from the upper side', 'text;', 7],
  ['of rows without spacing do so, too', 'spacing=0;', 5],
  ['of imported drawings stand where their cells are', 'text;spacing=0;', 0],
])('texts %s', (_name, style, distance) => {
  const state = graph.view.getState(insert('a', `${style}html=1;verticalAlign=top;`))!;
  // The difference leaves out where the cell stands in the graph.
  expect(state.text!.boundingBox!.y - state.y).toBe(distance);
});

test('the box of a participant is as high as its name needs', async () => {
  const cell = insert('Shop', 'shape=umlLifeline;whiteSpace=wrap;html=1');
  (await edit(cell)).textContent = 'Processing of orders and returns by customers';
  graph.stopEditing(false);
  // The height of the box is kept in the style and not in the geometry. A missing value would
  // become NaN, which is not above 45, so the check fails then, too.
  expect([Number(graph.getCellStyle(cell)['size']) > 45, edits]).toEqual([true, 1]);
});

// The shapes keep the width of their tab under different keys, which the second column names. All
// three start at 50.
test.each([
  ['shape=umlFrame;whiteSpace=wrap;html=1;width=50', 'width'],
  ['shape=folder;html=1;tabWidth=50;tabPosition=left;boundedLbl=1;labelInHeader=1', 'tabWidth'],
  ['shape=qzgraph.sysml.compState;align=left;spacingLeft=18;html=1;tabWidth=50', 'tabWidth'],
])('the tab of a frame, package or state is as wide as its name needs: %s', async (style, key) => {
  const cell = insert('sd', style);
  // Edits the name as a user would and gives the width that the style holds afterwards.
  const rename = async (name: string): Promise<number> => {
    (await edit(cell)).textContent = name;
    graph.stopEditing(false);
    return Number(graph.getCellStyle(cell)[key]);
  };
  // A name that fits leaves the tab at the width it was given.
  expect(await rename('loop')).toBe(50);
  const grown = await rename('loop [1, 60]');
  expect(grown).toBeGreaterThan(70);
  // The cell is 120 wide, and the tab stops there however long the name is.
  expect(await rename('loop [while the sensor of the boiler answers]')).toBe(120);
  // The longer name in between leaves no trace: the same name gives the same width, whether the
  // tab grows or shrinks to it.
  expect(await rename('loop [1, 60]')).toBe(grown);
});

test('rows of a table follow the lines in their cells, whatever changes these', async () => {
  const table = graph.addCell(graph.createTable(2, 2, 60, 30));
  // The height of the table comes after those of the rows, so one comparison also shows whether
  // the table has followed them.
  const getHeights = (): number[] => [...table.children!.map(row => row.geometry!.height), table.geometry!.height];
  const [cell, beside] = table.children![0].children!;
  (await edit(beside)).innerHTML = 'a<br>b<br>c<br>d';
  graph.stopEditing(false);
  const [grown, other, all] = getHeights();
  expect([grown > 50, other, all]).toEqual([true, 30, grown + 30]);

  // The two cells of the row get their texts in different ways, and both must lead to a new
  // height. The three short words fit into a column of 60, so the row is back at 30.
  graph.cellLabelChanged(cell, 'ab ab ab');
  graph.labelChanged(beside, 'a');
  expect(getHeights()).toEqual([30, 30, 60]);
  // The number is a difference: the column goes from 60 to 30, where the words wrap, and the same
  // amount added again restores both widths and heights.
  graph.setTableColumnWidth(cell, -30);
  expect(getHeights()[0]).toBeGreaterThan(40);
  graph.setTableColumnWidth(cell, 30);
  expect(getHeights()).toEqual([30, 30, 60]);
});

test('a word that is longer than its column or its class makes these wider, with the sign before it', () => {
  const table = graph.addCell(graph.createTable(2, 2, 60, 30));
  const [cell, beside] = table.children![0].children!;
  // Short words can wrap, so the table keeps its 120, two columns of 60.
  graph.labelChanged(cell, 'a few short words');
  expect(table.geometry!.width).toBe(120);
  graph.labelChanged(cell, 'Responsibility');
  // Only the column with the long word grows, by 20, and the table with it: 80 + 60 = 140.
  expect([cell.geometry!.width, beside.geometry!.width, table.geometry!.width]).toEqual([80, 60, 140]);
  // This has 220 characters without a blank. Such a text leaves the table at 140 instead of
  // stretching it without end.
  graph.labelChanged(cell, `https://example.com/${'0123456789'.repeat(20)}`);
  expect(table.geometry!.width).toBe(140);
  graph.labelChanged(cell, 'Responsibility');

  const list = graph.insertVertex(
    null,
    null,
    'list',
    0,
    200,
    160,
    56,
    'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=26;',
  );
  // The row is as wide as its list, and its 30 together with the title of 26 fill the 56 of the
  // list.
  const row = graph.insertVertex(list, null, '', 0, 26, 160, 30, 'whiteSpace=wrap;html=1;overflow=hidden;');
  graph.labelChanged(row, '+ findCustomerByEmailAddress(email: String)');
  const { width } = list.geometry!;
  expect(width).toBeGreaterThan(200);
  expect([row.geometry!.width, row.geometry!.height < 45]).toEqual([width, true]);

  const inOnePiece = graph.insertVertex(null, null, '', 0, 300, 160, 60, 'overflow=fill;whiteSpace=wrap;html=1;');
  // Stands 20 to the right of the other shape, which ends at 160, so it is in the way as soon as
  // that one is wider than 180.
  const neighbour = graph.insertVertex(null, null, '', 180, 300, 100, 60);
  graph.labelChanged(inOnePiece, '<p>Class</p><hr><p>+ findCustomerByEmailAddress(email: String)</p>');
  expect(inOnePiece.geometry!.width).toBeGreaterThan(180);
  // The widened shape starts at 0, so its width is also its right edge. The neighbour must have
  // moved beyond it.
  expect(neighbour.geometry!.x).toBeGreaterThan(inOnePiece.geometry!.width);
  graph.labelChanged(inOnePiece, '<p>Class</p>');
  expect(inOnePiece.geometry!.width).toBe(160);
});

test('a column or a class that a word has widened gets its width back with the last long word, unless it has been resized', () => {
  const table = graph.addCell(graph.createTable(2, 2, 60, 30));
  // The first cells of both rows, which share one column: its width depends on the longer of their
  // texts.
  const [first, second] = table.children!.map(row => row.getChildAt(0)!);
  const list = insert('Class', 'swimlane;childLayout=stackLayout;horizontalStack=0;startSize=26;');
  const style = 'whiteSpace=wrap;html=1;overflow=hidden;';
  const longWord = 'ResponsibilitiesOfDepartments';
  const fields = [0, 1].map(i => graph.insertVertex(list, null, '', 0, 26 + 30 * i, list.geometry!.width, 30, style));
  // The same steps run for a column and for a class. Each entry has the cell that is edited, one
  // that shares its width, the whole whose width is read, and a way for the user to widen it by
  // hand.
  for (const [cell, other, whole, widen] of [
    [first, second, table, () => graph.setTableColumnWidth(first, 50, true)],
    [fields[0], fields[1], list, () => graph.resizeCell(list, Object.assign(list.geometry!.clone(), { width: 400 }))],
  ] as const) {
    // Has to be read before the first long word, as it is the width that must come back later.
    const { width } = whole.geometry!;
    // The texts go to the two cells in order, and a single one changes only the first. The result
    // is the width of the whole after the last change.
    const write = (...texts: string[]): number => {
      for (const [i, text] of texts.entries()) graph.labelChanged([cell, other][i], text);
      return whole.geometry!.width;
    };
    // Both cells now have a long word, and the longer one decides the width.
    const wide = write(longWord, 'ResponsibilitiesOfUsers');
    // With one text short, the other long word still needs some of the room, so the width lies
    // between the widest and the first one. Only when both are short is the first width back.
    expect(write('short')).toBeLessThan(wide);
    expect(write('short')).toBeGreaterThan(width);
    expect(write('short', 'short')).toBe(width);
    // Now the user widens the whole while a long word is in it. That width is a choice and
    // replaces the remembered one, so removing the word must not take it back.
    write(longWord);
    widen();
    const chosen = whole.geometry!.width;
    expect(write('short')).toBe(chosen);
  }
});

test('a row whose texts have fewer lines again is as high as the others', () => {
  const table = graph.addCell(graph.createTable(3, 2, 60, 40));
  const getHeights = (): number[] => table.children!.map(row => row.geometry!.height);
  const [first, second] = table.children!.map(row => row.getChildAt(0)!);
  // Nine short words need several lines in a column of 60, so the first two rows outgrow their 40.
  // The third has no text and serves as the measure for the others.
  for (const cell of [first, second]) graph.labelChanged(cell, 'ab ab ab ab ab ab ab ab ab');
  expect(getHeights().map(height => height > 45)).toEqual([true, true, false]);
  graph.setTableColumnWidth(first, 300, true);
  expect(getHeights()).toEqual([40, 40, 40]);
});

test('rows that were as high as the others stay so when their texts have fewer lines', () => {
  const table = graph.addCell(graph.createTable(4, 2, 60, 40));
  const getHeights = (): number[] => table.children!.map(row => row.geometry!.height);
  const [, second, third] = table.children!.map(row => row.getChildAt(1)!);
  // Even on two lines, these words need only 28.8 of the 40, so the rows do not grow in the first
  // place.
  for (const cell of [second, third]) graph.labelChanged(cell, 'valid address');
  expect(getHeights()).toEqual([40, 40, 40, 40]);
  graph.setTableColumnWidth(second, 200, true);
  // Fewer lines are no reason to go below the height that the rows share, even if the text needs
  // less.
  expect(getHeights()).toEqual([40, 40, 40, 40]);
});

test('what is nothing but its text goes with the text, in one step', async () => {
  const text = insert('a', 'text;html=1');
  const shape = insert('a', 'html=1');
  for (const cell of [text, shape]) {
    // Both cells were inserted before the loop, so without this the edit of the first would be
    // counted for the second.
    edits = 0;
    (await edit(cell)).replaceChildren();
    graph.stopEditing(false);
    // The bare text is gone and the shape is still there. Emptying the label and removing the cell
    // are one step, so a single undo brings both back.
    expect([graph.model.contains(cell), edits]).toEqual([cell === shape, 1]);
  }
  expect(shape.value).toBe('');
});

test('the source of a label can be changed, and looking at it changes nothing', async () => {
  const cell = insert('<b>a</b>\nc', 'html=1');
  const { cellEditor } = graph;
  const element = await edit(cell);
  cellEditor.toggleViewMode();
  // The source shows the line feed of the value as a break, as the label does. This rewriting must
  // not reach the cell when nothing was changed.
  expect(element.textContent).toBe('<b>a</b><br>c');
  // The editor stays nearly as wide as the cell of 120 while it shows the source.
  expect(Number.parseInt(element.style.width, 10)).toBe(116);
  graph.stopEditing(false);
  // The value still has its line feed and nothing was counted, although the editor held another
  // spelling.
  expect([cell.value, edits]).toEqual(['<b>a</b>\nc', 0]);

  const changed = await edit(cell);
  cellEditor.toggleViewMode();
  // In this view the text of the element is the source itself, so it is set as text. Going back
  // turns it into elements, where the line feed has become a break and the script is gone.
  changed.textContent = '<i>b</i>\n<script>hit=1</script>d';
  cellEditor.toggleViewMode();
  expect(changed.querySelector('i')!.textContent).toBe('b');
  graph.stopEditing(false);
  expect(cell.value).toMatch(/^<i>b<\/i><br\/?>d$/);
});

test('alignment reaches the selected paragraphs, or the whole label', async () => {
  const cell = insert('<div>one</div><div style="text-align: right">two</div>', 'html=1');
  const element = await edit(cell);
  const [first, second] = element.children as unknown as HTMLElement[];
  select(first);
  // With a paragraph selected, only that one is aligned. The alignment of the label stays null, so
  // nothing about it would be stored.
  graph.cellEditor.alignText('left');
  expect([first.style.textAlign, second.style.textAlign, graph.cellEditor.align]).toEqual(['left', 'right', null]);
  // With the shift key the whole label is meant. The paragraph loses the alignment it had itself,
  // as this would otherwise win over that of the label.
  graph.cellEditor.alignText('center', { shiftKey: true });
  expect([second.style.textAlign, graph.cellEditor.align]).toEqual(['', 'center']);
  graph.stopEditing(false);
  expect(cell.style).toContain('align=center');
});

// A word takes along the bold around it, though only the inner element is selected. All items of a
// list stay a list, but the text of a single one comes without it.
test.each([
  ['a<b>b<i>c</i></b>', 'i', '<b><i>c</i></b>'],
  ['<ul><li>a</li><li>b</li></ul>', 'ul', '<ul><li>a</li><li>b</li></ul>'],
  ['<ul><li>a</li><li>b</li></ul>', 'li', 'a'],
])('text is copied and dragged with its own formats only: %s', async (label, selected, expected) => {
  const element = await edit(insert(label, 'html=1'));
  select(element.querySelector(selected)!);
  // The browser does nothing by itself for events made by a script, so whatever these two hold
  // afterwards was put there by the editor. Both ways out must give the same markup.
  const data = new DataTransfer();
  const dragged = new DataTransfer();
  element.dispatchEvent(new ClipboardEvent('copy', { clipboardData: data, cancelable: true, bubbles: true }));
  element.dispatchEvent(new DragEvent('dragstart', { dataTransfer: dragged, bubbles: true }));
  expect([data, dragged].map(transfer => transfer.getData('text/html'))).toEqual([expected, expected]);
  element.dispatchEvent(new ClipboardEvent('cut', { clipboardData: data, cancelable: true, bubbles: true }));
  // For the same reason, the text can only have been removed by the editor.
  expect(element.textContent).not.toContain(data.getData('text/plain').trim());
});

test('copied shapes are pasted into a text as their texts', async () => {
  const element = await edit(insert('', 'html=1'));
  // The attributes are escaped for XML, so a label with tags arrives as one value and not as
  // elements of the file.
  const cell = (content: string): string => `<qzCell vertex="1" ${content}/>`;
  // The three shapes differ in how their labels are read: as markup, not at all because it is
  // empty, and as plain text, in which the "<" is a character.
  const shapes = `${cell('value="&lt;b&gt;one&lt;/b&gt;" style="html=1;"')}${cell('value=""')}<object label="a&lt;b"/>`;
  const data = new DataTransfer();
  data.setData('text/plain', encodeURIComponent(`<qzGraphModel><root>${shapes}</root></qzGraphModel>`));
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  // The empty label leaves no line. A line feed between the texts is optional, as a break does not
  // show in the text of an element.
  expect(element.textContent).toMatch(/^one\n?a<b$/);
});

test('a board of another program is pasted into a text as its texts', async () => {
  const element = await edit(insert('', 'html=1'));
  // A property that is undefined is left out of JSON, so the second object has no text at all.
  // Together with the null in front, this checks that such entries are passed over.
  const objects = ['<p>one</p>', undefined, 'two'].map(text => ({ widgetData: { json: { text } } }));
  const data = new DataTransfer();
  data.setData('text/html', '<span data-board="x"></span>');
  data.setData('text/plain', JSON.stringify({ isProtected: false, data: { objects: [null, ...objects] } }));
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  expect(element.textContent).toMatch(/^one\n?two$/);
});

test('a whole book is refused by a label, which would keep the window busy for minutes', async () => {
  const element = await edit(insert('', 'html=1'));
  const refused = vi.fn();
  graph.addListener('textRefused', refused);
  const data = new DataTransfer();
  // A million characters, which must be refused before the browser starts to lay them out.
  data.setData('text/plain', 'word '.repeat(200_000));
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  // The label stays empty and the refusal is announced once, so that something can be shown to the
  // user.
  expect([element.textContent, refused.mock.calls.length]).toEqual(['', 1]);
});

test('text from a web page takes the font of the label, but single words keep their own', async () => {
  const element = await edit(insert('', 'html=1'));
  const data = new DataTransfer();
  // The last property is the sign that "removePageLook" goes by: the paragraph has it and loses
  // its font, size and colour, while the word without it keeps its 9 pixels.
  const look = 'color: rgb(9, 9, 9); font-family: Georgia; font-size: 16px; -webkit-text-stroke-width: 0px;';
  data.setData('text/html', `<p style="${look}">a <i style="font-size: 9px">b</i></p>`);
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  expect(element.innerHTML).toContain('9px');
  expect(element.innerHTML).not.toMatch(/Georgia|16px|rgb/);
});

// A single line joins the one it comes into although two elements wrap it. With two lines, the
// text of one block is no longer the whole text, and the second line must stay a line.
test.each([
  ['one line', '<div>b</div>', 'ab'],
  ['several lines', '<div>b</div><div>c</div>', 'ab\nc'],
])('code from an editor goes on with the line that it is pasted into: %s', async (_name, lines, expected) => {
  const element = await edit(insert('a', 'html=1'));
  // The caret has to be in a text that is not blank, since only then is there a line to go on
  // with.
  getSelection()!.collapse(element.firstChild, 1);
  const data = new DataTransfer();
  data.setData('text/html', `<div style="color: red; white-space: pre">${lines}</div>`);
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  // The text of a selection has line feeds where lines break on the page, so the check does not
  // depend on which elements make the lines.
  select(element);
  expect(String(getSelection()).trim()).toBe(expected);
});

test('a blank line below a pasted list stays', async () => {
  const element = await edit(insert('a<br><br>b', 'html=1'));
  // The caret is at the end of the first line. Of the two breaks after it, one belonged to that
  // line and goes with the list, and the other is the blank line that has to stay.
  getSelection()!.collapse(element.firstChild, 1);
  const data = new DataTransfer();
  data.setData('text/html', '<ul><li>x</li><li>y</li></ul>');
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  expect(element.innerHTML).toMatch(/<\/ul><br>b$/);
});

test('pasted markup is cleaned and can be undone while typing', async () => {
  const element = await edit(insert('', 'html=1'));
  const data = new DataTransfer();
  // One colour comes from the sheet and another from the element itself, so both ways have to be
  // covered for the check below to pass.
  const sheet = '<style>b {color: #fff; background: #00f}</style>';
  data.setData(
    'text/html',
    `${sheet}<p class="p1">a</p><p class="p1"><b onclick="hit=1" style="color: #000">b</b></p>`,
  );
  element.dispatchEvent(new ClipboardEvent('paste', { clipboardData: data, cancelable: true, bubbles: true }));
  // Paragraphs of this class are mere lines, so a break stands between them in place of two
  // blocks.
  expect(element.innerHTML).toMatch(/^a<br><b[^>]*>b<\/b>$/);
  expect(element.innerHTML).not.toMatch(/onclick|color|background/);
  // The browser can only take back what went in through its own editing commands. Content that is
  // written into the element directly would stay.
  document.execCommand('undo');
  expect(element.textContent).toBe('');

  element.textContent = 'xyz';
  select(element);
  // This way in has no clipboard event, but the markup has to lose its handler here as well.
  graph.pasteHtmlAtCaret('1<i onclick="hit=1">2</i>');
  expect(element.innerHTML).toBe('1<i>2</i>');
});

test('links, pictures and tabs go where the text is selected', async () => {
  const element = await edit(insert('some text', 'html=1'));
  select(element);
  // The blanks around the address must not become part of it.
  graph.insertLink(' https://a.b ');
  expect(element.querySelector('a')!.getAttribute('href')).toBe('https://a.b');
  expect(graph.getSelectedEditingElement()!.nodeName).toBe('A');
  // An empty address takes the link away, and one that would run a script makes none. So the text
  // is bare again after both calls.
  graph.insertLink('');
  graph.insertLink('javascript:hit=1');
  expect(element.innerHTML).toBe('some text');
  window.getSelection()!.collapseToEnd();
  graph.cellEditor.insertTab();
  // A real key shows where the caret is: the letter must land behind the tab, not before it.
  await userEvent.keyboard('x');
  expect(element.textContent).toMatch(/^some text\tx$/);
  graph.insertImage('data:image/gif;base64,R0lGODlhAQABAAAAACw=', 30, 20);
  expect(element.querySelector('img')!.getAttribute('width')).toBe('30');
});

test('the font of a selection is that of its first letter', async () => {
  const element = await edit(insert('<div>a<b>b</b></div><div><i>c</i></div>', 'html=1'));
  const [a, b] = [element.querySelector('div')!.firstChild!, element.querySelector('b')!];
  const end = element.querySelector('i')!.firstChild!;
  // Starting at 0, the first selected letter is "a", which is in the paragraph. Starting at 1, the
  // selection touches that text only at its end, so the first letter is the bold one.
  const found = [0, 1].map(start => {
    window.getSelection()!.setBaseAndExtent(a, start, end, 1);
    return graph.getSelectedFontElement();
  });
  expect(found).toEqual([a.parentElement, b]);
});

const sized = (text: string): string => `<font style="font-size: 30px;">${text}</font>`;

// The size has to sit inside paragraphs, items and headings and not around them. In the last row
// the old size is replaced, so no element is left inside another.
test.each([
  ['a word in a paragraph', '<p>a <i>b</i></p>', `<p>a <i>${sized('b')}</i></p>`],
  [
    'a whole line, as a triple click selects it',
    '<ul><li>a</li><li>b</li></ul>',
    `<ul><li>${sized('a')}</li><li>b</li></ul>`,
  ],
  ['all of several lines', '<p>a</p><h1>b</h1>', `<p>${sized('a')}</p><h1>${sized('b')}</h1>`],
  ['text of a size that the command has too', '<font style="font-size: 10px">a</font>', sized('a')],
])('only the selected text gets a size: %s', async (_name, markup, expected) => {
  const element = await edit(insert(markup, 'html=1'));
  const [first, second] = element.querySelectorAll('li');
  // A triple click ends at the very start of the next item, without any of its letters, and that
  // item must stay as it is.
  if (first) window.getSelection()!.setBaseAndExtent(first.firstChild!, 0, second, 0);
  else select(element.querySelector('i') ?? element);
  sizeText(element, 30);
  expect(element.innerHTML).toBe(expected);
});

test('lines become a list, and lines again, without an alignment of their own', async () => {
  const element = await edit(insert('<ul style="text-align: left"><li>a</li><li>b</li></ul>', 'html=1'));
  select(element);
  listText(element, 'insertunorderedlist');
  // The items are lines now, and the alignment that the list had must not live on in them.
  expect(element.innerHTML).not.toMatch(/ul|align/);
  select(element);
  listText(element, 'insertunorderedlist');
  // The command is a switch, so the same call brings the list back, still without the former
  // alignment.
  expect(element.innerHTML).toBe('<ul><li>a</li><li>b</li></ul>');
});

test('a line that has left a list is aligned as its label is', async () => {
  const cell = insert('<ul style="text-align: start"><li>a</li></ul>', 'html=1');
  const element = await edit(cell);
  window.getSelection()!.collapse(element.querySelector('li')!.firstChild, 1);
  // The first Enter makes an empty item and the second one leaves the list, which only real keys
  // do. The letter then stands in a line after it.
  await userEvent.keyboard('{Enter}{Enter}b');
  graph.stopEditing(false);
  // The line has no attributes, so nothing that the list had was carried over to it.
  expect(cell.value).toMatch(/<div>b<\/div>$/);
});

test('typing goes on where the caret was when the line becomes a list', async () => {
  const element = await edit(insert('<b>one</b><div>two</div>', 'html=1'));
  // Stands between "w" and "o". The line is rebuilt as an item, so the place has to be found again
  // in the new elements.
  window.getSelection()!.collapse(element.querySelector('div')!.firstChild, 2);
  listText(element, 'insertunorderedlist');
  await userEvent.keyboard('X');
  expect(element.querySelector('li')!.textContent).toBe('twXo');
});

// The list starts at the side where its text starts, which keeps the bullets in one column. An
// item with an alignment of its own takes its bullet inside instead, so that both move together.
test.each([
  ['<ul><li>a</li></ul>', '<ul style="text-align: start"><li>a</li></ul>'],
  ['<ol style="color: red"><li>a</li></ol>', '<ol style="text-align: start; color: red"><li>a</li></ol>'],
  [
    '<ul><li align="center">a</li></ul>',
    '<ul style="text-align: start"><li style="list-style-position: inside" align="center">a</li></ul>',
  ],
])('bullets stand beside their texts in centred labels, too: %s', (label, shown) => {
  // Asks the renderer for what it would show. The additions are made for display, and the cell was
  // inserted without them.
  expect(graph.cellRenderer.getLabelValue(graph.view.getState(insert(label, 'html=1'))!)).toBe(shown);
});

test('what is typed after a size was chosen has it, the last one of several', async () => {
  const element = await edit(insert('a', 'html=1'));
  select(element);
  window.getSelection()!.collapseToEnd();
  sizeText(element, 20);
  // Nothing was typed between the two choices, so the second has to replace the first and leave no
  // empty element behind.
  sizeText(element, 30);
  expect(getNextSize(element)).toBe(30);
  await userEvent.keyboard('bc');
  expect(element.innerHTML).toBe(`a${sized('bc')}`);
});

test('the selected paragraphs are found, each once', async () => {
  const element = await edit(insert('<div>a<b>b</b></div><div>c</div><div>d</div>', 'html=1'));
  const [first, second] = element.children;
  // The selection covers two nodes of the first paragraph's neighbourhood and ends in the second
  // one. The third is not touched and must not be in the result.
  window.getSelection()!.setBaseAndExtent(first.querySelector('b')!.firstChild!, 0, second.firstChild!, 1);
  expect(graph.getSelectedTextBlocks()).toEqual([first, second]);
});

test('a paragraph with an alignment of its own stays where it is while the label is edited', async () => {
  const cell = insert('wide words<p style="text-align: left">b</p>', 'html=1;whiteSpace=wrap');
  // Measures the text of the paragraph and not its box, since the box could stay in place while
  // the line in it moves.
  const getPlace = (label: Element): number => {
    const range = document.createRange();
    range.selectNodeContents(label.querySelector('p')!);
    return range.getBoundingClientRect().x;
  };
  const before = getPlace(graph.view.getState(cell)!.text!.getContentNode()!);
  // A precision of 0 allows a difference of less than half a pixel.
  expect(getPlace(await edit(cell))).toBeCloseTo(before, 0);
});

/**
 * Only the first node is handed over, yet rows with several nodes expect all of them to be
 * cleaned, so the call has to go on to the siblings. No-break spaces come out as "_", which makes
 * them visible and countable.
 */
const clean = (markup: string): string => {
  const element = document.createElement('div');
  element.innerHTML = markup;
  Graph.removePasteFormatting(element.firstChild);
  return element.innerHTML.replaceAll('&nbsp;', '_');
};

/**
 * What a tab becomes: four no-break spaces that keep their width.
 */
const TAB = '<span style="white-space: pre;">____</span>';

// Much of this is about what must stay: tabs in attributes, line feeds in preformatted text, a red
// letter between black or white ones, and sizes. Colours that only suit the page they came from,
// fixed positions and references to local files go.
test.each([
  [' two words ', ' two words '],
  ['a\tb<div title="x\ty">c<b>\td</b></div>', `a\tb<div title="x\ty">c<b>${TAB}d</b></div>`],
  ['<p>a<img src="file:///C:/a.png"><img src="data:,"></p>', '<p>a<img src="data:,"></p>'],
  ['<p class="p1">A</p><p class="p1">B</p><p>C</p>', 'A<br>B<p>C</p>'],
  ['<span class="Apple-tab-span">\t</span>', TAB],
  ['<i style="color: #000000; font-size: 9px">a</i>', '<i style="font-size: 9px;">a</i>'],
  ['<i style="background-color: rgb(255, 255, 255); text-align: start; top: 0px">a</i>', '<i style="top: 0px;">a</i>'],
  ['<b style="position: fixed; width: 9px">a</b>', '<b style="width: 9px;">a</b>'],
  [
    '<p style="-webkit-text-stroke-width: 0px; color: #eee; background-color: #111"><b style="color: #fff">a</b><i style="color: red">b</i></p>',
    '<p style="-webkit-text-stroke-width: 0px;"><b style="">a</b><i style="color: red">b</i></p>',
  ],
  ['<ul>\n\t<li>\na long\r\n  line&nbsp;\n</li>\n</ul>', '<ul><li>a long line_</li></ul>'],
  ['<p style="font-family:\nArial">a</p><pre>b\n  c</pre>', '<p style="font-family: Arial">a</p><pre>b\n  c</pre>'],
])('pasted text loses what other programs add: %s', (markup, expected) => {
  expect(clean(markup)).toBe(expected);
});

test('what looks like lists in Word becomes lists', () => {
  // Word writes list items as paragraphs: the level is in the style and the bullet or number is
  // ordinary text, in an element marked to be ignored.
  const item = (level: number, marker: string, text: string): string =>
    `<p style="font-size:9pt;text-indent:-18.0pt;mso-list:l0 level${level} lfo1"><span style="font-family:Symbol">` +
    `<span style="mso-list:Ignore">${marker}<span>&nbsp; </span></span></span>${text}</p>`;
  const content = document.createElement('div');
  content.innerHTML =
    `<p>A</p>${item(1, '·', 'B')}${item(2, 'a)', '<b>C</b>')}${item(2, 'b)', 'D')}${item(1, '·', 'E')}` +
    `<p>F</p>${item(1, '3.', 'G')}`;
  cleanPastedText(content);
  const li = '<li style="font-size: 9pt;">';
  // The second level goes into the item before it, not beside it. The marker "a)" gives a list
  // with letters and "3." one that starts at 3, and the paragraph "F" ends the first list so that
  // "G" opens another. Only the font size is left of the style.
  expect(content.innerHTML).toBe(
    `<p>A</p><ul>${li}B<ol type="a">${li}<b>C</b></li>${li}D</li></ol></li>${li}E</li></ul>` +
      `<p>F</p><ol start="3">${li}G</li></ol>`,
  );
});

// Only a change of the first letter matters. A label that began in Hebrew already, or a sentence
// that begins with a Latin letter, sets nothing, and a direction that the style has is never
// replaced.
test.each([
  ['', 'a', 'שלום.', 'auto'],
  ['', 'שלום', 'שלום.', undefined],
  ['', 'a', 'b שלום.', undefined],
  ['textDirection=ltr;', 'a', 'שלום.', 'ltr'],
])(
  'a sentence that is typed runs as its first letter does: with "%s", "%s" becomes "%s"',
  async (style, before, typed, direction) => {
    const cell = insert(before, `html=1;${style}`);
    const element = await edit(cell);
    element.textContent = typed;
    graph.stopEditing(false);
    // The direction goes into the style, so the text itself gets no marks or elements for it.
    expect(cell.value).toBe(typed);
    expect(graph.getCurrentCellStyle(cell)['textDirection']).toBe(direction);
    // Text and direction change together and are undone together.
    expect(edits).toBe(1);
  },
);
