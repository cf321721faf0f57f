import type { qzCell } from '../../model/qzCell';

export interface Point {
  x: number;
  y: number;
}

/** Gaps between boxes: from a box to those below it, and between neighbours. */
export interface Gaps {
  level: number;
  sibling: number;
}

/**
 * A box of the chart together with the branch below it, which takes a rectangle of its own. The box lies at the top of
 * that, so lines can reach it from above and from both sides.
 */
export class OrgBox {
  children: OrgBox[] = [];
  /** The line from the parent's box: its bends in the parent's branch. */
  bends: Point[] = [];
  /** Where the branch lies in that of the parent. */
  x = 0;
  y = 0;
  branchWidth: number;
  branchHeight: number;
  /** The middle of the box, from the left side of the branch. */
  middle: number;

  constructor(
    readonly cell: qzCell,
    readonly width: number,
    readonly height: number,
  ) {
    this.branchWidth = width;
    this.branchHeight = height;
    this.middle = width / 2;
  }

  /** The middle of the box in the parent's branch. */
  get centre(): number {
    return this.x + this.middle;
  }

  /** Puts the box above its arranged children, and fits the branch around all of them. */
  close(middle: number): void {
    const left = Math.min(middle - this.width / 2, ...this.children.map(child => child.x));
    for (const child of this.children) {
      child.x -= left;
      for (const bend of child.bends) bend.x -= left;
    }
    this.middle = middle - left;
    this.branchWidth = Math.max(
      this.middle + this.width / 2,
      ...this.children.map(child => child.x + child.branchWidth),
    );
    this.branchHeight = Math.max(this.height, ...this.children.map(child => child.y + child.branchHeight));
  }
}
