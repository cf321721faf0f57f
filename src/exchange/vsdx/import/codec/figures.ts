import type { qzVsdxGeometry } from '../geometry/qzVsdxGeometry';
import type { VsdxShape } from '../shape/VsdxShape';

export const hasMembers = (shape: VsdxShape): boolean => shape.isGroup() && (shape.getChildShapes()?.size ?? 0) > 0;

/** An outline that returns to where it began. */
const isClosed = (geometry: qzVsdxGeometry): boolean => {
  const corners = geometry.getRows().flatMap(row => (row?.x == null || row.y == null ? [] : { x: row.x, y: row.y }));
  const [first, last] = [corners[0], corners.at(-1)];
  return !geometry.isNoShow() && corners.length > 3 && Math.hypot(first.x - last!.x, first.y - last!.y) < 0.01;
};

/** Lines can be drawn as figures, such as thick arrows or measures, which no edge can show. */
export function isFigure(line: VsdxShape): boolean {
  if (line.isConnectorBigNameU(line.getNameU())) return true;
  const { geomList } = line;
  if (!geomList || geomList.isNoShow()) return hasMembers(line);
  const [begin, end] = [line.getStartXY(0), line.getEndXY(0)];
  // An empty one can also be a connector from a point to itself.
  const isLoop = Math.hypot(begin.x - end.x, begin.y - end.y) < 2;
  return geomList.geomList.some(geometry => isClosed(geometry) && !(isLoop && geometry.isNoFill()));
}
