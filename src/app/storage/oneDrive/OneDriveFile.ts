/*
 * Ties a document's descriptor, `desc`, to the client that talks to the service. Ids, size, date
 * and addresses are read straight from the descriptor, whereas loading, saving, renaming and
 * moving go through the client and answer by callbacks. The eTag doubles as the revision id, and a
 * write that fails with status 412 counts as a conflict.
 */
import type { App } from '../../App/App';
import type { CorvaneFile } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { MODE_ONEDRIVE } from '../../files/modes';
import { MovableFile } from '../MovableFile';
import type { WriteOptions, Written } from '../ServiceFile';
import { type DriveItem, getIdOf } from './items';
import type { OneDriveClient } from './OneDriveClient';
import { getWebAddress } from './webAddresses';

/** A document on OneDrive or in a library of SharePoint. */
export class OneDriveFile extends MovableFile<DriveItem> {
  static getIdOf = getIdOf;

  get client(): OneDriveClient {
    return (this.ui as App).oneDrive;
  }

  getMode(): string {
    return MODE_ONEDRIVE;
  }

  getId(): string {
    return getIdOf(this.desc);
  }

  getParentId(): string {
    return getIdOf(this.desc, true);
  }

  /**
   * The id can hold a slash between drive and item, so it is encoded to stay one piece: `d/i1`
   * becomes `Wd%2Fi1`.
   */
  getHash(): string {
    return `W${encodeURIComponent(this.getId())}`;
  }

  getSize(): number {
    // A size of 0 is kept, since only a missing size falls back to the base class.
    return this.desc.size ?? super.getSize();
  }

  getFileUrl(): string | null {
    return getWebAddress(this.desc, this.client.settings.personalUrl);
  }

  getFolderUrl(): string | null {
    const { webUrl } = this.desc;
    // Cuts off the last step, so an address ending in `/f/a.xml` then ends in `/f`. Without an
    // address the result is null.
    return webUrl?.slice(0, webUrl.lastIndexOf('/')) ?? null;
  }

  getCurrentUser(): CorvaneUser | null {
    return this.client.user;
  }

  // Versions

  isSyncSupported(): boolean {
    return true;
  }

  getLastModifiedDate(): Date {
    const { lastModifiedDateTime } = this.desc;
    return lastModifiedDateTime ? new Date(lastModifiedDateTime) : super.getLastModifiedDate();
  }

  getDescriptorEtag({ eTag }: DriveItem): string | null {
    return eTag ?? null;
  }

  getDescriptorRevisionId(item: DriveItem): string | null {
    return this.getDescriptorEtag(item);
  }

  setDescriptorRevisionId(item: DriveItem, id: string): void {
    item.eTag = id;
  }

  loadDescriptor(success: (item: DriveItem) => void, error?: Failure): void {
    const { client } = this;
    client.answer(() => client.fetch<DriveItem>(client.getItemURL(this.getId())), success, error);
  }

  loadPatchDescriptor(success: (item: Partial<DriveItem>) => void, error?: Failure): void {
    const { client } = this;
    // Asks just for the eTag and the file details. `patchDescriptor` copies what arrives over a
    // descriptor, whose other fields keep their values.
    const url = `${client.getItemURL(this.getId())}?select=etag,file`;
    client.answer(() => client.fetch<Partial<DriveItem>>(url), success, error);
  }

  patchDescriptor(item: DriveItem, patch: Partial<DriveItem>): void {
    Object.assign(item, patch);
  }

  getLatestVersion(success: (file: CorvaneFile) => void, error?: Failure): void {
    this.client.getFile(this.getId(), success, error);
  }

  // Writing

  isConflict(cause: any): boolean {
    // 412 is HTTP's Precondition Failed: the condition sent with the request doesn't hold. The
    // cause may be undefined, hence the optional access.
    return cause?.status === 412;
  }

  write({ etag }: WriteOptions, success: Written<DriveItem>, error: (cause?: any) => void): void {
    this.client.saveFile(this, (item, data) => success(item, { data }), error, etag);
  }

  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void {
    this.client.insertFile(title, this.getData(), success, error, this.isLibrary());
  }

  renameStored(title: string, success: (item: DriveItem) => void, error: Failure): void {
    this.client.renameFile(this, title, success, error);
  }

  moveStored(folderId: string, success: (item: DriveItem) => void, error: Failure): void {
    this.client.moveFile(this.getId(), folderId, success, error);
  }
}
