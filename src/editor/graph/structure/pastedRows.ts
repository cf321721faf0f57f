import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { Graph } from '../Graph';

/** The frame or lane that has taken pasted cells, for the next ones: these are still selected in it then. */
const lastPasted = new WeakMap<Graph, { container: qzCell; cells: qzCell[] }>();

/** Where pasted cells belong. */
const pastedRows = feature<Graph>()({
  /**
   * Copied rows and devices go into the selected list, table or rack, below its selected row, and a copied cell of a table
   * gives the selected one its text. Shapes go into the selected frame or lane. All else goes into the containers at its
   * place. `selected` is what was selected before. Returns the cells to select now.
   */
  settlePasted(cells: qzCell[], selected: qzCell[]): qzCell[] {
    const rows = cells.filter(cell => !cell.edge);
    const last = lastPasted.get(this);
    const isAgain =
      last?.cells.length === selected.length &&
      selected.every(cell => last.cells.includes(cell) && (cell.edge || cell.parent === last.container));
    const target = isAgain && this.model.contains(last.container) ? last.container : selected[0];
    const isMeant = isAgain || selected.length === 1;
    const taken = isMeant && this.areLoose(rows) ? this.pasteInto(target, rows) : null;
    if (taken) {
      const settled = [...taken, ...cells.filter(cell => cell.edge)];
      if (this.asContainer(target).keepsPlaces) lastPasted.set(this, { container: target, cells: settled });
      return settled;
    }
    this.joinContainers(cells);
    return cells;
  },

  /** Lets the selected container take pasted cells, or else the one that it is a piece of. */
  pasteInto(selected: qzCell, cells: qzCell[]): qzCell[] | null {
    for (let cell = selected; ; cell = cell.parent!) {
      const taken = this.asContainer(cell).takePasted(cells, selected);
      if (taken || !cell.parent || !this.asContainer(cell.parent).holdsRows) return taken;
    }
  },

  areLoose(cells: qzCell[]): boolean {
    return cells.length > 0 && cells.every(cell => this.model.isVertex(cell) && this.model.isLayer(cell.parent));
  },
});

type PastedRows = typeof pastedRows;
declare module '../Graph' {
  interface Graph extends PastedRows {}
}
extend(Graph, pastedRows);
