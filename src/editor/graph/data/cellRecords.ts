/*
 * Turns cells into flat records by collecting pairs of name and value, from the attributes of an
 * element or, for any other value, from the label text.
 */
import { extend, feature } from '../../../core/compose';
import type { qzCell } from '../../../core/model/qzCell';
import { qzUtils } from '../../../core/util/qzUtils';
import { Graph } from '../Graph';

const cellRecords = feature<Graph>()({
  /** The cells as plain data: their identifiers and properties, with `includeValues` also what their labels show. */
  getDataForCells(cells: qzCell[], includeValues = false): Record<string, string | null>[] {
    return cells.map(cell => {
      const entries: [string, string | null][] = [['id', cell.id]];
      if (includeValues && this.isReplacePlaceholders(cell)) entries.push(['value', String(this.getLabel(cell) ?? '')]);
      if (qzUtils.isNode(cell.value)) {
        entries.push(...Array.from(cell.value.attributes, ({ name, value }): [string, string] => [name, value]));
      } else {
        entries.push(['label', this.convertValueToString(cell)]);
      }
      // For equal names the last pair wins, so an attribute called "id" or "value" replaces the
      // entry put in before it.
      return Object.fromEntries(entries);
    });
  },
});

type CellRecords = typeof cellRecords;
declare module '../Graph' {
  interface Graph extends CellRecords {}
}
extend(Graph, cellRecords);
