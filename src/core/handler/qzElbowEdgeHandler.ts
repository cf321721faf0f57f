/*
 * Draws and edits an edge through three handles, the terminals at 0 and 2 and the elbow between
 * them. Dragging or adding a point hands over a list of just one point, which replaces whatever
 * list was there.
 */
import type { qzShape } from '../shape/qzShape';
import { qzPoint } from '../util/qzPoint';
import type { qzCellState } from '../view/qzCellState';
import { qzEdgeHandler } from './qzEdgeHandler';

/** For edges whose way depends on a single control point: one handle moves the segment in the middle. */
export class qzElbowEdgeHandler extends qzEdgeHandler {
  override isVirtualBendsEnabled(): boolean {
    return false;
  }

  override createBends(): (qzShape | null)[] {
    const elbow = this.createHandleShape(null, false, false);
    this.initBend(elbow);
    return [this.createTerminalBend(0, false), elbow, this.createTerminalBend(2, true)];
  }

  override redrawInnerBends(_p0: qzPoint, _pe: qzPoint): void {
    const elbow = this.bends?.[1];
    // Four route points give floor(3 / 2) = 1, the segment from point 1 to 2; an empty route gives
    // -1, so nothing is drawn.
    const middle = Math.floor((this.abspoints.length - 1) / 2);
    const from = this.abspoints[middle];
    const to = this.abspoints[middle + 1];
    if (!elbow || !from || !to) return;
    // Equal distances count as lying flat.
    const isUpright = Math.abs(to.x - from.x) < Math.abs(to.y - from.y);
    elbow.setCursor(isUpright ? 'ew-resize' : 'ns-resize');
    this.centerHandle(elbow, this.getHandlePlace(from, to));
    this.checkLabelHandle(elbow.bounds!);
  }

  override getControlPoints(_index: number, point: qzPoint): qzPoint[] {
    return [this.toModel(point)];
  }

  override addPointAt(state: qzCellState, x: number, y: number): void {
    this.changePoints(state.cell, [new qzPoint(x, y)]);
  }

  override removePoint(state: qzCellState, index: number): void {
    // Indexes 0 and 2 are the terminals, which can't be removed.
    if (index === 1) this.changePoints(state.cell, null);
  }
}
