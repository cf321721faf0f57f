import { extend, feature } from '../../compose';
import type { qzCell } from '../../model/qzCell';
import { qzEvent } from '../../util/qzEvent';
import { qzUtils } from '../../util/qzUtils';
import { qzGraph } from './qzGraph';

/** Where dragged cells go: into containers, or into the middle of an edge. */
const dropTargets = feature<qzGraph>()({
  isSplitEnabled(): boolean {
    return this.splitEnabled;
  },

  setSplitEnabled(value: boolean): void {
    this.splitEnabled = value;
  },

  /**
   * True for an edge that the first cell can be put into. A cell that is connected already stays out; edges with a loose
   * end, as some shapes bring along, don't count.
   */
  isSplitTarget(target: qzCell | null, cells: qzCell[], _evt?: Event | null): boolean {
    const model = this.getModel();
    const cell = cells[0];
    if (!target || !cell || !model.isEdge(target) || this.isCellLocked(target)) return false;
    if (!model.isVertex(cell) || !this.isCellConnectable(cell)) return false;
    // What is connected with others, or holds something that is, has its place in the diagram
    const leadsOut = ({ source, target }: qzCell): boolean =>
      source !== null && target !== null && !(model.isAncestor(cell, source) && model.isAncestor(cell, target));
    const isConnected = (part: qzCell): boolean =>
      Boolean(part.edges?.some(leadsOut) || part.children?.some(isConnected));
    if (isConnected(cell)) return false;
    // A label stays on its edge, and what surrounds an end of the edge can't become its middle.
    const ends = [target, model.getTerminal(target, true), model.getTerminal(target, false)];
    if (model.getParent(cell) === target || ends.some(end => end && model.isAncestor(cell, end))) return false;
    return (
      this.getEdgeValidationError(target, ends[1], cell) === null &&
      this.getEdgeValidationError(target, cell, ends[2]) === null
    );
  },

  isValidDropTarget(cell: qzCell | null, cells: qzCell[], evt?: Event | null): boolean {
    const model = this.getModel();
    if (!cell || this.isCellLocked(cell)) return false;
    if (this.isSplitEnabled() && this.isSplitTarget(cell, cells, evt)) return true;
    if (model.isEdge(cell)) return false;
    return this.isSwimlane(cell) || (model.getChildCount(cell) > 0 && !this.isCellCollapsed(cell));
  },

  /** True when cells that are dropped together don't all go into the target, but some into containers beside it. */
  isSharingDrop(_cells: qzCell[], _target: qzCell | null): boolean {
    return false;
  },

  /**
   * The innermost valid target at the pointer, null when the cells stay in their parent. Copies can also go to the
   * parent of the cells that they are made from.
   */
  getDropTarget(cells: qzCell[], evt: Event | null, cell: qzCell | null, clone = false): qzCell | null {
    const model = this.getModel();
    const root = this.getCurrentRoot();
    let candidate = cell;

    if (evt && this.container) {
      // The pointer passes through the body of a swimlane without a fill, but cells can be dropped there.
      const point = qzUtils.convertPoint(this.container, qzEvent.getClientX(evt), qzEvent.getClientY(evt));
      const isDragged = (inner: qzCell | null): boolean =>
        inner !== null && (cells.includes(inner) || isDragged(model.getParent(inner)));
      const swimlane = this.findCellAt(point.x, point.y, {
        edges: false,
        ignore: state => !this.isSwimlane(state.cell) || isDragged(state.cell),
      });
      const passed = !cell || (model.isEdge(cell) && !this.isValidDropTarget(cell, cells, evt));
      if (swimlane && (passed || model.isAncestor(cell, swimlane))) candidate = swimlane;
    }

    let target: qzCell | null = null;
    for (; candidate && candidate !== root && !model.isLayer(candidate); candidate = model.getParent(candidate)) {
      // Nothing goes into itself.
      if (cells.includes(candidate)) target = null;
      else if (!target && this.isValidDropTarget(candidate, cells, evt)) target = candidate;
    }
    const isStaying = !clone && cells.every(dropped => model.getParent(dropped) === target);
    return isStaying && !this.isSharingDrop(cells, target) ? null : target;
  },
});

type DropTargets = typeof dropTargets;
declare module './qzGraph' {
  interface qzGraph extends DropTargets {}
}
extend(qzGraph, dropTargets);
