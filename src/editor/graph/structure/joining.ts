import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** Which containers cells go into by the place where they lie, not by that of the pointer. */
const joining = feature<Graph>()({
  /** The uppermost container shown at a place that `accepts` takes; none that arranges its contents by itself. */
  getContainerAt(x: number, y: number, accepts: (container: qzCellState) => boolean): qzCell | null {
    const container = this.view.stateIndex.getStatesAt(x, y).find(
      state =>
        qzUtils.contains(state, x, y) &&
        state.style['childLayout'] == null &&
        // The view may still show another page.
        this.model.contains(state.cell) &&
        this.isContainer(state.cell) &&
        !this.isCellCollapsed(state.cell) &&
        accepts(state),
    );
    return container?.cell ?? null;
  },

  /** Puts new cells of a layer into the containers around their middles, if these are larger. Edges follow their ends. */
  joinContainers(cells: qzCell[]): void {
    const { model, view } = this;
    const { scale, translate } = view;
    const joining = new Map<qzCell, qzCell[]>();
    for (const cell of cells) {
      const isFree = model.isVertex(cell) && model.isLayer(model.getParent(cell));
      const bounds = isFree ? this.getBoundingBoxFromGeometry([cell]) : null;
      if (!bounds) continue;
      const container = this.getContainerAt(
        (bounds.getCenterX() + translate.x) * scale,
        (bounds.getCenterY() + translate.y) * scale,
        state =>
          state.width > bounds.width * scale &&
          state.height > bounds.height * scale &&
          this.isValidDropTarget(state.cell, [cell]),
      );
      if (container) joining.set(container, [...(joining.get(container) ?? []), cell]);
    }
    transaction(model, () => {
      for (const [container, group] of joining) this.moveCells(group, 0, 0, false, container);
    });
  },

  getParentsOfVertices(cells: qzCell[]): (qzCell | null)[] {
    const { model } = this;
    return [...new Set(cells.filter(cell => model.isVertex(cell)).map(cell => model.getParent(cell)))];
  },

  /** The pool or the table that a lane, a row or a cell is a compartment of, however deep. */
  getDividedShape(compartment: qzCell | null): qzCell | null {
    let whole: qzCell | null = null;
    for (let cell = compartment; cell; cell = whole) {
      if (!this.isStackChild(cell) && !this.isTableCell(cell) && !this.isTableRow(cell)) break;
      whole = this.model.getParent(cell);
    }
    return whole;
  },

  /** The pool or table when cells from several compartments are dropped into one: they are not all meant for that one. */
  getSharedShape(cells: qzCell[], compartment: qzCell | null): qzCell | null {
    const whole = this.getDividedShape(compartment);
    const parents = whole ? this.getParentsOfVertices(cells) : [];
    return parents.length > 1 && parents.every(parent => this.getDividedShape(parent) === whole) ? whole : null;
  },

  /** Gives cells that are about to move by a distance to the compartments that their middles will lie in. */
  enterCompartments(cells: qzCell[], whole: qzCell, dx: number, dy: number): void {
    const { model, view } = this;
    for (const cell of cells) {
      const state = model.isVertex(cell) ? view.getState(cell) : null;
      if (!state) continue;
      const compartment = this.getContainerAt(
        state.getCenterX() + dx * view.scale,
        state.getCenterY() + dy * view.scale,
        container => this.getDividedShape(container.cell) === whole,
      );
      if (!compartment || compartment === model.getParent(cell)) continue;
      this.cellsAdded([cell], compartment, compartment.getChildCount(), null, null, true);
    }
  },
});

type Joining = typeof joining;
declare module '../Graph' {
  interface Graph extends Joining {}
}
extend(Graph, joining);
