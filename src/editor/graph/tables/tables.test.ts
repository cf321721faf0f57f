/*
 * Checks tables through the public methods of a graph: their layout, changes to rows and columns,
 * dragged borders, selection, and rows that move within a table or to another one. Tables are
 * written as short texts, inserted into a fresh graph, changed, and read back in the same
 * notation, so that a merge shows up as a span and a covered cell as a gap. A second check
 * compares the geometry of rows and cells with that of the table. Edits are recorded in a history,
 * with which many tests also undo what they did.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUndoManager } from '../../../core/util/qzUndoManager';
import { Graph } from '..';
import { openGraph } from '../openGraph.testing';

let graph: Graph;
let history: qzUndoManager;

beforeEach(() => {
  graph = openGraph();
  history = new qzUndoManager();
  // Each edit that the model reports becomes one step of the history, so a test can tell whether
  // an operation is undone in a single step.
  graph.model.addListener('undo', (_sender, event) => history.undoableEditHappened(event.getProperty('edit')));
});

/** A table from a row of texts for each row; spans stand behind a text, as in "a:2x1" for two columns. */
const insertTable = (rows: string[], style = ''): qzCell => {
  // The first row sets the number of columns, so no other row may have more texts. Covered cells
  // need a text as well, such as the b in "a:2x2 b c".
  const texts = rows.map(row => row.split(' '));
  const table = graph.createTable(rows.length, texts[0].length, 60, 40);
  // Styles, values and spans are set before the table is added, so the first layout already finds
  // them, and they make no steps of their own in the history.
  table.setStyle(table.getStyle() + style);
  texts.forEach((row, i) => {
    row.forEach((text, j) => {
      const cell = table.getChildAt(i)!.getChildAt(j)!;
      const [value, spans] = text.split(':');
      cell.setValue(value);
      // "a:2x1" gives 2 columns and 1 row. Without a colon both stay undefined, and the style is
      // left alone.
      const [columns, rowCount] = spans?.split('x') ?? [];
      if (spans) cell.setStyle(`${cell.getStyle()}colspan=${columns};rowspan=${rowCount};`);
    });
  });
  graph.addCell(table);
  return table;
};

const cellAt = (table: qzCell, row: number, column: number): qzCell => table.getChildAt(row)!.getChildAt(column)!;

/** The visible cells of each row with what they cover: "a:2x1" for two columns. */
const read = (table: qzCell): string[] =>
  table.children!.map(row =>
    row
      .children!.filter(cell => cell.isVisible())
      .map(cell => {
        // Spans of 1 are not written, so "i:1x1" is read back as "i". An empty value is read as
        // "_".
        const { colspan = 1, rowspan = 1 } = graph.getCellStyle(cell);
        return `${cell.getValue() || '_'}${colspan > 1 || rowspan > 1 ? `:${colspan}x${rowspan}` : ''}`;
      })
      .join(' '),
  );

/** Rows fill the table, cells fill the rows, columns are straight. */
const expectSound = (table: qzCell): void => {
  const size = table.geometry!;
  // The first row starts below the title, or at 0 if there is none.
  let bottom = graph.getActualStartSize(table, true).y;
  for (const row of table.children!) {
    expect([row.geometry!.x, row.geometry!.y, row.geometry!.width]).toEqual([0, bottom, size.width]);
    bottom += row.geometry!.height;
    let right = 0;
    row.children!.forEach((cell, i) => {
      expect([cell.geometry!.x, cell.geometry!.y]).toEqual([right, 0]);
      // A merged cell has the size of all that it covers in its geometry, and its own in
      // alternateBounds. Only the latter adds up to the width of the row.
      right += cell.geometry!.alternateBounds!.width;
      expect(cell.geometry!.x).toBe(cellAt(table, 0, i).geometry!.x);
    });
    expect(right).toBe(size.width);
  }
  expect(bottom).toBe(size.height);
};

