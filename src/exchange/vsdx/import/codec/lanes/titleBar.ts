import type { qzCell } from '../../../../../core/model/qzCell';
import { convertHtmlToText } from '../../../../../core/util/convertHtmlToText';
import { qzRectangle } from '../../../../../core/util/qzRectangle';
import { qzUtils } from '../../../../../core/util/qzUtils';
import { qzVsdxUtils } from '../../qzVsdxUtils';
import { getGroupFrame } from '../groupFrame';

type Style = ReadonlyMap<string, string>;

/** A cell within a lane, at any depth. */
interface Part {
  cell: qzCell;
  /** Where it is seen in the lane. */
  box: qzRectangle;
  style: Style;
}

/** How a lane or a pool shows its name. */
export interface TitleBar {
  /** Across the top; otherwise along the left side. */
  isAbove: boolean;
  depth: number;
  bar: Style;
  label: { value: string; style: Style } | null;
  /** The style of what the lane is drawn as besides. */
  body: Style | null;
}

/** How far a bar may lie from the sides along which it runs. */
const tolerance = 6;

const getBox = (cell: qzCell, dx: number, dy: number): qzRectangle => {
  const { x, y, width, height } = cell.getGeometry()!;
  const box = new qzRectangle(x + dx, y + dy, width, height);
  if (Math.abs(getGroupFrame(cell).rotation) % 180 === 90) box.rotate90();
  return box;
};

function getParts(outer: qzCell, dx = 0, dy = 0): Part[] {
  const parts = (outer.children ?? []).filter(cell => cell.vertex && cell.geometry);
  return parts.flatMap(cell => [
    { cell, box: getBox(cell, dx, dy), style: qzVsdxUtils.getStyleMap(cell.getStyle() ?? '', '=') },
    ...getParts(cell, dx + cell.geometry!.x, dy + cell.geometry!.y),
  ]);
}

const isPainted = (style: Style): boolean => ['fillColor', 'strokeColor'].some(key => style.get(key) !== 'none');

export const getText = (cell: qzCell): string => {
  const value: string | Element | null = cell.getValue();
  return (typeof value === 'object' ? value?.getAttribute('label') : value) ?? '';
};

/** Finds the strip along a whole side of a lane that has its name. Null for what is drawn in another way. */
export function findTitleBar(lane: qzCell): TitleBar | null {
  const { width, height } = lane.getGeometry()!;
  const parts = getParts(lane);
  const painted = parts.filter(part => isPainted(part.style));
  const texts = parts.filter(({ cell }) => convertHtmlToText(getText(cell)).trim());
  const bars = painted.flatMap(part => {
    const { x, y, width: w, height: h } = part.box;
    if (Math.abs(x) > tolerance || Math.abs(y) > tolerance) return [];
    const isAbove = w > width - tolerance && h < height / 2;
    if (!isAbove && !(h > height - tolerance && w < width / 2)) return [];
    const text = texts.find(({ box }) => qzUtils.contains(part.box, box.getCenterX(), box.getCenterY())) ?? null;
    return [{ isAbove, depth: Math.round(isAbove ? h : w), part, text }];
  });
  const found = bars.find(({ text }) => text) ?? bars[0];
  // What else is written there would be lost.
  if (!found || texts.some(text => text !== found.text)) return null;
  const body = painted.find(({ box }) => box.width > width - tolerance && box.height > height - tolerance);
  return {
    isAbove: found.isAbove,
    depth: found.depth,
    bar: found.part.style,
    label: found.text && { value: getText(found.text.cell), style: found.text.style },
    body: body?.style ?? null,
  };
}
