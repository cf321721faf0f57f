import type { qzGeometry } from '../../model/qzGeometry';
import { qzPoint } from '../../util/qzPoint';
import type { qzRectangle } from '../../util/qzRectangle';

const getMiddle = ({ width, height }: qzRectangle): qzPoint => new qzPoint(width / 2, height / 2);

/**
 * A shape gets another size, and what lies in it follows. The shape may be turned: the places in it are turned with it, but
 * measured as if it stood upright. `angle` is how far something in it is turned against it.
 */
export class Stretch {
  readonly dx: number;
  readonly dy: number;

  constructor(
    private readonly before: qzRectangle,
    private readonly after: qzRectangle,
    readonly rotation: number,
  ) {
    this.dx = before.width ? after.width / before.width : 1;
    this.dy = before.height ? after.height / before.height : 1;
  }

  /**
   * By how much width and height of what lies in the shape grow. A quarter turn swaps the two. In between, its area grows
   * like that of all else, and stretching back leads back.
   */
  getFactors(angle: number): [number, number] {
    const across = angle % 90 === 0 ? Math.abs((angle / 90) % 2) : Math.sin((angle * Math.PI) / 180) ** 2;
    return [this.dx ** (1 - across) * this.dy ** across, this.dx ** across * this.dy ** (1 - across)];
  }

  /**
   * Brings a vertex that gets this size to its new place. What stands along the sides keeps its corner, all else its
   * middle.
   */
  placeVertex(geometry: qzGeometry, width: number, height: number, angle: number): void {
    geometry.rotate(-this.rotation, getMiddle(this.before));
    const isAcross = Math.abs(angle % 180) === 90;
    const isSlanted = angle % 90 !== 0;
    const getReach = (size: { width: number; height: number }): [number, number] => {
      if (isSlanted) return [0, 0];
      return isAcross ? [size.height / 2, size.width / 2] : [size.width / 2, size.height / 2];
    };
    const [left, up] = getReach(geometry);
    const [right, down] = getReach({ width, height });
    const x = (geometry.getCenterX() - left) * this.dx + right;
    const y = (geometry.getCenterY() - up) * this.dy + down;
    geometry.setRect(x - width / 2, y - height / 2, width, height);
    geometry.rotate(this.rotation, getMiddle(this.after));
  }

  placeEdge(geometry: qzGeometry): void {
    geometry.rotate(-this.rotation, getMiddle(this.before));
    geometry.scale(this.dx, this.dy);
    geometry.rotate(this.rotation, getMiddle(this.after));
  }
}
