import { qzChildChange, qzGeometryChange } from '../model/changes';
import type { qzCell } from '../model/qzCell';
import type { qzGeometry } from '../model/qzGeometry';
import { qzPoint } from '../util/qzPoint';
import type { qzUndoableEdit } from '../util/qzUndoableEdit';
import type { qzGraph } from '../view/qzGraph';
import { originOfChildren } from '../view/qzGraph/canvasPlace';

/** What was dropped in the running transaction: cells that were dragged together stay together. */
const drops = new WeakMap<qzUndoableEdit, Set<qzCell>>();

/** Turns a place in the container of the graph into one among the children of a cell. */
export const toChildSpace = (graph: qzGraph, parent: qzCell, x: number, y: number): qzPoint => {
  const { scale, translate } = graph.getView();
  const origin = originOfChildren(graph, parent);
  return new qzPoint(x / scale - translate.x - origin.x, y / scale - translate.y - origin.y);
};

/** True for a cell that had another parent before the running transaction, or none. */
export const hasComeIn = (graph: qzGraph, cell: qzCell): boolean => {
  const model = graph.getModel();
  const first = model.openEdit.changes.find(change => change instanceof qzChildChange && change.child === cell);
  return first instanceof qzChildChange && first.previous !== model.getParent(cell);
};

/** What a cell had as geometry before the running transaction; null when that hasn't changed it. */
export const findFormerGeometry = (graph: qzGraph, cell: qzCell): qzGeometry | null => {
  const { changes } = graph.getModel().openEdit;
  const first = changes.find(change => change instanceof qzGeometryChange && change.cell === cell);
  return first instanceof qzGeometryChange ? first.previous : null;
};

/** Containers in which everything that was dropped has found its place at once. */
const settled = new WeakMap<qzUndoableEdit, Set<qzCell>>();

/** Whether this was asked for the container before in the running transaction: layouts are told of each dropped cell. */
export const isSettled = (graph: qzGraph, container: qzCell): boolean => {
  const { openEdit } = graph.getModel();
  const containers = settled.get(openEdit) ?? new Set();
  const result = containers.has(container);
  settled.set(openEdit, containers.add(container));
  return result;
};

/**
 * Moves a dropped cell to its new place among its siblings: in front of the first one that the pointer has not passed.
 * `siblings` are given in their order, with the cell itself. Cells that were dragged together keep the order in which
 * they lie along `axis`.
 */
export const moveInOrder = (
  graph: qzGraph,
  cell: qzCell,
  siblings: qzCell[],
  axis: 'x' | 'y',
  isPassed: (sibling: qzCell) => boolean,
): void => {
  const model = graph.getModel();
  const parent = model.getParent(cell);
  const others = siblings.filter(sibling => sibling !== cell);
  if (!parent || others.length === 0 || others.length === siblings.length) return;

  const dropped = drops.get(model.openEdit) ?? new Set();
  drops.set(model.openEdit, dropped.add(cell));
  const place = (sibling: qzCell): number => model.getGeometry(sibling)?.[axis] ?? 0;
  const companions = others.filter(other => dropped.has(other));
  let next = others.findIndex(other => !isPassed(other));
  if (companions.length > 0) {
    const follower = companions.find(other => place(other) > place(cell));
    next = follower ? others.indexOf(follower) : others.indexOf(companions[companions.length - 1]) + 1;
  }

  const from = parent.getIndex(cell);
  const at = next >= 0 && next < others.length ? parent.getIndex(others[next]) : parent.getIndex(others.at(-1)!) + 1;
  const index = from < at ? at - 1 : at;
  if (index !== from) model.add(parent, cell, index);
};
