import type { qzAbstractCanvas2D } from '../canvas/qzAbstractCanvas2D';
import { defaults } from '../compose';
import { qzConstants } from '../util/qzConstants';
import { qzRectangle } from '../util/qzRectangle';
import { qzUtils } from '../util/qzUtils';
import { readNumber } from '../util/readNumber';
import type { qzCellState } from '../view/qzCellState';
import { qzRectangleShape } from './qzRectangleShape';
import { qzShape } from './qzShape';

/** A point of an outline; `corner` marks the control point of a rounded corner. */
interface Step {
  x: number;
  y: number;
  corner?: boolean;
}

const trace = (c: qzAbstractCanvas2D, steps: Step[]): void => {
  c.begin();
  c.moveTo(steps[0].x, steps[0].y);
  for (let i = 1; i < steps.length; i++) {
    const { x, y, corner } = steps[i];
    if (corner) c.quadTo(x, y, steps[++i].x, steps[i].y);
    else c.lineTo(x, y);
  }
};

/** Turns the outline of a lane with its title on top into that of one with its title on the left. */
const mirror = (steps: Step[]): Step[] => steps.map(({ x, y, corner }) => ({ x: y, y: x, corner }));

/**
 * A container with a title bar along its top or, with "horizontal" off, along its left side. Title and body are two
 * paths, since each has its own fill, stroke and pointer events.
 */
export class qzSwimlane extends qzShape {
  /** Width and height of the picture in the title's corner. */
  imageSize!: number;
  /** The colour of the body. */
  laneFill!: string;

  override apply(state: qzCellState): void {
    super.apply(state);
    this.laneFill = qzUtils.getValue(this.style, qzConstants.STYLE_SWIMLANE_FILLCOLOR, qzConstants.NONE);
  }

  override isRoundable(): boolean {
    return true;
  }

  getTitleSize(): number {
    return Math.max(0, readNumber(this.style, qzConstants.STYLE_STARTSIZE, qzConstants.DEFAULT_STARTSIZE));
  }

  /** What the title takes of the shape. */
  getTitleDepth(depth: number): number {
    return Math.min(this.getTitleSize(), depth);
  }

  isHorizontal(): boolean {
    return this.isStyleOn(qzConstants.STYLE_HORIZONTAL);
  }

  /** Whether a style key that is on by default is not switched off. */
  private isStyleOn(key: string): boolean {
    return qzUtils.getNumber(this.style, key, 1) === 1;
  }

  /** The label stands in the title. */
  override getLabelMargins(rect: qzRectangle): qzRectangle {
    const start = this.getTitleSize() * this.scale;
    return this.isHorizontal()
      ? new qzRectangle(0, 0, 0, Math.max(0, rect.height - start))
      : new qzRectangle(0, 0, Math.max(0, rect.width - start), 0);
  }

  /** Lanes whose title and body have no outline of their own stay clickable. */
  override configurePointerEvents(c: qzAbstractCanvas2D): void {
    const { STYLE_POINTER_EVENTS, STYLE_SWIMLANE_HEAD, STYLE_SWIMLANE_BODY } = qzConstants;
    const keys = [STYLE_POINTER_EVENTS, STYLE_SWIMLANE_HEAD, STYLE_SWIMLANE_BODY];
    if (keys.some(key => this.isStyleOn(key))) super.configurePointerEvents(c);
  }

  /** The corner radius, which follows the size of the title. */
  getSwimlaneArcSize(w: number, h: number, start: number): number {
    if (qzUtils.getNumber(this.style, qzConstants.STYLE_ABSOLUTE_ARCSIZE, 0) === 1) return this.getArcSize(w, h);
    const percent = qzConstants.RECTANGLE_ROUNDING_FACTOR * 100;
    return (start * readNumber(this.style, qzConstants.STYLE_ARCSIZE, percent) * 3) / 100;
  }

