import { extend, feature } from '../../../../core/compose';
import { findTerminal } from '../../../../core/handler/findTerminal';
import { qzEvent } from '../../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import { HoverIcons } from './HoverIcons';

/** Which vertex has the arrows, and since when. */
const hovering = feature<HoverIcons>()({
  /** The vertex whose arrows are meant by what the pointer is on; none for edges and for what takes no edges. */
  getState(state: qzCellState | null | undefined): qzCellState | null {
    const { graph } = this;
    const cell = state?.cell ?? null;
    const shown = graph.model.contains(cell) ? graph.view.getState(findTerminal(graph, cell)) : null;
    return shown?.style ? shown : null;
  },

  /**
   * Shows the arrows of a vertex once the pointer at (`x`, `y`) has rested on it, and keeps them while it is on its
   * way to one of them. Without a position they don't wait for the pointer to leave the previous vertex.
   */
  update(hovered: qzCellState | null, x?: number | null, y?: number | null): void {
    const { graph } = this;
    this.isAtPointer = x != null && y != null;
    const isOff = String(hovered?.style['allowArrows'] ?? 1) === '0';
    // Several cells that have just been pasted would have those of the first one
    const isOneOfMany = !this.isAtPointer && graph.getSelectionCount() > 1;
    if (!graph.connectionArrowsEnabled || graph.freehand?.isDrawing() || isOff || isOneOfMany) {
      this.reset();
      return;
    }
    const state = graph.isLabelOfEdge(hovered?.cell) ? null : hovered;
    const timeOnTarget = this.measureRest(state, x, y);
    this.setDisplay('');

    const { currentState, bbox } = this;
    const isOutside = bbox !== null && x != null && y != null && !qzUtils.contains(bbox, x, y);
    if (currentState && currentState !== state && timeOnTarget < this.activationDelay && isOutside) {
      this.reset(false);
      return;
    }
    if ((!currentState && timeOnTarget <= this.activationDelay) || state === currentState) return;
    const isDue = (timeOnTarget > this.updateDelay && state) || !bbox || x == null || y == null || isOutside;
    if (!isDue) return;
    if (!state || !graph.isEnabled()) {
      this.reset();
      return;
    }
    this.removeNodes();
    this.setCurrentState(state);
    this.repaint();
    const { constraintHandler } = graph.connectionHandler;
    if (constraintHandler.currentFocus !== state) constraintHandler.reset();
  },

  /** How long the pointer has been on a vertex. Looks again later, since a pointer that rests tells nothing. */
  measureRest(state: qzCellState | null, x?: number | null, y?: number | null): number {
    const { graph } = this;
    if (this.prev === state && !this.isActive()) return this.startTime === null ? 0 : Date.now() - this.startTime;
    this.startTime = Date.now();
    this.prev = state;
    this.clearTimer();
    if (state) {
      this.updateThread = window.setTimeout(() => {
        this.updateThread = null;
        if (this.isActive() || graph.isMouseDown || graph.panningHandler.isActive()) return;
        // The vertex may be gone or locked by now.
        const resting = this.getState(graph.view.getState(state.cell));
        this.prev = resting;
        this.update(resting, x, y);
      }, this.updateDelay + 10);
    }
    return 0;
  },

  setCurrentState(state: qzCellState): void {
    const isUpright = state.style['portConstraint'] !== 'eastwest';
    const arrows = [...(isUpright ? [this.arrowUp, this.arrowDown] : []), this.arrowRight, this.arrowLeft];
    for (const arrow of arrows) this.graph.view.addBelowPanes(arrow);
    this.currentState = state;
  },

  mouseMove(me: qzMouseEvent): void {
    const { graph } = this;
    if (graph.isMouseDown || this.isActive() || !qzEvent.isMouseEvent(me.getEvent())) return;
    this.update(this.getState(me.getState()), me.getGraphX(), me.getGraphY());
  },

  /** Fingers don't hover: for them, the arrows come with the selection. */
  showForSelection(): void {
    const { graph } = this;
    if (graph.getSelectionCount() !== 1 || graph.isEditing()) return;
    const state = this.getState(graph.view.getState(graph.getSelectionCell()));
    if (state && graph.isCellSelected(state.cell)) this.update(state);
  },

  /** Keeps the arrows at their vertex when that has changed or is shown elsewhere. */
  follow(): void {
    if (!this.currentState || this.isActive()) return;
    const state = this.getState(this.graph.view.getState(this.currentState.cell));
    if (!state || state.cell !== this.currentState.cell) {
      this.reset();
      return;
    }
    // Some may find room now, others none any more
    this.removeNodes();
    this.setCurrentState(state);
    this.prev = state;
    this.repaint();
  },
});

type Hovering = typeof hovering;
declare module './HoverIcons' {
  interface HoverIcons extends Hovering {}
}
extend(HoverIcons, hovering);
