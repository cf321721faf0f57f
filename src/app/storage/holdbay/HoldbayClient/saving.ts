/*
 * Writes documents to the disk: new ones, new versions, other names and other directories. New
 * documents and renamed ones first pass mayWrite, while saving compares version ids instead. Both
 * insertFile and saveFile end in upload, which returns a descriptor with the id of the stored
 * version. A step that is refused rejects with undefined, so error handlers must cope with a
 * missing cause.
 */
import { extend, feature } from '../../../../core/compose';
import type { Failure } from '../../../files/fileTypes';
import { createContent } from '../../contents';
import { reportTakenName } from '../../takenNames';
import { type HoldbayDocument, readDescriptor } from '../documents';
import { HoldbayFile } from '../HoldbayFile';
import { HoldbayLibrary } from '../HoldbayLibrary';
import { HoldbayClient } from './HoldbayClient';

type Described = ((document: HoldbayDocument) => void) | null;

const documentType = 'application/x-kestle';

const saving = feature<HoldbayClient>()({
  /** Whether a document may be written under a name. Rejected when that can't be found out. */
  async mayWrite(directoryId: string, filename: string, askReplace: boolean): Promise<boolean> {
    const parameters = new URLSearchParams({ name: filename, directoryId });
    const answer = await this.send(`${this.settings.existsPath}?${parameters}`);
    // The service answers with text: "false" means that the name is free. With any other answer,
    // reportTakenName decides, and askReplace is passed on to it.
    return answer === 'false' || reportTakenName(this.ui, filename, askReplace);
  },

  // The callback gets false when the check fails too, so a caller can't tell a taken name from a
  // failed request.
  checkExists(directoryId: string, filename: string, askReplace: boolean, fn: (mayWrite: boolean) => void): void {
    this.answer(
      () => this.mayWrite(directoryId, filename, askReplace),
      fn,
      () => fn(false),
    );
  },

  /** Makes a new document, or a new version of the one with `documentId`. */
  async upload(name: string, data: string | Blob, directoryId: string, documentId = ''): Promise<HoldbayDocument> {
    const form = new FormData();
    form.append(name, new Blob([data], { type: documentType }), name);
    // An empty id adds no header. Without DocumentId the upload makes a new document.
    const headers = {
      ...(directoryId && { DirectoryId: directoryId }),
      ...(documentId && { DocumentId: documentId }),
    };
    const request = { method: 'POST', data: form, headers };
    const [document] = await this.fetch<HoldbayDocument[]>(this.settings.uploadPath, request);
    // The version id is asked for after the upload, so that it covers the version just stored.
    // With the id from before, the next save would be taken for a conflict.
    return { ...readDescriptor(document), versionId: await this.fetchVersionId(String(document.Id)) };
  },

  insertFile(
    filename: string,
    data: string | Blob,
    success?: ((file: HoldbayFile) => void) | null,
    error?: Failure,
    asLibrary = false,
    directoryId?: string | null,
  ): void {
    const run = async (): Promise<HoldbayFile> => {
      // This comes before the upload, so a refusal leaves the disk as it was.
      if (!(await this.mayWrite(directoryId ?? '', filename, true))) throw undefined;
      const document = await this.upload(filename, data, directoryId ?? '');
      const Kind = asLibrary ? HoldbayLibrary : HoldbayFile;
      // Exports of other content than text are never opened.
      return new Kind(this.ui, typeof data === 'string' ? data : null, document);
    };
    this.answer(run, success, error);
  },

  /** Stores the text that a file has now. With a version, only over that one. */
  saveFile(file: HoldbayFile, success?: Described, error?: Failure, versionId?: string | null): void {
    const run = async (): Promise<HoldbayDocument> => {
      const id = file.getId();
      // Made before the version check, because building the content can take time and the check
      // should be close to the upload.
      const content = await createContent(file);
      const data = content.isPicture ? this.ui.base64ToBlob(content.data, 'image/png') : content.data;
      // If the file came from version 3 and the newest is 4, this throws the status that
      // HoldbayFile.isConflict looks for. Without a versionId, or for a file without an id,
      // nothing is compared and the upload goes ahead.
      if (id && versionId && versionId !== (await this.fetchVersionId(id))) throw { status: 412 };
      const document = await this.upload(file.getTitle()!, data, file.getDirectoryId(), id);
      // The address of the disk is carried over from the open file, since upload doesn't look it
      // up.
      return { ...document, DiskDomain: file.desc.DiskDomain };
    };
    this.answer(run, success, error);
  },

  renameFile(file: HoldbayFile | null, filename: string, success?: Described, error?: Failure): void {
    // Returns without calling either callback, so a caller must not wait for one after passing no
    // file or an empty name.
    if (!file || !filename) return;
    const run = async (): Promise<HoldbayDocument> => {
      if (!(await this.mayWrite(file.getDirectoryId(), filename, false))) throw undefined;
      const parameters = new URLSearchParams({ id: file.getId(), name: filename });
      const document = await this.fetch<HoldbayDocument>(`${this.settings.renamePath}?${parameters}`);
      // The old descriptor comes first: fields that the answer lacks, such as versionId and
      // DiskDomain, survive, while the new name replaces the old one.
      return { ...file.desc, ...readDescriptor(document) };
    };
    this.answer(run, success, error);
  },

  moveFile(id: string, directoryId: string, success?: Described, error?: Failure): void {
    const run = async (): Promise<HoldbayDocument> => {
      const data = { Ids: [id], ToDirectoryId: directoryId };
      // A refusal comes as the text "false" in an ordinary answer, so it has to be turned into a
      // rejection here.
      if ((await this.send(this.settings.movePath, { method: 'POST', data })) === 'false') throw undefined;
      // The descriptor is fetched anew, which brings the present directory and version id.
      return this.fetchDocument(id);
    };
    this.answer(run, success, error);
  },
});

type Saving = typeof saving;
declare module './HoldbayClient' {
  interface HoldbayClient extends Saving {}
}
extend(HoldbayClient, saving);
