import type { EditorUi } from '../../editor/ui/EditorUi';
import { StorageFile } from './StorageFile';

/** A shape library at an address, which can only be read. */
export class UrlLibrary extends StorageFile {
  /** The part of the address that users know it by. */
  fname: string;

  constructor(ui: EditorUi, data: string, url: string) {
    super(ui, data, url);
    this.fname = url.slice(url.lastIndexOf('/') + 1);
  }

  getHash(): string {
    return `U${encodeURIComponent(this.title)}`;
  }

  getTitle(): string | null {
    return this.fname;
  }

  isAutosave(): boolean {
    return false;
  }

  isEditable(): boolean {
    return false;
  }

  saveAs(): void {}

  updateFileData(): void {}

  open(): void {}
}
