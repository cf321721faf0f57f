import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { qzCompactTreeLayout, type TreeNode } from './qzCompactTreeLayout';

const CIRCLE = 2 * Math.PI;

/** A tree whose levels are circles around the root. */
export class qzRadialTreeLayout extends qzCompactTreeLayout {
  constructor(graph: qzGraph) {
    super(graph, false);
  }

  /** Every branch gets its part of the circle, by the room that its vertices need side by side. */
  protected override placeNodes(nodes: TreeNode[]): void {
    const weights = new Map<TreeNode, number>();
    for (let i = nodes.length - 1; i >= 0; i--) {
      const own = getReach(nodes[i]) + this.nodeDistance / 2;
      const branches = nodes[i].children.reduce((sum, child) => sum + weights.get(child)!, 0);
      weights.set(nodes[i], Math.max(own, branches));
    }
    const starts = new Map<TreeNode, number>([[nodes[0], 0]]);
    const angles = new Map<TreeNode, number>();
    const levels: TreeNode[][] = [];
    for (const node of nodes) {
      levels[node.depth] ??= [];
      levels[node.depth].push(node);
      let start = starts.get(node)!;
      const toAngle = CIRCLE / weights.get(nodes[0])!;
      angles.set(node, (start + weights.get(node)! / 2) * toAngle);
      for (const child of node.children) {
        starts.set(child, start);
        start += weights.get(child)!;
      }
    }

    let radius = 0;
    let reach = getReach(nodes[0]);
    for (const level of levels.slice(1)) {
      const largest = level.reduce((max, node) => Math.max(max, getReach(node)), 0);
      radius = Math.max(radius + reach + this.levelDistance + largest, this.getLeastRadius(level, angles));
      reach = largest;
      for (const node of level) {
        // Clockwise, beginning at the top
        node.x = -radius * Math.cos(angles.get(node)!);
        node.y = radius * Math.sin(angles.get(node)!);
      }
    }
  }

  /** The circle is so wide that neighbours don't touch. */
  private getLeastRadius(level: TreeNode[], angles: Map<TreeNode, number>): number {
    return level.reduce((radius, node, i) => {
      const next = level[(i + 1) % level.length];
      const angle = (angles.get(next)! - angles.get(node)! + CIRCLE) % CIRCLE;
      if (next === node || angle >= Math.PI) return radius;
      return Math.max(radius, (getReach(node) + getReach(next) + this.nodeDistance) / (2 * Math.sin(angle / 2)));
    }, 0);
  }

  protected override getBox({ cell, x, y }: TreeNode): qzRectangle {
    const { width, height } = this.graph.getModel().getGeometry(cell)!;
    return new qzRectangle(y - width / 2, x - height / 2, width, height);
  }

  /** Edges run straight. */
  protected override routeEdges(nodes: TreeNode[]): void {
    const edges = nodes.flatMap(node => node.edge ?? []);
    useEdgeStyles(this, edges, false);
    releaseEnds(this, edges, this.visited);
    if (this.resetEdges) for (const edge of edges) this.setEdgePoints(edge, null);
  }
}

/** Half of the diagonal: a vertex has this much room in every direction. */
const getReach = ({ width, height }: TreeNode): number => Math.hypot(width, height) / 2;
