import { extend, feature } from '../../../core/compose';
import {
  qzChildChange,
  qzGeometryChange,
  qzStyleChange,
  qzTerminalChange,
  qzValueChange,
} from '../../../core/model/changes';
import { qzResources } from '../../../core/util/qzResources';
import type { Change } from '../../../core/util/qzUndoableEdit';
import type { CellPlace } from '../../../editor/diff/diffCells';
import { readGeometry } from '../../../editor/diff/geometryText';
import { getValue } from '../../../editor/diff/patchCells';
import { type CellChange, DIFF_UPDATE, type IdMap, type PagePatch } from '../../../editor/diff/patchFormat';
import { recordEdit } from '../../../editor/pages/editPage';
import { RenamePage } from '../../../editor/pages/pageChanges';
import { CorvaneFile } from './CorvaneFile';

/**
 * Where others have made something else of the same cell or page, the user's own version stays. The next save would write
 * over theirs: so he learns of them, and undo shows them.
 */
const otherVersions = feature<CorvaneFile>()({
  recordOtherNames(patches: PagePatch[], own: PagePatch): void {
    const { ui } = this;
    for (const [pageId, { name }] of patches.flatMap(patch => Object.entries(patch[DIFF_UPDATE] ?? {}))) {
      const page = ui.getPageById(pageId);
      const ownName = own[DIFF_UPDATE]?.[pageId]?.name;
      if (!page || name === undefined || ownName === undefined || name === ownName) continue;
      recordEdit(ui, page, [new RenamePage(ui, page, name)]);
      this.notice = qzResources.get('samePageRenamed');
    }
  },

  /** To be called once all that others have changed is there: their versions may need it. */
  recordOtherVersions(versions: IdMap<IdMap<CellChange>>): void {
    const { ui } = this;
    for (const [pageId, cells] of Object.entries(versions)) {
      const page = ui.getPageById(pageId);
      if (!page) continue;
      const present = this.findCellsOf(page);
      const changes = Object.entries(cells).flatMap(([id, version]) => this.getStepsFrom(version, id, present));
      if (!changes.length) continue;
      recordEdit(ui, page, changes);
      this.notice = qzResources.get('sameCellsChanged');
    }
  },

  /** Changes that seem to have led from another version of a cell to the present one. */
  getStepsFrom(version: CellChange, id: string, present: IdMap<CellPlace>): Change[] {
    const { model } = this.ui.editor.graph;
    const cell = present[id]?.cell;
    const steps: Change[] = [];
    if (!cell) return steps;
    const { style, parent, geometry } = cell;
    const add = <T extends Change>(change: T, outcome: Partial<T>): void =>
      void steps.push(Object.assign(change, outcome));
    const value = getValue(version);
    if (value !== undefined) add(new qzValueChange(model, cell, value), { value: cell.value });
    if ('style' in version) add(new qzStyleChange(model, cell, version.style as string | null), { style });
    const container = version.parent === undefined ? null : present[version.parent]?.cell;
    if (container) add(new qzChildChange(model, container, cell, container.children?.length), { parent });
    if (version.geometry != null) add(new qzGeometryChange(model, cell, readGeometry(version.geometry)), { geometry });
    for (const name of ['source', 'target'] as const) {
      const end = present[version[name] ?? '']?.cell;
      // They may have deleted the shape at which it ended.
      if (end) add(new qzTerminalChange(model, cell, end, name === 'source'), { terminal: cell[name] });
    }
    return steps;
  },
});

type OtherVersions = typeof otherVersions;
declare module './CorvaneFile' {
  interface CorvaneFile extends OtherVersions {}
}
extend(CorvaneFile, otherVersions);
