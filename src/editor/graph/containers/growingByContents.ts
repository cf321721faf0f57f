import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { axes } from '../arranging/lanes';
import { findGrowing, makeWayFor } from '../edges/makingWay';
import { keepMargin } from '../edges/nextLane';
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

/**
 * Remembers the sizes of a container and its lanes. What it gives takes care that nothing touches the border of one that has
 * grown for it.
 */
function watchMargins(graph: Graph, container: qzCell | null | undefined): (moved: qzCell[]) => void {
  if (!container?.vertex) return () => {};
  const holding = graph.holdsRows(container) ? graph.model.getChildCells(container, true) : [container];
  const sizes = new Map(holding.map(cell => [cell, cell.geometry]));
  return moved => {
    for (const cell of moved) {
      const [before, after] = [sizes.get(cell.parent!), cell.parent?.geometry];
      const grown = before && after ? axes.filter(({ size }) => after[size] > before[size]) : [];
      if (cell.vertex && grown.length > 0) keepMargin(graph, cell, grown);
    }
  };
}

wrap(
  Graph.prototype,
  'moveCells',
  previous =>
    function (cells, dx, dy, clone, target, ...args) {
      return transaction(this.model, () => {
        watchHolders(this, new Set([target ?? null, ...(cells ?? []).map(cell => cell.parent)]));
        const keepMargins = watchMargins(this, target);
        const moved = previous.call(this, cells, dx, dy, clone, target, ...args);
        keepMargins(moved);
        return moved;
      });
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
