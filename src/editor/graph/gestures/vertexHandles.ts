/*
 * Adjusts how selected vertices show their frame and handles, and how they answer a press, by
 * wrapping methods of the vertex and graph handlers. Most wrappers run the earlier method and then
 * narrow or amend its result; the quarter turn replaces it. Two questions are shared: whether
 * typing will resize the cell, which hides the border and the rotation handle, and whether a state
 * is the label of an edge, whose text box then stands in for its tiny bounds.
 */
import { wrap } from '../../../core/compose';
import { qzGraphHandler } from '../../../core/handler/qzGraphHandler';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import { getOutlineWidth } from '../../../core/handler/SelectionFrame';
import { band } from '../../../core/util/look';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';
import { isLabelOutside } from '../styles/readableColors';
import { wrapInGraph } from '../wrapInGraph';

/** On the screen, cells below this size would be covered by a handle for their details, and couldn't be moved. */
const DETAIL_SIZE = 30;

/** True while a text is typed that its cell will follow in size: the frame would run through the new words. */
const isGrowing = ({ graph, state: { cell } }: qzVertexHandler): boolean =>
  graph.isEditing(cell) && graph.isAutoSizeCell(cell);

/** True when a visible handle for a detail of the shape lies on its frame, where the sizers would cover it. */
const hasHandleOnFrame = (handler: qzVertexHandler): boolean => {
  const { customHandles, bounds } = handler;
  const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
  // The handle's middle is turned back about the centre, so that it can be compared with the
  // unturned bounds. With bounds of 80 x 40 at (100, 100) and a rotation of 90°, a handle seen at
  // (140, 160) comes back to (180, 120), on the right side.
  const angle = -qzUtils.toRadians(handler.getRotation());
  return (customHandles ?? []).some(handle => {
    const box = handle?.shape?.visible && handler.isCustomHandleVisible(handle) ? handle.shape.bounds : null;
    if (!box) return false;
    const middle = new qzPoint(box.getCenterX(), box.getCenterY());
    const { x, y } = qzUtils.getRotatedPoint(middle, Math.cos(angle), Math.sin(angle), centre);
    // A handle 10 wide counts as on a vertical side when its middle is less than 5 away from it.
    const isNear = (place: number, line: number, size: number): boolean => Math.abs(place - line) < size / 2;
    return (
      isNear(x, bounds.x, box.width) ||
      isNear(x, bounds.x + bounds.width, box.width) ||
      isNear(y, bounds.y, box.height) ||
      isNear(y, bounds.y + bounds.height, box.height)
    );
  });
};

wrap(
  qzVertexHandler.prototype,
  'getHandlePadding',
  previous =>
    function () {
      const { graph, state } = this;
      const sizer = this.sizers?.[0]?.bounds;
      const isTable = graph instanceof Graph && graph.isTable(state.cell);
      const isEditedInside = graph.cellEditor?.getEditingCell() === state.cell && !isLabelOutside(state.style);
      if (!sizer || !(isTable || isEditedInside || hasHandleOnFrame(this))) return previous.call(this);
      // Sizers move out by their own size plus half the tolerance: a sizer of 12 with a tolerance
      // of 8 gives a padding of 16 in both directions.
      const distance = this.tolerance / 2;
      return new qzPoint(sizer.width + distance, sizer.height + distance);
    },
);

wrap(
  qzVertexHandler.prototype,
  'drawPreview',
  previous =>
    function () {
      // Set anew at each drawing, so the border returns with the first one after the typing ends.
      if (this.selectionBorder) this.selectionBorder.visible = !isGrowing(this);
      previous.call(this);
    },
);

