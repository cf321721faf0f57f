import type { FormerCells } from '../../core/model/FormerCells';
import type { qzCell } from '../../core/model/qzCell';
import type { Graph } from '../graph';
import { addRule } from '../graph/rules';
import { clamp } from './drawing/numbers';
import { CORNER, getReach, getRoom, isLoop, MARGIN } from './messages';

export const isLevel = (graph: Graph, message: qzCell): boolean => {
  const points = graph.view.getState(message)?.absolutePoints ?? [];
  return points.length > 1 && points.every(point => Math.abs(point!.y - points[0]!.y) < 1);
};

/** Whether an edge is pinned to the cell. This is found fast for the many cells that have nothing to do with messages. */
const hasPins = (graph: Graph, cell: qzCell): boolean =>
  cell.edges?.some(edge => graph.view.getState(edge)?.style[edge.source === cell ? 'exitX' : 'entryX'] != null) ??
  false;

/** The level messages that are pinned to a life line, or to a bar on one, and lead to another participant. */
const findMessages = (graph: Graph, cell: qzCell, former: FormerCells): qzCell[] => {
  const { model, view } = graph;
  const reaches = (end: qzCell | null): boolean => {
    const state = view.getState(end);
    return state !== null && getReach(state, former.getParent(state.cell)) !== null;
  };
  if (!model.isVertex(cell) || !hasPins(graph, cell) || !reaches(cell)) return [];
  return graph
    .getEdges(cell)
    .filter(
      edge => edge.source !== edge.target && reaches(edge.source) && reaches(edge.target) && isLevel(graph, edge),
    );
};

/** Moves the pinned end of a message along its bar. */
export const shiftPin = (graph: Graph, message: qzCell, isSource: boolean, distance: number): void => {
  const key = isSource ? 'exitDy' : 'entryDy';
  const offset = Number(graph.getCellStyle(message)[key] ?? 0);
  graph.setCellStyles(key, offset + distance, [message]);
};

/** How far the corner of a cell has moved down on the page. */
function getDescent(cell: qzCell | null, former: FormerCells): number {
  let distance = 0;
  for (let part = cell; part; part = part.parent) distance += part.geometry?.y ?? 0;
  for (let part = cell; part; part = former.getParent(part)) distance -= former.getGeometry(part)?.y ?? 0;
  return distance;
}

/** Apart from what adding and scaling leave. */
const isSame = (a: number, b: number): boolean => Math.abs(a - b) < 0.01;

/** How far the bends of a message have moved down; null when it was led another way. */
function getDescentOfBends(message: qzCell, former: FormerCells): number | null {
  const points = message.geometry?.points ?? [];
  const before = former.getGeometry(message)?.points ?? [];
  if (points.length === 0) return 0;
  const [distance, ...others] = points.map((point, i) => point.y - (before[i]?.y ?? Number.NaN));
  if (points.length !== before.length || !others.every(other => isSame(other, distance))) return null;
  return distance + getDescent(message.parent, former);
}

const getGrowth = (cell: qzCell, former: FormerCells): number =>
  cell.geometry!.height - former.getGeometry(cell)!.height;

interface End {
  isSource: boolean;
  isPinned: boolean;
  /** Only what lies at the end of a bar goes along with it. */
  isAtCorner: boolean;
  /** How far it has moved down with its bar. */
  descent: number;
  /** How far down the message may be for this end to lie on the bar. */
  least: number;
  most: number;
}

function getEnd(graph: Graph, message: qzCell, isSource: boolean, former: FormerCells): End {
  const cell = message.getTerminal(isSource)!;
  const descent = getDescent(cell, former);
  const growth = getGrowth(cell, former);
  const state = graph.view.createState(message);
  const terminal = graph.view.getState(cell)!;
  const { point, dy } = graph.getConnectionConstraint(state, terminal, isSource);
  if (!point) {
    // An end without a pin can be anywhere at its bar
    const { top, bottom } = getReach(terminal, former.getParent(cell))!;
    const before = graph.view.getState(message)!.absolutePoints![0]!.y / graph.view.scale;
    const [least, most] = [top + MARGIN, bottom - MARGIN + growth].map(height => height + descent - before);
    return { isSource, isPinned: false, isAtCorner: false, descent, least, most };
  }
  const { height } = cell.geometry!;
  const moved = descent + point.y * growth;
  const place = point.y * height + (dy ?? 0);
  return {
    isSource,
    isPinned: true,
    isAtCorner: Math.abs(dy ?? 0) <= CORNER,
    descent: moved,
    least: moved - place,
    most: moved - place + height,
  };
}

