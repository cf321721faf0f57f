import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzObjectIdentity } from '../../../core/util/qzObjectIdentity';
import { Graph } from '../Graph';

/** Ids come from files, so these maps hold nothing but what is put into them. */
const createMap = (): Record<string, string> => Object.create(null);

/** Finds cells again by their ids, and tells which copy took the place of which cell. */
const cellIds = feature<Graph>()({
  /** Selects the cells of the diagram that have the ids of the given ones, which may come from an earlier state. */
  restoreSelection(cells: qzCell[] | null | undefined): void {
    const found = (cells ?? []).map(cell => this.model.getCell(cell.getId())).filter(cell => cell != null);
    this.setSelectionCells(found);
  },

  /** The ids of the cells and everything in them, by the identity of the cells. */
  createCellLookup(
    cells: qzCell[],
    lookup: Record<string, string | null> = createMap(),
  ): Record<string, string | null> {
    for (const cell of cells) {
      for (const descendant of this.model.getDescendants(cell)) {
        lookup[qzObjectIdentity.get(descendant)] = descendant.getId();
      }
    }
    return lookup;
  },

  /**
   * The ids of copies by those of their originals, from a map of copies by the identity of the originals. An empty id
   * stands for a copy that is in no diagram.
   */
  createCellMapping(
    clones: Record<string, qzCell>,
    lookup: Record<string, string | null>,
    mapping: Record<string, string> = createMap(),
  ): Record<string, string> {
    for (const identity of Object.keys(clones)) {
      const id = lookup[identity];
      if (id != null && !Object.hasOwn(mapping, id)) mapping[id] = clones[identity].getId() ?? '';
    }
    return mapping;
  },

  /** "*" stands for every cell, layers included. Ids that no cell has are left out. */
  getCellsById(ids: string[] | null | undefined): qzCell[] {
    const root = this.model.getRoot();
    return (ids ?? []).flatMap(id => {
      if (id === '*') return this.model.getDescendants(root).filter(cell => cell !== root);
      const cell = this.model.getCell(id);
      return cell ? [cell] : [];
    });
  },
});

type CellIds = typeof cellIds;
declare module '../Graph' {
  interface Graph extends CellIds {}
}
extend(Graph, cellIds);
