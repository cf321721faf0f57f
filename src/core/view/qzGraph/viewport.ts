import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

/** Smaller scales show nothing, and a scale of 0 could never be zoomed in again. */
const MIN_SCALE = 0.01;

/** What is scrolled to gets this much room around it, so that its handles show too. */
const SURROUNDINGS = 20;

/** How far to scroll so that a stretch of the drawing shows. One that is too long shows its start, or fills the view. */
const scrollDistance = (start: number, length: number, visibleStart: number, visibleLength: number): number => {
  const end = start + length;
  const visibleEnd = visibleStart + visibleLength;
  const shownLength = Math.min(end, visibleEnd) - Math.max(start, visibleStart);
  if (length > visibleLength && shownLength >= visibleLength / 2) return 0;
  if (start < visibleStart || length > visibleLength) return start - visibleStart;
  return Math.max(0, end - visibleEnd);
};

/** The same for a cell, which gets room on both sides if it has to be scrolled to. */
const cellScrollDistance = (start: number, length: number, visibleStart: number, visibleLength: number): number => {
  if (scrollDistance(start, length, visibleStart, visibleLength) === 0) return 0;
  const room = Math.max(0, Math.min(SURROUNDINGS, (visibleLength - length) / 2));
  return scrollDistance(start - room, length + 2 * room, visibleStart, visibleLength);
};

