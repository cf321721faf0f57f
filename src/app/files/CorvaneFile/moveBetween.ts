import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { getInnerOrigin } from '../../../core/model/qzGraphModel/edgeParents';

/** The place in another container that is the same one on the page. */
export const moveBetween = (geometry: qzGeometry, from: qzCell | null, to: qzCell | null): qzGeometry => {
  const [start, end] = [from, to].map(getInnerOrigin);
  const moved = geometry.clone();
  moved.translate(start.x - end.x, start.y - end.y);
  return moved;
};
