import { clone } from './utils/clone';

/** A position or a vector; y grows downwards. */
export class qzPoint {
  x: number;
  y: number;

  constructor(x?: number | null, y?: number | null) {
    // Engines keep each number in an object of its own, unless its field has held something else, too: that saves 5 MB with
    // 10,000 shapes and as many lines
    this.y = this.x = null!;
    this.x = x ?? 0;
    this.y = y ?? 0;
  }

  equals(other: { x: number; y: number } | null | undefined): boolean {
    return other != null && other.x === this.x && other.y === this.y;
  }

  /** A deep copy of the same class. */
  clone(): this {
    return clone(this);
  }
}
