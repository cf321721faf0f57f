import { makeLibraryKind } from '../ServiceFile';
import { GitLabFile } from './GitLabFile';

/** A shape library in a project on a GitLab server. */
export class GitLabLibrary extends GitLabFile {}

makeLibraryKind(GitLabLibrary);
// Each version needs a message.
GitLabLibrary.prototype.isAutosave = () => false;
