/*
 * Defines the commands that arrange what is selected: order, flipping, turning, swapping, sizing
 * to content, and merging or splitting table cells. The functions under `change` work on the cells
 * handed to them, while those under `run` read the graph or the selection state themselves.
 * Commands that make several changes wrap them in one transaction on the model, so that these
 * belong together as one edit. Sizing chooses between two ways: groups take their bounds from
 * their children, other shapes go through `fitToLabel`.
 */
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { Graph } from '../../graph';
import { type Condition, hasVertices } from './conditions';
import { defineActions } from './defineActions';

/** Sizes a shape to its label. Lines that wrap in it are no reason to make it wider, unlike a word that is too long. */
function fitToLabel(graph: Graph, cell: qzCell): void {
  const geometry = graph.getCellGeometry(cell);
  if (!geometry) return;
  const isAcross = Number(graph.getCurrentCellStyle(cell)['horizontal'] ?? 1) !== 0;
  // Only text that runs across and is wider on one line than the shape counts as wrapped. A short
  // label in a wide shape goes to `updateCellSize` instead, as does vertical text.
  const isWrapped = isAcross && graph.isWrapping(cell) && graph.getPreferredSizeForCell(cell)!.width > geometry.width;
  if (!isWrapped) {
    graph.updateCellSize(cell);
    return;
  }
  // Measured at width 0, the label is as wide as its longest word. A shape 120 wide keeps that
  // width if the word needs 90, but grows to 140 if it needs 140.
  const width = Math.max(geometry.width, graph.getPreferredSizeForCell(cell, 0)!.width);
  // The height depends on where lines break, so it is measured at the final width.
  graph.setCellSize(cell, { width, height: graph.getPreferredSizeForCell(cell, width)!.height }, false);
}

const canOrder: Condition = ({ isEnabled, cells, graph }) => isEnabled && cells.some(cell => graph.canOrder(cell));

defineActions(({ ui, graph }) => ({
  toFront: { keys: 'Ctrl+Shift+F', isAvailable: canOrder, run: () => graph.orderCells(false) },
  toBack: { keys: 'Ctrl+Shift+B', isAvailable: canOrder, run: () => graph.orderCells(true) },
  bringForward: {
    keys: 'Ctrl+Alt+Shift+F',
    isAvailable: canOrder,
    run: () => graph.orderCells(false, null, true),
  },
  sendBackward: {
    keys: 'Ctrl+Alt+Shift+B',
    isAvailable: canOrder,
    run: () => graph.orderCells(true, null, true),
  },

  flipH: { change: cells => graph.flipCells(cells, true) },
  flipV: { change: cells => graph.flipCells(cells, false) },

  /** Turns shapes by a quarter, with Shift backwards, and reverses edges. */
  turn: {
    keys: 'Ctrl+R',
    change: (cells, event) => {
      const { model } = graph;
      transaction(model, () => {
        const vertices = cells.filter(cell => model.isVertex(cell) && graph.canTurn(cell));
        // Without an event, as when no key or click is passed on, the turn goes forwards.
        graph.turnShapes(vertices, !!event && qzEvent.isShiftDown(event));
        for (const cell of cells) if (model.isEdge(cell)) graph.reverseEdge(cell);
      });
    },
  },

  swap: {
    isAvailable: ({ isEnabled, vertices, cells }) => isEnabled && vertices.length === 2 && cells.length === 2,
    change: ([first, second]) => graph.swapShapes(first, second),
  },

  snapToGrid: { change: cells => graph.snapCellsToGrid(graph.getMovableCells(cells), graph.gridSize) },

  explore: {
    isAvailable: ({ vertices, edges, selection }) => vertices.length === 1 && !edges.length && selection.connections,
    run: () => {
      const cell = graph.getSelectionCell();
      if (cell) Graph.exploreFromCell(graph, cell);
    },
  },

  autosize: {
    keys: 'Ctrl+Shift+Y',
    isAvailable: hasVertices,
    change: cells => {
      const { model } = graph;
      transaction(model, () => {
        for (const cell of cells) {
          if (!model.isVertex(cell)) continue;
          // Ports and badges, which are placed relative to a shape, tell nothing about its size
          const isPlaced = (child: qzCell): boolean => model.isEdge(child) || !model.getGeometry(child)?.relative;
          // One edge or one child with a place of its own makes a group. A shape that holds
          // nothing but ports, or that is collapsed, is fitted to its label.
          const isGroup = !graph.isCellCollapsed(cell) && model.getChildCells(cell).some(isPlaced);
          if (isGroup) graph.updateGroupBounds([cell], 0, true);
          else fitToLabel(graph, cell);
        }
      });
    },
  },

  mergeCells: {
    isAvailable: ({ isEnabled, selection }) => isEnabled && selection.mergeCell !== undefined,
    run: () => {
      const { mergeCell, rowspan = 1, colspan = 1 } = ui.getSelectionState();
      if (!mergeCell) return;
      transaction(graph.model, () => {
        // A span of 1 is the default and is stored as null: merging 3 rows in one column sets
        // `rowspan` to 3 and clears `colspan`.
        graph.setCellStyles('rowspan', rowspan > 1 ? rowspan : null, [mergeCell]);
        graph.setCellStyles('colspan', colspan > 1 ? colspan : null, [mergeCell]);
      });
      graph.setSelectionCell(mergeCell);
    },
  },

  unmergeCells: {
    // A missing span becomes NaN, which isn't greater than 1, so cells that were never merged
    // leave this unavailable.
    isAvailable: ({ isEnabled, selection: { cell, style } }) =>
      isEnabled && cell && (Number(style.colspan) > 1 || Number(style.rowspan) > 1),
    change: cells =>
      transaction(graph.model, () => {
        graph.setCellStyles('rowspan', null, cells);
        graph.setCellStyles('colspan', null, cells);
      }),
  },
}));
