import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/** Cells that belong to others or to the whole diagram. */
const cellSets = feature<Graph>()({
  getVerticesAndEdges(vertices?: boolean | null, edges = true): qzCell[] {
    vertices ??= true;
    const { model } = this;
    return model
      .getDescendants(model.getRoot())
      .filter(cell => (vertices && model.isVertex(cell)) || (edges && model.isEdge(cell)));
  },

  /** The cells and everything in them, each once. */
  includeDescendants(cells: qzCell[]): qzCell[] {
    return [...new Set(cells.flatMap(cell => this.model.getDescendants(cell)))];
  },

  getResizableCells(cells: qzCell[]): qzCell[] {
    return cells.filter(cell => this.isCellResizable(cell));
  },

  /** The shape that a port or another part with a relative place sits on. */
  getAbsoluteParent(cell: qzCell): qzCell {
    const parent = this.getCellGeometry(cell)?.relative ? this.model.getParent(cell) : null;
    return parent ? this.getAbsoluteParent(parent) : cell;
  },
});

type CellSets = typeof cellSets;
declare module '../Graph' {
  interface Graph extends CellSets {}
}
extend(Graph, cellSets);
