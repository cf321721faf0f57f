import { defaults, extend, feature } from '../../compose';
import { qzPoint } from '../../util/qzPoint';
import { qzShape } from './qzShape';

/** What would be loaded anew if it was painted in another place is moved there with all its elements. */
const shifting = feature<qzShape>()({
  /** Moves the elements by a distance in the units in which they are painted, on top of earlier ones. */
  shift(distance: qzPoint): void {
    const { x, y } = this.shifted ?? new qzPoint();
    this.shifted = new qzPoint(x + distance.x, y + distance.y);
    this.node.setAttribute('transform', `translate(${this.shifted.x},${this.shifted.y})`);
  },

  /** What is painted now has its own place. */
  endShift(): void {
    if (!this.shifted) return;
    this.shifted = null;
    this.node.removeAttribute('transform');
  },
});
type Shifting = typeof shifting;
declare module './qzShape' {
  interface qzShape extends Shifting {
    /** How far the elements were moved since they were painted. */
    shifted: qzPoint | null;
  }
}
extend(qzShape, shifting);

defaults(qzShape, { shifted: null });
