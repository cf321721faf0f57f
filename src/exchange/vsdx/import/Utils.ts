import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';

/** Turns points and boxes; positive angles are clockwise on the screen. */
export const Utils = {
  getRotatedPoint(point: qzPoint, cos: number, sin: number, centre: qzPoint): qzPoint {
    const dx = point.x - centre.x;
    const dy = point.y - centre.y;
    return new qzPoint(centre.x + dx * cos - dy * sin, centre.y + dy * cos + dx * sin);
  },

  /** Moves a box to where it stands after a turn of its surroundings; the box itself stays upright. */
  rotatedGeometry(geometry: qzGeometry, degrees: number, centreX: number, centreY: number): void {
    const angle = (degrees * Math.PI) / 180;
    const { width, height } = geometry;
    const centre = new qzPoint(geometry.x + width / 2, geometry.y + height / 2);
    const moved = Utils.getRotatedPoint(centre, Math.cos(angle), Math.sin(angle), new qzPoint(centreX, centreY));
    geometry.x = Math.round(moved.x - width / 2);
    geometry.y = Math.round(moved.y - height / 2);
  },
};
