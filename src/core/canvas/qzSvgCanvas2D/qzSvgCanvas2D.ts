import { defaults } from '../../compose';
import { qzShape } from '../../shape/qzShape';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzAbstractCanvas2D } from '../qzAbstractCanvas2D';
import { createCss } from './labelCss';

/** Lines have as many on twenty sheets of paper side by side. */
const MOST_DASHES = 3000;

const isTransparent = (fill: string | null): boolean => fill === 'none' || fill === 'transparent';

/**
 * Draws into SVG: for each shape on the screen, and for whole diagrams that are exported.
 *
 * A shape makes a canvas of its own for each time it is painted, so the canvas writes only attributes that differ
 * from SVG's defaults and never measures anything in the page.
 */
export class qzSvgCanvas2D extends qzAbstractCanvas2D {
  /** Takes what is painted; an open link puts its own element here. */
  root: Element;
  /** Takes gradients, patterns and clip paths. On the screen null: the drawing's `svg` element holds them. */
  defs: Element | null = null;
  /**
   * A style sheet of the document gives drawn elements no fill, no stroke and a miter limit of 10, and texts the
   * default font, so none of that is written.
   */
  styleEnabled: boolean;

  /** The definitions that this canvas has used, by their keys. */
  gradients: Record<string, Element> = {};
  fillPatterns: Record<string, Element> = {};
  /** The clip paths of an export, by their identifiers. */
  clipPaths: Record<string, string> = {};
  /** The last number of the identifiers id1, id2 … */
  refCount = 0;

  /** The figure that the next `fill`, `stroke` or `fillAndStroke` paints. */
  node: Element | null = null;
  /** The root outside the open link; null without a link. */
  originalRoot: Element | null = null;
  title: string | null = null;

  /** Width added around strokes so that thin lines are easy to hit. */
  strokeTolerance!: number;
  /** The value of "pointer-events" for what takes them. */
  pointerEventsValue!: string;
  /** Whether elements say if they take pointer events. */
  hasPointerEvents!: boolean;
  /** Strokes are never thinner than this on the output. */
  minStrokeWidth!: number;
  /** Without it, output coordinates are whole numbers. */
  antiAlias!: boolean;
  /** References to definitions carry the address of the page, for pages that declare a base address. */
  useAbsoluteIds!: boolean;
  imageOffset!: number;
  textOffset!: number;

  textEnabled!: boolean;
  /** HTML labels become HTML; otherwise every label is written as plain text. */
  foEnabled!: boolean;
  /** Shown in place of an HTML label by viewers that know no HTML; null leaves such alternatives out. */
  foAltText!: string | null;
  /** `convertHtml` reads markup as a whole HTML page, which drops a style sheet at its start. */
  useDomParser!: boolean;
  /** A factor for the line height of HTML labels. */
  lineHeightCorrection!: number;
  /** A clipped plain label that is too high for its box starts at the top of the box, as an HTML label does. */
  matchHtmlAlignment!: boolean;
  /** The width that an HTML label needs beyond its text, so that text which just fits isn't wrapped. */
  foreignObjectPadding!: number;

  static createCss = createCss;

  constructor(root: Element, styleEnabled: boolean = false) {
    super();
    this.root = root;
    this.styleEnabled = styleEnabled;
    if (!this.isOnPage()) this.defs = this.createDefs();
  }

  /** True while drawing on the screen, false in an export, which has a document of its own. */
  isOnPage(): boolean {
    return this.root.ownerDocument === document;
  }

  /** Whether the element of an HTML label covers the whole drawing, instead of just the place of the label. */
  hasLargeLabels(): boolean {
    return !this.isOnPage();
  }

  /** The `defs` of the drawing that the root belongs to; null outside a drawing. */
  createDefs(): Element | null {
    const svg = (this.root as SVGElement).ownerSVGElement ?? (this.root.localName === 'svg' ? this.root : null);
    if (!svg) return null;
    for (const child of svg.children) if (child.localName === 'defs') return child;
    return svg.insertBefore(this.createElement('defs'), svg.firstChild);
  }

