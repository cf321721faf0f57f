/*
 * Walks the model depth first from its roots and turns edges that close a cycle, relying on the
 * entry marks that the tracked walk leaves on nodes.
 */
import type { qzCell } from '../../model/qzCell';
import type { qzHierarchicalLayout } from '../qzHierarchicalLayout';
import { qzHierarchicalLayoutStage, turnEdge } from './qzHierarchicalLayoutStage';

/** Turns the edges that lead back to where they come from. */
export class qzMinimumCycleRemover extends qzHierarchicalLayoutStage {
  layout: qzHierarchicalLayout;

  constructor(layout: qzHierarchicalLayout) {
    super();
    this.layout = layout;
  }

  override execute(_parent: qzCell | null): void {
    const model = this.layout.getModel();
    model?.visit(
      (parent, node, edge) => {
        // With A to B to C to A, the walk is still below A when C leads there, so that last edge
        // is turned.
        if (parent && edge && node.isAncestor(parent)) turnEdge(edge);
      },
      model.getRootNodes(),
      true,
    );
  }
}
