import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../../graph';

/**
 * The selected lane or titled frame, or that around the selected step, if things lie in it where they were put. Another
 * container comes beside it.
 */
function findContainer(graph: Graph, cells: qzCell[]): qzCell | null {
  const selected = graph.getSelectionCount() === 1 ? graph.getSelectionCell()! : null;
  const target = selected && (graph.isSwimlane(selected) ? selected : selected.parent);
  if (!target || !graph.isSwimlane(target) || graph.isCellCollapsed(target)) return null;
  if (cells.some(cell => graph.isContainer(cell)) || !graph.isValidDropTarget(target, cells)) return null;
  const { keepsPlaces, holdsRows } = graph.asContainer(target);
  return keepsPlaces && !holdsRows ? target : null;
}

/**
 * Where something goes that keys add while a container is selected, since they can't drop it there: behind what the
 * container holds, along its longer side.
 */
export function findContainerPlace(
  graph: Graph,
  cells: qzCell[],
  { width, height }: qzRectangle,
): { target: qzCell; place: qzPoint } | null {
  const target = findContainer(graph, cells);
  const state = target && graph.view.getState(target);
  if (!state) return null;
  const { view, gridSize } = graph;
  const title = graph.getActualStartSize(target);
  const room = target.geometry!.clone();
  room.width -= title.x + title.width;
  room.height -= title.y + title.height;
  const isAcross = room.width >= room.height;
  const ends = graph
    .getChildVertices(target)
    .filter(({ geometry }) => geometry && !geometry.relative)
    .map(({ geometry }) => (isAcross ? geometry!.x + geometry!.width : geometry!.y + geometry!.height));
  const begin = isAcross ? title.x : title.y;
  const next = ends.length ? Math.max(...ends) + 4 * gridSize : begin + 2 * gridSize;
  const getMiddle = (start: number, length: number, size: number): number => start + Math.max(0, (length - size) / 2);
  const place = isAcross
    ? new qzPoint(next, getMiddle(title.y, room.height, height))
    : new qzPoint(getMiddle(title.x, room.width, width), next);
  const left = state.x / view.scale - view.translate.x;
  const top = state.y / view.scale - view.translate.y;
  return { target, place: new qzPoint(left + place.x, top + place.y) };
}
