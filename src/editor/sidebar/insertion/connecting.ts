import { extend, feature } from '../../../core/compose';
import { qzStackLayout } from '../../../core/layout/qzStackLayout';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Graph } from '../../graph';
import { keepMargin } from '../../graph/edges/nextLane';
import { Sidebar } from '../Sidebar';
import { typesetInserted } from '../typesetItems';
import { findContainerAt, findFreeNeighbour, getNeighbourPlace } from './neighbourPlace';

type Maybe<T> = T | null | undefined;

/** The parts that cells of an item play when they are connected, by their index. */
interface Roles {
  /** What ends up beside the source. */
  dropCell: number;
  firstVertex: Maybe<number>;
  /** An edge of the item that the source takes at its loose end, instead of a new one. */
  looseEdge: Maybe<number>;
}

/**
 * Finds the parent for cells that go to a place beside the source, and makes the place relative to it. Without a
 * parent, the place is one on the canvas.
 */
function findParent(
  graph: Graph,
  source: qzCell,
  cells: qzCell[],
  place: qzGeometry,
  direction: string,
  event: any,
): qzCell | null {
  const { model, view } = graph;
  const parent = model.getParent(source)!;
  const isStacked = graph.layoutManager?.getLayout(parent) instanceof qzStackLayout;
  const isTablePart = graph.isTablePart(source);
  const isOnCanvas = model.isEdge(source) || graph.getCellGeometry(source)?.relative === true;
  const origin = (!isOnCanvas && view.getState(parent)?.origin) || new qzPoint();
  const neighbour = findFreeNeighbour(graph, source, cells, place, direction);
  const corner = new qzPoint(place.x + origin.x, place.y + origin.y);
  const container = neighbour ? neighbour.container : findContainerAt(graph, source, cells, corner, event);
  const state = container && container !== parent ? view.getState(container) : null;
  if (state) {
    if (!model.isEdge(source)) place.translate(origin.x - state.origin.x, origin.y - state.origin.y);
    return container;
  }
  if (isStacked || isTablePart) place.translate(origin.x, origin.y);
  const staysWithSource = model.isEdge(source) || (!isOnCanvas && !isStacked);
  return staysWithSource && !isTablePart ? parent : null;
}

/** Branches often end on the way of another edge: that leads through the new cell then. */
function joinCrossedEdge(graph: Graph, edge: qzCell, isSource: boolean, cell: qzCell): void {
  const end = graph.view.getState(edge)?.absolutePoints?.at(isSource ? 0 : -1);
  const crossed = end && graph.findCellAt(end.x, end.y, { vertices: false, ignore: state => state.cell === edge });
  if (crossed && graph.isSplitTarget(crossed, [cell])) graph.splitEdge(crossed, [cell], null, 0, 0, end.x, end.y);
}

/** The new cell becomes what the edge leads to or comes from. */
function attachToEdge(graph: Graph, edge: qzCell, cells: qzCell[], direction: string, roles: Roles): void {
  const { model } = graph;
  const isSource = direction === qzConstants.DIRECTION_NORTH;
  if (cells.length === 1) joinCrossedEdge(graph, edge, isSource, cells[0]);
  model.setTerminal(edge, cells[roles.dropCell], isSource);
  if (roles.looseEdge == null || roles.firstVertex == null) return;
  const surplus = cells[roles.looseEdge];
  graph.updateShapes(surplus, [edge]);
  model.remove(surplus);
}

/** The new edge begins at the source, and so do those that begin together with it. */
function attachEdges(graph: Graph, source: qzCell, cells: qzCell[], place: qzGeometry, roles: Roles): void {
  const { model, view } = graph;
  const edge = cells[roles.dropCell];
  const geometry = graph.getCellGeometry(edge)!.clone();
  const start = geometry.sourcePoint;
  for (const other of cells) {
    const isTogether = start && model.isEdge(other) && start.equals(graph.getCellGeometry(other)?.sourcePoint ?? null);
    if (other === edge || isTogether) model.setTerminal(other, source, true);
  }
  geometry.points = null;
  if (geometry.targetPoint) geometry.targetPoint = place.targetPoint;
  model.setGeometry(edge, geometry);
  const parent = model.getParent(edge);
  if (geometry.targetPoint || !parent || !model.isVertex(parent)) return;
  const origin = parent === view.currentRoot ? null : view.getState(parent)?.origin;
  if (origin) graph.cellsMoved(cells, origin.x, origin.y, false, false, true);
}

