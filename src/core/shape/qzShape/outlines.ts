import type { qzAbstractCanvas2D } from '../../canvas/qzAbstractCanvas2D';
import { extend, feature } from '../../compose';
import { qzConstants } from '../../util/qzConstants';
import type { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { readNumber } from '../../util/readNumber';
import { qzShape } from './qzShape';

/** What many painters share: polylines with rounded corners, corner sizes and the glass highlight. */
const outlines = feature<qzShape>()({
  /** The corner radius of a rounded box of that size. */
  getArcSize(w: number, h: number): number {
    if (qzUtils.getNumber(this.style, qzConstants.STYLE_ABSOLUTE_ARCSIZE, 0) === 1) {
      const size = readNumber(this.style, qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE);
      return Math.min(w / 2, h / 2, size / 2);
    }
    const percent = qzConstants.RECTANGLE_ROUNDING_FACTOR * 100;
    return Math.min(w, h) * (readNumber(this.style, qzConstants.STYLE_ARCSIZE, percent) / 100);
  },

  /** The corner radius of shapes made of lines. */
  getLineArcSize(): number {
    return readNumber(this.style, qzConstants.STYLE_ARCSIZE, qzConstants.LINE_ARCSIZE) / 2;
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
    if (!points?.length) return;
    const corners = points.map((point, i) => ({ x: point.x, y: point.y, sharp: exclude?.includes(i) ?? false }));
    // A point that repeats the one before it has no sides whose corner could be rounded.
    const line = rounded
      ? corners.filter(({ x, y }, i) => i === 0 || x !== corners[i - 1].x || y !== corners[i - 1].y)
      : corners;
    const last = line.length - 1;
    if (rounded && close && last > 0 && line[0].x === line[last].x && line[0].y === line[last].y) line.pop();

    for (let i = 0; i < line.length; i++) {
      const { x, y, sharp } = line[i];
      const previous = line[i - 1] ?? (close ? line[line.length - 1] : null);
      const next = line[i + 1] ?? (close ? line[0] : null);
      const start = i === 0 && initialMove;
      if (!rounded || sharp || arcSize <= 0 || !previous || !next || line.length < 3) {
        if (start) c.moveTo(x, y);
        else c.lineTo(x, y);
        continue;
      }
      // A side is shared by the corners at both of its ends.
      const before = Math.hypot(previous.x - x, previous.y - y);
      const after = Math.hypot(next.x - x, next.y - y);
      const r = Math.min(arcSize, before / 2, after / 2);
      const from = { x: x + ((previous.x - x) * r) / before, y: y + ((previous.y - y) * r) / before };
      if (start) c.moveTo(from.x, from.y);
      else c.lineTo(from.x, from.y);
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
    c.quadTo(x + w / 2, bottom + Math.min(w, h) * 0.3, left, bottom);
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
