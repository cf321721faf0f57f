/*
 * Checks what the view makes of a model: where states lie on the screen, which cells have one, and
 * how little is painted again after a change. Tests edit a fresh diagram through the graph, the
 * model or the view, then read states, spies or painted nodes straight away, so they rely on the
 * view being validated by then. Expected places mostly follow from scale × (translate + model
 * place), with sizes times the scale. A few tests measure painted SVG by `getTotalLength` and
 * `getComputedStyle`, and need an environment that implements these.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import type { PerimeterFunction } from '../../types';
import { qzEvent } from '../../util/qzEvent';
import { qzImage } from '../../util/qzImage';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { openGraph } from '../openGraph.testing';
import type { qzCellState } from '../qzCellState';
import type { qzGraph } from '../qzGraph';
import { qzStyleRegistry } from '../qzStyleRegistry';

let graph: qzGraph;
beforeEach(() => {
  graph = openGraph();
});

/**
 * The fixed size of 100 × 40 enters most expected numbers below. A parent of null puts the cell on
 * the top level.
 */
const vertex = (x: number, y: number, style = '', parent: qzCell | null = null): qzCell =>
  graph.insertVertex(parent, null, '', x, y, 100, 40, style);
/**
 * In screen units. Throws for a cell that has no state, so hidden cells are checked by `getState`
 * instead.
 */
const bounds = (cell: qzCell): number[] => {
  const { x, y, width, height } = graph.view.getState(cell)!;
  return [x, y, width, height];
};

test('an empty diagram has bounds without a size at its origin', () => {
  graph.view.scaleAndTranslate(2, 10, 20);
  expect(graph.view.getGraphBounds()).toEqual(new qzRectangle(20, 40, 0, 0));
});

test('a vertex without a geometry moves with the view', () => {
  const cell = vertex(20, 30);
  // The former place (20, 30) must leave no trace: the cell falls back to the origin of its
  // parent, which is seen at (2 × 10, 2 × 20).
  graph.getModel().setGeometry(cell, null);
  graph.view.scaleAndTranslate(2, 10, 20);
  expect(bounds(cell)).toEqual([20, 40, 0, 0]);
});

test('children are placed by their parent, also when it is turned', () => {
  // The child is as large as its parent and starts at (10, 5), so it sticks out. With these on,
  // the edit might adapt one of them and the numbers below would not hold.
  graph.extendParentsOnAdd = graph.constrainChildren = false;
  const parent = vertex(20, 30);
  const child = vertex(10, 5, '', parent);
  const fixed = graph.insertVertex(parent, null, '', 0.5, 1, 20, 10, '', true);
  const geometry = fixed.geometry!.clone();
  geometry.offset = new qzPoint(-10, 0);
  graph.getModel().setGeometry(fixed, geometry);
  graph.view.setScale(2);
  expect(bounds(child)).toEqual([60, 70, 200, 80]);
  // The origin stays in units of the model, whatever the scale: x is 20 + 0.5 × 100 − 10 = 60, y
  // is 30 + 1 × 40 = 70. That it equals the screen place of the other child is chance.
  expect(graph.view.getState(fixed)!.origin).toMatchObject({ x: 60, y: 70 });

  graph.setCellStyles('rotation', 180, [parent]);
  // The middle (70, 75) turns around that of the parent, (70, 50), and gets to (70, 25). The
  // corner is then (60, 20), seen at (120, 40). Rounding takes away what the sine and cosine of
  // the angle leave over.
  expect(bounds(fixed).map(Math.round)).toEqual([120, 40, 40, 20]);
});

test('what plug-ins register for edges and outlines finds the same places at each zoom, and states tell where they are seen', () => {
  const from = graph.insertVertex(null, null, '', 0, 0, 40, 40);
  const to = graph.insertVertex(null, null, '', 200, 100, 40, 40);
  // Both measure by the scale of the view, as plug-ins do that know places on the screen
  const outline: PerimeterFunction = ({ x, y }, vertex) => new qzPoint(x + 5 * vertex!.view.scale, y);
  qzStyleRegistry.putValue('cornerOutline', outline);
  // While cells are placed, the view reports a scale of 1 and no translation, so this formula
  // yields units of the model. If the real scale showed through, the point would be scaled twice.
  // The registry does not belong to the graph, and nothing here takes the two names out again.
  qzStyleRegistry.putValue('viaPoint', (edge: qzCellState, _source, _target, _points, result: qzPoint[]) => {
    const { scale, translate } = edge.view;
    result.push(new qzPoint((100 + translate.x) * scale, (-20 + translate.y) * scale));
  });
  graph.setCellStyles('perimeter', 'cornerOutline', [from, to]);
  const edge = graph.insertEdge(null, null, '', from, to, 'edgeStyle=viaPoint');
  const getPoints = (): number[][] => graph.view.getState(edge)!.absolutePoints!.map(({ x, y }) => [x, y]);
  expect(getPoints()).toEqual([
    [5, 0],
    [100, -20],
    [205, 100],
  ]);
  graph.view.scaleAndTranslate(2, 10, 20);
  graph.refresh();
  // Each point is the earlier one moved and doubled: (5, 0) gives (2 × 15, 2 × 20), and (100, −20)
  // gives (2 × 110, 0). The refresh makes sure that a new calculation at this zoom agrees.
  expect(getPoints()).toEqual([
    [30, 40],
    [220, 0],
    [430, 240],
  ]);
});

