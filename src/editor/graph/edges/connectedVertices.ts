import { extend, feature } from '../../../core/compose';
import { findTerminal } from '../../../core/handler/findTerminal';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { placeOnCanvas } from '../../../core/view/qzGraph/canvasPlace';
import { Graph } from '../Graph';
import { alignInLane, findNextLane, keepMargin } from './nextLane';

const steps: Record<string, { x: number; y: number }> = {
  [qzConstants.DIRECTION_NORTH]: { x: 0, y: -1 },
  [qzConstants.DIRECTION_SOUTH]: { x: 0, y: 1 },
  [qzConstants.DIRECTION_WEST]: { x: -1, y: 0 },
  [qzConstants.DIRECTION_EAST]: { x: 1, y: 0 },
};

/** Neighbours beyond this many are put on top of each other: whoever makes that many has a layout in mind. */
const MAX_NEIGHBOURS = 50;

/** True for a frame or another shape in the background that surrounds a shape. */
const isBackgroundOf = (shape: qzCellState, background: qzCellState): boolean => {
  const { x, y, width, height } = shape;
  const holds = qzUtils.contains(background, x, y) && qzUtils.contains(background, x + width, y + height);
  return holds && background !== shape;
};

interface NextVertex {
  /** Its modifier keys may ask for a copy. */
  event?: Event | null;
  /** Makes a vertex also where there is one. */
  isNew?: boolean;
  /** The vertex to connect, wherever it is. */
  target?: qzCell;
}

