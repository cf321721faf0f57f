import type { qzCell } from '../../model/qzCell';
import type { qzGraphHierarchyEdge } from './qzGraphHierarchyEdge';

/** Base of the steps of a layered layout. */
export class qzHierarchicalLayoutStage {
  execute(_parent: qzCell | null): void {}
}

/** Turns an edge and lists it at its nodes accordingly. */
export function turnEdge(edge: qzGraphHierarchyEdge): void {
  const { source, target } = edge;
  source.connectsAsSource = source.connectsAsSource.filter(other => other !== edge);
  target.connectsAsTarget = target.connectsAsTarget.filter(other => other !== edge);
  edge.invert();
  target.connectsAsSource.push(edge);
  source.connectsAsTarget.push(edge);
}
