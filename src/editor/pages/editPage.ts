import { qzGraphModel } from '../../core/model/qzGraphModel';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { SelectPage } from './SelectPage';

/**
 * Gives the history a step that has been done already. For a page that is not on view, it gets the same steps as if the user
 * had gone there and come back: so undo shows the page first, and then what it brings back there.
 */
export function recordEdit(ui: EditorUi, page: DiagramPage, changes: Change[]): void {
  const { currentPage } = ui;
  const { model } = ui.editor.graph;
  const record = (steps: Change[], ignoreEdit = false): void => {
    const edit = Object.assign(model.createUndoableEdit(), { changes: steps, ignoreEdit });
    model.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', edit));
  };
  const recordVisit = (to: DiagramPage, from: DiagramPage): void =>
    record([Object.assign(new SelectPage(ui, to), { previousPage: from })], true);
  const isHidden = currentPage !== null && page !== currentPage;
  if (isHidden) recordVisit(page, currentPage);
  record(changes);
  if (isHidden) recordVisit(currentPage, page);
}

/**
 * Changes the cells of a page as a step for undo, without what follows from edits of the user. The page on view stays that.
 */
export function editPage(ui: EditorUi, page: DiagramPage, change: (model: qzGraphModel) => void): void {
  const { model } = ui.editor.graph;
  const edit = (changed: qzGraphModel): void =>
    transaction(changed, () => {
      changed.openEdit.isComplete = true;
      change(changed);
    });
  if (page === ui.currentPage) {
    edit(model);
    return;
  }
  ui.updatePageRoot(page);
  const hidden = new qzGraphModel(page.root);
  const changes: Change[] = [];
  hidden.addListener(qzEvent.CHANGE, (_sender, event) => changes.push(...event.getProperty('changes')));
  edit(hidden);
  if (!changes.length) return;
  page.needsUpdate = true;
  // By the time that undo comes to it, the page is on view.
  for (const step of changes) Object.assign(step, { model });
  recordEdit(ui, page, changes);
}
