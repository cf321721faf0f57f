import type { qzCell } from '../model/qzCell';
import { qzRectangle } from '../util/qzRectangle';
import { findLinks } from './links';
import { qzEdgeLabelLayout } from './qzEdgeLabelLayout';
import { showArranged } from './showArranged';

/** Trying more edges would take longer than to lay them out. */
const MAX_EDGES = 1000;

/**
 * For the end of an automatic layout: branches that run together at first, or at their end, have their labels where they are
 * apart. These would lie on each other there, and nobody would know which branch they belong to.
 */
export class qzBranchLabelsLayout extends qzEdgeLabelLayout {
  override execute(parent: qzCell): void {
    const { graph } = this;
    const cells = graph.getModel().getDescendants(parent);
    const vertices = cells.filter(
      cell => cell !== parent && cell.vertex && !cell.children?.some(({ vertex }) => vertex),
    );
    const links = [...new Set([...findLinks(this, vertices).values()].flat())];
    const labelled = links.filter(({ edge }) => graph.getLabel(edge) && this.getSiblings(edge).length > 0);
    if (labelled.length === 0 || labelled.length > MAX_EDGES) return;
    showArranged(graph, vertices, links);
    this.uncoverLabels(
      labelled.map(({ edge }) => edge),
      vertices,
    );
  }

  /** The edges that leave the same vertex, or lead to the same one. */
  private getSiblings(edge: qzCell): qzCell[] {
    const leaving = edge.source?.edges?.filter(other => other.source === edge.source) ?? [];
    const arriving = edge.target?.edges?.filter(other => other.target === edge.target) ?? [];
    return [...leaving, ...arriving].filter(other => other !== edge);
  }

  protected override getOtherLines(edge: qzCell): qzRectangle[] {
    const { view } = this.graph;
    return this.getSiblings(edge).flatMap(sibling => {
      const points = view.getState(sibling)?.absolutePoints ?? [];
      return points.slice(1).map((point, i) => {
        const line = new qzRectangle(point.x, point.y, 0, 0);
        line.add(new qzRectangle(points[i].x, points[i].y, 0, 0));
        return line.grow(1);
      });
    });
  }
}
