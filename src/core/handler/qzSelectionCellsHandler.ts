import { defaults } from '../compose';
import { qzStyleChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { StyleMap } from '../types';
import { qzDictionary } from '../util/qzDictionary';
import { qzEvent } from '../util/qzEvent';
import { qzEventObject } from '../util/qzEventObject';
import { type EventHandler, qzEventSource } from '../util/qzEventSource';
import type { qzMouseEvent } from '../util/qzMouseEvent';
import type { Change } from '../util/qzUndoableEdit';
import type { qzCellState } from '../view/qzCellState';
import type { qzGraph } from '../view/qzGraph';
import { differInColors, differInLook, isSameButForLook } from '../view/styleDifferences';
import { ChangePreview } from './ChangePreview';
import type { qzHandle } from './qzHandle';
import { getOutlineWidth } from './SelectionFrame';
import { SelectionOutline } from './SelectionOutline';

/** What the handlers of selected vertices and edges have in common. */
export interface CellHandler {
  state: qzCellState;
  /** The handle of the gesture in progress; 0 is a handle too. */
  index: number | null;
  startX: number | null;
  startY: number | null;
  customHandles: (qzHandle | null)[] | null;

  start(x: number, y: number, index: number): void;
  mouseDown(sender: any, me: qzMouseEvent): void;
  mouseMove(sender: any, me: qzMouseEvent): void;
  mouseUp(sender: any, me: qzMouseEvent): void;
  /** The handle that a press here would be for. */
  getHandleForEvent(me: qzMouseEvent): number | null;
  /** The handle under the pointer, whatever lies above it: first those of the shape's own details, then the others. */
  findDetailHandle(me: qzMouseEvent): number | null;
  findHandle(me: qzMouseEvent): number | null;
  isHandlesVisible(): boolean;
  setHandlesVisible(visible: boolean): void;
  /** Makes the handles anew. */
  refresh(): void;
  redraw(): void;
  updateParentHighlight(): void;
  destroy(): void;
}

/** False for other colours, and for other fonts unless a line leaves room for its labels. */
const isSeenInHandler = ({ cell, style, previous }: qzStyleChange): boolean => {
  const isOnLine = cell.edge || cell.parent?.edge;
  return !(isOnLine ? differInColors : differInLook)(style, previous);
};

const VIEW_EVENTS = [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE, qzEvent.DOWN, qzEvent.UP];

/** Keeps a handler for each selected cell, and brings the user's gestures to them. */
export class qzSelectionCellsHandler extends qzEventSource {
  graph: qzGraph;
  enabled!: boolean;
  /** Further selected cells are only outlined. */
  maxHandlers!: number;
  handlers = new qzDictionary<CellHandler>();
  refreshHandler: EventHandler | null;
  redrawHandler: EventHandler | null;
  /** What the gesture in progress would do. */
  preview: ChangePreview;

  /** There are more selected cells than handlers. Then the lines of all are outlined together, so that they look alike. */
  isCrowded = false;

  private outline: SelectionOutline;
  /** What each handler depended on when it was last brought up to date. */
  private looks = new WeakMap<CellHandler, string>();

  constructor(graph: qzGraph) {
    super();
    this.graph = graph;
    this.preview = new ChangePreview(graph);
    this.outline = new SelectionOutline(graph);
    graph.addMouseListener(this);

    this.refreshHandler = (_sender, event) => {
      if (this.enabled) this.refresh(true, event.getProperty('changes') ?? []);
    };
    graph.getModel().addListener(qzEvent.CHANGE, this.refreshHandler);
    for (const name of VIEW_EVENTS) graph.view.addListener(name, this.refreshHandler);

    this.redrawHandler = () => {
      if (this.enabled) this.refresh(false);
    };
    graph.selectionModel.addListener(qzEvent.CHANGE, this.redrawHandler);
    // Painting all anew makes new handlers, too: with the shapes, before there are labels
    const graphEvents = [qzEvent.EDITING_STARTED, qzEvent.EDITING_STOPPED, qzEvent.REFRESH];
    for (const name of graphEvents) graph.addListener(name, this.redrawHandler);
  }

  isEnabled(): boolean {
    return this.enabled;
  }

  setEnabled(value: boolean): void {
    this.enabled = value;
  }

  getHandler(cell: qzCell): CellHandler | null {
    return this.handlers.get(cell);
  }

  isHandled(cell: qzCell): boolean {
    return this.getHandler(cell) !== null;
  }

  getHandledSelectionCells(): qzCell[] {
    return this.graph.getSelectionCells();
  }

  /** True during a gesture of the handler. */
  isHandlerActive(handler: CellHandler): boolean {
    return handler.index !== null;
  }

  /**
   * Gives every handled cell a handler and takes it from all others. Handlers that stay are only touched when
   * something that they show has changed; with `full` all of them are made anew, or those that the changes concern.
   */
  refresh(full = false, changes?: Change[]): void {
    const { view } = this.graph;
    const previous = this.handlers;
    const outlined: qzCellState[] = [];
    const concerns = changes ? this.createChangeTest(changes) : () => full;
    let count = 0;
    this.handlers = new qzDictionary();

    const cells = this.getHandledSelectionCells();
    this.isCrowded = cells.length > this.maxHandlers;
    for (const cell of cells) {
      const state = view.getState(cell);
      if (!state) continue;
      const isBeyond = ++count > this.maxHandlers;
      if (isBeyond || (this.isCrowded && cell.edge)) outlined.push(state);
      if (isBeyond) continue;
      const existing = previous.remove(cell);
      if (existing) {
        this.handlers.put(cell, existing);
        this.updateLook(existing, concerns(cell));
        continue;
      }
      const handler: CellHandler | null = this.graph.createHandler(state);
      if (!handler) continue;
      this.handlers.put(cell, handler);
      this.looks.set(handler, this.getLook(handler));
      this.fireEvent(new qzEventObject(qzEvent.ADD, 'state', state));
    }

    previous.visit((_identity, handler) => {
      handler.destroy();
      this.fireEvent(new qzEventObject(qzEvent.REMOVE, 'state', handler.state));
    });
    // The handler that outlined a common parent may be gone, or the parent may be selected itself now.
    for (const handler of this.getHandlers()) handler.updateParentHighlight();
    this.outline.show(outlined);
    this.endAbandonedPreview();
  }

  /** Whether one of the changes was made to a cell, to something in it or to what it lies in. */
  private createChangeTest(changes: Change[]): (cell: qzCell) => boolean {
    const changed = new Set<qzCell>();
    const around = new Set<qzCell>();
    const aroundHandled = new Set<qzCell>();
    for (const { state } of this.handlers.map.values()) {
      for (let next: qzCell | null = state.cell; next; next = next.parent) aroundHandled.add(next);
    }
    const isNearHandled = (cell: qzCell): boolean => {
      for (let next: qzCell | null = cell; next; next = next.parent) if (this.isHandled(next)) return true;
      return aroundHandled.has(cell);
    };
    for (const change of changes) {
      const cell = this.graph.getCellForChange(change);
      if (!cell || (change instanceof qzStyleChange && (!isNearHandled(cell) || !isSeenInHandler(change)))) continue;
      changed.add(cell);
      for (let next: qzCell | null = cell; next && !around.has(next); next = next.parent) around.add(next);
      const previousParent = (change as { previous?: unknown }).previous;
      if (previousParent) around.add(previousParent as qzCell);
    }
    return cell => {
      if (around.has(cell)) return true;
      for (let parent = cell.parent; parent; parent = parent.parent) if (changed.has(parent)) return true;
      return false;
    };
  }

  private updateLook(handler: CellHandler, changed: boolean): void {
    const look = this.getLook(handler);
    if (this.isHandlerActive(handler) || (!changed && look === this.looks.get(handler))) return;
    this.looks.set(handler, look);
    handler.refresh();
    handler.redraw();
  }

  /** Place and size of the cell, and what decides which handles it shows. */
  private getLook(handler: CellHandler): string {
    const { graph } = this;
    const { state } = handler;
    const { cell, x, y, width, height, absolutePoints } = state;
    const points = absolutePoints?.map(point => (point ? `${point.x} ${point.y}` : '')) ?? [];
    const isEdited = graph.isEditing(cell);
    const hasHandles = handler.isHandlesVisible();
    // One of them stands beside the label
    const label = hasHandles ? Object.values(state.labelBox ?? {}) : [];
    return [
      graph.getSelectionCount() === 1,
      hasHandles,
      cell.edge && this.isCrowded,
      isEdited,
      x,
      y,
      width,
      height,
      getOutlineWidth(state),
      ...label,
      ...points,
    ].join();
  }

  /** When the cell of a gesture has gone, nothing else ends what the gesture showed. */
  private endAbandonedPreview(): void {
    if (!this.preview.isActive() || this.preview.isPainting || this.getHandlers().some(this.isHandlerActive)) return;
    this.preview.end();
    this.graph.view.validate();
  }

  /** Makes the handler of a cell anew after its shape was, or got another style. A gesture in progress goes on. */
  updateHandler(state: qzCellState, formerStyle?: StyleMap | null): void {
    // What a gesture shows for now is no reason to interrupt it.
    if (this.preview.isPainting || !this.isHandled(state.cell)) return;
    if (formerStyle && isSameButForLook(formerStyle, state.style)) return;
    const previous = this.handlers.remove(state.cell);
    if (!previous) return;
    const { index, startX, startY } = previous;
    previous.destroy();
    const handler: CellHandler | null = this.graph.createHandler(state);
    if (!handler) return;
    this.handlers.put(state.cell, handler);
    if (index !== null && startX !== null && startY !== null) handler.start(startX, startY, index);
  }

  mouseDown(sender: any, me: qzMouseEvent): void {
    if (this.enabled) for (const handler of this.getHandlers()) handler.mouseDown(sender, me);
  }

  mouseMove(sender: any, me: qzMouseEvent): void {
    if (this.enabled) for (const handler of this.getHandlers()) handler.mouseMove(sender, me);
  }

  mouseUp(sender: any, me: qzMouseEvent): void {
    if (this.enabled) for (const handler of this.getHandlers()) handler.mouseUp(sender, me);
  }

  /** The handlers whose handles lie on top come first. */
  getHandlers(): CellHandler[] {
    return [...this.handlers.map.values()].reverse();
  }

  destroy(): void {
    this.graph.removeMouseListener(this);
    if (this.refreshHandler && this.redrawHandler) {
      this.graph.selectionModel.removeListener(this.redrawHandler);
      this.graph.removeListener(this.redrawHandler);
      this.graph.getModel().removeListener(this.refreshHandler);
      this.graph.view.removeListener(this.refreshHandler);
      this.refreshHandler = null;
      this.redrawHandler = null;
    }
    this.outline.destroy();
  }
}

defaults(qzSelectionCellsHandler, { enabled: true, maxHandlers: 100 });
