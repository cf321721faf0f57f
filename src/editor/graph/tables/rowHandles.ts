/*
 * Gives the handler of a selected table a handle per movable row, and that of a single selected
 * row or cell four corner marks. A refresh discards both sets and builds them again from the
 * current selection, a redraw puts them in place, and destroying the handler removes them. Presses
 * take another path: a target kind searches the handlers of the selection for a row handle under
 * the pointer, and the handle's row state tells which row to select and drag.
 */
import { defaults, extend, feature, wrap } from '../../../core/compose';
import { HandlePicture } from '../../../core/handler/HandlePicture';
import { showHandle } from '../../../core/handler/handleShape';
import { addTargetKind, type PressTarget } from '../../../core/handler/pressOrder';
import { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzImageShape } from '../../../core/shape/qzImageShape';
import { qzRectangleShape } from '../../../core/shape/qzRectangleShape';
import type { qzShape } from '../../../core/shape/qzShape';
import { icons } from '../../../core/util/look';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzImage } from '../../../core/util/qzImage';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { qzGraph } from '../../../core/view/qzGraph';
import { Graph } from '../Graph';
import { turnInState } from './turnedTables';

/** Side of the marks at the corners of a selected table cell. */
const MARK = 6;
/** How far a finger may miss a handle. */
const FINGER_REACH = 6;

/** Moves a row of a table. The context menu on it is that of the row. */
interface RowHandle extends qzImageShape {
  rowState: qzCellState;
}

const press = (graph: Graph, row: qzCellState, event: any): void => {
  // A row that is already selected keeps the whole selection, so pressing the handle of one of
  // three selected rows drags all three. With the toggle key the selection changes first, and the
  // drag starts with what is selected then.
  if (graph.isToggleEvent(event) || !graph.isCellSelected(row.cell)) graph.selectCellForEvent(row.cell, event);
  // A press that opens the context menu only selects; no drag begins.
  if (!qzEvent.isPopupTrigger(event)) {
    const x = qzEvent.getClientX(event);
    const y = qzEvent.getClientY(event);
    graph.graphHandler.start(graph.model.getParent(row.cell)!, x, y, graph.getSelectionCells());
    graph.graphHandler.cellWasClicked = true;
  }
};

const findRowHandle = (graph: qzGraph, me: qzMouseEvent): PressTarget | null => {
  const pointer = new qzRectangle(me.getGraphX(), me.getGraphY(), 0, 0);
  // A mouse has to hit the handle itself, while touch and pen get a larger rectangle around the
  // pointer.
  if (!qzEvent.isMouseEvent(me.getEvent())) pointer.grow(FINGER_REACH);
  for (const handler of graph.selectionCellsHandler?.getHandlers() ?? []) {
    const handles = handler instanceof qzVertexHandler ? handler.moveHandles : null;
    // Empty places of rows without a handle are skipped. The first hit in the order of the
    // handlers wins.
    const hit = handles?.find(handle => handle && (me.isSource(handle) || handle.intersectsRectangle(pointer)));
    if (hit) return { state: hit.rowState, press: event => press(graph as Graph, hit.rowState, event.getEvent()) };
  }
  return null;
};
// They stand on the right border, which changes the last column
addTargetKind({ name: 'rowHandle', find: findRowHandle }, 'overlay');

