/*
 * Defines the action that opens the dialog for choosing shape libraries, sets it up once it is
 * shown, and stops its preview when it closes.
 */
import { defineActions } from '../../../editor/ui/Actions/defineActions';
import type { App } from '../../App/App';
import { MoreShapesDialog } from './MoreShapesDialog';

export { MoreShapesDialog };

defineActions(({ ui }) => ({
  'shapes...': {
    // Windows for reading have no sidebar.
    isOffered: () => !!ui.sidebar,
    run: () => {
      const dialog = new MoreShapesDialog(ui as App);
      const onClose = (): void => dialog.destroy();
      ui.openDialog(dialog.container, { width: 760, height: 540, onClose, outlastsPage: true });
      dialog.init();
    },
  },
}));
