import { extend, feature } from '../../../core/compose';
import { qzGeometryChange, qzStyleChange, qzValueChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzRectangle } from '../../../core/util/qzRectangle';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { qzUtils } from '../../../core/util/qzUtils';
import {
  combineGeometries,
  combineParts,
  combineStyles,
  combineValues,
  combineWithRows,
  type Preference,
} from '../../../editor/diff/combineChanges';
import type { CellPlace } from '../../../editor/diff/diffCells';
import { readGeometry, writeGeometry } from '../../../editor/diff/geometryText';
import { getValue } from '../../../editor/diff/patchCells';
import {
  type CellChange,
  type CellPatch,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
  type PagePatch,
} from '../../../editor/diff/patchFormat';
import { getParts, isTable, isTableRow } from '../../../editor/diff/tableParts';
import type { DiagramPage } from '../../../editor/pages';
import { carryTheirBends, findMovedLanes } from './bendsBetweenLanes';
import { CorvaneFile } from './CorvaneFile';
import { moveBetween } from './moveBetween';

type Cells = IdMap<CellPlace>;

/** What others have changed of the cells of a page. */
interface ChangedPage {
  id: string;
  /** The cells before this user and the others have changed them, and as this user has them now. */
  former: Cells;
  present: Cells;
  theirs: IdMap<CellChange>;
  /** The cells as the others have them. */
  stored: Cells;
  patch: CellPatch;
}

type Combine<T> = (base: T, own: T, theirs: T, preference?: Preference<T>) => T;

const isElement = (value: unknown): value is Element => qzUtils.isNode(value);

const writeValue = (value: unknown): CellChange =>
  isElement(value) ? { xmlValue: qzUtils.getXml(value) } : { value: value ?? null };

/**
 * Both have changed the same cell: the patch brings what comes out. Returns what others have made of it where only one
 * version can stay, which is the user's.
 */
function combineLooks(before: qzCell, theirs: CellChange, own: CellChange): CellChange {
  const other: CellChange = {};
  const ownValue = getValue(own);
  const theirValue = getValue(theirs);
  if (ownValue !== undefined && theirValue !== undefined) {
    const [present, next] = [false, true].map(prefersTheirs =>
      writeValue(combineValues(before.value, ownValue, theirValue, { prefersTheirs })),
    );
    for (const change of [own, theirs]) for (const name of ['value', 'xmlValue']) delete change[name];
    Object.assign(theirs, present);
    if (present.value !== next.value || present.xmlValue !== next.xmlValue) Object.assign(other, next);
  }
  if (own.style != null && theirs.style != null) {
    const styles: [string | null, string, string] = [before.style, String(own.style), String(theirs.style)];
    const style = combineStyles(...styles, { prefersTheirs: true });
    theirs.style = combineStyles(...styles);
    delete own.style;
    if (style !== theirs.style) other.style = style;
  }
  return other;
}

/** Whether a layout decides about the place of a cell. */
const isLaidOut = ({ parent }: qzCell): boolean => /childLayout=/.test(parent?.style ?? '') || isTableRow(parent);

const getHeightOfRows = (table: qzCell): number =>
  getParts(table).reduce((sum, { geometry }) => sum + (geometry?.height ?? 0), 0);

/** How to combine places and sizes of a cell, which others have changed to `stored`, and this user to `present`. */
function getCombination(before: qzCell, stored: qzCell, present = before): Combine<qzGeometry> {
  const isContainer = /childLayout=/.test(before.style ?? '');
  if (before.edge || !(isContainer || isLaidOut(before))) return combineGeometries;
  if (!isTable(before) || [before, stored, present].some(({ collapsed }) => collapsed)) return combineParts;
  const [own, theirs] = [present, stored].map(table => getHeightOfRows(table) - getHeightOfRows(before));
  return own || theirs ? (...versions) => combineWithRows([own, theirs], ...versions) : combineParts;
}

/** Layouts and contents decide about the places of lanes and rows and about the sizes of containers, not users. */
function isPlacedByHand(cell: qzCell, before: qzCell, theirs: qzGeometry): boolean {
  if (cell.edge || isLaidOut(cell)) return false;
  if (!cell.children?.length) return true;
  const sizes = [cell.geometry, before.geometry, theirs];
  return new Set(sizes.map(size => `${size?.width} ${size?.height}`)).size === 1;
}

/** Whether a version of a cell is in another place on the page. */
const isMovedOnPage = (version: qzCell, before: qzCell): boolean =>
  !moveBetween(version.geometry!, version.parent, before.parent).equals(before.geometry);

