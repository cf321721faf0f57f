import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { isForward, isHorizontal, Trees } from './Trees';

/** Automatic layouts of a single branch. */
const arranging = feature<Trees>()({
  /** Lets a layout arrange cells. If these are just the branch below a node, it fits in where it hangs afterwards. */
  arrangeBranch(node: qzCell, arrange: () => void): void {
    const { graph } = this;
    const parentNode = this.isSubtreeMoving(node) ? this.getParentNode(node) : null;
    if (!parentNode) {
      arrange();
      return;
    }
    const growth = this.getTreeDirection(node);
    const branch = graph.collectSubtree(node);
    const others = graph.getChildVertices(node.parent).filter(cell => !branch.has(cell));
    const getDistances = (): string => {
      const { x, y } = parentNode.geometry!;
      return others.map(({ geometry }) => `${geometry!.x - x} ${geometry!.y - y}`).join();
    };
    const before = getDistances();
    arrange();
    if (getDistances() !== before) return;
    if (!isForward(growth)) this.turnBranch(node, branch, isHorizontal(growth));
    this.separateBranches(node, growth, branch);
  },

  /** Layouts know only trees that grow to the right or down: the others are turned over, away from their parent node. */
  turnBranch(node: qzCell, branch: Set<qzCell>, isToLeft: boolean): void {
    const { graph } = this;
    const [start, size] = isToLeft ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const own = node.geometry!;
    const isBeyond = (child: qzCell): boolean => child.geometry![start] >= own[start] + own[size];
    if (!this.getChildNodes(node).every(isBeyond)) return;
    const turn = (place: number, length = 0): number => 2 * own[start] + own[size] - place - length;
    for (const cell of branch) {
      const geometry = cell === node || cell.parent !== node.parent ? null : graph.getCellGeometry(cell)?.clone();
      if (!geometry) continue;
      if (cell.isVertex()) geometry[start] = turn(geometry[start], geometry[size]);
      for (const point of geometry.points ?? []) point[start] = turn(point[start]);
      graph.model.setGeometry(cell, geometry);
    }
  },
});

type Arranging = typeof arranging;
declare module './Trees' {
  interface Trees extends Arranging {}
}
extend(Trees, arranging);
