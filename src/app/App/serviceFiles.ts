/*
 * Moves files between the application and outside storages. An export or a new document goes out
 * through one method that fits the arguments to the client of the chosen service, while exports to
 * the browser's own storage bypass it. The folder for a new file is asked for beforehand and
 * travels along as an id. In the other direction, a found file in another format is fetched,
 * turned into diagram text and handed over as a local file without a place. Results come back
 * through callbacks.
 */
import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { readPickedFolder } from '../dialogs/storagePlaces';
import { LocalFile } from '../files/LocalFile';
import { readAsDataUri } from '../files/readAsDataUri';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';
import { App } from './App';

/** What goes to a storage as a new file. */
export interface NewFile {
  title: string;
  /** Text, or the Base64 of other content. */
  data: string;
  isBase64?: boolean;
  mimeType?: string;
  isLibrary?: boolean;
  folderId?: string | null;
}

type Success = (file: any) => void;
/**
 * Called without an error, it means different things: an export then ends silently, while a
 * conversion puts a general message in its place.
 */
type Failure = (error?: any) => void;

/** Services that keep files in repositories take Base64 as it is, and don't ask for a message for what is exported. */
const repositories = [App.MODE_GITHUB, App.MODE_GITLAB];

const contentName = /\.(png|jpe?g|pdf)$/i;

const serviceFiles = feature<App>()({
  /** Makes a file in an outside storage. */
  insertIntoService(mode: string, file: NewFile, success: Success, error: Failure): void {
    // Has to exist for the mode, as it is used unchecked below; exports test for it first.
    const client = this.getServiceForName(mode);
    const { title, data, isBase64 = false, mimeType = 'text/xml', isLibrary = false, folderId } = file;
    if (mode === App.MODE_GOOGLE) {
      // Takes the type as given, so a missing one stays undefined here and doesn't become
      // text/xml.
      const type = isLibrary ? client.libraryMimeType : file.mimeType;
      client.insertFile(title, data, folderId, success, error, type, isBase64);
    } else if (repositories.includes(mode)) {
      client.insertFile(title, data, success, error, isLibrary || !!file.mimeType, folderId, isBase64);
    } else {
      // Other clients aren't told about Base64, so it has to be decoded before it reaches them.
      const content = isBase64 ? this.base64ToBlob(data, mimeType) : data;
      client.insertFile(title, content, success, error, isLibrary, folderId);
    }
  },

  /** Writes an export into a storage. */
  exportFile(
    data: string,
    filename: string,
    mimeType: string,
    base64Encoded: boolean,
    mode: string,
    folderId?: string | null,
  ): void {
    const isBrowser = mode === App.MODE_BROWSER;
    // Stands before the spinner starts, since nothing would stop it after this return.
    if (!isBrowser && !this.getServiceForName(mode)) return;
    if (!this.spinner.spin(document.body, qzResources.get('saving'))) return;
    const finish = (): void => this.spinner.stop();
    const fail = (error?: any): void => {
      finish();
      if (error) this.handleError(error);
    };
    if (isBrowser) {
      const text = base64Encoded ? `data:${mimeType};base64,${data}` : data;
      // Base64 content begins with "data:" by now, so only plain text can be recognised as a
      // library.
      const Kind = text.startsWith('<qzlibrary') ? StorageLibrary : StorageFile;
      StorageFile.doInsertFile(new Kind(this, text, filename), finish, fail);
    } else {
      const file = { title: filename, data, isBase64: base64Encoded, mimeType, folderId };
      this.insertIntoService(mode, file, finish, fail);
    }
  },

  /**
   * Lets the user choose where a new file goes in an outside storage, and gives the id of the folder. With
   * `returnPickerValue`, all that the storage's own dialog answers is passed on.
   */
  pickFolder(
    mode: string,
    fn: (folder: any) => void,
    enabled?: boolean | null,
    direct?: boolean,
    force?: boolean,
    returnPickerValue = false,
  ): void {
    // Null counts as left out, which a default value in the signature wouldn't cover.
    enabled ??= true;
    const client = enabled ? this.getServiceForName(mode) : null;
    if (!client?.pickFolder) {
      // An empty id lets the caller go on at once where there is no folder to choose.
      fn('');
      return;
    }
    const resume = this.spinner.pause();
    const use = (result: unknown): void => {
      resume();
      // Without a folder in the answer, the callback is never run and the caller's work ends here.
      const folder = readPickedFolder(mode, result);
      if (folder) fn(returnPickerValue ? result : folder.id);
    };
    client.pickFolder(use, direct, force);
  },

  /**
   * Makes a document without a place of a file in another format that a storage has found. `executeRequest` fetches the
   * content where an ordinary request can't.
   */
  async convertFile(
    url: string,
    filename: string,
    mimeType: string | null,
    extension: string,
    success?: Success | null,
    error?: Failure | null,
    executeRequest?: ((url: string, handle: (content: string) => void, error: Failure, binary: boolean) => void) | null,
    headers: Record<string, string> = {},
  ): Promise<void> {
    const dot = filename.lastIndexOf('.');
    // With the extension ".kestle", "plan.v2.vsdx" becomes "plan.v2.kestle" and "plan" becomes
    // "plan.kestle", but "logo.svg" keeps its name.
    const title = /\.svg$/i.test(filename) ? filename : (dot < 0 ? filename : filename.slice(0, dot)) + extension;
    const open = (text: string, name = title): void => success?.(new LocalFile(this, text, name, true));
    const fail = (cause?: any): void => error?.(cause ?? { message: qzResources.get('errorLoadingFile') });
    const load = async (): Promise<Blob> => {
      const response = await fetch(url, { headers });
      // fetch rejects only when no response arrives, so an HTTP error has to be thrown by hand.
      if (!response.ok) throw { message: qzResources.get('errorLoadingFile'), code: response.status };
      return response.blob();
    };
    try {
      if (EditorUi.isVisioFilename(filename)) {
        this.importVisio(await load(), text => open(text), fail, filename);
        return;
      }
      // Either the name or the type is enough. SVG is left out because it is text.
      const isBinary = contentName.test(filename) || /^image\/(?!svg)/.test(mimeType ?? '');
      const content = executeRequest
        ? await new Promise<string>((resolve, reject) => executeRequest(url, resolve, reject, isBinary))
        : await load().then(blob => (isBinary ? readAsDataUri(blob) : blob.text()));
      const isPdf = /\.pdf$/i.test(filename);
      const embedded = isPdf ? Editor.extractGraphModelFromPdf(content) : null;
      if (embedded) open(embedded);
      else if (isPdf) fail({ message: qzResources.get('notADiagramFile') });
      else if (/\.png$/i.test(filename)) {
        // A picture without a diagram inside is opened as the picture itself, under its original
        // name.
        const diagram = Editor.extractGraphModelFromPng(content);
        open(diagram || content, diagram ? title : filename);
      } else if (this.isRemoteFileFormat(content, filename))
        this.convertRemotely(content, filename, open, () => error?.());
      else open(content);
    } catch (cause) {
      fail(cause);
    }
  },
});

type ServiceFiles = typeof serviceFiles;
declare module './App' {
  interface App extends ServiceFiles {
    exportFile: ServiceFiles['exportFile'];
  }
}
extend(App, serviceFiles);
