/*
 * Drives the client, its files and its picker through the application's own dialogs, with a fake
 * service that keeps the items. App, service and client are shared variables, built anew before
 * each test and torn down after it. The sign-in tests click through the dialog or set up a
 * remembered account themselves; the groups for files and for choosing prepare such an account
 * first, so their calls run without a sign-in dialog. The address tests at the end compare plain
 * results.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { createXml, findButton, openFile, relabel, run, saveFile } from '../documents.testing';
import { signInBy } from '../FakeService.testing';
import { FakeOneDrive } from './FakeOneDrive.testing';
import { getIdOf } from './items';
import { OneDriveClient } from './OneDriveClient';
import type { OneDriveFile } from './OneDriveFile';
import { getWebAddress } from './webAddresses';

let app: App;
let service: FakeOneDrive;
let client: OneDriveClient;

/**
 * Takes the last match, so that with several dialogs open the one added last to the document is
 * read.
 */
const query = (selector: string): HTMLElement | undefined =>
  [...document.querySelectorAll<HTMLElement>(selector)].at(-1);
const rows = (): (string | null)[] => [...document.querySelectorAll('.geFileRow')].map(row => row.textContent);
const row = (name: string): HTMLElement =>
  [...document.querySelectorAll<HTMLElement>('.geFileRow')].find(({ textContent }) => textContent === name)!;

/**
 * Stores the content first, because the file is opened by the id that the service gives to the
 * stored item.
 */
const open = (name: string, content: string): Promise<OneDriveFile> =>
  openFile(app, client, getIdOf(service.store(name, content)));

beforeEach(() => {
  sessionStorage.clear();
  app = openApplication();
  const { origin } = location;
  globalThis.CORVANE_CONFIG = {
    services: { onedrive: { clientId: 'client', redirectUri: `${origin}/onedrive`, baseUrl: `${origin}/graph` } },
  };
  service = new FakeOneDrive();
  client = app.oneDrive = new OneDriveClient(app);
});

// Signs out while the app still exists, then removes the file before the app that shows it.
// Restoring the mocks also brings back the real `window.open`.
afterEach(() => {
  client.forgetSignIn();
  app.getCurrentFile()?.destroy();
  app.destroy();
  globalThis.CORVANE_CONFIG = undefined;
  vi.restoreAllMocks();
});

describe('signing in', () => {
  const openSignedIn = async (): Promise<OneDriveFile> => {
    // Not awaited here: opening can't finish before the button in the dialog is clicked, so
    // waiting first would block the test.
    const file = open('plan.kestle', createXml('A'));
    await expect.poll(() => query('.geBtnDialog')).toBeDefined();
    findButton('Sign in')!.click();
    return file;
  };

  it('remembers the account, never its token', async () => {
    const { urls } = signInBy('onOneDriveCallback', () => service.createToken());
    expect((await openSignedIn()).getTitle()).toBe('plan.kestle');
    expect(new URL(urls[0]).searchParams.get('state')).toContain('token=state-1');
    expect(JSON.parse(localStorage.oneDriveAuthInfo)).toMatchObject({ expires_in: 3600, remember: true });
    // The stored entry holds the lifetime and the wish to be remembered, but the token itself must
    // not reach local storage.
    expect(localStorage.oneDriveAuthInfo).not.toContain(service.token);
    await expect.poll(() => client.getUser()?.displayName).toBe('Anna');
  });

  it('an answer to another sign-in is refused', async () => {
    signInBy('onOneDriveCallback', () => service.createToken());
    // Keeps the fake window that `signInBy` has installed, so that the next spy can wrap it and
    // change nothing but the `state` in the address.
    const openWindow = vi.mocked(window.open).getMockImplementation()!;
    vi.spyOn(window, 'open').mockImplementation(url => openWindow(String(url).replace(/state=[^&]*/, 'state=forged')));
    await expect(openSignedIn()).rejects.toEqual({ message: 'Could not sign in.' });
    expect(client.accessToken).toBeNull();
  });

  // The limit lies between the two cases: with 59 seconds left the client fetches a new token
  // before the request, with 61 it still uses the old one.
  it.each([
    [59, 2],
    [61, 1],
  ])('a token that holds for %i more seconds', async (seconds, signIns) => {
    service.isRemembered = true;
    client.setPersistentToken('{}');
    await open('plan.kestle', createXml('A'));
    client.tokenExpiresOn = Date.now() + seconds * 1000;
    await run((success, error) => client.executeRequest(client.getItemURL('i1'), success, error));
    // Counts the requests to the sign-in page that carry a `state`. Opening the file takes one, so
    // a total of 2 means that the later request needed another.
    expect(service.find('GET', /^\/onedrive$/).filter(({ url }) => url.searchParams.has('state'))).toHaveLength(
      signIns,
    );
  });
});

