import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

/** What is added at a place goes into the container that is there, as if it had been dropped. */
const joining = feature<Graph>()({
  /** The uppermost container around the middle of a cell that is larger; none that arranges its contents by itself. */
  getContainerBelow(cell: qzCell): qzCell | null {
    const bounds = this.getBoundingBoxFromGeometry([cell]);
    if (!bounds) return null;
    const { scale, translate, stateIndex } = this.view;
    const x = (bounds.getCenterX() + translate.x) * scale;
    const y = (bounds.getCenterY() + translate.y) * scale;
    const container = stateIndex.getStatesAt(x, y).find(
      state =>
        qzUtils.contains(state, x, y) &&
        state.width > bounds.width * scale &&
        state.height > bounds.height * scale &&
        state.style['childLayout'] == null &&
        // The view may still show another page.
        this.model.contains(state.cell) &&
        this.isContainer(state.cell) &&
        !this.isCellCollapsed(state.cell) &&
        this.isValidDropTarget(state.cell, [cell]),
    );
    return container?.cell ?? null;
  },

  getParentsOfVertices(cells: qzCell[]): (qzCell | null)[] {
    const { model } = this;
    return [...new Set(cells.filter(cell => model.isVertex(cell)).map(cell => model.getParent(cell)))];
  },

  /** The pool of a lane when cells from several of its lanes are dropped there; they are not all meant for that lane. */
  getSharedPool(cells: qzCell[], lane: qzCell | null): qzCell | null {
    const { model } = this;
    if (!lane || !this.isStackChild(lane) || !this.isContainer(lane)) return null;
    const pool = model.getParent(lane);
    const lanes = this.getParentsOfVertices(cells);
    return lanes.length > 1 && lanes.every(other => model.getParent(other) === pool) ? pool : null;
  },

  /** Gives cells that are about to move by a distance to the lanes of a pool that their middles will lie in. */
  enterLanes(cells: qzCell[], pool: qzCell, dx: number, dy: number): void {
    const { model, view } = this;
    for (const cell of cells) {
      const state = model.isVertex(cell) ? view.getState(cell) : null;
      if (!state) continue;
      const x = state.getCenterX() + dx * view.scale;
      const y = state.getCenterY() + dy * view.scale;
      const isAround = (lane: qzCell): boolean => {
        const around = this.isCellCollapsed(lane) ? null : view.getState(lane);
        return around !== null && this.isContainer(lane) && qzUtils.contains(around, x, y);
      };
      const lane = pool.children!.find(isAround);
      if (lane && lane !== model.getParent(cell)) this.cellsAdded([cell], lane, lane.getChildCount(), null, null, true);
    }
  },

  /** Puts new cells of a layer into the containers that they lie in. Edges follow their ends. */
  joinContainers(cells: qzCell[]): void {
    const { model } = this;
    transaction(model, () => {
      for (const cell of cells) {
        const container =
          model.isVertex(cell) && model.isLayer(model.getParent(cell)) ? this.getContainerBelow(cell) : null;
        if (container) this.moveCells([cell], 0, 0, false, container);
      }
    });
  },
});

type Joining = typeof joining;
declare module '../Graph' {
  interface Graph extends Joining {}
}
extend(Graph, joining);
