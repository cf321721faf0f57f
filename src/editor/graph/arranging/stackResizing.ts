import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';
import { isAttached } from './lanes';
import { getStackLayout } from './layouts';

const stackResizing = feature<Graph>()({
  /** The text of a row or a lane tells nothing about the length that it has in common with the others. */
  cellSizeUpdated(cell: qzCell, ignoreChildren?: boolean): void {
    const layout = isAttached(cell) ? null : getStackLayout(this, cell.parent);
    const size = layout?.horizontal ? 'height' : 'width';
    const before = cell.geometry?.[size];
    transaction(this.model, () => {
      super.cellSizeUpdated(cell, ignoreChildren);
      const geometry = cell.geometry?.clone();
      if (layout && geometry) this.model.setGeometry(cell, Object.assign(geometry, { [size]: before }));
    });
  },
});

type StackResizing = typeof stackResizing;
declare module '../Graph' {
  interface Graph {
    cellSizeUpdated: StackResizing['cellSizeUpdated'];
  }
}
extend(Graph, stackResizing);
