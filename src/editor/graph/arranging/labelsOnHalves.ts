import type { qzCell } from '../../../core/model/qzCell';
import { qzPoint } from '../../../core/util/qzPoint';
import { findPieceAt } from '../edges/findPieceAt';
import type { Graph } from '../Graph';

/** How near to a cell the middle of a text may be before the cell touches it. */
const LABEL_ROOM = 8;

interface LabelPlace {
  isInSecondHalf: boolean;
  /** Whether the label lay where the cell is now, or right beside that. */
  isCovered: boolean;
  /** From -1 at the start of the half to 1 at its end. */
  x: number;
}

/**
 * Tells where labels stay when a cell comes into an edge. Places on the whole edge go from -1 at its source to 1 at its
 * target. What the cell covers goes into the middle of the half that it was on.
 */
export function findLabelPlaces(graph: Graph, edge: qzCell, inserted: qzCell): (x: number) => LabelPlace {
  const { view } = graph;
  const { scale, translate } = view;
  const state = view.getState(edge);
  const geometry = graph.getCellGeometry(inserted);
  const origin = view.getState(inserted.parent)?.origin ?? new qzPoint();
  const center = geometry && {
    x: (geometry.getCenterX() + origin.x + translate.x) * scale,
    y: (geometry.getCenterY() + origin.y + translate.y) * scale,
  };
  const piece = state && center && findPieceAt(state, new qzPoint(center.x, center.y));
  if (!piece || !state.length) return x => ({ isInSecondHalf: x > 0, isCovered: false, x });

  const isLevel = Math.abs(piece[1].x - piece[0].x) > Math.abs(piece[1].y - piece[0].y);
  const reach = ((isLevel ? geometry.width : geometry.height) * scale) / state.length;
  const room = (2 * LABEL_ROOM * scale) / state.length;
  const middle = view.getRelativePoint(state, center.x, center.y).x;
  const [entry, exit] = [middle - reach, middle + reach];
  return x => {
    if (x > entry - room && x < exit + room) return { isInSecondHalf: x > 0, isCovered: true, x: 0 };
    const isInSecondHalf = x >= exit;
    const [start, end] = isInSecondHalf ? [exit, 1] : [-1, entry];
    return { isInSecondHalf, isCovered: false, x: end > start ? ((x - start) / (end - start)) * 2 - 1 : 0 };
  };
}
