import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import { isAttached } from '../arranging/lanes';
import { Graph } from '../Graph';
import { Arranged } from './Arranged';
import { Container } from './Container';
import { Rack } from './Rack';
import { Stack } from './Stack';
import { Table, TableCell, TableRow } from './Table';

/** The kinds of containers whose layout tells them apart; all other layouts have one kind in common. */
const kindsByLayout = new Map<string, typeof Arranged>([
  ['stackLayout', Stack],
  ['tableLayout', Table],
  ['rack', Rack],
]);

const containers = feature<Graph>()({
  /** What a cell does with its contents. Ask this instead of what kind of cell it is. */
  asContainer(cell: qzCell): Container {
    if (!this.model.isVertex(cell)) return new Container(this, cell);
    if (this.isTableRow(cell)) return new TableRow(this, cell);
    const layout = this.getCurrentCellStyle(cell)['childLayout'];
    if (layout != null) return new (kindsByLayout.get(layout) ?? Arranged)(this, cell);
    return this.isTableCell(cell) ? new TableCell(this, cell) : new Container(this, cell);
  },

  /** False for rows, lanes and cells of tables: another order would put them into other places, and not before others. */
  canOrder(cell: qzCell): boolean {
    const parent = this.model.getParent(cell);
    return !parent || !this.model.isVertex(cell) || isAttached(cell) || !this.asContainer(parent).isDivided;
  },

  orderCells(back: boolean, cells: qzCell[] | null = null, increment?: boolean): qzCell[] {
    const selected = (): qzCell[] =>
      this.getEditableCells(this.getSelectionCells()).filter(cell => this.canOrder(cell));
    return super.orderCells(back, cells ?? qzUtils.sortCells(selected(), true), increment);
  },
});

type Containers = typeof containers;
declare module '../Graph' {
  interface Graph extends Containers {
    orderCells: Containers['orderCells'];
  }
}
extend(Graph, containers);
