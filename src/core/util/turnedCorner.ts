import type { qzRectangle } from './qzRectangle';
import { qzUtils } from './qzUtils';

/**
 * Moves the bounds that a turned cell gets, so that its visible top left corner stays where it was. Cells turn about
 * their middles, which other bounds have elsewhere. Both bounds have the same `x` and `y`.
 */
export function keepTurnedCorner(bounds: qzRectangle, former: qzRectangle, rotation: number): void {
  const angle = qzUtils.toRadians(rotation);
  if (angle === 0) return;
  const dx = bounds.getCenterX() - former.getCenterX();
  const dy = bounds.getCenterY() - former.getCenterY();
  const turned = qzUtils.getRotatedPoint({ x: dx, y: dy }, Math.cos(angle), Math.sin(angle));
  bounds.x += turned.x - dx;
  bounds.y += turned.y - dy;
}
