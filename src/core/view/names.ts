import { qzText } from '../shape/qzText';
import type { StyleMap } from '../types';
import { qzConstants } from '../util/qzConstants';
import { qzPoint } from '../util/qzPoint';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from './qzCellState';
import { ROOM_BESIDE_NAME } from './routing/RouteEnd';

/** Widths and heights of letters, as shares of the size of the font. */
const LETTER = 0.5;
const LINE = 1.2;

/** Chinese, Japanese and Korean signs are as wide as two others. */
const WIDE_SIGNS = /[\u1100-\u115f\u2e80-\ua4cf\uac00-\ud7a3\uf900-\ufaff\ufe30-\ufe4f\uff01-\uff60\uffe0-\uffe6]/g;
/** Accents and vowels above and below other letters, as in Thai and Hindi. */
const MARKS = /\p{M}/gu;

const countLetters = (line: string): number => line.replace(MARKS, '').replace(WIDE_SIGNS, '$&$&').length;

/** The lines of a label without its markup. */
const getLines = (text: string): string[] =>
  text
    .replace(/<(?:br|div|p|h\d)\b[^>]*>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .split('\n')
    .filter(line => line.trim());

/** The side of a shape, above or below it, where its name stands, as that of icons; null for names in or beside a shape. */
function getSideOfName(style: StyleMap): 'top' | 'bottom' | null {
  const position = style[qzConstants.STYLE_VERTICAL_LABEL_POSITION];
  const isBeside = (style[qzConstants.STYLE_LABEL_POSITION] ?? qzConstants.ALIGN_CENTER) !== qzConstants.ALIGN_CENTER;
  return !isBeside && (position === qzConstants.ALIGN_TOP || position === qzConstants.ALIGN_BOTTOM) ? position : null;
}

/** True for icons and the like, whose names stand above or below them. */
export const hasNameOutside = ({ style }: qzCellState): boolean => getSideOfName(style) !== null;

/** How far a name above or below a shape stands off. */
export function getDistanceOfName(style: StyleMap): number {
  const { baseSpacingTop, baseSpacingBottom } = qzText.prototype;
  const isBelow = getSideOfName(style) === 'bottom';
  const key = isBelow ? qzConstants.STYLE_SPACING_TOP : qzConstants.STYLE_SPACING_BOTTOM;
  const own = qzUtils.getNumber(style, key, 0) + (isBelow ? baseSpacingTop : baseSpacingBottom);
  return Math.max(0, own + qzUtils.getNumber(style, qzConstants.STYLE_SPACING, 2));
}

/**
 * The box of the name above or below a shape, from the border of that on; null without one. The name isn't measured: lines
 * mustn't take other ways where a computer has other fonts.
 */
export function findNameBox({ cell, style, view: { graph } }: qzCellState, shape: qzRectangle): qzRectangle | null {
  const side = getSideOfName(style);
  const lines = side ? getLines(graph.convertValueToString(cell) ?? '') : [];
  if (lines.length === 0) return null;
  const size = qzUtils.getNumber(style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const widths = lines.map(line => countLetters(line) * size * LETTER);
  const room = graph.isWrapping(cell) ? Math.max(shape.width, size) : Number.POSITIVE_INFINITY;
  const count = widths.reduce((sum, width) => sum + Math.max(1, Math.ceil(width / room)), 0);
  const half = Math.ceil(Math.min(room, Math.max(0, ...widths)) / 2);
  const height = Math.ceil(getDistanceOfName(style) + count * size * LINE);
  const top = side === 'bottom' ? shape.y + shape.height : shape.y - height;
  return new qzRectangle(shape.getCenterX() - half, top, 2 * half, height);
}

/** The box around a shape and the name above or below it. */
export function addName(state: qzCellState, shape: qzRectangle): qzRectangle {
  const name = findNameBox(state, shape);
  if (!name) return shape;
  const box = qzRectangle.fromRectangle(shape);
  box.add(name);
  return box;
}

/** The same with a line for the name where there is none yet, as below a new icon. */
export function addRoomForName(state: qzCellState, shape: qzRectangle): qzRectangle {
  const side = getSideOfName(state.style);
  const box = addName(state, shape);
  if (!side || box !== shape) return box;
  const size = qzUtils.getNumber(state.style, qzConstants.STYLE_FONTSIZE, qzConstants.DEFAULT_FONTSIZE);
  const height = Math.ceil(getDistanceOfName(state.style) + size * LINE);
  return new qzRectangle(shape.x, side === 'top' ? shape.y - height : shape.y, shape.width, shape.height + height);
}

/** The end of a line at the outline of a shape; beyond its name if the line leads through that. */
export function passName(terminal: qzCellState, end: qzPoint, next: qzPoint): qzPoint {
  const { scale } = terminal.view;
  if (!hasNameOutside(terminal) || qzUtils.getNumber(terminal.style, qzConstants.STYLE_ROTATION, 0) !== 0) return end;
  const { x, y, width, height } = terminal;
  const name = findNameBox(terminal, new qzRectangle(x / scale, y / scale, width / scale, height / scale));
  if (!name) return end;
  const [left, right] = [name.x * scale, (name.x + name.width) * scale];
  const isBelow = name.y * scale >= y + height - 1;
  const border = (isBelow ? name.y + name.height : name.y) * scale;
  const [dx, dy] = [next.x - end.x, next.y - end.y];
  if (isBelow ? end.y >= border : end.y <= border) return end;
  const way = isBelow ? dy : -dy;
  if (way <= 0 || end.x < left || end.x > right) return end;
  if ((isBelow ? next.y - border : border - next.y) < ROOM_BESIDE_NAME * scale) return end;
  const atBorder = dx === 0 ? end.x : end.x + (dx * (border - end.y)) / dy;
  // A line that leaves aside before passes beside the name
  return atBorder < left || atBorder > right ? end : new qzPoint(atBorder, border);
}