/**
 * One has put a cell into another container, such as a group, which leaves it in its place on the page, while the other has
 * moved it there: it gets both. False where both have moved it.
 */
function joinPlaces(cell: qzCell, before: qzCell, stored: qzCell, theirs: CellChange, own: CellChange): boolean {
  const isTheirContainer = theirs.parent !== undefined;
  if (!isPlacedByHand(cell, before, stored.geometry!)) {
    const geometry = readGeometry(theirs.geometry);
    if (!isTheirContainer) theirs.geometry = writeGeometry(moveBetween(geometry, before.parent, cell.parent));
    return true;
  }
  const hasMoved = isMovedOnPage(cell, before);
  if ((isTheirContainer && own.parent !== undefined) || (hasMoved && isMovedOnPage(stored, before))) return false;
  const place = hasMoved ? cell : stored;
  theirs.geometry = writeGeometry(
    moveBetween(place.geometry!, place.parent, (isTheirContainer ? stored : cell).parent),
  );
  return true;
}

/** Folding keeps the size for later, and gives a cell another one meanwhile. */
function exchangeSize(geometry: qzGeometry, { width, height }: qzGeometry): qzGeometry {
  const alternateBounds = qzRectangle.fromRectangle(geometry);
  return Object.assign(geometry.clone(), { width, height, alternateBounds });
}

/** What comes out where both have changed the place or the size of a cell in the same container. Returns the other version. */
function combinePlaces(cell: qzCell, before: qzCell, stored: qzCell, theirs: CellChange): CellChange {
  const geometry = readGeometry(theirs.geometry);
  const combine = getCombination(before, stored, cell);
  const isFolded = cell.collapsed !== before.collapsed && stored.collapsed === before.collapsed;
  const [former, other] = [before.geometry!, geometry].map(version =>
    isFolded ? exchangeSize(version, cell.geometry!) : version,
  );
  const [combined, next] = [false, true].map(prefersTheirs =>
    combine(former, cell.geometry!, other, { prefersTheirs }),
  );
  if (!combined.equals(next) && !isPlacedByHand(cell, before, geometry)) {
    // They decide about the size only: a pool stays where the user has put it.
    theirs.geometry = writeGeometry(next);
    return {};
  }
  if (combined.equals(cell.geometry)) delete theirs.geometry;
  else theirs.geometry = writeGeometry(combined);
  return combined.equals(next) ? {} : { geometry: writeGeometry(next) };
}

/**
 * Where both have moved a cell or connected the same end of a line, it stays as the user has it. Returns what others have
 * made of it, which the patch no longer brings.
 */
function takeOtherPlace(cell: qzCell, before: qzCell, stored: qzCell, theirs: CellChange, own: CellChange): CellChange {
  const names: string[] = [];
  const other: CellChange = {};
  for (const name of ['source', 'target']) {
    if (own[name] && theirs[name] !== undefined && own[name] !== theirs[name]) names.push(name);
  }
  if (own.geometry != null && theirs.geometry != null) {
    if (own.parent === theirs.parent) Object.assign(other, combinePlaces(cell, before, stored, theirs));
    else if (!joinPlaces(cell, before, stored, theirs, own)) {
      names.push('parent', 'previous', 'geometry');
      other.parent = before.parent!.getId()!;
    }
  }
  for (const name of names) {
    if (theirs[name] !== undefined) other[name] = theirs[name];
    delete theirs[name];
  }
  return other;
}

/** Gives both states of a change what others have made of the first version. */
const bringInto = <T>(combine: Combine<T>, [former, theirs]: [T, T], [present, next]: [T, T]): [T, T] => [
  combine(former, present, theirs),
  combine(former, next, theirs, { undone: present }),
];

