/*
 * Presents a document of the disk as a file that the application can open, save, rename, move and
 * keep in step with the stored version. It holds no connection of its own: the work goes to the
 * client, and what is known of the document lies in desc. The version id in desc serves both as
 * revision id and as etag, which is how a save finds out that somebody else has stored a newer
 * version.
 */
import type { App } from '../../App/App';
import type { CorvaneFile, Revision } from '../../files/CorvaneFile';
import type { CorvaneUser } from '../../files/CorvaneUser';
import type { Failure } from '../../files/fileTypes';
import { MODE_HOLDBAY } from '../../files/modes';
import { MovableFile } from '../MovableFile';
import type { WriteOptions, Written } from '../ServiceFile';
import type { HoldbayDocument } from './documents';
import type { HoldbayClient } from './HoldbayClient';

/** A document on the disk. */
export class HoldbayFile extends MovableFile<HoldbayDocument> {
  /**
   * Read from the application at each use, so a client that is replaced there takes effect at
   * once.
   */
  get client(): HoldbayClient {
    return (this.ui as App).holdBay;
  }

  getMode(): string {
    return MODE_HOLDBAY;
  }

  /**
   * Empty for a descriptor without an id. HoldbayClient.saveFile then skips the version check and
   * uploads a new document.
   */
  getId(): string {
    return String(this.desc.Id ?? '');
  }

  getDirectoryId(): string {
    return String(this.desc.DirectoryId ?? '');
  }

  getParentId(): string {
    return this.getDirectoryId();
  }

  getHash(): string {
    return `7${encodeURIComponent(this.getId())}`;
  }

  /**
   * A stored size of 0 counts; the inherited size is used just when the descriptor has none.
   */
  getSize(): number {
    return this.desc.Size ?? super.getSize();
  }

  /**
   * The descriptor may hold an empty address, which callers get as null.
   */
  getFileUrl(): string | null {
    return this.desc.DiskDomain || null;
  }

  getCurrentUser(): CorvaneUser | null {
    return this.client.user;
  }

  // Versions

  isSyncSupported(): boolean {
    return true;
  }

  getDescriptorRevisionId({ versionId }: HoldbayDocument): string | null {
    return versionId ?? null;
  }

  setDescriptorRevisionId(document: HoldbayDocument, id: string): void {
    document.versionId = id;
  }

  /**
   * The same value as the revision id, so any newer stored version makes the etag differ.
   */
  getDescriptorEtag(document: HoldbayDocument): string | null {
    return this.getDescriptorRevisionId(document);
  }

  loadDescriptor(success: (document: HoldbayDocument) => void, error?: Failure): void {
    const { client } = this;
    client.answer(() => client.fetchDocument(this.getId()), success, error);
  }

  /**
   * Asks for the version id alone, which saves the details request that loadDescriptor makes.
   */
  loadPatchDescriptor(success: (document: Partial<HoldbayDocument>) => void, error?: Failure): void {
    const { client } = this;
    client.answer(async () => ({ versionId: await client.fetchVersionId(this.getId()) }), success, error);
  }

  /**
   * Changes the given descriptor in place; fields that the patch doesn't name stay as they are.
   */
  patchDescriptor(document: HoldbayDocument, patch: Partial<HoldbayDocument>): void {
    Object.assign(document, patch);
  }

  /**
   * Goes the whole way of opening again and gives a separate file, leaving this one untouched.
   */
  getLatestVersion(success: (file: CorvaneFile) => void, error?: Failure): void {
    this.client.getFile(this.getId(), success, error);
  }

  isRevisionHistorySupported(): boolean {
    return true;
  }

  getRevisions(success: (revisions: Revision[]) => void, error?: Failure): void {
    this.client.getDocumentVersions(this.getId(), success, error);
  }

  // Writing

  isConflict(cause: any): boolean {
    // Matches the status that saveFile throws when the version ids differ. The cause may be
    // undefined, hence the optional access.
    return cause?.status === 412;
  }

  /**
   * The etag is passed as the version to compare with. Without one, the save replaces whatever is
   * stored.
   */
  write({ etag }: WriteOptions, success: Written<HoldbayDocument>, error: (cause?: any) => void): void {
    this.client.saveFile(this, success, error, etag);
  }

  /**
   * The copy goes into the directory of this file and stays a library if this is one.
   */
  insertCopy(title: string, success: (file: CorvaneFile) => void, error: Failure): void {
    this.client.insertFile(title, this.getData(), success, error, this.isLibrary(), this.getDirectoryId());
  }

  renameStored(title: string, success: (document: HoldbayDocument) => void, error: Failure): void {
    this.client.renameFile(this, title, success, error);
  }

  moveStored(directoryId: string, success: (document: HoldbayDocument) => void, error: Failure): void {
    this.client.moveFile(this.getId(), directoryId, success, error);
  }
}
