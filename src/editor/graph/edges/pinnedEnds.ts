import type { qzCell } from '../../../core/model/qzCell';
import type { qzConnectionConstraint } from '../../../core/shape/qzConnectionConstraint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { differInLook } from '../../../core/view/styleDifferences';
import type { Graph } from '../Graph';
import { addRule } from '../rules';

interface ShapePoints {
  shape: string;
  points: qzConnectionConstraint[];
}

/** The connection points that the shape of a cell has with this style and size. */
function getPoints(graph: Graph, cell: qzCell, cellStyle: string | null, size: qzRectangle): ShapePoints {
  const look = cell.clone();
  look.style = cellStyle;
  const state = graph.view.createState(look);
  const { shape, points, direction } = state.style;
  // Those that a style lists follow the size by themselves
  if (points != null) return { shape, points: [] };
  const isUpright = direction === 'north' || direction === 'south';
  const [w, h] = isUpright ? [size.height, size.width] : [size.width, size.height];
  return { shape, points: graph.cellRenderer.createShape(state)?.getConstraints(state.style, w, h) ?? [] };
}

const isSamePlace = (a: qzConnectionConstraint, b: qzConnectionConstraint): boolean => {
  const distances = [a.point!.x - b.point!.x, a.point!.y - b.point!.y, (a.dx ?? 0) - (b.dx ?? 0)];
  return [...distances, (a.dy ?? 0) - (b.dy ?? 0)].every(distance => Math.abs(distance) < 0.01);
};

/** The edges at a cell that are pinned at a distance from a share of its size. */
const getPinnedEdges = ({ edges }: qzCell): qzCell[] =>
  edges?.filter(({ style }) => style && /(?:exit|entry)D[xy]=/.test(style)) ?? [];

/**
 * Lines that are pinned to a connection point stay on it when the shape gets another size: the points of cubes, notes
 * and many others lie at distances that follow from the size and the style.
 */
addRule((graph, { geometries, styles }) => {
  for (const cell of new Set([...geometries.keys(), ...styles.keys()])) {
    const { geometry } = cell;
    const pinned = cell.vertex && geometry ? getPinnedEdges(cell) : [];
    if (pinned.length === 0) continue;
    const size = geometries.get(cell) ?? geometry!;
    const style = styles.get(cell) ?? cell.style;
    if (size.width === geometry!.width && size.height === geometry!.height && differInLook(style, cell.style)) continue;
    const before = getPoints(graph, cell, style, size);
    const now = getPoints(graph, cell, cell.style, geometry!);
    if (before.shape !== now.shape) continue;
    for (const edge of pinned) {
      const state = graph.view.createState(edge);
      for (const isSource of [true, false]) {
        if (edge.getTerminal(isSource) !== cell) continue;
        const pin = graph.getConnectionConstraint(state, null, isSource);
        const point = pin.point && now.points[before.points.findIndex(former => isSamePlace(former, pin))];
        if (point && !isSamePlace(point, pin)) graph.setConnectionConstraint(edge, cell, isSource, point);
      }
    }
  }
});
