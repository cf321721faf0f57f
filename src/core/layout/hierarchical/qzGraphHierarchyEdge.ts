/*
 * Bundles parallel edges of the diagram into one edge between two nodes, which also fills the
 * ranks between them. Ends and ranks decide what it meets next, so minRank and maxRank must be set
 * before values are stored or neighbours asked for.
 */
import type { qzCell } from '../../model/qzCell';
import { qzObjectIdentity } from '../../util/qzObjectIdentity';
import { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';
import type { qzGraphHierarchyNode } from './qzGraphHierarchyNode';

/** All edges that lead from one vertex to another one in a layered layout. */
export class qzGraphHierarchyEdge extends qzGraphAbstractHierarchyCell {
  edges: qzCell[];
  ids: string[];
  source: qzGraphHierarchyNode;
  target: qzGraphHierarchyNode;
  /** The edges of the diagram run the other way: turned to leave no cycle. */
  isReversed = false;

  constructor(edges: qzCell[], source: qzGraphHierarchyNode, target: qzGraphHierarchyNode) {
    super();
    this.edges = edges;
    this.ids = edges.map(edge => qzObjectIdentity.get(edge));
    this.source = source;
    this.target = target;
  }

  add(edge: qzCell): void {
    this.edges.push(edge);
    this.ids.push(qzObjectIdentity.get(edge));
  }

  /**
   * Swaps only the ends; the lists at both nodes stay as they are, so turnEdge updates those
   * around this call.
   */
  invert(): void {
    [this.source, this.target] = [this.target, this.source];
    this.isReversed = !this.isReversed;
  }

  override isEdge(): boolean {
    return true;
  }

  override getCoreCell(): qzCell | null {
    return this.edges?.[0] ?? null;
  }

  override getGeneralPurposeVariable(layer: number): number {
    // Only ranks strictly between the ends have a slot: from rank 5 to 2, layer 3 uses index 0 and
    // layer 4 index 1.
    return this.temp[layer - this.minRank - 1];
  }

  override setGeneralPurposeVariable(layer: number, value: number): void {
    this.temp[layer - this.minRank - 1] = value;
  }

  override getConnectedCells(layer: number, above: boolean): qzGraphAbstractHierarchyCell[] {
    // Next to an end comes its node, otherwise the edge itself goes on.
    if (above) return [this.maxRank === layer + 1 ? this.source : this];
    return [this.minRank === layer - 1 ? this.target : this];
  }
}
