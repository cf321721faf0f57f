/*
 * Runs the Trello client against a fake service kept in memory. Each test starts with a fresh
 * application, a client holding `token-1` and one attachment, `a0`, on card `c`. The handlers read
 * and write the `attachments` map, so the tests look there to see what a save or a rename has left
 * behind. Changing `token` changes what the service accepts, and handlers that a test adds go
 * before those of the setup.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { qzSettings } from '../../start/qzSettings';
import { click, run, saveFile } from '../documents.testing';
import { FakeService, signInBy } from '../FakeService.testing';
import { TrelloClient } from './TrelloClient';
import type { TrelloFile } from './TrelloFile';

let app: App;
let client: TrelloClient;
let token: string;
let attachments: Map<string, { name: string; text: string }>;
let service: FakeService;

const open = (id: string, isLibrary = false): Promise<TrelloFile> =>
  run((success, error) => client.getFile(id, success as any, error, isLibrary));

beforeEach(() => {
  app = openApplication();
  sessionStorage.clear();
  vi.stubGlobal('CORVANE_CONFIG', { services: { trello: { clientId: 'key', baseUrl: `${location.origin}/trello/` } } });
  token = 'token-1';
  attachments = new Map([['a0', { name: 'plan.kestle', text: '<qzfile/>' }]]);
  const path = /\/cards\/c\/attachments\/(\w+)$/;
  service = new FakeService()
    .on('GET', /\/members\/me$/, () => ({ status: 200, body: { id: 'u', fullName: 'Anna' } }))
    .on('GET', path, (_request, [, id]) => {
      const file = attachments.get(id);
      return file ? { status: 200, body: { id, name: file.name } } : null;
    })
    .on('GET', /\/attachments\/(\w+)\/download\//, (_request, [, id]) => ({
      ...{ status: 200, body: attachments.get(id)!.text },
    }))
    .on('POST', /\/cards\/c\/attachments$/, async ({ body }) => {
      // Counting the deletions too keeps an id from being given twice: beside `a0` the first
      // upload becomes `a1`, and once `a0` is removed the next is 1 + 1, `a2`.
      const id = `a${attachments.size + service.find('DELETE', /./).length}`;
      const name = String(body.get('name'));
      attachments.set(id, { name, text: await (body.get('file') as File).text() });
      return { status: 200, body: { id, name } };
    })
    .on('DELETE', path, (_request, [, id]) => ({ status: attachments.delete(id) ? 200 : 404 }));
  // Added last and so asked first: null lets a request with the accepted token go on to the
  // handlers above, while others end here with 401.
  for (const method of ['GET', 'POST', 'DELETE']) {
    service.on(method, /^\/trello\//, ({ headers }) =>
      headers.Authorization?.includes(`oauth_token="${token}"`) ? null : { status: 401 },
    );
  }
  client = app.trello = new TrelloClient(app);
  client.setPersistentToken(token);
});

afterEach(() => {
  app.destroy();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('asks again when the service no longer takes the token, and finds the copy of a removed one', async () => {
  // The client still holds `token-1`, so the service now refuses it.
  token = 'token-2';
  signInBy('onTrelloCallback', () => token);
  // Not awaited yet, since loading can't finish before the button is clicked.
  const file = open('c/a0');
  await click('Sign in');
  expect((await file).getData()).toBe('<qzfile/>');
  localStorage.removeItem('trello_token');
  // The array is evaluated from left to right: `isAuthorized()` must have put the token back
  // before the storage is read.
  expect([client.isAuthorized(), localStorage.getItem('trello_token')]).toEqual([true, token]);
  client.logout();
  expect([client.isAuthorized(), client.user]).toEqual([false, null]);
});

it('removes the version before only once the new one is there', async () => {
  const file = await open('c/a0');
  file.setData('<qzfile>new</qzfile>');
  // With the upload failing, `a0` has to survive, or the stored content would be gone.
  service.on('POST', /attachments$/, () => ({ status: 500 }));
  await expect(saveFile(file)).rejects.toMatchObject({ message: 'Error 500' });
  expect([...attachments.keys()]).toEqual(['a0']);
  service.on('POST', /attachments$/, () => {
    attachments.set('b', { name: 'plan.kestle', text: '' });
    return { status: 200, body: { id: 'b', name: 'plan.kestle' } };
  });
  await saveFile(file);
  // The address contains the attachment's id, so saving changes it from `c/a0` to `c/b`, here in
  // encoded form.
  expect([[...attachments.keys()], file.getHash()]).toEqual([['b'], 'Tc%2Fb']);
});

it('another name is another attachment', async () => {
  const file = await open('c/a0');
  await run((success, error) => file.rename('other.kestle', success, error));
  expect([...attachments.values()]).toEqual([{ name: 'other.kestle', text: '<qzfile/>' }]);
  expect(file.getTitle()).toBe('other.kestle');
});

it('the sidebar finds a library after each save, also at the next start', async () => {
  attachments.set('a0', { name: 'shapes.xml', text: '<qzlibrary>[]</qzlibrary>' });
  const library = await open('c/a0', true);
  app.loadLibrary(library);
  await saveFile(library);
  // The save has replaced `a0`, so the settings must list the new address alone, without the old
  // one beside it.
  expect(qzSettings.getCustomLibraries()).toEqual([library.getHash()]);
  app.closeLibrary(library);
  expect(app.openLibraries?.filter(({ file }) => file === library)).toEqual([]);
});