  /** Leaves the origin of the canvas at the corner of the box; subclasses continue from there. */
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.outline) return;
    const horizontal = this.isHorizontal();
    const depth = horizontal ? h : w;
    const start = this.getTitleDepth(depth);
    let r = 0;
    c.translate(x, y);
    if (this.isRounded) {
      r = Math.min(depth - start, start, this.getSwimlaneArcSize(w, h, start));
      this.paintRoundedSwimlane(c, x, y, w, h, start, r);
    } else this.paintSwimlane(c, x, y, w, h, start);

    const separator = qzUtils.getValue(this.style, qzConstants.STYLE_SEPARATORCOLOR, qzConstants.NONE);
    this.paintSeparator(c, x, y, w, h, start, separator);

    if (this.image) {
      const box = this.getImageBounds(x, y, w, h);
      const clipPath = qzUtils.getValue(this.style, qzConstants.STYLE_CLIP_PATH, null);
      c.image(box.x - x, box.y - y, box.width, box.height, this.image, false, false, false, clipPath);
    }
    if (this.glass) {
      c.setShadow(false);
      this.paintGlassEffect(c, 0, 0, horizontal ? w : start, horizontal ? start : h, r);
    }
  }

  paintSwimlane(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number, start: number): void {
    const horizontal = this.isHorizontal();
    const [width, depth] = horizontal ? [w, h] : [h, w];
    const rim = (end: number): Step[] => [
      { x: 0, y: start },
      { x: 0, y: end },
      { x: width, y: end },
      { x: width, y: start },
    ];
    const turn = (steps: Step[]) => (horizontal ? steps : mirror(steps));
    this.paintParts(c, x, y, w, h, start, turn(rim(0)), start < depth ? turn(rim(depth)) : null);
  }

  paintRoundedSwimlane(
    c: qzAbstractCanvas2D,
    x: number,
    y: number,
    w: number,
    h: number,
    start: number,
    r: number,
  ): void {
    const horizontal = this.isHorizontal();
    const [width, depth] = horizontal ? [w, h] : [h, w];
    const side = Math.min(width / 2, r);
    const title: Step[] = [
      { x: width, y: start },
      { x: width, y: r },
      { x: width, y: 0, corner: true },
      { x: width - side, y: 0 },
      { x: side, y: 0 },
      { x: 0, y: 0, corner: true },
      { x: 0, y: r },
      { x: 0, y: start },
    ];
    const body: Step[] = [
      { x: 0, y: start },
      { x: 0, y: depth - r },
      { x: 0, y: depth, corner: true },
      { x: side, y: depth },
      { x: width - side, y: depth },
      { x: width, y: depth, corner: true },
      { x: width, y: depth - r },
      { x: width, y: start },
    ];
    const turn = (steps: Step[]) => (horizontal ? steps : mirror(steps).reverse());
    this.paintParts(c, x, y, w, h, start, turn(title), start < depth ? turn(body) : null);
  }

  /** Paints the title, the body if any of it is left, and the line between them. */
  private paintParts(
    c: qzAbstractCanvas2D,
    x: number,
    y: number,
    w: number,
    h: number,
    start: number,
    title: Step[],
    body: Step[] | null,
  ): void {
    trace(c, title);
    if (this.isStyleOn(qzConstants.STYLE_SWIMLANE_HEAD)) c.fillAndStroke();
    else c.fill();

    const noFill = this.laneFill === qzConstants.NONE;
    if (body) {
      // Where nothing is painted, clicks reach what lies behind the lane.
      if (noFill || !this.isStyleOn(qzConstants.STYLE_POINTER_EVENTS)) c.pointerEvents = false;
      if (!noFill) c.setFillColor(this.laneFill);
      trace(c, body);
      if (this.isStyleOn(qzConstants.STYLE_SWIMLANE_BODY)) {
        if (noFill) c.stroke();
        else c.fillAndStroke();
      } else if (!noFill) c.fill();
    }
    if (this.isStyleOn(qzConstants.STYLE_SWIMLANE_LINE)) this.paintDivider(c, x, y, w, h, start, noFill);
  }

  /** The line between title and body. */
  paintDivider(
    c: qzAbstractCanvas2D,
    _x: number,
    _y: number,
    w: number,
    h: number,
    start: number,
    noFill: boolean,
  ): void {
    // Without a title there is nothing to divide; without a body the line closes the title.
    if (start <= 0) return;
    if (!noFill) c.setShadow(false);
    c.begin();
    if (this.isHorizontal()) {
      c.moveTo(0, start);
      c.lineTo(w, start);
    } else {
      c.moveTo(start, 0);
      c.lineTo(start, h);
    }
    c.stroke();
  }

  /** A line of another colour along the side that this lane shares with the next one. */
  paintSeparator(
    c: qzAbstractCanvas2D,
    _x: number,
    _y: number,
    w: number,
    h: number,
    start: number,
    color: string | null,
  ): void {
    if (!color || color === qzConstants.NONE) return;
    c.save();
    c.setStrokeColor(color);
    c.begin();
    c.moveTo(...((this.isHorizontal() ? [w, start] : [start, h]) as [number, number]));
    c.lineTo(w, h);
    c.stroke();
    c.restore();
  }

  getImageBounds(x: number, y: number, w: number, _h: number): qzRectangle {
    return new qzRectangle(this.isHorizontal() ? x + w - this.imageSize : x, y, this.imageSize, this.imageSize);
  }
}

defaults(qzSwimlane, {
  imageSize: 16,
  laneFill: qzConstants.NONE,
  constraints: qzRectangleShape.prototype.constraints,
});
