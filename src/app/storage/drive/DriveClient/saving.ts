/*
 * Writes files to Google Drive, as new ones or over stored ones. Saving collects the file's text,
 * its properties and a thumbnail, checks the stored version if a tag was given, uploads all of it
 * in one multipart request and answers with the new descriptor and what was written. The steps run
 * in order, as the upload needs the results of the earlier ones. Along the way the file's
 * saveLevel holds the number of the step reached; it is cleared on success, so a failed save
 * leaves the number where it stopped.
 */
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import type { DiagramPage } from '../../../../editor/pages';
import { Editor } from '../../../../editor/ui/Editor';
import { EditorUi } from '../../../../editor/ui/EditorUi';
import { ERROR_TIMEOUT } from '../../../../editor/ui/errorCodes';
import type { Failure } from '../../../files/fileTypes';
import { createContent } from '../../contents';
import { DriveFile } from '../DriveFile';
import { DriveLibrary } from '../DriveLibrary';
import type { DriveDescriptor, DriveProperty } from '../descriptors';
import { oldMimeTypes, xmlMimeType } from '../mimeTypes';
import { createPageThumbnail, createPictureThumbnail, getPlaceholderThumbnail, type Thumbnail } from '../thumbnails';
import { createUploadBody, type DriveMetadata, uploadContentType } from '../uploadRequest';
import { DriveClient, type DriveRequest } from './DriveClient';

interface SaveOptions {
  /** Null writes over any version. */
  etag?: string | null;
  unloading?: boolean;
  properties?: DriveProperty[];
  secret?: string | null;
}

/**
 * What was written, as it was when the save began. The user may have gone on editing since, so it
 * can differ from the present state of the file.
 */
interface SavedFile {
  descriptor: DriveDescriptor;
  data: string;
  pages: DiagramPage[] | null;
  checksum: number | null;
}

/** Uploads take longer than questions. */
const longTime = 3;

