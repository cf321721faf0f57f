import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { showHandles } from '../showHandles';
import type { EditorUi } from './EditorUi';

/** Below this scale zooming goes by twentieths: larger steps would soon end at nothing. */
const fineScale = 0.15;
const fineStep = 0.05;
const minScale = 0.05;
const maxScale = 160;
/** Scales are multiples of a twentieth, so that lines stay sharp. */
const steps = 20;

const hundredths = (value: number): number => Math.round(value * 100) / 100;

/**
 * Collects the steps of a wheel or a pinch into one zoom. Until that is applied, a transform shows what it will look
 * like: no shape is painted anew in between.
 */
export class LazyZoom {
  /** Where the pending zoom is centred, in client coordinates; null for the middle of the canvas. */
  cursor: qzPoint | null = null;
  /** The zoom is applied even while a button is pressed. */
  forced = false;
  /** What rounding has taken from the pending pinch: the small steps of a slow one would all get lost. */
  private rest = 1;
  private timer: number | undefined;
  private scrolledTo: qzPoint | null = null;

  constructor(private readonly ui: EditorUi) {}

  private get graph(): EditorUi['editor']['graph'] {
    return this.ui.editor.graph;
  }

  /** A negative delay leaves the zoom pending. */
  zoom(zoomIn: boolean, ignoreCursor = false, delay?: number | null, factor?: number | null): void {
    const { graph } = this;
    const { scale } = graph.view;
    if (ignoreCursor || !graph.scrollbars) this.cursor = null;
    const current = scale * graph.cumulativeZoomFactor;
    // Immense pages are shown smaller than the wheel goes.
    if (!zoomIn && current <= minScale) return;
    const step = factor ?? graph.zoomFactor;
    let target: number;
    if (current <= fineScale) {
      target = zoomIn ? current * (1 + fineStep / scale) : current - fineStep;
    } else {
      const wanted = current * this.rest * (zoomIn ? step : 1 / step);
      target = hundredths(wanted);
      this.rest = factor ? wanted / target : 1;
    }
    graph.cumulativeZoomFactor = Math.max(minScale, Math.min(target, maxScale)) / scale;
    if (graph.isFastZoomEnabled()) this.preview();
    this.schedule(graph.isFastZoomEnabled() ? delay : 0);
  }

  /** True from the first step on, also when others have taken it back: the preview has to end. */
  isPending(): boolean {
    return this.scrolledTo !== null || this.graph.cumulativeZoomFactor !== 1;
  }

  /** Applies what a pinch has collected. */
  applySoon(): void {
    this.forced = true;
    this.schedule(0);
  }

  /** Ends a preview at once, before something is done with what it shows. */
  applyPending(): void {
    if (!this.isPending()) return;
    window.clearTimeout(this.timer);
    this.apply();
  }

  private preview(): void {
    const { graph } = this;
    const { view, container } = graph;
    if (!container) return;
    const cells = view.getDrawPane();
    // Without the common shadow of all cells
    cells.style.filter = 'none';
    this.scrolledTo = new qzPoint(container.scrollLeft, container.scrollTop);
    const factor = Math.round(hundredths(view.scale * graph.cumulativeZoomFactor) * steps) / (steps * view.scale);
    const box = container.getBoundingClientRect();
    const x = container.scrollLeft + (this.cursor ? this.cursor.x - box.left : container.clientWidth / 2);
    const y = container.scrollTop + (this.cursor ? this.cursor.y - box.top : container.clientHeight / 2);
    view.drawing?.show(factor, x, y);
    const behind = view.getBackgroundPane();
    behind.style.transformOrigin = `${x}px ${y}px`;
    behind.style.transform = `scale(${factor})`;
    if (view.backgroundPageShape) {
      const { x: left, y: top, width, height } = view.getBackgroundPageBounds();
      const place = [x + (left - x) * factor, y + (top - y) * factor] as const;
      view.backgroundPageShape.bounds = new qzRectangle(...place, width * factor, height * factor);
      view.backgroundPageShape.redraw();
    }
    view.validateBackgroundStyles(factor, x, y);
    showHandles(this.graph, false);
    this.ui.hoverIcons?.reset();
    graph.fireEvent(new qzEventObject('zoomPreview', 'factor', factor, 'x', x, 'y', y));
  }

  private schedule(delay?: number | null): void {
    window.clearTimeout(this.timer);
    if (delay != null && delay < 0) return;
    this.timer = window.setTimeout(() => {
      const { graph, ui } = this;
      if (graph.isMouseDown && !this.forced) return;
      const usual = graph.isFastZoomEnabled() ? ui.wheelZoomDelay : ui.lazyZoomDelay;
      this.timer = window.setTimeout(() => this.apply(), delay ?? usual);
    });
  }

  private apply(): void {
    const { graph, ui, cursor, scrolledTo } = this;
    const { view, container } = graph;
    if (!container) return;
    if (graph.isFastZoomEnabled()) this.endPreview();
    const before = view.scale;
    const box = container.getBoundingClientRect();
    let dx = cursor ? container.clientWidth / 2 - cursor.x + box.left : 0;
    let dy = cursor ? container.clientHeight / 2 - cursor.y + box.top : 0;
    if (scrolledTo) {
      dx += container.scrollLeft - scrolledTo.x;
      dy += container.scrollTop - scrolledTo.y;
    }
    if (graph.cumulativeZoomFactor !== 1) {
      graph.zoom(graph.cumulativeZoomFactor, null, graph.isFastZoomEnabled() ? steps : undefined);
    }
    if (view.scale !== before) {
      // The scale was rounded: the collected factor would miss the point under the cursor.
      const growth = view.scale / before - 1;
      ui.chromelessResize?.(false, null, dx * growth, dy * growth);
      if (graph.scrollbars && (dx !== 0 || dy !== 0)) {
        container.scrollLeft -= dx * growth;
        container.scrollTop -= dy * growth;
      }
    }
    view.getDrawPane().style.removeProperty('filter');
    graph.cumulativeZoomFactor = 1;
    this.rest = 1;
    this.timer = undefined;
    this.cursor = null;
    this.scrolledTo = null;
    this.forced = false;
  }

  private endPreview(): void {
    const { view } = this.graph;
    view.drawing?.show();
    const behind = view.getBackgroundPane();
    behind.style.removeProperty('transform');
    behind.style.removeProperty('transform-origin');
    view.validateBackgroundPage();
    showHandles(this.graph, true);
  }
}
