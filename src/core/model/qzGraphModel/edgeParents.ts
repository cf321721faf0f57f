import { extend, feature } from '../../compose';
import { qzPoint } from '../../util/qzPoint';
import type { qzCell } from '../qzCell';
import { transaction } from '../transaction';
import { qzGraphModel } from './qzGraphModel';

/** Where the coordinates inside a cell start: the positions of the cell and of everything around it. */
function getInnerOrigin(cell: qzCell | null): qzPoint {
  const origin = new qzPoint();
  for (let parent = cell; parent !== null; parent = parent.parent) {
    const geometry = parent.getGeometry();
    if (geometry === null || geometry.relative) continue;
    origin.x += geometry.x;
    origin.y += geometry.y;
  }
  return origin;
}

/** Keeps edges in the same group as what they connect, so that they move, fold and vanish with it. */
const edgeParents = feature<qzGraphModel>()({
  /** Updates every edge that lies in a branch or ends there. */
  updateEdgeParents(cell: qzCell): void {
    const edges = new Set<qzCell>();
    for (const descendant of this.getDescendants(cell)) {
      if (this.isEdge(descendant)) edges.add(descendant);
      for (const edge of descendant.edges ?? []) edges.add(edge);
    }
    for (const edge of edges) this.updateEdgeParent(edge, this.root);
  },

  /**
   * Moves an edge to the nearest common ancestor of its terminals. Its points stay where they are on the page.
   * An edge between layers stays in its own layer.
   */
  updateEdgeParent(edge: qzCell, root?: qzCell): void {
    const source = this.getTerminal(edge, true);
    const target = this.getTerminal(edge, false);
    if (source === null || target === null) return;
    if (![edge, source, target].every(cell => this.isAncestor(root ?? this.root, cell))) return;

    const parent = this.getNearestCommonAncestor(source, target) ?? getLayer(this, edge);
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
});

/** The layer that a cell lies in. */
function getLayer(model: qzGraphModel, cell: qzCell): qzCell | null {
  let layer = model.getParent(cell);
  while (layer !== null && !model.isLayer(layer)) layer = model.getParent(layer);
  return layer;
}

type EdgeParents = typeof edgeParents;
declare module './qzGraphModel' {
  interface qzGraphModel extends EdgeParents {}
}
extend(qzGraphModel, edgeParents);
