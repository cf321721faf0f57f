/*
 * Offers the functions that compare and patch cells as methods of EditorUi, with no state or logic
 * of its own. One group turns two trees of cells into a patch, the other applies a patch to a
 * model. Importing the module installs the methods.
 */
import { extend, feature } from '../../core/compose';
import type { qzCell } from '../../core/model/qzCell';
import type { qzGraphModel } from '../../core/model/qzGraphModel';
import type { DiagramPage } from '../pages/DiagramPage';
import { EditorUi } from '../ui/EditorUi/EditorUi';
import {
  type CellPlace,
  compareTrees,
  createCellRecord,
  diffCell,
  diffCells,
  findCells,
  isEqualObject,
} from './diffCells';
import { createCell, findPlaces, type ParentPlaces, patchCell, placeChildren } from './patchCells';
import type { CellChange, CellPatch, CellRecord, IdMap } from './patchFormat';

/** The comparison of cells as operations of windows, for plug-ins. */
const cellOperations = feature<EditorUi>()({
  diffCells(oldRoot: qzCell, newRoot: qzCell): CellPatch {
    // Inside a method its bare name means the imported function, so this does not call itself; the
    // same holds for diffCell and patchCell below.
    return diffCells(oldRoot, newRoot);
  },

  createCellLookup(cell: qzCell, prev?: qzCell, lookup?: IdMap<CellPlace>): IdMap<CellPlace> {
    return findCells(cell, prev, lookup);
  },

  diffCellRecursive(
    cell: qzCell,
    prev: qzCell | undefined,
    lookup: IdMap<CellPlace>,
    updated?: IdMap<CellChange>,
    removed?: string[],
  ): IdMap<CellChange> {
    return compareTrees(cell, prev, lookup, updated, removed);
  },

  diffCell(oldCell: qzCell, newCell: qzCell): CellChange {
    return diffCell(oldCell, newCell);
  },

  isObjectEqual(a: object | null, b: object | null, defaultObject?: object | null): boolean {
    return isEqualObject(a, b, defaultObject);
  },

  getJsonForCell(cell: qzCell, prev?: qzCell): CellRecord {
    return createCellRecord(cell, prev);
  },

  // The result is the lookup that patchCellRecursive takes, to be used with the same model and
  // diff.
  createParentLookup(model: qzGraphModel, diff: CellPatch): IdMap<ParentPlaces> {
    return findPlaces(model, diff);
  },

  // The page is not used, but it keeps its position among the arguments.
  patchCellRecursive(
    _page: DiagramPage,
    model: qzGraphModel,
    cell: qzCell,
    lookup: IdMap<ParentPlaces>,
    diff: CellPatch,
  ): void {
    placeChildren(model, cell, lookup, diff);
  },

  patchCell(model: qzGraphModel, cell: qzCell | null, change: CellChange | null, resolve?: CellChange): void {
    patchCell(model, cell, change, resolve);
  },

  getCellForJson(record: CellRecord): qzCell {
    return createCell(record);
  },
});

/**
 * Derived from the object, so the declared methods follow each change of it.
 */
type CellOperations = typeof cellOperations;
declare module '../ui/EditorUi/EditorUi' {
  interface EditorUi extends CellOperations {}
}
extend(EditorUi, cellOperations);
