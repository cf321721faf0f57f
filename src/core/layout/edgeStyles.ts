import type { qzCell } from '../model/qzCell';
import { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzCellState } from '../view/qzCellState';
import type { LabelRoom } from './labelSizes';
import type { Place } from './placeCells';
import type { qzGraphLayout } from './qzGraphLayout';

/**
 * True for an edge that leaves a shape at certain sides only, as from the row of a table: a straight one would cross the
 * rows above or below.
 */
function isBoundToSides({ graph }: qzGraphLayout, edge: qzCell): boolean {
  const ends = [true, false].map(isSource => graph.getModel().getTerminal(edge, isSource));
  return ends.some(end => end && graph.getCurrentCellStyle(end)[qzConstants.STYLE_PORT_CONSTRAINT]);
}

/**
 * Lets edges run straight from point to point, or the way of their edge style again. Circles and the like switch the
 * styles off, which would send edges around the middle; layouts with a direction switch them on.
 */
export function useEdgeStyles(layout: qzGraphLayout, edges: Iterable<qzCell>, isUsed: boolean): void {
  const { graph } = layout;
  const changed = [...edges].filter(edge => {
    if (graph.isCellLocked(edge)) return false;
    const style = graph.getCurrentCellStyle(edge);
    const isOff = Number(style[qzConstants.STYLE_NOEDGESTYLE] ?? 0) === 1;
    const hasStyle = (style[qzConstants.STYLE_EDGE] ?? qzConstants.NONE) !== qzConstants.NONE;
    return hasStyle && isOff === isUsed && (isUsed || !isBoundToSides(layout, edge));
  });
  if (changed.length > 0) graph.setCellStyles(qzConstants.STYLE_NOEDGESTYLE, isUsed ? null : 1, changed);
}

/**
 * Releases edges from fixed points of the vertices that a layout has moved: these point to where the other vertex was
 * before. Edges at something inside a vertex keep theirs.
 */
export function releaseEnds(
  { graph }: qzGraphLayout,
  edges: Iterable<qzCell>,
  vertices: { has(cell: qzCell): boolean },
): void {
  const model = graph.getModel();
  for (const edge of edges) {
    if (graph.isCellLocked(edge)) continue;
    const style = graph.getCurrentCellStyle(edge);
    for (const isSource of [true, false]) {
      const terminal = model.getTerminal(edge, isSource)!;
      const key = isSource ? qzConstants.STYLE_EXIT_X : qzConstants.STYLE_ENTRY_X;
      if (style[key] === undefined || !vertices.has(terminal)) continue;
      graph.setConnectionConstraint(edge, terminal, isSource, new qzConnectionConstraint());
    }
  }
}

/**
 * Lets edges begin and end beyond the names that stand above and below vertices: they would run through the text. They
 * are released when the vertices are laid out again.
 */
export function keepOffNames(
  { graph }: qzGraphLayout,
  routes: Map<qzCell, Place[]>,
  places: Map<qzCell, Place>,
  getRoom: (vertex: qzCell) => LabelRoom | undefined,
): void {
  const model = graph.getModel();
  for (const [edge, points] of routes) {
    if (graph.isCellLocked(edge)) continue;
    const ends = [true, false].map(isSource => model.getTerminal(edge, isSource)!);
    for (const [index, vertex] of ends.entries()) {
      const [place, other, room] = [places.get(vertex), places.get(ends[1 - index]), getRoom(vertex)];
      if (!place || !other || !room || !(room.above || room.below)) continue;
      const { width, height } = model.getGeometry(vertex)!;
      const size = model.getGeometry(ends[1 - index])!;
      const next = points.at(-index) ?? { x: other.x + size.width / 2, y: other.y + size.height / 2 };
      const isBelow = next.y > place.y + height;
      const dy = isBelow ? room.below : next.y < place.y ? -room.above : 0;
      const share = (next.x - place.x) / width;
      // What leaves at a side passes beside the name.
      if (!dy || (points.length > 0 && (share < 0 || share > 1))) continue;
      const isAside = Math.abs(next.x - place.x - width / 2) > Math.abs(next.y - place.y - height / 2);
      // A line that runs rather across than down passes beside the name, too.
      const pin =
        points.length === 0 && isAside
          ? new qzConnectionConstraint(new qzPoint(share > 0.5 ? 1 : 0, 0.5), false)
          : new qzConnectionConstraint(
              new qzPoint(points.length > 0 ? share : 0.5, isBelow ? 1 : 0),
              false,
              null,
              0,
              dy,
            );
      graph.setConnectionConstraint(edge, vertex, index === 0, pin);
    }
  }
}

/** An edge as it will be once its edge style is in use. */
const withEdgeStyle = ({ graph }: qzGraphLayout, edge: qzCell): qzCellState =>
  new qzCellState(graph.view, edge, { ...graph.getCurrentCellStyle(edge), [qzConstants.STYLE_NOEDGESTYLE]: 0 });

/** True for an edge that can't be led past other cells by points of its own. */
export const hasOwnWay = (layout: qzGraphLayout, edge: qzCell): boolean =>
  !layout.graph.isGuidedByPoints(withEdgeStyle(layout, edge));

/** Whether an edge will run only across and down, along its points. */
export const followsTurns = (layout: qzGraphLayout, edge: qzCell): boolean =>
  !hasOwnWay(layout, edge) && layout.graph.isOrthogonal(withEdgeStyle(layout, edge));
