import { qzResources } from '../../core/util/qzResources';
import type { EditorUi } from '../../editor/ui/EditorUi';
import { type FileInfo, findLocalDocuments, type StoredType, scratchpadTitle } from '../storage/localDocuments';
import { CorvaneFile } from './CorvaneFile';
import { tellMoved, tellWritten, writtenElsewhere } from './documentNews';
import type { Failure, FileWindow, Success } from './fileTypes';
import { LocalFile } from './LocalFile';
import { findLeftChanges, forgetLeftChanges, leaveChanges, leftStore } from './leftChanges';
import { MODE_BROWSER } from './modes';

export const contentStore = 'files';
export const infoStore = 'filesInfo';

/** Why a text was not written over what is stored: another window has written that, or deleted the document. */
type Obstacle = 'changed' | 'gone';

/** A document in the browser's database, known by its title; in local storage where there is no database. */
export class StorageFile extends CorvaneFile {
  type!: StoredType;
  title: string;
  /** Tells the stored version by its content. */
  descriptor: string | null;
  /** The database has held the document: it is gone once that has none of its title. */
  isStored = false;
  /** The last write has failed, as it does where the storage is full: the next one mostly will, too. */
  isRefused = false;
  /** Set while a write waits to see what is stored: it would keep others waiting that come after it. */
  private takeBackWrite: (() => void) | null = null;
  /** The records of what other windows had to leave behind, which go when the document holds it. */
  private takenRecords: string[] = [];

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
      leaveChanges(ui, title, this.diffOwnChanges(), this.takenRecords);
    } else {
      this.updateFileData();
      // The write that is running has an older text
      this.takeBackWrite?.();
      // If the page stays after all, this is the version that it knows
      const finish = (stored: string): void => this.setDescriptor(this.getEtag(stored));
      if (this.savingFile) this.store(this.getData(), finish, ignore);
      else this.writeFile(title);
    }
    return true;
  }

  /** Takes up changes that windows had to leave behind. */
  takeLeftChanges(): void {
    const { ui, title } = this;
    const take = (key: string): void =>
      ui.getDatabaseItem(key, record => {
        if (!record || !this.isCurrent() || this.takenRecords.includes(key)) return;
        this.takenRecords.push(key);
        this.patch([JSON.parse(record.data)]);
        this.fileChanged();
      });
    findLeftChanges(ui, title, keys => keys.forEach(take));
  }

  /** Writes the text, after merging what other windows wrote since it was read. */
  saveFile(title: string, _revision: boolean, success?: Success, error?: Failure, retryCount = 0): void {
    if (!this.isEditable()) success?.();
    else if (this.isRenamable() && title.startsWith('.')) error?.({ message: qzResources.get('invalidName') });
    else if (this.isLibrary()) this.writeFile(title, success, error);
    else if (title !== this.title) this.askToReplace(title, () => this.writeFile(title, success, error), error);
    else this.updateStored(success, error, retryCount);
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

  /** Takes up what other windows have made of the document since. */
  followOtherWindows(): void {
    if (this.savingFile || this.inConflictState) return;
    this.takeLeftChanges();
    if (!writtenElsewhere.has(this.title)) return;
    this.mergeStoredVersion(
      () => {},
      error => this.handleFileError(error),
    );
  }

  /** The user has given a document a new title, or deleted it. Under its old title, this one would come back. */
  followMove(from: string, to: string | null): void {
    this.whenStill(() => {
      if (from !== this.title || !this.isCurrent()) return;
      if (to === null) this.becomeUnstored();
      else {
        this.title = to;
        this.descriptorChanged();
      }
    });
  }

  /** The user has deleted the document. What is open here goes on as one that is saved when he asks for it. */
  becomeUnstored(): void {
    if (!this.isCurrent()) return;
    const { ui } = this;
    const file = new LocalFile(ui, ui.getFileText({ form: 'xml' }), this.title, true);
    const isModified = this.isModified();
    this.setModified(false);
    ui.continueAs?.(file);
    if (isModified) file.fileChanged();
    file.setConflictStatus(qzResources.get('documentIsGone'), () => ui.saveFile?.());
  }

  /** Writes the text over the stored one, after merging what other windows wrote since that was read. */
  private updateStored(success?: Success, error?: Failure, retryCount = 0): void {
    const retry = (): void => {
      if (retryCount >= this.maxRetries || this.invalidChecksum || this.inConflictState) {
        this.inConflictState = true;
        error?.();
        return;
      }
      this.retrySave(() => {
        this.updateFileData();
        this.updateStored(success, error, retryCount + 1);
      });
    };
    const { title } = this;
    const giveUp = (): void => {
      // It may only have got another title, of which this window has heard during the write
      if (title !== this.title) retry();
      else {
        this.becomeUnstored();
        error?.();
      }
    };
    const handle = (cause: unknown): void => {
      // The text on view is another document's by now, and `saveOnLeaving` has stored this one
      if (!this.isCurrent()) error?.();
      else if (cause === 'changed') this.mergeStoredVersion(retry, error);
      else if (cause === 'gone') this.retrySave(giveUp);
      else error?.(cause);
    };
    this.writeFile(title, success, handle, true);
  }

  mergeStoredVersion(proceed: () => void, error?: Failure): void {
    const merge = (latest: CorvaneFile | null): void => {
      if (!latest || latest.getDescriptor() === this.getDescriptor()) proceed();
      else this.mergeFile(latest, proceed, error ?? null);
    };
    this.getVersionToMerge(merge, error);
  }

  /** With `isCautious`, only over the version that this window knows. */
  writeFile(title: string, success?: Success, error?: Failure, isCautious = false): void {
    if (!this.beginWriting(error)) return;
    const { ui, title: previousTitle } = this;
    const fail: Failure = cause => {
      this.title = previousTitle;
      this.isRefused = cause !== 'changed' && cause !== 'gone';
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
        this.isStored = true;
        this.isRefused = false;
        this.endWriting(true);
        this.setDescriptor(this.getEtag(stored));
        writtenElsewhere.delete(this.title);
        tellWritten(this.title);
        if (this.title !== previousTitle) this.descriptorChanged();
        this.contentChanged();
        this.fileSaved(stored, previousDescriptor, success, error);
      };
      const writeLocally = (cause: unknown): void => {
        if (ui.database) {
          fail(cause);
          return;
        }
        ui.getLocalData(this.title, present => {
          const obstacle = isCautious ? this.findObstacle(present) : null;
          if (obstacle) fail(obstacle);
          else ui.tryAndHandle(() => ui.setLocalData(this.title, data, () => finish(data)), fail);
        });
      };
      this.store(data, finish, writeLocally, isCautious);
    } catch (cause) {
      fail(cause);
    }
  }

  /** Writes the text to the database, and gives what is stored there then. */
  store(data: string, success: (stored: string) => void, error: Failure, isCautious = false): void {
    const { title, type, takenRecords } = this;
    let obstacle: Obstacle | null = null;
    const write = (transaction: IDBTransaction): void => {
      const info: FileInfo = { title, size: data.length, lastModified: Date.now(), type };
      transaction.objectStore(infoStore).put(info);
      transaction.objectStore(contentStore).put({ title, data });
      for (const key of takenRecords) transaction.objectStore(leftStore).delete(key);
      // A page that is being left has no time to wait for the answers
      transaction.commit();
    };
    const work = (transaction: IDBTransaction): void => {
      if (!isCautious) {
        write(transaction);
        return;
      }
      // Nobody else writes until the transaction has ended
      const request = transaction.objectStore(contentStore).get(title);
      this.takeBackWrite = () => {
        this.takeBackWrite = null;
        obstacle = 'changed';
        transaction.abort();
      };
      request.onsuccess = () => {
        this.takeBackWrite = null;
        obstacle = this.findObstacle(request.result?.data ?? null);
        if (obstacle) transaction.abort();
        else write(transaction);
      };
    };
    const fail = (cause: unknown): void => error?.(obstacle ?? cause);
    this.ui.writeDatabase([infoStore, contentStore, leftStore], work, () => success(data), fail);
  }

  private findObstacle(stored: string | null): Obstacle | null {
    if (stored === null) return this.isStored ? 'gone' : null;
    return this.getEtag(stored) === this.getDescriptor() ? null : 'changed';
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
    const removeOld = (): void => {
      // Others have to know before they miss the document
      tellMoved(oldTitle, title);
      this.ui.removeLocalData(oldTitle, success, error);
    };
    const write = (): void => this.writeFile(title, removeOld, error);
    const merge = (): void => {
      if (!this.isCurrent()) {
        write();
        return;
      }
      const update = (): void => {
        this.updateFileData();
        write();
      };
      this.mergeStoredVersion(update, error);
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

  /** Deletes a document for good, wherever it is open. */
  static deleteFile(ui: FileWindow, title: string, success?: Success, error?: Failure): void {
    const finish = (): void => {
      tellMoved(title, null);
      forgetLeftChanges(ui, title);
      success?.();
    };
    ui.removeLocalData(title, finish, error);
  }
}

StorageFile.prototype.type = 'F';
