import { measureTextWidth } from '../../util/measureText';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';

/** What a label takes beside its text and its spacing, on each side. */
const BORDER = 2;

/** Figures that stay in their place, with their labels inside. */
const FIGURES = [
  qzConstants.SHAPE_RECTANGLE,
  qzConstants.SHAPE_LABEL,
  qzConstants.SHAPE_SWIMLANE,
  'ellipse',
  'rhombus',
];

/** Values of styles with which they do so. */
const STAYING: [string, unknown[]][] = [
  [qzConstants.STYLE_SHAPE, FIGURES],
  [qzConstants.STYLE_DIRECTION, [qzConstants.DIRECTION_EAST]],
  [qzConstants.STYLE_LABEL_POSITION, [qzConstants.ALIGN_CENTER]],
  [qzConstants.STYLE_VERTICAL_LABEL_POSITION, [qzConstants.ALIGN_MIDDLE]],
  [qzConstants.STYLE_LABEL_WIDTH, []],
  [qzConstants.STYLE_TEXT_DIRECTION, []],
  [qzConstants.STYLE_HORIZONTAL, [1, '1']],
  [qzConstants.STYLE_ROTATION, [0, '0']],
  [qzConstants.STYLE_SHADOW, [0, '0']],
  [qzConstants.STYLE_IMAGE, []],
  // Lines as if drawn by hand
  ['sketch', [0, '0']],
  ['comic', [0, '0']],
];

/** Whether a plain text surely stays within a box of this size, with all the room that is kept free around it. */
const hasRoomFor = (text: string, { cell, style, width, height, view }: qzCellState): boolean => {
  const { graph, scale } = view;
  const number = (key: string, missing: number): number => Math.abs(qzUtils.getNumber(style, key, missing));
  const size = number(qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const family = style[qzConstants.STYLE_FONTFAMILY] ?? qzConstants.DEFAULT_FONTFAMILY;
  const font = { size, family, fontStyle: number(qzConstants.STYLE_FONTSTYLE, 0) };
  const spacing = 2 * (number(qzConstants.STYLE_SPACING, 2) + number(qzConstants.STYLE_LABEL_PADDING, 0) + BORDER);
  const beside = number(qzConstants.STYLE_SPACING_LEFT, 0) + number(qzConstants.STYLE_SPACING_RIGHT, 0);
  const above = number(qzConstants.STYLE_SPACING_TOP, 0) + number(qzConstants.STYLE_SPACING_BOTTOM, 0);
  const title = number(qzConstants.STYLE_STARTSIZE, qzConstants.DEFAULT_STARTSIZE) * scale;
  const room = style[qzConstants.STYLE_SHAPE] === qzConstants.SHAPE_SWIMLANE ? Math.min(height, title) : height;
  const fits = (lines: string[]): boolean =>
    (lines.length * size * qzConstants.LINE_HEIGHT + spacing + above) * scale <= room &&
    (measureTextWidth(lines, font) + spacing + beside) * scale <= width;
  // Each line of a wrapped text has one word at least
  return fits([text]) || (graph.isWrapping(cell) && fits(text.split(' ')));
};

/** Whether nothing but the line reaches out of a cell: it is a simple figure with a text that has room in it, if any. */
export const isPlainBox = (state: qzCellState): boolean => {
  const { cell, style, givenOffset } = state;
  const text = cell.value ?? '';
  if (!cell.vertex || givenOffset || typeof text !== 'string' || /[<&\n]/.test(text)) return false;
  if (STAYING.some(([key, values]) => style[key] != null && !values.includes(style[key]))) return false;
  return text === '' || hasRoomFor(text, state);
};
