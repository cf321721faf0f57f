/*
 * Turns a press and release on an element, or a key press there, into an insertion of its cells.
 * The wrapped drag source methods share the start point, the drag flag and the saved opacity of
 * one element: startDrag sets them, mouseMove decides whether the press has become a drag, and
 * mouseUp inserts if it has not. Keys and clicks without a pointer skip these steps. Both ways
 * lead to itemClicked, which picks by modifier keys and selection whether to connect a neighbour,
 * restyle the selection or drop the cells at a computed place.
 */
import { extend, feature, wrap } from '../../../core/compose';
import type { qzDragSource } from '../../../core/handler/qzDragSource';
import type { qzCell } from '../../../core/model/qzCell';
import { qzConstants } from '../../../core/util/qzConstants';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzPoint } from '../../../core/util/qzPoint';
import { qzUtils } from '../../../core/util/qzUtils';
import type { Graph } from '../../graph';
import { Sidebar } from '../Sidebar';
import { findContainerPlace } from './containerPlace';
import { findFreePlace, joinColumn } from './freePlace';

type Maybe<T> = T | null | undefined;

/** The side on which a click with these keys adds a neighbour. */
function getDirection(event: any): string {
  const isControl = qzEvent.isControlDown(event) || qzEvent.isMetaDown(event);
  const isShift = qzEvent.isShiftDown(event);
  if (isControl) return isShift ? qzConstants.DIRECTION_WEST : qzConstants.DIRECTION_NORTH;
  return isShift ? qzConstants.DIRECTION_EAST : qzConstants.DIRECTION_SOUTH;
}

/** Also for the clicks without a pointer that other programs make. */
const isByKey = ({ type, detail }: UIEvent): boolean => type === 'keydown' || (type === 'click' && detail === 0);

function restyle(graph: Graph, template: qzCell): void {
  const cells = graph.getEditableCells(graph.getSelectionCells());
  graph.updateShapes(template, cells, true);
  // With nothing editable selected there is no first cell to scroll to.
  if (cells.length) graph.scrollCellToVisible(cells[0]);
}

const clicking = feature<Sidebar>()({
  /** Lets a press and release that hardly moves count as a click instead of a drag. */
  addClickHandler(
    elt: HTMLElement,
    source: qzDragSource,
    cells: qzCell[],
    clickFn?: Maybe<(event: Event) => void>,
    _startEditing?: Maybe<boolean>,
  ): void {
    const sidebar = this;
    let start: qzPoint | null = null;
    let isDragging = false;
    let opacity = '';
    const showItem = (): void => {
      // Without a start point no opacity has been saved, so the element is left as it is.
      if (start) elt.style.opacity = opacity;
    };

    const insert = (event: Event): void => {
      clickFn?.(event);
      // A clickFn that consumes the event replaces the usual insertion.
      if (!qzEvent.isConsumed(event)) sidebar.itemClicked(cells, source, event, elt);
    };
    const insertByKey = (event: Event): void => {
      sidebar.editorUi.tryAndHandle(() => insert(event));
      // Consuming has to come after insert, which would otherwise take the event as handled and
      // skip itemClicked.
      qzEvent.consume(event);
    };
    elt.addEventListener('keydown', event => {
      if (event.key === 'Enter' || event.key === ' ') insertByKey(event);
    });
    // Programs that read the screen click without a pointer
    elt.addEventListener('click', event => event.detail === 0 && insertByKey(event), { capture: true });

    wrap(
      source,
      'getGraphForEvent',
      previous =>
        function (event) {
          // Until the pointer has gone far enough there is no graph to drop on, so a mere click
          // doesn't also act as a drop.
          return isDragging ? previous.call(this, event) : null;
        },
    );
    wrap(
      source,
      'startDrag',
      previous =>
        function (event) {
          previous.call(this, event);
          start = new qzPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
          isDragging = false;
          // Has to be read before the element is dimmed below, or the dimmed value would be
          // restored later.
          opacity = elt.style.opacity;
          if (!this.dragElement) return;
          this.dragElement.style.display = 'none';
          qzUtils.setOpacity(elt, 50);
        },
    );
    wrap(
      source,
      'stopDrag',
      previous =>
        function () {
          previous.call(this);
          // Has to run before start is cleared, since showItem does nothing without it.
          showItem();
          start = null;
        },
    );
    wrap(
      source,
      'mouseMove',
      previous =>
        function (event) {
          const tolerance = sidebar.editorUi.editor.graph.getTolerance(event);
          // Each axis counts alone and the limit itself is still a click: with a tolerance of 4, a
          // press at 100 becomes a drag at 105, not at 104.
          const isFar = (position: number, from: number): boolean => Math.abs(position - from) > tolerance;
          if (!isDragging && start) {
            isDragging = isFar(qzEvent.getClientX(event), start.x) || isFar(qzEvent.getClientY(event), start.y);
            if (isDragging && this.dragElement) {
              this.dragElement.style.display = '';
              showItem();
            }
          }
          // Runs last, so that the move that crosses the limit is already handled as a drag.
          previous.call(this, event);
        },
    );
    wrap(
      source,
      'mouseUp',
      previous =>
        function (event) {
          const isClick = !isDragging && !!this.dragElement && !qzEvent.isPopupTrigger(event);
          try {
            if (isClick) insert(event);
            previous.call(this, event);
            sidebar.currentElt = elt;
          } catch (error) {
            // Errors of the insertion and of the wrapped method both end here, and currentElt
            // keeps its former value.
            this.reset();
            sidebar.editorUi.handleError(error);
          }
        },
    );
  },

  itemClicked(cells: qzCell[], source: qzDragSource, event: any, _elt?: HTMLElement): void {
    const { graph } = this.editorUi.editor;
    graph.container?.focus();
    const isAlt = qzEvent.isAltDown(event);
    const selected = graph.getSelectionCount() === 1 ? graph.getSelectionCell() : null;
    if (isAlt && selected && graph.model.isVertex(selected)) {
      const vertex = cells.findIndex(cell => cell.vertex);
      if (vertex < 0) return;
      const neighbour = graph.getAbsoluteParent(selected);
      // The same index serves as the cell to connect and the first vertex, and no loose edge is
      // given, so a neighbour that is a vertex gets a new edge.
      graph.selectAndShow(this.dropAndConnect(neighbour, cells, getDirection(event), vertex, event, vertex));
    } else if (qzEvent.isShiftDown(event) && !graph.isSelectionEmpty()) {
      restyle(graph, cells[0]);
    } else {
      const bounds = graph.getBoundingBoxFromGeometry(cells, true);
      if (!bounds) return;
      const inside = !isAlt && isByKey(event) ? findContainerPlace(graph, cells, bounds) : null;
      if (inside) {
        // The drop takes an offset, not a position: with bounds.x at 20 and a place at 300 it gets
        // 280, which brings the left side to 300.
        source.drop(graph, event, inside.target, inside.place.x - bounds.x, inside.place.y - bounds.y, true);
        return;
      }
      // joinColumn shifts x by less than half a grid step: with a grid of 10, a place at 200 moves
      // to 203 for an equally wide shape there, but not to 206.
      const { x, y } = isAlt ? graph.getFreeInsertPoint() : joinColumn(graph, findFreePlace(graph, bounds), bounds);
      source.drop(graph, event, null, x - bounds.x, y - bounds.y, true);
    }
  },
});

type Clicking = typeof clicking;
/**
 * This only informs the type checker; the methods themselves come from the extend call below.
 */
declare module '../Sidebar' {
  interface Sidebar extends Clicking {}
}
extend(Sidebar, clicking);
