import { extend, feature } from '../../../core/compose';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { EditorUi } from './EditorUi';

const scrollbarWidth = 14;
const smallestFit = 0.3;
/** Movement in pixels up to which a touch is a tap. */
const tapTolerance = 8;

const chromelessView = feature<EditorUi>()({
  /** A window in which a diagram is only read fits it instead of scrolling around a page. */
  initChromelessView(): void {
    const { editor } = this;
    const { graph } = editor;
    this.chromelessResize = (autoscale, maxScale, dx, dy) => this.fitChromeless(autoscale, maxScale, dx, dy);
    const fit = (): void => this.chromelessResize?.();
    window.addEventListener('resize', fit);
    this.destroyFunctions?.push(() => window.removeEventListener('resize', fit));
    editor.addListener('resetGraphView', () => {
      if (graph.isLightboxView()) this.showWholeDiagram();
      else this.chromelessResize?.(true);
    });

    let start: { x: number; y: number; left: number; top: number } | null = null;
    const { container } = graph;
    container?.addEventListener('pointerdown', event => {
      start = { x: event.clientX, y: event.clientY, left: container.scrollLeft, top: container.scrollTop };
    });
    container?.addEventListener('pointerup', event => {
      if (!start || event.pointerType === 'mouse' || !this.chromelessToolbar) return;
      const distances = [
        event.clientX - start.x,
        event.clientY - start.y,
        container.scrollLeft - start.left,
        container.scrollTop - start.top,
      ];
      if (distances.some(distance => Math.abs(distance) >= tapTolerance)) return;
      const { style } = this.chromelessToolbar;
      style.opacity = Number.parseFloat(style.opacity || '0') > 0 ? '0' : '1';
    });
  },

  fitChromeless(autoscale = false, maxScale?: number | null, dx = 0, dy = 0): void {
    const { graph } = this.editor;
    const { container, view } = graph;
    if (!container || graph.isViewer()) return;
    const { scale, translate } = view;
    const bounds = graph.pageVisible ? view.getBackgroundPageBounds() : graph.getGraphBounds();
    const width = bounds.width / scale;
    const height = bounds.height / scale;
    const x = bounds.x / scale - translate.x;
    const y = bounds.y / scale - translate.y;
    const roomWidth = container.offsetWidth - scrollbarWidth;
    const roomHeight = container.offsetHeight - scrollbarWidth;
    const next = autoscale ? Math.max(smallestFit, Math.min(maxScale || 1, roomWidth / width)) : scale;
    const divider = this.lightboxVerticalDivider;
    let left = (roomWidth - next * width) / 2 / next;
    let top = divider === 0 ? 0 : (roomHeight - next * height) / divider / next;
    if (graph.scrollbars) {
      left = Math.max(0, left);
      top = Math.max(0, top);
    }
    if (graph.scrollbars || bounds.width < roomWidth || bounds.height < roomHeight) {
      view.scaleAndTranslate(next, Math.floor(left - x), Math.floor(top - y));
      container.scrollLeft *= next / scale;
      container.scrollTop *= next / scale;
      if (autoscale) this.scrollToDiagram(true);
    } else if (dx !== 0 || dy !== 0) {
      view.setTranslate(Math.floor(translate.x + dx / scale), Math.floor(translate.y + dy / scale));
    }
  },

  /** Shows the whole diagram, in the middle of the window. */
  showWholeDiagram(): void {
    this.lightboxFit();
    this.chromelessResize?.();
  },

  /** Chooses the scale at which the whole diagram is seen. */
  lightboxFit(maxHeight?: number | null): void {
    const { graph } = this.editor;
    const bounds = graph.getGraphBounds();
    if (bounds.width === 0 && bounds.height === 0) {
      graph.view.setScale(1);
      return;
    }
    const border = Number.parseInt(urlParams.border ?? '', 10);
    graph.maxFitScale = this.lightboxMaxFitScale;
    graph.fit(Number.isNaN(border) ? 60 : border, null, null, false, false, null, maxHeight);
    graph.maxFitScale = null;
  },

  /** Shows the list of layers above the button that was clicked, or closes it. */
  toggleLayersDialog(button: HTMLElement, event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    if (this.layersDialog) {
      this.layersDialog.remove();
      this.layersDialog = null;
      return;
    }
    const dialog = this.editor.graph.createLayersDialog(() => this.chromelessResize?.());
    dialog.classList.add('geLayersDialog');
    dialog.style.left = `${button.getBoundingClientRect().left}px`;
    dialog.style.bottom = `${window.innerHeight - this.chromelessToolbar!.getBoundingClientRect().top + 4}px`;
    // A finger leaves with each tap as a pointer, but as a mouse only when it taps elsewhere
    dialog.addEventListener('mouseleave', () => {
      dialog.remove();
      this.layersDialog = null;
    });
    document.body.append(dialog);
    this.layersDialog = dialog;
    this.editor.fireEvent(new qzEventObject('layersDialogShown'));
  },
});

type ChromelessView = typeof chromelessView;
declare module './EditorUi' {
  interface EditorUi extends ChromelessView {
    /** Fits or recentres the diagram; only in windows in which it is just read. */
    chromelessResize?: (autoscale?: boolean, maxScale?: number | null, dx?: number, dy?: number) => void;
    /** Part of the free height above the diagram; 0 puts it at the top. */
    lightboxVerticalDivider: number;
    lightboxMaxFitScale: number;
    chromelessToolbar: HTMLElement | null;
    layersDialog: HTMLElement | null;
  }
}
extend(EditorUi, chromelessView);
Object.assign(EditorUi.prototype, {
  lightboxVerticalDivider: 4,
  lightboxMaxFitScale: 2,
  chromelessToolbar: null,
  layersDialog: null,
});
