import type { qzCell } from './qzCell';

interface LooseEnd {
  edge: qzCell;
  isSource: boolean;
}

/** Ends of edges that stayed in the diagram when their terminal left it. */
const looseEnds = new WeakMap<qzCell, LooseEnd[]>();

const BOTH_ENDS = [true, false];

/**
 * Called when a branch has left the diagram. Cells that stay forget those that left; the cells that left remember
 * everything, so that undo can connect them again.
 */
export function disconnect(branch: qzCell[]): void {
  const left = new Set(branch);
  for (const cell of branch) {
    for (const terminal of new Set([cell.source, cell.target])) {
      if (terminal === null || left.has(terminal)) continue;
      const index = terminal.getEdgeIndex(cell);
      if (index >= 0) terminal.edges!.splice(index, 1);
    }

    const ends: LooseEnd[] = [];
    for (const edge of cell.edges ?? []) {
      if (left.has(edge)) continue;
      for (const isSource of BOTH_ENDS) {
        if (edge.getTerminal(isSource) !== cell) continue;
        edge.setTerminal(null, isSource);
        ends.push({ edge, isSource });
      }
    }
    if (ends.length > 0) {
      looseEnds.set(cell, ends);
      cell.edges = cell.edges!.filter(edge => left.has(edge));
    }
  }
}

/** Called when a branch has entered the diagram: connects it as it was when it left. */
export function connect(branch: qzCell[]): void {
  for (const cell of branch) {
    for (const { edge, isSource } of looseEnds.get(cell) ?? []) {
      if (edge.getTerminal(isSource) === null) cell.insertEdge(edge, isSource);
    }
    looseEnds.delete(cell);

    for (const isSource of BOTH_ENDS) {
      const terminal = cell.getTerminal(isSource);
      if (terminal !== null && terminal.getEdgeIndex(cell) < 0) terminal.insertEdge(cell, isSource);
    }
  }
}
