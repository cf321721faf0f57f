import { wrap } from '../../../core/compose';
import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import type { qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import { axes } from '../arranging/lanes';
import { findGrowing, makeWayFor } from '../edges/makingWay';
import { getRoomBehind, keepMargin } from '../edges/nextLane';
import { Graph } from '../Graph';
import { addRule } from '../rules';

/** Containers whose contents change in an edit, with the sizes from before. */
const holders = new WeakMap<qzUndoableEdit, Map<qzCell, qzGeometry>>();

/**
 * Lets neighbours make way for a container, and for those around it, if they are larger at the end of the edit. What comes in
 * and what is moved or resized calls it below; texts and layouts, which also make containers larger, call it themselves.
 */
export function watchGrowth(graph: Graph, container: qzCell | null, former?: FormerCells): void {
  const { openEdit } = graph.model;
  for (const [cell, geometry] of container?.vertex ? findGrowing(graph, container, former) : []) {
    const known = holders.get(openEdit) ?? new Map<qzCell, qzGeometry>();
    if (!known.has(cell)) holders.set(openEdit, known.set(cell, geometry));
  }
}

/** Takes care that a cell doesn't touch the border of its container where this has grown for it. */
function keepMarginIfGrown(graph: Graph, cell: qzCell, before: qzGeometry | null | undefined, along = axes): void {
  const after = cell.parent?.geometry;
  const grown = before && after ? along.filter(({ size }) => after[size] > before[size]) : [];
  if (cell.vertex && grown.length > 0) keepMargin(graph, cell, grown);
}

wrap(
  Graph.prototype,
  'moveCells',
  previous =>
    function (cells, dx, dy, clone, target, ...args) {
      return transaction(this.model, () => {
        for (const parent of new Set(cells?.map(cell => cell.parent))) watchGrowth(this, parent);
        return previous.call(this, cells, dx, dy, clone, target, ...args);
      });
    },
);

wrap(
  Graph.prototype,
  'resizeCells',
  previous =>
    function (cells, ...args) {
      return transaction(this.model, () => {
        for (const parent of new Set(cells.map(cell => cell.parent))) watchGrowth(this, parent);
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
addRule((graph, former) => {
  const entered = new Set(Array.from(former.parents.keys(), cell => cell.parent));
  for (const container of entered) watchGrowth(graph, container, former);
  for (const cell of former.parents.keys()) {
    const { parent } = cell;
    if (parent?.vertex && !former.isNew(parent)) keepMarginIfGrown(graph, cell, former.getGeometry(parent));
  }
  for (const sized of holders.get(graph.model.openEdit) ?? []) if (!former.isNew(sized[0])) makeWayFor(graph, sized);
});
