import { extend, feature } from '../../core/compose';
import { qzResources } from '../../core/util/qzResources';
import { qzUtils } from '../../core/util/qzUtils';
import { Editor } from '../../editor/ui/Editor';
import { LocalFile } from '../files/LocalFile';
import { StorageFile } from '../files/StorageFile';
import { toQuery } from '../start/startParameters';
import '../sidebar/shownLibraries';
import { App } from './App';
import { unfinishedInsertions } from './unfinishedTasks';

type Done = (() => void) | null;

/** What follows when a document has been made. */
interface OpeningOptions {
  /** The palettes that the document uses, and its libraries, by their addresses. */
  libs?: string | null;
  clibs?: string | null;
  /** True takes the place of the open document without a question, false opens another window. */
  replace?: boolean | null;
  /** Runs once the document is open, and `onLoaded` before it shows. */
  done?: Done;
  onLoaded?: Done;
}

interface NewDocument extends OpeningOptions {
  /** Without it, the document is empty. */
  data?: string | null;
  /** The storage, unless it is the one in use. */
  mode?: string | null;
  folderId?: string | null;
  /** The document has no place yet. */
  tempFile?: boolean;
}

/** Whether a document may have pages as compressed text. */
const mayHavePackedPages = (text: string): boolean => /<diagram\b[^>]*>\s*[^<\s]/.test(text);

