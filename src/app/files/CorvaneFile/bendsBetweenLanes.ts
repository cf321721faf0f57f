import { createDistance, getPlace, moveBends } from '../../../core/layout/carryBends';
import { getRotation } from '../../../core/layout/turnedContent';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { CellPlace } from '../../../editor/diff/diffCells';
import { readGeometry, writeGeometry } from '../../../editor/diff/geometryText';
import {
  type CellChange,
  type CellPatch,
  DIFF_INSERT,
  DIFF_UPDATE,
  type IdMap,
} from '../../../editor/diff/patchFormat';
import type { Graph } from '../../../editor/graph';

/**
 * Others have bent lines between lanes where these stand for them, while this user has moved the lanes: the bends have to go
 * along.
 */

/** A lane, and where others have it. */
interface Lane {
  cell: qzCell;
  place: qzGeometry;
}

/** The lanes of the pools in which this user has moved some, by the ids of the pools. */
export function findMovedLanes(
  graph: Graph,
  own: IdMap<CellChange>,
  { former, present, theirs }: { former: IdMap<CellPlace>; present: IdMap<CellPlace>; theirs: IdMap<CellChange> },
): Map<string, Lane[]> {
  const moved = Object.keys(own).filter(id => own[id].geometry != null && present[id]?.cell.vertex);
  const pools = new Set(moved.map(id => present[id].cell.parent!));
  const found = new Map<string, Lane[]>();
  for (const pool of pools) {
    if (!pool.vertex || !graph.asContainer(pool).isDivided || getRotation(graph, pool) !== 0) continue;
    const lanes = pool.children!.flatMap((cell): Lane[] => {
      const [before, change] = [former[cell.getId()!]?.cell, theirs[cell.getId()!]];
      if (!cell.vertex || !before?.geometry || before.parent!.getId() !== pool.getId()) return [];
      return [{ cell, place: change?.geometry != null ? readGeometry(change.geometry) : before.geometry }];
    });
    found.set(pool.getId()!, lanes);
  }
  return found;
}

/** To be called once the patch has the places that the lanes get. */
export function carryTheirBends(patch: CellPatch, present: IdMap<CellPlace>, pools: Map<string, Lane[]>): void {
  const theirs = patch[DIFF_UPDATE] ?? {};
  const records = [
    ...Object.entries(theirs),
    ...(patch[DIFF_INSERT] ?? []).map(record => [record.id, record] as const),
  ];
  const getNextPlace = ({ geometry, id }: qzCell): qzGeometry =>
    theirs[id!]?.geometry != null ? readGeometry(theirs[id!].geometry) : geometry!;
  for (const [pool, lanes] of pools) {
    const moves = lanes.map(({ cell, place }) => ({ place, next: getNextPlace(cell) }));
    for (const axis of ['x', 'y'] as const) {
      const getDistance = createDistance(
        moves.map(({ place, next }) => ({ ...getPlace(place, axis), distance: next[axis] - place[axis] })),
      );
      if (!getDistance) continue;
      for (const [id, record] of records) {
        const cell = present[id]?.cell;
        const container = record.parent ?? cell?.parent?.getId();
        if (!(cell ?? record).edge || record.geometry == null || container !== pool) continue;
        const carried = moveBends(readGeometry(record.geometry), point =>
          Object.assign(point.clone(), { [axis]: point[axis] + getDistance(point[axis]) }),
        );
        if (carried) record.geometry = writeGeometry(carried);
      }
    }
  }
}
