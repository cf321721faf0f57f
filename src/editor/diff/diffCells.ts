/*
 * Indexes the new tree by id, then walks the old one and takes each cell it meets out of that
 * index. A cell found in both is compared field by field, one found only in the old tree counts as
 * removed, and what is left in the index becomes the inserted records. The index is shared and
 * emptied on the way, so the records can only be made after the walk. Position is expressed by the
 * id of the previous sibling, not by a number.
 */
import type { qzCell } from '../../core/model/qzCell';
import { qzGeometry } from '../../core/model/qzGeometry';
import { qzUtils } from '../../core/util/qzUtils';
import { debug } from '../debug';
import { writeGeometry } from './geometryText';
import {
  type CellChange,
  type CellPatch,
  type CellRecord,
  cellProperties,
  DIFF_INSERT,
  DIFF_REMOVE,
  DIFF_UPDATE,
  type IdMap,
  idMap,
  isEmpty,
} from './patchFormat';

/** Finds out how two trees of cells differ. */

export interface CellPlace {
  cell: qzCell;
  /**
   * Not set for a first child or for the cell where the search starts.
   */
  prev?: qzCell;
}

type Fields = Record<string, unknown>;

/**
 * Asks for the node type rather than the class, so elements of other windows pass too.
 */
const isElement = (value: unknown): value is Element => (value as Node | null)?.nodeType === Node.ELEMENT_NODE;
const flag = (value: boolean): 0 | 1 => (value ? 1 : 0);
/**
 * No cell and a cell without an id both give an empty text, so the two compare as equal.
 */
export const idOf = (thing: { getId(): string | null } | null | undefined): string => thing?.getId() ?? '';

/** Texts as texts, a number equal to its text, missing equal to null; objects by identity. */
const isSame = (a: unknown, b: unknown): boolean =>
  // biome-ignore lint/suspicious/noDoubleEquals: values read from documents differ in type only.
  a == b;

/** Fields that other layers and plug-ins put on cells. */
const furtherFields = (cell: qzCell): string[] =>
  Object.keys(cell).filter(name => !(name in cellProperties) && typeof (cell as any)[name] !== 'function');

/** Cheap test before geometries are written out: most cells of a diff have not moved. */
function isSameBox(a: qzGeometry | null, b: qzGeometry | null): boolean {
  // False only means that the boxes aren't known to be equal. Two with the same points also end
  // here as false, and the full comparison has to decide.
  if (!a || !b) return a === b;
  const isPlain = (box: qzGeometry): boolean =>
    !box.points && !box.sourcePoint && !box.targetPoint && !box.offset && !box.alternateBounds;
  const { x, y, width, height, relative } = a;
  return (
    isPlain(a) &&
    isPlain(b) &&
    x === b.x &&
    y === b.y &&
    width === b.width &&
    height === b.height &&
    relative === b.relative
  );
}

export function diffCells(oldRoot: qzCell, newRoot: qzCell): CellPatch {
  const lookup = findCells(newRoot);
  const result: CellPatch = {};
  // Under another root nothing is compared: the patch then lists all cells of the new tree as
  // inserted and none as removed.
  if (oldRoot.getId() === newRoot.getId()) {
    const removed: string[] = [];
    const updated = compareTrees(oldRoot, undefined, lookup, undefined, removed);
    if (!isEmpty(updated)) result[DIFF_UPDATE] = updated;
    if (removed.length) result[DIFF_REMOVE] = removed;
  } else {
    debug('diffCells: the root was replaced', oldRoot, newRoot);
  }
  // Ids that look like whole numbers come first, in ascending order, so the list needn't follow
  // the tree. Each record therefore names its parent and previous sibling.
  const inserted = Object.values(lookup).map(({ cell, prev }) => createCellRecord(cell, prev));
  if (inserted.length) result[DIFF_INSERT] = inserted;
  return result;
}

/** All cells below a cell by id, with the sibling behind each. */
export function findCells(cell: qzCell, prev?: qzCell, lookup?: IdMap<CellPlace> | null): IdMap<CellPlace> {
  const found = lookup ?? idMap();
  const id = cell.getId();
  // The children of a cell without an id are still searched. If an id occurs twice, the later cell
  // wins.
  if (id === null) debug('findCells: a cell has no id', cell);
  else found[id] = { cell, prev };
  cell.children?.forEach((child, index, siblings) => {
    findCells(child, siblings[index - 1], found);
  });
  return found;
}

