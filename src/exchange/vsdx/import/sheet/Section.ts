import { qzVsdxUtils } from '../qzVsdxUtils';
import type { XmlElement } from '../xml/types';

interface SectionRow {
  index: string | null;
  /** By their names. */
  cells: Map<string, XmlElement>;
}

/** Shapes whose sections are written alike have the same elements. */
const known = new WeakMap<XmlElement, SectionRow[]>();

function readRows(section: XmlElement): SectionRow[] {
  const rows = qzVsdxUtils
    .getDirectChildNamedElements(section, 'Row')
    .map(row => ({ index: row.getAttribute('IX'), cells: readCells(row) }));
  known.set(section, rows);
  return rows;
}

/** A section of a ShapeSheet: rows of cells. */
export class Section {
  /** Read when a cell is first asked for. */
  private rows: SectionRow[] | undefined;

  constructor(readonly elem: XmlElement) {}

  /** The cell in the row of an index, or in the first row that has one. */
  getIndexedCell(rowIndex: string | null | undefined, cellName: string): XmlElement | null {
    this.rows ??= known.get(this.elem) ?? readRows(this.elem);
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
