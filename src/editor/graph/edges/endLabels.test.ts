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
    const isCovering = [order, item].flatMap(cell =>
      labels.map(label =>
        qzUtils.intersects(graph.view.getState(cell)!, graph.view.getState(label)!.text!.boundingBox!),
      ),
    );
    expect([x, y, ...isCovering]).toEqual([x, y, false, false, false, false]);
  }
});
