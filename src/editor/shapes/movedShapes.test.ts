/*
 * Compares what a move leaves on the screen with what painting again gives. The test fills a graph
 * with many plain vertices and a few named cells of different styles, moves them, changes the
 * scale and inserts a table row. `look` records the boxes of all painted elements, and
 * `expectSameWhenPainted` compares them before and after a redraw.
 */
import { expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { openGraph } from '../graph/openGraph.testing';
import '.';

test('shapes of a large diagram look after a move as if they were painted in their new place', () => {
  const graph = openGraph();
  const cells: Record<string, qzCell> = {};
  transaction(graph.model, () => {
    // Rows of 40 fill the space from y = 500 down: vertex 40 begins the second row at y = 540, ten
    // below the bottom of vertex 0.
    for (let i = 0; i < 1000; i++) graph.insertVertex(null, null, '', (i % 40) * 60, 500 + i, 40, 30);
    const add = (name: string, x: number, style: string) => {
      cells[name] = graph.insertVertex(null, name, name, x, 20, 80, 40, style);
    };
    add('turned', 10, 'rotation=30;flipH=1;shape=step;html=1;');
    add('vertical', 110, 'horizontal=0;shadow=1;gradientColor=#ff0000;fillColor=#ffffff;');
    add('hatched', 210, 'fillStyle=hatch;fillColor=#00ff00;');
    add('drawn by hand', 310, 'sketch=1;fillColor=#00ff00;');
    cells['line'] = graph.insertEdge(null, 'line', 'label', cells['turned'], cells['vertical'], 'edgeStyle=none;');
    const table = graph.createTable(2, 2, 50, 20);
    Object.assign(table.geometry!, { x: 10, y: 100 });
    // Of the lines around the upper cells, only the one below them is shown
    table.style += 'top=0;left=0;columnLines=0;';
    cells['table'] = graph.addCell(table);
    cells['row'] = table.getChildAt(0)!;
    cells['cell'] = cells['row'].getChildAt(0)!;
    cells['cell'].style = 'shape=partialRectangle;top=0;left=0;bottom=0;right=0;fillColor=#ffff00;';
  });
  const { view } = graph;
  const look = () =>
    Object.entries(cells).map(([name, cell]) => {
      const { paintedShape, paintedText } = view.getState(cell)!;
      const elements = [paintedShape, paintedText].flatMap(part => [...(part?.node.querySelectorAll('*') ?? [])]);
      const boxes = elements.map(element => {
        const { x, y, width, height } = element.getBoundingClientRect();
        // Whole pixels are compared, so that tiny differences in rounding don't count.
        return [element.localName, ...[x, y, width, height].map(Math.round)].join(' ');
      });
      return { name, boxes };
    });
  const expectSameWhenPainted = () => {
    // This has to be read before the redraws, which replace what the move left behind.
    const moved = look();
    for (const cell of Object.values(cells)) {
      view.getState(cell)!.shape!.redraw();
      view.getState(cell)!.text?.redraw();
    }
    expect(moved).toEqual(look());
  };
  // A shape that was shifted rather than painted anew carries this attribute.
  const isTakenAlong = (name: string) => view.getState(cells[name])!.shape!.node.hasAttribute('transform');

  // The row and its cell are left out, since they move with their table.
  graph.moveCells(
    Object.values(cells).filter(cell => cell.parent === graph.getDefaultParent()),
    13,
    7,
  );
  // Patterns and lines drawn by hand differ from place to place
  const names = ['turned', 'vertical', 'line', 'cell', 'hatched', 'drawn by hand'];
  expect(names.filter(isTakenAlong)).toEqual(['turned', 'vertical', 'line', 'cell']);
  // At this scale the move by 13 and 7 comes to 9.1 and 4.9 pixels, so positions are no longer
  // whole.
  view.setScale(0.7);
  expectSameWhenPainted();
  expect(names.filter(isTakenAlong)).toEqual([]);

  // The upper border of the cell becomes a line between rows
  graph.insertTableRow(cells['cell'], true);
  expectSameWhenPainted();
});
