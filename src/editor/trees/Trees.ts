import type { qzCell } from '../../core/model/qzCell';
import type { StyleMap } from '../../core/types';
import { qzConstants } from '../../core/util/qzConstants';
import type { Graph } from '../graph';

const { DIRECTION_EAST, DIRECTION_WEST, DIRECTION_NORTH, DIRECTION_SOUTH } = qzConstants;

/** Distance between siblings. */
export const spacing = 10;

/** True for directions to the left and to the right. */
export const isHorizontal = (direction: string): boolean =>
  direction === DIRECTION_EAST || direction === DIRECTION_WEST;

export const areOpposite = (a: string, b: string): boolean => a !== b && isHorizontal(a) === isHorizontal(b);

/** True for the directions in which siblings follow each other. */
export const isForward = (direction: string): boolean => direction === DIRECTION_EAST || direction === DIRECTION_SOUTH;

/**
 * Lets the user edit groups of connected shapes as trees: organisation charts, mind maps and outlines. There is no tree
 * beside the cells: nodes are the vertices of a container for trees, and each edge leads from a node to one of its
 * children.
 */
export class Trees {
  constructor(readonly graph: Graph) {}

  /** True in a container for trees. */
  hasTreeParent(cell: qzCell): boolean {
    return this.getParentStyle(cell)['containerType'] === 'tree';
  }

  /** True where a layout places the cells: their subtrees don't follow them. */
  hasLayoutParent(cell: qzCell): boolean {
    return this.getParentStyle(cell)['childLayout'] != null;
  }

  private getParentStyle(cell: qzCell): StyleMap {
    const parent = this.graph.model.getParent(cell);
    return parent ? this.graph.getCurrentCellStyle(parent) : {};
  }

  isTreeVertex(cell: qzCell | null | undefined): boolean {
    return cell != null && this.graph.model.isVertex(cell) && this.hasTreeParent(cell);
  }

  /** True for shapes that take what is below them along, also outside of containers for trees. */
  isTreeMoving(cell: qzCell | null | undefined): boolean {
    return this.graph.model.isVertex(cell) && Number(this.graph.getCurrentCellStyle(cell)['treeMoving']) === 1;
  }

  isTreeFolding(cell: qzCell): boolean {
    return this.graph.isTreeFolding(cell);
  }

  isSubtreeMoving(cell: qzCell): boolean {
    return (this.isTreeMoving(cell) || this.isTreeVertex(cell)) && !this.hasLayoutParent(cell);
  }

  /** The edge from the parent node; a root has none. */
  getParentEdge(cell: qzCell): qzCell | null {
    return this.graph.getIncomingTreeEdges(cell)[0] ?? null;
  }

  getParentNode(cell: qzCell): qzCell | null {
    return this.graph.model.getTerminal(this.getParentEdge(cell), true);
  }

  getChildNodes(cell: qzCell): qzCell[] {
    const { model } = this.graph;
    return [...new Set(this.graph.getOutgoingTreeEdges(cell).map(edge => model.getTerminal(edge, false)!))];
  }

  /** The cells that move together with a node, the node first. */
  getSubtree(cell: qzCell): qzCell[] {
    return this.isSubtreeMoving(cell) ? [...this.graph.collectSubtree(cell)] : [cell];
  }

  /** True for a node itself and for those from which edges lead down to it. */
  isAbove(nodes: Set<qzCell>, cell: qzCell): boolean {
    const { model } = this.graph;
    const visited = new Set<qzCell>();
    const pending = [cell];
    while (pending.length > 0) {
      const node = pending.pop()!;
      if (nodes.has(node)) return true;
      if (visited.has(node)) continue;
      visited.add(node);
      for (const edge of model.getIncomingEdges(node)) {
        if (this.graph.isTreeEdge(edge)) pending.push(model.getTerminal(edge, true)!);
      }
    }
    return false;
  }

  /** The way in which the tree grows at a node: away from the side on which the edge from its parent ends. */
  getTreeDirection(cell: qzCell): string {
    const { view } = this.graph;
    const state = view.getState(cell);
    const end = view.getState(this.getParentEdge(cell))?.absolutePoints?.at(-1);
    if (!state || !end) return DIRECTION_EAST;
    // Fixed ends stand on whole pixels, and so beside the border at most scales.
    const isInside = Math.abs(end.x - state.getCenterX()) < state.width / 2 - 1;
    if (isInside && Math.abs(end.y - state.y) < 1) return DIRECTION_SOUTH;
    if (isInside && Math.abs(end.y - state.y - state.height) < 1) return DIRECTION_NORTH;
    return end.x > state.getCenterX() ? DIRECTION_WEST : DIRECTION_EAST;
  }

  /** True when nodes can be added beside this one. */
  canGrow(cell: qzCell): boolean {
    const { graph } = this;
    return graph.isEnabled() && !graph.isCellLocked(graph.model.getParent(cell));
  }
}
