import type { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import { getCentre, getInnerOrigin } from '../../core/model/qzGraphModel/edgeParents';
import { qzUtils } from '../../core/util/qzUtils';
import type { EditorUi } from '../ui/EditorUi/EditorUi';
import type { CellChange, CellRecord, IdMap } from './patchFormat';

/** Cells whose parents or ends are removed by somebody else: they stay where they are on the page. */

/**
 * Leaves loose ends where a cell is about to go. `changes` tell which edges have got other ends, `goesToo` which go as
 * well.
 */
export function leaveLooseEnds(
  model: qzGraphModel,
  removed: qzCell,
  changes: IdMap<CellChange>,
  goesToo: (edge: qzCell) => boolean,
): void {
  for (const cell of model.getDescendants(removed)) {
    for (const edge of cell.edges ?? []) {
      const change = changes[edge.getId()!];
      if (!edge.geometry || goesToo(edge) || model.isAncestor(removed, edge)) continue;
      for (const isSource of [true, false]) {
        if (model.getTerminal(edge, isSource) !== cell || change?.[isSource ? 'source' : 'target'] !== undefined)
          continue;
        const geometry = edge.geometry.clone();
        geometry.setTerminalPoint(getCentre(cell, edge.parent), isSource);
        model.setGeometry(edge, geometry);
      }
    }
  }
}

/** The record of a cell for a page on which some of the cells around it are gone. */
export function createSettledRecord(
  ui: EditorUi,
  cell: qzCell,
  prev: qzCell | undefined,
  gone: Set<string>,
): CellRecord {
  const record = ui.getJsonForCell(cell, prev);
  const isGone = (other: qzCell | null): boolean => !!other && gone.has(other.getId()!);
  // A step in a lane that is gone would become a lane of the pool.
  const isForPieces = (other: qzCell): boolean =>
    cell.vertex && other.vertex && ui.editor.graph.asContainer(other).isDivided;
  // Where its layer is gone, the patch finds another one.
  const isLayer = (other: qzCell): boolean => !other.parent?.parent;
  let parent = cell.parent!;
  if (isGone(parent)) while (!isLayer(parent) && (isGone(parent) || isForPieces(parent))) parent = parent.parent!;
  const geometry = cell.geometry?.clone();
  if (!geometry) return record;
  if (parent !== cell.parent) {
    const around = cell.parent!.geometry;
    if (geometry.relative && cell.vertex && around) {
      geometry.x = geometry.x * around.width + (geometry.offset?.x ?? 0);
      geometry.y = geometry.y * around.height + (geometry.offset?.y ?? 0);
      Object.assign(geometry, { relative: false, offset: null });
    }
    const [from, to] = [getInnerOrigin(cell.parent), getInnerOrigin(parent)];
    geometry.translate(from.x - to.x, from.y - to.y);
    record.parent = parent.getId()!;
    delete record.previous;
  }
  for (const isSource of [true, false]) {
    const end = isSource ? cell.source : cell.target;
    if (isGone(end)) geometry.setTerminalPoint(getCentre(end!, parent), isSource);
  }
  record.geometry = qzUtils.getXml(ui.codec.encode(geometry));
  return record;
}
