/*
 * Runs the real client and application against a FakeDrive in memory, from signing in to saving,
 * copying and comments. Each test gets a new app, service and client. Tests put files into the
 * service with `service.store`, act through the file or the dialogs, and then compare what the
 * service holds or which requests it saw. In the first group the user has to sign in by hand
 * unless a test says otherwise; in the group for files the account is remembered, so no dialog
 * gets in the way.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { CorvaneFileSync } from '../../sync/CorvaneFileSync';
import { createXml, findButton, openFile, relabel, run, saveFile } from '../documents.testing';
import { signInBy } from '../FakeService.testing';
import { DriveClient } from './DriveClient';
import type { DriveFile } from './DriveFile';
import { FakeDrive } from './FakeDrive.testing';
import { getPlaceholderThumbnail } from './thumbnails';

let app: App;
let service: FakeDrive;
let client: DriveClient;

const open = (id: string): Promise<DriveFile> => openFile(app, client, id);

beforeEach(() => {
  // Whatever an earlier test left in the session would let the client begin as signed in.
  sessionStorage.clear();
  app = openApplication();
  globalThis.CORVANE_CONFIG = {
    services: { google: { clientId: 'client', redirectUri: `${location.origin}/google`, apiUrl: location.origin } },
  };
  service = new FakeDrive();
  // Comes after the configuration and the fake, so that both are in place for whatever the client
  // reads or requests.
  client = app.drive = new DriveClient(app);
});

afterEach(() => {
  client.setUser(null);
  app.getCurrentFile()?.destroy();
  app.destroy();
  globalThis.CORVANE_CONFIG = undefined;
  // A static flag that one of the tests turns on; left alone, it would reach the tests that
  // follow.
  CorvaneFileSync.ENABLE_SOCKETS = false;
  vi.restoreAllMocks();
});

describe('signing in', () => {
  it('asks the user once for all that need it, and remembers the account without its token', async () => {
    const { id } = service.store({}, createXml('A'));
    const { urls } = signInBy('onGoogleDriveCallback', () => service.createToken());
    // Both files need a token at the same moment, yet one dialog and one window have to serve
    // them.
    const files = Promise.all([open(id), open(id)]);
    await expect.poll(() => document.querySelectorAll('.geBtnDialog').length).toBe(1);
    findButton('Sign in')!.click();
    expect((await files)[0].getTitle()).toBe('plan.kestle');
    expect(urls).toHaveLength(1);
    // 'state-1' is what the fake gave for getState, so this shows that the state makes its way
    // into the sign-in address.
    expect(new URL(urls[0]).searchParams.get('state')).toContain('token=state-1');
    expect(document.querySelector('.geBtnDialog')).toBeNull();
    expect(client.getUsersList()).toMatchObject([{ displayName: 'Anna', isCurrent: true }]);
    expect(localStorage.gDriveAuthInfo).not.toContain(service.token);
  });

  it('a window that was not opened for it, or a closed one, signs nobody in', async () => {
    const { id } = service.store({}, createXml('A'));
    const { urls } = signInBy('onGoogleDriveCallback', () => {
      // The callback is called with a valid token, but names the page itself as the window, not
      // the one opened for signing in. The record must be ignored.
      (globalThis as any).onGoogleDriveCallback(service.createToken(), window);
      return undefined;
    });
    // The rejection is wrapped in an object, so that one without a cause can be told from success.
    // It also keeps the promise handled while the test goes on.
    const result = open(id).catch(cause => ({ cause }));
    await expect.poll(() => document.querySelector('.geBtnDialog')).not.toBeNull();
    findButton('Sign in')!.click();
    await expect.poll(() => urls).toHaveLength(1);
    // The slot is emptied when the attempt is over; only then does it mean something that there is
    // no user.
    await expect.poll(() => (globalThis as any).onGoogleDriveCallback).toBeNull();
    expect(client.user).toBeNull();
    app.hideDialog(true);
    // Closing the dialog counts as giving up, which rejects without a cause.
    expect(await result).toEqual({ cause: undefined });
  });

  it('a refused token is renewed silently', async () => {
    service.isRemembered = true;
    const file = await open(service.store({}, createXml('A')).id);
    // The client still holds 'token-1', so its next request gets 401 and it has to fetch the new
    // token by itself.
    service.token = 'token-2';
    relabel(app, 'B');
    await saveFile(file);
    expect(service.files.get(file.getId())!.content).toContain('value="B"');
  });

  // Only a positive lifetime without an error plans a renewal. The empty record stands for a
  // lifetime that can't be parsed.
  it.each([
    [{ expires_in: 3600 }, true],
    [{ expires_in: 0 }, false],
    [{ expires_in: 3600, error: 'x' }, false],
    [{} as any, false],
  ])('a token of %o is renewed in time: %s', (record, isRenewed) => {
    client.resetTokenRefresh(record);
    expect(client.tokenRefreshThread !== null).toBe(isRenewed);
  });

  it('forgets one account at a time', () => {
    const user = (id: string): any => ({ id, displayName: id });
    for (const id of ['a', 'b']) {
      client.setUser(user(id));
      client.setPersistentToken({ expires: 1, remember: true });
    }
    // The account that was set last is the current one and comes first.
    expect(client.getUsersList().map(({ id }) => id)).toEqual(['b', 'a']);
    client.clearPersistentToken();
    // With b gone, a moves up as the current account. Its expiry is 0 and no longer the stored 1,
    // so it has to get a new token.
    expect(JSON.parse(client.getPersistentToken()!).current).toEqual({ userId: 'a', expires: 0, remember: true });
    client.clearPersistentToken();
    expect(client.getPersistentToken()).toBe('{}');
  });
});

describe('files', () => {
  beforeEach(() => {
    service.isRemembered = true;
  });

  it('what is saved can be opened again, with the marks that tell versions apart', async () => {
    // Cyrillic in title and content shows that the upload keeps text beyond ASCII, in the metadata
    // as well as in the base64 part.
    const file = await run<DriveFile>((success, error) =>
      client.insertFile('схема.kestle', createXml('Я'), 'folder', success, error),
    );
    expect(service.files.get(file.getId())!.descriptor).toMatchObject({ title: 'схема.kestle' });
    app.fileLoaded(file);
    relabel(app, 'Ж');
    await saveFile(file);
    expect(file.isModified()).toBe(false);
    const { properties, thumbnail } = service.files.get(file.getId())!.descriptor as any;
    expect(properties.map(({ key }: any) => key)).toEqual(['channel', 'key', 'secret', 'checksum']);
    // The pattern allows - and _ but neither + nor /: the picture has to be in the URL variant of
    // base64.
    expect(thumbnail.image).toMatch(/^[\w-]+=*$/);
    const again = await open(file.getId());
    expect(again.getData()).toContain('value="Ж"');
    // The checksum is calculated again from the content that was read back. It is null if the
    // secret in the property doesn't fit, so this covers both.
    expect(again.getDescriptorChecksum(again.desc)).toBe(
      String(app.getHashValueForPages(app.getPagesForXml(again.getData()))),
    );
  });

  it('never writes over what others wrote unseen', async () => {
    const file = await open(service.store({}, createXml('A')).id);
    // Without `sync` the file hears nothing of the other version, and the conflict has to show in
    // the write itself.
    file.sync?.destroy();
    file.sync = null;
    // Storing under the same id gives a new etag and a new revision, while the open file keeps the
    // old ones.
    service.store(file.desc, createXml('theirs'), file.getId());
    relabel(app, 'mine');
    await expect(saveFile(file)).rejects.toBeUndefined();
    expect(service.files.get(file.getId())!.content).toContain('theirs');
    expect(file.inConflictState).toBe(true);
    // The same save with `true` writes over the other version, and the conflict is over.
    await saveFile(file, true);
    expect(service.files.get(file.getId())!.content).toContain('mine');
    expect(file.inConflictState).toBe(false);
  });

  it('another tag without another version is no conflict', async () => {
    const file = await open(service.store({}, createXml('A')).id);
    file.sync?.destroy();
    file.sync = null;
    // Only the etag differs; the revision id is the same, so the content hasn't changed. A new
    // object is put in, which leaves the descriptor of the open file untouched.
    service.files.get(file.getId())!.descriptor = { ...file.desc, etag: 'shared' };
    relabel(app, 'mine');
    await saveFile(file);
    // The first upload already has the new tag, so the client must have learned of it before
    // writing.
    expect(service.find('PUT', /upload/)[0].headers['If-Match']).toBe('shared');
  });

  it('another name keeps the content, another extension changes its form', async () => {
    const file = await open(service.store({ title: 'a.kestle' }, createXml('A')).id);
    await run((success, error) => file.rename('b.kestle', success, error));
    expect(file.getTitle()).toBe('b.kestle');
    // With the same extension only the metadata changes, and nothing is uploaded.
    expect(service.find('PUT', /upload/)).toHaveLength(0);
    await run((success, error) => file.rename('b.svg', success, error));
    expect(service.files.get(file.getId())!.content).toContain('<svg');
  });

  it.each([false, true])('a copy has the changes that are not saved yet (others see them: %s)', async isRealtime => {
    // Set before the file is opened, so that its synchronisation starts in the mode under test.
    CorvaneFileSync.ENABLE_SOCKETS = isRealtime;
    const file = await open(service.store({}, createXml('A')).id);
    const original = file.getId();
    relabel(app, 'B');
    await run((success, error) => file.saveAs('copy.kestle', success, error));
    expect(file.getId()).not.toBe(original);
    expect(service.files.get(file.getId())!.content).toContain('value="B"');
    // The change went only to the copy; the original still has what was stored.
    expect(service.files.get(original)!.content).toContain('value="A"');
    relabel(app, 'C');
    // Added later, so it goes before the fake's own route. The copy itself succeeds and only the
    // save into it fails, after which the change must still count as unsaved.
    service.on('PUT', /upload/, () => ({ status: 500 }));
    await expect(run((success, error) => file.saveAs('next.kestle', success, error))).rejects.toBeDefined();
    expect(file.isModified()).toBe(true);
  });

  it('"Make a copy" asks for the name and the place, and goes on with the copy', async () => {
    const file = await open(service.store({}, createXml('A')).id);
    const original = file.getId();
    relabel(app, 'B');
    app.actions.get('makeCopy')!.funct();
    document.querySelector<HTMLInputElement>('.geCreateDialog input')!.value = 'next.kestle';
    findButton('Create')!.click();
    // The id changes as soon as the copy exists, but the content follows with the save. Waiting
    // for the id alone would look at the copy too early.
    await expect.poll(() => file.getId() !== original && !file.isModified()).toBe(true);
    expect(file.getTitle()).toBe('next.kestle');
    expect(service.files.get(file.getId())!.content).toContain('value="B"');
    expect(service.files.get(original)!.content).toContain('value="A"');

    // This time the dialog offers another place: the file that is open afterwards belongs to the
    // device and has the same content.
    app.actions.get('makeCopy')!.funct();
    findButton('This device')!.click();
    await expect.poll(() => app.getCurrentFile()!.getMode()).toBe('device');
    expect(app.getCurrentFile()!.getData()).toContain('value="B"');
  });

  it('a link to something else leads no request, and no token, there', async () => {
    // As a bare path, the dots would climb out of the address for files and the # would cut off
    // whatever follows. The id has to be refused with 404 before anything is requested.
    await expect(open('../../../storage/file?alt=media#')).rejects.toMatchObject({ code: 404 });
    expect(service.find('GET', /^\/storage/)).toHaveLength(0);
  });

  it('searches with quotes in the text', async () => {
    // The fake has no route for lists, so the test brings one.
    service.on('GET', /\/files$/, () => ({ status: 200, body: { items: [] } }));
    await run((success, error) => client.listFiles("Anna's", null, true, success, error));
    const query = service.find('GET', /\/files$/)[0].url.searchParams.get('q');
    // The quote in the text has a backslash before it, or it would end the string in the query.
    // The `true` in the call shows up as the condition on owners.
    expect(query).toContain("title contains 'Anna\\'s' and 'me' in owners");
  });

  it('deleted comments and replies are gone; replies know their comment', async () => {
    const file = await open(service.store({}, createXml('A')).id);
    const author = { isAuthenticatedUser: true };
    const reply = { content: 'reply', author, replyId: 'r' };
    const items = [
      { commentId: 'c', content: 'comment', author, status: 'resolved', replies: [reply, { ...reply, deleted: true }] },
      { commentId: 'd', content: 'gone', author, deleted: true },
    ];
    // The list comes in two parts.
    service.on('GET', /\/comments$/, ({ url }) => ({
      status: 200,
      body: url.searchParams.has('pageToken') ? { items } : { items: [], nextPageToken: 'next' },
    }));
    const comments = await run<any[]>((success, error) => file.getComments(success, error));
    // The first part was empty but named a successor, so the comment is found only if loading goes
    // on. The reply has the id of its comment, and the author is the signed-in user.
    expect(comments).toMatchObject([
      { id: 'c', isResolved: true, user: client.user, replies: [{ id: 'r', pCommentId: 'c' }] },
    ]);
    expect(comments[0].replies).toHaveLength(1);
  });
});

it('there is a picture for files that have none', () => {
  expect(getPlaceholderThumbnail().image.length).toBeGreaterThan(500);
});
