import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzRectangle } from '../../core/util/qzRectangle';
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
    const [start, size] = isToLeft ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const own = node.geometry!;
    const isBeyond = (child: qzCell): boolean => child.geometry![start] >= own[start] + own[size];
    if (this.getChildNodes(node).every(isBeyond)) this.mirror([...branch], node, this.getPlace(node), isToLeft);
  },

  /** Turns what lies in the container of a node over, sideways or upside down, about the middle of a place on the canvas. */
  mirror(branch: qzCell[], node: qzCell, place: qzRectangle, isSideways: boolean): void {
    const { graph } = this;
    const [start, size] = isSideways ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const origin = this.getPlace(node)[start] - node.geometry![start];
    const turn = (value: number, length = 0): number => 2 * (place[start] - origin) + place[size] - value - length;
    for (const cell of branch) {
      const geometry = cell.parent === node.parent ? graph.getCellGeometry(cell)?.clone() : null;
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
