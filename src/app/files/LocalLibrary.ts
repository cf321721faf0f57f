import type { Failure, Success } from './fileTypes';
import { LocalFile } from './LocalFile';

/** A shape library on the user's device. The sidebar sets its text before it is saved. */
export class LocalLibrary extends LocalFile {
  getHash(): string {
    return `F${this.getTitle()}`;
  }

  isAutosave(): boolean {
    return false;
  }

  saveAs(title: string, success?: Success, error?: Failure): void {
    this.saveFile(title, false, success, error);
  }

  updateFileData(): void {}

  open(): void {}
}
