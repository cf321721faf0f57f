import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import type { qzMouseEvent } from '../../util/qzMouseEvent';
import { findTarget } from '../pressOrder';
import { qzGraphHandler } from './qzGraphHandler';

/** Which cell a press or a release selects, and when: groups come before what they hold. */
const selecting = feature<qzGraphHandler>()({
  /**
   * Whether a press on a cell can mean its parent. `immediate` asks for the press, otherwise it is the release that
   * selects.
   */
  isPropagateSelectionCell(cell: qzCell, immediate: boolean, me: qzMouseEvent): boolean {
    const { graph } = this;
    const parent = graph.getModel().getParent(cell)!;
    if (immediate) {
      const geometry = graph.getModel().isEdge(cell) ? null : graph.getCellGeometry(cell);
      return !graph.isSiblingSelected(cell) && (geometry?.relative === true || !graph.isSwimlane(parent));
    }
    if (!graph.isToggleEvent(me.getEvent())) return !graph.isCellSelected(parent);
    return (
      graph.isCellSelected(parent) ||
      (!graph.isSiblingSelected(cell) && !graph.isCellSelected(cell) && !graph.isSwimlane(parent))
    );
  },

  /** With these keys the innermost cell is meant. */
  isInnermostEvent(me: qzMouseEvent): boolean {
    return this.graph.isToggleEvent(me.getEvent()) && qzEvent.isAltDown(me.getEvent());
  },

  /** The cell that a press selects at once. */
  getInitialCellForEvent(me: qzMouseEvent): qzCell | null {
    const { graph } = this;
    const model = graph.getModel();
    let cell = me.getState()?.cell ?? null;
    if (!cell || this.isInnermostEvent(me) || graph.isCellSelected(cell)) return cell;
    for (;;) {
      const parent: qzCell | null = model.getParent(cell);
      if (!parent || !graph.view.getState(parent) || parent === graph.getCurrentRoot()) return cell;
      if (graph.isCellSelected(parent) || !(model.isVertex(parent) || model.isEdge(parent))) return cell;
      if (!this.isPropagateSelectionCell(cell, true, me)) return cell;
      cell = parent;
    }
  },

  /** True when the release selects, so that a press on something selected can drag the whole selection. */
  isDelayedSelection(cell: qzCell | null, me: qzMouseEvent): boolean {
    const { graph } = this;
    if (!this.isInnermostEvent(me)) {
      for (let next = cell; next; next = graph.getModel().getParent(next)) {
        // In a large selection, not every cell has a handler
        const isHeld = graph.selectionCellsHandler.isHandled(next) || graph.isCellSelected(next);
        if (isHeld) return graph.cellEditor.getEditingCell() !== next;
      }
    }
    return graph.isToggleEvent(me.getEvent());
  },

  selectDelayed(me: qzMouseEvent): void {
    this.selectCellForEvent(this.cell!, me);
  },

  /** Selects what a release on a cell means, and gives it. */
  selectCellForEvent(cell: qzCell, me: qzMouseEvent): qzCell {
    const { graph } = this;
    const model = graph.getModel();
    const state = graph.view.getState(cell);
    if (!state) return cell;

    let selected = cell;
    if (findTarget(graph, me)?.kind !== 'foldingIcon' && !this.isInnermostEvent(me)) {
      const isToggle = graph.isToggleEvent(me.getEvent());
      for (;;) {
        const parent = model.getParent(selected);
        if (!parent || !graph.view.getState(parent) || parent === graph.getCurrentRoot()) break;
        if (!model.isVertex(parent) && (isToggle || !model.isEdge(parent))) break;
        if (!this.isPropagateSelectionCell(selected, false, me)) break;
        selected = parent;
      }
    }
    graph.selectCellForEvent(selected, me.getEvent());
    return selected;
  },

  /** Selects what a click means whose press another handler has taken for a drag that never came. */
  selectForClick(me: qzMouseEvent): void {
    const cell = this.getInitialCellForEvent(me);
    if (!cell || !this.isSelectEnabled()) return;
    if (this.isDelayedSelection(cell, me)) this.selectCellForEvent(cell, me);
    else this.graph.selectCellForEvent(cell, me.getEvent());
    me.consume();
  },
});

type Selecting = typeof selecting;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends Selecting {}
}
extend(qzGraphHandler, selecting);
