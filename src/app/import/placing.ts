import type { qzCell } from '../../core/model/qzCell';
import { qzRectangle } from '../../core/util/qzRectangle';
import type { Graph } from '../../editor/graph';
import { findFreePlace } from '../../editor/sidebar/insertion/freePlace';

/**
 * Puts groups of cells that have no place of their own side by side, in rows that fit the window: in the middle of what
 * is visible, or beside what is there already or has `arrived` with them.
 */
export function placeSideBySide(graph: Graph, groups: qzCell[][], arrived: qzCell[]): void {
  const placeless = new Set(groups.flat());
  const drawn = arrived.filter(cell => !placeless.has(cell));
  // The view doesn't know these yet.
  for (const cell of drawn) graph.view.invalidate(cell);
  if (drawn.length) graph.view.validate();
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
