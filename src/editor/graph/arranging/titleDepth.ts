import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { getDepth, getTitleSide, type TitleSide } from '../containers/titles';
import type { Graph } from '../Graph';
import { fitToLines, measureLines, type TextLines } from '../labels/textLines';

import { getAxisOf } from './lanes';

/** What the longest word of a title needs beside it. The icon that folds a container stands before its centred text. */
const SPACING = 10;
const ICON_SPACING = 36;

const getTitleLength = (cell: qzCell, side: TitleSide): number => cell.geometry![side === 'top' ? 'width' : 'height'];

const measureTitle = (graph: Graph, cell: qzCell, side: TitleSide): TextLines =>
  measureLines(graph, cell, getTitleLength(cell, side), true);

/**
 * Remembers the title of a container. What it gives makes room for the title where it has become longer and would run
 * over what is beside it.
 */
export function watchTitle(graph: Graph, cell: qzCell): (() => void) | null {
  const side = graph.isCellCollapsed(cell) ? null : getTitleSide(graph, cell);
  if (!side) return null;
  const container = graph.asContainer(cell);
  const before = measureTitle(graph, cell, side);
  return () => {
    const changed = measureTitle(graph, cell, side);
    const length = getTitleLength(cell, side);
    const isLeavingSide = changed.length > before.length && changed.length > length && !graph.isWrapping(cell);
    const isTooWide = changed.word > before.word && changed.word > length;
    if (isLeavingSide) graph.setCellStyles(qzConstants.STYLE_WHITE_SPACE, 'wrap', [cell]);
    if (isTooWide) {
      const needed = changed.word + (graph.isCellFoldable(cell, true) ? ICON_SPACING : SPACING);
      const growth = Math.ceil(needed / graph.gridSize) * graph.gridSize - length;
      container.grow(side === 'top' ? 'right' : 'bottom', growth);
    }
    const depth = getDepth(graph, cell, getAxisOf(side));
    const after = isLeavingSide || isTooWide ? measureTitle(graph, cell, side) : changed;
    const fitting = fitToLines(depth, before, after, container.isBesideTitle(side));
    if (fitting !== depth) container.deepenTitle(side, fitting, fitting - depth);
  };
}
