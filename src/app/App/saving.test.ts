/*
 * Saves through a running application whose storage fails in two ways: a write that is refused
 * once, and a file that has vanished from the device. The first has to offer a retry, the second
 * another place.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { qzResources } from '../../core/util/qzResources';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

it('offers to save once more when a document could not be written', async () => {
  const file = new LocalFile(app, app.emptyDiagramXml, 'plan.kestle');
  app.fileLoaded(file);
  // Makes the file modified; for an unmodified one under the same name, the retry would report
  // success without writing.
  app.editor.graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40);
  const write = vi
    .spyOn(file, 'writeContent')
    .mockRejectedValueOnce({ message: 'No stick' })
    .mockResolvedValue(undefined);
  const done = vi.fn();
  app.save('plan.kestle', done);
  const button = page.getByRole('button', { name: qzResources.get('tryAgain') });
  await expect.element(button).toBeInTheDocument();
  (button.element() as HTMLElement).click();
  await expect.poll(() => done.mock.calls.length).toBe(1);
  expect(write).toHaveBeenCalledTimes(2);
  expect(file.isModified()).toBe(false);
});

it('asks for another place once the file is gone', async () => {
  // Together with the handle below, this makes the document count as a file on the device.
  app.nativeFileSupport = true;
  const getFile = vi.fn().mockRejectedValue(new DOMException('', 'NotFoundError'));
  const handle = { name: 'plan.kestle', getFile } as unknown as FileSystemFileHandle;
  app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'plan.kestle', false, handle));
  const ask = vi.spyOn(app, 'saveToChosenPlace').mockReturnValue();
  app.saveFile();
  await expect.element(page.getByText(qzResources.get('fileNotFound'))).toBeInTheDocument();
  expect(ask).not.toHaveBeenCalled();
  // The first attempt only reported the loss; from then on the file counts as having no place.
  app.saveFile();
  expect(ask).toHaveBeenCalled();
});
