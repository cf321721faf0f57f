import { qzConstants } from '../../../core/util/qzConstants';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';

/** How long the lines of a label may become that wraps inside a box of this width. */
export function getTextWidth({ style }: qzCellState, width: number): number {
  const { STYLE_SPACING, STYLE_SPACING_LEFT, STYLE_SPACING_RIGHT } = qzConstants;
  const around = 2 * qzUtils.getNumber(style, STYLE_SPACING, 2);
  const beside = qzUtils.getNumber(style, STYLE_SPACING_LEFT, 0) + qzUtils.getNumber(style, STYLE_SPACING_RIGHT, 0);
  return Math.max(1, width - around - beside);
}
