/*
 * Runs the drag of a sidebar item over the diagram, with a preview that follows what a release
 * would do. `dragEnter` creates the signs, each `dragOver` updates them and picks one preview:
 * refused, new look, connected beside a cell, or inserted at the pointer. `dropItem` reads the
 * same active sign to replace a style, connect or insert. The base class supplies the current
 * point, drop target, guide and highlight, so its `dragOver` has to run first; the point may then
 * be moved onto a line or an edge. Room made for the item is only a preview and is ended before
 * anything is dropped.
 */
import { type DropHandler, qzDragSource } from '../../../core/handler/qzDragSource';
import { RoomPreview } from '../../../core/handler/RoomPreview';
import type { qzCell } from '../../../core/model/qzCell';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { qzGraph } from '../../../core/view/qzGraph';
import type { Graph } from '../../graph';
import { findPartEnds } from '../../graph/arranging/partEnds';
import { findPieceAt } from '../../graph/edges/findPieceAt';
import type { Sidebar } from '../Sidebar';
import { DropSigns } from './DropSigns';
import { isDropLocked } from './isDropLocked';

/** Drags an item of the sidebar into the diagram and shows all the while what a release would do. */
export class ItemDragSource extends qzDragSource {
  /** The first vertex of the item. */
  private readonly firstVertex: number | null;
  /** An edge that the cell below the item takes at its loose end, instead of a new one. */
  private readonly looseEdge: number | null;
  /**
   * Created when the diagram is first entered, only reset when it is left, and given up when the
   * drag stops.
   */
  private signs: DropSigns | null = null;
  private room: RoomPreview | null = null;
  /**
   * In pixels of the view, with the scale included. The preview gets this size back after it was
   * shown beside a cell in another one.
   */
  private previewSize = new qzPoint();
  /**
   * Lets `dragOver` run again when signs appear below a pointer that rests and so sends no event.
   */
  private lastEvent: any = null;
  /**
   * Kept as a field because `removeEventListener` needs the very function that was added.
   */
  private readonly cancelHandler = (): void => this.cancel();

  constructor(
    readonly sidebar: Sidebar,
    element: HTMLElement,
    private readonly insert: DropHandler,
    private readonly preview: HTMLElement,
    readonly cells: qzCell[],
  ) {
    // The arrow function puts off the use of `this` until a drop, when the constructor is long
    // done.
    super(element, (...args) => this.dropItem(...args));
    // Gives null instead of -1, so that `??` can choose between the two indices. 0 is a valid
    // index, hence the comparisons with null elsewhere.
    const indexOf = (test: (cell: qzCell) => boolean): number | null => {
      const index = cells.findIndex(test);
      return index < 0 ? null : index;
    };
    const first = indexOf(cell => cell.vertex);
    this.firstVertex = first;
    // The edge must have no source, and in an item with a vertex it must lead to one of the item's
    // cells. A vertex followed by an edge that leads to it gives 0 and 1; a lone edge without a
    // source gives null and 0.
    this.looseEdge = indexOf(
      cell => cell.edge && !cell.getTerminal(true) && (first === null || cells.includes(cell.getTerminal(false)!)),
    );
    this.dragOffset = new qzPoint(0, 0);
  }

  private get graph(): Graph {
    return this.sidebar.editorUi.editor.graph;
  }

  override getGraphForEvent(_event: any): qzGraph | null {
    return this.graph;
  }

  override getDropTarget(graph: qzGraph, x: number, y: number, event: any): qzCell | null {
    // A function, since the search may run twice: first with the room preview in place, then with
    // the cells back where they belong.
    const find = (): qzCell | null => graph.getDropTarget(this.cells, event, graph.getCellAt(x, y), true);
    const target = find();
    const isThere = target && graph.graphHandler.isWithin(target, new qzPoint(x, y)) && !this.room?.hidesEdgeAt(x, y);
    if (!this.room?.isActive() || isThere) return target;
    // What counts is where containers and edges are, not where they would be after the release
    this.room.end();
    return find();
  }

