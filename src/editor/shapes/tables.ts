import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { qzShape } from '../../core/shape/qzShape';
import { qzSwimlane } from '../../core/shape/qzSwimlane';
import type { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../graph/Graph';
import { paintCoveredLines } from './coveredLines';
import { registerShapes } from './drawing/drawnShape';
import { paintPartialRectangle } from './partialRectangle';

/** A row of a table: a lane, or without a title a rectangle whose sides can be switched off. */
class TableRowShape extends qzSwimlane {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.getTitleSize() === 0 || this.outline) {
      paintPartialRectangle(this, c, x, y, w, h);
      if (!this.outline) paintCoveredLines(this.state, c, x, y);
    } else {
      super.paintVertexShape(c, x, y, w, h);
      c.translate(-x, -y);
    }
  }
}

/** The points of a line between rows or columns; null where a merged cell interrupts it. */
type TableLine = readonly (qzPoint | null)[];

/** A table with the lines between its rows and columns. */
export class TableShape extends TableRowShape {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    super.paintVertexShape(c, x, y, w, h);
    const { state } = this;
    const isCollapsed = state?.view.graph.isCellCollapsed(state.cell) ?? false;
    const hasBody = this.getTitleSize() < (this.isHorizontal() ? h : w);
    if (!isCollapsed && !this.outline && hasBody) this.paintForeground(c, x, y, w, h);
  }

  /** The lines turn as the rows between them do, not as the outline. */
  override paintForeground(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (!this.state) return;
    const { flipH, flipV, scale } = this;
    // A single mirror turns the direction of a rotation around.
    const turn = this.getTurnOfRows() * (flipH !== flipV ? 1 : -1);
    c.rotate(turn, flipH, flipV, x + w / 2, y + h / 2);
    const bounds = this.bounds!;
    this.paintTableForeground(c, bounds.x / scale, bounds.y / scale, bounds.width / scale, bounds.height / scale);
  }

  /** How far the table is turned against its rows, which the view may not know yet. */
  private getTurnOfRows(): number {
    const { cell, view } = this.state!;
    const rotation = this.getShapeRotation();
    const row = rotation === 0 ? null : cell.getChildAt(0);
    return row ? rotation - Number(view.graph.getCellStyle(row)['rotation'] ?? 0) : rotation;
  }

  paintTableForeground(c: qzAbstractCanvas2D, x: number, y: number, _w: number, _h: number): void {
    const { cell, view } = this.state!;
    const isShown = (key: string) => String(qzUtils.getValue(this.style, key, '1')) !== '0';
    const lines = (view.graph as Graph).getTableLines(cell, isShown('rowLines'), isShown('columnLines'));
    for (const line of lines) TableLineShape.prototype.paintTableLine(c, line, x, y);
  }
}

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
      const square = new qzRectangle(point.x, point.y, size, size);
      if (bounds) bounds.add(square);
      else bounds = square;
    }
    this.bounds = bounds ?? new qzRectangle();
  }

  override intersectsRectangle(rect: qzRectangle | null, ignoreNode?: boolean): boolean {
    if (!rect || !super.intersectsRectangle(rect, ignoreNode)) return false;
    return (this.line ?? []).some((point, i, line) => {
      const previous = line[i - 1];
      return point != null && previous != null && qzUtils.rectangleIntersectsSegment(rect, previous, point);
    });
  }
}

registerShapes({ table: TableShape, tableRow: TableRowShape });
