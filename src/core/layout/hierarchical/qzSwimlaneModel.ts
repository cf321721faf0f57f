import type { qzCell } from '../../model/qzCell';
import type { qzSwimlaneLayout } from '../qzSwimlaneLayout';
import type { qzGraphHierarchyEdge } from './qzGraphHierarchyEdge';
import { qzGraphHierarchyModel } from './qzGraphHierarchyModel';
import type { qzGraphHierarchyNode } from './qzGraphHierarchyNode';

/** The vertices of all lanes. The ranks of each lane follow those of the lane before it. */
export class qzSwimlaneModel extends qzGraphHierarchyModel {
  /** The number of ranks inside each lane. */
  ranksPerGroup: number[] = [];
  private laneCount: number;

  constructor(
    layout: qzSwimlaneLayout,
    vertices: Iterable<qzCell>,
    roots: qzCell[] | null,
    parent: qzCell | null,
    tightenToSource = false,
  ) {
    super(layout, vertices, roots, parent, tightenToSource);
    this.laneCount = Math.max(1, layout.swimlanes.length);
    for (const node of this.nodes) node.swimlaneIndex = layout.getLaneIndex(node.cell);
  }

  /** Between lanes, walks only go to the later one: edges that come back are followed, and turned, from this side. */
  protected override getEdgesToFollow(node: qzGraphHierarchyNode): qzGraphHierarchyEdge[] {
    const lane = node.swimlaneIndex;
    const onwards = node.connectsAsSource.filter(edge => edge.target.swimlaneIndex >= lane);
    const back = node.connectsAsTarget.filter(edge => edge.source.swimlaneIndex > lane);
    return [...onwards, ...back];
  }

  override initialRank(): void {
    const lanes: qzGraphHierarchyNode[][] = Array.from({ length: this.laneCount }, () => []);
    for (const node of this.nodes) lanes[node.swimlaneIndex].push(node);
    this.ranksPerGroup = lanes.map(nodes => this.rankNodes(nodes));
    let next = 0;
    for (let lane = lanes.length - 1; lane >= 0; lane--) {
      for (const node of lanes[lane]) node.maxRank += next;
      next += this.ranksPerGroup[lane];
    }
    this.maxRank = next - 1;
  }
}
