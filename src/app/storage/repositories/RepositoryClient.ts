import { qzResources } from '../../../core/util/qzResources';
import type { qzXmlRequest } from '../../../core/util/qzXmlRequest';
import { EditorUi } from '../../../editor/ui/EditorUi';
import { FilenameDialog } from '../../../editor/ui/FilenameDialog';
import type { CorvaneFile } from '../../files/CorvaneFile';
import { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { isSuccess } from '../../formats/resources/urls';
import { decodeText, encodePath, encodeStep } from '../addresses';
import type { RequestOptions } from '../CorvaneClient';
import { createContent, createDataUri, decodeContent, encodeText, isConverted } from '../contents';
import type { GitHubFile } from '../github/GitHubFile';
import { OAuthClient } from '../OAuthClient';
import { chooseFromTree, type TreeItem } from '../picker/TreePicker';
import { getService } from '../services';
import { reportTakenName } from '../takenNames';
import {
  getLocation,
  type RepositoryDescriptor,
  type RepositoryError,
  type RepositoryPlace,
  type StoredVersion,
} from './repositoryTypes';

type FileKind = new (ui: EditorUi, data: string, descriptor: RepositoryDescriptor) => GitHubFile;

/** A part of a list. */
interface Entries<T> {
  entries: T[];
  hasMore: boolean;
}

/** How many entries a list gets at once. */
const pageSize = 50;

/**
 * Keeps documents as files of repositories: each write is a commit, for which the user types a message. The services
 * add how they are asked.
 */
export abstract class RepositoryClient extends OAuthClient {
  /** The address that requests go to. */
  baseUrl = '';
  /** The address of the service's pages. */
  baseHostUrl = '';
  /** Stands before the token in requests. */
  authToken = 'Bearer';
  /** The most characters that a file may take as Base64, and the text that tells users of this limit. */
  maxFileSize = Number.POSITIVE_INFINITY;
  maxFileSizeText = '';

  abstract readonly mode: string;
  abstract readonly File: FileKind;
  abstract readonly Library: FileKind;

  /** Finds out what a location names. */
  protected abstract findPlace(location: string, isFolder: boolean): Promise<RepositoryPlace>;

  protected abstract readStored(place: RepositoryPlace): Promise<StoredVersion>;

  /** The etag of the stored version; null when there is no such file. */
  protected abstract readEtag(place: RepositoryPlace): Promise<string | null>;

  /** Describes a file that is to be written over the version `etag`, or anew. */
  protected abstract describe(place: RepositoryPlace, name: string, etag: string | null): RepositoryDescriptor;

  /** Makes a commit with the Base64 of a file, over the version `etag` only. */
  protected abstract writeFile(
    descriptor: RepositoryDescriptor,
    etag: string | null,
    message: string,
    content: string,
  ): Promise<RepositoryDescriptor>;

  // What the picker lists

  protected abstract fetchRepositories(page: number): Promise<Entries<{ org: string; repo: string }>>;
  protected abstract fetchBranches(org: string, repo: string, page: number): Promise<Entries<{ name: string }>>;
  protected abstract fetchFolder(
    place: RepositoryPlace,
    page: number,
  ): Promise<Entries<{ name: string; isFolder: boolean }>>;

  // Requests

  getTokenHeaders(): Record<string, string> {
    return { Authorization: `${this.authToken} ${this.accessToken}` };
  }

  /** `path` lies below the address of the service. Rejected with a `RepositoryError` when the service refuses. */
  async execute(path: string, options?: RequestOptions): Promise<qzXmlRequest> {
    const answer = await this.requestAsUser(this.baseUrl + path, options);
    if (!isSuccess(answer)) throw this.readFailure(answer);
    return answer;
  }

  async fetch(path: string, options?: RequestOptions): Promise<any> {
    return JSON.parse((await this.execute(path, options)).getText());
  }

  /** Gets a part of a list; `path` ends with a query. */
  protected async fetchEntries(path: string, page: number): Promise<Entries<any>> {
    const entries = await this.fetch(`${path}&per_page=${pageSize}&page=${page}`);
    return { entries, hasMore: entries.length === pageSize };
  }

  private readFailure(answer: qzXmlRequest): RepositoryError {
    const status = answer.getStatus();
    const texts: Record<number, string> = {
      401: qzResources.get('accessDenied'),
      403: qzResources.get(/"too_large"/.test(answer.getText()) ? 'drawingTooLarge' : 'forbidden'),
      404: this.getErrorMessage(answer, qzResources.get('fileNotFound')),
    };
    const message = texts[status ?? 0] ?? this.getErrorMessage(answer, `${qzResources.get('error')} ${status}`);
    return { status, message };
  }

  protected requestUser(): Promise<qzXmlRequest> {
    return this.request(`${this.baseUrl}/user`, { headers: this.getTokenHeaders() });
  }

  protected createUser({ id, email, name, login, username, avatar_url }: Record<string, any>): CorvaneUser {
    return new CorvaneUser(id, email, name || login || username, avatar_url);
  }

  // Reading

  getFile(location: string, success: (file: CorvaneFile) => void, error?: Failure, isLibrary = false): void {
    this.answer(async () => this.open(await this.findPlace(location, false), isLibrary), success, error);
  }

  getLibrary(location: string, success: (library: CorvaneFile) => void, error?: Failure): void {
    this.getFile(location, success, error, true);
  }

  private async open(place: RepositoryPlace, isLibrary: boolean): Promise<CorvaneFile> {
    const { descriptor, content } = await this.readStored(place);
    const { name } = descriptor;
    if (isConverted(this.ui, name)) return this.convert(createDataUri(name, content), name);
    return this.createFile(descriptor, decodeContent(name, content), isLibrary);
  }

  private createFile(descriptor: RepositoryDescriptor, data: string, isLibrary: boolean): GitHubFile {
    const Kind = isLibrary ? this.Library : this.File;
    return new Kind(this.ui, data, descriptor);
  }

  /** Reads the present version of an open file. */
  getLatestVersion(file: GitHubFile, success: (file: CorvaneFile) => void, error?: Failure): void {
    this.answer(() => this.open(file.meta, file.isLibrary()), success, error);
  }

  // Writing

  /**
   * Makes a file in a folder, which the user chooses if nobody has. A document is written when it's saved for the first
   * time; with `isWritten` at once, as exports and libraries are.
   */
  insertFile(
    title: string,
    data: string,
    success: (file: GitHubFile) => void,
    error?: Failure,
    isWritten = false,
    folder?: string | null,
    isBase64 = false,
  ): void {
    const insert = async (): Promise<GitHubFile> => {
      const parent = folder ? await this.findPlace(folder, true) : await this.choose(true);
      const place = { ...parent, path: parent.path ? `${parent.path.replace(/\/$/, '')}/${title}` : title };
      const etag = await this.checkExists(place);
      const descriptor = this.describe(place, title, etag);
      if (!isWritten) return this.createFile({ ...descriptor, isNew: true }, data, false);
      const message = await this.showCommitDialog(title, true);
      const written = await this.writeFile(descriptor, etag, message, isBase64 ? data : encodeText(data));
      return this.createFile(written, data, data.startsWith('<qzlibrary'));
    };
    this.answer(insert, success, error);
  }

  /** The etag of the file that a new one would replace, if the user agrees; null when there is none. */
  private async checkExists(place: RepositoryPlace): Promise<string | null> {
    const etag = await this.readEtag(place);
    if (etag && !(await reportTakenName(this.ui, place.path, true))) return Promise.reject();
    return etag;
  }

  showCommitDialog(title: string, isNew: boolean): Promise<string> {
    const { ui } = this;
    const resume = ui.spinner.pause();
    return new Promise((resolve, reject) => {
      const use = (message: string): void => {
        resume();
        resolve(message);
      };
      const [suggestion, ok] = [qzResources.get(isNew ? 'addedFile' : 'updateFile', [title]), qzResources.get('ok')];
      const label = qzResources.get('commitMessage');
      const dialog = new FilenameDialog(ui, suggestion, ok, use, label, null, null, null, true, () => reject());
      ui.openDialog(dialog.container, { width: 400, closable: false });
      dialog.container.querySelector('input')!.select();
    });
  }

  /** Writes an open file. `overwrite` does so whatever others have stored meanwhile. */
  saveFile(
    file: GitHubFile,
    success: (descriptor: RepositoryDescriptor) => void,
    error: Failure,
    overwrite: boolean,
    message: string,
  ): void {
    const save = async (): Promise<RepositoryDescriptor> => {
      const { meta } = file;
      const { data, isPicture } = await createContent(file);
      const etag = overwrite ? await this.readEtag(meta) : file.getCurrentEtag();
      return this.writeFile(meta, etag, message, isPicture ? data : encodeText(data));
    };
    this.answer(save, success, error);
  }

  protected checkSize({ length }: string): void {
    if (length < this.maxFileSize) return;
    const size = `${EditorUi.formatFileSize(length)} / ${this.maxFileSizeText}`;
    throw { message: `${qzResources.get('drawingTooLarge')} (${size})` };
  }

  // Choosing

  /** Opens the chosen file, or hands its location and the address of its page over. */
  pickFile(fn?: ((location: string, address: string) => void) | null): void {
    this.pick(false, place => {
      const location = getLocation(place);
      if (fn) fn(location, this.getPageAddress(place));
      else this.ui.loadFile(getService(this.mode)!.letter + encodeURIComponent(location));
    });
  }

  pickFolder(fn: (location: string) => void): void {
    this.pick(true, place => fn(getLocation(place)));
  }

  pickLibrary(fn: (location: string, library: null) => void): void {
    this.pick(false, place => fn(getLocation(place), null));
  }

  /** The page of the service that shows a file. */
  getPageAddress({ org, repo, ref, path }: RepositoryPlace, view = 'blob'): string {
    return [
      this.baseHostUrl,
      encodePath(org),
      encodeStep(repo),
      view,
      encodePath(decodeText(ref)),
      encodePath(path),
    ].join('/');
  }

  private pick(isFolder: boolean, use: (place: RepositoryPlace) => void): void {
    this.answer(
      () => this.choose(isFolder),
      use,
      cause => cause && this.ui.handleError(cause),
    );
  }

  private async choose(isFolder: boolean): Promise<RepositoryPlace> {
    await this.connect();
    return chooseFromTree(this.ui, this.createTree(), isFolder);
  }

  /** Repositories, their branches, and the folders and files of these. */
  private createTree(): TreeItem<RepositoryPlace> {
    const createFile = (place: RepositoryPlace, title: string): TreeItem<RepositoryPlace> => ({ title, id: place });
    const createFolder = (place: RepositoryPlace, title: string): TreeItem<RepositoryPlace> => ({
      title,
      id: place,
      fetchItems: async page => {
        const { entries, hasMore } = await this.fetchFolder(place, page);
        const items = entries.map(({ name, isFolder }) => {
          const path = place.path ? `${place.path}/${name}` : name;
          return (isFolder ? createFolder : createFile)({ ...place, path }, name);
        });
        return { items, hasMore };
      },
    });
    const createRepository = ({ org, repo }: { org: string; repo: string }): TreeItem<RepositoryPlace> => ({
      title: `${org}/${repo}`,
      id: null,
      fetchItems: async page => {
        const { entries, hasMore } = await this.fetchBranches(org, repo, page);
        const items = entries.map(({ name }) =>
          createFolder({ org, repo, ref: encodeURIComponent(name), path: '' }, name),
        );
        return { items, hasMore, skipsSingle: true };
      },
    });
    return {
      title: this.ui.getTitleForService(this.mode),
      id: null,
      fetchItems: async page => {
        const { entries, hasMore } = await this.fetchRepositories(page);
        return { items: entries.map(createRepository), hasMore };
      },
    };
  }
}
