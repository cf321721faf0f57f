import { defineActions } from '../../../editor/ui/Actions/defineActions';
import type { App } from '../../App/App';
import { MoreShapesDialog } from './MoreShapesDialog';

export { MoreShapesDialog };

defineActions(({ ui }) => ({
  'shapes...': () => {
    const dialog = new MoreShapesDialog(ui as App);
    ui.showDialog(dialog.container, 760, 540, true, true, () => dialog.destroy());
    dialog.init();
  },
}));