/** Diagrams that grow from a vertex in the direction of an arrow or a key. */
const connectedVertices = feature<Graph>()({
  /**
   * Connects a vertex with the next one in a direction, in one undoable step, and gives the new cells: the edge, and
   * the vertex if it is new. Where `length` away nothing can be connected, a vertex like the source is made. With
   * `forceClone`, `ignoreCellAt` or the key for copies it always is; that key also copies the content.
   */
  connectVertex(
    source: qzCell,
    direction: string,
    length: number,
    event: any = null,
    forceClone = false,
    ignoreCellAt = false,
    targetCell: qzCell | null = null,
  ): qzCell[] {
    const { model } = this;
    const shape = this.getFreeShape(source);
    const parent = model.getParent(shape);
    const step = steps[direction];
    if (!step || !parent || !this.view.getState(shape) || this.isCellLocked(parent)) return [];

    const isCopy = this.isCloneEvent(event);
    const { lane, place } = this.getNeighbourPlace(shape, step, length);
    const isMade = isCopy || forceClone || ignoreCellAt;
    const existing = targetCell ?? (isMade ? null : this.findNeighbour(source, place));

    return transaction(model, () => {
      const vertex = existing ?? this.addNeighbour(shape, lane, this.findFreePlace(shape, lane, place, step), isCopy);
      const edge = this.insertEdge(parent, null, '', source, vertex, this.createCurrentEdgeStyle());
      if (this.connectionHandler.insertBeforeSource) this.insertEdgeBeforeCell(edge, source);
      this.pasteCellStyles([edge]);
      this.applyNewEdgeStyle(source, [edge], direction);
      return existing ? [edge] : [edge, vertex];
    });
  },

  /** The same at the usual distance, with the options by name. */
  connectNext(source: qzCell, direction: string, { event, isNew, target }: NextVertex = {}): qzCell[] {
    return this.connectVertex(source, direction, this.defaultEdgeLength, event, isNew, false, target);
  },

  /** What has a place of its own: the shape that the cell is a part of, or the container in which it is a row. */
  getFreeShape(cell: qzCell): qzCell {
    const { model } = this;
    let shape = this.getReferenceTerminal(cell);
    for (let parent = model.getParent(shape); parent && this.holdsRows(parent); parent = model.getParent(parent)) {
      shape = parent;
    }
    return shape;
  },

  /** Whether the children of a cell are pieces of it that have no place of their own. */
  holdsRows(cell: qzCell): boolean {
    return this.asContainer(cell).holdsRows;
  },

  /**
   * Where a vertex of some size, or of the same one, goes beside a shown one: the place on the canvas, and the next
   * lane if it is there.
   */
  getNeighbourPlace(
    shape: qzCell,
    step: { x: number; y: number },
    length: number,
    size: { width: number; height: number } | null = null,
  ): { lane: qzCell | null; place: qzRectangle } {
    const { scale, translate } = this.view;
    const state = this.view.getState(shape)!;
    const turned = qzUtils.getBoundingBox(state, state.style[qzConstants.STYLE_ROTATION]) ?? state;
    const { width, height } = size ?? { width: state.width / scale, height: state.height / scale };
    const place = new qzRectangle(
      state.getCenterX() / scale - translate.x - width / 2 + step.x * ((turned.width / scale + width) / 2 + length),
      state.getCenterY() / scale - translate.y - height / 2 + step.y * ((turned.height / scale + height) / 2 + length),
      width,
      height,
    );
    const lane = findNextLane(this, shape, place, step);
    return { lane, place: lane ? alignInLane(this, shape, lane, place, step) : place };
  },

  /** The vertex in the middle of a place that the source can be connected to and isn't yet. */
  findNeighbour(source: qzCell, place: qzRectangle): qzCell | null {
    const { model } = this;
    const { scale, translate } = this.view;
    const x = (place.getCenterX() + translate.x) * scale;
    const y = (place.getCenterY() + translate.y) * scale;
    const state = this.view.getState(source)!;
    const ignore = (other: qzCellState): boolean => isBackgroundOf(state, other);
    const target = findTerminal(this, this.findCellAt(x, y, { edges: false, ignore }));
    if (!target || model.isAncestor(target, source) || model.isAncestor(source, target)) return null;
    // The next lane of a pool is no neighbour of what lies in this one.
    const parent = model.getParent(target);
    if (parent && this.holdsRows(parent) && model.isAncestor(parent, source)) return null;
    const isConnected = this.getOpposites(this.getEdges(source), source).includes(target);
    return !isConnected && this.isEdgeValid(null, source, target) ? target : null;
  },

  /** Goes on beside what is there already, inside the next lane or the container of the shape. */
  findFreePlace(shape: qzCell, lane: qzCell | null, place: qzRectangle, step: { x: number; y: number }): qzRectangle {
    const { model } = this;
    const parent = lane ?? model.getParent(shape);
    const container = this.isContainer(parent) ? parent : null;
    const { scale, translate } = this.view;
    const folded = this.getFoldedPlaces(shape);
    const source = this.view.getState(shape)!;
    const findTaken = (wanted: qzRectangle): qzRectangle[] => {
      const { x, y, width, height } = wanted;
      const area = new qzRectangle((x + translate.x) * scale, (y + translate.y) * scale, width * scale, height * scale);
      const shown = this.view.stateIndex.getStatesIn(area).filter(state => {
        const { cell } = state;
        const isAround = parent !== null && model.isAncestor(cell, parent);
        // What lies beside a container makes way when that grows.
        const isBeside = container !== null && !model.isAncestor(container, cell);
        if (isAround || isBeside || isBackgroundOf(source, state)) return false;
        return model.isVertex(cell) && !this.isLabelOfEdge(cell);
      });
      const places = shown.map(state => {
        const [left, top] = [state.x / scale - translate.x, state.y / scale - translate.y];
        return new qzRectangle(left, top, state.width / scale, state.height / scale);
      });
      return [...places, ...folded.filter(other => qzUtils.intersects(other, wanted))];
    };
    const free = qzRectangle.fromRectangle(place);
    const area = container && !lane && this.getCellContainmentArea(shape);
    if (area) {
      // Containers grow to the right and downwards only.
      const { origin } = this.view.getState(container)!;
      const first = { x: origin.x + area.x + this.gridSize, y: origin.y + area.y + this.gridSize };
      free.x = Math.max(free.x, first.x);
      free.y = Math.max(free.y, first.y);
      // What has no room on its side of the shape comes below or beside it: straight, not a little off
      const axis = step.x === 0 ? 'y' : 'x';
      const inLine = this.getNeighbourPlace(shape, { x: 0, y: 0 }, 0, place).place;
      const hasNoRoom = free[axis] > place[axis] && qzUtils.intersects(free, inLine);
      if (hasNoRoom) free[axis] = Math.max(first[axis], inLine[axis]);
    }
    for (let i = 0; i < MAX_NEIGHBOURS; i++) {
      const taken = findTaken(free);
      if (taken.length === 0) return free;
      // Texts may reach out of their shapes, so the end of these needn't be enough.
      const right = Math.max(...taken.map(other => other.x + other.width));
      const bottom = Math.max(...taken.map(other => other.y + other.height));
      if (step.x === 0) free.x = Math.max(free.x, right) + 2 * this.gridSize;
      else free.y = Math.max(free.y, bottom) + 2 * this.gridSize;
    }
    return place;
  },

  /** Where on the canvas the cells are that a folded node hides: they come back with a new one beside them. */
  getFoldedPlaces(node: qzCell): qzRectangle[] {
    if (!this.isFoldedNode(node)) return [];
    const hidden = [...this.collectSubtree(node)].filter(cell => cell.vertex && cell !== node && cell.geometry);
    return hidden.map(cell => {
      const { x, y } = placeOnCanvas(this, cell, cell.geometry!);
      return new qzRectangle(x, y, cell.geometry!.width, cell.geometry!.height);
    });
  },

  isLabelOfEdge(cell: qzCell | null | undefined): boolean {
    return (
      cell != null && this.model.isEdge(this.model.getParent(cell)) && this.getCellGeometry(cell)?.relative === true
    );
  },

  /** Adds a vertex that looks like the given one. */
  addNeighbour(shape: qzCell, lane: qzCell | null, place: qzRectangle, isCopy: boolean): qzCell {
    const vertex = this.cloneCell(shape);
    const isComposed = this.holdsRows(shape) || (shape.children ?? []).some(child => this.isPart(child));
    if (!isCopy) this.removeContent(vertex);
    // The texts of a composed shape, such as the names of lanes, tell its parts apart.
    if (!isCopy && !isComposed) vertex.setValue('');
    this.addBeside(shape, vertex, lane, place);
    return vertex;
  },

  /** Puts a new vertex at a place on the canvas into the next lane or the parent of a shape, which grow with it. */
  addBeside(shape: qzCell, vertex: qzCell, lane: qzCell | null, { x, y }: qzRectangle): void {
    const parent = lane ?? this.model.getParent(shape);
    const geometry = vertex.getGeometry();
    if (geometry) Object.assign(geometry, { x, y });
    this.adoptCells([vertex], parent);
    if (this.isContainer(parent) && this.isExtendParent(vertex)) this.extendParent(vertex);
    keepMargin(this, vertex);
  },

  /** Takes away what a shape holds, but not what it is made of: its parts, rows and lanes. */
  removeContent(shape: qzCell): void {
    const children = [...(shape.children ?? [])];
    if (this.holdsRows(shape)) {
      for (const row of children) {
        // Edges between what lies in different lanes belong to the pool.
        if (row.edge) row.removeFromParent();
        else if (this.isContainer(row) || this.holdsRows(row)) this.removeContent(row);
      }
    } else if (!children.some(child => this.isPart(child))) {
      while (shape.getChildCount() > 0) shape.remove(0);
    }
  },
});

type ConnectedVertices = typeof connectedVertices;
declare module '../Graph' {
  interface Graph extends ConnectedVertices {}
}
extend(Graph, connectedVertices);
