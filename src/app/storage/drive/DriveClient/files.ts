/*
 * Reads files of Google Drive into the editor and lists, copies, renames and moves them at the
 * service. Opening starts with a descriptor, the service's record of a file; its title and type
 * decide whether the file goes to a converter or is downloaded and wrapped as a diagram or a
 * library. A revision named in the page's address skips the first step and joins at the download.
 * The async methods throw or reject, and their callers turn that into success and error callbacks.
 * The operations become methods of DriveClient and use its user, token and settings.
 */
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import { Editor } from '../../../../editor/ui/Editor';
import type { CorvaneFile } from '../../../files/CorvaneFile';
import type { Failure } from '../../../files/fileTypes';
import { decodeText, encodeStep } from '../../addresses';
import { isConverted, isPictureName, readContent } from '../../contents';
import { DriveFile } from '../DriveFile';
import { DriveLibrary } from '../DriveLibrary';
import type { DriveDescriptor } from '../descriptors';
import { DriveClient } from './DriveClient';

type Opened = ((file: CorvaneFile) => void) | null;
type Described = ((descriptor: DriveDescriptor) => void) | null;

/** A text as the service's search language writes it. */
const quote = (text: string): string => `'${text.replace(/[\\']/g, '\\$&')}'`;

const files = feature<DriveClient>()({
  /** Opens a file. `readXml` is for imports, `readLibrary` for files that are meant to be shape libraries. */
  getFile(id: string, success: Opened, error?: Failure, readXml = false, readLibrary = false): void {
    // A revision in the page's address wins over everything below: the file is opened at that
    // revision, and readXml and readLibrary play no part.
    if (urlParams.rev) {
      this.answer(() => this.fetchRevision(id, urlParams.rev), success, error);
      return;
    }
    this.loadDescriptor(
      id,
      descriptor => {
        // The descriptor comes asynchronously, and logout or an account switch may have cleared
        // the user by then.
        if (!this.user) {
          error?.({ message: qzResources.get('loggedOut') });
          return;
        }
        const { title, downloadUrl, mimeType } = descriptor;
        // A file to convert is not downloaded here. The converter gets the address together with
        // the token headers, which that address asks for.
        if (isConverted(this.ui, title)) {
          const headers = this.getTokenHeaders();
          this.ui.convertFile(downloadUrl!, title, mimeType, this.extension, success, error, null, headers);
          return;
        }
        const isXml = readXml || readLibrary || [this.libraryMimeType, this.xmlMimeType].includes(mimeType);
        this.getXmlFile(descriptor, success, error, isXml, readLibrary);
      },
      error,
    );
  },

  // The service's record of a revision carries the revision's own id. Here that becomes
  // headRevisionId and the id of the file is put back, so file F at revision R gives id F and
  // headRevisionId R, as in a descriptor of the file itself. The title comes from
  // originalFilename.
  async fetchRevision(id: string, revision: string): Promise<CorvaneFile> {
    const url = `/files/${encodeStep(id)}/revisions/${encodeStep(decodeText(revision))}?supportsAllDrives=true`;
    const { originalFilename, id: headRevisionId, ...descriptor } = await this.fetch({ url });
    return this.fetchFile({ ...descriptor, id, headRevisionId, title: originalFilename }, false);
  },

  loadDescriptor(id: string, success: Described, error?: Failure, fields?: string): void {
    const load = async (): Promise<DriveDescriptor> =>
      this.fetch({ url: `/files/${encodeStep(id)}?supportsAllDrives=true&fields=${fields ?? this.allFields}` });
    this.answer(load, success, error);
  },

  getXmlFile(
    descriptor: DriveDescriptor,
    success: Opened,
    error?: Failure,
    _readXml = false,
    readLibrary = false,
  ): void {
    this.answer(() => this.fetchFile(descriptor, readLibrary), success, error);
  },

  // Needs a descriptor with title, mimeType and downloadUrl. One without a download address is
  // rejected as not being a diagram, before anything is requested.
  async fetchFile(descriptor: DriveDescriptor, isLibrary: boolean): Promise<CorvaneFile> {
    const { title, mimeType, downloadUrl } = descriptor;
    if (!downloadUrl) throw { message: qzResources.get('notADiagramFile') };
    // Pictures, told by their name, are fetched as unchanged bytes, because reading them as text
    // would damage them before readContent sees them.
    const text = readContent(await this.download(downloadUrl, isPictureName(title)), title, mimeType);
    const Kind = isLibrary || mimeType === this.libraryMimeType ? DriveLibrary : DriveFile;
    return new Kind(this.ui, text, descriptor);
  },

  getLibrary(id: string, success: Opened, error?: Failure): void {
    this.getFile(id, success, error, false, true);
  },

  // Gives null for a missing descriptor, a descriptor without properties and an unknown key alike.
  // An empty value is returned as it is.
  getCustomProperty(descriptor: DriveDescriptor | null, key: string): string | null {
    return descriptor?.properties?.find(property => property.key === key)?.value ?? null;
  },

  listFiles(
    searchStr: string | null,
    afterDate: Date | null,
    mineOnly: boolean,
    success: (answer: { items: DriveDescriptor[] }) => void,
    error?: Failure,
  ): void {
    // The conditions are joined with "and", so each one narrows the result. Searching for it's
    // among one's own files adds title contains 'it\'s' and 'me' in owners; the backslash keeps
    // the quote from ending the text early.
    const conditions = [
      `mimeType contains ${quote(this.xmlMimeType)}`,
      ...(searchStr ? [`title contains ${quote(searchStr)}`] : []),
      ...(afterDate ? [`modifiedDate > ${quote(afterDate.toISOString())}`] : []),
      ...(mineOnly ? ["'me' in owners"] : []),
    ];
    const query = new URLSearchParams({
      supportsAllDrives: 'true',
      includeItemsFromAllDrives: 'true',
      orderBy: 'modifiedDate desc,title',
      q: conditions.join(' and '),
    });
    this.executeRequest({ url: `/files?${query}` }, success, error);
  },

  /** Copies a file at the service, with a channel of its own. */
  copyFile(id: string | null, title: string | null, success: Described, error?: Failure): void {
    // Without an id or a title nothing is requested, and neither callback is called.
    if (!id || !title) return;
    const fields = encodeURIComponent(this.allFields);
    const url = `/files/${id}/copy?fields=${fields}&supportsAllDrives=true&enforceSingleParent=true`;
    const params = { title, properties: [{ key: 'channel', value: Editor.guid(32) }] };
    this.executeRequest({ url, method: 'POST', params }, success, error);
  },

  renameFile(id: string, title: string, success: Described, error?: Failure): void {
    const url = `/files/${id}?supportsAllDrives=true&fields=${encodeURIComponent(this.allFields)}`;
    this.executeRequest({ url, method: 'PATCH', params: { title } }, success, error);
  },

  // Takes the file out of all the parents that the descriptor lists and puts it into the folder.
  // Parents A and B give removeParents "A,B", so an outdated descriptor can leave the file in a
  // folder it has joined since. The empty params still send "{}" as the body, since only the query
  // changes anything.
  moveFile(descriptor: DriveDescriptor, folderId: string, success: Described, error?: Failure): void {
    const query = new URLSearchParams({
      addParents: folderId,
      removeParents: (descriptor.parents ?? []).map(({ id }) => id).join(','),
      supportsAllDrives: 'true',
      fields: this.allFields,
    });
    this.executeRequest({ url: `/files/${descriptor.id}?${query}`, method: 'PATCH', params: {} }, success, error);
  },
});

type Files = typeof files;
declare module './DriveClient' {
  interface DriveClient extends Files {}
}
extend(DriveClient, files);
