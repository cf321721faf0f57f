import { type Block, type Faces, paint, place, readRow } from './faces.ts';
import { readIcon } from './icons.ts';
import { simplify, toStencilPath } from './outlines.ts';

/** Routers and switches as network diagrams show them: arrows on the top, and what sets them apart on the front. */

/** The side of the square that the arrows fill. */
const GRID = 24;

/** The arrows lie flat on the top, so they lose their proportions. */
const fill = (icon: string, x: number, y: number, width: number, height: number): string =>
  toStencilPath(
    simplify(readIcon(icon).path)
      .scale(width / GRID, height / GRID)
      .translate(x, y),
  );
const draw = (path: string): string => toStencilPath(simplify(path));

/** Without an icon, the front stays plain. */
const placeOnFront = (icon: string, width: number, top: number, height: number): string =>
  icon ? paint('#ffffff', place(readRow(icon), [width * 0.2, top, width * 0.6, height])) : '';

/** A flat cylinder. */
export function puck({ icon, width, height }: Block): Faces {
  const [rx, ry] = [width / 2, height * 0.29];
  const top = `M0 ${ry}A${rx} ${ry} 0 0 1 ${width} ${ry}A${rx} ${ry} 0 0 1 0 ${ry}Z`;
  return {
    body: draw(`M0 ${ry}A${rx} ${ry} 0 0 1 ${width} ${ry}V${height - ry}A${rx} ${ry} 0 0 1 0 ${height - ry}Z`),
    faces:
      paint('#ffffff', draw(top), 0.25) +
      paint('#ffffff', fill('drawn:routing', rx * 0.22, ry * 0.22, width * 0.78, ry * 1.56)) +
      placeOnFront(icon, width, height * 0.635, height * 0.3),
  };
}

/** A box whose top is seen from the front. */
export function slab({ icon, width, height }: Block): Faces {
  const [edge, inset] = [height * 0.46, width * 0.14];
  return {
    body: draw(`M${inset} 0H${width - inset}L${width} ${edge}V${height}H0V${edge}Z`),
    faces:
      paint('#ffffff', draw(`M${inset} 0H${width - inset}L${width} ${edge}H0Z`), 0.25) +
      paint('#ffffff', fill('drawn:switching', width * 0.18, edge * 0.1, width * 0.64, edge * 0.8)) +
      placeOnFront(icon, width, edge + height * 0.1, height * 0.34),
  };
}