test('a diagram that has moved with the view looks as if it were painted anew', () => {
  const [a, b] = [0, 200].map(x => graph.insertVertex(null, null, 'text', x, x, 80, 40, 'rotation=30;'));
  graph.insertVertex(a, null, 'port', 1, 0.5, 10, 10, 'labelPosition=right;', true);
  for (const style of ['', 'exitX=1;exitY=0.3;', 'edgeStyle=orthogonalEdgeStyle;entryX=0;entryY=0.5;']) {
    const edge = graph.insertEdge(null, null, 'label', a, b, style);
    graph.insertVertex(edge, null, 'end', 0.5, 10, 10, 10, '', true);
  }
  const plain = graph.insertEdge(null, null, '', a, b);
  // The last edge has an empty label, so the place of that is compared by its state rather than by
  // the picture.
  const getPicture = (): unknown => [graph.view.copyCells().innerHTML, graph.view.getState(plain)!.absoluteOffset];
  for (const scale of [1, 0.5]) {
    graph.view.setScale(scale);
    graph.view.setTranslate(40, 20 / scale);
    // Has to be taken before the refresh, which would hide anything that the move left behind.
    const moved = getPicture();
    graph.refresh();
    expect(moved).toEqual(getPicture());
  }
});

test('an edge follows a terminal that is coloured and moved in one step', () => {
  const [source, target] = [vertex(0, 0), vertex(300, 0)];
  const edge = graph.insertEdge(null, null, '', source, target);
  transaction(graph.getModel(), () => {
    graph.moveCells([target], 0, 80);
    graph.setCellStyles('strokeColor', 'red', [source, target, edge]);
  });
  const end = graph.view.getState(edge)!.absolutePoints!.at(-1)!;
  // The target now spans 80 to 120 in y. An end that had stayed with the old box would be at 40 or
  // above.
  expect(end.y).toBeGreaterThan(40);
  graph.setCellStyles('strokeColor', 'green', [edge]);
  // The other order: colours first, then the move. A change of style alone must not keep the edge
  // from being routed again. Back on one level, both middles are at y = 20, and so is the end.
  transaction(graph.getModel(), () => {
    graph.setCellStyles('strokeColor', 'blue', [source, target, edge]);
    graph.moveCells([target], 0, -80);
  });
  expect(graph.view.getState(edge)!.absolutePoints!.at(-1)!.y).toBe(20);
});

test('what was there moves into a new group', () => {
  const cell = vertex(0, 0);
  // The group is made within the same transaction, so the view meets a new parent and a moved
  // child at once. The cell keeps its own (0, 0), which now counts from the group.
  transaction(graph.getModel(), () => graph.getModel().add(vertex(20, 80), cell));
  expect(bounds(cell)).toEqual([20, 80, 100, 40]);
});

test.each([
  ['labelPosition=left;labelWidth=80', [-160, 0]],
  ['labelPosition=left', [-200, 0]],
  ['labelPosition=right;verticalLabelPosition=bottom', [200, 80]],
  ['labelWidth=80;align=right', [40, 0]],
])('the label of a vertex with "%s"', (style, expected) => {
  const cell = vertex(0, 0, style);
  // At this scale, a label to the left is shifted by its own width, −80 × 2, or by that of the
  // shape if it has none, −100 × 2. Aligned to the right, it takes up what the shape has left
  // over: (100 − 80) × 2 = 40.
  graph.view.setScale(2);
  const { x, y } = graph.view.getState(cell)!.absoluteOffset;
  expect([x, y]).toEqual(expected);
});

test('an edge is seen to connect the outermost folded group, and goes with a hidden terminal', () => {
  const outer = vertex(0, 0);
  const inner = vertex(0, 0, '', outer);
  const cell = vertex(0, 0, '', inner);
  const other = vertex(300, 0);
  const edge = graph.insertEdge(null, null, '', other, cell);
  const terminal = () => graph.view.getVisibleTerminal(edge, false);
  const model = graph.getModel();
  expect(terminal()).toBe(cell);
  model.setCollapsed(inner, true);
  expect(terminal()).toBe(inner);
  model.setCollapsed(outer, true);
  expect(terminal()).toBe(outer);
  expect(graph.view.getState(cell)).toBe(null);

  const layer = graph.addCell(graph.cloneCell(graph.getDefaultParent()), model.getRoot());
  transaction(model, () => {
    model.add(layer, other);
    model.setVisible(layer, false);
  });
  expect(graph.view.getState(edge)).toBe(null);
  // One more validation while the terminal is hidden: the view must not forget the edge over it,
  // since nothing but the layer changes afterwards.
  graph.view.validate();
  model.setVisible(layer, true);
  expect(graph.view.getState(edge)?.shape).toBeTruthy();
});