  /**
   * The width and height of `preview` are unscaled: 120px at a scale of 1.5 gives 180px. Only the
   * element itself is cloned, as `drawDragPreview` is called to fill the copy.
   */
  override createPreviewElement(graph: qzGraph): HTMLElement {
    const { scale } = graph.view;
    const preview = this.preview.cloneNode(false) as HTMLElement;
    this.previewSize = new qzPoint(parseFloat(preview.style.width) * scale, parseFloat(preview.style.height) * scale);
    this.sidebar.drawDragPreview(preview, this.cells, this.previewSize, scale);
    preview.style.width = `${this.previewSize.x}px`;
    preview.style.height = `${this.previewSize.y}px`;
    return preview;
  }

  override startDrag(event: any): void {
    super.startDrag(event);
    this.sidebar.activeDragSource = this;
    // The system can take a finger away from the page
    document.addEventListener('pointercancel', this.cancelHandler);
  }

  override stopDrag(): void {
    super.stopDrag();
    document.removeEventListener('pointercancel', this.cancelHandler);
    this.signs?.reset();
    this.signs = null;
    this.lastEvent = null;
    // Another source may have taken over meanwhile, and its entry must stay.
    if (this.sidebar.activeDragSource === this) this.sidebar.activeDragSource = null;
  }

  override dragEnter(graph: qzGraph, event: any): void {
    super.dragEnter(graph, event);
    this.sidebar.editorUi.hoverIcons?.reset();
    this.signs ??= this.createSigns();
  }

  override dragExit(graph: qzGraph, event?: any): void {
    super.dragExit(graph, event);
    graph.container?.classList.remove('geNoDrop');
    this.signs?.reset();
    // Ended before it is forgotten, or the cells would keep the places of the preview.
    this.room?.end();
    this.room = null;
  }

  private createSigns(): DropSigns {
    const { cells, firstVertex, looseEdge, sidebar } = this;
    const isSingle = cells.length === 1;
    // A lone vertex can go to vertices and to loose ends of edges; a lone edge without a source
    // goes to vertices only. Items of several cells offer no look, since there would be no single
    // one to take over.
    const offer = {
      toVertices: firstVertex !== null || looseEdge !== null,
      toEdges: firstVertex !== null,
      styleForVertices: isSingle && firstVertex !== null && sidebar.isDropStyleEnabled(cells, firstVertex),
      styleForEdges: isSingle && cells[0].edge,
      fitsInto: (edge: qzCell) => this.graph.isSplitTarget(edge, cells),
    };
    // Reads `room` when called, because it is created later than the signs and replaced after each
    // exit.
    const endPreview = (): void => this.room?.end();
    return new DropSigns(this.graph, offer, endPreview, () => {
      if (this.currentGraph && this.lastEvent) this.dragOver(this.currentGraph, this.lastEvent);
    });
  }

  override dragOver(graph: qzGraph, event: any): void {
    super.dragOver(graph, event);
    this.lastEvent = event;
    const { signs, previewElement } = this;
    if (!signs || !previewElement) return;
    const { x, y } = graph.getContainerPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    // Holding Alt turns the signs off, so that the item can be dropped freely close to a cell.
    signs.update(x, y, qzEvent.isAltDown(event) || !graph.isEnabled());
    this.sidebar.editorUi.hideShapePicker();
    // A sign decides the place by itself, so guides and room for the item no longer apply.
    if (signs.active) {
      this.currentGuide?.hide();
      this.room?.end();
    }
    // The item stays with the pointer, as beside the diagram
    const isRefused = !signs.active && isDropLocked(this.graph, event, this.currentDropTarget);
    // Set on each move, so that the mark goes away as soon as the pointer reaches a sign or an
    // unlocked target.
    graph.container?.classList.toggle('geNoDrop', isRefused);
    if (isRefused) {
      previewElement.style.visibility = 'hidden';
      this.currentGuide?.hide();
      this.room?.end();
    } else if (signs.active === signs.style) {
      previewElement.style.visibility = 'hidden';
      // Marks the cell that would change its look, in place of the drop target.
      this.currentHighlight?.highlight(signs.styleTarget);
    } else if (signs.active && signs.hovered) {
      this.currentHighlight?.hide();
      this.showAtNeighbour(previewElement, signs.hovered, signs.direction);
    } else {
      this.showAtPointer(previewElement);
      // Comes second because `showAtPointer` may move `currentPoint`, and the room has to fit the
      // final place.
      this.showRoom(event);
    }
  }

