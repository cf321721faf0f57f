import { type Block, type Faces, paint, place, readRow } from './faces.ts';
import { type Outline, simplify, toStencilPath } from './outlines.ts';

/** Routers and switches as network diagrams show them: arrows on the top, and what sets them apart on the front. */

/** Around the middle, pointing to the right. */
const ARROW = 'M-16 -3.5H2V-10L17 0L2 10V3.5H-16Z';
const arrow = (angle: number, x: number, y: number): Outline => simplify(ARROW).rotate(angle).translate(x, y);
const join = (...outlines: Outline[]): string => outlines.join('');

/** In a square of 100 by 100: two arrows come in, two leave. */
const routing = join(arrow(0, 26, 50), arrow(180, 74, 50), arrow(270, 50, 22), arrow(90, 50, 78));
/** Two ways there and two back. */
const switching = join(arrow(0, 70, 14), arrow(180, 30, 38), arrow(0, 70, 62), arrow(180, 30, 86));

const fill = (path: string, x: number, y: number, width: number, height: number): string =>
  toStencilPath(
    simplify(path)
      .scale(width / 100, height / 100)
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
      paint('#ffffff', fill(routing, rx * 0.22, ry * 0.22, width * 0.78, ry * 1.56)) +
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
      paint('#ffffff', fill(switching, width * 0.18, edge * 0.1, width * 0.64, edge * 0.8)) +
      placeOnFront(icon, width, edge + height * 0.1, height * 0.34),
  };
}
