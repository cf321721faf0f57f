import type { qzCell } from '../../../core/model/qzCell';
import type { StyleMap } from '../../../core/types';
import { parseColor } from '../../../core/util/utils/parseColor';
import type { Graph } from '../Graph';

/** How much of a fill covers what lies behind it: from 0 to 1. */
const getCover = ({ opacity = 100, fillOpacity = 100 }: StyleMap): number =>
  Math.min(1, (Number(opacity) * Number(fillOpacity)) / 100 ** 2);

/** Such a fill only tints what lies behind it. */
const isFaint = (style: StyleMap): boolean => getCover(style) <= 0.5;

/** The fill of a lane is that of its title; the rest has one of its own. Tables and rows without a title are rectangles. */
const getInnerColor = (style: StyleMap): string | null => {
  const { shape, startSize, fillColor, swimlaneFillColor } = style;
  const isTitled = shape === 'swimlane' || (['table', 'tableRow'].includes(shape) && Number(startSize ?? 1) !== 0);
  return isTitled ? swimlaneFillColor : fillColor;
};

/** The same where it hides what lies behind it. */
export const getInnerFill = (style: StyleMap): string | null => (isFaint(style) ? null : getInnerColor(style));

/** What a fill looks like over another colour, or over that of the page. */
function layOver(graph: Graph, style: StyleMap, fill: string, below: string | null): string | null {
  const cover = getCover(style);
  const [top, bottom] = [fill, below ?? graph.background ?? graph.shapeBackgroundColor].map(parseColor);
  if (cover === 1 || !top || !bottom) return isFaint(style) ? below : fill;
  return `rgb(${[0, 1, 2].map(i => Math.round(cover * top[i] + (1 - cover) * bottom[i])).join(', ')})`;
}

/** From 0 for black to 1 for white, as the eye sees it. Null for what is no colour. */
function getLightness(color: unknown): number | null {
  const rgb = parseColor(color);
  return rgb && (0.299 * rgb[0] + 0.587 * rgb[1] + 0.114 * rgb[2]) / 255;
}

export const isLight = (color: unknown): boolean => (getLightness(color) ?? 0) > 0.5;

/** True also for what is no colour: on a dark page, "default" and no fill at all are dark. */
export const isDark = (color: unknown): boolean => (getLightness(color) ?? 0) < 0.25;

/** Colours that serve as black, as in the icons and labels of many vendors. */
const isNearlyBlack = (color: unknown): boolean => {
  const rgb = parseColor(color);
  return rgb !== null && Math.max(rgb[0], rgb[1], rgb[2]) < 80;
};

/** Is seen on light and on dark. */
const MIDDLE_GREY = 'rgb(128, 128, 128)';
const MIDDLE_GREY_HEX = '#808080';

/**
 * What a dark colour becomes where it would be lost on dark: grey for what serves as black, else a shade of its own as
 * light as that grey. Null for all that can be seen.
 */
function getVisibleShade(color: unknown): string | null {
  if (isNearlyBlack(color)) return MIDDLE_GREY;
  const lightness = getLightness(color);
  if (lightness === null || lightness > 0.2) return null;
  const white = (0.5 - lightness) / (1 - lightness);
  const parts = parseColor(color)!.slice(0, 3);
  return `rgb(${parts.map(part => Math.round(part + (255 - part) * white)).join(', ')})`;
}

/** Grey that can be read on a dark page, for the numbers that stand beside the units of racks. */
const LIGHT_GREY = '#a6acb5';

export const isDarkLook = (graph: Graph): boolean => isLight(graph.shapeForegroundColor);

/** About where the middle of a label lies that stands beside, above or below its shape. */
const LABEL_DISTANCE = { x: 30, y: 10 };

/**
 * The colour of what lies at a place of a vertex; null where only the page does. Fills that let others through are mixed with
 * these, or left out without `hasTints`.
 */
function findFillAt(
  graph: Graph,
  cell: qzCell | null | undefined,
  x: number,
  y: number,
  hasTints = true,
): string | null {
  // Labels lie on what their edge runs over
  if (cell?.edge) return findFillAt(graph, cell.parent, 0, 0, hasTints);
  const size = cell?.vertex && cell.geometry;
  if (!size) return null;
  const isInside = x >= 0 && y >= 0 && x <= size.width && y <= size.height;
  const style = isInside ? (graph.view.getState(cell)?.style ?? graph.getCellStyle(cell)) : {};
  const fill = hasTints || !isFaint(style) ? getInnerColor(style) : null;
  if (fill && getCover(style) === 1) return fill;
  const [left, top] = getCorner(cell);
  const below = findFillAt(graph, cell.parent, left + x, top + y, hasTints);
  return fill ? layOver(graph, style, fill, below) : below;
}

