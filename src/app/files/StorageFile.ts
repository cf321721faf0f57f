import { qzResources } from '../../core/util/qzResources';
import { Editor } from '../../editor/ui/Editor';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { type FileInfo, findLocalDocuments, type StoredType, scratchpadTitle } from '../storage/localDocuments';
import { CorvaneFile } from './CorvaneFile';
import type { Failure, FileWindow, Success } from './fileTypes';
import { MODE_BROWSER } from './modes';

export const contentStore = 'files';
export const infoStore = 'filesInfo';

const getLeftKey = (title: string): string => `.left_${title}\n`;

/** Windows tell each other which documents they write and rename. */
const news = new BroadcastChannel('kestle-documents');
/** Titles of documents that others have written since this window did. */
const writtenElsewhere = new Set<string>();
/** The new titles of documents that others have renamed, by the old ones. */
const renamedElsewhere = new Map<string, string>();
news.addEventListener('message', ({ data }: MessageEvent<string | { from: string; to: string }>) => {
  if (typeof data === 'string') {
    writtenElsewhere.add(data);
    renamedElsewhere.delete(data);
  } else renamedElsewhere.set(data.from, data.to);
});

/** A document in the browser's database, known by its title; in local storage where there is no database. */
export class StorageFile extends CorvaneFile {
  type!: StoredType;
  title: string;
  /** Tells the stored version by its content. */
  descriptor: string | null;
  /** The last write has failed, as it does where the storage is full: the next one mostly will, too. */
  isRefused = false;

  constructor(ui: EditorUi, data: string | null, title: string) {
    super(ui, data);
    this.title = title;
    this.descriptor = this.getEtag(this.getData());
  }

  getMode(): string | null {
    return MODE_BROWSER;
  }

  getTitle(): string | null {
    return this.title;
  }

  getHash(): string {
    return `L${encodeURIComponent(this.title)}`;
  }

  getId(): string {
    return this.title;
  }

  isRenamable(): boolean {
    return true;
  }

  /** Writing costs nothing here, so there is nothing to choose. */
  isAutosave(): boolean {
    return true;
  }

  getDescriptor(): unknown {
    return this.descriptor;
  }

  setDescriptor(descriptor: unknown): void {
    this.descriptor = descriptor as string | null;
  }

  getEtag(data: string): string {
    return `${data.length}-${this.ui.hashValue(data)}`;
  }

  /** Libraries are lists, which are merged when they are written. */
  isLibrary(): boolean {
    return this.type === 'L';
  }

  getLatestVersion(success: (file: CorvaneFile | null) => void, error?: Failure): void {
    const { ui, title } = this;
    const finish = (data: string | null): void => success(data === null ? null : new StorageFile(ui, data, title));
    StorageFile.getFileContent(ui, title, finish, error);
  }

  save(revision: boolean, success?: Success, error?: Failure, unloading?: boolean, overwrite?: boolean): void {
    const write = (): void => {
      if (overwrite) this.writeFile(this.title, success, error);
      else this.saveFile(this.title, revision, success, error);
    };
    super.save(revision, write, error, unloading, overwrite);
  }

  saveAs(title: string, success?: Success, error?: Failure): void {
    this.updateFileData();
    this.saveFile(title, false, success, error);
  }

  /**
   * Begins to write what isn't saved yet when the page or the document is left: there is no time to merge. Where another
   * window has written the document, too, only the changes are kept, for the next time it is opened. Gives false where
   * they would be lost.
   */
  saveOnLeaving(): boolean {
    const { ui, title } = this;
    if (!ui.database || this.isRefused) return false;
    const ignore = (): void => {};
    if (this.inConflictState || writtenElsewhere.has(title)) {
      ui.setDatabaseItem(getLeftKey(title) + Editor.guid(), JSON.stringify(this.diffOwnChanges()));
    } else if (this.savingFile) {
      // The write that is running has an older text, and comes first
      this.updateFileData();
      this.store(this.getData(), ignore, ignore);
    } else this.writeFile(title);
    return true;
  }

