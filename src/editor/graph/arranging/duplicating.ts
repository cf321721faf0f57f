import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import { qzObjectIdentity } from '../../../core/util/qzObjectIdentity';
import { Graph } from '../Graph';
import { MergedCells } from '../tables/MergedCells';

/** The places behind the last of these cells in each list, pool and table, where the order is what people see. */
function findEnds(graph: Graph, cells: qzCell[], merged: Map<qzCell, MergedCells>): Map<qzCell, number> {
  const ends = new Map<qzCell, number>();
  for (const cell of cells) {
    const parent = graph.model.getParent(cell);
    if (!parent?.children || !(graph.isTable(parent) || graph.isStack(parent))) continue;
    let end = Math.max(ends.get(parent) ?? 0, parent.getIndex(cell) + 1);
    while (merged.get(parent)?.isBetween(parent.children[end - 1], parent.children[end])) end++;
    ends.set(parent, end);
  }
  return ends;
}

/** Copies beside their originals. */
const duplicating = feature<Graph>()({
  /**
   * Copies the cells, by default the selected ones, and gives the copies to select. They are put in front of all
   * siblings, or without `append` right in front of their originals. Copied rows and lanes follow the last one of their
   * originals, since their order is where they stand. A cell of a table stands for its row.
   */
  duplicateCells(cells: qzCell[] | null = null, append = true): qzCell[] {
    const { model, gridSize } = this;
    const given = cells ?? this.getSelectionCells();
    const whole = given.map(cell => (this.isTableCell(cell) ? model.getParent(cell)! : cell));
    const originals = model.getTopmostCells([...new Set(whole)]);
    if (originals.length === 0) return [];

    return transaction(model, () => {
      const copies: Record<string, qzCell> = {};
      const clones = this.cloneCells(originals, false, copies, true);
      const tables = this.groupTableRows(originals.filter(cell => this.isTableRow(cell)));
      for (const [table, rows] of tables) {
        // A copied row that stands alone has no others to cover.
        const cut = new MergedCells(this, table).getCutCells(rows);
        for (const cell of cut) this.setCellStyles('rowspan', null, [copies[qzObjectIdentity.get(cell)]]);
      }
      const merged = new Map([...tables.keys()].map(table => [table, new MergedCells(this, table)]));

      const added = clones.filter(clone => clone !== null);
      this.moveCells(added, gridSize, gridSize);
      const ends = findEnds(this, originals, merged);
      originals.forEach((cell, i) => {
        const parent = model.getParent(cell);
        if (!clones[i] || !parent) return;
        const end = ends.get(parent) ?? null;
        if (end !== null) ends.set(parent, end + 1);
        model.add(parent, clones[i], append ? end : parent.getIndex(cell) + 1);
        if (this.isTable(parent)) this.resizeTablePart(parent, 0, clones[i].getGeometry()?.height ?? 0);
      });
      for (const table of merged.values()) table.update();
      this.updateCustomLinks(this.createCellMapping(copies, this.createCellLookup(originals)), added);
      this.fireEvent(new qzEventObject(qzEvent.CELLS_ADDED, 'cells', added));
      return added;
    });
  },
});

type Duplicating = typeof duplicating;
declare module '../Graph' {
  interface Graph extends Duplicating {}
}
extend(Graph, duplicating);
