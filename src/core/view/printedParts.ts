import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import type { qzCellState } from './qzCellState';
import type { qzGraph } from './qzGraph';

/** What of a diagram is drawn on which page of a print. */

/** How much of something may be missing on paper: frames rarely match that to the pixel. */
const SLIVER = 1;

/** A cell that is drawn, and what it covers in the view, if anything, or may cover as long as it isn't painted. */
export interface Part {
  state: qzCellState;
  box: qzRectangle | null;
}

/** All that may be drawn, in its order. */
export const findParts = ({ view, model }: qzGraph): Part[] =>
  model.getDescendants(view.currentRoot ?? model.getRoot()).flatMap(cell => {
    const state = view.getState(cell);
    if (!state) return [];
    return [{ state, box: state.isBare ? view.getLongestBox(state) : view.getBoundingBox(state, false) }];
  });

/** Those that may lie beside an area or in it. */
export const findRow = (parts: Part[], { y, height }: qzRectangle): Part[] =>
  parts.filter(({ box }) => box && box.y <= y + height && box.y + box.height >= y);

/** Measures those that may lie in an area. */
export function measureParts({ view }: qzGraph, parts: Part[], area: qzRectangle): void {
  if (view.isPainted()) return;
  const near = parts.filter(({ state, box }) => box && qzUtils.intersects(box, area, true) && state.isBare);
  view.paintStates(near.map(({ state }) => state));
  for (const part of near) part.box = view.getBoundingBox(part.state, false);
}

/** Whether a cell is seen in an area of the view. The box around a line is mostly empty, so its course counts. */
export function reachesInto({ state, box }: Part, area: qzRectangle): boolean {
  if (!box || !qzUtils.intersects(box, area, true)) return false;
  const { cell, labelBox, absolutePoints, style } = state;
  const points = absolutePoints?.filter(point => point !== null);
  if (!cell.edge || !points?.length || style.curved === '1') return true;
  if (labelBox && qzUtils.intersects(labelBox, area, true)) return true;
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
  const { x, y, width, height } = state.shapeBox ?? box;
  // Markers and broad lines stand out from the course to all sides.
  const near = qzRectangle.fromRectangle(area);
  near.grow(
    Math.max(Math.min(...xs) - x, Math.min(...ys) - y, x + width - Math.max(...xs), y + height - Math.max(...ys)),
  );
  return qzUtils.intersectsPoints(near, points);
}

export const isWithin = (area: qzRectangle, { x, y, width, height }: qzRectangle): boolean =>
  qzUtils.contains(area, x, y) && qzUtils.contains(area, x + width, y + height);

const containers = new Set(['g', 'a', 'title', 'defs', 'switch']);

/** Groups and other shapes without colours are drawn too, though only pointers meet them. */
export const isSeen = (element: Element): boolean =>
  !containers.has(element.localName) &&
  !['fill', 'stroke'].every(name => element.getAttribute(name) === qzConstants.NONE);

/** Whether a page shows more than a sliver of what lies at this place; of small things, the half. */
export function reachesOnto(box: qzRectangle, page: qzRectangle): boolean {
  const reaches = (start: number, length: number, from: number, size: number): boolean =>
    Math.min(start + length, from + size) - Math.max(start, from) >= Math.min(SLIVER, length / 2);
  return reaches(box.x, box.width, page.x, page.width) && reaches(box.y, box.height, page.y, page.height);
}

/**
 * Whether a page shows more of a cell than the outer half of its line, or its shadow: a frame around the paper would take
 * all sheets around that, too.
 */
export function isWorthSheet(part: Part, page: qzRectangle): boolean {
  const { state, box } = part;
  if (!box || !reachesInto(part, page)) return false;
  if (state.cell.edge) return true;
  const rim = new qzRectangle();
  state.shape?.augmentBoundingBox(rim);
  const { scale } = state.view;
  const body = new qzRectangle(
    box.x - rim.x * scale,
    box.y - rim.y * scale,
    box.width - rim.width * scale,
    box.height - rim.height * scale,
  );
  const { labelBox } = state;
  return reachesOnto(body, page) || (!!labelBox && reachesOnto(labelBox, page));
}
