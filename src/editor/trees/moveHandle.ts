import { extend, feature, wrap } from '../../core/compose';
import { addTargetKind, type TargetKind } from '../../core/handler/pressOrder';
import { qzVertexHandler } from '../../core/handler/qzVertexHandler';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzMouseEvent } from '../../core/util/qzMouseEvent';
import { qzPoint } from '../../core/util/qzPoint';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Graph } from '../graph';
import { Editor } from '../ui/Editor';

const SIZE = 24;
/** Distance from the frame, as that of the rotation handle at the other corner. */
const DISTANCE = 18;

/** Begins to move a node with everything below it, as a press on the node itself moves the node alone. */
function press({ graph, state }: qzVertexHandler, me: qzMouseEvent): void {
  if (me.isPopupTrigger()) return;
  graph.graphHandler.start(state.cell, me.getX(), me.getY(), (graph as Graph).getSubtree(state.cell));
  graph.graphHandler.cellWasClicked = true;
}

const find: TargetKind['find'] = (graph, me) => {
  const source = me.getSource();
  // Most cells have no such handle, and what only asks about a place has no source.
  if (!source) return null;
  const handlers = graph.selectionCellsHandler?.getHandlers() ?? [];
  const handler = handlers.find(other => (other as qzVertexHandler).moveHandle === source);
  return handler ? { state: handler.state, press: () => press(handler as qzVertexHandler, me) } : null;
};
addTargetKind({ name: 'subtreeHandle', find }, 'connectionPoint');

const moveHandle = feature<qzVertexHandler>()({
  isMoveHandleVisible(): boolean {
    const { graph } = this;
    const { cell } = this.state;
    return (
      graph instanceof Graph &&
      graph.getSelectionCount() === 1 &&
      graph.trees?.isSubtreeMoving(cell) === true &&
      graph.isEnabled() &&
      graph.isCellMovable(cell) &&
      !graph.isCellCollapsed(cell) &&
      graph.getOutgoingTreeEdges(cell).length > 0
    );
  },

  refreshMoveHandle(): void {
    const isVisible = this.isMoveHandleVisible();
    if (isVisible && !this.moveHandle) this.moveHandle = this.createMoveHandle();
    else if (!isVisible) this.destroyMoveHandle();
  },

  createMoveHandle(): HTMLElement {
    const image = document.createElement('img');
    image.src = Editor.moveImage;
    image.title = qzResources.get('moveSubtree');
    image.draggable = false;
    Object.assign(image.style, {
      position: 'absolute',
      width: `${SIZE}px`,
      height: `${SIZE}px`,
      cursor: 'pointer',
      touchAction: 'none',
    });
    qzEvent.redirectMouseEvents(image, this.graph, this.state);
    this.graph.view.addBelowPanes(image);
    return image;
  },

  /** Puts the handle beside the upper left corner, where it turns with the node. */
  redrawMoveHandle(): void {
    if (!this.moveHandle) return;
    const { bounds } = this;
    const padding = this.getHandlePadding();
    const corner = new qzPoint(bounds.x - padding.x - DISTANCE, bounds.y - padding.y - DISTANCE);
    const angle = qzUtils.toRadians(this.getRotation());
    const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
    const { x, y } = qzUtils.getRotatedPoint(corner, Math.cos(angle), Math.sin(angle), centre);
    this.moveHandle.style.left = `${Math.round(x - SIZE / 2)}px`;
    this.moveHandle.style.top = `${Math.round(y - SIZE / 2)}px`;
    // The handle stays in the page while it is dragged, or else a finger would lose it.
    this.moveHandle.style.visibility = this.handlesVisible && this.index === null ? '' : 'hidden';
  },

  destroyMoveHandle(): void {
    this.moveHandle?.remove();
    this.moveHandle = null;
  },
});

type MoveHandle = typeof moveHandle;
declare module '../../core/handler/qzVertexHandler/qzVertexHandler' {
  interface qzVertexHandler extends MoveHandle {
    /** Moves a node of a tree together with everything below it. */
    moveHandle: HTMLElement | null;
  }
}
extend(qzVertexHandler, moveHandle);
qzVertexHandler.prototype.moveHandle = null;

wrap(
  qzVertexHandler.prototype,
  'refresh',
  previous =>
    function () {
      previous.call(this);
      this.refreshMoveHandle();
    },
);

wrap(
  qzVertexHandler.prototype,
  'redrawHandles',
  previous =>
    function () {
      previous.call(this);
      this.redrawMoveHandle();
    },
);

wrap(
  qzVertexHandler.prototype,
  'setHandlesVisible',
  previous =>
    function (visible) {
      previous.call(this, visible);
      this.redrawMoveHandle();
    },
);

wrap(
  qzVertexHandler.prototype,
  'destroy',
  previous =>
    function () {
      previous.call(this);
      this.destroyMoveHandle();
    },
);
