import { LocalFile } from './LocalFile';

/** A shape library on the user's device. The sidebar sets its text before it is saved. */
export class LocalLibrary extends LocalFile {
  getHash(): string {
    return `F${this.getTitle()}`;
  }

  isAutosave(): boolean {
    return false;
  }

  updateFileData(): void {}

  open(): void {}
}
