import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import type { GuideState } from '../qzGuide';
import { qzGraphHandler } from './qzGraphHandler';

/** What the moved cells can be aligned with. */
const guideStates = feature<qzGraphHandler>()({
  /** All vertices of the current layer that have a place of their own. */
  getGuideStates(): GuideState[] {
    const { graph } = this;
    const model = graph.getModel();
    const parent = graph.getDefaultParent();
    const vertices = model.filterDescendants(
      cell => cell !== parent && model.isVertex(cell) && graph.getCellGeometry(cell)?.relative === false,
      parent,
    );
    return graph.view.getCellStates(vertices);
  },

  /**
   * Makes the test for what doesn't count as a guide: besides what moves, everything that has nothing to do with the
   * given one. What counts is the container that the cells are dropped into, its children, and what the cell is
   * connected to. A cell alone in its container has no such company and is aligned with everything.
   */
  createGuideTest(cell: qzCell): (state: GuideState) => boolean {
    const { graph } = this;
    const model = graph.getModel();
    const parent = model.getParent(cell);
    const isAlone = model.getChildCount(parent) < 2;
    const connected = new Set(graph.getOpposites(graph.getEdges(cell), cell));

    return state => {
      const other = state.cell;
      if (!other) return false;
      if (this.isCellMoving(other) && !this.cloning) return true;
      const container = this.target ?? parent;
      return (
        other !== container &&
        !isAlone &&
        !connected.has(other) &&
        (!this.target || model.getChildCount(this.target) >= 2) &&
        model.getParent(other) !== container
      );
    };
  },
});

type GuideStates = typeof guideStates;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends GuideStates {}
}
extend(qzGraphHandler, guideStates);
