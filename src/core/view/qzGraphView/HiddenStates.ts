import type { qzCell } from '../../model/qzCell';
import type { qzCellState } from '../qzCellState';

/**
 * States of cells that changes have hidden. Unfolding shows the same cells as before, mostly as they were, so their
 * states keep their places and the ways of edges. Nothing is painted for them.
 */
export class HiddenStates {
  /** For each cell the states that went with its own. */
  private branches = new Map<qzCell, Map<qzCell, qzCellState>>();

  get(cell: qzCell): qzCellState | null {
    return this.branches.get(cell)?.get(cell) ?? null;
  }

  /** Takes what one change has hidden. */
  add(states: qzCellState[]): void {
    const branch = new Map<qzCell, qzCellState>();
    for (const state of states) {
      branch.set(state.cell, state);
      this.branches.set(state.cell, branch);
    }
  }

  delete(cell: qzCell): void {
    this.branches.get(cell)?.delete(cell);
    this.branches.delete(cell);
  }

  /**
   * Gives the states of cells back that are shown again. They are of no use unless the same cells went together: edges
   * take other ways where some of their neighbours are missing.
   */
  take(cells: qzCell[]): qzCellState[] {
    const branch = this.branches.get(cells[0]);
    const isWhole = branch?.size === cells.length && cells.every(cell => branch.has(cell));
    const states = isWhole ? [...branch.values()] : [];
    for (const cell of cells) this.delete(cell);
    return states;
  }

  clear(): void {
    this.branches.clear();
  }

  *[Symbol.iterator](): Generator<qzCellState> {
    for (const [cell, branch] of this.branches) yield branch.get(cell)!;
  }
}