const saving = feature<DriveClient>()({
  // A null id creates a file with POST, otherwise the stored one is replaced with PUT. Without
  // revision the service is told not to start a new version. A tag goes into If-Match, which makes
  // the service refuse the upload if the file has changed; without one the upload writes over any
  // version. The Content-Type given here replaces the JSON one that toHttp would set, because
  // given headers are spread last.
  createUploadRequest(
    id: string | null,
    metadata: DriveMetadata,
    data: string | null,
    revision: boolean,
    binary = false,
    etag?: string | null,
    pinned = false,
  ): DriveRequest {
    const place = `${this.settings.apiUrl}/upload/drive/v2/files${id === null ? '' : `/${id}`}`;
    const query = `uploadType=multipart&supportsAllDrives=true&enforceSingleParent=true&fields=${this.allFields}`;
    const version = (revision ? '' : '&newRevision=false') + (pinned ? '&pinned=true' : '');
    return {
      fullUrl: `${place}?${query}${version}`,
      method: id === null ? 'POST' : 'PUT',
      headers: { 'Content-Type': uploadContentType, ...(etag && { 'If-Match': etag }) },
      params: createUploadBody(metadata, data, binary),
      timeout: longTime * this.ui.timeout,
    };
  },

  insertFile(
    title: string,
    data: string,
    folderId: string | null | undefined,
    success: ((file: DriveFile) => void) | null,
    error?: Failure,
    mimeType: string = xmlMimeType,
    binary = false,
  ): void {
    const parents = folderId ? [{ kind: 'drive#fileLink', id: folderId }] : undefined;
    const request = this.createUploadRequest(null, { mimeType, title, parents }, data, false, binary);
    // An empty answer of the service arrives as null through the success path, so it is turned
    // into an error here.
    const finish = (descriptor: DriveDescriptor | false): void => {
      const Kind = mimeType === this.libraryMimeType ? DriveLibrary : DriveFile;
      if (descriptor) success?.(new Kind(this.ui, data, descriptor));
      else error?.({ message: qzResources.get('errorSavingFile') });
    };
    this.executeRequest(request, finish, error);
  },

  /** Stores the text that a file has now. */
  saveFile(
    file: DriveFile,
    revision: boolean,
    success?: ((descriptor: DriveDescriptor, data: string, pages: DiagramPage[] | null, checksum: any) => void) | null,
    error?: Failure,
    options: SaveOptions = {},
  ): void {
    const run = async (): Promise<SavedFile> => {
      try {
        // The await is needed for the catch to see a rejection; a bare return would hand the
        // promise on past it.
        return await this.store(file, revision, options);
      } catch (cause) {
        // Refusals of the service are plain objects and pass without a log entry. Only real
        // exceptions are logged, and both kinds reach the error callback.
        if (cause instanceof Error) EditorUi.logError(cause.message, null, null, null, cause);
        throw cause;
      }
    };
    const finish = ({ descriptor, data, pages, checksum }: SavedFile): void =>
      success?.(descriptor, data, pages, checksum);
    this.answer(run, finish, error);
  },

  async store(file: DriveFile, revision: boolean, options: SaveOptions): Promise<SavedFile> {
    const start = Date.now();
    const previous = file.getDescriptor();
    // Read before the first await, so that data, pages and checksum all describe the same text
    // even if the user edits during the upload.
    const data = file.getData();
    const isLibrary = file.isLibrary();
    // A file of an old type is stored under the current type, which converts it with this save.
    const isOld = oldMimeTypes.includes(previous.mimeType);
    const metadata: DriveMetadata = { mimeType: isOld ? this.xmlMimeType : previous.mimeType };
    let pages: DiagramPage[] | null = null;
    let checksum: number | null = null;
    file.saveLevel = 3;
    if (!isLibrary) {
      pages = this.ui.getPagesForXml(data);
      checksum = this.ui.getHashValueForPages(pages);
      metadata.properties = [...(options.properties ?? []), ...this.createProperties(file, checksum, options.secret)];
    }
    const content = await createContent(file);
    file.saveLevel = 4;
    const thumbnail = isLibrary ? null : await this.createThumbnail(file, revision, options, content);
    if (thumbnail) metadata.thumbnail = thumbnail;
    file.saveLevel = 9;
    // Comes last before the upload to keep the time short in which another window can write. A
    // null or empty tag skips the check and also leaves out If-Match.
    const etag = options.etag ? await this.checkVersion(file, previous, options.etag) : null;
    const request = this.createUploadRequest(previous.id, metadata, content.data, revision, content.isPicture, etag);
    const descriptor: DriveDescriptor = await this.fetch(request);
    file.saveDelay = Date.now() - start;
    file.saveLevel = null;
    // Only after the upload succeeded: previous still names the last version of the old type, and
    // descriptor the first one of the new.
    if (isOld) this.keepOldForm(file, previous, descriptor);
    return { descriptor, data, pages, checksum };
  },

  /** Lets other windows find the channel of the file, and tell whether they have what was written. */
  createProperties(file: DriveFile, checksum: number, givenSecret?: string | null): DriveProperty[] {
    // The secret is new for each save unless one is given, while channel and key are made only if
    // the file has none, because other windows already use the existing ones. A secret "ab" and a
    // checksum of 7 are stored as "ab:7", which ties the checksum to this save.
    const secret = givenSecret ?? Editor.guid(32);
    return [
      ...(file.getChannelId() === null ? [{ key: 'channel', value: Editor.guid(32) }] : []),
      ...(file.getChannelKey() === null ? [{ key: 'key', value: Editor.guid(32) }] : []),
      { key: 'secret', value: secret },
      { key: 'checksum', value: `${secret}:${checksum}` },
    ];
  },

  /** Null keeps the stored one. Only versions of their own are worth drawing a new one. */
  async createThumbnail(
    file: DriveFile,
    revision: boolean,
    { unloading }: SaveOptions,
    content: { data: string; isPicture: boolean },
  ): Promise<Thumbnail | null> {
    // A thumbnail is an extra: if drawing it fails, null is returned and the save goes on without
    // it.
    try {
      // Files stored as pictures get their thumbnail from the content itself, even while unloading
      // or without a new version.
      if (content.isPicture) {
        file.saveLevel = 8;
        return await createPictureThumbnail(content.data);
      }
      if (unloading || !revision) return null;
      // The page thumbnail is drawn from the editor and not from the file, so it fits only the
      // file that is shown. Others get a placeholder.
      return file.isCurrent() ? await createPageThumbnail(this.ui) : getPlaceholderThumbnail();
    } catch (cause) {
      EditorUi.debug('DriveClient.createThumbnail', cause);
      return null;
    }
  },

  /** Other tags are given to a file without a new version too, for instance when it was shared. */
  async checkVersion(file: DriveFile, previous: DriveDescriptor, etag: string): Promise<string> {
    const url = `/files/${previous.id}?supportsAllDrives=true&fields=${this.catchupFields}`;
    let timer = 0;
    // Sets a limit for the whole question, including a token renewal in between. With a ui.timeout
    // of 10000 it is 30000 milliseconds. Losing the race doesn't cancel the request; its answer is
    // just ignored.
    const late = new Promise<never>((_resolve, reject) => {
      const fail = (): void => reject({ code: ERROR_TIMEOUT, message: qzResources.get('timeout') });
      timer = window.setTimeout(fail, longTime * this.ui.timeout);
    });
    let stored: DriveDescriptor;
    try {
      stored = await Promise.race([this.fetch({ url }), late]);
    } catch (cause) {
      // Tells a check that got no answer, level 11, from one that was answered, level 10. A
      // conflict found below leaves 10.
      file.saveLevel = 11;
      throw cause;
    } finally {
      window.clearTimeout(timer);
    }
    file.saveLevel = 10;
    // The head revision changes with the content, the tag with other changes too. If r1 was read
    // and r2 is stored, someone else has written, and the save fails with 412, the code the
    // service itself uses for a failed If-Match.
    if (stored.headRevisionId !== previous.headRevisionId) throw { error: { code: 412 } };
    if (stored.etag !== etag) EditorUi.debug('DriveClient: Preflight Etag Update', etag, stored.etag);
    // With the same revision but a newer tag, say e2 instead of e1, the upload has to use e2, or
    // the service would refuse it. If-Match then still covers the time between this check and the
    // upload.
    return stored.etag ?? etag;
  },

  /** Keeps the last version of an old form for good. */
  keepOldForm(file: DriveFile, previous: DriveDescriptor, descriptor: DriveDescriptor): void {
    const url = `/files/${previous.id}/revisions/${previous.headRevisionId}`;
    // The stored record of the revision is read first and sent back whole with pinned added.
    // Nothing waits for these requests and their failures are ignored, since the save itself is
    // already done.
    const pin = (version: object): void =>
      this.executeRequest({ url, method: 'PUT', params: { ...version, pinned: true } }, null, this.emptyFn);
    this.executeRequest({ url: `${url}?supportsAllDrives=true` }, pin, this.emptyFn);
    // Names both versions as id and revision, for instance "F.r1" and "F.r2".
    const [from, to] = [previous, descriptor].map(({ id, headRevisionId }) => `${id}.${headRevisionId}`);
    EditorUi.logEvent({
      category: `${previous.mimeType}-CONVERT-FILE-${file.getHash()}`,
      action: `from_${from}-to_${to}`,
      label: `${this.user ? `user_${this.user.id}` : 'nouser'}-${file.sync ? `client_${file.sync.clientId}` : 'nosync'}`,
    });
  },
});

type Saving = typeof saving;
declare module './DriveClient' {
  interface DriveClient extends Saving {}
}
extend(DriveClient, saving);
