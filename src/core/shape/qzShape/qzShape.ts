import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { defaults } from '../../compose';
import type { StyleMap } from '../../types';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import type { qzCellState } from '../../view/qzCellState';
import type { qzConnectionConstraint } from '../qzConnectionConstraint';
import type { qzStencil } from '../qzStencil';

/** The element that a shape paints into: a group in an SVG drawing, otherwise a positioned HTML element. */
export type ShapeNode = Element & ElementCSSInlineStyle;

/** A style key that the format panel offers for the cells of a shape class. */
export interface CustomProperty {
  name: string;
  dispName: string;
  type: 'enum' | 'float' | 'int' | 'color' | 'bool' | 'string' | string;
  min?: number;
  max?: number;
  defVal?: any;
  enumList?: { val: any; dispName: string }[];
  [option: string]: any;
}

export type Direction = 'north' | 'south' | 'east' | 'west';

/** The fields that come from the style, for a shape without one. */
const plainLook = {
  fill: null,
  gradient: null,
  gradientDirection: null,
  opacity: 100,
  fillOpacity: 100,
  strokeOpacity: 100,
  stroke: null,
  fontColor: '#000000',
  strokewidth: 1,
  isDashed: false,
  isRounded: false,
  isShadow: false,
  glass: false,
  rotation: 0,
  direction: null,
  flipH: false,
  flipV: false,
  image: null,
};

/**
 * Base of everything that is painted in a diagram: cells, labels, handles, highlights and previews.
 *
 * A vertex shape has `bounds`, an edge shape has `points`; both are in screen coordinates. Painters work in
 * unscaled coordinates on a canvas that is configured from the fields. Subclasses override `paintVertexShape`
 * or `paintEdgeShape`, or the pair `paintBackground` and `paintForeground`.
 *
 * The constructor calls `initStyles`, so subclasses declare their fields without initial values (`size!: number`)
 * and set them in the constructor, in `initStyles` or on the prototype.
 */
export class qzShape {
  /** Lets visibly filled shapes take pointer events whatever their style says. */
  static forceFilledPointerEvents: boolean;

  /** Style keys for the format panel, and the names and keys that a class registers; set by shape classes. */
  customProperties?: CustomProperty[];
  cst?: Record<string, any>;
  /** The fixed connection points of a shape class. */
  constraints!: qzConnectionConstraint[] | null;

  /** Paints the shape when set. */
  stencil!: qzStencil | null;

  dialect!: string;
  node!: ShapeNode;
  /** The cell that the shape shows; null for handles and previews. */
  state!: qzCellState | null;
  style!: StyleMap | null;
  scale!: number;
  bounds!: qzRectangle | null;
  points!: (qzPoint | null)[] | null;
  /** What the shape covers, with its stroke and shadow, in the units of `bounds`; see `updateBoundingBox`. */
  boundingBox!: qzRectangle | null;

  // Set from the style
  fill!: string | null;
  gradient!: string | null;
  gradientDirection!: string | null;
  /** Opacities are percentages. */
  opacity!: number;
  fillOpacity!: number;
  strokeOpacity!: number;
  stroke!: string | null;
  /** Of the texts that the shape itself draws, beside the label. */
  fontColor!: string | null;
  strokewidth!: number;
  isDashed!: boolean | null;
  isRounded!: boolean;
  isShadow!: boolean;
  glass!: boolean;
  rotation!: number;
  direction!: Direction | null;
  /** Flips within the shape's own frame, that is before direction and rotation turn it. */
  flipH!: boolean;
  flipV!: boolean;
  image!: string | null;

  cursor!: string;
  visible!: boolean;
  /** Paints only an outline in the shape's own colour, as previews do. */
  outline!: boolean;
  pointerEvents!: boolean;
  svgPointerEvents!: string;
  /** Width of the invisible margin in which a stroke can still be hit. */
  svgStrokeTolerance!: number;
  /** Whether a transparent rectangle behind the shape takes pointer events. */
  shapePointerEvents!: boolean;
  stencilPointerEvents!: boolean;
  /** Whether the bounding box is measured from the painted output, which costs a layout of the page. */
  useSvgBoundingBox!: boolean;
  /** How far thick lines and sharp corners reach out of the box, in widths of the usual line. */
  overhang!: number;
  minSvgStrokeWidth!: number;
  antiAlias!: boolean;

