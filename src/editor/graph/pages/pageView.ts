/*
 * Works out how many whole pages the diagram takes and keeps one HTML element of that size behind
 * the drawing. Unless there is no container or the background is transparent, each validation
 * creates, resizes or removes this element and then paints colour and grid. The shape is held in
 * `backgroundPageShape`, which the painting reads to choose between page and canvas. The element
 * lies beside the drawing, not inside it, so it passes its pointer events to the graph itself.
 */
import { extend, feature } from '../../../core/compose';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzGraphView } from '../../../core/view/qzGraphView';
import type { Graph } from '../Graph';
import { PageShape } from './PageShape';

/** The sheet of paper behind the diagram: as many whole pages as it takes. */
const pageView = feature<qzGraphView>()({
  /**
   * The pages on the screen. The one at the origin is always among them. The outer half of a border at the edge of a page
   * needs no other page.
   */
  getBackgroundPageBounds(): qzRectangle {
    const { scale, translate, graph } = this;
    const bounds = this.getGraphBounds();
    // Back to model units. An empty diagram counts as a point at the origin and so gets one page.
    const x = bounds.width > 0 ? bounds.x / scale - translate.x : 0;
    const y = bounds.height > 0 ? bounds.y / scale - translate.y : 0;
    const width = graph.pageFormat.width * graph.pageScale;
    const height = graph.pageFormat.height * graph.pageScale;

    // Rounding inwards drops an overhang of less than one unit: with pages 400 wide, a diagram
    // from -0.5 to 400.5 gives left 0 and right 1. One from -50 to 380 gives left -1 and right 1,
    // which is two pages.
    const left = Math.floor(Math.min(0, Math.ceil(x)) / width);
    const top = Math.floor(Math.min(0, Math.ceil(y)) / height);
    // The 1 keeps the first page even when the whole diagram lies left of the origin.
    const right = Math.ceil(Math.max(1, Math.floor(x + bounds.width / scale)) / width);
    const bottom = Math.ceil(Math.max(1, Math.floor(y + bounds.height / scale)) / height);
    return new qzRectangle(
      scale * (translate.x + left * width),
      scale * (translate.y + top * height),
      scale * (right - left) * width,
      scale * (bottom - top) * height,
    );
  },

  createBackgroundPageShape(bounds: qzRectangle): qzShape {
    return new PageShape(bounds, '#ffffff', (this.graph as Graph).defaultPageBorderColor);
  },

  /** Shows the page behind everything else in the container. */
  showBackgroundPage(): void {
    const bounds = this.getBackgroundPageBounds();
    if (this.backgroundPageShape) {
      if (bounds.equals(this.backgroundPageShape.bounds)) return;
      // The bounds already contain the scale of the view, so the shape must not scale them again.
      this.backgroundPageShape.scale = 1;
      this.backgroundPageShape.bounds = bounds;
      this.backgroundPageShape.redraw();
      return;
    }
    const container = this.graph.container!;
    const first = container.firstElementChild as HTMLElement | null;
    // With no drawing to lie behind, no page is made; a later validation tries again.
    if (!first) return;
    // Above the page, which is positioned too
    first.style.position = 'absolute';
    const page = this.createBackgroundPageShape(bounds);
    page.scale = 1;
    page.isShadow = true;
    page.dialect = qzConstants.DIALECT_STRICTHTML;
    page.init(container);
    container.insertBefore(page.node, first);
    page.redraw();
    page.node.setAttribute('class', 'geBackgroundPage');
    this.routePageEvents(page.node);
    this.backgroundPageShape = page;
  },

  /** The page is part of the empty canvas. */
  routePageEvents(node: EventTarget): void {
    const { graph } = this;
    const fire = (name: string) => (event: any) => graph.fireMouseEvent(name, new qzMouseEvent(event));
    const move = fire(qzEvent.MOUSE_MOVE);
    qzEvent.addListener(node, 'dblclick', event => graph.dblClick(event));
    qzEvent.addGestureListeners(
      node,
      fire(qzEvent.MOUSE_DOWN),
      event => {
        if (graph.tooltipHandler?.isHideOnHover()) graph.tooltipHandler.hide();
        // Moves are passed on only during a press, and not when something has consumed them.
        if (graph.isMouseDown && !qzEvent.isConsumed(event)) move(event);
      },
      fire(qzEvent.MOUSE_UP),
    );
  },
});

type PageView = typeof pageView;
declare module '../../../core/view/qzGraphView/qzGraphView' {
  interface qzGraphView extends PageView {}
}
extend(qzGraphView, pageView);

qzGraphView.prototype.validateBackgroundPage = function () {
  if (!this.graph.container || this.graph.transparentBackground) return;
  if (this.graph.pageVisible) {
    this.showBackgroundPage();
  } else {
    this.backgroundPageShape?.destroy();
    // Forgetting the shape makes the next showing build a new one instead of redrawing a destroyed
    // one.
    this.backgroundPageShape = null;
  }
  this.validateBackgroundStyles();
};
