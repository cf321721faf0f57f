/*
 * Sums up the selected cells of an editor window in one object and keeps it until something it
 * depends on changes. A request returns the kept object or builds a new one: it starts from
 * neutral values, adjusts them cell by cell, and at the end looks at table cells as a group. These
 * steps write into the same result, so their order counts. The kept object is dropped by
 * listeners, which have to be registered before it can be relied on.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import type { StyleMap } from '../../../core/types';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzUtils } from '../../../core/util/qzUtils';
import type { qzCellState } from '../../../core/view/qzCellState';
import type { Graph } from '../../graph';
import { EditorUi } from './EditorUi';

/** A value that all selected cells share: null for none, "" for different ones. */
export type SharedValue = number | '' | null;

/** What the format panel, the commands and the menus need to know about the selection. */
export interface SelectionState {
  /**
   * Cells with editable=0 or in a locked layer are left out, so this list can be shorter than the
   * graph's selection, or empty while something is selected.
   */
  cells: qzCell[];
  vertices: qzCell[];
  edges: qzCell[];
  /** Their styles, with what their labels look like. */
  looks: Map<qzCell, StyleMap>;
  /** The style keys in which parts of a single label differ. */
  varied: Set<string>;
  x: SharedValue;
  y: SharedValue;
  width: SharedValue;
  height: SharedValue;
  /** The style values that all cells share. */
  style: StyleMap;
  containsImage: boolean;
  containsLabel: boolean;
  fill: boolean;
  gradient?: boolean;
  glass: boolean;
  html: boolean;
  rounded: boolean;
  autoSize: boolean;
  image: boolean;
  shadow: boolean;
  lineJumps: boolean;
  stroke: boolean;
  resizable: boolean;
  rotatable: boolean;
  movable: boolean;
  unlocked: boolean;
  swimlane: boolean;
  table: boolean;
  row: boolean;
  cell: boolean;
  connections: boolean;
  /** The top left one of table cells that can be merged, and how many columns and rows they cover. */
  mergeCell?: qzCell;
  colspan?: number;
  rowspan?: number;
}

/**
 * The keys whose values are plain booleans, so that the tables below can't name a list or a number
 * by mistake.
 */
type Flag = { [K in keyof SelectionState]-?: SelectionState[K] extends boolean ? K : never }[keyof SelectionState];

/** Options that apply only when they apply to every cell, and those for which one cell is enough. */
const forAllStates: [Flag, (graph: Graph, state: qzCellState) => boolean][] = [
  ['fill', (graph, state) => graph.isFillState(state)],
  ['glass', (graph, state) => graph.isGlassState(state)],
  ['html', (graph, state) => graph.isHtmlLabel(state.cell)],
  ['rounded', (graph, state) => graph.isRoundedState(state)],
  ['shadow', (graph, state) => graph.isShadowState(state)],
  ['lineJumps', (graph, state) => graph.isLineJumpState(state)],
  ['stroke', (graph, state) => graph.isStrokeState(state)],
];
const forAnyState: [Flag, (graph: Graph, state: qzCellState) => boolean][] = [
  ['autoSize', (graph, state) => graph.isAutoSizeState(state)],
  ['image', (graph, state) => graph.isImageState(state)],
  ['containsImage', (_graph, state) => state.style?.shape === 'image'],
];
const forAllVertices: [Flag, (graph: Graph, cell: qzCell) => boolean][] = [
  ['unlocked', (graph, cell) => !graph.isCellLocked(cell)],
  ['resizable', (graph, cell) => graph.isCellResizable(cell)],
  ['rotatable', (graph, cell) => graph.isCellRotatable(cell)],
  ['movable', (graph, cell) => graph.isCellMovable(cell) && !graph.isTablePart(cell)],
];
const forAnyVertex: [Flag, (graph: Graph, cell: qzCell) => boolean][] = [
  ['swimlane', (graph, cell) => graph.isSwimlane(cell)],
  ['table', (graph, cell) => graph.isTable(cell)],
  ['row', (graph, cell) => graph.isTableRow(cell)],
  ['cell', (graph, cell) => graph.isTableCell(cell)],
];

