import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzRectangle } from '../../util/qzRectangle';
import type { qzCellState } from '../../view/qzCellState';
import { getSeenBox, qzGuide } from '../qzGuide';
import { qzGraphHandler } from './qzGraphHandler';

/** What moves, from the pressed cell on. */
const moveStart = feature<qzGraphHandler>()({
  /** The cells that are dragged along with the pressed one: none that moves with another one of them anyway. */
  getCells(initialCell: qzCell, cells?: qzCell[] | null): qzCell[] {
    const { graph } = this;
    const model = graph.getModel();
    // Dragged with the key for copies, a cell is on its way although the release would have selected it
    const isSelected = graph.isCellSelected(initialCell) || graph.isAncestorSelected(initialCell);
    if (!cells && !(this.delayedSelection && isSelected) && graph.isCellMovable(initialCell)) {
      return [graph.getCompositeParent(initialCell)];
    }
    const dragged = new Set((cells ?? graph.getSelectionCells()).map(cell => graph.getCompositeParent(cell)));
    const isInside = (cell: qzCell): boolean => {
      for (let parent = model.getParent(cell); parent; parent = model.getParent(parent)) {
        if (dragged.has(parent)) return true;
      }
      return false;
    };
    return graph.getMovableCells([...dragged].filter(cell => !isInside(cell)));
  },

  /** What the cells cover on the screen; null when none of them is shown. */
  getBoundingBox(cells: qzCell[]): qzRectangle | null {
    const { graph } = this;
    const model = graph.getModel();
    let result: qzRectangle | null = null;
    for (const cell of cells) {
      const isVertex = model.isVertex(cell);
      const state = isVertex || model.isEdge(cell) ? graph.view.getState(cell) : null;
      if (!state) continue;
      // Unlike the state, these count a turn. Thousands of shapes out of sight aren't painted just to be measured
      const turned = state.isBare ? graph.view.getTurnedBounds(state) : state.shapeBox;
      const box = (isVertex && turned) || state;
      if (result) result.add(box);
      else result = qzRectangle.fromRectangle(box);
    }
    return result;
  },

  /** The same as an outline in whole pixels that is large enough to be seen. */
  getPreviewBounds(cells: qzCell[]): qzRectangle | null {
    const box = this.getBoundingBox(cells);
    if (!box) return null;
    const { minimumSize } = this;
    const adjust = (start: number, size: number): [number, number] => {
      const length = Math.max(0, size - 1);
      return length < minimumSize
        ? [start - (minimumSize - length) / 2, minimumSize]
        : [Math.round(start), Math.ceil(length)];
    };
    const [x, width] = adjust(box.x, box.width);
    const [y, height] = adjust(box.y, box.height);
    return new qzRectangle(x, y, width, height);
  },

  /** An edge that has its place from what it connects doesn't move by itself. */
  isEdgeFree(edge: qzCell): boolean {
    const { graph } = this;
    const model = graph.getModel();
    return (
      graph.getSelectionCount() > 1 ||
      (graph.getCellGeometry(edge)?.points?.length ?? 0) > 0 ||
      !model.getTerminal(edge, true) ||
      !model.getTerminal(edge, false) ||
      graph.allowDanglingEdges
    );
  },

  /** Begins to move the given cells, or those that belong to the pressed one, from a position in the window. */
  start(cell: qzCell, x: number, y: number, cells?: qzCell[] | null): void {
    const { graph } = this;
    if (this.first || !graph.isCellMovable(cell)) return;
    if (graph.getModel().isEdge(cell) && !this.isEdgeFree(cell)) return;

    this.cell = cell;
    this.first = graph.getContainerPoint(x, y);
    this.cells = cells ?? this.getCells(cell);
    this.bounds = graph.view.getBounds(this.cells);
    this.pBounds = this.getPreviewBounds(this.cells);
    this.cloning = false;
    this.collectMoving();
  },

  /** What moves with the cells, and what they can be aligned with. */
  collectMoving(): void {
    const { graph } = this;
    this.allCells = new Map();
    this.cellCount = 0;
    for (const cell of this.cells!) this.cellCount += this.addStates(cell, this.allCells);
    const [first, ...others] = graph.view.getCellStates(this.cells).map(getSeenBox);
    this.seenBounds = first ? qzRectangle.fromRectangle(first) : null;
    for (const box of others) this.seenBounds!.add(box);
    this.guide?.destroy();
    this.guide = null;
    if (!this.guidesEnabled) return;
    // A selected group is pressed by what it holds, but moves among its own neighbours
    const held = this.cells!.find(cell => graph.getModel().isAncestor(cell, this.cell)) ?? this.cell!;
    this.guide = new qzGuide(graph, this.getGuideStates());
    this.guide.isStateIgnored = this.createGuideTest(held);
  },

  /** Adds the states of a cell and of everything in it. Gives their number. */
  addStates(cell: qzCell, states: Map<qzCell, qzCellState>): number {
    const state = this.graph.view.getState(cell);
    if (!state || states.has(cell)) return 0;
    states.set(cell, state);
    let count = 1;
    for (const child of this.graph.getModel().getChildren(cell) ?? []) count += this.addStates(child, states);
    return count;
  },

  isCellMoving(cell: qzCell): boolean {
    return this.allCells?.has(cell) === true;
  },

  /**
   * True for a cell that the release will take out of its parent, where it still lies while it is dragged. What a dragged
   * cell holds goes with it.
   */
  isCellLeaving(cell: qzCell): boolean {
    const isBound = this.target === null ? !this.leaving : cell.parent === this.target;
    return !isBound && this.isCellMoving(cell) && !(cell.parent && this.isCellMoving(cell.parent));
  },
});

type MoveStart = typeof moveStart;
declare module './qzGraphHandler' {
  interface qzGraphHandler extends MoveStart {}
}
extend(qzGraphHandler, moveStart);
