import { extend, feature } from '../../../core/compose';
import {
  qzChildChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
} from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { getInnerOrigin } from '../../../core/model/qzGraphModel/edgeParents';
import { qzResources } from '../../../core/util/qzResources';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { qzUtils } from '../../../core/util/qzUtils';
import { combineGeometries, combineStyles, combineValues } from '../../../editor/diff/combineChanges';
import type { CellPlace } from '../../../editor/diff/diffCells';
import { readGeometry, writeGeometry } from '../../../editor/diff/geometryText';
import { getValue } from '../../../editor/diff/patchCells';
import {
  type CellChange,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
  type PagePatch,
} from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { recordEdit } from '../../../editor/pages/editPage';
import { CorvaneFile } from './CorvaneFile';

type Cells = IdMap<CellPlace>;

/** What others have changed of the cells of a page. */
interface ChangedPage {
  id: string;
  /** The cells before this user and the others have changed them, and as this user has them now. */
  former: Cells;
  present: Cells;
  theirs: IdMap<CellChange>;
}

const isElement = (value: unknown): value is Element => qzUtils.isNode(value);

/** Both have changed the same cell in different respects: the patch brings what comes out. */
function combineLooks(before: qzCell, theirs: CellChange, own: CellChange): void {
  const isWritten = 'value' in own || 'xmlValue' in own;
  const theirValue = getValue(theirs);
  if (isWritten && theirValue !== undefined) {
    const value = combineValues(before.value, getValue(own), theirValue);
    if (value !== null) {
      for (const change of [own, theirs]) for (const name of ['value', 'xmlValue']) delete change[name];
      Object.assign(theirs, isElement(value) ? { xmlValue: qzUtils.getXml(value) } : { value });
    }
  }
  if (own.style == null || theirs.style == null) return;
  const style = combineStyles(before.style, String(own.style), String(theirs.style));
  if (style === null) return;
  theirs.style = style;
  delete own.style;
}

/** Layouts and contents decide about the places of lanes and rows and about the sizes of containers, not users. */
function isPlacedByHand(cell: qzCell, before: qzCell, theirs: qzGeometry): boolean {
  if (cell.edge || /childLayout=/.test(cell.parent?.style ?? '')) return false;
  if (!cell.children?.length) return true;
  const sizes = [cell.geometry, before.geometry, theirs];
  return new Set(sizes.map(size => `${size?.width} ${size?.height}`)).size === 1;
}

/**
 * Where both have moved a cell or connected the same end of a line, it stays as the user has it. Returns what others have
 * made of it, which the patch no longer brings.
 */
function takeOtherPlace(cell: qzCell, before: qzCell, theirs: CellChange, own: CellChange): CellChange {
  const names: string[] = [];
  const other: CellChange = {};
  for (const name of ['source', 'target']) {
    if (own[name] && theirs[name] !== undefined && own[name] !== theirs[name]) names.push(name);
  }
  if (own.geometry != null && theirs.geometry != null) {
    const isInSameCell = own.parent === theirs.parent;
    const geometry = readGeometry(theirs.geometry);
    const combined = isInSameCell ? combineGeometries(before.geometry!, cell.geometry!, geometry) : null;
    if (combined) theirs.geometry = writeGeometry(combined);
    else if (isPlacedByHand(cell, before, geometry)) {
      names.push('parent', 'previous', 'geometry');
      if (!isInSameCell) other.parent = before.parent!.getId()!;
    } else if (theirs.parent === undefined && !isInSameCell) {
      const [from, to] = [getInnerOrigin(before.parent), getInnerOrigin(cell.parent)];
      geometry.translate(from.x - to.x, from.y - to.y);
      theirs.geometry = writeGeometry(geometry);
    }
  }
  for (const name of names) {
    if (theirs[name] !== undefined) other[name] = theirs[name];
    delete theirs[name];
  }
  return other;
}

type Combine<T> = (base: T, own: T, theirs: T, keepsOwn: boolean) => T | null;

/** Gives both states of a change what others have made of the first one, but for what the change itself is about. */
function bringInto<T>(combine: Combine<T>, [former, theirs]: [T, T], [present, next]: [T, T]): [T, T] {
  const result = combine(former, present, theirs, true)!;
  return [result, combine(present, next, result, true)!];
}

