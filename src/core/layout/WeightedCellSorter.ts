import type { qzCell } from '../model/qzCell';

/** A cell with the weight by which layered layouts sort the cells of a rank. */
export class WeightedCellSorter {
  cell: qzCell | null = null;
  weightedValue = 0;
  /** Flips the order of the cell and another one of the same weight. */
  nudge = false;
  visited = false;
  /** Place of the cell in its rank. */
  rankIndex: number | null = null;

  constructor(cell: qzCell | null = null, weightedValue = 0) {
    this.cell = cell;
    this.weightedValue = weightedValue;
  }

  /** For sorting by ascending weight. Records of equal weight are never reported as equal. */
  static compare(a: WeightedCellSorter | null, b: WeightedCellSorter | null): number {
    if (!a || !b) return 0;
    if (b.weightedValue > a.weightedValue) return -1;
    return b.weightedValue < a.weightedValue || !b.nudge ? 1 : -1;
  }
}