/**
 * Widths of 80, 80 and 120 give 80, 80 and then "". From there it stays "", even if another 80
 * follows, because "" is neither null nor equal to a number.
 */
const share = (shared: SharedValue, value: number): SharedValue => (shared === null || shared === value ? value : '');

/** The last selection state of each window, until something that it tells about changes. */
const cache = new WeakMap<EditorUi, SelectionState>();

const selectionState = feature<EditorUi>()({
  // Callers get the kept object itself, not a copy: what one of them wrote into it, the next would
  // read.
  getSelectionState(): SelectionState {
    let state = cache.get(this);
    if (!state) {
      state = this.createSelectionState();
      cache.set(this, state);
    }
    return state;
  },

  /** Forgets the state when the selection, the cells, their styles or the graph's options change. */
  watchSelectionState(): void {
    const { graph } = this.editor;
    const forget = (): void => void cache.delete(this);
    graph.getSelectionModel().addListener(qzEvent.CHANGE, forget);
    graph.model.addListener(qzEvent.CHANGE, forget);
    for (const name of [qzEvent.SCALE, qzEvent.TRANSLATE, qzEvent.SCALE_AND_TRANSLATE]) {
      graph.view.addListener(name, forget);
    }
    for (const name of ['enabledChanged', 'editingStarted', 'editingStopped']) graph.addListener(name, forget);
    this.addListener('styleChanged', forget);
  },

  createSelectionState(): SelectionState {
    const { graph } = this.editor;
    const cells = graph.getSelectionCells();
    const result = this.initSelectionState();
    let last: qzCellState | null = null;
    for (const cell of cells) {
      const state = graph.view.getState(cell);
      const style = state?.style ?? graph.getCurrentCellStyle(cell);
      // Skipped cells count neither in the lists nor for the flags. That is why the first counted
      // cell is recognized by the still empty result.cells, not by its index in the selection.
      if (String(style['editable']) === '0' || graph.isInLockedLayer(cell)) continue;
      const text = graph.getTextLook(cell, style);
      // The look and the varied keys have to be stored before the call below, which merges this
      // look into the shared style and takes the varied keys out of it.
      result.looks.set(cell, graph.withTextLook(style, text));
      for (const [key, values] of text) if (values.length > 1) result.varied.add(key);
      this.updateSelectionStateForCell(result, cell, cells, result.cells.length === 0);
      last = state ?? last;
    }
    if (last) result.gradient = result.fill && graph.isGradientState(last);
    this.updateSelectionStateForTableCells(result);
    return result;
  },

  initSelectionState(): SelectionState {
    // Flags that each cell has to confirm begin with true, those that a single cell can set with
    // false; otherwise &&= and ||= could never change them. With nothing selected, these values
    // are the result.
    return {
      cells: [],
      vertices: [],
      edges: [],
      looks: new Map(),
      varied: new Set(),
      x: null,
      y: null,
      width: null,
      height: null,
      style: {},
      containsImage: false,
      containsLabel: false,
      fill: true,
      glass: true,
      html: true,
      rounded: true,
      autoSize: false,
      image: false,
      shadow: true,
      lineJumps: true,
      stroke: true,
      resizable: true,
      rotatable: true,
      movable: true,
      unlocked: this.editor.graph.isEnabled(),
      swimlane: false,
      table: false,
      row: false,
      cell: false,
      connections: false,
    };
  },

  updateSelectionStateForCell(result: SelectionState, cell: qzCell, _cells: qzCell[], initial: boolean): void {
    const { graph } = this.editor;
    result.cells.push(cell);
    if (graph.model.isVertex(cell)) {
      this.addVertexToSelectionState(result, cell);
    } else if (graph.model.isEdge(cell)) {
      result.edges.push(cell);
      result.connections = true;
      result.resizable = false;
      result.rotatable = false;
      result.movable = false;
    }
    const state = graph.view.getState(cell);
    // A cell without a view state still counts in the lists, but it leaves the flags below and the
    // shared style as they are.
    if (!state) return;
    for (const [name, test] of forAllStates) result[name] &&= test(graph, state);
    for (const [name, test] of forAnyState) result[name] ||= test(graph, state);
    graph.mergeStyle(result.looks.get(cell)!, result.style, initial);
    // Repeated after each merge, because varied also holds keys from earlier cells, which the look
    // of this one may have brought back.
    for (const key of result.varied) delete result.style[key];
  },

  addVertexToSelectionState(result: SelectionState, cell: qzCell): void {
    const { graph } = this.editor;
    result.vertices.push(cell);
    result.connections = graph.model.getEdgeCount(cell) > 0;
    for (const [name, test] of forAllVertices) result[name] &&= test(graph, cell);
    for (const [name, test] of forAnyVertex) result[name] ||= test(graph, cell);
    const { geometry } = cell;
    // What lies in a selected cell has its place there, not on the page.
    if (!geometry || graph.isAncestorSelected(cell)) return;
    for (const name of ['width', 'height'] as const) {
      if (geometry[name] > 0) result[name] = share(result[name], geometry[name]);
      else result.containsLabel = true;
    }
    // For a relative geometry the offset stands in. If there is none, x and y stay as the other
    // cells have left them.
    const position = geometry.relative ? geometry.offset : geometry;
    if (!position) return;
    result.x = share(result.x, position.x);
    result.y = share(result.y, position.y);
  },

  /** Finds out whether the selected table cells form a rectangle that can be merged. */
  updateSelectionStateForTableCells(result: SelectionState): void {
    if (result.cells.length < 2 || !result.cell) return;
    const { graph } = this.editor;
    const { model } = graph;
    // The walk below needs the cells row by row, from left to right, with the top left one at the
    // beginning.
    const [first, ...others] = qzUtils.sortCells(result.cells);
    let row = model.getParent(first);
    const table = model.getParent(row);
    if (!row || !table) return;
    const column = row.getIndex(first);
    let rowIndex = table.getIndex(row);
    // Reads rowIndex anew at each call, so it follows the walk: one row further down, in the
    // column of the first cell.
    const cellBelow = (): qzCell | null => model.getChildAt(model.getChildAt(table, rowIndex + 1), column);
    const isMerged = ({ style }: qzCellState): boolean => (style?.colspan ?? 1) !== 1 || (style?.rowspan ?? 1) !== 1;

    let colspan = 1;
    let rowspan = 1;
    let previousSpan: number | null = null;
    let position = 0;
    // With two rows of two cells, the second cell makes colspan 2. The third is the cell below the
    // first: it stores 2 as previousSpan, starts colspan again at 0 and makes rowspan 2. After the
    // fourth, colspan is 2 and position 3, which is 2 * 2 - 1. A gap, a cell that is already
    // merged or a row begun too early ends the search without a result.
    for (const cell of others) {
      if (cell === cellBelow() && (previousSpan === null || previousSpan === colspan)) {
        previousSpan = colspan;
        colspan = 0;
        rowspan++;
        rowIndex++;
        row = model.getChildAt(table, rowIndex);
      }
      const state = graph.view.getState(cell);
      if (cell !== model.getChildAt(row, column + colspan) || !state || isMerged(state)) return;
      colspan++;
      position++;
    }
    // Catches a last row of another length, which no later row has compared: two cells above a
    // single one give position 2, but 2 * 1 - 1 is 1.
    if (position === rowspan * colspan - 1) Object.assign(result, { mergeCell: first, colspan, rowspan });
  },
});

type SelectionStates = typeof selectionState;
declare module './EditorUi' {
  interface EditorUi extends SelectionStates {}
}
extend(EditorUi, selectionState);
