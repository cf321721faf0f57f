/*
 * Draws one shape in a local file and takes pictures of the window while the file is unsaved,
 * saved and in conflict. Nothing is asserted, so apart from errors the result is for the eye.
 */
import { it } from 'vitest';
import { page } from 'vitest/browser';
import { qzResources } from '../../core/util/qzResources';
import { openWindow } from '../../editor/ui/openWindow.testing';
import { bundle } from '../../texts';
import { LocalFile } from './index';

it('look', async () => {
  qzResources.parse(bundle('ru'));
  for (const href of ['/css/common.css', '/styles/editor.css']) {
    const link = document.createElement('link');
    link.rel = 'stylesheet';
    link.href = href;
    document.head.append(link);
    // A style sheet that fails to load resolves too; otherwise the test would hang here until its
    // limit of 60 seconds.
    await new Promise(resolve => { link.onload = resolve; link.onerror = resolve; });
  }
  await page.viewport(1200, 700);
  const { ui, addVertex } = openWindow();
  (document.body.firstElementChild as HTMLElement).style.width = '1200px';
  ui.refresh();
  const file = new LocalFile(ui, ui.emptyDiagramXml, 'План.kestle');
  ui.setCurrentFile(file);
  file.open();
  addVertex('rounded=1', 100, 100, 'A');
  // Gives the window time to draw before the picture is taken.
  await new Promise(resolve => setTimeout(resolve, 300));
  await page.screenshot({ path: '/tmp/files-unsaved.png' });
  // The state is set by hand, so no save has to run.
  file.setModified(false);
  file.addAllSavedStatus();
  await page.screenshot({ path: '/tmp/files-saved.png' });
  file.inConflictState = true;
  file.handleFileError(null, true);
  await new Promise(resolve => setTimeout(resolve, 300));
  await page.screenshot({ path: '/tmp/files-conflict.png' });
  ui.hideDialog();
  file.handleFileError();
  await new Promise(resolve => setTimeout(resolve, 300));
  await page.screenshot({ path: '/tmp/files-conflict2.png' });
}, 60000);
