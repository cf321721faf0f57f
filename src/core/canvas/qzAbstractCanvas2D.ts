import { qzConstants } from '../util/qzConstants';
import { qzUrlConverter } from '../util/qzUrlConverter';
import { qzUtils } from '../util/qzUtils';
import { type CanvasState, createCanvasState } from './CanvasState';

/** A switch as callers pass it: styles and stencils hold 0 and 1. */
export type Flag = boolean | number | null | undefined;

/**
 * "none" and a missing colour both mean that nothing is painted. A colour that is written without its "#" arrives as a
 * number, since styles read it as one.
 */
const colorOrNull = (value: string | null | undefined): string | null =>
  value == null || value === qzConstants.NONE ? null : String(value);

/**
 * The drawing interface through which everything in a diagram is painted. It keeps the drawing state and
 * builds paths; subclasses turn paths, figures, images and labels into their output.
 *
 * Callers pass coordinates of the shape being painted. A point reaches the output at
 * ((x + dx) × scale, (y + dy) × scale). A figure is drawn by `begin` and path operations, or by one of `rect`,
 * `roundrect` and `ellipse`, followed by one of `fill`, `stroke` and `fillAndStroke`.
 */
export class qzAbstractCanvas2D {
  state: CanvasState = createCanvasState();
  /** Saved states, the last one saved at the end. */
  states: CanvasState[] = [];

  /** The path under construction: letters and numbers, each an item of its own. Null before the first `begin`. */
  path: (string | number)[] | null = null;
  /** The last point of the path, in the caller's units. */
  lastX = 0;
  lastY = 0;

  moveOp = 'M';
  lineOp = 'L';
  quadOp = 'Q';
  curveOp = 'C';
  closeOp = 'Z';

  /** What is painted takes pointer events. */
  pointerEvents = false;
  private urlConverter: qzUrlConverter | null = null;
  /** Draws in place of the canvas while a shape is painted as if by hand. */
  handJiggle: any = null;

  /** Makes the addresses of images absolute. Made at the first use, since most canvases draw no image. */
  get converter(): qzUrlConverter {
    this.urlConverter ??= this.createUrlConverter();
    return this.urlConverter;
  }

  set converter(converter: qzUrlConverter) {
    this.urlConverter = converter;
  }

  createUrlConverter(): qzUrlConverter {
    return new qzUrlConverter();
  }

  /** The address from which an image is loaded. */
  rewriteImageSource(src: string): string {
    return this.converter.convert(src);
  }

  /** Rounds a number for the output. */
  format(value: number): number {
    return Number(value);
  }

  save(): void {
    this.states.push({ ...this.state });
  }

  /** Without a matching `save` the state stays as it is. */
  restore(): void {
    this.state = this.states.pop() ?? this.state;
  }

  translate(dx: number, dy: number): void {
    this.state.dx += Number(dx);
    this.state.dy += Number(dy);
  }

  scale(value: number): void {
    this.state.scale *= value;
  }

  /** Turns by degrees and mirrors about a centre. For canvases that can rotate. */
  rotate(_theta: number, _flipH: boolean, _flipV: boolean, _cx: number, _cy: number): void {}

  setAlpha(value: number): void {
    this.state.alpha = Number(value);
  }

  setFillAlpha(value: number): void {
    this.state.fillAlpha = Number(value);
  }

  setStrokeAlpha(value: number): void {
    this.state.strokeAlpha = Number(value);
  }

  setFillColor(value?: string | null): void {
    this.state.fillColor = colorOrNull(value);
    this.state.gradientColor = null;
  }

  /** The box is the extent of the gradient, for canvases that don't stretch it over the figure themselves. */
  setGradient(
    color1: string | null,
    color2: string | null,
    _x: number,
    _y: number,
    _w: number,
    _h: number,
    direction?: string | null,
    alpha1?: number | null,
    alpha2?: number | null,
  ): void {
    alpha1 ??= 1;
    alpha2 ??= 1;
    const { state } = this;
    state.fillColor = colorOrNull(color1);
    state.gradientColor = colorOrNull(color2);
    state.gradientDirection = direction ?? null;
    state.gradientFillAlpha = alpha1 ?? 1;
    state.gradientAlpha = alpha2 ?? 1;
  }

  setFillStyle(value?: string | null): void {
    this.state.fillStyle = colorOrNull(value);
  }

  setStrokeColor(value?: string | null): void {
    this.state.strokeColor = colorOrNull(value);
  }

  setStrokeWidth(value: number): void {
    this.state.strokeWidth = Number(value);
  }

  setDashed(value: boolean, fixDash: boolean = false): void {
    this.state.dashed = value;
    this.state.fixDash = fixDash;
  }

  setDashPattern(value: string): void {
    this.state.dashPattern = value;
  }

  setLineCap(value: string | null): void {
    this.state.lineCap = value;
  }

  setLineJoin(value: string | null): void {
    this.state.lineJoin = value;
  }

  setMiterLimit(value: number | null): void {
    this.state.miterLimit = value;
  }

  setFontColor(value: string | null): void {
    this.state.fontColor = value;
  }

