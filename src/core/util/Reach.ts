import { qzRectangle } from './qzRectangle';

/** So many are remembered. Lines have one for each direction in which their ends may point. */
const MOST = 16;
/** Those found last: thousands of shapes have the same ones. */
const known: Reach[] = [];

/** Without what calculations with fractions have added. */
const toLength = (value: number): number => Math.round(value * 1e6) / 1e6;

/** How far a box reaches out of the rectangle of its cell, on each side. */
export class Reach {
  constructor(
    private readonly left: number,
    private readonly top: number,
    private readonly right: number,
    private readonly bottom: number,
  ) {}

  /** The way from a rectangle to a box, or null where rounding would give a slightly different box. */
  static between(rectangle: qzRectangle, box: qzRectangle): Reach | null {
    const leadsThere = (reach: Reach): boolean => reach.getBox(rectangle).equals(box);
    const found = known.find(leadsThere);
    if (found) return found;
    const { x, y, width, height } = rectangle;
    const right = box.x + box.width - x - width;
    const bottom = box.y + box.height - y - height;
    const reach = new Reach(toLength(x - box.x), toLength(y - box.y), toLength(right), toLength(bottom));
    if (!leadsThere(reach)) return null;
    known.unshift(reach);
    if (known.length > MOST) known.pop();
    return reach;
  }

  /** Calculated like the boxes of shapes, or of lines with heads: each step rounds. */
  getBox(rectangle: qzRectangle): qzRectangle {
    const { left, top, right, bottom } = this;
    const box = qzRectangle.fromRectangle(rectangle);
    if (left === top && left === right && left === bottom) return box.grow(left);
    const { x, y, width, height } = box;
    box.x = x - left;
    box.y = y - top;
    box.width = x + width - right + 2 * right - box.x;
    box.height = y + height - bottom + 2 * bottom - box.y;
    return box;
  }
}
