import type { App } from '../../app/App';
import { getLibraryHash } from '../../app/files/DesktopLibrary';
import { LocalLibrary } from '../../app/files/LocalLibrary';
import { baseName } from './readDiagram';

/**
 * A library of the user whose file can't be read: its disk may come back, and it must not be forgotten until then. It
 * stands in the sidebar with the reason.
 */
export class AbsentLibrary extends LocalLibrary {
  constructor(
    ui: App,
    readonly path: string,
    readonly absence: string,
  ) {
    super(ui, ui.emptyLibraryXml, baseName(path));
  }

  getHash(): string {
    return getLibraryHash(this.path);
  }

  isEditable(): boolean {
    return false;
  }
}