describe('layout', () => {
  const heights = (table: qzCell): number[] => table.children!.map(row => row.geometry!.height);
  const resize = (table: qzCell, width: number, height: number): void => {
    // The change is made on a clone, because the model has to keep the old geometry for undo.
    const geometry = table.geometry!.clone();
    Object.assign(geometry, { width, height });
    graph.model.setGeometry(table, geometry);
  };

  test('a title stands above the rows', () => {
    const table = graph.createTable(2, 3, 60, 40, 'Title');
    expect([table.geometry!.width, table.geometry!.height]).toEqual([180, 110]);
    // Until now the rows were counted from 0; being added to the graph is what moves them below
    // the title of 30.
    graph.addCell(table);
    expect(table.getChildAt(0)!.geometry!.y).toBe(30);
    expectSound(table);
  });

  // By default all rows share a change, and 100 for three rows gives borders at 33.3 and 66.7,
  // rounded to 33 and 67. With resizeLastRow only the last row gives way, but not below 10, so a
  // table of 50 becomes 40 + 40 + 10 = 90. With fixedRows the table grows back to its rows, or
  // keeps free space below them.
  test.each([
    ['', [40, 40, 40], 90, [30, 30, 30], 90],
    ['resizeLastRow=1;', [40, 40, 40], 100, [40, 40, 20], 100],
    ['resizeLastRow=1;', [40, 40, 40], 50, [40, 40, 10], 90],
    ['fixedRows=1;', [40, 40, 40], 90, [40, 40, 40], 120],
    ['fixedRows=1;', [40, 40, 40], 200, [40, 40, 40], 200],
    ['', [40, 40, 40], 100, [33, 34, 33], 100],
  ])('%s rows %o in a table %i high', (style, before, height, after, tableHeight) => {
    const table = insertTable(['a', 'b', 'c'], style);
    expect(heights(table)).toEqual(before);
    resize(table, 60, height);
    expect([heights(table), table.geometry!.height]).toEqual([after, tableHeight]);
  });

  test('the last cells keep a usable width in a table whose rows have widths of their own', () => {
    const table = insertTable(['a b c'], 'resizeLast=1;');
    resize(table, 100, 40);
    // The first two columns keep their 60 each, which is more than the 100 asked for, so the last
    // one falls back to the minimum and the table grows to hold it.
    expect(table.geometry!.width).toBe(120 + Graph.minTableColumnWidth);
    expect(table.getChildAt(0)!.children!.map(cell => cell.geometry!.width)).toEqual([60, 60, 20]);
  });

  test('rows of other lengths, and cells without a width, leave no broken geometry', () => {
    const table = insertTable(['a b', 'c d', 'e f']);
    // One update around all the changes lets the layout meet them together, and not one after the
    // other.
    graph.model.beginUpdate();
    graph.model.remove(cellAt(table, 1, 1));
    graph.model.add(table.getChildAt(2), graph.createVertex(null, null, 'g', 0, 0, 30, 30));
    for (const cell of table.getChildAt(0)!.children!) {
      const geometry = cell.geometry!.clone();
      geometry.alternateBounds = null;
      geometry.width = 0;
      graph.model.setGeometry(cell, geometry);
    }
    graph.model.endUpdate();
    const places = table.children!.map(row => row.children!.map(({ geometry }) => [geometry!.x, geometry!.width]));
    // The cells of the first row lost their widths and share the 120 of the table again. The
    // single cell of the second row fills it, and the surplus cell of the third gets no width
    // instead of a negative one.
    expect(places).toEqual([
      [
        [0, 60],
        [60, 60],
      ],
      [[0, 120]],
      [
        [0, 60],
        [60, 60],
        [120, 0],
      ],
    ]);
  });

  test('a merged cell reaches over others, hides them and interrupts the lines', () => {
    const table = insertTable(['a:2x2 b c', 'd e f', 'g h i']);
    const merged = cellAt(table, 0, 0).geometry!;
    expect([merged.width, merged.height, merged.alternateBounds!.width]).toEqual([120, 80, 60]);
    // The merged cell hides b, d and e, which stay in their rows as invisible cells.
    expect(read(table)).toEqual(['a:2x2 c', 'f', 'g h i']);
    const lines = graph
      .getTableLines(table, true, true)
      .map(line => line?.map(point => point && `${point.x},${point.y}`));
    // A null stands for a piece of line that is not drawn. The line at y 40 and the one at x 60
    // run through the merged cell and lose two pieces each, while those along its edges, at y 80
    // and x 120, are whole.
    expect(lines).toEqual([
      ['0,40', null, '60,40', null, '120,40', '180,40'],
      ['0,80', '60,80', '120,80', '180,80'],
      ['60,0', null, '60,40', null, '60,80', '60,120'],
      ['120,0', '120,40', '120,80', '120,120'],
    ]);
    // A second run has nothing to do
    const before = history.history.length;
    graph.layoutManager!.executeLayout(table);
    expect(history.history.length).toBe(before);
  });
});

