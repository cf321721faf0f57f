/*
 * Measures the text of visible labels so that layouts can leave room for it. Edges and vertices
 * share one measuring step, which takes text and font from the graph. An edge gets the largest
 * width and the largest height among its labels, perhaps from different ones; a vertex gets room
 * only for a name above or below it.
 */
import type { qzCell } from '../model/qzCell';
import { qzConstants } from '../util/qzConstants';
import { qzUtils } from '../util/qzUtils';
import { getDistanceOfName } from '../view/names';
import type { qzGraphLayout } from './qzGraphLayout';

export interface Size {
  width: number;
  height: number;
}

/**
 * One object shared by all cells without a visible label, so callers must not write to it.
 */
const NO_SIZE: Size = { width: 0, height: 0 };

function measureLabel({ graph }: qzGraphLayout, cell: qzCell, textWidth?: number): Size {
  const label = graph.getLabel(cell);
  if (!label || !graph.isCellVisible(cell)) return NO_SIZE;
  const style = graph.getCurrentCellStyle(cell);
  // Plain labels are escaped, so that a "<" in them is measured as a character and not as markup.
  const text = graph.isHtmlLabel(cell) ? String(label) : qzUtils.htmlEntities(String(label), false);
  const [fontSize, family] = [style[qzConstants.STYLE_FONTSIZE], style[qzConstants.STYLE_FONTFAMILY]];
  return qzUtils.getSizeForString(text.replace(/\n/g, '<br>'), fontSize, family, textWidth);
}

/** The room that the labels of an edge need, also those that are cells of their own. */
export function getLabelSize(layout: qzGraphLayout, edge: qzCell): Size {
  const sizes = [edge, ...(edge.children ?? [])].map(cell => measureLabel(layout, cell));
  return {
    width: Math.max(...sizes.map(({ width }) => width)),
    height: Math.max(...sizes.map(({ height }) => height)),
  };
}

/** The room that a vertex needs for a name above or below it, as icons have. */
export interface LabelRoom {
  width: number;
  above: number;
  below: number;
}

export function getLabelRoom(layout: qzGraphLayout, vertex: qzCell): LabelRoom {
  const { graph } = layout;
  const style = graph.getCurrentCellStyle(vertex);
  const position = style[qzConstants.STYLE_VERTICAL_LABEL_POSITION];
  const isBeside = (style[qzConstants.STYLE_LABEL_POSITION] ?? qzConstants.ALIGN_CENTER) !== qzConstants.ALIGN_CENTER;
  const isOutside = position === qzConstants.ALIGN_BOTTOM || position === qzConstants.ALIGN_TOP;
  if (!isOutside || isBeside) return { width: 0, above: 0, below: 0 };
  // Only a wrapping name is held to the vertex's width; others are measured unwrapped.
  const wrapped = graph.isWrapping(vertex) ? graph.getModel().getGeometry(vertex)!.width : undefined;
  const { width, height: ownHeight } = measureLabel(layout, vertex, wrapped);
  // An empty label keeps height 0 and gets no distance: 0 stays 0, while 14 with a distance of 3
  // gives 17.
  const height = ownHeight && ownHeight + getDistanceOfName(style);
  const isBelow = position === qzConstants.ALIGN_BOTTOM;
  return { width, above: isBelow ? 0 : height, below: isBelow ? height : 0 };
}
