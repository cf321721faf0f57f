import { qzChildChange, qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { Change, qzUndoableEdit } from '../../../core/util/qzUndoableEdit';
import type { qzUndoManager } from '../../../core/util/qzUndoManager';
import { moveBetween } from './moveBetween';

/** A cell that was put into a group, or taken out of one, and kept its place on the page. */
interface Regrouping {
  move: qzChildChange;
  place: qzGeometryChange;
}

function findRegroupings(changes: Change[], known: Set<qzCell>): Regrouping[] {
  const moves = new Map<qzCell, qzChildChange>();
  const places = new Map<qzCell, qzGeometryChange | null>();
  for (const change of changes) {
    if (change instanceof qzChildChange && change.parent && change.previous) moves.set(change.child, change);
    // Several places in one edit come from layouts
    else if (change instanceof qzGeometryChange) places.set(change.cell, places.has(change.cell) ? null : change);
  }
  const found: Regrouping[] = [];
  for (const [cell, place] of places) {
    const move = moves.get(cell);
    if (!known.has(cell) && move && place?.geometry && place.previous) {
      const { parent, previous } = move;
      if (moveBetween(place.geometry, parent, previous).equals(place.previous)) found.push({ move, place });
    }
    known.add(cell);
  }
  return found;
}

/** A group with a shape that undo would bring back there. */
interface Home {
  around: qzCell;
  children: qzCell[];
  /** The shapes that the user has removed from it, with their places outside it. */
  removed: { change: qzChildChange; place: qzGeometry | null }[];
}

/**
 * Undoing the removal of a shape brings it back beside the others of its group also where somebody else has ungrouped these.
 * To be called before others' changes come; the result afterwards.
 */
function followUngrouped(history: qzUndoableEdit[]): () => void {
  const homes = new Map<qzCell, Home>();
  for (const change of history.flatMap(({ changes }) => changes)) {
    if (!(change instanceof qzChildChange) || change.parent || change.child.parent) continue;
    const { child, previous: group } = change;
    if (!group?.vertex || !group.parent) continue;
    const home = homes.get(group) ?? { around: group.parent, children: [...(group.children ?? [])], removed: [] };
    home.removed.push({ change, place: child.geometry && moveBetween(child.geometry, group, group.parent) });
    homes.set(group, home);
  }
  return () => {
    for (const [group, { around, children, removed }] of homes) {
      if (group.parent || !children.some(({ parent }) => parent === around)) continue;
      for (const { change, place } of removed) {
        change.previous = around;
        change.child.geometry = place;
      }
    }
  };
}

/**
 * Undoing or redoing a group leaves its shapes where they are on the page, also where others have moved them since. To be
 * called before others' changes come; the result afterwards.
 */
export function followGroups({ history, indexOfNextAdd }: qzUndoManager): () => void {
  const settleUngrouped = followUngrouped(history);
  const find = (edits: qzUndoableEdit[]): Regrouping[] => {
    const known = new Set<qzCell>();
    return edits.flatMap(({ changes }) => findRegroupings(changes, known));
  };
  const found = [...find(history.slice(0, indexOfNextAdd).toReversed()), ...find(history.slice(indexOfNextAdd))];
  return () => {
    settleUngrouped();
    for (const { move, place } of found) {
      const { parent, previous } = move;
      const { cell } = place;
      if (cell.parent === parent && cell.geometry) place.previous = moveBetween(cell.geometry, parent, previous);
    }
  };
}
