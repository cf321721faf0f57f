/*
 * Drives the Dropbox client through an opened app against an in-memory service: documents are
 * opened, relabelled, saved, renamed, inserted, listed by version and picked. Each test gets a new
 * app, service and client from `beforeEach`, shared through the three variables below. Steps that
 * raise a question leave their promise pending, click a button, and only then await the outcome.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { click, createXml, openFile, relabel, run, saveFile } from '../documents.testing';
import { DropboxClient } from './DropboxClient';
import type { DropboxFile } from './DropboxFile';
import { FakeDropbox } from './FakeDropbox.testing';

let app: App;
let service: FakeDropbox;
let client: DropboxClient;

const open = (path: string): Promise<DropboxFile> => openFile(app, client, path);

const rename = (file: DropboxFile, title: string): Promise<unknown> =>
  run((success, error) => file.rename(title, success, error));

/**
 * The fake keys its files by the path in lower case with a leading slash, so a file stored as
 * /Планы/A.kestle is looked up as /планы/a.kestle.
 */
const getText = (path: string): string | undefined => service.files.get(path)?.text;

beforeEach(() => {
  app = openApplication();
  const url = `${location.origin}/dropbox`;
  const registration = { clientId: 'client', redirectUri: `${location.origin}/sign-in` };
  // Both addresses point to one base, so a single fake answers the calls for data and for content
  // alike.
  vi.stubGlobal('CORVANE_CONFIG', { services: { dropbox: { ...registration, apiUrl: url, contentUrl: url } } });
  service = new FakeDropbox();
  client = app.dropbox = new DropboxClient(app);
  client.setPersistentToken('remembered');
});

afterEach(() => {
  app.getCurrentFile()?.destroy();
  app.destroy();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('saves into the folder of the file, also with a renewed token, and never over what others wrote', async () => {
  service.store('/Планы/A.kestle', createXml('Я'));
  const file = await open('Планы/A.kestle');
  expect(file.getHash()).toBe(`D${encodeURIComponent('Планы/A.kestle')}`);
  relabel(app, 'Ж');
  // The service now expects another token than the client holds, so this save has to renew it on
  // the way.
  service.token = 'token-2';
  await saveFile(file);
  expect(getText('/планы/a.kestle')).toContain('value="Ж"');
  service.store('/Планы/A.kestle', createXml('theirs'));
  relabel(app, 'mine');
  // A refused save rejects without a cause. The conflict shows in the state of the file, and the
  // other text stays until the save with `true` overwrites it.
  await expect(saveFile(file)).rejects.toBeUndefined();
  expect([file.inConflictState, getText('/планы/a.kestle')]).toEqual([true, createXml('theirs')]);
  await saveFile(file, true);
  expect(getText('/планы/a.kestle')).toContain('mine');
});

it('renames within the folder; another file makes way only if the user agrees', async () => {
  service.store('/x/Plan.kestle', createXml('A'));
  service.store('/x/b.kestle', createXml('B'));
  const file = await open('x/Plan.kestle');
  // Plan.kestle and plan.kestle differ in case only, which is refused without a question.
  await expect(rename(file, 'plan.kestle')).rejects.toMatchObject({ message: 'Invalid name' });
  await expect(rename(file, 'a/b.kestle')).rejects.toMatchObject({ message: /can't contain/ });
  // The handler is attached before the click, so the rejection is never unhandled, and wrapping
  // the cause tells a rejection with undefined from a plain success.
  const declined = rename(file, 'b.kestle').catch(cause => ({ cause }));
  await click('Cancel');
  expect(await declined).toEqual({ cause: undefined });
  const agreed = rename(file, 'b.kestle');
  await click('Replace');
  await agreed;
  expect([file.getId(), [...service.files.keys()], getText('/x/b.kestle')]).toEqual([
    'x/b.kestle',
    ['/x/b.kestle'],
    createXml('A'),
  ]);
});

it('new files go to the top folder; names that differ in case only are the same', async () => {
  const insert = (title: string): Promise<DropboxFile> =>
    run((success, error) => client.insertFile(title, createXml(title), success, error, false, ''));
  expect((await insert('План.kestle')).getId()).toBe('План.kestle');
  const replaced = insert('план.kestle');
  await click('Replace');
  await replaced;
  expect(getText('/план.kestle')).toBe(createXml('план.kestle'));
});

it('lists versions from the oldest to the present one', async () => {
  service.store('/a.kestle', createXml('A'));
  const file = await open('a.kestle');
  const revisions = await run<any[]>((success, error) => file.getRevisions(success, error));
  expect(revisions[0].getUrl(2)).toContain('?rev=old&chrome=0&nav=1&layers=1&edit=_blank&page=2');
  expect(await run((success, error) => revisions[1].getXml(success, error))).toBe(createXml('A'));
});

it('opens chosen files of its own folder where they are, and copies others there after a question', async () => {
  const own = service.store('/x/a.kestle', createXml('A'));
  // `choose` hands out one entry for each call: first the file whose id the service knows, then
  // id:other, which it doesn't. Hence only the second pick asks, and it ends with a copy at
  // /b.kestle.
  const entries = [
    { id: own.id, name: own.name, link: `${location.origin}/link` },
    { id: 'id:other', name: 'b.kestle', link: `${location.origin}/link` },
  ];
  service.on('GET', /^\/link$/, () => ({ status: 200, body: createXml('other') }));
  vi.stubGlobal('Dropbox', { choose: ({ success }: any) => success([entries.shift()]) });
  expect(await run(success => client.pickFile(success))).toBe('x/a.kestle');
  const copied = run(success => client.pickFile(success));
  await click('OK');
  expect([await copied, getText('/b.kestle')]).toEqual(['b.kestle', createXml('other')]);
});
