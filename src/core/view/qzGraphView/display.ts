import { extend, feature } from '../../compose';
import { getRank } from '../../handler/pressOrder';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { Drawing } from '../painting/Drawing';
import { type Pane, qzGraphView } from './qzGraphView';

const createSvgGroup = (): SVGGElement => document.createElementNS(qzConstants.NS_SVG, 'g') as SVGGElement;

const createSvgRoot = (style: string, content: SVGGElement): SVGSVGElement => {
  const root = document.createElementNS(qzConstants.NS_SVG, 'svg') as SVGSVGElement;
  root.style.cssText = `left:0;top:0;width:100%;height:100%;transform-origin:0 0;overflow:visible;${style}`;
  root.append(content);
  return root;
};

/** The elements that the diagram is painted into. */
const display = feature<qzGraphView>()({
  /** Creates the panes in the graph's container. */
  init(): void {
    if (this.graph.dialect === qzConstants.DIALECT_SVG) this.createSvg();
    else this.createHtml();
  },

  /**
   * The drawing is one SVG element. Panning and zoom previews move it with a CSS transform, which costs the page
   * far less than a transform of a group inside it. Handles and previews have an element of their own above it: else
   * the browser would paint the whole drawing anew whenever one of them moves.
   */
  createSvg(): void {
    const canvas = createSvgGroup();
    this.canvas = canvas;
    const panes = [createSvgGroup(), createSvgGroup(), createSvgGroup(), createSvgGroup()];
    [this.backgroundPane, this.drawPane, this.overlayPane, this.decoratorPane] = panes;
    canvas.append(...panes.slice(0, 2));
    const overlay = createSvgGroup();
    this.overlayCanvas = overlay;
    overlay.append(...panes.slice(2));
    // Between the handles and previews the pointer reaches the drawing
    overlay.style.pointerEvents = 'auto';

    const { container } = this.graph;
    const drawing = createSvgRoot('display:block', canvas);
    const above = createSvgRoot('position:absolute;pointer-events:none;will-change:transform', overlay);
    if (!container) return;
    container.append(drawing, above);
    this.updateContainerStyle(container);
    this.drawing = new Drawing(this);
  },

  /** The same in HTML elements. The panes are tiny, so that only the cells in them take pointer events. */
  createHtml(): void {
    const { container } = this.graph;
    if (!container) return;
    const canvas = this.createHtmlPane('100%', '100%');
    canvas.style.overflow = 'hidden';
    this.canvas = canvas;
    const panes = [0, 1, 2, 3].map(() => this.createHtmlPane('1px', '1px'));
    [this.backgroundPane, this.drawPane, this.overlayPane, this.decoratorPane] = panes;
    canvas.append(...panes);
    container.append(canvas);
    this.updateContainerStyle(container);
  },

  createHtmlPane(width: string, height: string): HTMLElement {
    const pane = document.createElement('div');
    pane.style.cssText = `position:absolute;left:0;top:0;width:${width};height:${height}`;
    return pane;
  },

  updateContainerStyle(container: HTMLElement): void {
    // Handles, labels and the text editor are placed relative to the container. The page works out all of its styles
    // for this question, so it isn't asked about containers that answer themselves.
    const isPlaced = container.style.position !== '' || getComputedStyle(container).position !== 'static';
    if (!isPlaced) container.style.position = 'relative';
    // Touches draw and pan instead of scrolling the page.
    container.style.touchAction = 'none';
  },

  getCanvas(): Pane {
    return this.canvas!;
  },

  getBackgroundPane(): Pane {
    return this.backgroundPane!;
  },

  getDrawPane(): Pane {
    return this.drawPane!;
  },

  /** What holds the cells, from back to front. Large drawings have several panes. */
  getCellPanes(): Pane[] {
    return this.drawing?.sheets ?? (this.drawPane ? [this.drawPane] : []);
  },

  isInDrawing(node: Node): boolean {
    const pane = node.parentNode as Pane | null;
    return pane !== null && (pane === this.drawPane || this.getCellPanes().includes(pane));
  },

  /** The element of a cell that was painted right before another one. */
  getPaintedBelow(node: Node): Node | null {
    if (node.previousSibling) return node.previousSibling;
    const panes = this.getCellPanes();
    for (let i = panes.indexOf(node.parentNode as Pane) - 1; i >= 0; i--) {
      if (panes[i].lastChild) return panes[i].lastChild;
    }
    return null;
  },

  /** A copy of all that is painted for the cells, in the units of the view. */
  copyCells(): SVGGElement {
    const { pane, nodes } = this.getPaintedNodes();
    for (const node of nodes) pane.append(node.cloneNode(true));
    return pane;
  },

  /** What is painted for the cells, and an empty pane for copies of that. */
  getPaintedNodes(): { pane: SVGGElement; nodes: Node[] } {
    this.paintAll();
    const panes = this.getCellPanes();
    const pane = panes[0].cloneNode(false) as SVGGElement;
    pane.style.transform = this.drawing?.transform ?? this.shownTransform;
    return { pane, nodes: panes.flatMap(({ childNodes }) => [...childNodes]) };
  },

  /** A copy of the whole drawing as one element, in the units of the view. */
  copyDrawing(): SVGSVGElement {
    const copy = (this.canvas as SVGElement).ownerSVGElement!.cloneNode(true) as SVGSVGElement;
    const { drawing } = this;
    if (drawing) {
      copy.append(this.copyCells());
      const definitions = drawing.sheets.flatMap(sheet => drawing.getDefinitions(sheet));
      copy.append(...definitions.map(definition => definition.cloneNode(true)));
    }
    return copy;
  },

  getOverlayPane(): Pane {
    return this.overlayPane!;
  },

  getDecoratorPane(): Pane {
    return this.decoratorPane!;
  },

  /** The pane for one kind of what can be pressed above the cells. They lie above each other in the order of presses. */
  getTargetPane(kind: string): Pane {
    const existing = this.targetPanes.get(kind);
    // Without a container nothing is shown
    if (existing || !this.decoratorPane) return existing ?? this.decoratorPane!;
    const isSvg = this.graph.dialect === qzConstants.DIALECT_SVG;
    const pane = isSvg ? createSvgGroup() : this.createHtmlPane('1px', '1px');
    const rank = getRank(kind);
    const above = [...this.targetPanes].filter(([other]) => getRank(other) < rank);
    const next = above.sort(([a], [b]) => getRank(b) - getRank(a))[0]?.[1];
    this.decoratorPane.insertBefore(pane, next ?? null);
    this.targetPanes.set(kind, pane);
    return pane;
  },

  /** Puts an element of the page above the drawing and below all that lies in panes. */
  addBelowPanes(element: HTMLElement): void {
    const above = (this.overlayCanvas as SVGGElement | null)?.ownerSVGElement;
    if (above) above.before(element);
    else this.graph.container?.append(element);
  },

  /**
   * A pane between the drawing and the handles, for cells that a gesture has lifted out of the drawing or for copies
   * of them. They are painted as in the drawing. For SVG only.
   */
  createPaneAbove(): SVGGElement {
    const pane = createSvgGroup();
    const { drawing, overlayPane, overlayCanvas } = this;
    if (drawing) (overlayCanvas as SVGGElement).ownerSVGElement!.before(drawing.createLayer(pane));
    else overlayPane!.before(pane);
    return pane;
  },

  removePaneAbove(pane: Pane): void {
    if (this.drawing && pane.parentNode !== this.overlayCanvas) this.drawing.removeLayer(pane);
    else pane.remove();
  },

  /** True for a pointer event on the empty canvas. */
  isContainerEvent(event: Event): boolean {
    const source = qzEvent.getSource(event) as Node | null;
    return (
      source !== null &&
      (source === this.graph.container ||
        this.backgroundPane?.contains(source) === true ||
        source === this.canvas?.parentNode ||
        [this.canvas, this.drawPane, this.overlayPane, this.decoratorPane].includes(source as Pane))
    );
  },

  /** Removes the drawing from the container. */
  destroy(): void {
    if (this.canvas) this.clear(this.currentRoot, true);
    this.drawing?.destroy();
    this.drawing = null;
    for (const canvas of [this.canvas, this.overlayCanvas]) {
      const root = (canvas as SVGGElement | null)?.ownerSVGElement ?? canvas;
      qzEvent.release(root);
      root?.remove();
    }
    this.canvas =
      this.overlayCanvas =
      this.backgroundPane =
      this.drawPane =
      this.overlayPane =
      this.decoratorPane =
        null;
    this.targetPanes.clear();
    this.backgroundImage = null;
  },
});

type Display = typeof display;
declare module './qzGraphView' {
  interface qzGraphView extends Display {}
}
extend(qzGraphView, display);
