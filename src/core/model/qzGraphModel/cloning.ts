import { extend, feature } from '../../compose';
import { qzObjectIdentity } from '../../util/qzObjectIdentity';
import type { qzCell } from '../qzCell';
import { qzCellPath } from '../qzCellPath';
import { transaction } from '../transaction';
import { qzGraphModel } from './qzGraphModel';

/** The clone of each cell, by the identity of the cell that it was made from. */
type CloneMapping = Record<string, qzCell>;

const cloning = feature<qzGraphModel>()({
  cloneCell(cell: qzCell | null, includeChildren?: boolean | null, identical = false): qzCell | null {
    includeChildren ??= true;
    return this.cloneCells([cell], includeChildren, null, identical)[0];
  },

  /**
   * Copies of the cells that belong to no diagram yet, one for each given cell. Edges are connected to the copies of
   * their terminals if these were copied too. With `identical` the copies keep the ids.
   */
  cloneCells<T extends qzCell | null>(
    cells: T[],
    includeChildren?: boolean | null,
    mapping?: CloneMapping | null,
    identical = false,
  ): T[] {
    includeChildren ??= true;
    const clones: CloneMapping = mapping ?? {};
    const copied: [cell: qzCell, clone: qzCell][] = [];
    const copy = (cell: qzCell): qzCell => {
      const clone = this.cellCloned(cell);
      if (identical) clone.setId(cell.getId());
      clones[qzObjectIdentity.get(cell)] = clone;
      copied.push([cell, clone]);
      if (includeChildren) for (const child of cell.children ?? []) clone.insert(copy(child));
      return clone;
    };
    const result = cells.map(cell => (cell === null ? null : copy(cell)) as T);

    for (const [cell, clone] of copied) {
      for (const isSource of [true, false]) {
        const terminal = this.getTerminal(cell, isSource);
        if (terminal !== null) clones[qzObjectIdentity.get(terminal)]?.insertEdge(clone, isSource);
      }
    }
    return result;
  },

  /** Copies one cell without its children. */
  cellCloned(cell: qzCell): qzCell {
    return cell.clone();
  },

  /**
   * Copies the children of a cell into one of this model's cells. Cells whose id exists here are not copied: edges
   * connect to the existing ones. That goes for edges too when `cloneAllEdges` is off.
   */
  mergeChildren(from: qzCell, to: qzCell, cloneAllEdges = true): void {
    const merged = new Map<string, { original: qzCell; cell: qzCell }>();
    const merge = (source: qzCell, target: qzCell): void => {
      for (const original of source.children ?? []) {
        const isCopied = cloneAllEdges && this.isEdge(original);
        let cell = isCopied ? null : this.getCell(original.getId());
        if (cell === null) {
          cell = this.cellCloned(original);
          cell.setId(original.getId());
          this.add(target, cell);
        }
        merged.set(qzCellPath.create(original), { original, cell });
        merge(original, cell);
      }
    };

    transaction(this, () => {
      merge(from, to);
      for (const { original, cell } of merged.values()) {
        for (const isSource of [true, false]) {
          const terminal = this.getTerminal(original, isSource);
          const counterpart = terminal && merged.get(qzCellPath.create(terminal));
          if (counterpart) this.setTerminal(cell, counterpart.cell, isSource);
        }
      }
    });
  },
});
type Cloning = typeof cloning;
declare module './qzGraphModel' {
  interface qzGraphModel extends Cloning {}
}
extend(qzGraphModel, cloning);
