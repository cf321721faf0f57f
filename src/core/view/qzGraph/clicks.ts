import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzClient } from '../../util/qzClient';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzGraph } from './qzGraph';

/** What clicks do, and what the modifier keys mean during clicks and drags. */
const clicks = feature<qzGraph>()({
  /** A release is a click when the pointer has stayed where it was pressed; the context menu's button never clicks. */
  isClick(me: qzMouseEvent): boolean {
    const event = me.getEvent();
    return (
      !me.isPopupTrigger() &&
      (!qzEvent.isMouseEvent(event) || qzEvent.isLeftMouseButton(event)) &&
      Math.abs(me.getX() - this.lastMouseX) < this.getTolerance(event) &&
      Math.abs(me.getY() - this.lastMouseY) < this.getTolerance(event)
    );
  },

  /** Selects what was clicked. */
  click(me: qzMouseEvent): void {
    const event = me.getEvent();
    let cell = me.getCell();
    const clicked = new qzEventObject(qzEvent.CLICK, 'event', event, 'cell', cell);
    if (me.isConsumed()) clicked.consume();
    this.fireEvent(clicked);
    if (!this.isEnabled() || qzEvent.isConsumed(event) || clicked.isConsumed()) return;

    if (cell && this.isTransparentClickEvent(event)) cell = this.getCellBehindSelection(me, cell) ?? cell;
    if (!cell && this.isSwimlaneSelectionEnabled()) {
      const lane = this.getSwimlaneAt(me.getGraphX(), me.getGraphY());
      const keep = !lane || (this.isToggleEvent(event) && qzEvent.isAltDown(event));
      cell = keep ? lane : this.getNextSwimlane(lane, event);
    }

    if (cell) this.selectCellForEvent(cell, event);
    else if (!this.isToggleEvent(event)) this.clearSelection();
  },

  /** The first unselected cell behind the topmost selected one at the position of a click. */
  getCellBehindSelection(me: qzMouseEvent, clicked: qzCell): qzCell | null {
    let behind = false;
    return this.findCellAt(me.getGraphX(), me.getGraphY(), {
      ignore: state => {
        const selected = this.isCellSelected(state.cell);
        behind = behind || selected;
        const ancestor = state.cell !== clicked && this.model.isAncestor(state.cell, clicked);
        return !behind || selected || ancestor;
      },
    });
  },

  /**
   * The swimlane that a click into nested swimlanes selects: first the innermost one, with further clicks the
   * outermost one and then one after the other inwards.
   */
  getNextSwimlane(lane: qzCell, event: any): qzCell {
    const outer: qzCell[] = [];
    for (let parent = this.model.getParent(lane); parent; parent = this.model.getParent(parent)) {
      if (this.isSwimlane(parent) && this.view.getState(parent)) outer.unshift(parent);
    }
    const cycle = [lane, ...outer, lane];
    let result = lane;
    for (let i = 0; i < cycle.length - 1 && outer.length > 0; i++) {
      if (this.isCellSelected(cycle[i])) result = this.isToggleEvent(event) ? cycle[i] : cycle[i + 1];
    }
    return result;
  },

  /** Edits the label of the double-clicked cell. */
  dblClick(event: any, cell?: qzCell | null): void {
    if (!this.isEnabled() || qzEvent.isConsumed(event) || !cell || !this.isCellEditable(cell)) return;
    this.startEditingAtCell(cell, event);
    qzEvent.consume(event);
  },

  /** Adds to or removes from the selection instead of replacing it. */
  isToggleEvent(event: any): boolean {
    const control = qzClient.IS_MAC ? qzEvent.isMetaDown(event) : qzEvent.isControlDown(event);
    return control || qzEvent.isShiftDown(event);
  },

  /** Moving makes a copy. */
  isCloneEvent(event: any): boolean {
    return qzEvent.isControlDown(event);
  },

  /** Clicks pass through selected cells to those behind them. */
  isTransparentClickEvent(_event: any): boolean {
    return false;
  },

  /** Moves and sizes snap to the grid and to guide lines. */
  isGridEnabledEvent(event: any): boolean {
    return event != null && !qzEvent.isAltDown(event);
  },

  /** Cells move along one axis only, sizes keep their proportions, and ends of straight lines go in eight directions. */
  isConstrainedEvent(event: any): boolean {
    return qzEvent.isShiftDown(event) && !qzEvent.isAltDown(event);
  },

  /** The end of an edge is not connected to the cell under it. */
  isIgnoreTerminalEvent(_event: any): boolean {
    return false;
  },

  /** The pointer's look over a cell; none for the usual one. */
  getCursorForCell(_cell: qzCell): string | null {
    return null;
  },
});

type Clicks = typeof clicks;
declare module './qzGraph' {
  interface qzGraph extends Clicks {}
}
extend(qzGraph, clicks);
