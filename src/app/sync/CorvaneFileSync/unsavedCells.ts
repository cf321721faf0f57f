import { extend, feature } from '../../../core/compose';
import { findCells } from '../../../editor/diff/diffCells';
import {
  type CellPatch,
  type CellRecord,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  idMap,
  isEmpty,
  type PagePatch,
  type PageUpdate,
} from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFileSync } from './CorvaneFileSync';

/** Those that are in cells for which the test holds, however deep. */
function findInside(records: CellRecord[] | undefined, isAround: (id: string) => boolean): CellRecord[] {
  const byId = new Map(records?.map(record => [record.id, record]));
  const isInside = ({ parent = '' }: CellRecord): boolean =>
    isAround(parent) || (byId.has(parent) && isInside(byId.get(parent)!));
  return [...byId.values()].filter(isInside);
}

/** Edits of what somebody has drawn and not saved yet. */
const unsavedCells = feature<CorvaneFileSync>()({
  /** Leaves out what was put into cells that the pages don't have: it comes together with these. */
  extractPlaced(edits: PagePatch, pages: DiagramPage[]): PagePatch {
    const updates = idMap<PageUpdate>();
    for (const [id, update] of Object.entries(edits[DIFF_UPDATE] ?? {})) {
      const page = this.ui.getPageById(id, pages);
      const records = update.cells?.[DIFF_INSERT];
      updates[id] = update;
      if (!page || !records) continue;
      const known = findCells(this.ui.updatePageRoot(page).root!);
      const placed = findInside(records, parent => parent === '' || parent in known);
      updates[id] = { ...update, cells: { ...update.cells, [DIFF_INSERT]: placed } };
    }
    return edits[DIFF_UPDATE] ? { ...edits, [DIFF_UPDATE]: updates } : edits;
  },

  /**
   * What others make of cells that this user has just drawn is saved together with these: his next save would write over
   * theirs.
   */
  adoptEdits(patches: PagePatch[]): void {
    const { file, ui } = this;
    const adopted = patches.map(patch => this.extractNew(patch)).filter(patch => !isEmpty(patch));
    if (!adopted.length) return;
    file.ownPages = ui.applyPatches(file.ownPages ?? [], adopted, true);
    file.fileChanged(false);
  },

  /** The part of a patch that is about cells which only the user's own pages have. */
  extractNew(patch: PagePatch): PagePatch {
    const { file, ui } = this;
    const updates = idMap<PageUpdate>();
    for (const [pageId, { cells }] of Object.entries(patch[DIFF_UPDATE] ?? {})) {
      const page = ui.getPageById(pageId, file.ownPages);
      if (!cells || !page) continue;
      const own = findCells(ui.updatePageRoot(page).root!);
      const storedPage = ui.getPageById(pageId, file.getShadowPages());
      const stored = storedPage ? findCells(ui.updatePageRoot(storedPage).root!) : {};
      const isNew = (id: string): boolean => id in own && !(id in stored);
      const found: CellPatch = {};
      const placed = findInside(cells[DIFF_INSERT], isNew);
      // Somebody has brought back what this user had removed, and not saved so yet.
      const inserted = (cells[DIFF_INSERT] ?? []).filter(
        record => !(record.id in own) && (record.id in stored || placed.includes(record)),
      );
      const removed = (cells[DIFF_REMOVE] ?? []).filter(isNew);
      const changed = Object.entries(cells[DIFF_UPDATE] ?? {}).filter(
        ([id, { parent }]) => isNew(id) && (parent === undefined || parent in own),
      );
      if (inserted.length) found[DIFF_INSERT] = inserted;
      if (removed.length) found[DIFF_REMOVE] = removed;
      if (changed.length) found[DIFF_UPDATE] = Object.assign(idMap(), Object.fromEntries(changed));
      if (!isEmpty(found)) updates[pageId] = { cells: found };
    }
    return isEmpty(updates) ? {} : { [DIFF_UPDATE]: updates };
  },
});

type UnsavedCells = typeof unsavedCells;
declare module './CorvaneFileSync' {
  interface CorvaneFileSync extends UnsavedCells {}
}
extend(CorvaneFileSync, unsavedCells);