/** Which part of the diagram shows, and at what scale. */
const viewport = feature<qzGraph>()({
  zoomIn(): void {
    this.zoom(this.zoomFactor);
  },

  zoomOut(): void {
    this.zoom(1 / this.zoomFactor);
  },

  zoomTo(scale: number, center?: boolean): void {
    this.zoom(scale / this.view.scale, center);
  },

  /**
   * Multiplies the scale. `multiplier` rounds the new one to steps of 1 / multiplier. With `center` the middle of
   * the container stays in place, otherwise its top left corner.
   */
  zoom(factor: number, center?: boolean | null, multiplier?: number | null): void {
    const { view, container } = this;
    const centered = center ?? this.centerZoom;
    const wanted = view.scale * factor;
    const scale = Math.max(MIN_SCALE, multiplier ? Math.round(wanted * multiplier) / multiplier : wanted);
    if (scale === view.scale) return;
    const x = container && centered ? container.clientWidth / 2 : 0;
    const y = container && centered ? container.clientHeight / 2 : 0;

    if (container && qzUtils.hasScrollbars(container)) {
      const left = ((container.scrollLeft + x) * scale) / view.scale - x;
      const top = ((container.scrollTop + y) * scale) / view.scale - y;
      const { x: dx, y: dy } = view.translate;
      view.setScale(scale);
      // The room around the drawing may depend on the scale.
      container.scrollLeft = Math.round(left + (view.translate.x - dx) * scale);
      container.scrollTop = Math.round(top + (view.translate.y - dy) * scale);
    } else {
      const { translate } = view;
      const shift = 1 / scale - 1 / view.scale;
      view.scaleAndTranslate(scale, translate.x + x * shift, translate.y + y * shift);
    }
  },

  /**
   * Scales and moves the view so that the whole diagram shows with a border around it. The scale stays within
   * `minScale` and `maxScale`, by default the graph's `minFitScale` and `maxFitScale`; a maximum width or height counts
   * in place of the container's own. Returns the scale.
   */
  fit(
    border?: number | null,
    minScale?: number | null,
    maxScale?: number | null,
    ignoreWidth = false,
    ignoreHeight = false,
    maxWidth?: number | null,
    maxHeight?: number | null,
  ): number {
    const { view, container } = this;
    const margin = border ?? this.border;
    const bounds = view.getGraphBounds();
    if (!container || bounds.width <= 0 || bounds.height <= 0) return view.scale;
    const room = {
      width: (maxWidth ?? container.clientWidth) - 2 * margin,
      height: (maxHeight ?? container.clientHeight) - 2 * margin,
    };
    if (room.width <= 0 || room.height <= 0) return view.scale;

    const fitting = Math.min(
      ignoreWidth ? Number.POSITIVE_INFINITY : (room.width * view.scale) / bounds.width,
      ignoreHeight ? Number.POSITIVE_INFINITY : (room.height * view.scale) / bounds.height,
    );
    const capped = Math.min(
      maxScale ?? this.maxFitScale ?? Number.POSITIVE_INFINITY,
      Math.max(minScale ?? this.minFitScale ?? 0, fitting),
    );
    const scale = Math.max(MIN_SCALE, Number.isFinite(capped) ? capped : view.scale);
    const x = bounds.x / view.scale - view.translate.x;
    const y = bounds.y / view.scale - view.translate.y;
    view.scaleAndTranslate(scale, margin / scale - x, margin / scale - y);
    container.scrollLeft = 0;
    container.scrollTop = 0;
    return scale;
  },

  /** Scrolls so that a cell shows, with `center` in the middle of the container. */
  scrollCellToVisible(cell: qzCell, center = false): void {
    const state = this.view.getState(cell);
    if (!state || !this.container) return;
    const { clientWidth, clientHeight } = this.container;
    const bounds = center
      ? new qzRectangle(
          state.getCenterX() - clientWidth / 2,
          state.getCenterY() - clientHeight / 2,
          clientWidth,
          clientHeight,
        )
      : this.view.getTurnedBounds(state);
    this.scrollRectToVisible(bounds, cellScrollDistance);
  },

  /** Selects cells that the user is to go on with, such as new ones, and shows the first of them. */
  selectAndShow(cells: qzCell[]): void {
    this.scrollCellToVisible(cells[0]);
    this.setSelectionCells(cells);
  },

  /** Scrolls so that cells show: where they need more room, their corner, or the first of them when that is empty. */
  scrollCellsToVisible(cells: qzCell[]): void {
    const { container, model, view } = this;
    const area = this.getRoughBounds(cells);
    if (!area || !container) return;
    this.scrollRectToVisible(area, cellScrollDistance);
    const { clientWidth, clientHeight, scrollLeft, scrollTop } = container;
    const [x, y] = qzUtils.hasScrollbars(container) ? [scrollLeft, scrollTop] : [0, 0];
    const shown = new qzRectangle(x, y, clientWidth, clientHeight);
    const vertices = cells.filter(cell => model.isVertex(cell));
    const isSeen = (cell: qzCell): boolean => {
      const state = view.getState(cell);
      return !!state && qzUtils.intersects(state, shown);
    };
    if (vertices.length > 0 && !vertices.some(isSeen)) this.scrollCellToVisible(vertices[0], true);
  },

  /** Scrolls a container with scroll bars and moves the view in one without, as little as needed. */
  scrollRectToVisible(rect: qzRectangle, getDistance = scrollDistance): void {
    const { view, container } = this;
    if (!container) return;
    const { clientWidth, clientHeight, scrollLeft, scrollTop } = container;
    const scrolls = qzUtils.hasScrollbars(container);
    const dx = getDistance(rect.x, rect.width, scrolls ? scrollLeft : 0, clientWidth);
    const dy = getDistance(rect.y, rect.height, scrolls ? scrollTop : 0, clientHeight);
    if (dx === 0 && dy === 0) return;
    if (scrolls) {
      container.scrollLeft += dx;
      container.scrollTop += dy;
    } else {
      view.setTranslate(view.translate.x - dx / view.scale, view.translate.y - dy / view.scale);
    }
  },

  /**
   * Scrolls along with something that is dragged near the border of the container. With `extend` the drawing
   * grows when its end is reached.
   */
  scrollPointToVisible(x: number, y: number, extend?: boolean, border = 20): void {
    const { container } = this;
    if (!container || !qzUtils.hasScrollbars(container)) return;
    if (extend ?? this.autoExtend) {
      this.setDrawingSize(
        Math.max(container.scrollWidth, Math.ceil(x + border)),
        Math.max(container.scrollHeight, Math.ceil(y + border)),
      );
    }
    this.scrollRectToVisible(new qzRectangle(x - border, y - border, 2 * border, 2 * border));
  },

  /**
   * Shows the diagram shifted while the user pans; (0, 0) ends that. A container with scroll bars scrolls instead,
   * with its scroll position as the negative shift.
   */
  panGraph(dx: number, dy: number): void {
    const { view, container } = this;
    if (!container) return;
    if (this.useScrollbarsForPanning && qzUtils.hasScrollbars(container)) {
      container.scrollLeft = -dx;
      container.scrollTop = -dy;
    } else {
      const shifted = dx !== 0 || dy !== 0;
      // Unlike a transform, this adds to the one that the drawing may have already
      const shift = shifted ? `${dx}px ${dy}px` : '';
      const canvas = view.getCanvas();
      for (const element of [canvas, view.overlayCanvas, view.backgroundPageShape?.node])
        if (element) element.style.translate = shift;
      if (!shifted && this.shiftPreview1) view.validateBackground();
      this.shiftPreview1 = shifted ? canvas : null;
      this.panDx = dx;
      this.panDy = dy;
      view.drawing?.shift(shift);
    }
    this.fireEvent(new qzEventObject(qzEvent.PAN));
  },
});

type Viewport = typeof viewport;
declare module './qzGraph' {
  interface qzGraph extends Viewport {}
}
extend(qzGraph, viewport);
