import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { transaction } from '../../model/transaction';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzRectangle } from '../../util/qzRectangle';
import { qzUtils } from '../../util/qzUtils';
import { originOfChildren } from '../../view/qzGraph/canvasPlace';
import { qzGraphHandler } from './qzGraphHandler';

/** What a release does: move, copy, drop into something, connect, or only select. */
const release = feature<qzGraphHandler>()({
  mouseUp(_sender: any, me: qzMouseEvent): void {
    try {
      if (!me.isConsumed()) {
        if (this.livePreviewUsed) this.resetLivePreview();
        this.room?.end();
        const isShown = this.shape !== null || this.livePreviewUsed || this.cloning;
        if (this.cell && this.first && this.currentDx !== null && this.currentDy !== null && isShown) this.drop(me);
        else if (this.isSelectEnabled() && this.delayedSelection && !this.blockDelayedSelection && this.cell) {
          this.selectDelayed(me);
        }
      }
      if (this.cellWasClicked) this.consumeMouseEvent(qzEvent.MOUSE_UP, me);
    } finally {
      // Even if a listener of the change has failed, the next press must not go on with these cells.
      this.reset();
    }
  },

  drop(me: qzMouseEvent): void {
    const { graph, target } = this;
    const event = me.getEvent();
    const cells = this.cells!;
    const below = this.connectOnDrop ? this.getCellBelow(me) : null;
    if (this.isConnecting(below)) {
      graph.connectionHandler.connect(this.cell, below, event);
      return;
    }
    const { scale } = graph.view;
    const dx = this.roundLength(this.currentDx! / scale);
    const dy = this.roundLength(this.currentDy! / scale);
    if (target && graph.isSplitEnabled() && graph.isSplitTarget(target, cells, event)) {
      this.insertIntoEdge(target, cells, dx, dy, me);
    } else {
      this.moveCells(cells, dx, dy, this.cloning, target, event);
    }
  },

  /** Leads an edge through the cells, or through copies of them. */
  insertIntoEdge(edge: qzCell, cells: qzCell[], dx: number, dy: number, me: qzMouseEvent): void {
    const { graph } = this;
    const [x, y] = [me.getGraphX(), me.getGraphY()];
    if (!this.cloning) {
      graph.splitEdge(edge, cells, null, dx, dy, x, y);
      return;
    }
    const copies = graph.cloneCells(graph.getCloneableCells(cells)).filter(copy => copy !== null);
    if (copies.length === 0) return;
    graph.splitEdge(edge, copies, null, dx, dy, x, y);
    graph.setSelectionCells(copies);
  },

  /** Moves or copies the cells by an unscaled distance in one undoable step. */
  moveCells(cells: qzCell[], dx: number, dy: number, clone: boolean, target: qzCell | null, event: any): void {
    const { graph } = this;
    const model = graph.getModel();
    let moved = clone ? graph.getCloneableCells(cells) : cells;
    // What else is selected may lie far away
    const held = Math.max(
      0,
      moved.findIndex(cell => model.isAncestor(cell, this.cell)),
    );

    let parent = model.getParent(this.cell);
    // The group moves when one of its children is dragged
    if (this.cell && parent && !graph.isCellSelected(this.cell) && graph.isCellSelected(parent)) {
      parent = model.getParent(parent);
    }
    const leaves = !target && this.isRemoveCellsFromParent() && this.isLeaving(parent, moved, event);
    const destination = leaves ? graph.getDefaultParent() : target;
    const cloning = clone && !graph.isCellLocked(destination ?? graph.getDefaultParent());

    const show = (shownCells: qzCell[]): void => {
      const shown = shownCells[held] ?? shownCells[0];
      if (this.isSelectEnabled() && this.scrollOnMove && shown) graph.scrollCellToVisible(shown);
    };
    if (cloning) {
      const copies = graph.moveCells(moved, dx, dy, true, destination, event);
      graph.setSelectionCells(copies);
      show(copies);
      return;
    }

    transaction(model, () => {
      const left = new Set<qzCell>();
      if (destination && this.removeEmptyParents) {
        const own = new Set(moved);
        for (const cell of moved) {
          const previous = model.getParent(cell);
          if (previous && !own.has(previous)) left.add(previous);
        }
      }
      moved = graph.moveCells(moved, dx, dy, false, destination, event);
      const empty = [...left].filter(cell => this.shouldRemoveParent(cell));
      if (empty.length > 0) graph.removeCells(empty, false);
    });
    show(moved);
  },

  isLeaving(parent: qzCell | null, cells: qzCell[], event: any): boolean {
    return event != null && parent !== null && this.shouldRemoveCellsFromParent(parent, cells, event);
  },

  /** True when the pointer is outside of the vertex that holds the cells. */
  shouldRemoveCellsFromParent(parent: qzCell, _cells: qzCell[], event: any): boolean {
    const { graph } = this;
    const state = graph.getModel().isVertex(parent) ? graph.view.getState(parent) : null;
    const geometry = graph.getCellGeometry(parent);
    if (!state || !geometry) return false;
    // While cells are dragged, the view shows a group that follows them: it would never be left
    const { scale, translate } = graph.view;
    const { x, y } = originOfChildren(graph, parent);
    const [left, top] = [(x + translate.x) * scale, (y + translate.y) * scale];
    const bounds = new qzRectangle(left, top, geometry.width * scale, geometry.height * scale);
    let point = graph.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    const rotation = qzUtils.toRadians(qzUtils.getNumber(state.style, qzConstants.STYLE_ROTATION, 0));
    if (rotation !== 0) {
      const centre = new qzPoint(bounds.getCenterX(), bounds.getCenterY());
      point = qzUtils.getRotatedPoint(point, Math.cos(-rotation), Math.sin(-rotation), centre);
    }
    return !qzUtils.contains(bounds, point.x, point.y);
  },

  /** A group without anything in it and without a look of its own would only be in the way. */
  shouldRemoveParent(parent: qzCell): boolean {
    const { graph } = this;
    const model = graph.getModel();
    const state = graph.view.getState(parent);
    return (
      state !== null && model.isVertex(parent) && model.getChildCount(parent) === 0 && graph.isTransparentState(state)
    );
  },

  /** Ends the gesture. What has not been released is given back. */
  reset(): void {
    // Containers take back the room for copies before the frames are put around what is selected
    this.destroyShapes();
    if (this.livePreviewUsed) {
      this.resetLivePreview();
      this.setHandlesVisibleForCells(this.graph.selectionCellsHandler.getHandledSelectionCells(), true);
    }
    this.removeHint();

    this.mouseDownX = this.mouseDownY = null;
    this.cell = this.cells = this.first = this.target = null;
    this.bounds = this.seenBounds = this.pBounds = this.allCells = this.lastEvent = null;
    this.currentDx = this.currentDy = this.suspended = this.blockDelayedSelection = null;
    this.cellCount = 0;
    this.cloning = this.delayedSelection = this.cellWasClicked = false;
    this.livePreviewActive = this.livePreviewUsed = this.leaving = false;
  },
});

type Release = typeof release;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends Release {}
}
extend(qzGraphHandler, release);
