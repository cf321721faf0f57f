import { extend, feature } from '../../core/compose';
import { turnPlace } from '../../core/layout/turnedContent';
import type { qzCell } from '../../core/model/qzCell';
import { qzRectangle } from '../../core/util/qzRectangle';
import { watchGrowth } from '../graph/containers/growingByContents';
import { addRule } from '../graph/rules';
import { spacing, Trees } from './Trees';

/** How far something sticks out on each side, or how much is to be added there. */
interface Sides {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const sides = ['left', 'top', 'right', 'bottom'] as const;

/** A container keeps its tree as it is laid out: instead of pushing nodes back inside, it grows towards them. */
const containers = feature<Trees>()({
  isFollowedByContainer(node: qzCell): boolean {
    const { graph } = this;
    if (!this.isTreeVertex(node) || !node.parent?.vertex || !node.parent.geometry) return false;
    if (this.hasLayoutParent(node)) return false;
    return graph.getCellGeometry(node)?.relative === false && graph.isExtendParent(node);
  },

  getExcess(container: qzCell, { x, y, width, height }: qzRectangle): Sides {
    const outer = this.graph.getCellGeometry(container)!;
    const title = this.graph.getActualStartSize(container);
    return {
      left: title.x - x,
      top: title.y - y,
      right: x + width - (outer.width - title.width),
      bottom: y + height - (outer.height - title.height),
    };
  },

  isStickingOut(node: qzCell): boolean {
    const { graph } = this;
    // As it lies in a container that isn't turned
    const place = turnPlace(graph, node.parent!, qzRectangle.fromRectangle(graph.getCellGeometry(node)!), true);
    const excess = this.getExcess(node.parent!, place);
    return sides.some(side => excess[side] > 0);
  },

  /**
   * Lets a container grow on all sides until its nodes fit, and the container around it, if that has a tree, too. What is to
   * the right of it and below makes way.
   */
  fitContainer(container: qzCell): void {
    const { graph } = this;
    const { model } = graph;
    const added: Sides = { left: 0, top: 0, right: 0, bottom: 0 };
    for (const child of model.getChildVertices(container)) {
      const geometry = graph.getCellGeometry(child);
      if (!geometry || geometry.relative) continue;
      const missing = this.getExcess(container, geometry);
      for (const side of sides) if (missing[side] > 0) added[side] = Math.max(added[side], missing[side] + spacing);
    }
    const { left, top, right, bottom } = added;
    const outer = graph.getCellGeometry(container)!;
    graph.cellsMoved([...container.children!], left, top);
    const bounds = new qzRectangle(outer.x - left, outer.y - top, outer.width + left, outer.height + top);
    graph.cellsResized([container], [bounds], false);
    watchGrowth(graph, container);
    const { x, y, width, height } = bounds;
    graph.cellsResized([container], [new qzRectangle(x, y, width + right, height + bottom)], false);
    if (this.isFollowedByContainer(container) && this.isStickingOut(container)) this.fitContainer(container.parent!);
  },
});

type Containers = typeof containers;
declare module './Trees' {
  interface Trees extends Containers {}
}
extend(Trees, containers);

addRule(({ trees, graphHandler }, { geometries, parents, visible }) => {
  if (!trees) return;
  const containers = new Set<qzCell>();
  // What is dropped on a node comes below it, in the same container
  const isRehung = trees.isNodeTarget(graphHandler.target);
  const look = (node: qzCell): void => {
    const { parent } = node;
    if (!parent || parent.collapsed || containers.has(parent)) return;
    if (!node.visible || (graphHandler.isCellLeaving(node) && !isRehung)) return;
    if (trees.isFollowedByContainer(node) && trees.isStickingOut(node)) containers.add(parent);
  };
  for (const cell of new Set([...geometries.keys(), ...parents.keys(), ...visible.keys()])) {
    look(cell);
    // It may have become smaller
    if (geometries.has(cell)) cell.children?.forEach(look);
  }
  for (const container of containers) trees.fitContainer(container);
});
