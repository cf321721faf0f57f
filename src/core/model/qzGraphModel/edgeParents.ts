import { extend, feature } from '../../compose';
import { qzPoint } from '../../util/qzPoint';
import { getLastParent } from '../connections';
import type { qzCell } from '../qzCell';
import { transaction } from '../transaction';
import { qzGraphModel } from './qzGraphModel';

/** Where the coordinates inside a cell start: the positions of the cell and of everything around it. */
export function getInnerOrigin(cell: qzCell | null): qzPoint {
  const origin = new qzPoint();
  for (let parent = cell; parent !== null; parent = getLastParent(parent)) {
    const geometry = parent.getGeometry();
    if (geometry === null || geometry.relative) continue;
    origin.x += geometry.x;
    origin.y += geometry.y;
  }
  return origin;
}

/** The centre of a cell, as seen from inside another one. */
export function getCentre(cell: qzCell, parent: qzCell | null): qzPoint {
  const { geometry } = cell;
  const [own, from] = [getInnerOrigin(cell), getInnerOrigin(parent)];
  return new qzPoint(own.x - from.x + (geometry?.width ?? 0) / 2, own.y - from.y + (geometry?.height ?? 0) / 2);
}

/**
 * Keeps edges in the same group as what they connect, so that they move, fold and vanish with it. Only edges in another
 * layer stay there: this layer shows and hides them.
 */
const edgeParents = feature<qzGraphModel>()({
  /** Updates every edge that lies in a branch or ends there. Edges of the layer that the branch came from follow it. */
  updateEdgeParents(cell: qzCell, formerLayer: qzCell | null = null): void {
    const edges = new Set<qzCell>();
    for (const descendant of this.getDescendants(cell)) {
      if (this.isEdge(descendant)) edges.add(descendant);
      for (const edge of descendant.edges ?? []) edges.add(edge);
    }
    for (const edge of edges) this.updateEdgeParent(edge, this.root, formerLayer);
  },

  /** Moves an edge to the nearest common ancestor of its terminals. Its points stay where they are on the page. */
  updateEdgeParent(edge: qzCell, root?: qzCell, formerLayer: qzCell | null = null): void {
    const source = this.getTerminal(edge, true);
    const target = this.getTerminal(edge, false);
    if (source === null || target === null) return;
    // Most edges lie beside both of their terminals
    const { parent: present } = edge;
    if (present === source.parent && present === target.parent && present?.edge === false) return;
    const top = root ?? this.root;
    if (!this.isAncestor(top, edge) || !this.isAncestor(top, source) || !this.isAncestor(top, target)) return;

    const layer = this.getLayer(edge);
    const common = this.getNearestCommonAncestor(source, target);
    const parent = common && (layer === formerLayer || layer === this.getLayer(common)) ? common : layer;
    if (parent === null || parent === this.getParent(edge) || this.isAncestor(edge, parent)) return;

    const from = getInnerOrigin(this.getParent(edge));
    const to = getInnerOrigin(parent);
    const geometry = this.getGeometry(edge)?.clone();
    transaction(this, () => {
      if (geometry && !from.equals(to)) {
        geometry.translate(from.x - to.x, from.y - to.y);
        this.setGeometry(edge, geometry);
      }
      this.add(parent, edge);
    });
  },

  /** The innermost cell that can hold what connects two cells, or null when these lie in different layers. */
  getNearestCommonAncestor(a: qzCell, b: qzCell): qzCell | null {
    // A loop belongs beside its vertex, not into it, and an edge holds only its labels
    let parent = a === b ? this.getParent(a) : a;
    while (parent !== null && (this.isEdge(parent) || !this.isAncestor(parent, b))) parent = this.getParent(parent);
    return this.isRoot(parent) ? null : parent;
  },

  /** The layer that a cell is or lies in. */
  getLayer(cell: qzCell | null): qzCell | null {
    let layer = cell;
    while (layer !== null && !this.isLayer(layer)) layer = this.getParent(layer);
    return layer;
  },
});

type EdgeParents = typeof edgeParents;
declare module './qzGraphModel' {
  interface qzGraphModel extends EdgeParents {}
}
extend(qzGraphModel, edgeParents);
