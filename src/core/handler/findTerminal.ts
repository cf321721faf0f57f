import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { BODY, isNearMiddle } from './isNearMiddle';

/** How near to a border the pointer means this border and not what is inside. */
const BORDER = 8;

/** How far from its middle a border is still pressed as a line. */
const LINE = 2;

/**
 * The vertex that takes an edge which is drawn to a cell: the cell itself, or the shape that it is a part of. Locked
 * cells take none, so that lines can end anywhere on a locked background.
 */
export const findTerminal = (graph: qzGraph, cell: qzCell | null): qzCell | null => {
  const model = graph.getModel();
  const isPassedOver = (vertex: qzCell | null): boolean =>
    !graph.isCellConnectable(vertex) && !graph.isCellLocked(vertex);
  let terminal = cell;
  while (model.isVertex(terminal) && isPassedOver(terminal)) terminal = model.getParent(terminal);
  return model.isVertex(terminal) && !graph.isCellLocked(terminal) ? terminal : null;
};

/** Turns a place on the screen around the centre of a cell, in degrees. */
const turnAround = (state: qzCellState, place: qzPoint, rotation: number): qzPoint => {
  const angle = qzUtils.toRadians(rotation);
  const centre = new qzPoint(state.getCenterX(), state.getCenterY());
  return qzUtils.getRotatedPoint(place, Math.cos(angle), Math.sin(angle), centre);
};

const getRotation = (state: qzCellState): number => qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0);

/** Where the pointer would be on the screen if the cell weren't turned. */
const getUprightPlace = (state: qzCellState, me: qzMouseEvent): qzPoint =>
  turnAround(state, new qzPoint(me.getGraphX(), me.getGraphY()), -getRotation(state));

/** The side of a cell that the pointer is next to, as a direction mask, and how far it is from there. */
const findSide = (state: qzCellState, me: qzMouseEvent): { side: number; distance: number } => {
  const { DIRECTION_MASK_WEST, DIRECTION_MASK_NORTH, DIRECTION_MASK_EAST, DIRECTION_MASK_SOUTH } = qzConstants;
  const { x, y } = getUprightPlace(state, me);
  return [
    { side: DIRECTION_MASK_WEST, distance: Math.abs(x - state.x) },
    { side: DIRECTION_MASK_NORTH, distance: Math.abs(y - state.y) },
    { side: DIRECTION_MASK_EAST, distance: Math.abs(state.x + state.width - x) },
    { side: DIRECTION_MASK_SOUTH, distance: Math.abs(state.y + state.height - y) },
  ].sort((a, b) => a.distance - b.distance)[0];
};

const takesEdges = (state: qzCellState, side: number): boolean =>
  (qzUtils.getPortConstraints(state, null, true, qzConstants.DIRECTION_MASK_ALL) & side) !== 0;

/** True when edges may end on the side of a cell that the pointer is next to. */
export const isSideOpen = (state: qzCellState, me: qzMouseEvent): boolean =>
  takesEdges(state, findSide(state, me).side);

/** True next to a side of a cell, where its border is meant. */
export const isAtSide = (state: qzCellState, me: qzMouseEvent): boolean =>
  findSide(state, me).distance <= BORDER && !isNearMiddle(state, me, BODY);

/** True in the middle of a cell: lines that are met there belong to its picture, not to its outline. */
export const isInMiddle = (state: qzCellState, me: qzMouseEvent): boolean => {
  if (state.absolutePoints || isAtSide(state, me)) return false;
  const place = getUprightPlace(state, me);
  const end = state.view.getPerimeterPoint(state, place, false);
  const getDistance = (x: number, y: number): number => Math.hypot(x - place.x, y - place.y);
  return end !== null && getDistance(end.x, end.y) > getDistance(state.getCenterX(), state.getCenterY());
};

/** What fills a container up to the border that the pointer is on. The line itself belongs to the container. */
const findInside = (graph: qzGraph, container: qzCell | null, me: qzMouseEvent): qzCell | null => {
  const state = container && graph.getModel().getChildCount(container) > 0 ? graph.view.getState(container) : null;
  if (!state || findSide(state, me).distance > LINE) return null;
  const { x, y } = getUprightPlace(state, me);
  const clamp = (value: number, start: number, size: number): number =>
    Math.min(Math.max(value, start + 2 * LINE), start + size - 2 * LINE);
  const inside = new qzPoint(clamp(x, state.x, state.width), clamp(y, state.y, state.height));
  const place = turnAround(state, inside, getRotation(state));
  return graph.findCellAt(place.x, place.y, { parent: container, edges: false });
};

/**
 * The same for the place of the pointer. Rows fill their list up to its border: there the row is meant, or next to a
 * side on which it takes no edges, the list.
 */
export const findTerminalAt = (graph: qzGraph, cell: qzCell | null, me: qzMouseEvent): qzCell | null => {
  const terminal = findTerminal(graph, findInside(graph, cell, me) ?? cell);
  const inner = graph.view.getState(terminal);
  const container = terminal && findTerminal(graph, graph.getModel().getParent(terminal));
  const outer = graph.view.getState(container);
  if (!inner || !outer) return terminal;
  const { side, distance } = findSide(outer, me);
  const isMeant = distance <= Math.min(BORDER, inner.height / 3, inner.width / 3) && !takesEdges(inner, side);
  return isMeant ? container : terminal;
};
