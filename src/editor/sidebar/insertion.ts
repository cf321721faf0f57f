/*
 * Carries an item from the sidebar into the diagram, by drag or by click. `createDragSource` ties
 * an element to a drop handler, and `addClickHandler` sends a click through `itemClicked` to the
 * `drop` of the source it was given, at a place that the graph works out. The methods join
 * `Sidebar` when the module is loaded, so that has to happen before they are called.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import { type DropHandler, qzDragSource } from '../../core/util/qzDragSource';
import { qzEvent } from '../../core/util/qzEvent';
import { qzPoint } from '../../core/util/qzPoint';
import type { qzRectangle } from '../../core/util/qzRectangle';
import { Sidebar } from './Sidebar';

type Maybe<T> = T | null | undefined;

/** Puts the cells of an item into the diagram. */
const insertion = feature<Sidebar>()({
  createDropHandler(
    cells: qzCell[],
    _allowSplit: boolean,
    _allowCellsInserted?: Maybe<boolean>,
    _bounds?: Maybe<qzRectangle>,
    _startEditing?: Maybe<boolean>,
    _sourceCell?: Maybe<qzCell>,
  ): DropHandler {
    // A disabled graph takes nothing. What gets selected is the result of `importCells`, not the
    // `cells` of the item.
    return (graph, event, target, x, y) => {
      if (!graph.isEnabled()) return;
      const inserted = graph.importCells(cells, Math.round(x), Math.round(y), target, event);
      graph.setSelectionCells(inserted);
    };
  },

  createDragSource(
    elt: HTMLElement,
    dropHandler: DropHandler,
    preview: HTMLElement,
    _cells: qzCell[],
    _bounds?: Maybe<qzRectangle>,
    _startEditing?: Maybe<boolean>,
  ): qzDragSource {
    const source = new qzDragSource(elt, dropHandler);
    source.dragOffset = new qzPoint(0, 0);
    source.getGraphForEvent = () => this.editorUi.editor.graph;
    // A copy for each drag leaves the given element unchanged for the next one.
    source.createPreviewElement = () => preview.cloneNode(true) as HTMLElement;
    return source;
  },

  /** Shows the size of what is dragged; scaled with the diagram when the drag begins. */
  createDragPreview(width: number, height: number): HTMLElement {
    const preview = document.createElement('div');
    preview.className = 'geDragPreview';
    preview.style.width = `${width}px`;
    preview.style.height = `${height}px`;
    return preview;
  },

  addClickHandler(
    elt: HTMLElement,
    source: qzDragSource,
    cells: qzCell[],
    clickFn?: Maybe<(event: Event) => void>,
    _startEditing?: Maybe<boolean>,
  ): void {
    let start: qzPoint | null = null;
    elt.addEventListener('pointerdown', event => {
      start = new qzPoint(event.clientX, event.clientY);
    });
    elt.addEventListener('pointerup', event => {
      const { tolerance } = this.editorUi.editor.graph;
      // Each axis is compared by itself: with a tolerance of 4, a move by 4 right and 4 down is
      // still a click, one by 5 right is not.
      const isClick =
        start && Math.abs(event.clientX - start.x) <= tolerance && Math.abs(event.clientY - start.y) <= tolerance;
      // Forgotten at once, so that a release without a new press on this element is no click.
      start = null;
      if (!isClick || qzEvent.isPopupTrigger(event)) return;
      this.currentElt = elt;
      clickFn?.(event);
      // `clickFn` can keep the item out of the diagram by consuming the event.
      if (!qzEvent.isConsumed(event)) this.itemClicked(cells, source, event, elt);
    });
  },

  itemClicked(cells: qzCell[], source: qzDragSource, event: Event, _elt?: HTMLElement): void {
    const { graph } = this.editorUi.editor;
    const bounds = graph.getBoundingBoxFromGeometry(cells, true);
    // Cells without a bounding box have no centre to place, so nothing is inserted.
    if (!bounds) return;
    const { x, y } = graph.getCenterInsertPoint(bounds);
    source.drop(graph, event, null, x, y, true);
  },
});

type Insertion = typeof insertion;
declare module './Sidebar' {
  interface Sidebar extends Insertion {}
}
extend(Sidebar, insertion);