test('an edge between shapes of a folded group is no loop on that, and comes back with them', () => {
  const group = vertex(0, 0);
  const cells = [vertex(0, 0, '', group), vertex(0, 80, '', group)];
  // Folding leads the ends of the first two edges to the group on both sides, which hides them.
  // The third is a loop in the model itself and stays.
  const edges = [cells, [cells[0], group], [group, group]].map(([source, target]) =>
    graph.insertEdge(null, null, '', source, target),
  );
  const areShown = (): boolean[] => edges.map(edge => !!graph.view.getState(edge)?.absolutePoints?.length);
  graph.foldCells(true, false, [group]);
  expect(areShown()).toEqual([false, false, true]);
  graph.foldCells(false, false, [group]);
  expect(areShown()).toEqual([true, true, true]);
});

test('cells that are coloured while they are hidden are shown in their new colours', () => {
  const model = graph.getModel();
  const cells = [vertex(0, 0), vertex(200, 0)];
  const show = (visible: boolean): void =>
    transaction(model, () => {
      for (const cell of cells) model.setVisible(cell, visible);
    });
  show(false);
  graph.setCellStyles('fillColor', '#ff0000', [cells[1]]);
  show(true);
  expect(graph.view.getState(cells[1])!.shape!.fill).toBe('#ff0000');
});

test('a position along an edge and back', () => {
  const edge = graph.insertEdge(null, null, '', vertex(0, 0), vertex(300, 200), 'edgeStyle=orthogonalEdgeStyle;');
  const { view } = graph;
  view.setScale(2);
  const state = view.getState(edge)!;
  const geometry = edge.geometry!.clone();
  geometry.x = -0.5;
  geometry.y = 10;
  const point = view.getPoint(state, geometry)!;
  // To the left of the direction: above a line that runs to the right
  expect([point.x, point.y]).toEqual([415, 20]);
  const relative = view.getRelativePoint(state, point.x, point.y);
  expect([relative.x, relative.y].map(value => Math.round(value * 1000) / 1000)).toEqual([-0.5, 10]);
  geometry.offset = new qzPoint(3, 4);
  expect(view.getPoint(state, geometry)).toMatchObject({ x: 421, y: 28 });
});

test.each([
  ['one bend', 'entryX=0;entryY=0.5;'],
  ['two bends', 'entryX=0.5;entryY=0;'],
])('the label of a curved edge with %s lies on its line, until it is moved', (_name, ends) => {
  const style = `edgeStyle=orthogonalEdgeStyle;curved=1;endArrow=none;exitX=0.5;exitY=1;${ends}`;
  const edge = graph.insertEdge(null, null, 'label', vertex(0, 0), vertex(300, 200), style);
  const state = graph.view.getState(edge)!;
  const line = state.shape!.node.querySelector('path')!;
  // The curve cuts the corners of the route, so the middle is taken from the painted path. Scale
  // and translation are untouched here, which lets its coordinates be compared with those of the
  // state.
  const middle = line.getPointAtLength(line.getTotalLength() / 2);
  expect(Math.hypot(state.absoluteOffset.x - middle.x, state.absoluteOffset.y - middle.y)).toBeLessThan(2);
  const moved = edge.geometry!.clone();
  moved.y = 30;
  graph.getModel().setGeometry(edge, moved);
  // The state from before the change is read again: it has to be updated in place, not replaced.
  expect(state.absoluteOffset).toEqual(graph.view.getPoint(state, moved));
});

test('only what changed is painted and measured again', () => {
  const cells = [0, 1, 2, 3].map(i => vertex(i * 150, 0));
  // Spied on after the cells are inserted, so that their first painting doesn't count. The real
  // methods still run.
  const redraw = vi.spyOn(graph.cellRenderer, 'redraw');
  const measure = vi.spyOn(graph.view, 'updateBoundingBox');
  graph.moveCells([cells[3]], 50, 0);
  const painted = redraw.mock.calls.map(([state]) => state.cell).filter(cell => cell.vertex);
  expect(painted).toEqual([cells[3]]);
  expect(measure.mock.calls.filter(([state]) => state.cell.vertex)).toHaveLength(1);
  // The others reach from 0 to 400 and the moved one to 600: their extent must be kept although
  // they aren't measured again.
  expect(graph.getGraphBounds().width).toBeGreaterThan(599);
});