describe('rows and columns', () => {
  // Here a covers b, d and e. The third row and column lie outside it and show what happens beside
  // a merged cell.
  const merged = ['a:2x2 b c', 'd e f', 'g h i:1x1'];
  // The last entry is the expected width and height, where a new row adds 40 and a new column 60.
  // A row or column put through a merged cell widens its span, one put at its edge does not. When
  // the first row of a merged cell goes, its text and the rest of its span pass to the next row.
  test.each<[string, string[], (table: qzCell) => void, string[], [number, number]]>([
    ['row above', ['a b', 'c d'], t => graph.insertTableRow(cellAt(t, 0, 0), true), ['_ _', 'a b', 'c d'], [120, 120]],
    ['row at the end', ['a b', 'c d'], t => graph.insertTableRow(t, false), ['a b', 'c d', '_ _'], [120, 120]],
    [
      'column before',
      ['a b', 'c d'],
      t => graph.insertTableColumn(cellAt(t, 1, 1), true),
      ['a _ b', 'c _ d'],
      [180, 80],
    ],
    ['column at the end', ['a b', 'c d'], t => graph.insertTableColumn(t, false), ['a b _', 'c d _'], [180, 80]],
    ['row less', ['a b', 'c d'], t => graph.deleteTableRow(cellAt(t, 0, 1)), ['c d'], [120, 40]],
    ['column less', ['a b', 'c d'], t => graph.deleteTableColumn(cellAt(t, 0, 0)), ['b', 'd'], [60, 80]],
    [
      'row through a merged cell',
      merged,
      t => graph.insertTableRow(t.getChildAt(1)!, true),
      ['a:2x3 c', '_', 'f', 'g h i'],
      [180, 160],
    ],
    [
      'column through it',
      merged,
      t => graph.insertTableColumn(cellAt(t, 2, 1), true),
      ['a:3x2 c', 'f', 'g _ h i'],
      [240, 120],
    ],
    [
      'row below all of it',
      merged,
      t => graph.insertTableRow(cellAt(t, 0, 0), false),
      ['a:2x2 c', 'f', '_ _ _', 'g h i'],
      [180, 160],
    ],
    [
      'column behind all of it',
      merged,
      t => graph.insertTableColumn(cellAt(t, 0, 0), false),
      ['a:2x2 _ c', '_ f', 'g h _ i'],
      [240, 120],
    ],
    ['its second row less', merged, t => graph.deleteTableRow(t.getChildAt(1)!), ['a:2x1 c', 'g h i'], [180, 80]],
    ['its first row less', merged, t => graph.deleteTableRow(t.getChildAt(0)!), ['a:2x1 f', 'g h i'], [180, 80]],
    [
      'its first column less',
      merged,
      t => graph.deleteTableColumn(cellAt(t, 0, 0)),
      ['a:1x2 c', 'f', 'h i'],
      [120, 120],
    ],
    [
      'its second column less',
      merged,
      t => graph.deleteTableColumn(cellAt(t, 2, 1)),
      ['a:1x2 c', 'f', 'g i'],
      [120, 120],
    ],
  ])('%s', (_name, rows, change, expected, size) => {
    const table = insertTable(rows);
    const before = read(table);
    change(table);
    expect(read(table)).toEqual(expected);
    expect([table.geometry!.width, table.geometry!.height]).toEqual(size);
    expectSound(table);
    // A single step has to take back the change together with the spans and sizes that were
    // adapted to it.
    history.undo();
    expect(read(table)).toEqual(before);
    expectSound(table);
  });

  test('a table goes with its last row or column', () => {
    // One table has a single row, the other a single column, so each loses its last one below.
    const [row, column] = [insertTable(['a b']), insertTable(['a', 'b'])];
    graph.deleteTableRow(row);
    graph.deleteTableColumn(cellAt(column, 0, 0));
    expect([row, column].some(table => graph.model.contains(table))).toBe(false);
  });

  test('borders move in one step, and take from the neighbour or from the table', () => {
    const table = insertTable(['a b c', 'd e f']);
    const widths = (): number[] => table.getChildAt(1)!.children!.map(cell => cell.geometry!.width);
    // The number is a difference, not a new width: the first column grows from 60 to 80 and its
    // neighbour shrinks to 40. With true, as in the next call, the neighbour keeps its width and
    // the table grows by 10.
    graph.setTableColumnWidth(cellAt(table, 0, 0), 20);
    expect([widths(), table.geometry!.width]).toEqual([[80, 40, 60], 180]);
    graph.setTableColumnWidth(cellAt(table, 0, 1), 10, true);
    expect([widths(), table.geometry!.width]).toEqual([[80, 50, 60], 190]);
    graph.setTableRowHeight(table.getChildAt(0)!, 10, false);
    expect(table.children!.map(row => row.geometry!.height)).toEqual([50, 30]);
    // The last row has no neighbour below to take from, so the table grows from 80 to 90 even with
    // false.
    graph.setTableRowHeight(table.getChildAt(1)!, 10, false);
    expect(table.geometry!.height).toBe(90);
    expectSound(table);
    // Four borders were moved, so four steps lead back to the start.
    for (let i = 0; i < 4; i++) history.undo();
    expect([widths(), table.geometry!.height]).toEqual([[60, 60, 60], 80]);
  });

  // Places are in the table's own units, and drags of 13, 21 and 23 count as 10, 20 and 20. A
  // column border takes from its neighbour unless shift is held or it is the last one; a row
  // border changes the height of the table. In the last case the table is turned about its centre
  // (90, 40) and reaches from y -50 to 130, so the border 60 along it lies at y 10.
  test.each([
    ['a column', [60, 20], [73, 20], {}, [[70, 50, 60], 180, 80]],
    ['a column, not below its smallest width', [60, 20], [0, 20], {}, [[20, 100, 60], 180, 80]],
    ['a column, with the table', [60, 20], [73, 20], { shiftKey: true }, [[70, 60, 60], 190, 80]],
    ['the last column', [180, 8], [203, 8], {}, [[60, 60, 80], 200, 80]],
    ['a row', [150, 40], [150, 61], {}, [[60, 60, 60], 180, 100]],
    ['the last row', [150, 80], [150, 101], {}, [[60, 60, 60], 180, 100]],
    ['a column that lies across', [110, 10], [110, 23], {}, [[70, 50, 60], 180, 80], true],
  ] as const)('the pointer drags the border of %s', (_name, from, to, options, expected, isTurned?: boolean) => {
    const table = insertTable(['a b c', 'd:2x1 e f']);
    if (isTurned) graph.turnShapes([table]);
    // With this scale and translation a point (60, 20) is at (130, 50) on the screen, so mixing up
    // the two kinds of coordinates would make the test fail.
    graph.view.scaleAndTranslate(2, 5, 5);
    const at = ([x, y]: readonly [number, number]): qzMouseEvent =>
      new qzMouseEvent(new MouseEvent('mousemove', { clientX: (x + 5) * 2, clientY: (y + 5) * 2, ...options }));
    graph.setSelectionCell(table);
    const handler = graph.selectionCellsHandler.getHandler(table) as qzVertexHandler;
    const find = (place: readonly [number, number]): number | null => {
      const me = at(place);
      // The event is not sent through the graph, so its graph coordinates are set by hand.
      [me.graphX, me.graphY] = [(place[0] + 5) * 2, (place[1] + 5) * 2];
      return handler.getHandleForEvent(me);
    };
    expect(find([30, 20])).toBeNull();
    const index = find(from)!;
    const handle = handler.getCustomHandle(index)!;
    // Custom handles are numbered downwards from CUSTOM_HANDLE, so a greater index would mean one
    // of the ordinary handles.
    expect(index).toBeLessThanOrEqual(qzEvent.CUSTOM_HANDLE);
    // No mouse press starts this drag, so the handler is told where it began.
    [handler.startX, handler.startY] = [(from[0] + 5) * 2, (from[1] + 5) * 2];
    const me = at(to);
    [me.graphX, me.graphY] = [(to[0] + 5) * 2, (to[1] + 5) * 2];
    handle.processEvent(me);
    handle.execute(me);
    const widths = table.getChildAt(0)!.children!.map(cell => cell.geometry!.width);
    expect([widths, table.geometry!.width, table.geometry!.height]).toEqual(expected);
    if (isTurned) graph.turnShapes([table], true);
    expectSound(table);
  });

  test('a range of cells is selected once, without what merged cells cover', () => {
    const table = insertTable(['a:2x1 b c', 'd e f']);
    // The corners may come in any order. Between them lie a, b, d and e, of which b is covered by
    // a and left out.
    expect(graph.selectTableRange(cellAt(table, 1, 1), cellAt(table, 0, 0))).toBe(true);
    expect(graph.getSelectionCells().map(cell => cell.getValue())).toEqual(['a', 'd', 'e']);
    expect(graph.selectTableRange(cellAt(table, 1, 2), cellAt(table, 1, 2))).toBe(true);
    // The same range again changes nothing, which is reported as false, as are corners in two
    // different tables below.
    expect(graph.selectTableRange(cellAt(table, 1, 2), cellAt(table, 1, 2))).toBe(false);
    expect(graph.selectTableRange(cellAt(table, 1, 2), cellAt(insertTable(['x']), 0, 0))).toBe(false);
  });
});

