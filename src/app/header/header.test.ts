/*
 * Checks the user panel and the user button of an opened app against a stubbed Dropbox client. The
 * tests share app and user, which are set up anew before each one. The stub's logout clears user,
 * which tells whether signing out went through.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { App } from '../App';
import { CorvaneUser } from '../files/CorvaneUser';
import { MODE_DROPBOX, MODE_GITHUB } from '../files/modes';
import { openApplication } from '../menus/openApplication.testing';
import { CorvaneFileSync } from '../sync/CorvaneFileSync';

let app: App;
let user: CorvaneUser | null;

beforeEach(() => {
  app = openApplication();
  user = new CorvaneUser(1, 'anna@example.org', 'Anna');
  const logout = (): void => {
    user = null;
  };
  // getUser reads the variable at every call, so the app sees null as soon as logout has run.
  app.dropbox = { getUser: () => user, logout, addListener: () => {} };
  app.followClient(app.dropbox);
});
afterEach(() => app.destroy());

it.each([
  ['closes its open document', MODE_DROPBOX, false],
  ['leaves documents of other places open', MODE_GITHUB, true],
])('signing out of a storage %s', (_case, mode, isKept) => {
  const file = app.getCurrentFile()!;
  // The mocked mode decides whether the open document belongs to the storage being left: with
  // Dropbox it closes, with GitHub it stays.
  vi.spyOn(file, 'getMode').mockReturnValue(mode);
  app.toggleUserPanel(true);
  app.userPanel!.querySelector<HTMLButtonElement>('.geLink')!.click();
  expect(user).toBeNull();
  expect(app.getCurrentFile()).toBe(isKept ? file : null);
  expect(app.userPanel!.matches(':popover-open')).toBe(false);
});

it('the user button tells whether the document is connected, also when that changes', () => {
  const file = app.getCurrentFile()!;
  Object.assign(file, { isRealtimeEnabled: () => true, isRealtimeSupported: () => true });
  file.sync = new CorvaneFileSync(file);
  const connect = vi.spyOn(file.sync, 'isConnected').mockReturnValue(true);
  vi.spyOn(file.sync, 'isRealtimeActive').mockReturnValue(true);
  vi.spyOn(file.sync, 'fileChangedNotify').mockReturnValue(undefined);
  const getTitleAfter = (event: string): string => {
    window.dispatchEvent(new Event(event));
    return app.userElement!.title;
  };
  expect(getTitleAfter('online')).toBe('Anna (Online)');
  // The new state must be in place before the event, since the title is read right after the
  // dispatch.
  connect.mockReturnValue(false);
  expect(getTitleAfter('offline')).toBe('Anna (Not connected)');
  file.sync.destroy();
});

it('a document with unsaved changes stays open until the user gives them up', () => {
  const file = app.getCurrentFile()!;
  vi.spyOn(file, 'getMode').mockReturnValue(MODE_DROPBOX);
  // The unsaved change holds back the callback that would log out, so both the file and the user
  // are still there after the click.
  file.setModified(true);
  app.toggleUserPanel(true);
  app.userPanel!.querySelector<HTMLButtonElement>('.geLink')!.click();
  expect([app.getCurrentFile(), user?.displayName]).toEqual([file, 'Anna']);
});
