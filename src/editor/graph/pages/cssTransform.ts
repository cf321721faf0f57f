import { extend, feature, wrap } from '../../../core/compose';
import { qzClient } from '../../../core/util/qzClient';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzGraph } from '../../../core/view/qzGraph';
import { qzGraphView } from '../../../core/view/qzGraphView';
import { Graph } from '../Graph';

/**
 * A way to show diagrams for reading: everything is laid out and painted unscaled, and one transform of the drawing
 * scales and moves it. Zooming then costs the same for every size of diagram.
 */
const cssTransform = feature<Graph>()({
  isCssTransformsSupported(): boolean {
    return !qzClient.NO_FO;
  },

  /** Makes the drawing show the current scale and translation. */
  updateCssTransform(): void {
    const drawing = this.view.drawPane?.parentNode as SVGGElement | null | undefined;
    if (!drawing) return;
    const above = this.view.overlayCanvas;
    if (!this.useCssTransforms) {
      drawing.removeAttribute('transformOrigin');
      drawing.removeAttribute('transform');
      above?.removeAttribute('transform');
      return;
    }
    const round = (value: number): number => Math.round(value * 100) / 100;
    const scale = round(this.currentScale);
    const { x, y } = this.currentTranslate;
    const transform = `scale(${scale},${scale})translate(${round(x)},${round(y)})`;
    const changed = transform !== drawing.getAttribute('transform');
    drawing.setAttribute('transformOrigin', '0 0');
    drawing.setAttribute('transform', transform);
    above?.setAttribute('transform', transform);
    if (changed) this.fireEvent(new qzEventObject('cssTransformChanged', 'transform', transform));
  },
});

type CssTransform = typeof cssTransform;
declare module '../Graph' {
  interface Graph extends CssTransform {}
}
extend(Graph, cssTransform);

const usesTransform = (graph: qzGraph): graph is Graph => graph instanceof Graph && graph.useCssTransforms;

/** Runs the work as if the view had another scale and translation. */
const withPlace = <T>(view: qzGraphView, scale: number, translate: qzPoint, work: () => T): T => {
  const previous = { scale: view.scale, translate: view.translate };
  Object.assign(view, { scale, translate });
  try {
    return work();
  } finally {
    Object.assign(view, previous);
  }
};

wrap(
  qzGraphView.prototype,
  'validate',
  previous =>
    function (cell) {
      const { graph } = this;
      if (!usesTransform(graph)) {
        previous.call(this, cell);
        return;
      }
      graph.currentScale = this.scale;
      graph.currentTranslate = new qzPoint(this.translate.x, this.translate.y);
      withPlace(this, 1, new qzPoint(), () => {
        previous.call(this, cell);
        graph.updateCssTransform();
      });
    },
);

/** Only the transform moves. */
wrap(
  qzGraphView.prototype,
  'shiftStates',
  previous =>
    function (move) {
      if (usesTransform(this.graph)) this.invalidate();
      else previous.call(this, move);
    },
);

wrap(
  qzGraphView.prototype,
  'getPlaceAmongStates',
  previous =>
    function (x, y) {
      const { graph } = this;
      if (!usesTransform(graph)) return previous.call(this, x, y);
      const { currentScale: scale, currentTranslate: translate } = graph;
      return new qzPoint(x / scale - translate.x, y / scale - translate.y);
    },
);

/** States have the units of the model already. */
wrap(
  qzGraphView.prototype,
  'toModelUnits',
  previous =>
    function (area) {
      return usesTransform(this.graph) ? qzRectangle.fromRectangle(area) : previous.call(this, area);
    },
);

/** One transform for all sizes of diagram is enough. */
wrap(
  qzGraphView.prototype,
  'isLarge',
  previous =>
    function () {
      return !usesTransform(this.graph) && previous.call(this);
    },
);

/** The page lies behind the drawing and is not part of what the transform scales. */
wrap(
  qzGraphView.prototype,
  'validateBackgroundPage',
  previous =>
    function () {
      const { graph } = this;
      if (!usesTransform(graph)) previous.call(this);
      else withPlace(this, graph.currentScale, graph.currentTranslate, () => previous.call(this));
    },
);

wrap(
  qzGraphView.prototype,
  'getGraphBounds',
  previous =>
    function () {
      const bounds = previous.call(this);
      const { graph } = this;
      if (!usesTransform(graph)) return bounds;
      const { currentScale: scale, currentTranslate: translate } = graph;
      return new qzRectangle(
        (bounds.x + translate.x) * scale,
        (bounds.y + translate.y) * scale,
        bounds.width * scale,
        bounds.height * scale,
      );
    },
);

/** Page breaks are drawn inside the drawing. */
wrap(
  qzGraph.prototype,
  'updatePageBreaks',
  previous =>
    function (visible, width, height) {
      if (!usesTransform(this)) {
        previous.call(this, visible, width, height);
        return;
      }
      this.useCssTransforms = false;
      try {
        withPlace(this.view, 1, new qzPoint(), () => previous.call(this, visible, width, height));
      } finally {
        this.useCssTransforms = true;
      }
    },
);
