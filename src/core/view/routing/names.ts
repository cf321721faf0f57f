import { qzConstants } from '../../util/qzConstants';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';

/** Widths and heights of letters, as shares of the size of the font. */
const LETTER = 0.5;
const LINE = 1.2;

/** The lines of a label without its markup. */
const getLines = (text: string): string[] =>
  text
    .replace(/<(?:br|div|p|h\d)\b[^>]*>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .split('\n')
    .filter(line => line.trim());

/**
 * The box around a shape and the name above or below it, as of icons. The name isn't measured: lines mustn't take other
 * ways where a computer has other fonts.
 */
export function addName({ cell, style, view: { graph } }: qzCellState, shape: qzRectangle): qzRectangle {
  const position = style[qzConstants.STYLE_VERTICAL_LABEL_POSITION];
  const isBelow = position === qzConstants.ALIGN_BOTTOM;
  const isBeside = (style[qzConstants.STYLE_LABEL_POSITION] ?? qzConstants.ALIGN_CENTER) !== qzConstants.ALIGN_CENTER;
  if ((!isBelow && position !== qzConstants.ALIGN_TOP) || isBeside) return shape;
  const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const widths = getLines(graph.convertValueToString(cell) ?? '').map(line => line.length * size * LETTER);
  const room = graph.isWrapping(cell) ? Math.max(shape.width, size) : Number.POSITIVE_INFINITY;
  const count = widths.reduce((sum, width) => sum + Math.max(1, Math.ceil(width / room)), 0);
  const half = Math.ceil(Math.min(room, Math.max(0, ...widths)) / 2);
  const height = Math.ceil(count * size * LINE);
  const top = isBelow ? shape.y + shape.height : shape.y - height;
  const box = qzRectangle.fromRectangle(shape);
  box.add(new qzRectangle(shape.getCenterX() - half, top, 2 * half, height));
  return box;
}
