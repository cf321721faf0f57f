/*
 * Runs the same checks over all registered shapes, so that a new shape is covered as soon as its
 * import registers it. The names come from the registry of qzCellRenderer, the handles from
 * Graph.handleFactory. Painting is checked at awkward sizes, handles by dragging them nowhere, and
 * connection points by resizing cells that have lines attached.
 */
import { expect, test } from 'vitest';
import { qzGeometry } from '../core/model/qzGeometry';
import { transaction } from '../core/model/transaction';
import { show } from '../core/shape/paintedShape.testing';
import type { qzConnectionConstraint } from '../core/shape/qzConnectionConstraint';
import { qzShape } from '../core/shape/qzShape';
import { qzMouseEvent } from '../core/util/qzMouseEvent';
import { qzCellRenderer } from '../core/view/qzCellRenderer';
import type { qzCellState } from '../core/view/qzCellState';
import { Graph } from '../editor/graph';
import { openGraph } from '../editor/graph/openGraph.testing';
import '../editor/shapes';
import '.';

/** These hold for the editor's own shapes and for those of all families. */

const colors = { fillColor: '#ffffff', strokeColor: '#000000' };
/**
 * The last two are smaller than the fixed parts of many figures, where a subtraction turns
 * negative or a division meets zero.
 */
const sizes = [
  [120, 60],
  [30, 90],
  [3, 2],
  [0, 0],
];
const styles = [{}, { rounded: 1, boundedLbl: 1, fixedSize: 1, double: 1 }];
// Tables ask their graph for the lines between their cells.
const names = Object.keys(qzCellRenderer.defaultShapes).filter(name => name !== 'table');

test.each(sizes)('figures and connection points are valid at %d × %d', (w, h) => {
  const invalid = names.filter(shape =>
    styles.some(style => {
      const shown = show(new qzCellRenderer.defaultShapes[shape](), { ...colors, shape, ...style }, [0, 0, w, h]);
      const points = shown.getConstraints(shown.style, w, h) ?? [];
      const places = points.flatMap(({ point, dx, dy }) => [point!.x, point!.y, dx ?? 0, dy ?? 0]);
      // Negative coordinates are allowed, negative sizes are not: 'rx="-2"' is caught and 'x="-2"'
      // passes.
      const isInvalid = /NaN|undefined|Infinity|(width|height|rx|ry|r)="-/.test(shown.node.innerHTML);
      return isInvalid || !places.every(Number.isFinite);
    }),
  );
  expect(invalid).toEqual([]);
});

test.each(['', 'fixedSize=1;absoluteArcSize=1;strokeWidth=5;'])(
  'no handle moves when it is dragged to where it is, with "%s"',
  variant => {
    const graph = new Graph(document.body.appendChild(document.createElement('div')));
    // At a scale of 1 a forgotten or doubled scale factor would go unnoticed.
    graph.view.setScale(2);
    const insert = (style: string) => graph.insertVertex(null, null, '', 100, 100, 200, 100, style);
    for (const [name, factory] of Object.entries(Graph.handleFactory)) {
      // A class that has its own paintEdgeShape draws lines. A name without a class gives
      // undefined here and is treated as a line too.
      const isEdge = qzCellRenderer.defaultShapes[name]?.prototype.paintEdgeShape !== qzShape.prototype.paintEdgeShape;
      const cell = isEdge
        ? graph.insertEdge(null, null, '', insert(''), insert(''), `shape=${name};${variant}`)
        : insert(`shape=${name};rounded=1;${variant}`);
      // Both ends were inserted at the same place; moving the target from (100, 100) to (400, 140)
      // gives the line a length and a slant.
      if (isEdge) graph.moveCells([cell.target!], 300, 40);
      const state = graph.view.getState(cell)!;
      factory(state).forEach((handle, i) => {
        const before = handle.getPosition(state.getPaintBounds())!;
        handle.setPosition(state.getPaintBounds(), before, new qzMouseEvent(new PointerEvent('pointerup')));
        const after = handle.getPosition(state.getPaintBounds())!;
        const distance = Math.hypot(after.x - before.x, after.y - before.y);
        expect(distance, `handle ${i} of ${name}`).toBeLessThan(1);
        handle.destroy();
      });
    }
    graph.container!.remove();
  },
);

test('lines stay on the connection points of shapes that get another size', () => {
  const graph = openGraph();
  const { model } = graph;
  // Keeps only points with a fixed offset, since a mere share of the size follows a resize by
  // itself. The index is needed to find the same point again later.
  const pinned = names.flatMap(name => {
    const cell = graph.createVertex(null, null, '', 0, 0, 100, 80, `shape=${name};`);
    const points = new qzCellRenderer.defaultShapes[name]().getConstraints({ shape: name }, 100, 80) ?? [];
    return points.flatMap((point, index) => (point.dx || point.dy ? { name, cell, point, index } : []));
  });
  const edges = transaction(model, () =>
    pinned.map(({ cell, point }) => {
      // Pins of one shape share a cell, which is added with the first of them. The edges come back
      // in the order of the pins, so edges[i] belongs to pinned[i].
      if (!cell.parent) graph.addCell(cell);
      const edge = graph.insertEdge(null, null, '', cell, null, '');
      graph.setConnectionConstraint(edge, cell, true, point);
      return edge;
    }),
  );
  transaction(model, () => {
    for (const cell of new Set(pinned.map(({ cell }) => cell))) model.setGeometry(cell, new qzGeometry(0, 0, 230, 150));
  });
  const getPlace = (state: qzCellState, pin: qzConnectionConstraint) => graph.getConnectionPoint(state, pin, false)!;
  const left = pinned.filter(({ cell, index }, i) => {
    const state = graph.view.getState(cell)!;
    // Reads the pin back from the edge, then compares it with the point that the shape offers
    // under the same index at its new size.
    const pin = graph.getConnectionConstraint(graph.view.createState(edges[i]), state, true);
    const place = getPlace(state, pin);
    const expected = getPlace(state, graph.getAllConnectionConstraints(state, true)![index]);
    return Math.hypot(place.x - expected.x, place.y - expected.y) > 0.1;
  });
  // Without this the test would also pass if no pins were found.
  expect(pinned.length).toBeGreaterThan(500);
  expect(left.map(({ name, index }) => `${name} ${index}`)).toEqual([]);
});
