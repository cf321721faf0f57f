import { qzVsdxUtils } from '../qzVsdxUtils';
import type { XmlElement } from '../xml/types';

/** A section of a ShapeSheet: rows of cells. */
export class Section {
  /** The cells of each row by their names, read when they are first asked for. */
  private rows: { index: string | null; cells: Map<string, XmlElement> }[] | null = null;

  constructor(readonly elem: XmlElement) {}

  /** The cell in the row of an index, or in the first row that has one. */
  getIndexedCell(rowIndex: string | null | undefined, cellName: string): XmlElement | null {
    this.rows ??= qzVsdxUtils.getDirectChildNamedElements(this.elem, 'Row').map(row => ({
      index: row.getAttribute('IX'),
      cells: readCells(row),
    }));
    for (const { index, cells } of this.rows) {
      const cell = rowIndex == null || index === rowIndex ? cells.get(cellName) : null;
      if (cell) return cell;
    }
    return null;
  }
}

/** The first one counts of cells that stand there twice. */
const readCells = (row: XmlElement): Map<string, XmlElement> => {
  const cells = qzVsdxUtils.getDirectChildNamedElements(row, 'Cell').reverse();
  return new Map(cells.map(cell => [cell.getAttribute('N') ?? '', cell]));
};
