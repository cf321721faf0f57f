import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { StorageFile } from './StorageFile';

/** Who comes back to a window sees what he has drawn in another one meanwhile. */
atStart({
  run: ui => {
    const update = (): void => {
      const file = ui.getCurrentFile();
      if (file instanceof StorageFile) file.followOtherWindows();
    };
    window.addEventListener('focus', update);
    ui.destroyFunctions?.push(() => window.removeEventListener('focus', update));
  },
});