/** Takes the cells that both trees hold out of the lookup; what stays in it is new. */
export function compareTrees(
  cell: qzCell,
  prev: qzCell | undefined,
  lookup: IdMap<CellPlace>,
  updated?: IdMap<CellChange> | null,
  removed: string[] = [],
): IdMap<CellChange> {
  updated ??= idMap();
  const id = cell.getId();
  const place = id === null ? undefined : lookup[id];
  if (id === null) {
    debug('compareTrees: a cell has no id', cell);
  } else if (place) {
    // Must happen for each match, or the cell would also be listed as inserted.
    delete lookup[id];
    const change = diffCell(cell, place.cell);
    // A new parent always needs a place, even if the cell is the first child in both trees and the
    // ids are equal.
    if ('parent' in change || idOf(place.prev) !== idOf(prev)) change.previous = idOf(place.prev);
    if (!isEmpty(change)) updated[id] = change;
  } else {
    removed.push(id);
  }
  // Goes on below removed cells as well, since their children may live on under another parent.
  cell.children?.forEach((child, index, siblings) => {
    compareTrees(child, siblings[index - 1], lookup, updated, removed);
  });
  return updated;
}

export function diffCell(oldCell: qzCell, newCell: qzCell): CellChange {
  const change: CellChange = {};
  for (const name of ['vertex', 'edge', 'connectable'] as const) {
    if (oldCell[name] !== newCell[name]) change[name] = flag(newCell[name]);
  }
  for (const name of ['parent', 'source', 'target'] as const) {
    // An edge that has lost its source gets an empty text here, so the loss is part of the change.
    if (idOf(oldCell[name]) !== idOf(newCell[name])) change[name] = idOf(newCell[name]);
  }
  compareValues(oldCell.value, newCell.value, change);
  if (!isSame(oldCell.style, newCell.style)) change.style = newCell.style ?? null;
  for (const name of ['visible', 'collapsed'] as const) {
    if (oldCell[name] !== newCell[name]) change[name] = flag(newCell[name]);
  }
  const { geometry } = newCell;
  // The cheap test comes first, and geometries are turned into JSON only if it fails.
  if (
    geometry &&
    !isSameBox(oldCell.geometry, geometry) &&
    !isEqualObject(oldCell.geometry, geometry, new qzGeometry())
  ) {
    change.geometry = writeGeometry(geometry);
  }
  // Names from both cells, so that a field which the new one lacks is noticed. It is written as
  // null, because JSON would drop undefined.
  for (const name of new Set([...furtherFields(oldCell), ...furtherFields(newCell)])) {
    const value = (newCell as unknown as Fields)[name];
    if (!isSame((oldCell as unknown as Fields)[name], value)) change[name] = value ?? null;
  }
  return change;
}

function compareValues(oldValue: unknown, newValue: unknown, change: CellChange): void {
  const isChanged =
    isElement(oldValue) && isElement(newValue) ? !oldValue.isEqualNode(newValue) : !isSame(oldValue, newValue);
  if (!isChanged) return;
  // The separate name tells a reader that the text is XML to be parsed and not a plain label.
  if (isElement(newValue)) change.xmlValue = qzUtils.getXml(newValue);
  else change.value = newValue ?? null;
}

/** Compares by content; members that hold the value of `defaultObject` count as not set. */
export function isEqualObject(a: object | null, b: object | null, defaultObject?: object | null): boolean {
  if (a == null || b == null) return (a ?? null) === (b ?? null);
  // Runs for nested members too, by name alone: with a default x of 0, an `x: 0` inside a point is
  // dropped as well. The empty key is the object itself. True becomes 1, so both spellings of a
  // flag agree. Members in another order still count as a difference.
  const replacer = (key: string, value: unknown): unknown => {
    if (key !== '' && defaultObject && isSame((defaultObject as Fields)[key], value)) return undefined;
    return value === true ? 1 : value;
  };
  return JSON.stringify(a, replacer) === JSON.stringify(b, replacer);
}

export function createCellRecord(cell: qzCell, prev?: qzCell): CellRecord {
  // The caller must pass a cell with an id; diffCells does, as findCells skips the others.
  const record: CellRecord = { id: cell.getId()! };
  if (cell.vertex) record.vertex = 1;
  if (cell.edge) record.edge = 1;
  if (!cell.connectable) record.connectable = 0;
  if (cell.parent) record.parent = idOf(cell.parent);
  // A first child gets no entry here, whereas a change states an empty text.
  if (prev) record.previous = idOf(prev);
  if (cell.source) record.source = idOf(cell.source);
  if (cell.target) record.target = idOf(cell.target);
  // An empty style is written too: without it, the pages of two windows would never be found equal.
  if (cell.style != null) record.style = cell.style;
  if (cell.geometry) record.geometry = writeGeometry(cell.geometry);
  if (cell.collapsed) record.collapsed = 1;
  if (!cell.visible) record.visible = 0;
  if (isElement(cell.value)) record.xmlValue = qzUtils.getXml(cell.value);
  else if (cell.value != null) record.value = cell.value;
  // Objects are handed over by reference, so the record shares them with the cell.
  for (const name of furtherFields(cell)) record[name] = (cell as unknown as Fields)[name];
  return record;
}
