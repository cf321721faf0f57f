import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import { measureLabel } from '../../../core/view/qzGraph/preferredSize';
import type { Graph } from '../Graph';

/** Above and below a text together: what new lines get, and what they need at least. */
export const SPACING = 10;
export const LEAST_SPACING = 4;
/** On each side, unless the style says otherwise. */
const DEFAULT_SPACING = 2;

export interface TextLines {
  count: number;
  /** Of all lines together. */
  height: number;
  /** Of one line. */
  lineHeight: number;
  /** How long the text would be in one line, and how long its longest word is. */
  length: number;
  word: number;
  /** How long a line can be. */
  room: number;
}

/** The lines of a label in a box of this width. Without a text, there is room for one. */
export function measureLines(graph: Graph, cell: qzCell, width: number, isWrapping: boolean): TextLines {
  const state = graph.view.createState(cell);
  const getNumber = (key: string, fallback = 0): number => qzUtils.getNumber(state.style, key, fallback);
  const lineHeight = getNumber(qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE) * qzConstants.LINE_HEIGHT;
  const inOneLine = measureLabel(graph, state, null) ?? { width: 0, height: Math.ceil(lineHeight) };
  const spacing = getNumber(qzConstants.STYLE_SPACING, DEFAULT_SPACING);
  const beside = getNumber(qzConstants.STYLE_SPACING_LEFT) + getNumber(qzConstants.STYLE_SPACING_RIGHT);
  const around =
    getNumber(qzConstants.STYLE_SPACING_TOP) +
    getNumber(qzConstants.STYLE_SPACING_BOTTOM) +
    2 * Math.max(0, spacing - DEFAULT_SPACING);
  const available = Math.max(1, width - 2 * spacing - beside);
  const wraps = isWrapping && inOneLine.width > available;
  const { height } = wraps ? measureLabel(graph, state, available)! : inOneLine;
  return {
    count: Math.round(height / lineHeight),
    height: height + around,
    lineHeight,
    length: inOneLine.width,
    word: wraps ? measureLabel(graph, state, 0)!.width : inOneLine.width,
    room: available,
  };
}

/** The lines of a cell as it is. */
export const measure = (graph: Graph, cell: qzCell): TextLines =>
  measureLines(graph, cell, graph.getCellGeometry(cell)!.width, graph.isWrapping(cell));

/**
 * How high the room of a text has to be once its lines have changed: as much higher as more of them need. With
 * `canShrink` it also follows fewer, unless it was larger than the text.
 */
export function fitToLines(size: number, before: TextLines, after: TextLines, canShrink: boolean): number {
  const free = size - before.height;
  const isFilled = free >= 0 && free < before.lineHeight + LEAST_SPACING;
  const isGrowing = after.height > before.height && size - after.height < LEAST_SPACING;
  const isShrinking = canShrink && isFilled && after.count < before.count;
  if (!isGrowing && !isShrinking) return size;
  return isFilled ? after.height + free : after.height + SPACING;
}
