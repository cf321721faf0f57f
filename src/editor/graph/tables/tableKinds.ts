import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/** A table is a vertex that lays out rows, which are its vertices, as the cells are those of each row. */
const tableKinds = feature<Graph>()({
  isTable(cell: qzCell | null | undefined): boolean {
    return this.model.isVertex(cell) && this.getCurrentCellStyle(cell)['childLayout'] === 'tableLayout';
  },

  isTableRow(cell: qzCell | null | undefined): boolean {
    return this.model.isVertex(cell) && this.isTable(this.model.getParent(cell));
  },

  isTableCell(cell: qzCell | null | undefined): boolean {
    return this.model.isVertex(cell) && this.isTableRow(this.model.getParent(cell));
  },

  /** True for rows and cells, which have their places and sizes from the table. */
  isTablePart(cell: qzCell | null | undefined): boolean {
    return this.isTableRow(cell) || this.isTableCell(cell);
  },

  /** The table that a cell is, or is a part of; null for anything else. */
  getTableOf(cell: qzCell | null | undefined): qzCell | null {
    if (this.isTable(cell)) return cell!;
    return this.isTablePart(cell) ? this.getTableOf(this.model.getParent(cell!)) : null;
  },
});

type TableKinds = typeof tableKinds;
declare module '../Graph' {
  interface Graph extends TableKinds {}
}
extend(Graph, tableKinds);
