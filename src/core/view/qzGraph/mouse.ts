import { extend, feature } from '../../compose';
import { endEditingByPress } from '../../handler/pressOrder';
import { isNearPath } from '../../util/isNearPath';
import { qzClient } from '../../util/qzClient';
import { qzConstants } from '../../util/qzConstants';
import { qzEvent } from '../../util/qzEvent';
import { qzEventObject } from '../../util/qzEventObject';
import { qzMouseEvent } from '../../util/qzMouseEvent';
import { qzPoint } from '../../util/qzPoint';
import { qzUtils } from '../../util/qzUtils';
import type { qzCellState } from '../qzCellState';
import { type GraphMouseListener, qzGraph } from './qzGraph';

const letsPass = ({ style }: qzCellState): boolean =>
  qzUtils.getNumber(style, qzConstants.STYLE_POINTER_EVENTS, 1) === 0;

/** Brings every pointer event to the graph's listeners, as clean gestures of a press, moves and a release. */
const mouse = feature<qzGraph>()({
  /** Listeners are told in the order in which they were added. */
  addMouseListener(listener: GraphMouseListener): void {
    this.mouseListeners = [...(this.mouseListeners ?? []), listener];
  },

  removeMouseListener(listener: GraphMouseListener): void {
    this.mouseListeners = this.mouseListeners?.filter(other => other !== listener) ?? null;
  },

  /**
   * Listens to the pointer on the empty parts of the container. Painted cells have listeners of their own; their
   * events arrive here too and are recognised as seen already.
   */
  installPointerListeners(container: HTMLElement): void {
    const dispatch = (name: string) => (event: any) =>
      this.fireMouseEvent(name, new qzMouseEvent(event, this.getThinEdgeState(event)));
    const move = dispatch(qzEvent.MOUSE_MOVE);
    const up = dispatch(qzEvent.MOUSE_UP);
    const endOutside = (event: any): void => {
      stopFollowing();
      if (this.isMouseDown) up(event);
    };
    const cancel = (event: PointerEvent): void => {
      if (event.pointerId !== this.currentPointerId) return;
      stopFollowing();
      this.abandonGesture(event);
    };
    const stopFollowing = (): void => {
      qzEvent.removeGestureListeners(document, null, move, endOutside);
      document.removeEventListener('pointercancel', cancel);
    };
    // A drag goes on when the pointer leaves the container
    this.addListener(qzEvent.MOUSE_DOWN, () => {
      stopFollowing();
      qzEvent.addGestureListeners(document, null, move, endOutside);
      document.addEventListener('pointercancel', cancel);
    });
    qzEvent.addGestureListeners(container, dispatch(qzEvent.MOUSE_DOWN), move, up);
    const keepFromCells = (event: Event): void => {
      if (!this.isEditing() && this.targetPress.hasAnswered()) qzEvent.consume(event);
    };
    container.addEventListener('dblclick', keepFromCells, { capture: true });
    qzEvent.addListener(container, 'dblclick', event => {
      if (this.view.isContainerEvent(event)) this.dblClick(event, this.getThinEdgeState(event)?.cell);
    });
  },

  /** No release will follow: the page or the system has taken the pointer over, as for scrolling. */
  abandonGesture(event: PointerEvent): void {
    this.escape(event);
    if (this.eventSource !== null) this.removeTouchRedirect();
    this.isMouseDown = false;
    this.currentPointerId = null;
  },

  /**
   * The edge close to the pointer when that is on no cell. The margins in which lines can be hit get thinner with the
   * scale, until the pointer hardly meets them, but for those that `fitLines` sees to.
   */
  getThinEdgeState(event: any): qzCellState | null {
    const { view } = this;
    if (view.scale >= 1 || !view.isContainerEvent(event)) return null;
    const point = this.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    const edge = this.findCellAt(point.x, point.y, { vertices: false, ignore: letsPass });
    return edge && view.getState(edge);
  },

  /**
   * Tells the listeners of a pointer event. `name` is the phase of the gesture: `MOUSE_DOWN`, `MOUSE_MOVE` or
   * `MOUSE_UP` of `qzEvent`. Before the listeners, the graph itself fires an event of that name with the mouse
   * event as "event": whoever consumes it there comes first.
   */
  fireMouseEvent(name: string, me: qzMouseEvent, sender?: any): void {
    const start = name === qzEvent.MOUSE_DOWN;
    if (this.isPalm(name, me.getEvent()) || this.touchWhileTyping.holdBack(name, me, sender)) return;
    if (name === qzEvent.MOUSE_MOVE && this.isMouseDown && qzEvent.isReleased(me.getEvent())) {
      this.abandonGesture(me.getEvent());
    }
    if (!(this.isMouseDown && !start) && this.isLabelEditorEvent(me)) return;
    // Both keep track of the gesture, so both have to see every event
    const ignored = this.isEventIgnored(name, me, sender);
    if (this.isPointerEventIgnored(name, me) || ignored) return;
    if (start && this.isEditing()) {
      endEditingByPress(this, this.updateMouseEvent(me));
      // The new label may have renewed or removed the cell's state
      if (me.sourceState) me.sourceState = this.view.getState(me.sourceState.cell);
    }

    this.updateMouseEvent(me);
    this.fireEvent(new qzEventObject(name, 'event', me), sender);
    this.targetPress.announce(name, me);

    const method = start ? 'mouseDown' : name === qzEvent.MOUSE_MOVE ? 'mouseMove' : 'mouseUp';
    for (const listener of this.mouseListeners ?? []) {
      // An earlier listener may have removed this one
      if (this.mouseListeners?.includes(listener)) listener[method](sender ?? this, me);
    }
    if (name === qzEvent.MOUSE_UP && this.isClick(me)) this.click(me);
    this.targetPress.perform(name, me);
    this.consumeMouseEvent(name, me, sender);
  },

  /** True for the hand that rests on the screen beside the pen. If it has come first, it has begun nothing. */
  isPalm(name: string, event: any): boolean {
    if (!this.isMouseDown || this.isMouseTrigger) return false;
    const isPenPress = name === qzEvent.MOUSE_DOWN && qzEvent.isPenEvent(event);
    if (isPenPress && !this.isPenTrigger) this.abandonGesture(event);
    return this.isPenTrigger && qzEvent.isTouchEvent(event);
  },

  /** Sets the position in the graph's coordinates and the state that the event is reported for. */
  updateMouseEvent(me: qzMouseEvent): qzMouseEvent {
    const point = this.getContainerPoint(me.getX(), me.getY());
    me.graphX = point.x;
    me.graphY = point.y;
    me.state = this.getEventState(this.isBesideEdge(me) ? this.findPressedState(point.x, point.y) : me.sourceState);
    return me;
  },

  /**
   * True where an edge was only met since the margins in which lines can be hit grow with the scale: they would cover what
   * lies around.
   */
  isBesideEdge(me: qzMouseEvent): boolean {
    const { scale } = this.view;
    const { shape, absolutePoints, style } = me.sourceState ?? {};
    if (scale <= 1 || !shape || !absolutePoints) return false;
    const source = me.getSource();
    const isMargin = source instanceof Element && source.getAttribute('visibility') === 'hidden';
    // Curves run beside their points
    if (!isMargin || qzUtils.getNumber(style, qzConstants.STYLE_CURVED, 0) === 1) return false;
    const reach = this.getTolerance(me.getEvent()) + (shape.strokewidth * scale) / 2;
    return !isNearPath(absolutePoints, me.getGraphX(), me.getGraphY(), reach);
  },

  /** Events on a part of a cell can be reported for another cell. */
  getEventState(state: qzCellState | null): qzCellState | null {
    return state;
  },

  /** A position in the window as one on the drawing, scaled and translated like the cells' states. */
  getContainerPoint(clientX: number, clientY: number): qzPoint {
    if (!this.container) return new qzPoint(clientX, clientY);
    const point = qzUtils.convertPoint(this.container, clientX, clientY);
    return new qzPoint(point.x - this.panDx, point.y - this.panDy);
  },

  /** The position of an event in the model's coordinates. */
  getPointForEvent(event: any): qzPoint {
    const { scale, translate } = this.view;
    const point = this.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    return new qzPoint(point.x / scale - translate.x, point.y / scale - translate.y);
  },

  /** Presses inside the label that is being edited place the caret: they are none of the graph's business. */
  isLabelEditorEvent(me: qzMouseEvent): boolean {
    return this.isEditing() && this.cellEditor.textarea?.contains(me.getSource()) === true;
  },

  /**
   * Keeps the order of press, moves and release: drops an event that was seen already, that belongs to a double
   * click or another kind of pointer, or that is out of turn. Also keeps the state of the gesture.
   */
  isEventIgnored(name: string, me: qzMouseEvent, sender?: any): boolean {
    const event = me.getEvent();
    const fromMouse = qzEvent.isMouseEvent(event);
    let ignored = event === this.lastEvent;
    this.lastEvent = event;

    if (ignored) {
      // Seen a second time, a press must not end the redirect that it has begun.
    } else if (this.eventSource !== null && name !== qzEvent.MOUSE_MOVE) {
      this.removeTouchRedirect();
    } else if (!qzClient.IS_GC && this.eventSource !== null && me.getSource() !== this.eventSource) {
      ignored = true;
    } else if (qzClient.IS_TOUCH && name === qzEvent.MOUSE_DOWN && !fromMouse && !qzEvent.isPenEvent(event)) {
      this.installTouchRedirect(event);
    }
    if (this.isSyntheticEventIgnored(name, me, sender)) ignored = true;
    if (!qzEvent.isPopupTrigger(event) && name !== qzEvent.MOUSE_MOVE && event.detail === 2) return true;

    if (name === qzEvent.MOUSE_UP && this.isMouseDown) {
      this.isMouseDown = false;
    } else if (name === qzEvent.MOUSE_DOWN && !this.isMouseDown) {
      this.isMouseDown = true;
      this.isMouseTrigger = fromMouse;
      this.isPenTrigger = qzEvent.isPenEvent(event);
    } else if (!ignored) {
      const otherPointer = this.isMouseDown && this.isMouseTrigger !== fromMouse && !qzClient.IS_FF;
      // Fingers don't hover: the press that this one made was given up, as for two fingers that zoom
      const hoveringFinger = !this.isMouseDown && qzEvent.isTouchEvent(event);
      ignored = name !== qzEvent.MOUSE_MOVE || otherPointer || hoveringFinger;
    }

    if (!ignored && name === qzEvent.MOUSE_DOWN) {
      this.lastMouseX = me.getX();
      this.lastMouseY = me.getY();
    }
    return ignored;
  },

  /**
   * Lets a touch reach the graph to its end: its events go to the element where it began, even when that is
   * taken out of the page meanwhile.
   */
  installTouchRedirect(event: any): void {
    let pointerId: number | null = event.pointerId ?? null;
    const dispatch = (name: string, touch: any): void =>
      this.fireMouseEvent(name, new qzMouseEvent(touch, this.getStateForTouchEvent(touch)));

    this.eventSource = qzEvent.getSource(event);
    this.mouseMoveRedirect = touch => {
      if (pointerId === null || touch.pointerId === pointerId) dispatch(qzEvent.MOUSE_MOVE, touch);
    };
    this.mouseUpRedirect = touch => {
      dispatch(qzEvent.MOUSE_UP, touch);
      pointerId = null;
    };
    qzEvent.addGestureListeners(this.eventSource, null, this.mouseMoveRedirect, this.mouseUpRedirect);
  },

  removeTouchRedirect(): void {
    qzEvent.removeGestureListeners(this.eventSource, null, this.mouseMoveRedirect, this.mouseUpRedirect);
    this.eventSource = null;
    this.mouseMoveRedirect = null;
    this.mouseUpRedirect = null;
  },

  getStateForTouchEvent(event: any): qzCellState | null {
    const point = this.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    return this.findPressedState(point.x, point.y);
  },

  /** What a press meets at a place. Some shapes, such as the frames of mind maps, leave it to what lies behind them. */
  findPressedState(x: number, y: number): qzCellState | null {
    const isPassed = (state: qzCellState): boolean => {
      if (!letsPass(state)) return false;
      const label = state.labelBox;
      return !label || !qzUtils.contains(label, x, y);
    };
    return this.view.getState(this.findCellAt(x, y, { ignore: isPassed }));
  },

  /** Browsers without pointer events repeat a touch as mouse events; a subclass may drop more such events. */
  isSyntheticEventIgnored(_name: string, me: qzMouseEvent, _sender?: any): boolean {
    if (qzClient.IS_POINTER) return false;
    const now = performance.now();
    if (qzEvent.isTouchEvent(me.getEvent())) this.lastTouchTime = now;
    return qzEvent.isMouseEvent(me.getEvent()) && now - this.lastTouchTime < 1000;
  },

  /** True for a further finger while another one owns the gesture. */
  isPointerEventIgnored(name: string, me: qzMouseEvent): boolean {
    const id = me.getEvent().pointerId ?? null;
    if (name === qzEvent.MOUSE_UP) {
      this.currentPointerId = null;
      return false;
    }
    if (this.currentPointerId !== null) return this.currentPointerId !== id;
    if (name === qzEvent.MOUSE_DOWN) this.currentPointerId = id;
    return false;
  },

  /** Announces an event that has been dealt with, and ends a touch there so that it starts nothing else. */
  consumeMouseEvent(name: string, me: qzMouseEvent, sender?: any): void {
    this.fireEvent(new qzEventObject(qzEvent.CONSUME_MOUSE_EVENT, 'eventName', name, 'event', me), sender);
    if (name === qzEvent.MOUSE_DOWN && qzEvent.isTouchEvent(me.getEvent())) me.consume(false);
  },
});

type Mouse = typeof mouse;
declare module './qzGraph' {
  interface qzGraph extends Mouse {}
}
extend(qzGraph, mouse);
