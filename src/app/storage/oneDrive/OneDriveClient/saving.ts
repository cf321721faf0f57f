/*
 * Writes contents to the service, either as a new file in a folder or over a file that is open.
 * Both ways turn the content into a Blob, since its size in bytes decides between a single request
 * and an upload in parts. Names are checked only for new files, and only saving can be bound to a
 * version by an eTag. The item that the service answers with goes back to the caller.
 */
import { extend, feature } from '../../../../core/compose';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { createContent } from '../../contents';
import type { DriveItem } from '../items';
import { OneDriveFile } from '../OneDriveFile';
import { OneDriveLibrary } from '../OneDriveLibrary';
import { OneDriveClient } from './OneDriveClient';

/** Bytes from which on a content goes to the service in parts, and the size of a part: a multiple of 320 KiB. */
const largeSize = 4_000_000;
/**
 * That is 5,242,880 bytes, more than `largeSize`: a content of 4,500,000 bytes opens an upload
 * session but is sent as one part.
 */
const partSize = 320 * 1024 * 16;

/**
 * Pairs the new description with the text that was saved, as the file may have been edited further
 * during the upload.
 */
interface SavedFile {
  item: DriveItem;
  data: string;
}

const saving = feature<OneDriveClient>()({
  // Creates a file, or replaces one of the same name if `mayWrite` allows it. Otherwise it rejects
  // without a cause and nothing is written.
  insertFile(
    filename: string,
    data: string | Blob,
    success?: ((file: OneDriveFile) => void) | null,
    error?: Failure,
    asLibrary = false,
    folderId?: string | null,
  ): void {
    const run = async (): Promise<OneDriveFile> => {
      const message = this.getFilenameError(filename);
      if (message) throw { message };
      if (!(await this.mayWrite(folderId, filename, true))) throw undefined;
      const folder = this.getFolderPath(folderId);
      const name = encodeURIComponent(filename);
      const content = new Blob([data]);
      // Small contents go below the children of the folder. An upload session addresses the new
      // file by its path between colons, as in "/me/drive/root:/a.txt:".
      const item: DriveItem = await (content.size < largeSize
        ? this.write(`${folder}/children/${name}/content`, { method: 'PUT', data: content })
        : this.writeLargeFile(`${folder}:/${name}:`, content));
      const Kind = asLibrary ? OneDriveLibrary : OneDriveFile;
      // Exports of other content than text are never opened.
      return new Kind(this.ui, typeof data === 'string' ? data : null, item);
    };
    this.answer(run, success, error);
  },

  /** Stores the text that a file has now. */
  saveFile(
    file: OneDriveFile,
    success?: ((item: DriveItem, savedData: string) => void) | null,
    error?: Failure,
    etag?: string | null,
  ): void {
    const run = async (): Promise<SavedFile> => {
      // Read before the first wait, so that the callback gets the text as it was when saving
      // began.
      const data = file.getData();
      const content = await createContent(file);
      // Pictures arrive as base64 text and have to be decoded to bytes; other content is stored as
      // it is.
      const blob = content.isPicture ? this.ui.base64ToBlob(content.data, 'image/png') : new Blob([content.data]);
      const path = this.getItemURL(file.getId(), true);
      // With an eTag, the write fails if the stored version is another one; without it, that
      // version is overwritten.
      const item: DriveItem = await (blob.size < largeSize
        ? this.write(`${path}/content/`, { method: 'PUT', data: blob, etag })
        : this.writeLargeFile(path, blob, etag));
      return { item, data };
    };
    this.answer(run, ({ item, data }) => success?.(item, data), error);
  },

  /** The stored content stays until all parts have arrived. */
  async writeLargeFile(path: string, data: Blob, etag?: string | null): Promise<DriveItem> {
    const item = { '@microsoft.graph.conflictBehavior': 'replace' };
    const { uploadUrl } = await this.write(`${path}/createUploadSession`, {
      method: 'POST',
      data: JSON.stringify({ item }),
      contentType: 'application/json',
      etag,
    });
    // Parts go one after another, and a failed one rejects the whole upload. For 12,000,000 bytes
    // the ranges are 0-5242879, 5242880-10485759 and 10485760-11999999; then `end` equals the size
    // and the loop returns.
    for (let start = 0; ; start += partSize) {
      const end = Math.min(start + partSize, data.size);
      // The last byte of a range is included, while `slice` leaves out its end; hence `end - 1`.
      const headers = { 'Content-Type': ' ', 'Content-Range': `bytes ${start}-${end - 1}/${data.size}` };
      const options = { method: 'PUT', headers, body: data.slice(start, end), timeout: 3 * this.ui.timeout };
      // The address is secret, and takes no token.
      const answer = await this.request(uploadUrl, options);
      if (!isSuccess(answer)) throw this.parseRequestText(answer);
      // Only the answer to the last part is read as the description of the item.
      if (end === data.size) return JSON.parse(answer.getText());
    }
  },
});

type Saving = typeof saving;
declare module './OneDriveClient' {
  interface OneDriveClient extends Saving {}
}
extend(OneDriveClient, saving);