/** Brings the first vertex to its place, the other cells along, and connects it with the source. */
function attachVertex(
  graph: Graph,
  source: qzCell,
  cells: qzCell[],
  place: qzGeometry,
  direction: string,
  roles: Roles,
): qzCell | null {
  const { model } = graph;
  const vertex = cells[roles.firstVertex!];
  const geometry = graph.getCellGeometry(vertex)!.clone();
  const dx = place.x - geometry.x;
  const dy = place.y - geometry.y;
  geometry.width = place.width;
  geometry.height = place.height;
  model.setGeometry(vertex, geometry);
  graph.cellsMoved(cells, dx, dy, false, false, true);
  if (roles.looseEdge != null) {
    model.setTerminal(cells[roles.looseEdge], source, true);
    return null;
  }
  const edge = graph.insertEdge(null, null, '', source, cells[roles.dropCell], graph.createCurrentEdgeStyle());
  graph.applyNewEdgeStyle(source, [edge], direction);
  return edge;
}

const connecting = feature<Sidebar>()({
  getDropAndConnectGeometry(
    source: qzCell,
    cell: qzCell,
    direction: string,
    cells: Maybe<qzCell[]>,
  ): qzGeometry | null {
    return getNeighbourPlace(this.editorUi.editor.graph, source, cell, direction, (cells?.length ?? 0) > 1);
  },

  /**
   * Puts copies of the cells beside a vertex, or at a loose end of an edge, and connects them. The end of an edge is
   * its source for north and its target for any other direction. Gives the cells to select.
   */
  dropAndConnect(
    source: qzCell,
    cells: qzCell[],
    direction: string,
    dropCell: number,
    event: any,
    firstVertex?: Maybe<number>,
    looseEdge?: Maybe<number>,
  ): qzCell[] {
    const { graph } = this.editorUi.editor;
    const { model } = graph;
    const placed = firstVertex ?? (model.isEdge(source) ? null : looseEdge);
    const place = placed == null ? null : this.getDropAndConnectGeometry(source, cells[placed], direction, cells);
    const parent = model.getParent(source);
    if (!place || !parent || !graph.isEnabled() || graph.isCellLocked(parent)) return [];

    const roles: Roles = { dropCell, firstVertex, looseEdge };
    let inserted: qzCell[] = [];
    try {
      inserted = transaction(model, () => {
        const target = findParent(graph, source, cells, place, direction, event);
        const start = cells[dropCell].edge ? null : cells[dropCell].geometry;
        const copies = graph.importCells(cells, place.x - (start?.x ?? 0), place.y - (start?.y ?? 0), target);
        const added = [...copies];
        if (model.isEdge(source)) {
          attachToEdge(graph, source, copies, direction, roles);
        } else if (firstVertex == null) {
          attachEdges(graph, source, copies, place, roles);
        } else {
          const edge = attachVertex(graph, source, copies, place, direction, roles);
          if (edge) added.push(edge);
          keepMargin(graph, copies[firstVertex]);
        }
        if (!qzEvent.isShiftDown(event)) {
          const kept = added.filter(cell => model.contains(cell));
          graph.fireEvent(new qzEventObject('cellsInserted', 'cells', kept));
        }
        typesetInserted(this.editorUi, cells, copies);
        return copies;
      });
    } catch (error) {
      this.editorUi.handleError(error);
    }
    if (graph.editAfterInsert && qzEvent.isMouseEvent(event) && inserted.length === 1 && model.isVertex(inserted[0])) {
      window.setTimeout(() => graph.startEditingAtCell(inserted[0], event), 0);
    }
    return looseEdge != null && inserted.length > 1 ? inserted.filter((_cell, index) => index !== looseEdge) : inserted;
  },
});

type Connecting = typeof connecting;
declare module '../Sidebar' {
  interface Sidebar extends Connecting {}
}
extend(Sidebar, connecting);