/** Rows and cells of tables have no sizes of their own: handles beside the table move the rows. */
const rowHandles = feature<qzVertexHandler>()({
  isMoveHandlesVisible(): boolean {
    const { graph, state } = this;
    return (
      this.isHandlesVisible() &&
      graph instanceof Graph &&
      graph.isEnabled() &&
      graph.isTable(state.cell) &&
      graph.isCellMovable(state.cell) &&
      !graph.isCellCollapsed(state.cell)
    );
  },

  refreshMoveHandles(): void {
    const isShown = this.isMoveHandlesVisible();
    // Existing handles are kept as they are, even if rows have come or gone. Whoever needs them to
    // match the current rows has to destroy them first, as the refresh does.
    if (isShown && !this.moveHandles) this.moveHandles = this.createMoveHandles();
    else if (!isShown && this.moveHandles) this.destroyMoveHandles();
  },

  /** A handle for each row, or nothing in the place of a child that can't be moved. */
  createMoveHandles(): (RowHandle | null)[] {
    const { graph, state } = this;
    const { model, view } = graph;
    return (model.getChildren(state.cell) ?? []).map(child => {
      const row = view.getState(child);
      // The empty entry keeps the indexes in step with the children of the table, so users of the
      // array have to expect null.
      if (!row || !model.isVertex(child) || !graph.isCellMovable(child)) return null;
      // The row state travels with the handle, since both the press and the placing start from the
      // handle and need its row.
      const handle: RowHandle = Object.assign(new HandlePicture(this.rowHandleImage), { rowState: row });
      showHandle(handle, row, 'move', 'rowHandle');
      return handle;
    });
  },

  destroyMoveHandles(): void {
    for (const handle of this.moveHandles ?? []) handle?.destroy();
    // Null marks the handles as not built, which lets the next refresh create them and makes a
    // second call harmless.
    this.moveHandles = null;
  },

  /** How far the marks stand inside the frame. */
  getSelectionBorderInset(): number {
    return 0;
  },

  /** Marks a table cell or a row that is selected alone, since it has no handles that would show it. */
  createCornerHandles(): qzShape[] | null {
    const { graph, state } = this;
    // With two cells selected neither gets marks, as the selection count has to be exactly 1.
    const isMarked =
      graph instanceof Graph &&
      graph.getSelectionCount() === 1 &&
      graph.isCellSelected(state.cell) &&
      graph.isCellMovable(state.cell) &&
      graph.isTablePart(state.cell);
    if (!isMarked) return null;
    return Array.from({ length: 4 }, () => {
      const mark = new qzRectangleShape(new qzRectangle(0, 0, MARK, MARK), '#ffffff', qzConstants.HANDLE_STROKECOLOR);
      mark.dialect = qzConstants.DIALECT_SVG;
      // Clicks go through the marks to what lies beneath, as they can't be dragged.
      mark.pointerEvents = false;
      mark.init(graph.view.getOverlayPane());
      return mark;
    });
  },

  destroyCornerHandles(): void {
    for (const mark of this.cornerHandles ?? []) mark.destroy();
    this.cornerHandles = null;
  },

  redrawTableHandles(): void {
    for (const handle of this.moveHandles ?? []) {
      if (!handle) continue;
      const row = handle.rowState;
      // The handle is centered on the middle of the row's right border, then turned along with the
      // row. An unturned row at 40, 100 that is 200 wide and 30 high has it at 240, 115.
      this.centerSizer(handle, turnInState(row, new qzPoint(row.x + row.width, row.getCenterY())));
    }
    const inset = this.getSelectionBorderInset();
    const { x, y, width, height } = this.state;
    this.cornerHandles?.forEach((mark, i) => {
      // Indexes 0 to 3 stand for top left, top right, bottom left and bottom right: 2 is even and
      // above 1, hence left and below.
      const isRight = i % 2 === 1;
      const isBelow = i > 1;
      const corner = new qzPoint(isRight ? x + width - inset : x + inset, isBelow ? y + height - inset : y + inset);
      this.centerSizer(mark, turnInState(this.state, corner));
    });
  },
});

type RowHandles = typeof rowHandles;
declare module '../../../core/handler/qzVertexHandler/qzVertexHandler' {
  interface qzVertexHandler extends RowHandles {
    rowHandleImage: qzImage;
    /** One for each child of a selected table, in their order. */
    moveHandles: (RowHandle | null)[] | null;
    /** From the top left one in reading order. */
    cornerHandles: qzShape[] | null;
  }
}
extend(qzVertexHandler, rowHandles);
defaults(qzVertexHandler, { rowHandleImage: icons.row, moveHandles: null, cornerHandles: null });

wrap(
  qzVertexHandler.prototype,
  'refresh',
  previous =>
    function () {
      previous.call(this);
      // Both sets have to go before new ones are made: row handles are only created where none
      // exist, and assigning new marks over the old ones would leave those in the overlay pane
      // with nothing to remove them.
      this.destroyMoveHandles();
      this.destroyCornerHandles();
      this.refreshMoveHandles();
      this.cornerHandles = this.createCornerHandles();
    },
);

wrap(
  qzVertexHandler.prototype,
  'setHandlesVisible',
  previous =>
    function (visible) {
      previous.call(this, visible);
      for (const shape of [...(this.moveHandles ?? []), ...(this.cornerHandles ?? [])]) {
        // Hiding leaves the shapes in place, so showing them again needs no rebuilding. Row
        // handles can be null here, marks can't.
        if (shape) shape.node.style.visibility = visible ? '' : 'hidden';
      }
    },
);

wrap(
  qzVertexHandler.prototype,
  'redrawHandles',
  previous =>
    function () {
      // The marks are created at 0, 0, and it is this step that brings them to their corners.
      this.redrawTableHandles();
      previous.call(this);
    },
);

wrap(
  qzVertexHandler.prototype,
  'destroy',
  previous =>
    function () {
      previous.call(this);
      // Both calls accept missing handles, so handlers of ordinary vertices pass through here
      // unharmed.
      this.destroyMoveHandles();
      this.destroyCornerHandles();
    },
);
