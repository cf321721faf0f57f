import type { qzCell } from '../../core/model/qzCell';
import { qzPoint } from '../../core/util/qzPoint';
import type { Graph } from '../graph';
import { getReach } from './messages';

/** Where a cell stands on the page. */
function getPlace(cell: qzCell): qzPoint {
  const place = new qzPoint();
  for (let part: qzCell | null = cell; part; part = part.parent) {
    place.x += part.geometry?.x ?? 0;
    place.y += part.geometry?.y ?? 0;
  }
  return place;
}

/**
 * Layouts lead edges apart from each other and past shapes. But the height of a message says when it is sent: what this
 * gives puts the messages back between their life lines, wherever these stand by then.
 */
export function rememberMessages(graph: Graph, parent: qzCell): () => void {
  const { model, view } = graph;
  const participants = new Map<qzCell | null, boolean>([[null, false]]);
  const isParticipant = (cell: qzCell | null): boolean => {
    let result = participants.get(cell);
    if (result === undefined) {
      const state = view.getState(cell);
      result = state !== null && getReach(state) !== null;
      participants.set(cell, result);
    }
    return result;
  };
  const messages = model
    .getDescendants(parent)
    .filter(cell => cell.edge && isParticipant(cell.source) && isParticipant(cell.target))
    .map(cell => ({
      cell,
      geometry: cell.geometry!,
      style: cell.style,
      places: [cell.source!, cell.target!].map(getPlace),
    }));
  return () => {
    for (const { cell, geometry, style, places } of messages) {
      const [from, to] = [cell.source!, cell.target!].map(getPlace);
      const dx = (from.x - places[0].x + to.x - places[1].x) / 2;
      const dy = (from.y - places[0].y + to.y - places[1].y) / 2;
      const moved = geometry.clone();
      moved.points = moved.points?.map(({ x, y }) => new qzPoint(x + dx, y + dy)) ?? null;
      if (!moved.equals(cell.geometry)) model.setGeometry(cell, moved);
      model.setStyle(cell, style);
    }
  };
}
