import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import type { qzGraphLayout } from './qzGraphLayout';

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
    return hasStyle && isOff === isUsed;
  });
  if (changed.length > 0) graph.setCellStyles(qzConstants.STYLE_NOEDGESTYLE, isUsed ? null : 1, changed);
}

/** Whether an edge runs only across and down, along its points. */
export const isOrthogonal = (layout: qzGraphLayout, edge: qzCell): boolean => {
  const style = layout.graph.getCurrentCellStyle(edge)[qzConstants.STYLE_EDGE];
  return style === qzConstants.EDGESTYLE_ORTHOGONAL || style === qzConstants.EDGESTYLE_SEGMENT;
};
