import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { transaction } from '../../core/model/transaction';
import { qzConstants } from '../../core/util/qzConstants';
import { qzPoint } from '../../core/util/qzPoint';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { originOfChildren, placeOnCanvas } from '../../core/view/qzGraph/canvasPlace';
import type { Graph } from '../graph';
import { isHorizontal, Trees } from './Trees';

const { DIRECTION_EAST, DIRECTION_WEST, DIRECTION_NORTH, DIRECTION_SOUTH } = qzConstants;

/** Distance between a node and its children, and between siblings. */
const level = 40;
const spacing = 10;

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
    const [newEdge, newNode] = this.graph.cloneCells([edge, node], true, null, true);
    clearRoute(newEdge);
    newNode.setCollapsed(false);
    if (newNode.getAttribute('treeRoot') != null) this.graph.setAttributeForCell(newNode, 'treeRoot', null);
    return [newEdge, newNode];
  },

  /** Where the next child of a node goes, in the space of the node's container. */
  getChildPlace(cell: qzCell, { width, height }: Size, direction: string): qzPoint {
    const { graph } = this;
    const node = graph.getCellGeometry(cell)!;
    const origin = originOfChildren(graph, graph.model.getParent(cell));
    let children: qzRectangle | null = null;
    for (const child of this.getChildNodes(cell)) {
      const geometry = graph.isCellVisible(child) ? graph.getCellGeometry(child) : null;
      if (!geometry) continue;
      const { x, y } = placeOnCanvas(graph, child, geometry);
      const bounds = new qzRectangle(x - origin.x, y - origin.y, geometry.width, geometry.height);
      if (children) children.add(bounds);
      else children = bounds;
    }
    const beside = children
      ? { x: children.x + children.width + spacing, y: children.y + children.height + spacing }
      : { x: node.x + (node.width - width) / 2, y: node.y + (node.height - height) / 2 };
    if (direction === DIRECTION_SOUTH) return new qzPoint(beside.x, node.y + node.height + level);
    if (direction === DIRECTION_NORTH) return new qzPoint(beside.x, node.y - height - level);
    return new qzPoint(direction === DIRECTION_WEST ? node.x - width - level : node.x + node.width + level, beside.y);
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
      const added = graph.addCells([edge, child], parent, null, cell, child);
      if (!parentEdge) graph.applyNewEdgeStyle(child, [edge], growth);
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
      const node = graph.getCellGeometry(cell)!;
      const isColumn = isHorizontal(this.getTreeDirection(cell));
      const dx = isColumn ? 0 : after ? node.width + spacing : -(geometry.width + spacing);
      const dy = isColumn ? (after ? node.height + spacing : -(geometry.height + spacing)) : 0;
      geometry.translate(dx, dy);

      const state = view.getState(cell);
      if (state) {
        const place = qzRectangle.fromRectangle(state);
        place.x += dx * view.scale;
        place.y += dy * view.scale;
        this.makeRoom(cell, parentNode, place, isColumn, after);
      }
      return graph.addCells([edge, sibling], model.getParent(cell), null, parentNode, sibling);
    });
  },

  /** Moves the siblings on one side of a node away from a place on the screen, if one of them is in the way. */
  makeRoom(cell: qzCell, parentNode: qzCell, place: qzRectangle, isColumn: boolean, after: boolean): void {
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
    if (shift === 0) return;
    const distance = after ? shift : -shift;
    graph.moveCells([...moved], isColumn ? 0 : distance, isColumn ? distance : 0);
  },

  /** Adds a node between another one and its parent node. What is below moves on by a level. */
  addParent(cell: qzCell): qzCell[] {
    const { graph } = this;
    const { model } = graph;
    return transaction(model, () => {
      const parentEdge = this.getParentEdge(cell)!;
      const direction = this.getTreeDirection(cell);
      const { width, height } = graph.getCellGeometry(cell)!;
      const [edge, node] = this.copyNode(cell, parentEdge);
      const added = graph.addCells([edge, node], model.getParent(cell), null, node, cell);
      model.setTerminal(parentEdge, node, false);

      const dx = isHorizontal(direction) ? width + level : 0;
      const dy = isHorizontal(direction) ? 0 : height + level;
      const sign = direction === DIRECTION_NORTH || direction === DIRECTION_WEST ? -1 : 1;
      graph.moveCells([...graph.collectSubtree(cell)], sign * dx, sign * dy);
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
