import { qzResources } from '../../core/util/qzResources';
import { layoutGroups } from '../../editor/ui/Menus/arrangingMenus';
import { defineMenus } from '../../editor/ui/Menus/defineMenus';
import { CreateGraphDialog } from '../dialogs/CreateGraphDialog';

/** Small diagrams that are built in a dialog, which arranges them. */
defineMenus(menus => ({
  insertLayout: (menu, parent) => {
    const ui = menus.editorUi;
    for (const group of layoutGroups) {
      for (const type of Object.keys(group)) {
        const title = `${qzResources.get(type)}...`;
        const open = (): void => CreateGraphDialog.show(ui, title, type);
        menu.addItem(title, null, open, parent, null, ui.editor.graph.isEnabled());
      }
      menu.addSeparator(parent);
    }
  },
}));
