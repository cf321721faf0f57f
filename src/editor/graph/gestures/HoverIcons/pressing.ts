import { extend, feature } from '../../../../core/compose';
import { addTargetKind, type PressTarget } from '../../../../core/handler/pressOrder';
import { qzConstants } from '../../../../core/util/qzConstants';
import { qzEvent } from '../../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../../core/util/qzMouseEvent';
import { qzPoint } from '../../../../core/util/qzPoint';
import { qzUtils } from '../../../../core/util/qzUtils';
import type { qzCellState } from '../../../../core/view/qzCellState';
import type { Graph } from '../../Graph';
import { HoverIcons } from './HoverIcons';

/** What a press on an arrow does: a drag draws a connection, a click adds the next vertex. */
const pressing = feature<HoverIcons>()({
  /** The arrow that a press would begin a connection from. */
  findArrow(me: qzMouseEvent): PressTarget | null {
    const { currentState } = this;
    const arrow = this.getArrows().find(other => other === me.getSource());
    if (!arrow || !currentState || this.isResetEvent(me.getEvent())) return null;
    return { state: currentState, press: () => this.press(arrow, me) };
  },

  press(arrow: HTMLElement, me: qzMouseEvent): void {
    this.activeArrow = arrow;
    this.mouseDownPoint = new qzPoint(me.getGraphX(), me.getGraphY());
    this.drag(me.getEvent(), this.mouseDownPoint.x, this.mouseDownPoint.y);
    this.setDisplay('none');
  },

  /** True for a press on an arrow that means something else than a connection. */
  isResetEvent(event: any): boolean {
    return qzEvent.isPopupTrigger(event) || (qzEvent.isMouseEvent(event) && !qzEvent.isLeftMouseButton(event));
  },

  /** True from the press on an arrow to its release. */
  isActive(): boolean {
    return this.activeArrow !== null && this.mouseDownPoint !== null;
  },

  getDirection(): string {
    if (this.activeArrow === this.arrowUp) return qzConstants.DIRECTION_NORTH;
    if (this.activeArrow === this.arrowDown) return qzConstants.DIRECTION_SOUTH;
    return this.activeArrow === this.arrowLeft ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_EAST;
  },

  /** Begins a connection from the vertex. With Control and Shift, an orthogonal edge leaves it on the arrow's side. */
  drag(event: any, x: number, y: number): void {
    const { graph } = this;
    graph.popupMenuHandler.hideMenu();
    graph.stopEditing(false);
    // What was edited may have gone with its text
    if (!this.currentState) return;
    const { connectionHandler } = graph;
    connectionHandler.start(this.currentState, x, y);
    graph.isMouseTrigger = qzEvent.isMouseEvent(event);
    graph.isMouseDown = true;
    graph.selectionCellsHandler.getHandler(this.currentState.cell)?.setHandlesVisible(false);

    const { edgeState } = connectionHandler;
    const isOrthogonal = edgeState?.style['edgeStyle'] === 'orthogonalEdgeStyle';
    if (!edgeState || !isOrthogonal || !qzEvent.isControlDown(event) || !qzEvent.isShiftDown(event)) return;
    const direction = this.getDirection();
    edgeState.cell.setStyle(qzUtils.setStyle(edgeState.cell.getStyle(), 'sourcePortConstraint', direction));
    edgeState.style['sourcePortConstraint'] = direction;
  },

  /** Selects the edge of the vertex that lies below the arrow, or adds the next vertex. */
  click(state: qzCellState | null, direction: string, me: qzMouseEvent): void {
    const { graph } = this;
    const below = this.getStateAt(state, me.getGraphX(), me.getGraphY());
    const isOwnEdge =
      below !== null &&
      graph.model.isEdge(below.cell) &&
      (below.getVisibleTerminalState(true) === state || below.getVisibleTerminalState(false) === state);
    if (isOwnEdge && !graph.isCloneEvent(me.getEvent())) {
      graph.selectCellForEvent(below.cell, me.getEvent());
      this.reset();
    } else if (state) {
      this.execute(state, direction, me);
    }
    me.consume();
  },

  getStateAt(_state: qzCellState | null, x: number, y: number): qzCellState | null {
    return this.graph.view.getState(this.graph.getCellAt(x, y));
  },

  execute(state: qzCellState, direction: string, me: qzMouseEvent): void {
    const { graph } = this;
    const event = me.getEvent();
    const cells = graph.connectNext(state.cell, direction, { event });
    graph.selectCellsForConnectVertex(cells, event, this);
  },

  mouseDown(me: qzMouseEvent): void {
    if (!this.findArrow(me)) this.reset();
  },

  mouseUp(me: qzMouseEvent): void {
    const { graph, mouseDownPoint, currentState } = this;
    if (this.isActive() && mouseDownPoint) {
      const reach = graph.getTolerance(me.getEvent());
      const isClick =
        Math.abs(me.getGraphX() - mouseDownPoint.x) <= reach && Math.abs(me.getGraphY() - mouseDownPoint.y) <= reach;
      const direction = this.getDirection();
      this.mouseDownPoint = null;
      if (isClick) this.click(currentState, direction, me);
      else this.reset();
      return;
    }
    if (!qzEvent.isMouseEvent(me.getEvent())) this.showForSelection();
  },
});

type Pressing = typeof pressing;
declare module './HoverIcons' {
  interface HoverIcons extends Pressing {}
}
extend(HoverIcons, pressing);

addTargetKind(
  { name: 'arrow', find: (graph, me) => (graph as Graph).hoverIcons?.findArrow(me) ?? null },
  'connectionPoint',
);
