import { findTarget } from '../../../core/handler/pressOrder';
import { qzGraphHandler } from '../../../core/handler/qzGraphHandler';
import type { qzVertexHandler } from '../../../core/handler/qzVertexHandler';
import type { qzCell } from '../../../core/model/qzCell';
import { qzShape } from '../../../core/shape/qzShape';
import { qzEvent } from '../../../core/util/qzEvent';
import type { qzMouseEvent } from '../../../core/util/qzMouseEvent';
import { qzRectangle } from '../../../core/util/qzRectangle';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../Graph';
import { GRAB_WIDTH } from '../tables/tableBorders';
import { wrapInGraph } from '../wrapInGraph';

const getHandler = (graph: Graph, cell: qzCell): qzVertexHandler | null =>
  graph.selectionCellsHandler.getHandler(cell) as qzVertexHandler | null;

/** How far the pointer may miss a line. */
const getReach = (me: qzMouseEvent): number => {
  const { svgStrokeTolerance } = qzShape.prototype;
  return qzEvent.isTouchEvent(me.getEvent()) ? svgStrokeTolerance - 1 : (svgStrokeTolerance + 2) / 2;
};

/** The borders of a table cell, as strips of the given thickness. Those around the whole table resize it instead. */
const getBorders = (graph: Graph, { cell, x, y, width, height }: qzCellState, size: number): qzRectangle[] => {
  const row = graph.model.getParent(cell)!;
  const across = (place: number): qzRectangle => new qzRectangle(x, place - size / 2, width, size);
  const upright = (place: number): qzRectangle => new qzRectangle(place - size / 2, y, size, height);
  const borders = [across(y + height), upright(x + width)];
  if (graph.model.getParent(row)!.getIndex(row) > 0) borders.push(across(y));
  if (row.getIndex(cell) > 0) borders.push(upright(x));
  return borders;
};

/** The cell of a table at the pointer, also where it has no fill and the line itself was hit, which is the table's. */
const findTableCell = (graph: Graph, me: qzMouseEvent, pressed: qzCellState): qzCellState => {
  if (!graph.isTable(pressed.cell) && !graph.isTableRow(pressed.cell)) return pressed;
  const [x, y] = [me.getGraphX(), me.getGraphY()];
  const isPart = ({ cell }: qzCellState): boolean =>
    graph.isTableCell(cell) && graph.model.isAncestor(pressed.cell, cell);
  return graph.view.stateIndex.getStatesAt(x, y).find(isPart) ?? pressed;
};

interface TableBorder {
  table: qzCell;
  /** The line runs down, between two columns. */
  isUpright: boolean;
}

/** The line between two rows or columns at the pointer, `size` thick, of a table that isn't selected yet. */
const findTableBorder = (
  graph: Graph,
  me: qzMouseEvent,
  hovered: qzCellState,
  hit: qzRectangle,
  size: number,
): TableBorder | null => {
  const state = findTableCell(graph, me, hovered);
  const { cell } = state;
  const table = graph.isTableCell(cell) ? graph.getTableOf(cell) : null;
  if (!table || !graph.isCellMovable(cell) || graph.isCellSelected(cell) || graph.isCellSelected(table)) return null;
  const border = getBorders(graph, state, size).find(strip => qzUtils.intersects(strip, hit));
  return border ? { table, isUpright: border.width === size } : null;
};

/** Drags the line between two rows or columns, although the table isn't selected yet. */
const pressTableBorder = (graph: Graph, me: qzMouseEvent, pressed: qzCellState, hit: qzRectangle): void => {
  const border = findTableBorder(graph, me, pressed, hit, hit.width * graph.view.scale);
  if (!border) return;
  graph.selectCellForEvent(border.table, me.getEvent());
  const handler = getHandler(graph, border.table);
  const handle = handler?.getHandleForEvent(me) ?? null;
  if (!handler || handle === null) return;
  handler.start(me.getGraphX(), me.getGraphY(), handle);
  me.consume();
};

/** The line between the title of a lane and its content. */
const getSeparator = (graph: Graph, state: qzCellState): qzRectangle | null => {
  const { scale } = graph.view;
  const { x, y, width, height } = graph.getActualStartSize(state.cell);
  if (x > 0 || width > 0) {
    return new qzRectangle(state.x + (x - width - 1) * scale + (x === 0 ? state.width : 0), state.y, 1, state.height);
  }
  if (y > 0 || height > 0) {
    return new qzRectangle(state.x, state.y + (y - height - 1) * scale + (y === 0 ? state.height : 0), state.width, 1);
  }
  return null;
};

/** Drags the separator of a title in a table. The handle for that is the last one of the lane. */
const pressSeparator = (graph: Graph, me: qzMouseEvent, pressed: qzCellState, hit: qzRectangle): void => {
  const { model, view } = graph;
  for (
    let state: qzCellState | null = pressed;
    state && graph.getTableOf(state.cell);
    state = view.getState(model.getParent(state.cell))
  ) {
    const { cell } = state;
    const line = graph.isSwimlane(cell) && graph.isCellMovable(cell) ? getSeparator(graph, state) : null;
    if (!line || !qzUtils.intersects(line, hit)) continue;
    graph.selectCellForEvent(cell, me.getEvent());
    const handler = getHandler(graph, cell);
    const count = handler?.customHandles?.length ?? 0;
    if (!handler || count === 0) continue;
    handler.start(me.getGraphX(), me.getGraphY(), qzEvent.CUSTOM_HANDLE - count + 1);
    me.consume();
    return;
  }
};

/** Lets a press on a line of a table drag that line at once, where it would otherwise select a cell. */
export const pressTableLine = (graph: Graph, me: qzMouseEvent): void => {
  const state = me.getState();
  const event = me.getEvent();
  if (!state || me.isConsumed() || me.isPopupTrigger() || qzEvent.isAltDown(event) || qzEvent.isControlDown(event))
    return;
  if (graph.panningHandler.isActive() || findTarget(graph, me)) return;
  const reach = getReach(me);
  const hit = new qzRectangle(me.getGraphX() - 1 - reach, me.getGraphY() - 1 - reach, 2 * reach, 2 * reach);
  pressTableBorder(graph, me, state, hit);
  if (!me.isConsumed()) pressSeparator(graph, me, state, hit);
};

wrapInGraph(
  qzGraphHandler.prototype,
  'updateCursor',
  previous =>
    function (me) {
      previous.call(this, me);
      const { graph } = this;
      const state = me.getState();
      if (!state || !graph.isEnabled() || findTarget(graph, me)) return;
      // Farther away from the line, a drag moves the table
      const pointer = new qzRectangle(me.getGraphX(), me.getGraphY(), 1, 1);
      const border = findTableBorder(graph, me, state, pointer, GRAB_WIDTH);
      if (!border) return;
      for (const shape of [state.shape, state.text]) shape?.setCursor(border.isUpright ? 'col-resize' : 'row-resize');
    },
);
