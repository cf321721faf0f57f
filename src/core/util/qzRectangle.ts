import { qzPoint } from './qzPoint';

interface Bounds {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** An axis-aligned rectangle, given by its top left corner and its size. */
export class qzRectangle extends qzPoint {
  width: number;
  height: number;

  static fromRectangle(rect: Bounds): qzRectangle {
    return new qzRectangle(rect.x, rect.y, rect.width, rect.height);
  }

  static fromPoint(point: { x: number; y: number }): qzRectangle {
    return new qzRectangle(point.x, point.y, 0, 0);
  }

  constructor(x?: number | null, y?: number | null, width?: number | null, height?: number | null) {
    super(x, y);
    // As in points
    this.height = this.width = null!;
    this.width = width ?? 0;
    this.height = height ?? 0;
  }

  setRect(x: number, y: number, width: number, height: number): void {
    this.x = x;
    this.y = y;
    this.width = width;
    this.height = height;
  }

  getCenterX(): number {
    return this.x + this.width / 2;
  }

  getCenterY(): number {
    return this.y + this.height / 2;
  }

  /** Grows to the union with another rectangle. */
  add(rect: Bounds | null | undefined): void {
    if (rect == null) return;
    const right = Math.max(this.x + this.width, rect.x + rect.width);
    const bottom = Math.max(this.y + this.height, rect.y + rect.height);
    this.x = Math.min(this.x, rect.x);
    this.y = Math.min(this.y, rect.y);
    this.width = right - this.x;
    this.height = bottom - this.y;
  }

  /** Moves every side outwards by the amount. Returns this rectangle. */
  grow(amount: number): this {
    this.x -= amount;
    this.y -= amount;
    this.width += 2 * amount;
    this.height += 2 * amount;
    return this;
  }

  /** Turns the rectangle by a quarter turn about its centre. */
  rotate90(): void {
    const inset = (this.width - this.height) / 2;
    this.x += inset;
    this.y -= inset;
    [this.width, this.height] = [this.height, this.width];
  }

  override equals(other: { x: number; y: number; width?: number; height?: number } | null | undefined): boolean {
    return super.equals(other) && other!.width === this.width && other!.height === this.height;
  }
}