  /** Shows lanes and lists with room for the item. */
  private showRoom(event: any): void {
    const { graph, cells, currentDropTarget: target, currentPoint: point } = this;
    if (!point) return;
    this.room ??= new RoomPreview(graph);
    this.room.show(target, () => graph.importCells(graph.getImportableCells(cells), point.x, point.y, target, event));
    // The cell with the highlight may have grown or moved to make room.
    this.currentHighlight?.repaint();
  }

  private showAtPointer(preview: HTMLElement): void {
    const { style } = preview;
    // Undoes the size and the frame that `showAtNeighbour` may have left.
    style.width = `${this.previewSize.x}px`;
    style.height = `${this.previewSize.y}px`;
    this.showContent(preview, true);
    const target = this.currentHighlight?.state;
    if (!target) return;
    if (!this.graph.model.isEdge(target.cell)) {
      if (target.style.shape === 'umlLifeline' && this.graph.isTargetShape(target.cell, this.cells)) {
        this.moveOntoLine(preview, target);
      }
      return;
    }
    // An edge is led through the middle of the item
    const { x, y } = this.moveOntoEdge(target);
    // The place is the middle of the item here: at 300 with a width of 80, the left side is at
    // 260.
    style.left = `${Math.round(x - this.previewSize.x / 2)}px`;
    style.top = `${Math.round(y - this.previewSize.y / 2)}px`;
  }

  /**
   * What is made for lifelines, such as an activation bar, has the line in its middle. On another bar, it stands half
   * beside that one.
   */
  private moveOntoLine(preview: HTMLElement, lifeline: qzCellState): void {
    const { view } = this.graph;
    const { scale, translate } = view;
    const point = this.currentPoint!;
    const { x, y, width } = this.cells[this.firstVertex!].geometry!;
    const middle = lifeline.getCenterX();
    // From diagram units to the view: with a point at 100, a translation of 20, an offset of 0 and
    // a scale of 2, the top is at 240.
    const top = (point.y + translate.y + y) * scale;
    const isOnBar = lifeline.cell.children?.some(child => {
      const bar = view.getState(child);
      return bar !== null && qzUtils.contains(bar, middle, top);
    });
    // With the line at 400, a bar 10 wide at offset 0 and a scale of 2, the left side is at 390,
    // or at 400 on another bar.
    const left = middle - (isOnBar ? x : x + width / 2) * scale;
    // Changes the current point itself, so that the room shown afterwards is made for the moved
    // item.
    point.x = left / scale - translate.x;
    this.currentGuide?.hide();
    preview.style.left = `${Math.round(left)}px`;
  }

  /** The edge stays straight where the item comes into it. Gives the place in the view. */
  private moveOntoEdge(edge: qzCellState): qzPoint {
    const { scale, translate } = this.graph.view;
    const point = this.currentPoint!;
    const place = new qzPoint((point.x + translate.x) * scale, (point.y + translate.y) * scale);
    // Where no piece is found, the point stands for both ends and is treated as a level piece.
    const [start, end] = findPieceAt(edge, place) ?? [place, place];
    const part = this.firstVertex === null ? null : this.cells[this.firstVertex];
    // Parts with pins have these on the line, others their middle.
    const getOffset = (along: 'x' | 'y', size: number): number =>
      (0.5 - ((part && findPartEnds(this.graph, part, along, true)?.level) ?? 0.5)) * size;
    // Differences below half a pixel count as straight; on a slanted piece the place stays as it
    // is. If the pins are at a quarter of a height of 80, the middle goes (0.5 - 0.25) * 80 = 20
    // below the line, which puts the pins on it.
    if (Math.abs(end.y - start.y) < 0.5) place.y = start.y + getOffset('x', this.previewSize.y);
    else if (Math.abs(end.x - start.x) < 0.5) place.x = start.x + getOffset('y', this.previewSize.x);
    this.currentPoint = new qzPoint(place.x / scale - translate.x, place.y / scale - translate.y);
    this.currentGuide?.hide();
    return place;
  }

