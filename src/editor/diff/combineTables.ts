import type { qzCell } from '../../core/model/qzCell';
import { guid } from '../../core/util/guid';
import { qzRectangle } from '../../core/util/qzRectangle';
import { qzUtils } from '../../core/util/qzUtils';
import { combineOrder } from './combineOrders';
import { createCellRecord } from './diffCells';
import { writeGeometry } from './geometryText';
import { PatchDraft, type Versions } from './PatchDraft';
import {
  type CellChange,
  type CellPatch,
  type CellRecord,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  idMap,
} from './patchFormat';
import { getParts, isFilled, isTable } from './tableParts';

/**
 * Where one has changed the rows of a table and another its columns, it stays a grid: a new column also runs through rows
 * that its maker didn't know, and a removed one takes its cells along there.
 */

const getIds = (cells: qzCell[]): string[] => cells.map(cell => cell.getId()!);

/** Only there does a place in a row tell which column it is in. */
const isGrid = (table: qzCell): boolean => new Set(getParts(table).map(row => getParts(row).length)).size < 2;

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
  constructor(
    private readonly draft: PatchDraft,
    private readonly isOpen: (row: string) => boolean,
  ) {}

  combine(ownTable: qzCell, theirTable: qzCell): void {
    const { stays, versions } = this.draft;
    const { former, present, stored } = versions;
    if (!isGrid(ownTable) || !isGrid(theirTable)) return;
    const rows = new Set(getIds([...getParts(theirTable), ...getParts(ownTable)]).filter(stays));
    const known = [...rows].find(id => present[id] && stored[id]);
    if (!known) return;
    const [before, own, theirs] = [former, present, stored].map(cells => getIds(getParts(cells[known]?.cell)));
    if (own.join() === theirs.join()) return;
    // Each column by its cell in a row that both know
    const columns = combineOrder(before, own, theirs).filter(stays);
    for (const row of [...rows].filter(this.isOpen)) {
      const [ownCells, theirCells] = [present, stored].map(cells => getIds(getParts(cells[row]?.cell)));
      const cells = columns.map(column =>
        [ownCells[own.indexOf(column)], theirCells[theirs.indexOf(column)]].find(stays),
      );
      const neighbour = cells.find(id => id !== undefined);
      if (neighbour === undefined) continue;
      const order = cells.map((id, i) => id ?? this.add(neighbour, row, columns[i]));
      if (!theirCells.length) order.push(...this.leaveOut(ownCells, own, columns));
      if (!ownCells.length) order.push(...this.leaveOut(theirCells, theirs, columns));
      this.draft.arrange(order);
    }
  }

  private add(neighbour: string, row: string, column: string): string {
    const { draft } = this;
    const record = { ...createEmptyRecord(draft.getCell(neighbour), draft.getCell(column)), parent: row };
    draft.inserted.set(record.id, record);
    return record.id;
  }

  /** The cells of a row whose columns are gone. Gives those in which somebody has written, which stay. */
  private leaveOut(cells: string[], known: string[], columns: string[]): string[] {
    const { draft } = this;
    return cells.filter((id, i) => {
      if (!draft.stays(id) || columns.includes(known[i])) return false;
      if (isFilled(draft.getCell(id))) return true;
      if (!draft.inserted.delete(id)) draft.removed.add(id);
      return false;
    });
  }
}

/** Leaves rows that aren't open as they are. */
export function combineTables(draft: PatchDraft, isOpen: (row: string) => boolean = () => true): void {
  const { present, stored } = draft.versions;
  const combiner = new TableCombiner(draft, isOpen);
  for (const [id, { cell }] of Object.entries(stored)) {
    if (isTable(cell) && isTable(present[id]?.cell)) combiner.combine(present[id].cell, cell);
  }
}

/**
 * What the rows that only this user has need for the columns that others have just changed. Nobody else knows of these rows
 * yet, so nobody else does it.
 */
export function completeOwnRows(patch: CellPatch, versions: Versions): CellPatch | null {
  const isOwn = (row: string): boolean => !(row in versions.stored);
  const draft = new PatchDraft({ ...patch }, versions);
  const known = new Set([...draft.inserted.keys(), ...draft.removed]);
  combineTables(draft, isOwn);
  const inserted = [...draft.inserted.values()].filter(({ id }) => !known.has(id));
  const removed = [...draft.removed].filter(id => !known.has(id));
  if (!inserted.length && !removed.length) return null;
  const order = idMap<CellChange>();
  for (const [id, { previous }] of Object.entries(draft.changes)) {
    if (previous !== undefined && isOwn(versions.present[id]?.cell.parent?.getId() ?? '')) order[id] = { previous };
  }
  return { [DIFF_INSERT]: inserted, [DIFF_REMOVE]: removed, [DIFF_UPDATE]: order };
}
