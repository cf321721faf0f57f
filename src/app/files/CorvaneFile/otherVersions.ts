import { extend, feature } from '../../../core/compose';
import { qzStyleChange, qzValueChange } from '../../../core/model/changes';
import { qzResources } from '../../../core/util/qzResources';
import type { Change } from '../../../core/util/qzUndoableEdit';
import { getValue, hasText } from '../../../editor/diff/patchCells';
import { type CellChange, DIFF_UPDATE, type PagePatch } from '../../../editor/diff/patchFormat';
import { recordEdit } from '../../../editor/pages/editPage';
import { RenamePage } from '../../../editor/pages/pageChanges';
import { CorvaneFile } from './CorvaneFile';

const isOtherText = (theirs: CellChange, own: CellChange): boolean =>
  hasText(own) && (theirs.value !== own.value || theirs.xmlValue !== own.xmlValue) && getValue(theirs) !== undefined;

const isOtherStyle = (theirs: CellChange, own: CellChange): boolean =>
  own.style != null && theirs.style != null && theirs.style !== own.style;

const otherVersions = feature<CorvaneFile>()({
  /**
   * Where others have given the same cell another text or style, or the same page another name, the user's own ones stay.
   * The next save would write over theirs: so he learns of them, and undo shows them.
   */
  recordOtherVersions(patches: PagePatch[], own: PagePatch): void {
    const { ui } = this;
    const { model } = ui.editor.graph;
    for (const [pageId, { cells, name }] of patches.flatMap(patch => Object.entries(patch[DIFF_UPDATE] ?? {}))) {
      const page = ui.getPageById(pageId);
      const ownPage = own[DIFF_UPDATE]?.[pageId];
      if (page && name !== undefined && ownPage?.name !== undefined && name !== ownPage.name) {
        recordEdit(ui, page, [new RenamePage(ui, page, name)]);
        this.notice = qzResources.get('samePageRenamed');
      }
      const ownCells = ownPage?.cells?.[DIFF_UPDATE];
      if (!page || !cells || !ownCells) continue;
      const root = page === ui.currentPage ? model.root : ui.updatePageRoot(page).root!;
      const present = ui.createCellLookup(root);
      const changes: Change[] = [];
      for (const [id, theirs] of Object.entries(cells[DIFF_UPDATE] ?? {})) {
        const cell = present[id]?.cell;
        if (!cell || !ownCells[id]) continue;
        if (isOtherText(theirs, ownCells[id])) changes.push(new qzValueChange(model, cell, getValue(theirs)));
        if (isOtherStyle(theirs, ownCells[id])) changes.push(new qzStyleChange(model, cell, String(theirs.style)));
      }
      if (!changes.length) continue;
      recordEdit(ui, page, changes);
      this.notice = qzResources.get('sameCellsChanged');
    }
  },
});

type OtherVersions = typeof otherVersions;
declare module './CorvaneFile' {
  interface CorvaneFile extends OtherVersions {}
}
extend(CorvaneFile, otherVersions);