/** The changes are all of one cell. */
function bringIntoChanges(changes: Change[], cell: qzCell, before: qzCell, stored: qzCell, theirs: CellChange): void {
  const value = getValue(theirs);
  const isInOtherContainer = theirs.parent !== undefined;
  const staysThere = isInOtherContainer && isMovedOnPage(cell, before) && isMovedOnPage(stored, before);
  const geometry = theirs.geometry != null && before.geometry && !staysThere ? stored.geometry : null;
  const bring = (version: qzGeometry): qzGeometry => {
    const moved = isInOtherContainer ? moveBetween(version, before.parent, stored.parent) : version;
    return stored.collapsed === before.collapsed ? moved : exchangeSize(moved, stored.geometry!);
  };
  for (const change of changes) {
    if (change instanceof qzStyleChange && theirs.style != null) {
      const states: [string | null, string | null] = [change.style, change.previous];
      [change.style, change.previous] = bringInto(combineStyles, [before.style, String(theirs.style)], states);
    } else if (change instanceof qzValueChange && value !== undefined) {
      const states: [unknown, unknown] = [change.value, change.previous];
      [change.value, change.previous] = bringInto(combineValues, [before.value, value], states);
    } else if (change instanceof qzGeometryChange && geometry && change.geometry && change.previous) {
      const states: [qzGeometry, qzGeometry] = [bring(change.geometry), bring(change.previous)];
      const theirStates: [qzGeometry, qzGeometry] = [bring(before.geometry!), geometry];
      [change.geometry, change.previous] = bringInto(getCombination(before, stored), theirStates, states);
    }
  }
}

const combining = feature<CorvaneFile>()({
  findCellsOf(page: DiagramPage): Cells {
    const { ui } = this;
    return ui.createCellLookup(page === ui.currentPage ? ui.editor.graph.model.root : ui.updatePageRoot(page).root!);
  },

  findChangedPages(patch: PagePatch, storedPages: DiagramPage[]): ChangedPage[] {
    const { ui } = this;
    return Object.entries(patch[DIFF_UPDATE] ?? {}).flatMap(([id, { cells }]) => {
      const pages = [this.getShadowPages(), undefined, storedPages].map(pages => ui.getPageById(id, pages));
      if (!cells || pages.includes(null)) return [];
      const [former, present, stored] = pages.map(page => this.findCellsOf(page!));
      return [{ id, former, present, stored, theirs: cells[DIFF_UPDATE] ?? {}, patch: cells }];
    });
  },

  /**
   * Undo takes back what this user has done, not what others have made of the same cells since: the states between which it
   * leads get that as well.
   */
  bringIntoHistory(pages: ChangedPage[]): void {
    const changes = new Map<qzCell, Change[]>();
    const { history } = this.ui.editor.undoManager;
    for (const change of history.flatMap(edit => edit.changes)) {
      const { cell } = change as Partial<qzStyleChange>;
      if (!cell) continue;
      const known = changes.get(cell);
      if (known) known.push(change);
      else changes.set(cell, [change]);
    }
    for (const { former, present, stored, theirs } of pages) {
      for (const [id, change] of Object.entries(theirs)) {
        const [before, cell] = [former[id]?.cell, present[id]?.cell];
        const own = cell && changes.get(cell);
        if (before && own && stored[id]) bringIntoChanges(own, cell, before, stored[id].cell, change);
      }
    }
  },

  /**
   * To be called before a patch of others is applied: what they and this user have changed of the same cells is combined.
   * Returns by page what they have made of cells where only one version can stay, which is that of this user.
   */
  combineChanges(patch: PagePatch, own: PagePatch | null, stored: DiagramPage[]): IdMap<IdMap<CellChange>> {
    const { graph } = this.ui.editor;
    const otherVersions = idMap<IdMap<CellChange>>();
    if (!own && this.ui.editor.undoManager.isEmpty()) return otherVersions;
    const pages = this.findChangedPages(patch, stored);
    this.bringIntoHistory(pages);
    for (const page of pages) {
      const { former, present, stored, theirs } = page;
      const ownCells = own?.[DIFF_UPDATE]?.[page.id]?.cells?.[DIFF_UPDATE] ?? {};
      const versions = idMap<CellChange>();
      const combine = (isLine: boolean): void => {
        for (const [id, change] of Object.entries(theirs)) {
          const [before, cell] = [former[id]?.cell, present[id]?.cell];
          if (!before || !cell || !stored[id] || cell.edge !== isLine || !ownCells[id]) continue;
          const other = {
            ...combineLooks(before, change, ownCells[id]),
            ...takeOtherPlace(cell, before, stored[id].cell, change, ownCells[id]),
          };
          if (!isEmpty(other)) versions[id] = other;
        }
      };
      const lanes = findMovedLanes(graph, ownCells, page);
      combine(false);
      carryTheirBends(page.patch, present, lanes);
      combine(true);
      if (!isEmpty(versions)) otherVersions[page.id] = versions;
    }
    return otherVersions;
  },
});

type Combining = typeof combining;
declare module './CorvaneFile' {
  interface CorvaneFile extends Combining {}
}
extend(CorvaneFile, combining);