  createElement(tagName: string, namespace: string = qzConstants.NS_SVG): Element {
    return this.root.ownerDocument.createElementNS(namespace, tagName);
  }

  /** The address of the page without its fragment. */
  getBaseUrl(): string {
    return location.href.split('#', 1)[0];
  }

  override format(value: number): number {
    return this.antiAlias ? Math.round(value * 100) / 100 : Math.round(value);
  }

  override begin(): void {
    super.begin();
    this.node = this.createElement('path');
  }

  override rect(x: number, y: number, w: number, h: number): void {
    const { dx, dy, scale } = this.state;
    const node = this.createElement('rect');
    node.setAttribute('x', String(this.format((x + dx) * scale)));
    node.setAttribute('y', String(this.format((y + dy) * scale)));
    node.setAttribute('width', String(this.format(w * scale)));
    node.setAttribute('height', String(this.format(h * scale)));
    this.node = node;
  }

  override roundrect(x: number, y: number, w: number, h: number, dx: number, dy: number): void {
    this.rect(x, y, w, h);
    if (dx > 0) this.node!.setAttribute('rx', String(this.format(dx * this.state.scale)));
    if (dy > 0) this.node!.setAttribute('ry', String(this.format(dy * this.state.scale)));
  }

  override ellipse(x: number, y: number, w: number, h: number): void {
    const { dx, dy, scale } = this.state;
    const node = this.createElement('ellipse');
    node.setAttribute('cx', String(this.format((x + w / 2 + dx) * scale)));
    node.setAttribute('cy', String(this.format((y + h / 2 + dy) * scale)));
    node.setAttribute('rx', String((w / 2) * scale));
    node.setAttribute('ry', String((h / 2) * scale));
    this.node = node;
  }

  override fill(): void {
    this.addNode(true, false);
  }

  override stroke(): void {
    this.addNode(false, true);
  }

  override fillAndStroke(): void {
    this.addNode(true, true);
  }

  /** Finishes the current figure and adds it to the output. */
  addNode(filled: boolean, stroked: boolean): void {
    const { node, state } = this;
    if (!node) return;
    if (node.localName === 'path') {
      if (!this.path?.length) return;
      node.setAttribute('d', this.path.join(' '));
    }

    const element = this.addTitle(node);
    const hasFill = filled && state.fillColor != null;
    if (hasFill) this.updateFill();
    else if (!this.styleEnabled) {
      node.setAttribute('fill', qzClient.IS_FF && node.localName === 'ellipse' ? 'transparent' : 'none');
    }
    const hasStroke = stroked && state.strokeColor != null;
    if (hasStroke) this.updateStroke();
    else if (!this.styleEnabled) node.setAttribute('stroke', 'none');
    if (state.transform) node.setAttribute('transform', state.transform);

    const events = this.pointerEvents ? this.pointerEventsValue : this.originalRoot ? null : 'none';
    if (events && this.hasPointerEvents) node.setAttribute('pointer-events', events);

    const takesEvents = this.pointerEvents || this.originalRoot || qzShape.forceFilledPointerEvents;
    if (this.strokeTolerance > 0 && (!hasFill || !takesEvents)) this.addTolerance(element);
    // An element that can neither be seen nor be hit only costs time
    const isInert = !hasStroke && events === 'none' && isTransparent(node.getAttribute('fill'));
    if (!isInert) this.root.appendChild(element);
    this.node = null;
  }

