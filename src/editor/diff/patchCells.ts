import { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { qzUtils } from '../../core/util/qzUtils';
import { debug } from '../debug';
import { arrangeChildren } from './arrangeChildren';
import { readGeometry } from './geometryText';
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
  take,
} from './patchFormat';
import { leaveLooseEnds } from './strandedCells';

/** The cells that a patch puts below one parent, by the id of the sibling behind them. */
export interface ParentPlaces {
  inserted: IdMap<CellRecord>;
  moved: IdMap<string>;
}

/** Stands for "no parent", and for the place before the first child. */
const NONE = '';

const parseElement = (xml: unknown): Element => qzUtils.parseXml(String(xml)).documentElement;
const isOn = (value: unknown): boolean => Number(value) === 1;

/** Fields of plug-ins; a name that is an operation of cells stays what it is. */
function copyFurtherFields(from: CellChange, to: qzCell): void {
  for (const [name, value] of Object.entries(from)) {
    if (name in cellProperties || typeof (to as any)[name] === 'function') continue;
    (to as any)[name] = value;
  }
}

/** Whether a cell was given a text. */
export const hasText = (change?: CellChange): boolean =>
  change?.xmlValue != null || (change?.value != null && change.value !== '');

/** The value that a change gives a cell; undefined where it leaves the old one. */
export const getValue = (change: CellChange): unknown =>
  'value' in change ? change.value : change.xmlValue != null ? parseElement(change.xmlValue) : undefined;

/** Applies the differences between two trees of cells to a model. `own` has the user's own changes of its cells. */
export function patchModel(
  model: qzGraphModel,
  diff: CellPatch,
  own: IdMap<CellChange> = {},
  updateEdgeParents = false,
): void {
  const lookup = findPlaces(model, diff);
  // What the user has just written would be gone for good.
  const removed = diff[DIFF_REMOVE]?.filter(id => !hasText(own[id])) ?? [];
  const leaving = new Set(removed.filter(id => !lookup[id] && !model.getCell(id)?.children?.length));
  const edges = new Set<qzCell>();
  model.beginUpdate();
  model.openEdit.isComplete = true;
  try {
    // While cells are on their way, the common ancestor of an edge's ends means nothing.
    model.updateEdgeParent = edge => {
      if (updateEdgeParents) edges.add(edge);
    };
    try {
      replaceRoot(model, lookup);
      placeChildren(model, model.root, lookup, diff, leaving);
      adoptOrphans(model, diff[DIFF_INSERT] ?? []);
      removeCells(model, removed, diff[DIFF_UPDATE]);
      const left = new Set(diff[DIFF_REMOVE]?.filter(id => model.getCell(id)));
      for (const [id, change] of Object.entries(diff[DIFF_UPDATE] ?? {})) {
        const cell = model.getCell(id);
        patchCell(model, cell, cell && left.size ? keepEnds(cell, change, left) : change, own[id]);
      }
      connectInsertedCells(model, diff[DIFF_INSERT] ?? []);
      addMissingLayer(model);
    } finally {
      delete (model as Partial<qzGraphModel>).updateEdgeParent;
    }
    for (const edge of edges) if (model.contains(edge)) model.updateEdgeParent(edge, model.root);
  } finally {
    model.endUpdate();
  }
}

/** Each side may have removed the layers that the other one left. What is drawn without any doesn't belong to the page. */
function addMissingLayer(model: qzGraphModel): void {
  if (model.getChildCount(model.root)) return;
  const layer = new qzCell();
  layer.setId('1');
  model.add(model.root, layer);
}

/** Replaces the root when the patch brings another one. */
function replaceRoot(model: qzGraphModel, lookup: IdMap<ParentPlaces>): void {
  const places = lookup[NONE];
  const record = places?.inserted[NONE];
  const root = record ? createCell(record) : model.getCell(places?.moved[NONE]);
  if (!root) return;
  debug('patchModel: the root is replaced', root);
  model.setRoot(root);
}

/** Inserted cells whose parent is gone here go to the first layer: somebody has drawn them. */
function adoptOrphans(model: qzGraphModel, records: CellRecord[]): void {
  const missing = new Map(records.filter(({ id }) => !model.getCell(id)).map(record => [record.id, record]));
  const adopt = (record: CellRecord): void => {
    missing.delete(record.id);
    const parentRecord = missing.get(record.parent ?? NONE);
    if (parentRecord) adopt(parentRecord);
    const parent = model.getCell(record.parent) ?? model.root.getChildAt(0);
    model.add(parent, createCell(record));
  };
  for (const record of [...missing.values()]) if (missing.has(record.id)) adopt(record);
}

/**
 * Removes cells. One that now holds cells which the patch does not remove stays: somebody has drawn in it since.
 */
export function removeCells(model: qzGraphModel, ids: string[], changes: IdMap<CellChange> = {}): void {
  const removed = new Set(ids);
  const isAllRemoved = (cell: qzCell): boolean =>
    removed.has(cell.getId()!) && (cell.children ?? []).every(isAllRemoved);
  for (const id of ids) {
    const cell = model.getCell(id);
    if (!cell || !isAllRemoved(cell)) continue;
    leaveLooseEnds(model, cell, changes, isAllRemoved);
    model.remove(cell);
  }
}

/** Edges that others have left without an end, since they removed the shape there, keep it where it is `left`. */
function keepEnds(edge: qzCell, change: CellChange, left: Set<string>): CellChange {
  const kept = { ...change };
  for (const name of ['source', 'target'] as const) {
    if (kept[name] === '' && left.has(edge[name]?.getId() ?? '')) delete kept[name];
  }
  return kept;
}

