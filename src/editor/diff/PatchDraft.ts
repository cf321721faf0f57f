import type { qzCell } from '../../core/model/qzCell';
import { type CellPlace, idOf } from './diffCells';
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

/** The cells of a page before two people have changed them, as this user has them, and as the others have them. */
export interface Versions {
  former: IdMap<CellPlace>;
  present: IdMap<CellPlace>;
  stored: IdMap<CellPlace>;
}

/** A patch of others that is completed for what this user has made of the page meanwhile. */
export class PatchDraft {
  readonly removed: Set<string>;
  readonly inserted: Map<string, CellRecord>;
  readonly changes: IdMap<CellChange>;

  constructor(
    private readonly patch: CellPatch,
    readonly versions: Versions,
  ) {
    this.removed = new Set(patch[DIFF_REMOVE]);
    this.inserted = new Map(patch[DIFF_INSERT]?.map(record => [record.id, record]));
    this.changes = patch[DIFF_UPDATE] ?? idMap();
  }

  /** Puts everything into the patch. */
  finish(): void {
    const { patch, inserted, removed, changes } = this;
    if (patch[DIFF_INSERT] || inserted.size) patch[DIFF_INSERT] = [...inserted.values()];
    if (patch[DIFF_REMOVE] || removed.size) patch[DIFF_REMOVE] = [...removed];
    patch[DIFF_UPDATE] = changes;
  }

  getCell(id: string): qzCell {
    const { present, stored } = this.versions;
    return (present[id] ?? stored[id]).cell;
  }

  /** Whether a cell is there once the patch is applied. */
  readonly stays = (id: string | undefined): boolean =>
    id !== undefined && (this.inserted.has(id) || (id in this.versions.present && !this.removed.has(id)));

  /** What a cell is in then. */
  getParent(id: string): string {
    const own = this.versions.present[id]?.cell;
    return own ? (this.changes[id]?.parent ?? idOf(own.parent)) : (this.inserted.get(id)?.parent ?? '');
  }

  /** Says which order siblings get. Those that follow each other already need no word about it. */
  arrange(siblings: string[]): void {
    siblings.forEach((id, i) => {
      const previous = siblings[i - 1] ?? '';
      const place = this.versions.present[id];
      const record = place ? undefined : this.inserted.get(id);
      const isElsewhere = this.changes[id]?.parent !== undefined;
      if (record) record.previous = previous;
      else if (isElsewhere || idOf(place?.prev) !== previous) this.changes[id] = { ...this.changes[id], previous };
      else delete this.changes[id]?.previous;
    });
  }
}
