import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { findGrowing, makeWayFor } from '../edges/makingWay';
import { Graph } from '../Graph';
import { addRule } from '../rules';

/** What holds the cells that are moved or resized in an edit, with the sizes from before. */
const holders = new WeakMap<qzUndoableEdit, Map<qzCell, qzGeometry>>();

function watchHolders(graph: Graph, containers: Set<qzCell | null>): void {
  const { openEdit } = graph.model;
  for (const container of containers) {
    if (!container?.vertex) continue;
    for (const [cell, geometry] of findGrowing(graph, container)) {
      const known = holders.get(openEdit) ?? new Map<qzCell, qzGeometry>();
      if (!known.has(cell)) holders.set(openEdit, known.set(cell, geometry));
    }
  }
}

wrap(
  Graph.prototype,
  'moveCells',
  previous =>
    function (cells, dx, dy, clone, target, ...args) {
      watchHolders(this, new Set([target ?? null, ...(cells ?? []).map(cell => cell.parent)]));
      return previous.call(this, cells, dx, dy, clone, target, ...args);
    },
);

wrap(
  Graph.prototype,
  'resizeCells',
  previous =>
    function (cells, ...args) {
      watchHolders(this, new Set(cells.map(cell => cell.parent)));
      return previous.call(this, cells, ...args);
    },
);

/** Neighbours make way for a container that has grown with what it holds. Whoever resizes it himself may want to cover them. */
addRule(graph => {
  for (const sized of holders.get(graph.model.openEdit) ?? []) makeWayFor(graph, sized);
});
