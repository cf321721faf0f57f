import type { qzVsdxGeometry } from '../geometry/qzVsdxGeometry';
import type { VsdxShape } from '../shape/VsdxShape';

export const hasMembers = (shape: VsdxShape): boolean => shape.isGroup() && (shape.getChildShapes()?.size ?? 0) > 0;

/** An outline that returns to where it began. */
const isClosed = (geometry: qzVsdxGeometry): boolean => {
  const corners = geometry.getRows().flatMap(row => (row?.x == null || row.y == null ? [] : { x: row.x, y: row.y }));
  const [first, last] = [corners[0], corners.at(-1)];
  return corners.length > 3 && Math.hypot(first.x - last!.x, first.y - last!.y) < 0.01;
};

const isHidden = ({ geomList }: VsdxShape): boolean => !geomList || geomList.isNoShow();

/** A line that is drawn as an area. */
export function isBroadArrow(line: VsdxShape): boolean {
  if (line.isConnectorBigNameU(line.getNameU())) return true;
  if (isHidden(line)) return false;
  const [begin, end] = [line.getStartXY(0), line.getEndXY(0)];
  // An empty one can also be a connector from a point to itself.
  const isLoop = Math.hypot(begin.x - end.x, begin.y - end.y) < 2;
  // Some connectors draw their arrowheads themselves.
  return line.geomList!.geomList.every(
    geometry => geometry.isNoShow() || (isClosed(geometry) && !(isLoop && geometry.isNoFill())),
  );
}

/** Lines can be drawn as figures, such as broad arrows or measures, which no edge can show. */
export const isFigure = (line: VsdxShape): boolean => isBroadArrow(line) || (isHidden(line) && hasMembers(line));
