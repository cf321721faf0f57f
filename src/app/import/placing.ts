import type { qzCell } from '../../core/model/qzCell';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../../editor/graph';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';

/**
 * Puts groups of cells that have no place of their own side by side, in rows that fit the window: in the middle of what
 * is visible, or beside what is there already.
 */
export function placeSideBySide(graph: Graph, groups: qzCell[][]): void {
  const gap = 2 * graph.gridSize;
  const rowWidth = graph.container!.clientWidth / graph.view.scale - 2 * gap;
  const all = new qzRectangle();
  let [x, y] = [0, 0];
  const places = groups.flatMap(cells => {
    const bounds = graph.getBoundingBoxFromGeometry(cells, true);
    if (!bounds) return [];
    if (x > 0 && x + bounds.width > rowWidth) [x, y] = [0, all.height + gap];
    const place = { cells, dx: x - bounds.x, dy: y - bounds.y };
    all.add(new qzRectangle(x, y, bounds.width, bounds.height));
    x = graph.snap(x + bounds.width + gap);
    return [place];
  });
  const corner = findFreePlace(graph, all, true);
  for (const { cells, dx, dy } of places) graph.cellsMoved(cells, corner.x + dx, corner.y + dy);
}