describe('files', () => {
  beforeEach(() => {
    service.isRemembered = true;
    client.setPersistentToken('{}');
  });

  it('what is saved can be opened again, also with a token that has expired', async () => {
    const file = await run<OneDriveFile>((success, error) =>
      client.insertFile('схема.kestle', createXml('Я'), success, error, false, getIdOf(service.store('folder'))),
    );
    app.fileLoaded(file);
    // The service now expects another token than the one the client holds, so the save has to get
    // a new one on its way.
    service.token = 'token-2';
    relabel(app, 'Ж');
    await saveFile(file);
    expect(file.isModified()).toBe(false);
    expect(await service.read(file.getId())).toContain('value="Ж"');
  });

  it('never writes over what others wrote unseen', async () => {
    const file = await open('plan.kestle', createXml('A'));
    // Without its sync, the open file doesn't learn of the content that is stored next under the
    // same name, and the save must run into the conflict.
    file.sync?.destroy();
    file.sync = null;
    service.store('plan.kestle', createXml('theirs'));
    relabel(app, 'mine');
    // The save fails without a cause, and what the others wrote stays. Only the second save, with
    // `true`, replaces it.
    await expect(saveFile(file)).rejects.toBeUndefined();
    expect(await service.read(file.getId())).toContain('theirs');
    await saveFile(file, true);
    expect(await service.read(file.getId())).toContain('mine');
  });

  it('a large file replaces another one only when it has arrived', async () => {
    const before = service.store('plan.kestle', 'before');
    const parts: string[] = [];
    // Large content goes through an upload session: one request gives the address, then the parts
    // follow by PUT.
    service.on('POST', /\/root:\/plan\.kestle:\/createUploadSession$/, () => ({
      status: 200,
      body: { uploadUrl: `${location.origin}/upload` },
    }));
    service.on('PUT', /^\/upload$/, ({ headers }) => {
      parts.push(headers['Content-Range']);
      // Accepts the first part and fails the second with 507, which leaves the upload incomplete.
      return parts.length === 1 ? { status: 202 } : { status: 507 };
    });
    const inserted = run((success, error) => client.insertFile('plan.kestle', 'x'.repeat(6_000_000), success, error));
    await expect.poll(() => query('.geConfirmDialog')).toBeDefined();
    findButton('Replace')!.click();
    await expect(inserted).rejects.toMatchObject({ status: 507 });
    // Parts hold 5,242,880 bytes, and ranges include their last byte. Of 6,000,000 bytes the first
    // part takes 0 to 5242879, and the second the remaining 757,120.
    expect(parts).toEqual(['bytes 0-5242879/6000000', 'bytes 5242880-5999999/6000000']);
    expect(await service.read(before.id)).toBe('before');
  });

  it('a save whose name cannot be checked is an error, not a cancelled one', async () => {
    // Fails the lookup that precedes the save. The cause has to come through, because a rejection
    // without one stands for a cancelled save.
    service.on('GET', /\/children\/new/, () => ({ status: 500, body: { error: { message: 'Down' } } }));
    const inserted = run((success, error) => client.insertFile('new.kestle', '', success, error));
    await expect(inserted).rejects.toMatchObject({ message: 'Down' });
  });

  it('another name keeps the content, another extension changes its form; taken and forbidden names are refused', async () => {
    const file = await open('a.kestle', createXml('A'));
    const rename = (title: string): Promise<unknown> => run((success, error) => file.rename(title, success, error));
    await rename('b.kestle');
    // The same extension needs no new content, so nothing has been uploaded yet. The change to
    // `.svg` afterwards does rewrite it.
    expect(service.find('PUT', /./)).toHaveLength(0);
    await rename('b.svg');
    expect(await service.read(file.getId())).toContain('<svg');
    await expect(rename('b:c.svg')).rejects.toHaveProperty('message');
    service.store('c.svg', '');
    // Left pending on purpose, as it settles only after the error dialog is closed with OK.
    const refused = rename('c.svg');
    await expect.poll(() => query('.geErrorMessage')?.textContent).toContain('already a file');
    findButton('OK')!.click();
    await expect(refused).rejects.toBeUndefined();
    expect(file.getTitle()).toBe('b.svg');
  });

  it('moves within a drive, and to its top folder', async () => {
    const file = await open('a.kestle', createXml('A'));
    const folder = service.store('folder');
    const move = (id: string): Promise<unknown> => run((success, error) => file.move(id, success, error));
    await move(getIdOf(folder));
    expect(file.getParentId()).toBe(`d/${folder.id}`);
    await move(getIdOf(client.getRootItem()));
    expect(file.getParentId()).toBe('d/top');
    // The id names the drive `other`, while the file lies in `d`, so the move is refused.
    await expect(move('other/x')).rejects.toHaveProperty('message');
  });
});

