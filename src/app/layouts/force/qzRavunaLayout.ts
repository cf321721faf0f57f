import { releaseEnds, useEdgeStyles } from '../../../core/layout/edgeStyles';
import { findLinks } from '../../../core/layout/links';
import { findParts, joinBoxes, moveBelow, packBoxes } from '../../../core/layout/parts';
import { qzGraphLayout } from '../../../core/layout/qzGraphLayout';
import { uncover } from '../../../core/layout/uncover';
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

  /** Plug-ins name a type, which makes no difference. `apply` runs what changes the diagram, for instance with an animation. */
  constructor(
    graph: Graph,
    readonly layoutType: string | null = null,
    private readonly options: Partial<ForceOptions> = {},
    private readonly apply: (change: () => void) => void = change => change(),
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
      if (graph.model.getRoot() === root) this.apply(() => this.updateGraph(parent));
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
  private updateGraph(parent: qzCell): void {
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

    const parts = this.separateParts(places);
    const links = findLinks(
      this,
      nodes.map(({ cell }) => cell).filter(cell => places.has(cell)),
    );
    const edges = new Set([...links.values()].flat().map(link => link.edge));
    transaction(model, () => {
      const before = new Map([...places.keys()].map(cell => [cell, model.getGeometry(cell)!]));
      const origins = new Map([...places.keys()].map(cell => [cell, graph.getOriginForCell(cell)]));
      for (const [cell, { x, y, width, height }] of places) {
        const origin = places.get(model.getParent(cell)!) ?? origins.get(cell)!;
        this.setVertexBounds(cell, { x: x - origin.x, y: y - origin.y, width, height });
      }
      uncover(this, parent, null, before, parts);
      for (const edge of edges) this.setEdgePoints(edge, null);
      useEdgeStyles(this, edges, false);
      releaseEnds(this, edges, links);
    });
  }

  /**
   * Puts parts that aren't connected side by side, beginning where the diagram was. Those with shapes that can't move
   * stay, and the others find room below them. Gives the bounds of the parts.
   */
  private separateParts(places: Map<qzCell, qzRectangle>): qzRectangle[] {
    const { model } = this.graph;
    const outermost = [...places.keys()].filter(cell => !places.has(model.getParent(cell)!));
    const links = findLinks(this, outermost);
    const parts = findParts(outermost, cell => links.get(cell)!.flatMap(({ source, target }) => [source, target]));
    const fixed = new Set(this.layout!.nodes.filter(node => node.fixed).map(({ cell }) => cell));
    const getBounds = (part: qzCell[]): qzRectangle => joinBoxes(part.map(cell => places.get(cell)!));
    const isFree = (part: qzCell[]): boolean =>
      !part.some(cell => model.getDescendants(cell).some(inner => fixed.has(inner)));
    const free = parts.filter(isFree);
    const staying = parts.filter(part => !free.includes(part)).map(getBounds);
    if (free.length === 0) return staying;

    const boxes = free.map(getBounds);
    const corners = packBoxes(boxes);
    const room = joinBoxes(boxes.map((box, i) => Object.assign(box.clone(), corners[i])));
    const { x, y } = joinBoxes(free.flat().map(cell => this.getPlace(cell)));
    Object.assign(room, { x, y });
    moveBelow(room, staying);
    free.forEach((part, i) => {
      const [dx, dy] = [room.x + corners[i].x - boxes[i].x, room.y + corners[i].y - boxes[i].y];
      for (const cell of part.flatMap(top => model.getDescendants(top))) {
        const place = places.get(cell);
        if (!place) continue;
        place.x = Math.round(place.x + dx);
        place.y = Math.round(place.y + dy);
      }
    });
    return [...staying, ...free.map(getBounds)];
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

/** Plug-ins look for it among the page's globals. */
Object.assign(globalThis, { qzRavunaLayout });
