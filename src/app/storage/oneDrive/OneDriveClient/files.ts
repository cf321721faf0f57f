/*
 * Gives the client its work on existing files: checking names, opening, renaming and moving.
 * Opening first fetches the description of an item, then either hands its download address to the
 * converter or downloads the content and wraps it in a file or library. Changes are checked first
 * and then sent as a patch of the item's description. Methods with callbacks run a promise through
 * `answer`, so checks inside can simply throw to reach `error`.
 */
import { extend, feature } from '../../../../core/compose';
import { qzResources } from '../../../../core/util/qzResources';
import type { CorvaneFile } from '../../../files/CorvaneFile';
import type { Failure } from '../../../files/fileTypes';
import { isSuccess } from '../../../formats/resources/urls';
import { isConverted, isPictureName, readContent } from '../../contents';
import { reportTakenName } from '../../takenNames';
import { type DriveItem, getIdOf } from '../items';
import { OneDriveFile } from '../OneDriveFile';
import { OneDriveLibrary } from '../OneDriveLibrary';
import { OneDriveClient } from './OneDriveClient';

type Opened = ((file: CorvaneFile) => void) | null;
type Described = ((item: DriveItem) => void) | null;

/** Names that the service refuses: those with forbidden characters, and those reserved for devices and systems. */
const invalidFilenameRegExs = [
  /["*:<>?/\\|]/,
  /^(con|prn|aux|nul|com\d|lpt\d|\.lock|desktop\.ini|_vti_.*)$/i,
  /^\.+$|^~\$|^\s|\s$/,
];

const files = feature<OneDriveClient>()({
  /** Why the service would refuse a name; null when it takes it. */
  getFilenameError(filename: string): string | null {
    // The first pattern that fits picks the message: "a?b" has index 0 and is told about
    // characters, while "CON" (1) and " a" (2) get the other message. An empty name fits none and
    // passes.
    const index = invalidFilenameRegExs.findIndex(pattern => pattern.test(filename));
    if (index < 0) return null;
    return qzResources.get(index === 0 ? 'oneDriveCharsNotAllowed' : 'oneDriveInvalidDeviceName');
  },

  isValidFilename(filename: string): boolean {
    return this.getFilenameError(filename) === null;
  },

  // Opens an item by its id. Libraries skip the conversion, whatever their name is.
  getFile(id: string, success: Opened, error?: Failure, asLibrary = false): void {
    const open = (item: DriveItem): void => {
      const url = item['@microsoft.graph.downloadUrl'];
      // An item without a download address, such as a folder, also goes to `fetchFile`, which
      // rejects it with a message.
      if (url && !asLibrary && isConverted(this.ui, item.name)) {
        this.ui.convertFile(url, item.name, item.file?.mimeType ?? null, this.extension, success, error);
      } else this.answer(() => this.fetchFile(item, asLibrary), success, error);
    };
    this.answer(() => this.fetch<DriveItem>(this.getItemURL(id)), open, error);
  },

  // Downloads the content and chooses the kind of file. Text that starts as a library becomes one
  // even if `isLibrary` is false.
  async fetchFile(item: DriveItem, isLibrary: boolean): Promise<CorvaneFile> {
    const url = item['@microsoft.graph.downloadUrl'];
    if (!url) throw { message: qzResources.get('notADiagramFile') };
    // The address needs no token, and other hosts must not get it.
    const answer = await this.request(url, { binary: isPictureName(item.name) });
    if (!isSuccess(answer)) throw this.parseRequestText(answer);
    const text = readContent(answer.getText(), item.name, item.file?.mimeType);
    const Kind = isLibrary || text.startsWith('<qzlibrary') ? OneDriveLibrary : OneDriveFile;
    return new Kind(this.ui, text, item);
  },

  getLibrary(id: string, success: Opened, error?: Failure): void {
    this.getFile(id, success, error, true);
  },

  /** The path of a name in a folder; without one, where the user's own files begin. */
  getFolderPath(folderId?: string | null): string {
    return folderId ? this.getItemURL(folderId, true) : '/me/drive/root';
  },

  // `read` resolves for 404 but throws for other failures, so a refused request rejects here and
  // doesn't pass for a free name.
  async isNameTaken(folderId: string | null | undefined, filename: string): Promise<boolean> {
    const path = `${this.getFolderPath(folderId)}/children/${encodeURIComponent(filename)}`;
    return (await this.read(this.settings.baseUrl + path)).getStatus() !== 404;
  },

  /** Whether a file may be written under a name. Rejected when that can't be found out. */
  async mayWrite(folderId: string | null | undefined, filename: string, askReplace: boolean): Promise<boolean> {
    // `reportTakenName` is reached only for a taken name, and its result then decides.
    return !(await this.isNameTaken(folderId, filename)) || reportTakenName(this.ui, filename, askReplace);
  },

  // `fn` is called with false when the lookup fails, so callers needn't handle an error of their
  // own.
  checkExists(parentId: string | null, filename: string, askReplace: boolean, fn: (mayWrite: boolean) => void): void {
    this.answer(
      () => this.mayWrite(parentId, filename, askReplace),
      fn,
      () => fn(false),
    );
  },

  // Without a file or a name nothing happens, and neither callback is called.
  renameFile(file: OneDriveFile | null, filename: string, success?: Described, error?: Failure): void {
    if (!file || !filename) return;
    const run = async (): Promise<DriveItem> => {
      const message = this.getFilenameError(filename);
      if (message) throw { message };
      // Letters in another case are the same name for the service.
      const isSame = filename.toLowerCase() === file.getTitle()?.toLowerCase();
      // For a change of case alone, such as "Plan" to "plan", the lookup is left out, as it would
      // find the file itself. A refusal rejects without a cause.
      if (!isSame && !(await this.mayWrite(file.getParentId(), filename, false))) throw undefined;
      return this.patch(file.getId(), { name: filename });
    };
    this.answer(run, success, error);
  },

  // Moves an item within its drive. The target is brought to an id first, so that its drive can be
  // compared with that of the item.
  moveFile(id: string, folderId: string, success?: Described, error?: Failure): void {
    const run = async (): Promise<DriveItem> => {
      // "d/i5" can be used as it is; "i5", "root" and "d/root" are fetched first, which costs a
      // request but yields the real id.
      const isNamed = folderId.includes('/') && !folderId.endsWith('/root');
      // The service takes no other name of a top folder than its id.
      const folder = isNamed ? folderId : getIdOf(await this.fetch<DriveItem>(this.getItemURL(folderId)));
      const parentReference = this.getItemRef(folder);
      const { driveId } = this.getItemRef(id);
      // Compared only if the item's id names its drive; with a bare id the request is sent and the
      // service decides.
      if (driveId && driveId !== parentReference.driveId) throw { message: qzResources.get('cannotMoveOneDrive') };
      return this.patch(id, { parentReference });
    };
    this.answer(run, success, error);
  },

  // Splits "d/i5" into drive "d" and item "i5". A bare "i5" gives no `driveId` at all.
  getItemRef(id: string): { driveId?: string; id: string } {
    const [first, second] = id.split('/');
    return second === undefined ? { id: first } : { driveId: first, id: second };
  },

  // Sends just the changed fields. No eTag goes along, so the change applies to whatever version
  // is stored.
  patch(id: string, changes: Partial<DriveItem>): Promise<DriveItem> {
    const data = JSON.stringify(changes);
    return this.write(this.getItemURL(id, true), { method: 'PATCH', data, contentType: 'application/json' });
  },
});

type Files = typeof files;
/**
 * Merges the methods into the type of the class, while `extend` below adds them at run time. Both
 * are needed: the type alone would compile and then fail at the call.
 */
declare module './OneDriveClient' {
  interface OneDriveClient extends Files {}
}
extend(OneDriveClient, files);
