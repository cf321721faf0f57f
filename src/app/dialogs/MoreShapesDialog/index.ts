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
      ui.openDialog(dialog.container, { width: 760, height: 540, onClose: () => dialog.destroy() });
      dialog.init();
    },
  },
}));
