/*
 * Finds the pools, lanes, phases and containers that lie directly in a layer and turns them into
 * cells that hold the steps drawn over them. Pools come first and take the lanes inside them, then
 * the remaining lanes are gathered, and what is left becomes a holder by itself. Only then are the
 * other cells of the layer put into the holders, and edges get their new parents last. Parentage
 * is the shared state: a cell that is no longer a child of the layer counts as taken.
 */
import { extend, feature } from '../../../../../core/compose';
import type { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import type { qzVsdxPage } from '../../model/qzVsdxPage';
import { ShapePageId } from '../../sheet/ShapePageId';
import { getGroupFrame } from '../groupFrame';
import { getBoxInLayer, type Holder, isInside, putIntoHolder } from '../lanes/Holder';
import { createLaneTable } from '../lanes/laneTable';
import { fillPool, gatherLanes, makeLane, type TitledCell } from '../lanes/pools';
import { type ContainerKind, getContainerKind } from '../lanes/shapeKinds';
import { findTitleBar, type TitleBar } from '../lanes/titleBar';
import { qzVsdxCodec } from './qzVsdxCodec';

/**
 * The box is in coordinates of the layer, so containers can be compared with each other. A title
 * is not looked for in the kind "container", where it is null.
 */
interface Container extends Holder {
  kind: ContainerKind;
  title: TitleBar | null;
}

const isTitled = (container: Container): container is Container & TitledCell => !!container.title;

/** Containers that are drawn in a way of their own stay so: their pieces go with them. */
function keepDrawing(graph: Graph, { cell }: Container): void {
  cell.setStyle(`${cell.getStyle()}container=1;collapsible=0;`);
  // The first descendant is the cell itself, which must not become a part.
  for (const piece of graph.model.getDescendants(cell).slice(1)) piece.setStyle(`${piece.getStyle()}part=1;`);
}

/** Packages have the steps of a process beside its lanes: here they are in them, and move with them. */
const lanes = feature<qzVsdxCodec>()({
  fillContainers(page: qzVsdxPage, graph: Graph, layer: qzCell): void {
    const containers = this.findContainers(page, layer);
    const pools = containers.filter(({ kind }) => kind === 'pool');
    const holders: Holder[] = pools.flatMap(pool => this.fillPool(graph, pool, containers));
    // This has to follow the pools, since the parent shows which lanes they have left over.
    const free = containers.filter(({ kind, cell }) => kind === 'lane' && cell.getParent() === layer).filter(isTitled);
    holders.push(...gatherLanes(graph, layer, free));
    for (const container of containers) {
      const { cell, kind } = container;
      // The parent is checked again because gatherLanes may have moved lanes since the list was
      // made.
      if ((kind !== 'lane' && kind !== 'container') || cell.getParent() !== layer) continue;
      if (kind === 'lane' && isTitled(container)) makeLane(graph, container);
      else keepDrawing(graph, container);
      holders.push(container);
    }
    // The loop runs over a copy, as moving a cell changes the children of the layer.
    for (const cell of [...(layer.children ?? [])]) putIntoHolder(graph, cell, holders);
    for (const { cell } of holders) graph.model.updateEdgeParents(cell);
  },

  findContainers(page: qzVsdxPage, layer: qzCell): Container[] {
    return [...page.getShapes().values()].flatMap(shape => {
      const kind = getContainerKind(shape);
      const cell = kind && this.vertexMap.get(new ShapePageId(page.getId(), shape.getId()));
      // What lies in turned cells stays upright, which looks different.
      if (!cell || cell.getParent() !== layer || getGroupFrame(cell).rotation) return [];
      return [{ kind, cell, box: getBoxInLayer(cell)!, title: kind === 'container' ? null : findTitleBar(cell) }];
    });
  },

  /** Makes a pool, or a table where there are phases, of what lies in it, and gives the cells that take its steps. */
  fillPool(graph: Graph, pool: Container, containers: Container[]): Holder[] {
    const { cell, title } = pool;
    const pieces = containers.filter(({ box }) => isInside(box, pool.box));
    const lanes = pieces.filter(({ kind }) => kind === 'lane');
    const phases = pieces.filter(({ kind }) => kind === 'phase');
    // Phases without any label don't call for a table; the pool is then filled with its lanes
    // alone.
    const hasPhases = phases.some(phase => phase.title?.label);
    // This stays null without lanes, with an untitled lane, or with an untitled phase where a
    // table is needed.
    let cells: Holder[] | null = null;
    if (lanes.length && lanes.every(isTitled)) {
      // This calls the imported function, not the method of the same name.
      if (!hasPhases) cells = fillPool(graph, cell, title, lanes);
      else if (phases.every(isTitled)) cells = createLaneTable(graph, cell, title, lanes, phases);
    }
    // The pool keeps its drawing and takes the steps itself, and its pieces are not removed.
    if (!cells) {
      keepDrawing(graph, pool);
      return [pool];
    }
    for (const piece of pieces) {
      // Lanes and containers go on to hold steps, while phases are used up by now. Those that have
      // no parent any more are already out of the model.
      const isFilled = piece.kind === 'lane' || piece.kind === 'container';
      if (!isFilled && piece.cell.getParent()) graph.model.remove(piece.cell);
    }
    return cells;
  },
});

type Lanes = typeof lanes;
declare module './qzVsdxCodec' {
  interface qzVsdxCodec extends Lanes {}
}
extend(qzVsdxCodec, lanes);
