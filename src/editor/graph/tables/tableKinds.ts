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
});

type TableKinds = typeof tableKinds;
declare module '../Graph' {
  interface Graph extends TableKinds {}
}
extend(Graph, tableKinds);
