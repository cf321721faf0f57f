import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { Graph } from '../Graph';
import { addRule } from '../rules';
import { getLanes, isAttached } from './lanes';
import { getStackLayout } from './layouts';

const horizontal = { place: 'x', size: 'width', margins: ['marginLeft', 'marginRight'] } as const;
const vertical = { place: 'y', size: 'height', margins: ['marginTop', 'marginBottom'] } as const;

const stackResizing = feature<Graph>()({
  /** The text of a row or a lane tells nothing about the length that it has in common with the others. */
  cellSizeUpdated(cell: qzCell, ignoreChildren?: boolean): void {
    const layout = isAttached(cell) ? null : getStackLayout(this, cell.parent);
    const { size } = layout?.horizontal ? vertical : horizontal;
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

/** A list becomes as wide, or as high, as a row that gets another size. The borders of pools move by their own rule. */
addRule((graph, former) => {
  for (const [row, before] of former.geometries) {
    const stack = row.parent;
    const isChosen = former.isResized(row) && !former.parents.has(row) && !former.collapsed.has(row);
    if (!stack?.geometry || !isChosen || isAttached(row) || !graph.isStack(stack)) continue;
    const layout = getStackLayout(graph, stack);
    const { place, size, margins } = layout?.horizontal ? vertical : horizontal;
    const getScale = (cell: qzCell): number => cell.geometry![size] / former.getGeometry(cell)![size];
    if (!layout || before![size] === row.geometry![size] || getLanes(graph, stack)) continue;
    if (graph.getCellStyle(row)['childLayout'] != null) continue;
    // Lists in a group are scaled as a whole
    if (Math.abs(getScale(row) - getScale(stack)) < 0.001) continue;
    const title = graph.getActualStartSize(stack, true);
    const around = title[place] + title[size] + 2 * layout.border + layout[margins[0]] + layout[margins[1]];
    graph.model.setGeometry(stack, Object.assign(stack.geometry.clone(), { [size]: row.geometry![size] + around }));
  }
});
