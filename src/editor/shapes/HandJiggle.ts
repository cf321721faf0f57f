import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';

const OPERATIONS = ['lineTo', 'moveTo', 'close', 'quadTo', 'curveTo', 'arcTo'] as const;

/** Lines shorter than this stay straight. */
const SHORTEST = 2;
const SEGMENT_LENGTH = 10;
const LEAST_SEGMENTS = 5;

/**
 * Makes the lines of one shape look drawn by hand: while the shape paints, this stands in for the path operations of
 * the canvas and splits each line into short segments that swerve to its sides.
 */
export class HandJiggle {
  /** The end of the last line, from which the next one starts. */
  lastX?: number;
  lastY?: number;
  private startX = 0;
  private startY = 0;
  private readonly original: Pick<qzAbstractCanvas2D, (typeof OPERATIONS)[number]>;

  /**
   * @param defaultVariation how far lines swerve
   * @param random numbers from 0 to 1; the same ones give the same picture
   */
  constructor(
    readonly canvas: qzAbstractCanvas2D,
    readonly defaultVariation: number,
    private readonly random: () => number = Math.random,
  ) {
    // Round joins leave no spikes where the segments meet.
    canvas.setLineJoin('round');
    canvas.setLineCap('round');
    this.original = {} as HandJiggle['original'];
    for (const name of OPERATIONS) {
      this.original[name] = canvas[name].bind(canvas) as any;
      canvas[name] = this[name].bind(this) as any;
    }
  }

  /** Gives the canvas its own operations back. */
  destroy(): void {
    for (const name of OPERATIONS) delete (this.canvas as Partial<qzAbstractCanvas2D>)[name];
  }

  private moveOn(x: number, y: number): void {
    this.lastX = x;
    this.lastY = y;
  }

  moveTo(x: number, y: number): void {
    this.original.moveTo(x, y);
    this.startX = x;
    this.startY = y;
    this.moveOn(x, y);
  }

  lineTo(endX: number, endY: number): void {
    const { lastX = endX, lastY = endY } = this;
    const dx = endX - lastX;
    const dy = endY - lastY;
    const length = Math.hypot(dx, dy);
    if (length >= SHORTEST) {
      let segments = Math.round(length / SEGMENT_LENGTH);
      let variation = this.defaultVariation;
      if (segments < LEAST_SEGMENTS) {
        segments = LEAST_SEGMENTS;
        variation /= 3;
      }
      for (let i = 0; i < segments; i++) {
        const offset = (this.random() - 0.5) * variation;
        const x = lastX + (dx * i) / segments - (offset * dy) / length;
        const y = lastY + (dy * i) / segments + (offset * dx) / length;
        this.original.lineTo(x, y);
      }
    }
    this.original.lineTo(endX, endY);
    this.moveOn(endX, endY);
  }

  /** The line back to the start is drawn like the others. */
  close(): void {
    if (this.lastX !== this.startX || this.lastY !== this.startY) this.lineTo(this.startX, this.startY);
    this.original.close();
  }

  quadTo(x1: number, y1: number, x2: number, y2: number): void {
    this.original.quadTo(x1, y1, x2, y2);
    this.moveOn(x2, y2);
  }

  curveTo(x1: number, y1: number, x2: number, y2: number, x3: number, y3: number): void {
    this.original.curveTo(x1, y1, x2, y2, x3, y3);
    this.moveOn(x3, y3);
  }

  arcTo(...args: Parameters<qzAbstractCanvas2D['arcTo']>): void {
    this.original.arcTo(...args);
    this.moveOn(args[5], args[6]);
  }
}
