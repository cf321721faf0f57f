import { LayoutAdaptor } from 'webcola/dist/src/adaptor';
import { type Event, EventType } from 'webcola/dist/src/layout';
import type { qzCell } from '../../../core/model/qzCell';
import { qzDictionary } from '../../../core/util/qzDictionary';
import type { Graph } from '../../../editor/graph';
import { tellShare } from '../../../editor/ui/LongWork';
import { defaultValues, type ForceOptions } from './options';

const LINK_LENGTH = 200;
const LINK_WEIGHT = 0.5;
/** Room between the members of a group and its border. */
export const GROUP_PADDING = 20;
/** Shapes that stand in a line would never leave it, so each begins a little off its place, in another direction. */
const START_SHIFT = 20;
const GOLDEN_ANGLE = 2.4;
/** Milliseconds of work in a frame, which leave the window time to react. */
const FRAME_WORK = 12;

/** A shape as the engine knows it. The place is that of its middle. */
interface ForceNode {
  cell: qzCell;
  x: number;
  y: number;
  width: number;
  height: number;
  /** Other than 0 for a shape that stays where it is. */
  fixed: number;
}

interface ForceLink {
  source: number;
  target: number;
  weight: number;
  length: number;
}

export interface ForceGroup {
  cell: qzCell;
  leaves: number[];
  groups: number[];
  padding: number;
}

interface ActiveVertices {
  /** Whether the engine moves a vertex by itself, by its id. */
  activeVertices: Record<string, boolean>;
  /** The id of the cell with which a vertex moves, by its id. */
  inactiveToActiveMap: Record<string, string>;
}

const doNothing = (): void => {};

class Engine extends LayoutAdaptor {
  /** Gives true at the end. */
  step(): boolean {
    return this.tick();
  }
}

/** One run of forces between connected shapes: what is in a diagram becomes the nodes, links and groups of the engine. */
export class qzRavunaAdaptor {
  static defaultValues = defaultValues;

  /** The number of edge ends at each cell, and at all vertices in it. */
  readonly vertexDegrees = new qzDictionary<number>();
  readonly groupDegrees = new qzDictionary<number>();
  readonly nodes: ForceNode[] = [];
  readonly links: ForceLink[] = [];
  readonly groups: ForceGroup[] = [];
  readonly cellToNode = new Map<qzCell, ForceNode>();
  isStopped = false;
  options: ForceOptions;
  adaptor: Engine | null = null;
  private start = 0;

  /** Without `movableVertices`, which holds their ids, every vertex may move. */
  constructor(
    readonly graph: Graph,
    readonly dimension: [width: number, height: number] = [600, 600],
    movableVertices?: Record<string, boolean>,
    options: Partial<ForceOptions> = {},
  ) {
    this.computeVertexDegrees();
    this.options = { ...qzRavunaAdaptor.defaultValues, ...options };
    this.graphToLayout(movableVertices);
  }

  /** Gets the result. Whoever runs the layout puts its own function here. */
  updatePositions: (isUndoable: boolean) => void = doNothing;

  computeVertexDegrees(): void {
    const { model } = this.graph;
    const cells = Object.values(model.cells ?? {});
    const add = (degrees: qzDictionary<number>, cell: qzCell, count: number): void =>
      degrees.put(cell, (degrees.get(cell) ?? 0) + count);
    for (const edge of cells) {
      const [source, target] = [model.getTerminal(edge, true), model.getTerminal(edge, false)];
      if (!model.isEdge(edge) || !source || !target || source === target) continue;
      add(this.vertexDegrees, source, 1);
      add(this.vertexDegrees, target, 1);
    }
    for (const vertex of cells.filter(cell => model.isVertex(cell))) {
      const degree = this.vertexDegrees.get(vertex) ?? 0;
      for (let cell: qzCell | null = vertex; cell; cell = model.getParent(cell)) add(this.groupDegrees, cell, degree);
    }
  }

  isZeroConnected(groupCell: qzCell): boolean {
    return !this.groupDegrees.get(groupCell);
  }

  /** Whether the engine can see a cell. What lies relative to its parent, as ports do, only moves with that. */
  private isOnView(cell: qzCell): boolean {
    return !!cell.geometry && !cell.geometry.relative && this.graph.isCellVisible(cell);
  }

