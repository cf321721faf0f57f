import { qzConstants } from '../../util/qzConstants';
import { listenForCells } from '../qzCellRenderer/pointerEvents';
import type { Pane, qzGraphView } from '../qzGraphView/qzGraphView';
import { PaintQueue } from './PaintQueue';
import { SheetAreas } from './SheetAreas';
import { fitLines, getLineShift } from './sharpLines';

/** A sheet on top takes this many elements, or somewhat more, before the next one is begun. */
const SHEET = 1000;
/** With this many, a sheet below others is divided: the browser lays out anew what moves to another one. */
const CROWDED = 1.5 * SHEET;

/**
 * The cells of a diagram, in SVG elements of their own. They are painted in the units of the model, and a CSS transform
 * shows them at the scale and translation of the view: zooming paints nothing anew.
 *
 * The elements lie above each other like sheets; small diagrams have one. When a cell changes, the browser looks at all that
 * is in its sheet, but not into the others.
 */
export class Drawing {
  private view: qzGraphView;
  /** What holds the cells, from back to front. The last one is the view's pane for new elements. */
  sheets: Pane[];
  readonly areas: SheetAreas;
  /** The elements around the sheets, and those that hold parts of the drawing for a while. */
  private layers = new Map<SVGSVGElement, Pane>();
  /** Takes the units of the model to the place of the view. */
  transform = '';
  private scale = 0;
  /** The scale that lines are fitted to. In large diagrams, it would take long to paint all of them anew each time. */
  private lineScale = 1;
  queue: PaintQueue;

  constructor(view: qzGraphView) {
    this.view = view;
    this.queue = new PaintQueue(view);
    this.areas = new SheetAreas(view);
    this.sheets = [view.drawPane!];
    this.areas.begin(view.drawPane!);
    view.graph.container!.addEventListener('scroll', this);
    (view.canvas as SVGGElement).ownerSVGElement!.after(this.createLayer(view.drawPane!));
  }

  /** Divides a sheet that has become too full. Under a common shadow all cells have to be in one. */
  divide(sheet: Pane): void {
    const { view } = this;
    const { childNodes } = sheet;
    const isOnTop = sheet === view.drawPane;
    if (childNodes.length < (isOnTop ? SHEET : CROWDED) || sheet.hasAttribute('filter')) return;
    // On top, more usually follows above all others
    if (isOnTop) this.addSheet();
    else this.insertSheet(sheet).append(...[...childNodes].slice(childNodes.length >> 1));
    this.areas.measureSoon();
  }

  private insertSheet(below: Pane): SVGGElement {
    const next = below.cloneNode(false) as SVGGElement;
    (below as SVGGElement).ownerSVGElement!.after(this.createLayer(next));
    this.sheets.splice(this.sheets.indexOf(below) + 1, 0, next);
    listenForCells(this.view.graph, next);
    return next;
  }

  /** Takes new elements from now on. */
  private addSheet(): SVGGElement {
    const next = this.insertSheet(this.view.drawPane!);
    this.view.drawPane = next;
    this.areas.begin(next);
    return next;
  }

  /** Puts all cells into one sheet. */
  joinSheets(): void {
    const top = this.view.drawPane!;
    for (const sheet of this.sheets.slice(0, -1).reverse()) {
      top.prepend(...sheet.childNodes);
      this.areas.open(sheet);
      this.removeLayer(sheet);
    }
    this.sheets = [top];
    this.areas.open(top);
  }

  /** Shows a pane with cells of this drawing. Between the cells the pointer reaches what lies behind them. */
  createLayer(pane: Pane): SVGSVGElement {
    const layer = document.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
    // The size plays no part in what is seen, but it would count for what the container can scroll to.
    layer.style.cssText =
      'position:absolute;left:0;top:0;width:1px;height:1px;overflow:visible;transform-origin:0 0;pointer-events:none';
    layer.style.transform = this.transform;
    pane.style.pointerEvents = 'auto';
    layer.append(pane);
    this.layers.set(layer, pane);
    fitLines(pane, this.lineScale);
    return layer;
  }

  removeLayer(pane: Pane): void {
    const layer = pane.parentElement as unknown as SVGSVGElement;
    this.view.drawPane!.parentNode!.append(...this.getDefinitions(pane));
    layer.remove();
    this.layers.delete(layer);
  }

  /** The gradients and patterns that cells got while they were in a pane. */
  getDefinitions(pane: Pane): Element[] {
    return [...pane.parentElement!.children].filter(child => child !== pane);
  }

  /** Shows the drawing where the view is now; with a zoom about a point of the container, as a preview of that. */
  show(zoom = 1, x = 0, y = 0): void {
    const { scale, translate } = this.view;
    const shift = getLineShift(scale * zoom);
    const left = x + (scale * translate.x - x) * zoom + shift;
    const top = y + (scale * translate.y - y) * zoom + shift;
    const transform = `translate(${left}px,${top}px) scale(${scale * zoom})`;
    if (transform === this.transform) return;
    this.transform = transform;
    if (scale * zoom !== this.scale) this.areas.openAll();
    this.scale = scale * zoom;
    this.lineScale = this.queue.areMany() ? 1 : this.scale;
    for (const [layer, pane] of this.layers) {
      layer.style.transform = transform;
      fitLines(pane, this.lineScale);
    }
    this.queue.paintVisible(zoom, x, y);
  }

  /** The container was scrolled. */
  handleEvent(): void {
    this.queue.followScroll();
  }

  /** Shows the drawing shifted by a CSS length for each direction, until called with an empty text. */
  shift(distance: string): void {
    this.handleEvent();
    for (const layer of this.layers.keys()) layer.style.translate = distance;
  }

  destroy(): void {
    this.areas.destroy();
    this.view.graph.container?.removeEventListener('scroll', this);
    this.queue.destroy();
    for (const layer of this.layers.keys()) layer.remove();
  }
}
