import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzEvent } from '../../../core/util/qzEvent';
import { qzEventObject } from '../../../core/util/qzEventObject';
import type { qzRectangle } from '../../../core/util/qzRectangle';
import { Graph } from '../Graph';
import { countSteps } from './visibleCopies';

/** Copies beside their originals. */
const duplicating = feature<Graph>()({
  /**
   * Copies the cells, by default the selected ones, and gives the copies to select. They are put in front of all
   * siblings, or without `append` right in front of their originals. Lists, pools and tables have other places for copied
   * rows. A cell of a table stands for its row.
   */
  duplicateCells(cells: qzCell[] | null = null, append = true): qzCell[] {
    const { model, view } = this;
    const given = cells ?? this.getSelectionCells();
    const whole = given.map(cell => (this.isTableCell(cell) ? model.getParent(cell)! : cell));
    const originals = model.getTopmostCells([...new Set(whole)]);
    if (originals.length === 0) return [];
    const getPlace = (cell: qzCell): qzRectangle | null => {
      const state = view.getState(cell);
      return state && view.toModelUnits(state);
    };
    const distance = countSteps(this, originals, getPlace, 1) * this.gridSize;

    return transaction(model, () => {
      const copies: Record<string, qzCell> = {};
      const clones = this.cloneCells(originals, false, copies, true);
      const added = clones.filter(clone => clone !== null);
      this.moveCells(added, distance, distance);
      const siblings = new Map<qzCell, Map<qzCell, qzCell>>();
      originals.forEach((original, i) => {
        const [copy, parent] = [clones[i], model.getParent(original)];
        if (!copy || !parent) return;
        if (!siblings.has(parent)) siblings.set(parent, new Map());
        siblings.get(parent)!.set(original, copy);
      });
      for (const [parent, pairs] of siblings) this.asContainer(parent).addCopies(pairs, append);
      this.updateLinksOfCopies(originals, copies, added);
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
