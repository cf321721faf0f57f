import { wrap } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { axes } from '../arranging/lanes';
import { findGrowing, makeWayFor } from '../edges/makingWay';
import { getRoomBehind, keepMargin } from '../edges/nextLane';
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

/** Takes care that a cell doesn't touch the border of its container where this has grown for it. */
function keepMarginIfGrown(graph: Graph, cell: qzCell, before: qzGeometry | null | undefined, along = axes): void {
  const after = cell.parent?.geometry;
  const grown = before && after ? along.filter(({ size }) => after[size] > before[size]) : [];
  if (cell.vertex && grown.length > 0) keepMargin(graph, cell, grown);
}

/** Remembers the sizes of a container and its lanes, so that what comes in keeps a distance from borders that move for it. */
function watchMargins(graph: Graph, container: qzCell | null | undefined): (moved: qzCell[]) => void {
  if (!container?.vertex) return () => {};
  const holding = graph.holdsRows(container) ? graph.model.getChildCells(container, true) : [container];
  const sizes = new Map(holding.map(cell => [cell, cell.geometry]));
  return moved => {
    for (const cell of moved) keepMarginIfGrown(graph, cell, sizes.get(cell.parent!));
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
      return transaction(this.model, () => {
        watchHolders(this, new Set(cells.map(cell => cell.parent)));
        // Headers and the like fill their frame up to the border, and go on doing so
        const apart = cells.map(cell => axes.filter(axis => getRoomBehind(this, cell, axis) !== 0));
        const sizes = cells.map(cell => cell.parent?.geometry);
        const resized = previous.call(this, cells, ...args);
        for (const [i, cell] of cells.entries()) keepMarginIfGrown(this, cell, sizes[i], apart[i]);
        return resized;
      });
    },
);

/** Neighbours make way for a container that has grown with what it holds. Whoever resizes it himself may want to cover them. */
addRule(graph => {
  for (const sized of holders.get(graph.model.openEdit) ?? []) makeWayFor(graph, sized);
});
