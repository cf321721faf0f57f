import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { placeOnCanvas } from '../../core/view/qzGraph/canvasPlace';
import type { Graph } from '../graph';
import { isHorizontal, spacing, Trees } from './Trees';

const { DIRECTION_EAST, DIRECTION_WEST, DIRECTION_NORTH, DIRECTION_SOUTH } = qzConstants;

/** Distance between a node and its children. */
const level = 40;

interface Size {
  width: number;
  height: number;
}

/** A copied edge finds a way of its own. */
function clearRoute(edge: qzCell): void {
  const geometry = edge.getGeometry();
  if (geometry) geometry.points = geometry.sourcePoint = geometry.targetPoint = null;
}

export function copyEdge(graph: Graph, edge: qzCell): qzCell {
  const copy = graph.cloneCell(edge, true, null, true);
  clearRoute(copy);
  return copy;
}

/** New nodes are copies of the one that they are added to, and are linked with edges like its own. */
const growing = feature<Trees>()({
  /** Copies a node together with an edge, which leads to the copy if it has led to the node. */
  copyNode(node: qzCell, edge: qzCell): [edge: qzCell, node: qzCell] {
    const [newEdge, newNode] = this.graph.cloneCells([edge, node]);
    clearRoute(newEdge);
    newNode.setCollapsed(false);
    if (newNode.getAttribute('treeRoot') != null) this.graph.setAttributeForCell(newNode, 'treeRoot', null);
    return [newEdge, newNode];
  },

  /** Adds a copied node, which has its place on the canvas, to the container of the original. */
  addNode(original: qzCell, node: qzCell, edge: qzCell, source: qzCell, target: qzCell): qzCell[] {
    const { graph } = this;
    const added = graph.addCells([edge, node], graph.model.getParent(original), null, source, target, true);
    graph.constrainChild(node, false);
    return added;
  },

  /** Where a vertex lies on the canvas. */
  getPlace(cell: qzCell): qzRectangle {
    const geometry = this.graph.getCellGeometry(cell)!;
    const { x, y } = placeOnCanvas(this.graph, cell, geometry);
    return new qzRectangle(x, y, geometry.width, geometry.height);
  },

  /** Where the next child of a node goes on the canvas. A root can have children on all sides. */
  getChildPlace(cell: qzCell, { width, height }: Size, direction: string): qzPoint {
    const node = this.getPlace(cell);
    const isRoot = !this.getParentEdge(cell);
    const [first, ...others] = this.getChildNodes(cell)
      .filter(child => this.graph.isCellVisible(child) && (!isRoot || this.getTreeDirection(child) === direction))
      .map(child => this.getPlace(child));
    for (const child of others) first.add(child);
    const x = first ? first.x + first.width + spacing : node.x + (node.width - width) / 2;
    const y = first ? first.y + first.height + spacing : node.y + (node.height - height) / 2;
    if (direction === DIRECTION_SOUTH) return new qzPoint(x, node.y + node.height + level);
    if (direction === DIRECTION_NORTH) return new qzPoint(x, node.y - height - level);
    return new qzPoint(direction === DIRECTION_WEST ? node.x - width - level : node.x + node.width + level, y);
  },

  /** Adds a child to a node. A root has no edge that tells the direction: there it is `direction`. */
  addChild(cell: qzCell, direction: string = DIRECTION_EAST): qzCell[] {
    const { graph } = this;
    const parent = graph.model.getParent(cell);
    return transaction(graph.model, () => {
      if (this.isTreeFolding(cell) && graph.isCellCollapsed(cell)) graph.foldTreeCell(false, cell);
      const parentEdge = this.getParentEdge(cell);
      const growth = parentEdge ? this.getTreeDirection(cell) : direction;
      const template = parentEdge ?? graph.createEdge(parent, null, '', null, null, graph.createCurrentEdgeStyle());
      const [edge, child] = this.copyNode(cell, template);
      const geometry = child.getGeometry()!;
      const { x, y } = this.getChildPlace(cell, geometry, growth);
      Object.assign(geometry, { x, y });
      const added = this.addNode(cell, child, edge, cell, child);
      if (!parentEdge) {
        graph.pasteCellStyles([edge]);
        graph.applyNewEdgeStyle(child, [edge], growth);
      }
      this.separateBranches(child, growth, new Set([child]));
      return added;
    });
  },

  /** Adds a node beside another one, below the same parent node. Its siblings on that side make room. */
  addSibling(cell: qzCell, after = true): qzCell[] {
    const { graph } = this;
    const { model, view } = graph;
    return transaction(model, () => {
      const parentEdge = this.getParentEdge(cell)!;
      const parentNode = model.getTerminal(parentEdge, true)!;
      const [edge, sibling] = this.copyNode(cell, parentEdge);
      const geometry = sibling.getGeometry()!;
      const isColumn = isHorizontal(this.getTreeDirection(cell));
      const distance = (isColumn ? geometry.height : geometry.width) + spacing;
      const [dx, dy] = isColumn ? [0, distance] : [distance, 0];
      geometry.translate(after ? dx : -dx, after ? dy : -dy);

      const direction = this.getTreeDirection(cell);
      const arrived = new Set([sibling]);
      const state = view.getState(cell);
      if (state) {
        const place = qzRectangle.fromRectangle(state);
        place.x += (after ? dx : -dx) * view.scale;
        place.y += (after ? dy : -dy) * view.scale;
        for (const moved of this.makeRoom(cell, parentNode, place, isColumn, after)) arrived.add(moved);
      }
      const added = this.addNode(cell, sibling, edge, parentNode, sibling);
      this.separateBranches(sibling, direction, arrived, after);
      return added;
    });
  },

  /**
   * Moves the siblings on one side of a node away from a place on the screen, if one of them is in the way. Gives what
   * has moved.
   */
  makeRoom(cell: qzCell, parentNode: qzCell, place: qzRectangle, isColumn: boolean, after: boolean): Set<qzCell> {
    const { graph } = this;
    const { view } = graph;
    const own = view.getState(cell)!;
    const direction = this.getTreeDirection(cell);
    const [start, size] = isColumn ? (['y', 'height'] as const) : (['x', 'width'] as const);
    const middle = (bounds: qzRectangle): number => bounds[start] + bounds[size] / 2;

    const moved = new Set<qzCell>();
    let shift = 0;
    for (const sibling of this.getChildNodes(parentNode)) {
      const state = view.getState(sibling);
      if (sibling === cell || !state || this.getTreeDirection(sibling) !== direction) continue;
      if (middle(state) >= middle(own) !== after) continue;
      graph.collectSubtree(sibling, moved);
      if (!qzUtils.intersects(state, place)) continue;
      const overlap =
        Math.min(state[start] + state[size], place[start] + place[size]) - Math.max(state[start], place[start]);
      shift = spacing + Math.max(shift, overlap / view.scale);
    }
    if (shift === 0) return new Set();
    const distance = after ? shift : -shift;
    graph.cellsMoved([...moved], isColumn ? 0 : distance, isColumn ? distance : 0, false, true);
    return moved;
  },

  /** Adds a node between another one and its parent node. What is below moves on by a level. */
  addParent(cell: qzCell): qzCell[] {
    const { graph } = this;
    return transaction(graph.model, () => {
      const parentEdge = this.getParentEdge(cell)!;
      const direction = this.getTreeDirection(cell);
      const { width, height } = graph.getCellGeometry(cell)!;
      const [edge, node] = this.copyNode(cell, parentEdge);
      const added = this.addNode(cell, node, edge, node, cell);
      graph.model.setTerminal(parentEdge, node, false);

      const sign = direction === DIRECTION_NORTH || direction === DIRECTION_WEST ? -1 : 1;
      const [dx, dy] = isHorizontal(direction) ? [width + level, 0] : [0, height + level];
      const moved = graph.collectSubtree(cell);
      graph.cellsMoved([...moved], sign * dx, sign * dy, false, true);
      this.separateBranches(node, direction, moved);
      return added;
    });
  },

  /** Adds a node on one side of another one: what it becomes there depends on the way in which the tree grows. */
  addNeighbour(cell: qzCell, direction: string): qzCell[] {
    const growth = this.getTreeDirection(cell);
    if (growth === direction || !this.getParentEdge(cell)) return this.addChild(cell, direction);
    if (isHorizontal(growth) === isHorizontal(direction)) return this.addParent(cell);
    return this.addSibling(cell, direction !== DIRECTION_NORTH && direction !== DIRECTION_WEST);
  },
});

type Growing = typeof growing;
declare module './Trees' {
  interface Trees extends Growing {}
}
extend(Trees, growing);
