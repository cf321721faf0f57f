import { createDistance, getPlace, moveBends } from '../../../core/layout/carryBends';
import { getRotation } from '../../../core/layout/turnedContent';
import { qzGeometryChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGeometry } from '../../../core/model/qzGeometry';
import type { Change } from '../../../core/util/qzUndoableEdit';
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
import type { Editor } from '../../../editor/ui/Editor';

/**
 * Others have bent lines between lanes where these stand for them, while this user has moved the lanes: the bends have to go
 * along.
 */

/** A lane, and where others have it. */
interface Lane {
  cell: qzCell;
  place: qzGeometry;
}

/** Lines that have gone along with lanes, by their ids: as others have drawn them. */
export interface CarriedLines {
  lanes: Lane[];
  lines: Map<string, qzGeometry>;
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
export function carryTheirBends(
  patch: CellPatch,
  present: IdMap<CellPlace>,
  pools: Map<string, Lane[]>,
): CarriedLines[] {
  const theirs = patch[DIFF_UPDATE] ?? {};
  const records = [
    ...Object.entries(theirs),
    ...(patch[DIFF_INSERT] ?? []).map(record => [record.id, record] as const),
  ];
  const getNextPlace = ({ geometry, id }: qzCell): qzGeometry =>
    theirs[id!]?.geometry != null ? readGeometry(theirs[id!].geometry) : geometry!;
  return Array.from(pools, ([pool, lanes]) => {
    const moves = lanes.map(({ cell, place }) => ({ place, next: getNextPlace(cell) }));
    const lines = new Map<string, qzGeometry>();
    for (const axis of ['x', 'y'] as const) {
      const getDistance = createDistance(
        moves.map(({ place, next }) => ({ ...getPlace(place, axis), distance: next[axis] - place[axis] })),
      );
      if (!getDistance) continue;
      for (const [id, record] of records) {
        const cell = present[id]?.cell;
        const container = record.parent ?? cell?.parent?.getId();
        if (!(cell ?? record).edge || record.geometry == null || container !== pool) continue;
        const geometry = readGeometry(record.geometry);
        const carried = moveBends(geometry, axis, getDistance);
        if (!carried) continue;
        record.geometry = writeGeometry(carried);
        if (!lines.has(id)) lines.set(id, geometry);
      }
    }
    return { lanes, lines };
  });
}

/** Where undo puts the lanes back, it takes the lines along. */
export function bringIntoMoves(
  { graph, undoManager }: Editor,
  { lanes, lines }: CarriedLines,
  cells: IdMap<CellPlace>,
): void {
  const { history, indexOfNextAdd } = undoManager;
  const moved = new Set(lanes.map(({ cell }) => cell));
  const isMove = (change: Change): boolean => change instanceof qzGeometryChange && moved.has(change.cell);
  const latestFirst = [...history.slice(0, indexOfNextAdd).reverse(), ...history.slice(indexOfNextAdd)];
  const edit = latestFirst.find(({ changes }) => changes.some(isMove));
  for (const [id, drawn] of lines) {
    const line = cells[id]?.cell;
    if (line) edit?.add(Object.assign(new qzGeometryChange(graph.model, line, drawn), { geometry: line.geometry }));
  }
}
