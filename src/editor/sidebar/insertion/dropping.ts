import { extend, feature } from '../../../core/compose';
import type { DropHandler } from '../../../core/handler/qzDragSource';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { qzResources } from '../../../core/util/qzResources';
import type { Graph } from '../../graph';
import { Sidebar } from '../Sidebar';
import { typesetInserted } from '../typesetItems';
import { isDropLocked } from './isDropLocked';

type Maybe<T> = T | null | undefined;

/** What an item inserts, and how. */
interface Insertion {
  cells: qzCell[];
  allowSplit: boolean;
  allowCellsInserted: boolean;
  bounds: Maybe<qzRectangle>;
  sourceCell: Maybe<qzCell>;
}

/** Draws an edge from the cell that the item was offered for. */
function connect(graph: Graph, source: qzCell, vertex: qzCell): qzCell {
  const parent = graph.model.getParent(source);
  const edge = graph.insertEdge(parent, null, '', source, vertex, graph.createCurrentEdgeStyle());
  graph.applyNewEdgeStyle(source, [edge]);
  if (graph.connectionHandler.insertBeforeSource) graph.insertEdgeBeforeCell(edge, source);
  return edge;
}

/** Puts copies of the cells at a point of the diagram: into the target, into the middle of an edge or on their own. */
function insert(
  graph: Graph,
  event: any,
  target: qzCell | null,
  x: number,
  y: number,
  { cells, allowSplit, allowCellsInserted, bounds, sourceCell }: Insertion,
): qzCell[] {
  const { model, view } = graph;
  const screenX = (x + view.translate.x) * view.scale;
  const screenY = (y + view.translate.y) * view.scale;
  let inserted: qzCell[];
  if (allowSplit && target && graph.isSplitTarget(target, cells, event)) {
    inserted = graph.cloneCells(cells);
    const left = x - (bounds?.width ?? 0) / 2;
    const top = y - (bounds?.height ?? 0) / 2;
    graph.splitEdge(target, inserted, null, left, top, screenX, screenY);
  } else {
    inserted = graph.importCells(cells, x, y, target, event);
    if (sourceCell && model.isVertex(sourceCell) && inserted.length === 1 && model.isVertex(inserted[0])) {
      inserted.push(connect(graph, sourceCell, inserted[0]));
    }
  }
  const layout = target && graph.layoutManager?.getLayout(target);
  if (layout) for (const cell of inserted) layout.moveCell(cell, screenX, screenY);
  if (allowCellsInserted && !qzEvent.isShiftDown(event)) {
    graph.fireEvent(new qzEventObject('cellsInserted', 'cells', inserted));
  }
  for (const cell of inserted) {
    if (model.isVertex(cell) && graph.isAutoSizeCell(cell)) graph.updateCellSize(cell);
  }
  return inserted;
}

const dropping = feature<Sidebar>()({
  /** Makes the function that puts the cells of an item where they are dropped, as one undoable step. */
  createDropHandler(
    cells: qzCell[],
    allowSplit: boolean,
    allowCellsInserted?: Maybe<boolean>,
    bounds?: Maybe<qzRectangle>,
    startEditing?: Maybe<boolean>,
    sourceCell?: Maybe<qzCell>,
  ): DropHandler {
    return (dropGraph, event, dropTarget, x, y, force?: boolean) => {
      const graph = dropGraph as Graph;
      if ((!force && this.isOverSidebar(event)) || !graph.isEnabled()) return;
      const accepted = graph.getImportableCells(cells);
      if (accepted.length) {
        // A grid of 5 mm lies between the pixels: what is dropped on it stays there
        const place = (value: number): number =>
          Number.isInteger(graph.gridSize) ? Math.round(value) : Math.round(value * 100) / 100;
        const wanted = qzEvent.isAltDown(event) ? null : dropTarget;
        if (isDropLocked(graph, event, dropTarget)) {
          // The diagram gets the keyboard first
          window.setTimeout(() => this.editorUi.alert(qzResources.get('layerIsLocked')), 0);
        } else {
          const target = graph.isValidDropTarget(wanted, accepted, event) ? wanted : null;
          const insertion = {
            cells: accepted,
            allowSplit,
            allowCellsInserted: allowCellsInserted ?? true,
            bounds,
            sourceCell,
          };
          this.insertDropped(graph, event, !!startEditing, () => {
            const inserted = insert(graph, event, target, place(x), place(y), insertion);
            typesetInserted(this.editorUi, cells, inserted);
            return inserted;
          });
        }
      }
      qzEvent.consume(event);
    };
  },

  /** Whoever drags an item back has changed their mind. */
  isOverSidebar(event: any): boolean {
    const isMouse = !qzEvent.isTouchEvent(event) && !qzEvent.isPenEvent(event);
    // Events of a finger belong to the element that it has touched first
    const element = isMouse
      ? qzEvent.getSource(event)
      : document.elementFromPoint(qzEvent.getClientX(event), qzEvent.getClientY(event));
    return element instanceof Node && this.container.contains(element);
  },

  /** Selects what was inserted, brings it into view and lets the user go on with its label. */
  insertDropped(graph: Graph, event: any, startEditing: boolean, work: () => qzCell[]): void {
    const inserted = transaction(graph.model, work);
    if (!inserted.length) return;
    graph.selectAndShow(inserted);
    const isEditedAnyway = graph.editAfterInsert && qzEvent.isMouseEvent(event) && inserted.length === 1;
    if (startEditing || isEditedAnyway) {
      window.setTimeout(() => graph.startEditingAtCell(inserted[0], event), 0);
    }
  },

  /** Text without a line and a fill has no look that a shape could take over. */
  isDropStyleEnabled(cells: qzCell[], firstVertex?: Maybe<number>): boolean {
    if (firstVertex == null || cells.length !== 1) return true;
    const { strokeColor, fillColor } = this.graph.getCellStyle(cells[firstVertex]);
    return [strokeColor, fillColor].some(color => color && color !== 'none');
  },
});

type Dropping = typeof dropping;
declare module '../Sidebar' {
  interface Sidebar extends Dropping {}
}
extend(Sidebar, dropping);
