import { qzResources } from '../../core/util/qzResources';
import { scratchpadTitle } from '../storage/localDocuments';
import type { Failure, Success } from './fileTypes';
import { StorageFile } from './StorageFile';

/** A shape library in the browser's database; the scratchpad is one of them. */
export class StorageLibrary extends StorageFile {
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
