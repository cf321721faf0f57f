import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { enclose } from '../../util/enclose';
import { qzLog } from '../../util/qzLog';
import { qzRectangle } from '../../util/qzRectangle';
import { qzResources } from '../../util/qzResources';
import { whenHandsRest } from '../../util/whenHandsRest';
import type { qzCellState } from '../qzCellState';
import { TreeRows } from '../routing/treeRows';
import { hasOutdatedChild, visitOutdated } from './outdatedChildren';
import { qzGraphView } from './qzGraphView';

const showStatus = (key: string): void => {
  window.status = qzResources.get(key);
};

/**
 * Brings the states up to date with the model, parents and terminals before what depends on them.
 *
 * First everything is painted, then everything painted is measured: reading a size from the page between two
 * changes costs a layout of the whole page each time.
 */
const validation = feature<qzGraphView>()({
  validate(cell?: qzCell | null): void {
    const start = qzLog.enter('qzGraphView.validate');
    showStatus(this.updatingDocumentResource);
    this.inModelUnits(() => {
      this.resetValidationState();
      this.lateMemory = null;
      this.drawing?.queue.look();
      const root = cell ?? this.currentRoot ?? this.graph.getModel().getRoot();
      // Another diagram, of which nothing is shown yet.
      if (root && !this.getState(root)) this.invalidate(root, true, false);
      this.updateStates(root);
      for (const state of this.strayed) this.repainted.add(state);
      this.strayed.clear();
      for (const repainted of this.repainted) if (this.measureState(repainted)) this.stateIndex.update(repainted);
      this.statesRepainted(this.repainted);
      const bounds = this.drawing && this.getShownBounds(cell);
      if (bounds) this.completeBorder(this.repainted, bounds);
      this.repainted.clear();
      this.placeLateStates();
    });
    this.setGraphBounds(this.getShownBounds(cell) ?? this.getEmptyBounds());
    this.showCells();
    this.graph.cellRenderer.hideCoveredControls(this);
    this.validateBackground();

    this.resetValidationState();
    showStatus(this.doneResource);
    qzLog.leave('qzGraphView.validate', start);
  },

  updateStates(root: qzCell | null): void {
    this.rememberRoutes(() => {
      this.placeCells(root);
      this.placeLines(root);
      this.validateCellState(root);
    });
  },

  placeCells(root: qzCell | null): void {
    this.validateCell(root);
    this.placeVertices(root);
    this.steps.tellEdges();
  },

  /** Meanwhile the routing may remember what it has found out about edges: nothing moves any more. */
  rememberRoutes(work: () => void): void {
    this.expectedRoutes = new Map();
    this.treeRows = new TreeRows();
    this.rerouted = null;
    try {
      work();
    } finally {
      this.expectedRoutes = null;
      this.treeRows = null;
    }
  },

  /** Edges look out for what stands in their way, so all vertices get their place first, but for those on edges. */
  placeVertices(cell: qzCell | null): void {
    const state = this.getState(cell);
    if (!cell || !state || cell.edge) return;
    if (state.invalid && cell.vertex) {
      this.updateStyle(state);
      if (!this.placed.has(state)) {
        this.updateCellState(state);
        this.stateIndex.update(state);
        this.placed.add(state);
        this.steps.place(state);
      }
    }
    visitOutdated(this, cell, child => this.placeVertices(child));
  },

  /** Notes what a repainted state covers now. False when that is the same as before. */
  measureState(state: qzCellState): boolean {
    return this.inModelUnits(() => this.measureInModelUnits(state));
  },

  measureInModelUnits(state: qzCellState): boolean {
    if (this.unrouted.has(state)) return false;
    if (state.isBare && state.boundingBox && this.isPaintedInPlace(state)) return false;
    const before = state.boundingBox;
    if (!state.isBare) this.updateBoundingBox(state);
    const box = state.isBare ? this.getTurnedBounds(state) : this.getBoundingBox(state, false);
    const isSame = before?.equals(box) === true;
    if (!isSame) {
      // Most labels lie within their shapes: one rectangle will do for both
      const shapeBox = state.paintedShape?.boundingBox;
      state.boundingBox = shapeBox?.equals(box) ? shapeBox : box;
      this.extent.update(state);
    }
    // Also a shape of the same size may lie in another sheet now
    this.drawing?.areas.cover(state);
    return !isSame;
  },

  /** The same for states that were painted after their validation. Texts may know their size only now. */
  measureLate(states: ReadonlySet<qzCellState>): void {
    for (const state of states) if (this.measureState(state)) this.stateIndex.update(state);
    const bounds = this.getShownBounds();
    if (!bounds || bounds.equals(this.graphBounds)) return;
    this.setGraphBounds(bounds);
    this.fitCanvasLate();
  },

  /**
   * Gives the diagram the room that it needs, as has turned out without a change of it. That may move the view: while a
   * button is held it waits, or what is dragged would land elsewhere.
   */
  fitCanvasLate(): void {
    const { graph } = this;
    if (!graph.isMouseDown) graph.sizeDidChange();
    else whenHandsRest(() => graph.container && graph.sizeDidChange());
  },

  /** For layers in which the look of a cell depends on others. Everything is in its place by now, and measured. */
  statesRepainted(_states: ReadonlySet<qzCellState>): void {},

  resetValidationState(): void {
    this.paintOrder.reset();
  },

  getEmptyBounds(): qzRectangle {
    return new qzRectangle(this.translate.x * this.scale, this.translate.y * this.scale);
  },

  isCellCollapsed(cell: qzCell): boolean {
    return this.graph.isCellCollapsed(cell);
  },

  /** Gives the cells to be shown a state and takes it from all others. */
  validateCell(cell: qzCell | null, visible = true): qzCell | null {
    if (!cell) return null;
    const isRoot = cell === this.currentRoot;
    const state = this.getState(cell, visible);
    const shown = visible && state !== null && (isRoot || this.graph.isCellVisible(cell));
    if (state && !shown) this.removeState(cell);
    const open = shown && (isRoot || !this.isCellCollapsed(cell));
    visitOutdated(this, cell, child => void this.validateCell(child, open));
    this.unfinished.delete(cell);
    if (!shown) this.outdated.delete(cell);
    return cell;
  },

  /** Updates and repaints a cell if it is out of date, and with `recurse` all that it holds. */
  validateCellState(cell: qzCell | null, recurse = true): qzCellState | null {
    const state = this.getState(cell);
    if (!cell || !state) return null;
    if (state.invalid) this.validateInvalidState(cell, state);
    if (!recurse) return state;
    if (!state.invalid) {
      const moved = state.paintedShape !== null && this.stateValidated(state);
      const children = cell.children ?? [];
      // What a cell holds follows it to another place in the order.
      if (moved) for (const child of children) this.markOutdated(child);
      let next = 0;
      const visit = (child: qzCell, i: number): void => {
        this.paintOrder.skip(children, next, i);
        this.validateCellState(child);
        next = i + 1;
      };
      // Edges find their place behind all vertices only where all are gone through
      if (this.graph.keepEdgesInBackground) children.forEach(visit);
      else visitOutdated(this, cell, visit);
      this.paintOrder.skip(children, next, children.length);
    }
    this.markValidated(cell);
    return state;
  },

  validateInvalidState(cell: qzCell, state: qzCellState): void {
    state.invalid = false;
    this.updateStyle(state);
    const isRoot = cell === this.currentRoot;
    if (!isRoot) this.validateCellState(cell.parent, false);
    for (const source of [true, false]) {
      const terminal = cell.edge ? this.getVisibleTerminal(cell, source) : null;
      const end = this.validateCellState(terminal, false);
      // An edge that can't be shown, or that waits for this one and has no place yet, holds no other edge.
      const isMissing = end !== null && (end.invalid || (end.cell.edge && this.getPoint(end) === null));
      state.setVisibleTerminalState(isMissing ? null : end, source);
    }
    this.adaptStyle(state);
    const isInPlace = this.placed.delete(state);
    if (!isInPlace) this.updateCellState(state);
    if (isRoot || state.invalid) return;
    if (!this.drawing?.queue.postpone(state)) {
      state.isBare = false;
      this.graph.cellRenderer.redraw(state, false, this.isRendering());
    }
    this.repainted.add(state);
    if (!isInPlace) this.stateIndex.update(state);
  },

  updateStyle(state: qzCellState): void {
    if (state.style && !state.invalidStyle) return;
    state.style = this.graph.getCellStyle(state.cell);
    state.invalidStyle = false;
  },

  /** For layers in which the look of a cell depends on what holds or connects it. All of that is in its place by now. */
  adaptStyle(_state: qzCellState): void {},

  /** Keeps the painted order equal to the order of the cells. True when the state's elements had to move. */
  stateValidated(state: qzCellState): boolean {
    const moved = this.paintOrder.place(state);
    if (moved) this.stateIndex.reorder();
    return moved;
  },

  /**
   * Ends the need to visit a cell, unless something in it was left out, or it was painted only after its turn because
   * something in it has asked for its colours.
   */
  markValidated(cell: qzCell): void {
    if (!hasOutdatedChild(this, cell) && !this.paintOrder.isLate(cell)) this.outdated.delete(cell);
  },

  updateBoundingBox(state: qzCellState): void {
    state.shape?.updateBoundingBox();
    state.text?.updateBoundingBox();
  },

  /** What a state's shape and label cover, with `recurse` those of everything in the cell too. */
  getBoundingBox(state: qzCellState | null, recurse?: boolean | null, update = false): qzRectangle | null {
    recurse ??= true;
    const box = enclose(add => {
      const visit = (next: qzCellState | null): void => {
        if (!next) return;
        if (update) this.updateBoundingBox(next);
        add(next.shape?.boundingBox);
        add(next.text?.boundingBox);
        if (recurse) for (const child of next.cell.children ?? []) visit(this.getState(child));
      };
      visit(state);
    });
    return this.showBox(box);
  },

  /** What a cell, the entered group or the whole diagram covers; null when nothing of it is shown. */
  getShownBounds(cell?: qzCell | null): qzRectangle | null {
    const top = cell ?? this.currentRoot;
    const box = this.inModelUnits(() =>
      top ? this.getMeasuredBox(this.getState(top)) : this.extent.get(this.states.map.values()),
    );
    return this.showBox(box);
  },

  /** What a state and everything in its cell covered when they were measured. */
  getMeasuredBox(state: qzCellState | null): qzRectangle | null {
    return enclose(add => {
      const visit = (next: qzCellState | null): void => {
        if (!next) return;
        add(next.boundingBox);
        for (const child of next.cell.children ?? []) visit(this.getState(child));
      };
      visit(state);
    });
  },
});

type Validation = typeof validation;
declare module './qzGraphView' {
  interface qzGraphView extends Validation {}
}
extend(qzGraphView, validation);
