import { qzGraphModel } from '../../core/model/qzGraphModel';
import { transaction } from '../../core/model/transaction';
import { qzEvent } from '../../core/util/qzEvent';
import { qzEventObject } from '../../core/util/qzEventObject';
import type { Change } from '../../core/util/qzUndoableEdit';
import type { EditorUi } from '../ui/EditorUi';
import type { DiagramPage } from './DiagramPage';
import { SelectPage } from './SelectPage';

/**
 * Changes the cells of a page as a step for undo, without what follows from edits of the user. Where another page is on
 * view, that stays. The history then has the same steps as if the user had gone there and come back: so undo shows the page
 * first, and then what it brings back there.
 */
export function editPage(ui: EditorUi, page: DiagramPage, change: (model: qzGraphModel) => void): void {
  const { model } = ui.editor.graph;
  const edit = (changed: qzGraphModel): void =>
    transaction(changed, () => {
      changed.openEdit.isComplete = true;
      change(changed);
    });
  const { currentPage } = ui;
  if (page === currentPage || !currentPage) {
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
  const record = (steps: Change[], ignoreEdit = false): void => {
    const step = Object.assign(model.createUndoableEdit(), { changes: steps, ignoreEdit });
    model.fireEvent(new qzEventObject(qzEvent.UNDO, 'edit', step));
  };
  const recordVisit = (to: DiagramPage, from: DiagramPage): void =>
    record([Object.assign(new SelectPage(ui, to), { previousPage: from })], true);
  recordVisit(page, currentPage);
  record(changes.map(step => Object.assign(step, { model })));
  recordVisit(currentPage, page);
}
