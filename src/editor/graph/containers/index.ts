import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';
import { Arranged, Rack } from './Arranged';
import { Container } from './Container';
import { Stack } from './Stack';
import { Table, TableCell, TableRow } from './Table';

/** The kinds of containers whose layout tells them apart; all other layouts have one kind in common. */
const kindsByLayout = new Map([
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
});

type Containers = typeof containers;
declare module '../Graph' {
  interface Graph extends Containers {}
}
extend(Graph, containers);
