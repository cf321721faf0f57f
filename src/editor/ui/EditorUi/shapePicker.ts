import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzPoint } from '../../../core/util/qzPoint';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { makeTabStop } from '../../../core/util/tabStop';
import { HoverIcons } from '../../graph/gestures/HoverIcons';
import { createThumbnails } from '../cellThumbnails';
import { getName } from '../describeSelection';
import { EditorUi } from './EditorUi';

/** Gets a copy of the chosen cell, and puts it where it belongs itself. */
type PickerCallback = (cell: qzCell, event: Event) => void;
type GetInsertLocation = (cells: qzCell[]) => qzPoint;

/** Where a chosen shape goes: to a `source` in a `direction`, to a point, or into the middle of the canvas. */
interface PickedPlace {
  source?: qzCell | null;
  direction?: string | null;
  getInsertLocation?: GetInsertLocation | null;
  startEditing?: boolean;
}

interface PickerOptions extends PickedPlace {
  /** The corner of the picker, by the scrolled content of the canvas. */
  x: number;
  y: number;
  callback?: PickerCallback | null;
  /** Nobody has clicked: the pointer rests on an arrow, which stays. */
  isHovering?: boolean;
  /** Without a source, edges are always there. */
  withEdges?: boolean;
}

const gap = 6;
const columnWidth = 40;
const thumbnailSize = 26;
/** Milliseconds for which the pointer rests on an arrow before the shapes appear, and in which it may come back. */
const openDelay = 450;
const closeDelay = 350;

const steps: Record<string, { x: number; y: number }> = {
  north: { x: 0, y: -1 },
  south: { x: 0, y: 1 },
  west: { x: -1, y: 0 },
  east: { x: 1, y: 0 },
};

