import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import { getLanes, isOpenLane } from '../arranging/lanes';
import { Graph } from '../Graph';

/** Tables and lists have a title like lanes, but only a pool holds what has titles of its own. */
const canBeLane = (graph: Graph, cell: qzCell): boolean => {
  if (!graph.isSwimlane(cell) || graph.isTable(cell)) return false;
  const contents = cell.children ?? [];
  return !graph.isStack(cell) || contents.length === 0 || contents.some(child => graph.isSwimlane(child));
};

/** What can be dropped where. */
const dropTargets = feature<Graph>()({
  /** True when a dragged cell names the shape of the target as one that takes it. */
  isTargetShape(target: qzCell, cells: qzCell[], _evt?: Event | null): boolean {
    const { shape } = this.getCurrentCellStyle(target);
    return cells.some(cell => {
      const { targetShapes } = this.getCurrentCellStyle(cell);
      return targetShapes != null && String(targetShapes).split(',').includes(shape);
    });
  },

  /** The shape below the pointer that dragged cells name as theirs: frames of a sequence lie above its life lines. */
  getTargetShapeAt(cells: qzCell[], evt: Event | null): qzCell | null {
    if (!evt || !this.container || !cells.some(cell => this.getCurrentCellStyle(cell)['targetShapes'])) return null;
    const { x, y } = qzUtils.convertPoint(this.container, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
    return this.getCellAt(x, y, null, true, false, state => !this.isTargetShape(state.cell, cells));
  },

  getDropTarget(cells: qzCell[], evt: Event | null, cell: qzCell | null, clone = false): qzCell | null {
    const { model } = this;
    if (evt && qzEvent.isAltDown(evt)) return null;
    // Asked for at each step of a drag, and hardly ever needed
    let dragged: Set<qzCell> | null = null;
    const isLabelAlone = (part: qzCell): boolean => {
      const parent = model.getParent(part);
      if (!model.isEdge(parent)) return false;
      dragged ??= new Set(cells);
      return !dragged.has(parent!);
    };
    if (cells.some(isLabelAlone)) return null;

    const target = super.getDropTarget(cells, evt, this.getTargetShapeAt(cells, evt) ?? cell, clone);
    // Edges that are selected with lanes or tasks follow these
    const vertices = cells.filter(cell => model.isVertex(cell));
    if (vertices.length === 0) return target;
    const pool = this.getPoolOfLane(target, vertices, evt);
    const container = pool ?? this.getLaneBeside(target, vertices, evt);
    if (container) return !clone && vertices.every(cell => model.getParent(cell) === container) ? null : container;
    if (!cells.every(row => this.isTableRow(row))) return target;
    const row = this.isTableCell(target) ? model.getParent(target) : target;
    const table = this.isTableRow(row) ? model.getParent(row) : row;
    return this.isTable(table) ? table : null;
  },

  /** Lanes that are dropped on another lane go beside it. Only one that is a pool itself takes them, below its title. */
  getPoolOfLane(lane: qzCell | null, cells: qzCell[], evt: Event | null): qzCell | null {
    if (!lane || !evt || !this.isStackChild(lane) || !this.isSwimlane(lane)) return null;
    if (!cells.every(cell => this.isSwimlane(cell) && this.isStackChild(cell))) return null;
    const { x, y } = qzUtils.convertPoint(this.container!, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
    return this.isStack(lane) && this.hitsSwimlaneContent(lane, x, y) ? null : this.model.getParent(lane);
  },

  /** What is dropped on the title of a pool goes into the lane beside the pointer, unless it can be a lane itself. */
  getLaneBeside(pool: qzCell | null, cells: qzCell[], evt: Event | null): qzCell | null {
    const lanes = getLanes(this, pool)?.cells ?? [];
    if (!evt || cells.some(cell => canBeLane(this, cell)) || !lanes.every(lane => this.isContainer(lane))) return null;
    const { x, y } = qzUtils.convertPoint(this.container!, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
    const getDistance = (lane: qzCell): number => {
      const state = this.view.getState(lane);
      const box = state && qzUtils.getBoundingBox(state, this.getCellRotation(lane));
      if (!box) return Number.POSITIVE_INFINITY;
      return Math.hypot(Math.max(box.x - x, 0, x - box.x - box.width), Math.max(box.y - y, 0, y - box.y - box.height));
    };
    const open = lanes.filter(lane => isOpenLane(this, lane));
    return (open.length > 0 ? open : lanes).toSorted((a, b) => getDistance(a) - getDistance(b))[0] ?? null;
  },

  isValidDropTarget(cell: qzCell | null, cells: qzCell[], evt?: Event | null): boolean {
    if (!cell || this.isCellLocked(cell)) return false;
    if (this.isTargetShape(cell, cells, evt)) return true;
    const isContainer = this.isContainer(cell);
    if (this.isPart(cell) && !isContainer) return false;
    if (Number(this.getCurrentCellStyle(cell)['dropTarget'] ?? 1) === 0 || this.isTableRow(cell)) return false;
    const isForTable = (): boolean =>
      cells.every(dropped => this.isTableRow(dropped)) || cells.every(dropped => this.isTable(dropped));
    return (isContainer || super.isValidDropTarget(cell, cells, evt)) && (!this.isTable(cell) || isForTable());
  },

  /** True for a cell that can be entered, to show nothing but what is in it. */
  isValidRoot(cell: qzCell | null): boolean {
    const hasContents = this.model
      .getChildCells(cell, true)
      .some(child => this.getCellGeometry(child)?.relative === false);
    return hasContents || this.isContainer(cell);
  },
});

type DropTargets = typeof dropTargets;
declare module '../Graph' {
  interface Graph extends DropTargets {
    getDropTarget: DropTargets['getDropTarget'];
    isValidDropTarget: DropTargets['isValidDropTarget'];
    isValidRoot: DropTargets['isValidRoot'];
  }
}
extend(Graph, dropTargets);
