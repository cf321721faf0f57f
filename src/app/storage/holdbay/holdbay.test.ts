/*
 * Runs the client, its files and its picker inside a real application against a fake of the
 * service. Tests put documents into the fake, act through the client or the dialogs, then look at
 * the stored content and at the requests that were made. Each test gets a fresh application,
 * service and client, so counts of requests start at zero.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import type { Revision } from '../../files/CorvaneFile';
import { openApplication } from '../../menus/openApplication.testing';
import { createXml, findButton, openFile, relabel, run, saveFile } from '../documents.testing';
import { ownDocuments } from './documents';
import { FakeHoldbay } from './FakeHoldbay.testing';
import { HoldbayClient } from './HoldbayClient';
import type { HoldbayFile } from './HoldbayFile';
import { HoldbayUser } from './HoldbayUser';

let app: App;
let service: FakeHoldbay;
let client: HoldbayClient;

/**
 * Takes the last match, since a newer dialog comes later in the page than an older one.
 */
const query = (selector: string): HTMLElement | undefined =>
  [...document.querySelectorAll<HTMLElement>(selector)].at(-1);
const rows = (): (string | null)[] => [...document.querySelectorAll('.geFileRow')].map(row => row.textContent);
const openRow = (name: string): void => {
  // A missing row makes the dispatch below throw, so callers first poll until the list shows it.
  const row = [...document.querySelectorAll('.geFileRow')].find(({ textContent }) => textContent === name)!;
  for (const type of ['click', 'dblclick']) row.dispatchEvent(new MouseEvent(type));
};

/**
 * Stores the document first and opens it by the id that the fake gave it.
 */
const open = (name: string, content: string): Promise<HoldbayFile> =>
  openFile(app, client, String(service.store(name, content).Id));

beforeEach(() => {
  app = openApplication();
  service = new FakeHoldbay();
  // The client is also put on the application, because HoldbayFile finds it there.
  client = app.holdBay = new HoldbayClient(app);
});

afterEach(() => {
  // The file goes before the application that it belongs to.
  app.getCurrentFile()?.destroy();
  app.destroy();
  vi.restoreAllMocks();
});

it('all who need the user wait for the same answer', async () => {
  await Promise.all([open('a.kestle', createXml('A')), open('b.kestle', createXml('B'))]);
  // Two files are opened at once, yet there is one request for the settings and one for the user.
  expect(service.find('GET', /settings$|User$/)).toHaveLength(2);
  expect(client.getUser()).toMatchObject({
    ...{ displayName: 'Анна Петрова', initials: 'АП', isAdmin: false, pictureUrl: null },
    ...{ profileUrl: '/profile/7', homepageUrl: '/dashboard' },
  });
});

it.each([
  ['nobody is signed in', 0, true],
  ['the user may not open the editor', 7, false],
])('the suite signs the user in when %s', async (_case, userId, hasEditor) => {
  service.userId = userId;
  // Takes the entry of the editor out of the suite, so the check for 'kestle' fails although the
  // user id is valid.
  if (!hasEditor) service.modules.splice(1, 1);
  // The real method would leave the page.
  const login = vi.spyOn(client, 'openLoginPage').mockImplementation(() => {});
  // The rejection has no cause, as the login page takes over from here.
  await expect(open('a.kestle', createXml('A'))).rejects.toBeUndefined();
  expect(login).toHaveBeenCalledExactlyOnceWith('https://admin.example.org');
});

it('a failure at the start does not last', async () => {
  // The first request for the settings fails with 500; from the second on, null lets the fake give
  // its usual answer.
  service.on('GET', /settings$/, () => (service.find('GET', /settings$/).length > 1 ? null : { status: 500 }));
  await expect(open('a.kestle', createXml('A'))).rejects.toMatchObject({ status: 500 });
  // Succeeds because fetchModules forgets a rejected promise. If it were kept, this would fail
  // with 500 again.
  expect((await open('a.kestle', createXml('A'))).getTitle()).toBe('a.kestle');
});

it('what is saved can be opened again and has its versions', async () => {
  // Inserting makes the first version and the save below the second, hence two names in the list.
  const file = await run<HoldbayFile>((success, error) =>
    client.insertFile('схема.kestle', createXml('Я'), success, error),
  );
  app.fileLoaded(file);
  relabel(app, 'Ж');
  await saveFile(file);
  expect(service.read(file.getId())).toContain('value="Ж"');
  const revisions = await run<Revision[]>((success, error) => file.getRevisions(success, error));
  expect(revisions.map(({ lastModifyingUserName }) => lastModifyingUserName)).toEqual(['Анна', 'Анна']);
  // Revisions run from the oldest, so index 0 holds the text from before the label was changed.
  expect(await run<string>((success, error) => revisions[0].getXml(success, error))).toContain('value="Я"');
});

