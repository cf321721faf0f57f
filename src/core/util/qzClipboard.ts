import type { qzCell } from '../model/qzCell';
import type { qzGraph } from '../view/qzGraph';

/** How far each further paste is moved from the cells that it copies. */
const STEP = 10;

let stored: qzCell[] | null = null;

/** The cells copied last inside the program. */
export const qzClipboard = {
  /** Counts the pastes since the last copy, so that they don't hide each other. */
  insertCount: 1,

  setCells(cells: qzCell[] | null): void {
    stored = cells;
  },

  getCells(): qzCell[] | null {
    return stored;
  },

  isEmpty(): boolean {
    return stored === null || stored.length === 0;
  },

  /** Stores copies of the selected cells. Returns the cells that were copied. */
  copy(graph: qzGraph, cells?: qzCell[] | null): qzCell[] {
    const copied = graph.getExportableCells(graph.getModel().getTopmostCells(cells ?? graph.getSelectionCells()));
    qzClipboard.insertCount = 1;
    qzClipboard.setCells(graph.cloneCells(copied));
    return copied;
  },

  cut(graph: qzGraph, cells?: qzCell[] | null): qzCell[] {
    const removed = qzClipboard.copy(graph, cells);
    // The place is free now: the first paste goes right there
    qzClipboard.insertCount = 0;
    graph.removeCells(removed);
    return removed;
  },

  /** Inserts copies of the stored cells, selects and returns them. */
  paste(graph: qzGraph): qzCell[] | null {
    if (qzClipboard.isEmpty()) return null;
    const distance = qzClipboard.insertCount * STEP;
    const cells = graph.importCells(graph.getImportableCells(stored!), distance, distance, graph.getDefaultParent());
    qzClipboard.insertCount++;
    graph.setSelectionCells(cells);
    return cells;
  },
};
