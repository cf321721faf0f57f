import { expect, test } from 'vitest';
import { qzUtils } from '../../../core/util/qzUtils';
import { openGraph } from '../openGraph.testing';

test('multiplicities stand beside the classes, whichever way the line leaves these', () => {
  const graph = openGraph(800, 600);
  const insert = (value: string, x: number, y: number) => graph.insertVertex(null, null, value, x, y, 100, 60, '');
  const [order, item] = [insert('Order', 300, 250), insert('Item', 0, 0)];
  const edge = graph.insertEdge(null, null, '', order, item, 'edgeStyle=orthogonalEdgeStyle;');
  const ends = [
    { x: -1, style: 'align=left' },
    { x: 1, style: 'align=right' },
  ];
  const labels = ends.map(({ x, style }) =>
    graph.insertVertex(edge, null, '0..*', x, 0, 0, 0, `edgeLabel;html=1;${style};verticalAlign=bottom;`, true),
  );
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
    expect([x, y, ...isCovering]).toEqual([x, y, false, false, false, false]);
  }
});

test('a label that is moved away from the end of its line lies there also when the diagram is opened again', () => {
  const graph = openGraph(800, 600);
  const [right, left] = [300, 20].map(x => graph.insertVertex(null, null, '', x, 250, 100, 60, ''));
  const edge = graph.insertEdge(null, null, '', right, left, '');
  const label = graph.insertVertex(edge, null, 'customer', -1, 0, 0, 0, 'edgeLabel;html=1;align=left;', true);
  const getLeft = (): number => graph.view.getState(label)!.text!.boundingBox!.x;
  const before = getLeft();
  graph.moveCells([label], -10, -20);
  expect(getLeft()).toBeCloseTo(before - 10, 0);
  graph.refresh();
  expect(getLeft()).toBeCloseTo(before - 10, 0);
});
