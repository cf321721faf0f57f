/*
 * Connects an open document with its record on Google Drive. `desc` holds what the service last
 * told, and most getters only read it; requests go through the shared `client`. Versions are told
 * apart by etag, revision id and a secret with a checksum, the last two kept as custom properties.
 * Copies are made at the service first: the open file then takes over the descriptor of the copy,
 * and a save that follows writes to the copy and no longer to the original.
 */
import { qzResources } from '../../../core/util/qzResources';
import type { App } from '../../App/App';
import type { CorvaneComment } from '../../files/CorvaneComment';
import type { CorvaneFile, Revision } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure, Success } from '../../files/fileTypes';
import { MODE_GOOGLE } from '../../files/modes';
import { MovableFile } from '../MovableFile';
import type { WriteOptions, Written } from '../ServiceFile';
import { readComments } from './comments';
import type { DriveClient } from './DriveClient';
import { DriveComment } from './DriveComment';
import type { DriveDescriptor } from './descriptors';

/**
 * Ids of permissions that open a file to people who aren't named; `getPublicUrl` looks for them.
 */
const publicIds = ['anyoneWithLink', 'anyone'];

/** A document on Google Drive. Copies are made there, so that they keep the folders and rights of the original. */
export class DriveFile extends MovableFile<DriveDescriptor> {
  /** How far the last save came, for reports of errors; null when it was completed. */
  saveLevel: number | null = null;
  /** How long it took, in milliseconds. */
  saveDelay: number | null = null;

  get client(): DriveClient {
    // Looked up on each use, so a client that is replaced in the app is picked up here too.
    return (this.ui as App).drive;
  }

  getMode(): string {
    return MODE_GOOGLE;
  }

  getId(): string {
    return this.desc.id;
  }

  getHash(): string {
    return `G${encodeURIComponent(this.desc.id)}`;
  }

  getSize(): number {
    // The service gives the size as text. A missing size becomes NaN and '0' becomes 0, and both
    // fall back to the inherited size.
    return Number(this.desc.fileSize) || super.getSize();
  }

  getFileUrl(): string {
    return `${this.client.settings.webUrl}/file/d/${this.desc.id}/view`;
  }

  getFolderUrl(): string | null {
    const parent = this.desc.parents?.[0]?.id;
    // Without a known parent there is no folder to show, and callers have to cope with null.
    return parent ? `${this.client.settings.webUrl}/drive/folders/${parent}` : null;
  }

  getCurrentUser(): CorvaneUser | null {
    return this.client.user;
  }

  isEditable(): boolean {
    // Only an explicit `false` forbids editing; a descriptor without the field counts as editable.
    return super.isEditable() && this.desc.editable !== false;
  }

  isTrashed(): boolean {
    return !!this.desc.labels?.trashed;
  }

  /** The owner can forbid copies, which doesn't bind those who may write. */
  isRestricted(): boolean {
    return !!this.desc.labels?.restricted && this.desc.editable === false;
  }

  // Versions

  isSyncSupported(): boolean {
    return true;
  }

  isRealtimeSupported(): boolean {
    return true;
  }

  isRealtimeEnabled(): boolean {
    const value = this.getProperty('collaboration');
    // A value stored with the file wins over the address parameter. With neither, editing together
    // is on.
    return value ? value === 'enabled' : urlParams['fast-sync'] !== '0';
  }

  isRevisionHistorySupported(): boolean {
    return true;
  }

  private getProperty(key: string, descriptor: DriveDescriptor | null = this.desc): string | null {
    return this.client.getCustomProperty(descriptor, key);
  }

  getChannelId(): string | null {
    return this.getProperty('channel');
  }

  getChannelKey(): string | null {
    return this.getProperty('key');
  }

  getLastModifiedDate(): Date {
    return this.desc.modifiedDate ? new Date(this.desc.modifiedDate) : super.getLastModifiedDate();
  }

  getDescriptorEtag(descriptor: DriveDescriptor): string | null {
    return descriptor.etag ?? null;
  }

  getDescriptorRevisionId(descriptor: DriveDescriptor): string | null {
    return descriptor.headRevisionId ?? null;
  }

  setDescriptorRevisionId(descriptor: DriveDescriptor, id: string): void {
    descriptor.headRevisionId = id;
  }

  getDescriptorSecret(descriptor: DriveDescriptor): string | null {
    return this.getProperty('secret', descriptor);
  }

