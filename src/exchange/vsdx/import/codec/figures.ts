import { qzPoint } from '../../../../core/util/qzPoint';
import type { VsdxShape } from '../shape/VsdxShape';

export const hasMembers = (shape: VsdxShape): boolean => shape.isGroup() && (shape.getChildShapes()?.size ?? 0) > 0;

/** Lines can be drawn as figures, such as thick arrows or measures, which no edge can show. */
export function isFigure(line: VsdxShape): boolean {
  if (line.isConnectorBigNameU(line.getNameU())) return true;
  const { geomList } = line;
  if (!geomList || geomList.isNoShow()) return hasMembers(line);
  const route = geomList.getRoutingPoints(0, new qzPoint(), 0);
  const last = route.at(-1)!;
  return !geomList.isNoFill() && route.length > 3 && Math.hypot(last.x, last.y) < 1;
}
