import type { qzCell } from '../../model/qzCell';
import type { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzGraph } from './qzGraph';

/**
 * Geometries are relative to the parent. These functions place cells on the canvas as the view shows it, in
 * unscaled units, so that cells of different parents can be compared and moved from one to the other.
 */

/** Where a cell's corner lies in the space of its parent. An edge has none and adds nothing. */
export function placeInParent(graph: qzGraph, cell: qzCell, geometry: qzGeometry): qzPoint {
  const model = graph.getModel();
  if (model.isEdge(cell)) return new qzPoint();
  if (!geometry.relative) return new qzPoint(geometry.x, geometry.y);
  const parent = model.getParent(cell);
  const outer = model.isEdge(parent) ? null : graph.getCellGeometry(parent);
  return new qzPoint(
    geometry.x * (outer?.width ?? 0) + (geometry.offset?.x ?? 0),
    geometry.y * (outer?.height ?? 0) + (geometry.offset?.y ?? 0),
  );
}

function sumOfPlaces(graph: qzGraph, innermost: qzCell | null): qzPoint {
  const sum = new qzPoint();
  for (let cell = innermost; cell; cell = graph.getModel().getParent(cell)) {
    const geometry = graph.getCellGeometry(cell);
    if (!geometry) continue;
    const place = placeInParent(graph, cell, geometry);
    sum.x += place.x;
    sum.y += place.y;
  }
  return sum;
}

/** Where the space begins in which the children of a cell are placed. */
export function originOfChildren(graph: qzGraph, parent: qzCell | null): qzPoint {
  const origin = sumOfPlaces(graph, parent);
  const root = graph.getCurrentRoot();
  if (root && graph.getModel().contains(parent)) {
    // An entered group is shown with its own corner as the origin of the canvas.
    const hidden = sumOfPlaces(graph, root);
    origin.x -= hidden.x;
    origin.y -= hidden.y;
  }
  return origin;
}

/** The corner of a vertex. The view knows best where one sits that is placed relative to its parent. */
export function placeOnCanvas(graph: qzGraph, cell: qzCell, geometry: qzGeometry): qzPoint {
  const state = geometry.relative ? graph.getView().getState(cell) : null;
  if (state) return state.origin.clone();
  const origin = originOfChildren(graph, graph.getModel().getParent(cell));
  const place = placeInParent(graph, cell, geometry);
  return new qzPoint(origin.x + place.x, origin.y + place.y);
}

/** The box around a vertex as it is turned by its style; `place` is the corner of the vertex before the turn. */
export function turnedBox(graph: qzGraph, cell: qzCell, place: qzPoint, geometry: qzGeometry): qzRectangle {
  const box = new qzRectangle(place.x, place.y, geometry.width, geometry.height);
  const rotation = Number(graph.getCellStyle(cell).rotation ?? 0);
  return (rotation && qzUtils.getBoundingBox(box, rotation)) || box;
}

/**
 * Where an end of an edge stays when its terminal goes, in the space of the edge; null when the view shows neither
 * the edge nor the terminal.
 */
export function looseEnd(graph: qzGraph, edge: qzCell, isSource: boolean): qzPoint | null {
  const view = graph.getView();
  const { scale, translate } = view;
  const toSpace = (x: number, y: number, origin: qzPoint) =>
    new qzPoint(x / scale - translate.x - origin.x, y / scale - translate.y - origin.y);

  const state = view.getState(edge);
  const points = state?.absolutePoints;
  const end = points?.[isSource ? 0 : points.length - 1];
  if (end) return toSpace(end.x, end.y, state!.origin);

  const model = graph.getModel();
  const terminal = model.getTerminal(edge, isSource);
  const terminalState = terminal && view.getState(terminal);
  if (!terminalState) return null;
  const origin = originOfChildren(graph, model.getParent(edge));
  return toSpace(terminalState.getCenterX(), terminalState.getCenterY(), origin);
}
