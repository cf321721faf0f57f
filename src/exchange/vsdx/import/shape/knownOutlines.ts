import type { qzVsdxGeometryList } from '../geometry/qzVsdxGeometryList';
import { Ellipse } from '../geometry/rows/Ellipse';

const corners = ['0,0', '100,0', '100,100', '0,100'];
const middles = ['0,50', '50,0', '100,50', '50,100'];

/** The ends of the commands of a path, in percent of the shape's size. */
const getStops = (xml: string): string[] =>
  [...xml.matchAll(/<(?:move|line|curve)\b[^>]*?x3?="([^"]*)" y3?="([^"]*)"\/>/g)].map(([, x, y]) => `${x},${y}`);

const isAround = (stops: string[], expected: string[]): boolean => {
  const start = expected.indexOf(stops[0]);
  const follows = (step: number): boolean =>
    stops.every((stop, i) => stop === expected[(start + step * i + 4 * i + 4) % 4]);
  return start >= 0 && stops.length >= 4 && stops.length <= 5 && (follows(1) || follows(-1));
};

/**
 * Finds the editor's own shape that looks like an outline, which users can change more easily. Null for figures that
 * only a stencil can draw.
 */
export function getKnownShape(geometry: qzVsdxGeometryList, xml: string): 'rectangle' | 'ellipse' | null {
  if (!/^<shape[^>]*><foreground><path[^>]*>(<(?:move|line|curve|close)\b[^>]*>)+<\/path><fillstroke\/>/.test(xml)) {
    return null;
  }
  if (xml.match(/<path/g)!.length > 1 || xml.match(/<move/g)!.length > 1) return null;
  const stops = getStops(xml);
  if (!xml.includes('<curve')) return isAround(stops, corners) ? 'rectangle' : null;
  const rows = geometry.geomList.find(section => !section.isNoShow())?.getRows() ?? [];
  return rows.length === 1 && rows[0] instanceof Ellipse && isAround(stops, middles) ? 'ellipse' : null;
}
