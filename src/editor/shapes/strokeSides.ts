/*
 * Walks once round a rectangle as a single path, drawing the wanted sides and jumping over the
 * others.
 */
import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';

/** Strokes some sides of a rectangle: top, right, bottom and left. */
export const strokeSides = (
  c: qzAbstractCanvas2D,
  x: number,
  y: number,
  w: number,
  h: number,
  sides: readonly boolean[],
): void => {
  if (!sides.includes(true)) return;
  const corners = [
    [x + w, y],
    [x + w, y + h],
    [x, y + h],
    [x, y],
  ];
  // The path is never closed, so square ends have to fill the corner at its start.
  c.setLineCap('square');
  c.begin();
  c.moveTo(x, y);
  corners.forEach(([cornerX, cornerY], i) => {
    if (sides[i]) c.lineTo(cornerX, cornerY);
    else c.moveTo(cornerX, cornerY);
  });
  c.stroke();
  c.setLineCap('flat');
};
