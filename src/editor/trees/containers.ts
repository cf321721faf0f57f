import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGeometry } from '../../core/model/qzGeometry';
import { transaction } from '../../core/model/transaction';
import { qzRectangle } from '../../core/util/qzRectangle';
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
  isGrowing(container: qzCell | null, node: qzCell): container is qzCell {
    const { graph } = this;
    const isRelative = graph.getCellGeometry(node)?.relative === true;
    return graph.model.isVertex(container) && graph.isExtendParent(node) && !isRelative && !this.hasLayoutParent(node);
  },

  getExcess(container: qzCell, { x, y, width, height }: qzGeometry): Sides {
    const outer = this.graph.getCellGeometry(container)!;
    const title = this.graph.getActualStartSize(container);
    return {
      left: title.x - x,
      top: title.y - y,
      right: x + width - (outer.width - title.width),
      bottom: y + height - (outer.height - title.height),
    };
  },

  /** Lets the container of a node grow on all sides until its nodes fit. False if it can't. */
  fitContainer(node: qzCell): boolean {
    const { graph } = this;
    const { model } = graph;
    const container = model.getParent(node);
    if (!this.isGrowing(container, node)) return false;
    const excess = this.getExcess(container, graph.getCellGeometry(node)!);
    if (sides.every(side => excess[side] <= 0)) return true;

    // All nodes at once, since each change of the container checks them again
    const added: Sides = { left: 0, top: 0, right: 0, bottom: 0 };
    for (const child of model.getChildVertices(container)) {
      const geometry = graph.getCellGeometry(child);
      if (!geometry || geometry.relative) continue;
      const missing = this.getExcess(container, geometry);
      for (const side of sides) if (missing[side] > 0) added[side] = Math.max(added[side], missing[side] + spacing);
    }
    const { left, top, right, bottom } = added;
    const outer = graph.getCellGeometry(container)!;
    transaction(model, () => {
      graph.cellsMoved([...container.children!], left, top);
      const bounds = new qzRectangle(
        outer.x - left,
        outer.y - top,
        outer.width + left + right,
        outer.height + top + bottom,
      );
      graph.cellsResized([container], [bounds], false);
    });
    return true;
  },
});

type Containers = typeof containers;
declare module './Trees' {
  interface Trees extends Containers {}
}
extend(Trees, containers);
