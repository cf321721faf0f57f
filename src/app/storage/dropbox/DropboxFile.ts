/*
 * Ties an open document to its entry in a Dropbox. Name, path and version come from the
 * `DropboxStat` that is kept as `desc`, and reading, saving, copying and renaming go through the
 * app's `DropboxClient`, which reports back through the callbacks. A write names the version it
 * replaces, so the service can refuse it when the stored file has moved on, and `isConflict` tells
 * that refusal from other errors.
 */
import type { App } from '../../App/App';
import type { CorvaneFile, Revision } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { MODE_DROPBOX } from '../../files/modes';
import { encodePath } from '../addresses';
import { createContent } from '../contents';
import { ServiceFile, type WriteOptions, type Written } from '../ServiceFile';
import type { DropboxClient } from './DropboxClient';

/** What the service tells of a file. */
export interface DropboxStat {
  id: string;
  name: string;
  /** The path as it is written, and in lower case. Both begin with a slash. */
  path_display: string;
  path_lower: string;
  /** The version. */
  rev: string;
  size?: number;
}

/** A document in the folder that the editor has in a Dropbox. */
export class DropboxFile extends ServiceFile<DropboxStat> {
  get stat(): DropboxStat {
    return this.desc;
  }

  get client(): DropboxClient {
    return (this.ui as App).dropbox;
  }

  getMode(): string {
    return MODE_DROPBOX;
  }

  getId(): string {
    // `/Plans/a` gives `Plans/a`. The client puts the slash back when it opens the file, so it has
    // to be cut here.
    return this.stat.path_display.slice(1);
  }

  getHash(): string {
    return `D${encodeURIComponent(this.getId())}`;
  }

  getSize(): number {
    return this.stat.size ?? super.getSize();
  }

  /** Begins and ends with a slash. */
  getFolder(): string {
    const { path_display: path } = this.stat;
    // `/Plans/a` gives `/Plans/` and `/a` gives `/`, so a title can be appended as it is.
    return path.slice(0, path.lastIndexOf('/') + 1);
  }

  getFolderUrl(): string {
    const { appPath, settings } = this.client;
    // The folder loses its first slash because the default `appPath` ends with one: `/Kestle/` and
    // `/Plans/` join to `/Kestle/Plans/`. The last slash is dropped afterwards.
    return `${settings.webUrl}/home/Apps${encodePath(appPath + this.getFolder().slice(1)).replace(/\/$/, '')}`;
  }

  getFileUrl(): string {
    return `${this.getFolderUrl()}?preview=${encodeURIComponent(this.stat.name)}`;
  }

  getCurrentUser(): CorvaneUser | null {
    return this.client.user;
  }

  // Versions

  getDescriptorEtag(stat: DropboxStat): string | null {
    return stat.rev ?? null;
  }

  getDescriptorRevisionId(stat: DropboxStat): string | null {
    return stat.rev ?? null;
  }

  getLatestVersion(success: (file: CorvaneFile) => void, error?: Failure): void {
    this.client.getFile(this.getId(), success, error, this.isLibrary());
  }

  isRevisionHistorySupported(): boolean {
    return true;
  }

  getRevisions(success: (revisions: Revision[]) => void, error?: Failure): void {
    const { client, stat } = this;
    const describe = ({ client_modified, size, rev }: any): Revision => ({
      modifiedDate: client_modified,
      fileSize: size,
      // The content of a version is loaded only on request; the prefix `rev:` makes the service
      // look up a version instead of a path.
      getXml: (use, fail) => client.answer(async () => (await client.readFile(`rev:${rev}`)).data, use, fail),
      getUrl: page => this.getRevisionUrl(rev, page),
    });
    // At most 100 versions are asked for, and the callback gets them with the oldest first.
    client.answer(
      () => client.call('files/list_revisions', { path: stat.path_lower, limit: 100 }),
      // The service begins with the newest one.
      ({ entries }) => success(entries.map(describe).reverse()),
      error,
    );
  }

  // Writing

  isConflict(cause: any): boolean {
    // The status alone doesn't suffice, since a missing path is answered with 409 too. An
    // undefined cause gives false.
    return cause?.status === 409 && /conflict/.test(cause.reason);
  }

  write({ etag }: WriteOptions, success: Written<DropboxStat>, error: (cause?: any) => void): void {
    const save = async (): Promise<DropboxStat> => {
      const { data, isPicture } = await createContent(this);
      // A picture comes as Base64 and has to become a Blob; as a string, the Base64 text itself
      // would be stored.
      const content = isPicture ? this.ui.base64ToBlob(data, 'image/png') : data;
      // Without an etag, the client overwrites whatever is at the path.
      return this.client.saveFile(this.stat.name, content, this.getFolder(), etag);
    };
    this.client.answer(save, success, error);
  }

  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void {
    this.client.insertFile(title, this.getData(), success, error, this.isLibrary(), this.getFolder());
  }

  renameStored(title: string, success: (stat: DropboxStat) => void, error: Failure): void {
    // The client builds the new path from this file's folder and rejects a title that differs from
    // the present one in case only.
    this.client.renameFile(this, title, success, error);
  }
}
