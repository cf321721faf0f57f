import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { getLanes } from '../arranging/lanes';
import { Graph } from '../Graph';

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
    return this.findCellAt(x, y, { edges: false, ignore: state => !this.isTargetShape(state.cell, cells) });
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

    const found = super.getDropTarget(cells, evt, this.getTargetShapeAt(cells, evt) ?? cell, clone);
    const target = evt && model.isEdge(found) ? this.findEdgeForStep(found!, cells, evt) : found;
    // Edges that are selected with lanes or tasks follow these
    const vertices = cells.filter(cell => model.isVertex(cell));
    if (vertices.length === 0) return target;
    const container = target && this.passDropOn(target, vertices, evt);
    if (container) return !clone && vertices.every(cell => model.getParent(cell) === container) ? null : container;
    return cells.every(row => this.isTableRow(row)) ? this.getTableOf(target) : target;
  },

  /** Where edges cross, a step goes into the one that it has no room in, since that one has to make room for it. */
  findEdgeForStep(edge: qzCell, cells: qzCell[], evt: Event): qzCell {
    const { view } = this;
    const size = this.getCellGeometry(cells[0]);
    if (!size) return edge;
    const { x, y } = qzUtils.convertPoint(this.container!, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
    const [width, height] = [size.width * view.scale, size.height * view.scale];
    const place = new qzRectangle(x - width / 2, y - height / 2, width, height);
    const isTight = (state: qzCellState): boolean =>
      [true, false].some(isSource => {
        const end = state.getVisibleTerminalState(isSource);
        return end !== null && qzUtils.intersects(end, place);
      });
    const state = view.getState(edge);
    if (!state || isTight(state)) return edge;
    const ignore = (other: qzCellState): boolean => !isTight(other) || !this.isSplitTarget(other.cell, cells, evt);
    return this.findCellAt(x, y, { vertices: false, ignore }) ?? edge;
  },

  /** The container that takes the cells in place of the one below the pointer: pools and their lanes do so for each other. */
  passDropOn(target: qzCell, cells: qzCell[], evt: Event | null): qzCell | null {
    const parent = this.model.getParent(target);
    if (!evt || !parent) return null;
    const { x, y } = qzUtils.convertPoint(this.container!, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
    return this.asContainer(parent).passOnFrom(target, cells, x, y) ?? this.asContainer(target).passOn(cells, x, y);
  },

  /** Lanes, pools and the participants of a sequence only pass the lines that they are dragged over: they are no steps. */
  isSplitTarget(target: qzCell | null, cells: qzCell[], evt?: Event | null): boolean {
    const isOfPool = (cell: qzCell): boolean => Boolean(getLanes(this, cell) ?? getLanes(this, cell.parent));
    const isParticipant = (cell: qzCell): boolean => this.getCurrentCellStyle(cell)['shape'] === 'umlLifeline';
    return super.isSplitTarget(target, cells, evt) && !cells.some(cell => isOfPool(cell) || isParticipant(cell));
  },

  isValidDropTarget(cell: qzCell | null, cells: qzCell[], evt?: Event | null): boolean {
    if (!cell || this.isCellLocked(cell)) return false;
    if (this.isTargetShape(cell, cells, evt)) return true;
    const isContainer = this.isContainer(cell);
    if (this.isPart(cell) && !isContainer) return false;
    if (Number(this.getCurrentCellStyle(cell)['dropTarget'] ?? 1) === 0) return false;
    return (isContainer || super.isValidDropTarget(cell, cells, evt)) && this.asContainer(cell).accepts(cells);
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
    isSplitTarget: DropTargets['isSplitTarget'];
    isValidDropTarget: DropTargets['isValidDropTarget'];
    isValidRoot: DropTargets['isValidRoot'];
  }
}
extend(Graph, dropTargets);
