import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import type { qzGraphLayout } from './qzGraphLayout';

export interface Size {
  width: number;
  height: number;
}

/** The room that the labels of an edge need, also those that are cells of their own. */
export function getLabelSize({ graph }: qzGraphLayout, edge: qzCell): Size {
  const result = { width: 0, height: 0 };
  for (const cell of [edge, ...(edge.children ?? [])]) {
    const label = graph.getLabel(cell);
    if (!label || !graph.isCellVisible(cell)) continue;
    const style = graph.getCurrentCellStyle(cell);
    const text = graph.isHtmlLabel(cell) ? String(label) : qzUtils.htmlEntities(String(label), false);
    const { width, height } = qzUtils.getSizeForString(
      text.replace(/\n/g, '<br>'),
      style[qzConstants.STYLE_FONTSIZE],
      style[qzConstants.STYLE_FONTFAMILY],
    );
    result.width = Math.max(result.width, width);
    result.height = Math.max(result.height, height);
  }
  return result;
}