/** The changes are all of one cell. */
function bringIntoChanges(changes: Change[], before: qzCell, theirs: CellChange): void {
  const value = getValue(theirs);
  const isMoved = theirs.geometry != null && theirs.parent === undefined && before.geometry;
  const geometry = isMoved ? readGeometry(theirs.geometry) : null;
  for (const change of changes) {
    if (change instanceof qzStyleChange && theirs.style != null) {
      const states: [string | null, string | null] = [change.style, change.previous];
      [change.style, change.previous] = bringInto(combineStyles, [before.style, String(theirs.style)], states);
    } else if (change instanceof qzValueChange && value !== undefined) {
      const states: [unknown, unknown] = [change.value, change.previous];
      [change.value, change.previous] = bringInto(combineValues, [before.value, value], states);
    } else if (change instanceof qzGeometryChange && geometry && change.geometry && change.previous) {
      const states: [qzGeometry, qzGeometry] = [change.geometry, change.previous];
      [change.geometry, change.previous] = bringInto(combineGeometries, [before.geometry!, geometry], states);
    }
  }
}

const combining = feature<CorvaneFile>()({
  findCellsOf(page: DiagramPage): Cells {
    const { ui } = this;
    return ui.createCellLookup(page === ui.currentPage ? ui.editor.graph.model.root : ui.updatePageRoot(page).root!);
  },

  findChangedPages(patch: PagePatch): ChangedPage[] {
    const { ui } = this;
    return Object.entries(patch[DIFF_UPDATE] ?? {}).flatMap(([id, { cells }]) => {
      const theirs = cells?.[DIFF_UPDATE];
      const pages = [ui.getPageById(id, this.getShadowPages()), ui.getPageById(id)];
      if (!theirs || pages.includes(null)) return [];
      const [former, present] = pages.map(page => this.findCellsOf(page!));
      return [{ id, former, present, theirs }];
    });
  },

  /**
   * Undo takes back what this user has done, not what others have made of the same cells since: the states between which it
   * leads get that as well.
   */
  bringIntoHistory(pages: ChangedPage[]): void {
    const changes = new Map<qzCell, Change[]>();
    for (const change of this.ui.editor.undoManager.history.flatMap(edit => edit.changes)) {
      const { cell } = change as Partial<qzStyleChange>;
      if (!cell) continue;
      const known = changes.get(cell);
      if (known) known.push(change);
      else changes.set(cell, [change]);
    }
    for (const { former, present, theirs } of pages) {
      for (const [id, change] of Object.entries(theirs)) {
        const [before, cell] = [former[id]?.cell, present[id]?.cell];
        const own = cell && changes.get(cell);
        if (before && own) bringIntoChanges(own, before, change);
      }
    }
  },

  /**
   * To be called before a patch of others is applied: what they and this user have changed of the same cells is combined.
   * Returns by page where they have put cells that stay at the places of this user.
   */
  combineChanges(patch: PagePatch, own: PagePatch | null): IdMap<IdMap<CellChange>> {
    const otherPlaces = idMap<IdMap<CellChange>>();
    const pages = this.findChangedPages(patch);
    this.bringIntoHistory(pages);
    for (const { id: pageId, former, present, theirs } of pages) {
      const ownCells = own?.[DIFF_UPDATE]?.[pageId]?.cells?.[DIFF_UPDATE] ?? {};
      const places = idMap<CellChange>();
      for (const [id, change] of Object.entries(theirs)) {
        const [before, cell] = [former[id]?.cell, present[id]?.cell];
        if (!before || !cell || !ownCells[id]) continue;
        combineLooks(before, change, ownCells[id]);
        const other = takeOtherPlace(cell, before, change, ownCells[id]);
        if (!isEmpty(other)) places[id] = other;
      }
      if (!isEmpty(places)) otherPlaces[pageId] = places;
    }
    return otherPlaces;
  },

  /** Undo shows where others have put the cells that this user has moved or connected as well. */
  recordOtherPlaces(places: IdMap<IdMap<CellChange>>): void {
    const { ui } = this;
    const { model } = ui.editor.graph;
    for (const [pageId, cells] of Object.entries(places)) {
      const page = ui.getPageById(pageId);
      if (!page) continue;
      const present = this.findCellsOf(page);
      const changes = Object.entries(cells).flatMap(([id, { parent, geometry, ...ends }]) => {
        const cell = present[id]?.cell;
        const steps: Change[] = [];
        if (!cell) return steps;
        const container = parent === undefined ? null : present[parent]?.cell;
        if (container) steps.push(new qzChildChange(model, container, cell, container.children?.length));
        if (geometry != null) steps.push(new qzGeometryChange(model, cell, readGeometry(geometry)));
        for (const name of ['source', 'target'] as const) {
          const end = present[ends[name] ?? '']?.cell;
          // They may have deleted the shape at which it ended.
          if (end) steps.push(new qzTerminalChange(model, cell, end, name === 'source'));
        }
        return steps;
      });
      if (!changes.length) continue;
      recordEdit(ui, page, changes);
      this.notice = qzResources.get('sameCellsChanged');
    }
  },
});

type Combining = typeof combining;
declare module './CorvaneFile' {
  interface CorvaneFile extends Combining {}
}
extend(CorvaneFile, combining);
