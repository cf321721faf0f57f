import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { qzClient } from './qzClient';
import { qzMouseEvent } from './qzMouseEvent';
import { addWheelAndPinch, type WheelHandler } from './wheelAndPinch';

export type DomHandler = (event: any) => void;

interface Registration {
  name: string;
  handler: DomHandler;
}

/** What was registered on each element, for `release`. */
const registrations = new WeakMap<EventTarget, Registration[]>();

/** The platform's events for the start, the moves and the end of a gesture. */
const gestures = (): string[][] =>
  qzClient.IS_POINTER
    ? [['pointerdown'], ['pointermove'], ['pointerup']]
    : [
        ['mousedown', 'touchstart'],
        ['mousemove', 'touchmove'],
        ['mouseup', 'touchend'],
      ];

/** The touch that a platform touch event is about. */
const touchOf = (event: any): Touch | undefined => event.changedTouches?.[0] ?? event.touches?.[0];

const pointerType = (event: any): string =>
  event.pointerType ||
  (event.touches !== undefined
    ? 'touch'
    : /^(mouse|click|dblclick|contextmenu|wheel|pointer)/.test(event.type)
      ? 'mouse'
      : '');

/** Names of events, and the functions around the platform's input events. */
export const qzEvent = {
  // Model and history
  CHANGE: 'change',
  NOTIFY: 'notify',
  /** The first change of an edit comes next: what shall be a step before it is made now. */
  BEFORE_EDIT: 'beforeEdit',
  BEFORE_UNDO: 'beforeUndo',
  UNDO: 'undo',
  REDO: 'redo',
  ADD: 'add',
  CLEAR: 'clear',
  BEGIN_UPDATE: 'beginUpdate',

  // Operations of the graph
  CELLS_ADDED: 'cellsAdded',
  REMOVE_CELLS: 'removeCells',
  CELLS_REMOVED: 'cellsRemoved',
  ORDER_CELLS: 'orderCells',
  CELLS_ORDERED: 'cellsOrdered',
  UNGROUP_CELLS: 'ungroupCells',
  MOVE_CELLS: 'moveCells',
  CELLS_MOVED: 'cellsMoved',
  RESIZE_CELLS: 'resizeCells',
  CELLS_RESIZED: 'cellsResized',
  LAYOUT_CELLS: 'layoutCells',

  // Interaction
  CLICK: 'click',
  CONSUME_MOUSE_EVENT: 'consumeMouseEvent',
  MOUSE_DOWN: 'mouseDown',
  MOUSE_MOVE: 'mouseMove',
  MOUSE_UP: 'mouseUp',
  START_EDITING: 'startEditing',
  EDITING_STARTED: 'editingStarted',
  EDITING_STOPPED: 'editingStopped',
  ESCAPE: 'escape',
  PAN: 'pan',
  /** Two fingers on the diagram: "event" tells what they do. */
  GESTURE: 'gesture',
  MARK: 'mark',
  /** A new connection begins, is made, or ends either way. */
  START: 'start',
  CONNECT: 'connect',
  RESET: 'reset',

  // View and graph
  SCALE: 'scale',
  TRANSLATE: 'translate',
  SCALE_AND_TRANSLATE: 'scaleAndTranslate',
  ROOT: 'root',
  DOWN: 'down',
  UP: 'up',
  REFRESH: 'refresh',
  SIZE: 'size',

  // Windows and widgets
  SHOW: 'show',
  HIDE: 'hide',
  MINIMIZE: 'minimize',
  NORMALIZE: 'normalize',
  SELECT: 'select',
  REMOVE: 'remove',

  // Animation
  EXECUTE: 'execute',
  DONE: 'done',

  // Indices of handles that are no bends or corners. The i-th custom handle is CUSTOM_HANDLE - i, the i-th
  // virtual bend VIRTUAL_HANDLE - i.
  LABEL_HANDLE: -1,
  LABEL_INDEX: -1,
  ROTATION_HANDLE: -2,
  CUSTOM_HANDLE: -100,
  VIRTUAL_HANDLE: -100000,

  addListener(element: EventTarget, eventName: string, handler: DomHandler): void {
    // Listeners can't be passive: handlers of wheel and touch events may cancel scrolling.
    element.addEventListener(eventName, handler, { passive: false });
    const list = registrations.get(element);
    if (list) list.push({ name: eventName, handler });
    else registrations.set(element, [{ name: eventName, handler }]);
  },

  removeListener(element: EventTarget, eventName: string, handler: DomHandler): void {
    element.removeEventListener(eventName, handler);
    const list = registrations.get(element) ?? [];
    const index = list.findIndex(item => item.name === eventName && item.handler === handler);
    if (index >= 0) list.splice(index, 1);
  },

  /** Removes what was registered here on the element and inside it. Called before an element is discarded. */
  release(element: Element | null | undefined): void {
    if (element == null) return;
    for (const node of [element, ...element.querySelectorAll('*')]) {
      for (const { name, handler } of registrations.get(node) ?? []) node.removeEventListener(name, handler);
      registrations.delete(node);
    }
  },

  /** Listens to the start, the moves and the end of mouse, pen and touch gestures. */
  addGestureListeners(
    element: EventTarget,
    start?: DomHandler | null,
    move?: DomHandler | null,
    end?: DomHandler | null,
  ): void {
    gestures().forEach((names, phase) => {
      const handler = [start, move, end][phase];
      if (handler) for (const name of names) qzEvent.addListener(element, name, handler);
    });
  },

  removeGestureListeners(
    element: EventTarget,
    start?: DomHandler | null,
    move?: DomHandler | null,
    end?: DomHandler | null,
  ): void {
    gestures().forEach((names, phase) => {
      const handler = [start, move, end][phase];
      if (handler) for (const name of names) qzEvent.removeListener(element, name, handler);
    });
  },

  /**
   * Makes gestures on an element beside the graph's own shapes reach the graph as if they happened on a cell.
   * `state` may be a function that finds the state for an event. A given handler takes the place of the graph's own.
   */
  redirectMouseEvents(
    element: EventTarget,
    graph: qzGraph,
    state?: qzCellState | null | ((event: any) => qzCellState | null),
    down?: DomHandler | null,
    move?: DomHandler | null,
    up?: DomHandler | null,
    dblClick?: DomHandler | null,
  ): void {
    const getState = (event: any): qzCellState | null => (typeof state === 'function' ? state(event) : (state ?? null));
    const dispatch = (phase: string) => (event: any) =>
      graph.fireMouseEvent(phase, new qzMouseEvent(event, getState(event)));

    qzEvent.addGestureListeners(
      element,
      down ?? dispatch(qzEvent.MOUSE_DOWN),
      move ?? dispatch(qzEvent.MOUSE_MOVE),
      up ?? dispatch(qzEvent.MOUSE_UP),
    );
    qzEvent.addListener(element, 'dblclick', event => {
      if (dblClick) dblClick(event);
      else graph.dblClick(event, getState(event)?.cell ?? null);
    });
  },

  /**
   * Calls `handler(event, up, force, cx, cy)` for wheel and pinch gestures over the element, by default anywhere in
   * the page. `up` is the direction that zooms in; `force` asks for zooming whatever the modifier keys are, about the
   * client position (`cx`, `cy`) when there is one.
   */
  addMouseWheelListener(handler: WheelHandler, element?: HTMLElement | Document | null): void {
    addWheelAndPinch(handler, element ?? document, qzEvent.addListener);
  },

  /** Keeps the platform's own context menu away. */
  disableContextMenu(element: EventTarget): void {
    qzEvent.addListener(element, 'contextmenu', event => event.preventDefault());
  },

  /** Ends the event: it goes no further, has no default action and counts as consumed. */
  consume(event: any, preventDefault?: boolean | null, stopPropagation?: boolean | null): void {
    preventDefault ??= true;
    stopPropagation ??= true;
    if (preventDefault && event.cancelable !== false) event.preventDefault?.();
    if (stopPropagation) event.stopPropagation?.();
    event.isConsumed = true;
  },

  isConsumed(event: any): boolean {
    return event?.isConsumed === true;
  },

  getSource(event: any): any {
    return event.target ?? null;
  },

  getClientX(event: any): number {
    return (touchOf(event) ?? event).clientX ?? 0;
  },

  getClientY(event: any): number {
    return (touchOf(event) ?? event).clientY ?? 0;
  },

  isTouchEvent(event: any): boolean {
    return pointerType(event) === 'touch';
  },

  isPenEvent(event: any): boolean {
    return pointerType(event) === 'pen';
  },

  isMouseEvent(event: any): boolean {
    return pointerType(event) === 'mouse';
  },

  /** True for a mouse that moves without a button: if a press has begun, a frame in the page has got its release. */
  isReleased(event: any): boolean {
    return event.isTrusted && event.buttons === 0 && qzEvent.isMouseEvent(event);
  },

  /**
   * For an element that goes when it is tapped. After a tap, browsers also send what a mouse would: by then to whatever
   * the element had covered.
   */
  keepTap(element: HTMLElement): void {
    element.addEventListener('touchend', event => {
      if (event.cancelable) event.preventDefault();
    });
  },

  isMultiTouchEvent(event: any): boolean {
    return (event.touches?.length ?? 0) > 1;
  },

  isLeftMouseButton(event: any): boolean {
    return event.buttons === undefined
      ? event.button === 0
      : event.buttons === 1 || (event.buttons === 0 && event.button === 0);
  },

  isMiddleMouseButton(event: any): boolean {
    return event.button === 1 || event.buttons === 4;
  },

  isRightMouseButton(event: any): boolean {
    return event.button === 2 || event.buttons === 2;
  },

  /** The gesture that opens a context menu: the right button, or a click with Control on macOS. */
  isPopupTrigger(event: any): boolean {
    return (
      qzEvent.isRightMouseButton(event) ||
      (qzClient.IS_MAC && event.ctrlKey && !event.metaKey && qzEvent.isMouseEvent(event))
    );
  },

  isShiftDown(event: any): boolean {
    return event?.shiftKey === true;
  },

  isAltDown(event: any): boolean {
    return event?.altKey === true;
  },

  isControlDown(event: any): boolean {
    return event?.ctrlKey === true;
  },

  isMetaDown(event: any): boolean {
    return event?.metaKey === true;
  },
};
