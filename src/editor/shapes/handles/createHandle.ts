import { wrap } from '../../../core/compose';
import { qzHandle } from '../../../core/handler/qzHandle';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { transaction } from '../../../core/model/transaction';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import type { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';

/** Where a handle sits, in the frame in which its shape is painted; null hides it. */
type PositionRule = (this: qzHandle, bounds: qzRectangle) => qzPoint | null;

/** Turns a dragged position into values in `this.state.style`. */
type DragRule = (this: qzHandle, bounds: qzRectangle, point: qzPoint, me: qzMouseEvent) => void;

/**
 * Makes a handle that changes style values of a shape: at once in what is painted, in the model when it is released.
 * With `redrawEdges` connected edges follow while it is dragged.
 */
export function createHandle(
  state: qzCellState,
  keys: readonly string[],
  getPosition: PositionRule,
  setPosition: DragRule,
  ignoreGrid = true,
  redrawEdges = false,
  execute?: ((this: qzHandle, me: qzMouseEvent) => void) | null,
): qzHandle {
  const handle = new qzHandle(state, null, qzVertexHandler.prototype.secondaryHandleImage);
  handle.getPosition = getPosition;
  handle.setPosition = setPosition;
  handle.ignoreGrid = ignoreGrid;
  handle.execute = me =>
    // A finished change gives the state the style of the model: until then it holds all new values.
    transaction(handle.graph.getModel(), () => {
      for (const key of keys) handle.copyStyle(key);
      execute?.call(handle, me);
    });
  if (redrawEdges) {
    wrap(
      handle,
      'positionChanged',
      previous =>
        function () {
          previous.call(this);
          const { view } = this.graph;
          view.invalidate(this.state.cell, false);
          view.validate();
        },
    );
  }
  return handle;
}
