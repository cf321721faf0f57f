/*
 * Checks how containers and their children share space: the area beside a title, growing parents,
 * cells held at a border, folding, and sizes that follow a label or a resized parent. Cells are
 * placed, one operation of the graph runs, and the geometries in the model are compared. These are
 * measured in the space of the parent and before rotation, so expected numbers for turned cells
 * differ from what is seen on the page.
 */
import { beforeEach, expect, test } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { openGraph } from '../openGraph.testing';
import type { qzGraph } from '.';

let graph: qzGraph;
beforeEach(() => {
  graph = openGraph();
});

const vertex = (parent: qzCell | null, x: number, y: number, width: number, height: number, style = ''): qzCell =>
  graph.insertVertex(parent, null, '', x, y, width, height, style);
const box = ({ geometry }: qzCell): number[] => [geometry!.x, geometry!.y, geometry!.width, geometry!.height];

// Each row holds the style, the side of the title and the area left to children. The fraction of
// the start size is dropped: a title in the north leaves 100 - 30 = 70 of the height.
test.each([
  ['', 'north', [0, 30, 200, 70]],
  ['horizontal=0', 'west', [30, 0, 170, 100]],
  ['direction=south', 'east', [0, 0, 170, 100]],
  ['direction=north;horizontal=0', 'south', [0, 0, 200, 70]],
  ['flipV=1', 'south', [0, 0, 200, 70]],
  ['flipH=1', 'north', [0, 30, 200, 70]],
  ['horizontal=0;flipH=1', 'east', [0, 0, 170, 100]],
])('a swimlane with "%s" has its title in the %s', (style, side, area) => {
  const lane = vertex(null, 0, 0, 200, 100, `shape=swimlane;startSize=30.7;${style}`);
  const child = vertex(lane, 50, 40, 10, 10);
  expect(graph.getSwimlaneDirection(graph.getCellStyle(lane))).toBe(side);
  expect(graph.getCellContainmentArea(child)).toMatchObject({
    x: area[0],
    y: area[1],
    width: area[2],
    height: area[3],
  });
  // The lane itself lies in the default parent, which sets no limits.
  expect(graph.getCellContainmentArea(lane)).toBe(null);
});

test('parents grow with a resized child, and without that the child is cut off at their border', () => {
  const outer = vertex(null, 0, 0, 200, 100);
  const inner = vertex(outer, 10, 10, 100, 50);
  const child = vertex(inner, 10, 10, 20, 20);
  // Growth climbs from parent to parent: the inner one needs 10 + 300 = 310, and with that the
  // outer one needs 10 + 310 = 320.
  graph.resizeCell(child, new qzRectangle(10, 10, 300, 20));
  expect([box(inner), box(outer)]).toEqual([
    [10, 10, 310, 50],
    [0, 0, 320, 100],
  ]);
  graph.setExtendParents(false);
  // The child would reach from -20 to 380. Since the parent no longer grows, both ends are cut,
  // which leaves 0 to 310.
  graph.resizeCell(child, new qzRectangle(-20, 10, 400, 20));
  expect(box(child)).toEqual([0, 10, 310, 20]);
  // Moved cells and those of a smaller parent keep their size.
  graph.moveCells([child], 500, 500);
  expect(box(child)).toEqual([0, 30, 310, 20]);
});

test('a locked parent keeps its size, whatever is in it', () => {
  const parent = vertex(null, 0, 0, 200, 100, 'locked=1');
  const child = vertex(parent, 10, 10, 20, 20);
  // The parent can't grow, so the child is cut at the right border: 200 - 10 = 190.
  graph.resizeCell(child, new qzRectangle(10, 10, 300, 20));
  expect([box(child), box(parent)]).toEqual([
    [10, 10, 190, 20],
    [0, 0, 200, 100],
  ]);
});

test('what stands beside its parent stays there when that gets another size', () => {
  const parent = vertex(null, 0, 0, 100, 40);
  const name = vertex(parent, 0, 0, 40, 20);
  // The centre is at x = -30 + 20 = -10, left of the parent, and that marks the child as one that
  // stands outside and isn't brought back.
  graph.getModel().setGeometry(name, new qzGeometry(-30, 40, 40, 20));
  graph.resizeCell(parent, new qzRectangle(0, 0, 200, 80), true);
  expect(box(name)).toEqual([-60, 80, 80, 40]);
});

