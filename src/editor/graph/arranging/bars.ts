import type { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import type { Graph } from '../Graph';
import { getStackLayout } from './layouts';

/** The layout of a bar, such as tabs or buttons beside each other, which is as long as its items; null for all else. */
function getBarLayout(graph: Graph, cell: qzCell): qzStackLayout | null {
  const layout = graph.isSwimlane(cell) ? null : getStackLayout(graph, cell);
  return layout?.horizontal && layout.resizeParent && !layout.resizeParentMax && !layout.allowGaps ? layout : null;
}

export const isBar = (graph: Graph, cell: qzCell): boolean => getBarLayout(graph, cell) !== null;

/** The items of a bar share the length that somebody has given it. */
export function shareLength(graph: Graph, bar: qzCell): void {
  const { model } = graph;
  const layout = getBarLayout(graph, bar);
  if (!layout) return;
  const items = model.getChildCells(bar, true).filter(({ geometry }) => geometry && !geometry.relative);
  const length = items.reduce((sum, { geometry }) => sum + geometry!.width, 0);
  const last = items.at(-1)?.geometry;
  if (!last || length === 0) return;
  const around = last.x + last.width + layout.marginRight + layout.border - length;
  const share = (bar.geometry!.width - around) / length;
  // A bar that follows its items is as long as these already
  if (share <= 0 || Math.abs(share - 1) < 0.001) return;
  let before = 0;
  for (const item of items) {
    const { width } = item.geometry!;
    const geometry = item.geometry!.clone();
    geometry.width = Math.round((before + width) * share) - Math.round(before * share);
    before += width;
    model.setGeometry(item, geometry);
  }
}