describe('moving rows', () => {
  const drop = (rows: qzCell[], table: qzCell, y: number, clone = false, target: qzCell | null = null): void => {
    const { x, y: top } = table.geometry!;
    const event = new MouseEvent('mouseup', { clientX: x + 10, clientY: top + y });
    // The distance of 10 is the same for all drops; what decides the new place is the y of the
    // event.
    graph.moveCells(rows, 0, 10, clone, target, event);
  };

  // A row lands before the first of the other rows whose middle is below the pointer. When the
  // first row is dropped at 70, the middles of the others are 60 and 100, so it goes between them.
  // At 300 there is no such row, and it goes to the end.
  test.each([
    ['down', [0], 70, ['c d', 'a b', 'e f']],
    ['two at once, up', [1, 2], 2, ['c d', 'e f', 'a b']],
    ['beyond the end', [0], 300, ['c d', 'e f', 'a b']],
    ['nowhere', [1], 60, ['a b', 'c d', 'e f']],
  ])('%s', (_name, rows, y, expected) => {
    const table = insertTable(['a b', 'c d', 'e f']);
    drop(
      rows.map(row => table.getChildAt(row)!),
      table,
      y,
    );
    expect(read(table)).toEqual(expected);
    expectSound(table);
    history.undo();
    expect(read(table)).toEqual(['a b', 'c d', 'e f']);
  });

  test('out of a merged cell, and not into its middle', () => {
    const table = insertTable(['a:1x2 b', 'c d', 'e f']);
    // At 42 the row would come between the two rows that a covers, so it is moved on behind both,
    // where it already was.
    drop([table.getChildAt(2)!], table, 42);
    expect(read(table)).toEqual(['a:1x2 b', 'd', 'e f']);
    // When the first row leaves, a stays behind in the second row without its span, and c goes
    // along with b in exchange.
    drop([table.getChildAt(0)!], table, 115);
    expect(read(table)).toEqual(['a d', 'e f', 'c b']);
    expectSound(table);
  });

  test('a row adapts to another table, and an emptied table goes', () => {
    const [from, to] = [insertTable(['a b c', 'd e f']), insertTable(['x y'])];
    // Without a text the third cell counts as unused, so the other table gets no third column and
    // the cell is dropped when the row is fitted to two.
    graph.model.setValue(cellAt(from, 0, 2), '');
    graph.moveCells([from.getChildAt(0)!], 0, 0, false, to);
    expect([read(from), read(to)]).toEqual([['d e f'], ['x y', 'a b']]);
    expect([from.geometry!.height, to.geometry!.height]).toEqual([40, 80]);
    // A copy leaves its source as it was, and is filled up with an empty cell to the three columns
    // of its new table.
    graph.moveCells([to.getChildAt(1)!], 0, 0, true, from);
    expect([read(from), read(to)]).toEqual([
      ['d e f', 'a b _'],
      ['x y', 'a b'],
    ]);
    // Moving a whole table into another one hands over its rows, and the emptied table is removed.
    graph.moveCells([to], 0, 0, false, from);
    expect(read(from)).toEqual(['d e f', 'a b _', 'x y _', 'a b _']);
    expect(graph.model.contains(to)).toBe(false);
    expectSound(from);
  });

  test('a table gets columns for all that a row from another one holds', () => {
    const [from, to] = [insertTable(['a b c d', 'e f g h']), insertTable(['x y', 'z z'])];
    // The last used cell is now the third, so one column is added to the two that are there, and
    // the empty fourth cell is cut off.
    graph.model.setValue(cellAt(from, 0, 3), '');
    graph.moveCells([from.getChildAt(0)!], 0, 0, false, to);
    expect(read(to)).toEqual(['x y _', 'z z _', 'a b c']);
    expect(to.geometry!.width).toBe(3 * cellAt(to, 0, 0).geometry!.width);
    expectSound(to);
  });

  test('deleting empties cells, and takes rows with their height', () => {
    const table = insertTable(['a:1x2 b', 'c d', 'e f']);
    // A deleted cell only loses its text, since taking it out would shift the rest of its row.
    graph.deleteCells([cellAt(table, 2, 0)]);
    expect(read(table)).toEqual(['a:1x2 b', 'd', '_ f']);
    // The text a passes to the row that remains, and the height falls from 120 to 80.
    graph.deleteCells([table.getChildAt(0)!]);
    expect([read(table), table.geometry!.height]).toEqual([['a d', '_ f'], 80]);
    // The rows are passed as a copy of the list, because the table's own list changes while they
    // are removed.
    graph.deleteCells([...table.children!]);
    expect(graph.model.contains(table)).toBe(false);
  });

  test('a cell without lines stays when the last shape in it goes', () => {
    const table = insertTable(['a b', 'c d']);
    const cell = cellAt(table, 0, 0);
    graph.setCellStyles('strokeColor', 'none', [cell]);
    graph.removeCells([graph.insertVertex(cell, null, '', 5, 5, 20, 20)]);
    // If the cell had gone with its content, the first row would be read as "b".
    expect(read(table)).toEqual(['a b', 'c d']);
  });

  // The headings take 40 of the top row's height, and this room passes to whichever row comes
  // first. When the second row moves up it grows from 120 to 160, and the former first one shrinks
  // to 80. The event in the last case is at (0, 0), which is above the middle of the first row.
  test.each<[string, (table: qzCell) => void, number[]]>([
    ['inserted above', table => graph.insertTableRow(table, true), [120, 80, 120]],
    ['inserted below', table => graph.insertTableRow(table.getChildAt(0)!, false), [120, 80, 120]],
    ['deleted', table => graph.deleteCells([table.getChildAt(0)!]), [160]],
    ['moved', table => graph.placeTableRows(table, [table.getChildAt(1)!], new MouseEvent('mouseup')), [160, 80]],
  ])('column headings stay at the top when a row is %s', (_name, change, heights) => {
    const table = graph.addCell(graph.createCrossFunctionalSwimlane(2, 2));
    table.getChildAt(0)!.children!.forEach((cell, i) => void cell.setValue(`heading ${i}`));
    const task = graph.insertVertex(cellAt(table, 1, 1), null, 'task', 10, 10, 80, 40);
    // Measured from below the heading, so it can be compared when the cell of the task comes to
    // the top: there the task has to move from y 10 to 50 to keep its distance of 10.
    const getDistance = (): number => task.geometry!.y - graph.getActualStartSize(task.parent!, true).y;
    change(table);
    const tops = table.children!.map(row => row.children!.map(cell => graph.getActualStartSize(cell, true).y));
    expect(tops).toEqual(heights.map((_, i) => (i === 0 ? [40, 40] : [0, 0])));
    expect(table.getChildAt(0)!.children!.map(cell => cell.getValue())).toEqual(['heading 0', 'heading 1']);
    expect(table.children!.map(row => row.geometry!.height)).toEqual(heights);
    expect(table.geometry!.height).toBe(heights.reduce((sum, height) => sum + height));
    expect(getDistance()).toBe(10);
  });

  test('duplicating a cell copies its row', () => {
    const table = insertTable(['a:1x2 b', 'c d']);
    // The copy is a whole row at the end of the table. Its a has no rowspan any more, as the
    // second row that it covered was not copied.
    const [copy] = graph.duplicateCells([cellAt(table, 0, 1)]);
    expect([read(table), table.geometry!.height]).toEqual([['a:1x2 b', 'd', 'a b'], 120]);
    expect(copy).toBe(table.getChildAt(2));
    expectSound(table);
  });
});
