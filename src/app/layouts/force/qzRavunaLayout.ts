import { releaseEnds, useEdgeStyles } from '../../../core/layout/edgeStyles';
import { findLinks } from '../../../core/layout/links';
import { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Graph } from '../../../editor/graph';
import type { ForceOptions } from './options';
import { type ForceGroup, GROUP_PADDING, qzRavunaAdaptor } from './qzRavunaAdaptor';

/** Connected shapes attract each other, and all others keep apart. The result comes some frames later. */
export class qzRavunaLayout extends qzGraphLayout {
  declare graph: Graph;
  /** The latest run. */
  layout: qzRavunaAdaptor | null = null;

  /** `apply` runs what changes the diagram, for instance with an animation. */
  constructor(
    graph: Graph,
    private readonly apply: (change: () => void) => void = change => change(),
    private readonly options: Partial<ForceOptions> = {},
  ) {
    super(graph);
  }

  override execute(parent: qzCell): void {
    const { graph } = this;
    this.layout?.finish();
    const { width, height } = graph.pageVisible ? graph.getPageSize() : { width: 800, height: 800 };
    const layout = new qzRavunaAdaptor(graph, [width, height], this.getReachableVertices(parent), this.options);
    this.layout = layout;
    const root = graph.model.getRoot();
    layout.updatePositions = () => {
      // The user may have gone to another page meanwhile.
      if (graph.model.getRoot() === root) this.apply(() => this.updateGraph());
    };
    if (layout.nodes.some(node => !node.fixed)) layout.run();
    else layout.finish();
  }

  /** The ids of what is connected below a cell; undefined when nothing is, and everything may move. */
  getReachableVertices(parent: qzCell | null): Record<string, boolean> | undefined {
    const edges = parent ? this.graph.getEdges(parent, null, true, true, true, true) : [];
    if (!edges.length) return undefined;
    const ends = edges.flatMap(edge => [edge.getTerminal(true), edge.getTerminal(false)]);
    return Object.fromEntries(ends.flatMap(end => (end ? [[end.getId()!, true]] : [])));
  }

  /** Puts the shapes where the engine has moved them, and their groups around them. */
  private updateGraph(): void {
    const { graph } = this;
    const { model } = graph;
    const { nodes, groups } = this.layout!;
    /** Places on the page. */
    const places = new Map<qzCell, qzRectangle>();
    const moved = new Set<qzCell>();
    for (const { cell, x, y, fixed } of nodes) {
      if (!model.contains(cell)) continue;
      const { width, height } = cell.geometry!;
      places.set(
        cell,
        fixed
          ? this.getPlace(cell)
          : new qzRectangle(Math.round(x - width / 2), Math.round(y - height / 2), width, height),
      );
      if (!fixed) moved.add(cell);
    }
    // Groups stand before those that they hold.
    for (const group of groups.toReversed()) {
      if (!model.contains(group.cell)) continue;
      const members = [
        ...group.leaves.map(index => nodes[index].cell),
        ...group.groups.map(index => groups[index].cell),
      ];
      const hasMoved = members.some(member => moved.has(member));
      if (hasMoved) moved.add(group.cell);
      const bounds = members.flatMap(member => places.get(member) ?? []);
      places.set(group.cell, hasMoved ? this.getGroupBounds(group, bounds) : this.getPlace(group.cell));
    }

    const links = findLinks(
      this,
      nodes.map(({ cell }) => cell).filter(cell => places.has(cell)),
    );
    const edges = new Set([...links.values()].flat().map(link => link.edge));
    transaction(model, () => {
      const origins = new Map([...places.keys()].map(cell => [cell, graph.getOriginForCell(cell)]));
      for (const [cell, { x, y, width, height }] of places) {
        const origin = places.get(model.getParent(cell)!) ?? origins.get(cell)!;
        this.setVertexBounds(cell, { x: x - origin.x, y: y - origin.y, width, height });
      }
      for (const edge of edges) this.setEdgePoints(edge, null);
      useEdgeStyles(this, edges, false);
      releaseEnds(this, edges, links);
    });
  }

  private getPlace(cell: qzCell): qzRectangle {
    const { x, y, width, height } = cell.geometry!;
    const origin = this.graph.getOriginForCell(cell);
    return new qzRectangle(x + origin.x, y + origin.y, width, height);
  }

  /** A group around its members, with room for its title. A larger one would lie on its neighbours. */
  private getGroupBounds({ cell }: ForceGroup, members: qzRectangle[]): qzRectangle {
    const bounds = members[0].clone();
    for (const member of members.slice(1)) bounds.add(member);
    const title = this.graph.getActualStartSize(cell, true);
    return new qzRectangle(
      bounds.x - GROUP_PADDING - title.x,
      bounds.y - GROUP_PADDING - title.y,
      bounds.width + 2 * GROUP_PADDING + title.x + title.width,
      bounds.height + 2 * GROUP_PADDING + title.y + title.height,
    );
  }
}
