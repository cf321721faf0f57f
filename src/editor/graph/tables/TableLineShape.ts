/*
 * Draws a table line as a path with gaps and finds out whether a rectangle touches it. The entries
 * of the line are points or empty, and an empty one interrupts the path. Painting, bounds and hit
 * test all read the same line, so a new line needs its bounds worked out again before the hit test
 * can rely on them.
 */
import type { qzAbstractCanvas2D } from '../../../core/canvas/qzAbstractCanvas2D';
import { qzShape } from '../../../core/shape/qzShape';
import type { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { TableLine } from './tableGrid';

/** A line between rows or columns on its own; like those of edges, its points are in screen coordinates. */
export class TableLineShape extends qzShape {
  line!: TableLine | null;

  constructor(line?: TableLine | null, stroke?: string | null, strokewidth?: number) {
    super(null, undefined, stroke, strokewidth);
    this.line = line ?? null;
  }

  override updateBoundsFromPoints(): void {
    this.updateBoundsFromLine();
  }

  override paintVertexShape(c: qzAbstractCanvas2D): void {
    // At scale 2, a point at x = 300 is handed on as 150. Empty entries stay empty, so the gaps
    // survive.
    const { scale } = this;
    const line = this.line?.map(point => point && ({ x: point.x / scale, y: point.y / scale } as qzPoint));
    this.paintTableLine(c, line ?? null, 0, 0);
  }

  /** Needs no fields, since tables paint all of their lines with it. */
  paintTableLine(c: qzAbstractCanvas2D, line: TableLine | null, dx: number, dy: number): void {
    if (!line) return;
    c.begin();
    line.forEach((point, i) => {
      if (!point) return;
      // Only a point directly after another one is joined to it: a, b, empty, c, d gives the
      // strokes a–b and c–d.
      if (line[i - 1]) c.lineTo(point.x + dx, point.y + dy);
      else c.moveTo(point.x + dx, point.y + dy);
    });
    c.end();
    c.stroke();
  }

  updateBoundsFromLine(): void {
    const { strokewidth: size } = this;
    let bounds: qzRectangle | null = null;
    for (const point of this.line ?? []) {
      if (!point) continue;
      // The size keeps a straight line from having flat bounds: points at 10, 20 and 110, 20 with
      // a stroke of 2 give 102 by 2.
      const square = new qzRectangle(point.x, point.y, size, size);
      if (bounds) bounds.add(square);
      else bounds = square;
    }
    this.bounds = bounds ?? new qzRectangle();
  }

  override intersectsRectangle(rect: qzRectangle | null, ignoreNode?: boolean): boolean {
    if (!rect || !super.intersectsRectangle(rect, ignoreNode)) return false;
    // The bounds also enclose gaps and the space beside bends, so one of the drawn segments has to
    // be hit.
    return (this.line ?? []).some((point, i, line) => {
      const previous = line[i - 1];
      return point != null && previous != null && qzUtils.rectangleIntersectsSegment(rect, previous, point);
    });
  }
}
