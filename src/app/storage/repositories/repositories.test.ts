/*
 * Runs the GitHub and GitLab clients through one set of tests, each against an in-memory service
 * of its own, then checks separately which GitLab servers are accepted. Before each shared test an
 * app is opened, the configuration is stubbed, and a fresh service and client are made, in this
 * order. Where an action brings up a dialog, the test starts it without awaiting it, answers the
 * dialog and then awaits the outcome; awaited sooner, it would wait for an answer that never
 * comes.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { App } from '../../App';
import { openApplication } from '../../menus/openApplication.testing';
import { click, createXml, findButton, openFile, relabel, run, saveFile } from '../documents.testing';
import { signInBy } from '../FakeService.testing';
import { GitHubClient } from '../github/GitHubClient';
import type { GitHubFile } from '../github/GitHubFile';
import { GitLabClient } from '../gitlab/GitLabClient';
import { FakeGitHub, FakeGitLab } from './FakeRepositories.testing';
import type { RepositoryClient } from './RepositoryClient';

let app: App;

/**
 * The addresses share the page's origin and begin as the patterns of the fake services do, with
 * `/api` and `/gitlab`; otherwise no route would match.
 */
const settings = {
  github: { baseUrl: `${location.origin}/api`, baseHostUrl: location.origin },
  gitlab: { baseHostUrl: `${location.origin}/gitlab` },
};
const registration = { clientId: 'client', redirectUri: `${location.origin}/sign-in` };

const services = [
  { name: 'GitHub', field: 'gitHub', Fake: FakeGitHub, Client: GitHubClient, project: 'anna/plans', letter: 'H' },
  { name: 'GitLab', field: 'gitLab', Fake: FakeGitLab, Client: GitLabClient, project: 'anna/team/plans', letter: 'A' },
] as const;

