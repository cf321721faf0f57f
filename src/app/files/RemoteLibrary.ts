import type { EditorUi } from '../../editor/ui/EditorUi';
import { LocalFile } from './LocalFile';

export interface LibraryRecord {
  id: string;
  title: string;
  downloadUrl: string;
}

/** A shape library that a host application offers; only the host changes it. */
export class RemoteLibrary extends LocalFile {
  constructor(
    ui: EditorUi,
    data: string,
    readonly libObj: LibraryRecord,
  ) {
    // Nothing stores it here, as with a temporary file.
    super(ui, data, libObj.title, true);
  }

  getHash(): string {
    const { id, title, downloadUrl } = this.libObj;
    return `R${encodeURIComponent(JSON.stringify([id, title, downloadUrl]))}`;
  }

  isEditable(): boolean {
    return false;
  }

  isRenamable(): boolean {
    return false;
  }

  isAutosave(): boolean {
    return false;
  }

  save(): void {}

  saveAs(): void {}

  updateFileData(): void {}

  open(): void {}
}