/** Where a vertex lies in the cell around it. */
function getCorner({ parent, geometry }: qzCell): [x: number, y: number] {
  const { x, y, relative, offset } = geometry!;
  const size = parent?.vertex && parent.geometry;
  if (!relative || !size) return [x, y];
  return [x * size.width + (offset?.x ?? 0), y * size.height + (offset?.y ?? 0)];
}

/** Where the middle of a label lies along one side of its cell, for the places before and after the cell. */
const findMiddle = (place: unknown, [before, after]: [string, string], size: number, distance: number): number =>
  place === before ? -distance : place === after ? size + distance : size / 2;

/** The fill that a cell without one lies on, or its label where the style has put that outside of the cell. */
function findFillBelow(
  graph: Graph,
  cell: qzCell | null | undefined,
  labelStyle?: StyleMap,
  hasTints = true,
): string | null {
  const parent = cell?.parent;
  if (!cell?.vertex || !cell.geometry || !parent?.geometry) return findFillAt(graph, parent, 0, 0, hasTints);
  const [left, top] = getCorner(cell);
  const { width, height } = cell.geometry;
  const { labelPosition, verticalLabelPosition } = labelStyle ?? {};
  const x = findMiddle(labelPosition, ['left', 'right'], width, LABEL_DISTANCE.x);
  const y = findMiddle(verticalLabelPosition, ['top', 'bottom'], height, LABEL_DISTANCE.y);
  return findFillAt(graph, parent, left + x, top + y, hasTints);
}

/** The same, or the colour of the page. */
const getFillBelow = (graph: Graph, cell: qzCell | null | undefined, labelStyle?: StyleMap): string | null =>
  findFillBelow(graph, cell, labelStyle) ?? graph.background;

/** Edges of a row, which is as wide as its list or table, leave that at once. */
function getOuterEnd(end: qzCell): qzCell {
  const parent = end.parent;
  const isRow = parent?.vertex && (end.geometry?.width ?? 0) >= (parent.geometry?.width ?? Number.POSITIVE_INFINITY);
  return isRow ? getOuterEnd(parent) : end;
}

/** What the line of a cell lies on. That of an edge leads from where its ends stand over what holds them both. */
function getFillsBelow(graph: Graph, cell: qzCell | null | undefined): (string | null)[] {
  const ends = cell?.edge ? [cell.source, cell.target].filter(end => end !== null).map(getOuterEnd) : [];
  return [cell, ...ends].map(part => getFillBelow(graph, part));
}

/** Between the lines of a pattern, one sees what lies behind. Dots are too many for sketches, and gradients fill all. */
const isPattern = ({ fillStyle = 'auto', gradientColor, sketch }: StyleMap): boolean =>
  !['auto', 'solid', String(sketch) === '1' ? 'dots' : ''].includes(fillStyle) && !gradientColor;

const isSeeThrough = (style: StyleMap): boolean => isPattern(style) || isFaint(style);

export const isLabelOutside = ({ labelPosition = 'center', verticalLabelPosition = 'middle' }: StyleMap): boolean =>
  labelPosition !== 'center' || verticalLabelPosition !== 'middle';

function findFillBehindText(
  graph: Graph,
  cell: qzCell | null | undefined,
  style: StyleMap,
  hasTints = true,
): string | null {
  if (style.labelBackgroundColor) return style.labelBackgroundColor;
  const { fillColor } = style;
  const isOnFill = fillColor && !isLabelOutside(style) && !isPattern(style) && (hasTints || !isFaint(style));
  if (isOnFill && getCover(style) === 1) return fillColor;
  const below = findFillBelow(graph, cell, style, hasTints);
  return isOnFill ? layOver(graph, style, fillColor, below) : below;
}

/** The colour that the label of a cell lies on; null for that of an empty page. */
export const getFillBehindText = (graph: Graph, cell: qzCell | null | undefined, style: StyleMap): string | null =>
  findFillBehindText(graph, cell, style) ?? graph.background;

