/*
 * Changes the GitHub document where GitLab differs: the inherited saving, links and commit dialog
 * reach the other client through `peer`, and versions are told apart by commit ids instead of blob
 * hashes.
 */
import type { App } from '../../App/App';
import { MODE_GITLAB } from '../../files/modes';
import { GitHubFile } from '../github/GitHubFile';
import type { RepositoryClient } from '../repositories/RepositoryClient';
import type { RepositoryDescriptor } from '../repositories/repositoryTypes';

/** A document in a project on a GitLab server. */
export class GitLabFile extends GitHubFile {
  get peer(): RepositoryClient {
    return (this.ui as App).gitLab;
  }

  getMode(): string {
    return MODE_GITLAB;
  }

  share(): void {
    const { org, repo } = this.meta;
    this.ui.editor.graph.openLink(`${this.peer.baseHostUrl}/${org}/${encodeURIComponent(repo)}/-/project_members`);
  }

  getDescriptorEtag(descriptor: RepositoryDescriptor): string | null {
    return descriptor.last_commit_id ?? null;
  }

  /**
   * Covers both an outdated commit id and a name already taken; the message isn't looked at.
   */
  isConflict(cause: any): boolean {
    return cause?.status === 400;
  }
}