test('what is dropped on a title goes below it, and the parent grows as much as that takes', () => {
  const lane = vertex(null, 0, 0, 200, 100, 'shape=swimlane;startSize=30');
  const child = vertex(null, 20, 10, 50, 80);
  // The child is counted from below the title, not from its own y of 10, so the lane needs 30 + 80
  // = 110.
  graph.moveCells([child], 0, 0, false, lane);
  expect([box(child), box(lane)]).toEqual([
    [20, 30, 50, 80],
    [0, 0, 200, 110],
  ]);
});

test('a bar that is as wide as its parent stays so when that grows for something else', () => {
  const parent = vertex(null, 0, 0, 200, 100);
  const [bar, name] = ['1', '0'].map(value => vertex(parent, 0, 0, 200, 20, `resizeWidth=${value};`));
  // The parent needs 180 + 70 = 250, which is 1.25 times its width, and the bar follows by that
  // factor. Its height stays, as its style only names the width.
  graph.moveCells([vertex(null, 180, 50, 70, 80)], 0, 0, false, parent);
  expect([parent, bar, name].map(box)).toEqual([
    [0, 0, 250, 130],
    [0, 0, 250, 20],
    [0, 0, 200, 20],
  ]);
});

test('a parent grows for all that is moved into it, and what is moved keeps its arrangement', () => {
  const parent = vertex(null, 0, 0, 200, 100);
  const children = [
    [300, 50],
    [300, 150],
    [500, 50],
  ].map(([x, y]) => vertex(null, x, y, 40, 40));
  // The parent has to fit the cell furthest right, 300 + 40 = 340, and the lowest, 170 + 40 = 210.
  // Growing for one cell must not shift those still waiting for their turn.
  graph.moveCells(children, -200, 20, false, parent);
  expect([parent, ...children].map(box)).toEqual([
    [0, 0, 340, 210],
    [100, 70, 40, 40],
    [100, 170, 40, 40],
    [300, 70, 40, 40],
  ]);
});

// The cells stop as one group, since stopping each by itself would change the distance between
// them. In the first row they have 50 to the left and 20 above, so both move by (-50, -20). In the
// turned parent the group starts 60 from the left side, so both rise by 60.
test.each([
  [
    '',
    [-80, -100],
    [
      [0, 0, 40, 20],
      [60, 30, 40, 20],
    ],
  ],
  [
    '',
    [500, 10],
    [
      [100, 30, 40, 20],
      [160, 60, 40, 20],
    ],
  ],
  // Its left side is at the top of the page
  [
    'rotation=90',
    [0, -500],
    [
      [50, -40, 40, 20],
      [110, -10, 40, 20],
    ],
  ],
])('cells that are moved together stop together at the border of a parent with "%s"', (style, [dx, dy], places) => {
  const parent = vertex(null, 0, 0, 200, 100, style);
  const cells = [vertex(parent, 50, 20, 40, 20, style), vertex(parent, 110, 50, 40, 20, style)];
  // What sticks out holds nothing back
  const port = vertex(parent, 90, 40, 10, 10);
  graph.getModel().setGeometry(port, new qzGeometry(-30, 40, 10, 10));
  graph.moveCells([...cells, port], dx, dy);
  expect(cells.map(box)).toEqual(places);
});

test('children follow their parent, as far as their styles say', () => {
  const parent = vertex(null, 0, 0, 100, 100);
  const free = vertex(parent, 10, 10, 20, 20);
  const fixed = vertex(parent, 50, 50, 20, 10, 'aspect=fixed;resizeWidth=1');
  // The place follows both factors, 2 and 3, but with a fixed aspect the width and height both
  // take 2.
  graph.resizeCell(parent, new qzRectangle(0, 0, 200, 300), true);
  expect([box(free), box(fixed)]).toEqual([
    [20, 30, 40, 60],
    [100, 150, 40, 20],
  ]);
});

test('the folded size keeps the visible corner of a turned cell in place', () => {
  const cell = vertex(null, 0, 0, 100, 50, 'rotation=90');
  const geometry = new qzGeometry(0, 0, 100, 50);
  geometry.alternateBounds = new qzRectangle(0, 0, 40, 20);
  // The cell's own top left corner is seen at (75, -25) after the turn. A size of 40 by 20 with
  // that corner has its centre at (65, -5), hence 65 - 20 = 45 and -5 - 10 = -15.
  graph.updateAlternateBounds(cell, geometry);
  expect(geometry.alternateBounds.x).toBeCloseTo(45);
  expect(geometry.alternateBounds.y).toBeCloseTo(-15);
});

