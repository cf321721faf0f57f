import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** Rotation of shapes with what is in them. Angles are in degrees, clockwise. */
const turning = feature<Graph>()({
  /** The rotation that the cell has in the model, which the view may not show yet. */
  getCellRotation(cell: qzCell): number {
    return qzUtils.getNumber(this.getCurrentCellStyle(cell, true), qzConstants.STYLE_ROTATION, 0);
  },

  /** False for parts of a table and lanes of a pool: turned alone, they would lie over their neighbours. */
  canTurn(cell: qzCell): boolean {
    const isLane = this.isSwimlane(cell) && this.isStack(this.model.getParent(cell));
    return !isLane && !this.isTablePart(cell) && this.isCellRotatable(cell);
  },

  /** Turns cells about their own centres, without what they hold. */
  rotateCells(cells: qzCell[], angle: number): void {
    transaction(this.model, () => {
      for (const cell of cells) {
        const rotation = qzUtils.mod(this.getCellRotation(cell) + angle, 360);
        this.setCellStyles(qzConstants.STYLE_ROTATION, rotation, [cell]);
      }
    });
  },

  /** Turns shapes by a quarter. What they hold turns with them, whether it is given too or not. */
  turnShapes(cells: qzCell[], backwards = false): qzCell[] {
    const angle = backwards ? -90 : 90;
    const turned = this.model.getTopmostCells(cells);
    transaction(this.model, () => {
      this.rotateCells(turned, angle);
      for (const cell of turned) this.rotateChildCells(cell, angle, cell);
    });
    return [...cells];
  },

  /** Gives cells a rotation. What they hold turns with them. */
  turnCellsTo(cells: qzCell[], rotation: number): void {
    transaction(this.model, () => {
      for (const cell of cells) {
        const angle = rotation - this.getCellRotation(cell);
        this.rotateCells([cell], angle);
        this.rotateChildCells(cell, angle, cell);
      }
    });
  },

  /** Turns everything in a cell about the centre of the given parent. */
  rotateChildCells(cell: qzCell, angle: number, parent: qzCell): void {
    const { model } = this;
    const outer = this.getCellGeometry(parent);
    transaction(model, () => {
      for (const child of model.getChildCells(cell, true, true)) {
        this.rotateCells([child], angle);
        const geometry = this.getCellGeometry(child)?.clone();
        // Parts that are placed relative to a shape are turned with it when they are shown.
        if (geometry && outer && (model.isEdge(child) || !geometry.relative)) {
          geometry.rotate(angle, new qzPoint(outer.width / 2, outer.height / 2));
          model.setGeometry(child, geometry);
        }
        this.rotateChildCells(child, angle, child);
      }
    });
  },
});

type Turning = typeof turning;
declare module '../Graph' {
  interface Graph extends Turning {}
}
extend(Graph, turning);
