import { qzChildChange, qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import { qzPoint } from '../../../core/util/qzPoint';
import type { Change, qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { qzUndoManager } from '../../../core/util/qzUndoManager';

/** What undo makes of a group in which others have moved something. */

export const isPlaced = ({ vertex, geometry }: qzCell): boolean => vertex && !!geometry && !geometry.relative;

/** The place in the group that others have moved a shape from, and how far. */
interface RivalMove {
  from: qzGeometry;
  by: qzPoint;
}

export interface Place {
  /** On the page; null for what this user has removed. */
  point: qzPoint | null;
  /** How far the others have moved it there. */
  theirs: qzPoint;
  /** What both have moved is where this user wants it, until he takes that back. */
  rivalMove?: RivalMove;
  /** Others have added it. */
  isNew?: boolean;
}

/** A group before a merge. */
export interface FormerGroup {
  group: qzCell;
  origin: qzPoint;
  places: Map<string, Place>;
}

/** The shapes that are in a group, or come back there by undo. */
function findMembers(group: qzCell, changes: Change[]): Set<qzCell> {
  const removed = changes.flatMap(change =>
    change instanceof qzChildChange && !change.child.parent && [change.parent, change.previous].includes(group)
      ? [change.child]
      : [],
  );
  return new Set([...(group.children ?? []), ...removed].filter(isPlaced));
}

/** Who takes back his move of what others have moved, too, finds it where these have put it. */
function leadToRivalMove(cell: qzCell, { from, by }: RivalMove, changes: Change[]): void {
  const first = changes.find(
    change =>
      change instanceof qzGeometryChange &&
      change.cell === cell &&
      change.previous?.x === from.x &&
      change.previous.y === from.y,
  ) as qzGeometryChange | undefined;
  if (!first) return;
  first.previous = first.previous!.clone();
  first.previous.translate(by.x, by.y);
}

/**
 * Has undo leave shapes where others have moved them. The steps tell places from where the group began before the merge, so
 * they also follow its new beginning.
 */
export function moveInHistory(undoManager: qzUndoManager, { group, origin, places }: FormerGroup): void {
  const changes = undoManager.history.flatMap(edit => edit.changes);
  const { x, y } = group.geometry!;
  const shift = new qzPoint(x - origin.x, y - origin.y);
  const moves = new Map([[group, shift]]);
  for (const cell of findMembers(group, changes)) {
    const { theirs, rivalMove } = places.get(cell.id!) ?? { theirs: new qzPoint() };
    if (rivalMove) leadToRivalMove(cell, rivalMove, changes);
    const move = new qzPoint(theirs.x - shift.x, theirs.y - shift.y);
    moves.set(cell, move);
    if (cell.parent) continue;
    cell.geometry = cell.geometry!.clone();
    cell.geometry.translate(move.x, move.y);
  }
  for (const change of changes) {
    const move = change instanceof qzGeometryChange && moves.get(change.cell);
    if (!move) continue;
    for (const state of ['geometry', 'previous'] as const) {
      change[state] = change[state]?.clone() ?? null;
      change[state]?.translate(move.x, move.y);
    }
  }
  for (const cell of group.children ?? []) if (places.get(cell.id!)?.isNew) keepPlaceInHistory(cell, undoManager);
}

/** A step that moves the beginning of a group, but not what is in it, leaves a shape there that others have added. */
function keepPlaceInHistory(cell: qzCell, { history, indexOfNextAdd }: qzUndoManager): void {
  const group = cell.parent!;
  const follow = (edits: qzUndoableEdit[], isUndo: boolean): void => {
    let current = cell.geometry!;
    for (const { changes } of edits) {
      const moves = changes.filter(change => change instanceof qzGeometryChange);
      const ofGroup = moves.filter(change => change.cell === group);
      if (!ofGroup.length || !moves.some(change => change.cell.parent === group)) continue;
      const [first, last] = isUndo ? [ofGroup.at(-1)!, ofGroup[0]] : [ofGroup[0], ofGroup.at(-1)!];
      const [from, to] = [first.geometry!, last.previous!];
      const next = current.clone();
      next.translate(from.x - to.x, from.y - to.y);
      changes.push(Object.assign(new qzGeometryChange(first.model, cell, next), { geometry: current }));
      current = next;
    }
  };
  follow(history.slice(0, indexOfNextAdd).toReversed(), true);
  follow(history.slice(indexOfNextAdd), false);
}
