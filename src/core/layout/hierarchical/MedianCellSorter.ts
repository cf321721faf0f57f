import type { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';

/** A cell with the middle place of what it is connected to. */
export class MedianCellSorter {
  medianValue = 0;
  cell: qzGraphAbstractHierarchyCell | false = false;

  static compare(a: MedianCellSorter | null, b: MedianCellSorter | null): number {
    if (!a || !b) return 0;
    return Math.sign(a.medianValue - b.medianValue);
  }
}
