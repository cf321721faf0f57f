import { makeLibraryKind } from '../ServiceFile';
import { GitHubFile } from './GitHubFile';

/** A shape library in a repository on GitHub. */
export class GitHubLibrary extends GitHubFile {}

makeLibraryKind(GitHubLibrary);
// Each version needs a message.
GitHubLibrary.prototype.isAutosave = () => false;
