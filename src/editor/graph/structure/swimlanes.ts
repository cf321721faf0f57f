import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { isEmptyPool } from '../arranging/lanes';
import { Graph } from '../Graph';

/** Shapes with a title band along one side; families of shapes add theirs. */
export const swimlaneShapes: string[] = [qzConstants.SHAPE_SWIMLANE, 'table', 'tableRow'];

const ROW = 'html=1;whiteSpace=wrap;';

/** Pools and other stacks: a stack holds lanes, and a lane stands for the stack that it is in. */
const swimlanes = feature<Graph>()({
  isSwimlane(cell: qzCell | null, ignoreState?: boolean): boolean {
    const { model } = this;
    if (!cell || !model.isVertex(cell) || model.getParent(cell) === model.getRoot()) return false;
    // Without a state, only the key itself is looked up: layouts ask this of thousands of cells
    const state = ignoreState ? null : this.view.getState(cell);
    const shape = state?.style
      ? state.style['shape']
      : this.stylesheet.getValue(cell.style, this.getDefaultStyle(cell), 'shape');
    return swimlaneShapes.includes(shape);
  },

  /** Adds an empty lane that looks like its neighbour. */
  insertLane(cell: qzCell, before: boolean): void {
    const { model } = this;
    const lanes = model.getChildCells(cell, true);
    const lane = this.isStack(cell) ? lanes[before ? 0 : lanes.length - 1] : cell;
    const pool = lane ? model.getParent(lane) : cell;
    if (!pool) return;
    transaction(model, () => {
      const added = lane
        ? this.createEmptyCopy(lane)
        : this.createVertex(null, null, '', 0, 0, 120, 60, isEmptyPool(this, pool) ? this.getLaneStyle(pool) : ROW);
      model.add(pool, added, lane ? pool.getIndex(lane) + (before ? 0 : 1) : null);
    });
  },

  /** The style of the first lane of a pool. */
  getLaneStyle(pool: qzCell): string {
    const { horizontal = 1, startSize = 24 } = this.getCellStyle(pool);
    return `swimlane;horizontal=${horizontal};startSize=${startSize};collapsible=0;${ROW}`;
  },

  /** Removes a lane, or the last one of a pool; an empty pool goes itself. */
  deleteLane(cell: qzCell): void {
    const { model } = this;
    const pool = this.isStack(cell) ? cell : model.getParent(cell);
    const last = model.getChildCells(pool, true).at(-1);
    const removed = last && pool !== cell ? cell : (last ?? pool);
    if (removed) transaction(model, () => this.cellsRemoved([removed]));
  },
});

type Swimlanes = typeof swimlanes;
declare module '../Graph' {
  interface Graph extends Swimlanes {}
}
extend(Graph, swimlanes);
