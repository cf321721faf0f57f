/** Names a file or folder of a repository. */
export interface RepositoryPlace {
  /** The owner: a user, an organisation or a path of groups. */
  org: string;
  repo: string;
  /** The branch, encoded: it is one step of a location, whatever its name. */
  ref: string;
  /** Empty for the top folder. */
  path: string;
}

/** What is known of a document in a repository. */
export interface RepositoryDescriptor extends RepositoryPlace {
  name: string;
  /** The page that shows the file, and the address of its content. */
  html_url?: string;
  download_url?: string;
  /** Nothing is written yet. */
  isNew?: boolean;
  /** The version: GitHub tells it by the content, GitLab by the commit. */
  sha?: string | null;
  last_commit_id?: string | null;
}

/** A stored version. */
export interface StoredVersion {
  descriptor: RepositoryDescriptor;
  /** Base64. */
  content: string;
}

/** What the service says of a request that it refused. */
export interface RepositoryError {
  status: number | null;
  message: string;
}

/** Locations name places in links and lists: "owner/repository/branch/path". */
export const getLocation = ({ org, repo, ref, path }: RepositoryPlace): string => [org, repo, ref, path].join('/');
