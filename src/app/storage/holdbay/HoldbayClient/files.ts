/*
 * Lists directories and opens documents together with their stored versions. Opening makes sure of
 * the user, fetches the descriptor with the newest version id, then downloads the content and
 * wraps it in a file or a library. That version id travels in the descriptor and is what a later
 * save is compared with. The callback methods hand promise-returning ones to answer.
 */
import { extend, feature } from '../../../../core/compose';
import { Editor } from '../../../../editor/ui/Editor';
import type { CorvaneFile, Revision } from '../../../files/CorvaneFile';
import type { Failure } from '../../../files/fileTypes';
import { isPictureName, readContent } from '../../contents';
import { type DirectoryEntry, type HoldbayDocument, readDescriptor, type Version } from '../documents';
import { HoldbayFile } from '../HoldbayFile';
import { HoldbayLibrary } from '../HoldbayLibrary';
import { HoldbayClient } from './HoldbayClient';

type Opened = ((file: CorvaneFile) => void) | null;

const query = (parameters: Record<string, string>): string => `?${new URLSearchParams(parameters)}`;

const files = feature<HoldbayClient>()({
  getFilesList(directoryId: string | null, success: (entries: DirectoryEntry[]) => void, error?: Failure): void {
    this.answer(() => this.fetchEntries(directoryId), success, error);
  },

  fetchEntries(directoryId: string | null): Promise<DirectoryEntry[]> {
    // Null or an empty id leaves the parameter out, which asks for the top level.
    const directory = directoryId ? `&id=${encodeURIComponent(directoryId)}` : '';
    return this.fetch(`/api/v1/DocumentDirectory/Get?sortOrder=0&sortField=Name&size=100${directory}`);
  },

  async fetchDocument(id: string): Promise<HoldbayDocument> {
    // The two requests don't depend on each other and run side by side; if either fails, the whole
    // call is rejected.
    const [document, versionId] = await Promise.all([
      this.fetch<HoldbayDocument>(this.settings.detailsPath + query({ id })),
      this.fetchVersionId(id),
    ]);
    return { ...readDescriptor(document), versionId };
  },

  /** The content of a document, or of one of its versions. */
  download(id: string, { fileId, binary }: { fileId?: string; binary?: boolean } = {}): Promise<string> {
    // Without a fileId the spread adds nothing, so the parameter is absent and not sent as the
    // text "undefined".
    return this.send(this.settings.downloadPath + query({ id, ...(fileId && { fileId }) }), { binary });
  },

  /** `denyConvert` is for imports: pictures stay pictures, whatever diagram they hold. */
  getFile(id: string, success: Opened, error?: Failure, denyConvert = false, asLibrary = false): void {
    this.answer(() => this.openFile(id, denyConvert, asLibrary), success, error);
  },

  async openFile(id: string, denyConvert: boolean, asLibrary: boolean): Promise<CorvaneFile> {
    await this.loadUser();
    // The version id is read before the content. If somebody stores a version in between, the id
    // is too old and the next save reports a conflict; in the other order, old text could carry
    // the new id and replace that version unnoticed.
    const document = await this.fetchDocument(id);
    const { name, MimeType: type = '' } = document;
    // Imports go by the MIME type, other calls by the extension in the name. The result also
    // decides whether the download is binary.
    const isPicture = denyConvert ? type.startsWith('image/') : isPictureName(name);
    const content = await this.download(id, { binary: isPicture });
    // For example, the content "bytes" of type image/png becomes data:image/png;base64,Ynl0ZXM=.
    const asDataUri = (): string => `data:${type};base64,${Editor.base64Encode(content)}`;
    const text = denyConvert && isPicture ? asDataUri() : readContent(content, name, type);
    // A library is recognised by its content even if the caller didn't ask for one. Imports skip
    // this branch and give a plain file.
    if (!denyConvert && (asLibrary || text.startsWith('<qzlibrary')))
      return new HoldbayLibrary(this.ui, text, document);
    const modules = await this.fetchModules();
    // The empty string stands for a suite without a disk module; HoldbayFile.getFileUrl turns it
    // into null.
    return new HoldbayFile(this.ui, text, { ...document, DiskDomain: modules.get('disk')?.url ?? '' });
  },

  getLibrary(id: string, success: Opened, error?: Failure): void {
    this.getFile(id, success, error, false, true);
  },

  /** The newest comes first. */
  fetchVersions(id: string): Promise<Version[]> {
    return this.fetch(`/api/v1/Documents/Versions${query({ id })}`);
  },

  /** Tells the stored version from others; null when the service doesn't say. */
  async fetchVersionId(id: string): Promise<string | null> {
    // An empty list leaves newest undefined and gives null. The id is made a string because
    // saveFile compares it strictly with the one kept in the descriptor.
    const [newest] = await this.fetchVersions(id);
    return newest ? String(newest.FileId) : null;
  },

  /** Gives the versions from the oldest to the present one. */
  getDocumentVersions(documentId: string, success: (revisions: Revision[]) => void, error?: Failure): void {
    const run = async (): Promise<Revision[]> => {
      const versions = await this.fetchVersions(documentId);
      // Owners 7, 7 and 9 are asked for as 7 and 9, so one request brings the names for all
      // versions.
      const ids = [...new Set(versions.map(({ OwnerId }) => OwnerId))];
      const request = { method: 'POST', data: ids };
      const users = await this.fetch<{ Id: string | number; Name: string }[]>(this.settings.userNamesPath, request);
      // The map matches ids by value and type. An owner whom the answer doesn't name gets
      // undefined as the user name.
      const names = new Map(users.map(({ Id, Name }) => [Id, Name]));
      // Reverses a copy, as the service gives the newest first.
      return versions.toReversed().map(({ FileId, Date: date, Size, OwnerId }) => ({
        modifiedDate: Date.parse(date),
        fileSize: Size,
        lastModifyingUserName: names.get(OwnerId),
        // The text of a version is downloaded when somebody asks for it, not while the list is
        // built.
        getXml: (use, fail) => this.answer(() => this.download(documentId, { fileId: String(FileId) }), use, fail),
      }));
    };
    this.answer(run, success, error);
  },
});

type Files = typeof files;
declare module './HoldbayClient' {
  interface HoldbayClient extends Files {}
}
extend(HoldbayClient, files);
