/*
 * Checks on a real graph that labels at the ends of lines keep clear of the shapes there. Each
 * test inserts shapes and an edge, moves something, and then compares the bounding boxes of
 * painted texts from the view's states. Both kinds of label are covered: child cells of an edge,
 * and the edge's own value.
 */
import { expect, test } from 'vitest';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { openGraph } from '../openGraph.testing';

test('multiplicities stand beside the classes, whichever way the line leaves these', () => {
  const graph = openGraph(800, 600);
  const insert = (value: string, x: number, y: number) => graph.insertVertex(null, null, value, x, y, 100, 60, '');
  const [order, item] = [insert('Order', 300, 250), insert('Item', 0, 0)];
  const edge = graph.insertEdge(null, null, '', order, item, 'edgeStyle=orthogonalEdgeStyle;');
  // In relative geometry, x = -1 is the source end and 1 the target end.
  const ends = [
    { x: -1, style: 'align=left' },
    { x: 1, style: 'align=right' },
  ];
  const labels = ends.map(({ x, style }) =>
    graph.insertVertex(edge, null, '0..*', x, 0, 0, 0, `edgeLabel;html=1;${style};verticalAlign=bottom;`, true),
  );
  // Right, left, above and below the order; the first place comes again to show that no correction
  // from another side sticks.
  for (const [x, y] of [
    [600, 250],
    [20, 250],
    [300, 20],
    [300, 500],
    [600, 250],
  ]) {
    graph.translateCell(item, x - item.geometry!.x, y - item.geometry!.y);
    // Painted anew in their places
    graph.setCellStyles('fontColor', `#0000${x}`, labels);
    const isCovering = [order, item].flatMap(cell =>
      labels.map(label =>
        qzUtils.intersects(graph.view.getState(cell)!, graph.view.getState(label)!.text!.boundingBox!),
      ),
    );
    // The place is part of both arrays so that a failure names it. The four flags are two shapes
    // times two labels.
    expect([x, y, ...isCovering]).toEqual([x, y, false, false, false, false]);
  }
});

test('a label that is moved away from the end of its line lies there also when the diagram is opened again', () => {
  const graph = openGraph(800, 600);
  const [right, left] = [300, 20].map(x => graph.insertVertex(null, null, '', x, 250, 100, 60, ''));
  const edge = graph.insertEdge(null, null, '', right, left, '');
  // The line leaves to the left, so this label is shown with right alignment in spite of its
  // style. Unless the move writes that into the style, the text jumps by about its width.
  const label = graph.insertVertex(edge, null, 'customer', -1, 0, 0, 0, 'edgeLabel;html=1;align=left;', true);
  const getLeft = (): number => graph.view.getState(label)!.text!.boundingBox!.x;
  const before = getLeft();
  graph.moveCells([label], -10, -20);
  expect(getLeft()).toBeCloseTo(before - 10, 0);
  graph.refresh();
  expect(getLeft()).toBeCloseTo(before - 10, 0);
});

test("a line's own label at its end covers neither the shape nor the head of the line there", () => {
  const graph = openGraph(800, 600);
  const [whole, part] = [300, 600].map(x => graph.insertVertex(null, null, '', x, 250, 100, 60, ''));
  const style = 'startArrow=diamondThin;startSize=14;edgeStyle=orthogonalEdgeStyle;align=left;verticalAlign=bottom;';
  const edge = graph.insertEdge(null, null, '1', whole, part, style);
  // A y of 3 is the largest distance at which a line's own label still counts as being at its end.
  graph.model.setGeometry(edge, Object.assign(edge.geometry!.clone(), { x: -1, y: 3 }));
  for (const [x, y] of [
    [600, 250],
    [20, 250],
    [300, 20],
    [300, 500],
  ]) {
    graph.translateCell(part, x - part.geometry!.x, y - part.geometry!.y);
    const state = graph.view.getState(edge)!;
    const label = state.text!.boundingBox!;
    const [{ x: endX, y: endY }, next] = state.absolutePoints!;
    // Two squares of size 1 at opposite corners span the first piece of the line. Even a level one
    // thus has an area to intersect: from x = 400 to 500 it is 101 wide and 1 high.
    const line = new qzRectangle(Math.min(endX, next!.x), Math.min(endY, next!.y), 1, 1);
    line.add(new qzRectangle(Math.max(endX, next!.x), Math.max(endY, next!.y), 1, 1));
    const isCovering = [graph.view.getState(whole)!, line].map(box => qzUtils.intersects(box, label));
    expect([x, y, ...isCovering]).toEqual([x, y, false, false]);
  }
});
