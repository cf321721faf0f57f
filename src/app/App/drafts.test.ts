/*
 * Checks that deleting the last draft in the list doesn't replace a document opened in the
 * meantime, by loading one between the two presses that the deletion takes.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { qzResources } from '../../core/util/qzResources';
import { LocalFile } from '../files/LocalFile';
import { openApplication } from '../menus/openApplication.testing';
import type { App } from '.';

let app: App;
beforeEach(() => {
  app = openApplication();
});
afterEach(() => app.destroy());

/**
 * Looks up the dialog anew at each press, so the second one reaches whatever is open by then.
 */
const press = (label: string): void =>
  [...app.dialog!.container.querySelectorAll('button')]
    .find(({ textContent }) => textContent === qzResources.get(label))!
    .click();

it('keeps a document that is opened while the user deletes the last unsaved one of another session', async () => {
  app.fileLoaded(null);
  const draft = { key: '.draft_1', type: 'draft', modified: 0, data: app.emptyDiagramXml, fileObject: null };
  app.showDrafts([draft]);
  press('discard');
  const file = new LocalFile(app, app.emptyDiagramXml, 'plan.kestle');
  app.fileLoaded(file);
  press('discard');
  // Discarding first waits for `takeDraft`, so the dialog closes some time after the click.
  await vi.waitFor(() => expect(app.dialog).toBeNull());
  expect(app.getCurrentFile()).toBe(file);
});
