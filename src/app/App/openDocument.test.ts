/*
 * Checks that changing the shown diagram closes a dialog about its selected cells but leaves one
 * about the application open. Three ways of changing it run against the same setup: page, file and
 * host message.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';
import '../embed';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

it.each<[string, () => void]>([
  ['another page', () => app.selectPage(app.pages![0])],
  ['another file', () => void app.fileLoaded(new LocalFile(app, app.emptyDiagramXml, 'next.kestle', true))],
  [
    'a diagram that a host sends',
    () => app.loadForHost({ action: 'load' }, new MessageEvent('message'), () => app.setFileData(app.emptyDiagramXml)),
  ],
])('what would change the former diagram goes when %s is shown, and all else stays', (_what, show) => {
  const { graph } = app.editor;
  // With a single page, selecting `pages[0]` would change nothing.
  app.insertPage();
  graph.setSelectionCell(graph.insertVertex(null, null, 'Pump', 0, 0, 80, 40));
  app.actions.get('editStyle')!.funct();
  // Kept now, since `app.dialog` is another one after the next action.
  const { container } = app.dialog!;
  app.actions.get('configuration')!.funct();
  const configuration = app.dialog;
  show();
  expect([container.isConnected, app.dialogs]).toEqual([false, [configuration]]);
});
