import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzShape } from '../../../core/shape/qzShape';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import { Graph } from '../Graph';

/** How far from a line fingers find it: as far as they find handles. */
const FINGER_REACH = 14;

/** How far beyond its end a line is still meant. */
const END_REACH = 2;

/** Which cell a pointer event is for. */
const eventTargets = feature<Graph>()({
  updateMouseEvent(me: qzMouseEvent): qzMouseEvent {
    super.updateMouseEvent(me);
    const event = me.getEvent();
    if (!me.getState() && qzEvent.isTouchEvent(event)) {
      me.state = this.findTouchedState(me);
      // What is dragged or connected takes nothing that it only comes near to.
      if (!me.state && event.type !== 'pointermove') me.state = this.findNearEdge(me.getGraphX(), me.getGraphY());
    }
    const state = me.getState();
    if (state?.cell.edge) me.state = this.findShapeBehindEnd(state, me.getGraphX(), me.getGraphY()) ?? state;
    if (this.isInLockedLayer(me.getCell())) me.state = this.findUnlockedState(me);
    return me;
  },

  /**
   * The shape at an end of an edge, if a point lies beyond that end and inside of the shape. Lines are also found beside
   * what is seen of them, but there the shape is meant.
   */
  findShapeBehindEnd(edge: qzCellState, x: number, y: number): qzCellState | null {
    const label = edge.labelBox;
    const points = edge.absolutePoints ?? [];
    if (points.length < 2 || (label && qzUtils.contains(label, x, y))) return null;
    for (const isSource of [true, false]) {
      const shape = edge.getVisibleTerminalState(isSource);
      const [end, next] = isSource ? points : [points.at(-1), points.at(-2)];
      if (!shape?.cell.vertex || !end || !next || !this.intersects(shape, x, y)) continue;
      const [dx, dy] = [end.x - next.x, end.y - next.y];
      const beyond = ((x - end.x) * dx + (y - end.y) * dy) / (Math.hypot(dx, dy) || 1);
      const isNear = Math.hypot(x - end.x, y - end.y) <= 2 * qzShape.prototype.svgStrokeTolerance;
      if (beyond > END_REACH && isNear) return this.view.getState(this.findCellAt(x, y, { edges: false }));
    }
    return null;
  },

  /** Cells that are merged downwards take what is pressed on all of them, and not the rows that they reach into. */
  intersects(state: qzCellState | null, x: number, y: number): boolean {
    return super.intersects(state, x, y) && !(this.isRowBelowMerged(state!.cell) && this.isOnMergedCell(state!, x, y));
  },

  isRowBelowMerged(cell: qzCell): boolean {
    return this.isTableRow(cell) && this.model.getChildCells(cell, true).some(({ visible }) => !visible);
  },

  /** True where a cell of another row reaches into this one. */
  isOnMergedCell({ cell: row }: qzCellState, x: number, y: number): boolean {
    const others = this.model.getChildCells(row.parent, true).slice(0, row.parent!.getIndex(row));
    return others.some(other =>
      this.model.getChildCells(other, true).some(cell => super.intersects(this.view.getState(cell), x, y)),
    );
  },

  /** True on a link in a label, which is followed in place of the link of its cell. */
  isLabelLinkEvent(me: qzMouseEvent): boolean {
    const source = me.getSource();
    return source instanceof Element && this.container!.contains(source.closest('a'));
  },

  /** The events of a finger go to the element where it was put down: what it is on now has to be looked for. */
  findTouchedState(me: qzMouseEvent): qzCellState | null {
    const x = me.getGraphX();
    const y = me.getGraphY();
    const state = this.findPressedState(x, y);
    const isContent = state && this.isSwimlane(state.cell) && this.hitsSwimlaneContent(state.cell, x, y);
    return isContent ? null : state;
  },

  /** The line next to where a finger is put down beside all shapes. */
  findNearEdge(x: number, y: number): qzCellState | null {
    let nearest: qzCellState | null = null;
    let reach = FINGER_REACH ** 2;
    for (const state of this.view.stateIndex.getStatesAt(x, y, FINGER_REACH)) {
      if (!this.model.isEdge(state.cell) || !this.isCellVisible(state.cell)) continue;
      const points = state.absolutePoints ?? [];
      for (const [i, end] of points.entries()) {
        const start = points[i - 1];
        const distance = start && end ? qzUtils.ptSegDistSq(start.x, start.y, end.x, end.y, x, y) : Infinity;
        if (distance > reach || (nearest && distance === reach)) continue;
        reach = distance;
        nearest = state;
      }
    }
    return nearest;
  },

  /** True for a point below the title of a swimlane. */
  hitsSwimlaneContent(swimlane: qzCell, x: number, y: number): boolean {
    const state = this.view.getState(swimlane);
    if (!state) return false;
    const { scale } = this.view;
    const title = this.getActualStartSize(swimlane);
    const left = (x - state.x) / scale;
    const top = (y - state.y) / scale;
    return (
      left >= title.x &&
      top >= title.y &&
      left <= state.width / scale - title.width &&
      top <= state.height / scale - title.height
    );
  },

  /**
   * What lies below the locked layers. A link there keeps the event from everything else: it has no cell then, and
   * the click finds the link where the event came from. What lies above has let the event through, as the walls of a
   * room do with presses between them.
   */
  findUnlockedState(me: qzMouseEvent): qzCellState | null {
    const locked = me.getCell();
    if (this.getClickableLinkForCell(locked) !== null) return null;
    const layers = this.model.getRoot()!.children!;
    const getLevel = (cell: qzCell | null): number => layers.indexOf(this.getLayerForCell(cell)!);
    const level = getLevel(locked);
    const below = this.findCellAt(me.getGraphX(), me.getGraphY(), {
      ignore: ({ cell }) => {
        if (cell === locked || getLevel(cell) > level) return true;
        return this.isInLockedLayer(cell) && this.getClickableLinkForCell(cell) === null;
      },
    });
    return this.isInLockedLayer(below) ? null : this.view.getState(below);
  },
});

type EventTargets = typeof eventTargets;
declare module '../Graph' {
  interface Graph extends EventTargets {
    updateMouseEvent: EventTargets['updateMouseEvent'];
    intersects: EventTargets['intersects'];
  }
}
extend(Graph, eventTargets);