  updateFill(): void {
    const { node, state } = this;
    if (!node || state.fillColor == null) return;
    if (state.alpha < 1 || state.fillAlpha < 1) {
      node.setAttribute('fill-opacity', String(state.alpha * state.fillAlpha));
    }

    let fill = state.fillColor.toLowerCase();
    if (state.gradientColor != null && state.gradientColor !== qzConstants.NONE) {
      const { fillColor, gradientColor, gradientFillAlpha, gradientAlpha, gradientDirection } = state;
      fill = this.getReference(
        this.getSvgGradient(fillColor, gradientColor, gradientFillAlpha, gradientAlpha, gradientDirection),
      );
    } else if (state.fillStyle != null && state.fillStyle !== 'auto' && state.fillStyle !== 'solid') {
      const strokeSize = Math.max(this.minStrokeWidth, state.strokeWidth);
      const id = this.getFillPattern(state.fillStyle, strokeSize, fill, state.scale);
      if (id != null) fill = this.getReference(id);
    }
    node.setAttribute('fill', fill);
  }

  /** The width of strokes on the output. */
  getCurrentStrokeWidth(): number {
    return Math.max(this.minStrokeWidth, this.format(this.state.strokeWidth * this.state.scale));
  }

  updateStroke(): void {
    const { node, state } = this;
    if (!node || state.strokeColor == null) return;
    node.setAttribute('stroke', state.strokeColor.toLowerCase());
    if (state.alpha < 1 || state.strokeAlpha < 1) {
      node.setAttribute('stroke-opacity', String(state.alpha * state.strokeAlpha));
    }
    const width = this.getCurrentStrokeWidth();
    if (width !== 1) node.setAttribute('stroke-width', String(width));
    if (node.localName === 'path') this.updateStrokeAttributes();
    if (state.dashed) {
      const unit = (state.fixDash ? 1 : state.strokeWidth) * state.scale;
      node.setAttribute('stroke-dasharray', this.createDashPattern(unit * this.getDashStretch(unit)));
    }
  }

  /** Joins, caps and the miter limit, which matter for paths only. */
  updateStrokeAttributes(): void {
    const { node, state } = this;
    if (!node) return;
    if (state.lineJoin != null && state.lineJoin !== 'miter') node.setAttribute('stroke-linejoin', state.lineJoin);
    const cap = state.lineCap === 'flat' ? 'butt' : state.lineCap;
    if (cap != null && cap !== 'butt') node.setAttribute('stroke-linecap', cap);
    if (state.miterLimit != null && !(this.styleEnabled && Number(state.miterLimit) === 10)) {
      node.setAttribute('stroke-miterlimit', String(state.miterLimit));
    }
  }

  /** Browsers draw all dashes anew at every look, also those far out of sight. So very long lines have longer ones. */
  private getDashStretch(unit: number): number {
    if (typeof this.state.dashPattern !== 'string') return 1;
    const period = this.state.dashPattern.split(' ').reduce((sum, part) => sum + Number(part), 0) * unit;
    return period > 0 ? Math.max(1, this.getOutlineLength() / period / MOST_DASHES) : 1;
  }

  /** About the length of what is being drawn. Ellipses are never that long. */
  private getOutlineLength(): number {
    const { node } = this;
    if (node?.localName === 'rect') {
      return 2 * (Number(node.getAttribute('width')) + Number(node.getAttribute('height')));
    }
    const places = (node?.localName === 'path' && this.path?.filter(part => typeof part === 'number')) || [];
    return places.slice(2).reduce((sum, place, i) => sum + Math.abs(place - places[i]), 0);
  }

  createDashPattern(unit: number): string {
    const pattern: unknown = this.state.dashPattern;
    if (typeof pattern !== 'string') return '';
    return pattern
      .split(' ')
      .map(part => Math.round(Number(part) * unit * 100) / 100)
      .join(' ');
  }

  /** Puts an invisible, wider copy of the element's outline behind it, which takes the pointer events. */
  addTolerance(element: Element): void {
    this.root.appendChild(this.createTolerance(element));
  }

  createTolerance(element: Element): Element {
    const copy = element.cloneNode(true) as Element;
    const width = Number.parseFloat(copy.getAttribute('stroke-width') ?? '1') + this.strokeTolerance;
    copy.setAttribute('stroke-width', String(width));
    copy.setAttribute('pointer-events', 'stroke');
    copy.setAttribute('visibility', 'hidden');
    copy.removeAttribute('stroke-dasharray');
    copy.setAttribute('fill', 'none');
    copy.setAttribute('stroke', qzClient.IS_OT ? 'none' : 'white');
    return copy;
  }

