import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { qzShape } from './qzShape';

/** What many painters share: polylines with rounded corners, corner sizes and the glass highlight. */
const outlines = feature<qzShape>()({
  /** The corner radius of a rounded box of that size. */
  getArcSize(w: number, h: number): number {
    if (qzUtils.getNumber(this.style, qzConstants.STYLE_ABSOLUTE_ARCSIZE, 0) === 1) {
      const size = qzUtils.getNumber(this.style, qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE);
      return Math.min(w / 2, h / 2, size / 2);
    }
    const percent = qzConstants.RECTANGLE_ROUNDING_FACTOR * 100;
    return Math.min(w, h) * (qzUtils.getNumber(this.style, qzConstants.STYLE_ARCSIZE, percent) / 100);
  },

  /**
   * Adds a polyline to the current path.
   *
   * With `rounded`, corners get the radius `arcSize`, less where their sides are short; the points whose indices
   * stand in `exclude` stay sharp. `initialMove` false continues the path from where it is.
   */
  addPoints(
    c: qzAbstractCanvas2D,
    points: qzPoint[] | null,
    rounded?: boolean | null,
    arcSize: number = 0,
    close: boolean = false,
    exclude?: number[] | null,
    initialMove: boolean = true,
  ): void {
    const count = points?.length ?? 0;
    if (!points || count === 0) return;
    const isCorner = (i: number) =>
      rounded && arcSize > 0 && !exclude?.includes(i) && (close || (i > 0 && i < count - 1));

    /** The nearest point in that direction that lies elsewhere. */
    const neighbour = (i: number, step: number): qzPoint | null => {
      for (let n = 1; n < count; n++) {
        const at = i + step * n;
        if (!close && (at < 0 || at >= count)) return null;
        const point = points[(at + count) % count];
        if (point.x !== points[i].x || point.y !== points[i].y) return point;
      }
      return null;
    };

    const lineTo = (x: number, y: number, start: boolean) => {
      if (start && initialMove) c.moveTo(x, y);
      else c.lineTo(x, y);
    };

    for (let i = 0; i < count; i++) {
      const { x, y } = points[i];
      const previous = isCorner(i) ? neighbour(i, -1) : null;
      const next = previous && neighbour(i, 1);
      if (!previous || !next) {
        lineTo(x, y, i === 0);
        continue;
      }
      // A side is shared by the corners at both of its ends.
      const before = Math.hypot(previous.x - x, previous.y - y);
      const after = Math.hypot(next.x - x, next.y - y);
      const r = Math.min(arcSize, before / 2, after / 2);
      lineTo(x + ((previous.x - x) * r) / before, y + ((previous.y - y) * r) / before, i === 0);
      c.quadTo(x, y, x + ((next.x - x) * r) / after, y + ((next.y - y) * r) / after);
    }
    if (close) c.close();
  },

  /** A light that falls on the upper part of the box, which may have rounded corners. */
  paintGlassEffect(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number, arc: number): void {
    const inset = Math.ceil(this.strokewidth / 2);
    const [left, top, right, bottom] = [x + inset, y + inset, x + w - inset, y + h * 0.4];
    const r = Math.max(0, Math.min(arc - inset, w / 2 - inset, bottom - top));
    if (right <= left || bottom <= top) return;
    c.save();
    c.setGradient('#ffffff', '#ffffff', x, y, w, h * 0.6, qzConstants.DIRECTION_SOUTH, 0.9, 0.1);
    c.begin();
    c.moveTo(left, top + r);
    if (r > 0) c.quadTo(left, top, left + r, top);
    c.lineTo(right - r, top);
    if (r > 0) c.quadTo(right, top, right, top + r);
    c.lineTo(right, bottom);
    c.quadTo(x + w / 2, y + h * 0.7, left, bottom);
    c.close();
    c.fill();
    c.restore();
  },
});
type Outlines = typeof outlines;
declare module './qzShape' {
  interface qzShape extends Outlines {}
}
extend(qzShape, outlines);
