/*
 * Picks out of the others' patch what the user's own patch builds on: pages and cells that they
 * inserted and that the own changes edit or connect to. Pages are settled first and leave the own
 * patch, which is changed in place, so the pass over cells meets only the page updates that
 * remain. Where the others inserted cells into such a page, a PageAdoption gathers inserts and
 * updates during the climb to parents and the lookup of edge ends; these become the page's entry
 * in the result.
 */
import { extend, feature } from '../../core/compose';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import {
  type CellChange,
  type CellRecord,
  DIFF_INSERT,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
  type PagePatch,
  type PageUpdate,
} from './patchFormat';

/** What the user's own changes of one page need of the others' changes. */
class PageAdoption {
  readonly inserts: CellRecord[] = [];
  readonly updates = idMap<CellChange>();
  private readonly adopted = new Set<string>();

  constructor(readonly theirInserts: IdMap<CellRecord>) {}

  adopt(record: CellRecord): void {
    if (this.adopted.has(record.id)) return;
    // Marked before the recursion below, so rows that name each other as parent can't loop, and no
    // id enters `inserts` twice.
    this.adopted.add(record.id);
    this.inserts.push(record);
    // A row without some of its cells would leave the others in wrong columns
    if (!/shape=tableRow/.test(String(record.style))) return;
    for (const cell of Object.values(this.theirInserts)) if (cell.parent === record.id) this.adopt(cell);
  }
}

/**
 * Of records that share an id the last one wins; a missing list gives an empty map.
 */
const byId = <T extends { id: string }>(records: T[] | undefined): IdMap<T> => {
  const map = idMap<T>();
  for (const record of records ?? []) map[record.id] = record;
  return map;
};

const crossReferences = feature<EditorUi>()({
  /**
   * The part of the others' changes on which the user's own changes depend. A receiver applies it before the own
   * changes; pages that it takes over whole leave `own`.
   */
  resolveCrossReferences(own: PagePatch, their: PagePatch): PagePatch {
    const resolve: PagePatch = {};
    if (!isEmpty(their)) {
      this.adoptTheirPages(own, their, resolve);
      this.adoptTheirCells(own, their, resolve);
    }
    EditorUi.debug('resolveCrossReferences', own, their, resolve);
    return resolve;
  },

  adoptTheirPages(own: PagePatch, their: PagePatch, resolve: PagePatch): void {
    const inserted = byId(their[DIFF_INSERT]);
    const updates = own[DIFF_UPDATE] ?? {};
    for (const [id, update] of Object.entries(updates)) {
      if (!inserted[id]) continue;
      resolve[DIFF_INSERT] = [...(resolve[DIFF_INSERT] ?? []), inserted[id]];
      resolve[DIFF_UPDATE] ??= idMap();
      resolve[DIFF_UPDATE][id] = update;
      // Deleting is fine during the loop, since Object.entries made its list beforehand. If the
      // update stayed, it would be applied once with `resolve` and again with `own`.
      delete updates[id];
    }
  },

  adoptTheirCells(own: PagePatch, their: PagePatch, resolve: PagePatch): void {
    for (const [id, update] of Object.entries(own[DIFF_UPDATE] ?? {})) {
      if (update.cells) this.adoptTheirCellsFromPage(update, their, id, resolve);
    }
  },

  adoptTheirCellsFromPage(own: PageUpdate, their: PagePatch, pageId: string, resolve: PagePatch): void {
    const theirCells = their[DIFF_UPDATE]?.[pageId]?.cells;
    // Their updates alone add nothing for a page: only cells that they inserted can be adopted.
    if (!theirCells?.[DIFF_INSERT]) return;
    const page = new PageAdoption(byId(theirCells[DIFF_INSERT]));
    this.resolveOwnInsertedCells(own.cells?.[DIFF_INSERT], page);
    this.resolveOwnUpdatedCells(own.cells?.[DIFF_UPDATE], theirCells[DIFF_UPDATE], page);
    resolve[DIFF_UPDATE] ??= idMap();
    resolve[DIFF_UPDATE][pageId] = { cells: { [DIFF_INSERT]: page.inserts, [DIFF_UPDATE]: page.updates } };
  },

  resolveOwnInsertedCells(own: CellRecord[] | undefined, page: PageAdoption): void {
    for (const record of own ?? []) {
      this.adoptParentCell(record.id, null, page);
      this.adoptTerminalCell(record.id, record, true, page);
      this.adoptTerminalCell(record.id, record, false, page);
    }
  },

  resolveOwnUpdatedCells(
    own: IdMap<CellChange> | undefined,
    theirUpdates: IdMap<CellChange> | undefined,
    page: PageAdoption,
  ): void {
    for (const [id, change] of Object.entries(own ?? {})) {
      const theirChange = theirUpdates?.[id];
      if (page.theirInserts[id]) {
        this.adoptParentCell(id, null, page);
        // The change needs their record to exist first, so it travels with it. Unlike a page
        // update, it also stays in `own`.
        page.updates[id] = change;
      } else if (theirChange) {
        // Their change goes along whole, even if it names no parent: the last branch of
        // adoptParentCell stores it.
        this.adoptParentCell(id, theirChange, page);
        this.adoptTerminalCell(id, theirChange, true, page);
        this.adoptTerminalCell(id, theirChange, false, page);
      }
    }
  },

  /** Climbs through the ancestors that the others inserted, so that the outermost comes first. */
  adoptParentCell(id: string, change: CellChange | null, page: PageAdoption, climbed = new Set<string>()): void {
    if (climbed.has(id)) return;
    climbed.add(id);
    const record = page.theirInserts[id];
    const parentId = change ? change.parent : record?.parent;
    // Parents go in before their children. If they inserted A in B and B in layer 1, starting at A
    // climbs to B, then to 1, which has no record and adds nothing; `inserts` becomes B, A.
    if (parentId) this.adoptParentCell(parentId, null, page, climbed);
    if (record) page.adopt(record);
    else if (change) page.updates[id] = change;
  },

  adoptTerminalCell(id: string, change: CellChange, isSource: boolean, page: PageAdoption): void {
    const end = isSource ? 'source' : 'target';
    const terminalId = change[end];
    const terminal = terminalId ? page.theirInserts[terminalId] : undefined;
    if (!terminal) return;
    page.adopt(terminal);
    // An edge that the user inserted gets an entry with just its ends. After adoptParentCell has
    // stored their change here, the end already has this value.
    page.updates[id] ??= {};
    page.updates[id][end] = terminalId;
  },
});

type CrossReferences = typeof crossReferences;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends CrossReferences {}
}
extend(EditorUi, crossReferences);
