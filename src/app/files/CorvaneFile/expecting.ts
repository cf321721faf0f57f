import { extend, feature } from '../../../core/compose';
import { qzChildChange, qzGeometryChange, qzStyleChange, qzValueChange } from '../../../core/model/changes';
import type { qzCell } from '../../../core/model/qzCell';
import type { qzGraphModel } from '../../../core/model/qzGraphModel';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { readGeometry } from '../../../editor/diff/geometryText';
import { type CellChange, DIFF_REMOVE, DIFF_UPDATE } from '../../../editor/diff/patchFormat';
import type { DiagramPage } from '../../../editor/pages';
import { CorvaneFile } from './CorvaneFile';

/** What others have changed of a cell, as far as this user hasn't. */
function expectCellChanges(model: qzGraphModel, before: qzCell, cell: qzCell, theirs: CellChange): Change[] {
  const changes: Change[] = [];
  const isInPlace = theirs.parent === undefined && cell.parent!.id === before.parent!.id;
  if (theirs.geometry != null && isInPlace && cell.geometry?.equals(before.geometry)) {
    changes.push(new qzGeometryChange(model, cell, readGeometry(theirs.geometry)));
  }
  if (theirs.style != null && cell.style === before.style) {
    changes.push(new qzStyleChange(model, cell, String(theirs.style)));
  }
  if (typeof theirs.value === 'string' && cell.value === before.value) {
    changes.push(new qzValueChange(model, cell, theirs.value));
  }
  return changes;
}

const expecting = feature<CorvaneFile>()({
  /**
   * Most of what a merge will change on the page on view, so that this can be shown ahead. Whatever comes out otherwise is
   * shown when it is known.
   */
  expectChanges(version: CorvaneFile, base?: DiagramPage[] | null): Change[] {
    const { model } = this.ui.editor.graph;
    const pageId = this.ui.currentPage?.getId() ?? '';
    const former = this.ui.getPageById(pageId, base ?? this.getShadowPages());
    const theirs = this.compareVersion(version, base)[DIFF_UPDATE]?.[pageId]?.cells;
    if (!former || !theirs) return [];
    const places = this.findCellsOf(former);
    // What the user has written stays, and so does what it lies in
    const removed = new Set(theirs[DIFF_REMOVE]?.filter(id => model.getCell(id)?.value === places[id]?.cell.value));
    const isRemoved = (cell: qzCell): boolean => removed.has(cell.id!) && (cell.children ?? []).every(isRemoved);
    const gone = new Set<qzCell | null>();
    for (const id of removed) {
      const cell = model.getCell(id);
      if (cell && isRemoved(cell)) gone.add(cell);
    }
    return [
      ...Object.entries(theirs[DIFF_UPDATE] ?? {}).flatMap(([id, change]) => {
        const [before, cell] = [places[id]?.cell, model.getCell(id)];
        return before && cell ? expectCellChanges(model, before, cell, change) : [];
      }),
      ...[...gone].flatMap(cell => (gone.has(cell!.parent) ? [] : new qzChildChange(model, null, cell!))),
    ];
  },
});

type Expecting = typeof expecting;
declare module './CorvaneFile' {
  interface CorvaneFile extends Expecting {}
}
extend(CorvaneFile, expecting);
