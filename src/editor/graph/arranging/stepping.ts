import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/** The cells that are shown below a cell, each in front of what it holds. */
function* shownCells(graph: Graph, parent: qzCell): Generator<qzCell> {
  const { model, view } = graph;
  for (const child of model.getChildren(parent) ?? []) {
    if ((model.isVertex(child) || model.isEdge(child)) && view.getState(child)) yield child;
    yield* shownCells(graph, child);
  }
}

/** Steps of the selection, in the diagram and in the text of a label. */
const stepping = feature<Graph>()({
  /** The Tab key leads through every cell that is shown, and from the last one to the first. */
  selectCell(isNext = false, isParent = false, isChild = false): void {
    if (isParent || isChild) {
      super.selectCell(isNext, isParent, isChild);
      return;
    }
    const selected = this.getSelectionCell();
    let first: qzCell | null = null;
    let previous: qzCell | null = null;
    let isFound = false;
    for (const cell of shownCells(this, this.model.getRoot())) {
      if (isFound && isNext) {
        this.setSelectionCell(cell);
        return;
      }
      first ??= cell;
      if (cell === selected) {
        if (!isNext && previous) {
          this.setSelectionCell(previous);
          return;
        }
        isFound = true;
      }
      previous = cell;
    }
    const next = isFound && !isNext ? previous : first;
    if (next) this.setSelectionCell(next);
  },

  /** Selects a node as text, in place of what was selected. */
  selectNode(node: Node): void {
    const selection = window.getSelection();
    if (!selection?.rangeCount) return;
    const range = document.createRange();
    range.selectNode(node);
    selection.removeAllRanges();
    selection.addRange(range);
  },
});

type Stepping = typeof stepping;
declare module '../Graph' {
  interface Graph extends Stepping {
    selectCell: Stepping['selectCell'];
  }
}
extend(Graph, stepping);
