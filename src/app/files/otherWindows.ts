import { atStart } from '../../editor/ui/EditorUi/startSteps';
import { whenMoved } from './documentNews';
import { StorageFile } from './StorageFile';

/** Who comes back to a window sees what he has drawn in another one meanwhile. */
atStart({
  run: ui => {
    const getFile = (): StorageFile | null => {
      const file = ui.getCurrentFile();
      return file instanceof StorageFile ? file : null;
    };
    const update = (): void => getFile()?.followOtherWindows();
    window.addEventListener('focus', update);
    const stopListening = whenMoved((from, to) => getFile()?.followMove(from, to));
    ui.destroyFunctions?.push(stopListening, () => window.removeEventListener('focus', update));
  },
});
