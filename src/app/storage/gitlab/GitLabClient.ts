/*
 * Keeps documents in projects of a GitLab server, where owners may be nested groups and the server
 * itself may be named at start-up. Settings are checked while the fields are set up, so an unknown
 * server stops the client from being built. A location is resolved by asking the server, reads
 * give the content with the id of the file's last commit, and writes send that id back so that a
 * change made in between is noticed. After a write the file is read again to learn its new id.
 */
import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import { MODE_GITLAB } from '../../files/modes';
import { decodeText, encodeStep } from '../addresses';
import { RepositoryClient } from '../repositories/RepositoryClient';
import type {
  RepositoryDescriptor,
  RepositoryError,
  RepositoryPlace,
  StoredVersion,
} from '../repositories/repositoryTypes';
import { readServiceSettings } from '../serviceSettings';
import { GitLabFile } from './GitLabFile';
import { GitLabLibrary } from './GitLabLibrary';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  clientId: '',
  redirectUri: '',
  baseHostUrl: 'https://gitlab.com',
  scope: 'api',
  /** Servers that start-up parameters may name: their addresses by the ids of the editor there. */
  servers: {} as Record<string, string>,
};

/**
 * The settings with the server that this window uses. The sign-in address gives out tokens by the id, so a link must not
 * send them to a server that the deployment doesn't know under this id.
 */
function readSettings(): typeof defaultSettings {
  const settings = readServiceSettings(
    MODE_GITLAB,
    {
      ...defaultSettings,
      baseHostUrl: globalThis.CORVANE_GITLAB_URL ?? defaultSettings.baseHostUrl,
      clientId: globalThis.CORVANE_GITLAB_ID ?? '',
    },
    ['redirectUri'],
  );
  // `clientId` isn't in the list above, so it's checked by hand, and only where no start-up
  // parameter names a server.
  if (!urlParams.gitlab && !urlParams['gitlab-id']) {
    if (!settings.clientId) throw new Error('settings missing: clientId');
    return settings;
  }
  const clientId = globalThis.CORVANE_GITLAB_ID ?? settings.clientId;
  const baseHostUrl = globalThis.CORVANE_GITLAB_URL ?? settings.baseHostUrl;
  // Id and address must match as a pair, character by character: a known id with another address
  // fails, and so does an address that differs in a final slash. `Object.hasOwn` keeps inherited
  // names such as constructor from counting as ids.
  const isKnown = Object.hasOwn(settings.servers, clientId) && settings.servers[clientId] === baseHostUrl;
  if (!isKnown) throw new Error(`${baseHostUrl} is not among the servers of the settings`);
  return { ...settings, clientId, baseHostUrl };
}

/**
 * Owner and project form one encoded step, since the server takes the full path as the id of a
 * project: g/sub and repo give g%2Fsub%2Frepo.
 */
const getPath = ({ org, repo }: Pick<RepositoryPlace, 'org' | 'repo'>): string =>
  `/projects/${encodeStep(`${org}/${repo}`)}`;

const getFilePath = (place: RepositoryPlace): string => `${getPath(place)}/repository/files/${encodeStep(place.path)}`;

const encodeRef = (ref: string): string => encodeURIComponent(decodeText(ref));

/** Documents in projects on a GitLab server. */
export class GitLabClient extends RepositoryClient {
  readonly mode = MODE_GITLAB;
  readonly File = GitLabFile;
  readonly Library = GitLabLibrary;
  readonly callbackName = 'onGitLabCallback';
  readonly signInWindowName = 'gitlabauth';
  readonly settings = readSettings();
  readonly scope = this.settings.scope;
  clientId = this.settings.clientId;
  redirectUri = this.settings.redirectUri;
  baseHostUrl = this.settings.baseHostUrl;
  baseUrl = `${this.baseHostUrl}/api/v4`;
  maxFileSize = 10_000_000;
  maxFileSizeText = '10 MB';

  constructor(ui: App) {
    super(ui, 'gitLabAuthInfo');
  }

  getSignInAddress(state: string): string {
    const [id, scope, uri] = [this.clientId, this.scope, this.redirectUri].map(encodeURIComponent);
    const query = `client_id=${id}&scope=${scope}&redirect_uri=${uri}&response_type=code&state=${state}`;
    return `${this.baseHostUrl}/oauth/authorize?${query}`;
  }

  /**
   * Owners are paths of groups, so only the server knows which step of a location is the branch: the longest owner is
   * tried first.
   */
  protected async findPlace(location: string, isFolder: boolean): Promise<RepositoryPlace> {
    const steps = location.split('/');
    // For g/sub/repo/main/a.kestle the first guess is owner g/sub, project repo, branch main; the
    // next is owner g, project sub, branch repo, path main/a.kestle. At least four steps are
    // needed, so a location of three is not found without a request. The guesses run one after
    // another, as the first match wins.
    for (let index = steps.length - 2; index >= 2; index--) {
      const place = {
        org: steps.slice(0, index - 1).join('/'),
        repo: steps[index - 1],
        ref: steps[index],
        path: steps.slice(index + 1).join('/'),
      };
      if (await this.isPlace(place, isFolder, steps.length)) return place;
    }
    throw { message: qzResources.get('fileNotFound') };
  }