  /** The shadow as a CSS filter at the scale of the canvas. */
  getShadowFilter(): string | null {
    const { scale, shadowStyle } = this.state;
    if (scale === 1 || !shadowStyle) return shadowStyle;
    const [name, lengths, ...rest] = shadowStyle.split('(');
    const parts = lengths?.split(' ') ?? [];
    if (parts.length <= 3) return shadowStyle;
    for (let i = 0; i < 3; i++) parts[i] = Math.round(Number.parseFloat(parts[i]) * scale * 100) / 100 + 'px';
    return [name, parts.join(' '), ...rest].join('(');
  }

  /** A copy of the element in the colour and at the place of its shadow. */
  createShadow(element: Element): Element {
    const { state } = this;
    const shadow = element.cloneNode(true) as Element;
    const color = state.shadowColor ?? qzConstants.NONE;
    const fill = shadow.getAttribute('fill');
    if (fill !== 'none' && !(qzClient.IS_FF && fill === 'transparent')) shadow.setAttribute('fill', color);
    if (shadow.getAttribute('stroke') !== 'none') shadow.setAttribute('stroke', color);
    const dx = this.format(state.shadowDx * state.scale);
    const dy = this.format(state.shadowDy * state.scale);
    shadow.setAttribute('transform', `translate(${dx},${dy})${state.transform ?? ''}`);
    shadow.setAttribute('opacity', String(state.shadowAlpha));
    return shadow;
  }

  override setLink(link: string | null, target: string | null = null): void {
    if (link == null) {
      if (this.originalRoot) this.root = this.originalRoot;
      this.originalRoot = null;
      return;
    }
    const node = this.createElement('a');
    node.setAttributeNS(qzConstants.NS_XLINK, 'xlink:href', link);
    if (target != null) node.setAttribute('target', target);
    this.originalRoot = this.root;
    this.root.appendChild(node);
    this.root = node;
  }

  override setTitle(title: string | null): void {
    this.title = title;
  }

  /** Gives an element the current title; returns the element to use in its place. */
  addTitle(element: Element): Element {
    if (this.title != null) {
      const title = this.createElement('title');
      title.textContent = this.title;
      element.appendChild(title);
    }
    return element;
  }

  override rotate(theta: number, flipH: boolean, flipV: boolean, cx: number, cy: number): void {
    if (!theta && !flipH && !flipV) return;
    const { state } = this;
    const x = (cx + state.dx) * state.scale;
    const y = (cy + state.dy) * state.scale;
    let angle = Number(theta);
    let transform = state.transform ?? '';

    if (flipH && flipV) angle += 180;
    else if (flipH || flipV) {
      const tx = flipH ? this.format(x) : 0;
      const ty = flipV ? this.format(y) : 0;
      const mirror = flipH ? 'scale(-1,1)' : 'scale(1,-1)';
      // 0 - t, since a negative zero would be written too
      transform += `translate(${tx},${ty})${mirror}translate(${0 - tx},${0 - ty})`;
      angle = -angle;
    }
    if (angle) transform += `rotate(${this.format(angle)},${this.format(x)},${this.format(y)})`;

    state.transform = transform;
    state.rotation += angle;
    state.rotationCx = x;
    state.rotationCy = y;
  }
}

defaults(qzSvgCanvas2D, {
  strokeTolerance: 0,
  pointerEventsValue: 'all',
  hasPointerEvents: true,
  minStrokeWidth: 1,
  antiAlias: true,
  useAbsoluteIds: false,
  imageOffset: 0,
  textOffset: 0,
  textEnabled: true,
  foEnabled: true,
  foAltText: '…',
  useDomParser: false,
  lineHeightCorrection: 1,
  matchHtmlAlignment: true,
  foreignObjectPadding: 2,
});
