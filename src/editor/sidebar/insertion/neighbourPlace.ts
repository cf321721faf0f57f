import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import { originOfChildren } from '../../../core/view/qzGraph/canvasPlace';
import type { Graph } from '../../graph';

/** Smaller shapes are icons, whose size has nothing to do with that of their neighbours. */
const ICON_SIZE = 45;

const steps: Record<string, { x: number; y: number }> = {
  [qzConstants.DIRECTION_NORTH]: { x: 0, y: -1 },
  [qzConstants.DIRECTION_SOUTH]: { x: 0, y: 1 },
  [qzConstants.DIRECTION_WEST]: { x: -1, y: 0 },
  [qzConstants.DIRECTION_EAST]: { x: 1, y: 0 },
};

const centreOn = (place: qzRectangle, x: number, y: number): void => {
  place.x = x - place.width / 2;
  place.y = y - place.height / 2;
};

/** At one of the ends of an edge. */
function placeAtEnd(place: qzGeometry, { view, absolutePoints }: qzCellState, isSource: boolean): void {
  const end = absolutePoints?.at(isSource ? 0 : -1);
  if (end) centreOn(place, end.x / view.scale - view.translate.x, end.y / view.scale - view.translate.y);
}

/** A line of its own length that leaves the shape in the middle of its side; the place is the box around it. */
function placeLine(place: qzGeometry, shape: qzRectangle, step: { x: number; y: number }): void {
  const { sourcePoint, targetPoint } = place;
  const length = Math.hypot(targetPoint!.x - sourcePoint!.x, targetPoint!.y - sourcePoint!.y);
  const x = shape.getCenterX() + (step.x * shape.width) / 2;
  const y = shape.getCenterY() + (step.y * shape.height) / 2;
  const end = new qzPoint(x + step.x * length, y + step.y * length);
  place.relative = false;
  place.x = Math.min(x, end.x);
  place.y = Math.min(y, end.y);
  place.width = Math.max(1, Math.abs(end.x - x));
  place.height = Math.max(1, Math.abs(end.y - y));
  place.targetPoint = end;
}

/** The container that takes cells at a place on the canvas beside a source: the one around that, or another one. */
export function findContainerAt(
  graph: Graph,
  source: qzCell,
  cells: qzCell[],
  { x, y }: { x: number; y: number },
  event: any = null,
): qzCell | null {
  const { scale, translate } = graph.view;
  const parent = graph.model.getParent(source);
  return graph.findCellAt((x + translate.x) * scale, (y + translate.y) * scale, {
    edges: false,
    ignore: ({ cell }) =>
      !graph.isContainer(cell) ||
      graph.isCellCollapsed(cell) ||
      (cell !== parent && !graph.isValidDropTarget(cell, cells, event)),
  });
}

/**
 * Where a single shape goes on the canvas, and into which container: as after a click on the arrow in the next lane, and
 * beside what is there already. Null for all else, which keeps its place.
 */
export function findFreeNeighbour(
  graph: Graph,
  source: qzCell,
  cells: qzCell[],
  size: qzGeometry,
  direction: string,
): { container: qzCell | null; place: qzRectangle } | null {
  const { model } = graph;
  const parent = model.getParent(source);
  if (cells.length !== 1 || !cells[0].vertex || !model.isVertex(source) || !parent || graph.holdsRows(parent))
    return null;
  const step = steps[direction];
  const { lane, place } = graph.getNeighbourPlace(source, step, graph.defaultEdgeLength, size);
  const container = lane ?? findContainerAt(graph, source, cells, place);
  const other = container === parent ? null : container;
  return { container, place: graph.findFreePlace(source, other, place, step) };
}

/** Where a cell of an item goes beside a cell of the diagram, in the coordinates of that cell's parent. */
export function getNeighbourPlace(
  graph: Graph,
  source: qzCell,
  cell: qzCell,
  direction: string,
  keepsSize: boolean,
): qzGeometry | null {
  const { view, model } = graph;
  const place = cell.geometry?.clone() ?? null;
  const state = view.getState(source);
  const shape = graph.getCellGeometry(source)?.clone();
  if (!place || !state || !shape) return place;
  if (model.isEdge(source)) {
    placeAtEnd(place, state, direction === qzConstants.DIRECTION_NORTH);
    return place;
  }
  if (shape.relative) {
    shape.x = state.x / view.scale - view.translate.x;
    shape.y = state.y / view.scale - view.translate.y;
  }
  const step = steps[direction];
  if (cell.edge && place.sourcePoint && place.targetPoint) {
    placeLine(place, shape, step);
    return place;
  }
  if (!keepsSize && [place.width, place.height, shape.width, shape.height].every(size => size > ICON_SIZE)) {
    place.width *= shape.height / place.height;
    place.height = shape.height;
  }
  const length = graph.defaultEdgeLength;
  const free = keepsSize ? null : findFreeNeighbour(graph, source, [cell], place, direction);
  if (free) {
    const origin = shape.relative ? new qzPoint() : originOfChildren(graph, model.getParent(source));
    place.x = free.place.x - origin.x;
    place.y = free.place.y - origin.y;
    return place;
  }
  centreOn(
    place,
    shape.getCenterX() + step.x * (shape.width / 2 + place.width / 2 + length),
    shape.getCenterY() + step.y * (shape.height / 2 + place.height / 2 + length),
  );
  // The loose end of an edge that leads to a shape of the item: that shape's near side comes to the place
  const end = cell.edge && place.sourcePoint ? cell.getTerminal(false)?.geometry : null;
  if (end) {
    place.x -= end.getCenterX() - (step.x * end.width) / 2;
    place.y -= end.getCenterY() - (step.y * end.height) / 2;
  }
  return place;
}
