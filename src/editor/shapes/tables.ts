import type { qzAbstractCanvas2D } from '../../core/canvas/qzAbstractCanvas2D';
import { turnPlace } from '../../core/layout/turnedContent';
import { qzSwimlane } from '../../core/shape/qzSwimlane';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import type { Graph } from '../graph/Graph';
import { TableLineShape } from '../graph/tables/TableLineShape';
import { paintCoveredLines } from './coveredLines';
import { registerShapes } from './drawing/drawnShape';
import { paintPartialRectangle } from './partialRectangle';

/** A row of a table: a lane, or without a title a rectangle whose sides can be switched off. */
class TableRowShape extends qzSwimlane {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    if (this.getTitleSize() === 0 || this.outline) {
      paintPartialRectangle(this, c, x, y, w, h, this.getOwnAreas(x, y, h));
      if (!this.outline) paintCoveredLines(this.state, c, x, y);
    } else {
      super.paintVertexShape(c, x, y, w, h);
      c.translate(-x, -y);
    }
  }

  /** What merged cells of the rows above leave of a row, which is painted after them. */
  private getOwnAreas(x: number, y: number, h: number): qzRectangle[] | undefined {
    const { state } = this;
    const graph = state?.view?.graph as Graph | undefined;
    if (this.outline || !graph?.isRowBelowMerged(state!.cell)) return undefined;
    const areas: qzRectangle[] = [];
    for (const cell of graph.model.getChildCells(state!.cell, true)) {
      if (!cell.visible) continue;
      const place = turnPlace(graph, state!.cell, qzRectangle.fromRectangle(cell.geometry!), true);
      const last = areas.at(-1);
      if (last && last.x + last.width >= x + place.x) last.width += place.width;
      else areas.push(new qzRectangle(x + place.x, y + place.y, place.width, h - place.y));
    }
    return areas;
  }
}

/** A table with the lines between its rows and columns. */
export class TableShape extends TableRowShape {
  override paintVertexShape(c: qzAbstractCanvas2D, x: number, y: number, w: number, h: number): void {
    super.paintVertexShape(c, x, y, w, h);
    const { state } = this;
    const isCollapsed = state?.view.graph.isCellCollapsed(state.cell) ?? false;
    const depth = this.isHorizontal() ? h : w;
    if (!isCollapsed && !this.outline && this.getTitleDepth(depth) < depth) this.paintForeground(c, x, y, w, h);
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

registerShapes({ table: TableShape, tableRow: TableRowShape });
