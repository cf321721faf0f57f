import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { qzSvgCanvas2D } from '../../canvas/qzSvgCanvas2D';
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzUtils } from '../../util/qzUtils';
import { qzShape, type ShapeNode } from './qzShape';

/** A gradient or fill pattern that the shapes of a drawing share, with the number of shapes that use it. */
type SharedDefinition = Element & { qzRefCount?: number };

const count = (table: Record<string, SharedDefinition>): void => {
  for (const definition of Object.values(table)) definition.qzRefCount = (definition.qzRefCount ?? 0) + 1;
};

const release = (table: Record<string, SharedDefinition> | null): void => {
  for (const definition of Object.values(table ?? {})) {
    definition.qzRefCount = (definition.qzRefCount ?? 0) - 1;
    if (definition.qzRefCount <= 0) definition.remove();
  }
};

/** Nearly all shapes use none, and a large diagram has many shapes. */
const keepUsed = (table: Record<string, SharedDefinition>): Record<string, SharedDefinition> | null =>
  Object.keys(table).length > 0 ? table : null;

const ignore = (): void => {};

/** The shape's group in the drawing and the canvas that paints into it. */
const svg = feature<qzShape>()({
  create(container: Element): ShapeNode {
    return container?.namespaceURI === qzConstants.NS_SVG ? this.createSvg(container) : this.createHtml(container);
  },

  createSvg(container?: Element): ShapeNode {
    return (container?.ownerDocument ?? document).createElementNS(qzConstants.NS_SVG, 'g') as ShapeNode;
  },

  /** A canvas on the node; null unless the node belongs to an SVG drawing. */
  createCanvas(): qzSvgCanvas2D | null {
    if (!(this.node as Partial<SVGElement>).ownerSVGElement) return null;
    this.endShift();
    const canvas = this.createSvgCanvas();
    if (this.outline) {
      canvas.setStrokeWidth(this.strokewidth);
      canvas.setStrokeColor(this.stroke);
      if (this.isDashed != null) canvas.setDashed(this.isDashed);
      // Whatever the painter sets, an outline keeps its own colour and width.
      canvas.setStrokeWidth = ignore;
      canvas.setStrokeColor = ignore;
      canvas.setFillColor = ignore;
      canvas.setGradient = ignore;
      canvas.setDashed = ignore;
      canvas.image = ignore;
      canvas.text = ignore;
    }
    return canvas;
  },

  createSvgCanvas(): qzSvgCanvas2D {
    const { node, strokewidth } = this;
    // At 100 % these are a pixel wide as well, but they shouldn't grow with the others
    const isThin = strokewidth < 1;
    if (isThin || node.hasAttribute('style')) node.style.setProperty('--thin', isThin ? `${strokewidth}px` : null);
    const canvas = new qzSvgCanvas2D(node, false);
    canvas.strokeTolerance = this.svgStrokeTolerance;
    canvas.pointerEventsValue = this.svgPointerEvents;
    canvas.minStrokeWidth = this.minSvgStrokeWidth;
    canvas.antiAlias = this.antiAlias;

    // The scale isn't a transform of the node: with one on each shape, browsers take far longer to paint large
    // diagrams.
    const scale = this.scale * canvas.state.scale;
    const offset = this.getSvgScreenOffset(scale) / scale;
    canvas.translate(offset, offset);
    return canvas;
  },

  /** Lines of an odd width are crisp when they run through the middle of the screen's pixels. */
  getSvgScreenOffset(outputScale?: number): number {
    const { stencil } = this;
    const scale = outputScale ?? this.scale;
    const width = stencil && stencil.strokewidth !== 'inherit' ? Number(stencil.strokewidth) : this.strokewidth;
    return qzUtils.mod(Math.max(1, Math.round(width * scale)), 2) === 1 ? 0.5 : 0;
  },

  /**
   * Counts the shared definitions that the canvas has used, then gives up those of the previous paint. In this
   * order a definition that both have used survives.
   */
  destroyCanvas(canvas: qzAbstractCanvas2D): void {
    if (!(canvas instanceof qzSvgCanvas2D)) return;
    count(canvas.gradients);
    count(canvas.fillPatterns);
    this.releaseSvgGradients(this.oldGradients);
    this.releaseSvgFillPatterns(this.oldFillPatterns);
    const [gradients, patterns] = [keepUsed(canvas.gradients), keepUsed(canvas.fillPatterns)];
    // Most shapes never have any: they do without these fields
    if (gradients !== this.oldGradients) this.oldGradients = gradients;
    if (patterns !== this.oldFillPatterns) this.oldFillPatterns = patterns;
  },

  releaseSvgGradients(gradients: Record<string, Element> | null): void {
    release(gradients);
  },

  releaseSvgFillPatterns(patterns: Record<string, Element> | null): void {
    release(patterns);
  },

  /** An invisible rectangle that takes pointer events. */
  createTransparentSvgRectangle(x: number, y: number, w: number, h: number): SVGRectElement {
    const rect = document.createElementNS(qzConstants.NS_SVG, 'rect') as SVGRectElement;
    const attributes = { x, y, width: w, height: h, fill: 'none', stroke: 'none', 'pointer-events': 'all' };
    for (const [name, value] of Object.entries(attributes)) rect.setAttribute(name, String(value));
    return rect;
  },
});
type Svg = typeof svg;
declare module './qzShape' {
  interface qzShape extends Svg {}
}
extend(qzShape, svg);
