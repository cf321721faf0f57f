import { qzChildChange, qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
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

/**
 * Undoing or redoing a group leaves its shapes where they are on the page, also where others have moved them since. To be
 * called before others' changes come; the result afterwards.
 */
export function followGroups({ history, indexOfNextAdd }: qzUndoManager): () => void {
  const find = (edits: qzUndoableEdit[]): Regrouping[] => {
    const known = new Set<qzCell>();
    return edits.flatMap(({ changes }) => findRegroupings(changes, known));
  };
  const found = [...find(history.slice(0, indexOfNextAdd).toReversed()), ...find(history.slice(indexOfNextAdd))];
  return () => {
    for (const { move, place } of found) {
      const { parent, previous } = move;
      const { cell } = place;
      if (cell.parent === parent && cell.geometry) place.previous = moveBetween(cell.geometry, parent, previous);
    }
  };
}
