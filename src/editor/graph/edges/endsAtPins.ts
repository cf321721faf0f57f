import type { FormerCells } from '../../../core/model/FormerCells';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../Graph';
import { addRule } from '../rules';
import { createShapedState, isSymbol } from './pins';

/** How much nearer a pin has to be that has a wire already, as a share of the part's size. */
const FREE_PIN = 0.4;

/** The corner of a cell on the page, also of one that the view doesn't show yet. */
function getCorner(cell: qzCell | null): qzPoint {
  const corner = new qzPoint();
  for (let part = cell; part?.geometry && !part.geometry.relative; part = part.parent) {
    corner.x += part.geometry.x;
    corner.y += part.geometry.y;
  }
  return corner;
}

/** Where an edge leads to from one of its ends. */
function getNextPlace({ geometry, parent, source, target }: qzCell, isSource: boolean): qzPoint | null {
  const bend = isSource ? geometry?.points?.[0] : geometry?.points?.at(-1);
  const place = bend ?? geometry?.getTerminalPoint(!isSource);
  const other = isSource ? target : source;
  if (bend || !other?.geometry) {
    const corner = parent?.vertex ? getCorner(parent) : new qzPoint();
    return place ? new qzPoint(corner.x + place.x, corner.y + place.y) : null;
  }
  const { x, y } = getCorner(other);
  return new qzPoint(x + other.geometry.width / 2, y + other.geometry.height / 2);
}

/** The pin of a part that is nearest to a place of the page. Of those side by side, free ones come first. */
function findPin(graph: Graph, part: qzCell, { x, y }: qzPoint): qzConnectionConstraint | null {
  const { scale } = graph.view;
  const { width, height } = part.geometry!;
  const state = isSymbol(graph.getCurrentCellStyle(part)) ? createShapedState(graph, part) : null;
  if (!state || !graph.hasPins(state)) return null;
  const corner = getCorner(part);
  const bounds = { x: corner.x * scale, y: corner.y * scale, width: width * scale, height: height * scale };
  Object.assign(state, bounds);
  const taken = new Set(
    graph.getEdges(part).map(edge => {
      const end = edge.source === part ? 'exit' : 'entry';
      const style = graph.getCurrentCellStyle(edge);
      return ['X', 'Y', 'Dx', 'Dy'].map(key => style[end + key] ?? 0).join();
    }),
  );
  let nearest: qzConnectionConstraint | null = null;
  let shortest = Number.POSITIVE_INFINITY;
  for (const pin of graph.getAllConnectionConstraints(state, true) ?? []) {
    const place = graph.getConnectionPoint(state, pin);
    if (!place) continue;
    const isTaken = taken.has([pin.point!.x, pin.point!.y, pin.dx ?? 0, pin.dy ?? 0].join());
    const distance =
      Math.hypot(place.x / scale - x, place.y / scale - y) + (isTaken ? FREE_PIN * Math.max(width, height) : 0);
    if (distance >= shortest) continue;
    shortest = distance;
    nearest = pin;
  }
  return nearest;
}

/**
 * Edges that come to a part with pins end at one of them, whoever has drawn them: arrows of a shape and commands don't say
 * at which. Copies of connected parts stay as they were.
 */
const pinEnds = (graph: Graph, former: FormerCells): void => {
  for (const isSource of [true, false]) {
    for (const edge of (isSource ? former.sources : former.targets).keys()) {
      const part = edge.getTerminal(isSource);
      const isNew = (cell: qzCell | null): boolean => cell !== null && former.parents.get(cell) === null;
      if (!part?.geometry || !edge.parent || (isNew(edge.source) && isNew(edge.target))) continue;
      if (graph.getCurrentCellStyle(edge)[isSource ? 'exitX' : 'entryX'] != null) continue;
      const place = getNextPlace(edge, isSource);
      const pin = place && findPin(graph, part, place);
      if (pin) graph.setConnectionConstraint(edge, part, isSource, pin);
    }
  }
};
addRule(pinEnds);
