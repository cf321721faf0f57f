import type { qzCell } from '../../core/model/qzCell';
import { guid } from '../../core/util/guid';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { type CellPlace, createCellRecord } from './diffCells';
import { writeGeometry } from './geometryText';
import {
  type CellChange,
  type CellPatch,
  type CellRecord,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
} from './patchFormat';
import { getParts, isFilled, isTable } from './tableParts';

/**
 * Where one has changed the rows of a table and another its columns, it stays a grid: a new column also runs through rows
 * that its maker didn't know, and a removed one takes its cells along there.
 */

interface Versions {
  /** The cells as this user has them, and as the others have them. */
  present: IdMap<CellPlace>;
  stored: IdMap<CellPlace>;
}

const getIds = (cells: qzCell[]): string[] => cells.map(cell => cell.getId()!);

/** An empty cell beside another one, as wide as those of its column. */
function createEmptyRecord(neighbour: qzCell, { geometry }: qzCell): CellRecord {
  const { width } = geometry?.alternateBounds ?? geometry ?? new qzRectangle();
  const place = neighbour.geometry!.clone();
  place.width = width;
  place.alternateBounds = new qzRectangle(0, 0, width, place.height);
  const { xmlValue, visible, ...record } = createCellRecord(neighbour);
  const style = ['rowspan', 'colspan'].reduce((text, key) => qzUtils.setStyle(text, key, null), neighbour.style);
  return { ...record, id: `${guid()}-1`, value: '', style, geometry: writeGeometry(place) };
}

class TableCombiner {
  private readonly removed: Set<string>;
  private readonly inserted: Map<string, CellRecord>;
  private readonly changes: IdMap<CellChange>;

  constructor(
    patch: CellPatch,
    private readonly versions: Versions,
  ) {
    this.removed = new Set(patch[DIFF_REMOVE]);
    this.inserted = new Map(patch[DIFF_INSERT]?.map(record => [record.id, record]));
    this.changes = patch[DIFF_UPDATE] ?? idMap();
  }

  run(): CellPatch {
    const { present, stored } = this.versions;
    for (const [id, { cell }] of Object.entries(stored)) {
      if (isTable(cell) && isTable(present[id]?.cell)) this.combine(present[id].cell, cell);
    }
    return {
      [DIFF_INSERT]: [...this.inserted.values()],
      [DIFF_REMOVE]: [...this.removed],
      [DIFF_UPDATE]: this.changes,
    };
  }

  /** Whether a cell is there once the patch is applied. */
  private readonly stays = (id: string | undefined): boolean =>
    id !== undefined && (this.inserted.has(id) || (id in this.versions.present && !this.removed.has(id)));

  private readonly getCell = (id: string): qzCell => {
    const { present, stored } = this.versions;
    return (present[id] ?? stored[id]).cell;
  };

  private combine(ownTable: qzCell, theirTable: qzCell): void {
    const { present, stored } = this.versions;
    const rows = new Set(getIds([...getParts(theirTable), ...getParts(ownTable)]).filter(this.stays));
    const known = [...rows].find(id => present[id] && stored[id]);
    if (!known) return;
    const [own, theirs] = [present, stored].map(cells => getIds(getParts(cells[known].cell)));
    if (own.join() === theirs.join()) return;
    // Each column by its cell in a row that both know
    const columns = this.combineColumns(own, theirs);
    for (const row of rows) {
      const [ownCells, theirCells] = [present, stored].map(cells => getIds(getParts(cells[row]?.cell)));
      const cells = columns.map(column =>
        [ownCells[own.indexOf(column)], theirCells[theirs.indexOf(column)]].find(this.stays),
      );
      const neighbour = cells.find(id => id !== undefined);
      if (neighbour === undefined) continue;
      const order = cells.map((id, i) => id ?? this.add(this.getCell(neighbour), row, columns[i]));
      if (!theirCells.length) order.push(...this.leaveOut(ownCells, own, columns));
      if (!ownCells.length) order.push(...this.leaveOut(theirCells, theirs, columns));
      for (const [i, id] of order.entries()) this.place(id, order[i - 1] ?? '');
    }
  }

  /** New columns stay behind their neighbours. */
  private combineColumns(own: string[], theirs: string[]): string[] {
    const columns = theirs.filter(this.stays);
    own.forEach((id, i) => {
      if (columns.includes(id) || !this.stays(id)) return;
      const previous = own.slice(0, i).findLast(other => columns.includes(other));
      columns.splice(previous === undefined ? 0 : columns.indexOf(previous) + 1, 0, id);
    });
    return columns;
  }

  private add(neighbour: qzCell, row: string, column: string): string {
    const record = { ...createEmptyRecord(neighbour, this.getCell(column)), parent: row };
    this.inserted.set(record.id, record);
    return record.id;
  }

  /** The cells of a row whose columns are gone. Gives those in which somebody has written, which stay. */
  private leaveOut(cells: string[], known: string[], columns: string[]): string[] {
    return cells.filter((id, i) => {
      if (!this.stays(id) || columns.includes(known[i])) return false;
      if (isFilled(this.getCell(id))) return true;
      if (!this.inserted.delete(id)) this.removed.add(id);
      return false;
    });
  }

  private place(id: string, previous: string): void {
    const record = id in this.versions.present ? undefined : this.inserted.get(id);
    if (record) record.previous = previous;
    else this.changes[id] = { ...this.changes[id], previous };
  }
}

/** Completes a patch of others to cells that this user has changed, too. */
export function combineTables(patch: CellPatch, versions: Versions): void {
  Object.assign(patch, new TableCombiner(patch, versions).run());
}
