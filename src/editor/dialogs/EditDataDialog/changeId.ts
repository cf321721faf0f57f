import type { qzCell } from '../../../core/model/qzCell';
import { transaction } from '../../../core/model/transaction';
import { qzResources } from '../../../core/util/qzResources';
import type { EditorUi } from '../../ui/EditorUi';

const createError = (taken: string): Error => new Error(qzResources.get('alreadyExst', [taken]));

/** Gives a page another id. For the history and other windows, another page takes the place of the old one. */
export function changePageId(ui: EditorUi, oldId: string, newId: string): void {
  if (ui.getPageById(newId)) throw createError(qzResources.get('page'));
  const page = ui.getPageById(oldId);
  const index = ui.getPageIndex(page);
  if (!page || index === null) return;
  transaction(ui.editor.graph.model, () => {
    const isOnly = ui.pages!.length === 1;
    ui.removePage(page);
    page.node.setAttribute('id', newId);
    // An empty page stood in for the only one.
    const standIn = isOnly ? ui.pages![0] : null;
    ui.insertPage(page, index);
    if (standIn) ui.removePage(standIn);
  });
}

/** Gives a cell another id. The history has no such step, but the file has to be saved. */
export function changeCellId(ui: EditorUi, cell: qzCell, newId: string): void {
  const { model } = ui.editor.graph;
  if (model.getCell(newId)) throw createError(newId);
  model.cellRemoved(cell);
  cell.setId(newId);
  model.cellAdded(cell);
  model.createUndoableEdit().notify();
}