const creating = feature<App>()({
  /** Makes a new document and opens it. Nothing is stored for users who would rather keep the open one. */
  createDocument(title: string, options: NewDocument = {}): void {
    const storage = options.tempFile ? null : (options.mode ?? this.mode);
    const make = (): void => this.makeDocument(title, storage, options);
    if (storage && options.replace == null) this.whenDiscardable(make);
    else make();
  },

  makeDocument(title: string, storage: string | null, { data, folderId, ...opening }: NewDocument): void {
    if (!this.spinner.spin(document.body, qzResources.get('inserting'))) return;
    const known = this.getCurrentFile()?.lastChanged;
    const complete = (file: any): void => {
      const { libs, replace, done, clibs, onLoaded } = opening;
      // The user has been asked already, unless he has gone on since
      const isDiscardable = storage !== null && this.getCurrentFile()?.lastChanged === known;
      this.spinner.stop();
      this.fileCreated(file, libs, replace ?? (isDiscardable || null), done, clibs, onLoaded);
    };
    const fail = (error?: any): void => {
      this.spinner.stop();
      this.creatingFailed(error);
    };
    try {
      let content = data ?? this.emptyDiagramXml;
      if (!Editor.defaultCompressed) content = this.uncompressPages(content);
      if (storage && this.getServiceForName(storage)) {
        const folder = folderId ?? (storage === App.MODE_GOOGLE ? this.stateArg?.folderId : null);
        this.insertIntoService(storage, { title, data: content, folderId: folder }, complete, fail);
      } else if (storage === App.MODE_BROWSER) StorageFile.insertFile(this, title, content, complete, fail);
      else if (storage === App.MODE_DEVICE && this.nativeFileSupport) {
        this.spinner.stop();
        this.showSaveFilePicker(
          (handle, desc) => {
            const file = new LocalFile(this, content, handle.name, false, handle, desc);
            file.saveFile(handle.name, false, () => complete(file), fail, true);
          },
          cause => fail((cause as Error)?.name === 'AbortError' ? null : cause),
          this.createFileSystemOptions(title),
        );
      } else complete(new LocalFile(this, content, title, storage === null));
    } catch (error) {
      fail(error);
    }
  },

  /** The same for plug-ins. */
  createFile(
    title: string | null,
    data?: string | null,
    libs?: string | null,
    mode?: string | null,
    done?: Done,
    replace?: boolean | null,
    folderId?: string | null,
    tempFile = false,
    clibs?: string | null,
    onLoaded?: Done,
  ): void {
    if (title === null) return;
    this.createDocument(title, { data, libs, mode, done, replace, folderId, tempFile, clibs, onLoaded });
  },

  /** Opens a file that was just made. */
  openCreated(file: any, { libs, replace, done, clibs, onLoaded }: OpeningOptions = {}): void {
    this.completeFileData(file);
    const show = (): void => {
      if (!this.fileLoaded(file, false, onLoaded)) return;
      this.sidebar?.showEntries?.(libs);
      if (clibs) this.loadLibraries(clibs.split(';').map(decodeURIComponent));
      done?.();
    };
    const showHere = (): void => {
      if (replace) show();
      else this.whenDiscardable(show);
    };
    const open = (): void => {
      if (replace === false) this.openFileInNewWindow(file, showHere, { libs, clibs });
      else showHere();
    };
    if (file.constructor === LocalFile) open();
    else file.saveFile(file.getTitle(), false, open, (error: any) => this.creatingFailed(error));
  },

  /** The same in a row. All new documents pass here, where plug-ins may take part. */
  fileCreated(
    file: any,
    libs?: string | null,
    replace?: boolean | null,
    done?: Done,
    clibs?: string | null,
    onLoaded?: Done,
  ): void {
    this.openCreated(file, { libs, replace, done, clibs, onLoaded });
  },

  /** Without an error, the user has changed their mind: a window without a document asks again what to begin with. */
  creatingFailed(error?: any): void {
    if (error) this.handleError(error);
    else if (!this.getCurrentFile() && !this.dialog) this.showSplash();
  },

  /**
   * Goes on with what takes the place of the open document: after a question if not all of that is saved. What is saved by
   * itself anyway is saved first.
   */
  whenDiscardable(proceed: () => void, ask = (): void => this.confirmDiscarding(proceed)): void {
    // What is being typed is work, too.
    this.applyTypedText();
    const file = this.getCurrentFile();
    // So is what was pasted or dropped just now.
    if (file && unfinishedInsertions.isThere()) {
      unfinishedInsertions.whenOver(() => this.whenDiscardable(proceed, ask));
    } else if (!file?.isModified()) proceed();
    else if (file.savingFile) {
      // When it fails, the user learns that and decides anew.
      file.whenStill((isWritten: boolean) => isWritten && this.whenDiscardable(proceed, ask));
    } else if (file.getMode() && file.isAutosave() && file.isEditable()) {
      const { lastChanged } = file;
      const goOn = (): void => {
        this.applyTypedText();
        // The user may have gone on meanwhile
        if (file.lastChanged === lastChanged) proceed();
        else this.whenDiscardable(proceed, ask);
      };
      file.save(true, goOn, ask);
    } else ask();
  },

  /** Closes the open file, unless the user wants to keep its changes, and goes on. */
  leaveFile(then: () => void): void {
    this.whenDiscardable(() => {
      this.getCurrentFile()?.removeDraft();
      this.fileLoaded(null);
      then();
    });
  },

  /** Gives the data of a bare model the form of a whole document. */
  completeFileData(file: any): void {
    const data: string = file.getData();
    // Nobody reads the text of a document without a place, which is written anew when it is saved
    if (!data || (file.constructor === LocalFile && data.startsWith('<qzfile'))) return;
    const node = this.editor.extractGraphModel(qzUtils.parseXml(data).documentElement, true, true);
    if (node) file.setData(this.createFileText(node, { file, url: location.href }));
  },

  /** `fallback` runs when no other window can be opened. */
  openFileInNewWindow(file: any, fallback: () => void, { libs, clibs }: OpeningOptions = {}): void {
    const libraries = { ...(libs && { libs }), ...(clibs && { clibs }) };
    if (file instanceof LocalFile) {
      this.openInOwnWindow(file.getData(), file.getTitle(), !file.getMode(), fallback, libraries);
    } else {
      geOpenWindow(`${this.getUrl(location.pathname + toQuery(libraries))}#${file.getHash()}`, null, fallback);
    }
  },

  /** The document with all pages readable. What is no document comes back as it was. */
  uncompressPages(data: string): string {
    if (!mayHavePackedPages(data)) return data;
    try {
      const file = qzUtils.parseXml(data).documentElement;
      if (file.nodeName !== 'qzfile') return data;
      for (const diagram of file.querySelectorAll(':scope > diagram')) {
        const model = Editor.parseDiagramNode(diagram, true);
        if (model) diagram.replaceChildren(diagram.ownerDocument.importNode(model, true));
      }
      return qzUtils.getPrettyXml(file);
    } catch {
      return data;
    }
  },
});

type Creating = typeof creating;
declare module './App' {
  interface App extends Creating {}
}
extend(App, creating);
