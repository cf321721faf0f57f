import type { EditorUi } from '../../editor/ui/EditorUi';
import type { Failure, Success } from './fileTypes';
import { LocalLibrary } from './LocalLibrary';

/** How the settings name a library on disk. */
export const getLibraryHash = (path: string): string => `S${encodeURIComponent(path)}`;

/** A shape library at a path, which is saved there and found again at the next start. */
export class DesktopLibrary extends LocalLibrary {
  /** The text that this window knows to be in the file. */
  storedText: string;

  constructor(
    ui: EditorUi,
    data: string,
    readonly fileObj: { path: string; name: string },
    /** The status of the file when it was read: without one, every save is taken for a conflict. */
    stat?: unknown,
  ) {
    super(ui, data, fileObj.name);
    this.storedText = data;
    this.fileObject = fileObj;
    this.stat = stat ?? null;
  }

  getHash(): string {
    return getLibraryHash(this.fileObj.path);
  }

  save(revision: boolean, success?: Success, error?: Failure): void {
    this.saveFile(this.getTitle()!, revision, success, error, true);
  }
}