  /** Takes up changes that windows had to leave behind. */
  takeLeftChanges(): void {
    const { ui, title } = this;
    const take = (key: string): void =>
      ui.getDatabaseItem(key, record => {
        if (!record || !this.isCurrent()) return;
        this.patch([JSON.parse(record.data)]);
        this.fileChanged();
        ui.removeDatabaseItem(key);
      });
    ui.getDatabaseItemKeys(keys => {
      for (const key of keys.map(String)) if (key.startsWith(getLeftKey(title))) take(key);
    });
  }

  /** Writes the text, after merging what other windows wrote since it was read. */
  saveFile(title: string, _revision: boolean, success?: Success, error?: Failure, retryCount = 0): void {
    if (!this.isEditable()) success?.();
    else if (this.isRenamable() && title.startsWith('.')) error?.({ message: qzResources.get('invalidName') });
    else if (this.isLibrary()) this.writeFile(title, success, error);
    else if (title !== this.title) this.askToReplace(title, () => this.writeFile(title, success, error), error);
    else this.mergeStoredVersion(() => this.writeFile(title, success, error), error, retryCount);
  }

  /** Asks before another document of the same title is lost. */
  askToReplace(title: string, proceed: () => void, error?: Failure): void {
    const { ui } = this;
    const ask = (info: FileInfo | null): void => {
      if (info) StorageFile.confirmReplacing(ui, title, proceed, error);
      else proceed();
    };
    StorageFile.getFileInfo(ui, title, ask, error);
  }

  /** Takes up what other windows have made of the document since. Under its old name, it would become two. */
  followOtherWindows(): void {
    if (this.savingFile || this.inConflictState) return;
    const title = renamedElsewhere.get(this.title);
    if (title !== undefined) {
      this.title = title;
      this.descriptorChanged();
    }
    if (!writtenElsewhere.has(this.title)) return;
    this.mergeStoredVersion(
      () => {},
      error => this.handleFileError(error),
    );
  }

  mergeStoredVersion(proceed: () => void, error?: Failure, retryCount = 0): void {
    const check = (latest: CorvaneFile | null): void => {
      if (!latest || latest.getDescriptor() === this.getDescriptor()) {
        proceed();
        return;
      }
      const retry = (): void => {
        if (retryCount >= this.maxRetries || this.invalidChecksum || this.inConflictState) {
          this.inConflictState = true;
          error?.();
          return;
        }
        this.retrySave(() => {
          this.updateFileData();
          this.mergeStoredVersion(proceed, error, retryCount + 1);
        });
      };
      this.mergeFile(latest, retry, error ?? null);
    };
    this.getLatestVersion(check, error);
  }

  writeFile(title: string, success?: Success, error?: Failure): void {
    if (!this.beginWriting(error)) return;
    const { ui, title: previousTitle } = this;
    const fail: Failure = cause => {
      this.title = previousTitle;
      this.isRefused = true;
      this.endWriting(false);
      error?.(cause);
    };
    try {
      if (this.isRenamable()) this.title = title;
      // Another extension is another form of the file.
      if (this.isCurrent() && !this.hasSameExtension(this.title, previousTitle)) this.updateFileData();
      const data = this.getData();
      const previousDescriptor = this.getDescriptor();
      const finish = (stored: string): void => {
        this.isRefused = false;
        this.endWriting(true);
        this.setDescriptor(this.getEtag(stored));
        writtenElsewhere.delete(this.title);
        renamedElsewhere.delete(this.title);
        news.postMessage(this.title);
        if (this.title !== previousTitle) this.descriptorChanged();
        this.contentChanged();
        this.fileSaved(stored, previousDescriptor, success, error);
      };
      const writeLocally = (cause: unknown): void => {
        if (ui.database) fail(cause);
        else ui.tryAndHandle(() => ui.setLocalData(this.title, data, () => finish(data)), fail);
      };
      this.store(data, finish, writeLocally);
    } catch (cause) {
      fail(cause);
    }
  }

  /** Writes the text to the database, and gives what is stored there then. */
  store(data: string, success: (stored: string) => void, error: Failure): void {
    const { title, type } = this;
    const info: FileInfo = { title, size: data.length, lastModified: Date.now(), type };
    const stores = [infoStore, contentStore];
    this.ui.setDatabaseItem(null, [info, { title, data }], () => success(data), error, stores);
  }