  /** A checksum that was left by a write with another secret belongs to another version. */
  getDescriptorChecksum(descriptor: DriveDescriptor): string | null {
    // The property has the form secret:checksum. With the secret 's1', 's1:42' gives '42'; once
    // the secret is 's2', the same property gives null. Text that doesn't have exactly two parts
    // gives null too.
    const secret = this.getDescriptorSecret(descriptor);
    const parts = this.getProperty('checksum', descriptor)?.split(':') ?? [];
    return secret && parts.length === 2 && parts[0] === secret ? parts[1] : null;
  }

  loadDescriptor(success: (descriptor: DriveDescriptor) => void, error?: Failure): void {
    this.client.loadDescriptor(this.getId(), success, error);
  }

  loadPatchDescriptor(success: (descriptor: DriveDescriptor) => void, error?: Failure): void {
    this.client.loadDescriptor(this.getId(), success, error, this.client.catchupFields);
  }

  /**
   * Changes the given object itself, so whoever holds it sees the new values. Fields that the
   * patch lacks keep their old ones.
   */
  patchDescriptor(descriptor: DriveDescriptor, patch: DriveDescriptor): void {
    Object.assign(descriptor, patch);
  }

  getLatestVersion(success: (file: CorvaneFile) => void, error?: Failure): void {
    this.client.getFile(this.getId(), success, error, true);
  }

  getRevisions(success: (revisions: Revision[]) => void, error?: Failure): void {
    const { client } = this;
    const describe = (item: any): Revision => ({
      ...item,
      title: item.originalFilename,
      // The content of a revision is fetched only when somebody asks for it, not with the list.
      getXml: (use, fail) =>
        client.getXmlFile({ ...item, title: item.originalFilename }, file => use(file.getData()), fail),
      getUrl: page => this.getRevisionUrl(item.id, page),
    });
    const url = `/files/${this.getId()}/revisions`;
    client.executeRequest({ url }, ({ items }) => success(items.map(describe)), error);
  }

  setRealtimeEnabled(value: boolean, success: () => void, error: () => void): void {
    const { client, sync } = this;
    if (!sync) {
      error();
      return;
    }
    // An empty value makes `isRealtimeEnabled` fall back to the address parameter. That means off
    // only with fast-sync=0; otherwise 'disabled' must be written out, or the default would turn
    // it on again.
    const off = urlParams['fast-sync'] === '0' ? '' : 'disabled';
    const request = {
      url: `/files/${this.getId()}/properties?alt=json&supportsAllDrives=true`,
      method: 'POST',
      params: { key: 'collaboration', value: value ? 'enabled' : off },
    };
    const update = (descriptor: DriveDescriptor | null): void => {
      if (!descriptor) {
        error();
        return;
      }
      // The etag is read before the new descriptor is applied, so the one announced here is still
      // the old one.
      sync.descriptorChanged(this.getCurrentEtag());
      sync.updateDescriptor(descriptor);
      success();
    };
    // The answer to the property request isn't used: the descriptor is loaded again, so that
    // `sync` gets the whole of it.
    client.executeRequest(request, () => this.loadDescriptor(update, error), error);
  }

  // Writing

  isConflict(cause: any): boolean {
    // 412 is the HTTP status for a failed precondition, here an If-Match that no longer fits. The
    // code may sit in a nested error or directly on the cause.
    return (cause?.error?.code ?? cause?.code) === 412;
  }

  write(options: WriteOptions, success: Written<DriveDescriptor>, error: (cause?: any) => void): void {
    // The secret has to exist before the request, as it is stored along with the content. Its
    // token takes no part in the request and is only handed on to `success`.
    this.createSecret((secret, token) => {
      const finish = (descriptor: DriveDescriptor, data: string, pages: any, checksum: any): void =>
        success(descriptor, { data, pages, checksum, token });
      this.client.saveFile(this, options.revision, finish, error, { ...options, secret });
    });
  }

  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void {
    // Sends what is open now, unlike `copyFile` of the client, which copies what is stored. Folder
    // and type stay those of this file.
    this.client.insertFile(title, this.getData(), this.desc.parents?.[0]?.id, success, error, this.desc.mimeType);
  }

  renameStored(title: string, success: (descriptor: DriveDescriptor) => void, error: Failure): void {
    this.client.renameFile(this.getId(), title, success, error);
  }

  getParentId(): string {
    return this.desc.parents?.[0]?.id ?? '';
  }

  moveStored(folderId: string, success: (descriptor: DriveDescriptor) => void, error: Failure): void {
    this.client.moveFile(this.desc, folderId, success, error);
  }

