/*
 * Checks that a large diagram which `followShift` takes along as a whole lies just where a view
 * built from scratch would put it. The test moves all cells of a diagram of 900 boxes, lets a
 * further step follow, and compares the states with those of a second graph on the same model.
 * Then it paints what is still queued and holds painted shapes and the hit test against the
 * states.
 */
import { expect, test, vi } from 'vitest';
import type { qzCell } from '../../model/qzCell';
import { qzPoint } from '../../util/qzPoint';
import { openGraph } from '../openGraph.testing';
import { qzGraph } from '../qzGraph';

const COLUMNS = 30;

/** Boxes in rows with more lines between them than there are boxes, some with bends, in a group, with a label or with a loose end. */
function openDiagram(): qzGraph {
  // Fixed in the corner of the page, so that `getBoundingClientRect` and the states count from the
  // same origin.
  const graph = openGraph('position:fixed;left:0;top:0;width:800px;height:600px;overflow:hidden');
  // One transaction, since points and flags are set straight on geometries below, which records no
  // change of its own.
  graph.model.beginUpdate();
  const boxes = Array.from({ length: 900 }, (_, i) =>
    graph.insertVertex(null, `v${i}`, `${i}`, (i % COLUMNS) * 160, Math.floor(i / COLUMNS) * 100, 100, 40),
  );
  boxes.forEach((box, i) => {
    if (i === 0) return;
    const edge = graph.insertEdge(null, `e${i}`, '', boxes[i - 1], box, 'edgeStyle=orthogonalEdgeStyle');
    if (i % 10 === 5) graph.insertEdge(null, `back${i}`, '', box, boxes[i - 1], 'edgeStyle=orthogonalEdgeStyle');
    if (i % 50 === 1) edge.geometry!.points = [new qzPoint(box.geometry!.x - 30, box.geometry!.y + 70)];
    if (i % 50 === 2) graph.insertVertex(edge, `label${i}`, '', 0.5, 10, 20, 10).geometry!.relative = true;
    if (i % 50 === 3) graph.insertVertex(box, `part${i}`, '', 10, 10, 30, 20);
  });
  const loose = graph.insertEdge(null, 'loose', '', boxes[3], null);
  loose.geometry!.targetPoint = new qzPoint(500, 90);
  graph.model.endUpdate();
  graph.view.largeDrawing!.queue.paintAll();
  return graph;
}

const moveAll = (graph: qzGraph, dx = 30, dy = 40): unknown =>
  graph.moveCells(graph.getChildCells(graph.getDefaultParent()), dx, dy);

/** Where everything lies on the screen: the points of lines, and the corners of boxes. */
const getPlaces = ({ model, view }: qzGraph): Record<string, number[]> =>
  Object.fromEntries(
    Object.values(model.cells!).flatMap(cell => {
      const state = cell.vertex || cell.edge ? view.getState(cell) : null;
      const points = state?.absolutePoints ?? (state ? [state] : []);
      return state ? [[cell.id, points.flatMap(({ x, y }) => [x, y].map(Math.round))]] : [];
    }),
  );

const getPlacesInNewWindow = ({ model, view }: qzGraph): Record<string, number[]> => {
  // Shares the model but not the states, so its places come from the geometries and owe nothing to
  // the shift.
  const other = new qzGraph(document.createElement('div'), model);
  other.view.scaleAndTranslate(view.scale, view.translate.x, view.translate.y);
  const places = getPlaces(other);
  other.destroy();
  return places;
};

test.each<[string, (graph: qzGraph, cells: Record<string, qzCell>) => void]>([
  ['nothing else', () => {}],
  ['a zoom', graph => graph.view.scaleAndTranslate(0.5, 100, 50)],
  ['a move back', graph => void moveAll(graph, -30, -40)],
  ['a move of one box', (graph, { v40 }) => void graph.moveCells([v40], 20, 55)],
  ['another colour', (graph, { v40 }) => void graph.setCellStyles('fillColor', 'red', [v40])],
  ['a box in the way of a line', graph => void graph.insertVertex(null, 'new', 'new', 140, 50, 40, 40)],
])('a large diagram that is moved as a whole is where it would be in a new window, also after %s', (_name, next) => {
  const graph = openDiagram();
  // The spy still calls the real method. Just the shift has to do without it, so this is checked
  // before `next`, which may validate.
  const validate = vi.spyOn(graph.view, 'validateInvalidState');
  moveAll(graph);
  expect(validate).not.toHaveBeenCalled();
  // In the last case the shift has put `v0` at x 30 to 130 and `v1` at 190, both centred on y 60.
  // The new box covers x 140 to 180 and y 50 to 90, right between them.
  next(graph, graph.model.cells as Record<string, qzCell>);
  expect(getPlaces(graph)).toEqual(getPlacesInNewWindow(graph));

  graph.view.largeDrawing!.queue.paintAll();
  for (const id of ['v0', 'v40', 'part3']) {
    const state = graph.view.getState(graph.model.getCell(id))!;
    const painted = state.shape!.node.getBoundingClientRect();
    // Lines run through the middle of pixels
    expect(Math.abs(painted.x + painted.width / 2 - state.getCenterX())).toBeLessThan(1);
    expect(Math.abs(painted.y + painted.height / 2 - state.getCenterY())).toBeLessThan(1);
    // The centre of `part3` lies in its box `v3` too, and the inner cell has to be found.
    expect(graph.getCellAt(state.getCenterX(), state.getCenterY())?.id).toBe(id);
  }
});