test('a diagram that was taken off the view shows again', () => {
  const cell = vertex(0, 0);
  const { model, view } = graph;
  const first = model.root;
  // Goes to an empty root and back to the first. The view is cleared while the model still has the
  // root that is being left.
  for (const root of [model.createRoot(), first]) {
    view.clear(model.root, true);
    model.rootChanged(root);
    view.validate();
  }
  expect(view.getState(cell)?.shape?.node.isConnected).toBe(true);
});

test('cells are painted and found in their order, with all that they hold', () => {
  const [a, b, c] = [vertex(0, 0), vertex(20, 0), vertex(40, 0)];
  const child = vertex(5, 5, '', a);
  const { view } = graph;
  const pane = view.getDrawPane();
  const painted = (): qzCell[] => {
    const nodes = [...pane.children];
    return [a, b, c, child]
      .map(cell => ({ cell, at: nodes.indexOf(view.getState(cell)!.shape!.node) }))
      .sort((one, two) => one.at - two.at)
      .map(({ cell }) => cell);
  };
  // The point (60, 20) lies in all four cells at first. What is on top comes first, so the result
  // is the painting order reversed.
  const found = (): qzCell[] => view.stateIndex.getStatesAt(60, 20).map(state => state.cell);
  expect(painted()).toEqual([a, child, b, c]);
  expect(found()).toEqual([c, b, child, a]);

  graph.orderCells(false, [a]);
  expect(painted()).toEqual([b, c, a, child]);
  expect(found()).toEqual([child, a, c, b]);

  graph.moveCells([b], 500, 0);
  graph.removeCells([c]);
  expect(found()).toEqual([child, a]);
  expect(view.stateIndex.getStatesAt(570, 20).map(state => state.cell)).toEqual([b]);
});

test('entering a group can be undone', () => {
  const group = vertex(50, 50);
  const child = vertex(10, 10, '', group);
  const outside = vertex(300, 0);
  const events: string[] = [];
  let edit: any;
  graph.view.addListener(qzEvent.UNDO, (_sender, event) => {
    edit = event.getProperty('edit');
  });
  for (const name of [qzEvent.UP, qzEvent.DOWN]) graph.view.addListener(name, () => events.push(name));

  graph.view.setCurrentRoot(group);
  // Inside the group, places count from its corner, so its own (50, 50) drops out until the step
  // is undone.
  expect(bounds(child)).toEqual([10, 10, 100, 40]);
  expect(graph.view.getState(outside)).toBe(null);
  edit.undo();
  expect(bounds(child)).toEqual([60, 60, 100, 40]);
  edit.redo();
  expect(graph.view.currentRoot).toBe(group);
  expect(events).toEqual([qzEvent.DOWN, qzEvent.UP, qzEvent.DOWN]);
});

test('the picture of the background stays in place when the view moves', () => {
  const pixel = 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=';
  graph.setBackgroundImage(new qzImage(pixel, 30, 20, 5, 0));
  graph.view.validate();
  const shape = graph.view.backgroundImage!;
  const picture = shape.node.firstElementChild!;
  const redraw = vi.spyOn(shape, 'redraw');
  graph.view.scaleAndTranslate(2, 10, 0);
  expect(shape.node.firstElementChild).toBe(picture);
  // Seen at x = 2 × (10 + 5), and twice as large as 30 × 20. The same element is moved, without a
  // redraw of its shape.
  expect(['x', 'y', 'width', 'height'].map(name => picture.getAttribute(name))).toEqual(['30', '0', '60', '40']);
  expect(redraw).not.toHaveBeenCalled();
  graph.setBackgroundImage(null);
  graph.view.validate();
  expect(graph.view.getBackgroundPane().childElementCount).toBe(0);
});

test('thin lines are at least a pixel wide, and stay thinner than others when they are enlarged', () => {
  const shapes = [0.5, 1].map(width => graph.insertVertex(null, null, '', 0, 0, 40, 30, `strokeWidth=${width}`));
  const measure = (): number[] =>
    shapes.map(shape => {
      const { node } = graph.view.getState(shape)!.shape!;
      // The computed width is in units of the model, as the drawing is scaled as a whole. Times
      // the scale, it is what is seen.
      return Number.parseFloat(getComputedStyle(node.firstElementChild!).strokeWidth) * graph.view.scale;
    });
  const widths = [0.5, 1, 4].map(scale => {
    graph.view.setScale(scale);
    return measure();
  });
  // One row for each scale. At 0.5 both would be thinner than a pixel and are raised to it; at 4
  // they have room to differ, 0.5 × 4 and 1 × 4.
  expect(widths).toEqual([
    [1, 1],
    [1, 1],
    [2, 4],
  ]);
});
