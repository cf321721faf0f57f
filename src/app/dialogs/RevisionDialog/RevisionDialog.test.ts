import { expect, test, vi } from 'vitest';
import { openWindow } from '../../../editor/ui/openWindow.testing';
import { LocalFile } from '../../files';
import '../questions';
import { RevisionDialog } from '.';

const documentXml = (...labels: string[]): string =>
  '<qzfile><diagram id="p" name="p"><qzGraphModel><root><qzCell id="0"/><qzCell id="1" parent="0"/>' +
  `${labels.map((label, i) => `<qzCell id="${i + 2}" value="${label}" vertex="1" parent="1"/>`).join('')}` +
  '</root></qzGraphModel></diagram></qzfile>';

test('an earlier version comes back as one step that can be undone', () => {
  const { ui, graph } = openWindow();
  const file = new LocalFile(ui, documentXml('now', 'new'), 'plan.kestle', true);
  ui.setCurrentFile(file);
  file.open();
  ui.editor.undoManager.clear();
  vi.spyOn(ui, 'confirm').mockImplementation((_message, ok) => ok?.());
  const revision = (modifiedDate: number, text: string) => ({
    modifiedDate,
    getXml: (success: (xml: string) => void) => success(text),
  });
  const dialog = new RevisionDialog(ui, [
    revision(-1, ''),
    revision(1000, documentXml('before')),
    revision(2000, file.getData()),
  ]);
  ui.showDialog(dialog.container, 640, 480, true, true);
  dialog.init();
  const rows = [...dialog.container.querySelectorAll<HTMLElement>('[role="option"]')];
  expect(rows.length).toBe(2);
  rows[1].click();
  const restore = [...dialog.container.querySelectorAll('button')].find(button => button.textContent === 'restore');
  restore!.click();
  const labels = (): string[] => graph.getChildVertices(graph.getDefaultParent()).map(({ value }) => value);
  expect([labels(), file.isModified()]).toEqual([['before'], true]);
  ui.undo();
  expect(labels()).toEqual(['now', 'new']);
  file.destroy();
});

test('closed while a version loads, it leaves the window able to save', () => {
  const { ui } = openWindow();
  const dialog = new RevisionDialog(ui, [{ modifiedDate: 1000, getXml() {} }]);
  ui.showDialog(dialog.container, 640, 480, true, true, () => dialog.destroy());
  dialog.init();
  expect(ui.spinner.active).toBe(true);
  ui.hideDialog();
  expect(ui.spinner.active).toBe(false);
});
