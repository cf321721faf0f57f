import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { defaults, extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import type { qzConnectionConstraint } from '../qzConnectionConstraint';
import { qzShape } from './qzShape';

const TURNS: Record<string, number> = { south: 90, west: 180, north: 270 };

/** The paint sequence, which every canvas runs, and the hooks that shape classes override. */
const painting = feature<qzShape>()({
  /** Paints the shape on any canvas. */
  paint(c: qzAbstractCanvas2D): void {
    const { pointerEvents, stroke, fillAndStroke } = c;
    let stroked = false;
    if (this.outline) {
      c.stroke = c.fillAndStroke = () => {
        stroked = true;
        stroke.call(c);
      };
    }

    let { x, y, width: w, height: h } = this.bounds!;
    x /= this.scale;
    y /= this.scale;
    w /= this.scale;
    h /= this.scale;
    if (this.isPaintBoundsInverted()) {
      const t = (w - h) / 2;
      x += t;
      y -= t;
      [w, h] = [h, w];
    }
    this.updateTransform(c, x, y, w, h);
    this.configureCanvas(c, x, y, w, h);
    this.updateSvgFilters(c ? c.state.scale : this.scale);

    const eventArea = this.paintEventArea();
    if (this.stencil) this.stencil.drawShape(c, this, x, y, w, h);
    else {
      c.setStrokeWidth(this.strokewidth);
      const points = this.getWaypoints();
      if (!points) {
        const { dx, dy } = c.state;
        this.paintVertexShape(c, x, y, w, h);
        c.state.dx = dx;
        c.state.dy = dy;
      } else if (points.length > 1) this.paintEdgeShape(c, points);
    }
    if (eventArea && c.state.transform) eventArea.setAttribute('transform', c.state.transform);

    if (this.outline) {
      if (!stroked) {
        c.rect(x, y, w, h);
        c.stroke();
      }
      c.stroke = stroke;
      c.fillAndStroke = fillAndStroke;
    }
    c.pointerEvents = pointerEvents;
  },

  /** Lets the whole box of a shape take pointer events where the shape's class or its stencils ask for it. */
  paintEventArea(): Element | null {
    const wanted = this.stencil ? this.stencilPointerEvents : this.shapePointerEvents && !this.points;
    const box = wanted ? this.createBoundingBox() : null;
    if (!box || this.dialect !== qzConstants.DIALECT_SVG) return null;
    const area = this.createTransparentSvgRectangle(box.x, box.y, box.width, box.height);
    this.node.appendChild(area);
    return area;
  },

  /** Hands the view's scale and the shape's turn and flips to the canvas. */
  updateTransform(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    c.scale(this.scale);
    c.rotate(this.getShapeRotation(), this.flipH, this.flipV, x + w / 2, y + h / 2);
  },

  /** Sets the canvas up from the fields, so that painters only build paths and paint them. */
  configureCanvas(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    const { style, fill, gradient } = this;
    c.setAlpha(this.opacity / 100);
    c.setFillAlpha(this.fillOpacity / 100);
    c.setStrokeAlpha(this.strokeOpacity / 100);
    if (this.isShadowEnabled()) c.setShadow(true, this.createDropShadow(this.getShadowStyle(), 1));
    if (this.isDashed != null) {
      c.setDashed(this.isDashed, qzUtils.getNumber(style, qzConstants.STYLE_FIX_DASH, 0) === 1);
    }
    const dashPattern = qzUtils.getValue(style, qzConstants.STYLE_DASH_PATTERN, null);
    if (dashPattern != null) c.setDashPattern(String(dashPattern));

    this.configurePointerEvents(c);
    if (fill && gradient && fill !== qzConstants.NONE && gradient !== qzConstants.NONE) {
      const box = this.getGradientBounds(c, x, y, w, h);
      c.setGradient(fill, gradient, box.x, box.y, box.width, box.height, this.gradientDirection);
    } else c.setFillColor(fill);
    const fillStyle = qzUtils.getValue(style, 'fillStyle', null);
    if (fillStyle != null) c.setFillStyle(fillStyle);
    c.setStrokeColor(this.stroke);
    c.setFontColor(this.fontColor);
  },

  /** Lets clicks through where the style asks for it. */
  configurePointerEvents(c: qzAbstractCanvas2D): void {
    if (!this.style || qzUtils.getNumber(this.style, qzConstants.STYLE_POINTER_EVENTS, 1) !== 0) return;
    const filled = this.fill && this.fill !== qzConstants.NONE && this.opacity !== 0 && this.fillOpacity !== 0;
    if (!qzShape.forceFilledPointerEvents || !filled) c.pointerEvents = false;
  },

  getGradientBounds(_c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): qzRectangle {
    return new qzRectangle(x, y, w, h);
  },

  paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    this.paintBackground(c, x, y, w, h);
    this.paintForeground(c, x, y, w, h);
  },

  paintBackground(_c: qzAbstractCanvas2D, _x: number, _y: number, _w: number, _h: number): void {},

  paintForeground(_c: qzAbstractCanvas2D, _x: number, _y: number, _w: number, _h: number): void {},

  /** Painters and markers may change the points; they are copies. */
  paintEdgeShape(_c: qzAbstractCanvas2D, _points: qzPoint[]): void {},

  /** The unscaled points of an edge as a new list of new points; null for a vertex. */
  getWaypoints(): qzPoint[] | null {
    if (!this.points) return null;
    const { scale } = this;
    const result: qzPoint[] = [];
    for (const point of this.points) if (point) result.push(new qzPoint(point.x / scale, point.y / scale));
    return result;
  },

  getRotation(): number {
    return this.rotation ?? 0;
  },

  /** The turn of the painted figure: the rotation and that of the direction. */
  getShapeRotation(): number {
    return this.getRotation() + (TURNS[this.direction!] ?? 0);
  },

  /** Whether the shape paints with width and height exchanged, since its direction then turns it. */
  isPaintBoundsInverted(): boolean {
    // A stencil fits its own figure into the box.
    return !this.stencil && (this.direction === 'north' || this.direction === 'south');
  },

  isRoundable(): boolean {
    return false;
  },

  /** Connection points that depend on style or size; null where the class's fixed list applies. */
  getConstraints(_style: any, _w: number, _h: number): qzConnectionConstraint[] | null {
    return null;
  },
});
type Painting = typeof painting;
declare module './qzShape' {
  interface qzShape extends Painting {}
}
extend(qzShape, painting);

qzShape.forceFilledPointerEvents = false;

defaults(qzShape, {
  constraints: null,
  state: null,
  style: null,
  scale: 1,
  bounds: null,
  points: null,
  boundingBox: null,
  dialect: qzConstants.DIALECT_SVG,
  cursor: '',
  visible: true,
  shown: true,
  hasFilter: false,
  lastOldChild: null,
  outline: false,
  pointerEvents: true,
  svgPointerEvents: 'all',
  svgStrokeTolerance: 8,
  shapePointerEvents: false,
  stencilPointerEvents: false,
  useSvgBoundingBox: false,
  overhang: 0,
  minSvgStrokeWidth: 1,
  antiAlias: true,
  oldGradients: null,
  oldFillPatterns: null,
  indicator: null,
  indicatorShape: null,
  indicatorColor: null,
});