  rename(title: string, success?: Success, error?: Failure): void {
    const oldTitle = this.title;
    if (title === oldTitle) {
      success?.();
      return;
    }
    if (title.startsWith('.')) {
      error?.({ message: qzResources.get('invalidName') });
      return;
    }
    const finish = (): void => {
      news.postMessage({ from: oldTitle, to: title });
      success?.();
    };
    const removeOld = (): void => this.ui.removeLocalData(oldTitle, finish, error);
    const write = (): void => this.writeFile(title, removeOld, error);
    const merge = (): void => {
      if (this.isCurrent()) this.mergeStoredVersion(write, error);
      else write();
    };
    this.askToReplace(title, merge, error);
  }

  /** One of the two runs: whoever saves waits for an answer. */
  static confirmReplacing(ui: FileWindow, title: string, replace: () => void, error?: Failure): void {
    const label = qzResources.get('replace');
    ui.ask(qzResources.get('replaceIt', [title]), {
      ok: replace,
      cancel: () => error?.(),
      okLabel: label,
      closable: false,
      isRisky: true,
    });
  }

  static getFileContent(ui: FileWindow, title: string, success: (data: string | null) => void, error?: Failure): void {
    ui.getDatabaseItem(
      title,
      record => success(record?.data ?? null),
      cause => (ui.database ? error?.(cause) : ui.getLocalData(title, success)),
      contentStore,
    );
  }

  static getFileInfo(ui: FileWindow, title: string, success: (info: FileInfo | null) => void, error?: Failure): void {
    ui.getDatabaseItem(
      title,
      record => success(record ?? null),
      cause => {
        if (ui.database) error?.(cause);
        else ui.getLocalData(title, text => success(text === null ? null : { title }));
      },
      infoStore,
    );
  }

  /** What is stored, without the names that the application hides. */
  static listFiles(
    ui: FileWindow,
    type: StoredType | null,
    success: (files: FileInfo[]) => void,
    error?: Failure,
  ): void {
    const select = (files: FileInfo[]): void =>
      success(files.filter(file => !file.title.startsWith('.') && (!type || file.type === type)));
    ui.getDatabaseItems(
      select,
      cause => (ui.database ? error?.(cause) : success(StorageFile.listLocalStorageFiles(type))),
      infoStore,
    );
  }

  static listLocalStorageFiles(type?: StoredType | null): FileInfo[] {
    return findLocalDocuments(type).filter(({ title }) => title !== scratchpadTitle);
  }

  /** Copies the documents that lie in local storage. They stay there too. */
  static migrate(database: IDBDatabase): Promise<void> {
    const files = [...StorageFile.listLocalStorageFiles(), { title: scratchpadTitle, type: 'L' as const }];
    return new Promise((resolve, reject) => {
      const transaction = database.transaction([contentStore, infoStore], 'readwrite');
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error);
      for (const info of files) {
        transaction.objectStore(contentStore).add({ title: info.title, data: localStorage.getItem(info.title) });
        transaction.objectStore(infoStore).add(info);
      }
    });
  }

  /** Stores a document that was made elsewhere. */
  static doInsertFile(file: StorageFile, success: (file: StorageFile) => void, error?: Failure): void {
    const ui = file.getUi();
    const { title } = file;
    const write = (): void => file.writeFile(title, () => success(file), error);
    const ask = (data: string | null): void => {
      if (data) StorageFile.confirmReplacing(ui, title, write, error);
      else write();
    };
    StorageFile.getFileContent(ui, title, ask, () => ask(null));
  }

  static insertFile(
    ui: FileWindow,
    title: string,
    data: string,
    success: (file: StorageFile) => void,
    error?: Failure,
  ): void {
    StorageFile.doInsertFile(new StorageFile(ui, data, title), success, error);
  }

  static deleteFile(ui: FileWindow, title: string, success?: Success, error?: Failure): void {
    ui.removeLocalData(title, success, error);
  }
}

StorageFile.prototype.type = 'F';
