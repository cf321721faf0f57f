/*
 * Runs the revision dialog in a test window. The first test restores an old version of a document
 * with two pages and checks names, backgrounds and labels after the restore, one undo and one
 * redo. The second closes the dialog while a version is still loading and checks that the spinner
 * stops.
 */
import { expect, test, vi } from 'vitest';
import { openWindow } from '../../../editor/ui/openWindow.testing';
import { LocalFile } from '../../files';
import '../questions';
import { RevisionDialog } from '.';

/**
 * Labels get ids from 2 on, because 0 and 1 belong to the root and its layer.
 */
const pageXml = (id: string, name: string, background: string, labels: string[]): string =>
  `<diagram id="${id}" name="${name}"><qzGraphModel background="${background}"><root><qzCell id="0"/>` +
  '<qzCell id="1" parent="0"/>' +
  `${labels.map((label, i) => `<qzCell id="${i + 2}" value="${label}" vertex="1" parent="1"/>`).join('')}` +
  '</root></qzGraphModel></diagram>';

/** Two pages that differ in everything from those of other names. */
const documentXml = (name: string, background: string, ...labels: string[]): string =>
  `<qzfile>${['first', 'second'].map(id => pageXml(id, `${name} ${id}`, background, labels)).join('')}</qzfile>`;

test('an earlier version comes back as one step that can be undone', () => {
  const { ui, graph } = openWindow();
  const file = new LocalFile(ui, documentXml('new', '#ffeedd', 'now', 'new'), 'plan.kestle', true);
  ui.setCurrentFile(file);
  file.open();
  // Emptied so that the undo below can only take back the restore.
  ui.editor.undoManager.clear();
  // Agrees at once to whatever the dialog asks.
  vi.spyOn(ui, 'confirm').mockImplementation((_message, ok) => ok?.());
  const revision = (modifiedDate: number, text: string) => ({
    modifiedDate,
    getXml: (success: (xml: string) => void) => success(text),
  });
  // Three revisions go in but two rows are expected: the one dated -1 with no text gets none. The
  // second row has to be the older version, so the newest comes first.
  const dialog = new RevisionDialog(ui, [
    revision(-1, ''),
    revision(1000, documentXml('old', '#ddeeff', 'before')),
    revision(2000, file.getData()),
  ]);
  ui.showDialog(dialog.container, 640, 480, true, true);
  dialog.init();
  const rows = [...dialog.container.querySelectorAll<HTMLElement>('[role="option"]')];
  expect(rows.length).toBe(2);
  rows[1].click();
  const restore = [...dialog.container.querySelectorAll('button')].find(button => button.textContent === 'restore');
  restore!.click();
  const read = (): unknown[] =>
    ui.pages!.map(page => {
      // Background and cells are read from the graph, so each page must be selected before its
      // turn.
      ui.selectPage(page, true);
      const labels = graph.getChildVertices(graph.getDefaultParent()).map(({ value }) => value);
      return [page.getName(), graph.background, ...labels];
    });
  const before = ['first', 'second'].map(id => [`old ${id}`, '#ddeeff', 'before']);
  const after = ['first', 'second'].map(id => [`new ${id}`, '#ffeedd', 'now', 'new']);
  expect([read(), file.isModified()]).toEqual([before, true]);
  // A single undo has to bring back both pages with their names, backgrounds and labels.
  ui.undo();
  expect(read()).toEqual(after);
  ui.redo();
  expect(read()).toEqual(before);
  file.destroy();
});

test('closed while a version loads, it leaves the window able to save', () => {
  const { ui } = openWindow();
  // This getXml never answers, which keeps the version loading for as long as the test runs.
  const dialog = new RevisionDialog(ui, [{ modifiedDate: 1000, getXml() {} }]);
  // Closing the dialog calls destroy, the step that has to stop the spinner.
  ui.showDialog(dialog.container, 640, 480, true, true, () => dialog.destroy());
  dialog.init();
  expect(ui.spinner.active).toBe(true);
  ui.hideDialog();
  expect(ui.spinner.active).toBe(false);
});
