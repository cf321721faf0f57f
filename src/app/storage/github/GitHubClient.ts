/*
 * Reads, lists and commits documents through GitHub's REST interface, filling in the steps that
 * the base class for repositories leaves to each service. A location is split into a place, the
 * place becomes a request path, and the answer is turned into a descriptor. The blob hash in that
 * descriptor ties a later write to the version that was read: it goes out with the commit, and the
 * service refuses it if the file has changed since.
 */
import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import { MODE_GITHUB } from '../../files/modes';
import { decodeText, encodePath, encodeStep } from '../addresses';
import type { RequestOptions } from '../CorvaneClient';
import { RepositoryClient } from '../repositories/RepositoryClient';
import type {
  RepositoryDescriptor,
  RepositoryError,
  RepositoryPlace,
  StoredVersion,
} from '../repositories/repositoryTypes';
import { readServiceSettings } from '../serviceSettings';
import { GitHubFile } from './GitHubFile';
import { GitHubLibrary } from './GitHubLibrary';

/** What a deployment says of its registration at the service. */
const defaultSettings = {
  clientId: '',
  redirectUri: '',
  baseUrl: 'https://api.github.com',
  baseHostUrl: 'https://github.com',
  /** A page that explains how the editor gets access to repositories. */
  helpUrl: '',
};

const getPath = ({ org, repo }: Pick<RepositoryPlace, 'org' | 'repo'>): string =>
  `/repos/${encodeStep(org)}/${encodeStep(repo)}`;

const getContentsPath = (place: RepositoryPlace): string => `${getPath(place)}/contents/${encodePath(place.path)}`;

/** Documents in repositories on GitHub. */
export class GitHubClient extends RepositoryClient {
  readonly mode = MODE_GITHUB;
  readonly File = GitHubFile;
  readonly Library = GitHubLibrary;
  readonly callbackName = 'onGitHubCallback';
  readonly signInWindowName = 'ghauth';
  /**
   * Must stand before the fields that copy from it: initialisers run from top to bottom, and only
   * after the base constructor has returned, so that constructor can't use any of them.
   */
  readonly settings = readServiceSettings(MODE_GITHUB, defaultSettings, ['clientId', 'redirectUri']);
  clientId = this.settings.clientId;
  redirectUri = this.settings.redirectUri;
  baseUrl = this.settings.baseUrl;
  baseHostUrl = this.settings.baseHostUrl;
  authToken = 'token';
  maxFileSize = 1_000_000;
  maxFileSizeText = '1 MB';

  constructor(ui: App) {
    super(ui, 'gitHubAuthInfo');
  }

  getSignInAddress(state: string): string {
    return `${this.baseHostUrl}/login/oauth/authorize?client_id=${encodeURIComponent(this.clientId)}&state=${state}`;
  }

  protected async findPlace(location: string): Promise<RepositoryPlace> {
    // The location org/repo/main/x/a.kestle gives the branch main and the path x/a.kestle. A slash
    // within a branch name has to be encoded in the location, or the rest of the name would land
    // in the path. With fewer than three steps there is no branch, and the file counts as not
    // found.
    const [org, repo, ref, ...path] = location.split('/');
    if (!ref) throw { message: qzResources.get('fileNotFound') };
    return { org, repo, ref, path: path.join('/') };
  }

  /** The time keeps browsers from answering with an older version. */
  private readContents(place: RepositoryPlace, options?: RequestOptions) {
    const ref = encodeURIComponent(decodeText(place.ref));
    return this.execute(`${getContentsPath(place)}?ref=${ref}&t=${Date.now()}`, options);
  }

  protected async readStored(place: RepositoryPlace): Promise<StoredVersion> {
    const record = JSON.parse((await this.readContents(place)).getText());
    let { content } = record;
    // Large files come without their content.
    if (!content && record.size) ({ content } = await this.fetch(`${getPath(place)}/git/blobs/${record.sha}`));
    // An empty file has empty content and the size 0, so it skips the blob and passes here. A
    // folder is answered with an array, which has no content, and fails.
    if (typeof content !== 'string') throw { message: qzResources.get('errorLoadingFile') };
    return { descriptor: this.createDescriptor(place, record), content };
  }