  /** The copy at the service holds what was stored: what is open goes there too. */
  saveAs(title: string, success?: Success, error?: Failure): void {
    const write = (descriptor: DriveDescriptor): void => {
      this.becomeCopy(descriptor);
      // The descriptor has been exchanged by now, so this save goes to the copy and leaves the
      // original as it was.
      this.save(true, success, error);
    };
    this.client.copyFile(this.getId(), title, write, error);
  }

  /** Makes the open file a copy of itself, as it is stored. */
  makeCopy(success?: Success, error?: Failure, timestamp = false): void {
    const { ui } = this;
    // If the spinner can't start, no copy is made and neither callback runs.
    if (!ui.spinner.spin(document.body, qzResources.get('saving'))) return;
    const finish = (descriptor: DriveDescriptor): void => {
      ui.spinner.stop();
      this.becomeCopy(descriptor);
      success?.();
    };
    const fail = (): void => {
      ui.spinner.stop();
      error?.();
    };
    this.client.copyFile(this.getId(), ui.getCopyFilename(this, timestamp), finish, fail);
  }

  /** Changes that are not saved yet are not in the copy either. */
  private becomeCopy(descriptor: DriveDescriptor): void {
    // While others edit too, the user's latest changes are on their way to the pages that get written.
    if (this.isRealtime()) this.sync?.resetRealtime();
    // From here on `getId` gives the id of the copy. This has to come before `startSync`, which
    // would otherwise begin with the original.
    this.setDescriptor(descriptor);
    // Both marks told of the original's state and mean nothing for a copy that was just made.
    this.invalidChecksum = false;
    this.inConflictState = false;
    // The copy has a channel of its own.
    if (this.sync) {
      this.sync.destroy();
      this.sync = null;
      this.startSync();
    }
    this.descriptorChanged();
  }

  copyFile(success?: Success, error?: Failure): void {
    // The service isn't asked to copy a restricted file; the inherited way is taken instead.
    if (this.isRestricted()) {
      super.copyFile(success, error);
      return;
    }
    const write = (): void => {
      const { ui } = this;
      // `makeCopy` has stopped its spinner before it calls this, so the save needs to start it
      // again.
      if (!ui.spinner.spin(document.body, qzResources.get('saving'))) return;
      ui.tryAndHandle(() => this.save(true, success, error), error);
    };
    this.makeCopy(write, error, true);
  }

  // Sharing

  share(): void {
    this.client.showPermissions(this.getId(), this);
  }

  getPublicUrl(fn: (url: string | null) => void): void {
    const url = `/files/${this.getId()}/permissions?supportsAllDrives=true`;
    const use = ({ items }: { items?: { id: string }[] }): void => {
      // A public file without a `webContentLink` still gives null, as does a private one or a
      // request that fails.
      const isPublic = items?.some(({ id }) => publicIds.includes(id));
      fn((isPublic && this.desc.webContentLink) || null);
    };
    this.client.executeRequest({ url }, use, () => fn(null));
  }

  // Comments

  commentsSupported(): boolean {
    return true;
  }

  getComments(success: (comments: CorvaneComment[]) => void, error?: Failure): void {
    const load = async (): Promise<CorvaneComment[]> => {
      const comments: CorvaneComment[] = [];
      let pageToken: string | undefined;
      // The service gives long lists in parts.
      do {
        // Without a token the spread adds nothing, so the first request asks only for the size of
        // a part.
        const query = new URLSearchParams({ maxResults: '100', ...(pageToken && { pageToken }) });
        const answer: any = await this.client.fetch({ url: `/files/${this.getId()}/comments?${query}` });
        comments.push(...readComments(this, answer.items));
        // The token decides about the end, not the number of items: a part may be empty and still
        // have a successor.
        pageToken = answer.nextPageToken;
      } while (pageToken);
      return comments;
    };
    this.client.answer(load, success, error);
  }

  newComment(content: string, user: CorvaneUser | null): DriveComment {
    const now = new Date();
    // The id stays null, since the service gives one only in answer to `addComment`.
    return new DriveComment(this, null, content, now, now, false, user);
  }

  addComment(comment: CorvaneComment, success: (id?: string) => void, error?: Failure): void {
    const request = { url: `/files/${this.getId()}/comments`, method: 'POST', params: { content: comment.content } };
    this.client.executeRequest(request, ({ commentId }) => success(commentId), error);
  }
}

// Set on the prototype, so that subclasses such as DriveLibrary have it too.
DriveFile.prototype.titleKey = 'title';
