import { LocalFile } from './LocalFile';
import type { WrittenContent } from './writtenContent';

/** Shape libraries are always plain text. */
export const normalizeLibraryName = (name: string): string => (/\.xml$/i.test(name) ? name : `${name}.xml`);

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

  handOver(title: string, content: WrittenContent): void {
    super.handOver(normalizeLibraryName(title), content);
  }
}