  /** True for what moves as a whole: plain vertices, folded groups, containers that arrange their children. */
  isLeafOrCollapsed(cell: qzCell): boolean {
    const { model } = this.graph;
    const hasMembers = cell.children?.some(
      child => !model.isVertex(cell) || (model.isVertex(child) && this.isOnView(child)),
    );
    return (
      cell.isCollapsed() ||
      !hasMembers ||
      this.graph.getCurrentCellStyle(cell)['childLayout'] !== undefined ||
      this.isZeroConnected(cell)
    );
  }

  findActiveVertices(graph: Graph): ActiveVertices {
    const { model } = graph;
    const result: ActiveVertices = { activeVertices: {}, inactiveToActiveMap: {} };
    const root = model.getRoot();
    const queue: [cell: qzCell, isActive: boolean, activeParent: qzCell][] = [[root, true, root]];
    for (const [cell, isActive, activeParent] of queue) {
      if (model.isEdge(cell)) continue;
      if (model.isVertex(cell)) result.activeVertices[cell.getId()!] = isActive;
      const areChildrenActive = isActive && !this.isLeafOrCollapsed(cell);
      for (const child of cell.children ?? []) {
        const owner = areChildrenActive ? child : activeParent;
        queue.push([child, areChildrenActive, owner]);
        if (model.isVertex(child)) result.inactiveToActiveMap[child.getId()!] = owner.getId()!;
      }
    }
    return result;
  }

  /** The vertices in a group that move as a whole. */
  getAllVerticesInGroup(groupCell: qzCell, includeCollapsedGroups = false): qzCell[] {
    const found = includeCollapsedGroups && this.isLeafOrCollapsed(groupCell) ? [groupCell] : [];
    const queue = [groupCell];
    for (const cell of queue) {
      if (!this.graph.model.isVertex(cell)) continue;
      if (this.isLeafOrCollapsed(cell)) found.push(cell);
      else queue.push(...(cell.children ?? []));
    }
    return found;
  }

  /** What the engine works with. Vertices that are not on view stay out. */
  private graphToLayout(movableVertices?: Record<string, boolean>): void {
    const { graph, nodes, links, groups, cellToNode } = this;
    const { model } = graph;
    const { activeVertices, inactiveToActiveMap } = this.findActiveVertices(graph);
    const involved = movableVertices && new Set<qzCell | null>();
    for (const id of Object.keys(movableVertices ?? {})) {
      const active = model.getCell(inactiveToActiveMap[id] ?? id);
      for (let cell = active; cell; cell = model.getParent(cell)) involved!.add(cell);
    }
    const nodeIndices: Record<string, number> = {};
    const groupIndices = new Map<qzCell, number>();

    for (const cell of model.getDescendants(model.getRoot())) {
      const id = cell.getId()!;
      if (!activeVertices[id] || !this.isOnView(cell)) continue;
      const geometry = cell.geometry!;
      const outer = groups[groupIndices.get(model.getParent(cell)!) ?? -1];
      // What has no connection is left out, unless it keeps others company in their group.
      if (involved && !outer && !involved.has(cell)) continue;
      if (!this.isLeafOrCollapsed(cell)) {
        outer?.groups.push(groups.length);
        groupIndices.set(cell, groups.length);
        groups.push({ cell, leaves: [], groups: [], padding: GROUP_PADDING });
        continue;
      }
      const origin = graph.getOriginForCell(cell);
      const room = 2 * this.options.nodeSpacing(cell);
      const isFree = graph.isCellMovable(cell);
      const shift = isFree ? START_SHIFT : 0;
      const direction = nodes.length * GOLDEN_ANGLE;
      const node: ForceNode = {
        cell,
        x: origin.x + geometry.getCenterX() + shift * Math.cos(direction),
        y: origin.y + geometry.getCenterY() + shift * Math.sin(direction),
        width: geometry.width + room,
        height: geometry.height + room,
        fixed: isFree ? 0 : 1,
      };
      outer?.leaves.push(nodes.length);
      nodeIndices[id] = nodes.length;
      cellToNode.set(cell, node);
      nodes.push(node);
    }

    const found: ForceLink[] = [];
    for (const edge of Object.values(model.cells ?? {})) {
      const [source, target] = [model.getTerminal(edge, true), model.getTerminal(edge, false)];
      if (!model.isEdge(edge) || !source || !target || source === target) continue;
      found.push(...this.addGroupConstraintLinks(source, target, inactiveToActiveMap, nodeIndices));
    }
    links.push(...this.getUniqueLinks(found));
  }

