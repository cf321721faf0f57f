import { extend, feature } from '../../core/compose';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Graph } from '../../editor/graph';
import { getOverflow } from '../swipes';
import { GraphViewer } from './GraphViewer';
import { chooseLength } from './replacing';
import { scaleWithElement } from './scaledParts';

const smallestScale = 0.05;
const largestScale = 10;
/** A diagram that is zoomed takes at most this much of the window's height. */
const mostOfWindow = 0.85;

interface Extent {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where the diagram lies in its own coordinates. */
function getExtent(graph: Graph): Extent {
  const { scale, translate } = graph.view;
  const { x, y, width, height } = graph.getGraphBounds();
  return { x: x / scale - translate.x, y: y / scale - translate.y, width: width / scale, height: height / scale };
}

/** The place of a stretch that is centred where it fits, and else leaves no room empty beside it. */
function place(position: number, length: number, room: number, border: number): number {
  if (length <= room - 2 * border) return (room - length) / 2;
  return Math.min(border, Math.max(room - border - length, position));
}

/** Pages that centre an element with an odd width mostly put it between two pixels. */
const toEven = (length: number): number => 2 * Math.ceil(length / 2);

/** What the element's own border takes from its width and its height. */
const getBorders = ({ offsetWidth, clientWidth, offsetHeight, clientHeight }: HTMLElement): [number, number] => [
  offsetWidth - clientWidth,
  offsetHeight - clientHeight,
];

const placement = feature<GraphViewer>()({
  /** Shows the whole diagram, as large as the page wants it or has room for. */
  positionGraph(): void {
    const { graph, element, border } = this;
    if (!graph || !element) return;
    const { width, height } = getExtent(graph);
    const wanted = Number(this.graphConfig.zoom) || 1;
    const { style } = element;
    const [besideWidth, besideHeight] = getBorders(element);
    if (this.widthIsEmpty) chooseLength(element, 'width', toEven(width * wanted) + 2 * border + besideWidth);
    const room = element.clientWidth || Number.parseFloat(style.width) || width;
    let scale = Math.min(wanted, Math.max(smallestScale, (room - 2 * border) / (width || 1)));
    if (this.heightIsEmpty) chooseLength(element, 'height', Math.ceil(height * scale) + 2 * border + besideHeight);
    else scale = Math.min(scale, Math.max(smallestScale, (element.clientHeight - 2 * border) / (height || 1)));
    this.showAt(scale);
  },

  /** Keeps the middle of what is shown in the middle, or the point under the pointer where it is. */
  showAt(scale: number, x?: number, y?: number): void {
    const { graph, element, border } = this;
    if (!graph || !element) return;
    const { view } = graph;
    const extent = getExtent(graph);
    const { clientWidth, clientHeight } = element;
    const [atX, atY] = [x ?? clientWidth / 2, y ?? clientHeight / 2];
    const left = atX - (atX / view.scale - view.translate.x - extent.x) * scale;
    const top = atY - (atY / view.scale - view.translate.y - extent.y) * scale;
    // Lines between two pixels would look blurred.
    const getShift = (start: number, begin: number): number => Math.round(start - begin * scale) / scale;
    view.scaleAndTranslate(
      scale,
      getShift(place(left, extent.width * scale, clientWidth, border), extent.x),
      getShift(place(top, extent.height * scale, clientHeight, border), extent.y),
    );
  },

  zoomBy(factor: number, x?: number, y?: number): void {
    const { graph, element, border } = this;
    if (!graph || !element) return;
    const scale = Math.max(smallestScale, Math.min(largestScale, graph.view.scale * factor));
    if (!this.graphConfig.resize || this.responsive) {
      this.showAt(scale, x, y);
      return;
    }
    this.withAllLayers(() => {
      const { width, height } = getExtent(graph);
      const [besideWidth, besideHeight] = getBorders(element);
      if (this.widthIsEmpty) chooseLength(element, 'width', toEven(width * scale) + 2 * border + besideWidth);
      if (this.heightIsEmpty) {
        const most = Math.max(element.clientHeight, window.innerHeight * mostOfWindow);
        chooseLength(element, 'height', Math.min(most, Math.ceil(height * scale) + 2 * border) + besideHeight);
      }
      this.showAt(scale, x, y);
    });
  },

  /** Does what depends on the size of the diagram: the layers that are hidden now have their room, too. */
  withAllLayers(work: () => void): void {
    const visible = this.setLayersVisible(true);
    work();
    if (visible) this.setLayersVisible(visible);
  },

  /** Shows the whole diagram again. */
  resetPlace(): void {
    this.withAllLayers(() => this.positionGraph());
    this.keepPlace();
  },

  /** The reader has chosen another scale. */
  isZoomed(): boolean {
    return this.graph?.view.scale !== this.initialViewState?.scale;
  },

  /** Some of the diagram lies outside of the element. */
  isPannable(): boolean {
    if (!this.graph || this.responsive) return false;
    const { x, y } = getOverflow(this.graph);
    return x || y;
  },

  /** Moves the diagram to the top left corner. */
  crop(): void {
    const { view, border } = this.graph!;
    const { x, y } = this.graph!.getGraphBounds();
    const { scale, translate } = view;
    view.setTranslate(
      Math.floor(translate.x - (x || 0) / scale + border),
      Math.floor(translate.y - (y || 0) / scale + border),
    );
  },

  /** Keeps all of the diagram in sight after layers have been shown or hidden. */
  layersChanged(): void {
    if (this.autoCrop) {
      this.crop();
      return;
    }
    if (!this.autoOrigin) return;
    const { view } = this.graph!;
    const { scale, translate } = view;
    const { x, y } = this.graph!.getGraphBounds();
    const original = this.originalViewState;
    if (x < 0 || y < 0) {
      this.crop();
      this.originalViewState ??= this.initialViewState;
      this.keepPlace();
    } else if (
      original &&
      x / scale + original.translate.x - translate.x > 0 &&
      y / scale + original.translate.y - translate.y > 0
    ) {
      view.setTranslate(original.translate.x, original.translate.y);
      this.originalViewState = null;
      this.keepPlace();
    }
  },

  /** Shows the whole diagram again when the page gives its element another size. */
  addSizeHandler(): void {
    const { element } = this;
    if (!element || this.responsive) return;
    let { clientWidth, clientHeight } = element;
    const observer = new ResizeObserver(() => {
      if (this.toolbar?.isConnected) this.placeToolbar();
      // A height that the viewer has chosen follows from the width.
      const isOther =
        element.clientWidth !== clientWidth || (!this.heightIsEmpty && element.clientHeight !== clientHeight);
      ({ clientWidth, clientHeight } = element);
      if (!isOther || !clientWidth || this.isZoomed()) return;
      this.resetPlace();
    });
    observer.observe(element);
    this.listening.signal.addEventListener('abort', () => observer.disconnect());
  },

  /** Lets the drawing scale with its element. */
  fitDrawing(graph: Graph): void {
    const { view, container } = graph;
    const drawing = container?.querySelector<SVGSVGElement>(':scope > svg');
    if (!container || !drawing) return;
    const bounds = view.getGraphBounds();
    const { translate } = view;
    const x = bounds.x + translate.x - graph.panDx;
    const y = bounds.y + translate.y - graph.panDy;
    scaleWithElement(container, [x, y, bounds.width + 1, bounds.height + 1].join(' '));
    container.style.backgroundColor = drawing.style.backgroundColor;
    graph.fireEvent(new qzEventObject(qzEvent.SIZE, 'bounds', bounds));
  },
});

type Placement = typeof placement;
declare module './GraphViewer' {
  interface GraphViewer extends Placement {}
}
extend(GraphViewer, placement);
