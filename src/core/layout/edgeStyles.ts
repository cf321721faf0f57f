import type { qzCell } from '../model/qzCell';
import { qzConnectionConstraint } from '../shape/qzConnectionConstraint';
import { qzConstants } from '../util/qzConstants';
import { qzCellState } from '../view/qzCellState';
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
    const style = graph.getCurrentCellStyle(edge);
    for (const isSource of [true, false]) {
      const terminal = model.getTerminal(edge, isSource)!;
      const key = isSource ? qzConstants.STYLE_EXIT_X : qzConstants.STYLE_ENTRY_X;
      if (style[key] === undefined || !vertices.has(terminal)) continue;
      graph.setConnectionConstraint(edge, terminal, isSource, new qzConnectionConstraint());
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