/** True for a label that no fill separates from the page. */
export const isTextOnPage = (graph: Graph, cell: qzCell, style: StyleMap): boolean =>
  findFillBehindText(graph, cell, style, false) === null;

/** True for a colour that can hardly be told from that of the page. */
export const isLostOnPage = (graph: Graph, color: unknown): boolean => {
  const page = getLightness(graph.background) ?? (isDarkLook(graph) ? 0 : 1);
  const lightness = getLightness(color);
  return lightness !== null && Math.abs(lightness - page) < 0.25;
};

const TAG = /<[^>]*>/g;
const TEXT_COLOR = /(?<![-\w])(color\s*(?:=\s*"|:)\s*)(#\w+|rgb\([^)]*\)|black)/gi;

const LINK = /<a\s[^>]*>/gi;

/** Gives a link the colour that it has on light paper, unless it has one of its own. */
const darkenLink = (link: string): string =>
  link.includes(' style="')
    ? link.replace(' style="', ' style="color: #0000ee; ')
    : link.replace(/\s/, ' style="color: #0000ee" ');

/**
 * Shows black parts of a formatted label that would be lost on a dark page, and links that would be lost on a light fill
 * there. What is highlighted can be read anyway.
 */
export function keepTextReadable(graph: Graph, cell: qzCell, style: StyleMap, markup: string): string {
  if (!isDarkLook(graph) || !/color|<a\s/i.test(markup)) return markup;
  const fill = getFillBehindText(graph, cell, style);
  if (isLight(fill)) return markup.replace(LINK, darkenLink);
  if (!isDark(fill)) return markup;
  return markup.replace(TAG, tag =>
    tag.includes('background')
      ? tag
      : tag.replace(TEXT_COLOR, (whole, start, color) => (isNearlyBlack(color) ? start + MIDDLE_GREY_HEX : whole)),
  );
}

/** True for a label beside its shape that hides a line behind it with the white of paper. */
const hasPaperBackground = (style: StyleMap): boolean =>
  style.fontColor === 'default' && isLabelOutside(style) && getLightness(style.labelBackgroundColor) === 1;

/**
 * On a dark page, "default" is a light colour for texts and lines. Where they lie on a light fill that a cell has been
 * given, texts take the dark colour instead. Lines may lead on over the page: they take one that is seen on both.
 * So does what is black and seems to lie on the dark page itself: a light shape may still stand behind it.
 */
export function keepReadable(graph: Graph, cell: qzCell | null | undefined, style: StyleMap, dark: string): void {
  if (hasPaperBackground(style)) style.labelBackgroundColor = 'default';
  const { fontColor, strokeColor, fillColor } = style;
  if (style.labelBackgroundColor === 'default') {
    // The label's background hides a line behind the text, not what the text lies on.
    const behind = getFillBehindText(graph, cell, { ...style, labelBackgroundColor: null });
    if (isLight(behind)) style.labelBackgroundColor = behind;
  }
  const behindText = getFillBehindText(graph, cell, style);
  if (fontColor === 'default') {
    if (isLight(behindText)) style.fontColor = dark;
  } else if (isDark(behindText)) {
    const shade = getVisibleShade(fontColor);
    // It would drown among the lines of a pattern, or in a tint.
    if (shade) style.fontColor = isSeeThrough(style) ? 'default' : shade;
  }
  if (strokeColor === 'default') {
    const fills = fillColor ? [] : getFillsBelow(graph, cell);
    if (isLight(fillColor)) style.strokeColor = MIDDLE_GREY;
    else if (fills.some(isLight)) style.strokeColor = fills.every(isLight) ? dark : MIDDLE_GREY;
  } else if (isNearlyBlack(strokeColor) && isDark(fillColor) && getFillsBelow(graph, cell).some(isDark)) {
    style.strokeColor = MIDDLE_GREY;
  }
  const isRack = String(style.shape).startsWith('qzgraph.rack.general.');
  if (isRack && !isLight(style.textColor) && isDark(getFillBelow(graph, cell))) style.textColor = LIGHT_GREY;
  const iconShade = !strokeColor && isLabelOutside(style) ? getVisibleShade(fillColor) : null;
  if (iconShade && isDark(getFillBelow(graph, cell))) style.fillColor = iconShade;
}
