import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzUtils } from '../util/qzUtils';
import type { qzGraph } from '../view/qzGraph';

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** The rotation of a cell in the model, which the view may not show yet. */
export const getRotation = (graph: qzGraph, cell: qzCell): number => {
  const degrees = graph.getStylesheet().getValue(cell.style, graph.getDefaultStyle(cell), qzConstants.STYLE_ROTATION);
  // Layouts ask thousands of cells. What is no angle turns none
  return qzUtils.mod(Number(degrees), 360) || 0;
};

const round = (value: number): number => Math.round(value * 100) / 100;

/**
 * Rows and lanes turn with their container. Its layout places them as if it stood upright: this brings a place from
 * there into the model, or with `isBack` from the model there. `outer` has the size of the container.
 */
export function turnPlace<T extends Bounds>(
  graph: qzGraph,
  container: qzCell,
  place: T,
  isBack = false,
  outer: Bounds | null = graph.getCellGeometry(container),
): T {
  const rotation = getRotation(graph, container);
  if (rotation === 0 || !outer) return place;
  const angle = qzUtils.toRadians(isBack ? -rotation : rotation);
  const middle = qzUtils.getRotatedPoint(
    new qzPoint(place.x + place.width / 2, place.y + place.height / 2),
    Math.cos(angle),
    Math.sin(angle),
    new qzPoint(outer.width / 2, outer.height / 2),
  );
  place.x = round(middle.x - place.width / 2);
  place.y = round(middle.y - place.height / 2);
  return place;
}

/** Brings a distance from a container that stands upright to one that is turned. */
export function turnShift(dx: number, dy: number, rotation: number): qzPoint {
  if (rotation === 0) return new qzPoint(dx, dy);
  const angle = qzUtils.toRadians(rotation);
  const { x, y } = qzUtils.getRotatedPoint({ x: dx, y: dy }, Math.cos(angle), Math.sin(angle));
  return new qzPoint(round(x), round(y));
}

/** Gives cells the rotation of their container, if that is turned. */
export function turnWithContainer(graph: qzGraph, container: qzCell, cells: qzCell[]): void {
  const rotation = getRotation(graph, container);
  const others = rotation === 0 ? [] : cells.filter(cell => getRotation(graph, cell) !== rotation);
  if (others.length > 0) graph.setCellStyles(qzConstants.STYLE_ROTATION, rotation, others);
}
