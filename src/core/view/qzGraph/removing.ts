import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { looseEnd } from './canvasPlace';
import { qzGraph } from './qzGraph';

/** True for one of the cells and for everything inside them. */
const isInside = (cell: qzCell | null, cells: Set<qzCell>): boolean =>
  cell !== null && (cells.has(cell) || isInside(cell.getParent(), cells));

/** Taking cells out of the diagram. Edges that stay keep their place with a loose end. */
const removing = feature<qzGraph>()({
  /** The edges connected to the cells or to anything inside them. */
  getAllEdges(cells: qzCell[] | null): qzCell[] {
    const model = this.getModel();
    const edges = new Set<qzCell>();
    for (const cell of cells ?? []) {
      for (const inner of model.getDescendants(cell)) {
        for (const edge of inner.edges ?? []) edges.add(edge);
      }
    }
    return [...edges];
  },

  /** The cells followed by all edges connected to them or to anything inside them. */
  addAllEdges(cells: qzCell[]): qzCell[] {
    return [...new Set([...cells, ...this.getAllEdges(cells)])];
  },

  /** Without cells, removes what is selected. Gives the cells that were removed. */
  removeCells(cells: qzCell[] | null = null, includeEdges = true): qzCell[] {
    const given = cells ?? this.getDeletableCells(this.getSelectionCells());
    let removed: qzCell[];
    if (includeEdges) {
      removed = this.getDeletableCells(this.addAllEdges(given));
    } else {
      // An edge that isn't shown has no place at which it could stay.
      const listed = new Set(given);
      const hidden = this.getAllEdges(given).filter(edge => !this.getView().getState(edge) && !isInside(edge, listed));
      removed = [...given, ...this.getDeletableCells(hidden)];
    }
    transaction(this.getModel(), () => {
      this.cellsRemoved(removed);
      this.fireEvent(new qzEventObject(qzEvent.REMOVE_CELLS, 'cells', removed, 'includeEdges', includeEdges));
    });
    return removed;
  },

  cellsRemoved(cells: qzCell[] | null): void {
    if (!cells?.length) return;
    const model = this.getModel();
    transaction(model, () => {
      const listed = new Set(cells);
      for (const cell of cells) {
        for (const edge of this.getAllEdges([cell])) {
          if (isInside(edge, listed)) continue;
          for (const isSource of [true, false]) {
            const terminal = model.getTerminal(edge, isSource);
            if (terminal && model.isAncestor(cell, terminal)) this.disconnectEnd(edge, isSource);
          }
        }
      }
      for (const cell of cells) model.remove(cell);
      this.fireEvent(new qzEventObject(qzEvent.CELLS_REMOVED, 'cells', cells));
    });
  },

  /** Takes an end of an edge off its terminal and leaves it where it is shown. */
  disconnectEnd(edge: qzCell, isSource: boolean): void {
    const model = this.getModel();
    const geometry = this.getCellGeometry(edge)?.clone();
    const point = looseEnd(this, edge, isSource);
    if (geometry && point) {
      geometry.setTerminalPoint(point, isSource);
      model.setGeometry(edge, geometry);
    }
    model.setTerminal(edge, null, isSource);
  },
});

type Removing = typeof removing;
declare module './qzGraph' {
  interface qzGraph extends Removing {}
}
extend(qzGraph, removing);
