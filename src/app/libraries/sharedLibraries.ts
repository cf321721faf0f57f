import { extend, feature } from '../../core/compose';
import { EditorUi } from '../../editor/ui/EditorUi/EditorUi';
import { atStart } from '../../editor/ui/EditorUi/startSteps';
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
    ui.destroyFunctions?.push(() => window.removeEventListener('focus', update));
  },
});
