import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { BoxIndex } from '../../../core/util/BoxIndex';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { placeInParent } from '../../../core/view/qzGraph/canvasPlace';
import { Graph } from '../Graph';

/** From this number on, cells are many. */
const MANY = 100;

/** Where the middle of a cell of a layer will be on the screen, however the cell is turned. */
function getMiddle(graph: Graph, cell: qzCell): qzRectangle | null {
  const geometry = graph.getCellGeometry(cell);
  if (!geometry) return null;
  const { scale, translate } = graph.view;
  const { x, y } = placeInParent(graph, cell, geometry);
  return new qzRectangle(
    (x + geometry.width / 2 + translate.x) * scale,
    (y + geometry.height / 2 + translate.y) * scale,
    0,
    0,
  );
}

/** Which containers cells go into by the place where they lie, not by that of the pointer. */
const joining = feature<Graph>()({
  /**
   * The uppermost container shown at a place that `accepts` takes; none that gives its contents other places. With
   * `states`, one of these.
   */
  getContainerAt(
    x: number,
    y: number,
    accepts: (container: qzCellState) => boolean,
    states?: qzCellState[],
  ): qzCell | null {
    const container = (states ?? this.view.stateIndex.getStatesAt(x, y)).find(
      state =>
        qzUtils.contains(state, x, y) &&
        // The view may still show another page.
        this.model.contains(state.cell) &&
        this.isContainer(state.cell) &&
        this.asContainer(state.cell).keepsPlaces &&
        !this.isCellCollapsed(state.cell) &&
        accepts(state),
    );
    return container?.cell ?? null;
  },

  /** The pool or the list among the states at a place that the cell looks like a part of. */
  getStackAt(x: number, y: number, cell: qzCell, states: qzCellState[]): qzCell | null {
    const isSibling = (state: qzCellState): boolean => {
      const parent = this.model.contains(state.cell) ? this.model.getParent(state.cell) : null;
      return parent !== null && this.asContainer(parent).takesBeside(cell, state.cell);
    };
    const member = states.find(state => qzUtils.contains(state, x, y) && isSibling(state));
    return this.model.getParent(member?.cell ?? null);
  },

  /** The one of the containers and rows there that a free cell with this middle belongs to, if it is larger. */
  findContainer(cell: qzCell, { x, y }: qzRectangle, states: qzCellState[]): qzCell | null {
    const { scale } = this.view;
    const accepts = (state: qzCellState): boolean => {
      const { width, height } = this.getBoundingBoxFromGeometry([cell])!;
      const isLarger = state.width > width * scale && state.height > height * scale;
      return isLarger && this.isValidDropTarget(state.cell, [cell]);
    };
    return this.getContainerAt(x, y, accepts, states) ?? this.getStackAt(x, y, cell, states);
  },

  /**
   * Puts new cells of a layer into the containers around their middles. Edges follow their ends, and what lies on
   * another new cell that stays free stays with it. What a folded node hides follows that node.
   */
  joinContainers(cells: qzCell[]): void {
    const { model } = this;
    const middles = new Map<qzCell, qzRectangle>();
    for (const cell of cells) {
      const isFree = model.isVertex(cell) && model.isVisible(cell) && model.isLayer(model.getParent(cell));
      const middle = isFree ? getMiddle(this, cell) : null;
      if (middle) middles.set(cell, middle);
    }
    if (middles.size === 0) return;
    const takesIn = ({ cell }: qzCellState): boolean => this.isContainer(cell) || this.isStackChild(cell);
    // Mostly nothing takes them in: for many cells, to look at all states is quicker than to put these into the index
    if (middles.size > MANY && ![...this.view.states.map.values()].some(takesIn)) return;
    // One search for all
    const area = qzRectangle.fromRectangle([...middles.values()][0]);
    for (const middle of middles.values()) area.add(middle);
    const around = this.view.stateIndex.getStatesIn(area).filter(takesIn);
    if (around.length === 0) return;
    const boxes = new BoxIndex<{ box: qzCellState; order: number }>();
    for (const [order, box] of around.entries()) boxes.add({ box, order });
    const getStatesAt = (middle: qzRectangle): qzCellState[] =>
      [...boxes.find(middle)].sort((a, b) => a.order - b.order).map(({ box }) => box);

    const free: qzCell[] = [];
    const joining = new Map<qzCell, qzCell>();
    for (const [cell, middle] of middles) {
      const container = this.findContainer(cell, middle, getStatesAt(middle));
      if (container) joining.set(cell, container);
      else free.push(cell);
    }
    const getBounds = (cell: qzCell): qzRectangle | null => this.getBoundingBoxFromGeometry([cell]);
    const boundsOfFree = free.map(getBounds).filter(bounds => bounds !== null);
    const groups = new Map<qzCell, qzCell[]>();
    for (const [cell, container] of joining) {
      const bounds = getBounds(cell)!;
      const liesOn = (other: qzRectangle): boolean =>
        other.width > bounds.width &&
        other.height > bounds.height &&
        qzUtils.contains(other, bounds.getCenterX(), bounds.getCenterY());
      if (boundsOfFree.some(liesOn)) continue;
      const group = groups.get(container);
      if (group) group.push(cell);
      else groups.set(container, [cell]);
    }
    transaction(model, () => {
      for (const [container, group] of groups) {
        this.moveCells(group, 0, 0, false, container);
        this.asContainer(container).settleCopies(group);
      }
    });
  },

  /** The pool or the table that a lane, a row or a cell is a compartment of, however deep. */
  getDividedShape(compartment: qzCell | null): qzCell | null {
    const { model } = this;
    let whole: qzCell | null = null;
    for (let cell = compartment; cell && model.isVertex(cell); cell = whole) {
      const parent = model.getParent(cell);
      if (!parent || !this.asContainer(parent).isDivided) break;
      whole = parent;
    }
    return whole;
  },

  isSharingDrop(cells: qzCell[], target: qzCell | null): boolean {
    return cells.length > 1 && this.getDividedShape(target) !== null && !this.asContainer(target!).isArranged;
  },

  /**
   * The compartments that cells go into which are dropped on one of them, by where their middles will be. Those that are
   * dragged out of their pool by one of them go into these too, as far as they still lie in it. Null when one target is
   * meant for all.
   */
  findCompartments(
    cells: qzCell[],
    target: qzCell | null,
    dx: number,
    dy: number,
    isDragged: boolean,
  ): Map<qzCell, qzCell> | null {
    const { model, view } = this;
    const isLeaving = isDragged && cells.length > 1 && model.isLayer(target);
    if (!target || !(isLeaving || this.isSharingDrop(cells, target))) return null;
    const getOwnShape = (cell: qzCell): qzCell | null => this.getDividedShape(model.getParent(cell));
    const whole = this.getDividedShape(target);
    // What moves along with cells from there doesn't come in from elsewhere.
    const isForAll = isLeaving || cells.every(cell => getOwnShape(cell) !== whole);
    const found = new Map<qzCell, qzCell>();
    for (const cell of cells) {
      const state = model.isVertex(cell) ? view.getState(cell) : null;
      if (!state && isForAll) continue;
      const shape = isLeaving ? getOwnShape(cell) : whole;
      const compartment =
        state &&
        shape &&
        this.getContainerAt(
          state.getCenterX() + dx * view.scale,
          state.getCenterY() + dy * view.scale,
          container => this.getDividedShape(container.cell) === shape && !model.isAncestor(cell, container.cell),
        );
      // Lanes grow for what comes to lie beside their pool. Tables don't: what has no room in one stays together.
      if (!compartment && isForAll && this.isTableCell(target)) return null;
      found.set(cell, compartment ?? (isForAll ? target : model.getParent(cell)!));
    }
    return new Set(found.values()).size > 1 ? found : null;
  },

  /** Moves cells together, each into its own compartment. These grow only for what has come in. */
  moveIntoCompartments(cells: qzCell[], compartments: Map<qzCell, qzCell>, dx: number, dy: number): qzCell[] {
    const { model } = this;
    const moved = model.getTopmostCells(cells);
    const entering = new Set(moved.filter(cell => compartments.get(cell) !== model.getParent(cell)));
    for (const cell of entering) {
      const parent = compartments.get(cell);
      if (parent) this.adoptCells([cell], parent);
    }
    const way = entering.size > 0 ? new qzPoint(dx, dy) : this.limitMove(moved, dx, dy);
    this.cellsMoved(moved, way.x, way.y);
    this.extendParentsOf([...entering]);
    for (const cell of moved) this.constrainChild(cell, false);
    return moved;
  },
});

type Joining = typeof joining;
declare module '../Graph' {
  interface Graph extends Joining {}
}
extend(Graph, joining);
