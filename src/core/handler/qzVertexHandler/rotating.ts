import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import { qzVertexHandler } from './qzVertexHandler';

/** Right angles and other common ones are a multiple of this. */
const STEP = 15;
/** The angle jumps to a common one that is this near. */
const MAGNET = 3;

/** Turns the vertex, with everything in it. */
const rotating = feature<qzVertexHandler>()({
  rotateVertex(me: qzMouseEvent): void {
    const { selectionBounds: bounds } = this;
    const angleAt = (x: number, y: number): number =>
      qzUtils.toDegree(Math.atan2(y - bounds.getCenterY(), x - bounds.getCenterX()));
    const turn = angleAt(me.getGraphX(), me.getGraphY()) - angleAt(this.startX!, this.startY!);
    const current = qzUtils.getNumber(this.state.style, qzConstants.STYLE_ROTATION, 0);
    const angle = qzUtils.mod(this.snapAngle(current + turn, me.getEvent()), 360);
    this.currentAlpha = angle === qzUtils.mod(current, 360) ? current : angle;
    this.showOutcome(() => this.applyRotation());
  },

  /** Whole degrees, and in steps with Shift. Common angles are easy to hit, unless Alt is held. */
  snapAngle(degrees: number, event: any): number {
    const step = Math.round(degrees / STEP) * STEP;
    if (qzEvent.isShiftDown(event)) return step;
    const isNear = Math.abs(degrees - step) <= MAGNET && this.graph.isGridEnabledEvent(event);
    return isNear ? step : Math.round(degrees);
  },

  /** What the drag adds to the rotation that the cell has in the model. */
  getRotationChange(): number {
    const current = qzUtils.getNumber(this.state.style, qzConstants.STYLE_ROTATION, 0);
    return this.currentAlpha === null ? 0 : this.currentAlpha - current;
  },

  applyRotation(): void {
    if (this.currentAlpha === null) this.rotateClick();
    else if (this.getRotationChange() !== 0) this.rotateCell(this.state.cell, this.getRotationChange());
  },

  /** Hook for a click on the rotation handle; runs inside a transaction. */
  rotateClick(): void {},

  /** Turns a cell by an angle in degrees, about the centre of the parent if one is given. The children follow. */
  rotateCell(cell: qzCell, angle: number, parent?: qzCell | null): void {
    const { graph } = this;
    const model = graph.getModel();
    const isVertex = model.isVertex(cell);
    if (angle === 0 || (!isVertex && !model.isEdge(cell))) return;
    if (isVertex) {
      const current = qzUtils.getNumber(graph.getCurrentCellStyle(cell), qzConstants.STYLE_ROTATION, 0);
      // A drag over the top passes the way back, which would leave children at angles like -340.
      const rotation = parent ? qzUtils.mod(current + angle, 360) : current + angle;
      graph.setCellStyles(qzConstants.STYLE_ROTATION, rotation, [cell]);
    }
    const geometry = graph.getCellGeometry(cell);
    const outer = parent && !model.isEdge(parent) ? graph.getCellGeometry(parent) : null;
    if (geometry && outer) {
      const turned = geometry.clone();
      turned.rotate(angle, new qzPoint(outer.width / 2, outer.height / 2));
      model.setGeometry(cell, turned);
    }
    if (isVertex && geometry?.relative) return;
    for (const child of model.getChildren(cell) ?? []) this.rotateCell(child, angle, cell);
  },
});

type Rotating = typeof rotating;
declare module './qzVertexHandler' {
  interface qzVertexHandler extends Rotating {}
}
extend(qzVertexHandler, rotating);