function connectInsertedCells(model: qzGraphModel, records: CellRecord[]): void {
  for (const record of records) {
    const cell = model.getCell(record.id);
    if (!cell) continue;
    for (const isSource of [true, false]) {
      const terminal = model.getCell(isSource ? record.source : record.target);
      if (model.getTerminal(cell, isSource) !== terminal) model.setTerminal(cell, terminal, isSource);
    }
  }
}

export function findPlaces(model: qzGraphModel, diff: CellPatch): IdMap<ParentPlaces> {
  const lookup = idMap<ParentPlaces>();
  const placesOf = (parentId: string): ParentPlaces => {
    lookup[parentId] ??= { inserted: idMap(), moved: idMap() };
    return lookup[parentId];
  };
  for (const record of diff[DIFF_INSERT] ?? []) {
    placesOf(record.parent ?? NONE).inserted[record.previous ?? NONE] = record;
  }
  for (const [id, change] of Object.entries(diff[DIFF_UPDATE] ?? {})) {
    if (change.previous === undefined) continue;
    const parentId = change.parent ?? model.getCell(id)?.parent?.getId();
    if (parentId != null) placesOf(parentId).moved[change.previous] = id;
  }
  return lookup;
}

/** Places the children of a cell, then those of each placed child. Cells that will be removed in any case stay where they are. */
export function placeChildren(
  model: qzGraphModel,
  cell: qzCell,
  lookup: IdMap<ParentPlaces>,
  diff: CellPatch,
  leaving?: ReadonlySet<string>,
): void {
  if (!cell.children && !lookup[cell.getId() ?? NONE]) return;
  const order = getPatchedChildren(model, cell, lookup, diff).filter(child => !leaving?.has(child.getId()!));
  arrangeChildren(model, cell, order);
  for (const child of order) {
    if (child.parent === cell) placeChildren(model, child, lookup, diff, leaving);
  }
}

/** The children of a cell in the order that the patch and their present order give. */
function getPatchedChildren(model: qzGraphModel, cell: qzCell, lookup: IdMap<ParentPlaces>, diff: CellPatch): qzCell[] {
  const { inserted, moved } = lookup[cell.getId() ?? NONE] ?? { inserted: idMap(), moved: idMap() };
  let key = NONE;
  for (const child of cell.children ?? []) {
    const id = child.getId()!;
    const change = diff[DIFF_UPDATE]?.[id];
    if (!(key in moved) && change?.previous === undefined && change?.parent === undefined) moved[key] = id;
    key = id;
  }

  const order: qzCell[] = [];
  const placed = new Set<string>();
  const queue: { id: string; cell: qzCell | null }[] = [{ id: NONE, cell: null }];
  const queueMove = (id: string): void => {
    const target = model.getCell(id);
    queue.push({ id: target ? id : NONE, cell: target });
  };
  const queueInsert = (record: CellRecord): void => {
    // An id that the model already has belongs to another cell: the insert is ignored, what follows it is not.
    queue.push({ id: record.id, cell: model.getCell(record.id) ? null : createCell(record) });
  };
  for (let next = queue.shift(); next; next = queue.shift()) {
    if (next.cell && !placed.has(next.id)) {
      placed.add(next.id);
      order.push(next.cell);
    }
    const move = take(moved, next.id);
    if (move !== undefined) queueMove(move);
    const insert = take(inserted, next.id);
    if (insert) queueInsert(insert);
    if (queue.length) continue;
    // What is left lost its predecessor and follows the placed cells.
    for (const from of Object.keys(moved)) queueMove(take(moved, from)!);
    for (const from of Object.keys(inserted)) queueInsert(take(inserted, from)!);
  }
  return order;
}

/** `resolve` holds the user's own changes to the cell: their label and style win. */
export function patchCell(
  model: qzGraphModel,
  cell: qzCell | null,
  change: CellChange | null,
  resolve?: CellChange,
): void {
  if (!cell || !change) {
    debug('patchCell: a cell is missing', change);
    return;
  }
  const value = hasText(resolve) ? undefined : getValue(change);
  if (value !== undefined) model.setValue(cell, value);
  if (resolve?.style == null && change.style != null) model.setStyle(cell, String(change.style));
  if (change.visible != null) model.setVisible(cell, isOn(change.visible));
  if (change.collapsed != null) model.setCollapsed(cell, isOn(change.collapsed));
  for (const name of ['vertex', 'edge', 'connectable'] as const) {
    if (change[name] != null) cell[name] = isOn(change[name]);
  }
  if (change.geometry != null) model.setGeometry(cell, readGeometry(change.geometry));
  if (change.source != null) model.setTerminal(cell, model.getCell(change.source), true);
  if (change.target != null) model.setTerminal(cell, model.getCell(change.target), false);
  copyFurtherFields(change, cell);
}

export function createCell(record: CellRecord): qzCell {
  const geometry = record.geometry ? readGeometry(record.geometry) : null;
  const value = record.xmlValue ? parseElement(record.xmlValue) : record.value;
  const cell = new qzCell(value, geometry, record.style as string | undefined);
  cell.connectable = record.connectable == null || isOn(record.connectable);
  cell.collapsed = isOn(record.collapsed);
  cell.visible = record.visible == null || isOn(record.visible);
  cell.vertex = isOn(record.vertex);
  cell.edge = isOn(record.edge);
  cell.id = record.id;
  copyFurtherFields(record, cell);
  return cell;
}
