import type { qzCell } from '../../../../../core/model/qzCell';
import type { Graph } from '../../../../../editor/graph';
import type { TitleBar } from './titleBar';

/** Edges that end at a cell, or at what is in it, end at another one from now on. */
function handOverEdges(graph: Graph, former: qzCell, cell: qzCell): void {
  for (const end of graph.model.getDescendants(former)) {
    for (const edge of [...(end.edges ?? [])]) {
      for (const isSource of [true, false]) {
        if (edge.getTerminal(isSource) === end) graph.model.setTerminal(edge, cell, isSource);
      }
    }
  }
}

/** Removes what a cell was drawn from. The cell takes over the edges. */
export function removePieces(graph: Graph, cell: qzCell, pieces: qzCell[]): void {
  for (const piece of [...pieces]) {
    handOverEdges(graph, piece, cell);
    graph.model.remove(piece);
  }
}

/** Gives a cell a name as its label and removes the pieces that showed it. */
export function nameCell(graph: Graph, cell: qzCell, name: string, pieces: qzCell[]): void {
  const data: string | Element | null = cell.getValue();
  if (typeof data === 'object' && data) data.setAttribute('label', name);
  else cell.setValue(name);
  removePieces(graph, cell, pieces);
}

export const nameAfterTitle = (graph: Graph, cell: qzCell, title: TitleBar | null): void =>
  nameCell(graph, cell, title?.label?.value ?? '', cell.children ?? []);

/** Puts a cell into the place of another one, with its name, data and edges. */
export function replaceCell(graph: Graph, former: qzCell, cell: qzCell, title: TitleBar | null): void {
  nameAfterTitle(graph, former, title);
  handOverEdges(graph, former, cell);
  cell.setValue(former.getValue());
  graph.model.remove(former);
}
