import type { qzCell } from '../../../../core/model/qzCell';
import type { qzPoint } from '../../../../core/util/qzPoint';
import { qzUtils } from '../../../../core/util/qzUtils';
import { Utils } from '../Utils';

/** How a group stands: its members turn and flip with it, while a cell's children stay where they are. */
interface GroupFrame {
  rotation: number;
  flipH: boolean;
  flipV: boolean;
}

const getNumber = (style: string, key: string): number => {
  // Most styles have none of these.
  if (!style.includes(key)) return 0;
  return Number.parseFloat(new RegExp(`(?:^|;)${key}=([^;]*)`).exec(style)?.[1] ?? '') || 0;
};

export const getGroupFrame = (group: qzCell): GroupFrame => {
  const style = group.getStyle() ?? '';
  return {
    rotation: getNumber(style, 'rotation') % 360,
    flipH: getNumber(style, 'flipH') === 1,
    flipV: getNumber(style, 'flipV') === 1,
  };
};

/** Moves a cell to its place in a turned or flipped group and turns and flips it the same way. */
export function placeInGroup(cell: qzCell, group: qzCell, frame = getGroupFrame(group)): void {
  const outer = group.getGeometry();
  const geometry = cell.getGeometry();
  if (!outer || !geometry || !(frame.rotation || frame.flipH || frame.flipV)) return;
  const own = getGroupFrame(cell);
  if (frame.flipH) geometry.x = outer.width - geometry.x - geometry.width;
  if (frame.flipV) geometry.y = outer.height - geometry.y - geometry.height;
  if (frame.rotation) Utils.rotatedGeometry(geometry, frame.rotation, outer.width / 2, outer.height / 2);
  const turned = frame.flipH === frame.flipV ? own.rotation : -own.rotation;
  const rotation = (((turned + frame.rotation) % 360) + 360) % 360;
  let style = qzUtils.setStyle(cell.getStyle(), 'rotation', rotation || null);
  for (const key of ['flipH', 'flipV'] as const) {
    if (frame[key]) style = qzUtils.setStyle(style, key, own[key] ? null : '1');
  }
  cell.setStyle(style);
}

/** The same for a point of a group whose size is given. */
export function flipPoint(point: qzPoint, width: number, height: number, frame: GroupFrame): void {
  if (frame.flipH) point.x = width - point.x;
  if (frame.flipV) point.y = height - point.y;
}