  /** The colour behind the next labels. */
  setFontBackgroundColor(value?: string | null): void {
    this.state.fontBackgroundColor = colorOrNull(value);
  }

  /** The colour of the line around the next labels. */
  setFontBorderColor(value?: string | null): void {
    this.state.fontBorderColor = colorOrNull(value);
  }

  setFontSize(value: number): void {
    this.state.fontSize = Number(value);
  }

  setFontFamily(value: string): void {
    this.state.fontFamily = value;
  }

  setFontStyle(value?: number | null): void {
    this.state.fontStyle = Number(value ?? 0);
  }

  setShadow(enabled: boolean, style?: string | null): void {
    this.state.shadow = enabled;
    this.state.shadowStyle = style ?? null;
  }

  setShadowColor(value: string | null): void {
    this.state.shadowColor = value;
  }

  setShadowAlpha(value: number): void {
    this.state.shadowAlpha = Number(value);
  }

  setShadowOffset(dx: number, dy: number): void {
    this.state.shadowDx = dx;
    this.state.shadowDy = dy;
  }

  begin(): void {
    this.path = [];
  }

  moveTo(x: number, y: number): void {
    this.addOp(this.moveOp, x, y);
  }

  lineTo(x: number, y: number): void {
    this.addOp(this.lineOp, x, y);
  }

  quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.addOp(this.quadOp, x1, y1, x2, y2);
  }

  curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.addOp(this.curveOp, x1, y1, x2, y2, x3, y3);
  }

  /** An elliptical arc as in SVG paths, from the last point to (x, y). */
  arcTo(
    rx: number,
    ry: number,
    angle: number,
    largeArcFlag: boolean | number,
    sweepFlag: boolean | number,
    x: number,
    y: number,
  ): void {
    const curves = qzUtils.arcToCurves(this.lastX, this.lastY, rx, ry, angle, largeArcFlag, sweepFlag, x, y) ?? [];
    for (let i = 0; i + 5 < curves.length; i += 6) {
      this.curveTo(curves[i], curves[i + 1], curves[i + 2], curves[i + 3], curves[i + 4], curves[i + 5]);
    }
    this.lastX = x;
    this.lastY = y;
  }

  close(): void {
    this.addOp(this.closeOp);
  }

  end(): void {}

  /** Adds a letter and its points to the path. */
  addOp(op: string, ...points: number[]): void {
    const { path, state } = this;
    if (!path) return;
    path.push(op);
    for (let i = 0; i + 1 < points.length; i += 2) {
      this.lastX = points[i];
      this.lastY = points[i + 1];
      path.push(this.format((this.lastX + state.dx) * state.scale), this.format((this.lastY + state.dy) * state.scale));
    }
  }

  rect(_x: number, _y: number, _w: number, _h: number): void {}

  /** A rectangle whose corners take dx horizontally and dy vertically, at most half a side, as an open path. */
  roundrect(x: number, y: number, w: number, h: number, dx: number, dy: number): void {
    const rx = Math.min(dx, w / 2);
    const ry = Math.min(dy, h / 2);
    this.begin();
    this.moveTo(x + rx, y);
    this.lineTo(x + w - rx, y);
    this.quadTo(x + w, y, x + w, y + ry);
    this.lineTo(x + w, y + h - ry);
    this.quadTo(x + w, y + h, x + w - rx, y + h);
    this.lineTo(x + rx, y + h);
    this.quadTo(x, y + h, x, y + h - ry);
    this.lineTo(x, y + ry);
    this.quadTo(x, y, x + rx, y);
  }

  ellipse(_x: number, _y: number, _w: number, _h: number): void {}

  fill(): void {}

  stroke(): void {}

  fillAndStroke(): void {}

  /**
   * Draws an image at once.
   * @param aspect keep the proportions of the image
   * @param clipPath a CSS clip path that crops the image; the part that is left fills the box
   */
  image(
    _x: number,
    _y: number,
    _w: number,
    _h: number,
    _src: string,
    _aspect?: Flag,
    _flipH?: Flag,
    _flipV?: Flag,
    _clipPath?: string | null,
  ): void {}

  /**
   * Draws a label at once. The point (x, y) is the left, centre or right of the label's box by `align`, and its
   * top, middle or bottom by `valign`.
   * @param format "html" for markup or an element, otherwise plain text
   * @param overflow "fill", "width" or "block"; with any other value the label is as large as its text
   * @param clip hide what doesn't fit into the box
   * @param rotation degrees about (x, y)
   * @param dir "ltr", "rtl" or a vertical direction such as "vertical-lr"
   */
  text(
    _x: number,
    _y: number,
    _w: number,
    _h: number,
    _str: string | Node | null,
    _align?: string | null,
    _valign?: string | null,
    _wrap?: Flag,
    _format?: string | null,
    _overflow?: string | number | null,
    _clip?: Flag,
    _rotation?: number | null,
    _dir?: string | null,
  ): void {}

  /** Makes what is painted next a link to an address, until called with null. */
  setLink(_link: string | null, _target?: string | null): void {}

  /** Gives what is painted next a tooltip, until called with null. */
  setTitle(_title: string | null): void {}
}
