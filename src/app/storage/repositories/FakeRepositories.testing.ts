/*
 * Answers the requests of the repository clients from files held in memory, so that reads, commits
 * and refusals can be checked without a server. Each service registers its routes by method and
 * address pattern in its constructor, then puts a token check over them. Contents travel as Base64
 * and are kept as plain text under `branch:path`. Storing a file gives it a new version, and an
 * update has to name the version it replaces, which is how a conflict arises.
 */
import { encodeText } from '../contents';
import { FakeService } from '../FakeService.testing';

interface StoredFile {
  text: string;
  version: string;
}

/** The sign-in address of a deployment and a service with files of one repository in it, in memory. */
abstract class FakeRepository extends FakeService {
  /** The stored files, by branch and path. */
  readonly files = new Map<string, StoredFile>();
  /**
   * Compared at each request, not when the routes are registered: a test that sets `token-2` makes
   * `token-1` invalid from then on.
   */
  token = 'token-1';
  isRemembered = true;
  /**
   * Counts over all files and branches, so no two stored versions share a name: `v1`, then `v2`,
   * even for the same text.
   */
  protected count = 0;

  constructor() {
    super();
    // The state is given out even to a user who isn't remembered, since signing in needs it before
    // there is a token.
    this.on('GET', /^\/sign-in$/, ({ url }) => {
      if (url.searchParams.has('getState')) return { status: 200, body: 'state-1' };
      return this.isRemembered ? { status: 200, body: { access_token: this.token } } : { status: 401 };
    });
  }

  /**
   * Checks no version, so a test can call it to play another user who changes a file meanwhile.
   */
  store(branch: string, path: string, text: string): StoredFile {
    const file = { text, version: `v${++this.count}` };
    this.files.set(`${branch}:${path}`, file);
    return file;
  }

  protected findFile(branch: string, path: string): StoredFile | undefined {
    return this.files.get(`${branch}:${path}`);
  }

  /** Requests below `path` need the token. */
  protected guard(path: RegExp): void {
    // The space before the token lets any scheme pass, but no longer token that merely ends alike.
    // A request without the header gets 401 as well; null leaves it to the other routes.
    for (const method of ['GET', 'HEAD', 'PUT', 'POST']) {
      this.on(method, path, ({ headers }) =>
        headers.Authorization?.endsWith(` ${this.token}`)
          ? null
          : { status: 401, body: { message: 'Bad credentials' } },
      );
    }
  }
}

/**
 * `atob` gives one character per byte, so the bytes still have to be read as UTF-8: Ж arrives as
 * 208 and 150.
 */
const decode = (base64: string): string =>
  new TextDecoder().decode(Uint8Array.from(atob(base64), character => character.charCodeAt(0)));

const readPath = (path: string): string => decodeURIComponent(path);

