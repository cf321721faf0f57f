/*
 * Connects the browser's file pickers with documents. A picker yields a handle, which is either
 * read into a `LocalFile` or written to directly. The public methods return at once and run their
 * asynchronous part inside, passing a rejection to the caller's callback or to `handleError`.
 * `nativeFileSupport`, set once at the end, tells the rest of the program whether this way is
 * open; `makeDocument` checks it before it shows a picker.
 */
import { extend, feature } from '../../core/compose';
import { qzClient } from '../../core/util/qzClient';
import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { LocalFile } from '../files/LocalFile';
import { readContent } from '../import/fileContents';
import { App } from './App';

type Failure = ((error: unknown) => void) | null;

interface PickerOptions {
  types: { description: string; accept: Record<string, string[]> }[];
  suggestedName?: string;
}

interface Pickers {
  showSaveFilePicker(options: PickerOptions): Promise<FileSystemFileHandle>;
  showOpenFilePicker(): Promise<FileSystemFileHandle[]>;
}
/**
 * Only a cast: where the browser lacks these functions they are undefined, which the `typeof`
 * check at the end finds out.
 */
const pickers = globalThis as unknown as Pickers;

type Permissions = { queryPermission?(options: { mode: 'readwrite' }): Promise<PermissionState> };

async function isWritable(handle: FileSystemFileHandle & Permissions): Promise<boolean> {
  // "prompt" counts as writable, because the browser can still ask when the first write comes.
  // Only "denied" makes the document read-only.
  if (handle.queryPermission) return (await handle.queryPermission({ mode: 'readwrite' })) !== 'denied';
  try {
    // Without a query, opening a stream is the test. What is written goes to the file on `close`,
    // so `abort` leaves it as it was.
    await (await handle.createWritable({ keepExistingData: true })).abort();
    return true;
  } catch {
    return false;
  }
}

/** Files of the machine that the user has let the page write. */
const fileSystem = feature<App>()({
  /** Reads a file and opens it; with `success`, only hands it over. */
  loadFileSystemEntry(
    fileHandle: FileSystemFileHandle,
    success?: ((file: LocalFile) => void) | null,
    error?: Failure,
  ): void {
    const fail = error ?? ((cause: unknown) => this.handleError(cause));
    const load = async (): Promise<void> => {
      const file = await fileHandle.getFile();
      // A file that can't be read ends in `fail`, whereas a refused `createWritable` merely gives
      // `editable` false.
      const [data, editable] = await Promise.all([readContent(file), isWritable(fileHandle)]);
      if (!success) {
        this.openFileHandle(data, file.name, file, false, fileHandle, editable);
        return;
      }
      // A PNG carries its diagram inside the picture, so the caller gets the extracted text; other
      // types pass unchanged.
      const text = file.type === 'image/png' ? Editor.extractGraphModelFromPng(data) : data;
      success(new LocalFile(this, text, file.name, false, fileHandle, file, editable));
    };
    load().catch(fail);
  },

  /** The kinds of files that a save dialog offers, first that of the given name. */
  createFileSystemOptions(name?: string | null): PickerOptions {
    // "plan.v2.PNG" has its last dot at 7 and gives "png". "plan" (-1) and ".png" (0) give null,
    // which leaves the order of the types as it is.
    const dot = name?.lastIndexOf('.') ?? -1;
    const wanted = dot > 0 ? name!.slice(dot + 1).toLowerCase() : null;
    // Sorting is stable: the wanted type moves to the front and the others keep their order.
    // `toSorted` copies, so the shared list in `Editor` isn't changed.
    const order = ({ extension }: { extension: string }): number => (extension === wanted ? 0 : 1);
    return {
      types: Editor.diagramFileTypes
        .toSorted((a, b) => order(a) - order(b))
        .map(({ description, extension, mimeType }) => ({
          description: qzResources.get(description) + (qzClient.IS_MAC ? ` (.${extension})` : ''),
          accept: { [mimeType]: [`.${extension}`] },
        })),
      ...(name && { suggestedName: name }),
    };
  },

  /** Lets the user choose where a file goes. Nobody is told of a user who changes his mind. */
  showSaveFilePicker(
    success: (fileHandle: FileSystemFileHandle, desc: File) => void,
    error?: Failure,
    opts?: PickerOptions,
  ): void {
    const ask = async (): Promise<void> => {
      const handle = await pickers.showSaveFilePicker(opts ?? this.createFileSystemOptions());
      success(handle, await handle.getFile());
    };
    // Also catches what `success` throws, but not the failure of asynchronous work that it starts.
    ask().catch(cause => this.pickerFailed(cause, error));
  },

  /** Writes content where the user chooses. */
  writeNewFile(name: string, content: string | Blob, mimeType: string | null, success: () => void): void {
    // "photo.png" gives ".png". Without an extension or a MIME type the list stays empty, and the
    // picker offers no kind of its own.
    const extension = /\.\w+$/.exec(name)?.[0];
    const types = extension && mimeType ? [{ description: '', accept: { [mimeType]: [extension] } }] : [];
    const write = async (handle: FileSystemFileHandle): Promise<void> => {
      const writable = await handle.createWritable();
      await writable.write(content);
      // The content reaches the file only here, so `success` has to wait for it.
      await writable.close();
      success();
    };
    // `write` needs its own `catch`, as `showSaveFilePicker` doesn't wait for the promise.
    this.showSaveFilePicker(
      handle => void write(handle).catch(cause => this.handleError(cause, qzResources.get('errorSavingFile'))),
      null,
      { types, suggestedName: name },
    );
  },

  showOpenFilePicker(): void {
    const ask = async (): Promise<void> => {
      const [handle] = await pickers.showOpenFilePicker();
      // Comes after the choice, so a cancelled picker leaves no spinner running. If the spinner
      // can't start, the chosen file isn't loaded.
      if (!this.spinner.spin(document.body, qzResources.get('loading'))) return;
      this.loadFileSystemEntry(handle, null, cause => {
        this.spinner.stop();
        this.handleError(cause, qzResources.get('errorLoadingFile'));
      });
    };
    ask().catch(cause => this.pickerFailed(cause));
  },

  // A caller with its own `error` gets the cancellation too: `makeDocument` turns that
  // "AbortError" into null, upon which `creatingFailed` can show the splash screen. Without a
  // callback, a cancellation passes silently.
  pickerFailed(cause: any, error?: Failure): void {
    if (error) error(cause);
    else if (cause?.name !== 'AbortError') this.handleError(cause);
  },
});

type FileSystem = typeof fileSystem;
declare module './App' {
  interface App extends FileSystem {}
}
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi {
    /** The page can write files that the user chooses. The desktop has dialogs of its own, which tell paths. */
    nativeFileSupport: boolean;
  }
}
extend(App, fileSystem);
// Evaluated once, when the module loads, and shared through the prototype. A page inside a frame
// gets false even if the browser has the pickers.
EditorUi.prototype.nativeFileSupport =
  !EditorUi.isElectronApp && window === window.top && typeof pickers.showSaveFilePicker === 'function';
