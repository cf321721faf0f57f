/*
 * Multiplies the positions and sizes of a graph's cells by one factor. scaleGraph walks the cells
 * of the model and hands their rectangles to scaleRect and the points of edges to scalePoint. Both
 * change the objects in place, so a second call scales again: 2 and then 3 make 6.
 */
import { extend, feature } from '../../../../../core/compose';
import type { qzPoint } from '../../../../../core/util/qzPoint';
import type { qzRectangle } from '../../../../../core/util/qzRectangle';
import type { Graph } from '../../../../../editor/graph';
import { qzVsdxCodec } from './qzVsdxCodec';

/** Takes a page from the units of the drawing to those of the paper. */
const scaling = feature<qzVsdxCodec>()({
  scaleGraph(graph: Graph, scale: number): void {
    if (scale === 1) return;
    for (const cell of Object.values(graph.model.cells ?? {})) {
      const geometry = cell.getGeometry();
      if (!geometry) continue;
      this.scaleRect(geometry, scale);
      this.scaleRect(geometry.alternateBounds, scale);
      // Only edges go on to have their end points, offset and bends scaled.
      if (!cell.isEdge()) continue;
      const { sourcePoint, targetPoint, offset, points } = geometry;
      for (const point of [sourcePoint, targetPoint, offset, ...(points ?? [])]) this.scalePoint(point, scale);
    }
  },

  scaleRect<T extends qzRectangle | null | undefined>(rectangle: T, scale: number): T {
    if (rectangle) {
      rectangle.x *= scale;
      rectangle.y *= scale;
      rectangle.width *= scale;
      rectangle.height *= scale;
    }
    // The same object comes back, or the null or undefined that was given.
    return rectangle;
  },

  scalePoint(point: qzPoint | null | undefined, scale: number): void {
    if (!point) return;
    point.x *= scale;
    point.y *= scale;
  },
});

type Scaling = typeof scaling;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends Scaling {}
}
extend(qzVsdxCodec, scaling);