describe('choosing', () => {
  beforeEach(() => {
    service.isRemembered = true;
    client.setPersistentToken('{}');
    const folder = service.store('z');
    service.store('C');
    service.store('deep.kestle', createXml('A'), folder.id);
    service.store('b.xml', createXml('B'));
    service.store('A.png', 'no picture');
    service.store('notes.txt', 'text');
  });

  it('shows folders first and only diagrams, with a preview', async () => {
    const pick = vi.fn();
    client.pickFile(pick);
    // `notes.txt` is filtered out and `deep.kestle` lies inside `z`. Folders come before files,
    // and letter case doesn't affect the order within each group.
    await expect.poll(rows).toEqual(['C', 'z', 'A.png', 'b.xml']);
    row('b.xml').click();
    await expect.poll(() => query('.geFilePreview')?.textContent).toContain('B');
    // The name lets it into the list, but its content is no picture. The failed preview clears the
    // selection, so Open then finds nothing to pick.
    row('A.png').click();
    await expect.poll(() => query('.geFilePreview')?.textContent).toContain('no diagram');
    findButton('Open')!.click();
    expect(query('.geErrorMessage')?.textContent).toBe('Select a file or folder.');
    findButton('OK')!.click();
    // A double click opens whatever is selected, so the row has to be selected by a click first.
    row('z').dispatchEvent(new MouseEvent('click'));
    row('z').dispatchEvent(new MouseEvent('dblclick'));
    await expect.poll(rows).toEqual(['deep.kestle']);
    expect(query('.geFilePath')?.textContent).toBe('Home > z');
    findButton('Open')!.click();
    await expect.poll(() => pick.mock.lastCall?.[0]).toMatch(/^d\/i/);
    expect(query('.geFilePicker')).toBeUndefined();
  });

  it('folders are chosen among folders', async () => {
    const pick = vi.fn();
    client.pickFolder(pick);
    await expect.poll(() => query('.geConfirmDialog')).toBeDefined();
    findButton('No, choose a folder...')!.click();
    await expect.poll(rows).toEqual(['C', 'z']);
    // The first row is selected as soon as the list is shown, so Save picks `C` without a click.
    findButton('Save')!.click();
    expect(pick.mock.lastCall?.[0].value[0]).toMatchObject({ name: 'C', parentReference: { driveId: 'd' } });
  });
});

describe('addresses', () => {
  // Two parts name a drive and an item, a single one an item in the user's own drive. In
  // `d/i/root` the third part is ignored.
  it.each([
    ['d/i', '/drives/d/items/i'],
    ['d/root', '/drives/d/root'],
    ['i', '/me/drive/items/i'],
    ['d/i/root', '/drives/d/items/i'],
  ])('the item %s', (id, path) => expect(client.getItemURL(id, true)).toBe(path));

  it.each([
    ['personal', 'https://own.org/?cid=d&id=i'],
    [
      'documentLibrary',
      'https://x.org/sites/s/Docs/Forms/AllItems.aspx?id=/sites/s/Docs/f/a.xml&parent=/sites/s/Docs/f',
    ],
    ['business', 'https://x.org/my/_layouts/15/onedrive.aspx?id=/sites/s/Docs/f/a.xml&parent=/sites/s/Docs/f'],
    ['unknown', 'https://x.org/sites/s/Docs/f'],
  ])('a file in a %s drive', (driveType, address) => {
    // Carries all that the different pages need, so `driveType` alone decides. For a document
    // library, the 8 characters of `/f/a.xml` are cut off the address to find the library; an
    // unknown type falls back to the folder.
    const item = {
      ...{ id: 'i', name: 'a.xml', webUrl: 'https://x.org/sites/s/Docs/f/a.xml' },
      parentReference: { driveId: 'd', driveType, path: '/drives/d/root:/f' },
      '@microsoft.graph.downloadUrl': 'https://x.org/my/_layouts/15/download.aspx?UniqueId=1',
    };
    expect(getWebAddress(item, 'https://own.org')).toBe(address);
  });
});