test('folding and unfolding gives a container its size back', () => {
  const lane = vertex(null, 20, 30, 200, 150, 'shape=swimlane;startSize=30');
  const child = vertex(lane, 10, 40, 50, 50);
  expect(graph.getFoldableCells([lane, child], true)).toEqual([lane]);
  graph.foldCells(true, false, [lane]);
  expect([graph.isCellCollapsed(lane), ...box(lane).slice(0, 2)]).toEqual([true, 20, 30]);
  expect(lane.geometry!.height).toBeLessThan(150);
  expect(graph.getFoldableCells([lane], true)).toEqual([]);
  graph.foldCells(false, false, [lane]);
  expect([box(lane), box(child)]).toEqual([
    [20, 30, 200, 150],
    [10, 40, 50, 50],
  ]);
});

test('the preferred size follows the label', () => {
  const size = (value: string, style = '', gridEnabled = false) => {
    const { width, height } = graph.getPreferredSizeForCell(
      graph.createVertex(null, null, value, 0, 0, 1, 1, style),
      null,
      gridEnabled,
    )!;
    return [width, height];
  };
  expect(size('')).toEqual([40, 40]);
  const [width, height] = size('Some words');
  expect(width).toBeGreaterThan(height);
  expect(size('Some words', 'spacing=12')).toEqual([width + 20, height + 20]);
  expect(size('Some words', 'horizontal=0')).toEqual([height, width]);
  expect(size('Some words', '', true).map(side => side % 10)).toEqual([0, 0]);
  expect(size('Some\nwords')[1]).toBeGreaterThan(height);
  // Measured as the three characters it shows; as markup it would have no text.
  expect(size('<b>')[0]).toBeGreaterThan(8);
});

test.each([0, 90, 30])(
  'what lies in a shape that is turned by %i degrees keeps its share of it in another size',
  rotation => {
    // With both switched off, nothing but the scaling moves or sizes the children.
    graph.setExtendParents(false);
    graph.setConstrainChildren(false);
    const outer = vertex(null, 0, 0, 200, 100, `rotation=${rotation}`);
    const upright = vertex(outer, 0, 0, 100, 20, `rotation=${rotation}`);
    const across = vertex(outer, 130, 30, 100, 40, `rotation=${rotation + 90}`);
    const slanted = vertex(outer, 20, 60, 20, 20, `rotation=${rotation + 45}`);
    const edge = graph.insertEdge(outer, null, '', null, null);
    edge.geometry!.points = [new qzPoint(200, 100)];
    // Read at each call, since the middle moves from (100, 50) to (200, 50) when the shape is
    // resized.
    const middle = (): qzPoint => new qzPoint(outer.geometry!.width / 2, outer.geometry!.height / 2);
    const turn = (cell: qzCell, degrees: number): void => {
      const geometry = cell.geometry!.clone();
      geometry.rotate(degrees, middle());
      graph.getModel().setGeometry(cell, geometry);
    };
    const inside = [upright, across, slanted, edge];
    for (const cell of inside) turn(cell, rotation);
    graph.resizeCell(outer, new qzRectangle(0, 0, 400, 100), true);
    for (const cell of inside) turn(cell, -rotation);
    const rounded = [upright, across, slanted].map(cell => box(cell).map(length => Math.round(length * 10) / 10 + 0));
    // The same for each rotation, as only the own turn of a child counts. The one lying across
    // takes the doubled width in its height, 40 to 80. The slanted one grows by the root of 2 on
    // both sides, 20 to 28.3.
    expect(rounded).toEqual([
      [0, 0, 200, 20],
      [310, 10, 100, 80],
      [45.9, 55.9, 28.3, 28.3],
    ]);
    expect(edge.geometry!.points![0].x).toBeCloseTo(400);
  },
);

test('a turned text grows along its line', () => {
  const text = vertex(null, 100, 100, 40, 20, 'rotation=90;');
  graph.getModel().setValue(text, 'Entrance to the large hall');
  graph.updateCellSize(text);
  const { width, height } = text.geometry!;
  // The corner that is seen at the top right
  const [x, y] = [text.geometry!.getCenterX() + height / 2, text.geometry!.getCenterY() - width / 2];
  expect(width).toBeGreaterThan(60);
  // Before, the centre was (120, 110) and this corner at (120 + 10, 110 - 20); the longer text
  // must leave it there.
  expect([x, y].map(Math.round)).toEqual([130, 90]);
});
