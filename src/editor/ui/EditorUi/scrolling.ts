import { extend, feature, wrap } from '../../../core/compose';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { DiagramPage } from '../../pages/DiagramPage';
import { Editor } from '../Editor';
import { EditorUi } from './EditorUi';

/** What stays of the pages, in pixels, when they are scrolled out of the window. */
const minVisible = 40;

const newDiagramMargin = 20;

/** Whether a diagram begins at the far end of the window, or hardly reaches into it. */
const isOutOfSight = (start: number, length: number, scroll: number, client: number): boolean => {
  const visible = scroll + client - start;
  return visible < client * 0.1 || visible < Math.min(length, client) / 4;
};

interface ScrollPlace {
  scrollLeft: number;
  scrollTop: number;
}

export const readScrollPlace = ({ scrollLeft, scrollTop }: HTMLElement): ScrollPlace => ({ scrollLeft, scrollTop });

const scrolling = feature<EditorUi>()({
  /**
   * Keeps the grid of pages in place while the diagram grows to the left or upwards: the view's origin moves by whole
   * pages, and the canvas scrolls by the same distance.
   */
  anchorPages(): void {
    const { graph } = this.editor;
    const { view } = graph;
    let shownPage: DiagramPage | null | undefined;
    let isNewPage = false;
    if (this.editor.extendCanvas) {
      // While the diagram changes, asking the page would cost a layout of everything each time.
      let known: { offsetWidth: number; offsetHeight: number } | null = null;
      const keepSize =
        <A extends unknown[]>(previous: (...args: A) => void) =>
        (...args: A): void => {
          const isOutermost = known === null;
          const { offsetWidth = 0, offsetHeight = 0 } = known ?? graph.container ?? {};
          known = { offsetWidth, offsetHeight };
          try {
            previous.apply(graph, args);
          } finally {
            if (isOutermost) known = null;
          }
        };
      wrap(graph, 'graphModelChanged', keepSize);
      wrap(graph, 'fireMouseEvent', keepSize);
      wrap(this, 'refresh', previous => sizeDidChange => {
        known = null;
        previous.call(this, sizeDidChange);
      });
      graph.getPagePadding = () => {
        const { offsetWidth = 0, offsetHeight = 0 } = known ?? graph.container ?? {};
        // An element without a size of its own would grow with its content, and the content with it.
        const pad = (size: number, limit: number): number =>
          Math.max(0, Math.round((Math.min(size, limit) - minVisible) / view.scale));
        return new qzPoint(pad(offsetWidth, window.innerWidth), pad(offsetHeight, window.innerHeight));
      };
    }
    // The smallest size already holds all pages, with as much room on either side of them.
    graph.getPreferredPageSize = (_bounds, width, height) => new qzRectangle(0, 0, width, height);
    const translateTo = ({ x, y }: qzPoint): void => {
      if (view.translate.x !== x || view.translate.y !== y) view.setPlace(view.scale, x, y);
    };

    wrap(view, 'validate', previous => cell => {
      if (graph.scrollbars && graph.container) {
        if (shownPage !== this.currentPage) {
          shownPage = this.currentPage;
          isNewPage = true;
          const bounds =
            graph.getBoundingBoxFromGeometry(graph.model.getChildren(graph.model.root) ?? [], true) ??
            new qzRectangle(view.translate.x * view.scale, view.translate.y * view.scale, 0, 0);
          const layout = graph.getPageLayout(bounds, new qzPoint(), 1);
          view.x0 = layout.x;
          view.y0 = layout.y;
        }
        const padding = graph.getPagePadding();
        const page = graph.getPageSize();
        translateTo(new qzPoint(padding.x - view.x0 * page.width, padding.y - view.y0 * page.height));
      }
      previous.call(view, cell);
    });

    wrap(graph, 'sizeDidChange', previous => () => {
      const { container } = graph;
      if (!container) return;
      if (!graph.scrollbars) {
        graph.fireEvent(new qzEventObject(qzEvent.SIZE, 'bounds', graph.getGraphBounds()));
        return;
      }
      const wasNewPage = isNewPage;
      isNewPage = false;
      graph.updateMinimumSize();
      const layout = graph.getPageLayout();
      const target = graph.getDefaultTranslate(layout);
      const { x, y } = view.translate;
      if (graph.autoTranslate || (target.x === x && target.y === y)) {
        previous.call(graph);
        return;
      }
      view.x0 = layout.x;
      view.y0 = layout.y;
      // A drawing that gets smaller scrolls by itself.
      const { scrollLeft, scrollTop } = this.placeBeforeResize ?? container;
      graph.autoTranslate = true;
      view.setTranslate(target.x, target.y);
      graph.autoTranslate = false;
      if (wasNewPage) return;
      const dx = Math.round((target.x - x) * view.scale);
      const dy = Math.round((target.y - y) * view.scale);
      container.scrollLeft = scrollLeft + dx;
      container.scrollTop = scrollTop + dy;
      if (this.placeBeforeResize) this.placeBeforeResize = readScrollPlace(container);
      // An open menu is about a place in the diagram
      const { popupMenuHandler: menu } = graph;
      if (menu?.triggerX != null) menu.triggerX += dx;
      if (menu?.triggerY != null) menu.triggerY += dy;
    });
  },

  /** Shows the beginning of the page. */
  resetScrollbars(): void {
    const { graph, extendCanvas, initialTopSpacing } = this.editor;
    const { container, view } = graph;
    if (!container) return;
    this.waitsForRoom = !window.innerWidth || !window.innerHeight;
    if (!extendCanvas) {
      container.scrollTo(0, 0);
      if (!graph.scrollbars) view.setTranslate(0, 0);
      return;
    }
    if (this.editor.isChromelessView()) return;
    const { clientWidth, clientHeight, scrollWidth, scrollHeight } = container;
    const bounds = graph.getGraphBounds();
    const isEmpty = bounds.width === 0 && bounds.height === 0;
    if (graph.scrollbars && graph.pageVisible) {
      const padding = graph.getPagePadding();
      container.scrollTop = Math.floor(padding.y * view.scale - initialTopSpacing) - 1;
      container.scrollLeft = Math.floor(Math.min(padding.x * view.scale, (scrollWidth - clientWidth) / 2)) - 1;
      this.scrollToDiagram();
    } else if (graph.scrollbars) {
      if (isEmpty) {
        container.scrollTo((scrollWidth - clientWidth) / 2, (scrollHeight - clientHeight) / 2);
        return;
      }
      const width = Math.max(bounds.width, graph.scrollTileSize.width * view.scale);
      const height = Math.max(bounds.height, graph.scrollTileSize.height * view.scale);
      container.scrollLeft = Math.floor(Math.max(0, bounds.x - Math.max(0, (clientWidth - width) / 2)));
      container.scrollTop = Math.floor(Math.max(0, bounds.y - Math.max(20, (clientHeight - height) / 4)));
    } else {
      const { scale, translate } = view;
      const area = graph.pageVisible ? view.getBackgroundPageBounds() : bounds;
      const dy = graph.pageVisible ? 0 : Math.max(0, (clientHeight - area.height / scale) / 4);
      const dx = Math.max(0, (clientWidth - area.width / scale) / 2);
      const x = area.x / scale - translate.x;
      const y = area.y / scale - translate.y;
      view.setTranslate(Math.floor(dx - x + 2), Math.floor(dy - y + 1));
    }
  },

  /**
   * Pages begin where the diagram may not: what hardly reaches into the window is brought there, as far as needed or into
   * the middle.
   */
  scrollToDiagram(toMiddle = false): void {
    const { graph } = this.editor;
    const { container } = graph;
    const { x, y, width, height } = graph.getGraphBounds();
    if (!container || (width === 0 && height === 0)) return;
    const { clientWidth, clientHeight } = container;
    const place = (start: number, length: number, client: number): number =>
      Math.min(start - (client - length) / (toMiddle ? 2 : 1), start - 10);
    if (isOutOfSight(x, width, container.scrollLeft, clientWidth)) container.scrollLeft = place(x, width, clientWidth);
    if (isOutOfSight(y, height, container.scrollTop, clientHeight))
      container.scrollTop = place(y, height, clientHeight);
  },

  /** Fills the window with the selection or, without one, with the whole diagram. */
  fitDiagramToWindow(): void {
    const { graph } = this.editor;
    const { scale, translate } = graph.view;
    const area = graph.isSelectionEmpty() ? graph.getGraphBounds() : graph.getBoundingBox(graph.getSelectionCells());
    const bounds = new qzRectangle(0, 0, 0, 0);
    if (area) {
      bounds.setRect(
        area.x / scale - translate.x,
        area.y / scale - translate.y,
        area.width / scale,
        area.height / scale,
      );
    }
    const image = graph.backgroundImage;
    if (image) bounds.add(new qzRectangle(0, 0, image.width, image.height));
    if (bounds.width === 0 || bounds.height === 0) {
      graph.zoomTo(1);
      this.resetScrollbars();
      return;
    }
    const borders = Editor.fitWindowBorders;
    if (borders) {
      bounds.x -= borders.x;
      bounds.y -= borders.y;
      bounds.width += borders.width + borders.x;
      bounds.height += borders.height + borders.y;
    }
    graph.fitWindow(bounds);
  },

  /** Shows a new diagram from a template whole: smaller where the window would cut it off, but never enlarged. */
  showNewDiagram(): void {
    const { graph } = this.editor;
    const { container, view } = graph;
    if (!container) return;
    // In some windows, bars and panels lie over the canvas.
    const { x: left, y: top } = Editor.fitWindowBorders ?? new qzRectangle();
    const right = container.getBoundingClientRect().right - this.getFreeRight();
    const [across, down] = [left + right + 2 * newDiagramMargin, top + 2 * newDiagramMargin];
    const { width, height } = graph.getGraphBounds();
    graph.zoomTo(Math.min(1, graph.getFittingScale(width / view.scale, height / view.scale, across, down)));
    this.resetScrollbars();
    const bounds = graph.getGraphBounds();
    const [x, y] = [bounds.x - left - newDiagramMargin, bounds.y - top - newDiagramMargin];
    graph.scrollRectToVisible(new qzRectangle(x, y, bounds.width + across, bounds.height + down));
  },

  setScrollbars(value: boolean): void {
    const { graph } = this.editor;
    const before = graph.container?.style.overflow;
    graph.scrollbars = value;
    this.editor.updateGraphComponents();
    if (graph.container && before !== graph.container.style.overflow) {
      graph.container.scrollTo(0, 0);
      graph.view.scaleAndTranslate(1, 0, 0);
      this.resetScrollbars();
    }
    this.fireEvent(new qzEventObject('scrollbarsChanged'));
  },

  /** Shows or hides the sheets of paper; the diagram stays where it is on the screen. */
  setPageVisible(value: boolean): void {
    const { graph } = this.editor;
    const { container, view } = graph;
    const originOnScreen = (): qzPoint =>
      new qzPoint(
        view.translate.x * view.scale - (container?.scrollLeft ?? 0),
        view.translate.y * view.scale - (container?.scrollTop ?? 0),
      );
    const before = originOnScreen();
    graph.pageVisible = value;
    graph.pageBreaksVisible = value;
    graph.preferPageSize = value;
    view.validateBackground();
    graph.sizeDidChange();
    if (graph.scrollbars && container) {
      const after = originOnScreen();
      container.scrollLeft += after.x - before.x;
      container.scrollTop += after.y - before.y;
    }
    graph.defaultPageVisible = value;
    this.fireEvent(new qzEventObject('pageViewChanged'));
  },
});

type Scrolling = typeof scrolling;
declare module './EditorUi' {
  interface EditorUi extends Scrolling {
    /**
     * What the canvas showed before the window got another size, until its margins have followed: browsers scroll a canvas
     * that is smaller than the window.
     */
    placeBeforeResize: ScrollPlace | null;
    /** The diagram has come into a frame that other pages don't show yet: it gets its place with the first size of that. */
    waitsForRoom: boolean;
  }
}
extend(EditorUi, scrolling);
Object.assign(EditorUi.prototype, { placeBeforeResize: null, waitsForRoom: false });