// Runs after the separate test at the end too, which is why that one assigns `app`. A test that
// only cancels leaves no current file, hence the `?.`.
afterEach(() => {
  app.getCurrentFile()?.destroy();
  app.destroy();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe.each(services)('$name', ({ name, field, Fake, Client, project, letter }) => {
  let service: FakeGitHub | FakeGitLab;
  let client: RepositoryClient;

  beforeEach(() => {
    sessionStorage.clear();
    app = openApplication();
    // Has to stand before the client is made: the GitLab constructor checks its server against it
    // and throws for an unknown one.
    vi.stubGlobal('CORVANE_CONFIG', {
      services: Object.fromEntries(Object.entries(settings).map(([mode, own]) => [mode, { ...registration, ...own }])),
    });
    service = new Fake();
    client = app[field] = new Client(app);
    client.setPersistentToken('remembered');
  });

  // The branch is encoded to stay one step: `a/b` becomes `a%2Fb`, else its `b` would look like
  // part of the path.
  const open = (path: string, branch = 'main'): Promise<GitHubFile> =>
    openFile(app, client, `${project}/${encodeURIComponent(branch)}/${path}`);

  const commit = async (message: string): Promise<void> => {
    await expect.poll(() => document.querySelector('.geFilenameDialog input')).not.toBeNull();
    document.querySelector<HTMLInputElement>('.geFilenameDialog input')!.value = message;
    await click('OK');
  };

  it('asks whoever is not remembered to sign in, and remembers that without the token', async () => {
    client.clearPersistentToken();
    service.isRemembered = false;
    service.store('main', 'a.kestle', createXml('A'));
    const { urls } = signInBy(client.callbackName, () => ({ access_token: service.token }));
    const file = open('a.kestle');
    await click('Sign in');
    expect((await file).getTitle()).toBe('a.kestle');
    expect(new URL(urls[0]).searchParams.get('state')).toBe(`cId=client&domain=${location.hostname}&token=state-1`);
    expect(client.user?.displayName).toBe('anna');
    expect(JSON.stringify({ ...localStorage })).not.toContain(service.token);
    client.logout();
    expect([client.user, client.accessToken, client.getPersistentToken()]).toEqual([null, null, null]);
  });

  it('shows the window of the service again when it is asked for once more, and closes it with the question', async () => {
    service.isRemembered = false;
    const signIn = { closed: false, close: vi.fn(), focus: vi.fn(), location: { href: '' } };
    vi.spyOn(window, 'open').mockReturnValue(signIn as unknown as Window);
    // The handler is attached at once, so the rejection never goes unhandled, and the wrapping
    // tells a cancelled opening, `{ cause: undefined }`, from a file.
    const isCancelled = open('a.kestle').catch(cause => ({ cause }));
    await click('Sign in');
    await expect.poll(() => signIn.location.href).not.toBe('');
    await click('Sign in');
    expect(signIn.focus).toHaveBeenCalledOnce();
    app.hideDialog(true);
    expect([await isCancelled, app.spinner.active]).toEqual([{ cause: undefined }, false]);
    expect(signIn.close).toHaveBeenCalled();
  });

  it('closes its window with the question also before the service has shown there', async () => {
    service.isRemembered = false;
    const signIn = { closed: false, close: () => (signIn.closed = true), location: { href: '' } };
    vi.spyOn(window, 'open').mockReturnValue(signIn as unknown as Window);
    const isCancelled = open('a.kestle').catch(cause => ({ cause }));
    await click('Sign in');
    // Unlike above, this doesn't wait for `href` to be set, so the dialog goes while the window is
    // still empty.
    app.hideDialog(true);
    expect([await isCancelled, signIn.closed]).toEqual([{ cause: undefined }, true]);
  });

  it('gives up when the user does, and when the service refuses the new token', async () => {
    service.isRemembered = false;
    const isCancelled = open('a.kestle').catch(cause => ({ cause }));
    await expect.poll(() => findButton('Sign in')).toBeDefined();
    app.hideDialog(true);
    expect(await isCancelled).toEqual({ cause: undefined });
    // The service accepts `token-1` alone, so `other` gets 401 even right after signing in.
    signInBy(client.callbackName, () => ({ access_token: 'other' }));
    const isRefused = open('a.kestle').catch(cause => cause);
    await click('Sign in');
    expect(await isRefused).toEqual({ message: 'Access denied' });
  });

  it('writes commits with the message of the user, also with a renewed token', async () => {
    // `%`, `#` and the slash in the branch change the meaning of an address if left unencoded; the
    // Cyrillic letters test the way through UTF-8 and Base64.
    service.store('a/b', 'планы/100% #1.kestle', createXml('Я'));
    const file = await open('планы/100% #1.kestle', 'a/b');
    relabel(app, 'Ж');
    // The client still holds `token-1`, so its save can't succeed until it has fetched `token-2`
    // from `/sign-in`.
    service.token = 'token-2';
    const saved = saveFile(file);
    await commit('why');
    await saved;
    expect(service.files.get('a/b:планы/100% #1.kestle')!.text).toContain('value="Ж"');
    expect(JSON.parse(service.find('PUT', /./)[0].body)).toMatchObject({ branch: 'a/b' });
    // Searched for as text, so the check holds whatever field a service takes the message in.
    expect(service.find('PUT', /./)[0].body).toContain('"why"');
    expect(file.isModified()).toBe(false);
    const again = await run<GitHubFile>((success, error) =>
      client.getFile(decodeURIComponent(file.getHash().slice(1)), success as any, error),
    );
    expect([file.getHash()[0], again.getCurrentEtag()]).toEqual([letter, file.getCurrentEtag()]);
  });

  it('never writes over what others wrote, and asks for the message only once', async () => {
    service.store('main', 'a.kestle', createXml('A'));
    const file = await open('a.kestle');
    // The service moves on to `v2` while the open file still knows `v1`, so the save below is
    // refused.
    service.store('main', 'a.kestle', createXml('theirs'));
    relabel(app, 'mine');
    const failed = saveFile(file).catch(cause => cause);
    await commit('why');
    expect(await failed).toMatchObject({ commitMessage: 'why' });
    expect(service.files.get('main:a.kestle')!.text).toContain('theirs');
    // Overwriting takes the present version instead of the known one. The message is handed over,
    // so no dialog appears that would need `commit`.
    await saveFile(file, true, 'why');
    expect(service.files.get('main:a.kestle')!.text).toContain('mine');
  });

  it('a new file is written with its first save, and replaces another only if the user agrees', async () => {
    service.store('main', 'a.kestle', createXml('A'));
    // With `isWritten` false and a folder given, neither a message nor a folder is asked for; a
    // taken name alone brings up a question.
    const insert = (title: string): Promise<GitHubFile> =>
      run((success, error) => client.insertFile(title, createXml('new'), success, error, false, `${project}/main/`));
    const declined = insert('a.kestle').catch(cause => ({ cause }));
    await click('Cancel');
    expect(await declined).toEqual({ cause: undefined });
    const file = await insert('b.kestle');
    expect([service.files.has('main:b.kestle'), file.isModified()]).toEqual([false, true]);
    const saved = run((success, error) => file.saveFile('b.kestle', false, success, error));
    await commit('first');
    await saved;
    expect(service.files.get('main:b.kestle')!.text).toContain('new');
    expect(file.isModified()).toBe(false);
  });

  it('is walked through in a dialog; a single branch needs no choice', async () => {
    service.store('a/b', 'a.kestle', createXml('A'));
    const picked = run<string[]>(success => client.pickFile((...places) => success(places)));
    const steps = (): string | undefined => document.querySelector('.geFilePath')?.textContent ?? undefined;
    await expect.poll(() => document.querySelector('.geFileRow')?.textContent).toBe(project);
    // Enters the repository. Its list of branches has one entry, so the picker opens that too and
    // the next row is already a file.
    document.querySelector('.geFileRow')!.dispatchEvent(new MouseEvent('dblclick'));
    await expect.poll(() => document.querySelector('.geFileRow')?.textContent).toBe('a.kestle');
    expect(steps()).toBe(`${name} > ${project} > a/b`);
    await click('Open');
    const [location, address] = await picked;
    // The location keeps the branch as one encoded step, while the address of the page spells it
    // out as `a/b`.
    expect(location).toBe(`${project}/a%2Fb/a.kestle`);
    expect(address.endsWith(`/${project}/blob/a/b/a.kestle`)).toBe(true);
  });

  it('names never lead requests elsewhere', async () => {
    await expect(open('../../../user')).rejects.toMatchObject({ message: 'File not found' });
    // Signing in may ask for the user once; a second such request would mean that the path had led
    // there.
    expect(service.requests.filter(({ url }) => /\/(api|v4)\/user$/.test(url.pathname)).length).toBeLessThan(2);
  });
});

it('a link names no GitLab server that the deployment does not know', () => {
  app = openApplication();
  const known = 'https://git.example.org';
  vi.stubGlobal('CORVANE_CONFIG', { services: { gitlab: { ...registration, servers: { other: known } } } });
  vi.stubGlobal('urlParams', { gitlab: 'x' });
  vi.stubGlobal('CORVANE_GITLAB_URL', 'https://evil.example.org');
  expect(() => new GitLabClient(app)).toThrow('not among the servers');
  // An address that the configuration lists is accepted, here under the id `other`, and requests
  // go to `/api/v4` below it.
  vi.stubGlobal('CORVANE_GITLAB_URL', known);
  vi.stubGlobal('CORVANE_GITLAB_ID', 'other');
  expect(new GitLabClient(app).baseUrl).toBe(`${known}/api/v4`);
});