  /** Shows the place and the size that the item gets beside the cell. */
  private showAtNeighbour(preview: HTMLElement, state: qzCellState, direction: string): void {
    const { cells, firstVertex, looseEdge, graph, sidebar } = this;
    const { view, model } = graph;
    const cell = cells[(firstVertex ?? looseEdge)!];
    const place = sidebar.getDropAndConnectGeometry(state.cell, cell, direction, cells);
    if (!place) return;
    const { scale, translate } = view;
    const parent = model.getParent(state.cell);
    // A cell inside a shape has its place relative to that shape, so the origin is the parent's
    // state. Otherwise it is the translation of the view: 40 at a scale of 2 with a translation of
    // 10 gives 100.
    const isInside =
      model.isVertex(state.cell) &&
      !graph.getCellGeometry(state.cell)?.relative &&
      model.isVertex(parent) &&
      parent !== view.currentRoot;
    const origin = (isInside && view.getState(parent)) || new qzPoint(translate.x * scale, translate.y * scale);
    // In an item of several cells, the vertex and not the corner of the item belongs at the place,
    // so its own offset is taken off: 200 less 30 puts the item at 170.
    const start = cell.edge ? null : cell.geometry;
    const { style } = preview;
    style.left = `${(place.x - (start?.x ?? 0)) * scale + origin.x}px`;
    style.top = `${(place.y - (start?.y ?? 0)) * scale + origin.y}px`;
    if (cells.length === 1) {
      style.width = `${place.width * scale}px`;
      style.height = `${place.height * scale}px`;
      this.showContent(preview, false);
    }
  }

  /** The drawing has the size that the item has by itself; for any other size there is a frame. */
  private showContent(preview: HTMLElement, isShown: boolean): void {
    const content = preview.firstElementChild as HTMLElement | null;
    if (!content) return;
    content.style.visibility = isShown ? '' : 'hidden';
    preview.classList.toggle('geDragPreview', !isShown);
    qzUtils.setOpacity(preview, isShown ? 50 : 100);
  }

  private dropItem(dropGraph: qzGraph, event: any, target: qzCell | null, x: number, y: number, ...args: any[]): void {
    const graph = dropGraph as Graph;
    const { signs, sidebar } = this;
    // Not `reset`, which would also clear the active sign and its cell, and these are read below.
    signs?.cancelTimer();
    this.room?.end();
    // Without signs, as after a click, both sides are undefined and thus equal; the test of
    // `styleTarget` leads on to the insertion.
    if (signs?.active === signs?.style && signs?.styleTarget) {
      this.replaceStyle(signs.styleTarget.cell);
    } else if (signs?.active && signs.hovered) {
      this.connect(signs.hovered.cell, signs.direction, event);
    } else {
      this.insert(graph, event, target, x, y, ...args);
    }
    const { hoverIcons } = sidebar.editorUi;
    // Runs last, since each of the three ways may have changed the selection.
    hoverIcons?.update(hoverIcons.getState(graph.view.getState(graph.getSelectionCell())));
  }

  /** Gives the cell, or all selected ones with it, the look of the item. */
  private replaceStyle(cell: qzCell): void {
    const { graph, cells, firstVertex } = this;
    // A cell outside the selection changes alone and leaves the selected ones as they are.
    const selected = graph.isCellSelected(cell) ? graph.getSelectionCells() : [cell];
    const changed = selected.filter(other => !graph.isCellLocked(other));
    // Edges are offered a look only by an item that is a single edge, so its first cell is the one
    // to copy.
    const template = graph.model.isEdge(cell) ? cells[0] : cells[firstVertex!];
    try {
      graph.updateShapes(template, changed, true);
    } catch (error) {
      this.sidebar.editorUi.handleError(error);
    }
    graph.setSelectionCells(changed);
  }

  private connect(cell: qzCell, direction: string, event: any): void {
    const { graph, cells, firstVertex, looseEdge, sidebar } = this;
    // The loose end of an edge needs a vertex; a vertex takes the item's loose edge if there is
    // one. With indices 0 and 1 for vertex and edge, a drop on an edge uses 0 and one beside a
    // vertex uses 1.
    const dropCell = graph.model.isEdge(cell) || looseEdge === null ? firstVertex : looseEdge;
    graph.setSelectionCells(sidebar.dropAndConnect(cell, cells, direction, dropCell!, event, firstVertex, looseEdge));
  }
}
