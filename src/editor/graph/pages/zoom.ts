import { extend, feature } from '../../../core/compose';
import { qzClient } from '../../../core/util/qzClient';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** Up to this scale, zooming goes by hundredths: larger steps would soon end at nothing. */
const FINE = 0.15;
/** Above it, scales are multiples of a twentieth. */
const STEPS = 20;

/** Rounded down, so that everything fits. Tiny scales stay as they are. */
const fittingScale = (scale: number): number => Math.floor(scale * STEPS) / STEPS || scale;

/** Zooming by steps and with the wheel, and scales at which something just fits into the window. */
const zoom = feature<Graph>()({
  zoomIn(): void {
    const { scale } = this.view;
    const next = scale < FINE ? scale + 0.01 : Math.round(scale * this.zoomFactor * STEPS) / STEPS;
    this.zoom(next / scale, null, 100);
  },

  zoomOut(): void {
    const { scale } = this.view;
    const next = scale <= FINE ? scale - 0.01 : Math.round((scale / this.zoomFactor) * STEPS) / STEPS;
    this.zoom(next / scale, null, 100);
  },

  /** The wheel scrolls, and zooms with the key that does so in all programs. */
  isZoomWheelEvent(event: MouseEvent): boolean {
    return qzEvent.isControlDown(event) || (qzClient.IS_MAC && qzEvent.isMetaDown(event));
  },

  isScrollWheelEvent(event: MouseEvent): boolean {
    return !this.isZoomWheelEvent(event);
  },

  isCssTransformsSupported(): boolean {
    return !qzClient.NO_FO;
  },

  /** Whether steps are shown by a transform until the last one is applied. */
  isFastZoomEnabled(): boolean {
    return this.isCssTransformsSupported();
  },

  /** Shows this many pages side by side, by default all that there are. */
  fitPages(pageCount?: number | null, ignoreHeight = false): void {
    const { container, pageFormat, pageScale } = this;
    if (!container) return;
    const layout = this.getPageLayout();
    const columns = pageCount ?? layout.width;
    const rows = pageCount == null ? layout.height : 1;
    const across = (container.clientWidth - 10) / (columns * pageFormat.width) / pageScale;
    const down = (container.clientHeight - 10) / (rows * pageFormat.height) / pageScale;
    this.zoomTo(fittingScale(ignoreHeight ? across : Math.min(across, down)));

    if (!qzUtils.hasScrollbars(container)) return;
    const { scale } = this.view;
    const padding = this.getPagePadding();
    const { scrollWidth, scrollHeight, clientWidth, clientHeight } = container;
    container.scrollLeft = Math.min(padding.x * scale, (scrollWidth - clientWidth) / 2) - 1;
    if (ignoreHeight) return;
    container.scrollTop = columns >= 2 ? Math.min(padding.y, (scrollHeight - clientHeight) / 2) : padding.y * scale - 1;
  },

  /** The scale at which something just fits into the window, beside what has to stay free. */
  getFittingScale(width: number, height: number, freeWidth: number, freeHeight: number): number {
    const { clientWidth = 0, clientHeight = 0 } = this.container ?? {};
    return fittingScale(Math.min((clientWidth - freeWidth) / width, (clientHeight - freeHeight) / height));
  },

  /** Shows an area of the diagram, given in unscaled coordinates, as large as it fits, in the middle of the window. */
  fitWindow(bounds: qzRectangle, border = 10): void {
    const { container, view } = this;
    if (!container) return;
    const width = container.clientWidth - border;
    const height = container.clientHeight - border;
    this.zoomTo(this.getFittingScale(bounds.width, bounds.height, border, border));

    if (!qzUtils.hasScrollbars(container)) return;
    // What can be scrolled follows the new scale only after this event.
    setTimeout(() => {
      const { scale, translate } = view;
      const start = (at: number, shift: number, size: number, room: number): number =>
        (at + shift) * scale - Math.max((room - size * scale) / 2 + border / 2, 0);
      container.scrollLeft = start(bounds.x, translate.x, bounds.width, width);
      container.scrollTop = start(bounds.y, translate.y, bounds.height, height);
    }, 0);
  },
});

type Zoom = typeof zoom;
declare module '../Graph' {
  interface Graph extends Zoom {
    zoomIn: Zoom['zoomIn'];
    zoomOut: Zoom['zoomOut'];
  }
}
extend(Graph, zoom);