  createLink(sourceId: string, targetId: string, cellIds: Record<string, number>): ForceLink {
    return { source: cellIds[sourceId], target: cellIds[targetId], weight: LINK_WEIGHT, length: LINK_LENGTH };
  }

  /** The links that stand for an edge. The engine knows none that end at a group, so its members are linked instead. */
  addGroupConstraintLinks(
    groupA: qzCell,
    groupB: qzCell,
    inactiveToActiveMap: Record<string, string>,
    cellIds: Record<string, number>,
  ): ForceLink[] {
    const getIds = (cell: qzCell): string[] => {
      const members = cell.isCollapsed() ? [cell] : this.getAllVerticesInGroup(cell);
      const ids = members.map(member => inactiveToActiveMap[member.getId()!]);
      return [...new Set(ids)].filter(id => cellIds[id] !== undefined);
    };
    const targets = getIds(groupB);
    return getIds(groupA).flatMap(a => targets.filter(b => a !== b).map(b => this.createLink(a, b, cellIds)));
  }

  getUniqueLinks(links: ForceLink[]): ForceLink[] {
    const seen = new Set<string>();
    return links.filter(({ source, target }) => {
      const key = `${source}>${target}`;
      if (seen.has(key)) return false;
      seen.add(key);
      return true;
    });
  }

  run(): Engine {
    const { options } = this;
    const engine = new Engine({
      trigger: (event: Event) => this.onEvent(event),
      kick: () => this.kick(engine),
      drag: doNothing,
      on: doNothing,
    });
    this.adaptor = engine;
    this.start = performance.now();
    engine
      .nodes(this.nodes)
      .links(this.links)
      // The engine puts its own objects in place of the numbers.
      .groups(structuredClone(this.groups.map(({ leaves, groups, padding }) => ({ leaves, groups, padding }))) as any)
      .size(this.dimension)
      .linkDistance(((link: ForceLink) => link.length) as any)
      .avoidOverlaps(options.avoidOverlap)
      // Packing moves every part, also one that holds a fixed vertex.
      .handleDisconnected(options.handleDisconnected && !this.nodes.some(node => node.fixed));
    options.ready();
    engine.start();
    return engine;
  }

  private onEvent({ type }: Event): void {
    if (type !== EventType.end || this.isStopped) return;
    this.updatePositions(true);
    if (!this.options.keepRunning) this.finish();
  }

  /** Starts the steps. */
  kick(engine: Engine): void {
    if (this.options.doAnimations) this.doRendering(() => this.renderingChain(engine));
    else while (!this.process(engine));
  }

  /** Calls a function frame by frame until it gives true. */
  private doRendering(callback: () => boolean): void {
    requestAnimationFrame(() => {
      try {
        if (!callback()) this.doRendering(callback);
      } catch (error) {
        this.finish();
        throw error;
      }
    });
  }

  /** The steps of one frame. */
  private renderingChain(engine: Engine): boolean {
    const begin = performance.now();
    const end = begin + FRAME_WORK;
    tellShare(begin - this.start, this.options.maxSimulationTime);
    for (let i = 0; i < this.options.skipFrames || performance.now() < end; i++) {
      if (this.process(engine)) return true;
    }
    return false;
  }

  /** One step. Gives true when the run is over. */
  process(engine: Engine): boolean {
    if (this.isStopped) return true;
    // The next step is the last one then.
    if (performance.now() - this.start > this.options.maxSimulationTime) engine.stop();
    return engine.step();
  }

  /** Ends the run. What it has found until now is lost, unless it was at its end. */
  finish(): void {
    if (this.isStopped) return;
    this.isStopped = true;
    this.options.stop();
  }
}
