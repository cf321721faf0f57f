import type { qzCell } from '../../model/qzCell';

/**
 * What stands on the ranks of a layered layout: vertices, and edges on every rank that they pass. Edges run from higher
 * ranks to lower ones.
 */
export abstract class qzGraphAbstractHierarchyCell {
  minRank = -1;
  maxRank = -1;
  /** Values that the stages park on the cell, one for each rank that it stands on. */
  temp: number[] = [];

  isVertex(): boolean {
    return false;
  }

  isEdge(): boolean {
    return false;
  }

  /** The cell of the diagram that this one stands for. */
  abstract getCoreCell(): qzCell | null;
  abstract getGeneralPurposeVariable(layer: number): number;
  abstract setGeneralPurposeVariable(layer: number, value: number): void;
  /** What the cell is connected to on the next rank above or below a rank that it stands on. */
  abstract getConnectedCells(layer: number, above: boolean): qzGraphAbstractHierarchyCell[];
}