/** How far down a message goes whose ends have moved apart; null when no height can bring it to both bars. */
function findDescent(end: End, other: End, otherDescent: number): number | null {
  const [least, most] = [Math.max(end.least, other.least), Math.min(end.most, other.most)];
  if (least > most) return null;
  const wanted = end.isAtCorner ? [end.descent, otherDescent] : [otherDescent, end.descent];
  return wanted.find(descent => descent >= least && descent <= most) ?? clamp(wanted[0], least, most);
}

/**
 * Brings a message back to one height after its ends have moved with their bars. A message that no height can bring to
 * both bars stays at its pins.
 */
function levelMessage(graph: Graph, message: qzCell, former: FormerCells): void {
  const descentOfBends = getDescentOfBends(message, former);
  const ends = [true, false].map(isSource => getEnd(graph, message, isSource, former));
  const getWay = ({ isPinned, descent }: End): number => (isPinned ? Math.abs(descent) : -1);
  const [end, other] = ends.toSorted((a, b) => getWay(b) - getWay(a));
  if (!end.isPinned || descentOfBends === null) return;
  // An end without a pin is wherever the message comes from
  const otherDescent = other.isPinned || isSame(other.descent, end.descent) ? other.descent : 0;
  const isTogether = isSame(end.descent, otherDescent);
  const descent = isTogether ? end.descent : findDescent(end, other, otherDescent);
  if (descent === null) return;
  for (const { isPinned, isSource, descent: moved } of isTogether ? [] : ends) {
    if (isPinned && !isSame(moved, descent)) shiftPin(graph, message, isSource, descent - moved);
  }
  if (isSame(descent, descentOfBends) || !message.geometry?.points?.length) return;
  const geometry = message.geometry.clone();
  for (const bend of geometry.points!) bend.y += descent - descentOfBends;
  graph.model.setGeometry(message, geometry);
}

/** A message that has been moved up or down alone goes as far as both its participants reach. */
function keepInReach(graph: Graph, message: qzCell, former: FormerCells): void {
  const { model, view } = graph;
  const descent = getDescentOfBends(message, former);
  const state = view.getState(message)!;
  if (!descent || !(isLevel(graph, message) || isLoop(state))) return;
  const isAtRest = (end: qzCell | null): boolean =>
    end !== null && isSame(getDescent(end, former), 0) && getGrowth(end, former) === 0;
  if (![message.source, message.target].every(isAtRest)) return;
  const room = getRoom(state);
  if (!room) return;
  const excess = descent - clamp(descent, ...room);
  if (isSame(excess, 0)) return;
  const geometry = message.geometry!.clone();
  for (const bend of geometry.points!) bend.y -= excess;
  model.setGeometry(message, geometry);
}

/** Messages between bars and life lines stay level when these get another place or height. */
addRule((graph, former) => {
  const { model, view } = graph;
  const messages = new Set<qzCell>();
  for (const cell of new Set([...former.geometries.keys(), ...former.parents.keys()])) {
    // What has only come into the diagram now has no messages there yet
    if (!view.getState(cell) || !model.contains(cell)) continue;
    if (cell.edge) {
      keepInReach(graph, cell, former);
      continue;
    }
    const isHigher = cell.geometry?.height !== former.getGeometry(cell)?.height;
    if (!isHigher && isSame(getDescent(cell, former), 0)) continue;
    for (const part of model.getDescendants(cell)) {
      for (const message of findMessages(graph, part, former)) messages.add(message);
    }
  }
  for (const message of messages) levelMessage(graph, message, former);
});
