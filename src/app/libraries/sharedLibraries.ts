import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { whenMoved } from '../files/documentNews';
import { StorageFile } from '../files/StorageFile';
import { StorageLibrary } from '../files/StorageLibrary';

const sharedLibraries = feature<EditorUi>()({
  /**
   * All windows keep the scratchpad and other libraries in one database. Each of them writes whole libraries, so it has
   * to know what the others have added.
   */
  updateSharedLibraries(): void {
    for (const { file } of this.openLibraries ?? []) {
      if (!(file instanceof StorageLibrary)) continue;
      file.getLatestVersion(latest => {
        const isShown = this.openLibraries?.some(library => library.file === file);
        if (!latest || !isShown || file.isModified() || latest.getDescriptor() === file.getDescriptor()) return;
        this.loadLibrary!(new StorageLibrary(this, latest.getData(), file.title));
      });
    }
  },

  /** The user has given a library a new title in another window, or deleted it. */
  followMovedLibrary(from: string, to: string | null): void {
    const library = this.openLibraries?.find(({ file }) => file instanceof StorageLibrary && file.title === from);
    if (!library || library.file.isModified()) return;
    if (to === null) {
      this.closeLibrary(library.file);
      return;
    }
    const show = (data: string | null): void => {
      if (data === null) return;
      const { file } = library;
      const before = file.getHash();
      file.title = to;
      this.libraryMoved(before, file.getHash());
      this.loadLibrary(new StorageLibrary(this, data, to));
    };
    StorageFile.getFileContent(this, to, show);
  },
});

type SharedLibraries = typeof sharedLibraries;
declare module '../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends SharedLibraries {}
}
extend(EditorUi, sharedLibraries);

atStart({
  run: ui => {
    const update = (): void => ui.updateSharedLibraries();
    window.addEventListener('focus', update);
    const stopListening = whenMoved((from, to) => ui.followMovedLibrary(from, to));
    ui.destroyFunctions?.push(stopListening, () => window.removeEventListener('focus', update));
  },
});