  /** Shared definitions in use by the current output. */
  oldGradients!: Record<string, Element> | null;
  oldFillPatterns!: Record<string, Element> | null;

  /** The second, small shape of a label cell; managed by the renderer. */
  indicator!: qzShape | null;
  indicatorShape!: (new () => qzShape) | null;
  indicatorColor!: string | null;

  constructor(stencil?: qzStencil | null);
  constructor(bounds?: qzRectangle | null, fill?: string | null, stroke?: string | null, strokewidth?: number);
  constructor(
    first?: qzStencil | qzRectangle | null,
    fill?: string | null,
    stroke?: string | null,
    strokewidth?: number,
  ) {
    this.initStyles();
    if (first instanceof qzRectangle) this.bounds = first;
    else if (first) this.stencil = first;
    if (fill !== undefined) this.fill = fill;
    if (stroke !== undefined) this.stroke = stroke;
    if (strokewidth !== undefined) this.strokewidth = strokewidth;
  }

  /** Creates the node; `dialect` must be set before. */
  init(container: Element): void {
    if (this.node) return;
    this.node = this.create(container);
    container?.appendChild(this.node);
  }

  /** Sets the fields that come from the style to their defaults. */
  initStyles(): void {
    this.setFields<qzShape>(plainLook);
  }

  /** Leaves fields out that are as on the prototype: all of them would take 16 MB with 10,000 shapes and their labels. */
  protected setFields<T extends qzShape>(this: T, fields: Partial<T>): void {
    for (const name in fields) if (this[name] !== fields[name]) this[name] = fields[name]!;
  }

  /** Forgets the previous style before a new one is applied. */
  resetStyles(): void {
    this.initStyles();
  }

  /** Takes the appearance from the style of a cell. */
  apply(state: qzCellState): void {
    this.state = state;
    this.style = state.style;
    const style = this.style;
    if (!style) return;
    const isOn = (key: string, fallback: boolean | null = false) => qzUtils.getNumber(style, key, +!!fallback) === 1;

    const direction = qzUtils.getValue(style, qzConstants.STYLE_DIRECTION, this.direction);
    let flipH = isOn(qzConstants.STYLE_FLIPH);
    let flipV = isOn(qzConstants.STYLE_FLIPV);
    if (this.stencil) {
      flipH ||= isOn(qzConstants.STYLE_STENCIL_FLIPH);
      flipV ||= isOn(qzConstants.STYLE_STENCIL_FLIPV);
    }
    // Users flip what they see, so a figure that lies on its side is flipped along its other axis.
    const lying = direction === qzConstants.DIRECTION_NORTH || direction === qzConstants.DIRECTION_SOUTH;
    this.setFields<qzShape>({
      fill: qzUtils.getValue(style, qzConstants.STYLE_FILLCOLOR, this.fill),
      gradient: qzUtils.getValue(style, qzConstants.STYLE_GRADIENTCOLOR, this.gradient),
      gradientDirection: qzUtils.getValue(style, qzConstants.STYLE_GRADIENT_DIRECTION, this.gradientDirection),
      opacity: readNumber(style, qzConstants.STYLE_OPACITY, this.opacity),
      fillOpacity: readNumber(style, qzConstants.STYLE_FILL_OPACITY, this.fillOpacity),
      strokeOpacity: readNumber(style, qzConstants.STYLE_STROKE_OPACITY, this.strokeOpacity),
      stroke: qzUtils.getValue(style, qzConstants.STYLE_STROKECOLOR, this.stroke),
      fontColor: qzUtils.getValue(style, qzConstants.STYLE_FONTCOLOR, this.fontColor),
      strokewidth: readNumber(style, qzConstants.STYLE_STROKEWIDTH, this.strokewidth),
      isDashed: isOn(qzConstants.STYLE_DASHED, this.isDashed),
      isRounded: isOn(qzConstants.STYLE_ROUNDED, this.isRounded),
      isShadow: isOn(qzConstants.STYLE_SHADOW, this.isShadow),
      glass: isOn(qzConstants.STYLE_GLASS, this.glass),
      rotation: readNumber(style, qzConstants.STYLE_ROTATION, this.rotation),
      direction,
      image: qzUtils.getValue(style, qzConstants.STYLE_IMAGE, this.image),
      flipH: lying ? flipV : flipH,
      flipV: lying ? flipH : flipV,
    });
  }

