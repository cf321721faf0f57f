import { arcBoundingBox } from './arcs';
import { type BBox, createBBox, updateBBox } from './BBox';
import { cubicBezierBBox, quadraticBezierBBox } from './curves';
import { walkPath } from './walkPath';

/** The smallest box around a path, without its stroke. The box of a path without any segment is empty. */
export function computePathBoundingBox(d: string): BBox {
  const box = createBBox();
  for (const { type, start, end, controls, arc } of walkPath(d)) {
    // What only moves paints nothing.
    if (type === 'move') continue;
    if (arc) arcBoundingBox(box, start, end, arc);
    else if (controls.length === 1) quadraticBezierBBox(box, start, controls[0], end);
    else if (controls.length === 2) cubicBezierBBox(box, start, controls[0], controls[1], end);
    else {
      updateBBox(box, start);
      updateBBox(box, end);
    }
  }
  return box;
}

/** The box with half the stroke on every side. */
export function computePaintedPathBoundingBox(d: string, strokeWidth = 0): BBox {
  const { minX, minY, maxX, maxY } = computePathBoundingBox(d);
  const half = strokeWidth / 2;
  return { minX: minX - half, minY: minY - half, maxX: maxX + half, maxY: maxY + half };
}
