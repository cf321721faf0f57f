/*
 * Moves the selection through a tree, either by a direction on the canvas or by kinship to the
 * selected cell. Directional moves compare the requested direction with the one in which the tree
 * grows, to choose between child, parent and sibling. The other methods take their starting cell
 * from the graph's selection and fall back on containment in the model. Results pass through a
 * shared step that leaves the selection alone when nothing was found, except where the graph
 * itself selects the containing cell.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzEvent } from '../../core/util/qzEvent';
import type { qzCellState } from '../../core/view/qzCellState';
import { isForward, isHorizontal, Trees } from './Trees';

const isContainmentMeant = (event?: Event | null): boolean => event != null && qzEvent.isControlDown(event);
const isVertex = (cell: qzCell): boolean => cell.isVertex();

/** Selecting the relatives of a node. */
const navigation = feature<Trees>()({
  /** The children of a node that lie in one row (or column) with one of them, in the order in which they are seen. */
  getOrderedTargets(cell: qzCell, horizontal: boolean, ref: qzCell): qzCellState[] {
    const { view } = this.graph;
    const [along, length] = horizontal ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const [across, depth] = horizontal ? (['y', 'height'] as const) : (['x', 'width'] as const);
    const end = (state: qzCellState): number => state[along] + state[length];
    const own = view.getState(ref);
    // Without a state for the reference there is no row to compare with; the caller then finds no
    // neighbour and selects nothing.
    if (!own) return [];
    return this.getChildNodes(cell)
      .map(child => view.getState(child))
      .filter(state => state !== null)
      .filter(
        state =>
          Math.min(state[across] + state[depth], own[across] + own[depth]) >= Math.max(state[across], own[across]),
      )
      .sort((a, b) => end(a) - end(b));
  },

  /** Selects the node in a direction from another one: its parent, its first child or a sibling. */
  selectCell(cell: qzCell, direction: string): void {
    const growth = this.getTreeDirection(cell);
    if (growth === direction) {
      this.select(this.getChildNodes(cell).slice(0, 1));
    } else if (isHorizontal(growth) === isHorizontal(direction)) {
      // This starts from the graph's selected cell, not from `cell`, so the two have to be the
      // same here.
      this.selectParent();
    } else {
      const parentNode = this.getParentNode(cell);
      if (!parentNode) return;
      const siblings = this.getOrderedTargets(parentNode, isHorizontal(direction), cell);
      // The list contains the cell itself, so its index plus or minus one is the neighbour; past
      // either end the lookup gives undefined and the selection stays.
      const next = siblings.findIndex(state => state.cell === cell) + (isForward(direction) ? 1 : -1);
      if (siblings[next]) this.select([siblings[next].cell]);
    }
  },

  select(cells: qzCell[]): void {
    const { graph } = this;
    if (cells.length === 0) return;
    graph.setSelectionCells(cells);
    if (cells.length === 1) graph.scrollCellToVisible(cells[0]);
  },

  // Relatives of the selected cell. Where there are none in the tree, and with Control held, what counts is which cell
  // lies inside which.

  selectChildren(event?: Event | null): void {
    const { graph } = this;
    if (graph.getSelectionCount() !== 1) return;
    const cell = graph.getSelectionCell()!;
    const children = isContainmentMeant(event) ? [] : this.getChildNodes(cell);
    this.select(children.length > 0 ? children : graph.model.getChildCells(cell));
  },

  selectDescendants(event?: Event | null): void {
    const { graph } = this;
    const cell = graph.getSelectionCell();
    if (!cell) return;
    const nodes = isContainmentMeant(event) ? [] : [...graph.collectSubtree(cell)].filter(isVertex);
    // The subtree includes the node itself, so a single vertex means that nothing hangs below it.
    this.select(nodes.length > 1 ? nodes : graph.model.getDescendants(cell));
  },

  selectParent(event?: Event | null): void {
    const { graph } = this;
    const cell = graph.getSelectionCell();
    if (!cell) return;
    const parentNode = isContainmentMeant(event) ? null : this.getParentNode(cell);
    if (parentNode) this.select([parentNode]);
    else graph.selectParentCell();
  },

  selectSiblings(event?: Event | null): void {
    const { graph } = this;
    if (graph.getSelectionCount() !== 1) return;
    const cell = graph.getSelectionCell()!;
    const parentNode = isContainmentMeant(event) ? null : this.getParentNode(cell);
    this.select(parentNode ? this.getChildNodes(parentNode) : graph.model.getChildCells(graph.model.getParent(cell)));
  },
});

type Navigation = typeof navigation;
declare module './Trees' {
  interface Trees extends Navigation {}
}
// Runs on import, which is why the index imports this module without using a name from it.
extend(Trees, navigation);