it('never writes over what others wrote unseen; a session that has ended loses nothing', async () => {
  const file = await open('plan.kestle', createXml('A'));
  // Without its sync the file doesn't learn of the version stored next, which is what makes the
  // save run into a conflict.
  file.sync?.destroy();
  file.sync = null;
  // Passing the id of the open file adds a version to that document instead of making another one.
  service.store('plan.kestle', createXml('theirs'), '', file.getId());
  relabel(app, 'mine');
  // The version id kept in the file is now older than the stored one, so saveFile stops before the
  // upload.
  await expect(saveFile(file)).rejects.toBeUndefined();
  expect(service.read(file.getId())).toContain('theirs');
  // The first upload fails as if the session had ended, later ones go through.
  service.on('POST', /Upload$/, () => (service.find('POST', /Upload$/).length > 1 ? null : { status: 401 }));
  await expect(saveFile(file, true)).rejects.toMatchObject({ status: 401 });
  // The change must still count as unsaved after the failure, or the user could lose it without
  // notice.
  expect(file.isModified()).toBe(true);
  await saveFile(file, true);
  expect(service.read(file.getId())).toContain('mine');
});

it('another name keeps the content, another extension changes its form; moving goes to other directories only', async () => {
  const file = await open('a.kestle', createXml('A'));
  await run((success, error) => file.rename('b.kestle', success, error));
  // The same extension keeps the form of the content, so the rename request is enough and nothing
  // is uploaded.
  expect(service.find('POST', /Upload$/)).toHaveLength(0);
  await run((success, error) => file.rename('b.svg', success, error));
  expect(file.getTitle()).toBe('b.svg');
  // The new extension calls for another form, so the content itself has been written again.
  expect(service.read(file.getId())).toContain('<svg');
  // The file already lies in the directory with the empty id, so just the second move reaches the
  // service.
  for (const directory of ['', 'd']) await run((success, error) => file.move(directory, success, error));
  expect(service.find('POST', /Move$/)).toHaveLength(1);
  expect(file.getDirectoryId()).toBe('d');
});

it('pictures are imported as they are', async () => {
  const entry = service.store('a.png', 'bytes');
  // An import goes by the MIME type and not by the name, so the type has to be set on the stored
  // entry.
  entry.MimeType = 'image/png';
  // The last argument is denyConvert, which keeps the picture as a data URI instead of reading a
  // diagram from it.
  const file = await run<any>((success, error) => client.getFile(String(entry.Id), success, error, true));
  expect(file.getData()).toBe(`data:image/png;base64,${btoa('bytes')}`);
});

it('documents are chosen in all directories, places for new ones among those of the user', async () => {
  const own = service.addDirectory('My documents', ownDocuments);
  const inner = service.addDirectory('Inner', 0, own);
  service.addDirectory('Common', 0);
  const { Id } = service.store('plan.kestle', createXml('A'), inner);
  const pick = vi.fn();
  client.pickFile(pick);
  // Choosing a document shows every directory at the top, sorted by name.
  await expect.poll(rows).toEqual(['Common', 'My documents']);
  openRow('My documents');
  await expect.poll(rows).toEqual(['Inner']);
  // Nothing is chosen yet, so Open brings up a message, and the picker is still usable after OK.
  findButton('Open')!.click();
  findButton('OK')!.click();
  openRow('Inner');
  await expect.poll(() => query('.geFilePreview')?.textContent).toBe('A');
  expect(query('.geFilePath')?.textContent).toBe('Home > My documents > Inner > ');
  // A step of the path is a button that leads back to that directory.
  findButton('My documents')!.click();
  await expect.poll(() => query('.geFilePath')?.textContent).toBe('Home > My documents > ');
  openRow('Inner');
  await expect.poll(rows).toEqual(['plan.kestle']);
  openRow('plan.kestle');
  expect(pick).toHaveBeenCalledExactlyOnceWith(Id);
  // Choosing a document closes the dialog.
  expect(query('.geFilePicker')).toBeUndefined();

  client.pickFolder(pick);
  // Choosing a place leaves out "Common", because the top level is limited to the user's own
  // documents.
  await expect.poll(rows).toEqual(['My documents']);
  findButton('Save')!.click();
  expect(pick).toHaveBeenLastCalledWith(expect.objectContaining({ id: own, name: 'My documents' }));
});

// The colours follow from the character codes: id 7 has code 55, and 55 modulo 12 is 7, the eighth
// colour. The other rows cover a missing surname, a letter of two code units and a blank id with
// an empty first name.
it.each([
  [7, 'Émile', 'Zola', 'ÉZ', '#748ffc'],
  [12, 'Ivan', null, 'I', '#69db7c'],
  [42, '𝒜da', '', '𝒜', '#4dabf7'],
  [' ', '', 'o', 'O', '#ffa94d'],
])('the user %s is shown by letters and a colour', (id, first, surname, initials, background) => {
  expect(new HoldbayUser(id, null, first, surname, false, null, '', '')).toMatchObject({ initials, background });
});
