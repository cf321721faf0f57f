import { qzResources } from '../../core/util/qzResources';
import { defineActions } from '../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../editor/ui/EditorUi';
import type { App } from '../App/App';
import { hasFile } from './situation';

function moveFile(app: App): void {
  const file = app.getCurrentFile();
  const move = (folderId: string): void => {
    if (!app.spinner.spin(document.body, qzResources.get('saving'))) return;
    const fail = (error?: unknown): void => {
      app.spinner.stop();
      if (error) app.handleError(error);
    };
    file.move(folderId, () => app.spinner.stop(), fail);
  };
  app.pickFolder(file.getMode(), move, true, true);
}

/** What only outside storages can do; the desktop has none. */
defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'moveToFolder...': EditorUi.isElectronApp
      ? null
      : { isAvailable: ({ file }) => !!file?.move, run: () => moveFile(app) },
    'share...': EditorUi.isElectronApp ? null : { isAvailable: hasFile, run: () => app.getCurrentFile()?.share() },
  };
});
