/** A section of a ShapeSheet: rows of cells. */
export class Section {
  constructor(readonly elem: Element) {}

  /** The cell in the row of an index, or in the first row that has one. */
  getIndexedCell(rowIndex: string | null | undefined, cellName: string): Element | null {
    for (const row of this.elem.children) {
      if (row.nodeName !== 'Row' || (rowIndex != null && row.getAttribute('IX') !== rowIndex)) continue;
      for (const cell of row.children) {
        if (cell.nodeName === 'Cell' && cell.getAttribute('N') === cellName) return cell;
      }
    }
    return null;
  }
}