  private createDescriptor(
    { org, repo, ref }: RepositoryPlace,
    { name, path, sha, html_url, download_url }: RepositoryDescriptor,
  ): RepositoryDescriptor {
    return { org, repo, ref, name, path, sha, html_url, download_url };
  }

  protected async readEtag(place: RepositoryPlace): Promise<string | null> {
    try {
      return await this.getSha(place);
    } catch (cause) {
      // Null means that the name is free. Other failures go on to the caller, or a lost connection
      // would look like a missing file.
      if ((cause as RepositoryError | undefined)?.status === 404) return null;
      throw cause;
    }
  }

  private async getSha(place: RepositoryPlace): Promise<string> {
    // HEAD brings the hash without the content. The quotes are cut off, also for a weak tag:
    // W/"abc" gives abc.
    const { request } = await this.readContents(place, { method: 'HEAD' });
    const sha = /"([^"]*)"/.exec(request!.getResponseHeader('Etag') ?? '')?.[1];
    if (!sha) throw { message: qzResources.get('errorLoadingFile') };
    return sha;
  }

  protected describe(
    { org, repo, ref, path }: RepositoryPlace,
    name: string,
    sha: string | null,
  ): RepositoryDescriptor {
    return { org, repo, ref, path, name, sha };
  }

  protected async writeFile(
    place: RepositoryDescriptor,
    sha: string | null,
    message: string,
    content: string,
  ): Promise<RepositoryDescriptor> {
    this.checkSize(content);
    const { path, ref } = place;
    // Without a hash the service creates the file, and refuses if there is one already; with a
    // hash it replaces just that version. An empty `sha` is left out like null.
    const body = JSON.stringify({ path, branch: decodeText(ref), message, content, ...(sha && { sha }) });
    try {
      const answer = await this.fetch(getContentsPath(place), { method: 'PUT', body });
      return this.createDescriptor(place, answer.content);
    } catch (cause) {
      // The service hides repositories in which the editor may not write.
      if ((cause as RepositoryError | undefined)?.status !== 404) throw cause;
      // Cancelling rejects here and ends the save. Trying again sends the same content and hash,
      // as often as the user asks for it.
      await this.showAuthorizeDialog();
      return this.writeFile(place, sha, message, content);
    }
  }

  /** Explains that the service refuses access. Resolves when the user wants to try again. */
  private showAuthorizeDialog(): Promise<void> {
    const { ui, baseHostUrl, clientId } = this;
    const { helpUrl } = this.settings;
    const resume = ui.spinner.pause();
    const text = (key: string): string => qzResources.get(key);
    return new Promise((resolve, reject) => {
      const retry = (): void => {
        resume();
        resolve();
      };
      // Opening the page settles nothing: the promise waits until the user chooses to retry or to
      // cancel.
      const authorize = (): void =>
        void ui.openLink(`${baseHostUrl}/settings/connections/applications/${encodeURIComponent(clientId)}`);
      const cancel = (): void => {
        ui.hideDialog();
        reject();
      };
      ui.openErrorDialog({
        title: text('accessDenied'),
        message: text('repositoryRefused'),
        main: { label: text('help'), action: () => ui.openLink(helpUrl) },
        retry,
        primary: { label: text('authorize'), action: authorize },
        extra: { label: text('cancel'), action: cancel },
        width: 480,
        hide: false,
      });
    });
  }

  // What the picker lists

  protected async fetchRepositories(page: number) {
    const { entries, hasMore } = await this.fetchEntries('/user/repos?sort=pushed', page);
    return { entries: entries.map(({ owner, name }) => ({ org: owner.login, repo: name })), hasMore };
  }

  protected fetchBranches(org: string, repo: string, page: number) {
    return this.fetchEntries(`${getPath({ org, repo })}/branches?`, page);
  }

  protected async fetchFolder(place: RepositoryPlace) {
    // The contents of a folder come as one array, without pages.
    const entries: { name: string; type: string }[] = JSON.parse((await this.readContents(place)).getText());
    return { entries: entries.map(({ name, type }) => ({ name, isFolder: type === 'dir' })), hasMore: false };
  }
}