  private async isPlace(place: RepositoryPlace, isFolder: boolean, length: number): Promise<boolean> {
    const { path } = place;
    const ref = encodeRef(place.ref);
    const folder = `${getPath(place)}/repository/`;
    // Projects without a commit have no tree.
    const list = length <= 4 ? 'branches?per_page=1&page=1' : `tree?path=${encodeURIComponent(path)}`;
    // With four steps there is just one guess, so for a folder the branch list is enough: it shows
    // that the project exists, even an empty one.
    try {
      await this.execute(isFolder ? `${folder}${list}&ref=${ref}` : `${getFilePath(place)}?ref=${ref}`, {
        method: 'HEAD',
      });
      return true;
    } catch (cause) {
      // Only a missing place leads to the next guess. Other failures end the search, or the user
      // would be told that the file doesn't exist.
      if ((cause as RepositoryError | undefined)?.status === 404) return false;
      throw cause;
    }
  }

  protected async readStored(place: RepositoryPlace): Promise<StoredVersion> {
    const record = await this.fetch(`${getFilePath(place)}?ref=${encodeRef(place.ref)}&t=${Date.now()}`);
    const { file_name: name, file_path: path, last_commit_id, content } = record;
    return { descriptor: this.describe({ ...place, path }, name, last_commit_id), content };
  }

  protected describe(place: RepositoryPlace, name: string, last_commit_id: string | null): RepositoryDescriptor {
    const { org, repo, ref, path } = place;
    const [html_url, raw] = ['blob', 'raw'].map(view => this.getPageAddress(place, view));
    return { org, repo, ref, path, name, last_commit_id, html_url, download_url: `${raw}?inline=false` };
  }

  protected async readEtag(place: RepositoryPlace): Promise<string | null> {
    try {
      // The id comes together with the content, so the whole file is read for it.
      return (await this.readStored(place)).descriptor.last_commit_id ?? null;
    } catch (cause) {
      if ((cause as RepositoryError | undefined)?.status === 404) return null;
      throw cause;
    }
  }

  protected async writeFile(
    place: RepositoryDescriptor,
    last_commit_id: string | null,
    commit_message: string,
    content: string,
  ): Promise<RepositoryDescriptor> {
    this.checkSize(content);
    const { path, name, ref } = place;
    const body = JSON.stringify({
      ...{ path: encodeURIComponent(path), branch: decodeText(ref), commit_message, content, encoding: 'base64' },
      ...(last_commit_id && { last_commit_id }),
    });
    // Without an id the file is created, which the server refuses if the name is taken; with one,
    // the server compares it with the file's last commit.
    await this.execute(getFilePath(place), { method: last_commit_id ? 'PUT' : 'POST', body });
    // The answer doesn't tell the commit. If others have written since, the next save has to notice it.
    const stored = await this.readStored(place);
    // Say c1 was read, this write made c2 and someone else c3: the contents differ, c1 is kept,
    // and the next save is refused as outdated. Taking c3 would let that save overwrite their work
    // unseen. The comparison needs both texts in the same base64 form.
    return stored.content === content ? stored.descriptor : this.describe(place, name, last_commit_id);
  }

  // Requests

  getTokenHeaders(): Record<string, string> {
    const { Authorization } = super.getTokenHeaders();
    return { Authorization, PRIVATE_TOKEN: Authorization, 'Content-Type': 'application/json' };
  }

  // What the picker lists

  protected async fetchRepositories(page: number) {
    const path = '/projects?membership=true&simple=true&order_by=last_activity_at';
    const { entries, hasMore } = await this.fetchEntries(path, page);
    // `full_path` holds all groups of the owner, as in g/sub, which `getPath` needs.
    return { entries: entries.map(entry => ({ org: entry.namespace.full_path, repo: entry.path })), hasMore };
  }

  protected fetchBranches(org: string, repo: string, page: number) {
    return this.fetchEntries(`${getPath({ org, repo })}/repository/branches?`, page);
  }

  protected async fetchFolder(place: RepositoryPlace, page: number) {
    const query = `path=${encodeURIComponent(place.path)}&ref=${encodeRef(place.ref)}`;
    const { entries, hasMore } = await this.fetchEntries(`${getPath(place)}/repository/tree?${query}`, page);
    return { entries: entries.map(({ name, type }) => ({ name, isFolder: type === 'tree' })), hasMore };
  }
}
