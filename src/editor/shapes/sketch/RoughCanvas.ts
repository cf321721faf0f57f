import type { RoughCanvas as Renderer } from 'roughjs/bin/canvas';
import type { Drawable, Options } from 'roughjs/bin/core';
import { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import type { qzShape } from '../../../core/shape/qzShape';
import { qzUtils } from '../../../core/util/qzUtils';
import { getDrawable } from './createRoughCanvas';
import { getSketchOptions } from './sketchOptions';

const operations = [
  'begin',
  'end',
  'rect',
  'roundrect',
  'ellipse',
  'moveTo',
  'lineTo',
  'quadTo',
  'curveTo',
  'arcTo',
  'close',
  'fill',
  'stroke',
  'fillAndStroke',
] as const;

/**
 * Circles below this size, and figures of pieces that are shorter, swerve less, as short lines do in the library: they
 * would become scribble.
 */
const smallSize = 30;
const calm = (options: Options, size: number): Options => ({
  ...options,
  roughness: options.roughness! * Math.min(1, size / smallSize),
});

type Operation = (...args: any[]) => void;

/**
 * Stands in for the figures of a canvas while a shape is painted: it collects what the shape draws and has it drawn by
 * hand. Labels and images are drawn as ever.
 */
export class RoughCanvas {
  /** The figure as an SVG path, in the units of the shape; null before a figure begins. */
  path: (string | number)[] | null = null;
  lastX = 0;
  lastY = 0;
  /** The lines and curves of the path, and the way along them and their control points. */
  private pieces = 0;
  private length = 0;
  /** A rectangle or an ellipse that waits for how it is painted. */
  nextShape: ((options: Options) => Drawable) | null = null;
  /** The canvas draws exactly. */
  passThrough = false;
  private readonly original = {} as Record<(typeof operations)[number], Operation>;

  constructor(
    readonly canvas: qzAbstractCanvas2D,
    readonly rc: Renderer,
    readonly shape: qzShape,
  ) {
    // Round joins leave no spikes where lines meet.
    canvas.setLineJoin('round');
    canvas.setLineCap('round');
    for (const name of operations) {
      const exact: Operation = canvas[name];
      const sketched: Operation = this[name];
      this.original[name] = exact;
      canvas[name] = (...args: unknown[]) =>
        this.passThrough ? exact.apply(canvas, args) : sketched.apply(this, args);
    }
  }

  /** Gives the canvas its own operations back. */
  destroy(): void {
    Object.assign(this.canvas, this.original);
  }

  getStyle(isStroked: boolean, isFilled: boolean): Options {
    return getSketchOptions(this.shape, this.canvas.state, this.rc.getDefaultOptions(), isStroked, isFilled);
  }

  addOp(op: string, ...points: number[]): void {
    if (!this.path) return;
    this.path.push(op);
    const isPiece = op !== this.canvas.moveOp && points.length > 0;
    if (isPiece) this.pieces++;
    for (let i = 0; i + 1 < points.length; i += 2) {
      if (isPiece) this.length += Math.hypot(points[i] - this.lastX, points[i + 1] - this.lastY);
      this.lastX = points[i];
      this.lastY = points[i + 1];
      this.path.push(this.canvas.format(this.lastX), this.canvas.format(this.lastY));
    }
  }

  begin(): void {
    this.path = [];
    this.pieces = this.length = 0;
    this.nextShape = null;
  }

  end(): void {}

  moveTo(x: number, y: number): void {
    this.addOp(this.canvas.moveOp, x, y);
  }

  lineTo(x: number, y: number): void {
    this.addOp(this.canvas.lineOp, x, y);
  }

  quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.addOp(this.canvas.quadOp, x1, y1, x2, y2);
  }

  curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.addOp(this.canvas.curveOp, x1, y1, x2, y2, x3, y3);
  }

  close(): void {
    this.addOp(this.canvas.closeOp);
  }

  arcTo(rx: number, ry: number, angle: number, largeArc: number, sweep: number, x: number, y: number): void {
    const curves = qzUtils.arcToCurves(this.lastX, this.lastY, rx, ry, angle, largeArc, sweep, x, y) ?? [];
    for (let i = 0; i + 5 < curves.length; i += 6) {
      this.curveTo(curves[i], curves[i + 1], curves[i + 2], curves[i + 3], curves[i + 4], curves[i + 5]);
    }
    this.lastX = x;
    this.lastY = y;
  }

  roundrect(x: number, y: number, w: number, h: number, dx: number, dy: number): void {
    // The canvas may draw an element of its own, but this needs the path.
    qzAbstractCanvas2D.prototype.roundrect.call(this as unknown as qzAbstractCanvas2D, x, y, w, h, dx, dy);
  }

  rect(x: number, y: number, w: number, h: number): void {
    this.path = null;
    this.nextShape = options => getDrawable('rectangle', [x, y, w, h], options);
  }

  ellipse(x: number, y: number, w: number, h: number): void {
    this.path = null;
    this.nextShape = options => getDrawable('ellipse', [x + w / 2, y + h / 2, w, h], calm(options, Math.min(w, h)));
  }

  fill(): void {
    this.drawPath(this.getStyle(false, true));
  }

  stroke(): void {
    this.drawPath(this.getStyle(true, false));
  }

  fillAndStroke(): void {
    this.drawPath(this.getStyle(true, true));
  }

  /** Draws the figure that was collected. As on every canvas, a figure is painted once. */
  drawPath(options: Options): void {
    const { path, nextShape, rc } = this;
    this.path = null;
    this.nextShape = null;
    this.passThrough = true;
    try {
      if (path?.length) rc.path(path.join(' '), calm(options, this.length / Math.max(1, this.pieces)));
      else if (nextShape) rc.draw(nextShape(options));
    } catch {
      // A figure that the library cannot read is missing; the others are drawn.
    } finally {
      this.passThrough = false;
    }
  }
}
