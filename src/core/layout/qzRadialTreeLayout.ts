import { qzRectangle } from '../util/qzRectangle';
import type { qzGraph } from '../view/qzGraph';
import { releaseEnds, useEdgeStyles } from './edgeStyles';
import { haveOverlaps } from './organic/overlaps';
import { qzCompactTreeLayout, type TreeNode } from './qzCompactTreeLayout';

const CIRCLE = 2 * Math.PI;
/** How much a circle may be larger than it has to be. */
const TOLERANCE = 2;

interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where a vertex stands on its circle, and the part of the circle that belongs to its branch: clockwise from the top. */
interface Sector {
  middle: number;
  start: number;
  end: number;
}

/** A tree whose levels are circles around the root. */
export class qzRadialTreeLayout extends qzCompactTreeLayout {
  constructor(graph: qzGraph) {
    super(graph, false);
  }

  /** Every level stands on the smallest circle on which its vertices are free of each other and of those inside. */
  protected override placeNodes(nodes: TreeNode[]): void {
    const weights = this.getWeights(nodes);
    const sectors = new Map<TreeNode, Sector>([[nodes[0], { middle: CIRCLE / 2, start: 0, end: CIRCLE }]]);
    const levels: TreeNode[][] = [];
    for (const node of nodes) {
      levels[node.depth] ??= [];
      levels[node.depth].push(node);
    }
    /** The room that a vertex takes, with half of the space to those on its own level or further outside. */
    const toBox = ({ x, y, width, height }: TreeNode, gap: number): Box => ({
      x: y,
      y: x,
      width: height + gap,
      height: width + gap,
    });
    const outerGap = 2 * this.levelDistance - this.nodeDistance;

    let radius = 0;
    /** What stands so far outside that the next level could touch it. */
    let inner = [{ nodes: levels[0], reach: getReach(nodes[0]) }];
    for (const level of levels.slice(1)) {
      const largest = level.reduce((max, node) => Math.max(max, getReach(node)), 0);
      inner = inner.filter(({ reach }) => reach + this.levelDistance > radius - largest);
      const boxes = inner.flatMap(({ nodes: others }) => others.map(node => toBox(node, outerGap)));
      const isFree = (size: number): boolean => {
        placeLevel(level, radius, size, weights, sectors);
        return !haveOverlaps(
          level.map(node => toBox(node, this.nodeDistance)),
          boxes,
        );
      };
      let least = radius;
      let enough = radius + 2 * largest + this.levelDistance;
      while (!isFree(enough)) {
        least = enough;
        enough *= 2;
      }
      while (enough - least > TOLERANCE) {
        const middle = (least + enough) / 2;
        if (isFree(middle)) enough = middle;
        else least = middle;
      }
      placeLevel(level, radius, enough, weights, sectors);
      radius = enough;
      inner.push({ nodes: level, reach: radius + largest });
    }
  }

  /** How large the sectors of branches are, compared with each other. Further outside, the same angle has more room. */
  private getWeights(nodes: TreeNode[]): Map<TreeNode, number> {
    const weights = new Map<TreeNode, number>();
    for (const node of nodes.toReversed()) {
      const own = (getReach(node) + this.nodeDistance / 2) / Math.max(1, node.depth);
      const branches = node.children.reduce((sum, child) => sum + weights.get(child)!, 0);
      weights.set(node, Math.max(own, branches));
    }
    return weights;
  }

  protected override getBox({ cell, x, y }: TreeNode): qzRectangle {
    const { width, height } = this.graph.getModel().getGeometry(cell)!;
    return new qzRectangle(y - width / 2, x - height / 2, width, height);
  }

  /** Edges run straight. */
  protected override routeEdges(nodes: TreeNode[]): void {
    const edges = nodes.flatMap(node => (node.edge ? [node.edge, ...node.parallels] : []));
    useEdgeStyles(this, edges, false);
    releaseEnds(this, edges, this.visited);
    if (this.resetEdges) for (const edge of edges) this.setEdgePoints(edge, null);
  }
}

/** Half of the diagonal: a vertex has this much room in every direction. */
const getReach = ({ width, height }: TreeNode): number => Math.hypot(width, height) / 2;

/** Puts a level on its circle, each vertex in its part of the sector of the one before it. */
function placeLevel(
  level: TreeNode[],
  inner: number,
  radius: number,
  weights: Map<TreeNode, number>,
  sectors: Map<TreeNode, Sector>,
): void {
  // From further round, an edge would lead back through the inner circle.
  const reach = inner > 0 ? Math.acos(inner / radius) : CIRCLE;
  for (const parent of new Set(level.map(node => node.parent!))) {
    const { middle, start, end } = sectors.get(parent)!;
    const last = Math.min(end, middle + reach);
    let from = Math.max(start, middle - reach);
    const sum = parent.children.reduce((total, child) => total + weights.get(child)!, 0);
    const toAngle = (last - from) / sum;
    parent.children.forEach((node, i) => {
      const to = from + weights.get(node)! * toAngle;
      const isLast = i === parent.children.length - 1;
      const angle = (from + to) / 2;
      sectors.set(node, { middle: angle, start: i === 0 ? start : from, end: isLast ? end : to });
      node.x = -radius * Math.cos(angle);
      node.y = radius * Math.sin(angle);
      from = to;
    });
  }
}
