import type { qzPoint } from './util/qzPoint';
import type { qzRectangle } from './util/qzRectangle';
import type { qzCellState } from './view/qzCellState';

/** The resolved style of a cell: numbers where the text reads as one, otherwise texts. */
export type StyleMap = Record<string, any>;

/**
 * Computes the inner points of an edge. `points` are the edge's control points in model coordinates,
 * `result` takes the route in screen coordinates, without its ends.
 */
export type EdgeStyleFunction = (
  state: qzCellState,
  source: qzCellState | null,
  target: qzCellState | null,
  points: (qzPoint | null)[] | null,
  result: qzPoint[],
) => void;

/** The point where a line towards `next` meets the outline of a vertex; all in screen coordinates. */
export type PerimeterFunction = (
  bounds: qzRectangle,
  vertex: qzCellState | null,
  next: qzPoint,
  orthogonal?: boolean,
) => qzPoint | null;