/** A panel of shapes to begin with, or to go on with beside a cell. */
const shapePicker = feature<EditorUi>()({
  createHoverIcons(): HoverIcons {
    return new HoverIcons(this.editor.graph);
  },

  /** Offers other shapes to whoever rests on one of the arrows around a vertex. A click there adds the same again. */
  installShapePicker(): void {
    const { graph } = this.editor;
    const hoverIcons = this.hoverIcons!;
    let timer: number | undefined;
    const schedule = (task: () => void, delay: number): void => {
      window.clearTimeout(timer);
      timer = window.setTimeout(task, delay);
    };
    const closeSoon = (): void => {
      if (this.shapePicker) schedule(() => this.hideShapePicker(), closeDelay);
      else window.clearTimeout(timer);
    };
    hoverIcons.addListener('focus', (_sender: unknown, event: qzEventObject) => {
      const source = hoverIcons.currentState?.cell;
      const arrow: HTMLElement = event.getProperty('arrow');
      if (!source) return;
      const open = (): void => {
        const isHeld = hoverIcons.isActive() && !graph.connectionHandler.isConnecting();
        if (!arrow.isConnected || (graph.isMouseDown && !isHeld) || !graph.isEnabled()) return;
        const direction = event.getProperty('direction');
        const area = hoverIcons.getArea(arrow);
        // No connection begins any more
        if (isHeld) graph.abandonGesture(event.getProperty('event'));
        const picker = this.openShapePicker({ x: area.x, y: area.y, source, direction, isHovering: true });
        if (!picker) return;
        this.centerShapePicker(picker, area, area.x, area.y, direction);
        this.keepPickerVisible(picker);
        picker.addEventListener('pointerenter', () => window.clearTimeout(timer));
        picker.addEventListener('pointerleave', event => {
          if (qzEvent.isMouseEvent(event)) closeSoon();
        });
      };
      schedule(open, openDelay);
    });
    hoverIcons.addListener('blur', closeSoon);

    const close = (): void => {
      window.clearTimeout(timer);
      this.hideShapePicker();
    };
    graph.addMouseListener({ mouseDown: close, mouseMove: () => {}, mouseUp: () => window.clearTimeout(timer) });
    graph.addListener(qzEvent.ESCAPE, close);
    graph.addListener(qzEvent.START_EDITING, close);
    graph.view.addListener(qzEvent.SCALE, close);
    graph.view.addListener(qzEvent.SCALE_AND_TRANSLATE, close);
  },

  isShapePickerVisible(): boolean {
    return this.shapePicker !== null;
  },

  hideShapePicker(): void {
    this.shapePicker?.remove();
    this.shapePicker = null;
    this.shapePickerCallback = null;
  },

  openShapePicker(options: PickerOptions): HTMLElement | null {
    const { graph } = this.editor;
    if (graph.freehand?.isDrawing()) return null;
    const { x, y, source = null, callback = null, direction = null, isHovering = false } = options;
    const { getInsertLocation, withEdges = !source, startEditing } = options;
    const picker = this.createShapePicker(
      x,
      y,
      source,
      callback,
      direction,
      () => this.hideShapePicker(),
      this.getCellsForShapePicker(source, isHovering, withEdges),
      isHovering,
      getInsertLocation,
      withEdges,
      startEditing,
    );
    if (!picker) return null;
    if (!isHovering) this.hoverIcons?.reset();
    graph.popupMenuHandler.hideMenu();
    graph.tooltipHandler.hideTooltip();
    this.hideCurrentMenu();
    this.hideShapePicker();
    this.shapePickerCallback = callback;
    this.shapePicker = picker;
    return picker;
  },

  /** The same in a row, for plug-ins. */
  showShapePicker(
    x: number,
    y: number,
    source?: qzCell | null,
    callback?: PickerCallback | null,
    direction?: string | null,
    isHovering?: boolean,
    getInsertLocation?: GetInsertLocation | null,
    showEdges?: boolean,
    startEditing?: boolean,
  ): HTMLElement | null {
    const place = { source, direction, getInsertLocation, startEditing };
    return this.openShapePicker({ x, y, callback, isHovering, withEdges: showEdges || !source, ...place });
  },

  /** Makes the element with the cells. Each picker passes here, so that plug-ins can replace it. */
  createShapePicker(
    x: number,
    y: number,
    source: qzCell | null,
    callback: PickerCallback | null,
    direction: string | null,
    hide: () => void,
    cells: qzCell[],
    _isHovering?: boolean,
    getInsertLocation?: GetInsertLocation | null,
    _withEdges?: boolean,
    startEditing?: boolean,
  ): HTMLElement | null {
    const { container } = this.editor.graph;
    if (!container || !cells.length) return null;
    const place = { source, direction, getInsertLocation, startEditing };
    const insert = callback ?? ((cell: qzCell, event: Event) => this.insertPickedCell(cell, place, event));
    const picker = this.createPickerElement(cells, (cell, event) => {
      hide();
      insert(cell, event);
    });
    picker.style.left = `${x}px`;
    picker.style.top = `${y}px`;
    container.append(picker);
    return picker;
  },

  /** A panel of buttons, each with the picture of a cell. `choose` gets a copy of it. */
  createPickerElement(cells: qzCell[], choose: PickerCallback): HTMLElement {
    const { graph } = this.editor;
    const picker = this.createDiv('geShapePicker');
    createThumbnails(this, cells, thumbnailSize).forEach((thumbnail, i) => {
      const item = document.createElement('button');
      item.type = 'button';
      item.className = 'geItem';
      item.title = item.ariaLabel = getName(graph, cells[i]);
      item.append(thumbnail);
      item.addEventListener('click', event => {
        graph.container!.focus({ preventScroll: true });
        this.hoverIcons?.reset();
        choose(graph.cloneCell(cells[i]), event);
      });
      picker.append(item);
    });
    makeTabStop(picker, '.geItem');
    // What happens here is no gesture on the diagram below, and no command for it
    const gestures = ['pointerdown', 'mousedown', 'pointermove', 'mousemove', 'pointerup', 'mouseup', 'dblclick'];
    for (const name of [...gestures, 'keydown']) picker.addEventListener(name, event => event.stopPropagation());
    picker.addEventListener('mousedown', event => event.preventDefault());
    return picker;
  },

  /** For whoever has opened the picker by a key: the next keys choose a shape, or lead back by Escape. */
  focusShapePicker(picker: HTMLElement): void {
    const opener = document.activeElement as HTMLElement | null;
    picker.querySelector<HTMLElement>('.geItem')?.focus({ preventScroll: true });
    picker.addEventListener('keydown', event => {
      // Tab goes on from there
      if (['Escape', 'Tab'].includes(event.key)) opener?.focus();
    });
    picker.addEventListener('focusout', ({ relatedTarget }) => {
      if (!picker.contains(relatedTarget as Node | null)) this.hideShapePicker();
    });
  },

  insertPickedCell(cell: qzCell, place: PickedPlace, event: Event): void {
    const { graph } = this.editor;
    const { source, direction, getInsertLocation, startEditing } = place;
    const isNeighbour = source && direction && graph.model.isVertex(cell);
    if (!graph.isEnabled() || graph.isCellLocked(graph.getDefaultParent())) return;
    transaction(graph.model, () => {
      if (isNeighbour) {
        this.insertNeighbour(source, direction, cell, event);
      } else {
        const bounds = graph.getBoundingBoxFromGeometry([cell], true);
        const point = getInsertLocation?.([cell]) ?? graph.getCenterInsertPoint(bounds);
        cell.getGeometry()?.translate(point.x - (bounds?.x ?? 0), point.y - (bounds?.y ?? 0));
        graph.addCell(cell);
        graph.pasteCellStyles([cell]);
      }
      graph.fireEvent(new qzEventObject('cellsInserted', 'cells', [cell]));
    });
    graph.setSelectionCell(cell);
    if (isNeighbour) graph.scrollToConnect(cell);
    else graph.scrollCellToVisible(cell);
    if (!qzEvent.isMouseEvent(event)) this.hoverIcons?.showForSelection();
    if (startEditing) graph.startEditing(event);
  },

  /** Puts a vertex beside another one and connects them. */
  insertNeighbour(source: qzCell, direction: string, cell: qzCell, event: Event): void {
    const { graph } = this.editor;
    const shape = graph.getFreeShape(source);
    const step = steps[direction];
    const { lane, place } = graph.getNeighbourPlace(shape, step, graph.defaultEdgeLength, cell.getGeometry());
    graph.addBeside(shape, cell, lane, graph.findFreePlace(shape, lane, place, step));
    graph.pasteCellStyles([cell]);
    graph.connectNext(source, direction, { event, target: cell });
  },

  /** Puts the picker beside a rectangle whose corner is at (x, y). */
  centerShapePicker(div: HTMLElement, rect: qzRectangle, x: number, y: number, dir?: string | null): void {
    if (dir === 'east' || dir === 'west') div.style.width = `${columnWidth}px`;
    const { offsetWidth: width, offsetHeight: height } = div;
    let left = x;
    let top = y;
    if (dir === 'north' || dir === 'south') {
      left = x - (width / 2 - 10);
      top = dir === 'north' ? y - (height + gap) : y + rect.height + gap;
    } else if (dir === 'east' || dir === 'west') {
      left = dir === 'west' ? x - (width + gap) : x + rect.width + gap;
      top = y - (height / 2 - 10);
    }
    div.style.left = `${left}px`;
    div.style.top = `${top}px`;
  },

  /** Moves the picker into the visible part of the canvas. */
  keepPickerVisible(div: HTMLElement): void {
    const container = this.editor.graph.container!;
    div.style.maxHeight = `min(560px, ${container.clientHeight - 2 * gap}px)`;
    const limit = (position: number, size: number, start: number, space: number): number =>
      Math.max(start + gap, Math.min(position, start + space - size - gap));
    const { offsetLeft, offsetTop, offsetWidth, offsetHeight } = div;
    div.style.left = `${limit(offsetLeft, offsetWidth, container.scrollLeft, container.clientWidth)}px`;
    div.style.top = `${limit(offsetTop, offsetHeight, container.scrollTop, container.clientHeight)}px`;
  },
});

type ShapePicker = typeof shapePicker;
declare module './EditorUi' {
  interface EditorUi extends ShapePicker {
    shapePicker: HTMLElement | null;
    shapePickerCallback: PickerCallback | null;
  }
}
extend(EditorUi, shapePicker);
Object.assign(EditorUi.prototype, { shapePicker: null, shapePickerCallback: null });