/** Cells of tables touch each other: bands around them would lie on their neighbours. */
wrap(
  qzVertexHandler.prototype,
  'setFrameLook',
  previous =>
    function (frame) {
      previous.call(this, frame);
      const { graph, state } = this;
      const isCell = graph instanceof Graph && graph.isTableCell(state.cell);
      // A cell's parent is its row, and the row's parent is the table, whose outline width the
      // frame takes over below.
      const table = isCell ? graph.view.getState(graph.model.getParent(state.cell.parent)) : null;
      frame.isInside = table !== null;
      if (!table) return;
      frame.outlineWidth = getOutlineWidth(table);
      frame.bandOpacity = band.opacityAlone;
    },
);

wrap(
  qzVertexHandler.prototype,
  'isCustomHandleVisible',
  previous =>
    function (handle) {
      const { width, height } = this.bounds;
      // The longer side decides: 40 x 10 keeps its handles, 29 x 29 loses them. As the search for
      // handles on the frame asks here too, hidden ones cause no padding.
      return previous.call(this, handle) && Math.max(width, height) >= DETAIL_SIZE;
    },
);

// The rotation handle

wrap(
  qzVertexHandler.prototype,
  'isRotationHandleVisible',
  previous =>
    function () {
      const { graph, moveHandles, state } = this;
      // Graphs of the core class don't have this question, so only the other conditions count for
      // them.
      const canTurn = !(graph instanceof Graph) || graph.canTurn(state.cell);
      return previous.call(this) && canTurn && !moveHandles && !isGrowing(this) && graph.getSelectionCount() === 1;
    },
);

wrap(
  qzVertexHandler.prototype,
  'redrawHandles',
  previous =>
    function () {
      previous.call(this);
      const node = this.rotationShape?.node;
      // Handles are redrawn often; without the look for a title, each pass would append another.
      if (!node?.firstChild || node.querySelector('title')) return;
      const title = document.createElementNS(qzConstants.NS_SVG, 'title');
      title.textContent = qzResources.get('rotateTooltip');
      node.append(title);
    },
);

/** A click turns the vertex by a quarter, with everything in it. */
wrapInGraph(
  qzVertexHandler.prototype,
  'rotateClick',
  () =>
    function () {
      this.graph.turnShapes([this.state.cell]);
    },
);

// Labels of edges are vertices of no size: their text stands for them

const isEdgeLabel = ({ cell, view, width, height }: qzCellState): boolean => {
  // Being small isn't enough: the cell must also belong to an edge and be placed relative to it,
  // or tiny ordinary vertices would be taken for labels.
  const { model } = view.graph;
  return width < 2 && height < 2 && model.isEdge(model.getParent(cell)) && model.getGeometry(cell)?.relative === true;
};

wrap(
  qzVertexHandler.prototype,
  'getSelectionBounds',
  previous =>
    function (state) {
      const box = isEdgeLabel(state)
        ? (state.view.showBox(state.text?.unrotatedBoundingBox ?? null) ?? state.labelBox)
        : null;
      if (!box) return previous.call(this, state);
      // Position and size are rounded separately, so the far side can shift: x 10.4 with width
      // 20.4 ends at 30, not 31.
      return new qzRectangle(Math.round(box.x), Math.round(box.y), Math.round(box.width), Math.round(box.height));
    },
);

wrap(
  qzGraphHandler.prototype,
  'getBoundingBox',
  previous =>
    function (cells) {
      // Several cells together are measured by the earlier method, even if labels of edges are
      // among them.
      const state = cells.length === 1 ? this.graph.view.getState(cells[0]) : null;
      const box = state && isEdgeLabel(state) ? state.labelBox : null;
      return box ? qzRectangle.fromRectangle(box) : previous.call(this, cells);
    },
);

/** The graph moves these labels along their edge. */
wrap(
  qzVertexHandler.prototype,
  'mouseDown',
  previous =>
    function (sender, me) {
      // Only the rotation handle still works through this handler. Other presses on the label are
      // neither handled nor consumed here.
      if (!isEdgeLabel(this.state) || this.getHandleForEvent(me) === qzEvent.ROTATION_HANDLE) {
        previous.call(this, sender, me);
      }
    },
);
