import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { qzConstants } from '../../core/util/qzConstants';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { addRule } from '../graph/rules';
import { isHorizontal, spacing, Trees } from './Trees';

const { DIRECTION_EAST: EAST, DIRECTION_WEST: WEST, DIRECTION_NORTH: NORTH, DIRECTION_SOUTH: SOUTH } = qzConstants;

/** A node with what is shown below it. */
interface Branch {
  cell: qzCell;
  nodes: { cell: qzCell; place: qzRectangle }[];
  shift: number;
}

/** Branches that grow into each other move apart. */
const separating = feature<Trees>()({
  /**
   * Makes room for nodes that have just come to their places: where one of them lies on another node, the branches
   * behind it move on, or with `after` off those before it move back. This goes on at every node above.
   */
  separateBranches(node: qzCell, direction: string, arrived: Set<qzCell>, after = true): void {
    const { graph } = this;
    const visited = new Set<qzCell>();
    let growth = direction;
    for (let cell = node; !visited.has(cell); growth = this.getTreeDirection(cell)) {
      visited.add(cell);
      const parentNode = this.getParentNode(cell);
      if (!parentNode) return;
      const isColumn = isHorizontal(growth);
      const siblings = this.getChildNodes(parentNode).filter(
        sibling => sibling === cell || !graph.view.getState(sibling) || this.getTreeDirection(sibling) === growth,
      );
      const branches = siblings.map(sibling => this.getBranch(sibling, isColumn));
      for (const { cell: top, shift } of getShifts(branches, isColumn, after, arrived)) {
        const moved = graph.collectSubtree(top);
        for (const part of moved) arrived.add(part);
        graph.cellsMoved([...moved], isColumn ? 0 : shift, isColumn ? shift : 0, false, true);
      }
      cell = parentNode;
    }
  },

  /** While a branch was folded, other nodes may have come to where it was, and its container may have become smaller. */
  makeRoomForUnfolded(node: qzCell): void {
    const { graph } = this;
    if (!this.isSubtreeMoving(node)) return;
    const branch = graph.collectSubtree(node);
    const nodes = graph.getChildVertices(node.parent).filter(cell => graph.model.getEdgeCount(cell) > 0);
    const shown = nodes.filter(cell => branch.has(cell) && cell !== node);
    const area = graph.getBoundingBoxFromGeometry(shown);
    const others = nodes.filter(cell => !branch.has(cell) && area && qzUtils.intersects(area, cell.geometry!));
    const isCovered = (cell: qzCell): boolean =>
      others.some(other => qzUtils.intersects(cell.geometry!, other.geometry!));
    if (shown.some(isCovered)) this.separateBranches(node, this.getTreeDirection(node), branch);
  },

  /**
   * Called for a node whose text has changed its size. It keeps its distance from the node above it and from those
   * below it, which `growth` says for the node itself. Other branches make room.
   */
  keepDistances(node: qzCell, before: qzRectangle, growth: string): void {
    const { graph } = this;
    const { width, height } = graph.getCellGeometry(node)!;
    const [wider, higher] = [width - before.width, height - before.height];
    if (wider === 0 && higher === 0) return;
    const isRoot = !this.getParentEdge(node);
    // The left upper corner has stayed.
    const [dx, dy] = isRoot ? [0, 0] : [growth === WEST ? -wider : 0, growth === NORTH ? -higher : 0];
    const moved = new Set<qzCell>();
    if (dx !== 0 || dy !== 0) {
      graph.collectSubtree(node, moved);
      graph.cellsMoved([...moved], dx, dy, false, true);
    }
    for (const child of this.getChildNodes(node)) {
      const direction = isRoot ? this.getTreeDirection(child) : growth;
      const distance = direction === EAST ? [wider, 0] : direction === SOUTH ? [0, higher] : null;
      const branch = [...graph.collectSubtree(child)].filter(cell => !moved.has(cell));
      for (const cell of branch) moved.add(cell);
      if (distance) graph.cellsMoved(branch, distance[0], distance[1], false, true);
    }
    if (!isRoot && isHorizontal(growth)) {
      // Lines that ran level into it go on doing so.
      const lineAt = 0.5 + qzUtils.getNumber(graph.getCurrentCellStyle(node), 'routingCenterY', 0);
      graph.cellsMoved([node], 0, -lineAt * higher, false, true);
    }
    this.separateBranches(node, growth, moved.add(node));
  },

  /** The nodes below the top one take up the gap to their parent node, too, where their lines run. */
  getBranch(top: qzCell, isColumn: boolean): Branch {
    const { graph } = this;
    const [cross, crossSize] = isColumn ? (['x', 'width'] as const) : (['y', 'height'] as const);
    const cells = [...graph.collectSubtree(top)].filter(
      cell => graph.model.isVertex(cell) && graph.isCellVisible(cell),
    );
    const nodes = cells.map(cell => {
      const place = this.getPlace(cell);
      const parentNode = cell === top ? null : this.getParentNode(cell);
      if (!parentNode) return { cell, place };
      const above = this.getPlace(parentNode);
      const [before, after] = [
        place[cross] - above[cross] - above[crossSize],
        above[cross] - place[cross] - place[crossSize],
      ];
      if (before > 0) place[cross] -= before;
      place[crossSize] += Math.max(before, after, 0);
      return { cell, place };
    });
    return { cell: top, nodes, shift: 0 };
  },
});

/** The branches that have to move, with how far. Those that already lay on each other may stay so. */
function getShifts(branches: Branch[], isColumn: boolean, after: boolean, arrived: Set<qzCell>): Branch[] {
  const [start, size, cross, crossSize] = isColumn
    ? (['y', 'height', 'x', 'width'] as const)
    : (['x', 'width', 'y', 'height'] as const);
  const sign = after ? 1 : -1;
  const middle = ({ nodes: [top] }: Branch): number => top.place[start] + top.place[size] / 2;
  const ordered = branches.filter(({ nodes }) => nodes.length > 0).sort((a, b) => sign * (middle(a) - middle(b)));
  const passed: Branch['nodes'] = [];
  let shift = 0;
  for (const branch of ordered) {
    for (const { place } of branch.nodes) place[start] += sign * shift;
    let missing = 0;
    let isHit = false;
    for (const { cell, place } of branch.nodes) {
      for (const other of passed) {
        const isBeside =
          place[cross] < other.place[cross] + other.place[crossSize] &&
          other.place[cross] < place[cross] + place[crossSize];
        if (!isBeside) continue;
        const [first, second] = after ? [other.place, place] : [place, other.place];
        missing = Math.max(missing, first[start] + first[size] + spacing - second[start]);
        isHit ||= qzUtils.intersects(place, other.place) && (shift > 0 || arrived.has(cell) || arrived.has(other.cell));
      }
    }
    if (isHit) {
      for (const { place } of branch.nodes) place[start] += sign * missing;
      shift += missing;
    }
    branch.shift = sign * shift;
    passed.push(...branch.nodes);
  }
  return ordered.filter(branch => branch.shift !== 0);
}

type Separating = typeof separating;
declare module './Trees' {
  interface Trees extends Separating {}
}
extend(Trees, separating);

addRule(({ trees }, { collapsed, visible }) => {
  for (const [node, wasCollapsed] of collapsed) {
    const isUnfolded = wasCollapsed && trees?.getChildNodes(node).some(child => visible.get(child) === false);
    if (isUnfolded) trees!.makeRoomForUnfolded(node);
  }
});
