/*
 * Adds the method that opens the library dialog to the editor's class, and defines the actions for
 * creating and opening a library. Both actions pass on the current storage mode; a new library has
 * neither name, images nor file yet.
 */
import { extend, feature } from '../../../core/compose';
import type { ShapeRecord } from '../../../editor/sidebar/libraries';
import { defineActions } from '../../../editor/ui/Actions/defineActions';
import { EditorUi } from '../../../editor/ui/EditorUi/EditorUi';
import type { App } from '../../App/App';
import { LibraryDialog } from './LibraryDialog';

export { LibraryDialog };

const libraryDialog = feature<App>()({
  /** Edits a library; with nothing but a mode, a new one that will be stored there. */
  showLibraryDialog(
    name: string | null,
    sidebar: HTMLElement | null,
    images: ShapeRecord[] | null,
    file: any,
    mode?: string | null,
  ): void {
    const dialog = new LibraryDialog(this, name, sidebar, images, file, mode);
    this.openDialog(dialog.container, {
      width: 640,
      height: 440,
      closable: false,
      outlastsPage: true,
      // Cancelling with no document open would leave an empty window, so the splash screen comes
      // back, except in embed mode.
      onClose: (isCancelled?: boolean) => {
        if (isCancelled && !this.getCurrentFile() && urlParams.embed !== '1') this.showSplash();
      },
    });
    dialog.init();
  },
});

type LibraryDialogOpener = typeof libraryDialog;
/**
 * Tells the type checker about the method that extend adds at run time.
 */
declare module '../../../editor/ui/EditorUi/EditorUi' {
  interface EditorUi extends LibraryDialogOpener {}
}
extend(EditorUi, libraryDialog);

defineActions(({ ui }) => {
  const app = ui as App;
  return {
    'newLibrary...': () => app.showLibraryDialog(null, null, null, null, app.mode),
    'openLibrary...': () => app.pickLibrary(app.mode),
  };
});
