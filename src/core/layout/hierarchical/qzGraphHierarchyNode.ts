import type { qzCell } from '../../model/qzCell';
import { qzObjectIdentity } from '../../util/qzObjectIdentity';
import { qzGraphAbstractHierarchyCell } from './qzGraphAbstractHierarchyCell';
import type { qzGraphHierarchyEdge } from './qzGraphHierarchyEdge';

/** Where a depth-first walk has come to a node. */
interface Track {
  /** Number of the walk. */
  walk: number;
  from: qzGraphHierarchyNode | null;
  /** Place among the nodes that were reached from the same one. */
  index: number;
  entered: number;
  /** Endless while the walk is still below the node. */
  left: number;
}

/** A vertex in a layered layout. */
export class qzGraphHierarchyNode extends qzGraphAbstractHierarchyCell {
  cell: qzCell;
  id: string;
  connectsAsTarget: qzGraphHierarchyEdge[] = [];
  connectsAsSource: qzGraphHierarchyEdge[] = [];
  /** Place of the vertex's lane among the lanes. */
  swimlaneIndex = 0;
  private track: Track | null = null;

  constructor(cell: qzCell) {
    super();
    this.cell = cell;
    this.id = qzObjectIdentity.get(cell);
  }

  /**
   * The way of the last walk to this node; false before the first one. The codes of the nodes on that way are the
   * beginnings of this one. It is put together on request, since in long chains all codes would fill the memory.
   */
  get hashCode(): number[] | false {
    if (!this.track) return false;
    const code: number[] = [];
    let track: Track | null = this.track;
    while (track) {
      code.push(track.index);
      track = track.from?.track ?? null;
    }
    return [...code, this.track.walk].reverse();
  }

  enter(walk: number, from: qzGraphHierarchyNode | null, index: number, entered: number): void {
    this.track = { walk, from, index, entered, left: Number.POSITIVE_INFINITY };
  }

  leave(left: number): void {
    this.track!.left = left;
  }

  /** True if the last walk has reached the other node by way of this one. */
  isAncestor(other: qzGraphHierarchyNode | null): boolean {
    const [upper, lower] = [this.track, other?.track];
    if (!upper || !lower || upper.walk !== lower.walk) return false;
    return upper.entered < lower.entered && lower.entered < upper.left;
  }

  getRankValue(_layer?: number): number {
    return this.maxRank;
  }

  override isVertex(): boolean {
    return true;
  }

  override getCoreCell(): qzCell {
    return this.cell;
  }

  override getGeneralPurposeVariable(_layer: number): number {
    return this.temp[0];
  }

  override setGeneralPurposeVariable(_layer: number, value: number): void {
    this.temp[0] = value;
  }

  override getConnectedCells(layer: number, above: boolean): qzGraphAbstractHierarchyCell[] {
    return above
      ? this.connectsAsTarget.map(edge => (edge.maxRank === layer + 1 ? edge.source : edge))
      : this.connectsAsSource.map(edge => (edge.minRank === layer - 1 ? edge.target : edge));
  }
}
