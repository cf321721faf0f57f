import type { qzCell } from '../../model/qzCell';
import type { qzSwimlaneLayout } from '../qzSwimlaneLayout';
import { qzHierarchicalLayoutStage, turnEdge } from './qzHierarchicalLayoutStage';

/** Turns the edges that lead back inside a lane, and those from a later lane to an earlier one. */
export class qzSwimlaneOrdering extends qzHierarchicalLayoutStage {
  layout: qzSwimlaneLayout | null = null;

  constructor(layout: qzSwimlaneLayout) {
    super();
    this.layout = layout;
  }

  override execute(_parent: qzCell | null): void {
    const model = this.layout?.getModel();
    model?.visit(
      (parent, node, edge) => {
        if (!parent || !edge) return;
        const isSameLane = parent.swimlaneIndex === node.swimlaneIndex;
        const leadsBack = isSameLane
          ? node.isAncestor(parent)
          : parent.swimlaneIndex < node.swimlaneIndex && edge.source === node;
        if (leadsBack) turnEdge(edge);
      },
      model.getRootNodes(),
      true,
    );
  }
}