  /** Brings the node up to date with the fields. */
  redraw(): void {
    this.updateBoundsFromPoints();
    const shown = this.visible && this.checkBounds();
    if (shown !== this.shown) {
      this.shown = shown;
      this.node.style.visibility = shown ? '' : 'hidden';
    }
    if (!shown) this.boundingBox = null;
    else if (this.node.namespaceURI === qzConstants.NS_SVG) this.repaintNode();
    else {
      this.node.replaceChildren();
      this.redrawHtmlShape();
    }
  }

  /** Whether the node has a CSS filter. */
  hasFilter!: boolean;
  /** Whether the last `redraw` showed the node. */
  shown!: boolean;
  /** While the shape is painted anew, the last of the old elements, which the new ones follow. */
  lastOldChild!: ChildNode | null;

  /**
   * Paints the shape anew. Where the output is the same as before, the old elements stay, so that running
   * animations, pictures and a press of the mouse on them are not disturbed.
   */
  protected repaintNode(): void {
    const { node } = this;
    const lastOld = node.lastChild;
    if (!lastOld) {
      this.redrawShape();
      return;
    }
    this.lastOldChild = lastOld;
    this.redrawShape();
    this.lastOldChild = null;
    const firstNew = lastOld.nextSibling;
    let [before, after] = [node.firstChild, firstNew];
    while (before !== firstNew && after && before!.isEqualNode(after)) {
      before = before!.nextSibling;
      after = after.nextSibling;
    }
    const isSame = before === firstNew && !after;
    if (isSame) while (lastOld.nextSibling) lastOld.nextSibling.remove();
    else while (node.firstChild !== firstNew) node.firstChild!.remove();
  }

  /** Paints the shape once on a fresh canvas. */
  redrawShape(): void {
    const canvas = this.createCanvas();
    if (!canvas) return;
    canvas.pointerEvents = this.pointerEvents;
    this.beforePaint(canvas);
    this.paint(canvas);
    this.afterPaint(canvas);
    this.destroyCanvas(canvas);
  }

  /** Called before every paint, on the screen and in exports. */
  beforePaint(c: qzAbstractCanvas2D): void {
    c.handJiggle = this.createHandJiggle(c);
  }

  /** Called after every paint, on the screen and in exports. */
  afterPaint(c: qzAbstractCanvas2D): void {
    c.handJiggle?.destroy();
    c.handJiggle = null;
    if (this.isFlowAnimationEnabled()) this.addFlowAnimationToShape();
  }

  /** What draws in place of the canvas while the shape is painted, for shapes that look drawn by hand. */
  createHandJiggle(_c: qzAbstractCanvas2D): any {
    return null;
  }

  /** Whether the dashes of the painted line run along it; `addFlowAnimationToShape` sets them in motion. */
  isFlowAnimationEnabled(): boolean {
    return false;
  }

  addFlowAnimationToShape(): void {}

  isHtmlAllowed(): boolean {
    return false;
  }

  getCursor(): string {
    return this.cursor;
  }

  setCursor(cursor: string): void {
    this.cursor = cursor;
    if (this.node) this.node.style.cursor = cursor ?? '';
  }

  /** Removes the shape from the page for good. */
  destroy(): void {
    if (this.node) {
      this.node.remove();
      this.node = null as unknown as ShapeNode;
    }
    this.releaseSvgGradients(this.oldGradients);
    this.releaseSvgFillPatterns(this.oldFillPatterns);
    this.oldGradients = null;
    this.oldFillPatterns = null;
  }
}

defaults(qzShape, { ...plainLook, stencil: null });