/** The repository "anna/plans". */
export class FakeGitHub extends FakeRepository {
  constructor() {
    super();
    const contents = /^\/api\/repos\/anna\/plans\/contents\/(.*)$/;
    const describe = (path: string, { version }: StoredFile): object => ({
      ...{ name: path.split('/').at(-1), path, sha: version },
      download_url: `${location.origin}/raw/${path}`,
    });
    this.on('GET', /^\/api\/user$/, () => ({ status: 200, body: { id: 7, login: 'anna', email: 'anna@example.org' } }));
    for (const method of ['GET', 'HEAD']) {
      this.on(method, contents, ({ url }, [, encoded]) => {
        const [branch, path] = [url.searchParams.get('ref')!, readPath(encoded)];
        const file = this.findFile(branch, path);
        if (!file) return null;
        const headers = { Etag: `W/"${file.version}"` };
        // The service breaks lines.
        const content = encodeText(file.text).replace(/(.{60})/g, '$1\n');
        return { status: 200, headers, body: { ...describe(path, file), content, encoding: 'base64' } };
      });
    }
    // Creates and updates alike. With `v2` stored, a body without `sha` gets 422 and one with `v1`
    // gets 409; where no file exists, `sha` isn't looked at. The answer carries the new version
    // for the next write.
    this.on('PUT', contents, ({ body }, [, encoded]) => {
      const { branch, sha, content } = JSON.parse(body);
      const path = readPath(encoded);
      const file = this.findFile(branch, path);
      if (file && !sha) return { status: 422, body: { message: 'Invalid request.\n\n"sha" wasn\'t supplied.' } };
      if (file && file.version !== sha) return { status: 409, body: { message: `${path} does not match ${sha}` } };
      return { status: 200, body: { content: describe(path, this.store(branch, path, decode(content))) } };
    });
    this.on('GET', /^\/api\/user\/repos$/, () => ({
      status: 200,
      body: [{ name: 'plans', owner: { login: 'anna' } }],
    }));
    // A single branch, so the picker goes straight to its files; the slash in its name shows
    // whether it is encoded as one step.
    this.on('GET', /^\/api\/repos\/anna\/plans\/branches$/, () => ({ status: 200, body: [{ name: 'a/b' }] }));
    this.on('GET', /^\/api\/repos\/anna\/plans\/contents\/$/, ({ url }) => ({
      status: 200,
      body: [...this.files.keys()]
        .filter(key => key.startsWith(`${url.searchParams.get('ref')}:`))
        .map(key => ({ name: key.split(':')[1], type: 'file' })),
    }));
    // `/sign-in` lies outside of this pattern and so needs no token.
    this.guard(/^\/api\//);
  }
}

/** The project "anna/team/plans", in a group inside of another. */
export class FakeGitLab extends FakeRepository {
  constructor() {
    super();
    const files = /^\/gitlab\/api\/v4\/projects\/anna%2Fteam%2Fplans\/repository\/files\/(.*)$/;
    this.on('GET', /^\/gitlab\/api\/v4\/user$/, () => ({ status: 200, body: { id: 7, username: 'anna' } }));
    for (const method of ['GET', 'HEAD']) {
      this.on(method, files, ({ url }, [, encoded]) => {
        const path = readPath(encoded);
        const file = this.findFile(url.searchParams.get('ref')!, path);
        if (!file) return null;
        const record = { file_name: path.split('/').at(-1), file_path: path, last_commit_id: file.version };
        return { status: 200, body: { ...record, content: encodeText(file.text), encoding: 'base64' } };
      });
    }
    this.on('POST', files, ({ body }, [, encoded]) => {
      const { branch, content } = JSON.parse(body);
      const path = readPath(encoded);
      if (this.findFile(branch, path))
        return { status: 400, body: { message: 'A file with this name already exists' } };
      this.store(branch, path, decode(content));
      return { status: 201, body: { file_path: path, branch } };
    });
    // A missing file has no version, so an update that names one is refused too. The answer holds
    // no version; a client that needs the new one has to read it.
    this.on('PUT', files, ({ body }, [, encoded]) => {
      const { branch, content, last_commit_id } = JSON.parse(body);
      const path = readPath(encoded);
      if (this.findFile(branch, path)?.version !== last_commit_id) return { status: 400, body: { message: 'Changed' } };
      this.store(branch, path, decode(content));
      return { status: 200, body: { file_path: path, branch } };
    });
    this.on('HEAD', /^\/gitlab\/api\/v4\/projects\/anna%2Fteam%2Fplans\/repository\/(tree|branches)$/, () => ({
      status: 200,
    }));
    this.on('GET', /^\/gitlab\/api\/v4\/projects$/, () => ({
      status: 200,
      body: [{ path: 'plans', namespace: { full_path: 'anna/team' } }],
    }));
    this.on('GET', /plans\/repository\/branches$/, () => ({ status: 200, body: [{ name: 'a/b' }] }));
    this.on('GET', /plans\/repository\/tree$/, () => ({
      status: 200,
      body: [...this.files.keys()].map(key => ({ name: key.split(':')[1], type: 'blob' })),
    }));
    this.guard(/^\/gitlab\//);
  }
}
