import type { qzCell } from './qzCell';

interface LooseEnd {
  edge: qzCell;
  isSource: boolean;
}

/** Ends of edges that stayed in the diagram when their terminal left it. */
const looseEnds = new WeakMap<qzCell, LooseEnd[]>();

/** Where edges that left the diagram were among those of the terminals that stayed. */
const formerPlaces = new WeakMap<qzCell, Map<qzCell, number>>();

/** What cells lay in before they left the diagram. */
const formerParents = new WeakMap<qzCell, qzCell>();

const BOTH_ENDS = [true, false];

/** For a cell that has left the diagram, what it lay in before. */
export const getLastParent = (cell: qzCell): qzCell | null => cell.parent ?? formerParents.get(cell) ?? null;

/** The edges that have lost an end when a cell left the diagram. */
export const getEdgesLeftBehind = (cell: qzCell): qzCell[] => (looseEnds.get(cell) ?? []).map(({ edge }) => edge);

/** Branches of a tree follow each other as their edges do: an edge that comes back takes its old place. */
export function returnEdge(terminal: qzCell, edge: qzCell, place: number): void {
  const { edges } = terminal;
  if (!edges || place < 0 || edges[place] === edge) return;
  edges.splice(edges.lastIndexOf(edge), 1);
  edges.splice(place, 0, edge);
}

/**
 * Called when a branch has left the diagram. Cells that stay forget those that left; the cells that left remember
 * everything, so that undo can connect them again.
 */
export function disconnect(branch: qzCell[], formerParent: qzCell | null): void {
  if (formerParent) formerParents.set(branch[0], formerParent);
  const left = new Set(branch);
  for (const cell of branch) {
    const places = new Map<qzCell, number>();
    for (const terminal of new Set([cell.source, cell.target])) {
      if (terminal === null || left.has(terminal)) continue;
      const index = terminal.getEdgeIndex(cell);
      if (index < 0) continue;
      terminal.edges!.splice(index, 1);
      places.set(terminal, index);
    }
    if (places.size > 0) formerPlaces.set(cell, places);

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
      if (terminal === null || terminal.getEdgeIndex(cell) >= 0) continue;
      terminal.insertEdge(cell, isSource);
      returnEdge(terminal, cell, formerPlaces.get(cell)?.get(terminal) ?? -1);
    }
  }
}
