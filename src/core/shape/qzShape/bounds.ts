import { extend, feature } from '../../compose';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { qzShape } from './qzShape';

const isUsable = (bounds: qzRectangle): boolean =>
  Number.isFinite(bounds.x) &&
  Number.isFinite(bounds.y) &&
  Number.isFinite(bounds.width) &&
  Number.isFinite(bounds.height);

/** Where the shape is, what it covers and which part of it a label may use. */
const bounds = feature<qzShape>()({
  /** Whether the shape can be painted. */
  checkBounds(): boolean {
    return this.scale > 0 && Number.isFinite(this.scale) && this.bounds != null && isUsable(this.bounds);
  },

  /** The rectangle around the points of an edge shape. */
  getBoundsOfPoints(): qzRectangle | null {
    const { points, scale } = this;
    if (!points?.[0]) return null;
    const bounds = new qzRectangle(Number(points[0].x), Number(points[0].y), scale, scale);
    for (const point of points) if (point) bounds.add({ x: +point.x, y: +point.y, width: scale, height: scale });
    return bounds;
  },

  /** Gives an edge shape that rectangle. */
  updateBoundsFromPoints(): void {
    this.bounds = this.getBoundsOfPoints() ?? this.bounds;
  },

  /** The box in which the shape paints itself, in screen coordinates and before any turn. */
  createBoundingBox(): qzRectangle | null {
    if (!this.bounds) return null;
    const box = qzRectangle.fromRectangle(this.bounds);
    const lying = this.stencil && (this.direction === 'north' || this.direction === 'south');
    if (lying || this.isPaintBoundsInverted()) box.rotate90();
    return box;
  },

  getShapeBoundingBox(): qzRectangle | null {
    let box = this.createBoundingBox();
    if (!box) return null;
    const rotation = this.getShapeRotation();
    if (rotation % 360 !== 0) box = qzUtils.getBoundingBox(box, rotation) ?? box;
    this.augmentBoundingBox(box);
    return box;
  },

  /** The extent of the painted elements; null while the page does not lay them out. */
  getSvgBoundingBox(): qzRectangle | null {
    const node = this.node as unknown as Partial<SVGGElement> | null;
    if (!node?.ownerSVGElement || !node.getBBox) return null;
    const { x, y, width, height } = node.getBBox();
    if (width === 0 && height === 0) return null;
    const box = new qzRectangle(x, y, width, height);
    this.augmentBoundingBox(box);
    return box;
  },

  /** Adds what the stroke and the shadow cover. */
  augmentBoundingBox(box: qzRectangle): void {
    if (this.isShadow) {
      const { dx, dy, blur } = this.getShadowStyle();
      if (dx < 0) {
        box.x += dx;
        box.width -= dx;
      }
      if (dy < 0) {
        box.y += dy;
        box.height -= dy;
      }
      box.grow(Math.max(blur, 0) * this.scale * 2);
      box.width += Math.ceil(Math.max(dx, 0) * this.scale);
      box.height += Math.ceil(Math.max(dy, 0) * this.scale);
    }
    if (this.stroke != null) box.grow((0.5 + this.overhang) * this.strokewidth * this.scale);
  },

  updateBoundingBox(): void {
    this.boundingBox = (this.useSvgBoundingBox ? this.getSvgBoundingBox() : null) ?? this.getShapeBoundingBox();
  },

  /**
   * Whether the shape is shown and overlaps the rectangle; either may be empty. With `ignoreNode` a hidden shape
   * counts too.
   */
  intersectsRectangle(rect: qzRectangle | null, ignoreNode?: boolean): boolean {
    if (!rect || !this.bounds) return false;
    const style = this.node?.style;
    const shown = style != null && style.display !== 'none' && style.visibility !== 'hidden';
    return (ignoreNode || shown) && qzUtils.intersects(this.bounds, rect, true);
  },

  /** Space that a label must leave free: left, top, right and bottom in the fields of a rectangle. */
  getLabelMargins(_rect: qzRectangle): qzRectangle | null {
    return null;
  },

  /** The part of the box in which a centred label lies. */
  getLabelBounds(rect: qzRectangle): qzRectangle {
    const lying = this.direction === 'north' || this.direction === 'south';
    const verticalText = this.state?.text?.isPaintBoundsInverted() ?? false;
    const frame = qzRectangle.fromRectangle(rect);
    if (lying !== verticalText) frame.rotate90();
    const margins = this.getLabelMargins(frame);
    if (!margins) return rect;

    // The sides in clockwise order, first as the figure has them, then as its turn moves them on the screen.
    let sides = [margins.y, margins.width, margins.height, margins.x];
    if (this.flipH) sides = [sides[0], sides[3], sides[2], sides[1]];
    if (this.flipV) sides = [sides[2], sides[1], sides[0], sides[3]];
    let quarters = { east: 0, south: 1, west: 2, north: 3 }[this.direction ?? 'east'] ?? 0;
    // Vertical text reads upwards: its frame is turned back by a quarter.
    if (verticalText) quarters += 1;
    const [top, right, bottom, left] = sides.map((_, side) => sides[(side - quarters + 4) % 4]);
    return new qzRectangle(rect.x + left, rect.y + top, rect.width - left - right, rect.height - top - bottom);
  },
});
type Bounds = typeof bounds;
declare module './qzShape' {
  interface qzShape extends Bounds {}
}
extend(qzShape, bounds);
