import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import type { CorvaneFile } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure, Success } from '../../files/fileTypes';
import { MODE_GITHUB } from '../../files/modes';
import { isSuccess } from '../../formats/resources/urls';
import type { RepositoryClient } from '../repositories/RepositoryClient';
import type { RepositoryDescriptor } from '../repositories/repositoryTypes';
import { ServiceFile, type WriteOptions, type Written } from '../ServiceFile';
import { getService } from '../services';

/** A document in a repository on GitHub. Each version is a commit, so nothing is saved by itself. */
export class GitHubFile extends ServiceFile<RepositoryDescriptor> {
  get meta(): RepositoryDescriptor {
    return this.desc;
  }

  /** The client that serves the file. */
  get peer(): RepositoryClient {
    return (this.ui as App).gitHub;
  }

  getMode(): string {
    return MODE_GITHUB;
  }

  getId(): string {
    const { org, repo, ref, path } = this.meta;
    return [org, encodeURIComponent(repo), ref, path].join('/');
  }

  getHash(): string {
    return getService(this.getMode())!.letter + encodeURIComponent(this.getId());
  }

  getFileUrl(): string | null {
    return this.meta.html_url ?? null;
  }

  getFolderUrl(): string | null {
    return this.peer.getPageAddress({ ...this.meta, path: this.meta.path.replace(/\/?[^/]*$/, '') }, 'tree');
  }

  getCurrentUser(): CorvaneUser | null {
    return this.peer.user;
  }

  /** Opens the page where the owner of the repository lets others in. */
  share(): void {
    const { org, repo } = this.meta;
    this.ui.editor.graph.openLink(`${this.peer.baseHostUrl}/${org}/${encodeURIComponent(repo)}/settings/access`);
  }

  /** Gives the address of the content if everybody can read it: the others have a token in it, which soon ends. */
  getPublicUrl(fn: (url: string | null) => void): void {
    const { download_url: url } = this.meta;
    if (!url || !URL.canParse(url) || new URL(url).search) {
      fn(null);
      return;
    }
    this.peer.answer(
      () => this.peer.request(url),
      answer => fn(isSuccess(answer) ? url : null),
      () => fn(null),
    );
  }

  /** A new file is in this window only until its first commit, for which the user may give no message. */
  isModified(): boolean {
    return !!this.meta.isNew || super.isModified();
  }

  isRenamable(): boolean {
    return false;
  }

  isAutosaveOptional(): boolean {
    return false;
  }

  getDescriptorEtag(descriptor: RepositoryDescriptor): string | null {
    return descriptor.sha ?? null;
  }

  getLatestVersion(success: (file: CorvaneFile) => void, error?: Failure): void {
    this.peer.getLatestVersion(this, success, error);
  }

  /** Others have changed the file, or made one of this name. */
  isConflict(cause: any): boolean {
    return cause?.status === 409 || (cause?.status === 422 && /"sha"/.test(cause.message));
  }

  /** Asks for the message of the commit, unless it's that of an attempt before. */
  saveFile(
    title: string,
    revision: boolean,
    success?: Success,
    error?: Failure,
    unloading = false,
    overwrite = false,
    message?: unknown,
  ): void {
    if (title !== this.getTitle()) {
      const show = (copy: CorvaneFile): void => {
        success?.();
        this.ui.fileLoaded(copy);
      };
      const insert = (folder: string): void => this.insertCopy(title, show, error ?? null, folder);
      (this.ui as App).pickFolder(this.getMode(), insert);
      return;
    }
    const save = (text: unknown): void => super.saveFile(title, revision, success, error, unloading, overwrite, text);
    if (message !== undefined || this.savingFile || !this.isEditable()) save(message);
    else
      this.peer.answer(
        () => this.peer.showCommitDialog(title, !this.getCurrentEtag() || !!this.meta.isNew),
        save,
        error,
      );
  }

  write(options: WriteOptions, success: Written<RepositoryDescriptor>, error: (cause?: any) => void): void {
    this.peer.saveFile(this, success, error, options.overwrite, String(options.message));
  }

  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure, folder?: string): void {
    this.peer.insertFile(title, this.getData(), success, error, true, folder);
  }

  /** Repositories know no names apart from places: a file gets another one by being saved there. */
  renameStored(_title: string, _success: unknown, error: Failure): void {
    error?.({ message: qzResources.get('notAvailable') });
  }
}
