/*
 * Checks the painted lines of tables and what can be hit, by reading the SVG paths back from the
 * shapes in the view. The import of the shapes index runs for its side effect, without which the
 * table shapes would not be registered here. Each test works on a new graph, and getLines undoes
 * the turn of a table, so that one set of expected numbers fits every style.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../core/model/qzCell';
import { painted } from '../../core/shape/paintedShape.testing';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../graph';
import { openGraph } from '../graph/openGraph.testing';
import { TableLineShape } from '../graph/tables/TableLineShape';
import '.';

let graph: Graph;

beforeEach(() => {
  graph = openGraph();
});

const at = (x: number, y: number) => new qzPoint(x, y);

/** The lines between rows and columns on the screen, turned back with the table. */
const getLines = (table: qzCell, count: number): [number, number, number, number][] => {
  const { x, y, width, height } = table.geometry!;
  const [centerX, centerY] = [x + width / 2, y + height / 2];
  // The last step applies to a point first: take off the half pixel, move the centre to the
  // origin, turn back, and return.
  const upright = new DOMMatrix()
    .translate(centerX, centerY)
    .rotate(-graph.getCellRotation(table))
    // Thin lines run through the middle of the screen's pixels
    .translate(-centerX - 0.5, -centerY - 0.5);
  // The lines between cells are painted last, so the end of the list holds them.
  return painted(graph.view.getState(table)!.shape!)
    .slice(-count)
    .map(path => {
      const transform = (path as SVGGraphicsElement).transform.baseVal.consolidate()?.matrix ?? new DOMMatrix();
      const numbers = path
        .getAttribute('d')!
        .match(/-?[\d.]+/g)!
        .map(Number);
      // Just the first and last point of a path count; whatever lies between them is left out.
      const ends = [numbers.slice(0, 2), numbers.slice(-2)].flatMap(([x, y]) => {
        // The transform of the path itself comes first, then the turn back.
        const end = new DOMPoint(x, y).matrixTransform(upright.multiply(DOMMatrix.fromMatrix(transform)));
        return [Math.round(end.x), Math.round(end.y)];
      });
      return ends as [number, number, number, number];
    });
};

// Quarter turns by direction and mirrors must not move the lines either, as the rows do not follow
// them.
test.each(['', 'rotation=30;', 'rotation=30;flipH=1;', 'direction=south;', 'direction=north;flipV=1;rotation=45;'])(
  'the lines of a table stay on the borders of its cells with "%s"',
  style => {
    const table = graph.createTable(2, 2, 50, 20);
    Object.assign(table.geometry!, { x: 10, y: 10 });
    table.style += style;
    graph.addCell(table);
    // Two columns of 50 and two rows of 20 from (10, 10): the row line lies at y = 30, the column
    // line at x = 60.
    expect(getLines(table, 2)).toEqual([
      [10, 30, 110, 30],
      [60, 10, 60, 50],
    ]);
  },
);

test('rows and columns have lines unless the style switches them off', () => {
  const table = graph.addCell(graph.createTable(3, 2, 50, 20));
  const count = () => painted(graph.view.getState(table)!.shape!).length;
  const all = count();
  graph.setCellStyles('rowLines', 0, [table]);
  // Three rows have two lines between them; the single line between two columns makes it three
  // below.
  expect(all - count()).toBe(2);
  graph.setCellStyles('columnLines', 0, [table]);
  expect(all - count()).toBe(3);
});

test('a line takes no hits in its gap', () => {
  const line = new TableLineShape([at(0, 10), at(40, 10), null, at(60, 10), at(100, 10)], '#000000', 2);
  // No view draws this line, so its bounds have to be worked out by hand.
  line.updateBoundsFromLine();
  const isHit = (x: number) => line.intersectsRectangle(new qzRectangle(x, 5, 5, 10), true);
  // The probes are 5 wide: 47 to 52 falls between the pieces, which end at 40 and go on at 60.
  expect([isHit(20), isHit(47), isHit(80)]).toEqual([true, false, true]);
  // A shape without points is hit nowhere and must not throw.
  expect(new TableLineShape(null).intersectsRectangle(new qzRectangle(0, 0, 5, 5), true)).toBe(false);
});

test('a filled row and a filled cell show the lines around them, and all of them follow changes of the table', () => {
  const table = graph.addCell(graph.createTable(2, 2, 50, 20));
  const [first, second] = table.children!;
  graph.setCellStyles('fillColor', '#ffff99', [first, second.children![1]]);
  const getStrokes = (cell: qzCell): string[] =>
    painted(graph.view.getState(cell)!.shape!)
      .filter(path => path.getAttribute('stroke') !== 'none')
      // Thin lines run through the middle of the screen's pixels
      .map(path => `${path.getAttribute('stroke-width') ?? 1}: ${path.getAttribute('d')!.replaceAll('.5', '')}`);
  expect(getStrokes(first)).toEqual([
    '1: M 0 0 L 50 0 L 50 20 L 0 20 L 0 0',
    '1: M 50 0 L 100 0 L 100 20 L 50 20 L 50 0',
  ]);
  expect(getStrokes(second.children![1])).toEqual(['1: M 50 20 L 100 20 L 100 40 L 50 40 L 50 20']);

  // The first column grows from 50 to 60 while the table stays 100 wide, so the second shrinks to
  // 40.
  graph.setTableColumnWidth(first.children![0], 10, false);
  graph.setCellStyles('strokeWidth', 3, [table]);
  graph.setCellStyles('rowLines', 0, [table]);
  // A side that is switched off becomes a move. Only the border between the rows goes; the outer
  // one at y = 40 stays.
  expect(getStrokes(second.children![1])).toEqual(['3: M 60 20 M 100 20 L 100 40 L 60 40 L 60 20']);
  expect(getStrokes(first)[0]).toBe('3: M 0 0 L 60 0 L 60 20 M 0 20 L 0 0');
});

test.each(['', 'fillColor=#ffe6cc;'])('a merged cell is seen and pressed in the row below, too, with "%s"', style => {
  const table = graph.createTable(2, 3, 50, 20);
  const [first, second] = table.children!;
  first.children![0].style += 'rowspan=2;colspan=2;';
  second.style += style;
  graph.addCell(table);
  // The merged cell covers 100 by 40, so this point in the second row still belongs to it.
  expect(graph.getCellAt(70, 30)).toBe(first.children![0]);
  expect(graph.getCellAt(120, 30)).toBe(second.children![2]);
  const [body] = painted(graph.view.getState(second)!.shape!);
  // The body of the second row starts where the merged cell ends and keeps the last 50.
  expect(['x', 'width'].map(name => Math.floor(Number(body.getAttribute(name))))).toEqual([100, 50]);
});
