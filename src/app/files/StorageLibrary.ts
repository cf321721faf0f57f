import { qzResources } from '../../core/util/qzResources';
import { mergeLibraries } from '../libraries/mergeLibraries';
import { type FileInfo, scratchpadTitle } from '../storage/localDocuments';
import type { CorvaneFile } from './CorvaneFile';
import type { Failure, Success } from './fileTypes';
import { contentStore, infoStore, StorageFile } from './StorageFile';

/** A shape library in the browser's database; the scratchpad is one of them. */
export class StorageLibrary extends StorageFile {
  /** The text that is known to be stored; null for a library that takes the place of any other. */
  private base: string | null = null;

  /** From here on, the library is changed together with other windows. */
  share(): void {
    this.base ??= this.getData();
  }

  /** Other windows write the same library: reading, merging and writing are one transaction. */
  store(data: string, success: (stored: string) => void, error: Failure): void {
    const { title, type, base } = this;
    let stored = data;
    const write = (transaction: IDBTransaction): void => {
      const contents = transaction.objectStore(contentStore);
      const request = contents.get(title);
      request.onsuccess = () => {
        const latest: string | undefined = request.result?.data;
        if (base !== null && latest) stored = mergeLibraries(base, data, latest);
        contents.put({ title, data: stored });
        const info: FileInfo = { title, size: stored.length, lastModified: Date.now(), type };
        transaction.objectStore(infoStore).put(info);
      };
    };
    const finish = (): void => {
      this.base = stored;
      // Something else may have been added during the write
      if (this.getData() === data) this.setData(stored);
      success(stored);
    };
    this.ui.writeDatabase([infoStore, contentStore], write, finish, error);
  }

  /** Under its new name, the library takes the place of any other. */
  rename(title: string, success?: Success, error?: Failure): void {
    const rename = (latest: CorvaneFile | null): void => {
      if (latest && this.base !== null) this.setData(mergeLibraries(this.base, this.getData(), latest.getData()));
      this.base = null;
      super.rename(title, success, error);
    };
    if (title === this.title) super.rename(title, success, error);
    else this.getLatestVersion(rename, error);
  }

  isScratchpad(): boolean {
    return this.title === scratchpadTitle;
  }

  getTitle(): string | null {
    return this.isScratchpad() ? qzResources.get('scratchpad') : this.title;
  }

  isRenamable(): boolean {
    return !this.isScratchpad();
  }

  saveAs(title: string, success?: Success, error?: Failure): void {
    this.saveFile(title, false, success, error);
  }

  updateFileData(): void {}

  open(): void {}
}

StorageLibrary.prototype.type = 'L';
